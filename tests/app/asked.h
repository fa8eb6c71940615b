// What scripts ask of pages and games, as tables: each operation is there, and its answer holds what they read of it.
//
//     constexpr Asked DRIP[] = {{"state", "[]", "caught goal fip.x"}, {"quit_button", "[]", "place"}};
//     ask_all(p, "game", DRIP);
#pragma once
#include <algorithm>
#include <span>
#include <sstream>

#include "app/player.h"

namespace tuft {

struct Asked {
    const char* op;
    const char* args = "[]";  // a number instead: nothing is asked, and so many frames pass
    // Fields of the record, or of each record in the list, which isn't empty then. Or "place": where to touch it; "number"; "true"; "list"; "none": an
    // empty one.
    const char* holds = "";
};

inline bool holds(const Json& value, const std::string& what) {
    if (what.empty()) return true;
    if (what == "true") return value == true;
    if (what == "number") return value.is_number();
    if (what == "none") return value.is_array() && value.empty();
    if (what == "list") return value.is_array() && !value.empty();
    if (what == "place") return value.is_array() && value.size() == 2 && value[0].is_number() && value[1].is_number();
    if (value.is_array()) return !value.empty() && std::ranges::all_of(value, [&](const Json& row) { return row.is_object() && holds(row, what); });
    std::istringstream names(what);
    for (std::string name; names >> name;) {
        const Json* field = &value;
        std::istringstream path(name);
        for (std::string step; field && std::getline(path, step, '.');) field = field->find(step);
        if (!field) {
            ADD_FAILURE() << "no \"" << name << '"';
            return false;
        }
    }
    return true;
}

inline void ask_all(Player& p, const char* on, std::span<const Asked> rows) {
    for (const Asked& row : rows) {
        const Json args = parse_json(row.args);
        if (args.is_number()) {
            p.frames(to_int(number_or_nan(args)));
            continue;
        }
        SCOPED_TRACE(testing::Message() << row.op << " of the " << on << " on the page " << p.app->router.page);
        const Json value = p.ask({{"do", "call"}, {"on", on}, {"op", row.op}, {"args", args}});
        EXPECT_TRUE(holds(value, row.holds)) << "wanted: " << row.holds << "\nanswered: " << json_text(value);
    }
}

}  // namespace tuft
