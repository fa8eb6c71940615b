// The levels of the mini-game "deradodo_vadavod". Each level is a hall, drawn with one character per cell.
#pragma once
#include <string_view>

namespace tuft::deradodo_vadavod {

// The move or danger that the opening card explains.
enum class Lesson : uint8_t {
    hop,     // teaches that a tap makes the Fip leap over a shoe
    leap,    // teaches that the Fip leaps over a laundry basket if the finger stays down
    creak,   // teaches that a swipe down makes the Fip slink over creaky boards
    coats,   // teaches that a swipe down makes the Fip slink under hanging coats
    stairs,  // teaches that the human sleeps above the stairs and hears more there
    dash,    // teaches that the Fip runs faster and faster
};

struct Level {
    std::string_view name;
    double start_speed;  // the Fip's speed at the front door, in units a second
    double extra_speed;  // how much faster the Fip is at the end of the hall
    double noise_decay;  // how much the noise falls in a second
    // How much noise a crash, a creaky board and a hard landing make. The human wakes when the noise reaches 100.
    double crash_noise, creak_noise, thump_noise;
    Lesson lesson;

    // What is on the floor of each cell:
    //     .  nothing            b  a laundry basket       /  a step up
    //     r  a rug              c  a creaky board         \  a step down
    //     s  a shoe             h  hanging coats          d  nothing, but the human sleeps above this cell
    //     t  a toy
    std::string_view floor;
    // The biscuit above each cell:
    //     .  none     o  near the floor     ^  at the height of a leap     *  above a basket
    std::string_view biscuits;
};

inline constexpr Level LEVELS[] = {
    // name, start speed, extra speed, noise decay, noise of a crash, a creak and a thump, lesson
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
