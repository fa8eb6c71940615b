#include "base/json.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <unordered_map>

#include <nlohmann/json.hpp>

#include "base/numbers.h"

namespace tuft {
namespace {

constexpr size_t MAX_DEPTH = 200;
constexpr int MAX_REPAIRS = 100;
const Json NONE;

}  // namespace

Json::Json() = default;
Json::Json(bool yes, int) : value_(yes) {}
Json::Json(int64_t n, int) : value_(n) {}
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

const Json& Json::operator[](size_t i) const { return i < size_t(end() - begin()) ? begin()[i] : NONE; }
const Json& Json::operator[](std::string_view name) const {
    const Json* there = find(name);
    return there ? *there : NONE;
}

Json& Json::operator[](size_t i) {
    if (!is_array()) value_ = Array();
    Array& list = std::get<Array>(value_);
    if (i >= list.size()) list.resize(i + 1);
    return list[i];
}

Json& Json::operator[](std::string_view name) {
    if (const Json* there = find(name)) return const_cast<Json&>(*there);
    if (!is_object()) value_ = Object();
    return std::get<Object>(value_).emplace_back(std::string(name), Json()).value;
}

void Json::push_back(Json value) {
    if (!is_array()) value_ = Array();
    std::get<Array>(value_).push_back(std::move(value));
}

void Json::update(Json with) {
    if (!with.is_object()) return;
    for (auto& [name, value] : std::get<Object>(with.value_)) (*this)[name] = std::move(value);
}

bool Json::operator==(const Json& other) const {
    const bool differ_in_type = value_.index() != other.value_.index();
    if (differ_in_type && is_number() && other.is_number()) return number_or_nan(*this) == number_or_nan(other);
    return value_ == other.value_;
}

// ---- Reading text

// Builds the value while the library reads the text. Ours, since the library's own has no limit to the depth and looks through all
// earlier names for every new one.
class JsonReader {
public:
    Json value;
    size_t too_large_at = 0, too_large_size = 0;  // where a number stands that no double can hold

    bool null() { return put({}); }
    bool boolean(bool v) { return put(v); }
    bool number_integer(int64_t v) { return put(v); }
    bool number_unsigned(uint64_t v) { return put(v); }
    bool number_float(double v, const std::string&) { return put(v); }
    bool string(std::string& v) { return put(std::move(v)); }
    bool binary(nlohmann::json::binary_t&) { return false; }
    bool key(std::string& name) {
        name_ = std::move(name);
        return true;
    }
    bool start_object(size_t) { return open(Json::object()); }
    bool start_array(size_t) { return open(Json::array()); }
    bool end_object() {
        if (too_deep_ == 0) keep_last_of_each_name(*std::get_if<Json::Object>(&open_.back()->value_));
        return end_array();
    }
    bool end_array() {
        if (too_deep_ > 0) too_deep_--;
        else open_.pop_back();
        return true;
    }
    bool parse_error(size_t position, const std::string& token, const nlohmann::json::exception& error) {
        constexpr int NUMBER_TOO_LARGE = 406;
        if (error.id == NUMBER_TOO_LARGE) too_large_at = position - token.size(), too_large_size = token.size();
        return false;
    }

private:
    bool put(Json v) {
        if (too_deep_ == 0) place(std::move(v));
        return true;
    }
    bool open(Json container) {
        if (open_.size() < MAX_DEPTH) {
            open_.push_back(place(std::move(container)));
        } else {
            put({});
            too_deep_++;
        }
        return true;
    }
    Json* place(Json v) {
        if (open_.empty()) return &(value = std::move(v));
        if (auto* list = std::get_if<Json::Array>(&open_.back()->value_)) return &list->emplace_back(std::move(v));
        return &std::get<Json::Object>(open_.back()->value_).emplace_back(std::move(name_), std::move(v)).value;
    }
    // A name that comes again keeps its first place and gets its last value.
    static void keep_last_of_each_name(Json::Object& members) {
        std::unordered_map<std::string_view, size_t> first;
        Json::Object kept;
        for (size_t i = 0; i < members.size(); i++)
            if (const auto [it, is_new] = first.try_emplace(members[i].name, i); !is_new) members[it->second].value = std::move(members[i].value);
        if (first.size() == members.size()) return;
        for (size_t i = 0; i < members.size(); i++)
            if (first[members[i].name] == i) kept.push_back({members[i].name, std::move(members[i].value)});
        members.swap(kept);
    }

