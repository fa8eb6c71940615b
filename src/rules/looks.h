// The looks of the Fip and its human, and the tables of all options. The index of an option is always valid, so code
// can use it without a check:
//     c.fillStyle = COAT_COLOURS[look.base_colour].colour;
//     if (look.pattern == Pattern::tuxedo) …
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/colour.h"
#include "base/random.h"

namespace tuft {

// An index into a table with `Size` entries. `As` is the type in which code reads it: int, or an enum with a value for
// each entry.
template <int Size, class As = int>
class Choice {
public:
    static constexpr int size = Size;

    constexpr Choice(As value = As(0)) { set(int(value)); }
    constexpr operator As() const { return As(index_); }
    constexpr int index() const { return index_; }
    // Returns false and changes nothing if the index is out of range.
    constexpr bool set(int index) {
        if (index < 0 || index >= Size) return false;
        index_ = uint8_t(index);
        return true;
    }

private:
    uint8_t index_ = 0;
};

enum class Pattern : uint8_t { solid, tabby, patches, tuxedo, bicolour, points, socks, spots };
enum class Ears : uint8_t { pointy, round, folded, tufted };
enum class Tail : uint8_t { long_tail, plume, bob };
enum class Build : uint8_t { slim, classic, chunky };
enum class FaceMark : uint8_t { none, blaze, mask, freckles, eyebrow };
enum class Accessory : uint8_t { none, bow, bandana, flower, glasses, party_hat, crown };
enum class Trait : uint8_t { chaotic, cuddly, sleepy, curious, sneaky };

// The look of a Fip. The default is a grey and white, cuddly Fip named Biscuit.
struct FipLook {
    Choice<10> base_colour = 4;         // index into COAT_COLOURS
    Choice<8, Pattern> pattern = Pattern::bicolour;
    Choice<10> mark_colour = 0;         // index into COAT_COLOURS
    Choice<10> second_mark_colour = 8;  // index into COAT_COLOURS; only for Pattern::patches
    Choice<6> left_eye = 1;             // index into EYES
    Choice<6> right_eye = 1;            // index into EYES
    Choice<4> nose = 0;                 // index into NOSES
    Choice<4, Ears> ears = Ears::pointy;
    Choice<2> fluff = 0;                // index into FLUFF
    Choice<3, Tail> tail = Tail::long_tail;
    Choice<3, Build> build = Build::classic;
    Choice<5, FaceMark> face = FaceMark::none;
    Choice<7, Accessory> accessory = Accessory::none;
    Choice<7> collar = 0;               // index into COLLARS, or NO_COLLAR
    Choice<12> name_prefix = 0;         // index into NAME_PREFIXES
    Choice<36> name = 0;                // index into NAMES
    Choice<5, Trait> trait = Trait::cuddly;

    bool operator==(const FipLook&) const = default;

    // The share code depends on the order of these fields.
    template <class V>
    void fields(V& v) {
        v.required("base", base_colour), v.required("pat", pattern);
        v.required("mark", mark_colour), v.required("mark2", second_mark_colour);
        v.required("eyeL", left_eye), v.required("eyeR", right_eye), v.required("nose", nose), v.required("ears", ears);
        v.required("fluff", fluff), v.required("tail", tail), v.required("build", build), v.required("face", face);
        v.required("acc", accessory), v.required("collar", collar), v.required("pre", name_prefix);
        v.required("name", name), v.required("trait", trait);
    }
};

inline constexpr int NO_COLLAR = 6;

// The look of the human.
struct HumanLook {
    Choice<7> hair_style = 0;   // index into HAIR_STYLES
    Choice<3> facial_hair = 0;  // index into FACIAL_HAIR
    Choice<2> glasses = 0;      // index into HUMAN_GLASSES
    Choice<6> hair_colour = 0;  // index into HAIRS
    Choice<6> top_colour = 0;   // index into TOPS
    Choice<5> skin = 1;         // index into SKINS

    bool operator==(const HumanLook&) const = default;

