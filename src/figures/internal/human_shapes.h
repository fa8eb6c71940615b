// The human's shapes, as paths and marks that every drawing of the human shares. Head shapes are in head units around the middle of the head;
// body shapes stand on the floor point of the seated human. What is called a path only builds one.
#pragma once
#include <span>
#include <vector>

#include "canvas/ctx.h"
#include "rules/looks.h"

namespace tuft {

namespace human {

inline constexpr Colour CHAIR = "#B78CC2", CHAIR_ARM = "#A67AB2", CHAIR_FEET = "#5A3B2B", TROUSERS = "#4A5A7A", SHOES = "#3B2A40", IRIS = "#6B4A3A",
                        HAIR_TIE = "#E0565B", WAND = "#6B3E75", PHONE = "#2B2B36", PHONE_SCREEN = "rgb(150,220,255)";
inline constexpr Colour TOYS[] = {"#F2A7B8", "#5FB3D9", "#E9B44C"};

constexpr Colour skin_shadow(Colour skin) { return mix(skin, "#9A4A50", 0.22); }
// As it is painted: darker than chosen where it would be one colour with dark skin.
Colour hair_colour(const HumanLook& look);

enum class Hair : uint8_t { short_cut, bob, long_hair, bun, curly, ponytail, buzz };
inline Hair hair_of(const HumanLook& look) { return Hair(look.hair_style.index()); }
constexpr bool frames_face(Hair hair) { return hair == Hair::bob || hair == Hair::long_hair; }
constexpr bool covers_ears(Hair hair) { return frames_face(hair) || hair == Hair::curly; }

// ---- body ----
void torso_path(Ctx& c);
// Hem, collar and folds of the jumper, inside the torso.
void torso_marks(Ctx& c, Colour top, double line_width);
void chair_back_marks(Ctx& c);

// ---- head ----
void face_path(Ctx& c);
void beard_path(Ctx& c, Hair hair);  // moustache and all. It grows out of the hair; beside a buzz cut it ends at the ear
void beard_side_path(Ctx& c, Hair hair);
void moustache_path(Ctx& c);
constexpr double mouth_offset(const HumanLook& look) { return look.facial_hair ? 2 : 0; }  // below a moustache
void bob_shell_path(Ctx& c);
void long_shell_path(Ctx& c);
void ponytail_path(Ctx& c);  // hangs from (0, 0), where it is tied
void swept_fringe_path(Ctx& c);
// Of the bob and of long hair: four locks on the forehead, and one down each side of the face.
void framing_hair_path(Ctx& c, bool is_long);
void framing_hair_side_path(Ctx& c, bool is_long);
enum class View : uint8_t { front, side, behind };
void buzz_cut(Ctx& c, View from, Colour hair);  // painted whole, on the head's shape

// Curls that lie close together: one outline around them all.
struct Curl {
    Vec2 at;
    double r;
};
void curls(Ctx& c, std::span<const Curl> which, Colour hair);
std::vector<Curl> curly_ring(double lowest = 30);  // around the head, down to this y

struct Strand {
    Vec2 from, over, to;
};
std::span<const Strand> fringe_strands(Hair hair);
void strands(Ctx& c, std::span<const Strand> which, Colour colour, double width);
void fringe_shine(Ctx& c, double width);

// An iris that looks straight ahead from (x, y), with its pupil and two glints.
void iris(Ctx& c, double x, double y);
void glasses(Ctx& c, Colour frame, double frame_width, double glint_width, bool temples);

// The string from a wand's top to its toys, which dangle at `tip`; three hearts that rise above a head whose hair
// is so much higher than most.
void wand_string(Ctx& c, Vec2 top, Vec2 tip, double t);
void hearts(Ctx& c, double t, double hair);

enum class Brows : uint8_t { relaxed, suspicious, scolding };
void brows(Ctx& c, Brows how, Colour colour, double width);

}  // namespace human

}  // namespace tuft
