#include <cmath>

#include "art/effects.h"
#include "base/record_json.h"
#include "games/common/game.h"
#include "games/deradodo_vadavod/picture.h"
#include "games/deradodo_vadavod/pieces.h"

namespace tuft {
namespace deradodo_vadavod {

static const SoundTable SOUNDS = {
    {"hop",       {Sfx{.tag = "hop", .volume = 0.5}}},
    {"land",      {Sfx{.tag = "land", .volume = 0.5}}},
    {"thump",     {Sfx{.tag = "thump", .volume = 0.8}}},
    {"footsteps", {Sfx{.tag = "footsteps", .volume = 0.18}}},
    {"crash",     {Sfx{.tag = "crash", .volume = 0.55}}},
    {"squeak",    {Sfx{.tag = "squeak", .volume = 0.7}}},
    {"rustle",    {Sfx{.tag = "rustle", .volume = 0.6}}},
    {"creak",     {Tone{.hz = 185, .seconds = 0.32, .wave = Wave::sawtooth, .volume = 0.035, .end_hz = 118},
                   Tone{.delay_ms = 120, .hz = 150, .seconds = 0.22, .wave = Wave::sawtooth, .volume = 0.025,
                        .end_hz = 104}}},
    {"coin",      {Sfx{.tag = "coin", .volume = 0.45}}},
    {"hmm",       {Sfx{.tag = "hmm", .volume = 0.9}}},
    {"brrrt",     {Sfx{.tag = "brrrt", .volume = 0.7}}},
};

class NightGame final : public GameOf<NightRun> {
public:
    explicit NightGame(const GameOptions& options) : GameOf(options) { add_operations(); }

private:
    void draw(Ctx& c) override {
        fip_.update(fip_shown(run), since_drawn());
        {
            const auto kept = c.scoped_save();
            const Transform stage = c.device_transform();
            c.translate((std::round(stage.e - stage.a * run.camera) - stage.e) / stage.a, 0);  // the house moves by whole pixels
            draw_house(c);
        }
        draw_without_shake(c, [&](Ctx& c) {
            paint_foreground(c, run);
            draw_cached_layer(c, 0, [&](Ctx& c) { vignette(c, view(), 0.3); });
            paint_display(c, run);
            paint_tutorial(c, run);
            paint_cards(c, run);
        });
    }

    void draw_house(Ctx& c) {
        const Rect seen = {view().x + run.camera - 6, view().y - 6, view().w + 12, view().h + 12};  // as far as it shakes
        upstairs_.draw(c, run.fit, seen.x, seen.right());
        hall_.draw(c, run.fit, seen.x, seen.right());
        if (!hall_.go_on(c, run.fit)) upstairs_.go_on(c, run.fit);
        const auto in_sight = [&](double x0, double x1) { return x1 > seen.x && x0 < seen.right(); };
        const double human = run.house.human_x;
        if (in_sight(human - 250, human + 170)) paint_human(c, run);
        if (in_sight(human - 70, human + 270)) paint_quiet_zone(c, run);
        const auto things = [&](auto&& which) {
            for (const Thing& thing : run.hall.things)
                if (which(thing.kind) && in_sight(thing.x0 - 20, thing.x1 + thing.off.x + 130)) paint_thing(c, thing, run.t);  // a basket's laundry lies beside it
        };
        things([](Thing::Kind kind) { return kind == Thing::board; });
        things([](Thing::Kind kind) { return kind != Thing::board && kind != Thing::coats; });
        for (const Treat& treat : run.hall.treats)
            if (in_sight(treat.at.x - 20, treat.at.x + 20)) paint_treat(c, treat, run.t);
        paint_rings(c, run);
        draw_effects(c, run.effects);
        paint_fip(c, run, fip_);
        things([](Thing::Kind kind) { return kind == Thing::coats; });  // it slinks behind them
    }

    // ---- for an outside driver

    static Json told(const NightRun::Ahead& thing, double from) {
        static constexpr std::string_view KINDS[] = {"shoe", "toy", "basket", "creak", "coats"};
        Json told = {{"kind", KINDS[thing.kind]}, {"x0", thing.x0}, {"x1", thing.x1}, {"top", thing.top}, {"d", thing.x0 - from}};
        if (thing.kind == Thing::coats) told["bottom"] = thing.hem;
        return told;
    }

