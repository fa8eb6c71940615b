// Shows the mini-game "deradodo_vadavod": plays its sounds, draws its parts in the right order, and offers operations
// to programs that drive the game.
#include <cmath>

#include "art/effects.h"
#include "base/record_json.h"
#include "games/common/game.h"
#include "games/deradodo_vadavod/picture.h"
#include "games/deradodo_vadavod/wide_picture.h"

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

// Names for a program that drives the game, in the order of Thing::Kind.
static constexpr std::string_view THING_NAMES[] = {"shoe", "toy", "basket", "creak", "coats"};

class NightGame final : public GameOf<NightRun> {
public:
    explicit NightGame(const GameOptions& options) : GameOf(options) { add_night_operations(); }

private:
    // ---- drawing ----

    void draw(Ctx& c) override {
        fip_.update(fip_options(run), since_drawn());
        {
            const auto kept = c.scoped_save();
            scroll_to_camera(c);
            draw_house(c);
        }
        draw_without_shake(c, [&](Ctx& c) {
            draw_foreground(c, run);
            draw_cached_layer(c, 0, [&](Ctx& c) { vignette(c, view(), 0.3); });
            draw_display(c, run);
            draw_tutorial(c, run);
            draw_cards(c, run);
        });
    }

    // Moves the house by whole pixels, as WidePicture::draw() needs it.
    void scroll_to_camera(Ctx& c) const {
        const Transform stage = c.device_transform();
        const double house_x = std::round(stage.e - stage.a * run.camera_x);  // in pixels
        c.translate((house_x - stage.e) / stage.a, 0);
    }

    void draw_house(Ctx& c) {
        constexpr double SHAKE_MARGIN = 6;
        const double left = view().x + run.camera_x - SHAKE_MARGIN;
        const double right = left + (view().w + 2 * SHAKE_MARGIN);
        const auto is_in_view = [&](double x0, double x1) { return x1 > left && x0 < right; };

        upstairs_.draw(c, run.fit, left, right);
        hall_.draw(c, run.fit, left, right);
        if (!hall_.record_next(c, run.fit)) upstairs_.record_next(c, run.fit);
        const double human_x = run.house.human_x;
        if (is_in_view(human_x - 250, human_x + 170)) draw_human(c, run);
        if (is_in_view(human_x - 70, human_x + 270)) draw_quiet_zone(c, run);

        // Draws all things of the kinds for which `is_drawn` returns true.
        const auto draw_things = [&](auto&& is_drawn) {
            for (const Thing& thing : run.hall.things) {
                const double right_edge = thing.x1 + thing.offset.x + 130;  // a tipped basket's laundry is beside it
                if (is_drawn(thing.kind) && is_in_view(thing.x0 - 20, right_edge)) draw_thing(c, thing, run.t);
            }
        };
        draw_things([](Thing::Kind kind) { return kind == Thing::board; });
        draw_things([](Thing::Kind kind) { return kind != Thing::board && kind != Thing::coats; });
        for (const FloatingBiscuit& biscuit : run.hall.biscuits)
            if (is_in_view(biscuit.at.x - 20, biscuit.at.x + 20)) draw_floating_biscuit(c, biscuit, run.t);
        draw_noise_rings(c, run);
        draw_effects(c, run.effects);
        draw_fip_figure(c, run, fip_);
        draw_things([](Thing::Kind kind) { return kind == Thing::coats; });  // the Fip slinks behind them
    }

    // Returns the x of the borders between the pieces in which the rooms upstairs are recorded: one piece per room.
    static std::vector<double> room_edges(const House& house) {
        std::vector<double> edges = {house.rooms.front().x0 - OUTER_ROOM_EXTRA_WIDTH};
        for (const Room& room : house.rooms) edges.push_back(room.x1);
        edges.back() += OUTER_ROOM_EXTRA_WIDTH;
        return edges;
    }
    // Returns the x of the borders between the pieces of the hall. All these pieces are equally wide.
    static std::vector<double> hall_edges(const House& house) {
        constexpr double PIECE_WIDTH = 200;
        const double end = house.rooms.back().x1 + OUTER_ROOM_EXTRA_WIDTH;
        std::vector<double> edges = {house.rooms.front().x0 - OUTER_ROOM_EXTRA_WIDTH};
        while (edges.back() < end) edges.push_back(edges.back() + PIECE_WIDTH);
        return edges;
    }

    // ---- for a program that drives the game ----

