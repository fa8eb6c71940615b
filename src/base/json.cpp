#include "base/json.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <unordered_map>

#include <nlohmann/json.hpp>

#include "base/numbers.h"

namespace tuft {
namespace {

constexpr size_t MAX_DEPTH = 200;        // levels of nested arrays and objects that are kept
constexpr int MAX_PARSE_ATTEMPTS = 100;  // each number that is too large for a double costs one
const Json NULL_VALUE;

}  // namespace

Json::Json() = default;
Json::Json(bool value, Converted) : value_(value) {}
Json::Json(int64_t n, Converted) : value_(n) {}
Json::Json(double x) : value_(x) {}
Json::Json(uint64_t n) {
    if (n <= INT64_MAX) value_ = int64_t(n);
    else value_ = n;
}
Json::Json(std::string text) : value_(std::move(text)) {}
Json::Json(Array list) : value_(std::move(list)) {}
Json::Json(Object members) : value_(std::move(members)) {}
Json::Json(std::initializer_list<Field> fields) {
    Object members;
    members.reserve(fields.size());
    for (const Field& field : fields) members.push_back({std::string(field.name), std::move(field.value)});
    value_ = std::move(members);
}
Json Json::array(std::initializer_list<Json> list) { return Array(list); }
Json Json::object() { return Object(); }

Json::Json(const Json&) = default;
Json::Json(Json&&) noexcept = default;
Json& Json::operator=(const Json&) = default;
Json& Json::operator=(Json&&) noexcept = default;
Json::~Json() = default;

const std::string* Json::text() const { return std::get_if<std::string>(&value_); }

// ---- Reading arrays and objects

size_t Json::size() const { return is_object() ? items().size() : size_t(end() - begin()); }
const Json* Json::begin() const { return is_array() ? std::get<Array>(value_).data() : nullptr; }
const Json* Json::end() const { return is_array() ? begin() + std::get<Array>(value_).size() : nullptr; }

const Json::Object& Json::items() const {
    static const Object EMPTY;
    return is_object() ? std::get<Object>(value_) : EMPTY;
}

const Json* Json::find(std::string_view name) const {
    for (const Member& member : items())
        if (member.name == name) return &member.value;
    return nullptr;
}

const Json& Json::operator[](size_t i) const { return i < size_t(end() - begin()) ? begin()[i] : NULL_VALUE; }
const Json& Json::operator[](std::string_view name) const {
    const Json* value = find(name);
    return value ? *value : NULL_VALUE;
}

// ---- Changing arrays and objects

Json& Json::operator[](size_t i) {
    if (!is_array()) value_ = Array();
    Array& array = std::get<Array>(value_);
    if (i >= array.size()) array.resize(i + 1);
    return array[i];
}

Json& Json::operator[](std::string_view name) {
    if (const Json* value = find(name)) return const_cast<Json&>(*value);
    if (!is_object()) value_ = Object();
    return std::get<Object>(value_).emplace_back(std::string(name), Json()).value;
}

void Json::push_back(Json value) {
    if (!is_array()) value_ = Array();
    std::get<Array>(value_).push_back(std::move(value));
}

void Json::update(Json other) {
    if (!other.is_object()) return;
    for (auto& [name, value] : std::get<Object>(other.value_)) (*this)[name] = std::move(value);
}

bool Json::operator==(const Json& other) const {
    const bool differ_in_type = value_.index() != other.value_.index();
    if (differ_in_type && is_number() && other.is_number()) return number_or_nan(*this) == number_or_nan(other);
    return value_ == other.value_;
}

// ---- Parsing

// Builds a Json from the calls that the library makes while it parses a text. The library could build a value itself,
// but it doesn't limit the depth, and it compares each new name in an object with all earlier ones, which is slow.
class JsonReader {
public:
    Json value;

    // The number that stopped the parser because no double can hold it. The length is 0 if there was none.
    struct OversizedNumber {
        size_t start = 0, length = 0;
    } oversized_number;

    // The library calls these. Each returns whether to go on.
    bool null() { return add_value({}); }
    bool boolean(bool v) { return add_value(v); }
    bool number_integer(int64_t v) { return add_value(v); }
    bool number_unsigned(uint64_t v) { return add_value(v); }
    bool number_float(double v, const std::string&) { return add_value(v); }
    bool string(std::string& v) { return add_value(std::move(v)); }
    bool binary(nlohmann::json::binary_t&) { return false; }
    bool key(std::string& name) {
        next_name_ = std::move(name);
        return true;
    }
    bool start_object(size_t) { return open_container(Json::object()); }
    bool start_array(size_t) { return open_container(Json::array()); }
    bool end_object() {
        if (ignored_depth_ == 0) merge_duplicate_names(std::get<Json::Object>(open_containers_.back()->value_));
        return close_container();
    }
    bool end_array() { return close_container(); }
    bool parse_error(size_t position, const std::string& token, const nlohmann::json::exception& error) {
        constexpr int NUMBER_OUT_OF_RANGE = 406;
        if (error.id == NUMBER_OUT_OF_RANGE)
            oversized_number = {.start = position - token.size(), .length = token.size()};
        return false;
    }

private:
    bool add_value(Json v) {
        if (ignored_depth_ == 0) insert(std::move(v));
        return true;
    }