    template <class V>
    void fields(V& v) {
        v("hstyle", hair_style), v("hface", facial_hair), v("hglasses", glasses), v("hair", hair_colour);
        v("top", top_colour), v("skin", skin);
    }
};

// A look consists of choices, such as the colour of the left eye. The following functions find a choice by its key in
// fields(): "eyeL", "hstyle" and so on.

// Returns the index of the option that the look has for this choice, or nullopt for an unknown key.
std::optional<int> choice_index(const FipLook& look, std::string_view key);
std::optional<int> choice_index(const HumanLook& look, std::string_view key);
// Selects an option for this choice. Returns false and changes nothing if the key is unknown or the index is out of
// range.
bool set_look_choice(FipLook& look, std::string_view key, int index);
bool set_look_choice(HumanLook& look, std::string_view key, int index);
// Returns the number of options for this choice, or 0 for an unknown key.
int choice_count(std::string_view key);
// Returns the keys of the 17 choices in FipLook, in the order of the share code.
std::span<const std::string_view> fip_choice_keys();

// Returns the name with its prefix: "Sir Biscuit".
std::string fip_name(const FipLook& look);

// Returns the look as a code that players can share: "fip-" and 19 digits in base 36.
std::string encode_fip(const FipLook& look);
// Reads a share code, also in capital letters, with a "#" in front or without "fip-". Returns nullopt if the code isn't
// valid.
std::optional<FipLook> decode_fip(std::string_view code);

// The following functions take the player's stars over all games, because some accessories have to be unlocked with
// stars.

bool can_wear(Accessory accessory, double stars);
// Returns a copy of `other`, the look of a Fip that the player saw or received. If the player hasn't unlocked its
// accessory, the copy has the accessory of `own`.
FipLook copied_look(const FipLook& other, const FipLook& own, double stars);
// Returns a random look that the player could also choose by hand. Eyes of the same colour, and faces without a mark,
// are more likely than others.
FipLook random_look(const Random& random, double stars);

// ---- The tables

struct NamedColour {
    std::string_view name;
    Colour colour;
};
inline constexpr std::array<NamedColour, 10> COAT_COLOURS = {{
    {"White", "#FFFFFF"}, {"Cream", "#F6E3C4"}, {"Ginger", "#F2A65A"}, {"Marmalade", "#D9772B"}, {"Grey", "#9A9CA8"},
    {"Silver", "#C4C7CF"}, {"Blue", "#7C8597"}, {"Chocolate", "#7A5236"}, {"Midnight", "#3A3442"}, {"Lilac", "#C9B7CC"},
}};
inline constexpr std::array<NamedColour, 6> EYES = {{
    {"Green", "#7CC36E"}, {"Gold", "#E9C46A"}, {"Blue", "#5FB3D9"}, {"Copper", "#D98B3A"}, {"Hazel", "#A8A050"}, {"Lilac", "#B48FD9"},
}};
inline constexpr std::array<NamedColour, 4> NOSES = {{
    {"Pink", "#F48FAA"}, {"Rose", "#D9778E"}, {"Liquorice", "#3B2A40"}, {"Brick", "#B5654A"},
}};

inline constexpr std::array<std::string_view, 8> PATTERNS = {
    "Solid", "Tabby", "Patches", "Tuxedo", "Bicolour", "Points", "Socks", "Spots"};
inline constexpr std::array<std::string_view, 4> EARS = {"Pointy", "Round", "Folded", "Tufted"};
inline constexpr std::array<std::string_view, 2> FLUFF = {"Sleek", "Fluffy"};
inline constexpr std::array<std::string_view, 3> TAILS = {"Long", "Plume", "Bob"};
inline constexpr std::array<std::string_view, 3> BUILDS = {"Slim", "Classic", "Chunky"};
inline constexpr std::array<std::string_view, 5> FACES = {"None", "Blaze", "Mask", "Freckles", "Eyebrow spot"};

struct AccessoryInfo {
    std::string_view name;
    int stars_needed = 0;  // stars over all games that unlock the accessory
};
inline constexpr std::array<AccessoryInfo, 7> ACCESSORIES = {{
    {"None"}, {"Bow"}, {"Bandana"}, {"Flower"}, {"Glasses"}, {"Party hat", 5}, {"Crown", 12},
}};
inline constexpr std::array<Colour, 6> COLLARS = {"#F2A7B8", "#5DAE8B", "#E9B44C", "#6B3E75", "#5FB3D9", "#E0565B"};

inline constexpr std::array<std::string_view, 12> NAME_PREFIXES = {
    "", "Sir", "Lady", "Captain", "Little", "Professor", "Princess", "Mr", "Mrs", "Duke", "Baby", "Big"};
inline constexpr std::array<std::string_view, 36> NAMES = {
    "Biscuit", "Pickles", "Mochi",  "Pudding", "Bean",   "Noodle", "Waffles", "Pebble", "Muffin", "Toast",  "Socks", "Pip",
    "Nugget",  "Crumpet", "Dumpling", "Marmalade", "Bramble", "Teacake", "Sprout", "Custard", "Tofu", "Wombat", "Fudge", "Pumpkin",
    "Clover",  "Smudge",  "Button", "Scone",   "Figgy",  "Bun",    "Puddle",  "Kipper", "Maple",  "Ziggy",  "Moss",  "Pom"};

struct TraitInfo {
    std::string_view name, blurb;
};
inline constexpr std::array<TraitInfo, 5> TRAITS = {{
    {"Chaotic", "Lives to knock things over. The tail never stops."},
    {"Cuddly", "Purrs at the slightest excuse."},
    {"Sleepy", "Professional napper. Eyes always half shut."},
    {"Curious", "Tilts their head at everything."},
    {"Sneaky", "Moves like a shadow. Tail low and slow."},
}};

// A ready-made coat.
struct Preset {
    static constexpr int KEEP = -1;  // special mark colour: keeps the look's own

