// What stored records are made of. Each record names its fields once, and reading, writing and snapshots all walk that list:
//
//     struct Walker {
//         double x = 0;                // what is missing or broken in a file keeps the value that stands here
//         std::optional<Date> since;   // written as null where there is none
//         int hops = 0;
//         UnknownFields unknown_fields;  // keeps what this version of the game doesn't know
//
//         template <class V>
//         void fields(V& v) {
//             v("x", x);
//             v("since", since);
//             v.omit_default("hops", hops);    // only in the file once it differs from what stands here
//         }
//     };
//
// A field that `fields()` doesn't name is lost with every save.
// `v.required(key, field)` is for what a record is nothing without: a list leaves such a record out.
// `v.required_name(key, choice, table)` is the same for a choice that the file names by its word in a table.
// Counts (int) are never negative; `v.signed_int(key, field)` reads numbers of cells, which can be.
// A record with a member `void repair()` has it called once it was read. base/record_json.h reads and writes them.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace tuft {

// A yes or no that the file holds as 1 or 0.
struct Flag {
    bool on = false;
    constexpr Flag(bool value = false) : on(value) {}
    constexpr operator bool() const { return on; }
};

// Names without repeats, in the order in which they were added.
class NameSet {
public:
    NameSet() = default;
    explicit NameSet(std::vector<std::string> names) : names_(std::move(names)) {}  // that differ already

    bool has(std::string_view name) const;
    // False where it was there already.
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

// Members of a stored record that this version of the game doesn't know, as JSON text. They are written back as they came.
struct UnknownFields {
    struct Member {
        std::string key;
        std::string json;  // empty: the place of one of the record's own fields that `omit_default` names
    };
    std::vector<Member> members;
};

}  // namespace tuft
