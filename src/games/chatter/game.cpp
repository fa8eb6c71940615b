// Shows the mini-game "chatter": plays its sounds, draws its parts in the right order, and offers operations to
// programs that drive the game.
#include "games/chatter/picture.h"
#include "games/common/game.h"

namespace tuft {
namespace chatter {

// ---- the sounds

static std::string voice_name(const BirdKind& bird) { return std::string("note_").append(bird.id); }

// Adds the sound of a single note for each kind of bird.
static void add_bird_voices(SoundTable& sounds) {
    using enum tuft::Wave;
    // Small birds whistle a note that glides from one pitch to another, with an overtone a fifth above.
    struct Whistle {
        Visitor kind;
        double from_hz, to_hz;
    };
    // These six, together with the blackbird, pigeon and magpie below, cover the nine entries of
    // `BIRDS`. A new kind of bird needs a note here or below as well, because add_soft_voices()
    // looks one up for each bird.
    static constexpr Whistle WHISTLES[] = {
        {robin, 2500, 3300},     {sparrow, 3100, 2700}, {bluetit, 4200, 4600},
        {goldfinch, 3600, 4300}, {wren, 4600, 5000},    {longtail, 5000, 4400},
    };
    // The overtone starts at 1.5 times the note's first pitch, for the robin at 3750 Hz above 2500
    // Hz. It is shorter and much quieter than the note.
    for (const Whistle& whistle : WHISTLES)
        sounds[voice_name(BIRDS[whistle.kind])] = {
            Tone{.hz = whistle.from_hz, .seconds = 0.09, .volume = 0.05, .end_hz = whistle.to_hz},
            Tone{.hz = 1.5 * whistle.from_hz, .seconds = 0.06, .wave = triangle, .volume = 0.008}};
    // Both ends of the second glide are double those of the first, so a change to one glide needs
    // the same change in the other.
    sounds["note_blackbird"] = {Tone{.hz = 1500, .seconds = 0.2, .volume = 0.05, .end_hz = 2100},
                                Tone{.hz = 3000, .seconds = 0.12, .volume = 0.01, .end_hz = 4200}};
    sounds["note_pigeon"] = {Tone{.hz = 330, .seconds = 0.32, .volume = 0.07, .end_hz = 290},
                             Tone{.hz = 495, .seconds = 0.2, .volume = 0.012},
                             // The same note an octave higher, because phone speakers can't play low notes.
                             Tone{.hz = 660, .seconds = 0.32, .volume = 0.03, .end_hz = 580}};
    sounds["note_magpie"] = {Noise{.seconds = 0.06, .volume = 0.03, .low_cut_hz = 2400},
                             Tone{.hz = 900, .seconds = 0.07, .wave = triangle, .volume = 0.03, .end_hz = 700},
                             Tone{.hz = 1800, .seconds = 0.07, .volume = 0.03, .end_hz = 1400}};
}

// Adds a version of each bird's note with half the volume, for friends that sing on the window box.
static void add_soft_voices(SoundTable& sounds) {
    for (const BirdKind& bird : BIRDS) {
        const std::string name = voice_name(bird);
        // This has to be a copy: the loop below changes the steps in place, and the bird's
        // full-volume note must stay as it is.
        std::vector<SoundStep> soft = sounds[name];
        // A step can be a tone, a noise or a recorded sound. The generic lambda is compiled for
        // each of them, so each type of step needs a `volume` field.
        for (SoundStep& step : soft) std::visit([](auto& s) { s.volume /= 2; }, step);
        sounds[name + "_soft"] = std::move(soft);
    }
}

static SoundTable all_sounds() {
    using enum tuft::Wave;
    // From "hit0" to "hit5" the pitch rises from 784 to 1319 Hz. "miss" starts an octave below
    // "hit0", at 392 Hz, and falls.
    SoundTable sounds = {
        {"tease",   {Noise{.seconds = 0.05, .volume = 0.025, .low_cut_hz = 2600},
                     Tone{.hz = 1100, .seconds = 0.06, .wave = square, .volume = 0.012, .end_hz = 1500}}},
        {"chatter", {Sfx{.tag = "chatter", .volume = 0.6, .force = true, .variant = 0}}},
        {"hit0",    {Tone{.hz = 784, .seconds = 0.09, .volume = 0.03}}},
        {"hit1",    {Tone{.hz = 880, .seconds = 0.09, .volume = 0.03}}},
        {"hit2",    {Tone{.hz = 988, .seconds = 0.09, .volume = 0.03}}},
        {"hit3",    {Tone{.hz = 1047, .seconds = 0.09, .volume = 0.03}}},
        {"hit4",    {Tone{.hz = 1175, .seconds = 0.09, .volume = 0.03}}},
        {"hit5",    {Tone{.hz = 1319, .seconds = 0.09, .volume = 0.03}}},
        {"miss",    {Tone{.hz = 392, .seconds = 0.14, .volume = 0.025, .end_hz = 370}}},
        {"eager",   {Sfx{.tag = "hmm", .volume = 0.35}}},
        {"peep",    {Tone{.hz = 3600, .seconds = 0.05, .volume = 0.03, .end_hz = 4200}}},
        {"thump",   {Sfx{.tag = "thump", .volume = 0.5}}},
        {"flutter", {Sfx{.tag = "flutter", .volume = 0.6}}},
        {"tweet",   {Sfx{.tag = "tweet", .volume = 0.35}}},
        {"land",    {Sfx{.tag = "land", .volume = 0.3}}},
        {"bump",    {Sfx{.tag = "thump", .volume = 0.3}}},
        {"friend",  {Sfx{.tag = "star", .volume = 0.5}, Sfx{.delay_ms = 180, .tag = "brrrt", .volume = 0.7}}},
        {"squeak",  {Tone{.hz = 1800, .seconds = 0.06, .wave = square, .volume = 0.012, .end_hz = 2400},
                     Tone{.delay_ms = 70, .hz = 2000, .seconds = 0.05, .wave = square, .volume = 0.01,
                          .end_hz = 2600}}},
        {"rustle",  {Sfx{.tag = "rustle", .volume = 0.4}}},
        {"tick",    {Tone{.hz = 1320, .seconds = 0.035, .volume = 0.035}}},
        {"win",     {Sfx{.tag = "win"}}},
        {"soft",    {Sfx{.tag = "star", .volume = 0.5}}},
    };
    // The order matters: add_soft_voices() derives its entries from the notes that
    // add_bird_voices() has put into the table.
    add_bird_voices(sounds);
    add_soft_voices(sounds);
    return sounds;
}
// Objects in one source file are initialized in the order of their definitions, so the table has
// to stand above `GAME_chatter`, which is built with it.
static const SoundTable SOUNDS = all_sounds();

// Connects a ChatterRun to the screen and to programs that drive the game. Drawing and the state
// report read from `run`; the tap operations change it through run.touch(), as a down and an up at
// the animal's position.
class ChatterGame final : public GameOf<ChatterRun> {
public:
    // The operations capture `this`, so they work only while the game object exists and stays at
    // the same address.
    explicit ChatterGame(const GameOptions& options) : GameOf(options) {
        operations.add("bird_client", [this](const Arguments& a) { return position_json(bird_argument(a)); });
        operations.add("squirrel_client", [this] { return position_json(squirrel_if_any()); });
        operations.add("dbg_tap_bird", [this](const Arguments& a) { return try_tap(bird_argument(a)); });
        operations.add("dbg_tap_squirrel", [this] { return try_tap(squirrel_if_any()); });
        // Place i gets the name of `run.book[i]`, so book_places() has to return the places in the
        // order of `run.book`.
        operations.add("book_slots_dbg", [this] {
            return places_json(book_places(run), [this](size_t i) { return name_of(run.book[i]); });
        });
    }

private:
    void draw(Ctx& c) override {
        const Rect room = view();
        // The painting in draw_garden() depends on the glass but not on the time, so it can be
        // kept between frames. Anything that moves belongs in draw_garden_life() or a later step.
        draw_cached_layer(c, 0, [&](Ctx& c) { draw_garden(c, window_glass(room)); });
        draw_garden_life(c, run);
        draw_birds(c, run);
        // The room is drawn over the birds, with a hole for the glass. So its wall hides birds beside the window.
        draw_cached_layer(c, 1, [&](Ctx& c) { draw_room(c, room, book_page(room)); });
        // The rings come after the room, so that the wall doesn't cut them off when they reach
        // beyond the glass.
        draw_spreading_rings(c, run);
        draw_answer_rings(c, run);
        // fip_options() works out the wanted pose afresh from the run. The figure itself lasts
        // from frame to frame, and has to be updated with the elapsed time before it is drawn.
        fip_.update(fip_options(run), since_drawn());
        fip_.draw(c);
        // From here on, each step covers the ones before it. The cards come last, so that nothing
        // hides them.
        draw_book(c, run);
        draw_effects(c, run.effects);
        draw_display(c, run);
        draw_cards(c, run);
    }

