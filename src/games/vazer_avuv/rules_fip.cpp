// The Fip: how touches and keys become its moves, and how a pounce is aimed, flown and judged.
#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"
#include "games/vazer_avuv/rules.h"

namespace tuft::vazer_avuv {

static constexpr int SPACE_BAR = -100;       // the finger that it stands for
static constexpr double TAP = 0.3, HOLD = 0.14;
static constexpr double WIGGLE = 16;         // radians a second
static constexpr double ON_BOX = 2, ON_DOG = 4;
static constexpr std::string_view ARROWS[] = {"ArrowLeft", "ArrowRight", "ArrowUp", "ArrowDown"};

// ---- fingers and keys

void HuntRun::drag(const StageTouch& touch) {
    if (finger_ && finger_->id == touch.finger) finger_->at = touch.at;
}

void HuntRun::release(const StageTouch& touch, bool cancelled) {
    if (!finger_ || finger_->id != touch.finger) return;
    const Finger lifted = *std::exchange(finger_, {});
    if (cancelled || phase != Phase::play || quit_confirm_left > 0) return;
    const bool is_tap = t - lifted.since < TAP && (fip.state == Fip::sits || fip.state == Fip::creeps);
    if (fip.state == Fip::crouches) let_fly(lifted.at);
    else if (is_tap) send_to(lifted.at);
}

bool HuntRun::press_key(std::string_view name, bool repeat) {
    if (phase == Phase::end || (name != " " && std::find(std::begin(ARROWS), std::end(ARROWS), name) == std::end(ARROWS))) return false;
    if (name != " " || repeat) return true;
    if (phase == Phase::intro) {
        begin_play();
        return true;
    }
    const Mouse* prey = nearest_mouse(fip.at, 999);
    finger_ = {SPACE_BAR, prey ? prey->at : fip.at + Vec2{120.0 * fip.turn.dir, 0}, t - 1};
    return true;
}

void HuntRun::release_key(std::string_view name, bool cancelled) {
    if (name == " ") release({SPACE_BAR, {}}, cancelled);
}

// ---- what it does

Vec2 HuntRun::above_head() const { return fip.at - Vec2{0, fip.height + 70 * fip_scale(fip.at.y)}; }

void HuntRun::set_state(Fip::State state) {
    fip.state = state;
    fip.state_t = 0;
}

void HuntRun::move_fip(double dt) {
    fip.state_t += dt;
    fip.happy_left = std::max(0.0, fip.happy_left - dt);
    if (fip.state == Fip::sits || fip.state == Fip::creeps) {
        walk_by_keys();
        if (finger_ && t - finger_->since > HOLD) {
            set_state(Fip::crouches);
            fip.crouched = fip.power = fip.ticked = 0;
            fip.sweet = fip.chattered = false;
            fip.squash.value = 0.15;
        }
    }
    static constexpr double BLUNDERS[] = {1, 1.1, 0.85, 0.7, 0.55};  // seconds
    switch (fip.state) {
        case Fip::sits: break;
        case Fip::creeps: creep(dt); break;
        case Fip::crouches: crouch(dt); break;
        case Fip::flies:
            if (fip.state_t >= fip.flight->seconds) land();
            break;
        case Fip::lands:
            if (fip.state_t > 0.3) set_state(Fip::sits);
            break;
        case Fip::catches:
            if (fip.state_t > 0.6) {
                fip.happy_left = 0.6;
                get_up();
            }
            break;
        case Fip::perches:
            if (fip.state_t > 0.65) get_up();
            break;
        case Fip::misses:
            if (fip.state_t <= BLUNDERS[fip.blunder]) break;
            if (fip.blunder != Fip::off_dog) effects.add_word(above_head(), "?", "#7A4A7E", true);
            get_up();
            break;
    }
    watch_mice();
}

// What it stands on is no place to stay.
void HuntRun::get_up() {
    if (!fip.on) return set_state(Fip::sits);
    const Cover& on = *fip.on;
    hop({std::clamp((on.dog ? fip.at.x : (on.x1 + on.x2) / 2) + (on.dog ? 30 : 20) * fip.turn.dir, 24.0, 376.0), on.dog ? on.front + 26 : on.front + 18});
}

void HuntRun::walk_by_keys() {
    const int x = is_key_down("ArrowRight") - is_key_down("ArrowLeft");
    const int y = is_key_down("ArrowDown") - is_key_down("ArrowUp");
    if (x || y) send_to(fip.at + Vec2{40.0 * x, 30.0 * y});
}

Vec2 HuntRun::before_covers(Vec2 to, double around) const {
    for (const Cover& cover : covers)
        if (cover.contains(to, around)) to.y = cover.before;
    return to;
}

void HuntRun::send_to(Vec2 to) {
    to = {std::clamp(to.x, 24.0, 376.0), std::clamp(to.y, WALL_FOOT_Y + 28, floor_end())};
    if (to.x < CHAIR.x) to.y = std::max(to.y, CHAIR.y);
    fip.target = before_covers(to);
    if (std::abs(fip.target.x - fip.at.x) > 4) fip.turn.face(fip.target.x < fip.at.x ? -1 : 1);
    set_state(Fip::creeps);
}

void HuntRun::creep(double dt) {
    const double step = 118 * nearness(fip.at.y) * dt, left = distance(fip.at, fip.target);
    if (left <= step) {
        fip.at = fip.target;
        fip.squash.value = 0.18;
        return set_state(Fip::sits);
    }
    fip.at += (fip.target - fip.at) * (step / left);
    if (std::abs(fip.target.x - fip.at.x) > 3) fip.turn.face(fip.target.x < fip.at.x ? -1 : 1);
}

bool HuntRun::sweet_now() const {
    return fip.state == Fip::crouches && fip.power >= 1 && deterministic::sin(fip.crouched * WIGGLE) > 1 - 1.15 * level.sweet;
}

void HuntRun::crouch(double dt) {
    if (!finger_) return set_state(Fip::sits);
    fip.crouched += dt;
    fip.power = std::min(1.0, fip.crouched / level.charge);
    const double aside = finger_->at.x - fip.at.x;
    if (std::abs(finger_->at.x - fip.paws().x) > 26 && aside * fip.turn.dir < 0) fip.turn.face(aside < 0 ? -1 : 1);
    const bool sweet = sweet_now();
    if (sweet && !std::exchange(fip.sweet, sweet) && fip.crouched - fip.ticked > 0.2) {
        fip.ticked = fip.crouched;
        play_sound("tick");
    }
    fip.sweet = sweet;
    if (fip.crouched > 0.5 && !std::exchange(fip.chattered, true) && visual_random() < 0.5) play_sound("chatter");
}

void HuntRun::watch_mice() {
    const Mouse* near = nearest_mouse(fip.at, 260);
    const double aside = near ? near->at.x - fip.at.x : 0;
    if (fip.state != Fip::sits || fip.state_t <= 0.6 || std::abs(aside) <= 40 || aside * fip.turn.dir > 0) return;
    fip.turn.face(aside < 0 ? -1 : 1);
    fip.state_t = 0;
}

// ---- the pounce

Vec2 HuntRun::aimed_at(Vec2 finger) const {
    const Vec2 paws = fip.paws(), way = finger - paws;
    const double most = reach(fip.power), far = way.length();
    Vec2 aim = far > most ? paws + way * (most / far) : finger;
    // It bends to where a mouse will be when the paws come down.
    const Mouse* helped = nullptr;
    Vec2 meets;
    double least = 24 + 80 * level.aim_assist;
    for (const Mouse& mouse : mice) {
        if (!catchable(mouse) || mouse.kind == MouseKind::decoy) continue;
        const Vec2 then = ahead(mouse, pounce_seconds(distance(paws, mouse.at)));
        if (distance(then, aim) >= least || distance(then, paws) > 1.08 * most) continue;
        least = distance(then, aim);
        helped = &mouse;
        meets = then;
    }
    if (helped) aim += (meets - aim) * level.aim_assist;
    return {std::clamp(aim.x, 12.0, 388.0), std::clamp(aim.y, WALL_FOOT_Y + 10, floor_end() + 4)};
}

std::optional<Vec2> HuntRun::aim() const {
    return fip.state == Fip::crouches && finger_ && phase == Phase::play ? std::optional(aimed_at(finger_->at)) : std::nullopt;
}

void HuntRun::let_fly(Vec2 finger) {
    const bool perfect = sweet_now();
    const Vec2 paws = aimed_at(finger);
    fip.turn.face(paws.x < fip.at.x ? -1 : 1);
    Fip::Flight flight{.from = fip.at, .paws = paws, .perfect = perfect, .hunts = true};
    for (const Cover& cover : covers)
        if (!flight.onto && cover.contains(paws, cover.dog ? ON_DOG : ON_BOX)) flight.onto = &cover;
    if (const Cover* onto = flight.onto) {
        flight.to_height = onto->height;
        flight.to = onto->dog ? Vec2{std::clamp(paws.x, onto->x1 + 30, onto->x2 - 20), onto->front - 4} : Vec2{(onto->x1 + onto->x2) / 2, lerp(onto->front, onto->back, 0.55)};
    } else {
        const Vec2 body = before_covers({paws.x - 0.92 * fip.turn.dir * arm(fip.at.y), paws.y}, 0);
        flight.to = {std::clamp(body.x, 24.0, 376.0), body.y};
    }
    const double far = distance(flight.from, flight.to);
    flight.seconds = pounce_seconds(far);
    flight.arc = pounce_height(far);
    fip.flight = flight;
    set_state(Fip::flies);
    play_sound("pounce");
    emit_dust(fip.at, 5);
    if (log.size() == 40) log.erase(log.begin());
    log.push_back({t, fip.power, perfect, paws});
}

void HuntRun::hop(Vec2 to) {
    const double far = distance(fip.at, to);
    if (to.x != fip.at.x) fip.turn.face(to.x < fip.at.x ? -1 : 1);
    fip.flight = Fip::Flight{.from = fip.at,
                             .to = to,
                             .paws = to,
                             .from_height = fip.height,
                             .arc = 14 + 0.3 * far,
                             .seconds = 0.3 + far / 700};
    fip.on = nullptr;
    set_state(Fip::flies);
    fip.squash.value = -0.25;
    play_sound("hop");
}

Fip::Place Fip::place() const {
    if (!flight) return {at, height};
    const double u = std::clamp(state_t / flight->seconds, 0.0, 1.0);
    const double straight = lerp(flight->from_height, flight->to_height, u);
    return {flight->from + (flight->to - flight->from) * u, straight + flight->arc * std::sin(PI * u)};
}

Fip::Flight HuntRun::touch_down() {
    const Fip::Flight flight = *std::exchange(fip.flight, {});
    fip.at = flight.to;
    fip.height = flight.to_height;
    fip.on = flight.onto;
    return flight;
}

void HuntRun::land() {
    const Fip::Flight flight = touch_down();
    if (!flight.hunts) {
        set_state(Fip::lands);
        fip.squash.value = 0.4;
        play_sound("land");
        return emit_dust(fip.at, 4);
    }
    Mouse* hit = nullptr;
    double least = (flight.perfect ? 33 : 22) * (1 + 0.35 * level.aim_assist) * nearness(flight.paws.y);
    for (Mouse& mouse : mice) {
        const Vec2 off = mouse.at - flight.paws;
        const double far = Vec2{off.x, 1.25 * off.y}.length();
        if (catchable(mouse) && far < least) least = far, hit = &mouse;
    }
    if (!hit) return miss(flight);
    if (hit->kind == MouseKind::decoy) {
        decoys++;
        bop(*hit, false);
        blunder(Fip::boing, 0.5);
        play_sound("boing");
        return effects.add_word(above_head(), "boing!", "#7A4A7E");
    }
    hit->at = {std::clamp(flight.paws.x + 12 * fip.turn.dir, 12.0, 388.0), std::max(hit->at.y, fip.at.y + 1)};  // it looks out from under its paws
    bop(*hit, flight.perfect);
    set_state(Fip::catches);
    fip.squash.value = 0.55;
    fip.happy_left = 1;
    play_sound("land");
}

void HuntRun::blunder(Fip::Blunder how, double squash) {
    set_state(Fip::misses);
    fip.blunder = how;
    fip.squash.value = squash;
}

void HuntRun::miss(const Fip::Flight& flight) {
    misses++;
    if (!flight.onto) {
        blunder(Fip::Blunder(std::min(2, int(3 * random()))), 0.6);
        play_sound("land");
        emit_dust(fip.at, 7);
        hush_ = std::max(hush_, 1.1);
        if (visual_random() < 0.7) play_sound("squeak_later");
    } else if (flight.onto->dog) {
        dog_awake = 1.2;
        blunder(Fip::off_dog, 0.6);
        play_sound("boing");
        play_sound("snore_later");
        effects.add_word({flight.onto->x1 - 12, flight.onto->front - 26}, "z z", "#7A4A7E");
    } else {
        set_state(Fip::perches);
        fip.squash.value = 0.45;
        play_sound("rustle");
    }
    startle(flight.paws, flight.onto && !flight.onto->dog ? 90 : 110);
}

}  // namespace tuft::vazer_avuv
