// The Fip in its den: where it is and what it does.
#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "den/life/map.h"
#include "rules/fip_options.h"
#include "rules/motion.h"

namespace tuft::den {

// What it does without any thing.
enum class SelfAct : uint8_t { groom, look, nap, wand, cuddle, loaf, stretch, tailchase, sunbeam, stare, blink, sprawl, tap };

// What it walks for, and then does.
struct Errand {
    enum Kind : uint8_t { none, use, act, house } kind = none;
    ThingRef thing = {};            // to use
    ThingId id = {};                // what that was when it set off
    SelfAct self = SelfAct::groom;  // to do
    bool directed = false;          // the player wants it
    bool treat = false;             // there's a treat in the bowl
};

// It turns round in a moment, through the front view; a turn that is taken back half-way takes half as long.
struct DenTurn {
    int from = 1, to = 1;           // 1 faces right, −1 left
    double k = 1;                   // how far it is

    void face(int dir);
    void step(double dt) { k = std::min(1.0, k + dt / FIP_TURN_SECS); }
};

struct DenHop {
    Vec2 from;
    Cell to;
    double t = 0;
    double q() const { return hop_q(t); }
};

struct DenFip {
    enum class Doing : uint8_t { rests, walks, hops, uses, acts } doing = Doing::rests;
    Vec2 at;                        // in cells of the whole den; whole unless it walks or hops
    Cell cell;                      // the last one it entered,
    std::optional<Cell> before;     // and the one before that
    DenTurn turn;
    Squash squash;

    std::vector<Cell> way;          // walks: what lies ahead, nearest first
    double pace = 1;                // above 1.8 it bolts
    double walked = 0;              // moves its legs
    DenHop hop;
    Errand errand;

    double happy = 0, asks = 0;     // seconds for which it beams, and for which it wonders with a "?"

    bool resting() const { return doing == Doing::rests; }
    Cell nearest() const;           // the cell under it
};

// How it shows: everything its picture follows from.
struct FipShown {
    FipOptions figure;              // in world units, with the ground point that it has in the air
    double lift = 0;                // how high above the ground it is
    ThingRef on = {};               // the thing it is on: that one draws it between its back and its front,
    bool in_front = false;          // or it is drawn right after it
    double row = 0;                 // its depth where no thing draws it: a thing's is its last row's front edge, y + h
    std::optional<double> cut;      // inside a box: nothing of it is seen below this height of the world
    enum class Toy : uint8_t { none, wand, hand } toy = Toy::none;  // the human plays with it, or strokes it
    double asks = 0;                // how clearly a "?" is seen above it
};

}  // namespace tuft::den
