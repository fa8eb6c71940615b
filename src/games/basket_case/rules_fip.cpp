// The Fip and the socks: hiding, dashing, snatching, and what warmth does to it.
#include <algorithm>
#include <utility>

#include "games/basket_case/rules.h"

namespace tuft::basket_case {

static constexpr double NEAR = 48;                    // so close a touch means a sock, or the tail
static constexpr double SWIPE = 42, FLATNESS = 1.2;   // units; and so much more across than up or down

// ---- what there is to see of it

double BasketRun::fip_x() const {
    if (!fip.dash) return fip_spot().x;
    return lerp(fip_spot().x, spots[fip.dash->to].x, smoothstep(fip.dash->t / Fip::DASH));
}

bool BasketRun::ducked() const { return !fip.dash && !fip.snatch && fip.nod <= 0 && fip.pops_up <= 0 && (fip.held || fip.buried > 0); }

double BasketRun::visible() const {
    if (fip.dash) return 1.4;
    return !ducked() ? 1 : fip.tail_out ? 0.6 : 0;
}

Vec2 BasketRun::above_head(const Spot& spot) const { return {spot.x + (spot.x > 300 ? -80 : 80) * spot_size, spot.rim - 58 * spot_size}; }
Vec2 BasketRun::tail_tip(const Spot& spot) const { return {spot.x + 0.62 * spot.half, spot.rim + 40 * spot_size}; }

// ---- the player

void BasketRun::press(const StageTouch& touch) {
    if (!playing()) return;
    effects.add_ripple(touch.at);
    finger_ = touch;
    if (fip.nod > 0) {
        fip.nod = 0;
        fip.drowsy = 0.2;
        effects.add_word({fip_x(), fip_spot().rim - 98 * spot_size}, "!", PALETTE.plum);
    }
    if (fip.tail_out && !fip.dash && distance(touch.at, tail_tip(fip_spot())) < NEAR) {
        fip.tail_out = false;
        hiding_.push_back(touch.finger);
        fip.held = true;
        counts.tucks++;
        return play_sound("tuck");
    }
    const Sock* nearest = nullptr;
    for (const Sock& sock : socks)
        if (const double off = distance(touch.at, sock.at); off < NEAR && (!nearest || off < distance(touch.at, nearest->at))) nearest = &sock;
    if (nearest) return snatch(*nearest);
    hiding_.push_back(touch.finger);
    if (!std::exchange(fip.held, true)) {
        play_sound("duck");
        if (level.squeaks > 0 && !fip.dash && fip_spot().kind == SpotKind::basket && random() < level.squeaks) squeak();
    }
}

// Only the finger that came last swipes: another one that just rests farther away must not send the Fip running.
void BasketRun::drag(const StageTouch& touch) {
    if (!finger_ || finger_->finger != touch.finger || !playing()) return;
    const Vec2 way = touch.at - finger_->at;
    if (std::abs(way.x) <= SWIPE || std::abs(way.x) <= FLATNESS * std::abs(way.y)) return;
    if (dash(way.x > 0 ? 1 : -1)) finger_->at = touch.at;
    else finger_->at.x = touch.at.x;
}

void BasketRun::release(const StageTouch& touch, bool) {
    if (fingers().empty()) finger_.reset();
    else if (finger_ && finger_->finger == touch.finger) finger_ = fingers().back();
    // The other hand lets it look out: thumbs that only hold the phone don't hide it any longer.
    if (std::erase(hiding_, touch.finger) && !is_brief_contact(touch) && !touch.contact.has_moved())
        for (const StageTouch& finger : fingers())
            if (only_holds_phone(finger, touch)) std::erase(hiding_, finger.finger);
    fip.held = !hiding_.empty();
}

// ---- what it does

void BasketRun::face(double x) {
    if (std::abs(x - fip_x()) >= 14) fip.turn.face(x > fip_x() ? 1 : -1);
}

bool BasketRun::dash(int way) {
    if (fip.dash || fip.snatch) return false;
    const int to = int(fip.spot) + way;
    if (to < 0 || to >= int(spots.size())) {
        effects.add_word({fip_spot().x + 50 * way, fip_spot().rim - 40}, "~", PALETTE.plum);
        return false;
    }
    fip.dash = Fip::Dash{size_t(to)};
    fip.buried = fip.nod = fip.pops_up = 0;
    fip.tail_out = false;
    face(spots[size_t(to)].x);
    counts.dashes++;
    play_sound("dash");
    return true;
}

void BasketRun::snatch(const Sock& sock) {
    if (fip.snatch) return;
    if (fip.dash || sock.spot != fip.spot) {
        fip.wants = sock.id;
        if (!fip.dash) dash(sock.spot > fip.spot ? 1 : -1);
        return;
    }
    fip.snatch = Fip::Snatch{sock};
    fip.buried = fip.nod = 0;
    face(sock.at.x);
    play_sound("swat");
}

void BasketRun::move_fip(double dt) {
    if (fip.dash) move_dash(dt);
    if (fip.snatch) move_snatch(dt);
    if (!fip.dash && !fip.snatch && fip.turn.progress >= 1) face(human.at.x);
    if (ducked()) {
        hide(dt);
    } else {
        fip.ducked_for = 0;
        if (fip.nod <= 0) fip.drowsy = std::max(0.0, fip.drowsy - 0.45 * dt);
    }
    if (fip.nod <= 0) return;
    const double before = std::exchange(fip.nod, std::max(0.0, fip.nod - dt));
    if (std::floor(2 * before) != std::floor(2 * fip.nod))
        effects.add({.kind = ParticleKind::text, .at = {fip_x() + 22, fip_spot().rim - 74 * spot_size}, .velocity = {10, -26}, .size = 18,
                     .colour = PALETTE.lilac_deep, .life = 1, .text = "z"});
}

void BasketRun::hide(double dt) {
    fip.ducked_for += dt;
    if (fip.held && fip.ducked_for > 0.6) has_hidden = true;
    if (fip_spot().cosy()) cosy += dt;
    if (level.tail > 0 && !fip.tail_out && random() < level.tail * dt) {
        fip.tail_out = true;
        counts.tails++;
    }
    if (level.drowsy <= 0 || fip_spot().warmth <= 0.3) return;
    fip.drowsy += level.drowsy * dt * (0.6 + 0.6 * fip_spot().warmth);
    if (fip.drowsy < 1) return;
    fip.nod = Fip::NOD;
    fip.drowsy = 0.35;
    counts.nods++;
    play_sound("snore");
}

void BasketRun::move_dash(double dt) {
    if ((fip.dash->t += dt) < Fip::DASH) return;
    fip.spot = fip.dash->to;
    fip.dash.reset();
    play_sound("land");
    emit_lint(fip_spot(), 3);
    if (const auto wanted = std::exchange(fip.wants, {}))
        if (const Sock* sock = sock_of(*wanted)) snatch(*sock);
}

void BasketRun::move_snatch(double dt) {
    Fip::Snatch& paw = *fip.snatch;
    paw.t += dt;
    if (!paw.reached && paw.t >= Fip::REACH) {
        paw.reached = true;
        if (const Sock* sock = sock_of(paw.sock.id)) {
            static constexpr std::string_view SOUNDS[] = {"sock0", "sock1", "sock2", "sock3", "sock4", "sock5", "sock6", "sock7", "sock8", "sock9"};
            caught++;
            counts.snatches++;
            play_sound(SOUNDS[caught % 10]);
            emit_stars(sock->at - Vec2{0, 6}, 7);
            fip.happy_left = 0.8;
            std::erase_if(socks, [&](const Sock& one) { return one.id == paw.sock.id; });
        }
    }
    if (paw.t >= Fip::SNATCH) fip.snatch.reset();
}

// ---- the socks

const Sock* BasketRun::sock_of(int id) const {
    const auto sock = std::find_if(socks.begin(), socks.end(), [&](const Sock& one) { return one.id == id; });
    return sock == socks.end() ? nullptr : &*sock;
}

void BasketRun::move_socks(double dt) {
    for (; !planned_.empty() && planned_.front().at <= play_t; planned_.pop_front()) {
        put_sock(planned_.front().spot, planned_.front().side);
        socks.back().colour = CLOTHS[std::min(4, int(random() * 5))];
        play_sound("tick");
    }
    for (Sock& sock : socks) {
        sock.seconds_left -= dt;
        sock.falls = std::max(0.0, sock.falls - dt);
    }
    // One that the paw is reaching for waits for it.
    std::erase_if(socks, [&](const Sock& sock) {
        if (sock.seconds_left > 0 || (fip.snatch && fip.snatch->sock.id == sock.id)) return false;
        for (const double x : {-8.0, 2.0, 10.0})
            effects.add({.kind = ParticleKind::dust, .at = sock.at + Vec2{x, 0}, .velocity = {0, -24}, .size = 6, .colour = PALETTE.cream, .life = 0.4});
        return true;
    });
}

int BasketRun::put_sock(size_t spot, int side) {
    const Spot& at = spots[spot];
    socks.push_back({.id = next_id_++, .spot = spot, .at = {std::clamp(at.x + 36 * side, 22.0, 378.0), at.floor + 20}, .seconds_left = level.sock_stays,
                     .colour = PALETTE.rose, .turned = visual_random_between(0.1, 0.6)});
    return socks.back().id;
}

void BasketRun::emit_lint(const Spot& spot, int count) {
    for (int i = 0; i < count; i++) {
        const Vec2 at = {spot.x + visual_random_between(-40, 40), spot.rim + visual_random_between(-14, 4)};
        const Vec2 velocity = {visual_random_between(-20, 20), visual_random_between(-40, -14)};
        const double size = visual_random_between(2, 3.4);
        effects.add({.at = at, .velocity = velocity, .size = size, .colour = CLOTHS[i % 5],
                     .life = 0.8, .gravity = 50});
    }
}

}  // namespace tuft::basket_case
