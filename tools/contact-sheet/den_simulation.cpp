// What the Fip does in its den: a sheet for each activity, "den-ball" and so on, with some rows for each way to do it.
#include <deque>

#include "den/page/scene.h"
#include "platform/renderer.h"
#include "rules/den/catalogue.h"
#include "rules/den/shape.h"
#include "sheet.h"
#include "ui/root_view.h"

namespace tuft {
namespace {

using namespace den;

constexpr double WORLD = 190;   // units of the den in one picture,
constexpr double NEAR = 124;    // or so many, to see how it lies,
constexpr double SHOWN = 150;   // which is so wide on the sheet
constexpr double GAP = 4, EVERY = 0.2;
constexpr int COLUMNS = 12, ROWS = 3;

// A room with one thing, to whose left the Fip stands.
class Room {
public:
    explicit Room(Ctx& c, std::optional<ThingId> thing, int turned = 0, const FipLook& fip = {})
        : pixels_(int(SHOWN * c.pixels_per_unit)), save_(new_save(NOON, 7)) {
        const bool hangs = thing && (*thing)->layer == Thing::Layer::wall;
        DenRoom& room = save_.den.rooms[0];
        room.items.clear();
        if (thing) room.items.push_back({*thing, 3, hangs ? 0 : 4, turned});
        save_.den.fip = {0, 2, hangs ? 1 : 4};
        save_.fip = fip;
        world.emplace(save_, Mulberry32{7});
        world->sky = sky_at(NOON, save_);
        world->idle_allowed = false;

        auto page = std::make_unique<DenScene>(*world, [](Vec2) {});
        scene_ = page.get();
        scene_->follows_fip = false;
        root_view_.show_page(std::move(page));
        look_at(feet_on(Vec2{3, hangs ? 0 : 4.}) - Vec2{0, hangs ? 30 : 40.}, WORLD);
    }

    // A picture shows a square of the den, so many units wide.
    void look_at(Vec2 middle, double units) {
        root_view_.fit_view({units, units}, pixels_ / units);
        root_view_.step(0);
        scene_->camera.centre_on(middle);
        root_view_.redraw();
        scene_->redraw();
        root_view_.step(0);
    }

    void step() { world->step(1 / 60.0); root_view_.step(1 / 60.0); }
    void show(Ctx& c, Vec2 at) const {
        const TexturePtr picture = render_texture(scene_->ctx().commands(), pixels_, pixels_);
        c.drawImage(picture, {0, 0, double(pixels_), double(pixels_)}, {at.x, at.y, SHOWN, SHOWN});
    }

    std::optional<DenWorld> world;

private:
    static constexpr double NOON = 1707134400000;
    int pixels_;
    Save save_;
    RootView root_view_;
    DenScene* scene_;
};

// The Fip uses the only thing there is, or does something by itself.
void film(Ctx& c, Act act, std::optional<ThingId> thing, std::string_view way, double y) {
    Room room(c, thing);
    room.world->force_variant(act, way);
    if (thing) room.world->use_thing({0, 0});
    else room.world->do_self_act(SelfAct(int(act) - int(Act::self_groom)));
    for (int i = 0, frame = 0; i < COLUMNS * ROWS; i++) {
        for (; frame < i * EVERY * 60; frame++) room.step();
        room.show(c, {GAP + i % COLUMNS * (SHOWN + GAP), y + i / COLUMNS * (SHOWN + GAP)});
    }
}

// Asleep in each bed, as it stands and mirrored, each time another Fip.
void naps(Ctx& c) {
    int at = 0;
    for (const ThingId id : ALL_THINGS) {
        if (!id->use || id->use->kind != Use::Kind::sleep) continue;
        for (int turned = 0; turned < (id->turns == Thing::Turns::flip ? 2 : 1); turned++, at++) {
            Room room(c, id, turned, random_look(Mulberry32{uint32_t(at)}, 99));
            room.look_at(origin_of(room.world->save.den.rooms[0].items[0], 0) - Vec2{0, 42}, NEAR);
            room.world->use_thing({0, 0});
            const auto& acting = room.world->fip.acting;
            for (int frame = 0; frame < 1200 && !(acting && acting->player.step().name == "sleep"); frame++) room.step();
            for (int frame = 0; frame < 40; frame++) room.step();
            room.show(c, {GAP + at % COLUMNS * (SHOWN + GAP), GAP + at / COLUMNS * (SHOWN + GAP)});
        }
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
    for (size_t i = 0; i < size_t(Act::count); i++) {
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
const Sheet NAPS{"den-naps", COLUMNS * (SHOWN + GAP) + GAP, 5 * (SHOWN + GAP) + GAP, naps};

}  // namespace
}  // namespace tuft
