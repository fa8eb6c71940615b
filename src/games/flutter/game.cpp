// Shows the mini-game "flutter": plays its sounds, draws its parts in the right order, and offers operations to
// programs that drive the game.
#include "games/common/game.h"

#include "games/common/cards.h"
#include "games/flutter/picture.h"

namespace tuft {
namespace flutter {

// Returns the sound of a boop, which rises from `hz` by a fifth.
static std::vector<SoundStep> boop(double hz) {
    // The second tone starts after 70 ms, while the first still slides until 160 ms, so the upper
    // note is heard before the slide ends. For boop(784), both reach 1176 Hz.
    return {Tone{.hz = hz, .seconds = 0.16, .volume = 0.045, .end_hz = 1.5 * hz},
            Tone{.delay_ms = 70, .hz = 1.5 * hz, .seconds = 0.2, .volume = 0.025},
            Sfx{.tag = "star", .volume = 0.35}};
}

static const SoundTable SOUNDS = {
    // Boops in a row climb a scale.
    {"boop0",   boop(784)},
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
                 // for phones, whose speakers can't play the two low tones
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

// `run` and `operations` come from the base class. The constructor fills `operations`; those that
// change the run go through run.touch() with finger numbers of their own.
class FlutterGame final : public GameOf<FlutterRun> {
public:
    // The lambdas capture `this`, so the game must stay at the same address for as long as its
    // operations can be called.
    explicit FlutterGame(const GameOptions& options) : GameOf(options) {
        // operations that return positions in the view
        operations.add("flyer_client", [this](const Arguments& a) {
            const Flyer* flyer = find_flyer(a.integer(0));
            return flyer ? view_point(flyer->at) : Json();
        });
        operations.add("fip_client", [this] { return view_point(run.fip.middle()); });
        operations.add("book_slots_dbg", [this] {
            // Place number i is labelled with the kind run.kinds[i], so places_in_book() has to
            // keep the order of run.kinds.
            return places_json(places_in_book(run), [this](size_t i) { return KINDS[int(run.kinds[i])].id; });
        });

        // operations that tap a flyer, hold the Fip still, and let the Fip go again
        operations.add("dbg_tap_flyer", [this](const Arguments& a) {
            const Flyer* flyer = find_flyer(a.integer(0));
            if (!flyer) return false;
            // Down and up are both sent at the flyer's own position, so that the run handles a
            // complete tap and no finger stays down.
            run.touch(Run::TouchPhase::down, {TAPPING_FINGER, flyer->at});
            run.touch(Run::TouchPhase::up, {TAPPING_FINGER, flyer->at});
            // True means that the flyer exists and was tapped, not that the tap counted as a boop.
            return true;
        });
        operations.add("dbg_hold_fip", [this] {
            run.touch(Run::TouchPhase::down, {HOLDING_FINGER, run.fip.middle()});
            // An empty `holding_finger` never equals a number, so this is true only if the run
            // accepted this very finger as the one that holds the Fip.
            return run.fip.holding_finger == HOLDING_FINGER;
        });
        operations.add("dbg_release_fip", [this] {
            run.touch(Run::TouchPhase::up, {HOLDING_FINGER, run.fip.middle()});
        });
    }

private:
    // The two numbers must differ. Otherwise a tap during a hold would look like the same finger,
    // and its release could end the hold.
    static constexpr int TAPPING_FINGER = 7, HOLDING_FINGER = 8;  // fingers of a program that drives the game

    FlyerArt flyers_;
    FipFigure fip_;

    // Returns null if there is no flyer with this id.
    const Flyer* find_flyer(int id) const {
        // Relies on ids that count from 1 in the order of run.flyers: with 5 flyers, id 5 is at
        // index 4, and ids 0 and 6 give null. Without the first test, id 0 would pass the second
        // one and wrap round to a huge index.
        const bool exists = id >= 1 && size_t(id) <= run.flyers.size();
        return exists ? &run.flyers[size_t(id) - 1] : nullptr;
    }

    void draw(Ctx& c) override {
        // Has to come before any flyer is drawn, because the recorded pieces are scaled by this
        // number. A changed number drops the recordings, and an equal one keeps them.
        flyers_.set_resolution(run.fit.scale * c.pixels_per_unit);
        fip_.update(fip_options(run), since_drawn());
        // Only what depends on the view and on is_night belongs in this layer. Things that move
        // are drawn outside it, since a cached layer isn't painted anew for every frame.
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_garden(c, view(), run.level.is_night); });
        c.draw_group(play_opacity(run), [&] { draw_streak(c, run); });  // behind the flyers
        // Resting flyers come before the Fip and thus behind it. draw_flying() below takes the
        // other states except `waits`, so a flyer on the Fip's nose or head covers it, and no
        // flyer is drawn twice.
        flyers_.draw_resting(c, run);
        draw_air(c, run);  // behind the Fip, so that no gust crosses its face
        draw_fip_on_lawn(c, run, fip_);
        flyers_.draw_flying(c, run);
        draw_calmness(c, run, flyers_);
        // The empty book is cached under a number of its own, and the stickers are drawn over it
        // separately because they change as they are earned.
        draw_cached_layer(c, 1, [&](Ctx& c) { draw_empty_book(c, sticker_page(view())); });
        draw_book_stickers(c, run, flyers_);
        draw_effects(c, run.effects);
        draw_display(c, run, flyers_);
        draw_cards(c, run, flyers_);
    }

