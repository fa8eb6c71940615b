#include "art/effects.h"
#include "games/hoover/driver_operations.h"
#include "games/hoover/ride/picture.h"

namespace tuft::hoover {

static constexpr std::string_view ROBOT_STATES[] = {
    "start", "drive", "bump", "spin", "jam", "dock", "undock", "stuck", "cliff", "wait",
};
static constexpr std::string_view TITLES[] = {"Yee-haw!", "Smooth ride!", "Captain Fip!"};  // by stars

namespace {

class RideGame final : public GameOf<RideRun> {
public:
    explicit RideGame(const GameOptions& options) : GameOf(options) { add_operations(); }

private:
    void draw(Ctx& c) override {
        const Ride& ride = run.ride;
        draw_cached_layer(c, 0, [&](Ctx& c) { paint_room(c, run); });
        paint_ride_floor(c, run);
        paint_hinted_way(c, run);
        DepthSorter things;
        add_furniture(things, c, run.t, {.gap = ride.level.under, .open_stairs = ride.level.stairs, .dock_busy = ride.robot.state == Robot::docks});
        add_riders(things, c, run);
        things.paint();
        paint_toys_behind(c, run);
        draw_effects(c, run.effects);
        paint_robots_word(c, run);
        paint_hint(c, run);
        draw_without_shake(c, [&](Ctx& c) {
            paint_ride_display(c, run);
            paint_end(c, run, TITLES, "Grabbed");
            paint_lessons(c, run, ride.level.lessons, [this](Ctx& c, Lesson lesson, double t) { paint_ride_lesson(c, run, lesson, t); });
        });
    }

    void update_looped_sounds(bool quiet) override { hum_.update(run, quiet); }

    void add_state(Json& state) const override {
        const Ride& ride = run.ride;
        const Robot& robot = ride.robot;
        state.update({{"mode", "rodeo"}, {"got", ride.caught}, {"total", ride.toys.size()}, {"lost", ride.lost}, {"hiccups", ride.hiccups}, {"falls", ride.falls},
                      {"bumps", ride.bumps}, {"spins", ride.spins}, {"bat", ride.battery}, {"fipOn", ride.fip.aboard}, {"over", ride.over}});
        add_shared_state(state, run, hum_);
        Json& toys = state["toys"] = Json::array();
        for (const Ride::Item& toy : ride.toys)
            if (toy.state == Ride::Item::lies) toys.push_back(json_pair(toy.at));
        state["robot"] = {{"u", robot.at.x}, {"v", robot.at.y}, {"a", robot.heading},
                          {"mode", ROBOT_STATES[robot.state]}};
        state["steer"] = ride.wish ? Json{{"hold", ride.wish->held}, {"u", ride.wish->to.x}, {"v", ride.wish->to.y}} : Json();
    }

    void add_full_state(Json& all) const override {
        static constexpr std::string_view STATES[] = {"floor", "got", "gone"};
        const Ride& ride = run.ride;
        Json items = Json::array(), socks = Json::array();
        for (const Ride::Item& toy : ride.toys)
            items.push_back({{"u", toy.at.x}, {"v", toy.at.y}, {"kind", TOY_NAMES[int(toy.kind)]}, {"state", STATES[toy.state]}});
        for (const Ride::Sock& sock : ride.socks) socks.push_back({{"u", sock.at.x}, {"v", sock.at.y}, {"jams", sock.jams}});
        all["st"] = {{"t", ride.t}, {"phase", all["logic"]}, {"items", items}, {"socks", socks}, {"robot", all["robot"]}, {"bat", ride.battery},
                     {"rival", ride.rival ? Json{{"u", ride.rival->at.x}, {"v", ride.rival->at.y}} : Json()}};
    }

    void add_operations() {
        add_shared_operations(*this);
        operations.add("fip_pt", [this] { return view_point(on_stage(run.ride.robot.at) - Vec2{0, 30}); });
        // the battery is empty
        operations.add("dbg_finish_now", [this] {
            if (run.phase == Run::Phase::play) run.ride.battery = std::min(run.ride.battery, 0.001);
        });
        // where a point of the floor [u, v] lies, the robot, and where the built-in player would hold the finger now
        operations.add("floor_pt", [this](const Arguments& a) { return view_point(on_stage({a.number(0), a.number(1)})); });
        operations.add("robot_pt", [this] { return view_point(on_stage(run.ride.robot.at)); });
        operations.add("bot_steer", [this] {
            const auto at = run.next_lean();
            return at ? view_point(*at) : Json();
        });
        // "spin", "jam", "cliff", "stuck" or "dock"
        operations.add("dbg_force", [this](const Arguments& a) {
            static constexpr std::string_view MISHAPS[] = {"spin", "jam", "cliff", "stuck", "dock"};
            const auto what = std::ranges::find(MISHAPS, a.text(0));
            if (what != std::end(MISHAPS)) run.ride.bring_on(Ride::Mishap(what - std::begin(MISHAPS)));
        });
    }

    HumVoice hum_{HumVoice::robot};
};

}  // namespace

std::unique_ptr<Game> start_ride(const GameOptions& options) { return make_game<RideGame>(options); }

}  // namespace tuft::hoover
