#include "den/simulation/world.h"

#include "den/simulation/internal/acting.h"
#include "den/simulation/internal/answers.h"
#include "den/simulation/internal/walking.h"

namespace tuft::den {
namespace {

std::vector<PlacedThing> placed_things(const Den& den) {
    std::vector<PlacedThing> things;
    for (int r = 0; const DenRoom& room : den.rooms) {
        for (int i = 0; const DenItem& item : room.items) things.push_back({{r, i++}, item, {}, {}});
        r++;
    }
    return things;
}

// The Fip is seen where it belongs, or in a leap on its way there.
void settle(DenWorld& world, double dt) {
    DenFip& fip = world.fip;
    const Vec2 feet = stands_at(world) - Vec2{0, lifted(world)};
    fip.leap.t += dt;
    if (const auto off = std::exchange(fip.leap_from, {})) {
        const Vec2 by = fip.shown_feet - feet;
        const ThingRef left = sits_on(world) != off ? *off : ThingRef{};
        const DenItem* item = world.map.item(left);
        fip.leap = {by, left || by.length() > 12 ? 0.28 : 0.14, 0, left, item && fip.at.y < item->y};
    }
    fip.shown_feet = feet + fip.leap.start_offset * (1 - smoothstep(fip.leap.progress())) - Vec2{0, fip.leap.lift()};
}

void reach_in(DenWorld& world, double dt) {
    const DenFip& fip = world.fip;
    HumanHelp& human = world.fip.human;
    const auto wanted = fip.does(SelfAct::wand) ? HumanHelp::wand : fip.does(SelfAct::cuddle) ? HumanHelp::hand : HumanHelp::none;
    if (human.progress == 0) human.what = wanted;
    const bool stays = wanted && wanted == human.what;
    human.progress = std::clamp(human.progress + (stays ? dt : -dt) / HumanHelp::REACHES, 0.0, 1.0);
    if (!stays) return;
    human.feet = fip.shown_feet + Vec2{0, lifted(world) + fip.leap.lift()};
    human.dir = fip.dir;
}

}  // namespace

DenWorld::DenWorld(Save& s, Random chance) : save(s), map(s.den), things(placed_things(s.den)), random(std::move(chance)) {
    const DenCell& at = save.den.fip;
    fip.cell = to_global(map.layout(), at.room, at.x, at.y);
    fip.at = column_and_row(fip.cell);
    effects.word_size = 13;
    effects.big_word_size = 16;
    delay_idle();
    settle(*this, 0);
}

void DenWorld::step(double dt) {
    t += dt;
    fip.just_used = false;
    switch (fip.state) {
        case DenFip::State::rests: break;
        case DenFip::State::walks: walk(*this, dt); break;
        case DenFip::State::hops: hop(*this, dt); break;
        case DenFip::State::uses:
        case DenFip::State::acts: play(*this, dt); break;
    }
    step_things(*this, dt);
    fip.squash = squash_step(fip.squash, dt);
    fip.happy_left = std::max(0.0, fip.happy_left - dt);
    fip.puzzled_left = std::max(0.0, fip.puzzled_left - dt);
    effects.step(dt);
    decorator.step(dt);
    if (marker && (marker->t += dt) > Marker::SECONDS) marker.reset();
    if (bubble && (bubble->t += dt) > PlayBubble::SECONDS) bubble.reset();
    idle.step(*this, dt);
    lie_right(*this);
    settle(*this, dt);
    reach_in(*this, dt);
}

DenNews DenWorld::take_news() { return std::exchange(pending_news, {}); }

PlacedThing* DenWorld::thing(ThingRef ref) {
    const auto found = std::ranges::find(things, ref, &PlacedThing::ref);
    return found == things.end() ? nullptr : &*found;
}

void DenWorld::changed(bool decorated) {
    // Neither its way nor the thing it uses may be there any longer.
    if (decorated && !fip.resting() && fip.state != DenFip::State::acts) stop();
    if (!fip.leap_from) fip.leap_from = ThingRef{};  // its bed may have been pushed away, or under it
    map.rebuild();
    decorator.rebuild();
    auto before = std::exchange(things, placed_things(save.den));
    pending_news.changed = true;
    if (decorated) {
        bubble.reset();
        return leave_blocked_cell();
    }
    for (PlacedThing& old : before)
        if (PlacedThing* same = thing(old.ref); same && same->item == old.item) same->motion = old.motion, same->birds = std::move(old.birds);
}

void DenWorld::stop() {
    cut(*this);
    if (fip.state != DenFip::State::hops) fip.state = DenFip::State::rests;  // one in the air lands, and stays there
    fip.path.clear();
    fip.errand = {};
    fip.next_act.reset();
    idle.rest();
}

bool DenWorld::force(Act act, std::string_view variant) {
    forced[size_t(act)] = {};
    if (variant.empty()) return true;
    const auto all = variants(act);
    const auto found = std::ranges::find(all, variant, &Variant::name);
    if (found == all.end()) return false;
    forced[size_t(act)] = found->name;
    return true;
}

}  // namespace tuft::den
