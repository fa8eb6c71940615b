// Shows the mini-game "sunbeam": plays its sounds, draws its parts in the right order, and offers operations to
// programs that drive the game.
#include <algorithm>

#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/common/game.h"
#include "games/common/puzzle.h"
#include "games/sunbeam/picture.h"

namespace tuft {
namespace sunbeam {

// Connects the state of a running puzzle, `run`, to the screen, to the sound table and to JSON for
// driving programs. For each frame draw() paints layers from back to front, and things and the Fip
// are sorted by row among themselves. The rules' state in `run.board` and `run.light` decides what
// is shown, while `run.motions` and `run.light_reach` say how far the picture has caught up with
// it. The JSON methods report both: add_state() writes the rules' state, and add_full_state() then
// adds the animation values to the same entries.
static const SoundTable SOUNDS = {
    {"turn",  {Sfx{.tag = "tap"}, Tone{.hz = 1860, .seconds = 0.12, .volume = 0.025}}},
    {"push",  {Sfx{.tag = "drop"}}},
    {"bump",  {Sfx{.tag = "thump"}}},
    {"pick",  {Sfx{.tag = "pick"}}},
    {"chime", solved_chime({.note_spacing_ms = 110, .seconds = 1.4, .volume = 0.05,
                            .octave_seconds = 0.6, .octave_volume = 0.012})},
    {"bloom", {Tone{.hz = 784, .seconds = 0.5, .volume = 0.035},
               Tone{.delay_ms = 80, .hz = 988, .seconds = 0.5, .volume = 0.035},
               Tone{.delay_ms = 160, .hz = 1175, .seconds = 0.5, .volume = 0.035}}},
};

// `run` comes from the base class, and all methods here share it. A thing's id is its index in
// both `run.board.things` and `run.motions`, so the two lists must keep the same order and length.
class SunbeamGame final : public GameOf<SunbeamRun> {
public:
    // The base class is complete by the time the body runs, which add_operations() needs because
    // it uses the inherited `run` and `operations`.
    explicit SunbeamGame(const GameOptions& options) : GameOf(options) { add_operations(); }

private:
    // Later calls paint over earlier ones. The beams come before targets and things so that these
    // stand in front of the light, and the lessons come last so that their page covers the game.
    void draw(Ctx& c) override {
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_room(c, run); });
        draw_light_shafts(c, run);
        draw_light(c, run.light.segments, {.reach = run.light_reach, .t = run.t, .cushion = run.fip_cushion()});
        draw_targets(c);
        draw_things_and_fip(c);
        draw_signs(c, run);
        draw_puzzle_display(c, run, {.draw_mark = draw_sun_mark, .mark_radius = 9});
        draw_undo_buttons(c, run, !run.is_decided() && run.move_count() > 0);
        draw_ending(c, run);
        draw_lessons(c, run);
    }

    void draw_targets(Ctx& c) {
        for (size_t i = 0; i < run.board.targets.size(); i++) {
            const Target& target = run.board.targets[i];
            // Restores the origin at the end of each pass, also after `continue`. Without it, the
            // translations of successive targets would add up.
            const auto kept = c.scoped_save();
            const Vec2 at = centre_on_stage(target.at);
            c.translate(at.x, at.y + 8);
            if (target.is_seedling) {
                // Growth is looked up by the target's index, not by a count of seedlings, so
                // cushions take up index numbers too.
                draw_seedling(c, run.seedling_growth[i], run.t);
                continue;
            }
            // The trace knows at once which targets are lit, but the drawn beam takes time to get
            // there. The second condition keeps the cushion from glowing too early.
            const bool is_warm = run.light.is_lit(i) && run.has_light_spread();
            draw_cushion(c, is_warm);
            if (is_warm) additive_glow(c, {0, -6}, 46, 26, "#FFD678", 0.4);
        }
    }

