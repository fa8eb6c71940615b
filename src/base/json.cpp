#include "base/json.h"

#include <cmath>
#include <limits>
#include <unordered_map>

#include <nlohmann/json.hpp>

#include "base/numbers.h"

namespace tuft {
namespace {

constexpr size_t MAX_DEPTH = 200;
constexpr int MAX_REPAIRS = 100;

// Builds the value while the library reads the text. Ours, since the library's own has no limit to the depth and looks through all
// earlier keys for every new one.
class Builder {
public:
    Json value;
    size_t too_large_at = 0, too_large_size = 0;  // where a number stands that no double can hold

    bool null() { return put(nullptr); }
    bool boolean(bool v) { return put(v); }
    bool number_integer(int64_t v) { return put(v); }
    bool number_unsigned(uint64_t v) { return put(v); }
    bool number_float(double v, const std::string&) { return put(v); }
    bool string(std::string& v) { return put(std::move(v)); }
    bool binary(Json::binary_t&) { return false; }
    bool key(std::string& name) {
        key_ = std::move(name);
        return true;
    }
    bool start_object(size_t) { return open(Json::object()); }
    bool start_array(size_t) { return open(Json::array()); }
    bool end_object() {
        if (too_deep_ == 0) keep_last_of_each_key(members_of(*open_.back()));
        return end_array();
    }
    bool end_array() {
        if (too_deep_ > 0) too_deep_--;
        else open_.pop_back();
        return true;
    }
    bool parse_error(size_t position, const std::string& token, const Json::exception& error) {
        constexpr int NUMBER_TOO_LARGE = 406;
        if (error.id == NUMBER_TOO_LARGE) too_large_at = position - token.size(), too_large_size = token.size();
        return false;
    }

private:
    // Past the map's own look-up, straight into the vector that it is.
    using Members = Json::object_t::Container;
    static Members& members_of(Json& object) { return *object.get_ptr<Json::object_t*>(); }

    bool put(Json v) {
        if (too_deep_ == 0) place(std::move(v));
        return true;
    }
    bool open(Json container) {
        if (open_.size() < MAX_DEPTH) {
            open_.push_back(place(std::move(container)));
        } else {
            put(nullptr);
            too_deep_++;
        }
        return true;
    }
    Json* place(Json v) {
        if (open_.empty()) return &(value = std::move(v));
        Json& parent = *open_.back();
        if (Json::array_t* list = parent.get_ptr<Json::array_t*>()) return &list->emplace_back(std::move(v));
        return &members_of(parent).emplace_back(std::move(key_), std::move(v)).second;
    }
    // A key that comes again keeps its first place and gets its last value.
    static void keep_last_of_each_key(Members& members) {
        std::unordered_map<std::string_view, size_t> first;
        Members kept;
        for (size_t i = 0; i < members.size(); i++)
            if (const auto [it, is_new] = first.try_emplace(members[i].first, i); !is_new) members[it->second].second = std::move(members[i].second);
        if (first.size() == members.size()) return;
        for (size_t i = 0; i < members.size(); i++)
            if (first[members[i].first] == i) kept.emplace_back(members[i].first, std::move(members[i].second));
        members.swap(kept);
    }

    std::vector<Json*> open_;  // containers only grow at their last one, so these stay where they are
    std::string key_;
    size_t too_deep_ = 0;      // levels that are only read past
};

void drop_points(Json& value) {
    if (value.is_number_float()) {
        const double x = value.get<double>();
        if (x == std::floor(x) && std::fabs(x) < 9007199254740992.0) value = int64_t(x);
    } else if (value.is_structured()) {
        for (Json& member : value) drop_points(member);
    }
}

}  // namespace

Json parse_json(std::string_view text) {
    std::string patched;
    for (int repairs = 0; repairs < MAX_REPAIRS; repairs++) {
        Builder builder;
        if (Json::sax_parse(text, &builder)) return std::move(builder.value);
        if (builder.too_large_size == 0) return nullptr;
        if (patched.empty()) patched = text;
        patched.replace(builder.too_large_at, builder.too_large_size, "null");
        text = patched;
    }
    return nullptr;
}

std::string json_text(const Json& value) {
    Json copy = value;
    drop_points(copy);
    return copy.dump(-1, ' ', false, Json::error_handler_t::replace);
}

double num_u(const Json& value) {
    if (value.is_number()) return value.get<double>();
    if (value.is_boolean()) return value.get<bool>();
    if (const auto* text = value.get_ptr<const std::string*>()) return read_number(*text);
    return std::numeric_limits<double>::quiet_NaN();
}

double n0(const Json& value) {
    const double x = num_u(value);
    return x == x ? x : 0;
}

bool truthy(const Json& value) {
    if (value.is_null()) return false;
    if (value.is_structured()) return true;
    if (const auto* text = value.get_ptr<const std::string*>()) return !text->empty();
    return n0(value) != 0;
}

std::optional<int64_t> as_whole(const Json& value) {
    if (value.is_number_unsigned()) return int64_t(std::min<uint64_t>(value.get<uint64_t>(), INT64_MAX));
    if (value.is_number_integer()) return value.get<int64_t>();
    if (!value.is_number_float()) return {};
    const double x = value.get<double>();
    if (x != std::floor(x) || std::isinf(x)) return {};
    return whole(x, INT64_MIN, INT64_MAX);
}

}  // namespace tuft
