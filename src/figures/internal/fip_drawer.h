// Draws one Fip for one frame. It works out what all views share and hands over to one of them: the side view (fip_side.cpp), the front view
// (fip_front.cpp) or the low view of poses along the floor (fip_low.cpp), which build the figure from the parts in fip_parts.cpp.
// Coordinates are the figure's own: it faces +x, the floor is y 0, paws stand on y −1.6.
//
// Parts are recorded once and placed again. What changes all the time (a leg's swing, a tail's sway) is recorded in steps; the placing makes
// up for the rest of the way, so that it moves smoothly and its drawings come round soon.
#pragma once
#include "art/shading.h"
#include "base/function_ref.h"
#include "figures/fip.h"
#include "figures/internal/coat.h"
#include "figures/internal/fip_head.h"

namespace tuft {

// What the Fip shows when it faces the viewer, or is half way through a turn.
enum class FrontFigure : uint8_t { none, stand, sit, crouch, lie, loaf };

class FipDrawer {
public:
    FipDrawer(Ctx& ctx, const FipOptions& wanted);
    void draw();

private:
    // What a pose wants of the head; the caller's options win.
    struct HeadPose {
        double rot = 0;  // positive: face down
        FipEars ears = FipEars::upright;
        FipEyes eyes = FipEyes::open;
        double mouth = 0;
        bool tongue = false;
        std::optional<double> front = {};
    };
    // A leg of the low view, in the frame of the body; without a length of its own it reaches the floor.
    struct LowLeg {
        double x = 0, y = 0, angle = 0, length = 0, max_length = 17;
    };
    // The frame of a body that lies, leaps or climbs.
    struct LowBody {
        double x = 0, y = 0, angle = 0, sx = 1, sy = 1;
        bool belly_up = false;
    };
    struct LowPose {
        LowBody body;
        Curve tail;
        bool tail_in_front = false;
        std::optional<LowLeg> far_hind = {}, near_hind = {}, far_fore = {}, near_fore = {};
        bool near_fore_over_head = false;
        Vec2 head_at;
        HeadPose head_pose = {};
    };

    // ---- fip.cpp
    void ground_shadow();

    // ---- fip_parts.cpp
    // Draws a part of this Fip from its recording.
    void draw_cached_part(uint64_t key, FunctionRef<void()> paint);
    double scaled_x(double x) const { return x * width_scale; }  // a place on the body: wider by the build, narrower in a turn
    void leg(Vec2 joint, double angle, double length, double width, bool far);
    void paint_leg(double angle, double length, double width, bool far);
    void tail(const Curve& along);
    Curve tail_at(Vec2 root, FipTail mode, double angle = 0) const;
    // A body, or a part of it that has a line of its own, in its fur.
    void furry_part(DrawFunctionRef path, double y0, double y1, DrawFunctionRef marks);
    void standing_path(Ctx& c) const;
    // The standing body and its thigh around (0, −16); belly_up turns their shading over.
    void standing_body(bool belly_up = false);
    void standing_haunch(bool belly_up = false);
    void haunch(DrawFunctionRef rump, DrawFunctionRef marks, Vec2 at, Vec2 size, double angle, double y0, double y1, double edge_from, double edge_to);
    void head(Vec2 at, const HeadPose& wish);

    // ---- the views
    void side_view();
    void peek();
    Curve side_tail() const;
    void side_leg(double x, double phase, bool far, bool fore);
    void standing_figure();
    void seated_figure();
    void seated_body();
    void rear_paw(bool far);
    void side_head();
    void licked_paw();
    void swat_paw();
    void swatting_paw(Vec2 at, double angle);
    void motion_lines(std::initializer_list<Vec2> starts, double alpha);
    double lick_wave() const;
    double wash_reach() const;

    void front_view();
    void front_tail(const Curve& along);
    void front_body(DrawFunctionRef path, double half_width, double top, double bottom, bool chest = true);
    void front_foot(double x, double y, double rx, double ry);
    void front_stand();
    void front_sit();
    void front_crouch();
    void front_lie();

    void low_view();
    LowPose low_pose() const;
    Vec2 on_body(const LowBody& body, double x, double y) const;
    void low_leg(const LowBody& body, const LowLeg& which, bool far);
    void move_to_body(const LowBody& body);
    // From a over b to d while k goes from 0 over a half to 1.
    double between_keys(double a, double b, double d) const { return progress < 0.5 ? lerp(a, b, 2 * progress) : lerp(b, d, 2 * progress - 1); }

    Ctx& c;
    const FipOptions options;
    const FipLook& look = options.look;
    const Coat coat;
    const uint64_t look_key;

    bool seated = false, walking = false;
    double progress = 0, cycle_angle = 0;   // progress of the pose; the same as an angle
    double turn_cosine = 1;                 // cosine of the turn: 1 at its start, −1 at its end
    bool turning = false;
    int dir = 1, shown_dir = 1;             // where it faces, and which side is drawn
    double turn_width = 1, face_front = 0;  // what a turn makes of body and face
    FrontFigure front_figure = FrontFigure::none;
    double bob = 0;                         // the body rises as it walks
    double tail_sway = 0, tail_droop = 0;   // of the tail: to the sides, and how low it is carried
    bool tail_puffed = false;               // thick and bristling, whatever it does
    FipTail tail_mode = FipTail::by_pose;   // what the caller has it do
    double tail_root = 0, tail_tip = 0;     // widths
    double width_scale = 1;
    double leg_width = 0;
};

}  // namespace tuft
