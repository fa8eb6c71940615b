#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/common/game.h"
#include "games/common/puzzle.h"
#include "games/sunbeam/picture.h"

namespace tuft {
namespace sunbeam {

static const SoundTable SOUNDS = {
    {"turn",  {Sfx{.tag = "tap"}, Tone{.hz = 1860, .seconds = 0.12, .volume = 0.025}}},
    {"push",  {Sfx{.tag = "drop"}}},
    {"bump",  {Sfx{.tag = "thump"}}},
    {"pick",  {Sfx{.tag = "pick"}}},
    {"chime", solved_chime({.note_spacing_ms = 110, .seconds = 1.4, .volume = 0.05, .octave_seconds = 0.6, .octave_volume = 0.012})},
    {"bloom", {Tone{.hz = 784, .seconds = 0.5, .volume = 0.035}, Tone{.delay_ms = 80, .hz = 988, .seconds = 0.5, .volume = 0.035},
               Tone{.delay_ms = 160, .hz = 1175, .seconds = 0.5, .volume = 0.035}}},
};

class SunbeamGame final : public GameOf<SunbeamRun> {
public:
    explicit SunbeamGame(const GameOptions& options) : GameOf(options) { add_operations(); }

private:
    void draw(Ctx& c) override {
        draw_cached_layer(c, 0, [&](Ctx& c) { paint_room(c, run); });
        paint_shafts(c, run);
        paint_beam(c, run.light.segs, {.prog = run.prog, .t = run.t, .cushion = run.nap_px()});
        paint_targets(c);
        paint_things(c);
        paint_signs(c, run);
        draw_puzzle_display(c, run, {.draw_mark = sun_icon, .mark_radius = 9});
        draw_undo_buttons(c, run, !run.is_decided() && run.move_count() > 0);
        paint_end(c, run);
        paint_lessons(c, run);
    }

    void paint_targets(Ctx& c) {
        for (size_t i = 0; i < run.board.targets.size(); i++) {
            const BeamTarget& target = run.board.targets[i];
            const auto kept = c.scoped_save();
            const Vec2 at = cell_px(target.at);
            c.translate(at.x, at.y + 8);
            if (target.seed) {
                paint_seedling(c, run.grown[i], run.t);
                continue;
            }
            const bool warm = run.light.is_lit(i) && run.fully_grown();
            paint_cushion(c, warm);
            if (warm) additive_glow(c, {0, -6}, 46, 26, "#FFD678", 0.4);
        }
    }

    // What stands farther down covers what stands behind it; the Fip covers things of its own row.
    void paint_things(Ctx& c) {
        constexpr size_t FIP = MAX_THINGS;
        std::vector<std::pair<double, size_t>> order = {{run.board.targets[run.nap].at.y + 0.01, FIP}};
        for (size_t id = 0; id < run.moving.size(); id++) order.emplace_back(run.moving[id].at.y, id);
        std::sort(order.begin(), order.end());
        for (const auto& [row, id] : order) id == FIP ? paint_fip(c, run) : paint_one(c, id);
    }

    void paint_one(Ctx& c, size_t id) {
        const BeamObject& thing = run.board.objs[id];
        const Moving& m = run.moving[id];
        const auto kept = c.scoped_save();
        const Vec2 foot = {0, run.held(int(id)) ? 5.0 : 8.0};
        const Vec2 at = BOARD_LAYOUT.to_stage(m.at + Vec2{0.5, 0.5}) + foot + m.blocked_move.offset();
        c.translate(at.x, at.y);
        c.rotate(0.12 * m.blocked_move.shake_swing());
        const bool touched = run.light.touches(int(id));
        paint_thing(c, thing, {.angle = m.va, .turning = std::abs(m.ang - m.va) > 0.01, .sway = m.sway, .t = run.t + double(id),
                               .touched = touched, .hint = thing.rot && !touched});
        if (run.prog < run.light.length() - 0.01) return;
        for (const BeamHit& hit : run.light.hits) {
            if (hit.id != int(id) || !hit.stopped) continue;
            const Cell way = cell_step(*hit.stopped);
            const Vec2 lit_face = {-20.0 * way.x, -14 - 8.0 * way.y};
            additive_glow(c, lit_face, 26, 22, "#FFE296", 0.45);
        }
    }