    // Adds the operations that only this game has:
    //   ahead [count]          the next obstacles, by default four; `d` is the distance from the Fip's front
    //   coins                  all biscuits in the hall
    //   end_x                  where the Fip's bed is
    //   consts                 measures of the hall and of a leap
    //   bot_params [seed]      the built-in player's habits for a seed
    //   dbg_skip_ready         lets the Fip start running at once
    //   set_noise [noise]      sets the noise, 0 to 99.9
    //   teleport [x]           puts the Fip somewhere else in the hall
    void add_night_operations() {
        operations.add("ahead", [this](const Arguments& a) {
            const auto count = size_t(std::clamp(a.number(0, 4), 0.0, 999.0));
            Json list = Json::array();
            for (const auto& obstacle : run.obstacles_ahead(count)) list.push_back(obstacle_state(obstacle));
            return list;
        });
        operations.add("coins", [this] {
            Json list = Json::array();
            for (const FloatingBiscuit& biscuit : run.hall.biscuits) list.push_back(biscuit_state(biscuit));
            return list;
        });
        operations.add("end_x", [this] { return run.hall.fip_bed_x; });
        operations.add("consts", [] {
            return Json{{"W", SETTINGS.stage.w}, {"H", SETTINGS.stage.h}, {"FLOOR", GROUND_Y}, {"CELL", CELL_WIDTH},
                        {"STEP", STAIR_HEIGHT}, {"GRAV", GRAVITY}, {"V0", LEAP_SPEED}, {"HOLD_G", HELD_GRAVITY_SHARE},
                        {"HOLD_T", MAX_HOLD_SECONDS}, {"MX", VIEW_BEHIND_FIP}, {"SLINK_MIN", MIN_SLINK_SECONDS},
                        {"THUMP_H", LOUD_FALL_HEIGHT}};
        });
        operations.add("bot_params", [](const Arguments& a) { return record_json(bot_habits_for(a.integer(0))); });
        operations.add("dbg_skip_ready", [this] { run.start_running_now(); });
        operations.add("set_noise", [this](const Arguments& a) { run.set_noise(a.number(0)); });
        operations.add("teleport", [this](const Arguments& a) { run.place_fip(a.number(0)); });
    }

    Json obstacle_state(const NightRun::Obstacle& obstacle) const {
        Json state = {{"kind", THING_NAMES[obstacle.kind]}, {"x0", obstacle.x0}, {"x1", obstacle.x1},
                      {"top", obstacle.top}, {"d", obstacle.x0 - run.fip.front()}};
        if (obstacle.kind == Thing::coats) state["bottom"] = obstacle.hem;
        return state;
    }

    // Describes a biscuit, with the character that it has in Level::biscuits.
    Json biscuit_state(const FloatingBiscuit& biscuit) const {
        const double height = run.hall.floor_at(biscuit.at.x) - biscuit.at.y;
        std::string_view symbol = "*";
        if (height < 100) symbol = "^";
        if (height < 40) symbol = "o";
        return json_point(biscuit.at, {{"got", biscuit.is_eaten}, {"k", symbol}});
    }

    void add_state(Json& state) const override {
        const Fip& fip = run.fip;
        state.update({{"noise", run.noise}, {"maxNoise", run.max_noise}, {"crashes", run.crashes},
                      {"creaks", run.creaks}, {"thumps", run.thumps}, {"bis", run.biscuits_earned},
                      {"earned", run.biscuits_earned}, {"bisTotal", run.hall.biscuits.size()},
                      {"progress", run.progress()}, {"slow", run.time_factor}, {"tut", run.in_tutorial}});
        state["fip"] = json_point(fip.at, {{"vy", fip.fall_speed}, {"ground", fip.on_ground},
                                           {"slink", fip.is_slinking}, {"speed", fip.speed},
                                           {"dir", fip.dir}, {"apex", fip.peak_y},
                                           {"plat", fip.basket != nullptr}, {"stumble", fip.stumble_seconds_left > 0},
                                           {"groundY", run.hall.floor_at(fip.at.x)}});
    }

    Json set_bot_habits(const Json& wanted) override {
        read_record(run.bot_habits, wanted);
        return record_json(run.bot_habits);
    }

    WidePicture upstairs_{room_edges(run.house), [this](Ctx& c, const Rect& part) { draw_upstairs(c, run, part); }};
    WidePicture hall_{hall_edges(run.house), [this](Ctx& c, const Rect& part) { draw_hall(c, run, part); }};
    FipFigure fip_;
};

}  // namespace deradodo_vadavod

extern const GameEntry GAME_deradodo_vadavod;
const GameEntry GAME_deradodo_vadavod =
    game_entry<deradodo_vadavod::NightGame, deradodo_vadavod::LEVELS>("deradodo_vadavod", deradodo_vadavod::SOUNDS);

}  // namespace tuft
