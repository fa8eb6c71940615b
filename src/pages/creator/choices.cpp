#include "pages/creator/choices.h"

namespace tuft {

namespace {

// A mark in the face has the colour of the coat's; a plain coat has none, so it is chosen beside the face then.
constexpr bool patched(const FipLook& look) { return look.pattern == Pattern::patches; }
constexpr bool marked(const FipLook& look) { return look.pattern != Pattern::solid && !patched(look); }
constexpr bool marked_face_only(const FipLook& look) {
    return look.pattern == Pattern::solid && look.face != FaceMark::none;
}

constexpr ChoiceRow COAT[] = {
    {"Quick looks", ""},
    {"Main colour", "base"},
    {"Pattern", "pat"},
    {"Marking colour", "mark", marked},
    {"Patch colour 1", "mark", patched},
    {"Patch colour 2", "mark2", patched},
};
constexpr ChoiceRow FACE[] = {
    {"Left eye", "eyeL"},
    {"Right eye", "eyeR"},
    {"Nose", "nose"},
    {"Face marking", "face"},
    {"Marking colour", "mark", marked_face_only},
};
constexpr ChoiceRow SHAPE[] = {{"Ears", "ears"}, {"Fur", "fluff"}, {"Tail", "tail"}, {"Build", "build"}};
constexpr ChoiceRow STYLE[] = {{"Collar", "collar"}, {"Accessory", "acc"}};
constexpr ChoiceRow NAME[] = {{"Title", "pre"}, {"Name", "name"}, {"Personality", "trait"}};
constexpr ChoiceRow HUMAN[] = {
    {"Hairstyle", "hstyle"}, {"Hair colour", "hair"}, {"Facial hair", "hface"}, {"Glasses", "hglasses"}, {"Jumper", "top"}, {"Skin", "skin"},
};

Option option(std::string_view name) { return {std::string(name)}; }
Option option(const NamedColour& colour) { return {std::string(colour.name), colour.colour}; }
Option option(Colour colour) { return {"", colour}; }
Option option(const AccessoryInfo& accessory) { return {std::string(accessory.name), {}, accessory.stars_needed}; }
Option option(const TraitInfo& trait) { return {std::string(trait.name)}; }

std::vector<Option> all_of(const auto& table) {
    std::vector<Option> all;
    for (const auto& entry : table) all.push_back(option(entry));
    return all;
}

}  // namespace

std::span<const CreatorTab> creator_tabs() {
    static constexpr CreatorTab TABS[] = {{"Coat", COAT}, {"Face", FACE}, {"Shape", SHAPE}, {"Style", STYLE}, {"Name", NAME}, {"Human", HUMAN}};
    return TABS;
}

const std::vector<Option>& options_of(std::string_view key) {
    struct Known {
        std::string_view key;
        std::vector<Option> options;
    };
    static const std::vector<Known> ALL = [] {
        std::vector<Known> all = {
            {"base", all_of(COAT_COLOURS)}, {"mark", all_of(COAT_COLOURS)},      {"mark2", all_of(COAT_COLOURS)},
            {"pat", all_of(PATTERNS)},      {"eyeL", all_of(EYES)},              {"eyeR", all_of(EYES)},
            {"nose", all_of(NOSES)},        {"face", all_of(FACES)},             {"ears", all_of(EARS)},
            {"fluff", all_of(FLUFF)},       {"tail", all_of(TAILS)},             {"build", all_of(BUILDS)},
            {"collar", all_of(COLLARS)},    {"acc", all_of(ACCESSORIES)},        {"pre", all_of(NAME_PREFIXES)},
            {"name", all_of(NAMES)},        {"trait", all_of(TRAITS)},           {"hstyle", all_of(HAIR_STYLES)},
            {"hface", all_of(FACIAL_HAIR)}, {"hglasses", all_of(HUMAN_GLASSES)}, {"hair", all_of(HAIRS)},
            {"top", all_of(TOPS)},          {"skin", all_of(SKINS)},
        };
        for (Known& known : all)
            if (known.key == "pre") known.options[0].text = "No title";
        return all;
    }();
    static const std::vector<Option> NONE;
    for (const Known& known : ALL)
        if (known.key == key) return known.options;
    return NONE;
}

}  // namespace tuft
