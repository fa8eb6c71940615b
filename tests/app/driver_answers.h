// Checks the operations for programs that drive the game, which docs/driving.md describes. Each page and each mini-game
// has a table. Its rows call operations one after another, and say what each answer must contain:
//
//     constexpr OperationCheck DRIP[] = {
//         {"press",       "[200]"},               // any answer is right
//         {"quit_button", "[]", "[x, y]"},        // the answer is a place
//         wait_frames(60),
//         {"state",       "[]", "caught fip.x"},  // the answer is an object with these members
//     };
//     check_operations(p, "game", DRIP);
#pragma once
#include <algorithm>
#include <span>
#include <sstream>

#include "app/player.h"

namespace tuft {

struct OperationCheck {
    const char* operation;
    const char* arguments = "[]";  // as a JSON array
    // The expected answer:
    //     "[x, y]"        a place
    //     "[...]"         a list with at least one entry
    //     "[]"            an empty list
    //     "number"        any number
    //     "true"
    //     "caught fip.x"  an object with these members, or a list of such objects, with at least one entry
    //     ""              anything
    const char* expected = "";
    int frames_to_wait = 0;  // if above 0, the row only lets the game run, and calls no operation
};

// Returns a row that lets the game run before the next operation is called.
constexpr OperationCheck wait_frames(int count) {
    return {.operation = "", .frames_to_wait = count};
}

inline bool is_place(const Json& answer) {
    return answer.is_array() && answer.size() == 2 && answer[0].is_number() && answer[1].is_number();
}

// Returns whether an object has all members of a list such as "caught fip.x".
inline bool has_members(const Json& object, const std::string& members) {
    std::istringstream member_list(members);
    for (std::string member; member_list >> member;) {
        const Json* found = &object;
        std::istringstream path(member);
        for (std::string key; found && std::getline(path, key, '.');) found = found->find(key);
        if (!found) {
            ADD_FAILURE() << "the answer has no member \"" << member << '"';
            return false;
        }
    }
    return true;
}

// Returns whether an answer is as OperationCheck::expected says.
inline bool is_as_expected(const Json& answer, const std::string& expected) {
    if (expected.empty()) return true;
    if (expected == "true") return answer == true;
    if (expected == "number") return answer.is_number();
    if (expected == "[]") return answer.is_array() && answer.empty();
    if (expected == "[...]") return answer.is_array() && !answer.empty();
    if (expected == "[x, y]") return is_place(answer);
    if (!answer.is_array()) return has_members(answer, expected);
    const auto is_right = [&](const Json& entry) { return entry.is_object() && has_members(entry, expected); };
    return !answer.empty() && std::ranges::all_of(answer, is_right);
}

// Goes through a table from its first row to its last. `part` is "page", "game", "router", "store" or "audio".
inline void check_operations(Player& p, const char* part, std::span<const OperationCheck> rows) {
    for (const OperationCheck& row : rows) {
        if (row.frames_to_wait > 0) {
            p.frames(row.frames_to_wait);
            continue;
        }
        const std::string& page = p.app->router.page;
        SCOPED_TRACE(testing::Message() << row.operation << " of the " << part << " on the page " << page);
        const Json arguments = parse_json(row.arguments);
        const Json answer = p.ask({{"do", "call"}, {"on", part}, {"op", row.operation}, {"args", arguments}});
        EXPECT_TRUE(is_as_expected(answer, row.expected))
            << "expected: " << row.expected << "\nanswered: " << json_text(answer);
    }
}

}  // namespace tuft