    // STATES is indexed by the state's number, so a new Flyer::State needs its name at the same
    // position in that list.
    static Json flyer_state(const Flyer& flyer) {
        // in the order of Flyer::State
        static constexpr const char* STATES[] = {"enter", "fly", "rest", "loop", "toFip", "onFip", "dodge", "fin"};
        // Stays null for a flyer without a perch.
        Json perch;
        if (flyer.perch) perch = *flyer.perch == Perch::nose ? "nose" : "head";
        return {{"id", flyer.id},
                {"type", flyer.traits().id},
                {"st", STATES[flyer.state]},
                {"x", flyer.at.x},
                {"y", flyer.at.y},
                {"cd", flyer.until_boopable},
                {"glow", flyer.glow},
                {"spot", perch},
                {"boopable", flyer.can_be_booped()},
                {"lander", flyer.traits().lands_on_fip},
                {"decoy", flyer.has_habit(stings)},
                {"shy", flyer.has_habit(shy)}};
    }

    Json fip_state() const {
        const Fip& fip = run.fip;
        const auto guest_id = [&](Perch perch) {
            const Flyer* guest = run.guest_on(perch);
            return guest ? Json(guest->id) : Json();
        };
        // A leap takes precedence: a Fip that leaps while stun seconds are left is reported as
        // "leap".
        const char* state = "ground";
        if (fip.leap) state = "leap";
        else if (fip.stun_seconds_left > 0) state = "stun";
        // Both stay null unless the Fip is leaping.
        Json leap_progress, leap_kind;
        if (fip.leap) {
            leap_progress = fip.leap->progress;
            leap_kind = fip.leap->is_high ? "up" : "pounce";
        }
        return {{"x", fip.x},
                {"st", state},
                {"dir", fip.turn.dir},
                {"holding", fip.holding_finger.has_value()},
                {"calm", fip.calmness},
                {"holdT", fip.held_t},
                {"u", leap_progress},
                {"kind", leap_kind},
                {"spots", {{"nose", guest_id(Perch::nose)}, {"head", guest_id(Perch::head)}}}};
    }

    void add_state(Json& state) const override {
        // Made an array explicitly, so that a run without flyers gives an empty list and not null.
        Json flyers = Json::array();
        for (const Flyer& flyer : run.flyers) flyers.push_back(flyer_state(flyer));
        Json book;
        for (size_t i = 0; i < run.kinds.size(); i++) {
            const std::string id(KINDS[int(run.kinds[i])].id);
            book[id] = run.stickers.earned(i);
        }
        // the smallest y that the paw can reach
        const double high_leap_reach = GROUND_Y - MAX_LEAP_HEIGHT + Leap{.is_high = true}.paw_from_feet().y;
        // y grows downwards, so the leap height is subtracted to find the feet at the top of a
        // leap, and the paw's offset from the feet is added. With the ground at 600, a height of
        // 100 and an offset of -80, the paw would reach 420. The offset depends on the kind of
        // leap, hence two values.
        const double pounce_reach = GROUND_Y - MAX_LEAP_HEIGHT + Leap{.is_high = false}.paw_from_feet().y;
        state.update({{"time", run.level.time_limit},
                      {"flyers", flyers},
                      {"boops", run.boops},
                      {"bonus", run.bonus},
                      {"lands", run.landings},
                      {"bee", run.bee_hits},
                      {"whiffs", run.misses},
                      {"dodges", run.dodges},
                      {"leaps", run.leaps},
                      {"combo", run.streak},
                      {"best", run.best_streak},
                      {"score", run.score()},
                      {"stars", run.stars()},
                      {"beeKind", run.has_spared_bees},
                      {"wind", run.wind},
                      {"book", book},
                      {"reachUp", high_leap_reach},
                      {"reachPounce", pounce_reach},
                      {"ground", GROUND_Y},
                      {"fip", fip_state()}});
    }
};

}  // namespace flutter

// A const at namespace scope is private to its file by default. This declaration makes the entry
// visible to other files.
extern const GameEntry GAME_flutter;
// Must stay below SOUNDS, because objects in one file are initialised in the order of their
// definitions.
const GameEntry GAME_flutter = game_entry<flutter::FlutterGame, flutter::LEVELS>("flutter", flutter::SOUNDS);

}  // namespace tuft
