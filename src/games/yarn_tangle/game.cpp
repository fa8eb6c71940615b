// Shows the mini-game "yarn_tangle": plays its sounds, draws its parts in the right order, and offers operations to
// programs that drive the game.
#include "base/record_json.h"
#include "games/common/game.h"
#include "games/yarn_tangle/picture.h"

namespace tuft {
namespace yarn_tangle {

// All sounds are soft, because a single drag can play a dozen of them.
static SoundTable make_sounds() {
    SoundTable table = {
        {"drop", {Sfx{.tag = "thump", .volume = 0.5}, Sfx{.tag = "rustle", .volume = 0.4}}},
        {"fluff", {Sfx{.tag = "rustle", .volume = 0.35}}},
        {"snag", {Tone{.hz = 330, .seconds = 0.12, .volume = 0.03, .end_hz = 300}}},
        {"hint", {Sfx{.tag = "star"}, Sfx{.delay_ms = 180, .tag = "chirp"}}},
        {"tick", {Tone{.hz = 1320, .seconds = 0.035, .volume = 0.035}}},
        {"brrrt_late", {Sfx{.delay_ms = 200, .tag = "brrrt"}}},
    };
    // The notes for undone tangles. Each sounds together with its octave.
    struct Note {
        double hz, octave_hz;
    };
    static constexpr Note NOTES[] = {{523, 1046}, {587, 1174},  {659, 1318},  {784, 1568},
                                     {880, 1760}, {1047, 2094}, {1175, 2350}, {1319, 2638}};
    for (size_t i = 0; i < std::size(NOTES); i++) {
        table[std::string(UNTANGLE_SOUNDS[i])] = {
            Tone{.hz = NOTES[i].hz, .seconds = 0.5, .volume = 0.035},
            Tone{.hz = NOTES[i].octave_hz, .seconds = 0.25, .wave = Wave::triangle, .volume = 0.007}};
    }
    return table;
}
static const SoundTable SOUNDS = make_sounds();

class YarnGame final : public GameOf<YarnRun> {
public:
    explicit YarnGame(const GameOptions& options) : GameOf(options) { add_operations(); }

private:
    void draw(Ctx& c) override {
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_room(c, run); });
        draw_board(c, run);
        draw_corner(c, run);
        draw_effects(c, run.effects);
        draw_guide(c, run);
        draw_display(c, run);
        draw_cards(c, run);
    }

    // ---- for a program that drives the game

    void add_operations() {
        // Returns the place of each knot in the solution, in stage units.
        operations.add("solution", [this] {
            Json places = Json::array();
            for (const Vec2 share : run.puzzle.solution) {
                places.push_back(json_pair(share_to_stage(run.knot_area(), share)));
            }
            return places;
        });
        operations.add("hint_button", [this] { return view_point(run.hint_button()); });
        // Puts a knot somewhere. The arguments are its index, and its new position as a share of the knot area. Returns
        // the number of tangles after that, or null if there is no such knot.
        operations.add("dbg_place", [this](const Arguments& a) {
            const int knot = a.integer(0);
            if (knot < 0 || knot >= int(run.knots.size())) return Json();
            return Json(run.place_knot(knot, {a.number(1), a.number(2)}));
        });
        // Returns the habits of the built-in player for a seed: see BotHabits.
        operations.add("bot_params", [](const Arguments& a) {
            return record_json(BotHabits{.seed = std::max(0, a.integer(0, 11))});
        });
        // Makes the built-in player act once, with the given habits.
        operations.add("bot_tick", [this](const Arguments& a) {
            return *operations.call("bot", Json::array({YarnRun::BOT_INTERVAL, a[0]}));
        });
    }

    Json set_bot_habits(const Json& wanted) override {
        read_record(run.bot_habits, wanted);
        return record_json(run.bot_habits);
    }

    Json fip_json() const {
        static constexpr const char* STATES[] = {"sit", "bat", "hint", "turned", "crouch", "air", "hug"};
        return {
            {"x", run.fip.x},
            {"y", run.ground_y()},
            {"state", STATES[run.fip.state]},
            {"dir", run.fip.turn.dir},
        };
    }

    void add_state(Json& state) const override {
        Json positions = Json::array(), shares = Json::array(), strands = Json::array();
        for (size_t i = 0; i < run.knots.size(); i++) {
            positions.push_back(json_pair(run.knot_positions[i]));
            shares.push_back(json_pair(run.knots[i].share));
        }
        for (const Strand& strand : run.puzzle.strands) strands.push_back(Json::array({strand.a, strand.b}));
        const Rect& board = run.board;
        const int held_knot = run.held_knot();
        state.update({
            {"knots", positions},
            {"uv", shares},
            {"edges", strands},
            {"crossings", run.tangles.crossings.size()},
            {"snags", run.tangles.snags.size()},
            {"tangles", run.tangles.total()},
            {"startCross", run.puzzle.start_crossings},
            {"moves", run.moves},
            {"hints", run.hints_used},
            {"best", run.fewest_tangles},
            {"par", run.level.par_moves},
            {"board", {{"x0", board.x}, {"y0", board.y}, {"x1", board.right()}, {"y1", board.bottom()}}},
            {"dragging", held_knot == NO_KNOT ? Json() : Json(held_knot)},
            {"hinting", run.hint.has_value()},
            {"fip", fip_json()},
        });
        if (run.won()) state["end"]["tidy"] = run.is_tidy();
    }
};

}  // namespace yarn_tangle

extern const GameEntry GAME_yarn_tangle;
const GameEntry GAME_yarn_tangle = game_entry<yarn_tangle::YarnGame, yarn_tangle::LEVELS>("yarn_tangle",
                                                                                          yarn_tangle::SOUNDS);

}  // namespace tuft
