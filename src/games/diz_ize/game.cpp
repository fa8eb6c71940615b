#include "base/record_json.h"
#include "figures/human.h"
#include "games/common/game.h"
#include "games/diz_ize/picture.h"

namespace tuft {
namespace diz_ize {

// Returns the sound of a catch: a chirp, and a tone that rises from `hz`.
static std::vector<SoundStep> catch_sound(double hz) {
    return {Sfx{.tag = "chirp", .volume = 0.55}, Tone{.hz = hz, .seconds = 0.16, .volume = 0.04, .end_hz = 1.5 * hz}};
}
static constexpr Tone CLICK = {.hz = 2200, .seconds = 0.03, .wave = Wave::square, .volume = 0.008};

static const SoundTable SOUNDS = {
    {"pounce",  {Sfx{.tag = "pounce", .volume = 0.6}}},
    {"land",    {Sfx{.tag = "land", .volume = 0.5}}},
    {"swat",    {Sfx{.tag = "swat", .volume = 0.4}}},
    {"off",     {Sfx{.tag = "tap", .volume = 0.35}}},
    // The number in the name is the length of the streak, at most 8.
    {"catch1",  catch_sound(740.52)},  {"catch2", catch_sound(830.86)},
    {"catch3",  catch_sound(932.23)},  {"catch4", catch_sound(1045.96)},
    {"catch5",  catch_sound(1173.57)}, {"catch6", catch_sound(1316.74)},
    {"catch7",  catch_sound(1477.39)}, {"catch8", catch_sound(1657.63)},
    {"slip",    {Tone{.hz = 1400, .seconds = 0.18, .volume = 0.025, .end_hz = 700}}},
    {"hmm",     {Sfx{.tag = "hmm", .volume = 0.35}}},
    {"chatter", {Sfx{.tag = "chatter", .volume = 0.5}}},
    {"click",   {CLICK}},
    {"beat0",   {Tone{.hz = 1047, .seconds = 0.07, .wave = Wave::triangle, .volume = 0.025}}},
    {"beat1",   {Tone{.hz = 880, .seconds = 0.07, .wave = Wave::triangle, .volume = 0.025}}},
    {"toss",    {Sfx{.tag = "pick", .volume = 0.4}}},
    {"cool",    {CLICK, Sfx{.delay_ms = 250, .tag = "pick", .volume = 0.4}}},
    {"crunch",  {Sfx{.tag = "crunch", .volume = 0.55}}},
    {"squeak",  {Sfx{.tag = "squeak", .volume = 0.5}}},
    {"got",     {Sfx{.tag = "brrrt"}, Sfx{.delay_ms = 300, .tag = "purr", .volume = 0.4}}},
    {"purr",    {Sfx{.tag = "purr", .volume = 0.4}}},
    {"star",    {Sfx{.tag = "star", .volume = 0.45}}},
    {"mirror",  {Tone{.hz = 1568, .seconds = 0.25, .volume = 0.03}, Tone{.hz = 2093, .seconds = 0.3, .volume = 0.02}}},
    {"soft",    {Sfx{.tag = "fail", .volume = 0.4}}},
};

// Names for a program that drives the game, in the order of the enums.
static constexpr std::string_view TRICK_NAMES[] = {"circle", "wander",   "zip",   "wall",    "sofa",    "under",
                                                   "tease",  "split",    "hop",   "splitrun", "pause", "tease_p",
                                                   "slipzip", "fin"};
static constexpr std::string_view ZONE_NAMES[] = {"floor", "under",    "seat", "back", "chair",
                                                  "wall",  "wallsofa", "face", "front"};
static constexpr std::string_view ACTION_NAMES[] = {"leap",   "swipe", "chatter", "caught",
                                                    "puzzle", "whiff", "eat",     "got"};
static constexpr std::string_view BEHAVIOUR_NAMES[] = {"watch", "walk", "run", "stalk", "wiggle", "chatter"};
static constexpr std::string_view MOOD_NAMES[] = {"play", "watch", "bliss"};

// Returns the trick with this name, or `circle` if there is none. `to_toy` can't be found: it needs a toy.
static Trick trick_by_name(std::string_view name) {
    for (size_t i = 0; i < size_t(Trick::to_toy); i++)
        if (TRICK_NAMES[i] == name) return Trick(i);
    return Trick::circle;
}

class DotGame final : public GameOf<DotRun> {
public:
    explicit DotGame(const GameOptions& options) : GameOf(options) { add_dot_operations(); }

private:
    // Adds the operations that only this game offers to a program that drives the game. Also replaces `step` by one
    // that advances the run by at least one step.
    //   special [name]               begins "treat", "finale" or one of the dot's tricks
    //   frame                        advances the run by one step, but not while it is paused or frozen
    //   set_time [seconds]           sets the time that is left
    //   set_dot [x, y, seconds]      moves the dot to a point, where it rests
    //   set_fip [x, floor_y, height] moves the Fip
    //   done_button                  returns the position of the button that ends the level
    void add_dot_operations() {
        operations.add("special", [this](const Arguments& a) {
            const std::string name = a.text(0);
            if (name == "treat") run.begin_treat();
            else if (name == "finale") run.begin_finale();
            else run.start_trick(trick_by_name(name));
        });
        operations.add("frame", [this] {
            if (!run.is_paused_by_driver && !run.host_paused()) run.fast_forward(1.0 / 60);
        });
        operations.add("set_time", [this](const Arguments& a) {
            run.time_left = std::clamp(a.number(0), 0.0, run.level.time_limit);
        });
        operations.add("set_dot", [this](const Arguments& a) { run.put_dot({a.number(0), a.number(1)}, a.number(2)); });
        operations.add("set_fip", [this](const Arguments& a) { run.put_fip({a.number(0), a.number(1), a.number(2)}); });
        operations.add("done_button", [this] { return view_point(run.done_button()); });
        operations.add("step", [this](const Arguments& a) {
            run.fast_forward(std::clamp(a.number(0), 1.0 / 60, 3600.0));
        });
    }

