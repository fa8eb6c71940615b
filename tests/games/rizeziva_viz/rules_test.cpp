#include "games/rizeziva_viz/rules.h"

#include <gtest/gtest.h>

#include <set>
#include <span>

#include "support/played.h"

namespace tuft::rizeziva_viz {
namespace {

using State = KeyboardRun::State;

struct Level : Played<KeyboardRun> {
    explicit Level(int level_index = 0, const char* mode = "", bool demo = false)
        : Played({.level_index = level_index, .mode = mode, .demo = demo}) {}

    void tap(Key key) {
        const Vec2 at = desk.key(key).centre();
        touch(TouchPhase::down, {1, at});
        touch(TouchPhase::up, {1, at});
    }
    void tap(char letter) { tap(key_named(letter)); }
    // Plays on until the run is in this state. Returns false if that takes more than 30 seconds.
    bool reaches(State wanted) {
        return until([&] { return phase == Phase::play && state == wanted; }, 30);
    }
    // Returns a key that is in play, but isn't the next one of the row.
    Key wrong_key() const {
        for (const char letter : level.keys) {
            const Key key = key_named(letter);
            const bool is_humans = std::find(human_keys.begin(), human_keys.end(), key) != human_keys.end();
            if (key != row[size_t(entered)] && !is_humans) return key;
        }
        return SPACE;
    }
    // Waits for the row, taps it correctly, and returns whether the Fip typed it.
    bool play_row() {
        if (!reaches(State::input)) return false;
        while (accepts_taps()) tap(row[size_t(entered)]);
        return until([&] { return state == State::react; }, 10);
    }
    // Waits for the row, taps a wrong key, and returns whether that counted as a mistake.
    bool fail_row() {
        if (!reaches(State::input)) return false;
        tap(wrong_key());
        return until([&] { return state == State::oops; }, 5);
    }
};

TEST(Keyboard, EachKeyHasItsNote) {
    struct Case { char letter; double hz; };
    for (const auto& [letter, hz] : {Case{'Q', 523}, {'Y', 1047}, {'A', 392}, {'Z', 294}, {'N', 587}, {'_', 196}})
        EXPECT_EQ(note_of(key_named(letter)), hz) << letter;
}

TEST(Keyboard, AFingerHitsTheNearestKey) {
    const Level run;
    const Rect s = run.desk.key(key_named('S'));
    const Rect space = run.desk.key(SPACE);
    EXPECT_EQ(run.key_at({s.right() + 2, s.y + 20}), key_named('S')) << "closer to S than to D";
    EXPECT_EQ(run.key_at({s.right() + 4, s.y + 20}), key_named('D'));
    EXPECT_EQ(run.key_at({space.x + 150, space.bottom() + 5}), SPACE);
    EXPECT_FALSE(run.key_at({space.x + 150, space.bottom() + 6}));
}

TEST(Keyboard, TheFipWalksToNearKeysAndHopsToFarOnes) {
    struct Case { char key; double distance, seconds; bool hops; double height; };
    for (const Case& c : {Case{'S', 119.2, 0.361, false, 31.5}, {'Y', 240.1, 0.472, true, 41.2}}) {
        Level run(5);
        ASSERT_TRUE(run.reaches(State::input));
        run.human_keys.clear();  // so that all keys can be tapped
        run.tap(c.key);
        run.frames(1);
        ASSERT_TRUE(run.fip.move);
        EXPECT_NEAR(distance(run.fip.move->from, run.fip.move->to), c.distance, 0.05);
        EXPECT_NEAR(run.fip.move->seconds, c.seconds, 0.001);
        EXPECT_EQ(run.fip.move->hops, c.hops);
        EXPECT_NEAR(run.fip.move->height, c.height, 0.1);
    }
}

// ---- a row ----

TEST(Keyboard, ARowIsShownKeyByKey) {
    Level run;
    ASSERT_TRUE(run.reaches(State::show));
    ASSERT_EQ(run.row.size(), 2u);
    double t = 1 / 60.0;
    std::vector<double> changes;
    for (std::optional<Key> lit; run.state == State::show; t += 1 / 60.0) {
        run.frames(1);
        if (run.lit_key != lit) changes.push_back(t);
        lit = run.lit_key;
    }
    ASSERT_EQ(changes.size(), 4u);
    const double expected[] = {0.45, 0.965, 1.23, 1.745};  // two keys go on and off, in seconds
    for (size_t i = 0; i < 4; i++) EXPECT_NEAR(changes[i], expected[i], 0.04);
    EXPECT_NEAR(t, 2.06, 0.04);
    EXPECT_TRUE(run.accepts_taps());
}

TEST(Keyboard, AKeySinksSoundsAndLightsUpInOneFrame) {
    Level run;
    ASSERT_TRUE(run.reaches(State::input));
    const Key key = run.row[0];
    run.tap(key);
    EXPECT_EQ(run.keys[size_t(key)].tap, 1) << "the tap is confirmed at once";
    const std::string note = std::string("key_") + KEYS[size_t(key)];
    ASSERT_TRUE(run.until([&] { return run.heard.contains(note); }, 1));
    EXPECT_EQ(run.keys[size_t(key)].press, 1);
    EXPECT_EQ(run.keys[size_t(key)].right, 1);
    EXPECT_EQ(run.document.writer(run.document.text().size() - 1), Writer::fip);
}

TEST(Keyboard, TheFipRemembersQuickTapsAndTheRowGrows) {
    Level run;
    for (int length = 2; length <= 5; length++) {
        const std::vector<Key> before = run.row;
        ASSERT_TRUE(run.play_row());
        ASSERT_EQ(int(run.row.size()), length);
        EXPECT_TRUE(std::equal(before.begin(), before.end(), run.row.begin()));
        EXPECT_EQ(run.longest, length);
    }
    EXPECT_EQ(run.decided_ending()->stars, 3) << "the level is won before the closing scene begins";
    EXPECT_TRUE(run.until([&] { return !run.results.empty(); }, 10));
    EXPECT_EQ(run.results[0].biscuits, 29);
}

TEST(Keyboard, OneMistakeIsForgivenInEveryRow) {
    Level run;
    ASSERT_TRUE(run.play_row() && run.fail_row());
    const std::vector<Key> row = run.row;
    ASSERT_TRUE(run.play_row()) << "the second try at the row";
    EXPECT_EQ(run.row, row);
    ASSERT_TRUE(run.play_row() && run.fail_row() && run.fail_row());
    EXPECT_TRUE(run.until([&] { return !run.results.empty(); }, 10));
    EXPECT_FALSE(run.ending->won);
    EXPECT_EQ(run.results[0].stars, 2);
    EXPECT_EQ(run.results[0].biscuits, 22);
}

TEST(Keyboard, TapsThatDontCountAsMistakes) {
    Level run(3);
    ASSERT_TRUE(run.reaches(State::show));
    run.tap(run.row[0]);  // too early
    ASSERT_TRUE(run.reaches(State::input));
    ASSERT_EQ(run.human_keys.size(), 2u);
    run.tap('V');  // not in play
    run.tap(run.human_keys[0]);
    EXPECT_EQ(run.remark->text, "my key!");
    run.frames(60);
    EXPECT_EQ(run.mistakes, 0);
    EXPECT_EQ(run.entered, 0);
    EXPECT_TRUE(run.accepts_taps() && run.fip.is_idle());
    EXPECT_TRUE(run.play_row());
}

TEST(Keyboard, TheHumanAlwaysHasItsKeys) {
    for (const char* mode : {"", "solo"}) {
        for (uint32_t seed = 1; seed <= 60; seed++) {
            KeyboardRun run({.level_index = seed % 2 ? 3 : 5, .mode = mode, .demo = true, .seed = seed});
            for (size_t length = 0; run.phase != Run::Phase::end; run.advance_frame(1 / 30.0)) {
                if (run.row.size() == length) continue;
                length = run.row.size();
                EXPECT_EQ(run.human_keys.size(), run.solo ? 0u : 2u);
                for (const Key key : run.human_keys) EXPECT_EQ(std::count(run.row.begin(), run.row.end(), key), 0);
                EXPECT_EQ(std::adjacent_find(run.row.begin(), run.row.end()), run.row.end());
            }
        }
    }
}

TEST(Keyboard, TheFipAndItsHumanTypeNothingRude) {
    for (uint32_t seed = 1; seed <= 60; seed++) {
        KeyboardRun run({.level_index = int(seed % 6), .demo = true, .seed = seed});
        while (run.phase != Run::Phase::end) run.advance_frame(1 / 30.0);
        const std::string& text = run.document.text();
        for (const std::string_view word : RUDE_WORDS) EXPECT_EQ(text.find(word), std::string::npos) << text;
    }
}

// ---- all levels, in both modes ----

TEST(Keyboard, TheBuiltInPlayerWinsAllLevelsAndSeesEveryText) {
    std::set<std::string_view> seen;
    for (const char* mode : {"", "solo"}) {
        for (int level_index = 0; level_index < 6; level_index++) {
            Level run(level_index, mode, true);
            const auto is_over = [&] {
                if (run.state == State::react && run.remark && run.remark->t == 0) {
                    seen.insert(run.remark->text);
                    for (const std::string_view phrase : FIP_PHRASES)
                        if (run.document.text().ends_with(" " + std::string(phrase) + " ")) seen.insert(phrase);
                }
                return !run.results.empty();
            };
            ASSERT_TRUE(run.until(is_over, 300));
            EXPECT_EQ(run.results[0].stars, 3);
            EXPECT_EQ(run.results[0].biscuits, 4 + 2 * run.level.goal + 15);
            EXPECT_EQ(run.heard.contains("laugh"), !run.solo);
        }
    }
    using List = std::span<const std::string_view>;
    for (const List list : {List(FIP_PHRASES), List(HUMAN_REMARKS), List(SCREEN_FACES)})
        for (const std::string_view text : list) EXPECT_TRUE(seen.contains(text)) << text;
}

// ---- the screen ----

TEST(Keyboard, TheFipMovesWithTheDeskWhenTheScreenIsResized) {
    Level run;
    ASSERT_TRUE(run.reaches(State::input));
    run.tap(run.row[0]);
    run.frames(5);
    const double before = run.fip.at.y - run.desk.keyboard_top;
    run.resize(400, 900);
    EXPECT_NEAR(run.fip.at.y - run.desk.keyboard_top, before, 1e-9);
    EXPECT_TRUE(run.until([&] { return run.fip.is_idle(); }, 2));
    EXPECT_NEAR(distance(run.fip.at, run.desk.feet_on(run.row[0])), 0, 1e-9);
}

TEST(Document, DeletesItsBeginningWhenItIsTooLong) {
    Document document("");
    document.type(std::string(519, 'a'), Writer::human);
    document.type("b", Writer::fip);
    EXPECT_EQ(document.text().size(), 520u);
    document.type("c", Writer::human);
    EXPECT_EQ(document.text().size(), 420u);
    EXPECT_TRUE(document.text().ends_with("abc"));
    EXPECT_EQ(document.writer(418), Writer::fip);
    EXPECT_EQ(document.writer(419), Writer::human);
}

TEST(Document, BreaksBetweenWords) {
    struct Case { const char* text; std::vector<std::string> lines; };
    for (const Case& c : {Case{"one two three", {"one two ", "three"}},
                          {"a abcdefghijklmn", {"a abcdefgh", "ijklmn"}},
                          {"Hello,\nyou", {"Hello,", "you"}},
                          {"0123456789 on", {"0123456789", "on"}},
                          {"0123456789\n", {"0123456789", ""}}}) {
        const Document document(c.text);
        std::vector<std::string> lines;
        for (const auto& [first, end] : document.lines(10)) lines.push_back(document.text().substr(first, end - first));
        EXPECT_EQ(lines, c.lines) << c.text;
    }
}

}  // namespace
}  // namespace tuft::rizeziva_viz
