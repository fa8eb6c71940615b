#include "games/zovuz_edazo/game.h"

#include "base/record_json.h"
#include "games/zovuz_edazo/picture.h"

namespace tuft {
namespace zovuz_edazo {

ShelfGame::ShelfGame(const GameOptions& options) : GameOf(options) { touch_filter = TouchFilter::ignore; }

void ShelfGame::draw(Ctx& c) {
    draw_cached_layer(c, 0, [&](Ctx& c) { paint_room(c, run); });
    paint_things(c, run, false);
    paint_human(c, run);  // what it says stays readable
    paint_things(c, run, true);
    paint_fip(c, run);
    paint_suspicion(c, run);
    paint_lap_sign(c, run);
    draw_cached_layer(c, 1, [&](Ctx& c) { paint_box_front(c, run); });
    paint_pieces(c, run);
    draw_effects(c, run.effects);
    draw_without_shake(c, [&](Ctx& c) { paint_display(c, run); });
}

void ShelfGame::add_state(Json& state) const {
    static constexpr std::string_view HUMAN[] = {"busy", "warn", "watch", "scold", "bliss", "wand"}, THING[] = {"rest", "slide", "fall", "gone"};
    const Fip& fip = run.fip;
    Json things = Json::array();
    for (const Thing& thing : run.things)
        things.push_back(json_point(thing.at, {{"vx", thing.velocity.x}, {"vy", thing.velocity.y}, {"rot", thing.turned}, {"vr", thing.spin},
                                               {"state", THING[thing.state]}, {"plat", thing.board}, {"gone", thing.state == Thing::broken},
                                               {"onFloor", thing.down}}));
    state.update({{"t", run.play_t}, {"timeLeft", run.time_left()}, {"knocked", run.knocked}, {"strikes", run.strikes}, {"earned", run.biscuits_earned},
                  {"sus", run.suspicion}, {"tempt", run.tempted}, {"over", run.ending.has_value()}, {"hint", run.hint}, {"items", things},
                  {"parts", run.pieces.particles.size()}, {"floats", run.effects.words.size()}, {"banner", run.banner ? Json(run.banner->text) : Json()}});
    state["fip"] = json_point(fip.at, {{"vx", fip.velocity.x}, {"vy", fip.velocity.y}, {"dir", fip.turn.dir}, {"ground", fip.on_ground}, {"plat", fip.board},
                                       {"stillT", fip.since_moved}, {"walk", fip.walk_phase}, {"knead", fip.kneads}, {"swatT", fip.swats}, {"dropT", fip.through_t},
                                       {"blinkT", fip.blink.until_next}, {"skulk", fip.skulks}, {"play", fip.plays}, {"moving", fip.moving}});
    const Human& human = run.human;
    state["human"] = {{"state", HUMAN[human.state]}, {"timer", human.seconds_left}, {"look", human.gaze}, {"lapCD", human.lap}, {"forceLook", human.heard}};
}

Json ShelfGame::set_bot_habits(const Json& wanted) {
    read_record(run.bot_habits, wanted);
    return record_json(run.bot_habits);
}

static const SoundTable SOUNDS = {};  // the engine's own effects are all it needs

}  // namespace zovuz_edazo

const GameEntry GAME_zovuz_edazo = [] {
    GameEntry entry = game_entry<zovuz_edazo::ShelfGame, zovuz_edazo::LEVELS>("zovuz_edazo", zovuz_edazo::SOUNDS);
    entry.page = "shelf";
    return entry;
}();

}  // namespace tuft
