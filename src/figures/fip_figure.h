// The Fip as pages show it: den, house, creator and dialogs. It takes the same record as draw_fip and remembers what lies between two frames:
// which pose it comes from, how its tail swings, where it was looking.
//
//     fip.update({.look = save.fip_look(), .x = 270, .y = 800, .scale = 0.82, .pose = FipPose::sit}, dt);  // once a frame
//     fip.draw(c);                                                                                         // when it is its turn
//
// It finds its own way from one record to the next: whoever moves it says what the Fip does, not how it gets there. So it turns around by itself
// when `dir` changes, sets its paws by the way that x and y go, blinks, breathes and pricks up its ears; what the record asks for goes before that.
// Where the record doesn't say how far a pose is (`pose_progress`), it plays by itself.
#pragma once
#include <memory>

#include "figures/fip.h"

namespace tuft {

class FipFigure {
public:
    // A plain one has no joints: it is drawn live, for the plainer looks of den and house.
    explicit FipFigure(bool plain = false);
    ~FipFigure();
    FipFigure(FipFigure&&) noexcept;
    FipFigure& operator=(FipFigure&&) noexcept;

    // Goes on by so many seconds of frame time. The first one shows the record as it is.
    void update(const FipOptions& now, double dt);
    // Draws it as it last was; Ctx::scissor cuts it. State and transform of the context stay as they were; its path doesn't.
    void draw(Ctx& c);

    // Peeking: its paws, which hang over the edge. Whatever has that edge is drawn before them, and after the Fip.
    void draw_paws(Ctx& c);

    // A point it looks at with eyes and head, in the units in which it was placed; none: straight ahead, and wherever it likes.
    void look_at(std::optional<Vec2> point);

    // Pushes it flat by so much (−1 to 1), from where it swings back: after a landing, or when it is patted.
    void squash(double amount);

    // The middle of its head, in the units in which it was placed: hearts and bubbles rise from there.
    Vec2 head() const;
    // 1 to the right, 0 toward us, −1 to the left.
    double facing() const;
    // Whether it was last drawn with this look.
    bool has_look(const FipLook& look) const;
    // Whether a touch there is meant for the Fip.
    bool contains(Vec2 point) const;

private:
    struct Inner;
    std::unique_ptr<Inner> in_;
};

}  // namespace tuft
