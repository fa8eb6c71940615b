#include "base/numbers.h"
#include "games/common/cards.h"
#include "games/common/game.h"
#include "games/common/hud_parts.h"
#include "games/common/puzzle.h"
#include "games/du_r_uruz/picture.h"

namespace tuft {
namespace du_r_uruz {

static const SoundTable SOUNDS = {
    {"pick",       {Sfx{.tag = "pick", .volume = 0.45}}},
    {"push",       {Sfx{.tag = "drop", .volume = 0.5}, Sfx{.tag = "rustle", .volume = 0.18}}},
    {"bump",       {Sfx{.tag = "thump", .volume = 0.3}}},
    {"flaps",      {Sfx{.tag = "rustle", .volume = 0.55}, Sfx{.delay_ms = 120, .tag = "thump", .volume = 0.22}}},
    {"turn",       {Sfx{.tag = "tap", .volume = 0.5}, Tone{.hz = 1400, .seconds = 0.1, .volume = 0.022}}},
    {"turn_chirp", {Sfx{.delay_ms = 120, .tag = "chirp", .volume = 0.55}}},
    {"pose",       {Sfx{.tag = "pick", .volume = 0.5}}},
    {"hop",        {Sfx{.tag = "hop", .volume = 0.6}}},
    {"land",       {Sfx{.tag = "thump", .volume = 0.75}, Sfx{.tag = "rustle", .volume = 0.4}}},
    {"squish",     {Tone{.hz = 330, .seconds = 0.32, .volume = 0.05, .end_hz = 170},
                    Tone{.delay_ms = 140, .hz = 260, .seconds = 0.22, .wave = Wave::triangle, .volume = 0.025, .end_hz = 200},
                    Sfx{.tag = "land", .volume = 0.35}}},
    {"hmm",        {Sfx{.tag = "hmm", .volume = 0.5}}},
    {"chime",      solved_chime({.note_spacing_ms = 100, .seconds = 1.1, .volume = 0.045, .octave_seconds = 0.5, .octave_volume = 0.01})},
};

class PourGame final : public GameOf<PourRun> {
public:
    explicit PourGame(const GameOptions& options) : GameOf(options) { add_operations(); }

private:
    void draw(Ctx& c) override {
        draw_cached_layer(c, 0, [&](Ctx& c) { paint_hall(c, view()); });
        BoardLook look = {.t = run.t, .moving = run.moving, .held = run.held_thing()};
        const bool hops = run.sitting && run.sitting->t < Sitting::HOP;  // over all that lies there
        if (run.sitting && !hops) {
            look.seat = run.sitting->seat.in;
            look.sitter = [&](Ctx& c) { paint_sitting(c, run); };
        }
        paint_board(c, run.board, look);
        if (hops) paint_sitting(c, run);
        c.draw_group(run.sitting ? std::max(0.0, 1 - run.sitting->t / 0.25) : 1, [&] {
            paint_controls(c, run);
            draw_undo_buttons(c, run, run.move_count() > 0);
        });
        paint_carried(c, run);
        draw_effects(c, run.effects);
        paint_hints(c, run);
        draw_puzzle_display(c, run);
        paint_end(c, run);
        paint_lessons(c, run);
    }

    // ---- for an outside driver

    static constexpr std::string_view KINDS[] = {"box",    "basket", "tray",  "shoe", "hat", "bag",    "paper",
                                                 "parcel", "yarn",   "mouse", "rack", "umb", "stairs", "table"};
    static constexpr std::string_view POSE_NAMES[] = {"loaf", "curl", "stretch", "sploot"};

    static Json told(const std::optional<Seat>& seat) {
        if (!seat) return {{"ok", false}};
        return {{"ok", true}, {"over", seat->over}, {"h", seat->in}};
    }

    void add_state(Json& state) const override {
        Json objs = Json::array();
        for (size_t id = 0; id < run.board.things.size(); id++) {
            const Thing& thing = run.board.things[id];
            const Cell at = first(thing.cells);
            objs.push_back({{"id", id}, {"k", KINDS[int(thing.kind)]}, {"x", at.x}, {"y", at.y}, {"closed", int(thing.closed)}});
        }
        Json ghost;
        if (run.carried) {
            ghost = told(run.carried->seat);
            ghost["x"] = run.carried->at.x;
            ghost["y"] = run.carried->at.y;
        }
        const auto& sitting = run.sitting;
        state.update({{"moves", run.move_count()},
                      {"par", run.level.par_moves()},
                      {"best", run.level.max_over},
                      {"win", sitting.has_value()},
                      {"over", sitting ? Json(sitting->seat.over) : Json()},
                      {"seatIn", sitting ? Json(KINDS[int(run.board.things[size_t(sitting->seat.in)].kind)]) : Json()},
                      {"pose", POSE_NAMES[int(run.pose)]},
                      {"rot", run.turns},
                      {"ghost", ghost},
                      {"objs", objs},
                      {"stars", run.ending ? run.ending->stars : 0},
                      {"sitT", sitting ? sitting->t : 0},
                      {"hist", run.move_count()}});
    }

    void add_full_state(Json& all) const override {
        Json& objs = all["objs"];
        for (size_t id = 0; id < run.moving.size(); id++) {
            const Moving& m = run.moving[id];
            objs[id].update({{"dx", m.off.x},
                             {"dy", m.off.y},
                             {"wig", m.blocked_move.shake_left},
                             {"lift", run.held_thing() == int(id)},
                             {"bump", m.blocked_move.direction.has_value()},
                             {"flap", m.flap},
                             {"bounce", m.bounce}});
        }
        all["lay"]["BY"] = run.room_below_stage();
        all.update({{"hint", run.tutorial}, {"turnT", run.turned}, {"back", run.back.has_value()}});
    }

    static std::optional<Pose> read_pose(const Json& name) {
        for (const Pose pose : POSES)
            if (name == POSE_NAMES[int(pose)]) return pose;
        return {};
    }

    void add_operations() {
        add_puzzle_operations(*this, run, "f");
        operations.add("dock", [this] { return view_point(run.dock()); });
        operations.add("pose_button", [this](const Arguments& a) {
            const auto& poses = run.level.poses;
            const auto found = std::find(poses.begin(), poses.end(), read_pose(a[0]));
            return found == poses.end() ? Json() : view_point(run.pose_button(size_t(found - poses.begin())));
        });
        operations.add("drop_point", [this](const Arguments& a) {
            const auto pose = read_pose(a[0]);
            return pose ? view_point(PourRun::drop_point(form_of(*pose, a.integer(1)), {a.integer(2), a.integer(3)}))
                        : Json();
        });
        operations.add("dbg_fit", [this](const Arguments& a) {
            const auto pose = read_pose(a[0]);
            return told(pose ? fit_at(run.board, *pose, a.integer(1), {a.integer(2), a.integer(3)}) : std::nullopt);
        });
        operations.add("dbg_sit", [this](const Arguments& a) {
            const auto pose = read_pose(a[0]);
            return pose && run.sit(*pose, a.integer(1), {a.integer(2), a.integer(3)});
        });
    }
};

}  // namespace du_r_uruz

extern const GameEntry GAME_du_r_uruz;
const GameEntry GAME_du_r_uruz = game_entry<du_r_uruz::PourGame, du_r_uruz::LEVELS>("du_r_uruz", du_r_uruz::SOUNDS);

}  // namespace tuft