    void add_state(Json& state) const override {
        const Fip& fip = run.fip;
        state.update({{"noise", run.noise}, {"maxNoise", run.loudest}, {"crashes", run.crashes}, {"creaks", run.creaks}, {"thumps", run.thumps},
                      {"bis", run.biscuits_earned}, {"earned", run.biscuits_earned}, {"bisTotal", run.hall.treats.size()}, {"progress", run.progress()},
                      {"slow", run.slow}, {"tut", run.tutorial}});
        state["fip"] = json_point(fip.at, {{"vy", fip.fall_speed}, {"ground", fip.on_ground}, {"slink", fip.slinks}, {"speed", fip.speed},
                                      {"dir", fip.dir}, {"apex", fip.highest}, {"plat", fip.basket != nullptr}, {"stumble", fip.stumbles > 0},
                                      {"groundY", run.hall.floor_at(fip.at.x)}});
    }

    Json set_bot_habits(const Json& wanted) override {
        read_record(run.bot_habits, wanted);
        return record_json(run.bot_habits);
    }

    void add_operations() {
        // [count]: what lies ahead of the Fip
        operations.add("ahead", [this](const Arguments& a) {
            Json list = Json::array();
            for (const NightRun::Ahead& thing : run.ahead(size_t(std::clamp(a.number(0, 4), 0.0, 999.0)))) list.push_back(told(thing, run.fip.front()));
            return list;
        });
        operations.add("coins", [this] {
            Json list = Json::array();
            for (const Treat& treat : run.hall.treats) {
                const double high = run.hall.floor_at(treat.at.x) - treat.at.y;
                list.push_back(json_point(treat.at, {{"got", treat.eaten}, {"k", high < 40 ? "o" : high < 100 ? "^" : "*"}}));
            }
            return list;
        });
        operations.add("end_x", [this] { return run.hall.bed; });
        operations.add("consts", [] {
            return Json{{"W", SETTINGS.stage.w}, {"H", SETTINGS.stage.h}, {"FLOOR", GROUND_Y}, {"CELL", CELL}, {"STEP", STEP}, {"GRAV", GRAVITY}, {"V0", LEAP},
                        {"HOLD_G", CARRIED}, {"HOLD_T", CARRIED_FOR}, {"MX", BEHIND}, {"SLINK_MIN", LEAST_SLINK}, {"THUMP_H", HARD_FALL}};
        });
        operations.add("bot_params", [](const Arguments& a) { return record_json(bot_habits_for(a.integer(0))); });
        operations.add("dbg_skip_ready", [this] { run.be_ready(); });
        operations.add("set_noise", [this](const Arguments& a) { run.set_noise(a.number(0)); });
        operations.add("teleport", [this](const Arguments& a) { run.put_at(a.number(0)); });
    }

    // Upstairs each room is a piece; the hall has no such borders.
    static std::vector<double> room_edges(const House& house) {
        std::vector<double> edges = {house.rooms.front().x0 - BEYOND};
        for (const Room& room : house.rooms) edges.push_back(room.x1);
        edges.back() += BEYOND;
        return edges;
    }
    static std::vector<double> hall_edges(const House& house) {
        constexpr double WIDE = 200;
        std::vector<double> edges = {house.rooms.front().x0 - BEYOND};
        while (edges.back() < house.rooms.back().x1 + BEYOND) edges.push_back(edges.back() + WIDE);
        return edges;
    }

    Pieces upstairs_{room_edges(run.house), [this](Ctx& c, const Rect& part) { paint_upstairs(c, run, part); }};
    Pieces hall_{hall_edges(run.house), [this](Ctx& c, const Rect& part) { paint_hall(c, run, part); }};
    FipFigure fip_;
};

}  // namespace deradodo_vadavod

extern const GameEntry GAME_deradodo_vadavod;
const GameEntry GAME_deradodo_vadavod =
    game_entry<deradodo_vadavod::NightGame, deradodo_vadavod::LEVELS>("deradodo_vadavod", deradodo_vadavod::SOUNDS);

}  // namespace tuft
