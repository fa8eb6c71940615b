#include "figures/rig/fip_rig.h"

#include "figures/inside/options.h"
#include "platform/clock.h"
#include "rules/motion.h"

namespace tuft {

namespace {

constexpr double WALK_PACE = 175;  // units a second of a walk on the spot
constexpr double BOUNDS = 290;     // from this pace on it doesn't trot any more

double between(double low, double high) { return lerp(low, high, chance()); }
double toward(double from, double to, double most) { return from + std::clamp(to - from, -most, most); }
double side_of(double facing) { return facing < 0 ? -1 : 1; }
double shown_front(double facing) { return 1 - std::abs(std::sin(PI / 2 * facing)); }

}  // namespace

void FipRig::update(const FipOptions& now, double dt) {
    dt = dt > 0 ? std::min(dt, 1.0) : 0;
    feel(sound(now), dt);
    turn(dt);
    hold(dt);
    settle(dt);
    look(dt);
    carry_tail(dt);
    set_face(dt);
}

// What the record asks for now, and how the body is moved by it.
void FipRig::feel(const FipOptions& now, double dt) {
    const bool fresh = !motion_;
    Vec2 way;
    if (!fresh && dt > 0) {
        way = Vec2{now.x - now_.x, now.y - now_.y} * (1 / (now.scale * dt));
        if (!(way.length() * dt < 60)) way = {};  // it was put somewhere else
    }
    push_ = dt > 0 ? (way - way_) * (1 / dt) : Vec2{};
    way_ = way;

    clock_ += dt;
    since_ += dt;
    if (fresh || now.pose != now_.pose) {
        player_.change(0.18);
        since_ = 0;
    }
    if (!skin_) skin_ = std::make_unique<FipSkin>(now.m);
    else if (now.m != now_.m) next_skin_ = std::make_unique<FipSkin>(now.m);
    now_ = now;
    motion_ = &motion_of(now.pose);
    if (fresh) {
        facing_ = head_facing_ = wanted_facing();
        ears_ = now.ears != FipEars::by_pose ? now.ears : motion_->side(0).ears;
    }
}

double FipRig::wanted_facing() const { return motion_->faces_us ? 0 : side_of(now_.dir) * (1 - 2 * std::clamp(now_.turn, 0.0, 1.0)); }

void FipRig::turn(double dt) {
    const double wanted = wanted_facing(), step = 2 * dt / FIP_TURN_SECS;
    facing_ = toward(facing_, wanted, step);
    front_ = shown_front(facing_);
    stays_ = std::abs(wanted) < 0.5 ? std::max(stays_, front_) : std::min(stays_, front_);
}

// Where its bones go.
void FipRig::hold(double dt) {
    double u = since_ / motion_->length;
    if (now_.pose == FipPose::rear) u = std::clamp(now_.paw, 0.0, 1.0);
    else if (now_.k) u = std::clamp(*now_.k, 0.0, 1.0);
    else u = motion_->loops ? u - std::floor(u) : std::min(u, 1.0);

    if (walks()) {
        const double speed = way_.length();
        pace_ += ((speed > 8 ? speed : WALK_PACE) - pace_) * (since_ > 0 ? 1 - std::exp(-dt / 0.1) : 1);
        // The faster it goes, the longer its strides and the shorter it stands on a paw.
        const double stride = 30 + 0.15 * pace_, reach = 19;
        stride_ += dt * pace_ / stride;
        const bool low = now_.pose == FipPose::skulk, bounds = pace_ > (bounds_ ? 0.9 : 1) * BOUNDS && !low;
        if (bounds != bounds_) player_.change(0.15);
        bounds_ = bounds;
        side_ = bounds ? bounding(stride_, reach, reach / stride) : walking(stride_, reach, std::min(0.65, reach / stride), low, speed > 8 ? way_.y / speed : 0);
    } else {
        side_ = motion_->side(u);
    }
    fronted_ = motion_->front(u);
    if (!now_.paws) fronted_.fore.y = fronted_.far_fore.y = 20;
    if (now_.wiggle > 0) {
        const double wiggle = now_.wiggle * std::sin(16 * clock_);
        side_.hips.x += 1.4 * wiggle, side_.thigh.x += 1.4 * wiggle, side_.hips.angle += 3 * wiggle, side_.tail.x += 1.4 * wiggle;
        fronted_.thigh.x += 1.5 * wiggle, fronted_.far_thigh.x += 1.5 * wiggle;
    }
    if (now_.alt) std::swap(side_.fore, side_.far_fore);
    const Pose wanted = front_ > 0 ? mixed(side_.bones(), fronted_.bones(), front_) : side_.bones();
    player_.step(wanted, dt);
}

// What a body does by itself: it breathes, gives way when it is pushed, and lifts the paws that it sets down elsewhere.
void FipRig::settle(double dt) {
    Pose pose = player_.pose();
    const double ahead = push_.x * side_of(facing_);
    lean_.step(0, 260, 16, dt, -0.002 * ahead);
    nod_x_.step(0, 260, 16, dt, -0.3 * ahead);
    nod_y_.step(0, 260, 16, dt, -0.3 * push_.y);
    squash_.step(0, 340, 15, dt);
    pose[CHEST].angle += lean_.at;
    pose[HEAD].x += std::clamp(nod_x_.at, -4.0, 4.0);
    pose[HEAD].y += std::clamp(nod_y_.at, -4.0, 4.0);
    if (motion_->breathes) {
        const double breath = now_.pose == FipPose::curl ? 0.035 * std::sin(1.6 * clock_) : 0.02 * std::sin(2.2 * clock_);
        pose[HIPS].sy *= 1 + 0.6 * breath;
        pose[CHEST].sy *= 1 + breath;
    }
    if (!walks())
        for (const size_t paw : {HIND, FAR_HIND, FORE, FAR_FORE}) pose[paw].y -= std::min(4.0, 0.03 * std::abs(player_.speed()[paw].x));
    bones_ = placed(FIP_SKELETON, pose);
    belly_up_ = toward(belly_up_, motion_->belly_up, dt / 0.12);
}

// Where its head and eyes go.
void FipRig::look(double dt) {
    const bool at_ease = now_.eyes == FipEyes::by_pose && !walks() && motion_->breathes;
    if (clock_ > glance_at_) {
        glance_at_ = clock_ + between(1.2, 4.5);
        glance_ = chance() < 0.5 ? Vec2{} : Vec2{between(-2, 1.6), between(-1.2, 0.8)};
    }
    // The head goes where the body will, and goes first. Over its shoulder it sees what is behind.
    Vec2 slide{2.4 * now_.look, 0};
    double wanted = wanted_facing(), tilt = 0;
    if (gaze && std::isfinite(gaze->x + gaze->y)) {
        const Vec2 way = (*gaze - head()) * (1 / now_.scale);
        const double aside = std::clamp(way.x / 34, -1.0, 1.0);
        wanted = std::clamp(aside, facing_ - 1.6, facing_ + 1.6);
        slide = {2 * std::abs(aside), std::clamp(way.y / 16, -2.6, 2.8)};
        tilt = std::clamp(way.y / 170, -0.24, 0.3) * std::abs(aside);
    } else if (at_ease && now_.look == 0) {
        slide = glance_;
    } else if (walks()) {
        slide = {1.2, 0};
    }
    head_facing_ = toward(head_facing_, wanted, 2.8 * dt / FIP_TURN_SECS);
    slide_x_.step(slide.x, 300, 30, dt);
    slide_y_.step(slide.y, 300, 30, dt);
    head_tilt_.step(tilt, 160, 22, dt);
    bones_[HEAD].angle += head_tilt_.at * side_of(head_facing_) * side_of(facing_);
    if (trait() == Trait::curious && motion_->seated && (now_.pose == FipPose::sit || now_.pose == FipPose::box || now_.pose == FipPose::perch || now_.pose == FipPose::knead))
        bones_[HEAD].angle += 0.12 + 0.08 * std::sin(0.8 * clock_);
}

void FipRig::carry_tail(double dt) {
    const FipTail mode = now_.tail != FipTail::by_pose ? now_.tail : motion_->tail;
    const Curve shape = mode == FipTail::by_pose ? side_.carried : tail_shape(mode), front = fronted_.carried;
    const bool bob = now_.m.tail == Tail::bob;
    const auto both = [&](Vec2 a, Vec2 b) { return (a + (b - a) * stays_) * (bob ? 0.42 : 1); };
    TailWish wish;
    wish.wide = lerp(1 - front_, 1, stays_);
    wish.root = {bones_[TAIL].x * wish.wide, bones_[TAIL].y};
    wish.shape = {{}, both(shape.c1, front.c1), both(shape.c2, front.c2), both(shape.end, front.end)};
    if (mode != FipTail::hang && motion_->shadow > 0) wish.floor = -1.5;

    // It sways all the time, and now and then it swishes.
    constexpr double SWISH = 1.3;
    if (clock_ > swish_at_) {
        swish_at_ = clock_ + 2.3;
        if (chance() < 0.3 && !walks()) swish_since_ = clock_;
    }
    const double calm = trait() == Trait::sleepy || trait() == Trait::sneaky ? 1.6 : 2.4, swish = clock_ - swish_since_;
    wish.sway = 0.16 * std::sin(calm * clock_);
    if (swish_since_ >= 0 && swish < SWISH) wish.sway += 0.6 * std::sin(TAU * swish / SWISH) * std::sin(PI * swish / SWISH);
    if (trait() == Trait::chaotic) wish.sway += 0.3 * std::sin(6.5 * clock_);
    if (now_.tail == FipTail::swish) wish.sway += 0.6 * std::sin(4.8 * clock_);
    if (now_.tail == FipTail::flick || mode == FipTail::lowflick) wish.sway += 0.5 * std::sin(11 * clock_) * std::max(0.0, std::sin(2.1 * clock_));
    wish.push = {push_.x * side_of(facing_), push_.y};
    tail_.step(wish, dt);
}

void FipRig::set_face(double dt) {
    const Stance& now = front_ > 0.5 ? fronted_ : side_;
    head_ = {};
    head_.front = snapped(shown_front(head_facing_), 1 / 8.);
    head_.ears = now_.ears != FipEars::by_pose ? now_.ears : now.ears;
    head_.eyes = now_.eyes != FipEyes::by_pose ? now_.eyes : now.eyes;
    head_.mouth = snapped(now.mouth, 1 / 8.);
    head_.tongue = now.tongue;
    head_.happy = now_.happy || now.glad;
    head_.drowsy = trait() == Trait::sleepy && motion_->seated;

    constexpr double BLINK = 0.16;
    const double blink = clock_ - blink_at_;
    if (blink > BLINK) blink_at_ = clock_ + between(2.2, 4.8);
    if (now_.blink) head_.blink = true;
    else if (head_.eyes == FipEyes::open && blink > 0 && blink <= BLINK) (blink < 0.04 || blink > 0.12 ? head_.eyes = FipEyes::slow : head_.eyes = FipEyes::closed);

    // Ears that are painted elsewhere swing over from where they were.
    const auto laid = [&](FipEars ears, bool far) { return ears == FipEars::flat ? (far ? -0.9 : 0.9) : ears == FipEars::forward || ears == FipEars::twitch ? 0.15 : 0; };
    if (head_.ears != ears_) {
        near_ear_.at += laid(ears_, false) - laid(head_.ears, false);
        far_ear_.at += laid(ears_, true) - laid(head_.ears, true);
        ears_ = head_.ears;
    }
    if (clock_ > ear_at_) {
        ear_at_ = clock_ + (ears_ == FipEars::twitch ? 0.5 : between(0.9, 2.4));
        if (ears_ == FipEars::twitch || (ears_ == FipEars::upright && chance() < 0.4)) (chance() < 0.5 ? near_ear_.speed += 9 : far_ear_.speed -= 9);
    }
    near_ear_.step(0, 420, 14, dt, -0.004 * push_.y);
    far_ear_.step(0, 420, 14, dt, 0.004 * push_.y);
}

void FipRig::kick(double squash) { squash_ = {squash, 0}; }

Vec2 FipRig::place(Vec2 p) const { return {now_.x + side_of(facing_) * p.x * now_.scale, now_.y - now_.lift + p.y * now_.scale}; }
Vec2 FipRig::head() const { return place(bones_[HEAD].at()); }

void FipRig::draw(Ctx& c) {
    if (!motion_) return;
    if (next_skin_ && next_skin_->paint(c)) skin_ = std::move(next_skin_);

    auto kept = c.scope();
    c.translate(now_.x, now_.y);
    if (now_.shadow && motion_->shadow > 0) {
        const double high = std::clamp(now_.lift / (60 * now_.scale), 0.0, 1.0), half = lerp(motion_->shadow, 18, front_) * now_.scale * (1 - 0.45 * high);
        fill_oval(c, shadow(0.2 * (1 - 0.5 * high)), {0, now_.scale}, half, 3.4 * now_.scale * (1 - 0.45 * high));
    }
    const double q = std::clamp(now_.squash + squash_.at, -1.0, 1.0), side = side_of(facing_);
    c.translate(0, -now_.lift);
    c.scale(1 + 0.25 * q, 1 - 0.25 * q);
    c.rotate(side * now_.tilt);
    c.scale(side * now_.scale, now_.scale);
    if (now_.pose == FipPose::peek) c.cut_to({-100, -200, 200, 200.2});
    skin_->draw(c, {.bones = bones_, .front = front_, .belly_up = belly_up_, .tail = tail_.joints(), .tail_thick = now_.tail == FipTail::puff ? 1.7 : 1,
                    .wrapped = (front_ > 0.5 ? fronted_ : side_).wrapped, .paw_on_top = motion_->paw_on_top, .head = head_,
                    .head_back = side_of(head_facing_) != side, .slide = {slide_x_.at, slide_y_.at}, .near_ear = near_ear_.at, .far_ear = far_ear_.at});
}

}  // namespace tuft
