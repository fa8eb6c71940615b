// The Fip: where a tap sends it, its leaps, and what it takes.
#include <utility>

#include "base/deterministic_math.h"
#include "games/hoover/dodge/rules.h"

namespace tuft::hoover {

static constexpr double LANDING = 0.16, FRIGHT = 1.25, SCARED_LEAP = 0.62;
static constexpr double TO_FETCH = 2;  // seconds before the machine comes by in which a newcomer still gets a toy

double leap_seconds(double distance) { return std::clamp(0.3 + distance / 640, 0.32, 0.82); }

static Target up_to(Seat seat) { return {seat, place_of(seat).at}; }

// The seat with the least of something; the first one of equals.
template <class F>
static std::pair<Seat, double> least(F&& measure) {
    std::pair<Seat, double> best = {Seat::sofa, 1e9};
    for (int i = 0; i < int(std::size(SEATS)); i++)
        if (const double d = measure(Seat(i)); d < best.second) best = {Seat(i), d};
    return best;
}

// ---- taps

// Fingers are thick: a tap means the seat or the toy near it, then whatever furniture it is on; the wall means the nearest seat.
Target DodgeRun::target_at(Vec2 at) const {
    const auto [near, off] = least([&](Seat seat) {
        const Vec2 away = at - place_of(seat).at;
        return deterministic::hypot(away.x, 1.1 * (away.y + 14));
    });
    if (off < 58) return up_to(near);
    constexpr std::pair<Seat, Area> TALL[] = {{Seat::sofa, FURNITURE[int(Piece::sofa)]}, {Seat::tree, {320, 240, 1e9, 472}},
                                              {Seat::chair, {298, 510, 1e9, 646}}, {Seat::box, FURNITURE[int(Piece::box)]}};
    for (const auto& [seat, area] : TALL)
        if (area.holds(at)) return up_to(seat);
    for (const Quarry& q : quarries)
        if (q.lies() && apart(q.at, at) < 34) return {{}, q.at};
    if (at.y < WALL_FOOT_Y + 18) return up_to(least([&](Seat seat) { return apart(place_of(seat).at, at); }).first);
    Vec2 to = {std::clamp(at.x, 30.0, 370.0), std::clamp(at.y, 436.0, 776.0)};
    if (FURNITURE[int(Piece::banister)].holds(to, 8) || STAIRS.holds(to)) to.x = std::min(to.x, 272.0);
    return {{}, to};
}

void DodgeRun::ask(Vec2 at) {
    if (!undecided()) return;
    play_t = std::max(play_t, 0.0);
    const Target to = target_at(at);
    if (fip.leap && fip.leap->scared) return;
    if (fip.leap || fip.recovers > 0) {
        fip.next = to;
    } else {
        if (fip.refuses()) return;
        if (to.seat && to.seat == fip.seat) return pat(fip.at);
        if (!leap_to(to)) return;
    }
    effects.add_ripple(to.at);
    if (tutorial == Tutorial::fetch) tutorial = Tutorial::learnt;
    else if (fip.mouth) tutorial = Tutorial::none;
}

std::optional<Vec2> DodgeRun::hinted() const {
    if (tutorial == Tutorial::none || !undecided() || fip.leap || fip.refuses()) return {};
    if (fip.mouth) return place_of(Seat::sofa).at - Vec2{0, 8};
    const auto first = std::ranges::find_if(quarries, [&](const Quarry& q) { return q.lies() && q.reached > play_t + TO_FETCH; });
    return fip.seat && first != quarries.end() ? std::optional(first->at) : std::nullopt;
}

void DodgeRun::press(const StageTouch& touch) { ask(touch.at); }

bool DodgeRun::press_key(std::string_view name, bool repeat) {
    const int seat = name.size() == 1 ? name[0] - '1' : -1;
    if (seat < 0 || seat >= int(std::size(SEATS))) return false;
    if (!repeat) ask(SEATS[seat].at - Vec2{0, 10});
    return true;
}

// ---- leaps

bool DodgeRun::leap_to(const Target& to, bool scared) {
    const double way = apart(to.at, fip.at), rise = fip.at.y - to.at.y;
    if (way < 4 && to.seat == fip.seat) return false;
    const double arc_height = scared ? 70 + 0.4 * std::max(0.0, rise) : 18 + 0.2 * way + 0.35 * std::abs(rise);
    fip.leap = Leap{fip.seat, fip.at, to, scared ? SCARED_LEAP : leap_seconds(way), arc_height, scared};
    fip.seat.reset();
    fip.next.reset();
    if (std::abs(to.at.x - fip.at.x) > 3) fip.dir = to.at.x > fip.at.x ? 1 : -1;
    if (!scared) {
        hops++;
        squash = 0.3;
        play_sound("hop");
    }
    return true;
}

void DodgeRun::move_fip(double dt) {
    if (fip.leap) {
        Leap& leap = *fip.leap;
        leap.t += dt;
        const double u = leap.progress();
        fip.at = {lerp(leap.start.x, leap.to.at.x, u), lerp(leap.start.y, leap.to.at.y, u)};
        if (u >= 1) land();
    } else {
        fip.recovers = std::max(0.0, fip.recovers - dt);
        fip.fright = std::max(0.0, fip.fright - dt);
        if (fip.next && fip.recovers <= 0 && !over) {
            const Target to = *std::exchange(fip.next, {});
            if (!to.seat || to.seat != fip.seat) leap_to(to);
        }
    }
    if (fip.on_ground()) take(24);
    if (!over && !fip.leap && (fip.seat ? route.pokes(*fip.seat, play_t) : in_danger(fip.at, play_t))) frighten();
}

void DodgeRun::land() {
    const Target to = fip.leap->to;
    fip.leap.reset();
    fip.seat = to.seat;
    fip.at = to.at;
    fip.recovers = LANDING;
    squash = 0.35;
    play_sound("land");
    if (fip.seat == Seat::box) play_sound("rustle");
    if (!fip.seat) take(30);
    else if (fip.mouth) keep(*fip.seat);
}

// ---- toys

void DodgeRun::take(double reach) {
    if (fip.mouth) return;
    for (size_t i = 0; i < quarries.size(); i++) {
        if (!quarries[i].lies()) continue;
        const double off = apart(quarries[i].at, fip.at);
        if (off >= reach) continue;
        reach = off;
        fip.mouth = i;
    }
    if (!fip.mouth) return;
    Quarry& taken = quarries[*fip.mouth];
    taken.state = Quarry::carried;
    play_sound("grab");
    quack();
    emit_burst(taken.at, 6);
    happy_left = 0.6;
}

void DodgeRun::keep(Seat seat) {
    const int place = int(std::ranges::count_if(quarries, [&](const Quarry& q) { return q.state == Quarry::kept && q.seat == seat; }));
    Quarry& q = quarries[*std::exchange(fip.mouth, {})];
    q.state = Quarry::kept;
    q.seat = seat;
    q.place = place;
    const Vec2 at = place_of(seat).at;
    play_sound("stash");
    quack();
    emit_burst(at - Vec2{0, 20}, 8);
    effects.add_word(at - Vec2{0, 60}, "+1", "#C98A1A");
    happy_left = 0.9;
}

// ---- fright

// It leaps to the nearest seat where nobody pokes soon, and drops its toy behind it.
void DodgeRun::frighten() {
    const auto [seat, off] = least([&](Seat s) { return s == fip.seat || route.pokes(s, play_t, 1.2) ? 1e9 : apart(place_of(s).at, fip.at); });
    spooks++;
    fip.fright = FRIGHT;
    if (fip.mouth) {
        Quarry& q = quarries[*std::exchange(fip.mouth, {})];
        q.state = Quarry::floor;
        q.at = fip.at + Vec2{-10.0 * fip.dir, 4};
        q.from = fip.at - Vec2{0, 30};
        q.fly = Quarry::FLUNG;
        play_sound("dropit");
    }
    play_sound("spook");
    quack();
    emit_soft_dust(fip.at, 6);
    effects.add_word(fip.at - Vec2{0, 50}, "eek!", "#E58A8C");
    leap_to(up_to(off < 1e9 ? seat : Seat::sill), true);
}

void DodgeRun::scare_now() {
    if (!undecided()) return;
    fip.leap.reset();
    fip.seat.reset();
    fip.at = danger(play_t).middle;
}

// It turns to where it leaps, and keeps an eye on the machine.
void DodgeRun::face() {
    if (turn.progress < 1) return;
    if (fip.leap) {
        if (const double aside = fip.leap->to.at.x - fip.leap->start.x; std::abs(aside) > 4) turn.face(aside > 0 ? 1 : -1);
    } else if (runs()) {
        const Vec2 head = route.head(play_t);
        if (distance(head, fip.at) < 170) turn.face(head.x < fip.at.x ? -1 : 1);
    }
}

}  // namespace tuft::hoover
