// The functions of DenWorld that carry out the player's commands, and those for greetings and celebrations.
#include "den/simulation/internal/acting.h"
#include "den/simulation/internal/signs.h"
#include "den/simulation/internal/walking.h"
#include "rules/care.h"
#include "rules/den/catalogue.h"
#include "rules/den/shape.h"

namespace tuft::den {
namespace {

constexpr double PAT_LOVE = 3;                // points that a pat adds to the Fip's love
constexpr double REPEATED_PAT_SECONDS = 1.2;  // if the Fip is tapped again within this time, it swats at the finger
constexpr double HAPPY_AFTER_PAT = 1.6;       // seconds that the Fip looks happy after a pat

// ---- finding what a finger touches; points are in world units

bool is_on_fip(const DenFip& fip, Vec2 at) { return fip.state != DenFip::State::walking && fip.outline().contains(at); }

// Returns whether a point is on the picture of the house door. The picture is on the wall, above the cell `door`.
bool is_on_house_door(Cell door, Vec2 at) {
    constexpr double DOOR_HEIGHT = 92;
    const double left = cell_corner(door.x, 0).x - 40, right = cell_corner(door.x + 1, 0).x + 6;
    return at.x >= left && at.x <= right && at.y >= FLOOR_Y - DOOR_HEIGHT && at.y <= FLOOR_Y;
}

bool is_on_bubble(const DenWorld& world, Vec2 at) {
    constexpr double HALF_WIDTH = 41, ABOVE_TIP = 38, BELOW_TIP = 10;  // the area that can be touched, in units
    const auto tip = world.bubble_tip();
    return tip && std::abs(at.x - tip->x) < HALF_WIDTH && at.y > tip->y - ABOVE_TIP && at.y < tip->y + BELOW_TIP;
}

// ---- feeding

// Sends the Fip to use a thing. The caller only sets `directed` and `with_treat` in the errand. This function sets the
// other fields.
bool send_to_thing(DenWorld& world, ThingRef thing, Errand errand) {
    const DenItem* item = world.map.item(thing);
    if (!item || !item->id->use) return false;
    errand.purpose = Errand::Purpose::use_thing;
    errand.thing = thing;
    errand.thing_id = item->id;
    const std::vector<Cell> goals = preferred_use_cells(world, thing);
    const auto marked = errand.directed ? std::optional(world.map.middle(thing)) : std::nullopt;
    return walk_to(world, {.goals = goals, .errand = errand, .marked = marked});
}

// Returns the food bowl to which the Fip has the shortest way. Returns the
// first bowl if it can't get to any, and nullopt if the den has none.
std::optional<ThingRef> nearest_food_bowl(const DenWorld& world) {
    std::optional<ThingRef> nearest;
    size_t shortest = 0;  // number of cells on the way to `nearest`; 0 if there is no way
    for (const PlacedThing& thing : world.things) {
        if (thing.item.id != "bowl_food") continue;
        const size_t way = world.map.find_path(world.fip.nearest_cell(), preferred_use_cells(world, thing.ref)).size();
        const bool is_nearer = way && (!shortest || way < shortest);
        if (nearest && !is_nearer) continue;
        nearest = thing.ref;
        shortest = way;
    }
    return nearest;
}

bool send_to_food(DenWorld& world, bool with_treat) {
    if (const auto bowl = nearest_food_bowl(world))
        return send_to_thing(world, *bowl, {.directed = true, .with_treat = with_treat});
    world.pending_news.toasts.push_back("Put the food bowl out first (Decorate)");
    show_puzzled(world);
    return false;
}

}  // namespace

// ---- commands

bool DenWorld::go_to(Cell cell) {
    // If the player sends the Fip into a cell with furniture, it stops beside the furniture.
    std::vector<Cell> goals;
    if (!map.is_blocked(cell)) goals = {cell};
    else if (const auto thing = map.object_on(cell)) goals = map.free_cells_beside(*thing);
    // If the cell is in the sun, the Fip lies down there, even if it hasn't yet learned the trick "sunbeam".
    const std::vector<Cell> sunny = sunny_cells(*this);
    const bool is_sunny = std::ranges::find(sunny, cell) != sunny.end();
    Errand errand;
    if (is_sunny) errand = {.purpose = Errand::Purpose::self_act, .self_act = SelfAct::sunbeam, .directed = true};
    return walk_to(*this, {.goals = goals, .errand = errand, .marked = column_and_row(cell)});
}

bool DenWorld::use_thing(ThingRef thing, bool directed) { return send_to_thing(*this, thing, {.directed = directed}); }

bool DenWorld::do_self_act(SelfAct act, bool directed) {
    if (fip.state == DenFip::State::hopping) return false;
    const Errand errand{.purpose = Errand::Purpose::self_act, .self_act = act, .directed = directed};
    if (fip.is_between_cells()) {
        fip.path.resize(1);  // the Fip first walks on to the next cell
        fip.errand = errand;
        return true;
    }
    // The human's arm can't reach through the roof of a bed, so the Fip comes out.
    const bool needs_arm = act == SelfAct::wand || act == SelfAct::cuddle;
    const auto bed = needs_arm ? thing_under_fip(*this) : std::nullopt;
    if (bed && has_roof(map.item(*bed)->id)) {
        const std::vector<Cell> cells_beside = map.free_cells_beside(*bed);
        if (walk_to(*this, {.goals = cells_beside, .errand = errand})) return true;
    }
    begin_self_act(*this, {.act = act, .directed = directed});
    return true;
}

bool DenWorld::feed() {
    delay_idle();
    return send_to_food(*this, false);
}

bool DenWorld::feed_treat() {
    delay_idle();
    if (save.inventory.treats > 0) return send_to_food(*this, true);
    pending_news.toasts.push_back("Your human brings treats home from the shops");
    return false;
}

void DenWorld::go_to_house_door() {
    delay_idle();
    const auto door = map.house_door();
    const bool is_on_its_way = door && fip.errand.purpose == Errand::Purpose::go_to_house;
    if (is_on_its_way) {
        save_fip_place(*this, *door);  // when the player comes back from the house, the Fip is at the door
        pending_news.at_house_door = true;
        return;
    }
    const Errand errand{.purpose = Errand::Purpose::go_to_house};
    const bool walks = door && walk_to(*this, {.goals = {&*door, 1}, .errand = errand});
    if (!walks) pending_news.at_house_door = true;
}

void DenWorld::pat_fip(double finger_x) {
    fip.happy_seconds_left = HAPPY_AFTER_PAT;
    show_hearts(*this, 3);
    raise_need(save, Need::love, PAT_LOVE);
    pending_news.save_changed = true;
    pending_news.events.push_back({.type = daily::Event::Type::pat});

    const bool is_responding = fip.is_doing(SelfAct::tap);  // whether the Fip still responds to the previous tap
    const bool tapped_again = is_responding || t - last_pat_time_ < REPEATED_PAT_SECONDS;
    last_pat_time_ = t;
    if (fip.is_resting() || is_responding)
        begin_self_act(*this, {.act = SelfAct::tap, .tapped_again = tapped_again, .finger_x = finger_x});
    else play_sound("brrrt");
}

DenWorld::TapResult DenWorld::tap(Vec2 at) {
    delay_idle();
    if (is_on_bubble(*this, at)) return TapResult::spring_game;
    if (is_on_fip(fip, at)) {
        pat_fip(at.x);
        return TapResult::handled;
    }
    const auto door = map.house_door();
    if (door && is_on_house_door(*door, at)) return TapResult::house;

    const auto thing = map.thing_at(at, DenMap::Layers(DenMap::objects | DenMap::walls));
    const DenItem* item = thing ? map.item(*thing) : nullptr;
    if (item && item->id == "window_box") return TapResult::garden;
    if (item && item->id->use) {
        use_thing(*thing);
        return TapResult::handled;
    }

    const auto cell = map.cell_at(at);
    if (cell && cell == door) return TapResult::house;
    if (cell) tap_floor(*cell, at);
    else if (item) pending_news.toasts.push_back(std::string(item->id->name) + ": just for looking at");
    return TapResult::handled;
}

// Sends the Fip to a cell. If the player tapped a rug, the Fip uses the rug in exactly that cell.
void DenWorld::tap_floor(Cell cell, Vec2 at) {
    const auto rug = map.thing_at(at, DenMap::floors);
    if (!rug || map.is_blocked(cell)) {
        go_to(cell);
        return;
    }
    const Errand errand{.purpose = Errand::Purpose::use_thing,
                        .thing = *rug,
                        .thing_id = map.item(*rug)->id,
                        .directed = true};
    walk_to(*this, {.goals = {&cell, 1}, .errand = errand, .marked = column_and_row(cell)});
}

std::optional<Vec2> DenWorld::bubble_tip() const {
    const DenItem* item = bubble && bubble_allowed ? map.item(bubble->thing) : nullptr;
    if (!item) return {};
    return cell_corner(map.middle(bubble->thing).x + 0.5, item->y) - Vec2{0, thing_height(item->id) + 6};
}

// ---- greetings and celebrations

void DenWorld::greet_player() {
    if (!fip.is_resting()) return;
    begin_self_act(*this, {.act = SelfAct::tap, .variant = "happy_hop"});
    show_word(*this, {.text = "Hello!", .height = 80, .big = true});
}

void DenWorld::show_joy(int hearts) {
    fip.happy_seconds_left = 2;
    show_hearts(*this, hearts);
}

void DenWorld::sparkle_in_room(int room) {
    if (room < 0 || room >= int(save.den.rooms.size())) return;
    for (int i = 0; i < 5; i++) {
        const double column = map.first_column(room) + save.den.rooms[size_t(room)].w * (0.15 + 0.17 * i);
        const double height = i % 2 ? 60 : 30;  // above the floor; the stars are alternately high and low
        const Vec2 at = cell_corner(column, 0) - Vec2{0, height};
        effects.add({.kind = ParticleKind::star, .at = at, .velocity = {0, -14}, .size = 6, .colour = PALETTE.butter,
                     .fade_seconds = 0.6, .delay = 0.06 * i});
    }
}

void DenWorld::show_outcome(const daily::Outcome& outcome) {
    if (!outcome.treat_flavour.empty()) {
        std::string flavour(outcome.treat_flavour);
        flavour[0] = char(flavour[0] - 'a' + 'A');
        show_word(*this, {.text = flavour + "!", .height = 84, .big = true});
    }
    for (size_t i = 0; i < outcome.wishes.size(); i++)
        show_word(*this, {.text = "Wish granted!", .height = 104 + 20. * double(i), .big = true});
    for (size_t i = 0; i < outcome.hearts.size(); i++) show_hearts(*this, 5);
}

void DenWorld::celebrate_happy_day() {
    show_hearts(*this, 7);
    play_sound("win");
    // The Fip stretches and takes a nap, unless it is walking or using a thing.
    const bool is_free = !fip.just_used && (fip.is_resting() || fip.state == DenFip::State::doing_self_act);
    if (!naps_after_happy_day || !is_free) return;
    begin_self_act(*this, {.act = SelfAct::stretch});
    fip.next_act = SelfAct::nap;
}

}  // namespace tuft::den
