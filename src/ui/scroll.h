// ScrollArea: a window onto content that is larger than itself. It is scrolled by dragging a finger over it, buttons included: a drag of 8
// units or more presses nothing. A quick one glides on. A drag across a row's axis belongs to the list around it.
#pragma once
#include <vector>

#include "ui/control.h"

namespace tuft {

class ScrollArea : public Control {
public:
    enum class Axis : uint8_t { off, on, hidden };  // hidden: scrolls, but its bar is never shown

    explicit ScrollArea(Axis x = Axis::off, Axis y = Axis::on);

    // How far the content is moved; held to the content's size.
    void scroll_to(Vec2 offset);
    Vec2 offset() const { return offset_; }
    Vec2 farthest() const;  // the largest offset
    // Moves just so far that the control below it can be seen.
    void show(const Control& inner);

    bool gliding() const { return gliding_; }
    // Ends the presses that buttons inside hold.
    void cancel_presses();

    void update(double dt) override;
    bool touch(const Touch& t) override;
    bool take_over(const Touch& t) override;
    bool wheel(Vec2 at, double notches) override;
    void paint(Ctx& c) override;

protected:
    double content_width() const override;
    double content_height(double width) const override;
    void arrange() override;

private:
    struct Sample {
        double at_ms;
        Vec2 at;
    };
    bool follow(const Touch& t);
    void fling();
    bool scrolls_x() const { return x_ != Axis::off; }
    bool scrolls_y() const { return y_ != Axis::off; }

    class Bar;
    Axis x_, y_;
    Vec2 offset_, content_;
    Bar* bars_ = nullptr;

    enum class Drag : uint8_t { none, undecided, mine, others } drag_ = Drag::none;
    int finger_ = -1;
    Vec2 start_, from_;
    std::vector<Sample> samples_;
    bool gliding_ = false;
    Vec2 speed_, exact_;
};

}  // namespace tuft
