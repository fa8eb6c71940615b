#include "art/effects.h"
#include "games/hoover/dodge/picture.h"
#include "games/hoover/driver_operations.h"

namespace tuft::hoover {

static constexpr std::string_view TITLES[] = {"Phew!", "Tidy work!", "Spotless!"};  // by stars

namespace {

class DodgeGame final : public GameOf<DodgeRun> {
public:
    explicit DodgeGame(const GameOptions& options) : GameOf(options) {
        add_shared_operations(*this);
        // where the middle of a seat lies: "sofa", "sill", "tree", "chair" or "box"
        operations.add("spot", [this](const Arguments& a) {
            const auto seat = std::ranges::find(SEATS, a.text(0), &SeatPlace::id);
            return seat == std::end(SEATS) ? Json() : view_point(seat->at - Vec2{0, 14});
        });
        operations.add("fip_pt", [this] { return view_point(run.fip.at - Vec2{0, 20}); });
        operations.add("bot_tap", [this] {
            const auto at = run.next_tap();
            return at ? view_point(*at) : Json();
        });
        // the machine is done
        operations.add("dbg_finish_now", [this] {
            if (run.undecided() && run.phase == Run::Phase::play) run.play_t = std::max(run.play_t, run.route.end());
        });
        // "spook"
        operations.add("dbg_force", [this](const Arguments& a) {
            if (a.text(0) == "spook") run.scare_now();
        });
    }

private:
    void draw(Ctx& c) override {
        human_.update(human_shown(run), since_drawn());
        draw_cached_layer(c, 0, [&](Ctx& c) { paint_room(c, run); });
        paint_sweep(c, run);
        paint_quarries(c, run);
        DepthSorter things;
        add_furniture(things, c, run.t);
        add_sleeping_robot(things, c, run.t);
        add_kept(things, c, run);
        human_.add_to(things, c, run.t);
        add_fip(things, c, run);
        things.paint();
        draw_effects(c, run.effects);
        paint_dodge_hint(c, run);
        draw_without_shake(c, [&](Ctx& c) {
            paint_dodge_display(c, run);
            paint_end(c, run, TITLES, "Saved");
            paint_lessons(c, run, run.level.lessons, [this](Ctx& c, Lesson lesson, double t) { paint_dodge_lesson(c, run, lesson, t); });
        });
    }

    void update_looped_sounds(bool quiet) override { hum_.update(run, quiet); }

    void add_state(Json& state) const override {
        const Fip& fip = run.fip;
        state.update({{"mode", "dodge"}, {"saved", run.kept()}, {"lost", run.gone()}, {"total", run.quarries.size()}, {"spooks", run.spooks}, {"hops", run.hops},
                      {"on", run.on}, {"over", run.over.has_value()}, {"end", run.route.end()}});
        add_shared_state(state, run, hum_);
        state["fip"] = {{"at", fip.seat ? Json(place_of(*fip.seat).id) : Json()}, {"x", fip.at.x}, {"y", fip.at.y}, {"hop", fip.leap.has_value()},
                        {"carry", fip.mouth ? Json(TOY_NAMES[int(run.quarries[*fip.mouth].toy)]) : Json()}, {"spook", fip.fright}};
        Json toys = Json::array();
        for (const Quarry& q : run.quarries)
            if (q.lies()) toys.push_back(json_point(q.at, {{"reached", q.reached}}));
        state["toys"] = toys;
    }

    void add_full_state(Json& all) const override {
        static constexpr std::string_view STATES[] = {"floor", "carried", "got", "gone"};
        Json treats = Json::array();
        for (const Quarry& q : run.quarries)
            treats.push_back(json_point(q.at, {{"kind", TOY_NAMES[int(q.toy)]}, {"state", STATES[q.state]}, {"fly", q.fly}, {"suck", q.sucked},
                                          {"spot", q.seat ? Json(place_of(*q.seat).id) : Json()}}));
        all["st"] = {{"t", run.play_t}, {"phase", all["logic"]}, {"treats", treats}, {"fip", all["fip"]}, {"offT", run.over.value_or(0)}};
    }

    HumVoice hum_{HumVoice::hoover};
    HooveringHuman human_;
};

}  // namespace

std::unique_ptr<Game> start_dodge(const GameOptions& options) { return make_game<DodgeGame>(options); }

}  // namespace tuft::hoover
