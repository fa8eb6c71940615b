// What the Fip does: it watches, leaps, boops, and keeps still.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/flutter/rules.h"

namespace tuft::flutter {

static constexpr double DODGE_FROM = 95;
static constexpr double FOLLOWS = 80;        // a leap follows its flyer no further than this
static constexpr double KEPT_SECONDS = 0.35;

Vec2 FlutterRun::perch(Perch which) const {
    const double breath = 0.6 * deterministic::sin(2.2 * t);
    return which == Perch::nose ? Vec2{fip.x, GROUND_Y - 36 * FIP_SCALE + breath} : Vec2{fip.x - 1, GROUND_Y - 57 * FIP_SCALE + breath};
}

const Flyer* FlutterRun::on(Perch which) const {
    const auto found = std::find_if(flyers.begin(), flyers.end(), [&](const Flyer& flyer) { return flyer.perch == which; });
    return found == flyers.end() ? nullptr : &*found;
}

double FlutterRun::near_enough(const Flyer& flyer) const {
    return level.catch_radius * std::max(0.85, flyer.traits().size);
}

bool FlutterRun::would_land(const Flyer& flyer) const {
    const bool trusts = flyer.traits().habit != shy || fip.held >= level.calm + level.trust;
    return flyer.traits().lands && flyer.about() && trusts;
}

// ---- in every phase

void FlutterRun::move_fip(double dt) {
    fip.turn.step(dt);
    fip.squash *= deterministic::exp(-12 * dt);
    fip.happy_left = std::max(0.0, fip.happy_left - dt);
    fip.landed = std::max(0.0, fip.landed - dt);
    const bool faces_us = fip.holder || (phase == Phase::end && !ending->quit);
    fip.faces_us = std::clamp(fip.faces_us + (faces_us ? dt : -dt) / 0.16, 0.0, 1.0);
    if (fip.on_ground() && !fip.holder && phase != Phase::end) watch(dt);
}

// It keeps its eyes on the nearest flyer, and its rump begins to wiggle.
void FlutterRun::watch(double dt) {
    const Flyer* nearest = nullptr;
    const auto away = [&](const Flyer& flyer) { return deterministic::hypot(flyer.at.x - fip.x, 0.8 * (flyer.at.y - fip.chest().y)); };
    for (const Flyer& flyer : flyers)
        if (flyer.state != Flyer::waits && (!nearest || away(flyer) < away(*nearest))) nearest = &flyer;
    const double aside = nearest ? nearest->at.x - fip.x : 0;
    if (std::abs(aside) > 40 && fip.turn.progress >= 1) fip.turn.face(aside < 0 ? -1 : 1);
    fip.gaze = 0.8 * std::clamp(aside / 160 * fip.turn.dir, -1.0, 1.0);
    const bool eager = nearest && nearest->traits().habit != stings && away(*nearest) < 150;
    fip.eager = std::clamp(fip.eager + (eager ? 3 : -3) * dt, 0.0, 1.0);
}

// ---- leaps

void FlutterRun::leap_at(Vec2 point) {
    Leap leap;
    double best = level.tap_radius;
    for (const Flyer& flyer : flyers) {
        const double away = distance(flyer.at, point);
        if (!flyer.about() || (flyer.again > 0 && flyer.traits().habit != stings) || away >= best) continue;
        best = away;
        leap.aim = flyer.id;
    }
    if (leap.aim) point = flyers[size_t(*leap.aim - 1)].at;

    const double aside = point.x - fip.x;
    leap.high = point.y < GROUND_Y - 55 * FIP_SCALE && std::abs(aside) < 170;
    leap.dir = std::abs(aside) < 14 ? fip.turn.dir : aside < 0 ? -1 : 1;
    leap.from = fip.x;
    leap.first = point;
    plan(leap, point);
    const double across = std::min(0.18, std::abs(leap.top - leap.from) / 900);
    leap.seconds = 0.5 + 0.3 * std::sqrt(leap.max_height / HIGHEST) + across;

    if (leap.dir != fip.turn.dir) {
        fip.turn.face(leap.dir);
        fip.turn.progress = 0.6;
    }
    leaps++;
    let_go_of_fip();
    fip.leap = leap;
    fip.squash = -0.3;
    play_sound("leap");
    emit_dust({fip.x, GROUND_Y}, 5);
}

// Its highest point brings the paw to the target.
void FlutterRun::plan(Leap& leap, Vec2 target) const {
    const Vec2 feet = target - leap.reach();
    leap.top = std::clamp(feet.x, 30.0, 370.0);
    leap.max_height = std::clamp(GROUND_Y - feet.y, 14.0, HIGHEST);
    leap.to = std::clamp(leap.high ? leap.top + 16 * leap.dir : leap.top + 0.7 * (leap.top - leap.from), 40.0, 360.0);
}

void FlutterRun::leap(double dt) {
    Leap& leap = *fip.leap;
    const Vec2 before = leap.paw();
    leap.progress = std::min(1.0, leap.progress + dt / leap.seconds);
    if (leap.aim && leap.progress < 0.5) {
        const Flyer& aim = flyers[size_t(*leap.aim - 1)];
        const Vec2 off = aim.at - leap.first;
        if (aim.about()) plan(leap, leap.first + Vec2{std::clamp(off.x, -FOLLOWS, FOLLOWS), std::clamp(off.y, -FOLLOWS, FOLLOWS)});
    }
    fip.x = leap.x();
    if (leap.progress > 0.2 && leap.progress < 0.8) sweep(dt, before);
    if (leap.progress >= 1) land();
}

// What the paw meets on its way. A flyer within its reach is booped when the paw comes no nearer: so they touch.
void FlutterRun::sweep(double dt, Vec2 before) {
    Leap& leap = *fip.leap;
    const Vec2 paw = leap.paw();
    const bool last = leap.progress + dt / leap.seconds >= 0.8;
    const auto is_in = [](const std::vector<int>& ids, const Flyer& flyer) { return std::find(ids.begin(), ids.end(), flyer.id) != ids.end(); };
    for (Flyer& flyer : flyers) {
        const double away = distance(flyer.at, paw);
        const bool meets = away < near_enough(flyer) && (last || away >= distance(flyer.at, before));
        if (flyer.can_be_booped() && !is_in(leap.booped, flyer)) {
            if (meets) boop(flyer);
        } else if (flyer.traits().habit == shy && flyer.about() && away < DODGE_FROM && !is_in(leap.dodged, flyer)) {
            dodge(flyer, paw);
        } else if (flyer.traits().habit == stings && leap.aim == flyer.id && !leap.stung && meets && flyer.about()) {
            sting(flyer);
        }
    }
}

// Away from the paw and up, or past it where the garden ends.
void FlutterRun::dodge(Flyer& flyer, Vec2 paw) {
    fip.leap->dodged.push_back(flyer.id);
    flyer.state = Flyer::dodges;
    flyer.flower = nullptr;
    const double aside = flyer.at.x > paw.x ? 90 : -90, x = flyer.at.x + aside;
    const double target_x = x < 30 || x > 370 ? flyer.at.x - aside : x;
    flyer.target = {target_x, flyer.traits().high.min + visual_random_between(-20, 30)};
    const Vec2 way = flyer.target - flyer.at;
    flyer.velocity = way * (3 * flyer.traits().speed / std::max(1.0, way.length()));  // at once
    dodges++;
    play_sound("dodge");
}

void FlutterRun::boop(Flyer& flyer) {
    fip.leap->booped.push_back(flyer.id);
    boops++;
    streak++;
    if (streak >= 3) bonus++;
    best_streak = std::max(best_streak, streak);
    static constexpr std::string_view NOTES[] = {"boop0", "boop1", "boop2", "boop3", "boop4", "boop5", "boop6"};
    play_sound(NOTES[std::min(streak - 1, 6)]);
    fip.happy_left = 0.9;
    for (int i = 0; i < 7; i++) {
        const double angle = i + visual_random_between(0, 0.5);
        effects.add({.kind = ParticleKind::star,
                     .at = flyer.at,
                     .velocity = Vec2{deterministic::cos(angle), deterministic::sin(angle)} * 90,
                     .size = 4.4,
                     .colour = "#FFD97A",
                     .life = 0.6,
                     .gravity = 30,
                     .drag = 3});
    }
    effects.ripples.push_back({.at = flyer.at, .colour = "#FFFFFF", .width = 4, .max_radius = 44});
    effects.add_word(flyer.at - Vec2{0, 18}, "boop!", "#7A4A7E");
    sticker(flyer.kind, flyer.at);
    begin_loop(flyer, {.radius = 28, .sense = double(fip.leap->dir)});
}

void FlutterRun::sting(Flyer& bee) {
    fip.leap->stung = true;
    stung++;
    streak = 0;
    play_sound("grump");
    bee.state = Flyer::flies;
    bee.flower = nullptr;
    bee.again = 1.5;
    bee.startled = 1.2;
    bee.target = {std::clamp(bee.at.x + 80 * fip.leap->dir, 30.0, 370.0), bee.at.y - 60};
    effects.add_word(bee.at - Vec2{0, 22}, "bzz!", "#7A4A7E");
    for (int i = 0; i < 7; i++)
        effects.add({.at = bee.at + Vec2{visual_random_between(-8, 8), visual_random_between(-6, 6)},
                     .velocity = {visual_random_between(-40, 40), visual_random_between(-30, 30)},
                     .size = visual_random_between(1.6, 3),
                     .colour = "#F2B544",
                     .life = 1,
                     .gravity = 20,
                     .drag = 2.4});
}

void FlutterRun::land() {
    const Leap leap = *std::exchange(fip.leap, {});
    fip.x = leap.to;
    fip.squash = 0.4;
    fip.landed = 0.25;
    play_sound("land");
    emit_dust({fip.x, GROUND_Y}, 7);
    const std::optional<KeptTap> tap = std::exchange(kept_, {});
    if (leap.stung) {
        fip.stunned = 1.3;
        play_sound("sneeze");
    } else if (leap.booped.empty()) {
        streak = 0;
        misses++;
        play_sound("whiff");
    }
    // Whoever taps in every leap must not play on for ever.
    if (tap && t - tap->when < KEPT_SECONDS && fip.on_ground() && play_t < level.time_limit) leap_at(tap->at);
}

// ---- keeping still

void FlutterRun::keep_still(double dt) {
    if (fip.holder) {
        fip.held += dt;
        fip.calm = std::min(1.0, fip.held / level.calm);
    } else {
        fip.calm = std::max(0.0, fip.calm - 3 * dt);
    }
    if (!fip.holder || fip.calm < 1) until_invitation_ = std::max(until_invitation_, 0.3);
    else if ((until_invitation_ -= dt) <= 0) invite();
}

// Calls the nearest butterfly to a free place on the Fip; a shy one goes first.
void FlutterRun::invite() {
    const bool nose = !on(Perch::nose), head = options.level_index >= 2 && !on(Perch::head);
    if (!nose && !head) return;
    Flyer* guest = nullptr;
    const auto away = [&](const Flyer& flyer) { return distance(flyer.at, fip.chest()) - (flyer.traits().habit == shy ? 60 : 0); };
    for (Flyer& flyer : flyers)
        if (would_land(flyer) && (!guest || away(flyer) < away(*guest))) guest = &flyer;
    if (!guest) return;
    guest->state = Flyer::comes;
    guest->flower = nullptr;
    guest->perch = nose ? Perch::nose : Perch::head;
    until_invitation_ = 1;
}

void FlutterRun::let_go_of_fip() {
    bool any = false;
    for (Flyer& flyer : flyers) {
        if (!flyer.perch || phase == Phase::end) continue;
        startle(flyer);
        any = true;
    }
    if (any) play_sound("flutter");
    fip.holder.reset();
    fip.held = 0;
}

void FlutterRun::landing_counts(Flyer& flyer) {
    landings++;
    fip.happy_left = 1.6;
    play_sound("landed");
    for (int i = 0; i < 4; i++) emit_heart(flyer.at - Vec2{0, 10});
    sticker(flyer.kind, flyer.at);
    const bool left = random() < 0.5;
    begin_loop(flyer, {.radius = 30, .from = left ? PI / 4 : 3 * PI / 4, .sense = random() < 0.5 ? 1.0 : -1.0});
    until_invitation_ = 0.9;
}

}  // namespace tuft::flutter
