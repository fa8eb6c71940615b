/*
 * Reads, changes, encodes and randomizes looks by walking the list of choices that each look gives
 * in its fields(). Lookups by key, share codes and random looks all go through for_each_choice(),
 * so the keys and their order are defined in one place. A share code is the version, the choice
 * indexes in that order and a check digit; decode_fip() reverses encode_fip() and refuses whatever
 * doesn't fit. Choice::set() does the range checks.
 */
#include "rules/looks.h"

#include <algorithm>
#include <vector>

#include "base/numbers.h"

namespace tuft {
namespace {

constexpr int CODE_VERSION = 1;
// Change this together with the number of fields in FipLook: decode_fip() refuses a code of any
// other length, and check_digit() relies on it to know where the check digit is.
constexpr size_t CODE_DIGITS = 19;  // the version, 17 choices and the check digit

// Returns whether a field allows as many options as its table has entries.
template <auto Field, class Table>
constexpr bool fits(const Table& table) {
    // Deduces the type of the Choice from the member pointer, so its size can be compared at
    // compile time without a look.
    const auto size_of = []<class Look, class C>(C Look::*) { return size_t(C::size); };
    return size_of(Field) == table.size();
}
// The list is kept by hand, so a new field with a table needs its own entry here.
static_assert(fits<&FipLook::base_colour>(COAT_COLOURS) && fits<&FipLook::mark_colour>(COAT_COLOURS) &&
              fits<&FipLook::second_mark_colour>(COAT_COLOURS) && fits<&FipLook::nose>(NOSES) &&
              fits<&FipLook::left_eye>(EYES) && fits<&FipLook::right_eye>(EYES) &&
              fits<&FipLook::pattern>(PATTERNS) && fits<&FipLook::ears>(EARS) &&
              fits<&FipLook::fluff>(FLUFF) && fits<&FipLook::tail>(TAILS) &&
              fits<&FipLook::build>(BUILDS) && fits<&FipLook::face>(FACES) &&
              fits<&FipLook::accessory>(ACCESSORIES) && fits<&FipLook::name_prefix>(NAME_PREFIXES) &&
              fits<&FipLook::name>(NAMES) && fits<&FipLook::trait>(TRAITS) &&
              fits<&HumanLook::hair_style>(HAIR_STYLES) && fits<&HumanLook::facial_hair>(FACIAL_HAIR) &&
              fits<&HumanLook::glasses>(HUMAN_GLASSES) && fits<&HumanLook::hair_colour>(HAIRS) &&
              fits<&HumanLook::top_colour>(TOPS) && fits<&HumanLook::skin>(SKINS),
              "every Choice in FipLook and HumanLook (rules/looks.h) must have as many options as its table has entries");
// `collar` is absent from the assertion above because it has 7 options for 6 colours: the extra
// index, 6, has no entry in COLLARS.
static_assert(NO_COLLAR == 6 && COLLARS.size() == NO_COLLAR,
              "in saves and share codes, 6 always means no collar: a new collar must be 7");

// Visits the fields of a look. Calls `visit(key, choice)` for each of them.
template <class Visit>
struct ChoiceVisitor {
    Visit visit;
    template <class C>
    void operator()(std::string_view key, C& choice) { visit(key, choice); }
    // Does the same as operator(). Both are needed because FipLook::fields() calls required() and
    // HumanLook::fields() calls the visitor directly.
    template <class C>
    void required(std::string_view key, C& choice) { visit(key, choice); }
};
// Calls `visit(key, choice)` for all choices of a look, in order. `visit` may change them.
template <class Look, class Visit>
void for_each_choice(Look& look, Visit visit) {
    ChoiceVisitor<Visit> visitor{visit};
    look.fields(visitor);
}

// Takes the look by value because fields() needs one that it can modify.
template <class Look>
std::optional<int> find_choice_index(Look look, std::string_view key) {
    std::optional<int> found;
    for_each_choice(look, [&](std::string_view name, auto& choice) {
        if (name == key) found = choice.index();
    });
    return found;
}

template <class Look>
bool set_choice(Look& look, std::string_view key, int index) {
    // Stays false both for an unknown key and for an index that set() refuses.
    bool is_set = false;
    for_each_choice(look, [&](std::string_view name, auto& choice) {
        if (name == key) is_set = choice.set(index);
    });
    return is_set;
}

// Computes the last digit of a share code from the digits before it. The digit reveals typing errors.
int check_digit(const std::vector<int>& digits) {
    int sum = 0;
    // Stops before the check digit, so the result is the same with or without it. The weights run
    // from 3 to 20, so swapping two different neighbouring digits changes the sum. The default
    // look gives 3 + 16 + 20 + 56 + 8 + 9 + 14 + 20 = 146, and 146 % 36 = 2.
    for (size_t i = 0; i < CODE_DIGITS - 1; i++) sum += digits[i] * int(i + 3);
    return sum % 36;
}

}  // namespace

std::optional<int> choice_index(const FipLook& look, std::string_view key) { return find_choice_index(look, key); }
std::optional<int> choice_index(const HumanLook& look, std::string_view key) { return find_choice_index(look, key); }
bool set_look_choice(FipLook& look, std::string_view key, int index) { return set_choice(look, key, index); }
bool set_look_choice(HumanLook& look, std::string_view key, int index) { return set_choice(look, key, index); }

int choice_count(std::string_view key) {
    int count = 0;
    const auto visit = [&](std::string_view name, auto& choice) {
        if (name == key) count = choice.size;
    };
    // Only the types of the choices matter here, so default looks will do. No key occurs in both
    // looks.
    FipLook fip;
    HumanLook human;
    for_each_choice(fip, visit);
    for_each_choice(human, visit);
    return count;
}

std::span<const std::string_view> fip_choice_keys() {
    // Built on the first call and never changed afterwards, so the returned span stays valid.
    static const std::vector<std::string_view> KEYS = [] {
        std::vector<std::string_view> keys;
        FipLook look;
        for_each_choice(look, [&](std::string_view key, auto&) { keys.push_back(key); });
        return keys;
    }();
    return KEYS;
}

std::string fip_name(const FipLook& look) {
    const std::string prefix(NAME_PREFIXES[size_t(look.name_prefix)]), name(NAMES[size_t(look.name)]);
    return prefix.empty() ? name : prefix + " " + name;
}

std::string encode_fip(const FipLook& look) {
    std::vector<int> digits = {CODE_VERSION};
    FipLook copy = look;
    for_each_choice(copy, [&]<class C>(std::string_view, C& choice) {
        static_assert(C::size <= 36,
                      "a Choice in FipLook can have at most 36 options, because a share code has only one digit for it");
        digits.push_back(choice.index());
    });
    digits.push_back(check_digit(digits));
    std::string code = "fip-";
    for (int digit : digits) code += to_base36(digit);
    return code;
}

// Returns the digits of a share code, without blanks around them, and without "#" and "fip-" in front.
static std::string_view strip_code(std::string_view code) {
    if (code.starts_with('#')) code.remove_prefix(1);
    // Without the cast, bytes of non-ASCII characters would be negative where char is signed, and
    // would count as blanks.
    const auto is_blank = [](char c) { return uint8_t(c) <= ' '; };
    while (!code.empty() && is_blank(code.front())) code.remove_prefix(1);
    while (!code.empty() && is_blank(code.back())) code.remove_suffix(1);

    const auto same_letter = [](char a, char b) { return base36_digit(a) == base36_digit(b); };  // ignores case
    // A code without "fip-" starts with the version digit 1, so its digits can't be mistaken for
    // this prefix.
    if (!std::ranges::equal(code.substr(0, 3), std::string_view("fip"), same_letter)) return code;
    code.remove_prefix(3);
    if (code.starts_with('-')) code.remove_prefix(1);
    return code;
}

std::optional<FipLook> decode_fip(std::string_view code) {
    std::vector<int> digits;
    for (char c : strip_code(code)) digits.push_back(base36_digit(c));
    const bool has_invalid_digit = std::ranges::find(digits, -1) != digits.end();
    // The length must be checked first: front(), back() and check_digit() read digits that a
    // shorter code doesn't have.
    if (digits.size() != CODE_DIGITS || has_invalid_digit) return {};
    if (digits.front() != CODE_VERSION || digits.back() != check_digit(digits)) return {};

    FipLook look;
    size_t next = 1;  // index of the next digit; the first one is the version
    bool is_valid = true;
    for_each_choice(look, [&](std::string_view, auto& choice) {
        // A digit can pass the checksum and still be too large for its choice, such as 12 for one
        // of 10 colours. The whole code is then refused.
        if (!choice.set(digits[next])) is_valid = false;
        next++;
    });
    return is_valid ? std::optional(look) : std::nullopt;
}

bool can_wear(Accessory accessory, double stars) { return stars >= ACCESSORIES[size_t(accessory)].stars_needed; }

FipLook copied_look(const FipLook& other, const FipLook& own, double stars) {
    FipLook look = other;
    if (!can_wear(look.accessory, stars)) look.accessory = own.accessory;
    return look;
}

FipLook random_look(const Random& random, double stars) {
    FipLook look;
    // A random number of 0.37 selects index 3 of 10. The choices draw in the order of fields(), so
    // reordering them changes the look that a given sequence of numbers produces.
    for_each_choice(look, [&](std::string_view, auto& choice) { choice.set(int(random() * choice.size)); });
    if (!can_wear(look.accessory, stars)) look.accessory = Accessory::none;
    // With evenly spread numbers, the eyes match in about 58% of looks: half are made equal here,
    // and a sixth of the rest match by chance.
    if (random() < 0.5) look.right_eye = look.left_eye;
    if (random() < 0.6) look.face = FaceMark::none;
    return look;
}

FipLook Preset::applied_to(FipLook look) const {
    look.base_colour = base_colour;
    look.pattern = pattern;
    look.nose = nose;
    look.left_eye = left_eye;
    look.right_eye = right_eye;
    look.face = FaceMark::none;
    // KEEP must not be assigned: a Choice made from −1 falls back to index 0, which would turn the
    // marks white.
    if (mark_colour != KEEP) look.mark_colour = mark_colour;
    if (second_mark_colour != KEEP) look.second_mark_colour = second_mark_colour;
    return look;
}

}  // namespace tuft
