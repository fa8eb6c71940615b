// How birds arrive, sit in the garden, become friends, and leave.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/chatter/rules.h"

namespace tuft::chatter {

// ---- flying

Vec2 Flight::at(double now) const {
    // The clamp keeps the bird at `from` before the flight begins and at `to` once it is over, so
    // a late frame can't carry it past its goal. The division needs a flight time above zero.
    const double elapsed = std::clamp((now - began) / seconds, 0.0, 1.0);
    // Speeds up in the first half, and slows down in the second.
    const double u = elapsed < 0.5 ? 2 * elapsed * elapsed : 1 - 2 * (1 - elapsed) * (1 - elapsed);
    const double v = 1 - u;
    // A quadratic Bézier curve, whose three weights add up to 1. Halfway, at u = 0.5, they are
    // 0.25, 0.5 and 0.25, so the bird is drawn towards the control point but doesn't reach it.
    return from * (v * v) + control * (2 * v * u) + to * (u * u);
}

// Favours the side nearer to `near_x`: below 200 the left one is chosen three times out of four,
// otherwise the right one. Callers subtract from the y to get a higher point.
Vec2 ChatterRun::random_point_outside(double near_x) {
    const bool is_left = random() < (near_x < 200 ? 0.75 : 0.25);
    return {is_left ? -50.0 : 450.0, random_between(110, 300)};
}

// The flight starts wherever `bird.at` is now, so a caller that moves the bird must do that first.
// The state given here also tells `land` what to do at the end.
void ChatterRun::begin_flight(Bird& bird, Vec2 to, double seconds, Bird::State state) {
    // The control point lies 50 to 90 units above the higher end, as y grows downwards, so the
    // path bends upwards.
    const Vec2 control = {(bird.at.x + to.x) / 2, std::min(bird.at.y, to.y) - 50 - 40 * random()};
    // A flight that is almost vertical keeps the old direction, so the bird doesn't turn round for
    // a tiny sideways step.
    if (std::abs(to.x - bird.at.x) > 4) bird.dir = to.x > bird.at.x ? 1 : -1;
    bird.flight = Flight{.from = bird.at, .control = control, .to = to, .began = play_t, .seconds = seconds};
    bird.set_state(state, play_t);
}

// Ends a flight. What the bird does next depends on why it flew.
void ChatterRun::land(Bird& bird) {
    // While a flight is set, `update_bird` does nothing but move the bird along it, so it must be
    // cleared for the new state to run.
    bird.flight.reset();
    bird.squash = 0.5;
    const auto sit_down = [&](Bird::State state) {
        bird.set_state(state, play_t);
        if (bird.perch) bird.dir = bird.perch->dir;
    };
    switch (bird.state) {
        case Bird::arrives:
            sit_down(Bird::settles);
            if (bird.kind == pigeon) {
                bird.squash = 1;
                emit_dust(bird.at, 4);
            }
            play_sound(bird.kind == pigeon ? "bump" : "land");
            break;
        case Bird::flies_to_box:
            sit_down(Bird::charms);
            play_sound("land");
            break;
        case Bird::flees:
            // The bird keeps its `perch` pointer while it is away, and `return_to_garden` tries
            // that perch first.
            bird.set_state(Bird::away, play_t);
            break;
        default: bird.state = Bird::gone;
    }
}

// ---- perches

bool ChatterRun::is_taken(const Perch& perch) const {
    // The squirrel claims the feeder from the moment it appears, even while it still runs along
    // the branch, and gives it up as soon as it flees.
    if (perch.kind == feeder && squirrel && squirrel->state != Squirrel::flees) return true;
    const auto sits_there = [&](const Bird& bird) {
        // Perches are compared by address. A bird holds its perch while it is still flying there,
        // but one that is away doesn't, although it still points to it.
        return bird.perch == &perch && bird.state != Bird::away && bird.state != Bird::gone;
    };
    return std::any_of(birds.begin(), birds.end(), sits_there);
}

const Perch* ChatterRun::choose_perch(Visitor kind, const Perch* preferred) {
    if (preferred && !is_taken(*preferred)) return preferred;
    std::vector<const Perch*> free;
    for (const Perch& perch : PERCHES) {
        // The kind of a perch is a bit in the mask of kinds that this visitor accepts.
        const bool suits_kind = perch.kind & BIRDS[kind].perch_kinds;
        if (suits_kind && !is_taken(perch)) free.push_back(&perch);
    }
    if (free.empty()) return nullptr;
    // Relies on `random()` staying below 1. With 5 free perches, 0.5 gives index 2.
    return free[size_t(random() * double(free.size()))];
}

// ---- visitors

void ChatterRun::update_arrivals(double dt) {
    constexpr double SECONDS_UNTIL_RETRY = 0.3;
    until_arrival_ -= dt;
    // The timer goes on falling while the garden is full, so the next bird comes as soon as there
    // is room.
    if (visits_begun == level.visits.size() || until_arrival_ > 0) return;
    const auto is_visiting = [](const Bird& bird) { return bird.is_in_garden() || bird.state == Bird::away; };
    // Birds that are away count too, because they will come back and need a place.
    if (std::count_if(birds.begin(), birds.end(), is_visiting) >= level.max_birds) return;
    // If no perch is free, `visits_begun` stays as it is, so the same visitor is tried again and
    // the order of the visits is kept.
    if (!try_add_bird(level.visits[visits_begun])) {
        until_arrival_ = SECONDS_UNTIL_RETRY;
        return;
    }
    visits_begun++;
    until_arrival_ = level.arrival_interval;
}

bool ChatterRun::try_add_bird(Visitor kind) {
    const Perch* perch = choose_perch(kind);
    if (!perch) return false;
    const Vec2 from = random_point_outside(perch->at.x);
    const double seconds = 1.1 + 0.4 * random();
    // Adding a bird may move the others in memory, so no pointer or reference to a bird may be
    // kept across this call.
    birds.push_back({.id = next_id_++, .kind = kind, .at = from, .perch = perch, .patience = level.patience});
    begin_flight(birds.back(), perch->at, seconds, Bird::arrives);
    play_sound("tweet");
    return true;
}

void ChatterRun::update_bird(Bird& bird, double dt) {
    bird.squash = std::max(0.0, bird.squash - 3 * dt);
    bird.flinch = std::max(0.0, bird.flinch - 2.6 * dt);
    bird.sing_seconds_left = std::max(0.0, bird.sing_seconds_left - dt);
    if (bird.flight) {
        bird.at = bird.flight->at(play_t);
        if (play_t >= bird.flight->began + bird.flight->seconds) land(bird);
        return;
    }

    const double since_state_began = play_t - bird.state_began;
    if (bird.state == Bird::settles && since_state_began >= level.settle_seconds) bird.set_state(Bird::waits, play_t);
    if (bird.state == Bird::settles || bird.state == Bird::waits) {
        // The chance grows with `dt`, so the frame rate hardly matters: a bird that isn't pecking
        // starts about once in two seconds.
        if (bird.peck_seconds_left <= 0 && random() < 0.5 * dt) bird.peck_seconds_left = 0.5;
        bird.peck_seconds_left = std::max(0.0, bird.peck_seconds_left - dt);
    }
    if (bird.state == Bird::charms) update_charming(bird, dt);
    // If no perch is free, the state doesn't change, so this is tried again at each update.
    if (bird.state == Bird::away && since_state_began >= level.away_seconds) return_to_garden(bird);
}

// Makes a frightened bird fly back, to its old perch if that is free. If no perch is free, the bird stays away.
void ChatterRun::return_to_garden(Bird& bird) {
    const Perch* perch = choose_perch(bird.kind, bird.perch);
    if (!perch) return;
    bird.perch = perch;
    // The bird may have fled to the other side, so it is moved out of sight near its new perch
    // before the flight takes its start from there.
    bird.at = random_point_outside(perch->at.x);
    begin_flight(bird, perch->at, 1.2, Bird::arrives);
}

// Makes a bird that has run out of patience leave for good.
void ChatterRun::leave_for_good(Bird& bird) {
    became_friend.push_back(false);
    // Frees the perch at once, while the bird is still on its way out.
    bird.perch = nullptr;
    const Vec2 outside = random_point_outside(bird.at.x);
    begin_flight(bird, outside - Vec2{0, 60}, 1.3, Bird::leaves);
    play_sound("tweet");
}

// ---- friends

const Perch* ChatterRun::nearest_free_box_perch(const Bird& bird) const {
    const Perch* nearest = nullptr;
    for (const Perch& perch : BOX_PERCHES) {
        if (is_taken(perch)) continue;
        if (!nearest || std::abs(perch.at.x - bird.at.x) < std::abs(nearest->at.x - bird.at.x)) nearest = &perch;
    }
    return nearest;
}

void ChatterRun::befriend(Bird& bird) {
    became_friend.push_back(true);
    // This gives up the garden perch and claims the one on the box before the flight, so no other
    // friend can choose it meanwhile.
    bird.perch = nearest_free_box_perch(bird);
    bird.seat = bird.perch ? bird.perch->at : bird.at;

    play_sound("friend");
    fip.happy_seconds_left = 1.6;
    emit_sparks(bird.at - Vec2{0, 20});
    for (int i = 0; i < 3; i++) emit_small_heart(bird.above_head());
    send_sticker(bird.kind, bird.at - Vec2{0, 20});

    if (bird.perch) begin_flight(bird, bird.seat, 0.8, Bird::flies_to_box);
    else bird.set_state(Bird::charms, play_t);  // the window box is full, so the bird stays where it is
}

// Updates a friend on the window box: pigeons strut, and some birds sing. After a while, the friend leaves.
void ChatterRun::update_charming(Bird& bird, double dt) {
    constexpr double CHARM_SECONDS = 2.8;
    const double elapsed = play_t - bird.state_began;
    if (bird.kind == pigeon) {
        // The position is worked out from the seat each time, so errors don't add up. One sway
        // takes about 2.86 seconds, so the pigeon is almost back at its seat when it leaves.
        bird.at.x = bird.seat.x + 16 * deterministic::sin(2.2 * elapsed);
        // The cosine has the sign of the sideways speed, so the pigeon faces the way it walks.
        bird.dir = deterministic::cos(2.2 * elapsed) > 0 ? 1 : -1;
    }
    if (visual_random() < 2.2 * dt) emit_small_heart(bird.above_head());
    // Compares this update with the last one: going from 0.32 to 0.34 seconds takes the product
    // from 0.96 to 1.02, so a note is due.
    const bool is_note_due = std::floor(3 * elapsed) != std::floor(3 * (elapsed - dt));  // three notes a second
    if (bird.traits().charm == Charm::sings && is_note_due) {
        emit_note(bird, bird.traits().body);
        play_sound(std::string("note_").append(bird.traits().id).append("_soft"));
    }
    if (elapsed <= CHARM_SECONDS) return;

    const Vec2 outside = random_point_outside(bird.seat.x);
    bird.perch = nullptr;
    begin_flight(bird, outside - Vec2{0, 80}, 1.2, Bird::leaves_as_friend);
}

}  // namespace tuft::chatter
