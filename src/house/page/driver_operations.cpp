// What an outside driver can ask of the house, beside touching it. Places "to_stage" are in view units, where a finger goes: [x, y].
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

Json record(const Rect& r) { return r.empty() ? Json() : Json{{"x", r.x}, {"y", r.y}, {"w", r.w}, {"h", r.h}}; }
Json text_or_null(std::string_view text) { return text.empty() ? Json() : Json(text); }
std::string_view name_of(daily::Present item) { return daily::PRESENTS[size_t(item)].id; }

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

std::string_view name_of(GateState::Via via) {
    using enum GateState::Via;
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

std::vector<Cell> cells(const Json& list) {
    std::vector<Cell> all;
    for (const Json& each : list) all.push_back({Arguments(each).integer(0), Arguments(each).integer(1)});
    return all;
}
template <class Cells>
Json pairs(const Cells& cells) {
    Json all = Json::array();
    for (const auto& cell : cells) all.push_back(json_pair(cell));
    return all;
}

Json fip_state(const HouseFip& fip) {
    const char* state = fip.is_asleep() ? "nap" : fip.nap ? "hop" : fip.is_walking() ? "walk" : "sit";
    return json_point(fip.at, {{"cell", json_pair(fip.cell())}, {"state", state}, {"path", fip.path.size()}});
}

Json human_state(const HouseHuman& human, bool shown) {
    const HumanState& now = human.state;
    const auto with_level = [](const HouseCell& at) { return Json::array({at.cell.x, at.cell.y, at.level}); };
    Json path = Json::array();
    for (const HouseCell& at : human.path) path.push_back(with_level(at));
    const Json all = {{"room", now.room}, {"activity", activity_info(now.activity).id}, {"label", now.label()}, {"from", now.from}, {"to", now.to}, {"home", now.home()},
                       {"awake", now.awake()}, {"asleep", now.asleep()}, {"sitting", now.sitting()}, {"inBed", now.in_bed()}, {"called", now.called()}};
    return {{"room", human.spot.room ? human.spot.room->id : "out"}, {"level", human.level},
            {"stairs", human.stair_trip ? Json{{"t", human.stair_trip->progress}, {"to", human.stair_trip->to_level}} : Json()}, {"path", path}, {"activity", activity_info(now.activity).id},
            {"pose", name_of(human.spot.pose)}, {"walking", human.is_moving()}, {"shown", shown}, {"cell", json_pair(human.cell())},
            {"target", with_level(human.spot.access_cell)}, {"called", now.called()}, {"info", all}};
}

Json gate_state(const GateState& gate) {
    return {{"open", gate.open()}, {"via", gate.open() ? Json(name_of(gate.via)) : Json()}, {"mode", text_or_null(gate.mode)},
            {"hint", gate.open() ? Json() : text_or_null(gate.hint)}, {"called", gate.called}, {"canMeow", gate.can_meow}};
}

Json sky_state(const SkyState& sky) {
    return {{"phase", TIMES_OF_DAY[size_t(sky.time_of_day)]}, {"top", to_hex(sky.top)}, {"bottom", to_hex(sky.bottom)},
            {"light", sky.light}, {"tint", to_hex(sky.tint)}, {"tintAlpha", sky.tint_alpha}, {"stars", sky.stars},
            {"sun", sky.sun_progress ? Json(*sky.sun_progress) : Json()}, {"rain", sky.weather.rain},
            {"snow", sky.weather.snow}, {"sunny", sky.weather.sunny}, {"cloud", sky.weather.cloud}, {"lying", sky.weather.snow_cover}};
}

}  // namespace

void HousePage::add_operations() {
    operations.add("state", [this] {
        const Rect seen = scene_->camera.visible_world();
        return Json{{"level", world_.level}, {"card", card_->spot() ? Json(card_->spot()->id) : Json()}, {"leaving", leaving_},
                    {"scale", scene_->camera.scale()}, {"base", scene_->camera.scale() / scene_->camera.zoom()}, {"cam", json_point({seen.x, seen.y})},
                    {"fip", fip_state(world_.fip)}, {"tapped", tapped_}, {"toast", toasts_.last()}};
    });
    add_places();
    add_wishes();
    add_reports();
}

// ---- Where to touch what