    FipFigure fip_;

    // ---- operations for a program that drives the game ----

    // Returns the bird whose id is the first argument, or null.
    const Bird* bird_argument(const Arguments& a) const { return run.find_bird(a.integer(0, -1)); }
    // The pointer leads into `run`, so it must not be kept after the run has changed.
    const Squirrel* squirrel_if_any() const { return run.squirrel ? &*run.squirrel : nullptr; }

    // Returns where to tap a bird or the squirrel, or null if there is none.
    template <typename Animal>
    Json position_json(const Animal* animal) const {
        // This is the same point that try_tap() touches, so a program can tap there itself with
        // the same aim.
        return animal ? view_point(animal->middle()) : Json();
    }

    // Taps a bird or the squirrel. Returns false if there is none.
    template <typename Animal>
    bool try_tap(const Animal* animal) {
        // Both touches carry the same number, so that the up belongs to the down.
        constexpr int FINGER = 9;
        if (!animal) return false;
        // The point is worked out before the first touch, because the touch can change the run and
        // with it the animal. `animal` isn't used after that.
        const Vec2 at = animal->middle();
        run.touch(Run::TouchPhase::down, {FINGER, at});
        run.touch(Run::TouchPhase::up, {FINGER, at});
        // True means that there was an animal to tap, not that the tap was a correct answer.
        return true;
    }

