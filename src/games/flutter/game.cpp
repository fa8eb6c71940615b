#include "games/common/game.h"

#include "games/common/cards.h"
#include "games/flutter/picture.h"

namespace tuft {
namespace flutter {

static std::vector<SoundStep> boop(double hz) {
    return {Tone{.hz = hz, .seconds = 0.16, .volume = 0.045, .end_hz = 1.5 * hz},
            Tone{.delay_ms = 70, .hz = 1.5 * hz, .seconds = 0.2, .volume = 0.025},
            Sfx{.tag = "star", .volume = 0.35}};
}

static const SoundTable SOUNDS = {
    {"boop0",   boop(784)},  // a row of boops climbs a scale
    {"boop1",   boop(880)},
    {"boop2",   boop(1047)},
    {"boop3",   boop(1175)},
    {"boop4",   boop(1319)},
    {"boop5",   boop(1568)},
    {"boop6",   boop(1760)},
    {"flutter", {Sfx{.tag = "flutter", .volume = 0.3}}},
    {"leap",    {Sfx{.tag = "hop", .volume = 0.35}}},
    {"land",    {Sfx{.tag = "land", .volume = 0.3}}},
    {"whiff",   {Sfx{.tag = "chirp", .volume = 0.35}}},
    {"buzz",    {Tone{.hz = 150, .seconds = 0.32, .wave = Wave::sawtooth, .volume = 0.0072, .end_hz = 140},
                 Tone{.hz = 152, .seconds = 0.3, .wave = Wave::triangle, .volume = 0.012, .end_hz = 148},
                 // the part that a phone's speaker can play
                 Tone{.hz = 600, .seconds = 0.32, .wave = Wave::sawtooth, .volume = 0.015, .end_hz = 560}}},
    {"grump",   {Tone{.hz = 170, .seconds = 0.18, .wave = Wave::sawtooth, .volume = 0.02, .end_hz = 230},
                 Tone{.delay_ms = 150, .hz = 230, .seconds = 0.22, .wave = Wave::sawtooth, .volume = 0.018,
                      .end_hz = 150}}},
    {"sneeze",  {Sfx{.delay_ms = 350, .tag = "sneeze", .volume = 0.6}}},
    {"settle",  {Tone{.hz = 1568, .seconds = 0.12, .volume = 0.02, .end_hz = 1760}}},
    {"landed",  {Sfx{.tag = "star", .volume = 0.5}, Sfx{.delay_ms = 160, .tag = "brrrt", .volume = 0.6}}},
    {"dodge",   {Tone{.hz = 2200, .seconds = 0.06, .volume = 0.02, .end_hz = 2900}}},
    {"tick",    {Tone{.hz = 1320, .seconds = 0.035, .volume = 0.035}}},
    {"soft",    {Sfx{.tag = "star", .volume = 0.5}}},
};

class FlutterGame final : public GameOf<FlutterRun> {
public:
    explicit FlutterGame(const GameOptions& options) : GameOf(options) {
        // where a flyer and the Fip are, in the game's control
        operations.add("flyer_client", [this](const Arguments& a) {
            const Flyer* flyer = find(a.integer(0));
            return flyer ? view_point(flyer->at) : Json();
        });
        operations.add("fip_client", [this] { return view_point(run.fip.middle()); });
        // taps a flyer; holds the Fip still, and lets it go
        operations.add("dbg_tap_flyer", [this](const Arguments& a) {
            const Flyer* flyer = find(a.integer(0));
            if (flyer) {
                run.touch(Run::TouchPhase::down, {7, flyer->at});
                run.touch(Run::TouchPhase::up, {7, flyer->at});
            }
            return flyer != nullptr;
        });
        operations.add("dbg_hold_fip", [this] {
            run.touch(Run::TouchPhase::down, {8, run.fip.middle()});
            return run.fip.holding_finger == 8;
        });
        operations.add("book_slots_dbg", [this] { return places_json(book_places(run), [this](size_t i) { return KINDS[int(run.kinds[i])].id; }); });
        operations.add("dbg_release_fip", [this] { run.touch(Run::TouchPhase::up, {8, run.fip.middle()}); });
    }

private:
    FlyerArt flyers_;
    FipFigure fip_;

