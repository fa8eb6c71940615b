#include "games/vezazavo_vedu/rules.h"

#include <algorithm>
#include <utility>

#include "base/deterministic_math.h"

namespace tuft::vezazavo_vedu {

static constexpr double SCENE = 2.6;        // from the own drop's arrival to the end card
static constexpr double SILL = PANE.bottom() + 8;  // a touch below it is for the Fip
static constexpr double SWIPE = 26;         // a finger that goes so far aside is no tap

RaindropRun::RaindropRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      race(level),
      tutorial(options.level_index == 0 ? Tutorial::pick : Tutorial::none) {
    begin_intro(int(level.lessons.size()));
}

int RaindropRun::count() const { return race.phase == Race::ready ? int(std::ceil(race.countdown / COUNT)) : 0; }

std::optional<Ending> RaindropRun::decided_ending() const {
    if (ending || race.place == 0) return ending;
    const int stars = stars_for(race.place, race.behind);
    return Ending{.won = true, .stars = stars, .biscuits = biscuits_for(options.level_index, stars)};
}

// ---- time

void RaindropRun::update_always(double dt) {
    for (Mark& mark : marks) mark.t += dt;
    std::erase_if(marks, [](const Mark& mark) { return mark.progress() >= 1; });
    drift += 2.2 * race.wind * dt;
    outside.step(dt);
    if (fip.hop < 1 && (fip.hop = std::min(1.0, fip.hop + dt / 0.32)) == 1) fip.squash = 0.25;
    fip.squash *= std::max(0.0, 1 - 7 * dt);
    fip.happy_left -= dt;
    fip.startle -= dt;
    fip.turned += dt;
    fip.pawed += dt;
}

void RaindropRun::update_play(double dt) {
    run_race();
    watch(dt);
    if (race.after_t > SCENE) finish(*decided_ending());
}

void RaindropRun::update_ending(double dt) {
    if (ending->quit) return;
    run_race();
    watch(dt);
    if (reaches_moment(0.4)) play_ending_sound("win");
    for (int i = 0; i < ending->stars; i++)
        if (reaches_moment(SECONDS_BETWEEN_STARS * (i + 1))) play_sound("star");
}

void RaindropRun::run_race() {
    race.step();
    for (const Event& event : race.events) hear(event);
    wipe();
    if (const int now = count(); std::exchange(counted, now) != now && now > 0) play_sound("count");
    if (std::abs(race.wind) > 15 && random() < 3 * STEP) {
        const double side = race.wind > 0 ? PANE.x - 10 : PANE.right() + 10;
        const Colour colour = random() < 0.5 ? Colour("#C9D98A") : Colour("#F2C27A");
        const Vec2 at = {side, random_between(PANE.y + 60, PANE.bottom() - 60)};
        const Vec2 velocity = {4.5 * race.wind, random_between(-20, 30)};
        outside.add({.kind = ParticleKind::scrap,
                     .at = at,
                     .velocity = velocity,
                     .size = 8,
                     .colour = colour,
                     .life = 3,
                     .full_life = 0.4,
                     .angle = random_between(0, TAU),
                     .spin = 4});
    }
}

// What runs leaves a clear way behind it.
void RaindropRun::wipe() {
    for (const Drop& d : race.drops) {
        if (!d.runs()) continue;
        if (wiped_to_.size() <= size_t(d.id)) wiped_to_.resize(size_t(d.id) + 1);
        Vec2& from = wiped_to_[size_t(d.id)];
        const Vec2 way = d.at - from;
        if (dot(way, way) < 9) continue;
        const bool carried = d.held > 0 || from == Vec2();
        if (!carried) wipes.push_back({race.t, from, d.at, 1.35 * d.radius});
        from = d.at;
    }
}

void RaindropRun::hear(const Event& event) {
    const bool own = event.drop == race.mine;
    switch (event.kind) {
        case Event::go: return play_sound("go");
        case Event::land:
            if (random() < 0.5) play_sound("plink");
            return mark(Mark::splat, event.at);
        case Event::merge:
            if (own || !event.of_bead) play_sound(own && !event.of_bead ? "merge_mine" : "merge");
            if (event.of_bead) return;
            emit_burst(event.at, 5);
            if (!own) return;
            mark(Mark::love, event.at);
            play_sound("chirp");
            fip.happy_left = 0.7;
            return;
        case Event::arrive:
            emit_burst({event.at.x, PANE.bottom() - 2}, own ? 10 : 5);
            mark(Mark::puddle, {event.at.x, PANE.bottom()});
            play_sound(own ? "splash_mine" : "splash");
            if (own) {
                fip.happy_left = 2;
                fip.squash = 0.35;
                play_sound("brrrt");
            } else if (!event.of_bead) {
                play_sound("plink_far");
            }
            return;
        case Event::gobble:
            play_sound("gobble");
            mark(Mark::gulp, event.at);
            if (own) fip.startle = 0.8;
            return;
        case Event::spit:
            play_sound("spit");
            return emit_burst(event.at, 4);
        case Event::on_bar:
            if (own) play_sound("on_bar");
            return;
        case Event::gust: return play_sound("whoosh");
        case Event::flash:
            fip.startle = std::max(fip.startle, 0.4);
            return;
        case Event::rumble:
            play_sound("rumble");
            fip.startle = 1.1;
            fip.squash = 0.2;
            return;
    }
}

// The Fip's eyes are on its drop; before there is one, they go along all of them.
void RaindropRun::watch(double dt) {
    const double sweep = race.phase == Race::choose ? 120 * deterministic::sin(0.7 * t) : 0;
    if (race.own()) make_room(*race.own());
    const double aside = race.own() ? race.own()->at.x - fip.to : sweep;
    const int way = aside < -14 ? -1 : aside > 14 ? 1 : fip.dir;
    if (way != fip.dir && fip.turned > 0.5) {
        fip.dir = way;
        fip.turned = 0;
    }
    fip.gaze += (std::clamp(std::abs(aside) / 130, 0.0, 1.0) - fip.gaze) * std::min(1.0, 6 * dt);
}

void RaindropRun::make_room(const Drop& own) {
    constexpr double WIDE = 92;  // from its middle to where a drop is well seen
    if (fip.hop < 1 || own.at.y < PANE.bottom() - 170 || own.held > 0 || std::abs(own.at.x - fip.to) > WIDE - 22) return;
    fip.from = fip.to;
    fip.to = own.at.x + (own.at.x > SEAT.x ? -WIDE : WIDE);
    fip.hop = 0;
}

void RaindropRun::emit_burst(Vec2 at, int count, Colour colour) {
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

void RaindropRun::press(const StageTouch& touch) {
    finger_ = touch.at;
    if (touch.at.y > SILL) {
        if (race.phase == Race::choose || race.phase == Race::running) pat();
    } else if (race.phase == Race::running) {
        fip.pawed = 0;
        fip.paw_way = touch.at.x < fip.x() ? -1 : 1;
        fip.squash = 0.12;
    }
}

void RaindropRun::drag(const StageTouch& touch) {
    if (!finger_ || race.phase != Race::running) return;
    const Vec2 way = touch.at - *finger_;
    if (std::abs(way.x) <= SWIPE || std::abs(way.x) <= 1.2 * std::abs(way.y)) return;
    finger_.reset();
    swipe(way.x);
}

void RaindropRun::release(const StageTouch& touch, bool cancelled) {
    const std::optional<Vec2> from = std::exchange(finger_, {});
    if (!from || cancelled) return;
    const double way = touch.at.x - from->x;
    if (race.phase == Race::running && std::abs(way) > SWIPE) swipe(way);
    else tap(*from);
}

bool RaindropRun::press_key(std::string_view name, bool repeat) {
    if (phase != Phase::play) return false;
    const bool digit = name.size() == 1 && name[0] >= '1' && name[0] <= '9';
    const double aside = name == "ArrowLeft" ? -40 : name == "ArrowRight" ? 40 : 0;
    const bool on = name == " " || name == "ArrowDown";
    if (!digit && aside == 0 && !on) return false;
    if (repeat) return true;
    if (digit && race.pick(name[0] - '1')) pick_made(race.mine);
    else if (aside != 0) swipe(aside);
    else if (on && race.own()) tap(race.own()->at + Vec2{0, 12});
    return true;
}

void RaindropRun::pick_made(int id) {
    play_sound("brrrt");
    fip.happy_left = 0.9;
    fip.squash = 0.25;
    emit_burst(race.drops[size_t(id)].at, 6, "rgba(255,217,122,.95)");
    if (tutorial == Tutorial::pick) tutorial = Tutorial::tap;
}

void RaindropRun::tap(Vec2 at) {
    if (race.phase == Race::running && !PANE.expanded(6).contains(at)) return;
    switch (race.tap(at)) {
        case Race::Tap::nothing: return;
        case Race::Tap::picked: return pick_made(race.mine);
        case Race::Tap::too_soon: return mark(Mark::faint, at);
        case Race::Tap::counts: break;
    }
    if (tutorial == Tutorial::tap) tutorial = Tutorial::none;
    mark(Mark::ripple, at);
    mark(Mark::paw, at);
    wipes.push_back({race.t, at, at, 0});
    play_sound("tap");
}

void RaindropRun::swipe(double by) {
    if (!race.swipe(by)) return;
    if (tutorial == Tutorial::tap) tutorial = Tutorial::none;
    mark(Mark::swipe, race.own()->at, by < 0 ? -1 : 1);
    play_sound("whoosh");
}

void RaindropRun::pat() {
    fip.happy_left = 1.1;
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

// ---- playing by itself

// Turns the pages, picks the largest drop and taps where a good player would, three times a second.
void RaindropRun::update_bot(double dt) {
    if ((since_bot_acted_ += dt) < 0.3) return;
    since_bot_acted_ = 0;
    std::optional<Vec2> at;
    if (phase == Phase::intro && intro_t > 1.6) at = {200, 500};
    if (phase == Phase::play && race.phase == Race::choose && race.t > 0.9) at = race.largest().at;
    if (phase == Phase::play && race.phase == Race::running) at = race.aim();
    if (!at) return;
    touch(TouchPhase::down, {9, *at});
    touch(TouchPhase::up, {9, *at});
}

// The own drop falls from just above the sill.
void RaindropRun::win_now() {
    skip_intro();
    if (phase != Phase::play || race.phase == Race::after) return;
    race.pick(0);
    while (race.phase == Race::ready) race.step();
    Drop& own = race.drops[size_t(race.mine)];
    own.held = 0;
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
