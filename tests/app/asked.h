// Checks the operations that scripts call through the outside driver. A table lists the operations of a page or game, and
// what their answers must contain:
//
//     constexpr OperationCheck DRIP[] = {{"state", "[]", "caught goal fip.x"}, {"quit_button", "[]", "place"}};
//     check_operations(p, "game", DRIP);
#pragma once
#include <algorithm>
#include <span>
#include <sstream>

#include "app/player.h"

namespace tuft {

struct OperationCheck {
    const char* operation;
    // The arguments, as a JSON array. If this is a number instead, no operation is called, and that many frames pass.
    const char* arguments = "[]";
    // The expected answer, as one of these words:
    //     place   a pair [x, y]       number
    //     list    a list with entries  none    an empty list
    //     true
    // or the names of members that an object must have, such as "caught fip.x". If the answer is a list of objects, each
    // of them must have these members. Empty if any answer is right.
    const char* expected = "";
};

// Returns whether an answer is as expected, see OperationCheck::expected.
inline bool is_as_expected(const Json& answer, const std::string& expected) {
    if (expected.empty()) return true;
    if (expected == "true") return answer == true;
    if (expected == "number") return answer.is_number();
    if (expected == "none") return answer.is_array() && answer.empty();
    if (expected == "list") return answer.is_array() && !answer.empty();
    if (expected == "place")
        return answer.is_array() && answer.size() == 2 && answer[0].is_number() && answer[1].is_number();
    if (answer.is_array()) {
        const auto is_right = [&](const Json& row) { return row.is_object() && is_as_expected(row, expected); };
        return !answer.empty() && std::ranges::all_of(answer, is_right);
    }
    std::istringstream members(expected);
    for (std::string member; members >> member;) {
        const Json* found = &answer;
        std::istringstream path(member);
        for (std::string step; found && std::getline(path, step, '.');) found = found->find(step);
        if (!found) {
            ADD_FAILURE() << "no \"" << member << '"';
            return false;
        }
    }
    return true;
}

// Calls all operations of a table, in its order. `part` is "page", "game", "router", "store" or "audio".
inline void check_operations(Player& p, const char* part, std::span<const OperationCheck> rows) {
    for (const OperationCheck& row : rows) {
        const Json arguments = parse_json(row.arguments);
        if (arguments.is_number()) {
            p.frames(to_int(number_or_nan(arguments)));
            continue;
        }
        SCOPED_TRACE(testing::Message() << row.operation << " of the " << part << " on the page " << p.app->router.page);
        const Json answer = p.ask({{"do", "call"}, {"on", part}, {"op", row.operation}, {"args", arguments}});
        EXPECT_TRUE(is_as_expected(answer, row.expected))
            << "expected: " << row.expected << "\nanswered: " << json_text(answer);
    }
}

}  // namespace tuft
