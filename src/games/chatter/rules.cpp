// The course of a level, its closing scene, and the built-in player.
#include "games/chatter/rules.h"

#include <algorithm>

#include "base/deterministic_math.h"

namespace tuft::chatter {

// ---- levels and places

std::vector<Visitor> visitors(const Level& level) {
    // Each kind is listed once, in the order of its first visit, and the squirrel comes last.
    // Visits by A, B, A in a level with squirrel times give A, B, squirrel.
    std::vector<Visitor> kinds;
    for (const Visitor kind : level.visits) {
        const bool is_known = std::find(kinds.begin(), kinds.end(), kind) != kinds.end();
        if (!is_known) kinds.push_back(kind);
    }
    if (!level.squirrel_times.empty()) kinds.push_back(squirrel);
    return kinds;
}

// The bools add up as 0 or 1. The third star needs both enough friends and a long enough streak,
// so reaching the last friend goal alone doesn't earn it.
int stars_for(const Level& level, int friends, int best_streak) {
    const bool first = friends >= level.star_goals[0];
    const bool second = friends >= level.star_goals[1];
    const bool third = friends >= level.star_goals[2] && best_streak >= level.streak_goal;
    return first + second + third;
}

// Samples 41 points and takes the one nearest in x. On a tie the earlier point stays. Half the
// width is subtracted because y points down.
double branch_top(double x) {
    constexpr int STEPS = 40;  // the curve has no simple formula for y at x, so take the nearest of some points
    double nearest = 1e9, top = 0;
    for (int i = 0; i <= STEPS; i++) {
        const double t = i / double(STEPS);
        const Vec2 point = branch_at(t);
        const double away = std::abs(point.x - x);
        if (away >= nearest) continue;
        nearest = away;
        top = point.y - branch_width(t) / 2;
    }
    return top;
}

// ---- the level

ChatterRun::ChatterRun(const GameOptions& given)
    : Run(SETTINGS, given, int(std::size(LEVELS))),
      level(LEVELS[options.level_index]),
      book(visitors(level)),
      stickers(book.size()) {
    // The initialisers above run in the order of the declarations in the class. `book` reads
    // `level`, and `stickers` reads `book`, so that order must stay.
    begin_intro(int(level.lessons.size()));
}

int ChatterRun::friends() const { return int(std::count(became_friend.begin(), became_friend.end(), true)); }

// The pointer leads into `birds`, so don't keep it after birds are added or removed. Keep the id
// instead, as `Talk` does.
const Bird* ChatterRun::find_bird(int id) const {
    const auto found = std::find_if(birds.begin(), birds.end(), [id](const Bird& bird) { return bird.id == id; });
    return found == birds.end() ? nullptr : &*found;
}

const Bird* ChatterRun::singer() const { return talk ? find_bird(talk->bird_id) : nullptr; }

void ChatterRun::update_always(double dt) {
    stickers.step(dt);
    for (Ring& ring : rings) ring.t += dt;
    std::erase_if(rings, [](const Ring& ring) { return ring.t >= ring.seconds(); });
    update_fip(dt);
}

void ChatterRun::update_play(double dt) {
    constexpr double SECONDS_TO_FORGET_TAP = 1.2;
    // Eagerness holds still until the calming delay has run out, then falls by 1 every 1.2
    // seconds. From 3, it takes 3.6 seconds to reach 0.
    if (until_calming_ > 0) until_calming_ -= dt;
    else eagerness = std::max(0.0, eagerness - dt / SECONDS_TO_FORGET_TAP);

    update_arrivals(dt);
    for (Bird& bird : birds) update_bird(bird, dt);
    // Birds are removed only after the loop, because erasing inside it would invalidate the
    // iteration.
    std::erase_if(birds, [](const Bird& bird) { return bird.state == Bird::gone; });
    update_squirrel(dt);
    if (talk) update_talk();
    else update_talk_pause(dt);

    // A frightened bird that is out of sight is still in `birds`, so the level can't end before it
    // has come back and left.
    const bool all_have_come = visits_begun == level.visits.size();
    if (all_have_come && birds.empty() && !talk && !squirrel) end_level();
}

// Returns the bird that a tap hits, or null. If several are in reach, it is the nearest.
static Bird* bird_at(std::vector<Bird>& birds, Vec2 tapped) {
    Bird* nearest = nullptr;
    double nearest_away = 1e9;
    for (Bird& bird : birds) {
        const double away = distance(tapped, bird.middle());
        // Small birds keep the full radius of 46, and only larger ones extend it: size 1.5 gives
        // 69, size 0.8 still gives 46.
        const double tap_radius = 46 * std::max(1.0, bird.traits().size);
        if (!bird.can_be_tapped() || away > tap_radius || away >= nearest_away) continue;
        nearest = &bird;
        nearest_away = away;
    }
    return nearest;
}

void ChatterRun::press(const StageTouch& touch) {
    constexpr double SQUIRREL_TAP_RADIUS = 52;
    effects.add_ripple(touch.at);
    // A squirrel at the feeder takes the tap before any bird in reach. While it runs or flees, the
    // tap goes on to the birds.
    if (squirrel && squirrel->is_at_feeder() && distance(touch.at, squirrel->middle()) <= SQUIRREL_TAP_RADIUS) {
        tap_squirrel();
        return;
    }
    if (Bird* const bird = bird_at(birds, touch.at)) tap_bird(*bird);
}

// ---- the closing scene: the friends come back and sing

void ChatterRun::end_level() {
    // Emptying these doesn't change the result, since stars() and friends() read only
    // `became_friend`, `best_streak` and the level.
    talk.reset();
    squirrel.reset();
    birds.clear();
    invite_guests();
    fip.happy_seconds_left = 99;
    finish({.won = stars() == 3, .stars = stars(), .biscuits = biscuits_for(friends(), squirrels_shooed, stars())});
}

// Adds a guest for each kind of bird in the sticker book, as long as there are places.
void ChatterRun::invite_guests() {
    constexpr size_t GARDEN_PLACES = 3;  // the first perches, which the end card doesn't hide
    std::vector<const Perch*> places;
    for (const Perch& place : BOX_PERCHES) places.push_back(&place);
    for (size_t i = 0; i < GARDEN_PLACES; i++) places.push_back(&PERCHES[i]);

    // `guests.size()` is also the index of the next free place, so skipped kinds leave no gap. The
    // window box fills up first.
    for (size_t i = 0; i < book.size() && guests.size() < places.size(); i++) {
        const bool has_sticker = stickers.places[i].count > 0;
        if (book[i] == Visitor::squirrel || !has_sticker) continue;
        const Perch* place = places[guests.size()];
        const Vec2 from = random_point_outside(place->at.x);
        // Guests set off one after another: after 0.2, 0.38, 0.56 seconds and so on.
        const double wait = 0.2 + 0.18 * double(guests.size());
        guests.push_back({.kind = book[i], .from = from, .at = from, .place = place, .wait = wait});
    }
}

void ChatterRun::update_ending(double dt) {
    if (ending->quit) return;
    for (Guest& guest : guests) update_guest(guest, dt);
    // The chance grows with `dt`, so about two hearts appear per second at any frame rate.
    if (visual_random() < 2 * dt) emit_small_heart({FIP_X + visual_random_between(-30, 30), SILL_Y - 130});
    if (reaches_moment(2.4)) play_ending_sound(ending->won ? "win" : "soft");
}

// Moves a guest to its place in an arc. Once there, it sings now and then.
void ChatterRun::update_guest(Guest& guest, double dt) {
    // Stays 0 until the guest's wait is over, then reaches 1 a second later. With a wait of 0.38,
    // it is 0.5 at 0.88 seconds: the guest is halfway and 60 units above the straight line.
    const double flown = std::clamp(since_end - guest.wait, 0.0, 1.0);
    const double progress = smoothstep(flown);
    const Vec2 arc = {0, 60 * deterministic::sin(PI * progress)};
    guest.at = guest.from + (guest.place->at - guest.from) * progress - arc;
    guest.is_flying = flown < 1;
    guest.sing_seconds_left = std::max(0.0, guest.sing_seconds_left - dt);
    if (guest.is_flying || visual_random() >= 1.2 * dt) return;

    guest.sing_seconds_left = 0.2;
    effects.add({.kind = ParticleKind::text,
                 .at = guest.at + Vec2{12.0 * guest.place->dir, -30},
                 .velocity = {visual_random_between(-10, 10), -42},
                 .size = 20,
                 .colour = mix(BIRDS[guest.kind].head, INK, 0.35),
                 .life = 0.9,
                 .text = "♪"});
}

void ChatterRun::win_now() {
    // Ending a level twice would invite the guests again.
    if (phase == Phase::end) return;
    skip_intro();
    became_friend.resize(std::max(became_friend.size(), level.visits.size()), true);
    // invite_guests() skips kinds without a sticker, so the counts must be raised before
    // end_level().
    for (size_t i = 0; i < book.size(); i++)
        if (book[i] != Visitor::squirrel) stickers.places[i].count = std::max(1, stickers.places[i].count);
    best_streak = std::max(best_streak, level.streak_goal);
    end_level();
}

void ChatterRun::fail_now() {
    if (phase == Phase::end) return;
    skip_intro();
    // Only visits without an outcome are filled in as failures. Friends already made still count
    // towards the stars.
    became_friend.resize(std::max(became_friend.size(), level.visits.size()), false);
    end_level();
}

// ---- the built-in player: it answers on the beat, ignores teases, and shoos squirrels

void ChatterRun::update_bot(double) {
    if (phase == Phase::intro && intro_t > 1.2) bot_tap({FIP_X, 400});
    if (phase != Phase::play) return;
    bot_answer_bird();
    bot_shoo_squirrel();
}

void ChatterRun::bot_tap(Vec2 at) {
    constexpr int FINGER = 9;
    // Goes through touch(), as a press and release of one finger at the same point.
    touch(TouchPhase::down, {FINGER, at});
    touch(TouchPhase::up, {FINGER, at});
}

void ChatterRun::bot_answer_bird() {
    constexpr double MAX_EARLY_SECONDS = 0.012;  // less than a frame, to tap in the frame nearest to the beat
    const Bird* const bird = singer();
    if (!bird || bird->state != Bird::listens) return;
    const auto wants_answer = [](const Talk::Beat& beat) { return !beat.is_tease && beat.answer == Talk::Beat::open; };
    const auto next = std::find_if(talk->beats.begin(), talk->beats.end(), wants_answer);
    // With a beat at 5.000, a frame at 4.980 waits and one at 4.990 taps.
    if (next == talk->beats.end() || play_t < next->time - MAX_EARLY_SECONDS) return;
    // Beat indexes start again in each talk, so the talk's number is needed to tell beats apart.
    // Talks count from 1, so the initial pair {0, 0} matches none. The check keeps the bot from
    // tapping again while a beat is still open.
    const std::pair beat = {talk->number, size_t(next - talk->beats.begin())};
    if (beat == bot_last_beat_) return;
    bot_last_beat_ = beat;
    bot_tap(bird->middle());
}

void ChatterRun::bot_shoo_squirrel() {
    constexpr double SECONDS_BETWEEN_TAPS = 0.18;
    // Waits until the squirrel eats, although taps already count while it climbs. The starting
    // value of −9 lets the first tap happen at once.
    if (!squirrel || squirrel->state != Squirrel::eats || t - bot_tapped_squirrel_at_ < SECONDS_BETWEEN_TAPS) return;
    bot_tapped_squirrel_at_ = t;
    bot_tap(squirrel->middle());
}

}  // namespace tuft::chatter
