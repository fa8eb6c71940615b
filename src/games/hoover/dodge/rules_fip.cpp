// The Fip of the mode "dodge": where a tap sends it, its leaps, the toys that it takes and saves, and its frights.
#include <utility>

#include "base/deterministic_math.h"
#include "games/hoover/dodge/rules.h"

namespace tuft::hoover {

static constexpr double LANDING_SECONDS = 0.16;  // time from a landing until the Fip can leap again
static constexpr double FRIGHT_SECONDS = 1.25;
static constexpr double ESCAPE_SECONDS = 0.62;   // duration of a leap in fright
// The hint only shows toys that the hoover won't reach for this many seconds.
static constexpr double HINT_MARGIN = 2;

// Largest distances at which the Fip picks up a toy: while it sits on the floor, and just after a landing.
static constexpr double PICK_UP_REACH = 24, LANDING_REACH = 30;
// Largest distances from a seat or a toy at which a tap still selects it.
static constexpr double TAP_SEAT_RADIUS = 58, TAP_TOY_RADIUS = 34;

double leap_seconds(double distance) { return std::clamp(0.3 + distance / 640, 0.32, 0.82); }

static Target target_on(Seat seat) { return {seat, place_of(seat).at}; }

struct SeatDistance {
    Seat seat = Seat::sofa;
    double distance = 1e9;
};
// Returns the seat for which `distance_to(seat)` is smallest. Seats with a distance of 1e9 or more are ignored.
template <class F>
static SeatDistance nearest_seat(F&& distance_to) {
    SeatDistance nearest;
    for (int i = 0; i < int(std::size(SEATS)); i++) {
        const double distance = distance_to(Seat(i));
        if (distance < nearest.distance) nearest = {Seat(i), distance};
    }
    return nearest;
}

// ---- taps ----

// Returns the seat whose furniture is drawn at a point of the stage, or nullopt if there is none.
static std::optional<Seat> seat_of_furniture_at(Vec2 at) {
    constexpr double BEYOND_STAGE = 1e9;
    constexpr std::pair<Seat, Area> FURNITURE[] = {
        {Seat::sofa, footprint(Piece::sofa)},
        {Seat::tree, {320, 240, BEYOND_STAGE, 472}},
        {Seat::chair, {298, 510, BEYOND_STAGE, 646}},
        {Seat::box, footprint(Piece::box)},
    };
    for (const auto& [seat, area] : FURNITURE)
        if (area.contains(at)) return seat;
    return {};
}

// Returns the point of the floor that is nearest to a tap and free to stand on.
static Vec2 free_floor_near(Vec2 tap) {
    constexpr double BESIDE_BANISTER = 272;
    Vec2 at = {std::clamp(tap.x, 30.0, 370.0), std::clamp(tap.y, 436.0, 776.0)};
    if (footprint(Piece::banister).contains(at, 8) || STAIRS.contains(at)) at.x = std::min(at.x, BESIDE_BANISTER);
    return at;
}

// Returns where a tap sends the Fip. Fingers are imprecise, so a tap first looks for a seat nearby, then for furniture
// and toys.
Target DodgeRun::target_for_tap(Vec2 tap) const {
    const SeatDistance near_tap = nearest_seat([&](Seat seat) {
        const Vec2 offset = tap - place_of(seat).at;
        return deterministic::hypot(offset.x, 1.1 * (offset.y + 14));  // players aim a little above the seat
    });
    if (near_tap.distance < TAP_SEAT_RADIUS) return target_on(near_tap.seat);
    if (const auto seat = seat_of_furniture_at(tap)) return target_on(*seat);
    for (const Toy& toy : toys)
        if (toy.can_be_taken() && exact_distance(toy.at, tap) < TAP_TOY_RADIUS) return {{}, toy.at};
    const bool is_on_wall = tap.y < WALL_FOOT_Y + 18;
    if (!is_on_wall) return {{}, free_floor_near(tap)};
    const auto distance_to = [&](Seat seat) { return exact_distance(place_of(seat).at, tap); };
    return target_on(nearest_seat(distance_to).seat);
}

// Sends the Fip to where the player taps. If the Fip already sits there, the tap strokes the Fip instead.
void DodgeRun::send_fip(Vec2 tap) {
    if (!is_undecided()) return;
    play_t = std::max(play_t, 0.0);  // a tap ends the time for looking around
    const Target to = target_for_tap(tap);
    if (fip.leap && fip.leap->is_escape) return;
    if (fip.leap || fip.until_can_leap > 0) {
        fip.next_target = to;
        return acknowledge_tap(to.at);
    }
    if (fip.ignores_taps()) return;
    if (to.seat && to.seat == fip.seat) return stroke_fip(fip.at);
    if (leap_to(to)) acknowledge_tap(to.at);
}

// Shows a ripple where the Fip will go, and advances the tutorial.
void DodgeRun::acknowledge_tap(Vec2 at) {
    effects.add_ripple(at);
    if (tutorial == Tutorial::waiting) tutorial = Tutorial::begun;
    else if (fip.carried_toy) tutorial = Tutorial::off;
}

std::optional<Vec2> DodgeRun::hinted_tap() const {
    if (tutorial == Tutorial::off || !is_undecided() || fip.leap || fip.ignores_taps()) return {};
    if (fip.carried_toy) return place_of(Seat::sofa).at - Vec2{0, 8};
    if (!fip.seat) return {};
    for (const Toy& toy : toys)
        if (toy.can_be_taken() && toy.hoover_arrives > play_t + HINT_MARGIN) return toy.at;
    return {};
}

void DodgeRun::press(const StageTouch& touch) { send_fip(touch.at); }

// Sends the Fip to a seat if the key is one of 1 to 5. The seats are numbered in the order of Seat.
bool DodgeRun::press_key(std::string_view name, bool repeat) {
    const int seat = name.size() == 1 ? name[0] - '1' : -1;
    if (seat < 0 || seat >= int(std::size(SEATS))) return false;
    if (!repeat) send_fip(SEATS[seat].at - Vec2{0, 10});
    return true;
}

// ---- leaps ----

// Leaps to where the player wants. Returns false if the Fip is already there.
bool DodgeRun::leap_to(const Target& to) {
    const double way = exact_distance(to.at, fip.at), rise = fip.at.y - to.at.y;
    if (way < 4 && to.seat == fip.seat) return false;
    const double arc_height = 18 + 0.2 * way + 0.35 * std::abs(rise);
    const double seconds = leap_seconds(way);
    begin_leap({.from_seat = fip.seat, .start = fip.at, .to = to, .seconds = seconds, .arc_height = arc_height});
    hops++;
    squash = 0.3;
    play_sound("hop");
    return true;
}

void DodgeRun::flee_to(const Target& to) {
    const double rise = fip.at.y - to.at.y;
    const double arc_height = 70 + 0.4 * std::max(0.0, rise);
    begin_leap({.from_seat = fip.seat, .start = fip.at, .to = to, .seconds = ESCAPE_SECONDS, .arc_height = arc_height,
                .is_escape = true});
}

void DodgeRun::begin_leap(const Leap& leap) {
    const double way_x = leap.to.at.x - leap.start.x;
    if (std::abs(way_x) > 3) fip.direction = way_x > 0 ? 1 : -1;
    fip.leap = leap;
    fip.seat.reset();
    fip.next_target.reset();
}

void DodgeRun::move_fip(double dt) {
    if (fip.leap) continue_leap(dt);
    else recover(dt);
    if (fip.is_on_floor()) take_toy_within(PICK_UP_REACH);
    if (!since_finished && is_fip_in_danger()) take_fright();
}

void DodgeRun::continue_leap(double dt) {
    Leap& leap = *fip.leap;
    leap.t += dt;
    const double progress = leap.progress();
    fip.at = {lerp(leap.start.x, leap.to.at.x, progress), lerp(leap.start.y, leap.to.at.y, progress)};
    if (progress >= 1) land();
}

// Lets the Fip recover from a landing or a fright. Then it leaps to where the player tapped in the meantime.
void DodgeRun::recover(double dt) {
    fip.until_can_leap = std::max(0.0, fip.until_can_leap - dt);
    fip.fright_seconds_left = std::max(0.0, fip.fright_seconds_left - dt);
    if (!fip.next_target || fip.until_can_leap > 0 || since_finished) return;
    const Target to = *fip.next_target;
    fip.next_target.reset();
    const bool sits_there = to.seat && to.seat == fip.seat;
    if (!sits_there) leap_to(to);
}

void DodgeRun::land() {
    const Target to = fip.leap->to;
    fip.leap.reset();
    fip.seat = to.seat;
    fip.at = to.at;
    fip.until_can_leap = LANDING_SECONDS;
    squash = 0.35;
    play_sound("land");
    if (fip.seat == Seat::box) play_sound("rustle");
    if (!fip.seat) take_toy_within(LANDING_REACH);
    else if (fip.carried_toy) save_toy(*fip.seat);
}

// ---- toys ----

// Takes the nearest toy that isn't farther away than `reach`, if there is one. The Fip carries one toy at a time.
void DodgeRun::take_toy_within(double reach) {
    if (fip.carried_toy) return;
    double nearest = reach;
    for (size_t i = 0; i < toys.size(); i++) {
        if (!toys[i].can_be_taken()) continue;
        const double distance = exact_distance(toys[i].at, fip.at);
        if (distance >= nearest) continue;
        nearest = distance;
        fip.carried_toy = i;
    }
    if (!fip.carried_toy) return;
    Toy& taken = toys[*fip.carried_toy];
    taken.state = Toy::carried;
    play_sound("grab");
    duck_hum();
    emit_sparks(taken.at, 6);
    happy_seconds_left = 0.6;
}

// Adds the carried toy to those that are saved at a seat.
void DodgeRun::save_toy(Seat seat) {
    const auto is_saved_here = [&](const Toy& toy) { return toy.state == Toy::saved && toy.seat == seat; };
    const int heap_index = int(std::ranges::count_if(toys, is_saved_here));
    Toy& toy = toys[*fip.carried_toy];
    fip.carried_toy.reset();
    toy.state = Toy::saved;
    toy.seat = seat;
    toy.heap_index = heap_index;

    const Vec2 at = place_of(seat).at;
    play_sound("stash");
    duck_hum();
    emit_sparks(at - Vec2{0, 20}, 8);
    effects.add_word(at - Vec2{0, 60}, "+1", "#C98A1A");
    happy_seconds_left = 0.9;
}

// ---- fright ----

bool DodgeRun::is_fip_in_danger() const {
    if (fip.leap) return false;
    return fip.seat ? route.is_poked(*fip.seat, play_t) : is_in_danger(fip.at, play_t);
}

// Makes the Fip drop its toy and flee to a seat.
void DodgeRun::take_fright() {
    const Seat refuge = nearest_safe_seat();
    frights++;
    fip.fright_seconds_left = FRIGHT_SECONDS;
    if (fip.carried_toy) fling_toy();
    play_sound("spook");
    duck_hum();
    emit_soft_dust(fip.at, 6);
    effects.add_word(fip.at - Vec2{0, 50}, "eek!", "#E58A8C");
    flee_to(target_on(refuge));
}

// Flings the carried toy to the floor behind the Fip.
void DodgeRun::fling_toy() {
    Toy& toy = toys[*fip.carried_toy];
    fip.carried_toy.reset();
    toy.state = Toy::on_floor;
    toy.at = fip.at + Vec2{-10.0 * fip.direction, 4};
    toy.flight_start = fip.at - Vec2{0, 30};
    toy.flight_seconds_left = Toy::FLING_SECONDS;
    play_sound("dropit");
}

// Returns the nearest other seat into which the nozzle doesn't poke soon.
Seat DodgeRun::nearest_safe_seat() const {
    const SeatDistance nearest = nearest_seat([&](Seat seat) {
        const bool is_unsafe = seat == fip.seat || route.is_poked(seat, play_t, 1.2);
        return is_unsafe ? 1e9 : exact_distance(place_of(seat).at, fip.at);
    });
    return nearest.distance < 1e9 ? nearest.seat : Seat::sill;
}

void DodgeRun::scare_now() {
    if (!is_undecided()) return;
    fip.leap.reset();
    fip.seat.reset();
    const Vec2 where_hoover_scares_fip = danger_area_at(play_t).centre;
    fip.at = where_hoover_scares_fip;  // while the hoover runs, the next update makes the Fip take fright
}

// ---- looks ----

// Turns the Fip towards the end of its leap, or, while it isn't leaping, towards the hoover if that is near.
void DodgeRun::face_target_or_hoover() {
    const bool is_turning = turn.progress < 1;
    if (is_turning) return;
    if (fip.leap) {
        const double way_x = fip.leap->to.at.x - fip.leap->start.x;
        if (std::abs(way_x) > 4) turn.face(way_x > 0 ? 1 : -1);
    } else if (is_hoovering()) {
        const Vec2 head = route.head_at(play_t);
        if (distance(head, fip.at) < 170) turn.face(head.x < fip.at.x ? -1 : 1);
    }
}

}  // namespace tuft::hoover
