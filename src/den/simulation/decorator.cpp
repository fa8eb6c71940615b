#include "den/simulation/decorator.h"

#include <cmath>

#include "den/simulation/world.h"
#include "rules/den/shop.h"

namespace tuft::den {

namespace {

// A thing in front of another one hides a part of it. These are visible heights, in units.
constexpr double WELL_VISIBLE = 36;   // a new thing is first tried where each thing stays visible to this height
constexpr double MIN_VISIBLE = 12;    // if less of a thing is visible, a finger can't grab it
constexpr double DROP_SQUASH = 2.4;   // ThingMotion::squash_speed of a thing that is put down

constexpr std::string_view refusal_text(PlacementVerdict verdict) {
    switch (verdict) {
        case PlacementVerdict::edge: return "Keep it inside the room";
        case PlacementVerdict::taken: return "Something's already there";
        case PlacementVerdict::door: return "Keep the doorway clear";
        case PlacementVerdict::ok: break;
    }
    return "Hmm, not that";
}

// Converts a point from world units to cells.
Vec2 to_cells(Vec2 at) { return {(at.x - FLOOR_X) / CELL_WIDTH, (at.y - FLOOR_Y) / CELL_DEPTH}; }

// Tries out places for a new thing in a copy of the den.
class PlacementTrial {
public:
    explicit PlacementTrial(const Den& den)
        : den_(den),
          map_(den_),
          region_count_(map_.region_count()),
          unreachable_count_(map_.unreachable_things().size()) {
        for (int r = 0; const DenRoom& room : den_.rooms) {
            auto& heights = visible_before_.emplace_back();
            for (int i = 0; i < int(room.items.size()); i++) heights.push_back(map_.visible_height({r, i}));
            heights.push_back(INFINITY);  // for the new thing, which has to be visible to `min_visible` in any case
            r++;
        }
    }

    // Returns whether a place is good for the new thing. At this place, the new thing must not hide a door, or block
    // the Fip's way to anything that it could reach before. Each thing has to stay visible to a height of `min_visible`
    // units, except for things that were less visible before.
    bool is_good(const Placement& place, double min_visible) {
        auto& items = den_.rooms[size_t(place.room)].items;
        items.push_back(place.item);
        const bool is_good = !hides_door(place.room) && leaves_things_visible(place, min_visible) && leaves_reachable();
        items.pop_back();
        return is_good;
    }

private:
    bool hides_door(int r) const {
        const DenRoom& room = den_.rooms[size_t(r)];
        const ThingRef new_thing{r, int(room.items.size()) - 1};
        return std::ranges::any_of(room.doors, [&](const DenDoor& door) {
            return map_.covers_point(new_thing, cell_corner(map_.first_column(r) + door.x + 0.5, door.y + 0.5));
        });
    }

    bool leaves_things_visible(const Placement& place, double min_visible) const {
        const int left = place.item.x, right = left + footprint(place.item).w;
        for (int i = 0; const DenItem& item : den_.rooms[size_t(place.room)].items) {
            // Only things in the same column can hide each other.
            const bool shares_column = item.x < right && left < item.x + footprint(item).w;
            const double needed = std::min(min_visible, visible_before_[size_t(place.room)][size_t(i)]);
            if (shares_column && map_.visible_height({place.room, i}) < needed) return false;
            i++;
        }
        return true;
    }

    // Returns whether the Fip can still get everywhere, except to places that it couldn't reach before.
    bool leaves_reachable() {
        map_.rebuild();
        return map_.region_count() <= region_count_ && map_.unreachable_things().size() <= unreachable_count_;
    }