    // ---- drawing ----

    void draw(Ctx& c) override {
        fip_.update(fip_options(run), since_drawn());
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_room(c, view(), hud_top()); });
        if (run.mirror_flash > 0) light_spot(c, MIRROR, 60, 60, "#FFFFFF", run.mirror_flash);
        draw_human(c);
        draw_pointer(c, run);
        draw_table_shadow(c);
        draw_dots(c, run, DotLayer::below_table);
        draw_table_and_fip(c);
        draw_thrown_things(c, run);
        draw_dots(c, run, DotLayer::above_table);
        draw_tutorial(c, run);

        draw_without_shake(c, [&](Ctx& c) {
            vignette(c, view());
            draw_display(c, run);
            draw_cards(c, run);
        });
    }

    void draw_human(Ctx& c) const {
        static constexpr HumanMood FACES[] = {HumanMood::relaxed, HumanMood::wide_eyed, HumanMood::bliss};
        const Human& human = run.human;
        draw_seated_human(c, {.look = run.options.human_look,
                              .x = HUMAN.x,
                              .y = HUMAN.y,
                              .t = human.t,
                              .mood = FACES[int(human.mood)],
                              .gaze = snapped(human.gaze, 0.1)});
    }

    // Draws the table and the Fip. If the table would hide the Fip's face, the table becomes translucent, and is drawn
    // both behind the Fip and, more faintly, in front of it.
    void draw_table_and_fip(Ctx& c) {
        const double hidden = hidden_share_of_face();
        const bool is_behind = is_behind_table();
        draw_table(c, run.t, is_behind ? 0.45 * hidden : 1 - 0.5 * hidden);
        draw_effects(c, run.effects);  // before the Fip, so that no particle covers its face
        draw_fip_figure(c, run, fip_);
        if (is_behind) draw_table(c, run.t, 1 - 0.88 * hidden);
    }

    // Whether the Fip is behind the table or below it. In a high leap, the Fip is in front.
    bool is_behind_table() const {
        const Fip& fip = run.fip;
        const bool is_beside_table = fip.at.x > TABLE.x1 - 60 && fip.at.x < TABLE.x2 + 60;
        const bool is_leaping_high = fip.action && fip.action->kind == Action::leap && fip.height > 40;
        return is_beside_table && fip.at.floor_y < TABLE.y2 + 4 && !is_leaping_high;
    }

    // Returns how much the table top would hide the Fip's face, 0 to 1. The value changes gradually while the Fip comes
    // out from behind the table.
    double hidden_share_of_face() const {
        const Fip& fip = run.fip;
        // Returns 1 well inside a range, 0 outside, and values between them within `margin` of its ends.
        const auto inside = [](double value, double min, double max, double margin) {
            return std::clamp(std::min(value - min, max - value) / margin, 0.0, 1.0);
        };
        const double face_x = fip.at.x + fip.turn.dir * 24 * fip.size();
        const double hidden_by_x = inside(face_x, TABLE.x1 - 50, TABLE.x2 + 50, 20);
        const double hidden_by_y = inside(fip.at.floor_y, 560, 660, 14);
        const double hidden_by_height = std::clamp(2 - fip.height / 40, 0.0, 1.0);
        return hidden_by_x * hidden_by_y * hidden_by_height;
    }

