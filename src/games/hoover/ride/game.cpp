// Shows the mode "rodeo", and offers operations to programs that drive the game.
#include "art/effects.h"
#include "games/hoover/driver_operations.h"
#include "games/hoover/ride/picture.h"

namespace tuft::hoover {

static constexpr std::string_view TITLES[] = {"Yee-haw!", "Smooth ride!", "Captain Fip!"};  // for 1, 2 and 3 stars

// Names for a program that drives the game, in the order of Robot::State, Ride::Toy::State and Ride::Incident.
static constexpr std::string_view ROBOT_STATES[] = {
    "start", "drive", "bump", "spin", "jam", "dock", "undock", "stuck", "cliff", "wait",
};
static constexpr std::string_view TOY_STATES[] = {"floor", "got", "gone"};
static constexpr std::string_view INCIDENTS[] = {"spin", "jam", "cliff", "stuck", "dock"};

// Returns a point of the floor, in floor units.
static Json floor_point(Vec2 at) { return {{"u", at.x}, {"v", at.y}}; }

namespace {

class RideGame final : public GameOf<RideRun> {
public:
    explicit RideGame(const GameOptions& options) : GameOf(options) {
        add_shared_operations(*this);
        add_position_operations();
        add_event_operations();
    }

private:
    // ---- drawing and sound ----

    void draw(Ctx& c) override {
        const Ride& ride = run.ride;
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_room(c, run); });
        draw_ride_floor(c, run);
        draw_hinted_way(c, run);
        DepthSorter things;
        add_furniture(things, c, run.t, {.has_raised_sofa = ride.level.has_raised_sofa,
                                         .has_open_stairs = ride.level.has_open_stairs,
                                         .is_charging = ride.robot.state == Robot::docked});
        add_riders(things, c, run);
        things.paint();
        draw_toys_behind_armchair(c, run);
        draw_effects(c, run.effects);
        draw_robot_speech(c, run);
        draw_hinting_hand(c, run);
        draw_without_shake(c, [&](Ctx& c) {
            draw_ride_panel(c, run);
            draw_ending(c, run, TITLES, "Grabbed");
            const auto draw_film = [this](Ctx& c, Lesson lesson, double t) { draw_ride_lesson(c, run, lesson, t); };
            draw_lessons(c, run, ride.level.lessons, draw_film);
        });
    }

    void update_looped_sounds(bool quiet) override { hum_.update(run, quiet); }

    // ---- answers to a program that drives the game ----

    void add_state(Json& state) const override {
        const Ride& ride = run.ride;
        const Robot& robot = ride.robot;
        state.update({{"mode", "rodeo"}, {"got", ride.caught}, {"total", ride.toys.size()}, {"lost", ride.lost},
                      {"hiccups", ride.mishaps}, {"falls", ride.falls}, {"bumps", ride.collisions},
                      {"spins", ride.spins}, {"bat", ride.battery},
                      {"fipOn", ride.fip.is_aboard}, {"over", ride.is_over}});
        add_shared_state(state, run, hum_);
        Json& toys = state["toys"] = Json::array();
        for (const Ride::Toy& toy : ride.toys)
            if (toy.state == Ride::Toy::on_floor) toys.push_back(json_pair(toy.at));
        state["robot"] = {{"u", robot.at.x}, {"v", robot.at.y}, {"a", robot.heading},
                          {"mode", ROBOT_STATES[robot.state]}};
        state["steer"] = steering_state();
    }

    Json steering_state() const {
        const auto& steering = run.ride.steering;
        if (!steering) return {};
        return {{"hold", steering->is_held}, {"u", steering->to.x}, {"v", steering->to.y}};
    }

    void add_full_state(Json& all) const override {
        const Ride& ride = run.ride;
        Json items = Json::array(), socks = Json::array();
        for (const Ride::Toy& toy : ride.toys)
            items.push_back({{"u", toy.at.x}, {"v", toy.at.y}, {"kind", TOY_NAMES[int(toy.kind)]},
                             {"state", TOY_STATES[toy.state]}});
        for (const Ride::Sock& sock : ride.socks)
            socks.push_back({{"u", sock.at.x}, {"v", sock.at.y}, {"jams", sock.is_in_brush}});
        const Json rival = ride.rival ? floor_point(ride.rival->at) : Json();
        all["st"] = {{"t", ride.t}, {"phase", all["logic"]}, {"items", items}, {"socks", socks},
                     {"robot", all["robot"]}, {"bat", ride.battery}, {"rival", rival}};
    }

    // ---- operations for a program that drives the game ----

    // Adds operations that return places in the view:
    //   floor_pt [x, y]   a point of the floor, given in floor units
    //   robot_pt          the robot
    //   fip_pt            the Fip on the robot
    //   bot_steer         where the built-in player would hold its finger now, or null
    void add_position_operations() {
        operations.add("fip_pt", [this] { return view_point(floor_to_stage(run.ride.robot.at) - Vec2{0, 30}); });
        operations.add("floor_pt", [this](const Arguments& a) {
            const Vec2 on_floor = {a.number(0), a.number(1)};
            return view_point(floor_to_stage(on_floor));
        });
        operations.add("robot_pt", [this] { return view_point(floor_to_stage(run.ride.robot.at)); });
        operations.add("bot_steer", [this] {
            const auto at = run.best_finger_place();
            return at ? view_point(*at) : Json();
        });
    }

    // Adds operations that change the ride:
    //   dbg_finish_now         empties the battery
    //   dbg_force [incident]   makes something happen to the robot; see INCIDENTS
    void add_event_operations() {
        operations.add("dbg_finish_now", [this] {
            if (run.phase == Run::Phase::play) run.ride.battery = std::min(run.ride.battery, 0.001);
        });
        operations.add("dbg_force", [this](const Arguments& a) {
            const auto incident = std::ranges::find(INCIDENTS, a.text(0));
            if (incident != std::end(INCIDENTS)) run.ride.cause(Ride::Incident(incident - std::begin(INCIDENTS)));
        });
    }

    HumVoice hum_{HumVoice::robot};
};

}  // namespace

std::unique_ptr<Game> start_ride(const GameOptions& options) { return make_game<RideGame>(options); }

}  // namespace tuft::hoover
