// Shows the mini-game "basket_case": plays its sounds, draws its parts in the right order, and offers operations to
// programs that drive the game.
#include "base/record_json.h"
#include "games/basket_case/picture.h"
#include "games/common/game.h"

namespace tuft {
namespace basket_case {

// ---- sounds ----

static SoundStep hum_note(double delay_ms, double hz, double seconds, double volume) {
    return Tone{.delay_ms = delay_ms, .hz = hz, .seconds = seconds, .volume = volume};
}
// Ten of these, from 659 Hz to 1568 Hz, give the entries "sock0" to "sock9" a rising scale.
static SoundStep chime(double hz) { return Tone{.hz = hz, .seconds = 0.1, .volume = 0.04}; }
static SoundStep beep(double delay_ms) {
    return Tone{.delay_ms = delay_ms, .hz = 1568, .seconds = 0.12, .wave = Wave::square, .volume = 0.018};
}
static SoundStep laugh(double delay_ms, double hz, double seconds) {
    return Tone{.delay_ms = delay_ms, .hz = hz, .seconds = seconds, .wave = Wave::triangle, .volume = 0.04};
}

// In the three hums, the second note is 1.12 times as high as the first (392 Hz and 439.04 Hz). It
// starts after 260 ms while the first lasts 320 ms, so the two overlap and sound like one voice.
// The beeps last 120 ms and start 220 ms apart, which leaves 100 ms of silence between them.
static const SoundTable SOUNDS = {
    {"fold",    {Sfx{.tag = "rustle", .volume = 0.2}}},
    {"rummage", {Sfx{.tag = "rustle", .volume = 0.6}}},
    {"duck",    {Sfx{.tag = "rustle", .volume = 0.3}}},
    {"hum392",  {hum_note(0, 392, 0.32, 0.025), hum_note(260, 439.04, 0.3, 0.02)}},
    {"hum440",  {hum_note(0, 440, 0.32, 0.025), hum_note(260, 492.8, 0.3, 0.02)}},
    {"hum494",  {hum_note(0, 494, 0.32, 0.025), hum_note(260, 553.28, 0.3, 0.02)}},
    {"hmm",     {Sfx{.tag = "hmm", .volume = 0.5}}},
    {"spotted", {Sfx{.tag = "chirp", .volume = 0.6}, laugh(120, 523, 0.12), laugh(230, 659, 0.16)}},
    {"swat",    {Sfx{.tag = "swat", .volume = 0.5}}},
    {"sock0",   {chime(659)}}, {"sock1", {chime(740)}}, {"sock2", {chime(784)}}, {"sock3", {chime(880)}},
    {"sock4",   {chime(988)}}, {"sock5", {chime(1047)}}, {"sock6", {chime(1175)}}, {"sock7", {chime(1319)}},
    {"sock8",   {chime(1397)}}, {"sock9", {chime(1568)}},
    {"dash",    {Sfx{.tag = "footsteps", .volume = 0.5}}},
    {"land",    {Sfx{.tag = "land", .volume = 0.35}}},
    {"squeak",  {Sfx{.tag = "squeak", .volume = 0.6}}},
    {"beep",    {beep(0), beep(220), beep(440)}},
    {"drone",   {Tone{.hz = 70, .seconds = 1.15, .volume = 0.018, .end_hz = 66}}},
    {"fwump",   {Sfx{.tag = "thump", .volume = 0.35}, Sfx{.delay_ms = 60, .tag = "rustle", .volume = 0.5}}},
    {"snore",   {Tone{.hz = 180, .seconds = 0.5, .volume = 0.025, .end_hz = 140},
                 // Phone speakers hardly play the low note, so add a high one.
                 Tone{.hz = 720, .seconds = 0.5, .volume = 0.02, .end_hz = 560}}},
    {"tuck",    {Sfx{.tag = "chirp", .volume = 0.4}}},
    {"tick",    {Tone{.hz = 1320, .seconds = 0.035, .volume = 0.035}}},
    {"win",     {Sfx{.tag = "win"}}},
    {"soft",    {Sfx{.tag = "star", .volume = 0.5}}},
    {"brrrt",   {Sfx{.tag = "brrrt", .volume = 0.7}}},
};

// Names for a program that drives the game, in the order of Task, HideoutKind and BasketRun::BotHabits.
static constexpr std::string_view TASKS[] = {"hum", "look", "beep", "walk", "unload", "gather",
                                             "drop", "ask", "rummage", "fold", "aha", "towel"};
// The number of the enum value is the index here, without a range check. A new kind needs its name
// at the same position.
static constexpr std::string_view KINDS[] = {"heap", "basket", "basket2"};
// Read in both directions by set_bot_habits(): from a name to the enum value, and back.
static constexpr std::string_view HABITS[] = {"careful", "hold", "idle"};

// The rules and the state of the play are in `run`. This class adds only what the picture needs
// from one frame to the next, and translates between `run` and the JSON of a driving program.
class BasketGame final : public GameOf<BasketRun> {
public:
    explicit BasketGame(const GameOptions& options) : GameOf(options) { add_operations(); }

private:
    // ---- drawing ----

