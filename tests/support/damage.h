// Damages saves at random, as failing disks, other versions of the game and curious players do:
//
//     const std::string damaged = damaged_copy(FULL_SAVE, seed);
#pragma once
#include <string>

#include "base/json.h"
#include "base/random.h"
#include "rules/den/catalogue.h"

namespace tuft {

class SaveDamager {
public:
    explicit SaveDamager(uint32_t seed) : random_{seed} {}

    // Returns a copy of a save with one to six faults. In a quarter of all copies, bytes are damaged. In the others,
    // the text is valid JSON, but some of its values are wrong.
    std::string damage(const std::string& save) {
        const bool damages_bytes = one_in(4);
        const size_t fault_count = 1 + random_below(6);
        std::string text = damages_bytes ? json_text(parse_json(save)) : with_wrong_values(save, fault_count);
        if (damages_bytes)
            for (size_t i = 0; i < fault_count && !text.empty(); i++) damage_bytes(text);
        replace_placeholders(text);
        return text;
    }

private:
    size_t random_below(size_t limit) { return size_t(random_() * double(limit)); }
    // Returns true in one of n cases, on average.
    bool one_in(size_t n) { return random_below(n) == 0; }

    // ---- wrong values ----

    std::string with_wrong_values(const std::string& save, size_t fault_count) {
        Json document = parse_json(save);
        for (size_t i = 0; i < fault_count && document.is_object() && !document.empty(); i++) {
            const bool replace_all_of_it = one_in(100);
            damage_value(document, replace_all_of_it);
        }
        return json_text(document);
    }

    // Replaces a value by a wrong one, or damages something inside it if it is an object or an array.
    void damage_value(Json& value, bool replace_all_of_it) {
        const bool has_nothing_inside = value.empty();  // also true for numbers and text
        if (has_nothing_inside || replace_all_of_it) {
            value = wrong_value_for(value);
        } else if (value.is_array()) {
            const Json::Array entries(value.begin(), value.end());
            value = with_damaged_entry(entries, [](Json& entry) -> Json& { return entry; });
        } else {
            value = with_damaged_entry(value.items(), [](Json::Member& member) -> Json& { return member.value; });
        }
    }
    // Removes, doubles or damages one entry of an array, or one member of an object.
    template <class Entries>
    Entries with_damaged_entry(Entries entries, auto value_of) {
        const size_t i = random_below(entries.size());
        const auto copy = entries[i];
        switch (random_below(12)) {
            case 0: entries.erase(entries.begin() + std::ptrdiff_t(i)); break;
            case 1: entries.push_back(copy); break;
            default: {
                const bool replace_all_of_it = one_in(6);
                damage_value(value_of(entries[i]), replace_all_of_it);
            }
        }
        return entries;
    }

    Json wrong_value_for(const Json& old) {
        static const Json WRONG_VALUES[] = {
            nullptr, true, false,
            // numbers
            0, -1, 1, 7, 99, -0.0, 0.5, 2.9, 1e-300, -1e-300, 1e300, -1e300, 5e-324, 8.64e15, 9.1e15, 2147483647,
            2147483648.0, -2147483649.0, 4294967295.0, INT64_MAX, INT64_MIN, UINT64_MAX,
            // text
            "", "0", "-1", "12.5", "1e999", "nan", "word", "2024-02-30", "0100-00-01", "9999-13-01", "toy_yarn",
            // lists and objects
            Json::array(), Json::object(), Json::array({1, 2}), {{"x", 1}}, {{"0", 3}},
            // placeholders, see replace_placeholders()
            "<huge>", "<deep>", "<random depth>"};
        if (old.is_number() && one_in(3)) return number_or_zero(old) * -1000;
        return WRONG_VALUES[random_below(std::size(WRONG_VALUES))];
    }

    // Inserts numbers that are too large for a double, and very deep lists. The class Json can hold neither, so the
    // text has placeholders for them.
    void replace_placeholders(std::string& text) {
        const char* too_large_number = random_below(2) ? "1e999" : "-1e99999";
        const size_t random_depth = random_below(400);
        replace_all(text, "\"<huge>\"", too_large_number);
        replace_all(text, "\"<deep>\"", std::string(10000, '[') + std::string(10000, ']'));
        replace_all(text, "\"<random depth>\"", nested(random_depth));
    }
    static void replace_all(std::string& text, const std::string& old, const std::string& replacement) {
        for (size_t at = text.find(old); at != text.npos; at = text.find(old, at + replacement.size()))
            text.replace(at, old.size(), replacement);
    }
    // Returns a number within alternating objects and arrays, such as {"a":[1]} for a depth of 2.
    static std::string nested(size_t depth) {
        std::string opening, closing;
        for (size_t i = 0; i < depth; i++) {
            const bool is_object = i % 2 == 0;
            opening += is_object ? "{\"a\":" : "[";
            closing.insert(0, is_object ? "}" : "]");
        }
        return opening + "1" + closing;
    }

    // ---- damaged bytes ----

    // Cuts the file off, removes a part, repeats a part somewhere else, or changes one bit.
    void damage_bytes(std::string& text) {
        const size_t at = random_below(text.size());
        switch (random_below(4)) {
            case 0: text.resize(at); break;
            case 1: text.erase(at, 1 + random_below(40)); break;
            case 2: {
                const size_t from = random_below(text.size()), length = random_below(200);
                text.insert(at, text.substr(from, length));
                break;
            }
            default: text[at] = char(text[at] ^ (1 << random_below(8)));
        }
    }

    Mulberry32 random_;
};

// Returns a damaged copy of a save. The same seed always does the same damage.
inline std::string damaged_copy(const std::string& save, uint32_t seed) { return SaveDamager(seed).damage(save); }

}  // namespace tuft
