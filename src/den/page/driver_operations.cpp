// The operations that programs can call while the den is open, in addition to touching it. Places that can be
// touched are returned as [x, y], in view units.
#include "base/record_json.h"
#include "den/page/page.h"
#include "kit/share.h"
#include "platform/clock.h"
#include "rules/daily/wishes.h"
#include "rules/den/catalogue.h"
#include "sound/audio.h"
#include "store/store.h"

namespace tuft {

using namespace den;

namespace {

std::string_view name_of(FipPose pose) { return FIP_POSES[size_t(pose)]; }
std::string_view name_of(SelfAct act) { return act_name(act_of(act)).substr(std::string_view("self_").size()); }

std::string_view name_of(DenFip::State state) {
    using enum DenFip::State;
    switch (state) {
        case resting:
        case hopping: return "idle";  // fip_state() has another field for hops
        case walking: return "walk";
        case using_thing: return "use";
        case doing_self_act: return "self";
    }
    return {};
}

std::string_view name_of(DenController::Mode mode) {
    switch (mode) {
        case DenController::Mode::live: return "live";
        case DenController::Mode::care: return "care";
        case DenController::Mode::deco: return "deco";
    }
    return {};
}

std::string_view name_of(Use::Kind kind) {
    using enum Use::Kind;
    switch (kind) {
        case sleep: return "sleep";
        case eat: return "eat";
        case drink: return "drink";
        case bat: return "bat";
        case knead: return "knead";
        case hide: return "hide";
        case scratch: return "scratch";
        case watch: return "watch";
        case sniff: return "sniff";
        case perch: return "perch";
        case tv: return "tv";
    }
    return {};
}

Json fip_state(const DenWorld& world) {
    const DenFip& fip = world.fip;
    const Errand& errand = fip.errand;
    const RoomCell at = world.map.cell_in_room(fip.nearest_cell()).value_or(RoomCell{});
    const bool uses_thing = errand.purpose == Errand::Purpose::use_thing && errand.thing_id->use;
    const bool is_self_act = errand.purpose == Errand::Purpose::self_act;
    return {{"x", at.x},
            {"y", at.y},
            {"room", at.room},
            {"gx", fip.at.x},
            {"gy", fip.at.y},
            {"state", name_of(fip.state)},
            {"act", uses_thing ? Json(name_of(errand.thing_id->use->kind)) : Json()},
            {"kind", is_self_act ? Json(name_of(errand.self_act)) : Json()},
            {"directed", errand.directed},
            {"path", fip.path.size()},
            {"hop", fip.state == DenFip::State::hopping}};
}

// Returns the phase of the hop in the current step of an activity, or null if the step has no hop.
Json hop_phase(const ActPlayback& playback) {
    if (playback.is_crouching()) return "antic";
    return playback.is_airborne() ? Json("air") : Json();
}

// Returns the activity that the Fip performs, or null if there is none.
Json act_state(const DenWorld& world) {
    if (!world.fip.acting) return {};
    const ActState& acting = *world.fip.acting;
    const ActPlayback& playback = acting.playback;
    const ActPlan& plan = playback.plan;
    Json names = Json::array();
    for (size_t i = 0; i <= playback.index && i < plan.steps.size(); i++) names.push_back(plan.steps[i].step->name);
    double secs_before_step = 0;
    for (size_t i = 0; i < playback.index; i++) secs_before_step += plan.steps[i].secs;
    const bool uses_thing = world.fip.errand.purpose == Errand::Purpose::use_thing;
    return {{"key", act_name(plan.act)},
            {"variant", plan.variant->name},
            {"step", playback.index},
            {"steps", plan.steps.size()},
            {"name", playback.step().name},
            {"pose", name_of(playback.step().pose)},
            {"rig", name_of(world.fip_appearance().figure.pose)},
            {"t", secs_before_step + playback.t},
            {"total", plan.total_secs},
            {"off", json_pair(acting.offset)},
            {"arc", acting.hop_height},
            {"layer", acting.in_front ? "front" : "slot"},
            {"out", acting.exit_cell.has_value()},
            {"done", playback.is_done()},
            {"id", uses_thing ? Json(world.fip.errand.thing_id.text()) : Json()},
            {"names", names},
            {"ph", hop_phase(playback)}};
}

// `facing`: the direction in which the figure is drawn. It goes from −1 to 1 while the Fip turns from left to right.
Json motion_state(const DenFip& fip, double squash, double facing) {
    const double turn_progress = (1 + facing * fip.dir) / 2;
    const bool is_hopping = fip.state == DenFip::State::hopping;
    return {{"dir", fip.dir},
            {"from", turn_progress < 1 ? -fip.dir : fip.dir},
            {"to", fip.dir},
            {"k", turn_progress},
            {"sq", fip.squash.value},
            {"hop", is_hopping ? Json{{"t", fip.hop.t}, {"q", fip.hop.progress()}} : Json()},
            {"squash", squash}};
}

Json thing_motion_state(const ThingMotion& m) {
    return {{"bx", m.bob}, {"bv", m.bob_speed}, {"sw", m.sway}, {"swv", m.sway_speed},
            {"sq", m.squash}, {"sqv", m.squash_speed}, {"tilt", m.tilt}, {"tv", m.tilt_speed},
            {"fl", m.flap}, {"flv", m.flap_speed}, {"ox", m.offset_x}, {"oy", m.offset_y},
            {"spin", m.spin}, {"shake", m.shake}, {"e", m.excitement}, {"dn", m.dent}};
}

// Returns the first thing with this id, or the one with this index in DenWorld::things.
const PlacedThing* find_thing(const DenWorld& world, const Json& id_or_index) {
    for (size_t i = 0; i < world.things.size(); i++)
        if (id_or_index == world.things[i].item.id.text() || id_or_index == i) return &world.things[i];
    return nullptr;
}

}  // namespace

void DenPage::add_operations() {
    operations.add("state", [this] {
        return Json{{"mode", name_of(mode_)},
                    {"rooms", save_.den.rooms.size()},
                    {"zoom", scene_->camera.zoom()},
                    {"toast", toasts_.last()},
                    {"fip", fip_state(world_)}};
    });
    // Presses a button, if it is visible and enabled. Argument: its id
    operations.add("press", [this](const Arguments& a) { return panels_->press_button(a.text(0)); });
    add_place_operations();
    add_action_operations();
    add_report_operations();
}

// ---- Places to touch

void DenPage::add_place_operations() {
    const auto in_view = [this](Vec2 world) { return json_pair(scene_->to_view() * scene_->camera.to_view(world)); };
    const auto room = [this](const Arguments& a, size_t i) {
        return std::clamp(a.integer(i), 0, int(save_.den.rooms.size()) - 1);
    };
    const auto cell = [this, room](const Arguments& a) {  // arguments: x, y, room
        return cell_corner(world_.map.first_column(room(a, 2)) + a.number(0) + 0.5, a.number(1) + 0.5);
    };

    operations.add("fip_client", [this, in_view] { return in_view(world_.fip.shown_feet - Vec2{0, 24}); });
    operations.add("cell_to_client", [in_view, cell](const Arguments& a) { return in_view(cell(a)); });
    operations.add("item_to_client", [this, in_view, room](const Arguments& a) {  // arguments: index in the room, room
        const ThingRef thing{room(a, 1), a.integer(0)};
        const DenItem* item = world_.map.item(thing);
        if (!item) return Json();
        const Vec2 middle = world_.map.middle(thing);
        if (!is_on_wall(*item)) return in_view(cell_corner(middle.x + 0.5, middle.y + 0.5));
        return in_view({cell_corner(middle.x + 0.5, 0).x, HANGING_Y + HANGING_HEIGHT / 2});
    });
    operations.add("h_bubble", [this, in_view] {  // the bubble that offers a game
        const auto tip = world_.bubble_tip();
        if (!tip) return Json();
        const DenItem& thing = *world_.map.item(world_.bubble->thing);
        return Json{{"target", thing.id.text()}, {"pos", in_view(*tip - Vec2{0, 20})}};
    });
    operations.add("look_at", [this, cell](const Arguments& a) {
        scene_->camera.centre_on(cell(a));
        scene_->camera.note_touch();
    });
}

// ---- Actions

void DenPage::add_action_operations() {
    operations.add("time_scale", [this](const Arguments& a) {
        simulation_speed_ = std::clamp(a.number(0, 1), 0.0, 100.0);
    });
    operations.add("set_now", [this](const Arguments& a) {  // argument: Unix milliseconds
        if (a.has(0)) set_wall_clock(a.number(0));
        store()->mark_changed();
        return Json{{"now", wall_clock_ms()}, {"treats", update_by_clock()}};
    });
    operations.add("idle", [this](const Arguments& a) {  // argument: whether the Fip may begin activities on its own
        idle_allowed_ = a.flag(0);
        world_.delay_idle();
    });
    operations.add("dbg_quiet_happy", [this](const Arguments& a) { world_.naps_after_happy_day = !a.flag(0); });
    operations.add("item_cache", [this](const Arguments& a) { scene_->cache_things(a.flag(0)); });

    const auto use = [this](const Json& name, bool directed) {
        const PlacedThing* thing = find_thing(world_, name);
        return thing && world_.use_thing(thing->ref, directed);
    };
    // These two make the Fip use a thing. With "use_directed", this counts as the player's wish, and with "self_use" as
    // the Fip's own.
    operations.add("use_directed", [use](const Arguments& a) { return use(a[0], true); });
    operations.add("self_use", [use](const Arguments& a) { return use(a[0], false); });
    operations.add("self_act", [this](const Arguments& a) {  // argument: "nap", for instance
        constexpr bool directed = false;
        const auto act = find_self_act(a.text(0));
        return act && world_.do_self_act(*act, directed);
    });
    // Makes the Fip always perform an activity in the same variant. Arguments: "bed", "nest", for instance.
    operations.add("force_variant", [this](const Arguments& a) {
        const auto act = find_act(a.text(0));
        return act && world_.force_variant(*act, a.text(1));
    });
    operations.add("hop_off", [this] { world_.leave_blocked_cell(); });
    operations.add("meet_fip", [this](const Arguments& a) {  // argument: a look, as in the save
        FipLook look;
        const bool known = read_record(look, a[0]);
        if (known) kit::show_friend(*panels_, look, [this] { on_fip_adopted(); });
        return known;
    });
    operations.add("eng_set_wishes", [this](const Arguments& a) {  // argument: the ids of today's wishes
        Wishes& wishes = save_.wishes;
        wishes = {.day = wishes.day, .ids = {}, .done = {}, .swapped = {}, .progress = {}, .base = {},
                  .celebrated = {}, .note_read_day = {}, .found_seeds = wishes.found_seeds, .unknown_fields = {}};
        for (const Json& id : a[0])
            if (daily::find_wish(text_or(id))) wishes.ids.push_back(text_or(id));
        update_by_clock();
        on_save_changed();
    });
    // Replaces all things of a room, and puts the Fip into one of its cells. Things that can't stand at their place are
    // left out. Arguments: [{"id":"toy_yarn","x":3,"y":2,"r":0}, …], [x, y], room
    operations.add("set_layout", [this](const Arguments& a) {
        const int r = std::clamp(a.integer(2), 0, int(save_.den.rooms.size()) - 1);
        DenRoom& room = save_.den.rooms[size_t(r)];
        room.items.clear();
        for (const Json& row : a[0]) {
            DenItem item;
            const bool is_valid = read_record(item, row);
            if (is_valid && check_placement(room, item) == PlacementVerdict::ok) room.items.push_back(item);
        }
        if (a[1].size() == 2) {
            const Arguments cell(a[1]);
            world_.stop_fip();
            world_.fip.state = DenFip::State::resting;
            const int x = std::clamp(cell.integer(0), 0, room.w - 1), y = std::clamp(cell.integer(1), 0, room.h - 1);
            world_.fip.cell = to_global(world_.map.layout(), r, x, y);
            world_.fip.at = column_and_row(world_.fip.cell);
        }
        world_.on_den_changed();
    });
}

// ---- Reports of the current state, and of the latest events. In lists of events, the newest is the last.

void DenPage::add_report_operations() {
    operations.add("h_fip", [this] { return fip_state(world_); });
    operations.add("h_act", [this] { return act_state(world_); });
    operations.add("h_motion", [this] {
        return motion_state(world_.fip, scene_->fip_appearance().figure.squash, scene_->figure().facing());
    });
    operations.add("h_room", [this](const Arguments& a) {
        const size_t r = size_t(std::max(0, a.integer(0)));
        return r < save_.den.rooms.size() ? record_json(save_.den.rooms[r]) : Json::object();
    });
    // Returns how a thing moves, or null while it is at rest.
    operations.add("h_fx", [this](const Arguments& a) {
        const PlacedThing* thing = find_thing(world_, a[0]);
        return thing && !thing->motion.at_rest() ? thing_motion_state(thing->motion) : Json();
    });
    operations.add("h_birds", [this] {  // the number of birds that can be seen at the windows
        const auto is_visible = [](const WindowBird& bird) { return bird.t >= 0; };
        int64_t count = 0;
        for (const PlacedThing& thing : world_.things) count += std::ranges::count_if(thing.birds, is_visible);
        return count;
    });
    operations.add("h_photo_state", [this] {
        const bool is_on = photos_->photo() != nullptr;
        const Photo photo = is_on ? *photos_->photo() : Photo{};
        std::string_view tab;  // the selected tab of the photo bar
        for (const std::string_view name : {"frames", "poses", "stamps"})
            if (const Control* button = panels_->find("pt-" + std::string(name)))
                if (button->has_mark("selected")) tab = name;
        return Json{{"on", is_on},
                    {"tab", tab},
                    {"frame", photo.frame},
                    {"pose", photo.pose},
                    {"stamp", photo.selected_stamp},
                    {"stamps", photo.stamps.size()},
                    {"shots", photos_->photo_count()},
                    {"bar", panels_->is_photo_bar_shown()}};
    });
    operations.add("h_photo_pose", [this] { return name_of(scene_->fip_appearance().figure.pose); });
    operations.add("last_photo_path", [this] { return photos_->last_path(); });
    operations.add("toast_text", [this] {  // empty while no toast is visible
        const auto* toast = panels_->find<kit::Toast>("toast");
        return toast ? toast->visible_text() : "";
    });
    operations.add("toast_last", [this] { return toasts_.last(); });

    operations.add("chirps", [this] { return world_.log.times_puzzled; });
    operations.add("gtrace", [this] {  // the cells that the Fip entered, counted through the whole den
        Json cells = Json::array();
        for (const Cell cell : world_.log.entered_cells) cells.push_back(json_pair(cell));
        return cells;
    });
    operations.add("trace", [this] {  // like "gtrace", but only the cells of the first room
        Json cells = Json::array();
        for (const Cell cell : world_.log.entered_cells) {
            const auto at = world_.map.cell_in_room(cell);
            if (at && at->room == 0 && !at->in_passage) cells.push_back(json_pair(Cell{at->x, at->y}));
        }
        return cells;
    });
    operations.add("rolls", [this] {
        Json rolls = Json::array();
        for (const DenLog::Rolled& each : world_.log.rolls)
            rolls.push_back({{"id", each.id.text()},
                             {"from", json_pair(each.from)},
                             {"to", json_pair(each.to)},
                             {"r", each.room}});
        return rolls;
    });
    operations.add("idle_log", [this] {
        Json chosen = Json::array();
        for (const DenLog::IdleChoice& each : world_.log.idle_choices)
            chosen.push_back({{"kind", each.kind},
                              {"id", each.kind == "use" ? Json(each.id.text()) : Json()},
                              {"t", each.t}});
        return chosen;
    });
    operations.add("act_log", [this] {
        Json played = Json::array();
        for (const DenLog::Played& each : world_.log.played)
            played.push_back({{"key", act_name(each.act)},
                              {"variant", each.variant},
                              {"names", each.steps},
                              {"done", !each.interrupted},
                              {"cut", each.interrupted}});
        return played;
    });
    operations.add("eng_log", [this] { return kit::log_json(day_log_); });
    operations.add("sfx_log", [] {
        Json sounds = Json::array();
        if (!audio()) return sounds;
        for (const auto& name : audio()->recent_requests) sounds.push_back(name);
        return sounds;
    });
}

}  // namespace tuft
