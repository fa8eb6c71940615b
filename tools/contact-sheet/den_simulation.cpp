// Pictures of the Fip's activities in its den, for comparing them before and after a change. There is a sheet for each
// Act, such as "den-ball". It shows all variants of the activity, one below the other. "den-naps" shows the Fip asleep
// in every bed.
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

constexpr int FRAME_RATE = 60;

// ---- pictures in rows, in units of the sheet

constexpr double PICTURE_SIZE = 150, GAP = 4;  // pictures are squares
constexpr double SPACING = PICTURE_SIZE + GAP;
constexpr int COLUMNS = 12;
constexpr double SHEET_WIDTH = GAP + COLUMNS * SPACING;

// Returns the top left corner of the picture with this index, row by row. `top` is the upper edge of the first row.
Vec2 picture_corner(int index, double top) {
    const int column = index % COLUMNS, row = index / COLUMNS;
    return {GAP + column * SPACING, top + row * SPACING};
}

// ---- the den

struct RoomOptions {
    std::optional<ThingId> thing = {};  // the only thing in the room, to the right of the Fip
    int turn_steps = 0;                 // how the thing is turned
    FipLook fip = {};
};

// A den with one room, and a camera that shows a part of it.
class Room {
public:
    Room(Ctx& c, const RoomOptions& options)
        : pixels_(int(PICTURE_SIZE * c.pixels_per_unit)), save_(new_save(NOON, 7)) {
        const bool is_for_wall = options.thing && (*options.thing)->layer == Thing::Layer::wall;
        const Cell thing_cell = {3, is_for_wall ? 0 : 4};
        const Cell fip_cell = {2, is_for_wall ? 1 : 4};
        DenRoom& room = save_.den.rooms[0];
        room.items.clear();
        if (options.thing) room.items.push_back({*options.thing, thing_cell.x, thing_cell.y, options.turn_steps});
        save_.den.fip = {0, fip_cell.x, fip_cell.y};
        save_.fip = options.fip;
        world.emplace(save_, Mulberry32{7});
        world->sky = sky_at(NOON, save_);
        world->idle_allowed = false;  // the Fip only does what the sheet shows

        auto page = std::make_unique<DenScene>(*world, [](Vec2) {});
        scene_ = page.get();
        scene_->follows_fip = false;
        root_view_.show_page(std::move(page));
        const double height_above_feet = is_for_wall ? 30 : 40;
        look_at(feet_on(thing_cell) - Vec2{0, height_above_feet}, 190);
    }

    // Points the camera at a square of the den's world. `width` is in units of that world.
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

    void draw(Ctx& c, Vec2 corner) const {
        const TexturePtr picture = render_texture(scene_->ctx().commands(), pixels_, pixels_);
        const Rect whole_picture = {0, 0, double(pixels_), double(pixels_)};
        c.drawImage(picture, whole_picture, {corner.x, corner.y, PICTURE_SIZE, PICTURE_SIZE});
    }

    std::optional<DenWorld> world;

private:
    static constexpr double NOON = 1707134400000;  // a noon in February 2024, in Unix milliseconds
    int pixels_;                                   // width and height of a picture
    Save save_;
    RootView root_view_;
    DenScene* scene_;
};

constexpr ThingRef ONLY_THING = {0, 0};  // the first thing in the first room

// ---- a sheet for each activity

constexpr int ROWS_PER_VARIANT = 3;
constexpr double VARIANT_HEIGHT = ROWS_PER_VARIANT * SPACING + 2 * GAP;

// Returns a thing with which the Fip can do an activity, or nullopt for activities that need no thing.
std::optional<ThingId> thing_for(Act act) {
    constexpr ThingId THINGS_BY_ACT[] = {
        "feather_spring", "ribbon_streamer", "toy_yarn",   "box_cardboard", "bed_basket", "cat_tree",  "window",
        "post_scratch",   "bowl_food",       "bowl_water", "rug_small",     "pot_catnip", "plant_pot", "tv_birds",
    };
    const bool needs_thing = size_t(act) < std::size(THINGS_BY_ACT);
    if (!needs_thing) return std::nullopt;
    return THINGS_BY_ACT[size_t(act)];
}