    // Draws the things and the Fip row by row, from back to front.
    void draw_things_and_fip(Ctx& c) {
        // Ids must stay below this value, or a thing would be taken for the Fip.
        constexpr size_t FIP = MAX_THINGS;  // takes the place of a thing's id
        std::vector<std::pair<double, size_t>> ids_by_row;
        // Uses the animated position, so a thing that slides between rows changes its place in the
        // order on the way. Things in the same row are sorted by id, which keeps their order
        // steady from frame to frame.
        for (size_t id = 0; id < run.motions.size(); id++) ids_by_row.emplace_back(run.motions[id].at.y, id);
        // The Fip covers things in its own row.
        const double fip_row = run.board.targets[run.fip_target].at.y + 0.01;
        // In "First Light", for example, the mirror has row 5, the Fip 5.01 and the pouffe 6: the
        // Fip covers the mirror, and the pouffe is drawn after both.
        ids_by_row.emplace_back(fip_row, FIP);
        std::ranges::sort(ids_by_row);
        for (const auto& [row, id] : ids_by_row) {
            if (id == FIP) draw_fip_on_cushion(c, run);
            else draw_board_thing(c, id);
        }
    }

    // The kind and abilities come from the board, but position and angle come from the motion, so
    // a thing glides to the cell where the rules have already put it.
    void draw_board_thing(Ctx& c, size_t id) {
        const Thing& thing = run.board.things[id];
        const ThingMotion& motion = run.motions[id];
        const bool is_lit = run.light.hits_thing(int(id));

        const auto kept = c.scoped_save();
        const Vec2 centre = BOARD_LAYOUT.to_stage(motion.at + Vec2{0.5, 0.5});
        const Vec2 foot = {0, run.is_held(int(id)) ? 5.0 : 8.0};  // a thing that is held is lifted a little
        const Vec2 at = centre + foot + motion.blocked_move.offset();
        c.translate(at.x, at.y);
        c.rotate(0.12 * motion.blocked_move.shake_swing());
        // A thing counts as turning until its angle is within 0.01 of the target. The arrow marks
        // things that can turn and that the light doesn't reach yet.
        draw_thing(c, thing, {
            .angle = motion.angle,
            .is_turning = std::abs(motion.target_angle - motion.angle) > 0.01,
            .sway = motion.sway,
            .t = run.t + double(id),  // so that plants don't sway in step
            .is_lit = is_lit,
            .shows_arrow = thing.can_turn && !is_lit,
        });
        // length() is the longest path of all beams, so the glows wait until even the farthest
        // light has arrived, and then appear together.
        if (run.light_reach >= run.light.length() - 0.01) draw_light_on_thing(c, int(id));
    }

    // Draws a glow on each side of a thing where it stops light.
    void draw_light_on_thing(Ctx& c, int id) {
        for (const LightHit& hit : run.light.hits) {
            // Things that let light go on, such as mirrors, get no glow. A thing that stops
            // several beams gets one for each.
            if (hit.thing != id || !hit.stopped_in) continue;
            const Cell direction = cell_step(*hit.stopped_in);
            // The glow lies on the side that the light comes from, against its direction. Light
            // going right gives (-20, -14), left of the thing; light going down gives (0, -22),
            // above the middle height of -14.
            const Vec2 lit_side = {-20.0 * direction.x, -14 - 8.0 * direction.y};
            additive_glow(c, lit_side, 26, 22, "#FFE296", 0.45);
        }
    }

    // ---- for a program that drives the game

    static Json segment_json(const LightSegment& segment) {
        // Indexed by LightSegment::End, so the names must stay in the order of that enum.
        static constexpr std::string_view ENDS[] = {"exit", "loop", "block", "turn", "split", "shade"};
        return {
            {"x0", segment.from.x},
            {"y0", segment.from.y},
            {"x1", segment.to.x},
            {"y1", segment.to.y},
            {"s", segment.strength},
            {"end", ENDS[segment.end]},
            {"id", segment.thing == NO_THING ? Json() : Json(segment.thing)},
        };
    }

