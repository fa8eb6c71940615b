// Colours, shapes and details that several drawings of the human share.
//
// A function whose name ends in _path only builds a path. For shapes of the head, (0, 0) is the centre of the head. For
// shapes of the body, (0, 0) is the point on the floor under the seated human.
#pragma once
#include <span>
#include <vector>

#include "canvas/ctx.h"
#include "rules/looks.h"

namespace tuft {

namespace human {

inline constexpr Colour CHAIR = "#B78CC2", CHAIR_ARM = "#A67AB2", CHAIR_FEET = "#5A3B2B";
inline constexpr Colour TROUSERS = "#4A5A7A", SHOES = "#3B2A40", IRIS = "#6B4A3A", HAIR_TIE = "#E0565B";
inline constexpr Colour WAND = "#6B3E75", PHONE = "#2B2B36", PHONE_SCREEN = "rgb(150,220,255)";
inline constexpr Colour TOYS[] = {"#F2A7B8", "#5FB3D9", "#E9B44C"};

constexpr Colour skin_shadow(Colour skin) { return mix(skin, "#9A4A50", 0.22); }
// Returns the colour in which to draw the hair. This is the colour that the player has chosen, or a darker one if the
// chosen colour can hardly be told apart from dark skin.
Colour hair_colour(const HumanLook& look);

enum class Hair : uint8_t { short_cut, bob, long_hair, bun, curly, ponytail, buzz };
inline Hair hair_of(const HumanLook& look) { return Hair(look.hair_style.index()); }
constexpr bool frames_face(Hair hair) { return hair == Hair::bob || hair == Hair::long_hair; }
constexpr bool covers_ears(Hair hair) { return frames_face(hair) || hair == Hair::curly; }

// ---- body ----

void torso_path(Ctx& c);
// Draws the hem, the collar and the folds of the jumper. The caller clips them to the torso.
void torso_marks(Ctx& c, Colour top, double line_width);
void chair_back_marks(Ctx& c);

// ---- head ----

void face_path(Ctx& c);
// Build the path of a beard with a moustache, seen from the front and from the side. The beard begins under the hair.
// With a buzz cut, it begins lower, at the ear.
void beard_path(Ctx& c, Hair hair);
void beard_side_path(Ctx& c, Hair hair);
void moustache_path(Ctx& c);
// Returns how far the mouth is moved down to make room for a moustache or a beard.
constexpr double mouth_offset(const HumanLook& look) { return look.facial_hair ? 2 : 0; }

// Build the path of the hair behind the face, for a bob and for long hair.
void bob_shell_path(Ctx& c);
void long_shell_path(Ctx& c);
void ponytail_path(Ctx& c);  // builds a ponytail that hangs down from (0, 0)
void swept_fringe_path(Ctx& c);
// Build the path of the hair in front of the face, for a bob and for long hair: a fringe on the forehead, and hair that
// hangs down on both sides of the face.
void framing_hair_path(Ctx& c, bool is_long);
void framing_hair_side_path(Ctx& c, bool is_long);

enum class View : uint8_t { front, side, behind };
// Draws a buzz cut. The caller clips it to the head.
void buzz_cut(Ctx& c, View view, Colour hair);

struct Curl {
    Vec2 at;
    double r;
};
// Draws curls that overlap, with a single outline around them all.
void curls(Ctx& c, std::span<const Curl> curls, Colour hair);
// Returns a ring of curls around the head. Curls whose centre is lower than max_y are left out.
std::vector<Curl> curly_ring(double max_y = 30);

// A fine line in the hair: a quadratic curve.
struct Strand {
    Vec2 from, control, to;
};
std::span<const Strand> fringe_strands(Hair hair);
void draw_strands(Ctx& c, std::span<const Strand> strands, Colour colour, double width);
void fringe_shine(Ctx& c, double width);

// Draws the iris of an eye around (x, y), with its pupil and two highlights.
void iris(Ctx& c, double x, double y);
struct GlassesStyle {
    Colour frame;
    double frame_width = 1.8, glint_width = 1.4;
    bool shows_temples = true;  // the sidepieces, which some hair covers
};
void glasses(Ctx& c, const GlassesStyle& style);

// Draws the string of the feather wand from the tip of its stick to the toys, which dangle at `end`.
void wand_string(Ctx& c, Vec2 stick_tip, Vec2 end, double t);
// Draws three hearts that rise above the head. `extra_height` is the value that extra_hair_height() returns.
void rising_hearts(Ctx& c, double t, double extra_height);

enum class Brows : uint8_t { relaxed, suspicious, scolding };
void brows(Ctx& c, Brows shape, Colour colour, double width);

}  // namespace human

}  // namespace tuft
