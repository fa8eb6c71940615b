// The table of all sound effects.
#include "sound/audio.h"

namespace tuft {

// Each row is found by the text in its first column. find_sound compares it exactly, including
// case, so renaming a tag here also means changing the ALIASES that lead to it. No two rows share
// a tag; of two equal ones, only the upper could be found by name. The array is static, so
// pointers to its rows stay valid while the program runs.
static constexpr SoundTag TAGS[] = {
    // tag     gap in ms, pitch variation, volume, number of variants, description
    {"brrrt",     600, 0.05, 1.00, 4, "trill: the Fip's hello / happy sound"},
    {"purr",     1500, 0.04, 1.00, 2, "purr (one-shot; loop via Audio.loop('purr'))"},
    {"meow",     5000, 0.04, 0.55, 3, "soft meow: rare (a brrrt plays inside the cooldown)"},
    {"chirp",     300, 0.07, 0.90, 3, "short 'mrp!'"},
    {"chatter",   700, 0.05, 0.80, 2, "bird-watching chatter"},
    {"yawn",     4000, 0.04, 0.90, 2, "yawn (variant 2 ends in a squeak)"},
    {"sneeze",   3000, 0.05, 0.90, 2, "tiny sneeze"},
    {"crunch",    110, 0.08, 0.90, 3, "eating"},
    {"lap",       180, 0.08, 0.90, 3, "drinking"},
    {"pounce",    150, 0.06, 1.00, 3, "soft thump"},
    {"land",      120, 0.06, 0.90, 2, "soft landing"},
    {"thump",     120, 0.05, 1.00, 2, "heavier thump"},
    {"hop",       120, 0.06, 0.90, 2, "jump whoosh"},
    {"swat",       85, 0.08, 0.90, 3, "paw swish + tap"},
    {"scratch",   250, 0.06, 0.90, 2, "scratching post"},
    {"rustle",    200, 0.08, 0.90, 3, "box / paper"},
    {"boing",     150, 0.06, 0.90, 2, "feather spring"},
    {"bell",      120, 0.04, 0.90, 3, "toy bell"},
    {"roll",      400, 0.06, 0.90, 2, "yarn rolling"},
    {"squeak",    120, 0.06, 0.90, 2, "rubber duck"},
    {"footsteps", 250, 0.06, 0.90, 2, "soft pads"},
    {"flap",      400, 0.05, 0.90, 2, "cat flap"},
    {"tweet",     250, 0.06, 0.80, 4, "window bird"},
    {"flutter",  1500, 0.06, 0.90, 2, "birds fly off"},
    {"drip",       80, 0.12, 0.90, 3, "water drip"},
    {"splash",    300, 0.06, 0.90, 2, "splash"},
    {"tap",        40, 0.03, 0.90, 2, "UI tap"},
    {"pick",       60, 0.03, 0.90, 1, "UI pick up"},
    {"drop",       60, 0.04, 0.90, 1, "UI put down"},
    {"buy",       200, 0.00, 0.90, 2, "UI bought"},
    {"coin",       60, 0.02, 0.90, 2, "biscuit / coin"},
    {"star",       60, 0.02, 0.90, 3, "star sparkle"},
    {"win",      1500, 0.00, 0.90, 2, "level won"},
    {"fail",      300, 0.02, 0.90, 2, "soft fail / not yet"},
    {"hmm",       150, 0.04, 0.90, 2, "curious 'hmm?'"},
    {"caught",    400, 0.02, 0.90, 1, "caught (soft)"},
    {"crash",     300, 0.06, 0.90, 2, "things tumble (gentle)"},
};

// Other names for some effects, each with its tag. Mini-games and programs that drive the game use them.
static constexpr std::pair<std::string_view, std::string_view> ALIASES[] = {
    {"thud", "thump"},      {"jump", "hop"},      {"nope", "fail"},      {"birds", "tweet"},  {"flyoff", "flutter"},
    {"trill", "brrrt"},     {"eat", "crunch"},    {"drink", "lap"},      {"footstep", "footsteps"}, {"steps", "footsteps"},
    {"ui_tap", "tap"},      {"soft_fail", "fail"}, {"sparkle", "star"},  {"bird", "tweet"},
};

std::span<const SoundTag> sound_tags() { return TAGS; }

// Translates an alias to its tag first, then searches the table for that tag. For example, "thud"
// becomes "thump", whose row is returned, while "purr" matches no alias and is looked up as it is.
// The result points into TAGS, so the caller must not delete it.
const SoundTag* find_sound(std::string_view name) {
    // The loop runs on after a match. No alias leads to another alias, so the name changes at most
    // once. An alias spelled like a tag would hide that tag's row.
    for (const auto& [alias, tag] : ALIASES)
        if (alias == name) name = tag;
    for (const SoundTag& entry : TAGS)
        if (entry.tag == name) return &entry;
    // Reached for an unknown or empty name, so callers have to check for null.
    return nullptr;
}

}  // namespace tuft
