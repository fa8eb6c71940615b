// The Fip and its human as they are seen in the plan of the house, in its own units: on their feet, in bed, in the bath, at the desk.
//
//     figures.update(world, dt);   // once a frame
//     figures.draw_human(c);       // when it is their turn among the furniture
#pragma once
#include "figures/fip_figure.h"
#include "figures/human_figure.h"
#include "house/art/render_options.h"
#include "house/simulation/world.h"

namespace tuft::house {

// How the human lies on a piece: as large as fits, with the feet to the south or to the east.
struct LyingPose {
    Vec2 at;          // the figure's ground point
    double scale = 1;
    double turned = 0;
};
LyingPose lying_pose(const Piece& piece);

class HouseFigures {
public:
    void update(const HouseWorld& world, double dt);
    void draw_fip(Ctx& c);
    void draw_human(Ctx& c);
    void draw_sleep_marks(Ctx& c);  // what rises from who sleeps: over the light of the hour, so that one can read it at night

private:
    void show_fip(double dt);
    void show_human(double dt);
    void paint_human(Ctx& c);

    const HouseWorld* world_ = nullptr;
    FipFigure fip_{HouseRenderOptions::chosen().plain};
    HumanFigure human_;
    HumanFigureOptions shown_;
    LyingPose lying_;    // of the human, now or a moment ago
    double lies_ = 0;    // how far they have lain down, 0 to 1
    double turned_ = 0;  // and turned, on what stands across
    enum class View : uint8_t { front, back, side } view_ = View::front;
    double turn_ = 1;    // how far the human has turned to that, 0 to 1
};

void draw_present(Ctx& c, daily::Present item, Vec2 at, double scale, double turned = 0);
void draw_present_on_floor(Ctx& c, const LyingPresent& present, double t);  // on the floor

}  // namespace tuft::house