// Draws one variant of an activity from its beginning on, with a picture every 0.2 seconds.
void draw_variant(Ctx& c, Act act, std::string_view variant, double top) {
    constexpr double PICTURE_INTERVAL = 0.2;  // in seconds
    const std::optional<ThingId> thing = thing_for(act);
    Room room(c, {.thing = thing});
    room.world->force_variant(act, variant);
    if (thing) {
        room.world->use_thing(ONLY_THING);
    } else {
        // The last activities of the enum Act, from self_groom on, are those of SelfAct in the same order.
        const int index = int(act) - int(Act::self_groom);
        room.world->do_self_act(SelfAct(index));
    }
    int frame = 0;
    for (int i = 0; i < COLUMNS * ROWS_PER_VARIANT; i++) {
        const double picture_frame = i * PICTURE_INTERVAL * FRAME_RATE;
        for (; frame < picture_frame; frame++) room.step();
        room.draw(c, picture_corner(i, top));
    }
}

void draw_all_variants(Ctx& c, Act act) {
    double top = GAP;
    for (const Variant& variant : variants(act)) {
        draw_variant(c, act, variant.name, top);
        top += VARIANT_HEIGHT;
    }
}

// A deque, because sheets must not move in memory.
const std::deque<Sheet> ACT_SHEETS = [] {
    std::deque<Sheet> sheets;
    for (size_t i = 0; i < size_t(Act::count); i++) {
        const Act act = Act(i);
        if (act == Act::sit) continue;
        const double height = VARIANT_HEIGHT * double(variants(act).size());
        const auto paint = [act](Ctx& c) { draw_all_variants(c, act); };
        sheets.emplace_back("den-" + std::string(act_name(act)), SHEET_WIDTH, height, paint);
    }
    return sheets;
}();

// ---- the Fip asleep in every bed

// Sends the Fip to the room's bed, and lets time pass until it has slept for a moment. Waits for at most 20 seconds.
void send_fip_to_bed(Room& room) {
    constexpr int MAX_FRAMES_TO_SLEEP = 1200, FRAMES_ASLEEP = 40;
    const auto is_asleep = [&] {
        const auto& acting = room.world->fip.acting;
        return acting && acting->playback.step().name == "sleep";
    };
    room.world->use_thing(ONLY_THING);
    for (int frame = 0; frame < MAX_FRAMES_TO_SLEEP && !is_asleep(); frame++) room.step();
    for (int frame = 0; frame < FRAMES_ASLEEP; frame++) room.step();
}

// Beds that can be mirrored are shown in both directions. There is a different Fip in each bed.
const Sheet NAPS{"den-naps", SHEET_WIDTH, GAP + 5 * SPACING, [](Ctx& c) {
    constexpr double STARS_THAT_UNLOCK_ALL = 99;
    int index = 0;
    for (const ThingId thing : ALL_THINGS) {
        const bool is_bed = thing->use && thing->use->kind == Use::Kind::sleep;
        if (!is_bed) continue;
        const int directions = thing->turns == Thing::Turns::flip ? 2 : 1;
        for (int turn_steps = 0; turn_steps < directions; turn_steps++) {
            const FipLook fip = random_look(Mulberry32{uint32_t(index)}, STARS_THAT_UNLOCK_ALL);
            Room room(c, {.thing = thing, .turn_steps = turn_steps, .fip = fip});
            const DenItem& bed = room.world->save.den.rooms[0].items[0];
            room.look_at(item_origin(bed, 0) - Vec2{0, 42}, 124);
            send_fip_to_bed(room);
            room.draw(c, picture_corner(index, GAP));
            index++;
        }
    }
}};

}  // namespace
}  // namespace tuft
