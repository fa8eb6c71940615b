// The order in which the parts of the game are drawn, and its answers to a program that drives the game.
#include "games/zovuz_edazo/game.h"

#include "base/record_json.h"
#include "games/zovuz_edazo/picture.h"

namespace tuft {
namespace zovuz_edazo {

// The touch filter is inherited, so it has to be assigned in the body; an initializer list can't
// reach a base class's member.
ShelfGame::ShelfGame(const GameOptions& options) : GameOf(options) { touch_filter = TouchFilter::ignore; }

void ShelfGame::draw(Ctx& c) {
    // Layers 0 and 1 are separate cached pictures, so each needs its own number. The lambda's own
    // `c` hides the outer one, so that the drawing goes to the context that the helper passes in.
    draw_cached_layer(c, 0, [&](Ctx& c) { draw_room(c, run); });
    // The human is drawn after the things on the shelves, so that they don't cover the human's speech bubble.
    draw_things_on_shelves(c, run);
    draw_human(c, run);
    draw_fallen_things(c, run);
    draw_fip_in_lounge(c, run);
    draw_suspicion(c, run);
    draw_lap_sign(c, run);
    // This has to follow the Fip, so that the front of the box covers the body of a Fip inside it.
    // height_in_box() raises the figure to keep its face above the rim.
    draw_cached_layer(c, 1, [&](Ctx& c) { draw_box_front(c, run); });
    draw_shards(c, run);
    draw_effects(c, run.effects);
    // Comes last, so that the card, hint and banner lie on top of everything and stay readable
    // while the stage shakes.
    draw_without_shake(c, [&](Ctx& c) { draw_display(c, run); });
}

// ---- for a program that drives the game ----

static Json thing_json(const Thing& thing) {
    // The state is used as an index without a check, so a new state needs a text at the same
    // position here.
    static constexpr std::string_view STATES[] = {"rest", "slide", "fall", "gone"};  // in the order of Thing::State
    return json_point(thing.at, {{"vx", thing.velocity.x},
                                 {"vy", thing.velocity.y},
                                 {"rot", thing.angle},
                                 {"vr", thing.spin},
                                 {"state", STATES[thing.state]},
                                 {"plat", thing.platform},
                                 {"gone", thing.state == Thing::broken},
                                 {"onFloor", thing.is_down}});
}

static Json fip_json(const Fip& fip) {
    return json_point(fip.at, {{"vx", fip.velocity.x},
                               {"vy", fip.velocity.y},
                               {"dir", fip.turn.dir},
                               {"ground", fip.on_ground},
                               {"plat", fip.platform},
                               {"stillT", fip.since_moved},
                               {"walk", fip.walk_phase},
                               {"knead", fip.knead_seconds_left},
                               {"swatT", fip.swat_seconds_left},
                               {"dropT", fip.drop_seconds_left},
                               {"blinkT", fip.blink.until_next},
                               {"skulk", fip.is_skulking},
                               {"play", fip.play_seconds_left},
                               {"moving", fip.is_moving}});
}

// Times are passed on unrounded, unlike on the display: with 4.2 seconds until the lap is ready,
// the card says 5s, but `lapCD` is 4.2.
static Json human_json(const Human& human) {
    // in the order of Human::State
    static constexpr std::string_view STATES[] = {"busy", "warn", "watch", "scold", "bliss", "wand"};
    return {{"state", STATES[human.state]},
            {"timer", human.state_seconds_left},
            {"look", human.gaze},
            {"lapCD", human.until_lap_ready},
            {"forceLook", human.has_heard_fall}};
}

void ShelfGame::add_state(Json& state) const {
    // Starts as an array, so that a run without things reports an empty list instead of null.
    Json things = Json::array();
    for (const Thing& thing : run.things) things.push_back(thing_json(thing));
    // Merges these keys into what `state` already holds. `sus` and `tempt` are on the scale that
    // state_bar() divides by 100, so 40 means a bar filled to 0.4. Particles and floating words
    // are reported just as counts, and `banner` is null while none is shown.
    state.update({{"t", run.play_t},
                  {"timeLeft", run.time_left()},
                  {"knocked", run.knocked},
                  {"strikes", run.strikes},
                  {"earned", run.biscuits_earned},
                  {"sus", run.suspicion},
                  {"tempt", run.temptation},
                  {"over", run.ending.has_value()},
                  {"hint", run.next_hint},
                  {"items", things},
                  {"parts", run.shards.particles.size()},
                  {"floats", run.effects.words.size()},
                  {"banner", run.banner ? Json(run.banner->text) : Json()}});
    state["fip"] = fip_json(run.fip);
    state["human"] = human_json(run.human);
}

// Changes the habits of the current run in place, then returns the whole record as it stands after
// reading, so the caller can see which values apply.
Json ShelfGame::set_bot_habits(const Json& wanted) {
    read_record(run.bot_habits, wanted);
    return record_json(run.bot_habits);
}

static const SoundTable SOUNDS = {};  // the game only uses shared sounds

}  // namespace zovuz_edazo

// The entry is const, so a lambda that is called at once sets `page` on a local copy first. The
// page's name differs from the game's identifier.
const GameEntry GAME_zovuz_edazo = [] {
    GameEntry entry = game_entry<zovuz_edazo::ShelfGame, zovuz_edazo::LEVELS>("zovuz_edazo", zovuz_edazo::SOUNDS);
    entry.page = "shelf";
    return entry;
}();

}  // namespace tuft
