// Contact sheets of the icons and stickers that the den's panels show.
#include <filesystem>

#include "den/panels/pictures.h"
#include "kit/kit.h"
#include "platform/files.h"
#include "rules/daily/album_tables.h"
#include "sheet.h"
#include "view.h"

namespace tuft {
namespace {

// Every icon twice: large, and at the size at which it is shown.
const Sheet ICONS{"panel-icons", 1230, 1080, [](Ctx& c) {
    double x = 10, y = 10;
    for (const auto& [folder, px] : {std::pair("den", 20.0), std::pair("wish", 21.0)}) {
        std::vector<std::string> names;
        const std::string path = asset_path("icons/" + std::string(folder));
        for (const auto& file : std::filesystem::directory_iterator(path)) names.push_back(file.path().stem());
        std::ranges::sort(names);
        for (const std::string& name : names) {
            const std::string icon = std::string(folder) + "/" + name;
            const bool needs_dark_background = icon == "den/tick" || icon == "den/house" || icon == "den/snap";
            c.fillStyle = needs_dark_background ? Colour("#86548A") : Colour("#FFF8F0");
            c.fillRect(x, y, 112, 66);
            kit::icon_texture(icon, 60).draw(c, {x + 3, y + 3, 60, 60});
            kit::icon_texture(icon, px).draw(c, {x + 85 - px / 2, y + 33 - px / 2, px, px});
            caption(c, name, x + 2, y + 77, 10);
            x += 122;
            if (x > 1120) {
                x = 10;
                y += 86;
            }
        }
        x = 10;
        y += 96;
    }
    for (int i = 0; i <= 8; i++) den::heart_icon(i / 8., 40).draw(c, {10 + 50. * i, y, 40, 40});
}, "#F6E3D3"};

// All stickers of the album, on their white paper.
constexpr double STICKERS_W = 14 * 112 + 10, STICKERS_H = 7 * 130 + 10;
const Sheet STICKERS{"stickers", STICKERS_W, STICKERS_H, [](Ctx& c) {
    const Save save = new_save(1.8e12, 7);
    show_view(c, {0, 0, STICKERS_W, STICKERS_H}, [&](Control& page, RootView& root_view) {
        Grid& grid = page.add<Margin>(Edges(10)).add<Grid>(14, 8);
        for (const daily::Sticker& one : daily::album_stickers()) {
            Column& cell = grid.add<Column>(2);
            cell.add(den::sticker_picture(one.id, 104, {.save = save}));
            cell.add(kit::label(one.id, 8, INK, 600));
        }
        // In each frame only a few stickers are painted, so this runs enough frames for all of them.
        for (size_t i = 0; i < daily::album_stickers().size(); i++) root_view.step(0);
    }, "#FFF8F0");
}, "#FFF8F0"};

}  // namespace
}  // namespace tuft