    void draw(Ctx& c) override {
        // One time step for both moving figures. They are brought up to date before anything is
        // painted, so that the whole frame shows the same moment.
        const double dt = since_drawn();
        human_.update(human_options(run), dt);
        move_fip_up_or_down(dt);

        // From here on, the order of the calls is the order of depth: what comes later covers what
        // came before.
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_room(c, view()); });
        draw_drums(c, run);
        draw_gaze(c, run);
        draw_gathered_washing(c, run);
        human_.draw(c);
        draw_folded_shirt(c, run);
        // The backs of all hideouts come before the falling washing, and the fronts after it. That
        // way, washing drops in between the two. Joining this loop with the one below would put it
        // in front of or behind the whole hideout.
        for (const Hideout& hideout : run.hideouts) {
            in_hideout(c, run, hideout, [&] { draw_hideout_back(c, hideout, run.t); });
            draw_steam(c, hideout, run.t);  // before the Fip, so that its face stays clear
        }
        draw_falling_washing(c, run);
        for (const Hideout& hideout : run.hideouts) draw_hideout_with_fip(c, hideout);
        draw_gaze_on_hideouts(c, run);
        for (const Sock& sock : run.socks) draw_sock(c, sock);
        // The paw and the dash come after all hideouts and socks, because the Fip is then outside
        // its hideout and passes in front of them.
        draw_reaching_paw(c, run);
        draw_dash(c, run);
        draw_effects(c, run.effects);
        draw_human_bubble(c, run);
        // The cards come last, so that they also cover the score and the countdown.
        draw_without_shake(c, [&](Ctx& c) {
            draw_display(c, run);
            draw_cards(c, run);
        });
    }

    void move_fip_up_or_down(double dt) {
        // The whole way takes 1/12 of a second, or five frames at 60 frames per second.
        constexpr double SPEED = 12;  // per second
        // In the finale, the Fip stays down until it pops out of the towel, even if no finger
        // holds it there. From then on, draw_fip_in_hideout() times the rise by the finale and
        // ignores fip_up_.
        const bool is_waiting_for_towel = run.finale && !run.finale->has_popped_out();
        const bool is_hiding = run.is_ducked() || is_waiting_for_towel;
        // When the Fip ducks, show it at no more than 60 % of its height from the first frame on, so that the player
        // sees at once that the touch has worked.
        const double max_up = run.is_ducked() ? 0.6 : 1;
        // For example, with frames of 1/60 s, a Fip that is fully out goes to 1 - 0.2 = 0.8, which
        // the limit cuts to 0.6. The next frames show 0.4, 0.2 and 0. On the way up the limit is
        // 1, so it rises by 0.2 per frame without a jump.
        fip_up_ = std::clamp(fip_up_ + (is_hiding ? -SPEED : SPEED) * dt, 0.0, max_up);
    }

