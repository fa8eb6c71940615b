#include "pages/creator/choices.h"

namespace tuft {

namespace {

// These functions return whether a row for the colour of marks is shown. The marks on the coat and on the face have the
// same colour. The row for this colour is in the tab "Coat" if the coat has marks, and in the tab "Face" if only the
// face has one.
constexpr bool has_patches(const FipLook& look) { return look.pattern == Pattern::patches; }
constexpr bool has_one_mark_colour(const FipLook& look) { return look.pattern != Pattern::solid && !has_patches(look); }
constexpr bool has_mark_only_on_face(const FipLook& look) {
    return look.pattern == Pattern::solid && look.face != FaceMark::none;
}

constexpr ChoiceRow COAT[] = {
    {"Quick looks", ""},
    {"Main colour", "base"},
    {"Pattern", "pat"},
    {"Marking colour", "mark", has_one_mark_colour},
    {"Patch colour 1", "mark", has_patches},
    {"Patch colour 2", "mark2", has_patches},
};
constexpr ChoiceRow FACE[] = {
    {"Left eye", "eyeL"},
    {"Right eye", "eyeR"},
    {"Nose", "nose"},
    {"Face marking", "face"},
    {"Marking colour", "mark", has_mark_only_on_face},
};
constexpr ChoiceRow SHAPE[] = {{"Ears", "ears"}, {"Fur", "fluff"}, {"Tail", "tail"}, {"Build", "build"}};
constexpr ChoiceRow STYLE[] = {{"Collar", "collar"}, {"Accessory", "acc"}};
constexpr ChoiceRow NAME[] = {{"Title", "pre"}, {"Name", "name"}, {"Personality", "trait"}};
constexpr ChoiceRow HUMAN[] = {
    {"Hairstyle", "hstyle"},
    {"Hair colour", "hair"},
    {"Facial hair", "hface"},
    {"Glasses", "hglasses"},
    {"Jumper", "top"},
    {"Skin", "skin"},
};

Option to_option(std::string_view name) { return {.text = std::string(name)}; }
Option to_option(const NamedColour& colour) { return {.text = std::string(colour.name), .colour = colour.colour}; }
Option to_option(Colour colour) { return {.text = "", .colour = colour}; }
Option to_option(const AccessoryInfo& accessory) {
    return {.text = std::string(accessory.name), .stars_needed = accessory.stars_needed};
}
Option to_option(const TraitInfo& trait) { return {.text = std::string(trait.name)}; }

// Returns an option for each entry of a table from rules/looks.h.
std::vector<Option> to_options(const auto& table) {
    std::vector<Option> options;
    for (const auto& entry : table) options.push_back(to_option(entry));
    return options;
}

struct ChoiceOptions {
    std::string_view key;
    std::vector<Option> options;
};

std::vector<ChoiceOptions> make_choices() {
    std::vector<ChoiceOptions> choices = {
        {"base", to_options(COAT_COLOURS)},
        {"mark", to_options(COAT_COLOURS)},
        {"mark2", to_options(COAT_COLOURS)},
        {"pat", to_options(PATTERNS)},
        {"eyeL", to_options(EYES)},
        {"eyeR", to_options(EYES)},
        {"nose", to_options(NOSES)},
        {"face", to_options(FACES)},
        {"ears", to_options(EARS)},
        {"fluff", to_options(FLUFF)},
        {"tail", to_options(TAILS)},
        {"build", to_options(BUILDS)},
        {"collar", to_options(COLLARS)},
        {"acc", to_options(ACCESSORIES)},
        {"pre", to_options(NAME_PREFIXES)},
        {"name", to_options(NAMES)},
        {"trait", to_options(TRAITS)},
        {"hstyle", to_options(HAIR_STYLES)},
        {"hface", to_options(FACIAL_HAIR)},
        {"hglasses", to_options(HUMAN_GLASSES)},
        {"hair", to_options(HAIRS)},
        {"top", to_options(TOPS)},
        {"skin", to_options(SKINS)},
    };
    // The first title is an empty string, which stands for no title.
    for (ChoiceOptions& choice : choices)
        if (choice.key == "pre") choice.options[0].text = "No title";
    return choices;
}

}  // namespace

std::span<const CreatorTab> creator_tabs() {
    static constexpr CreatorTab TABS[] = {
        {"Coat", COAT}, {"Face", FACE}, {"Shape", SHAPE}, {"Style", STYLE}, {"Name", NAME}, {"Human", HUMAN}};
    return TABS;
}

const std::vector<Option>& options_of(std::string_view key) {
    static const std::vector<ChoiceOptions> CHOICES = make_choices();
    static const std::vector<Option> NO_OPTIONS;
    for (const ChoiceOptions& choice : CHOICES)
        if (choice.key == key) return choice.options;
    return NO_OPTIONS;
}

}  // namespace tuft
