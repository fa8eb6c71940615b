// Breaks saves the way that disks, old versions and curious players do, from a seed: the same seed breaks them the same way.
#pragma once
#include <string>

#include "base/json.h"
#include "base/random.h"
#include "rules/den/catalogue.h"

namespace tuft {

class Damage {
public:
    explicit Damage(uint32_t seed) : random_{seed} {}

    // One to six faults: in the document's values for most, in the bytes of the file for the others.
    std::string done_to(const std::string& save) {
        Json document = parse_json(save);
        const bool in_bytes = pick(4) == 0;
        const size_t faults = 1 + pick(6);
        if (!in_bytes)
            for (size_t i = 0; i < faults && document.is_object() && !document.empty(); i++) break_value(document, pick(100) != 0);
        std::string text = json_text(document);
        if (in_bytes)
            for (size_t i = 0; i < faults && !text.empty(); i++) break_bytes(text);
        // Marks that no JSON value can stand for.
        replace(text, "\"<huge>\"", pick(2) ? "1e999" : "-1e99999");
        replace(text, "\"<deep>\"", std::string(10000, '[') + std::string(10000, ']'));
        replace(text, "\"<deeper>\"", nested(pick(400)));
        return text;
    }

private:
    size_t pick(size_t n) { return size_t(random_() * double(n)); }

    // Any value in the tree, all the way down.
    void break_value(Json& value, bool go_on) {
        if (value.empty() || !go_on) {
            value = broken(value);
        } else if (value.is_array()) {
            value = break_one(Json::Array(value.begin(), value.end()), [](Json& entry) -> Json& { return entry; });
        } else {
            value = break_one(value.items(), [](Json::Member& member) -> Json& { return member.value; });
        }
    }
    template <class All>
    All break_one(All all, auto value_of) {
        const size_t at = pick(all.size());
        const auto copy = all[at];
        switch (pick(12)) {
            case 0: all.erase(all.begin() + std::ptrdiff_t(at)); break;
            case 1: all.push_back(copy); break;
            default: break_value(value_of(all[at]), pick(6) != 0);
        }
        return all;
    }

    Json broken(const Json& old) {
        static const Json VALUES[] = {nullptr, true, false, 0, -1, 1, 7, 99, -0.0, 0.5, 2.9, 1e-300, -1e-300, 1e300, -1e300, 5e-324, 8.64e15, 9.1e15, 2147483647,
                                      2147483648.0, -2147483649.0, 4294967295.0, INT64_MAX, INT64_MIN, UINT64_MAX, "", "0", "-1", "12.5", "1e999", "nan", "word",
                                      "2024-02-30", "0100-00-01", "9999-13-01", "toy_yarn", Json::array(), Json::object(), Json::array({1, 2}), {{"x", 1}}, {{"0", 3}},
                                      "<huge>", "<deep>", "<deeper>"};
        if (old.is_number() && pick(3) == 0) return number_or_zero(old) * -1000;
        return VALUES[pick(std::size(VALUES))];
    }

    void break_bytes(std::string& text) {
        const size_t at = pick(text.size());
        switch (pick(4)) {
            case 0: text.resize(at); break;
            case 1: text.erase(at, 1 + pick(40)); break;
            case 2: {
                const size_t from = pick(text.size()), length = pick(200);
                text.insert(at, text.substr(from, length));
                break;
            }
            default: text[at] = char(text[at] ^ (1 << pick(8)));
        }
    }

    static void replace(std::string& text, const std::string& mark, const std::string& with) {
        for (size_t at = 0; (at = text.find(mark, at)) != text.npos; at += with.size()) text.replace(at, mark.size(), with);
    }
    static std::string nested(size_t depth) {
        std::string text;
        for (size_t i = 0; i < depth; i++) text += i % 2 ? "[" : "{\"a\":";
        text += "1";
        for (size_t i = depth; i-- > 0;) text += i % 2 ? "]" : "}";
        return text;
    }

    Mulberry32 random_;
};

}  // namespace tuft
