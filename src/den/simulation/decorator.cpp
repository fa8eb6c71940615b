#include "den/simulation/decorator.h"

#include <cmath>

#include "den/simulation/world.h"
#include "rules/den/shop.h"

namespace tuft::den {

namespace {

constexpr Cell ELSEWHERE{3, 3};       // where the search begins in a room that isn't in view
constexpr double WELL_SEEN = 36;      // units: so much of each thing shall be seen behind others,
constexpr double SEEN = 12;           // and so much at least: of less no finger takes hold
constexpr double LANDS = 2.4;         // a thing that is put down gives in a little

constexpr std::string_view why_not(PlacementVerdict verdict) {
    switch (verdict) {
        case PlacementVerdict::edge: return "Keep it inside the room";
        case PlacementVerdict::taken: return "Something's already there";
        case PlacementVerdict::door: return "Keep the doorway clear";
        case PlacementVerdict::ok: break;
    }
    return "Hmm, not that";
}

// A copy of the den, in which a new thing is tried out before it gets its place.
class Trial {
public:
    explicit Trial(const Den& den)
        : den_(den), map_(den_), pieces_(map_.pieces()), unreachable_(map_.unreachable_things().size()) {
        for (int r = 0; const DenRoom& room : den_.rooms) {
            auto& seen = seen_.emplace_back();
            for (int i = 0; i < int(room.items.size()); i++) seen.push_back(map_.visible_height({r, i}));
            seen.push_back(INFINITY);  // of the new one no less will do
            r++;
        }
    }

    // Whether the Fip would still get to all that it gets to now, and to the new thing; no door would be hidden, and of each thing so much be seen
    // as is now, or at least so many units.
    bool suits(const Placement& place, double seen) {
        auto& items = den_.rooms[size_t(place.room)].items;
        items.push_back(place.item);
        const bool good = !hides_door(place.room) && leaves_in_sight(place, seen) && leaves_way();
        items.pop_back();
        return good;
    }

private:
    bool hides_door(int r) const {
        const DenRoom& room = den_.rooms[size_t(r)];
        const ThingRef last{r, int(room.items.size()) - 1};
        return std::ranges::any_of(room.doors, [&](const DenDoor& d) { return map_.covers_point(last, cell_corner(map_.column(r) + d.x + 0.5, d.y + 0.5)); });
    }
    bool leaves_in_sight(const Placement& place, double seen) const {
        const int left = place.item.x, right = left + footprint(place.item).w;
        for (int i = 0; const DenItem& item : den_.rooms[size_t(place.room)].items) {
            const bool same_columns = item.x < right && left < item.x + footprint(item).w;  // nothing else can cover each other
            if (same_columns && map_.visible_height({place.room, i}) < std::min(seen, seen_[size_t(place.room)][size_t(i)])) return false;
            i++;
        }
        return true;
    }
    bool leaves_way() {
        map_.rebuild();
        return map_.pieces() <= pieces_ && map_.unreachable_things().size() <= unreachable_;
    }