    // Draws the front of a hideout, and the Fip if it is there.
    void draw_hideout_with_fip(Ctx& c, const Hideout& hideout) {
        // This compares addresses, so `hideout` has to be the element of run.hideouts itself; a
        // copy wouldn't match. During a dash, draw_dash() draws the Fip instead.
        const bool is_fip_here = &hideout == &run.fip_hideout() && !run.fip.dash;
        in_hideout(c, run, hideout, [&] {
            // The bump shrinks as the Fip rises: at a height of 0.6, it has 0.4 of its size. It is
            // painted before the front, which covers its lower part, whereas the Fip itself is
            // painted over the front.
            if (is_fip_here && fip_up_ < 1) draw_bump(c, hideout.kind, 1 - fip_up_, run.t);
            draw_hideout_front(c, hideout.kind);
            if (!is_fip_here) return;
            draw_fip_in_hideout(c, run, fip_up_);
            draw_over_fip(c, run);
        });
    }

    // Draws a sock that falls to the floor or lies there. It blinks before it disappears.
    void draw_sock(Ctx& c, const Sock& sock) {
        const auto kept = c.scoped_save();
        // The height is 60 at the start of the fall, 15 at half time and 0 at the end. The sock
        // thus drops quickly at first and settles gently.
        const double height = 60 * std::pow(sock.fall_seconds_left / Sock::FALL_SECONDS, 2);
        c.translate(sock.at.x, sock.at.y);
        // One blink takes 2π/14, about 0.45 s, half of it dimmed. The factor is set before the
        // shadow is drawn, so that shadow and sock blink together.
        if (sock.seconds_left < 2.2 && std::sin(14 * run.t) > 0) c.globalAlpha *= 0.45;
        // All socks share this recording, because the shadow depends on nothing in the sock. It is
        // drawn before the shift by `height`, and so stays on the floor during the fall.
        c.draw_cached(hash_of("sock shadow"), [&] { soft_shadow(c, 0, 12, 21, 5, 0.2); });
        c.translate(0, -height);
        // Only the id is in the key. The colour and the angle of a sock therefore have to stay the
        // same for as long as its id is in use, or the old recording would be shown.
        c.draw_cached(hash_of("sock", sock.id), [&] { draw_lying_sock(c, {0, -4}, sock.colour, sock.angle, 1.35); });
    }

    // ---- the state for a program that drives the game ----

    void add_state(Json& state) const override {
        // The keys are what driving programs read, and several differ from the names of the
        // fields. Renaming a field must not change its key. "stars" counts the play as won while
        // there are lives left.
        state.update({{"timeLeft", run.time_left()},
                      {"strikes", run.times_found},
                      {"lives", run.level.lives},
                      {"socks", run.socks_caught},
                      {"sockGoal", run.level.sock_goal},
                      {"socksTotal", run.level.socks},
                      {"sus", run.suspicion},
                      {"cosy", run.cosy_seconds},
                      {"stars", run.stars(run.times_found < run.level.lives)},
                      {"sockQueue", run.socks_to_come()},
                      {"dryerOn", run.is_dryer_running},
                      {"fip", fip_json()},
                      {"human", human_json()},
                      {"spots", hideouts_json()},
                      {"sockList", socks_json()},
                      {"stats", counts_json()},
                      {"fin", finale_json()}});
        // Has to follow the update above, which sets "fin". Without a finale, "fin" is empty and
        // has no kind to copy.
        if (run.ending && run.finale) state["end"]["kind"] = state["fin"]["kind"];
    }

    Json fip_json() const {
        const Fip& fip = run.fip;
        // Stays empty if the Fip wears nothing.
        Json hat;
        if (fip.hat != Fip::none) hat = fip.hat == Fip::jumper ? "jumper" : "sock";
        // During a dash, "spot" is still the hideout that the Fip has left, the same as "from".
        // "tailXY" is given even when the tail is inside, so "tail" has to be read with it.
        return {{"spot", fip.hideout},
                {"x", run.fip_x()},
                {"hold", fip.is_held_down},
                {"ducked", run.is_ducked()},
                {"vis", run.visibility()},
                {"dash", fip.dash ? Json{{"from", fip.hideout}, {"to", fip.dash->to}} : Json()},
                {"snatch", fip.snatch.has_value()},
                {"queue", fip.wanted_sock},
                {"nod", fip.nap_seconds_left},
                {"drowsy", fip.drowsiness},
                {"tail", fip.is_tail_out},
                {"buried", fip.buried_seconds_left},
                {"pop", fip.popped_up_seconds_left > 0},
                {"hat", hat},
                {"tailXY", json_pair(run.tail_tip(run.fip_hideout()))}};
    }

