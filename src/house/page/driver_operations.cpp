// The operations that programs can call to drive the game while the house is open. Places are returned as [x, y] in
// view units, so that the program can touch them.
#include "games/registry.h"
#include "house/art/rooms.h"
#include "house/page/page.h"
#include "platform/clock.h"
#include "rules/daily/album.h"
#include "rules/game_info.h"
#include "store/store.h"

namespace tuft {

using namespace house;

namespace {

// An empty box becomes null, so a program needn't check for a width or height of zero.
Json box_or_null(const Rect& r) {
    return r.empty() ? Json() : Json{{"x", r.x}, {"y", r.y}, {"w", r.w}, {"h", r.h}};
}
Json text_or_null(std::string_view text) { return text.empty() ? Json() : Json(text); }
std::string_view name_of(daily::Present item) { return daily::PRESENTS[size_t(item)].id; }

// These names are part of what programs read, so they don't follow the enumerators blindly:
// sofa_lie is "sofaLie". The switch has no default, which lets a compiler warn when a new pose has
// no name. The return after it is reached only for a value outside the enum.
std::string_view name_of(HumanSpot::Pose pose) {
    using enum HumanSpot::Pose;
    switch (pose) {
        case out: return "out";
        case stand: return "stand";
        case bed: return "bed";
        case sofa: return "sofa";
        case sofa_lie: return "sofaLie";
        case armchair: return "armchair";
        case hoover: return "hoover";
        case desk: return "desk";
        case bath: return "bath";
    }
    return {};
}

std::string_view name_of(GameAvailability::Via via) {
    using enum GameAvailability::Via;
    switch (via) {
        case closed: return "closed";
        case always: return "always";
        case gate: return "gate";
        case meow: return "meow";
        case den: return "den";
    }
    return {};
}

std::string_view name_of(Door::Kind kind) {
    using enum Door::Kind;
    switch (kind) {
        case door: return "door";
        case back: return "back";
        case stairs: return "stairs";
    }
    return {};
}

// Reads a nested [x, y] through Arguments, so its numbers are handled like those of the
// operation's own arguments.
Cell cell_from(const Json& pair) { return {Arguments(pair).integer(0), Arguments(pair).integer(1)}; }

template <class Cells>
Json pairs(const Cells& cells) {
    // Starts as an array because a new Json is null. Without this, an empty list of cells would be
    // returned as null and not as [].
    Json result = Json::array();
    for (const Cell cell : cells) result.push_back(json_pair(cell));
    return result;
}

std::string_view state_name(const HouseFip& fip) {
    // Sleep is tested before the nap, because a nap is set during both the hop and the sleep. With
    // the tests swapped, a sleeping Fip would be reported as "hop".
    if (fip.is_asleep()) return "nap";
    if (fip.nap) return "hop";
    return fip.is_walking() ? "walk" : "sit";
}

Json fip_state(const HouseFip& fip) {
    return json_point(fip.at, {{"cell", json_pair(fip.cell())}, {"state", state_name(fip)}, {"path", fip.path.size()}});
}

Json human_state(const HouseHuman& human) {
    // The human's cells carry their level, unlike those of the Fip, because each cell of the
    // human's path names its own floor. A cell (4, 7) in the basement becomes [4, 7, -1].
    const auto with_level = [](const HouseCell& at) { return Json::array({at.cell.x, at.cell.y, at.level}); };
    Json path = Json::array();
    for (const HouseCell& cell : human.path) path.push_back(with_level(cell));
    // Stays null unless the human is on the stairs. Then it holds the progress of the trip and the
    // floor it leads to.
    Json stairs;
    if (const auto& trip = human.stair_trip) stairs = {{"t", trip->progress}, {"to", trip->to_level}};

    const HumanState& now = human.state;
    const std::string_view activity = activity_info(now.activity).id;
    const Json info = {{"room", now.room},
                       {"activity", activity},
                       {"label", now.label()},
                       {"from", now.from},
                       {"to", now.to},
                       {"home", now.home()},
                       {"awake", now.awake()},
                       {"asleep", now.asleep()},
                       {"sitting", now.sitting()},
                       {"inBed", now.in_bed()},
                       {"called", now.called()}};
    // A braced list in which each element is a pair that starts with a string becomes a JSON
    // object, so these rows are keys with values. "activity" and "called" are also in "info", with
    // the same values.
    return {{"room", human.spot.room ? human.spot.room->id : "out"},
            {"level", human.level},
            {"stairs", stairs},
            {"path", path},
            {"activity", activity},
            {"pose", name_of(human.spot.pose)},
            {"walking", human.is_moving()},
            {"shown", human.is_in_house()},
            {"cell", json_pair(human.cell())},
            {"target", with_level(human.spot.access_cell)},
            {"called", now.called()},
            {"info", info}};
}

Json availability_json(const GameAvailability& availability) {
    // "via" and "hint" exclude each other. An open game says what opened it and has no hint. A
    // game that isn't open has null for "via", and its opening icon, if it has one, as the hint:
    // for example via null and hint "moon".
    return {{"open", availability.open()},
            {"via", availability.open() ? Json(name_of(availability.via)) : Json()},
            {"mode", text_or_null(availability.mode)},
            {"hint", availability.open() ? Json() : text_or_null(availability.opening_icon)},
            {"called", availability.called},
            {"canMeow", availability.can_meow}};
}

Json sky_json(const SkyState& sky) {
    // The time of day is used as an index, so TIMES_OF_DAY must keep the order of its enum.
    return {{"phase", TIMES_OF_DAY[size_t(sky.time_of_day)]},
            {"top", to_hex(sky.top)},
            {"bottom", to_hex(sky.bottom)},
            {"light", sky.light},
            {"tint", to_hex(sky.tint)},
            {"tintAlpha", sky.tint_alpha},
            {"stars", sky.stars},
            {"sun", sky.sun_progress ? Json(*sky.sun_progress) : Json()},
            {"rain", sky.weather.rain},
            {"snow", sky.weather.snow},
            {"sunny", sky.weather.sunny},
            {"cloud", sky.weather.cloud},
            {"lying", sky.weather.snow_cover}};
}

// Returns an array with the result of `to_json` for each item.
template <class List, class ToJson>
Json array_of(const List& list, const ToJson& to_json) {
    Json result = Json::array();
    for (const auto& item : list) result.push_back(to_json(item));
    return result;
}

}  // namespace

void HousePage::add_operations() {
    operations.add("state", [this] {
        // Taken anew at each call, so the answer describes the camera as it is when the program
        // asks.
        const Camera& camera = scene_->camera;
        return Json{{"level", world_.level},
                    {"card", card_->spot() ? Json(card_->spot()->id) : Json()},
                    {"leaving", is_leaving_},
                    {"scale", camera.scale()},
                    {"base", camera.scale() / camera.zoom()},
                    {"cam", json_point(camera.top_left())},
                    {"fip", fip_state(world_.fip)},
                    {"tapped", last_tap_},
                    {"toast", toasts_.last()}};
    });
    add_place_operations();
    add_action_operations();
    add_report_operations();
}

// ---- Places that the program can touch

void HousePage::add_place_operations() {
    // The rightmost factor works first: the camera turns a place in the house into one in the
    // scene, and the scene's transform turns that into view units. It is computed at each call,
    // because the camera moves.
    const auto house_to_view = [this] { return scene_->to_view() * scene_->camera.to_view(); };
    const auto in_view = [house_to_view](Vec2 at) { return json_pair(house_to_view() * at); };
    // Transforms two opposite corners and takes the size from their difference. That gives the
    // right box as long as the transforms only move and scale.
    const auto box_in_view = [house_to_view](const Rect& box) {
        const Vec2 start = house_to_view() * Vec2{box.x, box.y};
        const Vec2 end = house_to_view() * Vec2{box.right(), box.bottom()};
        return box_or_null({start.x, start.y, end.x - start.x, end.y - start.y});
    };

    operations.add("cell_to_stage", [in_view](const Arguments& a) {
        return in_view(middle_of(Cell{a.integer(0), a.integer(1)}));
    });
    operations.add("badge_to_stage", [this, in_view](const Arguments& a) {
        const Hotspot* spot = world_.map.find_hotspot(a.text(0));
        return spot ? in_view(scene_->signs.position_of(*spot)) : Json();
    });
    // y grows downwards, so this point is 14 units above the feet of the Fip as it is shown. The
    // same offset is used for a nap place below, and 24 for the human.
    operations.add("fip_to_stage", [this, in_view] { return in_view(world_.fip.shown_feet.at - Vec2{0, 14}); });
    operations.add("human_to_stage", [this, in_view] { return in_view(world_.human.shown_feet() - Vec2{0, 24}); });
    // Null if no present is available now. Otherwise the point is 6 units below the middle of its
    // cell.
    operations.add("present_to_stage", [this, in_view] {
        const LyingPresent* present = world_.available_present();
        return present ? in_view(middle_of(present->cell) + Vec2{0, 6}) : Json();
    });
    operations.add("nap_to_stage", [this, in_view](const Arguments& a) {
        const NapPlace* place = find_nap_place(a.text(0));
        return place ? in_view(place->fip_feet - Vec2{0, 14}) : Json();
    });
    operations.add("badge_boxes", [this, in_view, box_in_view] {
        const Rect house = box_of(world_.map.plan, world_.level);
        // Only the x of each transformed point is kept, so the y of 0 doesn't matter. The result
        // is the left and right side of the house on the current floor, in view units.
        const Json house_sides = Json::array({in_view({house.x, 0})[0], in_view({house.right(), 0})[0]});
        // The inner function uses the locals by reference. That works because array_of() has
        // called it for each sign before this operation returns. "d" is how far a sign is from its
        // home, with the camera's scale applied and rounded: 10 units at a scale of 1.5 give 15.
        return array_of(scene_->signs.visible_signs(), [&](const Signs::VisibleSign& sign) {
            const Room& room = *world_.map.plan.room(sign.spot->room);
            return Json{{"game", sign.spot->game},
                        {"room", room.id},
                        {"built", find_game_info(sign.spot->game) != nullptr},
                        {"moved", sign.is_moved},
                        {"d", std::round(distance(sign.at, sign.home) * scene_->camera.scale())},
                        {"box", box_in_view(sign.box)},
                        {"roomBox", box_in_view(box_of(room))},
                        {"house", house_sides},
                        {"plate", box_in_view(sign.name_plate)},
                        {"anchor", in_view(sign.home)}};
        });
    });
    operations.add("look_at", [this](const Arguments& a) { look_at({a.number(0), a.number(1)}); });
    operations.add("set_level", [this](const Arguments& a) {  // puts the Fip into the same cell of the other floor
        const int level = a.integer(0);
        // Ignores the current floor and numbers that aren't a floor. Only 0 and -1 exist, so 1 or
        // -2 does nothing.
        if (level == world_.level || (level != 0 && level != -1)) return;
        world_.place_fip(world_.fip.cell(), level);
        // The news of the new floor is handled here, so the page has dealt with it before the
        // operation returns.
        handle_news(world_.take_news());
    });
}

// ---- Actions

const NapPlace* HousePage::find_nap_place(std::string_view id) const {
    // The id of a hotspot can stand for more than one nap place, so this takes only a place that
    // is usable now.
    const auto is_usable_kind = [&](const NapPlace& place) { return place.spot->id == id && world_.is_usable(place); };
    // The id of a nap place wins over the id of a hotspot. A place found by its own id is returned
    // even if it isn't usable, so callers that need a usable place must check. The result points
    // into world_.nap_places, and is null if neither search finds anything.
    auto found = std::ranges::find(world_.nap_places, id, &NapPlace::id);
    if (found == world_.nap_places.end()) found = std::ranges::find_if(world_.nap_places, is_usable_kind);
    return found == world_.nap_places.end() ? nullptr : &*found;
}

void HousePage::add_action_operations() {
    operations.add("set_now", [this](const Arguments& a) {  // argument: Unix milliseconds
        // The clock is set first, so that the steps below see the new time. Without an argument it
        // stays as it is, and the rest still runs.
        if (a.has(0)) set_wall_clock(a.number(0));
        const int treats = update_after_pause();
        // Passes the new time with no seconds elapsed, so the world learns of the time without a
        // stretch of movement.
        world_.step(0, wall_clock_ms());
        store()->mark_changed();
        return Json{{"now", wall_clock_ms()}, {"treats", treats}};
    });
    operations.add("idle", [this](const Arguments& a) {
        idle_allowed_ = a.flag(0);
        world_.delay_idle();
    });
    operations.add("idle_now", [this] { world_.idle.end_wait(); });
    operations.add("dbg_go_hotspot", [this](const Arguments& a) {
        const Hotspot* spot = world_.map.find_hotspot(a.text(0));
        if (spot) world_.go_to_game(*spot);
        return spot != nullptr;
    });
    operations.add("nap", [this](const Arguments& a) {
        const NapPlace* place = find_nap_place(a.text(0));
        // The order matters: find_nap_place() may return null, or a place that isn't usable. The
        // walk is asked for only after both tests.
        return place && world_.is_usable(*place) && world_.go_to_nap(*place);
    });
    operations.add("dbg_fetch_present", [this] {
        constexpr bool is_requested = false;
        return world_.fetch_present(is_requested);
    });
    // Answers with the fridge's cell and with what tap() said was there, or null if the kitchen
    // has no fridge. The tap goes to the middle of the cell.
    operations.add("fridge", [this] {  // taps the fridge
        const Room& kitchen = *world_.map.plan.room("kitchen");
        const auto fridge = std::ranges::find(kitchen.furniture, "fridge", &Piece::kind);
        if (fridge == kitchen.furniture.end()) return Json();
        const std::string tapped = world_.tap(middle_of(Cell{fridge->x, fridge->y}));
        return Json{{"x", fridge->x}, {"y", fridge->y}, {"tap", tapped}};
    });
    operations.add("open_all", [this](const Arguments& a) {
        const bool opens_all = a.flag(0);
        if (opens_all) world_.map.open_all_rooms();
        else world_.map.open_usual_rooms();
        // Must come after the change, or the scene would be built from the old set of open rooms.
        scene_->rebuild();
    });
    operations.add("dbg_no_leave", [this](const Arguments& a) { only_pretends_to_leave_ = a.flag(0); });
}

// ---- Reports. Logs begin with the oldest entry.

void HousePage::add_report_operations() {
    operations.add("hotspots", [this] {
        return array_of(world_.map.plan.hotspots, [this](const Hotspot& spot) {
            Json row = availability_json(scene_->signs.availability_of(spot));
            // update() overwrites keys that are already in the row. "mode" is in both, so here it
            // is the hotspot's own mode, while "gate" reports the mode from the availability. The
            // other keys of the availability stay.
            row.update({{"id", spot.id},
                        {"game", spot.game},
                        {"mode", text_or_null(spot.mode)},
                        {"room", spot.room},
                        {"level", spot.level},
                        {"x", spot.cell.x},
                        {"y", spot.cell.y},
                        {"built", find_game_info(spot.game) != nullptr},
                        {"roomOpen", world_.map.is_open(*world_.map.plan.room(spot.room))},
                        {"gate", spot.opening_rule},
                        {"ported", find_game(spot.game) != nullptr}});
            return row;
        });
    });
    operations.add("gate", [this](const Arguments& a) {
        const Hotspot* spot = world_.map.find_hotspot(a.text(0));
        return spot ? availability_json(scene_->signs.availability_of(*spot)) : Json();
    });
    operations.add("rooms", [this] {
        return array_of(world_.map.plan.rooms, [this](const Room& room) {
            const bool is_open = world_.map.is_open(room);
            return Json{{"id", room.id}, {"name", room.name}, {"level", room.level}, {"open", is_open}};
        });
    });
    // Lists a door if the room on either side is closed. For stairs only room_b counts, and room_a
    // isn't even looked up, because the first test already decides. So a door from an open to a
    // closed room is listed, and stairs are listed only if room_b is closed.
    operations.add("closed_doors", [this] {
        const HouseMap& map = world_.map;
        Json closed = Json::array();
        for (const Door& door : map.plan.doors) {
            const bool is_a_open = door.kind == Door::Kind::stairs || map.is_open(*map.plan.room(door.room_a));
            const bool is_b_open = map.is_open(*map.plan.room(door.room_b));
            if (is_a_open && is_b_open) continue;
            closed.push_back({{"id", door.id}, {"kind", name_of(door.kind)}, {"a", door.room_a}, {"b", door.room_b}});
        }
        return closed;
    });
    operations.add("dbg_route", [this](const Arguments& a) {  // arguments: start [x, y], goal [x, y], level
        const Cell start = cell_from(a[0]), goal = cell_from(a[1]);
        // The level may be left out, and is then the floor that is shown. The single goal is
        // passed as a span of length one, which points at the local variable and so is good only
        // during this call.
        return pairs(world_.map.find_path(a.integer(2, world_.level), start, {&goal, 1}));
    });
    operations.add("dbg_walkable", [this](const Arguments& a) {  // arguments: x, y, level
        return world_.map.is_walkable({a.integer(0), a.integer(1)}, a.integer(2, world_.level));
    });
    // An unknown id gives an empty array here, not null as in "gate", so the answer can be read as
    // a list in either case.
    operations.add("dbg_hotspot_goals", [this](const Arguments& a) {
        const Hotspot* spot = world_.map.find_hotspot(a.text(0));
        return spot ? pairs(world_.map.use_cells(*spot)) : Json::array();
    });

    operations.add("human", [this] { return human_state(world_.human); });
    operations.add("said", [this] { return world_.human.speech ? Json(world_.human.speech->text) : Json(); });
    operations.add("sky", [this] { return sky_json(world_.sky); });
    // "found" looks for a sticker named after the hotspot, so nap places that share a hotspot
    // share the sticker too. A place without a piece of furniture is reported as a window.
    operations.add("naps", [this] {
        return array_of(world_.nap_places, [this](const NapPlace& place) {
            return Json{{"id", place.id},
                        {"spot", place.spot->id},
                        {"room", place.room->id},
                        {"level", place.room->level},
                        {"ok", world_.is_usable(place)},
                        {"found", daily::has_sticker(save_, "nap_" + std::string(place.spot->id))},
                        {"cell", json_pair(place.cell)},
                        {"kind", place.piece ? place.piece->kind : "window"}};
        });
    });
    // Has three kinds of answer: null without a nap, "hop" while the Fip is still hopping there,
    // and then the id of the nap's hotspot. That id isn't the one of the nap place, which "naps"
    // lists as "id".
    operations.add("napping", [this] {
        const auto& nap = world_.fip.nap;
        if (!nap) return Json();
        return Json(nap->is_hopping() ? "hop" : nap->place->spot->id);
    });
    operations.add("present", [this] {
        const LyingPresent* present = world_.available_present();
        if (!present) return Json();
        return Json{{"item", name_of(present->item)}, {"slot", present->slot}, {"cell", json_pair(present->cell)}};
    });
    operations.add("carrying", [this] {
        const auto& present = world_.fip.carried_present;
        return present ? Json(name_of(present->item)) : Json();
    });

    operations.add("leave_log", [this] {
        return array_of(left_for_, [](const auto& entry) {
            const auto& [page, params] = entry;
            return Json::array({page, params.json()});
        });
    });
    // A choice without a nap place was for a present, and has null for its spot. The time is
    // rounded to tenths: 12.34 becomes 123.4, then 123, then 12.3.
    operations.add("house_idle_log", [this] {
        return array_of(world_.idle_choices, [](const HouseWorld::IdleChoice& choice) {
            return Json{{"kind", choice.nap_place ? "nap" : "present"},
                        {"spot", choice.nap_place ? Json(choice.nap_place->spot->id) : Json()},
                        {"t", std::round(choice.t * 10) / 10}};
        });
    });
    operations.add("eng_log_h", [this] { return kit::log_json(day_log_); });
}

}  // namespace tuft
