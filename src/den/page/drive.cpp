// What an outside driver can ask of the den, beside touching it. Places are in view units, where a finger goes: [x, y].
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

// FIP_POSES must keep the order of the enum, as the pose is used as its index.
std::string_view name_of(FipPose pose) { return FIP_POSES[size_t(pose)]; }
// The prefix is cut by its length alone, so each of these names has to begin with it: "self_nap"
// gives "nap".
std::string_view name_of(SelfAct self) { return act_name(act_of(self)).substr(std::string_view("self_").size()); }

std::string_view name_of(DenFip::Doing doing) {
    using enum DenFip::Doing;
    switch (doing) {
        case rests:
        case hops: return "idle";  // who hops is in none of its own
        case walks: return "walk";
        case uses: return "use";
        case acts: return "self";
    }
    // Reached only by a value outside the enum. Without a default in the switch, a compiler can
    // warn when a new state has no name.
    return {};
}

std::string_view name_of(Use::Act act) {
    using enum Use::Act;
    switch (act) {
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

Json fip_state(const DenWorld& life) {
    const DenFip& fip = life.fip;
    const Errand& errand = fip.errand;
    // A cell that the map can't place is reported as a default DenLoc, not as null.
    const DenLoc at = life.map.loc(fip.nearest()).value_or(DenLoc{});
    // The id is followed only for a use, as other errands go to no thing.
    const bool uses = errand.what == Errand::For::use && errand.id->use;
    // State and errand are told apart: on its way to a bed the Fip has the state "walk" and
    // already the act "sleep". The path counts the cells still ahead; x and y are of the room, gx
    // and gy of the whole den and may lie between cells.
    return {{"x", at.x}, {"y", at.y}, {"room", at.r}, {"gx", fip.at.x}, {"gy", fip.at.y}, {"state", name_of(fip.doing)},
            {"act", uses ? Json(name_of(errand.id->use->act)) : Json()}, {"kind", errand.what == Errand::For::self ? Json(name_of(errand.self)) : Json()},
            {"directed", errand.directed}, {"path", fip.way.size()}, {"hop", fip.doing == DenFip::Doing::hops}};
}

// The plan that it plays; null without one.
Json act_state(const DenWorld& life) {
    if (!life.fip.acting) return {};
    const Acting& acting = *life.fip.acting;
    const ActPlayer& player = acting.player;
    Json names = Json::array();
    // Names run up to and including the step being played; the second bound keeps the loop inside
    // the plan when the index stands past its end.
    for (size_t i = 0; i <= player.index && i < player.plan.steps.size(); i++) names.push_back(player.plan.steps[i].step->name);
    double before = 0;
    // Time is counted from the start of the plan, to compare with its total: in the third step,
    // after steps of 0.5 and 0.3 s and 0.1 s into it, t is 0.9.
    for (size_t i = 0; i < player.index; i++) before += player.plan.steps[i].secs;
    const bool on_thing = life.fip.errand.what == Errand::For::use;
    // "pose" is what the step asks for and "rig" what the figure shows now, so the two can differ.
    return {{"key", act_name(player.plan.act)}, {"variant", player.plan.variant->name}, {"step", player.index}, {"steps", player.plan.steps.size()},
            {"name", player.step().name}, {"pose", name_of(player.step().pose)}, {"rig", name_of(life.shown().figure.pose)}, {"t", before + player.t},
            {"total", player.plan.total}, {"off", pair(acting.off)}, {"arc", acting.arc}, {"layer", acting.front ? "front" : "slot"},
            {"out", acting.out.has_value()}, {"done", player.done()}, {"id", on_thing ? Json(life.fip.errand.id.text()) : Json()}, {"names", names},
            {"ph", player.crouches() ? Json("antic") : player.flies() ? Json("air") : Json()}};
}

Json motion(const DenFip& fip, double squash, double facing) {
    // The facing runs from -1 to 1: with dir 1, a facing of -1 gives 0, 0 gives 0.5 and 1 gives 1.
    // Multiplying by dir makes it work alike for a turn to the left.
    const double k = (1 + facing * fip.dir) / 2;  // of its turn: 1 when it has turned
    const bool hops = fip.doing == DenFip::Doing::hops;
    // "from" is the opposite side only while the turn lasts; afterwards it equals "to". "sq" is
    // the Fip's own squash, "squash" the one that the caller passes in.
    return {{"dir", fip.dir}, {"from", k < 1 ? -fip.dir : fip.dir}, {"to", fip.dir}, {"k", k}, {"sq", fip.squash.sq},
            {"hop", hops ? Json{{"t", fip.hop.t}, {"q", fip.hop.q()}} : Json()}, {"squash", squash}};
}

// The raw values, under the names of the fields. The running sum in ahead is left out.
Json spring_state(const ThingSpring& s) {
    return {{"bx", s.bx}, {"bv", s.bv}, {"sw", s.sw}, {"swv", s.swv}, {"sq", s.sq}, {"sqv", s.sqv}, {"tilt", s.tilt}, {"tv", s.tv}, {"fl", s.fl},
            {"flv", s.flv}, {"ox", s.ox}, {"oy", s.oy}, {"spin", s.spin}, {"shake", s.shake}, {"e", s.e}, {"dn", s.dn}};
}

// The first thing with this id, or the one at this place in the list of all things.
const PlacedThing* thing_named(const DenWorld& life, const Json& name) {
    // Of several things with the same id the first in the list answers; a number reaches the
    // others, counted from 0 through all rooms. The pointer holds only until the list of things is
    // built again.
    for (size_t i = 0; i < life.things.size(); i++)
        if (name == life.things[i].item.id.text() || name == i) return &life.things[i];
    return nullptr;
}

}  // namespace

// The operations keep a pointer to this page, so they mustn't be called once it is gone.
void DenPage::add_operations() {
    operations.add("state", [this] {
        return Json{{"mode", mode_ == Mode::live ? "live" : mode_ == Mode::care ? "care" : "deco"}, {"rooms", save_.den.rooms.size()},
                    {"zoom", scene_->camera.zoom()}, {"toast", toasts_.last()}, {"fip", fip_state(life_)}};
    });
    operations.add("press", [this](const Arguments& a) { return panels_->press(a.text(0)); });  // a button by its id, wherever it lies
    add_places();
    add_wishes();
    add_reports();
}

// ---- Where to touch what

void DenPage::add_places() {
    // Two steps: the camera takes a place of the world into the scene's view, and the scene takes
    // that on into the units a finger uses.
    const auto in_view = [this](Vec2 world) { return pair(scene_->to_view() * scene_->camera.to_view(world)); };
    // A room out of range becomes the nearest there is: of two rooms, 5 means 1 and -1 means 0.
    // There must be at least one room, or the bounds of the clamp would cross.
    const auto room = [this](const Arguments& a, size_t i) { return std::clamp(a.count(i), 0, int(save_.den.rooms.size()) - 1); };
    // The halves lead to the middle of the cell: cell 3, 2 of a room that begins at column 10
    // becomes 13.5, 2.5 of the den before corner() turns it into world units.
    const auto cell = [this, room](const Arguments& a) { return corner(life_.map.column(room(a, 2)) + a.number(0) + 0.5, a.number(1) + 0.5); };  // x, y, room

    // A point 24 units above where the Fip is seen, so that a touch meets its body and not the
    // ground under it.
    operations.add("fip_client", [this, in_view] { return in_view(life_.fip.seen - Vec2{0, 24}); });
    operations.add("cell_to_client", [in_view, cell](const Arguments& a) { return in_view(cell(a)); });
    operations.add("item_to_client", [this, in_view, room](const Arguments& a) {  // its place in the room's list, room
        const DenItem* item = life_.map.item({room(a, 1), a.count(0)});
        if (!item) return Json();
        const Vec2 middle = life_.map.middle({room(a, 1), a.count(0)});
        // Something that hangs takes only its column from the map; its height is the middle of the
        // window's. Other things are touched in the middle of their place on the floor.
        return in_view(hangs(*item) ? Vec2{corner(middle.x + 0.5, 0).x, WIN_Y + WIN_H / 2} : corner(middle.x + 0.5, middle.y + 0.5));
    });
    operations.add("h_bubble", [this, in_view] {  // that offers a game
        const auto tip = life_.bubble_tip();
        // A tip is taken to mean that there is a bubble, as the bubble is read without another
        // look.
        return tip ? Json{{"target", life_.map.item(life_.bubble->thing)->id.text()}, {"pos", in_view(*tip - Vec2{0, 20})}} : Json();
    });
    operations.add("look_at", [this, cell](const Arguments& a) {
        // The camera is moved first and then told of a touch, as if a finger had done it.
        scene_->camera.centre_on(cell(a));
        scene_->camera.touched();
    });
}

// ---- What happens

void DenPage::add_wishes() {
    // At 0 the den stands still; the upper bound keeps a single frame from taking in too much
    // time.
    operations.add("time_scale", [this](const Arguments& a) { pace_ = std::clamp(a.number(0, 1), 0.0, 100.0); });
    operations.add("set_now", [this](const Arguments& a) {  // ms
        // Without an argument the clock stays as it is, and the regular checks still run at once
        // instead of at their next turn. The answer's "now" is read after the clock was set.
        if (a.has(0)) set_wall(a.number(0));
        every_30_seconds();
        return Json{{"now", wall_ms()}, {"treats", every_2_seconds()}};
    });
    operations.add("idle", [this](const Arguments& a) {  // false: it does nothing of its own accord
        finds_itself_busy_ = a.flag(0);
        life_.touched();
    });
    operations.add("dbg_quiet_happy", [this](const Arguments& a) { life_.happy_tires = !a.flag(0); });
    operations.add("item_cache", [this](const Arguments& a) { scene_->cache_items(a.flag(0)); });

    const auto use = [this](const Json& name, bool directed) {
        // The thing is looked up afresh for each call, and its ref is handed on at once. False
        // means either that there is no such thing or that the Fip can't use it.
        const PlacedThing* thing = thing_named(life_, name);
        return thing && life_.use(thing->ref, directed);
    };
    operations.add("use_directed", [use](const Arguments& a) { return use(a[0], true); });  // as the player's wish,
    operations.add("self_use", [use](const Arguments& a) { return use(a[0], false); });     // and of its own accord
    operations.add("self_act", [this](const Arguments& a) {  // "nap"
        // An unknown name gives false and changes nothing.
        const auto act = find_self_act(a.text(0));
        return act && life_.act(*act, false);
    });
    operations.add("force_variant", [this](const Arguments& a) {  // "bed", "circle": the way in which it does something from now on
        const auto act = find_act(a.text(0));
        return act && life_.force(*act, a.text(1));
    });
    operations.add("hop_off", [this] { life_.hop_off(); });
    operations.add("meet_fip", [this](const Arguments& a) {  // a look, as the save has it
        FipLook look;
        const bool known = read_record(look, a[0]);
        // True says only that the look could be read; adopted() is left to the callback.
        if (known) kit::meet(*panels_, look, [this] { adopted(); });
        return known;
    });
    operations.add("eng_set_wishes", [this](const Arguments& a) {  // today's, by their ids
        Wishes& wishes = save_.wishes;
        // Only the day and seeded are carried over; progress, done marks and the rest start empty,
        // so nothing from the old wishes counts for the new.
        wishes = {.day = wishes.day, .ids = {}, .done = {}, .swapped = {}, .prog = {}, .base = {}, .happy = {}, .note = {}, .seeded = wishes.seeded, .extra = {}};
        // Unknown ids are passed over, so the list can end up shorter than the one given.
        for (const Json& id : a[0])
            if (daily::find_wish(text_or(id))) wishes.ids.push_back(text_or(id));
        // Run at once, so that the new wishes are looked at before the change is reported.
        every_2_seconds();
        changed();
    });
    // A room's things, as far as they may stand so, and the Fip's cell in it: [{"id":"toy_yarn","x":3,"y":2,"r":0}, …], [x, y], room
    operations.add("set_layout", [this](const Arguments& a) {
        const int r = std::clamp(a.count(2), 0, int(save_.den.rooms.size()) - 1);
        DenRoom& room = save_.den.rooms[size_t(r)];
        // Emptied first, so each row is checked only against the rows placed before it. The order
        // matters: of two things that claim the same cell, the later one is left out.
        room.items.clear();
        for (const Json& row : a[0])
            if (DenItem item; read_record(item, row) && can_place(room, item) == PlaceVerdict::ok) room.items.push_back(item);
        // Without a pair here the Fip stays where it was.
        if (a[1].size() == 2) {
            const Arguments cell(a[1]);
            // Whatever it did has to end before it is moved, or it would go on along its old way
            // from the new cell.
            life_.stop();
            life_.fip.doing = DenFip::Doing::rests;
            // Clamped to the room: in one 8 cells wide, an x of 12 becomes 7. The cell and the
            // place in it must be set together, as walking and drawing go by the place.
            life_.fip.cell = to_global(life_.map.layout(), r, std::clamp(cell.count(0), 0, room.w - 1), std::clamp(cell.count(1), 0, room.h - 1));
            life_.fip.at = middle_of(life_.fip.cell);
        }
        // Comes last, as the items were written straight into the save: the map and the list of
        // things are renewed from them. It counts as decorating, so a Fip that now has a thing on
        // its cell hops off.
        life_.changed();
    });
}

// ---- What is, and what was lately: the newest last

void DenPage::add_reports() {
    operations.add("h_fip", [this] { return fip_state(life_); });
    operations.add("h_act", [this] { return act_state(life_); });
    operations.add("h_motion", [this] { return motion(life_.fip, scene_->shown().figure.squash, scene_->figure().facing()); });
    operations.add("h_room", [this](const Arguments& a) {
        // A negative number means the first room, while one past the end gives an empty object.
        const size_t r = size_t(std::max(0, a.count(0)));
        return r < save_.den.rooms.size() ? record_json(save_.den.rooms[r]) : Json::object();
    });
    operations.add("h_fx", [this](const Arguments& a) {  // how a thing swings; null while it rests
        const PlacedThing* thing = thing_named(life_, a[0]);
        return thing && !thing->spring.at_rest() ? spring_state(thing->spring) : Json();
    });
    operations.add("h_birds", [this] {  // that can be seen at the windows
        int64_t count = 0;
        // A second bird that still waits for its turn has a time below 0 and isn't counted.
        for (const PlacedThing& thing : life_.things) count += std::ranges::count_if(thing.birds, [](const WindowBird& bird) { return bird.t >= 0; });
        return count;
    });
    operations.add("h_photo_state", [this] {
        const Photo* on = photos_->photo();
        // With no photo under way the answer keeps its shape, filled from a default Photo, and
        // "on" tells the two apart.
        const Photo photo = on ? *on : Photo{};
        // Read from the buttons themselves, so it is what the player sees as selected; it stays
        // empty if none of them is.
        std::string_view tab;
        for (const std::string_view name : {"frames", "poses", "stamps"})
            if (const Control* button = panels_->find("pt-" + std::string(name)); button && button->marked("selected")) tab = name;
        return Json{{"on", on != nullptr}, {"tab", tab}, {"frame", photo.frame}, {"pose", photo.pose}, {"stamp", photo.stamp},
                    {"stamps", photo.stamps.size()}, {"shots", photos_->shots()}, {"bar", panels_->photo_bar_shown()}};
    });
    operations.add("h_photo_pose", [this] { return name_of(scene_->shown().figure.pose); });
    operations.add("last_photo_path", [this] { return photos_->last_path(); });
    operations.add("toast_text", [this] {  // empty while none can be seen
        const auto* toast = panels_->find<kit::Toast>("toast");
        return toast ? toast->says() : "";
    });
    // Unlike toast_text, this doesn't depend on a toast being on the screen.
    operations.add("toast_last", [this] { return toasts_.last(); });

    operations.add("chirps", [this] { return life_.log.wondered; });
    operations.add("gtrace", [this] {  // the cells that it entered, of the whole den
        Json cells = Json::array();
        // The log holds the last 1000 cells, so a long walk loses its beginning.
        for (const Cell cell : life_.log.cells) cells.push_back(pair(cell));
        return cells;
    });
    operations.add("trace", [this] {  // and those of the first room
        // Taken from the same log, with cells of other rooms and of passages left out and the rest
        // counted within the room. Two neighbours in this list may therefore have a trip elsewhere
        // between them.
        Json cells = Json::array();
        for (const Cell cell : life_.log.cells)
            if (const auto at = life_.map.loc(cell); at && at->r == 0 && !at->link) cells.push_back(pair(Cell{at->x, at->y}));
        return cells;
    });
    operations.add("rolls", [this] {
        Json rolls = Json::array();
        // These cells are counted within the room "r", unlike those of gtrace.
        for (const DenLog::Rolled& each : life_.log.rolls)
            rolls.push_back({{"id", each.id.text()}, {"from", pair(each.from)}, {"to", pair(each.to)}, {"r", each.room}});
        return rolls;
    });
    operations.add("idle_log", [this] {
        Json chosen = Json::array();
        // Only a use has a thing, so the id is null for the other kinds.
        for (const DenLog::Chosen& each : life_.log.chosen)
            chosen.push_back({{"kind", each.kind}, {"id", each.kind == "use" ? Json(each.id.text()) : Json()}, {"t", each.t}});
        return chosen;
    });
    operations.add("act_log", [this] {
        Json played = Json::array();
        for (const DenLog::Played& each : life_.log.played)
            played.push_back({{"key", act_name(each.act)}, {"variant", each.variant}, {"names", each.steps}, {"done", !each.cut}, {"cut", each.cut}});
        return played;
    });
    operations.add("eng_log", [this] { return kit::told(day_log_); });
    // Without audio the list is empty instead of null, so a caller can go through it either way.
    operations.add("sfx_log", [] { return audio() ? Json(std::vector<std::string>(audio()->asked.begin(), audio()->asked.end())) : Json::array(); });
}

}  // namespace tuft
