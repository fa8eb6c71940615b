#include "base/record_json.h"
#include "games/common/game.h"
#include "games/yarn_tangle/picture.h"

namespace tuft {
namespace yarn_tangle {

// All softly, as each drag makes a dozen of them. The notes of what comes free have their octave above them.
static SoundTable sounds() {
    SoundTable table = {
        {"drop", {Sfx{.tag = "thump", .volume = 0.5}, Sfx{.tag = "rustle", .volume = 0.4}}},
        {"fluff", {Sfx{.tag = "rustle", .volume = 0.35}}},
        {"snag", {Tone{.hz = 330, .seconds = 0.12, .volume = 0.03, .end_hz = 300}}},
        {"hint", {Sfx{.tag = "star"}, Sfx{.delay_ms = 180, .tag = "chirp"}}},
        {"tick", {Tone{.hz = 1320, .seconds = 0.035, .volume = 0.035}}},
        {"brrrt_late", {Sfx{.delay_ms = 200, .tag = "brrrt"}}},
    };
    static constexpr double NOTES[][2] = {{523, 1046}, {587, 1174}, {659, 1318}, {784, 1568}, {880, 1760}, {1047, 2094}, {1175, 2350}, {1319, 2638}};
    for (size_t i = 0; i < std::size(NOTES); i++)
        table[std::string(UNTANGLE_SOUNDS[i])] = {Tone{.hz = NOTES[i][0], .seconds = 0.5, .volume = 0.035},
                                             Tone{.hz = NOTES[i][1], .seconds = 0.25, .wave = Wave::triangle, .volume = 0.007}};
    return table;
}
static const SoundTable SOUNDS = sounds();

class YarnGame final : public GameOf<YarnRun> {
public:
    explicit YarnGame(const GameOptions& options) : GameOf(options) {
        // where each knot lies when all is free, in stage units
        operations.add("solution", [this] {
            Json places = Json::array();
            for (const Vec2 at : run.puzzle.solution) places.push_back(json_pair(share_to_stage(run.knot_area(), at)));
            return places;
        });
        operations.add("hint_button", [this] { return view_point(run.hint_button()); });
        // puts a knot somewhere, as shares of the area for knots; answers how many tangles there are then
        operations.add("dbg_place", [this](const Arguments& a) {
            const int knot = a.integer(0);
            return knot >= 0 && knot < int(run.knots.size()) ? Json(run.place_knot(knot, {a.number(1), a.number(2)})) : Json();
        });
        // a player that goes by this number: 2026 is a playful one; and one decision of it
        operations.add("bot_params", [](const Arguments& a) { return record_json(BotHabits{.seed = std::max(0, a.integer(0, 11))}); });
        operations.add("bot_tick", [this](const Arguments& a) { return *operations.call("bot", Json::array({YarnRun::BOT_INTERVAL, a[0]})); });
    }

private:
    void draw(Ctx& c) override {
        draw_cached_layer(c, 0, [&](Ctx& c) { paint_room(c, run); });
        paint_board(c, run);
        paint_corner(c, run);
        draw_effects(c, run.effects);
        paint_guide(c, run);
        paint_display(c, run);
        paint_cards(c, run);
    }

    Json set_bot_habits(const Json& wanted) override {
        read_record(run.bot_habits, wanted);
        return record_json(run.bot_habits);
    }

    void add_state(Json& state) const override {
        static constexpr const char* STATES[] = {"sit", "bat", "hint", "turned", "crouch", "air", "hug"};
        Json knots = Json::array(), shares = Json::array(), strands = Json::array();
        for (size_t i = 0; i < run.knots.size(); i++) {
            knots.push_back(json_pair(run.knot_positions[i]));
            shares.push_back(json_pair(run.knots[i].share));
        }
        for (const Strand& strand : run.puzzle.strands) strands.push_back(Json::array({strand.a, strand.b}));
        const Rect& b = run.board;
        state.update({{"knots", knots}, {"uv", shares}, {"edges", strands}, {"crossings", run.tangles.crossings.size()}, {"snags", run.tangles.snags.size()},
                      {"tangles", run.tangles.total()}, {"startCross", run.puzzle.start_crossings}, {"moves", run.moves}, {"hints", run.hints_used},
                      {"best", run.fewest_tangles}, {"par", run.level.par_moves},
                      {"board", {{"x0", b.x}, {"y0", b.y}, {"x1", b.right()}, {"y1", b.bottom()}}}, {"dragging", run.held_knot() < 0 ? Json() : Json(run.held_knot())},
                      {"hinting", run.hint.has_value()},
                      {"fip", {{"x", run.fip.x}, {"y", run.ground_y()}, {"state", STATES[run.fip.state]}, {"dir", run.fip.turn.dir}}}});
        if (run.won()) state["end"]["tidy"] = run.is_tidy();
    }
};

}  // namespace yarn_tangle

extern const GameEntry GAME_yarn_tangle;
const GameEntry GAME_yarn_tangle = game_entry<yarn_tangle::YarnGame, yarn_tangle::LEVELS>("yarn_tangle", yarn_tangle::SOUNDS);

}  // namespace tuft
