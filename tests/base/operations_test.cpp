#include "base/operations.h"

#include <gtest/gtest.h>

namespace tuft {
namespace {

TEST(Operations, AnAliasFollowsWhatItNames) {
    Operations operations;
    operations.add_alias("step_sec", "step");
    EXPECT_FALSE(operations.call("step_sec", Json::array({2}))) << "there is no step yet";
    operations.add("step", [](const Arguments& a) { return a.number(0); });
    EXPECT_EQ(operations.call("step_sec", Json::array({2})), Json(2.0));
    operations.add("step", [](const Arguments& a) { return a.number(0) * 10; });
    EXPECT_EQ(operations.call("step_sec", Json::array({2})), Json(20.0)) << "a page replaced it";
    operations.add("step_sec", [] { return "its own"; });
    EXPECT_EQ(operations.call("step_sec", Json::array({2})), Json("its own"));
}

}  // namespace
}  // namespace tuft
