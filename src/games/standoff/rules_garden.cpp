// The distractions in the garden, and the neighbour's walk.
#include <algorithm>

#include "games/standoff/rules.h"

namespace tuft::standoff {

// ---- distractions ----

double Distraction::stage_seconds() const {
    switch (stage) {
        case arriving: return approach_seconds;
        case present: return stay_seconds;
        case leaving: return LEAVING_SECONDS;
    }
    return LEAVING_SECONDS;
}

bool StareRun::is_showing_off(Distraction::Stage stage) const {
    if (!is_staring() || gaze.kind != Gaze::stares || !distraction) return false;
    return distraction->kind == DistractionKind::show_off && distraction->stage == stage;
}

void StareRun::update_distraction(double dt) {
    if (!distraction) {
        if (!is_staring() || has_no_events) return;
        until_distraction_ -= dt;
        if (until_distraction_ <= 0) begin_random_distraction();
        return;
    }

    distraction->seconds_in_stage += dt;
    if (distraction->seconds_in_stage < distraction->stage_seconds()) return;
    if (distraction->stage == Distraction::leaving) {
        distraction.reset();
        until_distraction_ = random_seconds(level.distractions.interval);
        return;
    }
    distraction->stage = Distraction::Stage(distraction->stage + 1);
    distraction->seconds_in_stage = 0;
    play_distraction_sound();
    const bool has_been_ignored = distraction->stage == Distraction::leaving && is_staring();
    if (has_been_ignored) reward_ignoring();
}

// Begins one of the level's distractions, but not the same kind twice in a row. Does nothing if the distraction might
// not be over before the next slow blink.
void StareRun::begin_random_distraction() {
    const Level::Distractions& distractions = level.distractions;
    const double max_seconds = distractions.approach_seconds + distractions.stay_seconds.max;
    const bool has_time = gaze.kind == Gaze::stares && until_blink_ > max_seconds + 0.6;
    if (!has_time) return;
    size_t index = size_t(level_random_() * double(distractions.kinds.size()));
    if (distractions.kinds[index] == last_distraction_) index = (index + 1) % distractions.kinds.size();
    begin_distraction(distractions.kinds[index]);
}

void StareRun::begin_distraction(DistractionKind kind) {
    last_distraction_ = kind;
    const double stay_seconds = random_seconds(level.distractions.stay_seconds);
    distraction = Distraction{.kind = kind,
                              .approach_seconds = level.distractions.approach_seconds,
                              .stay_seconds = stay_seconds,
                              .variant = level_random_()};
    play_distraction_sound();
}

void StareRun::send_distraction_away() {
    if (!distraction || distraction->stage == Distraction::leaving) return;
    distraction->stage = Distraction::leaving;
    distraction->seconds_in_stage = 0;
}

// Adds a little friendship because the Fip has ignored a distraction. Only slow blinks can complete the last heart.
void StareRun::reward_ignoring() {
    ignored_distractions++;
    const double max_friendship = level.goal - 0.3;
    friendship = std::max(friendship, std::min(friendship + 0.1, max_friendship));
    emit_stars(fip_head() + Vec2{10, -40}, 5);
    play_sound("star");
}

// Plays the sound for the distraction's current stage, if that stage has a sound.
void StareRun::play_distraction_sound() const {
    std::string_view show_off_sound;
    if (traits.show_off == ShowOff::chatter) show_off_sound = "chatter";
    if (traits.show_off == ShowOff::swat) show_off_sound = "swat";
    const struct {
        DistractionKind kind;
        std::string_view sounds[3];  // for the stages arriving, present and leaving
    } SOUNDS[] = {
        {DistractionKind::moth, {"flutter"}},
        {DistractionKind::leaf, {"rustle"}},
        {DistractionKind::bird, {"tweet", "tweet", "flutter"}},
        {DistractionKind::hedgehog, {"rustle", "rustle"}},
        {DistractionKind::human, {"", "call"}},
        {DistractionKind::show_off, {"", show_off_sound}},
    };
    for (const auto& [kind, sounds] : SOUNDS) {
        const std::string_view sound = sounds[distraction->stage];
        if (kind == distraction->kind && !sound.empty()) play_sound(sound);
    }
}

// ---- the neighbour's walk ----

void StareRun::begin_walk(Walk::Reason reason) {
    state = State::away;
    walks++;
    breath_t.reset();
    must_lift_first = !fingers().empty();
    walk = Walk{.reason = reason};
    if (reason == Walk::looked_at_distraction) walk->distraction_kind = distraction->kind;

    if (reason == Walk::too_tense) {
        fip.squash.value = 0.4;
        play_sound("tense");
    }
    if (walk->distraction_kind == DistractionKind::moth) play_sound("swat");
    if (walk->distraction_kind == DistractionKind::human) fip.dir = -1;  // towards the house
    set_gaze(Gaze::stares);
    const bool human_is_calling = distraction && distraction->kind == DistractionKind::human;
    if (!human_is_calling) send_distraction_away();  // the human goes on calling
    play_sound("slip");
}

// Returns the x at which the whole neighbour is hidden, beyond the edge of the screen or behind the bush.
double StareRun::hidden_neighbour_x() const {
    constexpr double HALF_LENGTH = 48;  // half the length of a neighbour of size 1
    return std::min(fit.view.right() + HALF_LENGTH * traits.size, BUSH_X);
}

void StareRun::set_walk_stage(Walk::Stage stage) {
    walk->stage = stage;
    walk->seconds_in_stage = 0;
}

void StareRun::update_walk(double dt) {
    constexpr double SPEED = 150, SECONDS_PER_STEP = 0.25;
    constexpr double STARTLED_SECONDS = 0.55, TURNING_SECONDS = 0.25, GONE_SECONDS = 1.1, BACK_SECONDS = 0.45;
    constexpr double LOOK_SECONDS = 1.3;  // how long the Fip looks at the distraction
    relax(0.15, 1.2, dt);
    const double previous_t = walk->t;
    walk->t += dt;
    walk->seconds_in_stage += dt;
    if (walk->reason == Walk::looked_at_distraction && walk->t > LOOK_SECONDS) fip.dir = 1;

    switch (walk->stage) {
        case Walk::startled:
            if (walk->seconds_in_stage < STARTLED_SECONDS) return;
            neighbour.dir = 1;
            effects.add_word({neighbour_x, neighbour_head().y - 56}, std::string(traits.farewell), "#7A4A7E", true);
            return set_walk_stage(Walk::turning);
        case Walk::turning:
            if (walk->seconds_in_stage >= TURNING_SECONDS) set_walk_stage(Walk::leaving);
            return;
        case Walk::leaving: {
            neighbour_x += SPEED * dt;
            const bool is_new_step = std::floor(walk->t / SECONDS_PER_STEP) > std::floor(previous_t / SECONDS_PER_STEP);
            if (is_new_step) play_sound("pads");
            if (neighbour_x >= hidden_neighbour_x()) set_walk_stage(Walk::gone);
            return;
        }
        case Walk::gone:
            if (walk->seconds_in_stage < GONE_SECONDS) return;
            neighbour_x = hidden_neighbour_x();  // the size of the screen may have changed
            neighbour.dir = -1;
            return set_walk_stage(Walk::returning);
        case Walk::returning:
            neighbour_x = std::max(NEIGHBOUR_SEAT_X, neighbour_x - SPEED * dt);
            if (neighbour_x > NEIGHBOUR_SEAT_X) return;
            play_sound("nbChirp");
            return set_walk_stage(Walk::back);
        case Walk::back:
            if (walk->seconds_in_stage < BACK_SECONDS) return;
            walk.reset();
            begin_rest();
            until_blink_ = random_seconds(level.blink_interval);
    }
}

// ---- for a program that drives the game ----

void StareRun::announce_blink() {
    if (!is_staring() || distraction) return;
    set_gaze(Gaze::softens, level.warning_seconds);
}

// Begins a distraction. If the neighbour never shows off, a leaf replaces `show_off`.
void StareRun::distract_with(DistractionKind kind) {
    if (!is_staring()) return;
    if (kind == DistractionKind::show_off && traits.show_off == ShowOff::none) kind = DistractionKind::leaf;
    begin_distraction(kind);
    const Level::Distractions& distractions = level.distractions;
    until_blink_ = std::max(until_blink_, distractions.approach_seconds + distractions.stay_seconds.max + 1);
}

// ---- particles ----

// Adds a heart that rises and drifts to a random side.
void StareRun::emit_drifting_heart(Vec2 at) {
    effects.add({.kind = ParticleKind::heart,
                 .at = at + Vec2{random_between(-10, 10), 0},
                 .velocity = {random_between(-24, 24), -62},
                 .size = random_between(6, 9),
                 .colour = PALETTE.rose_deep,
                 .life = 1.3});
}

// Makes the Fip breathe out, with a sound and small clouds. Does nothing if it last did so less than half a second ago.
void StareRun::breathe_out() {
    if (t - last_breath_sound_at_ <= 0.5) return;
    last_breath_sound_at_ = t;
    play_sound("breath");
    for (int i = 0; i < 3; i++)
        effects.add({.kind = ParticleKind::dust,
                     .at = fip_head() + Vec2{30 + 6.0 * i, 14 + random_between(-3, 3)},
                     .velocity = {random_between(18, 34), random_between(-12, -4)},
                     .size = random_between(4, 6),
                     .colour = "rgba(255,255,255,.8)",
                     .life = 0.7});
}

}  // namespace tuft::standoff
