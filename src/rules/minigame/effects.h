// Decorations that appear for a moment and don't affect play: particles, rising words, and ripples under a finger.
//
// They belong to the rules because they use the run's random numbers. draw_effects() in art/effects.h draws them.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/colour.h"
#include "base/geometry.h"
#include "base/palette.h"

namespace tuft {

enum class ParticleKind : uint8_t {
    drop,   // a plain disc
    dust,   // a disc that grows while it fades
    ring,   // a flat oval outline, like a ripple seen from the side
    heart,
    star,
    scrap,  // a flat oval that tumbles: fluff, wool or paper
    text,   // text with an outline: a sleeper's "z", a note "♪"
};

// Positions and sizes are in stage units, speeds in units a second.
struct Particle {
    ParticleKind kind = ParticleKind::drop;
    Vec2 at = {}, velocity = {};
    double size = 4;              // roughly the radius; for `text`, the font size
    Colour colour = "#FFFFFF";
    double life = 1;              // seconds until it is gone
    double full_life = 0;         // seconds in which it fades out; 0: all of `life`
    double gravity = 0;           // downward, in units a second squared
    double growth = 0;            // added to the size in a second
    double drag = 0;              // share of its sideways speed that it loses in a second
    double max_fall_speed = 1e9;  // for feathers and fluff, which sink slowly
    double angle = 0;             // in radians, of stars and scraps
    double spin = 0;              // radians a second
    double sway = 0;              // highest speed at which it drifts to and fro sideways
    double delay = 0;             // seconds until it appears and begins to move
    std::string_view text = {};   // for the kind `text`; must be a literal, because it isn't copied

    // Returns how much is left of it: 1 at first, 0 when it is gone.
    double fade() const { return std::clamp(life / full_life, 0.0, 1.0); }
};

// A word that rises and fades, such as "Perfect!".
struct FloatingWord {
    Vec2 at;
    std::string text;
    Colour colour;
    bool big = false;
    double t = 0;  // seconds since it appeared; below 0 while it waits for the words before it
};

// A ring that spreads where a finger touched.
struct Ripple {
    Vec2 at;
    double t = 0;  // seconds
    Colour colour = PALETTE.plum.with_alpha(0.35f);
    double width = 2, max_radius = 24;
};

struct Effects {
    static constexpr double WORD_SECONDS = 1.2, RIPPLE_SECONDS = 0.4;

    std::vector<Particle> particles;
    std::vector<FloatingWord> words;
    std::vector<Ripple> ripples;

    // Keeps a new word apart from those that appeared near it just before. `wait` and `up` count for each of these.
    struct WordSpacing {
        Vec2 near = {60, 60};  // words count as near within these distances
        double wait = 0.3;     // seconds by which the new word appears later
        double up = 10;        // units by which it starts higher
        double aside = 0;      // units by which it moves to one side, left and right in turn
    } word_spacing;
    double word_size = 17, big_word_size = 24;   // font sizes
    Rect visible_area = {-1e9, -1e9, 2e9, 2e9};  // words are kept between its left and right side
    bool words_are_frozen = false;               // words neither rise nor fade: for the closing scenes of some games
    double floor = 1e9;                          // y at which particles bounce

    // Adds a particle and returns it, until the next one is added.
    Particle& add(Particle particle);
    void add_word(Vec2 at, std::string text, Colour colour, bool big = false);
    // Adds a sleeper's "z", which sways and grows as it rises. `wait` is the seconds until it appears.
    Particle& add_snore(Vec2 at, Vec2 velocity, double size, double wait = 0);
    void add_ripple(Vec2 at);
    // Moves all effects on by `dt` seconds, and removes those that have ended.
    void step(double dt);
};

}  // namespace tuft
