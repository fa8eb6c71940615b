// The levels of the mini-game "chatter", which players know as "Radodud", and the kinds of birds that visit.
#pragma once
#include <array>
#include <string_view>
#include <vector>

#include "base/palette.h"
#include "base/static_vector.h"

namespace tuft::chatter {

// The animals that visit the garden. For birds, the value is the index into `BIRDS`. The squirrel doesn't sing, but it
// has a sticker, too.
enum Visitor : uint8_t { robin, sparrow, bluetit, blackbird, goldfinch, wren, longtail, pigeon, magpie, squirrel };

// The kinds of places where a bird can sit. They are flags, so that a kind of bird can use several of them.
enum PerchKind : uint8_t { fence = 1, branch = 2, feeder = 4, bath = 8, lawn = 16 };
// The ways in which new friends show their joy on the window box.
enum class Charm : uint8_t {
    bobs, pecks, puffs, sings, struts,
    brings,  // brings something shiny
};
// The shapes of tails.
enum class Tail : uint8_t { plain, lengthy, upright, thin, fan, magpie };

struct BirdKind {
    std::string_view id;
    double size;                // factor for the size of the drawing
    StaticVector<double> call;  // times of the call's notes, in beats after the first note
    int talks_needed;           // number of successful talks after which the bird is a friend
    int perch_kinds;            // places where the bird can sit, as a sum of `PerchKind` flags
    Charm charm;
    Colour body, breast, head, wing, beak;
    Tail tail = Tail::plain;
    // Some birds add a tease to the beats that the player has to answer: a false beat, which the player must not
    // answer. This is the time of the tease, in beats after the first one. 0 if the bird doesn't tease.
    double beats_until_tease = 0;
};

inline constexpr BirdKind BIRDS[] = {
    // id          size  call                  need perch kinds                            charm          body       breast     head       wing       beak       tail           tease
    {"robin",      1,    {0, 0.5},             2,   fence | branch | bath | lawn | feeder, Charm::bobs,   "#B88A62", "#EF7C55", "#B88A62", "#9C7250", "#7A5236"},
    {"sparrow",    0.95, {0, 0.42},            1,   feeder | fence | lawn,                 Charm::pecks,  "#B98B62", "#EADBC6", "#A7A0A8", "#8A5A3E", "#7A5236"},
    {"bluetit",    0.9,  {0, 0.3, 0.6},        2,   feeder | branch,                       Charm::puffs,  "#A8D08D", "#F7D65A", "#7CC2E8", "#7DB3D6", "#4A3440"},
    {"blackbird",  1.1,  {0, 0.45, 1.05},      2,   lawn | fence | bath,                   Charm::sings,  "#5D4F5E", "#6A5B6B", "#5D4F5E", "#4F4250", "#F2A33A", Tail::lengthy},
    {"goldfinch",  0.9,  {0, 0.25, 0.5, 0.75}, 2,   feeder | branch,                       Charm::sings,  "#E8C9A4", "#F7EAD6", "#F7EAD6", "#6A5B6B", "#F2D2B8"},
    {"wren",       0.78, {0, 0.2, 0.4, 0.6},   2,   fence | branch | bath,                 Charm::bobs,   "#C49A6C", "#EED7B3", "#B0855A", "#A27650", "#7A5236", Tail::upright},
    {"longtail",   0.82, {0, 0.3},             1,   branch | feeder,                       Charm::puffs,  "#F4D6DC", "#FFF1EC", "#FFF6EC", "#B79BD0", "#4A3440", Tail::thin},
    {"pigeon",     1.3,  {0, 0.7, 1.4},        1,   lawn,                                  Charm::struts, "#C3BCD6", "#E8C9D6", "#B4ACC9", "#A99FC0", "#F4B3B0", Tail::fan},
    {"magpie",     1.12, {0, 0.6, 1.2},        2,   fence | lawn | bath,                   Charm::brings, "#4F4250", "#FFF6EC", "#4F4250", "#5C5A86", "#4A3440", Tail::magpie,  1.8},
};

// The lessons on the opening card. Each has an icon.
enum class Lesson : uint8_t {
    listen,  // teaches that a bird sings first
    answer,  // teaches the player to tap the bird when the ring reaches it
    shoo,    // teaches the player to tap the squirrel three times
    tease,   // teaches the player not to tap the bird when a dashed ring reaches it
};

struct Level {
    std::string_view name;
    int max_birds;                        // maximum number of visitors at once, without new friends on the window box
    double arrival_interval;              // shortest time between two arrivals, in seconds
    double settle_seconds;                // seconds for which a bird looks around before it wants to talk
    double beat_seconds;                  // length of a beat
    double answer_delay;                  // seconds from the end of a call to the first beat of the answer
    double answer_window;                 // seconds by which a tap can be early or late and still be an answer
    double talk_pause;                    // shortest time between two talks, in seconds
    int patience;                         // number of failed talks after which a bird leaves for good
    double away_seconds;                  // seconds for which frightened birds stay away
    StaticVector<double> squirrel_times;  // earliest times at which squirrels come, in seconds of play
    std::array<int, 3> star_goals;        // numbers of friends that earn the first, second and third star
    int streak_goal;                      // number of correct answers in a row that the third star also requires
    StaticVector<Lesson> lessons;
    StaticVector<Visitor, 11> visits;     // the birds, in the order in which they arrive
};

inline constexpr Level LEVELS[] = {
    //                 max   arrival  settle  beat    answer answer talk           away    squirrel  star        streak
    // name            birds interval seconds seconds delay  window pause patience seconds times     goals       goal   lessons
    {"Early Birds",    2,    1.5,     1.3,    1.15,   1.05,  0.2,   0.75, 3,       2.6,    {},       {3, 4, 5},  6,     {Lesson::listen, Lesson::answer},
     {robin, sparrow, bluetit, robin, sparrow}},
    {"Breakfast Rush", 3,    1.4,     1.2,    1.05,   1,     0.19,  0.65, 3,       2.6,    {12},     {4, 6, 7},  8,     {Lesson::shoo},
     {robin, bluetit, blackbird, sparrow, pigeon, bluetit, robin}},
    {"Blossom Branch", 3,    1.3,     1.1,    0.95,   0.92,  0.17,  0.6,  3,       2.5,    {18},     {5, 7, 8},  10,    {},
     {goldfinch, robin, bluetit, goldfinch, blackbird, sparrow, pigeon, goldfinch}},
    {"Bath Time",      3,    1.2,     1,      0.9,    0.86,  0.16,  0.55, 2,       2.4,    {10, 32}, {5, 7, 9},  12,    {},
     {wren, blackbird, robin, wren, goldfinch, pigeon, bluetit, sparrow, wren}},
    {"Busy Feeder",    4,    1.05,    0.95,   0.85,   0.8,   0.15,  0.5,  2,       2.3,    {14},     {6, 8, 10}, 14,    {Lesson::tease},
     {longtail, longtail, goldfinch, magpie, bluetit, wren, robin, pigeon, goldfinch, blackbird}},
    {"Cheeky Magpie",  4,    0.95,    0.85,   0.78,   0.75,  0.14,  0.45, 2,       2.2,    {8, 30},  {7, 9, 11}, 16,    {},
     {magpie, wren, goldfinch, longtail, longtail, magpie, blackbird, bluetit, pigeon, robin, magpie}},
};

// Number of mistimed taps within a short time that make the Fip thump on the glass.
inline constexpr int THUMP_AFTER = 3;

// Returns the kinds of visitors in a level, in the order of their first visit. The squirrel is the last.
std::vector<Visitor> visitors(const Level& level);
// Returns the stars for a number of friends. `best_streak` is the largest number of correct answers in a row.
int stars_for(const Level& level, int friends, int best_streak);
// `shooed` is the number of squirrels that the player has driven away.
constexpr int biscuits_for(int friends, int shooed, int stars) { return 4 + 2 * friends + shooed + 5 * stars; }

}  // namespace tuft::chatter