    // ---- the state for a program that drives the game ----

    static constexpr const char* BIRD_STATES[] = {"in",  "settle", "wait", "call", "resp", "hop",
                                                  "cute", "bye",   "flee", "away", "out",  "gone"};

    // The squirrel has to be checked first: its value is 9, one past the last index of `BIRDS`.
    static std::string_view name_of(Visitor kind) { return kind == squirrel ? "squirrel" : BIRDS[kind].id; }

    // The bird's state is used as an index, so `BIRD_STATES` has to follow the order of the states
    // in `Bird`.
    static Json bird_json(const Bird& bird) {
        const Json perch = bird.perch ? Json(bird.perch->id) : Json();
        // At most one of "perch" and "spot" is set. A visitor on the fence has "perch" F1 and a
        // null "spot"; a friend on the window box has a null "perch" and "spot" W1.
        return {{"id", bird.id},
                {"type", bird.traits().id},
                {"st", BIRD_STATES[bird.state]},
                {"x", bird.at.x},
                {"y", bird.at.y},
                {"hx", bird.middle().x},
                {"hy", bird.middle().y},
                {"ex", bird.good_talks},
                {"need", bird.traits().talks_needed},
                {"pat", bird.patience},
                {"perch", bird.is_friend() ? Json() : perch},
                {"spot", bird.is_friend() ? perch : Json()}};
    }

