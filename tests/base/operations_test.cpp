#include "base/operations.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

TEST(Operations, AliasCallsTheCurrentOperation) {
    Operations operations;
    operations.add_alias("step_sec", "step");
    EXPECT_FALSE(operations.call("step_sec", Json::array({2}))) << "the operation isn't added yet";
    operations.add("step", [](const Arguments& a) { return a.number(0); });
    EXPECT_EQ(operations.call("step_sec", Json::array({2})), Json(2.0));
    operations.add("step", [](const Arguments& a) { return a.number(0) * 10; });
    EXPECT_EQ(operations.call("step_sec", Json::array({2})), Json(20.0)) << "the operation was replaced";
    operations.add("step_sec", [] { return "its own"; });
    EXPECT_EQ(operations.call("step_sec", Json::array({2})), Json("its own")) << "its own name comes before an alias";
}

}  // namespace
}  // namespace tuft
