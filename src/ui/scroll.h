// ScrollArea: a window onto content that is larger than itself. It is scrolled by dragging a finger over it, buttons included: a drag of 8
// units or more along it presses nothing. A quick one glides on. However crooked a drag begins, it scrolls once it goes the right way, unless somebody
// else has the finger by then. A row scrolls sideways only; a drag across it, or where it has nothing more to show, is left to what lies in it and to
// the list around it. A finger that rests on it hinders no other.
#pragma once
#include <vector>

#include "ui/control.h"

namespace tuft {

class ScrollArea : public Control {
public:
    enum class Axis : uint8_t { off, on, hidden };  // hidden: scrolls, but its bar is never shown

    explicit ScrollArea(Axis x = Axis::off, Axis y = Axis::on);

    // Makes it as high as its content, as long as that leaves so much of the view's height free: for dialogs. Otherwise it is as small as its
    // surroundings want it.
    void fit_to_content(double free = 84);

    // How far the content is moved; held to the content's size. A glide ends.
    void scroll_to(Vec2 offset);
    // Brings a control of the content to the beginning of the window, once it has its place: it may have been made just now.
    void scroll_to(Control& inside);
    // The same, but it moves no farther than it must for all of that control to be seen.
    void reveal(Control& inside);
    Vec2 offset() const { return offset_; }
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
    // One coordinate of a point: a drag and a glide move along one axis.
    double& along(Vec2& v) const { return x_ == Axis::off ? v.y : v.x; }
    void move_to(Vec2 offset);
    void follow();
    void make_room();
    bool decide(Vec2 way);
    void fling(double now_ms);
    void stop_glide();
    void show_bars();

    Axis x_, y_;
    double free_ = -1;   // what fit_to_content leaves free; below 0: it doesn't
    Vec2 offset_, content_;
    WeakRef<> wanted_;   // what the window shall show after the layout,
    bool first_ = true;  // at its beginning, or anywhere

    enum class Drag : uint8_t { undecided, mine };
    struct Finger {
        int id;
        Vec2 at;      // where it came down; once it drags the list, where it was last
        Vec2 offset;  // the list's, when it came down
        Drag drag = Drag::undecided;
    };
    bool drag(Finger& finger, const Touch& t);
    bool moved_under(const Finger& finger) const;
    std::vector<Finger> fingers_;
    struct Sample {
        double at_ms, exact;
    };
    std::vector<Sample> samples_;

    bool gliding_ = false;
    double speed_ = 0, exact_ = 0;  // units a second; the drag's or the glide's place before it is held to the content
    double bars_ = 0;               // how strongly the bars show
    Timeline::Ticket fading_ = 0;
};

}  // namespace tuft
