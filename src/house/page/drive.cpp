// What an outside driver can ask of the house, beside touching it. Places are in view units, where a finger would go.
#include <nlohmann/json.hpp>

#include "games/registry.h"
#include "house/page/page.h"
#include "platform/clock.h"

namespace tuft {

using namespace house;

namespace {

Json fip_state(const HouseWorld& life) {
    const HouseFip& fip = life.fip;
    const Cell cell = fip.cell();
    Json state = point(fip.at, {{"cell", {cell.x, cell.y}}, {"path", fip.path.size()}});
    // The order of the tests matters. A nap is set both during the hop to it and during sleep, so
    // sleep is tested first, and a nap without sleep means a hop.
    state["doing"] = fip.asleep() ? "naps" : fip.nap ? "hops" : fip.walking() ? "walks" : "rests";
    state["nap"] = fip.nap ? Json(fip.nap->place->id) : Json();
    state["carries"] = fip.carries ? Json(daily::PRESENTS[size_t(fip.carries->item)].id) : Json();
    return state;
}

Json human_state(const HouseWorld& life) {
    // Indexed by the number of the pose, so the names must stay in the order of HumanSpot::Pose. A
    // pose inserted in the middle of the enum needs its name at the same place here.
    static constexpr const char* POSES[] = {"out", "stand", "bed", "sofa", "sofa_lie", "armchair", "hoover", "desk", "bath"};
    const HouseHuman& human = life.human;
    const Cell cell = human.cell();
    return {{"activity", info(human.state.activity).id}, {"room", human.spot.room ? human.spot.room->id : "out"}, {"pose", POSES[int(human.spot.pose)]},
            {"level", human.level}, {"cell", {cell.x, cell.y}}, {"walks", human.moving()}, {"stairs", human.stairs.has_value()},
            {"says", human.says ? Json(human.says->text) : Json()}};
}

}  // namespace

void HousePage::add_operations() {
    operations.add("state", [this] {
        // Null if no present is lying there. The answer then has null for "present", as it has for
        // "card" while the card is hidden.
        const LyingPresent* present = life_.present();
        return Json{{"level", life_.level}, {"card", card_->spot() ? Json(card_->spot()->id) : Json()}, {"leaving", leaving_}, {"tapped", tapped_},
                    {"toast", toasts_.last()}, {"zoom", scene_->camera.zoom()}, {"fip", fip_state(life_)}, {"human", human_state(life_)},
                    {"present", present ? Json{present->cell.x, present->cell.y} : Json()}};
    });
    // "open" is true only if the game can be played at once. A game that waits for a meow, or for
    // a human on their way, counts as not open. "ported" tells whether the registry has the game.
    operations.add("hotspots", [this] {
        Json all = Json::array();
        for (const Hotspot& spot : life_.map.plan.hotspots)
            all.push_back({{"id", spot.id}, {"game", spot.game}, {"room", spot.room}, {"level", spot.level}, {"x", spot.at.x}, {"y", spot.at.y},
                           {"open", state_of(spot) == CardState::open}, {"ported", find_game(spot.game) != nullptr}});
        return all;
    });
    // "ok" is worked out at each call, so the answer for the same place can change between two
    // calls.
    operations.add("naps", [this] {
        Json all = Json::array();
        for (const NapPlace& place : life_.naps)
            all.push_back({{"id", place.id}, {"spot", place.spot->id}, {"room", place.room->id}, {"cell", {place.cell.x, place.cell.y}}, {"ok", life_.usable(place)}});
        return all;
    });

    // Answers with [x, y] of the first fridge in the kitchen, or null if there is none.
    operations.add("fridge", [this] {  // its cell
        for (const Piece& piece : life_.map.plan.room("kitchen")->furniture)
            if (piece.kind == "fridge") return Json{piece.x, piece.y};
        return Json();
    });

    // The camera is read at each call, so a returned place holds only until the view moves. The
    // operations below copy this function, because the local one is gone when they run.
    const auto in_view = [this](Vec2 world) {
        const Vec2 at = scene_->to_view() * scene_->camera.to_view(world);
        return Json::array({at.x, at.y});
    };
    operations.add("cell_to_stage", [in_view](const Arguments& a) { return in_view(middle_of(Cell{a.count(0), a.count(1)})); });
    operations.add("badge_to_stage", [this, in_view](const Arguments& a) {
        const Hotspot* spot = life_.map.spot(a.text(0));
        return spot ? in_view(scene_->signs.at(*spot)) : Json();
    });
    // y grows downwards, so subtracting 14 gives a point above the Fip's position. For the human
    // it is 24 above the feet.
    operations.add("fip_to_stage", [this, in_view] { return in_view(life_.fip.seen.at - Vec2{0, 14}); });
    operations.add("human_to_stage", [this, in_view] { return in_view(life_.human.feet() - Vec2{0, 24}); });

    operations.add("look_at", [this](const Arguments& a) { look_at({a.number(0), a.number(1)}); });
    operations.add("idle", [this](const Arguments& a) { idle_ = a.flag(0); });
    // The answer tells whether the hotspot exists, not whether the Fip has arrived. The walk may
    // still be going on.
    operations.add("dbg_go_hotspot", [this](const Arguments& a) {
        const Hotspot* spot = life_.map.spot(a.text(0));
        if (spot) life_.go_to_game(*spot);
        return spot != nullptr;
    });
    // Each test guards the next: the place is used only if the id was found, and the nap is asked
    // for only if the place is usable.
    operations.add("dbg_nap", [this](const Arguments& a) {  // by its id
        const auto found = std::ranges::find(life_.naps, a.text(0), &NapPlace::id);
        return found != life_.naps.end() && life_.usable(*found) && life_.nap(*found);
    });
    operations.add("dbg_put", [this](const Arguments& a) { life_.put({a.count(0), a.count(1)}, a.count(2)); });
}

}  // namespace tuft