    std::vector<Json*> open_;  // containers only grow at their last one, so these stay where they are
    std::string name_;
    size_t too_deep_ = 0;      // levels that are only read past
};

Json parse_json(std::string_view text) {
    std::string patched;
    for (int repairs = 0; repairs < MAX_REPAIRS; repairs++) {
        JsonReader reader;
        if (nlohmann::json::sax_parse(text, &reader)) return std::move(reader.value);
        if (reader.too_large_size == 0) return {};
        if (patched.empty()) patched = text;
        patched.replace(reader.too_large_at, reader.too_large_size, "null");
        text = patched;
    }
    return {};
}

// ---- Writing text

static void write_text(std::string& out, const std::string& text) {
    const bool plain = std::ranges::all_of(text, [](char c) { return c >= ' ' && c <= '~' && c != '"' && c != '\\'; });
    if (plain) out.append(1, '"').append(text).append(1, '"');
    else out += nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

void write_json(std::string& out, const Json& value) {
    const auto list = [&out](char open, const auto& all, char close, const auto& write) {
        out += open;
        for (const auto& each : all) {
            if (&each != &all.front()) out += ',';
            write(each);
        }
        out += close;
    };
    if (value.is_null()) out += "null";
    else if (const bool* yes = std::get_if<bool>(&value.value_)) out += *yes ? "true" : "false";
    else if (const int64_t* n = std::get_if<int64_t>(&value.value_)) out += std::to_string(*n);
    else if (const uint64_t* n = std::get_if<uint64_t>(&value.value_)) out += std::to_string(*n);
    else if (const double* x = std::get_if<double>(&value.value_)) out += std::isfinite(*x) ? number_text(*x) : "null";
    else if (const std::string* text = value.text()) write_text(out, *text);
    else if (const auto* all = std::get_if<Json::Array>(&value.value_)) list('[', *all, ']', [&](const Json& each) { write_json(out, each); });
    else
        list('{', value.items(), '}', [&](const Json::Member& each) {
            write_text(out, each.name);
            out += ':';
            write_json(out, each.value);
        });
}

std::string json_text(const Json& value) {
    std::string text;
    write_json(text, value);
    return text;
}

// ---- Loose readings

double number_or_nan(const Json& value) {
    if (const std::string* text = value.text()) return read_number(*text);
    if (const bool* yes = std::get_if<bool>(&value.value_)) return *yes;
    if (const int64_t* n = std::get_if<int64_t>(&value.value_)) return double(*n);
    if (const uint64_t* n = std::get_if<uint64_t>(&value.value_)) return double(*n);
    const double* x = std::get_if<double>(&value.value_);
    return x ? *x : std::numeric_limits<double>::quiet_NaN();
}

double number_or_zero(const Json& value) {
    const double x = number_or_nan(value);
    return x == x ? x : 0;
}

bool truthy(const Json& value) {
    if (value.is_array() || value.is_object()) return true;
    if (const auto* text = value.text()) return !text->empty();
    return number_or_zero(value) != 0;
}

std::optional<int64_t> as_integer(const Json& value) {
    if (const int64_t* n = std::get_if<int64_t>(&value.value_)) return *n;
    if (std::holds_alternative<uint64_t>(value.value_)) return INT64_MAX;
    const double* x = std::get_if<double>(&value.value_);
    if (!x || *x != std::floor(*x) || std::isinf(*x)) return {};
    return to_int(*x, INT64_MIN, INT64_MAX);
}

std::string text_or(const Json& value, std::string_view otherwise) {
    const std::string* text = value.text();
    return text ? *text : std::string(otherwise);
}

}  // namespace tuft
