#include "games/vezazavo_vedu/rules.h"

#include <algorithm>
#include <utility>

#include "base/fixed_math.h"

namespace tuft::vezazavo_vedu {

static constexpr double SCENE = 2.6;        // from the own drop's arrival to the end card
static constexpr double SILL = PANE.bottom() + 8;  // a touch below it is for the Fip
static constexpr double SWIPE = 26;         // a finger that goes so far aside is no tap

RaindropRun::RaindropRun(const GameOptions& given)
    : Run(FRAME, given, int(std::size(LEVELS))), level(LEVELS[options.level]), race(level), hint(options.level == 0 ? Hint::pick : Hint::none) {
    open_with(int(level.lessons.size()));
}

int RaindropRun::count() const { return race.phase == Race::ready ? int(std::ceil(race.countdown / COUNT)) : 0; }

std::optional<Ending> RaindropRun::sure_ending() const {
    if (ending || race.place == 0) return ending;
    const int stars = stars_for(race.place, race.behind);
    return Ending{.won = true, .stars = stars, .biscuits = biscuits_for(options.level, stars)};
}

// ---- time

void RaindropRun::always(double dt) {
    for (Mark& mark : marks) mark.t += dt;
    std::erase_if(marks, [](const Mark& mark) { return mark.progress() >= 1; });
    drift += 2.2 * race.wind * dt;
    outside.step(dt);
    if (fip.hop < 1 && (fip.hop = std::min(1.0, fip.hop + dt / 0.32)) == 1) fip.squash = 0.25;
    fip.squash *= std::max(0.0, 1 - 7 * dt);
    fip.happy -= dt;
    fip.startle -= dt;
    fip.turned += dt;
    fip.pawed += dt;
}

void RaindropRun::play(double dt) {
    run_race();
    watch(dt);
    if (race.after_t > SCENE) finish(*sure_ending());
}

void RaindropRun::closing(double dt) {
    if (ending->quit) return;
    run_race();
    watch(dt);
    if (comes(0.4)) sound_ending("win");
    for (int i = 0; i < ending->stars; i++)
        if (comes(STAR_POP * (i + 1))) sound("star");
}

void RaindropRun::run_race() {
    race.step();
    for (const News& news : race.news) hear(news);
    wipe();
    if (const int now = count(); std::exchange(counted, now) != now && now > 0) sound("count");
    if (std::abs(race.wind) > 15 && random() < 3 * STEP) {
        const double side = race.wind > 0 ? PANE.x - 10 : PANE.right() + 10;
        const Colour colour = random() < 0.5 ? Colour("#C9D98A") : Colour("#F2C27A");
        const Vec2 at = {side, rnd(PANE.y + 60, PANE.bottom() - 60)}, v = {4.5 * race.wind, rnd(-20, 30)};
        outside.add({.kind = Speck::bit, .at = at, .v = v, .size = 8, .colour = colour, .life = 3, .full = 0.4, .turn = rnd(0, TAU), .spin = 4});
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
        if (!carried) wipes.push_back({race.t, from, d.at, 1.35 * d.r});
        from = d.at;
    }
}

void RaindropRun::hear(const News& news) {
    const bool own = news.drop == race.mine;
    switch (news.kind) {
        case News::go: return sound("go");
        case News::land:
            if (random() < 0.5) sound("plink");
            return mark(Mark::splat, news.at);
        case News::merge:
            if (own || !news.of_bead) sound(own && !news.of_bead ? "merge_mine" : "merge");
            if (news.of_bead) return;
            burst(news.at, 5);
            if (!own) return;
            mark(Mark::love, news.at);
            sound("chirp");
            fip.happy = 0.7;
            return;
        case News::arrive:
            burst({news.at.x, PANE.bottom() - 2}, own ? 10 : 5);
            mark(Mark::puddle, {news.at.x, PANE.bottom()});
            sound(own ? "splash_mine" : "splash");
            if (own) {
                fip.happy = 2;
                fip.squash = 0.35;
                sound("brrrt");
            } else if (!news.of_bead) {
                sound("plink_far");
            }
            return;
        case News::gobble:
            sound("gobble");
            mark(Mark::gulp, news.at);
            if (own) fip.startle = 0.8;
            return;
        case News::spit:
            sound("spit");
            return burst(news.at, 4);
        case News::on_bar:
            if (own) sound("on_bar");
            return;
        case News::gust: return sound("whoosh");
        case News::flash:
            fip.startle = std::max(fip.startle, 0.4);
            return;
        case News::rumble:
            sound("rumble");
            fip.startle = 1.1;
            fip.squash = 0.2;
            return;
    }
}

// The Fip's eyes are on its drop; before there is one, they go along all of them.
void RaindropRun::watch(double dt) {
    const double sweep = race.phase == Race::choose ? 120 * fixed::sin(0.7 * t) : 0;
    if (race.own()) make_room(*race.own());
    const double aside = race.own() ? race.own()->at.x - fip.to : sweep;
    const int way = aside < -14 ? -1 : aside > 14 ? 1 : fip.dir;
    if (way != fip.dir && fip.turned > 0.5) {
        fip.dir = way;
        fip.turned = 0;
    }
    fip.look += (std::clamp(std::abs(aside) / 130, 0.0, 1.0) - fip.look) * std::min(1.0, 6 * dt);
}

void RaindropRun::make_room(const Drop& own) {
    constexpr double WIDE = 92;  // from its middle to where a drop is well seen
    if (fip.hop < 1 || own.at.y < PANE.bottom() - 170 || own.held > 0 || std::abs(own.at.x - fip.to) > WIDE - 22) return;
    fip.from = fip.to;
    fip.to = own.at.x + (own.at.x > SEAT.x ? -WIDE : WIDE);
    fip.hop = 0;
}

void RaindropRun::burst(Vec2 at, int count, Colour colour) {
    for (int i = 0; i < count; i++) {
        const double angle = rnd(1.1 * PI, 1.9 * PI);
        const Vec2 v = {fixed::cos(angle) * rnd(40, 90), fixed::sin(angle) * rnd(40, 90)};
        effects.add({.at = at, .v = v, .size = rnd(1.6, 2.6), .colour = colour, .life = 0.5, .gravity = 260});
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

void RaindropRun::lift(const StageTouch& touch, bool taken_away) {
    const std::optional<Vec2> from = std::exchange(finger_, {});
    if (!from || taken_away) return;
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
    sound("brrrt");
    fip.happy = 0.9;
    fip.squash = 0.25;
    burst(race.drops[size_t(id)].at, 6, "rgba(255,217,122,.95)");
    if (hint == Hint::pick) hint = Hint::tap;
}

void RaindropRun::tap(Vec2 at) {
    if (race.phase == Race::running && !PANE.grown(6).holds(at)) return;
    switch (race.tap(at)) {
        case Race::Tap::nothing: return;
        case Race::Tap::picked: return pick_made(race.mine);
        case Race::Tap::too_soon: return mark(Mark::faint, at);
        case Race::Tap::counts: break;
    }
    if (hint == Hint::tap) hint = Hint::none;
    mark(Mark::ripple, at);
    mark(Mark::paw, at);
    wipes.push_back({race.t, at, at, 0});
    sound("tap");
}

void RaindropRun::swipe(double by) {
    if (!race.swipe(by)) return;
    if (hint == Hint::tap) hint = Hint::none;
    mark(Mark::swipe, race.own()->at, by < 0 ? -1 : 1);
    sound("whoosh");
}

void RaindropRun::pat() {
    fip.happy = 1.1;
    fip.squash = 0.3;
    sound("brrrt");
    for (int i = 0; i < 3; i++) {
        const Vec2 at = {fip.x() + rnd(-14, 14), SEAT.y - 90}, v = {rnd(-30, 30), rnd(-90, -50)};
        effects.add({.kind = Speck::heart, .at = at, .v = v, .size = rnd(4, 5.6), .colour = STYLE_D.roseDeep, .life = 0.8, .gravity = 60});
    }
}

// ---- playing by itself

// Turns the pages, picks the largest drop and taps where a good player would, three times a second.
void RaindropRun::bot(double dt) {
    if ((bot_t_ += dt) < 0.3) return;
    bot_t_ = 0;
    std::optional<Vec2> at;
    if (phase == Phase::intro && intro_t > 1.6) at = {200, 500};
    if (phase == Phase::play && race.phase == Race::choose && race.t > 0.9) at = race.largest().at;
    if (phase == Phase::play && race.phase == Race::running) at = race.aim();
    if (!at) return;
    touch(Finger::down, {9, *at});
    touch(Finger::up, {9, *at});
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
    own.at.y = PANE.bottom() - own.r - 0.5;
    own.v.y = 60;
}

void RaindropRun::feed_gobbler() {
    const Drop* gobbler = race.gobbler();
    if (!gobbler || phase != Phase::play) return;
    race.pick(0);
    race.countdown = std::min(race.countdown, 0.01);
    Drop& fed = race.drops[0];
    fed.at = gobbler->at - Vec2{0, gobbler->r + fed.r - 4};
}

}  // namespace tuft::vezazavo_vedu
