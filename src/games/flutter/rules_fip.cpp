// What the Fip does: it watches, leaps, boops, and keeps still.
#include <algorithm>
#include <utility>

#include "base/fixed_math.h"
#include "games/flutter/rules.h"

namespace tuft::flutter {

static constexpr double DODGE_FROM = 95;
static constexpr double FOLLOWS = 80;        // a leap follows its flyer no further than this
static constexpr double KEPT_SECONDS = 0.35;

Vec2 FlutterRun::perch(Perch which) const {
    const double breath = 0.6 * fixed::sin(2.2 * t);
    return which == Perch::nose ? Vec2{fip.x, GROUND - 36 * FIP_SCALE + breath} : Vec2{fip.x - 1, GROUND - 57 * FIP_SCALE + breath};
}

const Flyer* FlutterRun::on(Perch which) const {
    const auto found = std::find_if(flyers.begin(), flyers.end(), [&](const Flyer& flyer) { return flyer.perch == which; });
    return found == flyers.end() ? nullptr : &*found;
}

double FlutterRun::near_enough(const Flyer& flyer) const { return level.reach * std::max(0.85, flyer.is().size); }

bool FlutterRun::would_land(const Flyer& flyer) const {
    return flyer.is().lands && flyer.about() && (flyer.is().habit != shy || fip.held >= level.calm + level.trust);
}

// ---- in every phase

void FlutterRun::move_fip(double dt) {
    fip.turn.step(dt);
    fip.squash *= fixed::exp(-12 * dt);
    fip.happy = std::max(0.0, fip.happy - dt);
    fip.landed = std::max(0.0, fip.landed - dt);
    const bool faces_us = fip.holder || (phase == Phase::end && !ending->quit);
    fip.faces_us = std::clamp(fip.faces_us + (faces_us ? dt : -dt) / 0.16, 0.0, 1.0);
    if (fip.on_ground() && !fip.holder && phase != Phase::end) watch(dt);
}

// It keeps its eyes on the nearest flyer, and its rump begins to wiggle.
void FlutterRun::watch(double dt) {
    const Flyer* nearest = nullptr;
    const auto away = [&](const Flyer& flyer) { return fixed::hypot(flyer.at.x - fip.x, 0.8 * (flyer.at.y - fip.chest().y)); };
    for (const Flyer& flyer : flyers)
        if (flyer.doing != Flyer::waits && (!nearest || away(flyer) < away(*nearest))) nearest = &flyer;
    const double aside = nearest ? nearest->at.x - fip.x : 0;
    if (std::abs(aside) > 40 && fip.turn.k >= 1) fip.turn.face(aside < 0 ? -1 : 1);
    fip.look = 0.8 * std::clamp(aside / 160 * fip.turn.dir, -1.0, 1.0);
    const bool eager = nearest && nearest->is().habit != stings && away(*nearest) < 150;
    fip.eager = std::clamp(fip.eager + (eager ? 3 : -3) * dt, 0.0, 1.0);
}

// ---- leaps

void FlutterRun::leap_at(Vec2 point) {
    Leap leap;
    double best = level.aim;
    for (const Flyer& flyer : flyers) {
        const double away = distance(flyer.at, point);
        if (!flyer.about() || (flyer.again > 0 && flyer.is().habit != stings) || away >= best) continue;
        best = away;
        leap.aim = flyer.id;
    }
    if (leap.aim) point = flyers[size_t(*leap.aim - 1)].at;

    const double aside = point.x - fip.x;
    leap.high = point.y < GROUND - 55 * FIP_SCALE && std::abs(aside) < 170;
    leap.dir = std::abs(aside) < 14 ? fip.turn.dir : aside < 0 ? -1 : 1;
    leap.from = fip.x;
    leap.first = point;
    plan(leap, point);
    leap.seconds = 0.5 + 0.3 * std::sqrt(leap.height / HIGHEST) + std::min(0.18, std::abs(leap.top - leap.from) / 900);

    if (leap.dir != fip.turn.dir) {
        fip.turn.face(leap.dir);
        fip.turn.k = 0.6;
    }
    leaps++;
    let_go_of_fip();
    fip.leap = leap;
    fip.squash = -0.3;
    sound("leap");
    puff({fip.x, GROUND}, 5);
}

// Its highest point brings the paw to the target.
void FlutterRun::plan(Leap& leap, Vec2 target) const {
    const Vec2 feet = target - leap.reach();
    leap.top = std::clamp(feet.x, 30.0, 370.0);
    leap.height = std::clamp(GROUND - feet.y, 14.0, HIGHEST);
    leap.to = std::clamp(leap.high ? leap.top + 16 * leap.dir : leap.top + 0.7 * (leap.top - leap.from), 40.0, 360.0);
}

void FlutterRun::leap(double dt) {
    Leap& leap = *fip.leap;
    const Vec2 before = leap.paw();
    leap.u = std::min(1.0, leap.u + dt / leap.seconds);
    if (leap.aim && leap.u < 0.5) {
        const Flyer& aim = flyers[size_t(*leap.aim - 1)];
        const Vec2 off = aim.at - leap.first;
        if (aim.about()) plan(leap, leap.first + Vec2{std::clamp(off.x, -FOLLOWS, FOLLOWS), std::clamp(off.y, -FOLLOWS, FOLLOWS)});
    }
    fip.x = leap.x();
    if (leap.u > 0.2 && leap.u < 0.8) sweep(dt, before);
    if (leap.u >= 1) land();
}

// What the paw meets on its way. A flyer within its reach is booped when the paw comes no nearer: so they touch.
void FlutterRun::sweep(double dt, Vec2 before) {
    Leap& leap = *fip.leap;
    const Vec2 paw = leap.paw();
    const bool last = leap.u + dt / leap.seconds >= 0.8;
    const auto is_in = [](const std::vector<int>& ids, const Flyer& flyer) { return std::find(ids.begin(), ids.end(), flyer.id) != ids.end(); };
    for (Flyer& flyer : flyers) {
        const double away = distance(flyer.at, paw);
        const bool meets = away < near_enough(flyer) && (last || away >= distance(flyer.at, before));
        if (flyer.can_be_booped() && !is_in(leap.booped, flyer)) {
            if (meets) boop(flyer);
        } else if (flyer.is().habit == shy && flyer.about() && away < DODGE_FROM && !is_in(leap.dodged, flyer)) {
            dodge(flyer, paw);
        } else if (flyer.is().habit == stings && leap.aim == flyer.id && !leap.stung && meets && flyer.about()) {
            sting(flyer);
        }
    }
}

// Away from the paw and up, or past it where the garden ends.
void FlutterRun::dodge(Flyer& flyer, Vec2 paw) {
    fip.leap->dodged.push_back(flyer.id);
    flyer.doing = Flyer::dodges;
    flyer.flower = nullptr;
    const double aside = flyer.at.x > paw.x ? 90 : -90, x = flyer.at.x + aside;
    flyer.target = {x < 30 || x > 370 ? flyer.at.x - aside : x, flyer.is().high.from + jitter(-20, 30)};
    const Vec2 way = flyer.target - flyer.at;
    flyer.v = way * (3 * flyer.is().speed / std::max(1.0, way.length()));  // at once
    dodges++;
    sound("dodge");
}

void FlutterRun::boop(Flyer& flyer) {
    fip.leap->booped.push_back(flyer.id);
    boops++;
    combo++;
    if (combo >= 3) bonus++;
    best_combo = std::max(best_combo, combo);
    static constexpr std::string_view NOTES[] = {"boop0", "boop1", "boop2", "boop3", "boop4", "boop5", "boop6"};
    sound(NOTES[std::min(combo - 1, 6)]);
    fip.happy = 0.9;
    for (int i = 0; i < 7; i++) {
        const double angle = i + jitter(0, 0.5);
        effects.add({.kind = Speck::star, .at = flyer.at, .v = Vec2{fixed::cos(angle), fixed::sin(angle)} * 90, .size = 4.4, .colour = "#FFD97A", .life = 0.6,
                     .gravity = 30, .drag = 3});
    }
    effects.ripples.push_back({.at = flyer.at, .colour = "#FFFFFF", .width = 4, .widest = 44});
    effects.say(flyer.at - Vec2{0, 18}, "boop!", "#7A4A7E");
    sticker(flyer.kind, flyer.at);
    begin_loop(flyer, {.r = 28, .sense = double(fip.leap->dir)});
}

void FlutterRun::sting(Flyer& bee) {
    fip.leap->stung = true;
    stung++;
    combo = 0;
    sound("grump");
    bee.doing = Flyer::flies;
    bee.flower = nullptr;
    bee.again = 1.5;
    bee.startled = 1.2;
    bee.target = {std::clamp(bee.at.x + 80 * fip.leap->dir, 30.0, 370.0), bee.at.y - 60};
    effects.say(bee.at - Vec2{0, 22}, "bzz!", "#7A4A7E");
    for (int i = 0; i < 7; i++)
        effects.add({.at = bee.at + Vec2{jitter(-8, 8), jitter(-6, 6)}, .v = {jitter(-40, 40), jitter(-30, 30)}, .size = jitter(1.6, 3), .colour = "#F2B544",
                     .life = 1, .gravity = 20, .drag = 2.4});
}

void FlutterRun::land() {
    const Leap leap = *std::exchange(fip.leap, {});
    fip.x = leap.to;
    fip.squash = 0.4;
    fip.landed = 0.25;
    sound("land");
    puff({fip.x, GROUND}, 7);
    const std::optional<KeptTap> tap = std::exchange(kept_, {});
    if (leap.stung) {
        fip.stunned = 1.3;
        sound("sneeze");
    } else if (leap.booped.empty()) {
        combo = 0;
        misses++;
        sound("whiff");
    }
    // Whoever taps in every leap must not play on for ever.
    if (tap && t - tap->when < KEPT_SECONDS && fip.on_ground() && play_t < level.time) leap_at(tap->at);
}

// ---- keeping still

void FlutterRun::keep_still(double dt) {
    if (fip.holder) {
        fip.held += dt;
        fip.calm = std::min(1.0, fip.held / level.calm);
    } else {
        fip.calm = std::max(0.0, fip.calm - 3 * dt);
    }
    if (!fip.holder || fip.calm < 1) invite_in_ = std::max(invite_in_, 0.3);
    else if ((invite_in_ -= dt) <= 0) invite();
}

// Calls the nearest butterfly to a free place on the Fip; a shy one goes first.
void FlutterRun::invite() {
    const bool nose = !on(Perch::nose), head = options.level >= 2 && !on(Perch::head);
    if (!nose && !head) return;
    Flyer* guest = nullptr;
    const auto away = [&](const Flyer& flyer) { return distance(flyer.at, fip.chest()) - (flyer.is().habit == shy ? 60 : 0); };
    for (Flyer& flyer : flyers)
        if (would_land(flyer) && (!guest || away(flyer) < away(*guest))) guest = &flyer;
    if (!guest) return;
    guest->doing = Flyer::comes;
    guest->flower = nullptr;
    guest->perch = nose ? Perch::nose : Perch::head;
    invite_in_ = 1;
}

void FlutterRun::let_go_of_fip() {
    bool any = false;
    for (Flyer& flyer : flyers) {
        if (!flyer.perch || phase == Phase::end) continue;
        startle(flyer);
        any = true;
    }
    if (any) sound("flutter");
    fip.holder.reset();
    fip.held = 0;
}

void FlutterRun::landing_counts(Flyer& flyer) {
    landings++;
    fip.happy = 1.6;
    sound("landed");
    for (int i = 0; i < 4; i++) heart(flyer.at - Vec2{0, 10});
    sticker(flyer.kind, flyer.at);
    const bool left = random() < 0.5;
    begin_loop(flyer, {.r = 30, .from = left ? PI / 4 : 3 * PI / 4, .sense = random() < 0.5 ? 1.0 : -1.0});
    invite_in_ = 0.9;
}

}  // namespace tuft::flutter
