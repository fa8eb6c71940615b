// Numbers, random numbers, dates, JSON, and maps that keep their order.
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
    } cases[] = {
        {1, {0.6270739405881613, 0.002735721180215478, 0.5274470399599522}},
        {0, {0.26642920868471265, 0.0003297457005828619, 0.2232720274478197}},
        {UINT32_MAX, {0.8964226141106337, 0.189478256739676}},
    };
    for (const auto& c : cases) {
        // Each case has its own generator, so that its numbers depend on the seed alone. They are
        // compared exactly, without a tolerance.
        Mulberry32 random{c.seed};
        for (double expected : c.first_numbers) EXPECT_EQ(random(), expected) << "seed " << c.seed;
    }
}

TEST(Numbers, AreRoundedAndClamped) {
    EXPECT_EQ(round_half_up(2.5), 3);
    // Halves go towards positive infinity, not away from zero: -2.5 + 0.5 is -2, which is a whole
    // number already.
    EXPECT_EQ(round_half_up(-2.5), -2);
    // This is 0.5 - 2⁻⁵⁴. Adding 0.5 gives a number halfway between two doubles, and such a tie
    // goes to the even one, which is 1.
    constexpr double JUST_BELOW_A_HALF = 0.49999999999999994;
    EXPECT_EQ(round_half_up(JUST_BELOW_A_HALF), 1) << "rounding adds 0.5, which gives exactly 1";
    EXPECT_EQ(to_int(-2.9), -2);
    // In C++, converting a double that is outside of the integer's range is undefined, so numbers
    // beyond a limit have to be replaced by that limit before the conversion.
    EXPECT_EQ(to_int(1e300), INT32_MAX);
    EXPECT_EQ(to_int(-INF), INT32_MIN);
    // INT64_MAX itself has no double. The nearest one is 2⁶³, which is already too large for an
    // int64_t.
    EXPECT_EQ(to_int(INF, INT64_MIN, INT64_MAX), INT64_MAX);
    constexpr int MIN = 0, MAX = 10, VALUE_FOR_NAN = 7;
    EXPECT_EQ(to_int(NAN, MIN, MAX, VALUE_FOR_NAN), VALUE_FOR_NAN);
    // The % operator gives -2 here, because it keeps the sign of the dividend. A valid index needs
    // another 5 added, which gives 3.
    EXPECT_EQ(wrap_index(-7, 5), 3);
}

TEST(Numbers, ConvertToTextAndBack) {
    // Whole numbers have no decimal point, negative zero loses its sign, and a fraction gets only
    // as many digits as it needs to be read back as the same double.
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
    for (const auto& [number, text] : cases) EXPECT_EQ(number_text(number), text);

    // Spaces around a number are ignored, and text of nothing but spaces counts as 0 rather than
    // as invalid.
    const std::pair<std::string, double> valid[] = {
        {" 12.5\n", 12.5}, {"  ", 0}, {"+3", 3}, {"-.5", -0.5}, {"1e3", 1000}};
    for (const auto& [text, number] : valid) EXPECT_EQ(read_number(text), number) << text;
    // strtod() would accept "inf" and "0x10", and would read "1,5" as 1 by stopping at the comma.
    // Here the whole text has to be a plain decimal number.
    for (const char* invalid : {"twelve", "1,5", "+-1", "inf", "nan", "0x10", "1 2", "-", "--1"})
        EXPECT_TRUE(std::isnan(read_number(invalid))) << invalid;
}

TEST(Numbers, ConvertToBase36AndBack) {
    EXPECT_EQ(to_base36(35), "z");
    EXPECT_EQ(to_base36(36), "10");
    // 71 is 1 · 36 + 35, so its digits are 1 and z. The sign is written in front of them.
    EXPECT_EQ(to_base36(-71), "-1z");
    // Letters follow the digits 0 to 9 in either case, so Z is 10 + 25. The result -1 marks a
    // character that isn't a digit.
    EXPECT_EQ(base36_digit('Z'), 35);
    EXPECT_EQ(base36_digit('-'), -1);
}