void HousePage::add_places() {
    const auto to_view = [this] { return scene_->to_view() * scene_->camera.to_view(); };
    const auto in_view = [to_view](Vec2 world) { return json_pair(to_view() * world); };
    const auto box_in_view = [to_view](const Rect& box) {
        const Vec2 from = to_view() * Vec2{box.x, box.y}, to = to_view() * Vec2{box.right(), box.bottom()};
        return record({from.x, from.y, to.x - from.x, to.y - from.y});
    };

    operations.add("cell_to_stage", [in_view](const Arguments& a) { return in_view(middle_of(Cell{a.integer(0), a.integer(1)})); });
    operations.add("badge_to_stage", [this, in_view](const Arguments& a) {
        const Hotspot* spot = world_.map.find_hotspot(a.text(0));
        return spot ? in_view(scene_->signs.position_of(*spot)) : Json();
    });
    operations.add("fip_to_stage", [this, in_view] { return in_view(world_.fip.shown_feet.at - Vec2{0, 14}); });
    operations.add("human_to_stage", [this, in_view] { return in_view(world_.human.shown_feet() - Vec2{0, 24}); });
    operations.add("present_to_stage", [this, in_view] {
        const LyingPresent* present = world_.available_present();
        return present ? in_view(middle_of(present->cell) + Vec2{0, 6}) : Json();
    });
    operations.add("nap_to_stage", [this, in_view](const Arguments& a) {
        const NapPlace* place = nap_named(a.text(0));
        return place ? in_view(place->fip_feet - Vec2{0, 14}) : Json();
    });
    operations.add("badge_boxes", [this, in_view, box_in_view] {
        Json all = Json::array();
        const Rect house = box_of(world_.map.plan, world_.level);
        for (const Signs::VisibleSign& sign : scene_->signs.visible_signs()) {
            const Room& room = *world_.map.plan.room(sign.spot->room);
            all.push_back({{"game", sign.spot->game}, {"room", room.id}, {"built", find_game_info(sign.spot->game) != nullptr}, {"moved", sign.is_moved},
                           {"d", std::round(distance(sign.at, sign.home) * scene_->camera.scale())}, {"box", box_in_view(sign.box)},
                           {"roomBox", box_in_view(box_of(room))},
                           {"house", Json::array({in_view({house.x, 0})[0], in_view({house.right(), 0})[0]})},
                           {"plate", box_in_view(sign.name_plate)}, {"anchor", in_view(sign.home)}});
        }
        return all;
    });
    operations.add("look_at", [this](const Arguments& a) { look_at({a.number(0), a.number(1)}); });
    operations.add("set_level", [this](const Arguments& a) {  // the Fip's cell stays the same
        if (a.integer(0) == world_.level || (a.integer(0) != 0 && a.integer(0) != -1)) return;
        world_.place_fip(world_.fip.cell(), a.integer(0));
        tell(world_.take_news());
    });
}

// ---- What happens

// By its id, or by the spot that it is: then one where the Fip can nap now.
const NapPlace* HousePage::nap_named(std::string_view name) const {
    const auto good = [&](const NapPlace& place) { return place.spot->id == name && world_.is_usable(place); };
    auto found = std::ranges::find(world_.nap_places, name, &NapPlace::id);
    if (found == world_.nap_places.end()) found = std::ranges::find_if(world_.nap_places, good);
    return found == world_.nap_places.end() ? nullptr : &*found;
}

void HousePage::add_wishes() {
    operations.add("set_now", [this](const Arguments& a) {  // ms
        if (a.has(0)) set_wall_clock(a.number(0));
        const int treats = sync_clock("", " from the shops");
        world_.step(0, wall_ms());
        store()->mark_changed();
        return Json{{"now", wall_ms()}, {"treats", treats}};
    });
    operations.add("idle", [this](const Arguments& a) {
        idle_ = a.flag(0);
        world_.delay_idle();
    });
    operations.add("idle_now", [this] { world_.idle.end_wait(); });
    operations.add("dbg_go_hotspot", [this](const Arguments& a) {
        const Hotspot* spot = world_.map.find_hotspot(a.text(0));
        if (spot) world_.go_to_game(*spot);
        return spot != nullptr;
    });
    operations.add("nap", [this](const Arguments& a) {
        const NapPlace* place = nap_named(a.text(0));
        return place && world_.is_usable(*place) && world_.go_to_nap(*place);
    });
    operations.add("dbg_fetch_present", [this] { return world_.fetch_present(false); });
    operations.add("fridge", [this] {  // taps it
        for (const Piece& piece : world_.map.plan.room("kitchen")->furniture)
            if (piece.kind == "fridge") return Json{{"x", piece.x}, {"y", piece.y}, {"tap", world_.tap(middle_of(Cell{piece.x, piece.y}))}};
        return Json();
    });
    operations.add("open_all", [this](const Arguments& a) {
        world_.map.open_all_rooms(a.flag(0));
        scene_->rebuild();
    });
    operations.add("dbg_no_leave", [this](const Arguments& a) { stays_ = a.flag(0); });
}

