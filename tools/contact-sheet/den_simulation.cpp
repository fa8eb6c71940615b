// Sheets of the Fip's activities in its den. For each Act there is one, "den-ball" for instance, that shows all
// variants from beginning to end. "den-naps" shows the Fip asleep in every bed.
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

constexpr double WIDE_VIEW = 190, CLOSE_VIEW = 124;  // units of the den's world that a picture shows
constexpr double PICTURE_SIZE = 150, GAP = 4;        // units of the sheet
constexpr double SPACING = PICTURE_SIZE + GAP;
constexpr int COLUMNS = 12, ROWS = 3;                // pictures of each variant
constexpr int FRAME_RATE = 60;
constexpr double PICTURE_INTERVAL = 0.2;             // seconds of the simulation from one picture to the next

struct RoomOptions {
    std::optional<ThingId> thing = {};  // the only thing in the room, to the right of the Fip
    int turn_steps = 0;                 // of the thing
    FipLook fip = {};
};

// A den with one room, and a control that shows a part of it.
class Room {
public:
    Room(Ctx& c, const RoomOptions& options)
        : pixels_(int(PICTURE_SIZE * c.pixels_per_unit)), save_(new_save(NOON, 7)) {
        const bool is_for_wall = options.thing && (*options.thing)->layer == Thing::Layer::wall;
        DenRoom& room = save_.den.rooms[0];
        room.items.clear();
        if (options.thing) room.items.push_back({*options.thing, 3, is_for_wall ? 0 : 4, options.turn_steps});
        save_.den.fip = {0, 2, is_for_wall ? 1 : 4};
        save_.fip = options.fip;
        world.emplace(save_, Mulberry32{7});
        world->sky = sky_at(NOON, save_);
        world->idle_allowed = false;

        auto page = std::make_unique<DenScene>(*world, [](Vec2) {});
        scene_ = page.get();
        scene_->follows_fip = false;
        root_view_.show_page(std::move(page));
        const Vec2 thing_feet = feet_on(Vec2{3, is_for_wall ? 0 : 4.});
        look_at(thing_feet - Vec2{0, is_for_wall ? 30 : 40.}, WIDE_VIEW);
    }

    // Shows a square of the world, `width` units wide.
    void look_at(Vec2 middle, double width) {
        root_view_.fit_view({width, width}, pixels_ / width);
        root_view_.step(0);
        scene_->camera.centre_on(middle);
        root_view_.redraw();
        scene_->redraw();
        root_view_.step(0);
    }

    void step() {
        world->step(1.0 / FRAME_RATE);
        root_view_.step(1.0 / FRAME_RATE);
    }

    void draw(Ctx& c, Vec2 at) const {
        const TexturePtr picture = render_texture(scene_->ctx().commands(), pixels_, pixels_);
        c.drawImage(picture, {0, 0, double(pixels_), double(pixels_)}, {at.x, at.y, PICTURE_SIZE, PICTURE_SIZE});
    }

    std::optional<DenWorld> world;

private:
    static constexpr double NOON = 1707134400000;  // in Unix milliseconds
    int pixels_;                                   // width and height of a picture
    Save save_;
    RootView root_view_;
    DenScene* scene_;
};

// Returns the place of the picture with this index, row by row.
Vec2 picture_corner(int index, double top) {
    return {GAP + index % COLUMNS * SPACING, top + index / COLUMNS * SPACING};
}

struct Performance {
    Act act;
    std::string_view variant;
    std::optional<ThingId> thing;  // the thing that the Fip uses, if any
};

// Draws pictures of one variant, from its beginning on.
void draw_performance(Ctx& c, const Performance& performance, double top) {
    Room room(c, {.thing = performance.thing});
    room.world->force_variant(performance.act, performance.variant);
    if (performance.thing) room.world->use_thing({0, 0});
    else room.world->do_self_act(SelfAct(int(performance.act) - int(Act::self_groom)));
    int frame = 0;
    for (int i = 0; i < COLUMNS * ROWS; i++) {
        for (; frame < i * PICTURE_INTERVAL * FRAME_RATE; frame++) room.step();
        room.draw(c, picture_corner(i, top));
    }
}

// Draws the Fip asleep in each bed. Beds that can be mirrored are shown in both ways. Each picture has another Fip.
void draw_naps(Ctx& c) {
    constexpr int MAX_FRAMES_TO_SLEEP = 1200, FRAMES_ASLEEP = 40;
    int index = 0;
    for (const ThingId bed : ALL_THINGS) {
        if (!bed->use || bed->use->kind != Use::Kind::sleep) continue;
        const int ways = bed->turns == Thing::Turns::flip ? 2 : 1;
        for (int turn_steps = 0; turn_steps < ways; turn_steps++) {
            const FipLook fip = random_look(Mulberry32{uint32_t(index)}, 99);
            Room room(c, {.thing = bed, .turn_steps = turn_steps, .fip = fip});
            room.look_at(origin_of(room.world->save.den.rooms[0].items[0], 0) - Vec2{0, 42}, CLOSE_VIEW);
            room.world->use_thing({0, 0});
            const auto is_asleep = [&] {
                const auto& acting = room.world->fip.acting;
                return acting && acting->player.step().name == "sleep";
            };
            for (int frame = 0; frame < MAX_FRAMES_TO_SLEEP && !is_asleep(); frame++) room.step();
            for (int frame = 0; frame < FRAMES_ASLEEP; frame++) room.step();
            room.draw(c, picture_corner(index, GAP));
            index++;
        }
    }
}

// Returns a thing for the activity, or nullopt if it needs none.
std::optional<ThingId> thing_for(Act act) {
    constexpr ThingId THINGS[] = {  // in the order of Act
        "feather_spring", "ribbon_streamer", "toy_yarn",   "box_cardboard", "bed_basket", "cat_tree",  "window",
        "post_scratch",   "bowl_food",       "bowl_water", "rug_small",     "pot_catnip", "plant_pot", "tv_birds",
    };
    if (size_t(act) < std::size(THINGS)) return THINGS[size_t(act)];
    return {};
}

// A deque, because sheets must not move in memory once they are made.
const std::deque<Sheet> ACT_SHEETS = [] {
    constexpr double WIDTH = COLUMNS * SPACING + GAP, VARIANT_HEIGHT = ROWS * SPACING + 2 * GAP;
    std::deque<Sheet> sheets;
    for (size_t i = 0; i < size_t(Act::count); i++) {
        const Act act = Act(i);
        if (act == Act::sit) continue;
        const auto draw_variants = [act](Ctx& c) {
            double top = GAP;
            for (const Variant& variant : variants(act)) {
                draw_performance(c, {.act = act, .variant = variant.name, .thing = thing_for(act)}, top);
                top += VARIANT_HEIGHT;
            }
        };
        const double height = VARIANT_HEIGHT * double(variants(act).size());
        sheets.emplace_back("den-" + std::string(act_name(act)), WIDTH, height, draw_variants);
    }
    return sheets;
}();
const Sheet NAPS{"den-naps", COLUMNS * SPACING + GAP, 5 * SPACING + GAP, draw_naps};

}  // namespace
}  // namespace tuft
