// Computes how the Fip is drawn: its pose, its place, and the visible part of it.
#include "den/simulation/internal/acting.h"
#include "rules/den/catalogue.h"
#include "rules/den/shape.h"

namespace tuft::den {
namespace {

// ---- poses in an activity

double value_of(const Value& value, const ActPlayback& playback, double t) {
    switch (value.kind) {
        case Value::none: break;
        case Value::fixed: return value.number;
        case Value::progress: return playback.progress();
        case Value::sway: return std::sin(1.7 * t);
        case Value::cycle: return fraction(2 * t);
        case Value::slow_cycle: return fraction(0.6 * t);
        case Value::swipe: {
            const double beat_secs = playback.step().timing.beat_secs;
            const double progress = beat_secs > 0 ? playback.since_beat / beat_secs : playback.progress();
            return std::sin(PI * std::min(1.0, progress));
        }
    }
    return 0;
}

bool is_eating_or_drinking(FipPose pose) {
    return pose == FipPose::eat || pose == FipPose::drink || pose == FipPose::drink_up;
}

// Returns the progress of the pose for eating or drinking, 0 to 1. The pose's animation contains several bites or laps,
// one for each beat. Returns nullopt if the step has no beats.
std::optional<double> bowl_pose_progress(const ActPlayback& playback) {
    constexpr double EATING_BEATS = 6, DRINKING_BEATS = 4;
    if (playback.step().timing.beat_secs <= 0) return {};
    const double beat_progress = std::min(1.0, playback.since_beat / playback.secs_between_beats());
    const double beats_in_pose = playback.step().pose == FipPose::eat ? EATING_BEATS : DRINKING_BEATS;
    return fraction((playback.beats + beat_progress) / beats_in_pose);
}

// Shows the Fip eating or drinking while it is behind or in front of its bowl. The pose for eating only fits a Fip
// beside its bowl, so here the Fip sits, leans over the bowl and moves up and down.
void show_eating_over_bowl(FipOptions& o, const DenWorld& world, bool is_behind_bowl) {
    const ActPlayback& playback = world.fip.acting->playback;
    o.pose = is_behind_bowl ? FipPose::front : FipPose::sit;
    o.eyes = FipEyes::closed;
    const double secs_left = playback.planned_step().secs - playback.t;
    const double lean = smoothstep(5 * std::min(playback.t, secs_left));
    const double towards_bowl = is_behind_bowl ? 14 : -8;  // units
    o.y += lean * towards_bowl;
    o.height = 1.5 * std::abs(std::sin(9 * world.t));
}

void show_act(FipOptions& o, const DenWorld& world) {
    const DenFip& fip = world.fip;
    const ActPlayback& playback = fip.acting->playback;
    const Step& step = playback.step();
    const PoseDetails& details = step.details;
    if (step.pose == FipPose::pounce && playback.is_crouching()) {
        o.pose = FipPose::crouch;
        o.eyes = FipEyes::focus;
        o.ears = FipEars::forward;
        return;
    }

    o.pose = step.pose;
    if (o.pose == FipPose::drink && fip.errand.thing_id == "drip_fountain") o.pose = FipPose::drink_up;
    const bool is_at_bowl = is_eating_or_drinking(o.pose);
    if (is_at_bowl) {
        const Vec2 bowl = world.map.middle(fip.errand.thing);
        const bool is_beside = std::abs(bowl.x - fip.at.x) >= 0.5;
        if (!is_beside) return show_eating_over_bowl(o, world, bowl.y > fip.at.y);
        o.pose_progress = bowl_pose_progress(playback);
    } else {
        const Value& pose_progress = details.pose_progress;
        if (pose_progress.kind != Value::none) o.pose_progress = value_of(pose_progress, playback, world.t);
        // The poses at a bowl already lean forward and move up and down.
        o.tilt = step.move.tilt;
        o.height -= step.move.bob.height * std::sin(TAU * step.move.bob.per_second * world.t);
    }

    o.walk_phase = fip.walk_phase;
    o.ears = details.ears;
    o.eyes = details.eyes;
    o.tail = details.tail;
    o.swipe_progress = value_of(details.swipe_progress, playback, world.t);
    o.gaze = value_of(details.gaze, playback, world.t);
    o.mouth = value_of(details.mouth, playback, world.t);
    o.wiggle = details.wiggle;
    if (details.faces_player) o.turn = 0.5;
    o.shows_paws = details.shows_paws;
    const bool is_odd_swipe = (playback.beats + playback.planned_step().repeat) % 2;
    o.uses_far_paw = details.alternates_paws && is_odd_swipe;
    o.happy = o.happy || step.pose == FipPose::groom;
}

// ---- squash

// Returns how much a hop squashes the Fip. Negative values stretch it. `crouch` is the progress of the crouch before
// the hop, and `flight` the progress of the hop itself, 0 to 1.
double hop_squash(double crouch, double flight, bool is_airborne) {
    constexpr double TAKE_OFF_END = 0.28, LANDING_START = 0.8;  // values of `flight`
    // The Fip gets flatter while it crouches. It is stretched after it has taken off, and again before it lands.
    if (!is_airborne) return 0.26 * (1 - (1 - crouch) * (1 - crouch));
    if (flight < TAKE_OFF_END) return -0.2 * (1 - flight / TAKE_OFF_END);
    return flight > LANDING_START ? -0.08 * (flight - LANDING_START) / 0.2 : 0;
}

// Returns the value for FipOptions::squash.
double squash_of(const DenFip& fip) {
    constexpr double FULL_SQUASH = 0.25;  // the squash for which FipOptions::squash is 1
    double squash = fip.squash.value;
    if (fip.state == DenFip::State::hopping) {
        const double crouch = std::min(1.0, fip.hop.t / HOP_CROUCH_SECONDS);
        squash += hop_squash(crouch, fip.hop.progress(), fip.hop.t >= HOP_CROUCH_SECONDS);
    }
    if (fip.acting && fip.acting->playback.step().move.hop > 0) {
        const ActPlayback& playback = fip.acting->playback;
        const double crouch = std::min(1.0, playback.t / std::max(0.01, playback.planned_step().crouch_secs));
        squash += hop_squash(crouch, playback.progress(), playback.is_airborne());
    }
    return std::clamp(squash, SQUASH_MIN, SQUASH_MAX) / FULL_SQUASH;
}

// ---- things that the Fip is on or behind

// Returns whether the Fip is still behind the thing that it is about to jump onto.
bool is_behind_thing(const DenFip& fip, const DenItem& item) {
    if (!fip.acting || !fip.acting->entry_feet || fip.acting->playback.is_airborne()) return false;
    const bool is_still_outside = fip.acting->playback.step().move.from_entry;
    return is_still_outside && fip.shown_feet.y < cell_corner(0, item.y).y;
}

void show_on_thing(FipAppearance& shown, const DenWorld& world, ThingRef thing) {
    constexpr double UNLIMITED = 1000;  // units; larger than the Fip in any pose
    const DenItem& item = *world.map.item(thing);
    const int first_column = world.map.first_column(thing.room);
    const double seat_y = item_seat(item, first_column)->y;
    shown.on_thing = thing;
    shown.in_front = world.fip.acting && world.fip.acting->in_front;
    shown.has_roof = has_roof(item.id) && !shown.in_front;

    const auto visible_below = shown.in_front ? std::nullopt : visible_below_seat(item.id);
    if (visible_below || shown.has_roof) {
        const double half_width = shown.has_roof ? 20 * footprint(item).w + 6 : UNLIMITED;
        const double left = item_origin(item, first_column).x - half_width;
        shown.clip = Rect{left, seat_y - UNLIMITED, 2 * half_width, UNLIMITED + visible_below.value_or(UNLIMITED)};
    }
    keep_face_visible(shown);

    // In the pose `peek`, only the Fip's head is visible, exactly above the edge of the box.
    FipOptions& o = shown.figure;
    const auto edge = spot_offset(item.id, Spot::peek);
    if (edge && o.pose == FipPose::peek) {
        o.height += seat_y + edge->y - o.y;
        o.y = seat_y + edge->y;
    }
}

}  // namespace

void keep_face_visible(FipAppearance& shown) {
    using enum FipPose;
    FipOptions& o = shown.figure;
    const bool is_asleep = o.pose == curl;
    const bool is_low = is_asleep || o.pose == loaf || o.pose == stretch || o.pose == roll || o.pose == crouch;
    // A roof only leaves room for sleeping and leaping. In a box, the head has to be above the edge.
    bool is_visible = !shown.clip || !is_low;
    if (shown.has_roof) is_visible = is_asleep || o.pose == pounce;
    if (is_visible) return;
    if (o.pose != loaf && o.eyes == FipEyes::by_pose) o.eyes = is_asleep ? FipEyes::closed : FipEyes::open;
    o.pose = loaf;
    o.turn = 0.5;
}

FipAppearance DenWorld::fip_appearance() const {
    FipAppearance shown;
    FipOptions& o = shown.figure;
    o.look = save.fip_look();
    o.scale = DEN_FIP_SCALE;
    o.t = t;
    o.dir = fip.dir;
    o.pose = FipPose::sit;
    o.height = fip_lift(*this) + fip.leap.height_above_ground();
    o.x = fip.shown_feet.x;
    o.y = fip.shown_feet.y + o.height;
    o.squash = squash_of(fip);
    o.happy = fip.happy_seconds_left > 0;

    if (fip.state == DenFip::State::walking) {
        o.pose = FipPose::walk;
        o.walk_phase = fip.walk_phase;
        if (fip.pace > DenFip::BOLT_PACE) {
            o.ears = FipEars::flat;
            o.tail = FipTail::puff;
        }
    }
    if (fip.state == DenFip::State::hopping) {
        o.pose = fip.hop.t < HOP_CROUCH_SECONDS ? FipPose::crouch : FipPose::pounce;
        o.eyes = FipEyes::focus;
        o.pose_progress = fip.hop.progress();
    }
    if (fip.acting) show_act(o, *this);
    if (fip.leap.is_high() && !fip.leap.is_over()) {
        o.pose = FipPose::pounce;
        o.pose_progress = fip.leap.progress();
    }
    o.happy = o.happy && o.eyes == FipEyes::by_pose;

    shown.depth_row = fip.at.y + 1;
    shown.puzzled_opacity = std::min(1.0, fip.puzzled_seconds_left / 0.4);
    shown.human_reach = fip.human_reach;
    const ThingRef left_thing = fip.leap.from_thing;
    if (const auto thing = thing_under_fip(*this)) {
        const DenItem& item = *map.item(*thing);
        if (is_behind_thing(fip, item)) shown.depth_row = item.y;
        else show_on_thing(shown, *this, *thing);
    } else if (left_thing && fip.leap.is_in_front() && map.item(left_thing)) {
        shown.on_thing = left_thing;
        shown.in_front = true;
    }
    return shown;
}

}  // namespace tuft::den
