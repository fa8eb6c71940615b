// One frame of the house, from back to front: the plan of one floor, and whoever is in it among the furniture. What keeps still is shown from
// pictures.
#pragma once
#include <functional>
#include <span>
#include <vector>

#include "canvas/ctx.h"
#include "house/art/standing.h"
#include "ui/camera.h"

namespace tuft::house {

// Somebody or something that is painted anew in every frame, in the house's units.
struct Figure {
    double feet = 0;             // it stands before all pieces whose front edge lies further back, in cells
    std::function<void(Ctx&)> draw;
    const Piece* in = nullptr;   // it sits or lies in this piece, wherever its feet are,
    const Piece* on = nullptr;   // or on top of it
};

class Frame {
public:
    Frame(const HouseMap& map, const Camera& camera) : map_(map), camera_(camera) {}

    // `figures` come from the back to the front.
    void draw(Ctx& c, Vec2 view, int level, std::span<const Figure> figures);

private:
    void record(Ctx& c, int level);

    const HouseMap& map_;
    const Camera& camera_;
    Picture floor_;
    struct Shown {
        Standing thing;
        Picture behind, before;  // before: of what somebody can be in
    };
    std::vector<Shown> things_;      // from the back to the front
    int recorded_ = 1;              // the level of these pictures; there is none of this number
    double recorded_scale_ = 1;     // and how large they were shown
};

}  // namespace tuft::house
