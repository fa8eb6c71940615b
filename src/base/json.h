// JSON values, for the three places where data has no type of its own: the save file, page parameters and the outside driver.
//
//     Json told = {{"x", 3}, {"path", Json::array({1, 2})}, {"mood", nullptr}};  // members keep their order
//     told["x"] = 4;
//     told["path"][7];  // null: what isn't there is null
#pragma once
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace tuft {

class Json {
public:
    struct Member;  // name, value
    struct Field;   // the same, as it is written out in braces
    using Array = std::vector<Json>;
    using Object = std::vector<Member>;

    Json();  // null
    Json(std::nullptr_t) : Json() {}
    template <std::integral T>
    Json(T n) : Json(std::conditional_t<std::same_as<T, bool>, bool, int64_t>(n), 0) {}
    Json(uint64_t n);
    Json(double x);
    Json(std::string text);
    Json(std::string_view text) : Json(std::string(text)) {}
    Json(const char* text) : Json(std::string(text)) {}
    Json(std::initializer_list<Field> fields);
    Json(Array list);
    Json(Object members);
    template <class T>
    Json(const std::vector<T>& list) : Json(Array(list.begin(), list.end())) {}
    template <class T>
    Json(const std::optional<T>& value) : Json(value ? Json(*value) : Json()) {}
    static Json array(std::initializer_list<Json> list = {});
    static Json object();

    Json(const Json& other);
    Json(Json&& other) noexcept;
    Json& operator=(const Json& other);
    Json& operator=(Json&& other) noexcept;
    ~Json();

    bool is_null() const { return value_.index() == 0; }
    bool is_boolean() const { return value_.index() == 1; }
    bool is_number() const { return value_.index() >= 2 && value_.index() <= 4; }
    bool is_string() const { return value_.index() == 5; }
    bool is_array() const { return value_.index() == 6; }
    bool is_object() const { return value_.index() == 7; }
    const std::string* text() const;  // null where it is none

    // ---- What is in it. A value that is neither an array nor an object is empty.

    size_t size() const;
    bool empty() const { return size() == 0; }
    const Json* begin() const;    // of an array
    const Json* end() const;
    const Object& items() const;  // of an object
    const Json* find(std::string_view name) const;  // null where there is none
    const Json& operator[](size_t i) const;
    const Json& operator[](std::string_view name) const;

    // ---- Changing it. Null becomes what it has to be.

    Json& operator[](size_t i);               // an array grows up to it
    Json& operator[](std::string_view name);  // comes last where there was none
    void push_back(Json value);
    void update(Json with);  // takes over all members of another object

    bool operator==(const Json& other) const;  // 1 is 1.0

private:
    Json(bool yes, int);  // apart from the template, so that only json.cpp compiles what the variant takes
    Json(int64_t n, int);

    std::variant<std::nullptr_t, bool, int64_t, uint64_t, double, std::string, Array, Object> value_;  // uint64_t: beyond int64_t only
    friend class JsonReader;
    friend double number_or_nan(const Json& value);
    friend std::optional<int64_t> as_integer(const Json& value);
    friend void write_json(std::string& out, const Json& value);
};

struct Json::Member {
    std::string name;
    Json value;
    bool operator==(const Member&) const = default;
};
struct Json::Field {
    std::string_view name;
    mutable Json value;  // moved into the object: the list in braces is gone then
};

// Null where the text is no JSON. What is nested deeper than 200 levels, and a number too large for a double, becomes null by itself.
Json parse_json(std::string_view text);

// Compact text: whole numbers without a point, what is no number as null.
std::string json_text(const Json& value);

// ---- Reading a value whose kind isn't certain. Texts that spell a number count as that number, yes as 1, no as 0.

double number_or_nan(const Json& value);               // NaN for null and for what isn't a number
double number_or_zero(const Json& value);              // 0 instead
bool truthy(const Json& value);                        // all but null, no, 0 and the empty text
std::optional<int64_t> as_integer(const Json& value);  // whole numbers only, also written as 4.0
std::string text_or(const Json& value, std::string_view otherwise = {});  // where it is no text

}  // namespace tuft
