// The dot's character: what it does next, how it moves, and how it gets away.
#include "base/deterministic_math.h"
#include "games/diz_ize/rules.h"

namespace tuft::diz_ize {

Vec2 Move::on_circle() const {
    return centre + Vec2{deterministic::cos(angle), 0.55 * deterministic::sin(angle)} * radius;
}

// ---- its tricks

// What it has just done comes again at once only where nobody notices.
Trick DotRun::chosen() const {
    const Trick last = dot.move.trick;
    const bool may_repeat = last == Trick::circle || last == Trick::wander || last == Trick::zip;
    const auto weight = [&](const Level::Chance& chance) { return chance.trick == last && !may_repeat ? 0 : chance.weight; };
    double all = 0;
    for (const Level::Chance& chance : level.tricks) all += weight(chance);
    double left = random() * all;
    for (const Level::Chance& chance : level.tricks)
        if (weight(chance) > 0 && (left -= weight(chance)) <= 0) return chance.trick;
    return level.tricks[0].trick;
}

void DotRun::start(Trick trick) {
    const double fast = level.speed;
    Move move = {.trick = trick};
    // Chance is drawn in the order of these lines.
    const auto to = [&](Vec2 first, std::initializer_list<Vec2> then = {}) {
        move.path = way_to(dot.at, first);
        move.path.insert(move.path.end(), then);
    };
    const auto either = [&](double rug) { return random() < rug ? Area::rug : Area::floor; };
    switch (trick) {
        case Trick::circle:
            move.centre = any_point(Area::rug, random);
            move.radius = random_between(28, 58);
            move.turn = random_between(1.4, 2.2) * fast;
            if (random() < 0.5) move.turn = -move.turn;
            move.angle = random_between(0, TAU);
            move.seconds = random_between(2.4, 4);
            to(move.on_circle());
            move.speed = 420 * fast;
            break;
        case Trick::wander: {
            const Vec2 first = near_point(either(0.5), dot.at, 170, random);
            to(first, {near_point(Area::floor, dot.at, 200, random)});
            move.speed = random_between(110, 150) * fast;
            break;
        }
        case Trick::zip:
            to(any_point(either(0.4), random));
            move.speed = random_between(800, 1100) * fast;
            break;
        case Trick::wall: {
            const Vec2 p = any_point(Area::wall, random), along = {random_between(-50, 50), random_between(-90, 60)};
            to({p.x, 470}, {p, {std::clamp(p.x + along.x, 172.0, 258.0), std::clamp(p.y + along.y, 262.0, 428.0)}});
            move.speed = random_between(260, 340) * fast;
            break;
        }
        case Trick::sofa: {
            const bool back = random() < 0.5;
            const Vec2 p = any_point(back ? Area::back : Area::seat, random);
            const double y = back ? 323 : p.y;
            const double end_x = std::clamp(p.x + random_between(-60, 60), 16.0, 124.0);
            to({std::clamp(p.x, 40.0, 150.0), 540}, {{p.x, y}, {end_x, y}});
            move.speed = random_between(320, 420) * fast;
            break;
        }
        case Trick::under: {
            const double x = random_between(160, 240);
            to({x, 650}, {any_point(Area::under, random)});
            move.speed = random_between(420, 560) * fast;
            break;
        }
        case Trick::tease: {
            if (fip.at.height > 0 || fip.act) return start(Trick::zip);
            const Vec2 ahead = {fip.turn.dir * random_between(62, 80), random_between(-16, 16)};
            const Stand nose = on_floor(Vec2{fip.at.x, fip.at.y} + ahead);
            if (!dot_may_be(nose.feet()) || under_table(nose)) return start(Trick::circle);
            to(nose.feet());
            move.speed = 380 * fast;
            break;
        }
        case Trick::split:
            to({110, 560}, {{70, 264}, MIRROR});
            move.speed = 460 * fast;
            break;
        case Trick::hop:
            move.hops = 6 + int(random_between(0, 3));
            move.beat = 60 / level.bpm;
            break;
        case Trick::beside_twin:
            for (int i = 0; i < 3; i++) move.path.push_back(any_point(Area::beside_mirror, random));
            move.speed = 170 * fast;
            break;
        case Trick::rest:
            move.seconds = random_between(0.6, 1.4) / std::sqrt(fast);
            move.wiggles = random() < 0.4;
            break;
        case Trick::tempt:
            move.seconds = random_between(1.1, 1.6);
            move.wiggles = true;
            break;
        case Trick::flee:
            to(any_point(either(0.5), random));
            move.speed = 900 * fast;
            break;
        case Trick::to_toy:
            to(toy->to);
            move.speed = 600;
            break;
    }
    dot.move = std::move(move);
}

void DotRun::trick_done() {
    const Trick done = dot.move.trick;
    if (done == Trick::to_toy) return;
    if (done == Trick::tease) return start(Trick::tempt);
    if (done == Trick::split) {
        twin.emplace();
        flash = 0.6;
        play_sound("mirror");
        human.set_mood(Mood::watch, 0.9);
        return start(Trick::beside_twin);
    }
    const bool may_rest = !dot.move.rests() && done != Trick::hop && done != Trick::flee;
    if (done == Trick::under || (may_rest && random() < level.rest)) return start(Trick::rest);
    start(chosen());
}

// ---- its motion

void DotRun::move_dot(double dt) {
    dot.move.t += dt;
    if (dot.pinned > 0) {
        dot.pinned -= dt;
        if (dot.pinned <= 0) slip_out();
        return;
    }
    if (dot.slip) {
        dot.slip->t += dt;
        dot.at = dot.aim = dot.slip->from + dot.slip->way * smoothstep(dot.slip->t / 0.22);
        if (dot.slip->t < 0.3) return;
        dot.slip.reset();
        return start(Trick::flee);
    }
    if (!dot.lit) return;

    const Trick trick = dot.move.trick;
    const bool darts = dot.move.darts(), wiggles = dot.move.wiggles;
    follow(dt);
    const Vec2 before = dot.at;
    dot.at += (dot.aim - dot.at) * (1 - deterministic::exp((darts ? -30 : -20) * dt));
    dot.velocity = (dot.at - before) * (1 / std::max(dt, 1e-4));
    if (dot.velocity.length() > 500) dot.trail.push_back({dot.at});

    // The hand that holds the light isn't quite still.
    const double aside = 0.7 * deterministic::sin(7.3 * t) + 0.5 * deterministic::sin(11.9 * t);
    dot.tremble = {aside, 0.6 * deterministic::cos(8.1 * t)};
    if (wiggles) dot.tremble += {4.5 * deterministic::sin(15 * t), -3 * std::abs(deterministic::sin(7.5 * t))};
    move_twin(dt, trick);
}

void DotRun::follow(double dt) {
    Move& move = dot.move;
    if (move.trick == Trick::hop) return hop(dt);
    if (move.next < move.path.size()) {
        const Vec2 to = move.path[move.next] - dot.aim;
        const double far = to.length(), step = move.speed * dt;
        if (far > step) dot.aim += to * (step / far);
        else dot.aim = move.path[move.next++];
        return;
    }
    if (move.trick == Trick::circle) {
        move.angle += move.turn * dt;
        dot.aim = move.on_circle();
    }
    const bool lasts = move.trick == Trick::circle || move.rests();
    if (lasts ? move.t >= move.seconds : distance(dot.at, dot.aim) < 3) trick_done();
}

void DotRun::hop(double dt) {
    Move& move = dot.move;
    move.beat_t += dt;
    if (move.beat_t < move.beat) return;
    move.beat_t -= move.beat;
    if (++move.hopped > move.hops) return trick_done();
    dot.trail.push_back({dot.at});
    const Area area = random() < 0.6 ? Area::rug : Area::floor;
    dot.at = dot.aim = near_point(area, dot.at, 130, random);
    beat = 1;
    play_sound(move.hopped % 2 ? "beat1" : "beat0");
}

void DotRun::slip_out() {
    dot.pinned = 0;
    const double side = fip.turn.dir;
    Vec2 way = {side * random_between(26, 36), random_between(4, 12)};
    for (const double x : {way.x, -way.x, 0.0}) {
        way.x = x;
        if (dot_may_be(dot.at + way)) break;
    }
    if (!dot_may_be(dot.at + way)) way = {};
    dot.slip = {.from = dot.at, .way = way};
    play_sound("slip");
    effects.add_word(dot.at + Vec2{30 * side, -30}, "!?", PALETTE.lilac_deep, true);
}

void DotRun::move_twin(double dt, Trick trick) {
    if (!twin) return;
    twin->t += dt;
    const Vec2 aim = {std::clamp(400 - dot.at.x, 206.0, 350.0), std::clamp(dot.at.y, 560.0, 740.0)};
    twin->at += (aim - twin->at) * (1 - deterministic::exp((twin->t < 0.6 ? -4 : -14) * dt));
    // Once the dot has been caught, this one waits to be the second of a double; else it goes when the dot no longer plays beside it.
    const bool stays = twin->after_catch ? trick != Trick::split : twin->t <= 1.5 || trick == Trick::beside_twin || trick == Trick::rest;
    if (twin->t > Twin::LASTS || !stays) twin.reset();
}

}  // namespace tuft::diz_ize
