// Shows the mini-game "vazer_avuv": plays its sounds, draws its parts in the right order, and offers operations to
// programs that drive the game.
#include <algorithm>

#include "base/numbers.h"
#include "games/common/depth_sorter.h"
#include "games/common/game.h"
#include "games/vazer_avuv/picture.h"

namespace tuft {
namespace vazer_avuv {

static const SoundTable SOUNDS = {
    {"tiny",         {Tone{.hz = 3250, .seconds = 0.04, .volume = 0.025, .end_hz = 3600}}},
    {"crumb",        {Sfx{.tag = "crunch"}}},
    {"crumb_later",  {Sfx{.delay_ms = 120, .tag = "crunch"}}},
    {"squeak_later", {Sfx{.delay_ms = 250, .tag = "squeak"}}},
    {"tick",         {Tone{.hz = 1320, .seconds = 0.035, .volume = 0.035}}},
    {"snore_later",  {Tone{.delay_ms = 400, .hz = 110, .seconds = 0.5, .volume = 0.05, .end_hz = 90}}},
    {"win",          {Sfx{.tag = "win"}, Sfx{.delay_ms = 650, .tag = "brrrt"}}},
    {"fail",         {Sfx{.tag = "fail"}, Sfx{.delay_ms = 900, .tag = "meow"}}},
};

// Names for a program that drives the game, in the order of the enums.
static constexpr std::string_view FIP_STATE_NAMES[] = {"sit",  "creep", "crouch", "air",
                                                       "land", "catch", "miss",   "perch"};
static constexpr std::string_view MOUSE_STATE_NAMES[] = {"emerge", "run",     "pause", "grab",
                                                         "bopped", "scamper", "enter", "gone"};

class HuntGame final : public GameOf<HuntRun> {
public:
    explicit HuntGame(const GameOptions& options) : GameOf(options) { add_hunt_operations(); }

private:
    // ---- drawing ----

    void draw(Ctx& c) override {
        fip_.look_at(fip_gaze());
        fip_.update(fip_options(run), since_drawn());
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_room(c, run); });
        for (const Hole& hole : run.holes) draw_peeking_mouse(c, hole);
        for (const Mouse& mouse : run.mice) draw_mouse_shadow(c, mouse);
        draw_aim(c, run);
        draw_things_by_depth(c);
        draw_darkness(c, run);
        if (run.level.is_dark) draw_cached_layer(c, 1, [&](Ctx& c) { draw_fairy_lights(c, run); });
        draw_lamp(c);
        draw_effects(c, run.effects);
        for (const Mouse& mouse : run.mice)
            if (mouse.alarm_seconds_left > 0) draw_alarm(c, mouse.at - Vec2{0, 42 * depth_scale(mouse.at.y)});
        draw_without_shake(c, [&](Ctx& c) {
            draw_display(c, run);
            draw_cards(c, run);
        });
    }

    // Returns what the Fip looks at: the aim, the finger or a mouse. Returns nullopt if there is none of them.
    std::optional<Vec2> fip_gaze() const {
        if (const auto aim = run.aimed_point()) return aim;
        if (const auto finger = run.finger()) return finger;
        if (const Mouse* mouse = run.nearest_mouse(run.fip.at, 260)) return mouse->at - Vec2{0, 12};
        return std::nullopt;
    }

    // Draws everything that stands on the floor.
    void draw_things_by_depth(Ctx& c) {
        DepthSorter things;
        for (const MouseShelter& shelter : run.shelters) things.add(shelter.front, [&] { draw_shelter(c, shelter); });
        if (run.level.plate) things.add(run.level.plate->y, [&] { draw_cached_plate(c); });
        for (const Mouse& mouse : run.mice) things.add(mouse.at.y, [&] { draw_mouse(c, run, mouse); });
        if (run.comfort_toy) things.add(run.comfort_toy->y, [&] { draw_comfort_toy(c); });
        things.add(fip_depth(), [&] { draw_fip_figure(c, run, fip_); });
        things.paint();
    }

    // Returns the y by which the Fip is sorted. If the Fip is on a box or the dog, or leaps there, it is drawn in front
    // of that box or dog.
    double fip_depth() const {
        const Fip& fip = run.fip;
        const MouseShelter* shelter = fip.standing_on;
        if (!shelter && fip.flight) shelter = fip.flight->onto;
        const double shelter_depth = shelter ? shelter->front + 1 : 0;
        return std::max(fip.place().floor.y + 0.5, shelter_depth);
    }

