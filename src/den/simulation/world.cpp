#include "den/simulation/world.h"

#include "den/simulation/internal/acting.h"
#include "den/simulation/internal/reactions.h"
#include "den/simulation/internal/walking.h"

namespace tuft::den {
namespace {

std::vector<PlacedThing> placed_things(const Den& den) {
    std::vector<PlacedThing> things;
    for (int r = 0; const DenRoom& room : den.rooms) {
        for (int i = 0; const DenItem& item : room.items) {
            things.push_back({.ref = {r, i}, .item = item, .motion = {}, .birds = {}});
            i++;
        }
        r++;
    }
    return things;
}

// Begins the animation of a leap, from the place where the Fip was drawn before to its new place.
void begin_leap(DenWorld& world, ThingRef from, Vec2 new_feet) {
    constexpr double MAX_LOW_LEAP = 12;  // units; the Fip leaps higher over longer distances
    DenFip& fip = world.fip;
    const Vec2 start_offset = fip.shown_feet - new_feet;
    const bool leaves_thing = thing_under_fip(world) != from;
    const ThingRef from_thing = leaves_thing ? from : NO_THING;
    const DenItem* item = world.map.item(from_thing);
    const bool is_high = from_thing || start_offset.length() > MAX_LOW_LEAP;
    // If the Fip leaves the thing to walk somewhere, its cell is still in the thing's row. But the Fip leaps towards
    // the first cell of its path, so that cell decides whether the landing is behind the thing.
    const double next_row = fip.path.empty() ? fip.at.y : fip.path.front().y;
    fip.leap = {.start_offset = start_offset,
                .seconds = is_high ? Leap::HIGH_SECONDS : Leap::LOW_SECONDS,
                .from_thing = from_thing,
                .lands_behind = item && next_row < item->y};
}

// Updates the place where the Fip is drawn. This is its real place, or a place on its leap to the real one.
void update_shown_feet(DenWorld& world, double dt) {
    DenFip& fip = world.fip;
    const Vec2 feet = fip_feet(world) - Vec2{0, fip_lift(world)};
    fip.leap.t += dt;
    if (fip.leap_from) begin_leap(world, *fip.leap_from, feet);
    fip.leap_from.reset();
    const Vec2 leap_offset = fip.leap.start_offset * (1 - smoothstep(fip.leap.progress()));
    fip.shown_feet = feet + leap_offset - Vec2{0, fip.leap.height_above_ground()};
}

HumanReach::Kind wanted_reach(const DenFip& fip) {
    if (fip.is_doing(SelfAct::wand)) return HumanReach::wand;
    return fip.is_doing(SelfAct::cuddle) ? HumanReach::hand : HumanReach::none;
}

// Moves the human's arm to the Fip, or back. The arm only changes
// between the wand and the bare hand while it is outside the den.
void step_human_reach(DenWorld& world, double dt) {
    const DenFip& fip = world.fip;
    HumanReach& human = world.fip.human_reach;
    const HumanReach::Kind wanted = wanted_reach(fip);
    if (human.progress == 0) human.kind = wanted;
    const bool reaches_in = wanted && wanted == human.kind;
    const double step = (reaches_in ? dt : -dt) / HumanReach::REACH_SECONDS;
    human.progress = std::clamp(human.progress + step, 0.0, 1.0);
    if (!reaches_in) return;
    human.fip_feet = fip.shown_feet + Vec2{0, fip_lift(world) + fip.leap.height_above_ground()};
    human.dir = fip.dir;
}

void step_fip(DenWorld& world, double dt) {
    DenFip& fip = world.fip;
    fip.just_used = false;
    switch (fip.state) {
        case DenFip::State::resting: break;
        case DenFip::State::walking: step_walk(world, dt); break;
        case DenFip::State::hopping: step_hop(world, dt); break;
        case DenFip::State::using_thing:
        case DenFip::State::doing_self_act: step_act(world, dt); break;
    }
}

// Counts the time for which a marker or a bubble has been shown, and removes it after T::SECONDS.
template <class T>
void step_timed(std::optional<T>& shown, double dt) {
    if (!shown) return;
    shown->t += dt;
    if (shown->t > T::SECONDS) shown.reset();
}

}  // namespace

DenWorld::DenWorld(Save& s, Random chance)
    : save(s), map(s.den), things(placed_things(s.den)), random(std::move(chance)) {
    const DenCell& place = save.den.fip;
    fip.cell = to_global(map.layout(), place.room, place.x, place.y);
    fip.at = column_and_row(fip.cell);
    effects.word_size = 13;
    effects.big_word_size = 16;
    delay_idle();
    update_shown_feet(*this, 0);
}

void DenWorld::step(double dt) {
    t += dt;
    step_fip(*this, dt);
    step_things(*this, dt);
    fip.squash = squash_step(fip.squash, dt);
    fip.happy_seconds_left = std::max(0.0, fip.happy_seconds_left - dt);
    fip.puzzled_seconds_left = std::max(0.0, fip.puzzled_seconds_left - dt);
    effects.step(dt);
    decorator.step(dt);
    step_timed(marker, dt);
    step_timed(bubble, dt);
    idle.step(*this, dt);
    turn_to_head_end(*this);
    update_shown_feet(*this, dt);
    step_human_reach(*this, dt);
}

DenNews DenWorld::take_news() { return std::exchange(pending_news, {}); }

PlacedThing* DenWorld::find_thing(ThingRef ref) {
    const auto found = std::ranges::find(things, ref, &PlacedThing::ref);
    return found == things.end() ? nullptr : &*found;
}

void DenWorld::on_den_changed(ChangedBy who) {
    // The Fip's path may be blocked now, or the thing that it uses may be gone.
    const bool is_decorated = who == ChangedBy::player;
    if (is_decorated && !fip.is_resting() && fip.state != DenFip::State::doing_self_act) stop_fip();
    // The player may have moved the Fip's bed away, or put another one under the Fip. The Fip then leaps to its new
    // place.
    if (!fip.leap_from) fip.leap_to_new_place();
    map.rebuild();
    decorator.on_den_changed();
    std::vector<PlacedThing> old_things = std::exchange(things, placed_things(save.den));
    pending_news.save_changed = true;
    if (is_decorated) {
        bubble.reset();
        leave_blocked_cell();
        return;
    }
    for (PlacedThing& old : old_things) {
        PlacedThing* same = find_thing(old.ref);
        if (!same || same->item != old.item) continue;
        same->motion = old.motion;
        same->birds = std::move(old.birds);
    }
}

void DenWorld::stop_fip() {
    interrupt_act(*this);
    if (fip.state != DenFip::State::hopping) fip.state = DenFip::State::resting;  // a hop can't be stopped in the air
    fip.path.clear();
    fip.errand = {};
    fip.next_act.reset();
    idle.restart_wait();
}

bool DenWorld::force_variant(Act act, std::string_view variant) {
    std::string_view& forced = forced_variants[size_t(act)];
    forced = {};
    if (variant.empty()) return true;
    const auto all = variants(act);
    const auto found = std::ranges::find(all, variant, &Variant::name);
    if (found == all.end()) return false;
    forced = found->name;
    return true;
}

}  // namespace tuft::den
