#include "base/record_json.h"
#include "games/basket_case/picture.h"
#include "games/common/game.h"

namespace tuft {
namespace basket_case {

static SoundStep hummed(double at, double hz, double seconds, double volume) { return Tone{.delay_ms = at, .hz = hz, .seconds = seconds, .volume = volume}; }
static SoundStep chime(double hz) { return Tone{.hz = hz, .seconds = 0.1, .volume = 0.04}; }
static SoundStep bleep(double at) { return Tone{.delay_ms = at, .hz = 1568, .seconds = 0.12, .wave = Wave::square, .volume = 0.018}; }
static SoundStep laugh(double at, double hz, double seconds) {
    return Tone{.delay_ms = at, .hz = hz, .seconds = seconds, .wave = Wave::triangle, .volume = 0.04};
}

static const SoundTable SOUNDS = {
    {"fold",    {Sfx{.tag = "rustle", .volume = 0.2}}},
    {"rummage", {Sfx{.tag = "rustle", .volume = 0.6}}},
    {"duck",    {Sfx{.tag = "rustle", .volume = 0.3}}},
    {"hum392",  {hummed(0, 392, 0.32, 0.025), hummed(260, 439.04, 0.3, 0.02)}},
    {"hum440",  {hummed(0, 440, 0.32, 0.025), hummed(260, 492.8, 0.3, 0.02)}},
    {"hum494",  {hummed(0, 494, 0.32, 0.025), hummed(260, 553.28, 0.3, 0.02)}},
    {"hmm",     {Sfx{.tag = "hmm", .volume = 0.5}}},
    {"spotted", {Sfx{.tag = "chirp", .volume = 0.6}, laugh(120, 523, 0.12), laugh(230, 659, 0.16)}},
    {"swat",    {Sfx{.tag = "swat", .volume = 0.5}}},
    {"sock0", {chime(659)}}, {"sock1", {chime(740)}}, {"sock2", {chime(784)}}, {"sock3", {chime(880)}}, {"sock4", {chime(988)}},
    {"sock5", {chime(1047)}}, {"sock6", {chime(1175)}}, {"sock7", {chime(1319)}}, {"sock8", {chime(1397)}}, {"sock9", {chime(1568)}},
    {"dash",    {Sfx{.tag = "footsteps", .volume = 0.5}}},
    {"land",    {Sfx{.tag = "land", .volume = 0.35}}},
    {"squeak",  {Sfx{.tag = "squeak", .volume = 0.6}}},
    {"beep",    {bleep(0), bleep(220), bleep(440)}},
    {"drone",   {Tone{.hz = 70, .seconds = 1.15, .volume = 0.018, .end_hz = 66}}},
    {"fwump",   {Sfx{.tag = "thump", .volume = 0.35}, Sfx{.delay_ms = 60, .tag = "rustle", .volume = 0.5}}},
    {"snore",   {Tone{.hz = 180, .seconds = 0.5, .volume = 0.025, .end_hz = 140},
                 Tone{.hz = 720, .seconds = 0.5, .volume = 0.02, .end_hz = 560}}},  // what a phone has of it
    {"tuck",    {Sfx{.tag = "chirp", .volume = 0.4}}},
    {"tick",    {Tone{.hz = 1320, .seconds = 0.035, .volume = 0.035}}},
    {"win",     {Sfx{.tag = "win"}}},
    {"soft",    {Sfx{.tag = "star", .volume = 0.5}}},
    {"brrrt",   {Sfx{.tag = "brrrt", .volume = 0.7}}},
};

class BasketGame final : public GameOf<BasketRun> {
public:
    explicit BasketGame(const GameOptions& options) : GameOf(options) { add_operations(); }

private:
    void draw(Ctx& c) override {
        const double dt = since_drawn();
        human_.update(human_options(run), dt);
        const bool hides = run.is_ducked() || (run.finale && !run.finale->has_popped_out());  // in the end it waits under the washing
        up_ = std::clamp(up_ + (hides ? -12 : 12) * dt, 0.0, run.is_ducked() ? 0.6 : 1.0);  // a touch shows at once

        draw_cached_layer(c, 0, [&](Ctx& c) { draw_room(c, view()); });
        draw_drums(c, run);
        draw_gaze(c, run);
        draw_gathered_washing(c, run);
        human_.draw(c);
        draw_folded_shirt(c, run);
        for (const Spot& spot : run.spots) {
            in_spot(c, run, spot, [&] { draw_spot_back(c, spot, run.t); });
            draw_steam(c, spot, run.t);  // behind the Fip's face
        }
        draw_falling_washing(c, run);
        for (const Spot& spot : run.spots) draw_spot(c, spot);
        draw_gaze_on_spots(c, run);
        for (const Sock& sock : run.socks) draw_sock(c, sock);
        draw_reaching_paw(c, run);
        draw_dash(c, run);
        draw_effects(c, run.effects);
        draw_human_bubble(c, run);
        draw_without_shake(c, [&](Ctx& c) {
            draw_display(c, run);
            draw_cards(c, run);
        });
    }

