// The Fip's paws, and the things that they touch: cushions, cardboard, wool, wood, metal and rubber.
#include "recipes.h"

namespace make {

// ---- Landing and running

// The sound of something soft and heavy that lands on cloth: a low tone with a falling pitch, and rustling cloth.
struct SoftImpact {
    double start_hz, end_hz;  // pitch of the low tone
    double half_life;         // seconds in which the level of the low tone halves
    double seconds;
    double cloth_level;
    double cloth_hz;
};
static Samples soft_impact(const SoftImpact& impact, RandomNumbers& random) {
    constexpr double PITCH_HALF_LIFE = 0.018, ATTACK = 0.003;
    const double hz = impact.end_hz, half_life = impact.half_life;
    Samples samples = struck_object({
        .partials = {
            {.hz = hz, .level = 1, .half_life = half_life},
            {.hz = hz * 2.02, .level = 0.45, .half_life = half_life * 0.6},
            {.hz = hz * 3.1, .level = 0.2, .half_life = half_life * 0.35},
        },
        .seconds = impact.seconds,
        .attack = 0.002,
    });

    double phase = 0;  // phase of the falling tone, in periods
    for (size_t i = 0; i < samples.size(); i++) {
        const double t = time_of(i);
        phase += (hz + (impact.start_hz - hz) * std::exp2(-t / PITCH_HALF_LIFE)) / SAMPLE_RATE;
        const double falling_tone = std::sin(TWO_PI * phase) * std::exp2(-t / half_life) * std::min(t / ATTACK, 1.0);
        samples[i] = 0.6 * samples[i] + falling_tone;
    }

    const double cloth_seconds = impact.seconds * 0.8;
    const Samples cloth = filtered_noise({
        .seconds = cloth_seconds,
        .hz = {{0, impact.cloth_hz * 1.6}, {impact.seconds * 0.6, impact.cloth_hz}},
        .q = 0.8,
        .volume = {{0, 0}, {0.005, 1}, {0.03, 0.5}, {cloth_seconds, 0}},
    }, random);
    mix_in(samples, cloth, {.gain = impact.cloth_level});
    saturate(samples, 2.2);

    // A phone's small loudspeaker hardly plays the low tones. Without the rustle of the fur, the landing would be
    // almost silent there.
    const Samples fur = filtered_noise({
        .seconds = 0.08,
        .hz = {{0, 1000}, {0.08, 600}},
        .q = 0.7,
        .volume = {{0, 0}, {0.003, 1}, {0.025, 0.45}, {0.08, 0}},
    }, random);
    mix_in(samples, fur, {.gain = 1.5});
    fade_in_and_out(samples, 0.001, 0.03);
    return samples;
}

// The Fip pounces. In variant 1, its front paws land before its hind paws. In variant 2, it lands on a cushion.
Samples pounce(int variant, RandomNumbers& random) {
    constexpr SoftImpact ALL_PAWS{
        .start_hz = 280, .end_hz = 110, .half_life = 0.032, .seconds = 0.18, .cloth_level = 0.45, .cloth_hz = 620};
    constexpr SoftImpact FRONT_PAWS{
        .start_hz = 260, .end_hz = 120, .half_life = 0.022, .seconds = 0.14, .cloth_level = 0.4, .cloth_hz = 700};
    constexpr SoftImpact HIND_PAWS{
        .start_hz = 210, .end_hz = 98, .half_life = 0.028, .seconds = 0.15, .cloth_level = 0.45, .cloth_hz = 520};
    constexpr SoftImpact ONTO_CUSHION{
        .start_hz = 230, .end_hz = 128, .half_life = 0.028, .seconds = 0.18, .cloth_level = 0.7, .cloth_hz = 900};
    if (variant == 0) return soft_impact(ALL_PAWS, random);
    if (variant == 2) return soft_impact(ONTO_CUSHION, random);
    Samples samples = soft_impact(FRONT_PAWS, random);
    mix_in(samples, soft_impact(HIND_PAWS, random), {.start = 0.045, .gain = 0.9});
    return samples;
}

// The Fip lands after a hop. In variant 1, its front paws land before its hind paws.
Samples land(int variant, RandomNumbers& random) {
    constexpr SoftImpact ALL_PAWS{
        .start_hz = 250, .end_hz = 138, .half_life = 0.02, .seconds = 0.12, .cloth_level = 0.3, .cloth_hz = 560};
    constexpr SoftImpact FRONT_PAWS{
        .start_hz = 215, .end_hz = 124, .half_life = 0.02, .seconds = 0.12, .cloth_level = 0.5, .cloth_hz = 560};
    constexpr SoftImpact HIND_PAWS{
        .start_hz = 240, .end_hz = 150, .half_life = 0.014, .seconds = 0.08, .cloth_level = 0.25, .cloth_hz = 700};
    if (variant == 0) return soft_impact(ALL_PAWS, random);
    Samples samples = soft_impact(FRONT_PAWS, random);
    mix_in(samples, soft_impact(HIND_PAWS, random), {.start = 0.035, .gain = 0.6});
    return samples;
}

// Something heavy falls on a wooden floor. In variant 1, it bounces once.
Samples thump(int variant, RandomNumbers& random) {
    constexpr SoftImpact HEAVY{
        .start_hz = 190, .end_hz = 78, .half_life = 0.045, .seconds = 0.27, .cloth_level = 0.35, .cloth_hz = 380};
    constexpr SoftImpact LESS_HEAVY{
        .start_hz = 230, .end_hz = 88, .half_life = 0.045, .seconds = 0.27, .cloth_level = 0.35, .cloth_hz = 380};
    constexpr SoftImpact BOUNCE{
        .start_hz = 180, .end_hz = 104, .half_life = 0.02, .seconds = 0.1, .cloth_level = 0.2, .cloth_hz = 500};
    const double floor_hz = variant == 0 ? 186 : 204;
    const double floor_overtone_hz = variant == 0 ? 352 : 365;
    Samples samples = soft_impact(variant == 0 ? HEAVY : LESS_HEAVY, random);
    const Samples floor = struck_object({
        .partials = {
            {.hz = floor_hz, .level = 0.9, .half_life = 0.03},
            {.hz = floor_overtone_hz, .level = 0.8, .half_life = 0.02},
            {.hz = 640, .level = 0.4, .half_life = 0.012},
        },
        .seconds = 0.15,
        .attack = 0.002,
    });
    mix_in(samples, floor, {.gain = variant == 0 ? 1.2 : 0.9});
    if (variant == 1) mix_in(samples, soft_impact(BOUNCE, random), {.start = 0.085, .gain = 0.35});
    saturate(samples, 1.6);
    return samples;
}

// The Fip hops: its paws push off, and the air rushes past. In variant 1, it also sounds a little like a spring.
Samples hop(int variant, RandomNumbers& random) {
    const double air_end_hz = variant == 0 ? 2400 : 1700;
    Samples samples = filtered_noise({
        .seconds = 0.18,
        .hz = {{0, 420}, {0.15, air_end_hz}},
        .q = 1.6,
        .volume = {{0, 0}, {0.04, 0.7}, {0.1, 1}, {0.18, 0}},
    }, random);
    const Samples push = struck_object({
        .partials = {{.hz = variant == 0 ? 190.0 : 230.0, .level = 1, .half_life = 0.014}},
        .seconds = 0.08,
        .attack = 0.003,
        .pitch_bend = 1.5,
    });
    mix_in(samples, push, {.gain = 0.8});
    if (variant == 1) {
        const Samples spring = bubble({.hz = 330, .pitch_bend = 1.9, .half_life = 0.05, .seconds = 0.15});
        mix_in(samples, spring, {.start = 0.01, .gain = 0.35});
    }
    return samples;
}

static Samples footstep(RandomNumbers& random) {
    const double hz = random.between(185, 235);
    Samples samples = struck_object({
        .partials = {{.hz = hz, .level = 1, .half_life = 0.012}, {.hz = hz * 2.3, .level = 0.4, .half_life = 0.007}},
        .seconds = 0.08,
        .attack = 0.003,
        .pitch_bend = 1.25,
    });
    const Samples fur = filtered_noise(
        {.seconds = 0.05, .hz = 1300, .q = 0.9, .volume = {{0, 0}, {0.006, 1}, {0.05, 0}}}, random);
    mix_in(samples, fur, {.gain = 0.7});
    return samples;
}

Samples footsteps(int variant, RandomNumbers& random) {
    static const std::vector<Placement> VARIANTS[] = {
        {{.start = 0, .gain = 1}, {.start = 0.13, .gain = 0.8}},
        {{.start = 0, .gain = 0.8}, {.start = 0.09, .gain = 1}, {.start = 0.2, .gain = 0.7}},
    };
    Samples samples;
    for (const Placement& step : VARIANTS[variant]) mix_in(samples, footstep(random), step);
    saturate(samples, 1.8);
    return samples;
}

// ---- Toys

// A paw swishes through the air and hits something hard. In variant 2, it hits twice.
Samples swat(int variant, RandomNumbers& random) {
    static constexpr struct { double hit_start, swish_end_hz, click_hz; } VARIANTS[] = {
        {.hit_start = 0.062, .swish_end_hz = 3100, .click_hz = 1450},
        {.hit_start = 0.05, .swish_end_hz = 4200, .click_hz = 1450},
        {.hit_start = 0.075, .swish_end_hz = 3100, .click_hz = 1900},
    };
    const auto& [hit_start, swish_end_hz, click_hz] = VARIANTS[variant];
    Samples samples = filtered_noise({
        .seconds = hit_start + 0.03,
        .hz = {{0, 1100}, {hit_start, swish_end_hz}},
        .q = 1.4,
        .volume = {{0, 0}, {hit_start * 0.8, 1}, {hit_start + 0.03, 0}},
    }, random);
    const Samples hit = struck_object({
        .partials = {
            {.hz = 310, .level = 0.9, .half_life = 0.008},
            {.hz = 560, .level = 0.6, .half_life = 0.006},
            {.hz = click_hz, .level = 0.35, .half_life = 0.003},
        },
        .seconds = 0.07,
        .attack = 0.0006,
    });
    mix_in(samples, hit, {.start = hit_start, .gain = 1.1});
    if (variant == 2) {
        const Samples second_hit = struck_object({
            .partials = {{.hz = 350, .level = 0.8, .half_life = 0.008}, {.hz = 620, .level = 0.5, .half_life = 0.005}},
            .seconds = 0.05,
            .attack = 0.0006,
        });
        mix_in(samples, second_hit, {.start = hit_start + 0.042, .gain = 0.7});
    }
    return samples;
}

// One stroke of the claws over a scratching post. The claws click on each winding of the post's rope.
static Samples claw_stroke(double seconds, double windings_per_second, bool is_upward, RandomNumbers& random) {
    const double slow = windings_per_second, fast = windings_per_second * 2.4;
    Samples samples = crackling({
        .seconds = seconds,
        .clicks_per_second = {{0, slow}, {seconds * 0.7, fast}, {seconds, slow}},
        .min_hz = is_upward ? 1300.0 : 1000.0,
        .max_hz = is_upward ? 5200.0 : 4000.0,
        .half_life = 0.0011,
    }, random);
    const double rope_end_hz = is_upward ? 3000 : 2300;
    const Curve rope_hz = {{0, 1600}, {seconds, rope_end_hz}};
    const Samples rope = filtered_noise({.seconds = seconds, .hz = rope_hz, .q = 1}, random);
    mix_in(samples, rope, {.gain = 0.22});
    const Samples post = struck_object({
        .partials = {{.hz = 210, .level = 0.5, .half_life = 0.012}, {.hz = 460, .level = 0.3, .half_life = 0.008}},
        .seconds = seconds,
        .attack = 0.002,
    });
    mix_in(samples, post, {.gain = 0.35});
    apply_volume(samples, {{0, 0}, {seconds * 0.3, 1}, {seconds * 0.7, 0.8}, {seconds, 0}});
    return samples;
}

// Five strokes of the claws over a scratching post. In variant 1, the strokes get softer and softer.
Samples scratch(int variant, RandomNumbers& random) {
    const double windings_per_second = variant == 0 ? 330 : 260;
    Samples samples;
    double start = 0;
    for (int i = 0; i < 5; i++) {
        const double seconds = random.between(0.06, 0.075);
        const bool is_upward = i % 2 == 1;
        const Samples stroke = claw_stroke(seconds, windings_per_second, is_upward, random);
        const double level = variant == 0 ? random.between(0.8, 1) : 1 - 0.09 * i;
        mix_in(samples, stroke, {.start = start, .gain = level});
        start += seconds + random.between(0.008, 0.018);
    }
    return samples;
}

// Something rustles: paper in variants 0 and 1, and a cardboard box in variant 2.
Samples rustle(int variant, RandomNumbers& random) {
    static const Curve CLICKS_PER_SECOND[] = {
        {{0, 300}, {0.08, 1500}, {0.2, 500}, {0.35, 100}},
        {{0, 900}, {0.07, 150}, {0.15, 1300}, {0.34, 80}},
        {{0, 200}, {0.22, 1600}, {0.36, 150}},
    };
    constexpr double MAX_CLICKS_PER_SECOND = 1600;
    const bool is_box = variant == 2;
    const Curve& clicks_per_second = CLICKS_PER_SECOND[variant];
    Samples samples = crackling({
        .seconds = 0.35,
        .clicks_per_second = clicks_per_second,
        .min_hz = is_box ? 500.0 : 1100.0,
        .max_hz = is_box ? 4200.0 : 7500.0,
        .half_life = 0.0012,
    }, random);
    const Samples hiss = filtered_noise({
        .seconds = 0.35,
        .hz = {{0, 2600}, {0.17, 3600}, {0.35, 2400}},
        .q = 0.8,
        .volume = clicks_per_second.map([](double clicks) { return clicks / MAX_CLICKS_PER_SECOND; }),
    }, random);
    mix_in(samples, hiss, {.gain = 0.2});
    if (is_box) {
        const Samples knock = struck_object({
            .partials = {
                {.hz = 165, .level = 0.8, .half_life = 0.02},
                {.hz = 290, .level = 0.6, .half_life = 0.016},
                {.hz = 470, .level = 0.3, .half_life = 0.01},
            },
            .seconds = 0.12,
            .attack = 0.003,
        });
        mix_in(samples, knock, {.start = 0.19, .gain = 0.5});
    }
    fade_in_and_out(samples, 0.01, 0.06);
    return samples;
}

// A feather toy on a metal spring. The pitch of the spring swings up and down, less and less.
Samples boing(int variant, RandomNumbers&) {
    struct Spring {
        double hz;                 // middle of the swinging pitch
        double swings_per_second;
        double swing_depth;        // share of the pitch
        double swing_phase;        // at the start, in radians
        double rise;               // share by which the pitch rises per second
    };
    static constexpr Spring VARIANTS[] = {
        {.hz = 215, .swings_per_second = 15, .swing_depth = 0.24, .swing_phase = 1.6, .rise = 0},
        {.hz = 250, .swings_per_second = 19, .swing_depth = 0.3, .swing_phase = 0, .rise = 0.35},
    };
    constexpr double HALF_LIFE = 0.12, ATTACK = 0.003;
    const Spring& spring = VARIANTS[variant];
    Samples samples(sample_count(0.5));
    double phase = 0;  // in periods
    for (size_t i = 0; i < samples.size(); i++) {
        const double t = time_of(i), decay = std::exp2(-t / HALF_LIFE);
        const double swing = std::sin(TWO_PI * spring.swings_per_second * t + spring.swing_phase);
        phase += spring.hz * (1 + spring.swing_depth * decay * swing + spring.rise * t) / SAMPLE_RATE;
        const double metal = std::sin(TWO_PI * phase) + 0.55 * std::sin(TWO_PI * 2 * phase)
                             + 0.3 * std::sin(TWO_PI * 3.01 * phase) + 0.16 * std::sin(TWO_PI * 5.03 * phase);
        const double level_swing = 0.8 + 0.2 * std::cos(TWO_PI * spring.swings_per_second * 2 * t);
        samples[i] = metal * decay * std::min(t / ATTACK, 1.0) * level_swing;
    }
    fade_in_and_out(samples, 0, 0.05);
    return samples;
}

// A small round bell. The ball inside hits it several times.
Samples bell(int variant, RandomNumbers& random) {
    static constexpr double HZ[] = {2210, 2380, 2080};
    static const std::vector<Placement> HITS[] = {
        {{.start = 0, .gain = 1}, {.start = 0.07, .gain = 0.5}, {.start = 0.19, .gain = 0.3}},
        {{.start = 0, .gain = 0.6},
         {.start = 0.045, .gain = 1},
         {.start = 0.15, .gain = 0.45},
         {.start = 0.24, .gain = 0.25}},
        {{.start = 0, .gain = 1}, {.start = 0.11, .gain = 0.7}},
    };
    Samples samples;
    for (const Placement& hit : HITS[variant]) {
        const double hz = HZ[variant] * random.between(0.998, 1.002);
        const Samples ring = struck_object({
            .partials = {
                {.hz = hz, .level = 1, .half_life = 0.08},
                {.hz = hz * 1.347, .level = 0.6, .half_life = 0.055},
                {.hz = hz * 1.86, .level = 0.35, .half_life = 0.035},
                {.hz = hz * 2.74, .level = 0.12, .half_life = 0.012},
            },
            .seconds = 0.4,
            .attack = 0.0007,
        });
        mix_in(samples, ring, hit);
    }
    return samples;
}

// A ball of wool rolls over the floor. It isn't quite round, so its rumbling swells with each turn. In variant 1, the
// ball slows down.
Samples roll(int variant, RandomNumbers& random) {
    constexpr double SECONDS = 0.42;
    const Curve steady_hz = 240, falling_hz = {{0, 300}, {SECONDS, 190}};
    const double turns_per_second = variant == 0 ? 9 : 11;
    Samples samples = filtered_noise({
        .seconds = SECONDS,
        .hz = variant == 0 ? steady_hz : falling_hz,
        .q = 0.9,
        .volume = {{0, 0}, {0.06, 1}, {0.3, 0.8}, {SECONDS, 0}},
    }, random);
    const Samples wool = filtered_noise(
        {.seconds = SECONDS, .hz = 900, .q = 0.8, .volume = {{0, 0}, {0.08, 0.5}, {SECONDS, 0}}}, random);
    mix_in(samples, wool, {.gain = 0.3});
    for (size_t i = 0; i < samples.size(); i++) {
        const double t = time_of(i);
        const double slowed_t = variant == 0 ? t : t - 0.35 * t * t;
        const double turn = 0.5 + 0.5 * std::sin(TWO_PI * turns_per_second * slowed_t - 1.2);
        samples[i] *= 0.35 + 0.65 * std::pow(turn, 1.5);
    }
    return samples;
}

struct DuckSqueak {
    double seconds;
    Curve pitch;  // Hz
    double air_level;
};
// Returns the sound of the reed in a rubber duck: a buzzing tone, with the hiss of the air that passes through.
static Samples duck_squeak(const DuckSqueak& squeak, RandomNumbers& random) {
    constexpr double MAX_HZ = 11000;  // Overtones near half the sample rate would cause aliasing.
    constexpr double BODY_HZ = 1750, BODY_Q = 2.5;
    Samples samples(sample_count(squeak.seconds));
    Filter body(BODY_HZ, BODY_Q);
    double phase = 0;  // in periods
    for (size_t i = 0; i < samples.size(); i++) {
        const double pitch = squeak.pitch(time_of(i));
        phase += pitch / SAMPLE_RATE;
        double tone = 0;
        for (int k = 1; k * pitch < MAX_HZ; k++) tone += std::cos(TWO_PI * k * phase) * std::exp(-0.22 * k);
        const double reed = tone + squeak.air_level * random.white_noise();
        samples[i] = 0.5 * reed + 1.2 * body.band_pass(reed);
    }
    apply_volume(samples, {{0, 0}, {0.012, 1}, {squeak.seconds * 0.7, 0.8}, {squeak.seconds, 0}});
    return samples;
}

// A rubber duck is pressed. In variant 1, it squeaks again when it fills with air.
Samples squeak(int variant, RandomNumbers& random) {
    const DuckSqueak long_squeak{.seconds = 0.2, .pitch = {{0, 900}, {0.07, 1500}, {0.2, 1000}}, .air_level = 0.25};
    const DuckSqueak short_squeak{.seconds = 0.1, .pitch = {{0, 880}, {0.05, 1350}, {0.1, 1150}}, .air_level = 0.3};
    const DuckSqueak filling{.seconds = 0.09, .pitch = {{0, 1300}, {0.06, 1720}, {0.09, 1600}}, .air_level = 0.4};
    if (variant == 0) return duck_squeak(long_squeak, random);
    Samples samples = duck_squeak(short_squeak, random);
    mix_in(samples, duck_squeak(filling, random), {.start = 0.12, .gain = 0.6});
    return samples;
}

// ---- Cat flap and shelf

static Samples flap_clack(double hz, double half_life, RandomNumbers& random) {
    Samples samples = struck_object({
        .partials = {
            {.hz = hz, .level = 1, .half_life = half_life},
            {.hz = hz * 1.62, .level = 0.7, .half_life = half_life * 0.7},
            {.hz = hz * 2.9, .level = 0.45, .half_life = half_life * 0.4},
            {.hz = hz * 4.7, .level = 0.2, .half_life = half_life * 0.2},
        },
        .seconds = half_life * 9,
        .attack = 0.0006,
    });
    const Curve fade_out = {{0, 1}, {0.02, 0}};
    const Samples click = filtered_noise({.seconds = 0.02, .hz = 2400, .q = 0.8, .volume = fade_out}, random);
    mix_in(samples, click, {.gain = 0.3});
    return samples;
}

// A cat flap opens, and then swings against its frame three times, faster and softer each time.
Samples flap(int variant, RandomNumbers& random) {
    const double latch_hz = variant == 0 ? 420 : 370, latch_half_life = 0.014;
    const double frame_hz = variant == 0 ? 300 : 265, frame_half_life = 0.011;
    Samples samples = flap_clack(latch_hz, latch_half_life, random);

    double hit_start = variant == 0 ? 0.13 : 0.10;
    double swing_seconds = variant == 0 ? 0.105 : 0.12;
    double level = 0.6;
    for (int swing = 0; swing < 3; swing++) {
        const double air_seconds = swing_seconds * 0.8;
        const Samples air = filtered_noise({
            .seconds = air_seconds,
            .hz = {{0, 500}, {swing_seconds * 0.4, 800}, {swing_seconds, 450}},
            .q = 1,
            .volume = {{0, 0}, {swing_seconds * 0.4, 1}, {air_seconds, 0}},
        }, random);
        mix_in(samples, air, {.start = hit_start - air_seconds, .gain = level * 0.18});
        mix_in(samples, flap_clack(frame_hz, frame_half_life, random), {.start = hit_start, .gain = level});
        hit_start += swing_seconds;
        swing_seconds *= 0.8;
        level *= 0.55;
    }
    return samples;
}

// A small wooden thing that hits the floor.
static Samples wooden_thing(double hz, RandomNumbers& random) {
    Samples samples = struck_object({
        .partials = {
            {.hz = hz, .level = 1, .half_life = 0.018},
            {.hz = hz * 2.4, .level = 0.5, .half_life = 0.009},
            {.hz = hz * 4.1, .level = 0.25, .half_life = 0.005},
        },
        .seconds = 0.14,
        .attack = 0.0006,
    });
    const Samples floor = struck_object({
        .partials = {{.hz = random.between(150, 200), .level = 0.8, .half_life = 0.016}},
        .seconds = 0.1,
        .attack = 0.002,
    });
    mix_in(samples, floor, {.gain = 0.7});
    return samples;
}

// Small wooden things fall off a shelf. Nothing breaks. In variant 1, one of them rolls away at the end.
Samples crash(int variant, RandomNumbers& random) {
    const int things = variant == 0 ? 7 : 8;
    Samples samples;
    double start = 0;
    for (int i = 0; i < things; i++) {
        const double hz = random.between(330, 900);
        const double level = (i == 0 ? 1 : random.between(0.35, 0.9)) * (1 - 0.07 * i);
        mix_in(samples, wooden_thing(hz, random), {.start = start, .gain = level});
        const double average_pause = variant == 0 ? 0.045 + 0.012 * i : 0.09 - 0.007 * i;
        start += average_pause * random.between(0.7, 1.3);
    }
    if (variant == 0) return samples;

    const Samples rolling_knock = struck_object({
        .partials = {{.hz = 620, .level = 1, .half_life = 0.01}, {.hz = 1480, .level = 0.4, .half_life = 0.005}},
        .seconds = 0.06,
        .attack = 0.0006,
    });
    double pause = 0.05;
    for (int i = 0; i < 4; i++) {
        start += pause;
        mix_in(samples, rolling_knock, {.start = start, .gain = 0.3 - 0.05 * i});
        pause *= 0.82;
    }
    return samples;
}

}  // namespace make
