// Tests of the mini-game rizeziva_viz, in which the Fip types on the human's keyboard: the keys, the rounds in which
// the player repeats a sequence of keys, and the document on the human's screen.
#include "games/rizeziva_viz/rules.h"

#include <gtest/gtest.h>

#include <set>
#include <span>

#include "support/played.h"

namespace tuft::rizeziva_viz {
namespace {

using State = KeyboardRun::State;

// Tests count time in frames of this length, so a tolerance such as 0.04 s means a little more
// than two frames.
constexpr double FRAME = 1 / 60.0;  // in seconds

// Indices into LEVELS. In TYPING_TOGETHER and KEYBOARD_CONCERTO, the human keeps two keys for itself.
constexpr int MORNING_EMAILS = 0, TYPING_TOGETHER = 3, KEYBOARD_CONCERTO = 5;

// Adds a player to the run: the methods below either put a finger on a key or let time pass until
// the run is in a certain state. They return bool instead of asserting, so that a test can stop at
// the line that failed.
struct Level : Played<KeyboardRun> {
    explicit Level(int level_index = MORNING_EMAILS, const char* mode = "", bool demo = false)
        : Played({.level_index = level_index, .mode = mode, .demo = demo}) {}

    void tap(Key key) {
        // Down and up come at the same point with no frame in between. Several taps in a row
        // therefore all reach the run before the Fip has had time to move.
        const Vec2 at = desk.key(key).centre();
        touch(TouchPhase::down, {.finger = 1, .at = at});
        touch(TouchPhase::up, {.finger = 1, .at = at});
    }
    void tap(char letter) { tap(key_named(letter)); }
    // Plays on until the run is in this state. Returns false if that takes more than 30 seconds.
    bool reaches(State wanted) {
        // The state alone isn't enough: it only counts while the run is in the phase play.
        return until([&] { return phase == Phase::play && state == wanted; }, 30);
    }
    // Returns the key of the sequence that the player has to tap next.
    Key next_key() const { return sequence[size_t(entered)]; }
    // Returns a key that the player may tap, but that isn't the next one of the sequence.
    Key wrong_key() const {
        for (const char letter : level.keys) {
            const Key key = key_named(letter);
            // The human's keys are left out because a tap on one isn't a mistake, but only makes
            // the human protest. A test that needs a mistake would wait in vain.
            const bool belongs_to_human = std::find(human_keys.begin(), human_keys.end(), key) != human_keys.end();
            if (key != next_key() && !belongs_to_human) return key;
        }
        // Reached only if no letter of the level qualifies.
        return SPACE;
    }
    // Waits for the sequence, taps it correctly, and returns whether the Fip typed it.
    bool play_sequence() {
        // Taps are only accepted in the state input. The loop below then enters the whole sequence
        // without a single frame passing, and ends when the run accepts no more taps. The Fip has
        // to remember the keys and type them in the seconds that follow.
        if (!reaches(State::input)) return false;
        while (accepts_taps()) tap(next_key());
        return until([&] { return state == State::react; }, 10);
    }
    // Waits for the sequence, taps a wrong key, and returns whether that counted as a mistake.
    bool fail_sequence() {
        if (!reaches(State::input)) return false;
        tap(wrong_key());
        // The mistake shows only once the Fip has reached the wrong key, so this waits for the
        // state oops instead of checking it right after the tap.
        return until([&] { return state == State::oops; }, 5);
    }
};

TEST(Keyboard, EachKeyHasItsNote) {
    struct Case { char letter; double hz; };
    constexpr char SPACE_BAR = '_';
    // The first element names Case so that the type of the list can be deduced. The others can
    // then be plain braces.
    for (const auto& [letter, hz] : {Case{'Q', 523}, {'Y', 1047}, {'A', 392}, {'Z', 294}, {'N', 587}, {SPACE_BAR, 196}})
        EXPECT_EQ(note_of(key_named(letter)), hz) << letter;
}

TEST(Keyboard, AFingerHitsTheNearestKey) {
    const Level run;
    // The D key is to the right of the S key.
    const Rect s = run.desk.key(key_named('S'));
    const double s_middle_y = s.y + 20;
    // The nearest key changes somewhere between 2 and 4 units to the right of S. Both points have
    // the same height, so only the horizontal distance decides.
    EXPECT_EQ(run.key_at({s.right() + 2, s_middle_y}), key_named('S')) << "the point is closer to S than to D";
    EXPECT_EQ(run.key_at({s.right() + 4, s_middle_y}), key_named('D'));

    const Rect space = run.desk.key(SPACE);
    const double space_middle_x = space.x + 150;
    // A finger may miss the keyboard by a little: 5 units below the space bar still count, 6
    // don't.
    EXPECT_EQ(run.key_at({space_middle_x, space.bottom() + 5}), SPACE);
    EXPECT_FALSE(run.key_at({space_middle_x, space.bottom() + 6})) << "the point is too far below all keys";
}

TEST(Keyboard, TheFipWalksToNearKeysAndHopsToFarOnes) {
    struct Case {
        char key;
        bool hops;
        double distance, seconds, height;  // measured
    };
    // The limit between walking and hopping lies between these two distances. A hop is faster: it
    // covers twice the distance of the walk in only 1.3 times the time.
    const Case cases[] = {
        {.key = 'S', .hops = false, .distance = 119.2, .seconds = 0.361, .height = 31.5},
        {.key = 'Y', .hops = true, .distance = 240.1, .seconds = 0.472, .height = 41.2},
    };
    for (const Case& c : cases) {
        Level run(KEYBOARD_CONCERTO);
        ASSERT_TRUE(run.reaches(State::input));
        run.human_keys.clear();  // so that all keys can be tapped
        run.tap(c.key);
        // The tap alone doesn't start the move. The Fip sets off in the next frame.
        run.frames(1);
        ASSERT_TRUE(run.fip.move);
        EXPECT_NEAR(distance(run.fip.move->from, run.fip.move->to), c.distance, 0.05);
        EXPECT_NEAR(run.fip.move->seconds, c.seconds, 0.001);
        EXPECT_EQ(run.fip.move->hops, c.hops);
        EXPECT_NEAR(run.fip.move->height, c.height, 0.1);
    }
}

// ---- a sequence ----

TEST(Keyboard, ARowIsShownKeyByKey) {
    Level run;
    ASSERT_TRUE(run.reaches(State::show));
    ASSERT_EQ(run.sequence.size(), 2u);

    // Starts at one frame because the loop notes a change after it has advanced the run, but
    // before it adds to t. For the same reason, t is one frame ahead of the run when the loop
    // ends.
    double t = FRAME;             // seconds since the game began to show the sequence
    std::vector<double> changes;  // the times at which a key was lit or went out
    std::optional<Key> previously_lit;
    while (run.state == State::show) {
        run.frames(1);
        // Both values are optional, so a key that goes out is a change as well. Two keys that
        // light up and go out give four changes.
        if (run.lit_key != previously_lit) changes.push_back(t);
        previously_lit = run.lit_key;
        t += FRAME;
    }

    // Each key is lit for 0.515 s (0.45 to 0.965, and 1.23 to 1.745), and the second follows the
    // first after 0.78 s. The player's turn begins about 0.3 s after the last key has gone out.
    const double expected_changes[] = {/* first key */ 0.45, 0.965, /* second key */ 1.23, 1.745};
    ASSERT_EQ(changes.size(), std::size(expected_changes));
    for (size_t i = 0; i < changes.size(); i++) EXPECT_NEAR(changes[i], expected_changes[i], 0.04);
    EXPECT_NEAR(t, 2.06, 0.04) << "the player's turn has to begin soon after the last key";
    EXPECT_TRUE(run.accepts_taps());
}

TEST(Keyboard, AKeyIsPressedSoundsAndLightsUpInTheSameFrame) {
    Level run;
    ASSERT_TRUE(run.reaches(State::input));
    const Key key = run.sequence[0];
    run.tap(key);
    EXPECT_EQ(run.keys[size_t(key)].tap, 1) << "the tap is confirmed at once";

    const std::string note = std::string("key_") + KEYS[size_t(key)];
    // Stops in the very frame in which the note sounds. The checks below demand exactly 1, so they
    // would fail if the key had been pressed or lit even one frame earlier and had begun to fade,
    // or if it came later.
    ASSERT_TRUE(run.until([&] { return run.heard.contains(note); }, 1));
    EXPECT_EQ(run.keys[size_t(key)].press, 1);
    EXPECT_EQ(run.keys[size_t(key)].right, 1);
    const size_t last_letter = run.document.text().size() - 1;
    EXPECT_EQ(run.document.writer(last_letter), Writer::fip);
}

TEST(Keyboard, TheFipRemembersQuickTapsAndTheRowGrows) {
    Level run(MORNING_EMAILS);
    for (int length = run.level.start_length; length <= run.level.goal; length++) {
        // A copy, because the run extends its own sequence during play_sequence().
        const std::vector<Key> previous_sequence = run.sequence;
        ASSERT_TRUE(run.play_sequence());
        // Has to be an ASSERT: std::equal below reads as many keys from the new sequence as the
        // previous one has, so the new one mustn't be shorter.
        ASSERT_EQ(int(run.sequence.size()), length);
        EXPECT_TRUE(std::equal(previous_sequence.begin(), previous_sequence.end(), run.sequence.begin()))
            << "the new sequence has to begin with the previous one";
        EXPECT_EQ(run.longest, length);
    }
    EXPECT_EQ(run.decided_ending()->stars, 3) << "the level is won before the closing scene begins";
    EXPECT_TRUE(run.until([&] { return !run.results.empty(); }, 10));
    // The goal of this level is 5 keys: 4 + 2 * 5 + 15 for three stars = 29.
    EXPECT_EQ(run.results[0].biscuits, 29);
}

TEST(Keyboard, AfterAMistakeThePlayerTriesTheSameSequenceAgain) {
    Level run;
    ASSERT_TRUE(run.play_sequence());
    ASSERT_TRUE(run.fail_sequence());
    const std::vector<Key> failed_sequence = run.sequence;
    ASSERT_TRUE(run.play_sequence());
    // play_sequence() returns while the Fip is still pleased with this sequence, before the next
    // one has grown by a key. That is why the two can be compared directly.
    EXPECT_EQ(run.sequence, failed_sequence);
}

// The player completes 2 keys, fails once at 3, completes 3 and 4, and then fails twice at 5. The
// three mistakes don't add up over the level: only the two in the same sequence end it.
TEST(Keyboard, TwoMistakesInOneSequenceEndTheLevel) {
    Level run;
    ASSERT_TRUE(run.play_sequence());
    ASSERT_TRUE(run.fail_sequence());
    ASSERT_TRUE(run.play_sequence()) << "one mistake is forgiven in every sequence";
    ASSERT_TRUE(run.play_sequence());
    ASSERT_TRUE(run.fail_sequence());
    ASSERT_TRUE(run.fail_sequence());
    EXPECT_TRUE(run.until([&] { return !run.results.empty(); }, 10));
    EXPECT_FALSE(run.ending->won);
    EXPECT_EQ(run.results[0].stars, 2);
    // The longest completed sequence has 4 keys, and each star is worth 5 biscuits: 4 + 2 * 4 + 2
    // * 5 = 22.
    EXPECT_EQ(run.results[0].biscuits, 22);
}

TEST(Keyboard, TapsThatAreTooEarlyOrOnUnusedKeysArentMistakes) {
    Level run(TYPING_TOGETHER);
    ASSERT_TRUE(run.reaches(State::show));
    run.tap(run.sequence[0]);  // too early: the sequence is still being shown

    ASSERT_TRUE(run.reaches(State::input));
    const char unused_key = 'V';
    run.tap(unused_key);
    ASSERT_EQ(run.human_keys.size(), 2u);
    run.tap(run.human_keys[0]);
    EXPECT_EQ(run.remark->text, "my key!");

    // One second is enough for a tap that was wrongly remembered to show its effect. Without this
    // wait, the checks below would pass too early.
    run.frames(60);
    EXPECT_EQ(run.mistakes, 0);
    EXPECT_EQ(run.entered, 0);
    EXPECT_TRUE(run.accepts_taps() && run.fip.is_idle());
    EXPECT_TRUE(run.play_sequence());
}

TEST(Keyboard, NoSequenceHasTheHumansKeysOrTheSameKeyTwiceInARow) {
    for (const char* mode : {"", "solo"}) {
        for (uint32_t seed = 1; seed <= 60; seed++) {
            const int level_index = seed % 2 ? TYPING_TOGETHER : KEYBOARD_CONCERTO;
            // Uses the run itself because Level has no parameter for the seed. The built-in player
            // plays, so no taps are needed.
            KeyboardRun run({.level_index = level_index, .mode = mode, .demo = true, .seed = seed});
            size_t checked_length = 0;
            while (run.phase != Run::Phase::end) {
                // A sequence is checked when its length has changed, not in each frame. The
                // initial 0 makes the first sequence count as new.
                const bool is_new_sequence = run.sequence.size() != checked_length;
                if (is_new_sequence) {
                    checked_length = run.sequence.size();
                    EXPECT_EQ(run.human_keys.size(), run.solo ? 0u : 2u);
                    for (const Key key : run.human_keys) {
                        EXPECT_EQ(std::count(run.sequence.begin(), run.sequence.end(), key), 0) << KEYS[size_t(key)];
                    }
                    // adjacent_find returns the end if no two neighbours are equal. The same key
                    // twice with another one in between is allowed.
                    const auto repeated_key = std::adjacent_find(run.sequence.begin(), run.sequence.end());
                    EXPECT_EQ(repeated_key, run.sequence.end());
                }
                // Steps of two frames halve the number of steps, which matters with 60 seeds in
                // two modes.
                run.advance_frame(2 * FRAME);
            }
        }
    }
}

TEST(Keyboard, TheFipAndItsHumanTypeNothingRude) {
    for (uint32_t seed = 1; seed <= 60; seed++) {
        const int level_index = int(seed % std::size(LEVELS));
        KeyboardRun run({.level_index = level_index, .demo = true, .seed = seed});
        while (run.phase != Run::Phase::end) run.advance_frame(2 * FRAME);
        // The whole text is searched after the run has ended, so that a word is also found if it
        // was put together from letters typed at different times.
        const std::string& text = run.document.text();
        for (const std::string_view word : RUDE_WORDS) EXPECT_EQ(text.find(word), std::string::npos) << text;
    }
}

// ---- all levels, in both modes ----

TEST(Keyboard, TheBuiltInPlayerWinsAllLevelsAndSeesEveryText) {
    std::set<std::string_view> seen;
    // Notes the remark and the Fip's phrase that appear after a completed sequence.
    const auto note_new_texts = [&seen](const Level& run) {
        // A remark has t == 0 only when it has just appeared. The text before it in the document
        // is then what the Fip typed for this sequence.
        const bool has_new_remark = run.state == State::react && run.remark && run.remark->t == 0;
        if (!has_new_remark) return;
        seen.insert(run.remark->text);
        for (const std::string_view phrase : FIP_PHRASES) {
            // The spaces on both sides make sure that the phrase stands on its own and isn't the
            // end of a longer word.
            const bool was_just_typed = run.document.text().ends_with(" " + std::string(phrase) + " ");
            if (was_just_typed) seen.insert(phrase);
        }
    };
    for (const char* mode : {"", "solo"}) {
        for (int level_index = 0; level_index < int(std::size(LEVELS)); level_index++) {
            Level run(level_index, mode, /* demo */ true);
            const auto is_over = [&] {
                // The condition also collects the texts. This works because until() asks it again
                // and again during play, while each remark is new.
                note_new_texts(run);
                return !run.results.empty();
            };
            ASSERT_TRUE(run.until(is_over, 300));
            EXPECT_EQ(run.results[0].stars, 3);
            const int biscuits_for_stars = 15;
            EXPECT_EQ(run.results[0].biscuits, 4 + 2 * run.level.goal + biscuits_for_stars);
            EXPECT_EQ(run.heard.contains("laugh"), !run.solo) << "only the human laughs";
        }
    }
    using List = std::span<const std::string_view>;
    // The lists have different lengths and therefore different types, so each is turned into a
    // span before they can share one loop. Remarks and faces are found in run.remark, phrases in
    // the document.
    for (const List list : {List(FIP_PHRASES), List(HUMAN_REMARKS), List(SCREEN_FACES)})
        for (const std::string_view text : list) EXPECT_TRUE(seen.contains(text)) << text << " never appeared";
}

// ---- the screen ----

TEST(Keyboard, TheFipMovesWithTheDeskWhenTheScreenIsResized) {
    Level run;
    ASSERT_TRUE(run.reaches(State::input));
    run.tap(run.sequence[0]);
    // After five frames, the Fip is still on its way to the key, so the resize hits it in the
    // middle of a move.
    run.frames(5);
    const auto fip_y_on_keyboard = [&] { return run.fip.at.y - run.desk.keyboard_top; };
    const double y_before = fip_y_on_keyboard();
    run.resize(400, 900);
    EXPECT_NEAR(fip_y_on_keyboard(), y_before, 1e-9);
    EXPECT_TRUE(run.until([&] { return run.fip.is_idle(); }, 2));
    // The goal of the move has to shift along with the Fip. If it kept its old coordinates, the
    // Fip would land beside the key of the resized desk.
    EXPECT_NEAR(distance(run.fip.at, run.desk.feet_on(run.sequence[0])), 0, 1e-9);
}

TEST(Document, DeletesItsBeginningWhenItIsTooLong) {
    Document document("");
    document.type(std::string(Document::MAX_LENGTH - 1, 'a'), Writer::human);
    document.type("b", Writer::fip);
    // Exactly MAX_LENGTH is still allowed. Only the next letter makes the document too long, and
    // it is then cut to KEPT_LENGTH at once, so that not every further letter causes a cut.
    EXPECT_EQ(document.text().size(), Document::MAX_LENGTH);
    document.type("c", Writer::human);
    EXPECT_EQ(document.text().size(), Document::KEPT_LENGTH);

    EXPECT_TRUE(document.text().ends_with("abc"));
    const size_t index_of_b = Document::KEPT_LENGTH - 2, index_of_c = Document::KEPT_LENGTH - 1;
    EXPECT_EQ(document.writer(index_of_b), Writer::fip) << "the writers have to move with their letters";
    EXPECT_EQ(document.writer(index_of_c), Writer::human);
}

TEST(Document, BreaksLinesBetweenWordsIfPossible) {
    constexpr int MAX_LINE_LENGTH = 10;
    struct Case {
        const char* text;
        std::vector<std::string> lines;
    };
    // With at most 10 letters in a line, "one two three" breaks after its last space that fits,
    // and that space stays at the end of the line. A newline isn't part of any line, nor is a
    // space that comes right after a full line. A newline after a full line begins one new line,
    // not two.
    const Case cases[] = {
        {"one two three", {"one two ", "three"}},
        // A line break inside a word is better than a line that is less than half full, such as "a" alone.
        {"a abcdefghijklmn", {"a abcdefgh", "ijklmn"}},
        {"Hello,\nyou", {"Hello,", "you"}},
        {"0123456789 on", {"0123456789", "on"}},
        {"0123456789\n", {"0123456789", ""}},
    };
    for (const Case& c : cases) {
        const Document document(c.text);
        std::vector<std::string> lines;
        for (const auto& [first, end] : document.lines(MAX_LINE_LENGTH)) {
            // A line is a half-open range of indices, whereas substr wants a length.
            lines.push_back(document.text().substr(first, end - first));
        }
        EXPECT_EQ(lines, c.lines) << c.text;
    }
}

}  // namespace
}  // namespace tuft::rizeziva_viz