    Json human_json() const {
        const Human& human = run.human;
        // Created as an array, so that a human without further chores gives an empty list.
        Json next_chores = Json::array();
        for (const Chore& chore : human.next_chores) next_chores.push_back(TASKS[size_t(chore.task)]);
        // "say" is blank as soon as the speech has run out, even if human.speech still holds the
        // words.
        return {{"st", TASKS[size_t(human.chore.task)]},
                {"x", human.at.x},
                {"y", human.at.y},
                {"t", human.t},
                {"dur", human.chore.seconds},
                {"target", human.chore.hideout},
                {"watching", human.is_watching()},
                {"gazeX", run.watched_x()},
                {"narrow", human.is_searching()},
                {"carry", human.load},
                {"say", human.speech_seconds_left > 0 ? human.speech : ""},
                {"dbl", human.chore.is_sudden},
                {"queue", next_chores}};
    }

    Json hideouts_json() const {
        // Keeps the order of run.hideouts, so that the Fip's "spot" and the arguments of the
        // operations are indices into this list.
        Json hideouts = Json::array();
        for (const Hideout& hideout : run.hideouts)
            hideouts.push_back({{"kind", KINDS[size_t(hideout.kind)]},
                             {"x", hideout.x},
                             {"clip", hideout.rim_y},
                             {"bot", hideout.floor_y},
                             {"pile", hideout.armfuls},
                             {"warm", hideout.warmth}});
        return hideouts;
    }

    Json socks_json() const {
        Json socks = Json::array();
        for (const Sock& sock : run.socks)
            socks.push_back({{"id", sock.id},
                             {"x", sock.at.x},
                             {"y", sock.at.y},
                             {"spot", sock.hideout},
                             {"life", sock.seconds_left}});
        return socks;
    }

    Json counts_json() const {
        const Counts& counts = run.counts;
        // One entry for each find, in the order in which they were counted.
        Json finds = Json::array();
        for (const bool by_search : counts.found_by_search) finds.push_back(by_search ? "rummage" : "peek");
        return {{"checks", counts.announced_searches},
                {"rummages", counts.searches},
                {"drops", counts.drops},
                {"dryers", counts.dryer_loads},
                {"squeaks", counts.squeaks},
                {"tails", counts.tail_slips},
                {"tucks", counts.tail_tucks},
                {"nods", counts.naps},
                {"dashes", counts.dashes},
                {"snatches", counts.snatches},
                {"doubles", counts.sudden_looks},
                {"seen", finds}};
    }

    Json finale_json() const {
        if (!run.finale) return {};
        const Finale& finale = *run.finale;
        // Stays 0 until the human has arrived, then grows evenly with time up to 1. The drawn
        // towel eases the same value with smoothstep().
        const double towel = std::clamp(finale.since_arrival.value_or(0) / Finale::TOWEL_AT, 0.0, 1.0);
        return {{"kind", finale.was_found ? "found" : "time"},
                {"arrived", finale.since_arrival.has_value()},
                {"towel", towel},
                {"popped", finale.has_popped_out()}};
    }

    // ---- the operations for a program that drives the game ----

    Json set_bot_habits(const Json& wanted) override {
        // An unknown name changes nothing. The answer is the name of the habits now in force, so
        // the caller can tell whether its wish was accepted.
        const auto known = std::ranges::find(HABITS, wanted);
        if (known != std::end(HABITS)) run.bot_habits = BasketRun::BotHabits(known - HABITS);
        return HABITS[size_t(run.bot_habits)];
    }