    void draw_spot(Ctx& c, const Spot& spot) {
        const bool here = &spot == &run.fip_spot() && !run.fip.dash;
        in_spot(c, run, spot, [&] {
            if (here && up_ < 1) draw_bump(c, spot.kind, 1 - up_, run.t);
            draw_spot_front(c, spot.kind);
            if (!here) return;
            draw_fip_in_spot(c, run, up_);
            draw_over_fip(c, run);
        });
    }

    // It falls into view, and blinks before it goes.
    void draw_sock(Ctx& c, const Sock& sock) {
        const auto kept = c.scoped_save();
        const double high = 60 * std::pow(sock.fall_left / Sock::FALL_SECONDS, 2);
        c.translate(sock.at.x, sock.at.y);
        if (sock.seconds_left < 2.2 && std::sin(14 * run.t) > 0) c.globalAlpha *= 0.45;
        c.draw_cached(hash_of("sock shadow"), [&] { soft_shadow(c, 0, 12, 21, 5, 0.2); });
        c.translate(0, -high);
        c.draw_cached(hash_of("sock", sock.id), [&] { draw_lying_sock(c, {0, -4}, sock.colour, sock.angle, 1.35); });
    }

    // ---- for an outside driver

    void add_state(Json& state) const override {
        static constexpr std::string_view TASKS[] = {"hum", "look", "beep", "walk", "unload", "gather", "drop", "ask", "rummage", "fold", "aha", "towel"};
        static constexpr std::string_view KINDS[] = {"heap", "basket", "basket2"};
        const Fip& fip = run.fip;
        const Human& human = run.human;
        const auto& n = run.counts;
        state.update({{"timeLeft", run.time_left()}, {"strikes", run.times_found}, {"lives", run.level.lives}, {"socks", run.socks_caught}, {"sockGoal", run.level.sock_goal},
                      {"socksTotal", run.level.socks}, {"sus", run.suspicion}, {"cosy", run.cosy_seconds}, {"stars", run.stars(run.times_found < run.level.lives)},
                      {"sockQueue", run.socks_to_come()}, {"dryerOn", run.is_dryer_running}});
        state["fip"] = {{"spot", fip.spot}, {"x", run.fip_x()}, {"hold", fip.is_held_down}, {"ducked", run.is_ducked()}, {"vis", run.visibility()},
                        {"dash", fip.dash ? Json{{"from", fip.spot}, {"to", fip.dash->to}} : Json()},
                        {"snatch", fip.snatch.has_value()}, {"queue", fip.wanted_sock},
                        {"nod", fip.nap_left}, {"drowsy", fip.drowsiness}, {"tail", fip.is_tail_out}, {"buried", fip.buried_left}, {"pop", fip.popped_up_left > 0}};
        state["fip"]["hat"] = fip.hat == Fip::none ? Json() : fip.hat == Fip::jumper ? "jumper" : "sock";
        const Vec2 tail = run.tail_tip(run.fip_spot());
        state["fip"]["tailXY"] = json_pair(tail);
        Json next = Json::array();
        for (const Chore& chore : human.next_chores) next.push_back(TASKS[size_t(chore.task)]);
        state["human"] = {{"st", TASKS[size_t(human.chore.task)]}, {"x", human.at.x}, {"y", human.at.y}, {"t", human.t},
                          {"dur", human.chore.seconds}, {"target", human.chore.spot},
                          {"watching", human.is_watching()}, {"gazeX", run.watched_x()}, {"narrow", human.is_searching()}, {"carry", human.load},
                          {"say", human.speech_left > 0 ? human.speech : ""}, {"dbl", human.chore.is_sudden}, {"queue", next}};
        state["spots"] = Json::array();
        for (const Spot& spot : run.spots)
            state["spots"].push_back({{"kind", KINDS[size_t(spot.kind)]}, {"x", spot.x}, {"clip", spot.rim_y}, {"bot", spot.floor_y}, {"pile", spot.armfuls},
                                      {"warm", spot.warmth}});
        state["sockList"] = Json::array();
        for (const Sock& sock : run.socks)
            state["sockList"].push_back({{"id", sock.id}, {"x", sock.at.x}, {"y", sock.at.y}, {"spot", sock.spot}, {"life", sock.seconds_left}});
        state["stats"] = {{"checks", n.announced_searches}, {"rummages", n.searches}, {"drops", n.drops}, {"dryers", n.dryer_loads}, {"squeaks", n.squeaks},
                          {"tails", n.tail_slips}, {"tucks", n.tail_tucks},
                          {"nods", n.naps}, {"dashes", n.dashes}, {"snatches", n.snatches}, {"doubles", n.sudden_looks}};
        Json& seen = state["stats"]["seen"] = Json::array();
        for (const bool searched : n.found_by_search) seen.push_back(searched ? "rummage" : "peek");
        state["fin"] = !run.finale ? Json()
                                   : Json{{"kind", run.finale->was_found ? "found" : "time"}, {"arrived", run.finale->since_arrival.has_value()},
                                       {"towel", std::clamp(run.finale->since_arrival.value_or(0) / Finale::TOWEL_AT, 0.0, 1.0)}, {"popped", run.finale->has_popped_out()}};
        if (run.ending && run.finale) state["end"]["kind"] = state["fin"]["kind"];
    }