    // `light` must come from a trace of this same board, because its bits refer to targets by
    // index. A target at column 4, row 5 is reported as "4,5", and one without any light is in
    // neither list.
    static Json light_json(const Light& light, const Board& board) {
        Json segments = Json::array(), lit = Json::array(), dim = Json::array();
        for (const LightSegment& segment : light.segments) segments.push_back(segment_json(segment));
        for (size_t i = 0; i < board.targets.size(); i++) {
            const Cell at = board.targets[i].at;
            const std::string cell = std::to_string(at.x) + "," + std::to_string(at.y);
            if (light.is_lit(i)) lit.push_back(cell);
            if (light.is_dim(i)) dim.push_back(cell);
        }
        return {{"segs", segments}, {"lit", lit}, {"dim", dim}, {"done", light.all_lit}};
    }

    static Json thing_json(const Thing& thing, size_t id) {
        // Indexed by ThingKind, so a new kind needs a name at the same position.
        static constexpr std::string_view KINDS[] = {
            "mirror", "prism", "chair", "pouffe", "books", "plant", "sideboard", "fern"};
        return {
            {"id", id},
            {"k", KINDS[int(thing.kind)]},
            {"x", thing.at.x},
            {"y", thing.at.y},
            {"o", int(thing.is_backslash)},
        };
    }

    void add_state(Json& state) const override {
        Json things = Json::array();
        for (size_t id = 0; id < run.board.things.size(); id++) things.push_back(thing_json(run.board.things[id], id));
        const Json light = light_json(run.light, run.board);
        // "done" tells whether the current light reaches all targets, while "win" tells whether
        // the run has recorded a solution time. "stars" is 0 until there is an ending.
        state.update({
            {"moves", run.move_count()},
            {"par", run.level.par_moves()},
            {"win", run.solved_at.has_value()},
            {"done", run.light.all_lit},
            {"lit", light["lit"]},
            {"dim", light["dim"]},
            {"segs", run.light.segments.size()},
            {"objs", things},
            {"stars", run.ending ? run.ending->stars : 0},
            {"winT", run.since_end},
            {"fipDir", run.fip.turn.dir},
            {"hist", run.move_count()},
        });
    }

    // Returns the age of each "z" above the sleeping Fip, in seconds.
    Json snore_ages() const {
        Json ages = Json::array();
        // `life` is the time a particle has left: with a fade of 2 seconds and 1.5 left, its age
        // is 0.5.
        for (const Particle& particle : run.effects.particles)
            if (particle.kind == ParticleKind::text) ages.push_back(particle.fade_seconds - particle.life);
        return ages;
    }

    // Needs the "objs" list from add_state() in `all`, with things in order of id, because it
    // extends those entries in place. There "x" and "y" are the cell by the rules, and "vx" and
    // "vy" the position on screen.
    void add_full_state(Json& all) const override {
        Json& things = all["objs"];
        for (size_t id = 0; id < run.motions.size(); id++) {
            const ThingMotion& motion = run.motions[id];
            things[id].update({
                {"vx", motion.at.x},
                {"vy", motion.at.y},
                {"ang", motion.target_angle},
                {"va", motion.angle},
                {"wig", motion.blocked_move.shake_seconds_left},
                {"sway", motion.sway},
                {"bump", motion.blocked_move.direction.has_value()},
                {"lift", run.is_held(int(id))},
                {"lit", run.light.hits_thing(int(id))},
            });
        }
        all["lay"]["BY"] = run.room_below_stage();
        all.update({
            {"tr", light_json(run.light, run.board)},
            {"prog", run.light_reach},
            {"hint", run.shows_tap_hint},
            {"seedGrow", run.seedling_growth},
            {"zzz", snore_ages()},
        });
    }

    // Adds the operations of all puzzles, and `dbg_trace`, which traces the light again and returns the result.
    void add_operations() {
        add_puzzle_operations(*this, run, "r");
        // Traces into a new object and leaves `run.light` alone, so a driving program can compare
        // the result with "tr" from the full state.
        operations.add("dbg_trace", [this] { return light_json(trace_light(run.board), run.board); });
    }
};

}  // namespace sunbeam

// A const at namespace level is visible only in its own file by default. This declaration gives
// the entry external linkage, so that other files can refer to it.
extern const GameEntry GAME_sunbeam;
const GameEntry GAME_sunbeam = game_entry<sunbeam::SunbeamGame, sunbeam::LEVELS>("sunbeam", sunbeam::SOUNDS);

}  // namespace tuft
