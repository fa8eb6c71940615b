// Decorations that appear for a moment and don't affect play: particles, rising words, and ripples under a finger.
//
// They are part of the rules because they use the run's random numbers. draw_effects() in art/effects.h draws them.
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
    double life = 1;              // seconds until the particle disappears
    double fade_seconds = 0;      // length of the fade before it disappears; 0: the particle fades from the beginning
    double gravity = 0;           // downward, in units a second squared
    double growth = 0;            // change of the size per second
    double drag = 0;              // share of the sideways speed that is lost per second
    double max_fall_speed = 1e9;  // a low value makes feathers and fluff sink slowly
    double angle = 0;             // rotation of stars and scraps, in radians
    double spin = 0;              // change of the angle, in radians a second
    double sway = 0;              // highest speed of the swaying from side to side
    double delay = 0;             // seconds until the particle appears and begins to move
    std::string_view text = {};   // for the kind `text`; must be a literal, because it isn't copied

    // Returns how visible the particle still is: 1 before it fades, 0 when it disappears.
    double visibility() const { return std::clamp(life / fade_seconds, 0.0, 1.0); }
};

// A word that rises and fades, such as "Perfect!".
struct FloatingWord {
    Vec2 at;
    std::string text;
    Colour colour;
    bool big = false;
    double t = 0;  // seconds since the word appeared; below 0 if it has yet to appear
};

// A ring that spreads where a finger touched.
struct Ripple {
    Vec2 at;
    double t = 0;  // seconds since the touch
    Colour colour = PALETTE.plum.with_alpha(0.35f);
    double width = 2, max_radius = 24;
};

struct Effects {
    static constexpr double WORD_SECONDS = 1.2, RIPPLE_SECONDS = 0.4;

    std::vector<Particle> particles;
    std::vector<FloatingWord> words;
    std::vector<Ripple> ripples;

    // Keeps a new word clear of other words that have just appeared nearby.
    struct WordSpacing {
        Vec2 near = {60, 60};  // largest distance at which another word counts as nearby
        double wait = 0.3;     // seconds by which each word nearby delays the new one
        double up = 10;        // units by which each word nearby raises the new one
        double aside = 0;      // units by which the new word moves to one side, left and right in turn
    } word_spacing;
    double word_size = 17, big_word_size = 24;   // font sizes
    Rect visible_area = {-1e9, -1e9, 2e9, 2e9};  // words stay between the left and right edges of this area
    bool words_are_frozen = false;               // whether words neither rise nor fade, as in some closing scenes
    double floor = 1e9;                          // y of the floor on which particles bounce

    // Adds a particle. The returned reference is valid until the next one is added.
    Particle& add(Particle particle);
    void add_word(Vec2 at, std::string text, Colour colour, bool big = false);
    // Adds a sleeper's "z", which sways and grows as it rises. It appears after `wait` seconds.
    Particle& add_snore(Vec2 at, Vec2 velocity, double size, double wait = 0);
    void add_ripple(Vec2 at);
    // Advances all effects by `dt` seconds, and removes those that have ended.
    void step(double dt);
};

}  // namespace tuft