    Json talk_json(const Talk& talk) const {
        // The names are in the order of the values of `Talk::Beat::answer`, which is the index.
        static constexpr const char* ANSWERS[] = {"open", "hit", "missed", "passed", "eager"};
        Json beats = Json::array();
        for (const Talk::Beat& beat : talk.beats) {
            // The size before the new entry is added is that entry's index: 0 for the first beat,
            // then 1, and so on.
            const size_t index = beats.size();
            beats.push_back({{"i", index}, {"t", beat.time}, {"tease", beat.is_tease}, {"hit", ANSWERS[beat.answer]}});
        }
        // The talk stores the bird's id, not a pointer, so the bird may not be found. "type" and
        // "phase" are null then.
        const Bird* const bird = run.find_bird(talk.bird_id);
        return {{"id", talk.number},
                {"bird", talk.bird_id},
                {"type", bird ? Json(bird->traits().id) : Json()},
                {"phase", bird ? Json(BIRD_STATES[bird->state]) : Json()},
                {"beats", beats},
                {"end", talk.ends}};
    }

    static Json squirrel_json(const Squirrel& squirrel) {
        // The names are in the order of the squirrel's states.
        static constexpr const char* STATES[] = {"run", "down", "eat", "shoo"};
        return {{"st", STATES[squirrel.state]}, {"taps", squirrel.taps}, {"x", squirrel.at.x}, {"y", squirrel.at.y}};
    }

    void add_state(Json& state) const override {
        // Starting with empty arrays and an empty object keeps these entries from being null when
        // there is nothing to list.
        Json birds = Json::array(), book = Json::object(), visits_decided = Json::array();
        for (const Bird& bird : run.birds) birds.push_back(bird_json(bird));
        // `run.book` and `run.stickers.places` run in parallel: index i means the same visitor in
        // both.
        for (size_t i = 0; i < run.book.size(); i++)
            book[std::string(name_of(run.book[i]))] = run.stickers.places[i].count;
        for (const bool as_friend : run.became_friend) visits_decided.push_back(as_friend ? "f" : "l");
        // "left" counts the decided visits that brought no friend: with five decided and three
        // friends it is 2. The cast to int keeps the subtraction signed.
        state.update({{"birds", birds},
                      {"ex", run.talk ? talk_json(*run.talk) : Json()},
                      {"combo", run.streak},
                      {"best", run.best_streak},
                      {"hits", run.hits},
                      {"misses", run.misses},
                      {"eager", run.eagerness},
                      {"eagerN", run.mistimed_taps},
                      {"thumps", run.thumps},
                      {"res", visits_decided},
                      {"friends", run.friends()},
                      {"left", int(run.became_friend.size()) - run.friends()},
                      {"visits", run.level.visits.size()},
                      {"spawned", run.visits_begun},
                      {"book", book},
                      {"sqShoo", run.squirrels_shooed},
                      {"stars", run.stars()},
                      {"tol", run.level.answer_window},
                      {"lead", run.level.answer_delay},
                      {"squirrel", run.squirrel ? squirrel_json(*run.squirrel) : Json()}});
        // Sets a single key inside "end", and only once the run has an ending.
        if (run.ending) state["end"]["friends"] = run.friends();
        // The two flags are independent. If both are true, fip_options() shows the thump, because
        // it checks that first.
        state["fip"] = {{"dir", run.fip.turn.dir},
                        {"chat", run.fip.chatter_seconds_left > 0},
                        {"thump", run.fip.thump_seconds_left > 0}};
    }
};

}  // namespace chatter

// A const object at namespace scope is local to its file by default. This declaration gives it
// external linkage, so that other files can refer to it.
extern const GameEntry GAME_chatter;
const GameEntry GAME_chatter = game_entry<chatter::ChatterGame, chatter::LEVELS>("chatter", chatter::SOUNDS);

}  // namespace tuft
