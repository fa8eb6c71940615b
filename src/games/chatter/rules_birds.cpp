// How birds come, settle, wait, and leave again.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/chatter/rules.h"

namespace tuft::chatter {

static constexpr double CHARMS = 2.8;  // seconds a friend stays

Vec2 Flight::at(double now) const {
    const double u = std::clamp((now - began) / seconds, 0.0, 1.0), e = u < 0.5 ? 2 * u * u : 1 - 2 * (1 - u) * (1 - u), v = 1 - e;
    return from * (v * v) + over * (2 * v * e) + to * (e * e);
}

bool ChatterRun::taken(const Perch& perch) const {
    if (perch.ground == feeder && squirrel && squirrel->state != Squirrel::flees) return true;
    return std::any_of(birds.begin(), birds.end(),
                       [&](const Bird& bird) { return bird.perch == &perch && bird.state != Bird::away && bird.state != Bird::gone; });
}

const Perch* ChatterRun::free_perch(Visitor kind, const Perch* rather) {
    if (rather && !taken(*rather)) return rather;
    std::vector<const Perch*> free;
    for (const Perch& perch : PERCHES)
        if ((perch.ground & BIRDS[kind].grounds) && !taken(perch)) free.push_back(&perch);
    return free.empty() ? nullptr : free[size_t(random() * double(free.size()))];
}

// Where a bird comes from or goes to: mostly the nearer side.
Vec2 ChatterRun::edge(double near_x) {
    const bool left = random() < (near_x < 200 ? 0.75 : 0.25);
    return {left ? -50.0 : 450.0, random_between(110, 300)};
}

void ChatterRun::fly(Bird& bird, Vec2 to, double seconds, Bird::State state) {
    const Vec2 over = {(bird.at.x + to.x) / 2, std::min(bird.at.y, to.y) - 50 - 40 * random()};
    if (std::abs(to.x - bird.at.x) > 4) bird.dir = to.x > bird.at.x ? 1 : -1;
    bird.flight = Flight{bird.at, over, to, play_t, seconds};
    bird.set_state(state, play_t);
}

void ChatterRun::land(Bird& bird) {
    bird.flight.reset();
    bird.squash = 0.5;
    const auto settle = [&](Bird::State state) {
        bird.set_state(state, play_t);
        if (bird.perch) bird.dir = bird.perch->dir;
    };
    switch (bird.state) {
        case Bird::comes:
            settle(Bird::settles);
            if (bird.kind == pigeon) {
                bird.squash = 1;
                emit_dust(bird.at, 4);
            }
            play_sound(bird.kind == pigeon ? "bump" : "land");
            break;
        case Bird::hops:
            settle(Bird::charms);
            play_sound("land");
            break;
        case Bird::flees:
            bird.set_state(Bird::away, play_t);
            break;
        default: bird.state = Bird::gone;
    }
}

void ChatterRun::arrive(double dt) {
    until_arrival_ -= dt;
    if (arrived == level.visits.size() || until_arrival_ > 0) return;
    const auto here = std::count_if(birds.begin(), birds.end(), [](const Bird& bird) { return bird.in_garden() || bird.state == Bird::away; });
    if (here >= level.max_at_once) return;
    if (!spawn(level.visits[arrived])) {
        until_arrival_ = 0.3;
        return;
    }
    arrived++;
    until_arrival_ = level.arrive;
}

bool ChatterRun::spawn(Visitor kind) {
    const Perch* perch = free_perch(kind);
    if (!perch) return false;
    const Vec2 from = edge(perch->at.x);
    const double seconds = 1.1 + 0.4 * random();
    Bird& bird = birds.emplace_back(Bird{.id = next_id_++, .kind = kind, .at = from, .perch = perch, .patience = level.patience});
    fly(bird, perch->at, seconds, Bird::comes);
    play_sound("tweet");
    return true;
}

void ChatterRun::move(Bird& bird, double dt) {
    bird.squash = std::max(0.0, bird.squash - 3 * dt);
    bird.flinch = std::max(0.0, bird.flinch - 2.6 * dt);
    bird.sings = std::max(0.0, bird.sings - dt);
    if (bird.flight) {
        bird.at = bird.flight->at(play_t);
        if (play_t >= bird.flight->began + bird.flight->seconds) land(bird);
        return;
    }
    const double rested = play_t - bird.state_began;
    if (bird.state == Bird::settles && rested >= level.settle) {
        bird.set_state(Bird::waits, play_t);
    }
    if (bird.state == Bird::settles || bird.state == Bird::waits) {
        if (bird.pecks <= 0 && random() < 0.5 * dt) bird.pecks = 0.5;
        bird.pecks = std::max(0.0, bird.pecks - dt);
    }
    if (bird.state == Bird::charms) charm(bird, dt);
    if (bird.state == Bird::away && rested >= level.back) {
        const Perch* perch = free_perch(bird.kind, bird.perch);
        if (!perch) return;
        bird.perch = perch;
        bird.at = edge(perch->at.x);
        fly(bird, perch->at, 1.2, Bird::comes);
    }
}

// What a friend does on the window box.
void ChatterRun::charm(Bird& bird, double dt) {
    const double k = play_t - bird.state_began;
    if (bird.kind == pigeon) {
        bird.at.x = bird.seat.x + 16 * deterministic::sin(2.2 * k);
        bird.dir = deterministic::cos(2.2 * k) > 0 ? 1 : -1;
    }
    if (visual_random() < 2.2 * dt) emit_small_heart(bird.above_head());
    if (bird.traits().charm == Charm::sings && std::floor(3 * k) != std::floor(3 * (k - dt))) {
        note(bird, bird.traits().body);
        play_sound(std::string("note_").append(bird.traits().id).append("_soft"));
    }
    if (k <= CHARMS) return;
    const Vec2 out = edge(bird.seat.x);
    bird.perch = nullptr;
    fly(bird, out - Vec2{0, 80}, 1.2, Bird::parts);
}

void ChatterRun::befriend(Bird& bird) {
    parted.push_back(true);
    const Perch* place = nullptr;
    for (const Perch& free : BOX)
        if (!taken(free) && (!place || std::abs(free.at.x - bird.at.x) < std::abs(place->at.x - bird.at.x))) place = &free;
    play_sound("friend");
    fip.happy_left = 1.6;
    emit_sparks(bird.at - Vec2{0, 20});
    for (int i = 0; i < 3; i++) emit_small_heart(bird.above_head());
    send_sticker(bird.kind, bird.at - Vec2{0, 20});
    bird.perch = place;
    bird.seat = place ? place->at : bird.at;
    if (place) return fly(bird, place->at, 0.8, Bird::hops);
    bird.set_state(Bird::charms, play_t);  // with no room on the box it stays where it is
}

void ChatterRun::leave(Bird& bird) {
    parted.push_back(false);
    bird.perch = nullptr;
    const Vec2 out = edge(bird.at.x);
    fly(bird, out - Vec2{0, 60}, 1.3, Bird::leaves);
    play_sound("tweet");
}

}  // namespace tuft::chatter
