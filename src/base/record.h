// Building blocks for the records of the save file. A record lists its fields once, in `fields`. Reading, writing and
// snapshots all use that list, through base/record_json.h:
//
//     struct Walker {
//         double x = 0;                  // keeps this default if the file has no valid value for it
//         std::optional<Date> since;     // null in the file if there is no value
//         int hops = 0;
//         UnknownFields unknown_fields;  // optional: preserves what newer versions of the game have stored
//
//         template <class V>
//         void fields(V& v) {
//             v("x", x);
//             v("since", since);
//             v.omit_default("hops", hops);  // left out of new files while it has its default value
//         }
//     };
//
// A field that is missing in `fields` is never saved. Beside `v(key, field)` there are:
// - `v.omit_default(key, field)`, as above
// - `v.required(key, field)`: the record is invalid without this field, and lists drop invalid records
// - `v.required_name(key, choice, names)`: a required choice, which the file stores as a name instead of an index
// - `v.signed_int(key, field)`: an `int` that may be negative. A required `int` may be negative, too. All others are
//   clamped to 0 and above.
//
// If a record has a member function `void repair()`, it is called after reading.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace tuft {

// A bool that is stored as 1 or 0.
struct Flag {
    bool on = false;
    constexpr Flag(bool value = false) : on(value) {}
    constexpr operator bool() const { return on; }
};

// A set of names that keeps the order in which they were added.
class NameSet {
public:
    NameSet() = default;
    explicit NameSet(std::vector<std::string> unique_names) : names_(std::move(unique_names)) {}

    bool has(std::string_view name) const;
    // Adds a name. Returns false if the set already had it.
    bool add(std::string_view name);
    void clear() { names_.clear(); }
    bool empty() const { return names_.empty(); }
    size_t size() const { return names_.size(); }
    auto begin() const { return names_.begin(); }
    auto end() const { return names_.end(); }
    bool operator==(const NameSet&) const = default;

private:
    std::vector<std::string> names_;
};

// The members of a stored record that this version of the game doesn't know. They are written back unchanged.
struct UnknownFields {
    struct Member {
        std::string key;
        // The value as JSON text. It is empty for a known field with `omit_default`: such an entry only marks the place
        // that the field had in the file.
        std::string json;
    };
    std::vector<Member> members;  // in the order of the file
};

}  // namespace tuft
