// The Fip and the socks: hiding, running to another hideout, stealing, and falling asleep in the warmth.
#include <algorithm>

#include "games/basket_case/rules.h"

namespace tuft::basket_case {

static constexpr double TAP_RADIUS = 48;        // maximum distance of a touch from a sock or the tail, in units
static constexpr double MIN_SWIPE = 42;         // minimum sideways length of a swipe, in units
static constexpr double SWIPE_FLATNESS = 1.2;   // minimum ratio of a swipe's sideways length to its height

// ---- what the human can see ----

double BasketRun::fip_x() const {
    if (!fip.dash) return fip_hideout().x;
    return lerp(fip_hideout().x, hideouts[fip.dash->to].x, smoothstep(fip.dash->t / Fip::DASH_SECONDS));
}

bool BasketRun::is_ducked() const {
    const bool can_duck = !fip.dash && !fip.snatch && fip.nap_seconds_left <= 0 && fip.popped_up_seconds_left <= 0;
    return can_duck && (fip.is_held_down || fip.buried_seconds_left > 0);
}

double BasketRun::visibility() const {
    if (fip.dash) return 1.4;
    if (!is_ducked()) return 1;
    return fip.is_tail_out ? 0.6 : 0;
}

// Returns the position for a word such as "squeak!". It is beside the Fip, to keep its face clear.
Vec2 BasketRun::word_place(const Hideout& hideout) const {
    const double side = hideout.x > 300 ? -80 : 80;
    return {hideout.x + side * hideout_scale, hideout.rim_y - 58 * hideout_scale};
}

Vec2 BasketRun::tail_tip(const Hideout& hideout) const {
    return {hideout.x + 0.62 * hideout.half_width, hideout.rim_y + 40 * hideout_scale};
}

// ---- touches ----

void BasketRun::press(const StageTouch& touch) {
    if (!is_undecided()) return;
    effects.add_ripple(touch.at);
    swiping_finger_ = touch;
    if (fip.nap_seconds_left > 0) wake_fip();
    if (fip.is_tail_out && !fip.dash && distance(touch.at, tail_tip(fip_hideout())) < TAP_RADIUS)
        return tuck_tail_in(touch.finger);
    if (const Sock* sock = sock_near(touch.at)) return dash_or_snatch(*sock);
    duck(touch.finger);
}

void BasketRun::wake_fip() {
    fip.nap_seconds_left = 0;
    fip.drowsiness = 0.2;
    effects.add_word({fip_x(), fip_hideout().rim_y - 98 * hideout_scale}, "!", PALETTE.plum);
}

void BasketRun::tuck_tail_in(int finger) {
    fip.is_tail_out = false;
    hiding_fingers_.push_back(finger);
    fip.is_held_down = true;
    counts.tail_tucks++;
    play_sound("tuck");
}

void BasketRun::duck(int finger) {
    hiding_fingers_.push_back(finger);
    if (fip.is_held_down) return;
    fip.is_held_down = true;
    play_sound("duck");
    const bool can_squeak = level.squeak_chance > 0 && !fip.dash && fip_hideout().kind == HideoutKind::basket;
    if (can_squeak && random() < level.squeak_chance) squeak();
}

// Only the finger that came down last can swipe. Otherwise a finger that rests elsewhere could make the Fip run by
// trembling.
void BasketRun::drag(const StageTouch& touch) {
    if (!swiping_finger_ || swiping_finger_->finger != touch.finger || !is_undecided()) return;
    const Vec2 way = touch.at - swiping_finger_->at;
    if (std::abs(way.x) <= MIN_SWIPE || std::abs(way.x) <= SWIPE_FLATNESS * std::abs(way.y)) return;
    // The next swipe of this finger begins here. If the Fip couldn't run, only the x of its start changes.
    if (dash(way.x > 0 ? 1 : -1)) swiping_finger_->at = touch.at;
    else swiping_finger_->at.x = touch.at.x;
}

void BasketRun::release(const StageTouch& touch, bool /*cancelled*/) {
    if (fingers().empty()) swiping_finger_.reset();
    else if (swiping_finger_ && swiping_finger_->finger == touch.finger) swiping_finger_ = fingers().back();

    // The Fip hides while the player holds a finger down. It must come up again as soon as that finger lifts, so ignore
    // any other finger that touches the screen only because the player is holding the phone.
    const bool was_hiding = std::erase(hiding_fingers_, touch.finger) > 0;
    if (was_hiding && !is_brief_contact(touch) && !touch.contact.has_moved()) {
        for (const StageTouch& finger : fingers())
            if (only_holds_phone(finger, touch)) std::erase(hiding_fingers_, finger.finger);
    }
    fip.is_held_down = !hiding_fingers_.empty();
}

// ---- running and stealing ----

// Turns the Fip to the left or right, toward `x`. Does nothing if the Fip is almost at `x`.
void BasketRun::face(double x) {
    constexpr double MIN_DISTANCE = 14;
    if (std::abs(x - fip_x()) >= MIN_DISTANCE) fip.turn.face(x > fip_x() ? 1 : -1);
}

// Makes the Fip run to the next hideout: to the right for `side` 1, to the left for −1. Returns false if it can't.
bool BasketRun::dash(int side) {
    if (fip.dash || fip.snatch) return false;
    const int to = int(fip.hideout) + side;
    if (to < 0 || to >= int(hideouts.size())) {
        effects.add_word({fip_hideout().x + 50 * side, fip_hideout().rim_y - 40}, "~", PALETTE.plum);
        return false;
    }
    fip.dash = Fip::Dash{.to = size_t(to)};
    fip.buried_seconds_left = fip.nap_seconds_left = fip.popped_up_seconds_left = 0;
    fip.is_tail_out = false;
    face(hideouts[size_t(to)].x);
    counts.dashes++;
    play_sound("dash");
    return true;
}

// Makes the Fip steal a sock. If the sock lies at another hideout, the Fip first runs there, from hideout to hideout.
void BasketRun::dash_or_snatch(const Sock& sock) {
    if (fip.snatch) return;
    if (fip.dash || sock.hideout != fip.hideout) {
        fip.wanted_sock = sock.id;
        if (!fip.dash) dash(sock.hideout > fip.hideout ? 1 : -1);
        return;
    }
    fip.snatch = Fip::Snatch{.sock = sock};
    fip.buried_seconds_left = fip.nap_seconds_left = 0;
    face(sock.at.x);
    play_sound("swat");
}

// ---- time ----

void BasketRun::update_fip(double dt) {
    if (fip.dash) update_dash(dt);
    if (fip.snatch) update_snatch(dt);
    const bool is_turning = fip.turn.progress < 1;
    if (!fip.dash && !fip.snatch && !is_turning) face(human.at.x);

    if (is_ducked()) {
        update_hiding(dt);
    } else {
        constexpr double WAKING_SPEED = 0.45;  // drowsiness that the Fip loses per second
        fip.ducked_seconds = 0;
        if (fip.nap_seconds_left <= 0) fip.drowsiness = std::max(0.0, fip.drowsiness - WAKING_SPEED * dt);
    }
    if (fip.nap_seconds_left > 0) update_nap(dt);
}

void BasketRun::update_hiding(double dt) {
    constexpr double SECONDS_TO_LEARN = 0.6;  // after hiding for this long, the player needs no more hints
    constexpr double MIN_DROWSY_WARMTH = 0.3;
    fip.ducked_seconds += dt;
    if (fip.is_held_down && fip.ducked_seconds > SECONDS_TO_LEARN) has_hidden = true;
    if (fip_hideout().is_cosy()) cosy_seconds += dt;
    if (level.tail_slips_per_second > 0 && !fip.is_tail_out && random() < level.tail_slips_per_second * dt) {
        fip.is_tail_out = true;
        counts.tail_slips++;
    }

    if (level.drowsy_speed <= 0 || fip_hideout().warmth <= MIN_DROWSY_WARMTH) return;
    fip.drowsiness += level.drowsy_speed * dt * (0.6 + 0.6 * fip_hideout().warmth);
    if (fip.drowsiness < 1) return;
    fip.nap_seconds_left = Fip::NAP_SECONDS;
    fip.drowsiness = 0.35;
    counts.naps++;
    play_sound("snore");
}

// Continues the Fip's nap, and shows a "z" every half second.
void BasketRun::update_nap(double dt) {
    const double previous = fip.nap_seconds_left;
    fip.nap_seconds_left = std::max(0.0, fip.nap_seconds_left - dt);
    const bool is_same_half_second = std::floor(2 * previous) == std::floor(2 * fip.nap_seconds_left);
    if (is_same_half_second) return;
    effects.add({
        .kind = ParticleKind::text,
        .at = {fip_x() + 22, fip_hideout().rim_y - 74 * hideout_scale},
        .velocity = {10, -26},
        .size = 18,
        .colour = PALETTE.lilac_deep,
        .life = 1,
        .text = "z",
    });
}

void BasketRun::update_dash(double dt) {
    fip.dash->t += dt;
    if (fip.dash->t < Fip::DASH_SECONDS) return;
    fip.hideout = fip.dash->to;
    fip.dash.reset();
    play_sound("land");
    emit_lint(fip_hideout(), 3);

    if (!fip.wanted_sock) return;
    const Sock* sock = find_sock(*fip.wanted_sock);
    fip.wanted_sock.reset();
    if (sock) dash_or_snatch(*sock);
}

void BasketRun::update_snatch(double dt) {
    Fip::Snatch& snatch = *fip.snatch;
    snatch.t += dt;
    if (!snatch.has_sock && snatch.t >= Fip::REACH_SECONDS) {
        snatch.has_sock = true;
        if (const Sock* sock = find_sock(snatch.sock.id)) take_sock(*sock);
    }
    if (snatch.t >= Fip::SNATCH_SECONDS) fip.snatch.reset();
}

// ---- the socks ----

void BasketRun::take_sock(const Sock& sock) {
    // Each sock sounds higher than the one before.
    static constexpr std::string_view SOUNDS[] = {"sock0", "sock1", "sock2", "sock3", "sock4",
                                                  "sock5", "sock6", "sock7", "sock8", "sock9"};
    socks_caught++;
    counts.snatches++;
    play_sound(SOUNDS[socks_caught % 10]);
    emit_stars(sock.at - Vec2{0, 6}, 7);
    fip.happy_seconds_left = 0.8;
    std::erase_if(socks, [id = sock.id](const Sock& other) { return other.id == id; });
}

// Returns the sock with this id, or nullptr if it is no longer on the floor.
const Sock* BasketRun::find_sock(int id) const {
    const auto sock = std::find_if(socks.begin(), socks.end(), [&](const Sock& other) { return other.id == id; });
    return sock == socks.end() ? nullptr : &*sock;
}

// Returns the sock nearest to a touch, or nullptr if none is within TAP_RADIUS.
const Sock* BasketRun::sock_near(Vec2 at) const {
    const Sock* nearest = nullptr;
    double nearest_distance = TAP_RADIUS;
    for (const Sock& sock : socks) {
        const double sock_distance = distance(at, sock.at);
        if (sock_distance >= nearest_distance) continue;
        nearest = &sock;
        nearest_distance = sock_distance;
    }
    return nearest;
}

void BasketRun::update_socks(double dt) {
    add_planned_socks();
    for (Sock& sock : socks) {
        sock.seconds_left -= dt;
        sock.fall_seconds_left = std::max(0.0, sock.fall_seconds_left - dt);
    }
    std::erase_if(socks, [&](const Sock& sock) {
        const bool is_being_stolen = fip.snatch && fip.snatch->sock.id == sock.id;
        if (sock.seconds_left > 0 || is_being_stolen) return false;
        for (const double x : {-8.0, 2.0, 10.0})
            effects.add({.kind = ParticleKind::dust, .at = sock.at + Vec2{x, 0}, .velocity = {0, -24}, .size = 6,
                         .colour = PALETTE.cream, .life = 0.4});
        return true;
    });
}

void BasketRun::add_planned_socks() {
    while (!planned_socks_.empty() && planned_socks_.front().at <= play_t) {
        put_sock(planned_socks_.front().hideout, planned_socks_.front().side);
        socks.back().colour = CLOTHS[std::min(4, int(random() * 5))];
        play_sound("tick");
        planned_socks_.pop_front();
    }
}

int BasketRun::put_sock(size_t hideout_index, int side) {
    const Hideout& hideout = hideouts[hideout_index];
    const double x = std::clamp(hideout.x + 36 * side, 22.0, 378.0);
    socks.push_back({
        .id = next_sock_id_++,
        .hideout = hideout_index,
        .at = {x, hideout.floor_y + 20},
        .seconds_left = level.sock_seconds,
        .colour = PALETTE.rose,
        .angle = visual_random_between(0.1, 0.6),
    });
    return socks.back().id;
}

// Adds bits of lint that fly up from the washing.
void BasketRun::emit_lint(const Hideout& hideout, int count) {
    for (int i = 0; i < count; i++) {
        const Vec2 at = {hideout.x + visual_random_between(-40, 40), hideout.rim_y + visual_random_between(-14, 4)};
        const Vec2 velocity = {visual_random_between(-20, 20), visual_random_between(-40, -14)};
        const double size = visual_random_between(2, 3.4);
        effects.add({
            .at = at, .velocity = velocity, .size = size, .colour = CLOTHS[i % 5], .life = 0.8, .gravity = 50});
    }
}

}  // namespace tuft::basket_case
