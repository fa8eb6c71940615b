/*
 * Follows one alias while the operation behind it is missing, added, replaced and finally hidden
 * by an operation with the alias's own name. An alias stores only a name, which is looked up at
 * each call.
 */
#include "base/operations.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

TEST(Operations, AnAliasCallsTheCurrentOperation) {
    Operations operations;
    operations.add_alias("alias", "step");
    const auto call_alias = [&] { return operations.call("alias", Json::array({2})); };
    // An unknown operation gives an empty result instead of an error.
    EXPECT_FALSE(call_alias()) << "the operation isn't added yet";

    operations.add("step", [](const Arguments& a) { return a.number(0); });
    EXPECT_EQ(call_alias(), Json(2.0));

    operations.add("step", [](const Arguments& a) { return a.number(0) * 10; });
    EXPECT_EQ(call_alias(), Json(20.0)) << "the operation was replaced";

    operations.add("alias", [] { return "operation of this name"; });
    EXPECT_EQ(call_alias(), Json("operation of this name")) << "an operation's own name comes before an alias";
}

}  // namespace
}  // namespace tuft
