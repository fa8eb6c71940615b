// Draws the Fip and its human inside the house, in units of the house.
//
//     // in every frame
//     figures.update(world, dt);
//     figures.draw_fip(c);          // each figure is drawn between the furniture behind it and in front of it
//     figures.draw_human(c);
//     figures.draw_sleep_marks(c);  // after paint_light
#pragma once
#include "figures/fip_figure.h"
#include "figures/human_figure.h"
#include "house/art/render_options.h"
#include "house/simulation/world.h"

namespace tuft::house {

class HouseFigures {
public:
    // Animates the figures for `dt` seconds. `world` must stay valid until the next update, because the draw functions
    // read it, too.
    void update(const HouseWorld& world, double dt);
    void draw_fip(Ctx& c);
    void draw_human(Ctx& c);
    // Draws the letters "z" above sleeping figures, and the hearts above a human who sleeps in the armchair. Call it
    // after paint_light(), so that these marks are bright at night.
    void draw_sleep_marks(Ctx& c);

private:
    // The side of the human that the player sees.
    enum class View : uint8_t { front, back, side };

    void update_fip(double dt);
    void update_human(double dt);
    void turn_to(View view);
    void face_next_cell();
    void show_activity(HumanFigureOptions& figure);
    void show_standing_activity(HumanFigureOptions& figure);
    void show_lying_down(HumanFigureOptions& figure, double dt);
    void paint_human(Ctx& c);

    const HouseWorld* world_ = nullptr;
    FipFigure fip_{HouseRenderOptions::chosen().plain};
    HumanFigure human_;
    HumanFigureOptions shown_human_;  // the options of the last update of human_

    View view_ = View::front;
    double turn_progress_ = 1;  // 0 when view_ has just changed, 1 once the human has turned around

    // How the human lies in a bed or on a sofa.
    struct LyingPose {
        Vec2 feet;         // position of the feet, in units of the house
        double scale = 1;
        double angle = 0;  // 0 if the head is in the north, −PI / 2 if it is in the west
    };
    static LyingPose lying_pose(const Piece& piece);

    LyingPose lying_;            // how the human lies, or how it lay last if it is up now
    double lying_progress_ = 0;  // from 0, upright, to 1, lying down
    double lying_angle_ = 0;     // current rotation of the figure, in radians
};

// Draws a present around `at`. Present::count draws nothing.
void draw_present(Ctx& c, daily::Present item, Vec2 at, double scale, double angle = 0);
// Draws a present that waits on the floor until the Fip takes it. It bobs and twinkles with the time `t`, in seconds.
void draw_present_on_floor(Ctx& c, const LyingPresent& present, double t);

}  // namespace tuft::house