    // ---- the state for a program that drives the game ----

    void add_state(Json& state) const override {
        const SpecialCatches& special = run.special_catches;
        state.update({{"catches", run.caught}, {"goal", run.level.goal}, {"goal2", run.level.catches_for_star},
                      {"comboGoal", run.level.streak_for_star}, {"combo", run.streak}, {"best", run.best_streak},
                      {"misses", run.misses}, {"perfects", run.perfect_catches}, {"earned", run.biscuits_earned},
                      {"timeLeft", run.time_left}, {"stars", run.stars()},
                      {"move", TRICK_NAMES[int(run.dot.move.trick)]}, {"human", MOOD_NAMES[int(run.human.mood)]},
                      {"treatDone", run.had_treat}, {"gotIt", run.toy && run.toy->since_caught},
                      {"frozen", run.is_paused_by_driver}, {"hosted", run.options.hosted},
                      {"doneSent", run.has_reported()}});
        state["specials"] = {{"wall", special.wall}, {"back", special.sofa_back}, {"under", special.under_table},
                             {"mirror", special.twin}, {"double", special.both_dots}};
        state["dot"] = dot_state();
        state["dot2"] = run.twin ? json_point(run.twin->at) : Json();
        state["fip"] = fip_state();
        state["cool"] = Json();
        if (run.treat)
            state["cool"] = {{"landed", run.treat->has_landed}, {"eaten", run.treat->since_eaten.has_value()}};
        state["fin"] = Json();
        if (run.toy) state["fin"] = {{"landed", run.toy->has_landed}, {"got", run.toy->since_caught.has_value()}};
    }

    Json dot_state() const {
        const Dot& dot = run.dot;
        const Target target = target_at(dot.shown_at());
        return json_point(dot.shown_at(), {{"vx", dot.velocity.x}, {"vy", dot.velocity.y}, {"on", dot.is_lit},
                                           {"held", dot.pinned_seconds_left > 0}, {"slip", dot.slip.has_value()},
                                           {"zone", ZONE_NAMES[int(target.zone)]}, {"rise", target.height}});
    }

    Json fip_state() const {
        const Fip& fip = run.fip;
        const Json action = fip.action ? Json(ACTION_NAMES[fip.action->kind]) : Json();
        return {{"x", fip.at.x}, {"fy", fip.at.floor_y}, {"h", fip.at.height}, {"y", fip.feet().y},
                {"dir", fip.turn.dir}, {"act", action}, {"mode", BEHAVIOUR_NAMES[int(fip.behaviour)]},
                {"pose", FIP_POSES[size_t(fip_options(run).pose)]}, {"queue", run.pending_tap.has_value()},
                {"mouse", fip.has_toy}};
    }

    void add_full_state(Json& all) const override {
        const Fip& fip = run.fip;
        const Dot& dot = run.dot;
        const LeadingFinger& finger = run.leading_finger;
        all.update({{"flash", run.mirror_flash}, {"beat", run.beat_glow}});
        all["K"] = {{"walk", fip.walk_phase}, {"squash", fip.squash}, {"lift", fip.height},
                    {"turnT", fip.turn.progress}, {"turnFrom", fip.turn.from_facing},
                    {"blinkT", fip.blink.until_next}, {"happyT", fip.happy_seconds_left},
                     {"chatCd", fip.until_chatter}};
        all["D"] = {{"tx", dot.aim.x}, {"ty", dot.aim.y}, {"mt", dot.move.t}, {"trail", dot.trail.size()}};
        all["T"] = {{"down", finger.number.has_value()}, {"downT", finger.t}, {"steer", finger.is_steering},
                    {"moved", distance(finger.at, finger.start)}};
    }

    Json set_bot_habits(const Json& wanted) override {
        read_record(run.bot_habits, wanted);
        return record_json(run.bot_habits);
    }

    FipFigure fip_;
};

}  // namespace diz_ize

extern const GameEntry GAME_diz_ize;
const GameEntry GAME_diz_ize = game_entry<diz_ize::DotGame, diz_ize::LEVELS>("diz_ize", diz_ize::SOUNDS);

}  // namespace tuft
