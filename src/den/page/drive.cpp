// What an outside driver can ask of the den, beside touching it. Places are in view units, where a finger would go.
#include <nlohmann/json.hpp>

#include "base/record_json.h"
#include "den/page/page.h"
#include "rules/daily/wishes.h"
#include "store/store.h"

namespace tuft {

using namespace den;

namespace {

Json fip_state(const DenWorld& life) {
    static constexpr const char* DOING[] = {"rests", "walks", "hops", "uses", "acts"};
    const DenFip& fip = life.fip;
    const FipShown shown = life.shown();
    const auto at = life.map.loc(fip.nearest());
    Json state = {{"doing", DOING[int(fip.doing)]}, {"x", fip.at.x}, {"y", fip.at.y}, {"room", at ? at->r : 0}, {"way", fip.way.size()}, {"dir", fip.dir}};
    state["pose"] = FIP_POSES[size_t(shown.figure.pose)];
    state["feet"] = {shown.figure.x, shown.figure.y};
    state["lift"] = shown.figure.lift;
    state["on"] = shown.on ? Json(life.map.item(shown.on)->id.text()) : Json();
    if (fip.acting) {
        const ActPlayer& player = fip.acting->player;
        state["act"] = act_name(player.plan.act);
        state["variant"] = player.plan.variant->name;
        state["step"] = player.step().name;
    }
    return state;
}

// That can be seen at the windows.
int birds(const DenWorld& life) {
    int count = 0;
    for (const PlacedThing& thing : life.things) count += int(std::ranges::count_if(thing.birds, [](const WindowBird& bird) { return bird.t >= 0; }));
    return count;
}

// A thing by its id, or its place in the list of things.
std::optional<ThingRef> thing_named(const DenWorld& life, const Json& name) {
    for (size_t i = 0; i < life.things.size(); i++)
        if (name == life.things[i].item.id.text() || name == i) return life.things[i].ref;
    return {};
}

}  // namespace

void DenPage::add_operations() {
    const auto in_view = [this](Vec2 world) { return scene_->to_view() * scene_->camera.to_view(world); };

    operations.add("state", [this, in_view] {
        return Json{{"fip", fip_state(life_)}, {"rooms", save_.den.rooms.size()}, {"zoom", scene_->camera.zoom()}, {"toast", toasts_.last()},
                    {"mode", mode_ == Mode::live ? "live" : mode_ == Mode::care ? "care" : "deco"},
                    {"bubble", life_.bubble_tip() ? point(in_view(*life_.bubble_tip() - Vec2{0, 20})) : Json()}, {"birds", birds(life_)},
                    {"wondered", life_.log.wondered}};
    });
    operations.add("photo", [this] {  // what is being made; null outside photo mode
        const Photo* photo = photos_->photo();
        if (!photo) return Json();
        return Json{{"frame", photo->frame}, {"pose", photo->pose}, {"stamp", photo->stamp}, {"stamps", photo->stamps.size()},
                    {"shots", photos_->shots()}, {"file", photos_->last_path()}, {"bar", panels_->photo_bar_shown()}};
    });
    operations.add("log", [this] {  // what it has done lately, the newest last
        Json played = Json::array();
        for (const DenLog::Played& each : life_.log.played)
            played.push_back({{"act", act_name(each.act)}, {"variant", each.variant}, {"steps", each.steps}, {"cut", each.cut}});
        return played;
    });
    operations.add("press", [this](const Arguments& a) { return panels_->press(a.text(0)); });  // a button by its id, wherever it lies
    // Where to touch what: the Fip, the things, the house's door, and any cell of a room.
    operations.add("places", [this, in_view] {
        Json things = Json::array();
        for (const PlacedThing& thing : life_.things) {
            const Vec2 middle = life_.map.middle(thing.ref);
            Json row = point(in_view(hangs(thing.item) ? Vec2{corner(middle.x + 0.5, 0).x, WIN_Y + WIN_H / 2} : corner(middle.x + 0.5, middle.y + 0.5)));
            row["id"] = thing.item.id.text();
            row["room"] = thing.ref.room;
            things.push_back(row);
        }
        return Json{{"fip", point(in_view(life_.fip.seen - Vec2{0, 24}))}, {"things", things}};
    });
    const auto cell = [this](const Arguments& a) {  // x, y, room
        const int room = std::clamp(a.count(2), 0, int(save_.den.rooms.size()) - 1);
        return corner(life_.map.column(room) + a.number(0) + 0.5, a.number(1) + 0.5);
    };
    operations.add("cell", [in_view, cell](const Arguments& a) { return point(in_view(cell(a))); });
    operations.add("look_at", [this, cell](const Arguments& a) {
        scene_->camera.centre_on(cell(a));
        scene_->camera.touched();
    });

    operations.add("pace", [this](const Arguments& a) { pace_ = std::clamp(a.number(0, 1), 0.0, 100.0); });
    operations.add("idle", [this](const Arguments& a) { finds_itself_busy_ = a.flag(0); });  // false: it does nothing of its own accord
    operations.add("use", [this](const Arguments& a) {  // a thing's id
        const auto thing = thing_named(life_, a[0]);
        return thing && life_.use(*thing);
    });
    operations.add("act", [this](const Arguments& a) {  // "nap": what it does by itself
        const auto act = find_self_act(a.text(0));
        return act && life_.act(*act);
    });
    operations.add("force", [this](const Arguments& a) {  // "bed", "circle": the way in which it does something from now on
        const auto act = find_act(a.text(0));
        return act && life_.force(*act, a.text(1));
    });
    operations.add("set_wishes", [this](const Arguments& a) {  // today's, by their ids
        Wishes& wishes = save_.wishes;
        wishes = {.day = wishes.day, .ids = {}, .done = {}, .swapped = {}, .prog = {}, .base = {}, .happy = {}, .note = {}, .seeded = wishes.seeded, .extra = {}};
        for (const Json& id : a[0])
            if (id.is_string() && daily::find_wish(id.get<std::string>())) wishes.ids.push_back(id);
        every_2_seconds();
        changed();
    });
    // A room's things, as far as they may stand so, and the Fip's cell in it: [{"id":"toy_yarn","x":3,"y":2,"r":0}, …], [x, y], room
    operations.add("set_layout", [this](const Arguments& a) {
        const int r = std::clamp(a.count(2), 0, int(save_.den.rooms.size()) - 1);
        DenRoom& room = save_.den.rooms[size_t(r)];
        room.items.clear();
        for (const Json& row : a[0])
            if (DenItem item; read_record(item, row) && can_place(room, item) == PlaceVerdict::ok) room.items.push_back(item);
        life_.changed();
        if (a[1].size() != 2) return;
        const Arguments cell(a[1]);
        life_.stop();
        life_.fip.cell = to_global(life_.map.layout(), r, std::clamp(cell.count(0), 0, room.w - 1), std::clamp(cell.count(1), 0, room.h - 1));
        life_.fip.at = middle_of(life_.fip.cell);
    });
}

}  // namespace tuft