    Json set_bot_habits(const Json& wanted) override {
        static constexpr std::string_view HABITS[] = {"careful", "hold", "idle"};
        const auto known = std::ranges::find(HABITS, wanted);
        if (known != std::end(HABITS)) run.bot_habits = BasketRun::BotHabits(known - HABITS);
        return HABITS[size_t(run.bot_habits)];
    }

    void add_operations() {
        const auto spot = [this](const Arguments& a, size_t i) { return size_t(std::clamp(a.integer(i, int(run.fip.spot)), 0, int(run.spots.size()) - 1)); };
        operations.add("spotXY", [this, spot](const Arguments& a) { return Json::array({run.spots[spot(a, 0)].x, run.spots[spot(a, 0)].rim_y - 20}); });
        operations.add("swipe", [this](const Arguments& a) { run.swipe(a.number(0, 1) < 0 ? -1 : 1); });
        // [what, where]: has the human do it at once
        operations.add("dbg_special", [this, spot](const Arguments& a) {
            const std::string what = a.text(0);
            if (what == "look") run.set_chores({{.task = Task::look, .seconds = 2.2, .first_gaze_x = a.number(1, run.fip_x())}});
            else if (what == "ask") run.search(spot(a, 1));
            else if (what == "drop") run.bring_washing(spot(a, 1));
            else if (what == "dryer") run.empty_dryer();
            else if (what == "fold") run.set_chores({{.task = Task::fold, .seconds = a.number(1, 4)}});
            else if (what == "squeak") run.squeak();
        });
        operations.add("dbg_set_sock", [this, spot](const Arguments& a) { return run.put_sock(spot(a, 0), a.number(1, 1) < 0 ? -1 : 1); });
        operations.add("dbg_set_time", [this](const Arguments& a) { run.play_t = std::max(0.0, run.level.time_limit - a.number(0)); });
        operations.add("dbg_set_drowsy", [this](const Arguments& a) { run.fip.drowsiness = a.number(0); });
        operations.add("dbg_set_tail", [this] { run.fip.is_tail_out = true; });
        operations.add("dbg_tune", [this](const Arguments& a) { read_record(run.level, a[0]); return record_json(run.level); });
    }

    HumanFigure human_;
    double up_ = 1;  // how far the Fip is out of the washing
};

}  // namespace basket_case

extern const GameEntry GAME_basket_case;
const GameEntry GAME_basket_case = game_entry<basket_case::BasketGame, basket_case::LEVELS>("basket_case", basket_case::SOUNDS);

}  // namespace tuft
