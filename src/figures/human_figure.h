// The Fip's human on their feet and in their day: standing, walking, hoovering, in the bath, asleep. It is jointed: what it does next begins where
// it is. (draw_seated_human of figures/human.h is the same human in the armchair of the mini-games.) It costs a tenth of the seated one, and games whose
// rules know how long it has been at it say so in `clock`: a stride begins every TAU / STRIDE_RATE seconds.
//
//     human.update({.look = save.human, .x = 270, .y = 800, .pose = HumanPose::walk_side, .facing = -1}, dt);  // once a frame
//     human.draw(c);                                                                                           // when it is its turn
#pragma once
#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>

#include "figures/human.h"

namespace tuft {

enum class HumanPose : uint8_t {
    sit, sit_busy, sit_wand,                // in an armchair of its own
    stand, walk, walk_back, walk_side,      // walking toward us, away, and to the side
    bend,                                   // once, down and up
    sleep,                                  // in a bed
    desk,                                   // typing, seen from behind
    sofa, sofa_read, sofa_lie, bath,        // what they sit or lie in is drawn by others
    hoover,
    stand_carry, walk_carry, walk_back_carry, walk_side_carry,
    stand_back, stir,                       // seen from behind; the right hand goes round a pot
    bust,                                   // head, arms and chest only, for whoever looks out of a window
    stand_hold, walk_hold, walk_side_hold,  // both arms around an armful
    stand_side,
    count
};
inline constexpr auto HUMAN_POSES = std::to_array<std::string_view>({
    "sit", "sit_busy", "sit_wand", "stand", "walk", "walk_back", "walk_side", "bend", "sleep", "desk", "sofa", "sofa_read", "sofa_lie", "bath", "hoover",
    "stand_carry", "walk_carry", "walk_back_carry", "walk_side_carry", "stand_back", "stir", "bust", "stand_hold", "walk_hold", "walk_side_hold", "stand_side"});
static_assert(HUMAN_POSES.size() == size_t(HumanPose::count), "each of them has its name");
inline constexpr double STRIDE_RATE = 9, BEND_SECONDS = 1.1;
inline constexpr double HOOVER_RATE = 1.3;  // radians a second: the hoover goes to and fro with the arm

struct HumanFigureOptions {
    HumanLook look = {};
    double x = 0, y = 0;                         // the floor point between the feet
    double scale = 1;                            // at 1 a standing human is about 130 high
    HumanPose pose = HumanPose::stand;
    HumanMood mood = HumanMood::relaxed;
    double gaze = 0;                             // −1 to 1
    int facing = 1;                              // −1: mirrored
    bool wears_apron = false;
    bool shows_hearts = true;                    // rise above it while it is in bliss
    bool shows_bedding = true;                   // asleep in a bed: pillow and duvet come with them
    std::optional<Vec2> wand_string_end = {};    // sit_wand: where the string ends, in the figure's own units; it sways by itself where not given
    std::function<void(Ctx&)> draw_armful = {};  // …_hold: paints what it holds, around (0, 0) and some 60 wide, in the figure's own units
    std::optional<Vec2> reach_target = {};       // …_side: its near hand goes there, as far as the arm is long; in the units of x and y
    double line_width = 1.7;                     // how wide its outlines are, in its own units: a large one needs thinner ones
    std::optional<double> pose_time = {};        // how long it has been at it, where its host knows better
};

class PoseBlender;

class HumanFigure {
public:
    HumanFigure();
    ~HumanFigure();
    HumanFigure(HumanFigure&&) noexcept;
    HumanFigure& operator=(HumanFigure&&) noexcept;

    void update(const HumanFigureOptions& now, double dt);
    void draw(Ctx& c);
    // Where the hand is that holds or carries something: in the units of x and y.
    Vec2 hand() const;

private:
    HumanFigureOptions now_;
    bool fresh_ = true;
    double clock_ = 0, since_ = 0;  // since it began, and since it does this
    double blink_ = 3;              // seconds to the next one; below 0 the eyes are shut
    std::unique_ptr<PoseBlender> blender_;
};

}  // namespace tuft