    void draw_shelter(Ctx& c, const MouseShelter& shelter) {
        if (shelter.is_dog) draw_dog(c, shelter, run.dog_awake_seconds_left > 0, run.t);
        else c.draw_cached(hash_of("vazer box", shelter.x1, shelter.front), [&] { draw_box(c, shelter); });
    }

    void draw_cached_plate(Ctx& c) {
        c.draw_cached(hash_of("vazer plate", run.plate_biscuits),
                      [&] { draw_plate(c, *run.level.plate, run.plate_biscuits); });
    }

    void draw_comfort_toy(Ctx& c) {
        draw_mouse_figure(c, *run.comfort_toy, {.kind = MouseKind::decoy,
                                                .size = 1.9,
                                                .dir = -run.fip.turn.dir,
                                                .t = run.t,
                                                .is_running = true});
    }

    // ---- for a program that drives the game ----

    void add_state(Json& state) const override {
        Json mice = Json::array(), pounces = Json::array();
        for (const Mouse& mouse : run.mice) mice.push_back(mouse_state(mouse));
        for (const HuntRun::Pounce& pounce : run.pounce_log) pounces.push_back(pounce_state(pounce));
        state.update({{"caught", run.caught}, {"goal", run.level.goal}, {"misses", run.misses},
                      {"perfects", run.perfects}, {"decoys", run.decoys_caught}, {"stolen", run.stolen},
                      {"plate", run.plate_biscuits}, {"timeLeft", run.time_left()}, {"reachMax", run.level.max_reach},
                      {"assist", run.level.aim_assist}, {"mice", mice}, {"log", pounces}});
        const Fip& fip = run.fip;
        state["fip"] = json_point(fip.at, {{"state", FIP_STATE_NAMES[fip.state]}, {"power", fip.power},
                                           {"sweet", run.is_perfect_moment()}, {"dir", fip.turn.dir},
                                           {"turnK", fip.turn.progress}, {"crouchT", fip.crouch_t},
                                           {"paw", json_pair(fip.paws())}});
    }

    Json mouse_state(const Mouse& mouse) const {
        return {{"id", mouse.id}, {"kind", traits(mouse.kind).name}, {"x", mouse.at.x}, {"y", mouse.at.y},
                {"vx", mouse.velocity.x}, {"vy", mouse.velocity.y}, {"state", MOUSE_STATE_NAMES[mouse.state]},
                {"catchable", run.is_catchable(mouse)}, {"fleeing", mouse.is_fleeing},
                {"biscuit", mouse.has_biscuit}};
    }

    static Json pounce_state(const HuntRun::Pounce& pounce) {
        const auto to_hundredths = [](double v) { return round_half_up(100 * v) / 100; };
        return {{"t", to_hundredths(pounce.t)}, {"power", to_hundredths(pounce.power)},
                {"perfect", pounce.is_perfect}, {"tx", round_half_up(pounce.paws.x)},
                {"ty", round_half_up(pounce.paws.y)}};
    }

    // Adds the operations that only this game has:
    //   dbg_predict [id, seconds]  returns where that mouse will be, or null if there is no such mouse
    //   dbg_spawn [kind]           makes a mouse come out, and returns its id, or null for an unknown kind. Without a
    //                              kind, it is random.
    void add_hunt_operations() {
        operations.add("dbg_predict", [this](const Arguments& a) {
            const double seconds = std::clamp(a.number(1), 0.0, 60.0);
            for (const Mouse& mouse : run.mice)
                if (mouse.id == a.integer(0)) return json_pair(run.predicted_place(mouse, seconds));
            return Json();
        });
        operations.add("dbg_spawn", [this](const Arguments& a) {
            const std::string name = a.text(0);
            if (name.empty()) return Json(run.spawn().id);
            for (size_t i = 0; i < std::size(KINDS); i++)
                if (KINDS[i].name == name) return Json(run.spawn(MouseKind(i)).id);
            return Json();
        });
    }

    FipFigure fip_;
};

}  // namespace vazer_avuv

extern const GameEntry GAME_vazer_avuv;
const GameEntry GAME_vazer_avuv =
    game_entry<vazer_avuv::HuntGame, vazer_avuv::LEVELS>("vazer_avuv", vazer_avuv::SOUNDS);

}  // namespace tuft