    // Returns the index of a hideout from the arguments of an operation. Without that argument, it is the Fip's
    // hideout.
    size_t hideout_argument(const Arguments& a, size_t i) const {
        // The index is clamped as a signed number, so that -1 becomes 0 instead of a huge size_t.
        // With three hideouts, 7 becomes 2. There has to be at least one hideout, as std::clamp()
        // needs a lower limit that isn't above the upper one.
        const int last = int(run.hideouts.size()) - 1;
        return size_t(std::clamp(a.integer(i, int(run.fip.hideout)), 0, last));
    }

    // The operations keep `this`, so the game has to stay at its address for as long as they can
    // be called.
    void add_operations() {
        operations.add("spotXY", [this](const Arguments& a) {
            const Hideout& hideout = run.hideouts[hideout_argument(a, 0)];
            // A point 20 above the middle of the rim, since y grows downwards.
            return Json::array({hideout.x, hideout.rim_y - 20});
        });
        operations.add("swipe", [this](const Arguments& a) { run.swipe(a.number(0, 1) < 0 ? -1 : 1); });
        // dbg_special [event, value]: makes something happen at once. `value` is a hideout, an x for "look", or the
        // seconds for "fold".
        operations.add("dbg_special", [this](const Arguments& a) {
            // An unknown event does nothing. A "look" without an x goes straight to the Fip, and
            // the events with a hideout fall back to the Fip's own.
            const std::string event = a.text(0);
            if (event == "look") {
                run.set_chores({{.task = Task::look, .seconds = 2.2, .first_gaze_x = a.number(1, run.fip_x())}});
            } else if (event == "ask") {
                run.search(hideout_argument(a, 1));
            } else if (event == "drop") {
                run.bring_washing(hideout_argument(a, 1));
            } else if (event == "dryer") {
                run.empty_dryer();
            } else if (event == "fold") {
                run.set_chores({{.task = Task::fold, .seconds = a.number(1, 4)}});
            } else if (event == "squeak") {
                run.squeak();
            }
        });
        // dbg_set_sock [hideout, side]: see BasketRun::put_sock().
        operations.add("dbg_set_sock", [this](const Arguments& a) {
            const int side = a.number(1, 1) < 0 ? -1 : 1;
            return run.put_sock(hideout_argument(a, 0), side);
        });
        // dbg_set_time [seconds]: sets the time that is left.
        operations.add("dbg_set_time", [this](const Arguments& a) {
            // The run stores the time played, not the time left. With a limit of 60 s, asking for
            // 10 sets play_t to 50. Asking for more than the limit gives the full limit.
            run.play_t = std::max(0.0, run.level.time_limit - a.number(0));
        });
        // The value is taken as it is. The bar above the Fip appears beyond 0.15 and is full from
        // 1 on.
        operations.add("dbg_set_drowsy", [this](const Arguments& a) { run.fip.drowsiness = a.number(0); });
        // The tail is drawn only while the Fip is ducked, so it may not show at once.
        operations.add("dbg_set_tail", [this] { run.fip.is_tail_out = true; });
        // dbg_tune [values]: changes values of the level, and returns all of them. See Level::fields().
        operations.add("dbg_tune", [this](const Arguments& a) {
            // The values are read before the answer is built, so the answer already contains the
            // changes.
            read_record(run.level, a[0]);
            return record_json(run.level);
        });
    }

    HumanFigure human_;
    // Begins at 1, so that the first frame shows the Fip looking out. It serves the drawing only;
    // whether the Fip counts as hidden is up to run.is_ducked().
    double fip_up_ = 1;  // how far the Fip is out of the washing, 0 to 1
};

}  // namespace basket_case

// A constant at namespace level is private to its source file by default. This declaration makes
// it visible to the linker under its name.
extern const GameEntry GAME_basket_case;
// SOUNDS is defined further up in the same source file, and is therefore initialised before this
// entry uses it.
const GameEntry GAME_basket_case =
    game_entry<basket_case::BasketGame, basket_case::LEVELS>("basket_case", basket_case::SOUNDS);

}  // namespace tuft
