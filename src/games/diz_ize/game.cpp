#include "base/record_json.h"
#include "figures/human.h"
#include "games/common/game.h"
#include "games/diz_ize/picture.h"

namespace tuft {
namespace diz_ize {

// A chirp and a slide upward, higher with every catch in a row.
static std::vector<SoundStep> chirp(double hz) {
    return {Sfx{.tag = "chirp", .volume = 0.55}, Tone{.hz = hz, .seconds = 0.16, .volume = 0.04, .end_hz = 1.5 * hz}};
}
static constexpr Tone CLICK = {.hz = 2200, .seconds = 0.03, .wave = Wave::square, .volume = 0.008};

static const SoundTable SOUNDS = {
    {"pounce",  {Sfx{.tag = "pounce", .volume = 0.6}}},
    {"land",    {Sfx{.tag = "land", .volume = 0.5}}},
    {"swat",    {Sfx{.tag = "swat", .volume = 0.4}}},
    {"off",     {Sfx{.tag = "tap", .volume = 0.35}}},
    {"catch1",  chirp(740.52)}, {"catch2", chirp(830.86)}, {"catch3", chirp(932.23)}, {"catch4", chirp(1045.96)},
    {"catch5",  chirp(1173.57)}, {"catch6", chirp(1316.74)}, {"catch7", chirp(1477.39)}, {"catch8", chirp(1657.63)},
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

static constexpr std::string_view TRICKS[] = {"circle", "wander", "zip", "wall", "sofa", "under", "tease", "split", "hop",
                                              "splitrun", "pause", "tease_p", "slipzip", "fin"};
static constexpr std::string_view ZONES[] = {"floor", "under", "seat", "back", "chair", "wall", "wallsofa", "face", "front"};
static constexpr std::string_view ACTS[] = {"leap", "swipe", "chatter", "caught", "puzzle", "whiff", "eat", "got"};
static constexpr std::string_view GAITS[] = {"watch", "walk", "run", "stalk", "wiggle", "chatter"};
static constexpr std::string_view MOODS[] = {"play", "watch", "bliss"};

class DotGame final : public GameOf<DotRun> {
public:
    explicit DotGame(const GameOptions& options) : GameOf(options) {
        // "treat", "finale", or what the dot does next
        operations.add("special", [this](const Arguments& a) {
            const std::string what = a.text(0);
            const auto trick = std::find(std::begin(TRICKS), std::prev(std::end(TRICKS)), what);
            if (what == "treat") run.begin_treat();
            else if (what == "finale") run.begin_finale();
            else run.start(trick == std::prev(std::end(TRICKS)) ? Trick::circle : Trick(trick - std::begin(TRICKS)));
        });
        // one step, as time passes: none while the game is paused or held
        operations.add("frame", [this] {
            if (!run.is_frozen_by_driver && !run.host_paused()) run.fast_forward(1.0 / 60);
        });
        operations.add("set_time", [this](const Arguments& a) {
            run.time_left = std::clamp(a.number(0), 0.0, run.level.time_limit);
        });
        operations.add("set_dot", [this](const Arguments& a) { run.put_dot({a.number(0), a.number(1)}, a.number(2)); });
        operations.add("set_fip", [this](const Arguments& a) { run.put_fip({a.number(0), a.number(1), a.number(2)}); });
        operations.add("done_button", [this] { return view_point(run.done_button()); });
        // one step at least
        operations.add("step", [this](const Arguments& a) {
            run.fast_forward(std::clamp(a.number(0), 1.0 / 60, 3600.0));
        });
    }

private:
    void draw(Ctx& c) override {
        fip_.update(fip_shown(run), since_drawn());
        draw_cached_layer(c, 0, [&](Ctx& c) { paint_room(c, view(), hud_top()); });
        if (run.flash > 0) light_spot(c, MIRROR, 60, 60, "#FFFFFF", run.flash);
        const Human& human = run.human;
        static constexpr HumanMood FACES[] = {HumanMood::relaxed, HumanMood::wide_eyed, HumanMood::bliss};
        draw_seated_human(c, {.look = run.options.human_look,
                              .x = HUMAN.x,
                              .y = HUMAN.y,
                              .t = human.t,
                              .mood = FACES[int(human.mood)],
                              .gaze = snapped(human.gaze, 0.1)});
        paint_pointer(c, run);

        paint_below_table(c);
        paint_dots(c, run, true);
        const auto fip = [&] {
            draw_effects(c, run.effects);  // nothing flies over its face
            paint_fip(c, run, fip_);
        };
        // One sees a Fip behind the table through the wood: most of the wood then lies below it, so that its face stays clear.
        const double through = hidden();
        const bool behind = behind_table();
        paint_table(c, run.t, behind ? 0.45 * through : 1 - 0.5 * through);
        fip();
        if (behind) paint_table(c, run.t, 1 - 0.88 * through);
        paint_thrown(c, run);
        paint_dots(c, run, false);
        paint_tutorial(c, run);

        draw_without_shake(c, [&](Ctx& c) {
            vignette(c, view());
            paint_display(c, run);
            paint_cards(c, run);
        });
    }

    // Or below it. In a high leap the Fip is in front.
    bool behind_table() const {
        const Fip& fip = run.fip;
        const bool near = fip.at.y < TABLE.y2 + 4 && fip.at.x > TABLE.x1 - 60 && fip.at.x < TABLE.x2 + 60;
        return near && !(fip.act && fip.act->kind == Act::leap && fip.height > 40);
    }

    // How far the table top covers the Fip's face, from 0 to 1. It fades on both sides of the place where the Fip comes out in front.
    double hidden() const {
        const Fip& fip = run.fip;
        const auto within = [](double v, double from, double to, double soft) { return std::clamp(std::min(v - from, to - v) / soft, 0.0, 1.0); };
        const double face = fip.at.x + fip.turn.dir * 24 * fip.size();
        return within(face, TABLE.x1 - 50, TABLE.x2 + 50, 20) * within(fip.at.y, 560, 660, 14) * std::clamp(2 - fip.height / 40, 0.0, 1.0);
    }

    void add_state(Json& state) const override {
        const Dot& dot = run.dot;
        const Fip& fip = run.fip;
        const Spot spot = spot_at(dot.seen());
        const Specials& s = run.specials;
        state.update({{"catches", run.caught}, {"goal", run.level.goal}, {"goal2", run.level.catches_for_star},
                      {"comboGoal", run.level.streak_goal}, {"combo", run.streak}, {"best", run.best_streak},
                      {"misses", run.misses}, {"perfects", run.perfect}, {"earned", run.biscuits_earned},
                      {"timeLeft", run.time_left}, {"stars", run.stars()}, {"move", TRICKS[int(dot.move.trick)]},
                      {"human", MOODS[int(run.human.mood)]}, {"treatDone", run.had_treat},
                      {"gotIt", run.toy && run.toy->got}, {"frozen", run.is_frozen_by_driver},
                      {"hosted", run.options.hosted},
                      {"doneSent", run.has_reported()}});
        state["specials"] = {{"wall", s.wall}, {"back", s.back}, {"under", s.under}, {"mirror", s.twin}, {"double", s.both}};
        state["dot"] = json_point(dot.seen(), {{"vx", dot.velocity.x}, {"vy", dot.velocity.y}, {"on", dot.lit},
                                               {"held", dot.pinned > 0}, {"slip", dot.slip.has_value()},
                                               {"zone", ZONES[int(spot.zone)]}, {"rise", spot.height}});
        state["dot2"] = run.twin ? json_point(run.twin->at) : Json();
        state["fip"] = {{"x", fip.at.x}, {"fy", fip.at.y}, {"h", fip.at.height}, {"y", fip.feet().y},
                        {"dir", fip.turn.dir}, {"act", fip.act ? Json(ACTS[fip.act->kind]) : Json()},
                        {"mode", GAITS[int(fip.gait)]}, {"pose", FIP_POSES[size_t(fip_shown(run).pose)]},
                        {"queue", run.wish.has_value()}, {"mouse", fip.has_toy}};
        state["cool"] = run.treat ? Json{{"landed", run.treat->landed}, {"eaten", run.treat->eaten.has_value()}} : Json();
        state["fin"] = run.toy ? Json{{"landed", run.toy->landed}, {"got", run.toy->got.has_value()}} : Json();
    }

    void add_full_state(Json& all) const override {
        const Fip& fip = run.fip;
        const Dot& dot = run.dot;
        const Lead& lead = run.lead;
        all.update({{"flash", run.flash}, {"beat", run.beat}});
        all["K"] = {{"walk", fip.walk_phase}, {"squash", fip.squash}, {"lift", fip.height},
                    {"turnT", fip.turn.progress}, {"turnFrom", fip.turn.from_facing},
                    {"blinkT", fip.blink.until_next}, {"happyT", fip.happy_left}, {"chatCd", fip.until_chatter}};
        all["D"] = {{"tx", dot.aim.x}, {"ty", dot.aim.y}, {"mt", dot.move.t}, {"trail", dot.trail.size()}};
        all["T"] = {{"down", lead.finger.has_value()}, {"downT", lead.t}, {"steer", lead.is_steering},
                    {"moved", distance(lead.at, lead.from)}};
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