    // Containers that are nested too deeply become null, and everything in them is ignored.
    bool open_container(Json container) {
        if (open_containers_.size() < MAX_DEPTH) {
            open_containers_.push_back(insert(std::move(container)));
        } else {
            add_value({});
            ignored_depth_++;
        }
        return true;
    }

    bool close_container() {
        if (ignored_depth_ > 0) ignored_depth_--;
        else open_containers_.pop_back();
        return true;
    }

    // Appends a value to the innermost open container, and returns where it is stored.
    Json* insert(Json v) {
        if (open_containers_.empty()) {
            value = std::move(v);
            return &value;
        }
        Json& container = *open_containers_.back();
        if (auto* array = std::get_if<Json::Array>(&container.value_)) return &array->emplace_back(std::move(v));
        return &std::get<Json::Object>(container.value_).emplace_back(std::move(next_name_), std::move(v)).value;
    }

    // Merges members with the same name into one, which has the position of the first and the value of the last.
    static void merge_duplicate_names(Json::Object& members) {
        std::unordered_map<std::string_view, size_t> first_index;
        for (size_t i = 0; i < members.size(); i++) {
            const auto [entry, is_new] = first_index.try_emplace(members[i].name, i);
            if (!is_new) members[entry->second].value = std::move(members[i].value);
        }
        if (first_index.size() == members.size()) return;

        Json::Object unique;
        for (size_t i = 0; i < members.size(); i++)
            if (first_index[members[i].name] == i) unique.push_back({members[i].name, std::move(members[i].value)});
        members.swap(unique);
    }

    // The arrays and objects that haven't ended yet, outermost first. The pointers stay valid, because values are only
    // added to the innermost one.
    std::vector<Json*> open_containers_;
    size_t ignored_depth_ = 0;  // open containers that are nested too deeply
    std::string next_name_;     // name of the member whose value comes next
};

Json parse_json(std::string_view text) {
    // The library stops at a number that is too large. Replace it by null, and parse the text again.
    std::string repaired;
    for (int attempt = 0; attempt < MAX_PARSE_ATTEMPTS; attempt++) {
        JsonReader reader;
        if (nlohmann::json::sax_parse(text, &reader)) return std::move(reader.value);
        const auto [start, length] = reader.oversized_number;
        if (length == 0) return {};
        if (repaired.empty()) repaired = text;
        repaired.replace(start, length, "null");
        text = repaired;
    }
    return {};
}

// ---- Writing

static void write_string(std::string& out, const std::string& text) {
    const auto needs_no_escape = [](char c) { return c >= ' ' && c <= '~' && c != '"' && c != '\\'; };
    if (std::ranges::all_of(text, needs_no_escape)) {
        out += '"';
        out += text;
        out += '"';
    } else {
        out += nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
    }
}

static void write_array(std::string& out, const Json& array) {
    out += '[';
    for (const Json& entry : array) {
        if (&entry != array.begin()) out += ',';
        write_json(out, entry);
    }
    out += ']';
}

static void write_object(std::string& out, const Json::Object& members) {
    out += '{';
    for (const Json::Member& member : members) {
        if (&member != &members.front()) out += ',';
        write_string(out, member.name);
        out += ':';
        write_json(out, member.value);
    }
    out += '}';
}

void write_json(std::string& out, const Json& value) {
    if (value.is_null()) out += "null";
    else if (const bool* flag = std::get_if<bool>(&value.value_)) out += *flag ? "true" : "false";
    else if (const int64_t* n = std::get_if<int64_t>(&value.value_)) out += std::to_string(*n);
    else if (const uint64_t* n = std::get_if<uint64_t>(&value.value_)) out += std::to_string(*n);
    else if (const double* x = std::get_if<double>(&value.value_)) out += std::isfinite(*x) ? number_text(*x) : "null";
    else if (const std::string* text = value.text()) write_string(out, *text);
    else if (value.is_array()) write_array(out, value);
    else write_object(out, value.items());
}

std::string json_text(const Json& value) {
    std::string text;
    write_json(text, value);
    return text;
}

// ---- Reading values that may have any type

double number_or_nan(const Json& value) {
    if (const std::string* text = value.text()) return read_number(*text);
    if (const bool* flag = std::get_if<bool>(&value.value_)) return *flag;
    if (const int64_t* n = std::get_if<int64_t>(&value.value_)) return double(*n);
    if (const uint64_t* n = std::get_if<uint64_t>(&value.value_)) return double(*n);
    const double* x = std::get_if<double>(&value.value_);
    return x ? *x : std::numeric_limits<double>::quiet_NaN();
}

double number_or_zero(const Json& value) {
    const double x = number_or_nan(value);
    return std::isnan(x) ? 0 : x;
}

bool truthy(const Json& value) {
    if (value.is_array() || value.is_object()) return true;
    if (const std::string* text = value.text()) return !text->empty();
    return number_or_zero(value) != 0;
}

std::optional<int64_t> as_integer(const Json& value) {
    if (const int64_t* n = std::get_if<int64_t>(&value.value_)) return *n;
    if (std::holds_alternative<uint64_t>(value.value_)) return INT64_MAX;
    const double* x = std::get_if<double>(&value.value_);
    if (!x || *x != std::floor(*x) || std::isinf(*x)) return {};
    return to_int(*x, INT64_MIN, INT64_MAX);
}

std::string text_or(const Json& value, std::string_view fallback) {
    const std::string* text = value.text();
    return text ? *text : std::string(fallback);
}

}  // namespace tuft
