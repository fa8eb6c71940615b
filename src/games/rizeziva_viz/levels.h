// Rizeziva Viz's keyboard, its levels, and what is written on the human's screen.
#pragma once
#include <string_view>

#include "base/static_vector.h"

namespace tuft::rizeziva_viz {

// ---- the keyboard: three rows of six letters, and the space bar

using Key = int;  // its place in KEYS
inline constexpr std::string_view KEYS = "QWERTYASDFGHZXCVBN_";
inline constexpr int KEY_COUNT = int(KEYS.size());
inline constexpr Key SPACE = KEY_COUNT - 1;

constexpr int row_of(Key key) { return key / 6; }
constexpr int column_of(Key key) { return key % 6; }
constexpr Key key_named(char letter) { return Key(KEYS.find(letter)); }

// The note of each key, in hertz. They are of one pentatonic scale: whatever the Fip walks over sounds like a tune.
constexpr double note_of(Key key) {
    constexpr double SCALE[] = {262, 294, 330, 392, 440, 523, 587, 659, 784, 880, 1047};
    return key == SPACE ? 196 : SCALE[column_of(key) + 2 * (2 - row_of(key)) + 1];
}

// ---- the levels

// What the opening's pictures tell.
enum class Lesson : uint8_t { watch, tap, busy };

struct Level {
    std::string_view name;
    std::string_view keys;       // those in play
    int start, goal;             // keys in the first row, and in the one that wins
    int star_goals[3];           // the longest row that earns each
    double beat;                 // seconds for a key while a row is shown
    int busy;                    // how many keys the human needs for itself
    std::string_view busy_keys;  // out of these
    StaticVector<Lesson> lessons;
};

inline constexpr Level LEVELS[] = {
    // name               keys               start goal   stars     beat  busy
    {"Morning Emails",    "SDFG",            2,    5,     {3, 4, 5}, 0.78, 0, "",    {Lesson::watch, Lesson::tap}},
    {"Spreadsheet",       "WERSDF",          2,    6,     {4, 5, 6}, 0.7,  0, "",    {}},
    {"Video Call",        "WERSDFXCV",       3,    7,     {4, 6, 7}, 0.62, 0, "",    {}},
    {"Typing Together",   "QWERTYASDFZX",    3,    7,     {4, 6, 7}, 0.58, 2, "RTY", {Lesson::busy}},
    {"Deadline Day",      "QWERTASDFGZXCVB", 3,    8,     {5, 7, 8}, 0.5,  0, "",    {}},
    {"Keyboard Concerto", KEYS,              3,    9,     {5, 7, 9}, 0.44, 2, "RTY", {}},
};

// ---- words, each list in turn

inline constexpr std::string_view LETTER = "Dear team,\nQuick update on the Q3 numbers: ";
// What the Fip adds to each row.
inline constexpr std::string_view PHRASES[] = {"meow",     "asdfghjkl;;;;", "mrrp?",          "purrrrrrr",             ";;;;;;;;",
                                               "zzzzzz",   "fish fish fish", "hello yes this is cat", "mew"};
// What the human says to it, and what stands on the screen where there is none.
inline constexpr std::string_view LAUGHS[] = {"haha!",           "hey!",               "meow to you too", "very helpful!",
                                              "is that a word?", "thanks, co-worker!", "hehe, sent!",     "so true"};
inline constexpr std::string_view FACES[] = {":3", "^_^", "=^.^=", "<3", "o_O", "\\o/", "!!", ":D"};
inline constexpr std::string_view HUMAN_TYPES[] = {"ok thanks ", "sounds good ", "will do ", "see attached ", "great idea "};
// What never comes to stand in the human's letter, whoever types; of four letters at most.
inline constexpr std::string_view RUDE[] = {"arse", "ass", "eff", "fag", "ffs", "sex", "twat", "wtf"};

}  // namespace tuft::rizeziva_viz