    Den den_;
    DenMap map_;
    int pieces_;
    size_t unreachable_;
    std::vector<std::vector<double>> seen_;  // so much of each thing now, room by room; the last is the new one
};

}  // namespace

const DenRoom& Decorator::room(int r) const { return world_.save.den.rooms[size_t(r)]; }

void Decorator::begin() {
    on_ = true;
    select({});
    cancel_drag();
    world_.stop();
}

void Decorator::end() {
    on_ = false;
    select({});
    cancel_drag();
}

void Decorator::select(ThingRef thing) {
    if (selected == thing) return;
    selected = thing;
    world_.pending_news.selected = true;
}

void Decorator::tap(Vec2 at) {
    select(world_.map.thing_at(at).value_or(ThingRef{}));
    if (selected) world_.play_sound("pick");
}

// ---- changing the den

PlacementVerdict Decorator::verdict(const Change& change) const {
    return check_placement(room(change.to->room), change.to->item, change.thing.room == change.to->room ? change.thing.index : -1);
}

PlacementVerdict Decorator::try_change(const Change& change) {
    if (change.to)
        if (const PlacementVerdict no = verdict(change); no != PlacementVerdict::ok) return no;
    std::vector<DenRoom>& rooms = world_.save.den.rooms;
    ThingRef now;
    if (change.to && change.thing.room == change.to->room) {  // it keeps its place in the list
        now = change.thing;
        rooms[size_t(now.room)].items[size_t(now.index)] = change.to->item;
    } else {
        if (change.thing) {
            auto& items = rooms[size_t(change.thing.room)].items;
            items.erase(items.begin() + change.thing.index);
        }
        if (change.to) {
            auto& items = rooms[size_t(change.to->room)].items;
            items.push_back(change.to->item);
            now = {change.to->room, int(items.size()) - 1};
        }
    }
    select(now);
    world_.changed();
    world_.pending_news.events.push_back({.type = daily::Event::Type::move});
    return PlacementVerdict::ok;
}

bool Decorator::attempt(const Change& change, std::string_view sound, std::string_view why) {
    const PlacementVerdict is = try_change(change);
    if (is != PlacementVerdict::ok) return refuse(why.empty() ? why_not(is) : why, change.to);
    world_.play_sound(sound);
    if (PlacedThing* thing = world_.thing(selected)) {
        thing->motion.squash_speed = LANDS;
        if (world_.fip.resting()) world_.fip.look_towards(world_.map.middle(selected).x);
    }
    return true;
}

bool Decorator::refuse(std::string_view why, const std::optional<Placement>& at) {
    if (at) refused = Refused{*at};
    world_.play_sound("nope");
    world_.pending_news.toasts.emplace_back(why);
    return false;
}

// ---- wishes

bool Decorator::place(ThingId id, Vec2 near) {
    if (spare_count(world_.save, id) <= 0) return false;
    const int here = world_.map.room_near(near.x);
    const Vec2 in_cells{(near.x - FLOOR_X) / CELL_WIDTH, (near.y - FLOOR_Y) / CELL_DEPTH};
    const Cell from{int(std::floor(in_cells.x)) - world_.map.column(here), int(std::floor(in_cells.y))};
    std::optional<Placement> spot;
    Trial trial(world_.save.den);
    const auto look_in = [&](int r, Cell start) {
        const int x = std::clamp(start.x, 0, room(r).w - 1), y = std::clamp(start.y, 0, room(r).h - 1);
        for (const double seen : {WELL_SEEN, SEEN}) {
            if (spot) return;
            const auto item = find_spot(room(r), id, x, y, [&](const DenItem& at) { return trial.suits({r, at}, seen); });
            if (item) spot = Placement{r, *item};
        }
    };
    look_in(here, from);
    for (int r = 0; r < int(world_.save.den.rooms.size()); r++)
        if (r != here) look_in(r, ELSEWHERE);
    if (spot) return attempt({{}, spot}, "drop");
    world_.pending_news.no_place = id;
    // Where it would stand in the way or hide something, that is for the player to say.
    const auto takes_it = [&](const DenRoom& room) { return find_spot(room, id, 0, 0).has_value(); };
    if (std::ranges::any_of(world_.save.den.rooms, takes_it)) return refuse("Drag it where you like, then tap Done");
    return refuse(id->layer == Thing::Layer::wall ? "No room left on the wall. Take something down first" : "No room left. Put something away first");
}

bool Decorator::turn() {
    const DenItem* item = world_.map.item(selected);
    if (!item) return false;
    DenItem turned = *item;
    turned.turn_steps = turned.turn_steps + 1 < item->id->turn_step_count() ? turned.turn_steps + 1 : 0;
    return attempt({selected, Placement{selected.room, turned}}, "pick", "No room to turn it here");
}

bool Decorator::put_away() {
    const DenItem* item = world_.map.item(selected);
    if (!item) return false;
    world_.pending_news.toasts.push_back(std::string(item->id->name) + " put away");
    return attempt({selected, {}}, "pick");
}

bool Decorator::apply_covering(int r, Covering covering) {
    if (!set_room_covering(world_.save, r, covering)) return false;
    world_.play_sound("drop");
    world_.sparkle(r);
    world_.pending_news.changed = true;
    world_.pending_news.events.push_back({.type = daily::Event::Type::move});
    return true;
}

// ---- dragging

ThingRef Decorator::grabbable_at(Vec2 at) const {
    if (world_.map.covers_point(selected, at) && world_.map.visible_height(selected) < SEEN) return selected;
    return world_.map.thing_at(at).value_or(ThingRef{});
}

void Decorator::grab(ThingRef thing, Vec2 at) {
    const DenItem* item = world_.map.item(thing);
    if (!item) return;
    const auto [w, h] = footprint(*item);
    const Vec2 low = cell_corner(world_.map.column(thing.room) + item->x, item->y);
    const int grip_x = std::clamp(int(std::floor((at.x - low.x) / CELL_WIDTH)), 0, w - 1);
    const int grip_y = is_on_wall(*item) ? 0 : std::min(int(std::floor((at.y - low.y) / CELL_DEPTH)), h - 1);
    const Cell grip{grip_x, grip_y};
    select(thing);
    carried = Carried{.thing = thing, .place = {thing.room, *item}, .at = {}, .grip = grip, .was = *item, .from = {}};
    world_.fip.leap_from = ThingRef{};  // who lies on it leaps to the floor,
    world_.play_sound("pick");
    move(at);
    carried->from = Vec2{double(world_.map.column(thing.room) + item->x), double(item->y)} - carried->at;
}

void Decorator::carry(ThingId spare, Vec2 at) {
    select({});
    const DenItem item{spare, 0, 0, 0};
    carried = Carried{.thing = {}, .place = {0, item}, .at = {}, .grip = {}, .was = item, .from = {}};
    world_.play_sound("pick");
    move(at);
}

// A thing stands one row behind the finger, where it can be seen.
void Decorator::move(Vec2 at) {
    if (!carried) return;
    const Vec2 in_cells{(at.x - FLOOR_X) / CELL_WIDTH, (at.y - FLOOR_Y) / CELL_DEPTH};
    const Vec2 held{in_cells.x - carried->grip.x, in_cells.y - carried->grip.y - 1};
    Placement& to = carried->place;
    const int column = int(std::floor(held.x));
    to.room = 0;
    for (int r = 0; r < int(world_.save.den.rooms.size()); r++)
        if (world_.map.column(r) <= column) to.room = r;
    to.item.x = column - world_.map.column(to.room);
    to.item.y = is_on_wall(to.item) ? 0 : int(std::floor(held.y));
    carried->at = {held.x - 0.5, is_on_wall(to.item) ? 0 : held.y - 0.5};
    carried->fits = verdict({carried->thing, to}) == PlacementVerdict::ok;
}

void Decorator::cancel_drag() {
    if (std::exchange(carried, std::nullopt)) world_.fip.leap_from = ThingRef{};  // and back, where it stands again
}

bool Decorator::drop() {
    if (!carried) return false;
    const Carried held = *carried;
    cancel_drag();
    if (!held.thing && spare_count(world_.save, held.place.item.id) <= 0) return false;
    const bool done = attempt({held.thing, held.place}, "drop");
    if (!done && !held.thing) world_.pending_news.no_place = held.place.item.id;
    return done;
}

// ---- time

void Decorator::step(double dt) {
    if (carried) carried->t += dt;
    if (refused && (refused->t += dt) > Refused::SECONDS) refused.reset();
}

void Decorator::rebuild() {
    if (selected && !world_.map.item(selected)) select({});
    // What is held may have moved up in its room's list, or be gone.
    const DenItem* held = carried ? world_.map.item(carried->thing) : nullptr;
    if (carried && carried->thing && (!held || !(*held == carried->was))) cancel_drag();
}

}  // namespace tuft::den
