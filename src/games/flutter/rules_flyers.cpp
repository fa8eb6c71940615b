// How the flyers fly, rest and settle on the Fip.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/flutter/rules.h"

namespace tuft::flutter {

static constexpr Rect GARDEN = {14, 130, 372, 460};  // they stay in it
static constexpr double LOOP_SECONDS = 1.1;
static constexpr double GUST_EVERY = 7.5, GUST_SHARE = 0.42;

static Vec2 unit(double angle) { return {deterministic::cos(angle), deterministic::sin(angle)}; }

// They come in one after the other.
void FlutterRun::let_in(Kind kind) {
    Flyer flyer;
    const size_t n = flyers.size();
    flyer.id = int(n) + 1;
    flyer.kind = kind;
    const Range high = flyer.traits().high;
    flyer.at.x = random() < 0.5 ? -30 : 430;
    flyer.at.y = random_between(high.min, high.max - 60);
    flyer.phase = random_between(0, 7);
    flyer.beat = random();
    flyer.glow_phase = random_between(0, 7);
    flyer.wait = 0.9 * double(n) + 0.2;
    aim_anew(flyer);
    flyers.push_back(flyer);
}

// For a free flower that it likes, or for somewhere in the air.
void FlutterRun::aim_anew(Flyer& flyer) {
    const FlyerKind& traits = flyer.traits();
    flyer.flower = nullptr;
    if (random() < traits.flower) {
        std::vector<const Spot*> free;
        for (const Spot& spot : SPOTS) {
            const bool liked = std::find(traits.likes.begin(), traits.likes.end(), spot.flower) != traits.likes.end();
            const bool taken = std::any_of(flyers.begin(), flyers.end(), [&](const Flyer& other) { return other.flower == &spot; });
            if (liked && !taken && (spot.flower != Flower::lamp || level.night)) free.push_back(&spot);
        }
        if (!free.empty()) {
            flyer.flower = free[size_t(random() * double(free.size()))];
            flyer.target = flyer.flower->at;
            return;
        }
    }
    flyer.target.x = random_between(34, 366);
    flyer.target.y = random_between(traits.high);
}

void FlutterRun::move(Flyer& flyer, double dt) {
    const FlyerKind& traits = flyer.traits();
    flyer.again = std::max(0.0, flyer.again - dt);
    flyer.startled = std::max(0.0, flyer.startled - dt);
    if (flyer.state != Flyer::waits) flyer.near = std::min(1.0, flyer.near + dt / 0.7);
    if (traits.habit == glows) {
        const double pulse = std::clamp(0.5 + 0.9 * deterministic::sin(1.9 * t + flyer.glow_phase), 0.0, 1.0);
        flyer.glow = flyer.state == Flyer::loops ? 1 : pulse;
    }

    switch (flyer.state) {
        case Flyer::waits:
            if ((flyer.wait -= dt) > 0) return;
            flyer.state = Flyer::flies;
            flyer.wait = 0;
            flyer.at.x = std::clamp(flyer.at.x, GARDEN.x, GARDEN.right());
            return aim_anew(flyer);
        case Flyer::rests:
            flyer.at = flyer.flower->at - Vec2{0, 3.4 * traits.size};
            if ((flyer.wait -= dt) > 0) return;
            flyer.state = Flyer::flies;
            flyer.wait = 0;
            return aim_anew(flyer);
        case Flyer::loops: return loop(flyer, dt);
        case Flyer::sits: return sit(flyer, dt);
        default:
            if (traits.habit == hovers && flyer.state == Flyer::flies && flyer.wait > 0) hover(flyer, dt);
            else wing(flyer, dt);
    }
}

void FlutterRun::hover(Flyer& flyer, double dt) {
    flyer.at += Vec2{8 * deterministic::sin(9 * t + flyer.phase), 6 * deterministic::cos(7 * t + flyer.phase)} * dt;
    if ((flyer.wait -= dt) <= 0) aim_anew(flyer);
}

void FlutterRun::begin_loop(Flyer& flyer, const Loop& how) {
    flyer.state = Flyer::loops;
    flyer.flower = nullptr;
    flyer.perch.reset();
    flyer.loop = how;
    // It begins where the flyer is.
    const Vec2 out = unit(how.from);
    flyer.loop.centre = flyer.at - Vec2{out.x, 0.8 * out.y} * how.radius;
}

void FlutterRun::loop(Flyer& flyer, double dt) {
    Loop& loop = flyer.loop;
    loop.t += dt;
    const Vec2 out = unit(loop.from + loop.sense * TAU * loop.t / LOOP_SECONDS);
    flyer.at = loop.centre + Vec2{out.x, 0.8 * out.y} * loop.radius;
    if (visual_random() < 14 * dt)
        effects.add({.kind = ParticleKind::star,
                     .at = flyer.at,
                     .velocity = {visual_random_between(-20, 20), visual_random_between(-20, 20)},
                     .size = 3,
                     .colour = "#FFD97A",
                     .life = 0.5,
                     .gravity = 30});
    if (loop.t < LOOP_SECONDS) return;
    flyer.state = Flyer::flies;
    flyer.again = level.again;
    const double speed = loop.sense * 0.5 * TAU * loop.radius / LOOP_SECONDS;
    flyer.velocity = Vec2{-out.y, 0.8 * out.x} * speed;  // on along its way
    const double target_x = std::clamp(flyer.at.x + visual_random_between(-80, 80), 30.0, 370.0);
    flyer.target = {target_x, std::min(flyer.at.y - 40, flyer.traits().high.min + 60)};
}

void FlutterRun::sit(Flyer& flyer, double dt) {
    flyer.at = perch(*flyer.perch);
    if (phase != Phase::play) return;
    flyer.sat += dt;
    if (flyer.sat >= level.sit) landing_counts(flyer);
}

// Where it wants to be.
static Vec2 goal(const FlutterRun& run, const Flyer& flyer) {
    if (flyer.state == Flyer::comes) return run.perch(*flyer.perch);
    if (flyer.state != Flyer::circles) return flyer.target;
    const double a = 0.9 * run.t + TAU * flyer.id / double(run.flyers.size());  // evenly spread
    // from side to side above its head: none crosses its face
    const double over = deterministic::sin(a) * deterministic::sin(a);
    const double x = run.fip.x + deterministic::cos(a) * (90 + 18 * (flyer.id % 3));
    return {x, GROUND_Y - 110 - 100 * over - 40 * (flyer.id % 2)};
}

void FlutterRun::wing(Flyer& flyer, double dt) {
    const FlyerKind& traits = flyer.traits();
    const bool comes = flyer.state == Flyer::comes, flies = flyer.state == Flyer::flies, dodges = flyer.state == Flyer::dodges;
    const Vec2 way = goal(*this, flyer) - flyer.at;
    const double away = way.length();
    const Vec2 ahead = away > 0 ? way * (1 / away) : Vec2();

    const double speed = comes    ? std::max(traits.speed, 80.0) * std::min(1.0, 0.35 + away / 120)
                         : dodges ? 2.2 * traits.speed
                                  : traits.speed * (flyer.state == Flyer::circles ? 0.8 : 1);
    const double wobble = traits.wobble * deterministic::sin(traits.wobble_pace * t + flyer.phase) * (comes ? 0.4 : 1);
    const double bob = 0.35 * traits.wobble * deterministic::cos(1.3 * traits.wobble_pace * t + flyer.phase);
    const Vec2 wanted = ahead * speed + Vec2{-ahead.y * wobble, ahead.x * wobble + bob};
    flyer.velocity += (wanted - flyer.velocity) * (1 - deterministic::exp(-traits.agility * (comes ? 1.4 : 1) * dt));
    if (traits.habit == hovers && flies && away < 90)
        flyer.velocity = flyer.velocity * std::min(1.0, std::max(0.0, away - 6) / 90 + 0.4);
    flyer.at += flyer.velocity * dt;
    if (flies || dodges) flyer.at.x += wind * dt * (traits.habit == hovers ? 0.35 : traits.habit == stings ? 0.6 : 1);

    if (comes && away < 7) {
        flyer.state = Flyer::sits;
        flyer.sat = 0;
        flyer.at = perch(*flyer.perch);
        play_sound("settle");
        effects.ripples.push_back({.at = flyer.at, .colour = PALETTE.mint_deep, .width = 4, .max_radius = 44});
        return;
    }
    if (flyer.state == Flyer::circles) return;
    const Vec2 inside = {std::clamp(flyer.at.x, GARDEN.x, GARDEN.right()), std::clamp(flyer.at.y, GARDEN.y, GARDEN.bottom())};
    const bool outside = inside != flyer.at;
    flyer.at = inside;
    if (!flies && !dodges) return;
    if (outside || (dodges && away < 20)) {
        flyer.state = Flyer::flies;
        return aim_anew(flyer);
    }
    if (flies) arrive(flyer, away, dt);
}

void FlutterRun::arrive(Flyer& flyer, double away, double dt) {
    const FlyerKind& traits = flyer.traits();
    if (traits.habit == zigzags && (flyer.zigzag -= dt) <= 0) {
        flyer.zigzag = random_between(traits.every);
        if (!flyer.flower) return aim_anew(flyer);
    }
    if (away >= (flyer.flower ? 6 : 18)) return;
    if (flyer.flower) {
        flyer.state = Flyer::rests;
        flyer.wait = random_between(traits.rest);
        flyer.velocity = {};
    } else if (traits.habit == hovers) {
        flyer.wait = random_between(traits.every);
    } else {
        aim_anew(flyer);
    }
}

// Off the Fip, and away upward.
void FlutterRun::startle(Flyer& flyer) {
    flyer.state = Flyer::flies;
    flyer.perch.reset();
    flyer.flower = nullptr;
    flyer.startled = 0.8;
    flyer.target.x = std::clamp(flyer.at.x + visual_random_between(-120, 120), 30.0, 370.0);
    flyer.target.y = flyer.traits().high.min + visual_random_between(0, 40);
}

// ---- wind and bees

// Gusts come from one side and then from the other.
void FlutterRun::blow() {
    const double gusts = t / GUST_EVERY, n = std::floor(gusts), k = (gusts - n) / GUST_SHARE;
    wind = level.wind == 0 || k >= 1 ? 0 : (std::fmod(n, 2) == 0 ? 1 : -1) * deterministic::sin(PI * k) * level.wind;
}

void FlutterRun::buzz(double dt) {
    if ((until_buzz_ -= dt) > 0) return;
    until_buzz_ = 2.2;
    const bool near = std::any_of(flyers.begin(), flyers.end(), [&](const Flyer& flyer) {
        return flyer.traits().habit == stings && flyer.state != Flyer::waits && distance(flyer.at, fip.chest()) < 170;
    });
    if (near) play_sound("buzz");
}

}  // namespace tuft::flutter