    std::string_view name;
    int base_colour;
    Pattern pattern;
    int mark_colour, second_mark_colour;
    int nose, left_eye, right_eye;

    // Returns `look` with this coat, nose and eyes, and without a mark on the face. Everything else stays the same.
    FipLook applied_to(FipLook look) const;
};
inline constexpr std::array<Preset, 8> PRESETS = {{
    {"Grey & white", 4, Pattern::bicolour, 0, Preset::KEEP, 0, 1, 1},
    {"Ginger tabby", 2, Pattern::tabby, 3, Preset::KEEP, 1, 0, 0},
    {"Midnight", 8, Pattern::solid, Preset::KEEP, Preset::KEEP, 2, 1, 1},
    {"Silver tabby", 5, Pattern::tabby, 6, Preset::KEEP, 1, 2, 2},
    {"Calico", 0, Pattern::patches, 2, 8, 0, 0, 0},
    {"Siamese", 1, Pattern::points, 7, Preset::KEEP, 3, 2, 2},
    {"Tuxedo", 8, Pattern::tuxedo, 0, Preset::KEEP, 0, 0, 0},
    {"Snow", 0, Pattern::solid, Preset::KEEP, Preset::KEEP, 0, 2, 5},
}};

inline constexpr std::array<std::string_view, 7> HAIR_STYLES = {
    "Short", "Bob", "Long", "Bun", "Curly", "Ponytail", "Buzz"};
inline constexpr std::array<std::string_view, 3> FACIAL_HAIR = {"None", "Beard", "Moustache"};
inline constexpr std::array<std::string_view, 2> HUMAN_GLASSES = {"None", "Glasses"};
inline constexpr std::array<Colour, 6> HAIRS = {"#5A3B2B", "#E6C27A", "#26222B", "#C9602F", "#F2A7B8", "#B9B4C2"};
inline constexpr std::array<Colour, 6> TOPS = {"#6B3E75", "#5FB3D9", "#F2A7B8", "#5DAE8B", "#E9B44C", "#E0565B"};
inline constexpr std::array<Colour, 5> SKINS = {"#FBE0CC", "#EBC09C", "#C98E62", "#8D5A3B", "#5E3B27"};

}  // namespace tuft
