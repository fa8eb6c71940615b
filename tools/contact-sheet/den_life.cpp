// What the Fip does in its den: a sheet for each activity, "den-ball" and so on, with some rows for each way to do it.
#include <deque>

#include "den/page/scene.h"
#include "platform/renderer.h"
#include "rules/den/catalogue.h"
#include "sheet.h"
#include "ui/stage.h"

namespace tuft {
namespace {

using namespace den;

constexpr double WORLD = 190;   // units of the den in one picture,
constexpr double SHOWN = 150;   // which is so wide on the sheet
constexpr double GAP = 4, EVERY = 0.2;
constexpr int COLUMNS = 12, ROWS = 3;

// The Fip comes from the left and uses the only thing there is, or does something by itself.
void film(Ctx& c, Act act, std::optional<ThingId> thing, std::string_view way, double y) {
    constexpr double NOON = 1707134400000;
    Save save = new_save(NOON, 7);
    DenRoom& room = save.den.rooms[0];
    const bool hangs = thing && (*thing)->layer == Thing::Layer::wall;
    room.items.clear();
    if (thing) room.items.push_back({*thing, 3, hangs ? 0 : 4, 0});
    save.den.fip = {0, 2, hangs ? 1 : 4};

    DenWorld life(save, Mulberry32{7});
    life.sky = sky_at(NOON, save);
    life.left_alone = false;
    life.force(act, way);

    Stage stage;
    stage.fit_view({WORLD, WORLD}, SHOWN * c.px / WORLD);
    auto page = std::make_unique<DenScene>(life, [](Vec2) {});
    DenScene& scene = *page;
    scene.follows = false;
    stage.show_page(std::move(page));
    stage.step(0);
    scene.camera.centre_on(foot(Vec2{3, hangs ? 0 : 4.}) - Vec2{0, hangs ? 30 : 40.});
    stage.redraw();
    scene.redraw();
    stage.step(0);

    if (thing) life.use({0, 0});
    else life.act(SelfAct(int(act) - int(Act::self_groom)));
    for (int i = 0, frame = 0; i < COLUMNS * ROWS; i++) {
        for (; frame < i * EVERY * 60; frame++) life.step(1 / 60.0), stage.step(1 / 60.0);
        const int pixels = int(SHOWN * c.px);
        const TexturePtr picture = render_texture(scene.ctx().commands(), pixels, pixels);
        c.drawImage(picture, {0, 0, double(pixels), double(pixels)}, {GAP + i % COLUMNS * (SHOWN + GAP), y + i / COLUMNS * (SHOWN + GAP), SHOWN, SHOWN});
    }
}

std::optional<ThingId> thing_for(Act act) {
    constexpr ThingId THINGS[] = {"feather_spring", "ribbon_streamer", "toy_yarn", "box_cardboard", "bed_basket", "cat_tree", "window",
                                  "post_scratch",   "bowl_food",       "bowl_water", "rug_small",   "pot_catnip", "plant_pot", "tv_birds"};
    if (size_t(act) < std::size(THINGS)) return THINGS[size_t(act)];
    return {};
}

// They must stay where they are.
const std::deque<Sheet> SHEETS = [] {
    std::deque<Sheet> sheets;
    for (size_t i = 0; i < ACT_COUNT; i++) {
        const Act act = Act(i);
        if (act == Act::sit) continue;
        const double high = ROWS * (SHOWN + GAP) + 2 * GAP;
        sheets.emplace_back("den-" + std::string(act_name(act)), COLUMNS * (SHOWN + GAP) + GAP, high * double(variants(act).size()), [=](Ctx& c) {
            double y = GAP;
            for (const Variant& variant : variants(act)) film(c, act, thing_for(act), variant.name, std::exchange(y, y + high));
        });
    }
    return sheets;
}();

}  // namespace
}  // namespace tuft
