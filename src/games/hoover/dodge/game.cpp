// Shows the mode "dodge", and offers operations to programs that drive the game.
#include "art/effects.h"
#include "games/hoover/dodge/picture.h"
#include "games/hoover/driver_operations.h"

namespace tuft::hoover {

static constexpr std::string_view TITLES[] = {"Phew!", "Tidy work!", "Spotless!"};  // for 1, 2 and 3 stars

// Names for a program that drives the game, in the order of Toy::State.
static constexpr std::string_view TOY_STATES[] = {"floor", "carried", "got", "gone"};

static Json seat_id(const std::optional<Seat>& seat) { return seat ? Json(place_of(*seat).id) : Json(); }

namespace {

class DodgeGame final : public GameOf<DodgeRun> {
public:
    explicit DodgeGame(const GameOptions& options) : GameOf(options) {
        add_shared_operations(*this);
        add_position_operations();
        add_event_operations();
    }

private:
    // ---- drawing and sound ----

    void draw(Ctx& c) override {
        human_.update(hoovering_now(run), since_drawn());
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_room(c, run); });
        draw_hoover_way(c, run);
        draw_floor_toys(c, run);
        DepthSorter things;
        add_furniture(things, c, run.t);
        add_sleeping_robot(things, c, run.t);
        add_saved_toys(things, c, run);
        human_.add_to(things, c, run.t);
        add_fip(things, c, run);
        things.paint();
        draw_effects(c, run.effects);
        draw_tapping_hand(c, run);
        draw_without_shake(c, [&](Ctx& c) {
            draw_dodge_panel(c, run);
            draw_ending(c, run, TITLES, "Saved");
            const auto draw_film = [this](Ctx& c, Lesson lesson, double t) { draw_dodge_lesson(c, run, lesson, t); };
            draw_lessons(c, run, run.level.lessons, draw_film);
        });
    }

    void update_looped_sounds(bool quiet) override { hum_.update(run, quiet); }

    // ---- answers to a program that drives the game ----

    void add_state(Json& state) const override {
        const Fip& fip = run.fip;
        state.update({{"mode", "dodge"}, {"saved", run.saved_count()}, {"lost", run.lost_count()},
                      {"total", run.toys.size()}, {"spooks", run.frights}, {"hops", run.hops}, {"on", run.has_started},
                      {"over", run.since_finished.has_value()}, {"end", run.route.end_time()}});
        add_shared_state(state, run, hum_);
        const Json carried = fip.carried_toy ? Json(TOY_NAMES[int(run.toys[*fip.carried_toy].kind)]) : Json();
        state["fip"] = {{"at", seat_id(fip.seat)}, {"x", fip.at.x}, {"y", fip.at.y}, {"hop", fip.leap.has_value()},
                        {"carry", carried}, {"spook", fip.fright_seconds_left}};
        Json toys = Json::array();
        for (const Toy& toy : run.toys)
            if (toy.can_be_taken()) toys.push_back(json_point(toy.at, {{"reached", toy.hoover_arrives}}));
        state["toys"] = toys;
    }

    void add_full_state(Json& all) const override {
        Json treats = Json::array();
        for (const Toy& toy : run.toys)
            treats.push_back(json_point(toy.at, {{"kind", TOY_NAMES[int(toy.kind)]}, {"state", TOY_STATES[toy.state]},
                                                 {"fly", toy.flight_seconds_left}, {"suck", toy.since_lost},
                                                 {"spot", seat_id(toy.seat)}}));
        all["st"] = {{"t", run.play_t}, {"phase", all["logic"]}, {"treats", treats}, {"fip", all["fip"]},
                     {"offT", run.since_finished.value_or(0)}};
    }

    // ---- operations for a program that drives the game ----

    // Adds operations that return places in the view:
    //   spot [seat]   a seat: "sofa", "sill", "tree", "chair" or "box"
    //   fip_pt        the Fip
    //   bot_tap       where the built-in player would tap now, or null
    void add_position_operations() {
        operations.add("spot", [this](const Arguments& a) {
            const auto seat = std::ranges::find(SEATS, a.text(0), &SeatPlace::id);
            return seat == std::end(SEATS) ? Json() : view_point(seat->at - Vec2{0, 14});
        });
        operations.add("fip_pt", [this] { return view_point(run.fip.at - Vec2{0, 20}); });
        operations.add("bot_tap", [this] {
            const auto at = run.next_tap();
            return at ? view_point(*at) : Json();
        });
    }

    // Adds operations that change the run:
    //   dbg_finish_now        ends the hoovering
    //   dbg_force ["spook"]   frightens the Fip
    void add_event_operations() {
        operations.add("dbg_finish_now", [this] {
            if (run.is_undecided()) run.play_t = std::max(run.play_t, run.route.end_time());
        });
        operations.add("dbg_force", [this](const Arguments& a) {
            if (a.text(0) == "spook") run.scare_now();
        });
    }

    HumVoice hum_{HumVoice::hoover};
    HooveringHuman human_;
};

}  // namespace

std::unique_ptr<Game> start_dodge(const GameOptions& options) { return make_game<DodgeGame>(options); }

}  // namespace tuft::hoover