    // ---- for an outside driver

    static Json trace_json(const BeamTrace& light, const BeamBoard& board) {
        static constexpr std::string_view ENDS[] = {"exit", "loop", "block", "turn", "split", "shade"};
        Json segs = Json::array(), lit = Json::array(), dim = Json::array();
        for (const BeamSegment& seg : light.segs)
            segs.push_back({{"x0", seg.from.x}, {"y0", seg.from.y}, {"x1", seg.to.x}, {"y1", seg.to.y}, {"s", seg.s}, {"end", ENDS[seg.end]},
                            {"id", seg.id < 0 ? Json() : Json(seg.id)}});
        for (size_t i = 0; i < board.targets.size(); i++) {
            const std::string cell = std::to_string(board.targets[i].at.x) + "," + std::to_string(board.targets[i].at.y);
            if (light.is_lit(i)) lit.push_back(cell);
            if (light.is_dim(i)) dim.push_back(cell);
        }
        return {{"segs", segs}, {"lit", lit}, {"dim", dim}, {"done", light.done}};
    }

    void add_state(Json& state) const override {
        static constexpr std::string_view KINDS[] = {"mirror", "prism", "chair", "pouffe", "books", "plant", "sideboard", "fern"};
        Json objs = Json::array();
        for (size_t id = 0; id < run.board.objs.size(); id++) {
            const BeamObject& thing = run.board.objs[id];
            objs.push_back({{"id", id}, {"k", KINDS[int(thing.kind)]}, {"x", thing.at.x}, {"y", thing.at.y}, {"o", int(thing.o)}});
        }
        const Json light = trace_json(run.light, run.board);
        state.update({{"moves", run.move_count()}, {"par", run.level.par_moves()}, {"win", run.solved_at.has_value()},
                      {"done", run.light.done}, {"lit", light["lit"]}, {"dim", light["dim"]},
                      {"segs", run.light.segs.size()}, {"objs", objs}, {"stars", run.ending ? run.ending->stars : 0},
                      {"winT", run.end_t}, {"fipDir", run.fip.turn.dir}, {"hist", run.move_count()}});
    }

    // The ages of the sleeper's marks.
    Json sleep_marks() const {
        Json ages = Json::array();
        for (const Particle& p : run.effects.particles)
            if (p.kind == ParticleKind::text) ages.push_back(p.full_life - p.life);
        return ages;
    }

    void add_full_state(Json& all) const override {
        Json& objs = all["objs"];
        for (size_t id = 0; id < run.moving.size(); id++) {
            const Moving& m = run.moving[id];
            objs[id].update({{"vx", m.at.x}, {"vy", m.at.y}, {"ang", m.ang}, {"va", m.va}, {"wig", m.blocked_move.shake_left}, {"sway", m.sway},
                             {"bump", m.blocked_move.direction.has_value()}, {"lift", run.held(int(id))}, {"lit", run.light.touches(int(id))}});
        }
        all["lay"]["BY"] = run.room_below_stage();
        all.update({{"tr", trace_json(run.light, run.board)}, {"prog", run.prog}, {"hint", run.tutorial},
                    {"seedGrow", run.grown}, {"zzz", sleep_marks()}});
    }

    void add_operations() {
        add_puzzle_operations(*this, run, "r");
        operations.add("dbg_trace", [this] { return trace_json(trace(run.board), run.board); });
    }
};

}  // namespace sunbeam

extern const GameEntry GAME_sunbeam;
const GameEntry GAME_sunbeam = game_entry<sunbeam::SunbeamGame, sunbeam::LEVELS>("sunbeam", sunbeam::SOUNDS);

}  // namespace tuft
