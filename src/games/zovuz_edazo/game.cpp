#include "games/zovuz_edazo/game.h"

#include "base/record_json.h"
#include "games/zovuz_edazo/picture.h"

namespace tuft {
namespace zovuz_edazo {

ShelfGame::ShelfGame(const GameOptions& options) : GameOf(options) { pointer = Pointer::ignore; }

void ShelfGame::draw(Ctx& c) {
    layer(c, 0, [&](Ctx& c) { paint_room(c, run); });
    paint_things(c, run, false);
    paint_human(c, run);  // what it says stays readable
    paint_things(c, run, true);
    paint_fip(c, run);
    paint_suspicion(c, run);
    paint_lap_sign(c, run);
    layer(c, 1, [&](Ctx& c) { paint_box_front(c, run); });
    paint_pieces(c, run);
    draw_effects(c, run.effects);
    still(c, [&](Ctx& c) { paint_display(c, run); });
}

void ShelfGame::tell(Json& state) const {
    static constexpr std::string_view HUMAN[] = {"busy", "warn", "watch", "scold", "bliss", "wand"}, THING[] = {"rest", "slide", "fall", "gone"};
    const Climber& fip = run.fip;
    Json things = Json::array();
    for (const Thing& thing : run.things)
        things.push_back(point(thing.at, {{"vx", thing.v.x}, {"vy", thing.v.y}, {"rot", thing.turned}, {"vr", thing.spin},
                                          {"state", THING[thing.state]}, {"plat", thing.board}, {"gone", thing.state == Thing::broken},
                                          {"onFloor", thing.down}}));
    state.update({{"t", run.play_t}, {"timeLeft", run.time_left()}, {"knocked", run.knocked}, {"strikes", run.strikes}, {"earned", run.earned},
                  {"sus", run.suspicion}, {"tempt", run.tempted}, {"over", run.ending.has_value()}, {"hint", run.hint}, {"items", things},
                  {"parts", run.pieces.particles.size()}, {"floats", run.effects.words.size()}, {"banner", run.banner ? Json(run.banner->text) : Json()}});
    state["fip"] = point(fip.at, {{"vx", fip.v.x}, {"vy", fip.v.y}, {"dir", fip.turn.dir}, {"ground", fip.stands}, {"plat", fip.board},
                                  {"stillT", fip.still}, {"walk", fip.walk}, {"knead", fip.kneads}, {"swatT", fip.swats}, {"dropT", fip.through_t},
                                  {"blinkT", fip.blink.next}, {"skulk", fip.skulks}, {"play", fip.plays}, {"moving", fip.moving}});
    const Watcher& human = run.human;
    state["human"] = {{"state", HUMAN[human.state]}, {"timer", human.left}, {"look", human.look}, {"lapCD", human.lap}, {"forceLook", human.heard}};
}

Json ShelfGame::habits(const Json& wanted) { read_record(run.habits, wanted); return record_json(run.habits); }

static const SoundTable SOUNDS = {};  // the engine's own effects are all it needs

}  // namespace zovuz_edazo

const GameEntry GAME_zovuz_edazo = [] {
    GameEntry entry = game_entry<zovuz_edazo::ShelfGame, zovuz_edazo::LEVELS>("zovuz_edazo", zovuz_edazo::SOUNDS);
    entry.page = "shelf";
    return entry;
}();

}  // namespace tuft
