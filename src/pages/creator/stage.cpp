/*
 * Animates the Fip and the human on the creator's stage and responds to taps. update() advances
 * the clock now_, against which next_pose_at_ and human_happy_until_ are compared, and starts a
 * new pose when one is due. Poses and responses are coroutines that start() hands to fip_,
 * replacing what it was doing. Positions are given in a scene 340 units high, and fit_scene()
 * converts them to the size of the control.
 */
#include "pages/creator/stage.h"

#include "kit/sound_controls.h"
#include "platform/clock.h"

namespace tuft {

namespace {

constexpr double SCENE_HEIGHT = 340;
// Positions in a scene of the full width. The Fip is so low that its bell stays in the picture when it crouches.
constexpr Vec2 FIP{250, 307}, HUMAN{570, 308};
constexpr double FIP_SCALE = 3.8, HUMAN_SCALE = 1.9;

constexpr double MAX_TAP_DISTANCE = 12;  // largest distance between press and release for a tap

// Times in seconds.
constexpr double MIN_INTERVAL = 5, MAX_INTERVAL = 9;  // from the beginning of a PersonalityPose to the next one
constexpr double INTERVAL_AFTER_TAP = 6;              // longer than the Fip's response to the tap
constexpr double HAPPY_AFTER_TAP = 1.8, HAPPY_AFTER_CHOICE = 1;  // how long the human looks happy

// A pose that the Fip takes to show its personality.
struct PersonalityPose {
    FipPose pose;
    // The longest pose takes 3.2 seconds, less than MIN_INTERVAL, so the Fip has time to sit
    // before the next one.
    double seconds;
    bool happy = false;
    FipTail tail = FipTail::by_pose;
};
// One pose for each personality, in the order of TRAITS.
constexpr PersonalityPose PERSONALITY_POSES[] = {
    {FipPose::swat, 1.6},
    {FipPose::knead, 2.4, true},
    {FipPose::loaf, 3.2},
    {FipPose::front, 1.8},
    {FipPose::crouch, 2, false, FipTail::flick},  // the usual tail of this pose wouldn't fit into the picture
};
// This only compares the counts. If TRAITS is reordered, the poses must be reordered by hand.
static_assert(std::size(PERSONALITY_POSES) == TRAITS.size(),
              "every personality in TRAITS needs a pose in PERSONALITY_POSES");

}  // namespace

CreatorStage::SceneFit CreatorStage::fit_scene(Vec2 control_size) {
    const double scale = control_size.y / SCENE_HEIGHT;
    // A control of 400 x 170 gives a scale of 0.5 and a scene 800 wide. Without a height, the full
    // width avoids a division by zero.
    return {.scale = scale, .width = scale > 0 ? control_size.x / scale : SceneFit::FULL_WIDTH};
}

CreatorStage::CreatorStage(const Save& save) : save_(save) {
    id = "rigStage";
    hand_cursor = true;
    // Set here so that the first update_looks() doesn't mistake the saved personality for a new
    // one.
    fip_.options.look = save.fip_look();
}

Vec2 CreatorStage::human_at() const {
    const SceneFit fit = fit_scene(size());
    return Vec2{fit.fitted_x(HUMAN.x), HUMAN.y} * fit.scale;
}

void CreatorStage::on_laid_out() {
    const SceneFit fit = fit_scene(size());
    // Unlike the human's position, which is calculated for each frame, the Fip's is stored in fip_
    // and has to be set again when the size changes.
    fip_.put(Vec2{fit.fitted_x(FIP.x), FIP.y} * fit.scale);
    fip_.options.scale = FIP_SCALE * fit.scale;
}

void CreatorStage::update_looks() {
    const FipLook look = save_.fip_look();
    const bool has_new_personality = look.trait != fip_.options.look.trait;
    // Makes the next update() show the new personality at once. The comparison must come before
    // the look is overwritten below.
    if (has_new_personality) next_pose_at_ = now_;
    fip_.options.look = look;
}

// The maximum keeps a choice from shortening the joy after a tap: a tap at 10 lasts until 11.8,
// even if a choice at 10.5 asks for 11.5.
void CreatorStage::make_human_happy() { human_happy_until_ = std::max(human_happy_until_, now_ + HAPPY_AFTER_CHOICE); }

void CreatorStage::update(double dt) {
    now_ += dt;
    if (now_ >= next_pose_at_) {
        next_pose_at_ = now_ + lerp(MIN_INTERVAL, MAX_INTERVAL, system_random());
        start(show_personality());
    }
    fip_.step(dt);

    const Vec2 human = human_at();
    // The human's look is read from the save in each frame, so update_looks() only handles the
    // Fip. The gaze swings between -1 and -0.6, once in about 14 seconds.
    human_.update({.look = save_.human,
                   .x = human.x,
                   .y = human.y,
                   .scale = HUMAN_SCALE * fit_scene(size()).scale,
                   .mood = now_ < human_happy_until_ ? HumanMood::bliss : HumanMood::relaxed,
                   .gaze = -0.8 + 0.2 * std::sin(0.45 * now_)}, dt);
    redraw();
}

void CreatorStage::paint(Ctx& c) {
    if (is_plain_creator()) return paint_plain_stage(c, size(), save_, now_);
    // The human comes first, so the Fip is in front where they overlap.
    human_.draw(c);
    fip_.draw(c);
}

// ---- What the Fip does

void CreatorStage::start(Task task) {
    // A task that is replaced midway never reaches the lines that reset these options, so it is
    // done here, before the new task sets its own.
    fip_.options.happy = false;
    fip_.options.tail = FipTail::by_pose;
    fip_.start(std::move(task));
}

Task CreatorStage::show_personality() {
    const PersonalityPose& trait_pose = PERSONALITY_POSES[fip_.options.look.trait.index()];
    fip_.options.happy = trait_pose.happy;
    fip_.options.tail = trait_pose.tail;
    co_await fip_.hold_pose(trait_pose.pose, trait_pose.seconds);
    fip_.options.happy = false;
    fip_.options.tail = FipTail::by_pose;
    fip_.options.pose = FipPose::sit;
}

Task CreatorStage::hold_pose(FipPose pose) {
    co_await fip_.hold_pose(pose, 1.1);
    fip_.options.pose = FipPose::sit;
}

Task CreatorStage::hop_twice() {
    // Heights of hops are in scene units and need the scale as well. Both hops aim at the Fip's
    // own position, so it stays in place.
    const double scale = fit_scene(size()).scale;
    fip_.options.happy = true;
    co_await fip_.hop(fip_.at(), 20 * scale, 0.36, FipPose::hop);
    co_await fip_.hop(fip_.at(), 10 * scale, 0.28, FipPose::hop);
    co_await seconds(1.2);
    fip_.options.happy = false;
}

// ---- Taps

std::string_view CreatorStage::tap(Vec2 at) {
    // Only the horizontal distance counts, and a tie goes to the Fip.
    const bool is_nearer_to_human = std::abs(at.x - human_at().x) < std::abs(at.x - fip_.at().x);
    if (is_nearer_to_human) {
        human_happy_until_ = now_ + HAPPY_AFTER_TAP;
        return "human";
    }
    next_pose_at_ = now_ + INTERVAL_AFTER_TAP;
    kit::play_sound("meow");
    // The responses take turns, so the fourth tap gives a blink again.
    const int response = fip_taps_ % 3;
    fip_taps_++;
    switch (response) {
        case 0:
            start(hold_pose(FipPose::blink));
            return "blink";
        case 1:
            start(hold_pose(FipPose::bump));
            return "bump";
        default:
            start(hop_twice());
            return "hop";
    }
}

bool CreatorStage::touch(const Touch& touch) {
    if (is_plain_creator()) return false;
    if (touch.phase == TouchEvent::down) {
        // Only one finger is followed at a time; another one is refused until the first is lifted
        // or cancelled.
        if (press_) return false;
        press_ = {touch.finger, touch.at};
        return true;
    }
    const bool is_lifted = touch.phase == TouchEvent::up || touch.phase == TouchEvent::cancel;
    if (!is_lifted || !press_ || press_->finger != touch.finger) return true;
    // A cancelled touch ends the press without a tap. Moving by 7 in both directions (9.9) still
    // counts as a tap, but 9 in both (12.7) doesn't.
    const bool is_tap = touch.phase == TouchEvent::up && distance(press_->at, touch.at) < MAX_TAP_DISTANCE;
    press_.reset();
    if (is_tap) tap(touch.at);
    return true;
}

}  // namespace tuft
