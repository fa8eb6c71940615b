// How the Fip shows: its record, from what it does.
#include "den/simulation/internal/acting.h"
#include "rules/den/catalogue.h"
#include "rules/den/shape.h"

namespace tuft::den {
namespace {

constexpr double ANY = 1000;  // units: more than any figure needs

// The sway and the two cycles follow the clock `t`, so they run on unbroken when a step changes.
// Progress and swipe follow the player's own step. A value of kind `none` gives 0.
double number(const Value& value, const ActPlayer& player, double t) {
    const double every = player.step().timing.every;
    switch (value.kind) {
        case Value::none: break;
        case Value::fixed: return value.number;
        case Value::progress: return player.progress();
        case Value::sway: return std::sin(1.7 * t);
        case Value::cycle: return fraction(2 * t);
        case Value::slow_cycle: return fraction(0.6 * t);
        case Value::swipe: {
            // The half sine goes out and back once per beat: 0 at the beat, 1 halfway, 0 again at
            // the end. The cap at 1 keeps a late beat from swinging it below 0. Without beats, one
            // swipe fills the whole step.
            const double way = every > 0 ? player.since_beat / every : player.progress();
            return std::sin(PI * std::min(1.0, way));
        }
    }
    return 0;
}

// Jaws and tongue go with the beats, some of which make one round.
std::optional<double> at_the_bowl(const ActPlayer& player) {
    const double every = player.step().timing.every;
    if (every <= 0) return {};
    // Until the first beat is counted, this part fills in half the interval. When eating with 3
    // beats counted and half an interval gone, the result is 3.5 / 6, about 0.58 of a round.
    const double beat = std::min(1.0, player.since_beat / (player.beats ? every : every / 2));
    return fraction((player.beats + beat) / (player.step().pose == FipPose::eat ? 6 : 4));
}

// Needs `fip.acting` to be set. It overrides what shown() has put into the figure, and returns
// early for the crouch before a pounce and for a bowl in the Fip's own column.
void show_acting(FipOptions& o, const DenWorld& world) {
    const DenFip& fip = world.fip;
    const ActPlayer& player = fip.acting->player;
    const Step& step = player.step();
    const PoseDetails& details = step.details;
    if (step.pose == FipPose::pounce && player.crouches()) {
        o.pose = FipPose::crouch, o.eyes = FipEyes::focus, o.ears = FipEars::forward;
        return;
    }
    o.pose = step.pose;
    if (o.pose == FipPose::drink && fip.errand.id == "drip_fountain") o.pose = FipPose::drink_up;
    const bool at_bowl = o.pose == FipPose::eat || o.pose == FipPose::drink || o.pose == FipPose::drink_up;
    const Vec2 bowl = at_bowl ? world.map.middle(fip.errand.thing) : Vec2();
    if (at_bowl && std::abs(bowl.x - fip.at.x) < 0.5) {
        // In a corner it has no room beside its bowl: it sits behind or before it, and munches.
        o.pose = bowl.y > fip.at.y ? FipPose::front : FipPose::sit;
        o.eyes = FipEyes::closed;
        // The lean eases in over the first 0.2 seconds of the step and out over the last 0.2, so
        // the Fip doesn't jerk. In a step of 1 second, it is halfway at 0.1 and at 0.9.
        const double leans = smoothstep(5 * std::min(player.t, player.planned().secs - player.t));
        o.y += leans * (bowl.y > fip.at.y ? 14 : -8);
        o.height = 1.5 * std::abs(std::sin(9 * world.t));
        return;
    }
    if (at_bowl) o.pose_progress = at_the_bowl(player);
    else if (details.pose_progress.kind != Value::none)
        o.pose_progress = number(details.pose_progress, player, world.t);
    o.walk_phase = fip.walk_phase;
    o.tilt = at_bowl ? 0 : step.move.tilt;  // these poses bend by themselves
    o.ears = details.ears, o.eyes = details.eyes, o.tail = details.tail;
    o.swipe_progress = number(details.swipe_progress, player, world.t);
    o.gaze = number(details.gaze, player, world.t);
    o.mouth = number(details.mouth, player, world.t);
    o.wiggle = details.wiggle;
    if (details.front) o.turn = 0.5;
    o.shows_paws = details.shows_paws;
    // The paws take turns from beat to beat. With copy 0, beats 0, 1, 2 give near, far, near; an
    // odd copy starts with the far paw.
    o.uses_far_paw = details.uses_far_paw && (player.beats + player.planned().copy) % 2;
    if (!at_bowl) o.height -= step.move.bob.by * std::sin(TAU * step.move.bob.hz * world.t);
    o.happy = o.happy || step.pose == FipPose::groom;
}

// A hop squeezes it: low before it leaps, long in the air, gathered before it lands.
double hop_squash(double crouch, double q, bool flies) {
    // Positive values press the figure down, negative ones stretch it. The crouch eases out
    // towards 0.26: halfway through, it is already 0.195.
    if (!flies) return 0.26 * (1 - (1 - crouch) * (1 - crouch));
    if (q < 0.28) return -0.2 * (1 - q / 0.28);
    return q > 0.8 ? -0.08 * (q - 0.8) / 0.2 : 0;
}

// It has come to a thing from behind, and peeps over it before it jumps on.
bool stands_behind(const DenFip& fip, const DenItem& item) {
    if (!fip.acting || !fip.acting->came_from || fip.acting->player.flies()) return false;
    return fip.acting->player.step().move.from_pre && fip.shown_feet.y < cell_corner(0, item.y).y;
}

double squash_of(const DenFip& fip) {
    double squash = fip.squash.value;
    if (fip.state == DenFip::State::hops) {
        const double crouch = std::min(1.0, fip.hop.t / HOP_CROUCH_SECONDS);
        squash += hop_squash(crouch, fip.hop.progress(), fip.hop.t >= HOP_CROUCH_SECONDS);
    }
    if (fip.acting && fip.acting->player.step().move.arc > 0) {
        const ActPlayer& player = fip.acting->player;
        // The lower bound of 0.01 avoids a division by zero for a jump without a crouch.
        squash += hop_squash(std::min(1.0, player.t / std::max(0.01, player.planned().antic)), player.progress(), player.flies());
    }
    return std::clamp(squash, SQUASH_MIN, SQUASH_MAX) / 0.25;
}

}  // namespace

void keep_low(FipShown& shown) {
    using enum FipPose;
    FipOptions& o = shown.figure;
    const bool sleeps = o.pose == curl, sprawls = sleeps || o.pose == loaf || o.pose == stretch || o.pose == roll || o.pose == crouch;
    // Under a roof, every pose but curl and pounce becomes a loaf. Without one, only the sprawling
    // poses do, and only if the figure is clipped by `within`.
    if (shown.has_roof ? sleeps || o.pose == pounce : !shown.within || !sprawls) return;
    // The eyes have to be fixed before the pose changes, or a sleeping Fip would get the eyes of a
    // loaf.
    if (o.pose != loaf && o.eyes == FipEyes::by_pose) o.eyes = sleeps ? FipEyes::closed : FipEyes::open;
    o.pose = loaf;
    o.turn = 0.5;
}

// Later steps override earlier ones: state, then act, then a high leap, then the thing under the
// Fip.
FipShown DenWorld::shown() const {
    using enum DenFip::State;
    FipShown shown;
    FipOptions& o = shown.figure;
    o.look = save.fip_look();
    o.scale = DEN_FIP_SCALE;
    o.t = t;
    o.dir = fip.dir;
    o.pose = FipPose::sit;
    o.height = lifted(*this) + fip.leap.lift();
    o.x = fip.shown_feet.x;
    // y grows downwards, and `shown_feet` already includes the lift. Adding it back gives the
    // ground below the Fip.
    o.y = fip.shown_feet.y + o.height;
    o.squash = squash_of(fip);
    o.happy = fip.happy_left > 0;

    if (fip.state == walks) {
        o.pose = FipPose::walk;
        o.walk_phase = fip.walk_phase;
        if (fip.pace > 1.8) o.ears = FipEars::flat, o.tail = FipTail::puff;
    }
    if (fip.state == hops) {
        o.pose = fip.hop.t < HOP_CROUCH_SECONDS ? FipPose::crouch : FipPose::pounce;
        o.eyes = FipEyes::focus;
        o.pose_progress = fip.hop.progress();
    }
    if (fip.acting) show_acting(o, *this);
    if (fip.leap.high() && fip.leap.progress() < 1) o.pose = FipPose::pounce, o.pose_progress = fip.leap.progress();
    // Eyes that a hop or an act has chosen take precedence over the happy look.
    o.happy = o.happy && o.eyes == FipEyes::by_pose;

    shown.row = fip.at.y + 1;
    // The sign fades during its last 0.4 seconds: with 0.2 left, the opacity is 0.5.
    shown.puzzled_opacity = std::min(1.0, fip.puzzled_left / 0.4);
    const auto thing = sits_on(*this);
    if (thing && stands_behind(fip, *map.item(*thing))) shown.row = map.item(*thing)->y;
    else if (thing) {
        shown.on = *thing;
        shown.in_front = fip.acting && fip.acting->in_front;
        const DenItem& item = *map.item(*thing);
        const double seat = item_seat(item, map.column(thing->room))->y;
        shown.has_roof = has_roof(item.id) && !shown.in_front;
        const auto cut = shown.in_front ? std::nullopt : cut_by(item.id);
        const double half = shown.has_roof ? 20 * footprint(item).w + 6 : ANY;
        // The lower edge is at the seat plus the cut. Sides without a limit are put 1000 units
        // away.
        if (cut || shown.has_roof) shown.within = Rect{item_origin(item, map.column(thing->room)).x - half, seat - ANY, 2 * half, ANY + cut.value_or(ANY)};
        keep_low(shown);
        if (const auto edge = spot_on(item.id, Spot::peek); edge && o.pose == FipPose::peek) {
            // Moves the ground point to the edge and changes the height by the same amount, so the
            // feet stay where they are drawn. The height has to come first because it needs the
            // old `o.y`.
            o.height += seat + edge->y - o.y;
            o.y = seat + edge->y;
        }
    } else if (fip.leap.from_thing && fip.leap.before() && map.item(fip.leap.from_thing)) {
        shown.on = fip.leap.from_thing;
        shown.in_front = true;
    }
    shown.human = fip.human;
    return shown;
}

}  // namespace tuft::den
