// The Fip's human as an animated figure with joints: standing, walking, hoovering, in the bath, asleep. When the pose
// changes, the human moves smoothly from the old pose to the new one. (draw_seated_human in figures/human.h draws the
// same human in an armchair, for mini-games.)
//
//     // in every frame
//     human.update({.look = save.human, .x = 270, .y = 800, .pose = HumanPose::walk_side, .facing = -1}, dt);
//     human.draw(c);
#pragma once
#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>

#include "figures/human.h"

namespace tuft {

// Poses with `_back` in their names are seen from behind, and those with `_side` from the side.
enum class HumanPose : uint8_t {
    sit, sit_busy, sit_wand,                // the human sits in an armchair, which is drawn, too
    stand, walk, walk_back, walk_side,
    bend,                                   // the human bends down and straightens up again, once
    sleep,                                  // the human sleeps in a bed
    desk,                                   // the human types at a desk, seen from behind; the caller draws the desk
    sofa, sofa_read, sofa_lie, bath,        // the caller draws the sofa or the bathtub
    hoover,
    stand_carry, walk_carry, walk_back_carry, walk_side_carry,  // one arm is bent, as if it carried something
    stand_back, stir,                       // `stir`: the human stirs a pot with the right hand, seen from behind
    bust,                                   // only head, arms and chest are drawn, for a human at a window
    stand_hold, walk_hold, walk_side_hold,  // both arms hold the thing that draw_armful draws
    stand_side,
    count
};
// The names of the poses, in the order of HumanPose.
inline constexpr auto HUMAN_POSES = std::to_array<std::string_view>({
    "sit", "sit_busy", "sit_wand", "stand", "walk", "walk_back", "walk_side", "bend", "sleep", "desk",
    "sofa", "sofa_read", "sofa_lie", "bath", "hoover", "stand_carry", "walk_carry", "walk_back_carry", "walk_side_carry",
    "stand_back", "stir", "bust", "stand_hold", "walk_hold", "walk_side_hold", "stand_side"});
static_assert(HUMAN_POSES.size() == size_t(HumanPose::count), "every HumanPose needs a name in HUMAN_POSES");

inline constexpr double STRIDE_RATE = 9;     // radians a second; the walking human makes two steps in 2π radians
inline constexpr double HOOVER_RATE = 1.3;   // radians a second; the arm moves the hoover to and fro in 2π radians
inline constexpr double BEND_SECONDS = 1.1;  // duration of the pose `bend`, down and up again

struct HumanFigureOptions {
    HumanLook look = {};
    double x = 0, y = 0;                          // the point on the floor between the feet
    double scale = 1;                             // at scale 1, a standing human is about 130 units high
    HumanPose pose = HumanPose::stand;
    HumanMood mood = HumanMood::relaxed;
    double gaze = 0;                              // direction of the eyes, −1 to 1
    int facing = 1;                               // 1, or −1 to mirror the figure: poses with `_side` then face left
    bool wears_apron = false;
    bool shows_hearts = true;                     // whether hearts rise while the mood is bliss
    bool shows_bedding = true;                    // whether to draw the duvet (sleep, sofa_lie) and the pillow (sleep)
    // For the pose sit_wand: the lower end of the wand's string, relative to (x, y), in units at scale 1. If it is
    // empty, the string swings by itself.
    std::optional<Vec2> wand_string_end = {};
    // For poses with `_hold`: draws the thing in the human's arms. Draw it around (0, 0), about 60 units wide.
    std::function<void(Ctx&)> draw_armful = {};
    // For poses with `_side`: the near arm reaches for this point, in the units of x and y.
    std::optional<Vec2> reach_target = {};
    double line_width = 1.7;                      // width of the outlines at scale 1; large figures need thinner ones
    std::optional<double> pose_time = {};         // seconds since the pose began; if empty, the figure counts them
};

class PoseBlender;

class HumanFigure {
public:
    HumanFigure();
    ~HumanFigure();
    HumanFigure(HumanFigure&&) noexcept;
    HumanFigure& operator=(HumanFigure&&) noexcept;

    // Animates the human for dt seconds. The first call shows the given pose at once, without a transition.
    void update(const HumanFigureOptions& options, double dt);
    void draw(Ctx& c);
    // Returns the position of the hand that carries something or reaches for a target, in the units of
    // HumanFigureOptions::x and y.
    Vec2 hand() const;

private:
    HumanFigureOptions options_;
    bool is_new_ = true;             // true until the first update
    double clock_ = 0;               // seconds since the first update
    double pose_time_ = 0;           // seconds since the pose last changed
    double until_blink_ = 3;         // seconds until the next blink; negative while the eyes are shut
    std::unique_ptr<PoseBlender> blender_;
};

}  // namespace tuft
