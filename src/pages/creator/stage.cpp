#include "pages/creator/stage.h"

#include "kit/sound_controls.h"
#include "platform/clock.h"

namespace tuft {

namespace {

constexpr double HEIGHT = 340;
constexpr Vec2 FIP{250, 307}, HUMAN{570, 308};  // where they stand in a room 800 wide; a crouching Fip keeps its bell above the frame
constexpr double FIP_SCALE = 3.8, HUMAN_SCALE = 1.9;
constexpr double TAP = 12;    // a finger that moves so far taps nothing
constexpr double PETTED = 1.8, PLEASED = 1;  // seconds for which the human beams after a tap, and after each pick

// How each personality shows, in the order of TRAITS.
struct Beat {
    FipPose pose;
    double secs;
    bool happy = false;
    FipTail tail = FipTail::by_pose;
};
constexpr Beat BEATS[] = {{FipPose::swat, 1.6}, {FipPose::knead, 2.4, true}, {FipPose::loaf, 3.2}, {FipPose::front, 1.8},
                          {FipPose::crouch, 2, false, FipTail::flick}};  // a tail along the floor would reach out of the frame
static_assert(std::size(BEATS) == TRAITS.size());

}  // namespace

CreatorStage::Frame CreatorStage::frame_of(Vec2 size) {
    const double scale = size.y / HEIGHT;
    return {scale, scale > 0 ? size.x / scale : 800};
}

CreatorStage::CreatorStage(const Save& save) : save_(save) {
    id = "rigStage";
    hand_cursor = true;
    fip_.options.look = save.fip_look();
}

Vec2 CreatorStage::human_at() const {
    const Frame frame = frame_of(size());
    return Vec2{frame.x(HUMAN.x), HUMAN.y} * frame.scale;
}

void CreatorStage::on_laid_out() {
    const Frame frame = frame_of(size());
    fip_.put(Vec2{frame.x(FIP.x), FIP.y} * frame.scale);
    fip_.options.scale = FIP_SCALE * frame.scale;
}

void CreatorStage::changed() {
    const FipLook look = save_.fip_look();
    if (look.trait != fip_.options.look.trait) next_ = clock_;  // at once, so that the player sees whom they have chosen
    fip_.options.look = look;
}

void CreatorStage::picked() { bliss_until_ = std::max(bliss_until_, clock_ + PLEASED); }

void CreatorStage::update(double dt) {
    clock_ += dt;
    if (clock_ >= next_) {
        next_ = clock_ + lerp(5, 9, system_random());
        act(be_itself());
    }
    fip_.step(dt);
    const Vec2 at = human_at();
    human_.update({.look = save_.human, .x = at.x, .y = at.y, .scale = HUMAN_SCALE * frame_of(size()).scale,
                   .mood = clock_ < bliss_until_ ? HumanMood::bliss : HumanMood::relaxed, .gaze = -0.8 + 0.2 * std::sin(0.45 * clock_)}, dt);
    redraw();
}

void CreatorStage::paint(Ctx& c) {
    if (plain_creator()) return paint_plain_stage(c, size(), save_, clock_);
    human_.draw(c);
    fip_.draw(c);
}

// ---- What the Fip does

void CreatorStage::act(Task task) {
    fip_.options.happy = false;
    fip_.options.tail = FipTail::by_pose;
    fip_.start(std::move(task));
}

Task CreatorStage::be_itself() {
    const Beat& beat = BEATS[fip_.options.look.trait.index()];
    fip_.options.happy = beat.happy;
    fip_.options.tail = beat.tail;
    co_await fip_.hold_pose(beat.pose, beat.secs);
    fip_.options.happy = false;
    fip_.options.tail = FipTail::by_pose;
    fip_.options.pose = FipPose::sit;
}

Task CreatorStage::answer(FipPose pose) {
    co_await fip_.hold_pose(pose, 1.1);
    fip_.options.pose = FipPose::sit;
}

Task CreatorStage::hop() {
    const double scale = frame_of(size()).scale;
    fip_.options.happy = true;
    co_await fip_.hop(fip_.at(), 20 * scale, 0.36, FipPose::hop);
    co_await fip_.hop(fip_.at(), 10 * scale, 0.28, FipPose::hop);
    co_await seconds(1.2);
    fip_.options.happy = false;
}

// ---- Taps

std::string_view CreatorStage::tap(Vec2 at) {
    if (std::abs(at.x - human_at().x) < std::abs(at.x - fip_.at().x)) {
        bliss_until_ = clock_ + PETTED;
        return "human";
    }
    next_ = clock_ + 6;
    kit::play_sound("meow");
    switch (taps_++ % 3) {
        case 0:
            act(answer(FipPose::blink));
            return "blink";
        case 1:
            act(answer(FipPose::bump));
            return "bump";
        default:
            act(hop());
            return "hop";
    }
}

bool CreatorStage::touch(const Touch& touch) {
    if (plain_creator()) return false;
    if (touch.phase == TouchEvent::down) {
        if (press_) return false;
        press_ = {touch.finger, touch.at};
    } else if (press_ && press_->finger == touch.finger && touch.phase != TouchEvent::move) {
        const Press press = *std::exchange(press_, {});
        if (touch.phase == TouchEvent::up && distance(press.at, touch.at) < TAP) tap(touch.at);
    }
    return true;
}

}  // namespace tuft