    Den den_;
    DenMap map_;
    int region_count_;          // DenMap::region_count() without the new thing
    size_t unreachable_count_;  // number of unreachable things without the new thing
    // For each room, the visible height of each of its things, without the new thing. The last entry is for the new
    // thing itself.
    std::vector<std::vector<double>> visible_before_;
};

}  // namespace

const DenRoom& Decorator::room(int r) const { return world_.save.den.rooms[size_t(r)]; }

void Decorator::begin() {
    is_on_ = true;
    select(NO_THING);
    cancel_drag();
    world_.stop_fip();
}

void Decorator::end() {
    is_on_ = false;
    select(NO_THING);
    cancel_drag();
}

void Decorator::select(ThingRef thing) {
    if (selected == thing) return;
    selected = thing;
    world_.pending_news.selection_changed = true;
}

void Decorator::select_at(Vec2 at) {
    select(world_.map.thing_at(at).value_or(NO_THING));
    if (selected) world_.play_sound("pick");
}

// ---- changing the den

PlacementVerdict Decorator::check(const Change& change) const {
    if (!change.to) return PlacementVerdict::ok;
    const bool stays_in_room = change.thing.room == change.to->room;
    const int ignored_index = stays_in_room ? change.thing.index : -1;  // the thing's old place counts as free
    return check_placement(room(change.to->room), change.to->item, ignored_index);
}

// Changes the save. Returns the thing at its new place, or NO_THING if it was put away.
ThingRef Decorator::apply(const Change& change) {
    std::vector<DenRoom>& rooms = world_.save.den.rooms;
    if (change.to && change.thing.room == change.to->room) {
        rooms[size_t(change.thing.room)].items[size_t(change.thing.index)] = change.to->item;
        return change.thing;
    }
    if (change.thing) {
        auto& items = rooms[size_t(change.thing.room)].items;
        items.erase(items.begin() + change.thing.index);
    }
    if (!change.to) return NO_THING;
    auto& items = rooms[size_t(change.to->room)].items;
    items.push_back(change.to->item);
    return {change.to->room, int(items.size()) - 1};
}

bool Decorator::try_change(const Change& change, const Feedback& feedback) {
    const PlacementVerdict verdict = check(change);
    if (verdict != PlacementVerdict::ok) {
        refuse(feedback.refusal_text.empty() ? refusal_text(verdict) : feedback.refusal_text, change.to);
        return false;
    }
    select(apply(change));
    world_.on_den_changed();
    world_.pending_news.events.push_back({.type = daily::Event::Type::move});
    world_.play_sound(feedback.sound);
    if (PlacedThing* thing = world_.find_thing(selected)) {
        thing->motion.squash_speed = DROP_SQUASH;
        if (world_.fip.is_resting()) world_.fip.face_column(world_.map.middle(selected).x);
    }
    return true;
}

void Decorator::refuse(std::string_view text, const std::optional<Placement>& place) {
    if (place) refused = Refused{*place};
    world_.play_sound("nope");
    world_.pending_news.toasts.emplace_back(text);
}

// ---- commands of the player

// Looks for a place in the room that is nearest to the point, and then in all other rooms.
std::optional<Placement> Decorator::find_place(ThingId id, Vec2 near) const {
    constexpr Cell OTHER_ROOM_START{3, 3};
    PlacementTrial trial(world_.save.den);
    const auto find_in_room = [&](int r, Cell start) -> std::optional<Placement> {
        const int x = std::clamp(start.x, 0, room(r).w - 1), y = std::clamp(start.y, 0, room(r).h - 1);
        for (const double min_visible : {WELL_VISIBLE, MIN_VISIBLE}) {
            const auto is_good = [&](const DenItem& item) { return trial.is_good({r, item}, min_visible); };
            if (const auto item = find_spot(room(r), id, x, y, is_good)) return Placement{r, *item};
        }
        return {};
    };

    const int nearest = world_.map.nearest_room(near.x);
    const Vec2 cells = to_cells(near);
    const Cell start{int(std::floor(cells.x)) - world_.map.first_column(nearest), int(std::floor(cells.y))};
    if (const auto place = find_in_room(nearest, start)) return place;
    for (int r = 0; r < int(world_.save.den.rooms.size()); r++) {
        if (r == nearest) continue;
        if (const auto place = find_in_room(r, OTHER_ROOM_START)) return place;
    }
    return {};
}

bool Decorator::place_spare(ThingId id, Vec2 near) {
    if (spare_count(world_.save, id) <= 0) return false;
    if (const auto place = find_place(id, near)) return try_change({.to = place}, {.sound = "drop"});
    world_.pending_news.unplaceable = id;

    // find_place() leaves out places where the thing would block the Fip's way or hide something. If there is such a
    // place, the player can still drag the thing to it.
    const auto has_room = [&](const DenRoom& room) { return find_spot(room, id, 0, 0).has_value(); };
    const bool is_for_wall = id->layer == Thing::Layer::wall;
    if (std::ranges::any_of(world_.save.den.rooms, has_room)) refuse("Drag it where you like, then tap Done");
    else if (is_for_wall) refuse("No room left on the wall. Take something down first");
    else refuse("No room left. Put something away first");
    return false;
}

bool Decorator::turn_selected() {
    const DenItem* item = world_.map.item(selected);
    if (!item) return false;
    DenItem turned = *item;
    const int next = item->turn_steps + 1;
    turned.turn_steps = next < item->id->turn_step_count() ? next : 0;
    return try_change({.thing = selected, .to = Placement{selected.room, turned}},
                      {.sound = "pick", .refusal_text = "No room to turn it here"});
}

bool Decorator::put_away_selected() {
    const DenItem* item = world_.map.item(selected);
    if (!item) return false;
    world_.pending_news.toasts.push_back(std::string(item->id->name) + " put away");
    return try_change({.thing = selected}, {.sound = "pick"});
}

bool Decorator::apply_covering(int r, Covering covering) {
    if (!set_room_covering(world_.save, r, covering)) return false;
    world_.play_sound("drop");
    world_.sparkle_in_room(r);
    world_.pending_news.save_changed = true;
    world_.pending_news.events.push_back({.type = daily::Event::Type::move});
    return true;
}

// ---- dragging

ThingRef Decorator::grabbable_at(Vec2 at) const {
    const bool is_hidden = world_.map.visible_height(selected) < MIN_VISIBLE;
    if (is_hidden && world_.map.covers_point(selected, at)) return selected;
    return world_.map.thing_at(at).value_or(NO_THING);
}

void Decorator::grab(ThingRef thing, Vec2 at) {
    const DenItem* item = world_.map.item(thing);
    if (!item) return;
    const auto [w, h] = footprint(*item);
    const Vec2 place{double(world_.map.first_column(thing.room) + item->x), double(item->y)};
    const Vec2 corner = cell_corner(place.x, place.y);
    const int grip_x = std::clamp(int(std::floor((at.x - corner.x) / CELL_WIDTH)), 0, w - 1);
    const int grip_y = is_on_wall(*item) ? 0 : std::min(int(std::floor((at.y - corner.y) / CELL_DEPTH)), h - 1);
    select(thing);
    carried = Carried{.thing = thing, .original = *item, .place = {thing.room, *item}, .grip = {grip_x, grip_y}};
    world_.fip.leap_to_new_place();  // if the Fip is on the thing, it leaps to the floor
    world_.play_sound("pick");
    move_carried(at);
    carried->lift_offset = place - carried->corner;
}

void Decorator::carry_spare(ThingId spare, Vec2 at) {
    select(NO_THING);
    const DenItem item{spare, 0, 0, 0};
    carried = Carried{.thing = NO_THING, .original = item, .place = {0, item}};
    world_.play_sound("pick");
    move_carried(at);
}

void Decorator::move_carried(Vec2 at) {
    if (!carried) return;
    const Vec2 finger = to_cells(at);
    // The thing is placed one row behind the finger, so that the finger doesn't cover it.
    constexpr int ROWS_BEHIND_FINGER = 1;
    const Vec2 held{finger.x - carried->grip.x, finger.y - carried->grip.y - ROWS_BEHIND_FINGER};
    const int column = int(std::floor(held.x));
    Placement& place = carried->place;
    place.room = 0;
    for (int r = 0; r < int(world_.save.den.rooms.size()); r++)
        if (world_.map.first_column(r) <= column) place.room = r;
    const bool is_for_wall = is_on_wall(place.item);
    place.item.x = column - world_.map.first_column(place.room);
    place.item.y = is_for_wall ? 0 : int(std::floor(held.y));
    carried->corner = {held.x - 0.5, is_for_wall ? 0 : held.y - 0.5};
    carried->fits = check({.thing = carried->thing, .to = place}) == PlacementVerdict::ok;
}

void Decorator::cancel_drag() {
    if (!carried) return;
    carried.reset();
    world_.fip.leap_to_new_place();  // the Fip may leap back onto the thing
}

bool Decorator::drop_carried() {
    if (!carried) return false;
    const Carried dropped = *carried;
    const ThingId id = dropped.place.item.id;
    const bool is_spare = !dropped.thing;
    cancel_drag();
    if (is_spare && spare_count(world_.save, id) <= 0) return false;
    const bool is_placed = try_change({.thing = dropped.thing, .to = dropped.place}, {.sound = "drop"});
    if (!is_placed && is_spare) world_.pending_news.unplaceable = id;
    return is_placed;
}

// ---- called by DenWorld

void Decorator::step(double dt) {
    if (carried) carried->t += dt;
    if (!refused) return;
    refused->t += dt;
    if (refused->t > Refused::SECONDS) refused.reset();
}

void Decorator::on_den_changed() {
    if (selected && !world_.map.item(selected)) select(NO_THING);
    if (!carried || !carried->thing) return;
    // The carried thing may have got another index in its room, or be gone.
    const DenItem* item = world_.map.item(carried->thing);
    if (!item || *item != carried->original) cancel_drag();
}

}  // namespace tuft::den
