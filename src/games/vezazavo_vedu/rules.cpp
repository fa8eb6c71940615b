#include "games/vezazavo_vedu/rules.h"

#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"

namespace tuft::vezazavo_vedu {

static constexpr double END_CARD_DELAY = 2.6;       // seconds from the arrival of the player's drop to the end card
static constexpr double PAT_AREA_TOP = PANE.bottom() + 8;  // presses with a larger y pat the Fip
static constexpr double SWIPE_DISTANCE = 26;        // minimum sideways movement of a swipe, in units
static constexpr double HIDING_DISTANCE = 70;       // a drop on the sill that is nearer to the Fip is hidden behind it
static constexpr double CLEAR_DISTANCE = 92;        // the Fip hops to this distance from a drop that it would hide

RaindropRun::RaindropRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      race(level),
      tutorial(options.level_index == 0 ? Tutorial::pick : Tutorial::none) {
    begin_intro(int(level.lessons.size()));
}

int RaindropRun::countdown_number() const {
    return race.phase == Race::counting_down ? int(std::ceil(race.countdown / SECONDS_PER_COUNT)) : 0;
}

std::optional<Ending> RaindropRun::decided_ending() const {
    if (ending || race.final_place == 0) return ending;
    const int stars = stars_for(race.final_place, race.seconds_behind);
    return Ending{.won = true, .stars = stars, .biscuits = biscuits_for(options.level_index, stars)};
}

// ---- time

void RaindropRun::update_always(double dt) {
    for (Mark& mark : marks) mark.t += dt;
    std::erase_if(marks, [](const Mark& mark) { return mark.progress() >= 1; });
    rain_drift += 2.2 * race.wind * dt;
    outside_effects.step(dt);
    update_fip(dt);
}

void RaindropRun::update_play(double dt) {
    advance_race();
    watch_drops(dt);
    if (race.since_arrival > END_CARD_DELAY) finish(*decided_ending());
}

void RaindropRun::update_ending(double dt) {
    if (ending->quit) return;
    advance_race();
    watch_drops(dt);
    if (reaches_moment(0.4)) play_ending_sound("win");
    for (int i = 0; i < ending->stars; i++)
        if (reaches_moment(SECONDS_BETWEEN_STARS * (i + 1))) play_sound("star");
}

// ---- the race

void RaindropRun::advance_race() {
    race.step();
    for (const Event& event : race.events) on_event(event);
    wipe_trails();
    play_countdown_sound();
    maybe_blow_leaf();
}

// Wipes the mist off the pane behind all drops that run.
void RaindropRun::wipe_trails() {
    constexpr double MIN_WIPE_LENGTH = 3;  // in units; shorter ways are added to the next wipe
    for (const Drop& drop : race.drops) {
        if (!drop.is_on_its_way()) continue;
        if (trail_ends_.size() <= size_t(drop.id)) trail_ends_.resize(size_t(drop.id) + 1);
        std::optional<Vec2>& trail_end = trail_ends_[size_t(drop.id)];
        if (trail_end) {
            const Vec2 way = drop.at - *trail_end;
            if (dot(way, way) < MIN_WIPE_LENGTH * MIN_WIPE_LENGTH) continue;
            if (!drop.is_held()) {
                wipes.push_back({.wiped_at = race.t, .from = *trail_end, .to = drop.at, .width = 1.35 * drop.radius});
            }
        }
        trail_end = drop.at;
    }
}

void RaindropRun::play_countdown_sound() {
    const int count = countdown_number();
    if (count != last_count && count > 0) play_sound("count");
    last_count = count;
}

// In a strong wind, sometimes makes a leaf fly past the window.
void RaindropRun::maybe_blow_leaf() {
    constexpr double CALM_WIND = 15;  // in units a second; up to this speed, no leaves fly
    constexpr double LEAVES_PER_SECOND = 3;
    if (std::abs(race.wind) <= CALM_WIND || random() >= LEAVES_PER_SECOND * STEP) return;
    const double x = race.wind > 0 ? PANE.x - 10 : PANE.right() + 10;
    const Colour colour = random() < 0.5 ? Colour("#C9D98A") : Colour("#F2C27A");
    const Vec2 at = {x, random_between(PANE.y + 60, PANE.bottom() - 60)};
    const Vec2 velocity = {4.5 * race.wind, random_between(-20, 30)};
    outside_effects.add({.kind = ParticleKind::scrap,
                         .at = at,
                         .velocity = velocity,
                         .size = 8,
                         .colour = colour,
                         .life = 3,
                         .fade_seconds = 0.4,
                         .angle = random_between(0, TAU),
                         .spin = 4});
}

// Shows and plays what has happened in the race, and makes the Fip respond.
void RaindropRun::on_event(const Event& event) {
    const bool is_own = event.drop == race.own_id;
    switch (event.kind) {
        case Event::go: return play_sound("go");
        case Event::merge: return on_merge(event);
        case Event::arrive: return on_arrival(event);
        case Event::gobble:
            play_sound("gobble");
            add_mark(Mark::gulp, event.at);
            if (is_own) fip.startled_seconds_left = 0.8;
            return;
        case Event::spit:
            play_sound("spit");
            return emit_droplets(event.at, 4);
        case Event::on_bar:
            if (is_own) play_sound("on_bar");
            return;
        case Event::new_bead:
            if (random() < 0.5) play_sound("plink");
            return add_mark(Mark::splat, event.at);
        case Event::gust: return play_sound("whoosh");
        case Event::flash:
            fip.startled_seconds_left = std::max(fip.startled_seconds_left, 0.4);
            return;
        case Event::rumble:
            play_sound("rumble");
            fip.startled_seconds_left = 1.1;
            fip.squash = 0.2;
            return;
    }
}

void RaindropRun::on_merge(const Event& event) {
    const bool is_own = event.drop == race.own_id;
    if (event.of_bead) {
        if (is_own) play_sound("merge");
        return;
    }
    play_sound(is_own ? "merge_mine" : "merge");
    emit_droplets(event.at, 5);
    if (!is_own) return;
    add_mark(Mark::heart, event.at);
    play_sound("chirp");
    fip.happy_seconds_left = 0.7;
}

void RaindropRun::on_arrival(const Event& event) {
    const bool is_own = event.drop == race.own_id;
    emit_droplets({event.at.x, PANE.bottom() - 2}, is_own ? 10 : 5);
    add_mark(Mark::puddle, {event.at.x, PANE.bottom()});
    play_sound(is_own ? "splash_mine" : "splash");
    if (is_own) {
        fip.happy_seconds_left = 2;
        fip.squash = 0.35;
        play_sound("brrrt");
    } else if (!event.of_bead) {
        play_sound("plink_far");
    }
}

// ---- the Fip

void RaindropRun::update_fip(double dt) {
    if (fip.is_hopping()) {
        fip.hop_progress = std::min(1.0, fip.hop_progress + dt / 0.32);
        if (!fip.is_hopping()) fip.squash = 0.25;
    }
    fip.squash *= std::max(0.0, 1 - 7 * dt);
    fip.happy_seconds_left -= dt;
    fip.startled_seconds_left -= dt;
    fip.since_turned += dt;
    fip.since_pawed += dt;
}

// Makes the Fip look at the player's drop. Before the player has picked one, it looks from side to side.
void RaindropRun::watch_drops(double dt) {
    const Drop* own = race.own_drop();
    if (own) make_room_for(*own);
    double dx = 0;  // distance from the Fip to what it looks at; above 0, that is to the right
    if (own) dx = own->at.x - fip.hop_to_x;
    else if (race.phase == Race::choosing) dx = 120 * deterministic::sin(0.7 * t);

    const int side = dx < 0 ? -1 : 1;
    if (std::abs(dx) > 14 && side != fip.direction && fip.since_turned > 0.5) {
        fip.direction = side;
        fip.since_turned = 0;
    }
    const double gaze = std::clamp(std::abs(dx) / 130, 0.0, 1.0);
    fip.gaze += (gaze - fip.gaze) * std::min(1.0, 6 * dt);
}

// Makes the Fip hop to the side if the player's drop is about to arrive behind it.
void RaindropRun::make_room_for(const Drop& own) {
    constexpr double NEAR_SILL = 170;  // in units; a drop this near to the sill is about to arrive
    const bool is_near_sill = own.at.y >= PANE.bottom() - NEAR_SILL && !own.is_held();
    const bool is_hidden = std::abs(own.at.x - fip.hop_to_x) <= HIDING_DISTANCE;
    if (fip.is_hopping() || !is_near_sill || !is_hidden) return;
    fip.hop_from_x = fip.hop_to_x;
    fip.hop_to_x = own.at.x + (own.at.x > SEAT.x ? -CLEAR_DISTANCE : CLEAR_DISTANCE);
    fip.hop_progress = 0;
}

void RaindropRun::pat_fip() {
    fip.happy_seconds_left = 1.1;
    fip.squash = 0.3;
    play_sound("brrrt");
    for (int i = 0; i < 3; i++) {
        const Vec2 at = {fip.x() + random_between(-14, 14), SEAT.y - 90};
        const Vec2 velocity = {random_between(-30, 30), random_between(-90, -50)};
        effects.add({.kind = ParticleKind::heart,
                     .at = at,
                     .velocity = velocity,
                     .size = random_between(4, 5.6),
                     .colour = PALETTE.rose_deep,
                     .life = 0.8,
                     .gravity = 60});
    }
}

void RaindropRun::emit_droplets(Vec2 at, int count, Colour colour) {
    for (int i = 0; i < count; i++) {
        const double angle = random_between(1.1 * PI, 1.9 * PI);
        const Vec2 velocity = {deterministic::cos(angle) * random_between(40, 90),
                               deterministic::sin(angle) * random_between(40, 90)};
        effects.add({.at = at,
                     .velocity = velocity,
                     .size = random_between(1.6, 2.6),
                     .colour = colour,
                     .life = 0.5,
                     .gravity = 260});
    }
}

// ---- the player

// The Fip responds as soon as the finger comes down. Whether the finger taps or swipes is only known later.
void RaindropRun::press(const StageTouch& touch) {
    press_point_ = touch.at;
    if (touch.at.y > PAT_AREA_TOP) {
        if (race.phase == Race::choosing || race.phase == Race::running) pat_fip();
    } else if (race.phase == Race::running) {
        fip.since_pawed = 0;
        fip.paw_direction = touch.at.x < fip.x() ? -1 : 1;
        fip.squash = 0.12;
    }
}

void RaindropRun::drag(const StageTouch& touch) {
    if (!press_point_ || race.phase != Race::running) return;
    const Vec2 way = touch.at - *press_point_;
    const bool is_sideways = std::abs(way.x) > 1.2 * std::abs(way.y);
    if (std::abs(way.x) <= SWIPE_DISTANCE || !is_sideways) return;
    press_point_.reset();
    swipe(way.x);
}

void RaindropRun::release(const StageTouch& touch, bool cancelled) {
    const std::optional<Vec2> press_point = std::exchange(press_point_, {});
    if (!press_point || cancelled) return;
    const double dx = touch.at.x - press_point->x;
    if (race.phase == Race::running && std::abs(dx) > SWIPE_DISTANCE) swipe(dx);
    else tap(*press_point);
}

// Digits pick a racer. The left and right arrows swipe. The space bar and the down arrow tap just below the player's
// drop.
bool RaindropRun::press_key(std::string_view name, bool repeat) {
    constexpr double KEY_SWIPE_DISTANCE = 40;  // the keys work like a finger that swipes this far, in units
    if (phase != Phase::play) return false;
    const bool is_digit = name.size() == 1 && name[0] >= '1' && name[0] <= '9';
    const bool is_swipe = name == "ArrowLeft" || name == "ArrowRight";
    const bool is_tap = name == " " || name == "ArrowDown";
    if (!is_digit && !is_swipe && !is_tap) return false;
    if (repeat) return true;

    if (is_digit) {
        const int id = name[0] - '1';
        if (race.pick(id)) on_picked();
    } else if (is_swipe) {
        swipe(name == "ArrowLeft" ? -KEY_SWIPE_DISTANCE : KEY_SWIPE_DISTANCE);
    } else if (race.own_drop()) {
        const Vec2 below_drop = race.own_drop()->at + Vec2{0, 12};
        tap(below_drop);
    }
    return true;
}

void RaindropRun::on_picked() {
    play_sound("brrrt");
    fip.happy_seconds_left = 0.9;
    fip.squash = 0.25;
    emit_droplets(race.own_drop()->at, 6, "rgba(255,217,122,.95)");
    if (tutorial == Tutorial::pick) tutorial = Tutorial::tap;
}

void RaindropRun::tap(Vec2 at) {
    if (race.phase == Race::running && !PANE.expanded(6).contains(at)) return;
    switch (race.tap(at)) {
        case Race::TapResult::ignored: return;
        case Race::TapResult::picked: return on_picked();
        case Race::TapResult::too_soon: return add_mark(Mark::weak_ripple, at);
        case Race::TapResult::counted: break;
    }
    if (tutorial == Tutorial::tap) tutorial = Tutorial::none;
    add_mark(Mark::ripple, at);
    add_mark(Mark::paw, at);
    wipes.push_back({.wiped_at = race.t, .from = at, .to = at, .width = 0});
    play_sound("tap");
}

void RaindropRun::swipe(double dx) {
    if (!race.swipe(dx)) return;
    if (tutorial == Tutorial::tap) tutorial = Tutorial::none;
    add_mark(Mark::swipe, race.own_drop()->at, dx < 0 ? -1 : 1);
    play_sound("whoosh");
}

// ---- for the built-in player, and for a program that drives the game

// Turns the pages of the opening, picks the largest drop, and taps where a good player would, about three times a
// second.
void RaindropRun::update_bot(double dt) {
    constexpr double SECONDS_BETWEEN_TAPS = 0.3;
    since_bot_acted_ += dt;
    if (since_bot_acted_ < SECONDS_BETWEEN_TAPS) return;
    since_bot_acted_ = 0;
    std::optional<Vec2> at;
    if (phase == Phase::intro && intro_t > 1.6) at = {200, 500};
    if (phase == Phase::play && race.phase == Race::choosing && race.t > 0.9) at = race.largest_racer().at;
    if (phase == Phase::play && race.phase == Race::running) at = race.best_tap();
    if (!at) return;
    touch(TouchPhase::down, {.finger = 9, .at = *at});
    touch(TouchPhase::up, {.finger = 9, .at = *at});
}

void RaindropRun::win_now() {
    skip_intro();
    if (phase != Phase::play || race.phase == Race::own_arrived) return;
    race.pick(0);
    while (race.phase == Race::counting_down) race.step();
    Drop& own = race.drops[size_t(race.own_id)];
    own.held_seconds_left = 0;
    own.bar = nullptr;
    own.at.y = PANE.bottom() - own.radius - 0.5;
    own.velocity.y = 60;
}

void RaindropRun::feed_gobbler() {
    const Drop* gobbler = race.gobbler();
    if (!gobbler || phase != Phase::play) return;
    race.pick(0);
    race.countdown = std::min(race.countdown, 0.01);
    Drop& fed = race.drops[0];
    fed.at = gobbler->at - Vec2{0, gobbler->radius + fed.radius - 4};
}

}  // namespace tuft::vezazavo_vedu