// ---- What is, and what was lately: the newest last

void HousePage::add_reports() {
    const auto each = [](const auto& all, auto&& row) {
        Json rows = Json::array();
        for (const auto& one : all) rows.push_back(row(one));
        return rows;
    };
    operations.add("hotspots", [this, each] {
        return each(world_.map.plan.hotspots, [this](const Hotspot& spot) {
            const GateState& gate = scene_->signs.gate_state(spot);
            Json row = gate_state(gate);
            row.update({{"id", spot.id}, {"game", spot.game}, {"mode", text_or_null(spot.mode)}, {"room", spot.room}, {"level", spot.level}, {"x", spot.cell.x},
                        {"y", spot.cell.y}, {"built", find_game_info(spot.game) != nullptr}, {"roomOpen", world_.map.is_open(*world_.map.plan.room(spot.room))},
                        {"gate", spot.gate}, {"ported", find_game(spot.game) != nullptr}});
            return row;
        });
    });
    operations.add("gate", [this](const Arguments& a) {
        const Hotspot* spot = world_.map.find_hotspot(a.text(0));
        return spot ? gate_state(scene_->signs.gate_state(*spot)) : Json();
    });
    operations.add("rooms", [this, each] {
        return each(world_.map.plan.rooms, [this](const Room& room) {
            return Json{{"id", room.id}, {"name", room.name}, {"level", room.level}, {"open", world_.map.is_open(room)}};
        });
    });
    operations.add("closed_doors", [this] {
        const HouseMap& map = world_.map;
        Json shut = Json::array();
        for (const Door& door : map.plan.doors)
            if (!map.is_open(*map.plan.room(door.room_b)) || (door.kind != Door::Kind::stairs && !map.is_open(*map.plan.room(door.room_a))))
                shut.push_back({{"id", door.id}, {"kind", name_of(door.kind)}, {"a", door.room_a}, {"b", door.room_b}});
        return shut;
    });
    operations.add("dbg_route", [this](const Arguments& a) {  // [x, y], [x, y], level
        const std::vector<Cell> ends = cells(Json::array({a[0], a[1]}));
        return pairs(world_.map.find_path(a.integer(2, world_.level), ends[0], {&ends[1], 1}));
    });
    operations.add("dbg_walkable", [this](const Arguments& a) { return world_.map.is_walkable({a.integer(0), a.integer(1)}, a.integer(2, world_.level)); });
    operations.add("dbg_hotspot_goals", [this](const Arguments& a) {
        const Hotspot* spot = world_.map.find_hotspot(a.text(0));
        return spot ? pairs(world_.map.use_cells(*spot)) : Json::array();
    });

    operations.add("human", [this] { return human_state(world_.human, world_.human.is_in_house()); });
    operations.add("said", [this] { return world_.human.speech ? Json(world_.human.speech->text) : Json(); });
    operations.add("sky", [this] { return sky_state(world_.sky); });
    operations.add("naps", [this, each] {
        return each(world_.nap_places, [this](const NapPlace& place) {
            return Json{{"id", place.id}, {"spot", place.spot->id}, {"room", place.room->id}, {"level", place.room->level}, {"ok", world_.is_usable(place)},
                        {"found", daily::has_sticker(save_, "nap_" + std::string(place.spot->id))}, {"cell", json_pair(place.cell)},
                        {"kind", place.piece ? place.piece->kind : "window"}};
        });
    });
    operations.add("napping", [this] { return world_.fip.nap ? Json(world_.fip.nap->is_hopping() ? "hop" : world_.fip.nap->place->spot->id) : Json(); });
    operations.add("present", [this] {
        const LyingPresent* present = world_.available_present();
        return present ? Json{{"item", name_of(present->item)}, {"slot", present->slot}, {"cell", json_pair(present->cell)}} : Json();
    });
    operations.add("carrying", [this] {
        const auto& carried = world_.fip.carried_present;
        return carried ? Json(name_of(carried->item)) : Json();
    });

    operations.add("leave_log", [this, each] { return each(left_for_, [](const auto& left) { return Json::array({left.first, left.second.json()}); }); });
    operations.add("house_idle_log", [this, each] {
        return each(world_.idle_choices, [](const HouseWorld::IdleChoice& chosen) {
            return Json{{"kind", chosen.nap_place ? "nap" : "present"}, {"spot", chosen.nap_place ? Json(chosen.nap_place->spot->id) : Json()},
                        {"t", std::round(chosen.t * 10) / 10}};
        });
    });
    operations.add("eng_log_h", [this] { return kit::log_json(day_log_); });
}

}  // namespace tuft