TEST(OrderedMap, KeepsTheOrderInWhichItsKeysWereAdded) {
    OrderedMap<int> map;
    // Neither sorting by text, which would begin with "01", nor sorting by number would give this
    // order.
    for (const char* key : {"b", "10", "2", "a", "01", "3"}) map[key]++;
    map["b"]++;  // the key exists already, so it keeps its place
    std::vector<std::string> keys;
    for (const auto& [key, n] : map) keys.push_back(key);
    EXPECT_EQ(keys, (std::vector<std::string>{"b", "10", "2", "a", "01", "3"}));
}

TEST(Json, IsWrittenAsText) {
    // Whole doubles are written without a decimal point, even 2⁵³. 5e-324 is the smallest double
    // above zero.
    const Json value = {
        {"b", 1.0}, {"a", Json::array({2.5, nullptr, true})}, {"large", 9007199254740992.0}, {"tiny", 5e-324}};
    EXPECT_EQ(json_text(value), R"({"b":1,"a":[2.5,null,true],"large":9007199254740992,"tiny":5e-324})");
    // JSON has no notation for NaN.
    EXPECT_EQ(json_text(NAN), "null");
    const std::string replacement_character = "\xef\xbf\xbd", invalid_utf8 = "\xff";
    EXPECT_EQ(json_text(invalid_utf8), "\"" + replacement_character + "\"");
}

TEST(Json, ReadsAndChangesObjectsAndArrays) {
    Json value = {
        {"a", 1},
        {"list", Json::array({"x", Json::array({2, 3})})},
        {"none", std::optional<int>()},
        {"days", std::vector{1, 2}},
    };
    EXPECT_EQ(value["list"][1][1], 3);
    // "a" exists already, so it gets the new value at its old place, while "b" goes to the end.
    // UINT64_MAX has to stay an integer: as a double it would become 18446744073709551616.
    value.update({{"b", true}, {"a", UINT64_MAX}});
    value["list"].push_back({{"deep", nullptr}});
    // Writing creates what is missing: first the entry "new", then a list that is filled with null
    // up to index 2.
    value["new"][2] = 0.5;
    EXPECT_EQ(json_text(value), R"({"a":18446744073709551615,"list":["x",[2,3],{"deep":null}],"none":null,)"
                                R"("days":[1,2],"b":true,"new":[null,null,0.5]})");

}

TEST(Json, MissingEntriesAreNullAndAreNotAddedByReading) {
    // The value has to be const, because [] on a changeable value adds missing entries, as
    // value["new"][2] does in the test above.
    const Json value = {{"a", 1}, {"list", Json::array({"x", "y"})}};
    const Json before = value;
    EXPECT_TRUE(value["z"].is_null());
    EXPECT_TRUE(value["a"]["b"][3].is_null()) << "a number has no entries";
    EXPECT_TRUE(value["list"]["x"].is_null()) << "a list has no names";
    EXPECT_TRUE(value["list"][99].is_null());
    EXPECT_TRUE(value[0].is_null()) << "an object has no indices";
    EXPECT_EQ(value, before);
}

TEST(Json, ComparesNumbersByTheirValueAndKeepsTypesApart) {
    EXPECT_EQ(Json(1), Json(1.0));
    EXPECT_NE(Json(1), Json(true));
    EXPECT_NE(Json("1"), Json(1));
}

// Parses JSON, and returns the value as text again.
std::string parsed(const std::string& text) { return json_text(parse_json(text)); }

TEST(Json, ParsesText) {
    // Text that can't be parsed gives null, so a caller can't tell it from the text "null".
    EXPECT_TRUE(parse_json("{\"a\":").is_null());
    EXPECT_TRUE(parse_json("").is_null());
    // A repeated name keeps the place where it first appeared, so "a" stays in front although its
    // last value comes at the end.
    EXPECT_EQ(parsed(R"({"a":1,"b":2,"a":3,"c":4,"b":5,"a":6})"), R"({"a":6,"b":5,"c":4})")
        << "the last value of a repeated name counts";
    EXPECT_EQ(parsed(R"({"a":1e999,"b":[-1e999,7]})"), R"({"a":null,"b":[null,7]})")
        << "numbers that are too large for a double become null, and the rest is kept";
}

