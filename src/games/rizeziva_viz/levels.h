// The keyboard of the mini-game "rizeziva_viz", the levels, and the texts that the Fip and its human type and say.
#pragma once
#include <string_view>

#include "base/static_vector.h"

namespace tuft::rizeziva_viz {

// ---- the keyboard: three rows of six letters, and the space bar ----

using Key = int;  // index into KEYS
inline constexpr std::string_view KEYS = "QWERTYASDFGHZXCVBN_";
inline constexpr int KEY_COUNT = int(KEYS.size());
inline constexpr Key SPACE = KEY_COUNT - 1;

// Return the row and the column of a letter's key, counted from 0 at the top left.
constexpr int row_of(Key key) { return key / 6; }
constexpr int column_of(Key key) { return key % 6; }
// Returns the key with this letter, which must be in KEYS. The space bar is '_'.
constexpr Key key_named(char letter) { return Key(KEYS.find(letter)); }

// Returns the pitch of a key's note in hertz. All notes are from one pentatonic scale, so any sequence sounds like a
// tune.
constexpr double note_of(Key key) {
    constexpr double SPACE_BAR_NOTE = 196;
    constexpr double SCALE[] = {262, 294, 330, 392, 440, 523, 587, 659, 784, 880, 1047};
    if (key == SPACE) return SPACE_BAR_NOTE;
    const int rows_from_bottom = 2 - row_of(key);
    return SCALE[column_of(key) + 2 * rows_from_bottom + 1];
}

// ---- the levels ----

// The lessons that the opening card teaches before a level. Each is shown as an icon.
enum class Lesson : uint8_t {
    watch,  // teaches the player to watch which keys light up
    tap,    // teaches the player to tap the keys that lit up
    busy,   // teaches the player not to tap the keys that the human uses
};

// In each round of a level, the player repeats a sequence of keys.
struct Level {
    std::string_view name;
    std::string_view keys;               // letters of the keys that can be in a sequence
    int start_length;                    // length of the first sequence
    int goal;                            // length that a sequence must reach to win the level
    int star_goals[3];                   // lengths that a sequence must reach to earn one, two and three stars
    double seconds_per_key;              // seconds for each key while the game shows a sequence
    int human_key_count;                 // number of keys that the human uses in each round
    std::string_view human_key_choices;  // letters from which the human's keys are chosen
    StaticVector<Lesson> lessons;
};

inline constexpr Level LEVELS[] = {
    //                                       start                   secs  human's
    // name               keys               len.  goal   stars      /key  keys      lessons
    {"Morning Emails",    "SDFG",            2,    5,     {3, 4, 5}, 0.78, 0, "",    {Lesson::watch, Lesson::tap}},
    {"Spreadsheet",       "WERSDF",          2,    6,     {4, 5, 6}, 0.7,  0, "",    {}},
    {"Video Call",        "WERSDFXCV",       3,    7,     {4, 6, 7}, 0.62, 0, "",    {}},
    {"Typing Together",   "QWERTYASDFZX",    3,    7,     {4, 6, 7}, 0.58, 2, "RTY", {Lesson::busy}},
    {"Deadline Day",      "QWERTASDFGZXCVB", 3,    8,     {5, 7, 8}, 0.5,  0, "",    {}},
    {"Keyboard Concerto", KEYS,              3,    9,     {5, 7, 9}, 0.44, 2, "RTY", {}},
};

// ---- texts: phrases, remarks and faces are used in the order of their list ----

// The beginning of the letter that the human is typing.
inline constexpr std::string_view LETTER_START = "Dear team,\nQuick update on the Q3 numbers: ";
// Nonsense that the Fip types after the player has repeated a sequence.
inline constexpr std::string_view FIP_PHRASES[] = {
    "meow", "asdfghjkl;;;;", "mrrp?", "purrrrrrr", ";;;;;;;;", "zzzzzz", "fish fish fish",
    "hello yes this is cat", "mew"};
// What the human says after the player has repeated a sequence. In the mode "solo", the human is away, and a face
// appears on the monitor instead.
inline constexpr std::string_view HUMAN_REMARKS[] = {
    "haha!", "hey!", "meow to you too", "very helpful!", "is that a word?", "thanks, co-worker!",
    "hehe, sent!", "so true"};
inline constexpr std::string_view SCREEN_FACES[] = {":3", "^_^", "=^.^=", "<3", "o_O", "\\o/", "!!", ":D"};
// Phrases that the human types into its letter.
inline constexpr std::string_view HUMAN_PHRASES[] = {
    "ok thanks ", "sounds good ", "will do ", "see attached ", "great idea "};
// Words that random typing must not produce. They have at most four letters: see KeyboardRun::type_letters().
inline constexpr std::string_view RUDE_WORDS[] = {"arse", "ass", "eff", "fag", "ffs", "sex", "twat", "wtf"};

}  // namespace tuft::rizeziva_viz
