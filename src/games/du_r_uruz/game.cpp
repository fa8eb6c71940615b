// Shows the mini-game "du_r_uruz": plays its sounds, draws its parts in the right order, and offers operations to
// programs that drive the game.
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
                    Tone{.delay_ms = 140, .hz = 260, .seconds = 0.22, .wave = Wave::triangle, .volume = 0.025,
                         .end_hz = 200},
                    Sfx{.tag = "land", .volume = 0.35}}},
    {"hmm",        {Sfx{.tag = "hmm", .volume = 0.5}}},
    {"chime",      solved_chime({.note_spacing_ms = 100, .seconds = 1.1, .volume = 0.045,
                                 .octave_seconds = 0.5, .octave_volume = 0.01})},
};

class PourGame final : public GameOf<PourRun> {
public:
    explicit PourGame(const GameOptions& options) : GameOf(options) { add_operations(); }

private:
    void draw(Ctx& c) override {
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_hall(c, view()); });
        draw_board_and_seated_fip(c);
        // The controls fade out once the Fip has found its seat.
        const double controls_opacity = run.sitting ? std::max(0.0, 1 - run.sitting->t / 0.25) : 1;
        c.draw_group(controls_opacity, [&] {
            draw_controls(c, run);
            draw_undo_buttons(c, run, run.move_count() > 0);
        });
        draw_carried_fip(c, run);
        draw_effects(c, run.effects);
        draw_hints(c, run);
        draw_puzzle_display(c, run);
        draw_ending(c, run);
        draw_lessons(c, run);
    }

    // Draws the board and the Fip in its seat. While the Fip hops there, it is drawn above all things. After that, the
    // Fip sits in a holder, and other things can cover it.
    void draw_board_and_seated_fip(Ctx& c) {
        BoardLook look = {.t = run.t, .motions = run.motions, .held_thing = run.held_thing()};
        const bool is_hopping = run.sitting && run.sitting->t < Sitting::HOP_SECONDS;
        if (run.sitting && !is_hopping) {
            look.seat_holder = run.sitting->seat.holder;
            look.draw_fip = [&](Ctx& c) { draw_sitting_fip(c, run); };
        }
        draw_board(c, run.board, look);
        if (is_hopping) draw_sitting_fip(c, run);
    }

    // ---- for a program that drives the game

    static constexpr std::string_view KINDS[] = {"box",    "basket", "tray",  "shoe", "hat", "bag",    "paper",
                                                 "parcel", "yarn",   "mouse", "rack", "umb", "stairs", "table"};
    static constexpr std::string_view POSE_NAMES[] = {"loaf", "curl", "stretch", "sploot"};

    static Json seat_json(const std::optional<Seat>& seat) {
        if (!seat) return {{"ok", false}};
        return {{"ok", true}, {"over", seat->overhang}, {"h", seat->holder}};
    }

    static Json thing_json(const Thing& thing, size_t id) {
        const Cell at = first_cell(thing.cells);
        return {
            {"id", id},
            {"k", KINDS[int(thing.kind)]},
            {"x", at.x},
            {"y", at.y},
            {"closed", int(thing.is_closed)},
        };
    }

    // Returns where the carried Fip would sit if the finger lifted now, or null if no finger carries it.
    Json carried_json() const {
        if (!run.carried) return {};
        Json json = seat_json(run.carried->seat);
        json["x"] = run.carried->at.x;
        json["y"] = run.carried->at.y;
        return json;
    }

    Json holder_kind_json() const {
        if (!run.sitting) return {};
        const Thing& holder = run.board.things[size_t(run.sitting->seat.holder)];
        return KINDS[int(holder.kind)];
    }

    void add_state(Json& state) const override {
        Json things = Json::array();
        for (size_t id = 0; id < run.board.things.size(); id++) things.push_back(thing_json(run.board.things[id], id));
        const auto& sitting = run.sitting;
        state.update({
            {"moves", run.move_count()},
            {"par", run.level.par_moves()},
            {"best", run.level.max_overhang},
            {"win", sitting.has_value()},
            {"over", sitting ? Json(sitting->seat.overhang) : Json()},
            {"seatIn", holder_kind_json()},
            {"pose", POSE_NAMES[int(run.pose)]},
            {"rot", run.turns},
            {"ghost", carried_json()},
            {"objs", things},
            {"stars", run.ending ? run.ending->stars : 0},
            {"sitT", sitting ? sitting->t : 0},
            {"hist", run.move_count()},
        });
    }

    void add_full_state(Json& all) const override {
        Json& things = all["objs"];
        for (size_t id = 0; id < run.motions.size(); id++) {
            const ThingMotion& motion = run.motions[id];
            things[id].update({
                {"dx", motion.offset.x},
                {"dy", motion.offset.y},
                {"wig", motion.blocked_move.shake_seconds_left},
                {"lift", run.held_thing() == int(id)},
                {"bump", motion.blocked_move.direction.has_value()},
                {"flap", motion.opened},
                {"bounce", motion.bounce},
            });
        }
        all["lay"]["BY"] = run.room_below_stage();
        all.update({
            {"hint", run.shows_tap_hint},
            {"turnT", run.since_shape_change},
            {"back", run.flying_back.has_value()},
        });
    }

    static std::optional<Pose> read_pose(const Json& name) {
        for (const Pose pose : POSES)
            if (name == POSE_NAMES[int(pose)]) return pose;
        return {};
    }

    Json pose_button_json(const Json& pose_name) const {
        const auto pose = read_pose(pose_name);
        for (size_t i = 0; i < run.level.poses.size(); i++)
            if (run.level.poses[i] == pose) return view_point(run.pose_button(i));
        return {};
    }

    // Adds the operations of all puzzles, and these:
    //   dock                            where to touch the Fip's mat, in view units
    //   pose_button [pose]              where the button for a pose is; null if the level doesn't have the pose
    //   drop_point [pose, turns, x, y]  where to drop the Fip, so that the upper left corner of its shape is in a cell
    //   dbg_fit [pose, turns, x, y]     whether the Fip fits there, its overhang, and the id of its holder
    //   dbg_sit [pose, turns, x, y]     seats the Fip there; returns whether it fits
    void add_operations() {
        add_puzzle_operations(*this, run, "f");
        operations.add("dock", [this] { return view_point(run.mat()); });
        operations.add("pose_button", [this](const Arguments& arguments) { return pose_button_json(arguments[0]); });
        operations.add("drop_point", [this](const Arguments& arguments) {
            const auto pose = read_pose(arguments[0]);
            if (!pose) return Json();
            const FipShape& shape = shape_of(*pose, arguments.integer(1));
            return view_point(PourRun::drop_point(shape, {arguments.integer(2), arguments.integer(3)}));
        });
        operations.add("dbg_fit", [this](const Arguments& arguments) {
            const auto pose = read_pose(arguments[0]);
            if (!pose) return seat_json({});
            const Cell at = {arguments.integer(2), arguments.integer(3)};
            return seat_json(seat_at(run.board, *pose, arguments.integer(1), at));
        });
        operations.add("dbg_sit", [this](const Arguments& arguments) {
            const auto pose = read_pose(arguments[0]);
            return pose && run.sit(*pose, arguments.integer(1), {arguments.integer(2), arguments.integer(3)});
        });
    }
};

}  // namespace du_r_uruz

extern const GameEntry GAME_du_r_uruz;
const GameEntry GAME_du_r_uruz = game_entry<du_r_uruz::PourGame, du_r_uruz::LEVELS>("du_r_uruz", du_r_uruz::SOUNDS);

}  // namespace tuft