    const Flyer* find(int id) const { return id >= 1 && size_t(id) <= run.flyers.size() ? &run.flyers[size_t(id) - 1] : nullptr; }

    void draw(Ctx& c) override {
        flyers_.fit(run.fit.scale * c.pixels_per_unit);
        fip_.update(fip_shown(run), since_drawn());
        draw_cached_layer(c, 0, [&](Ctx& c) { paint_garden(c, view(), run.level.is_night); });
        c.draw_group(play_opacity(run), [&] { paint_streak(c, run); });  // it covers no flyer
        flyers_.draw_all(c, run, true);
        paint_air(c, run);  // behind the Fip: no gust crosses its face
        paint_fip(c, run, fip_);
        flyers_.draw_all(c, run, false);
        paint_calm(c, run, flyers_);
        draw_cached_layer(c, 1, [&](Ctx& c) { paint_page(c, book_page(view())); });
        paint_friends(c, run, flyers_);
        draw_effects(c, run.effects);
        paint_display(c, run, flyers_);
        paint_cards(c, run, flyers_);
    }

    void add_state(Json& state) const override {
        static constexpr const char* STATES[] = {"enter", "fly", "rest", "loop", "toFip", "onFip", "dodge", "fin"};
        Json flyers = Json::array();
        for (const Flyer& flyer : run.flyers)
            flyers.push_back({{"id", flyer.id}, {"type", flyer.traits().id}, {"st", STATES[flyer.state]},
                              {"x", flyer.at.x}, {"y", flyer.at.y}, {"cd", flyer.until_boopable}, {"glow", flyer.glow},
                              {"spot", !flyer.perch ? Json() : *flyer.perch == Perch::nose ? "nose" : "head"},
                              {"boopable", flyer.can_be_booped()}, {"lander", flyer.traits().lands_on_fip},
                              {"decoy", flyer.has_habit(stings)},
                              {"shy", flyer.has_habit(shy)}});
        const Fip& fip = run.fip;
        Json book;
        for (size_t i = 0; i < run.kinds.size(); i++) book[std::string(KINDS[int(run.kinds[i])].id)] = run.stickers.earned(i);
        const auto guest = [&](Perch perch) { return run.guest_on(perch) ? Json(run.guest_on(perch)->id) : Json(); };
        state.update({{"time", run.level.time_limit}, {"flyers", flyers}, {"boops", run.boops}, {"bonus", run.bonus},
                      {"lands", run.landings}, {"bee", run.bee_hits}, {"whiffs", run.misses}, {"dodges", run.dodges},
                      {"leaps", run.leaps}, {"combo", run.streak}, {"best", run.best_streak}, {"score", run.score()},
                      {"stars", run.stars()}, {"beeKind", run.has_spared_bees}, {"wind", run.wind}, {"book", book},
                      {"reachUp", GROUND_Y - MAX_LEAP_HEIGHT + Leap{.is_high = true}.paw_from_feet().y},
                      {"reachPounce", GROUND_Y - MAX_LEAP_HEIGHT + Leap{}.paw_from_feet().y}, {"ground", GROUND_Y},
                      {"fip", {{"x", fip.x}, {"st", fip.leap ? "leap" : fip.stun_left > 0 ? "stun" : "ground"}, {"dir", fip.turn.dir}, {"holding", fip.holding_finger.has_value()},
                               {"calm", fip.calmness}, {"holdT", fip.held_t},
                               {"u", fip.leap ? Json(fip.leap->progress) : Json()},
                               {"kind", fip.leap ? Json(fip.leap->is_high ? "up" : "pounce") : Json()},
                               {"spots", {{"nose", guest(Perch::nose)}, {"head", guest(Perch::head)}}}}}});
    }
};

}  // namespace flutter

extern const GameEntry GAME_flutter;
const GameEntry GAME_flutter = game_entry<flutter::FlutterGame, flutter::LEVELS>("flutter", flutter::SOUNDS);

}  // namespace tuft
