// ScrollArea: shows a part of content that is larger than the area itself. The player scrolls by dragging. A drag may
// start on a button, which isn't pressed then. After a quick drag, the content glides on.
//
// A horizontal row only reacts to horizontal drags, and only if it can scroll that way. All other drags are left to
// the controls in the row, and to the list around it.
#pragma once
#include <vector>

#include "ui/control.h"

namespace tuft {

class ScrollArea : public Control {
public:
    enum class Axis : uint8_t {
        off,     // doesn't scroll along this axis
        on,      // scrolls, and shows a scroll bar while it does
        hidden,  // scrolls without a scroll bar
    };

    explicit ScrollArea(Axis x = Axis::off, Axis y = Axis::on);

    // Makes the area as high as its content, but lower than the view by at least `height_around` units, which are left
    // for everything around the area. Use it for dialogs. Without this call, the area has no height of its own, so its
    // parent's layout has to set one.
    void fit_to_content(double height_around = 84);

    // Scrolls to an offset, limited to the content's size. Ends a glide.
    void scroll_to(Vec2 offset);
    // Scrolls after the next layout, so that a control in the content is at the area's top left.
    void scroll_to(Control& target);
    // Scrolls after the next layout, but no farther than needed to show all of a control in the content.
    void reveal(Control& target);
    Vec2 offset() const { return offset_; }  // how far the content is scrolled
    Vec2 max_offset() const;

    bool gliding() const { return gliding_; }

    void update(double dt) override;
    bool touch(const Touch& t) override;
    bool intercept_touch(const Touch& t) override;
    bool wheel(Vec2 at, double notches) override;
    bool paints_over() const override { return true; }
    void paint_over(Ctx& c) override;

protected:
    double content_width() const override;
    double content_height(double width) const override;
    void arrange() override;
    void on_laid_out() override;

private:
    struct Finger {
        int id;
        Vec2 at;            // in view units: where the finger came down, or its last position once it drags the content
        Vec2 start_offset;  // offset_ when the finger came down
        bool drags = false;
    };
    // A position in a drag, to compute the speed from.
    struct Sample {
        double at_ms;
        double position;
    };

    // Returns the coordinate along the axis in which drags and glides move the content.
    double& scrolled_coordinate(Vec2& v) const { return x_ == Axis::off ? v.y : v.x; }

    void move_to(Vec2 offset);
    void move_to_position();
    void update_clip_margin();

    bool drag(Finger& finger, const Touch& t);
    bool can_start_drag(Vec2 distance) const;
    void cancel_button_presses();
    bool has_scrolled_under(const Finger& finger) const;
    void start_glide(double now_ms);
    void stop_glide();
    void show_bars();

    Axis x_, y_;
    double height_around_ = -1;         // value that was passed to fit_to_content(); -1 without such a call
    Vec2 offset_;
    Vec2 content_size_;

    WeakRef<> target_after_layout_;  // the control to scroll to after the next layout; empty if there is none
    // Whether the target has to be at the area's top left after scrolling. If false, it only has to be visible.
    bool moves_target_to_top_left_ = true;

    std::vector<Finger> fingers_;
    std::vector<Sample> samples_;     // positions of the current drag in the last FLING_MS
    double position_ = 0;             // offset of the drag or glide, not limited to the content's size
    double speed_ = 0;                // speed of the glide, in units per second
    bool gliding_ = false;

    double bar_opacity_ = 0;
    Timeline::Ticket bar_fade_ = 0;
};

}  // namespace tuft