TEST(Json, ReplacesEverythingBelow200LevelsByNull) {
    constexpr size_t MAX_DEPTH = 200, MUCH_TOO_DEEP = 100000;
    const auto nested = [](size_t depth, const std::string& content) {
        return std::string(depth, '[') + content + std::string(depth, ']');
    };
    // The 200 lists use up all levels. The object inside them would be level 201, so null takes
    // its place.
    EXPECT_EQ(parsed(nested(MAX_DEPTH, "{}")), nested(MAX_DEPTH, "null"));
    // The object around the lists counts as a level.
    const auto in_object = [](const std::string& lists) { return "{\"a\":" + lists + ",\"b\":7}"; };
    // The object and 199 lists make 200 levels, and the next list becomes null. The entry "b"
    // shows that reading goes on correctly behind the part that was left out.
    EXPECT_EQ(parsed(in_object(nested(MUCH_TOO_DEEP, ""))), in_object(nested(MAX_DEPTH - 1, "null")));
    const std::string unclosed_lists(1000000, '[');
    EXPECT_TRUE(parse_json(unclosed_lists).is_null());
}

TEST(Json, ConvertsBetweenTypes) {
    EXPECT_TRUE(std::isnan(number_or_nan(nullptr)));
    EXPECT_EQ(number_or_nan(" 12 "), 12);
    EXPECT_EQ(number_or_nan(true), 1);
    EXPECT_EQ(number_or_zero("word"), 0);
    for (const Json& false_value : {Json(), Json(false), Json(0), Json(-0.0), Json("")})
        EXPECT_FALSE(truthy(false_value)) << false_value;
    // Only empty text is false. "0" is true, and so are lists and objects without entries.
    for (const Json& true_value : {Json::array(), Json::object(), Json("0"), Json(0.1)})
        EXPECT_TRUE(truthy(true_value)) << true_value;
    // A double is accepted if it has no fraction. Text isn't converted, unlike in number_or_nan().
    EXPECT_EQ(as_integer(4.0), 4);
    EXPECT_EQ(as_integer(4.5), std::nullopt);
    EXPECT_EQ(as_integer("4"), std::nullopt);
    EXPECT_EQ(as_integer(UINT64_MAX), INT64_MAX);
}

TEST(Date, ReadsTextAndCorrectsImpossibleDays) {
    // Days and months that are out of range carry over into the next or previous month or year.
    // 2024 is a leap year, so February 30 is one day after the 29th, and day 0 of March is
    // February 29.
    const std::pair<const char*, const char*> valid[] = {
        {"2024-02-05", "2024-02-05"},
        {"2024-02-30", "2024-03-01"},
        {"2023-13-01", "2024-01-01"},
        {"2024-03-00", "2024-02-29"},
        {"2023-00-10", "2022-12-10"},
        {"0024-01-01", "1924-01-01"},  // years below 100 count from 1900
    };
    for (const auto& [text, expected] : valid) {
        ASSERT_TRUE(Date::parse(text)) << text;
        EXPECT_EQ(Date::parse(text)->text(), expected);
    }
    for (const char* invalid : {"2024-1-05", "2024/01/05", "2024-0a-05", "", "2024-01-05 "})
        EXPECT_FALSE(Date::parse(invalid)) << invalid;
}

TEST(Date, CountsDaysFrom1970) {
    constexpr int MONDAY = 0;
    EXPECT_EQ(Date::parse("1970-01-01")->day, 0);
    EXPECT_EQ(Date::parse("2024-03-01")->day - Date::parse("2024-02-28")->day, 2);
    EXPECT_EQ(Date::parse("2024-02-05")->weekday(), MONDAY);
    // Days before 1970 are negative, so the calculation has to round down, not towards zero.
    EXPECT_EQ(Date{-1}.text(), "1969-12-31");
    constexpr int64_t ABOUT_2200_YEARS = 800000;
    // The days reach back to about the year -220. So the years below 100 have to survive the round
    // trip unchanged, although parse() counts them from 1900.
    for (int64_t day = -ABOUT_2200_YEARS; day < ABOUT_2200_YEARS; day += 97) {
        const auto [year, month, day_of_month] = Date{day}.civil();
        ASSERT_EQ(Date::of(year, month, day_of_month).day, day);
    }
}

}  // namespace
}  // namespace tuft
