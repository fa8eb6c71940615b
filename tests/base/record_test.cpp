#include <gtest/gtest.h>

#include "base/record_json.h"

namespace tuft {
namespace {

struct Larder {
    int jams = 3;
    std::optional<int> shelf = 1;
    std::optional<int> guest = {};
    bool operator==(const Larder&) const = default;

    template <class V>
    void fields(V& v) { v.omit_default("jams", jams), v.omit_default("shelf", shelf), v.omit_default("guest", guest); }
};

TEST(Record, OmitsFieldsWithTheirDefaultValue) {
    const struct {
        Larder larder;
        const char* text;
    } CASES[] = {
        {{}, "{}"},
        {{.jams = 0}, R"({"jams":0})"},
        {{.shelf = {}, .guest = 0}, R"({"shelf":null,"guest":0})"},
    };
    for (const auto& [larder, text] : CASES) {
        EXPECT_EQ(json_text(record_json(larder)), text);
        Larder loaded;
        EXPECT_TRUE(read_record(loaded, parse_json(text)));
        EXPECT_EQ(loaded, larder) << text;
    }
}

}  // namespace
}  // namespace tuft
