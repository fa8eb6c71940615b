// Deradodo Vadavod's levels: each is a hall, written as two lines with a letter for every cell.
#pragma once
#include <string_view>

namespace tuft::deradodo_vadavod {

enum class Lesson : uint8_t { hop, leap, creak, coats, stairs, dash };  // of the opening

struct Level {
    std::string_view name;
    double speed, faster;         // units a second at the front door, and so much more at the end of the hall
    double calm;                  // how much noise dies away in a second
    double crash, creak, thump;   // how loud these are; at 100 the human wakes
    Lesson lesson;
    // Along the floor: . nothing, r rug, s shoe, t toy, b laundry basket, c creaky board, h hanging coats, / and \ a step up and down, d below the
    // human's bed.
    std::string_view floor;
    // Above it, the biscuits: o low, ^ in a leap's way, * above a basket.
    std::string_view biscuits;
};

inline constexpr Level LEVELS[] = {
    {"Tiptoe Trot",       205, 20, 9, 30, 14, 6,  Lesson::hop,
     R"(........r....s.........t.......d.s........rrr.....t.........s.....t..........s..........)",
     R"(..........o..^...o.o...^....o....^...o....ooo.....^....o....^.....^...o.o....^..........)"},
    {"Laundry Leap",      215, 25, 8, 30, 14, 7,  Lesson::leap,
     R"(........r....s.......b..........t.....rr...b......d..s....t.........b........s...t......rr.........)",
     R"(..........o..^....o..*...o.o....^....o...o.*...o.....^....^....o....*....o...^...^....o............)"},
    {"Creaky Corridor",   225, 25, 7, 32, 16, 8,  Lesson::creak,
     R"(........r....s.......ccc........t......b........cc....s.d.....cccc.......t...rr...b.......ccc....s.......)",
     R"(..........o..^.......ooo...o....^......*...o....oo....^.......oooo.......^...o....*.......ooo....^.......)"},
    {"Coat Tunnel",       235, 30, 7, 32, 16, 8,  Lesson::coats,
     R"(........r....s.......hhh.........t......cc.....hh.....b.......d.hhhh......s.....ccc....t......hh..cc.....s........)",
     R"(..........o..^.......ooo....o....^......oo.....oo.....*....o....oooo......^.....ooo....^......oo..oo.....^........)"},
    {"Up the Stairs",     240, 25, 6, 34, 17, 9,  Lesson::stairs,
     R"(........r...s.......t......./////.....cc..d..cc....hh...\\\\\.......b........s....cc....t........)",
     R"(..........o.^.......^.......^.^.^.....oo.....oo....oo...o.o.o.......*....o...^....oo....^........)"},
    {"Midnight Marathon", 250, 45, 6, 36, 18, 10, Lesson::dash,
     R"(........r...s....t.......hh.....b.......ccc....s...t...../////....cc.d.cc...hhh..\\\\\......b......cccc....hh...t....s.....ccc...b........)",
     R"(..........o.^....^.......oo.....*.......ooo....^...^.....^.^.^....oo...oo...ooo..o.o.o.....*......oooo....oo...^....^.....ooo...*.........)"},
};

}  // namespace tuft::deradodo_vadavod
