/*
 * Writes a record as JSON and reads it back. Both directions go through the record's own fields(),
 * which names each field once, and leave out fields that have their default value.
 */
#include <gtest/gtest.h>

#include "base/record_json.h"

namespace tuft {
namespace {

struct Example {
    int number = 3;
    // Because the default is set, an empty value has to be written as null. If it were left out,
    // loading would bring back the 1.
    std::optional<int> usually_set = 1;
    std::optional<int> usually_empty = {};
    bool operator==(const Example&) const = default;

    template <class V>
    void fields(V& v) {
        v.omit_default("number", number);
        v.omit_default("usually_set", usually_set);
        v.omit_default("usually_empty", usually_empty);
    }
};

TEST(Record, OmitsFieldsWithTheirDefaultValue) {
    const struct {
        Example record;
        const char* text;
    } CASES[] = {
        {{}, "{}"},
        {{.number = 0}, R"({"number":0})"},
        {{.usually_set = {}, .usually_empty = 0}, R"({"usually_set":null,"usually_empty":0})"},
    };
    for (const auto& [record, text] : CASES) {
        EXPECT_EQ(json_text(record_json(record)), text);
        // Starts with the default values, which the fields missing from the text keep.
        Example loaded;
        EXPECT_TRUE(read_record(loaded, parse_json(text)));
        EXPECT_EQ(loaded, record) << text;
    }
}

}  // namespace
}  // namespace tuft
