#include "games/chatter/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"

namespace tuft::chatter {

// ---- what the tables say

std::vector<Visitor> visitors(const Level& level) {
    std::vector<Visitor> all;
    for (const Visitor kind : level.visits)
        if (std::find(all.begin(), all.end(), kind) == all.end()) all.push_back(kind);
    if (!level.squirrels.empty()) all.push_back(squirrel);
    return all;
}

int stars_for(const Level& level, int friends, int best) {
    return (friends >= level.star_goals[0]) + (friends >= level.star_goals[1]) + (friends >= level.star_goals[2] && best >= level.streak_goal);
}

double branch_top(double x) {
    double nearest = 1e9, top = 0;
    for (int i = 0; i <= 40; i++) {
        const Vec2 p = branch_at(i / 40.0);
        if (std::abs(p.x - x) < nearest) nearest = std::abs(p.x - x), top = p.y - branch_width(i / 40.0) / 2;
    }
    return top;
}

// ---- the level

ChatterRun::ChatterRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))), level(LEVELS[options.level_index]), book(visitors(level)), stickers(book.size()) {
    begin_intro(int(level.lessons.size()));
}

int ChatterRun::friends() const { return int(std::count(parted.begin(), parted.end(), true)); }

const Bird* ChatterRun::bird(int id) const {
    const auto found = std::find_if(birds.begin(), birds.end(), [id](const Bird& bird) { return bird.id == id; });
    return found == birds.end() ? nullptr : &*found;
}

const Bird* ChatterRun::singer() const { return talk ? bird(talk->bird) : nullptr; }

void ChatterRun::update_always(double dt) {
    stickers.step(dt);
    for (Ring& ring : rings) ring.t += dt;
    std::erase_if(rings, [](const Ring& ring) { return ring.t >= ring.seconds(); });
    move_fip(dt);
}

void ChatterRun::update_play(double dt) {
    if (calm_after_ > 0) calm_after_ -= dt;
    else eager = std::max(0.0, eager - dt / 1.2);
    arrive(dt);
    for (Bird& bird : birds) move(bird, dt);
    std::erase_if(birds, [](const Bird& bird) { return bird.state == Bird::gone; });
    move_squirrel(dt);
    if (talk) go_on_talking();
    else begin_talk(dt);
    if (arrived == level.visits.size() && birds.empty() && !talk && !squirrel) end_level();
}

void ChatterRun::press(const StageTouch& touch) {
    effects.add_ripple(touch.at);
    if (squirrel && squirrel->at_feeder() && distance(touch.at, squirrel->middle()) <= 52) return tap_squirrel();
    Bird* nearest = nullptr;
    double best_yet = 1e9;
    for (Bird& bird : birds) {
        const double away = distance(touch.at, bird.middle());
        if (!bird.can_be_tapped() || away > 46 * std::max(1.0, bird.traits().size) || away >= best_yet) continue;
        nearest = &bird;
        best_yet = away;
    }
    if (nearest) answer(*nearest);
}

// ---- the end: the friends come back and sing

void ChatterRun::end_level() {
    talk.reset();
    squirrel.reset();
    birds.clear();
    std::vector<const Perch*> places;
    for (const Perch& place : BOX) places.push_back(&place);
    for (int i = 0; i < 3; i++) places.push_back(&PERCHES[size_t(i)]);
    for (size_t i = 0; i < book.size() && guests.size() < places.size(); i++) {
        if (book[i] == Visitor::squirrel || stickers.places[i].count == 0) continue;
        const Perch* place = places[guests.size()];
        const Vec2 from = edge(place->at.x);
        guests.push_back({.kind = book[i], .from = from, .at = from, .place = place, .wait = 0.2 + 0.18 * double(guests.size())});
    }
    fip.happy_left = 99;
    finish({.won = stars() == 3, .stars = stars(), .biscuits = biscuits_for(friends(), shooed, stars())});
}

void ChatterRun::update_ending(double dt) {
    if (ending->quit) return;
    for (Guest& guest : guests) {
        const double u = std::clamp(end_t - guest.wait, 0.0, 1.0), way = smoothstep(u);
        guest.at = guest.from + (guest.place->at - guest.from) * way - Vec2{0, 60 * deterministic::sin(PI * way)};
        guest.flies = u < 1;
        guest.sings = std::max(0.0, guest.sings - dt);
        if (guest.flies || visual_random() >= 1.2 * dt) continue;
        guest.sings = 0.2;
        effects.add({.kind = ParticleKind::text,
                     .at = guest.at + Vec2{12.0 * guest.place->dir, -30},
                     .velocity = {visual_random_between(-10, 10), -42},
                     .size = 20,
                     .colour = mix(BIRDS[guest.kind].head, INK, 0.35),
                     .life = 0.9,
                     .text = "♪"});
    }
    if (visual_random() < 2 * dt) emit_small_heart({FIP_X + visual_random_between(-30, 30), SILL - 130});
    if (reaches_moment(2.4)) play_ending_sound(ending->won ? "win" : "soft");
}

void ChatterRun::win_now() {
    if (phase == Phase::end) return;
    skip_intro();
    parted.resize(std::max(parted.size(), level.visits.size()), true);
    for (size_t i = 0; i < book.size(); i++)
        if (book[i] != Visitor::squirrel) stickers.places[i].count = std::max(1, stickers.places[i].count);
    best_streak = std::max(best_streak, level.streak_goal);
    end_level();
}

void ChatterRun::fail_now() {
    if (phase == Phase::end) return;
    skip_intro();
    parted.resize(std::max(parted.size(), level.visits.size()), false);
    end_level();
}

// ---- the built-in player: it answers on the beat, never a tease, and shoos squirrels

void ChatterRun::update_bot(double) {
    constexpr int FINGER = 9;
    const auto tap = [this](Vec2 at) {
        touch(TouchPhase::down, {FINGER, at});
        touch(TouchPhase::up, {FINGER, at});
    };
    if (phase == Phase::intro && intro_t > 1.2) tap({FIP_X, 400});
    if (phase != Phase::play) return;
    if (const Bird* bird = singer(); bird && bird->state == Bird::listens) {
        const auto next =
            std::find_if(talk->beats.begin(), talk->beats.end(), [](const Talk::Beat& beat) { return !beat.tease && beat.answer == Talk::Beat::open; });
        const std::pair key = {talk->number, size_t(next - talk->beats.begin())};
        if (next != talk->beats.end() && play_t >= next->at - 0.012 && key != bot_last_) {
            bot_last_ = key;
            tap(bird->middle());
        }
    }
    if (squirrel && squirrel->state == Squirrel::eats && t - bot_squirrel_ >= 0.18) {
        bot_squirrel_ = t;
        tap(squirrel->middle());
    }
}

}  // namespace tuft::chatter
