// What flies about for a moment and changes nothing: particles, floating words, ripples under a finger. The rules make them, since
// their chance belongs to the run; games/common/hud_parts.h draws them.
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
    dust,   // a puff that swells while it fades
    ring,   // a ripple seen from the side
    heart,
    star,
    scrap,  // fluff, wool or paper that tumbles
    text,   // a word that drifts and wears a rim, `size` high: a sleeper's "z", a note "♪"
};

struct Particle {
    ParticleKind kind = ParticleKind::drop;
    Vec2 at = {}, velocity = {};  // units, units a second
    double size = 4;
    Colour colour = "#FFFFFF";
    double life = 1;              // seconds left; it fades over them
    double full_life = 0;         // what life began with; 0: the same as life
    double gravity = 0;           // downward, units a second squared
    double growth = 0;            // size a second
    double drag = 0;              // the share of its sideways speed that it loses a second
    double max_fall_speed = 1e9;  // it never falls faster: feathers and fluff
    double angle = 0, spin = 0;
    double sway = 0;              // it drifts to and fro, so many units a second
    double delay = 0;             // seconds until it sets off; nobody sees it before
    std::string_view text = {};   // of a `text`; it isn't copied, so it has to be a literal

    double fade() const { return std::clamp(life / full_life, 0.0, 1.0); }
};

struct FloatingWord {
    Vec2 at;
    std::string text;
    Colour colour;
    bool big = false;
    double t = 0;  // below 0 it still waits its turn
};

struct Ripple {
    Vec2 at;
    double t = 0;
    Colour colour = PALETTE.plum.with_alpha(0.35f);
    double width = 2, max_radius = 24;
};

struct Effects {
    static constexpr double WORD_SECONDS = 1.2, RIPPLE_SECONDS = 0.4;

    std::vector<Particle> particles;
    std::vector<FloatingWord> words;
    std::vector<Ripple> ripples;

    // How a word makes room for the young ones near it: for each of them it waits so long and starts so much higher, and to one side.
    struct WordSpacing {
        Vec2 near = {60, 60};
        double wait = 0.3, up = 10, aside = 0;
    } word_spacing;
    double word_size = 17, big_word_size = 24;
    Rect visible_area = {-1e9, -1e9, 2e9, 2e9};  // what can be seen: no word leaves it to a side
    bool words_are_frozen = false;  // they stay as they are: in the closing scenes of some games
    double floor = 1e9;             // particles bounce on it

    Particle& add(Particle particle);
    // A word that rises.
    void add_word(Vec2 at, std::string text, Colour colour, bool big = false);
    // A sleeper's "z": it sways upward, and grows.
    Particle& add_snore(Vec2 at, Vec2 v, double size, double wait = 0);
    void add_ripple(Vec2 at);
    void step(double dt);
};

}  // namespace tuft
