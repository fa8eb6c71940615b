#include <gtest/gtest.h>

#include <limits>

#include "base/date.h"
#include "base/json.h"
#include "base/numbers.h"
#include "base/ordered_map.h"
#include "base/random.h"
#include "support/json.h"

namespace tuft {
namespace {

constexpr double INF = std::numeric_limits<double>::infinity();

TEST(Random, SeedDeterminesTheNumbers) {
    const struct {
        uint32_t seed;
        std::vector<double> first_numbers;
    } cases[] = {{1, {0.6270739405881613, 0.002735721180215478, 0.5274470399599522}},
                 {0, {0.26642920868471265, 0.0003297457005828619, 0.2232720274478197}},
                 {UINT32_MAX, {0.8964226141106337, 0.189478256739676}}};
    for (const auto& c : cases) {
        Mulberry32 random{c.seed};
        for (double expected : c.first_numbers) EXPECT_EQ(random(), expected) << "seed " << c.seed;
    }
}

TEST(Numbers, AreRoundedAndClamped) {
    EXPECT_EQ(round_half_up(2.5), 3);
    EXPECT_EQ(round_half_up(-2.5), -2);
    EXPECT_EQ(round_half_up(0.49999999999999994), 1);  // adding 0.5 gives exactly 1
    EXPECT_EQ(to_int(-2.9), -2);
    EXPECT_EQ(to_int(1e300), INT32_MAX);
    EXPECT_EQ(to_int(-INF), INT32_MIN);
    EXPECT_EQ(to_int(INF, INT64_MIN, INT64_MAX), INT64_MAX);
    EXPECT_EQ(to_int(NAN, 0, 10, 7), 7);
    EXPECT_EQ(wrap_index(-7, 5), 3);
}

TEST(Numbers, ConvertToTextAndBack) {
    const std::pair<double, std::string> cases[] = {
        {5, "5"},
        {-0.0, "0"},
        {-12, "-12"},
        {1e20, "100000000000000000000"},
        {0.1, "0.1"},
        {2.5e-7, "2.5e-7"},
        {NAN, "NaN"},
        {-INF, "-Infinity"},
        {1.0 / 3, "0.3333333333333333"},
    };
    for (const auto& [x, text] : cases) EXPECT_EQ(number_text(x), text);
    EXPECT_EQ(to_base36(35), "z");
    EXPECT_EQ(to_base36(36), "10");
    EXPECT_EQ(to_base36(-71), "-1z");
    EXPECT_EQ(base36_digit('Z'), 35);
    EXPECT_EQ(base36_digit('-'), -1);

    const std::pair<std::string, double> valid[] = {{" 12.5\n", 12.5}, {"  ", 0}, {"+3", 3}, {"-.5", -0.5}, {"1e3", 1000}};
    for (const auto& [text, x] : valid) EXPECT_EQ(read_number(text), x) << text;
    for (const char* invalid : {"twelve", "1,5", "+-1", "inf", "nan", "0x10", "1 2", "-", "--1"})
        EXPECT_TRUE(std::isnan(read_number(invalid))) << invalid;
}

TEST(OrderedMap, KeepsTheOrderOfItsKeys) {
    OrderedMap<int> map;
    for (const char* key : {"b", "10", "2", "a", "01", "3"}) map[key]++;
    map["b"]++;
    std::vector<std::string> keys;
    for (const auto& [key, n] : map) keys.push_back(key);
    EXPECT_EQ(keys, (std::vector<std::string>{"b", "10", "2", "a", "01", "3"}));
}

TEST(Json, IsWrittenAsText) {
    Json value = {{"b", 1.0}, {"a", Json::array({2.5, nullptr, true})}, {"large", 9007199254740992.0}, {"tiny", 5e-324}};
    EXPECT_EQ(json_text(value), R"({"b":1,"a":[2.5,null,true],"large":9007199254740992,"tiny":5e-324})");
    EXPECT_EQ(json_text(NAN), "null");
    EXPECT_EQ(json_text("\xff"), "\"\xef\xbf\xbd\"");  // invalid UTF-8 is replaced
}

TEST(Json, ReadsAndChangesObjectsAndArrays) {
    Json value = {
        {"a", 1},
        {"list", Json::array({"x", Json::array({2, 3})})},
        {"none", std::optional<int>()},
        {"days", std::vector{1, 2}},
    };
    EXPECT_EQ(value["list"][1][1], 3);
    value.update({{"b", true}, {"a", UINT64_MAX}});
    value["list"].push_back({{"deep", nullptr}});
    value["new"][2] = 0.5;
    EXPECT_EQ(json_text(value), R"({"a":18446744073709551615,"list":["x",[2,3],{"deep":null}],"none":null,"days":[1,2],)"
                                R"("b":true,"new":[null,null,0.5]})");

    // Missing entries are null, and reading them doesn't add them.
    const Json constant = value;
    for (const Json& missing : {constant["z"], constant["a"]["b"][3], constant["list"]["x"], constant["list"][99], constant[0]})
        EXPECT_TRUE(missing.is_null());
    EXPECT_EQ(constant, value);
    EXPECT_EQ(Json(1), Json(1.0));
    EXPECT_NE(Json(1), Json(true));
    EXPECT_NE(Json("1"), Json(1));
}

TEST(Json, ParsesText) {
    EXPECT_TRUE(parse_json("{\"a\":").is_null());
    EXPECT_TRUE(parse_json("").is_null());
    EXPECT_EQ(json_text(parse_json(R"({"a":1,"b":2,"a":3,"c":4,"b":5,"a":6})")), R"({"a":6,"b":5,"c":4})");
    // A number that is too large for a double becomes null, and the rest is kept.
    EXPECT_EQ(json_text(parse_json(R"({"a":1e999,"b":[-1e999,7]})")), R"({"a":null,"b":[null,7]})");

    // So does everything below 200 levels.
    const auto nested = [](size_t depth, std::string content) {
        return std::string(depth, '[') + content + std::string(depth, ']');
    };
    EXPECT_EQ(json_text(parse_json(nested(200, "{}"))), nested(200, "null"));
    EXPECT_EQ(json_text(parse_json("{\"a\":" + nested(100000, "") + ",\"b\":7}")), "{\"a\":" + nested(199, "null") + ",\"b\":7}");
    EXPECT_TRUE(parse_json(std::string(1000000, '[')).is_null());
}

TEST(Json, ConvertsBetweenTypes) {
    EXPECT_TRUE(std::isnan(number_or_nan(nullptr)));
    EXPECT_EQ(number_or_nan(" 12 "), 12);
    EXPECT_EQ(number_or_nan(true), 1);
    EXPECT_EQ(number_or_zero("word"), 0);
    for (const Json& value : {Json(), Json(false), Json(0), Json(-0.0), Json("")}) EXPECT_FALSE(truthy(value)) << value;
    for (const Json& value : {Json::array(), Json::object(), Json("0"), Json(0.1)}) EXPECT_TRUE(truthy(value)) << value;
    EXPECT_EQ(as_integer(4.0), 4);
    EXPECT_EQ(as_integer(4.5), std::nullopt);
    EXPECT_EQ(as_integer("4"), std::nullopt);
    EXPECT_EQ(as_integer(UINT64_MAX), INT64_MAX);
}

TEST(Date, ConvertsTextAndDays) {
    const std::pair<const char*, const char*> valid[] = {
        {"2024-02-05", "2024-02-05"}, {"2024-02-30", "2024-03-01"}, {"2023-13-01", "2024-01-01"},
        {"2024-03-00", "2024-02-29"}, {"0024-01-01", "1924-01-01"}, {"2023-00-10", "2022-12-10"},
    };
    for (const auto& [text, expected] : valid) {
        ASSERT_TRUE(Date::parse(text)) << text;
        EXPECT_EQ(Date::parse(text)->text(), expected);
    }
    for (const char* invalid : {"2024-1-05", "2024/01/05", "2024-0a-05", "", "2024-01-05 "})
        EXPECT_FALSE(Date::parse(invalid)) << invalid;

    EXPECT_EQ(Date::parse("1970-01-01")->day, 0);
    EXPECT_EQ(Date::parse("2024-03-01")->day - Date::parse("2024-02-28")->day, 2);
    EXPECT_EQ(Date::parse("2024-02-05")->weekday(), 0);
    EXPECT_EQ(Date{-1}.text(), "1969-12-31");
    for (int64_t day = -800000; day < 800000; day += 97) {
        const auto [year, month, day_of_month] = Date{day}.civil();
        ASSERT_EQ(Date::of(year, month, day_of_month).day, day);
    }
}

}  // namespace
}  // namespace tuft
