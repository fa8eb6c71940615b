// Pictures of the icons and stickers that the den's panels show, for comparing them before and after a change.
#include <filesystem>

#include "den/panels/pictures.h"
#include "example_save.h"
#include "kit/kit.h"
#include "platform/files.h"
#include "rules/daily/album_tables.h"
#include "sheet.h"
#include "view.h"

namespace tuft {
namespace {

// ---- icons

// Returns the names of all icons in a folder, such as "den/tick", sorted.
std::vector<std::string> icon_names(const std::string& folder) {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(asset_path("icons/" + folder)))
        names.push_back(folder + "/" + file.path().stem().string());
    std::ranges::sort(names);
    return names;
}

// Draws an icon twice: large, and at the size at which panels show it.
void draw_icon(Ctx& c, const std::string& name, double usual_size, double x, double y) {
    constexpr double LARGE_SIZE = 60;
    const bool needs_dark_background = name == "den/tick" || name == "den/house" || name == "den/snap";
    c.fillStyle = needs_dark_background ? Colour("#86548A") : Colour("#FFF8F0");
    c.fillRect(x, y, 112, 66);
    kit::icon_texture(name, LARGE_SIZE).draw(c, {x + 3, y + 3, LARGE_SIZE, LARGE_SIZE});
    const Vec2 middle = {x + 85, y + 33};
    kit::icon_texture(name, usual_size)
        .draw(c, {middle.x - usual_size / 2, middle.y - usual_size / 2, usual_size, usual_size});
    const std::string name_without_folder = name.substr(name.find('/') + 1);
    caption(c, name_without_folder, x + 2, y + 77, 10);
}

const Sheet ICONS{"panel-icons", 1230, 1080, [](Ctx& c) {
    constexpr double LEFT = 10, COLUMN_WIDTH = 122, ROW_HEIGHT = 86, LAST_COLUMN_X = 1120;
    double x = LEFT, y = 10;
    const auto draw_icons = [&](const std::string& folder, double usual_size) {
        for (const std::string& name : icon_names(folder)) {
            draw_icon(c, name, usual_size, x, y);
            x += COLUMN_WIDTH;
            if (x > LAST_COLUMN_X) {
                x = LEFT;
                y += ROW_HEIGHT;
            }
        }
        x = LEFT;
        y += ROW_HEIGHT + 10;
    };
    draw_icons("den", 20);
    draw_icons("wish", 21);
    // Hearts, from empty to full.
    for (int eighths = 0; eighths <= 8; eighths++)
        den::heart_icon(eighths / 8., 40).draw(c, {LEFT + 50. * eighths, y, 40, 40});
}, "#F6E3D3"};

// ---- all stickers of the album, on their white paper

constexpr double STICKERS_WIDTH = 14 * 112 + 10, STICKERS_HEIGHT = 7 * 130 + 10;
const Sheet STICKERS{"stickers", STICKERS_WIDTH, STICKERS_HEIGHT, [](Ctx& c) {
    const Save save = example_save();
    show_view(c, {0, 0, STICKERS_WIDTH, STICKERS_HEIGHT}, [&](Control& page, RootView& root_view) {
        Grid& grid = page.add<Margin>(Edges(10)).add<Grid>(14, 8);
        for (const daily::Sticker& sticker : daily::album_stickers()) {
            Column& cell = grid.add<Column>(2);
            cell.add(den::sticker_picture(sticker.id, 104, {.save = save}));
            cell.add(kit::label(sticker.id, 8, INK, 600));
        }
        // In each frame only a few stickers are painted, so run enough frames for all of them.
        for (size_t i = 0; i < daily::album_stickers().size(); i++) root_view.step(0);
    }, "#FFF8F0");
}, "#FFF8F0"};

}  // namespace
}  // namespace tuft
