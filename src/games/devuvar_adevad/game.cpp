// Shows the mini-game "devuvar_adevad": plays its sounds, draws its parts in the right order, and offers operations to
// programs that drive the game.
#include "base/hash.h"
#include "base/record_json.h"
#include "figures/human.h"
#include "games/common/game.h"
#include "games/devuvar_adevad/picture.h"

namespace tuft {
namespace devuvar_adevad {

static Tone chime(double delay_ms, double hz) {
    return {.delay_ms = delay_ms, .hz = hz, .seconds = 0.25, .wave = Wave::triangle, .volume = 0.07};
}

static const SoundTable SOUNDS = {
    {"grab",      {Sfx{.tag = "coin"}, Sfx{.delay_ms = 90, .tag = "meow"}}},
    {"land",      {Tone{.hz = 160, .seconds = 0.1, .volume = 0.12, .end_hz = 80}}},
    {"whiff",     {Tone{.hz = 260, .seconds = 0.15, .volume = 0.06, .end_hz = 180}}},
    {"boing",     {Tone{.hz = 330, .seconds = 0.18, .volume = 0.05, .end_hz = 620}}},
    {"boing_big", {Tone{.hz = 300, .seconds = 0.3, .volume = 0.07, .end_hz = 700}}},
    {"bell",      {chime(0, 1568), chime(70, 2093), chime(140, 1760), chime(210, 2349)}},
};

class FeatherGame final : public GameOf<FeatherRun> {
public:
    explicit FeatherGame(const GameOptions& options) : GameOf(options) {
        // Returns the state of the feather with this index, or null.
        operations.add("feather", [this](const Arguments& a) {
            const double i = a.number(0);
            const bool exists = i >= 0 && i < double(run.feathers.size());
            return exists ? feather_state(run.feathers[size_t(i)]) : Json();
        });
        // Returns the speed at which the Fip would begin a leap with this power (0 to 1) from its present place.
        operations.add("jump_power", [this](const Arguments& a) {
            return Json{{"vy", FeatherRun::leap_speed_up(a.number(0))}, {"vx", run.leap_speed_sideways(a.number(0))}};
        });
        // Returns the habits of the built-in player with this seed.
        operations.add("bot_params", [](const Arguments& a) { return record_json(bot_habits_for(a.integer(0))); });
        // Returns the position of the "done" button in the view.
        operations.add("done_button", [this] { return view_point(run.done_button()); });
        // Sets how many seconds are left in the level.
        operations.add("set_time", [this](const Arguments& a) { run.time_left = std::max(0.0, a.number(0)); });
        operations.add("hold_still", [this] { run.hold_still(); });
    }

private:
    void draw(Ctx& c) override {
        const double draught = run.level.draught;
        draw_cached_layer(c, 0, [&](Ctx& c) {
            draw_room(c, view(), hud_top());
            if (draught == 0) draw_curtains(c, 0, 0);
            draw_furniture(c);
        });
        if (draught > 0) {
            draw_curtains(c, std::clamp(run.wind / draught, -1.0, 1.0), run.t);
            draw_gusts(c, run);
        }
        // A hidden toy is behind the human, so it is drawn first.
        const bool is_toy_hidden = run.wand.aim.hidden;
        if (is_toy_hidden) draw_toy(c, run);
        if (!run.is_spring) draw_human(c);
        if (!is_toy_hidden) draw_toy(c, run);
        if (!run.is_spring) draw_hand(c, SKINS[run.options.human_look.skin]);
        draw_hints(c, run);
        draw_fip_in_lounge(c, run);
        draw_effects(c, run.effects);

        draw_without_shake(c, [&](Ctx& c) {
            vignette(c, view());
            // Everything that changes the picture of the static display must be part of the key.
            const uint64_t key = hash_of("feather display", run.caught, run.misses == 0, run.has_full_ride, run.lost(),
                                         hud_top(), run.level.goal);
            c.draw_cached(key, [&] { draw_static_display(c, run); });
            draw_display(c, run);
            draw_cards(c, run);
        });
    }

    void draw_human(Ctx& c) {
        static constexpr HumanMood FACES[] = {HumanMood::relaxed, HumanMood::bliss,
                                              HumanMood::wide_eyed, HumanMood::suspicious};  // in the order of Mood
        const Human& human = run.human;
        draw_seated_human(c, {.look = run.options.human_look,
                              .x = HUMAN_X,
                              .y = GROUND_Y,
                              .t = human.t,
                              .mood = FACES[int(human.mood)],
                              .gaze = human.gaze});
    }

    Json set_bot_habits(const Json& wanted) override {
        read_record(run.bot_habits, wanted);
        return record_json(run.bot_habits);
    }

    Json feather_state(const Feather& feather) const {
        Json state = {{"vx", feather.velocity.x},
                      {"vy", feather.velocity.y},
                      {"phi", feather.angle},
                      {"w", feather.angular_speed},
                      {"grabbable", run.can_be_caught(feather)},
                      {"tip", json_point(run.wand.tip)}};
        state.update(json_point(feather.at));
        return state;
    }

    Json fip_state() const {
        const Fip& fip = run.fip;
        Json state = {{"ground", fip.on_ground},
                      {"crouch", fip.crouch_t},
                      {"hang", fip.ride.has_value()},
                      {"carry", fip.carried.has_value()},
                      {"dir", fip.turn.dir},
                      {"jumping", fip.is_leaping}};
        state.update(json_point(fip.at));
        return state;
    }

    void add_state(Json& state) const override {
        // in the order of Move::Kind and Mood
        static constexpr const char* MOVES[] = {"sway", "dip", "fake", "hide", "whisk", "reel", "ride"};
        static constexpr const char* MOODS[] = {"play", "bliss", "watch", "warn"};
        Json feathers = Json::array();
        for (const Feather& feather : run.feathers) feathers.push_back(feather_state(feather));
        state.update({{"mode", run.is_spring ? "spring" : "human"},
                      {"grabs", run.caught},
                      {"goal", run.level.goal},
                      {"whiffs", run.misses},
                      {"rides", run.rides},
                      {"fullRide", run.has_full_ride},
                      {"earned", run.biscuits_earned},
                      {"timeLeft", run.time_left},
                      {"move", MOVES[run.wand.move.kind]},
                      {"human", MOODS[int(run.human.mood)]},
                      {"fip", fip_state()},
                      {"feathers", feathers},
                      {"bell", run.bell ? json_point(run.bell->at) : Json()}});
    }
};

}  // namespace devuvar_adevad

extern const GameEntry GAME_devuvar_adevad;
const GameEntry GAME_devuvar_adevad =
    game_entry<devuvar_adevad::FeatherGame, devuvar_adevad::LEVELS>("devuvar_adevad", devuvar_adevad::SOUNDS);

}  // namespace tuft
