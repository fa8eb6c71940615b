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


class VazerGame final : public GameOf<HuntRun> {
public:
    explicit VazerGame(const GameOptions& options) : GameOf(options) { add_operations(); }

private:
    void draw(Ctx& c) override {
        const Mouse* const seen = run.nearest_mouse(run.fip.at, 260);
        fip_.look_at(run.aim() ? run.aim() : run.finger() ? run.finger() : seen ? std::optional(seen->at - Vec2{0, 12}) : std::nullopt);
        fip_.update(fip_shown(run), since_drawn());
        draw_cached_layer(c, 0, [&](Ctx& c) { paint_room(c, run); });
        for (const Hole& hole : run.holes) paint_peeking(c, hole);
        for (const Mouse& mouse : run.mice)
            if (mouse.state != Mouse::enters && mouse.opacity > 0) soft_shadow(c, mouse.at.x, mouse.at.y + 1, 20 * depth_scale(mouse.at.y), 4.5 * depth_scale(mouse.at.y), 0.2 * mouse.opacity);
        paint_aim(c, run);
        paint_things(c);
        paint_night(c, run);
        if (run.level.is_dark) draw_cached_layer(c, 1, [&](Ctx& c) { paint_lights(c, run); });
        paint_lamp(c);
        draw_effects(c, run.effects);
        for (const Mouse& mouse : run.mice)
            if (mouse.alarm_left > 0) paint_alarm(c, mouse.at - Vec2{0, 42 * depth_scale(mouse.at.y)});
        draw_without_shake(c, [&](Ctx& c) {
            paint_display(c, run);
            paint_cards(c, run);
        });
    }

    // What stands farther down covers what stands behind it.
    void paint_things(Ctx& c) {
        DepthSorter things;
        for (const Cover& cover : run.covers) {
            things.add(cover.front, [&] {
                if (cover.is_dog) paint_dog(c, cover, run.dog_awake_left > 0, run.t);
                else c.draw_cached(hash_of("vazer box", cover.x1, cover.front), [&] { paint_box(c, cover); });
            });
        }
        const auto draw_plate = [&] {
            c.draw_cached(hash_of("vazer plate", run.plate_biscuits), [&] { paint_plate(c, *run.level.plate, run.plate_biscuits); });
        };
        if (run.level.plate) things.add(run.level.plate->y, draw_plate);
        for (const Mouse& mouse : run.mice) things.add(mouse.at.y, [&] { paint_mouse(c, run, mouse); });
        if (run.comfort_toy) things.add(run.comfort_toy->y, [&] { paint_mouse_shape(c, *run.comfort_toy, {.kind = MouseKind::decoy, .size = 1.9, .dir = -run.fip.turn.dir, .t = run.t, .running = true}); });
        const Cover* const on = run.fip.standing_on ? run.fip.standing_on : run.fip.flight ? run.fip.flight->onto : nullptr;
        things.add(std::max(run.fip.place().floor.y + 0.5, on ? on->front + 1 : 0), [&] { paint_fip(c, run, fip_); });
        things.paint();
    }

    // ---- for an outside driver

    void add_state(Json& state) const override {
        static constexpr std::string_view FIP[] = {"sit", "creep", "crouch", "air", "land", "catch", "miss", "perch"};
        static constexpr std::string_view MOUSE[] = {"emerge", "run", "pause", "grab", "bopped", "scamper", "enter", "gone"};
        const Fip& fip = run.fip;
        Json mice = Json::array(), log = Json::array();
        for (const Mouse& mouse : run.mice) {
            mice.push_back({{"id", mouse.id}, {"kind", traits(mouse.kind).name}, {"x", mouse.at.x}, {"y", mouse.at.y},
                            {"vx", mouse.velocity.x}, {"vy", mouse.velocity.y}, {"state", MOUSE[mouse.state]},
                            {"catchable", run.is_catchable(mouse)}, {"fleeing", mouse.is_fleeing}, {"biscuit", mouse.has_biscuit}});
        }
        const auto hundredths = [](double v) { return round_half_up(100 * v) / 100; };
        for (const auto& [t, power, perfect, paws] : run.pounce_log)
            log.push_back({{"t", hundredths(t)}, {"power", hundredths(power)}, {"perfect", perfect},
                           {"tx", round_half_up(paws.x)}, {"ty", round_half_up(paws.y)}});
        state.update({{"caught", run.caught}, {"goal", run.level.goal}, {"misses", run.misses},
                      {"perfects", run.perfects}, {"decoys", run.decoys_caught}, {"stolen", run.stolen}, {"plate", run.plate_biscuits},
                      {"timeLeft", run.time_left()}, {"reachMax", run.level.max_reach}, {"assist", run.level.aim_assist},
                      {"mice", mice}, {"log", log}});
        state["fip"] = json_point(fip.at, {{"state", FIP[fip.state]}, {"power", fip.power}, {"sweet", run.is_sweet_moment()},
                                           {"dir", fip.turn.dir}, {"turnK", fip.turn.progress},
                                           {"crouchT", fip.crouch_t}, {"paw", json_pair(fip.paws())}});
    }

    void add_operations() {
        // [id, seconds]: where that mouse will be
        operations.add("dbg_predict", [this](const Arguments& a) {
            for (const Mouse& mouse : run.mice)
                if (mouse.id == a.integer(0)) return json_pair(run.predicted_place(mouse, std::clamp(a.number(1), 0.0, 60.0)));
            return Json();
        });
        // [kind]: brings one out and tells its id; nothing for a kind that there isn't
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
const GameEntry GAME_vazer_avuv = game_entry<vazer_avuv::VazerGame, vazer_avuv::LEVELS>("vazer_avuv", vazer_avuv::SOUNDS);

}  // namespace tuft
