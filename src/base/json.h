// JSON values, for data that has no C++ type of its own: in the save file, in page parameters, and in the requests of
// programs that drive the game.
//
//     Json answer = {{"x", 3}, {"path", Json::array({1, 2})}, {"mood", nullptr}};  // members keep their order
//     answer["x"] = 4;
//     answer["path"][7];  // null, because there is no such entry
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
    struct Member;  // a name and its value
    struct Field;   // a member in an initializer list
    using Array = std::vector<Json>;
    using Object = std::vector<Member>;

    Json();  // a null value
    Json(std::nullptr_t) : Json() {}
    template <std::integral T>
    Json(T n) : Json(std::conditional_t<std::same_as<T, bool>, bool, int64_t>(n), Converted()) {}
    Json(uint64_t n);
    Json(double x);
    Json(std::string text);
    Json(std::string_view text) : Json(std::string(text)) {}
    Json(const char* text) : Json(std::string(text)) {}
    Json(std::initializer_list<Field> fields);  // an object with these members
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
    const std::string* text() const;  // null if the value isn't a string

    // ---- Reading arrays and objects. All other values count as empty.

    size_t size() const;
    bool empty() const { return size() == 0; }
    // Iterate over an array. For an object, use `items`.
    const Json* begin() const;
    const Json* end() const;
    const Object& items() const;
    // Returns the member's value, or a null pointer if the object has no such member.
    const Json* find(std::string_view name) const;
    // Return a null value if there is no such entry.
    const Json& operator[](size_t i) const;
    const Json& operator[](std::string_view name) const;

    // ---- Changing arrays and objects. Any other value is replaced by an empty array or object first.

    Json& operator[](size_t i);               // fills the array with nulls up to i
    Json& operator[](std::string_view name);  // appends the member if it is missing
    void push_back(Json value);
    // Copies all members of another object into this one. They replace members with the same names.
    void update(Json other);

    bool operator==(const Json& other) const;  // numbers are compared by value, so 1 equals 1.0

private:
    // The constructor template for numbers calls these two. They are in json.cpp, so that other files needn't compile
    // the variant's constructors.
    struct Converted {
        explicit Converted() = default;
    };
    Json(bool value, Converted);
    Json(int64_t n, Converted);

    // uint64_t only holds numbers that are too large for int64_t.
    std::variant<std::nullptr_t, bool, int64_t, uint64_t, double, std::string, Array, Object> value_;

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
    mutable Json value;  // mutable, because initializer lists are constant and the value is moved out of them
};

// Parses JSON text. Returns null if the text is invalid. Numbers that are too large for a double become null, and so do
// arrays and objects that are nested deeper than 200 levels. A text with 100 or more such numbers counts as invalid.
Json parse_json(std::string_view text);

// Returns the value as JSON text, without spaces or line breaks between values. Whole numbers are written without a
// decimal point, and NaN and infinity as null.
std::string json_text(const Json& value);

// ---- Reading values that may have any type

// Return the value as a number. Strings are read by `read_number`; true is 1 and false is 0.
double number_or_nan(const Json& value);   // NaN if the value can't be read as a number
double number_or_zero(const Json& value);  // 0 if the value can't be read as a number
// Returns false for null, false, 0, NaN and the empty string, and true for everything else, even for "0".
bool truthy(const Json& value);
// Returns the value if it is a whole number, even one that is written as 4.0. Numbers that are too large for int64_t
// are clamped. Returns nullopt for all other values, including strings such as "4".
std::optional<int64_t> as_integer(const Json& value);
// Returns `fallback` if the value isn't a string.
std::string text_or(const Json& value, std::string_view fallback = {});

}  // namespace tuft
