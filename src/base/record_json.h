// Reads and writes records (see base/record.h) as JSON. Include this file in .cpp files only, because it takes long to
// compile.
//
//     Walker walker;
//     read_record(walker, parse_json(text));
//     Json state = record_json(walker);
#pragma once
#include <array>
#include <cmath>
#include <concepts>
#include <optional>
#include <span>
#include <type_traits>

#include "base/date.h"
#include "base/json.h"
#include "base/numbers.h"
#include "base/ordered_map.h"
#include "base/range.h"
#include "base/record.h"
#include "base/static_vector.h"

namespace tuft {

// Reads a record from a JSON object. Fields that are missing or invalid keep their values.
// Returns false if the value isn't an object, or if a required field is missing or invalid.
template <class R>
bool read_record(R& record, const Json& value);

// Returns the record as a JSON object.
template <class R>
Json record_json(const R& record);

namespace record_detail {

// Largest value of an `int` field. Larger ones in a file are clamped, so that the game can add several
// values without an overflow.
constexpr int MAX_STORED_INT = 1'000'000'000;

class Reader;
template <class T>
concept Record = requires(T& record, Reader& reader) { record.template fields<Reader>(reader); };
// An id that is stored as its text, such as a ThingId.
template <class T>
concept Id = requires(const T& id) {
    { T::find(std::string_view()) } -> std::same_as<std::optional<T>>;
    { id.text() } -> std::convertible_to<std::string_view>;
};
// A choice from a table, which is stored as its index, such as a Choice (rules/looks.h).
template <class T>
concept Index = requires(T& choice) {
    { choice.set(0) } -> std::same_as<bool>;
    choice.index();
};

// ---- Reading fields
//
// Each function returns whether the JSON value is valid for the field. An invalid value leaves the field as it is,
// except that an optional field is cleared, and that some fields of a record may already have been read.

inline bool read(double& field, const Json& value) {
    const double x = number_or_nan(value);
    if (!std::isfinite(x)) return false;
    field = x;
    return true;
}
inline bool read_clamped(int& field, const Json& value, int low, int high) {
    const double x = number_or_nan(value);
    if (std::isnan(x)) return false;
    field = int(to_int(x, low, high));
    return true;
}
inline bool read(int& field, const Json& value) { return read_clamped(field, value, 0, MAX_STORED_INT); }
inline bool read(int64_t& field, const Json& value) {
    const double x = number_or_nan(value);
    if (std::isnan(x)) return false;
    field = to_int(x, -int64_t(MAX_STORED_INT) * MAX_STORED_INT, int64_t(MAX_STORED_INT) * MAX_STORED_INT);
    return true;
}
inline bool read(uint32_t& field, const Json& value) {
    const std::optional<int64_t> n = as_integer(value);
    if (!n || *n < 0) return false;
    field = uint32_t(*n);
    return true;
}
inline bool read(bool& field, const Json& value) {
    field = truthy(value);
    return true;
}
inline bool read(Flag& field, const Json& value) { return read(field.on, value); }
inline bool read(std::string& field, const Json& value) {
    const std::string* text = value.text();
    if (!text) return false;
    field = *text;
    return true;
}
inline bool read(Date& field, const Json& value) {
    const std::string* text = value.text();
    const std::optional<Date> date = text ? Date::parse(*text) : std::nullopt;
    if (!date) return false;
    // A date such as 0100-01-00 carries over to the year 99, but the text of that year would be read as 1999. Refuse
    // all dates whose own text isn't read as the same date.
    const bool survives_writing = Date::parse(date->text()) == date;
    if (!survives_writing) return false;
    field = *date;
    return true;
}
template <Id T>
bool read(T& field, const Json& value) {
    const std::string* text = value.text();
    const std::optional<T> id = text ? T::find(*text) : std::nullopt;
    if (!id) return false;
    field = *id;
    return true;
}
template <Index T>
bool read(T& field, const Json& value) {
    const std::optional<int64_t> index = as_integer(value);
    return index && *index >= 0 && *index < MAX_STORED_INT && field.set(int(*index));
}
template <class T>
bool read(std::optional<T>& field, const Json& value);
template <class T>
bool read(std::vector<T>& field, const Json& value);
template <class T, size_t Size>
bool read(std::array<T, Size>& field, const Json& value);
template <class T, size_t Capacity>
bool read(StaticVector<T, Capacity>& field, const Json& value);
template <class T>
bool read(OrderedMap<T>& field, const Json& value);
// Sets of names are stored as {"name": 1, …}.
inline bool read(NameSet& field, const Json& value) {
    if (!value.is_object()) return false;
    std::vector<std::string> names;
    for (const auto& [name, is_member] : value.items())
        if (truthy(is_member)) names.push_back(name);
    field = NameSet(std::move(names));
    return true;
}
template <Record T>
bool read(T& field, const Json& value) {
    // Some records were plain numbers in older versions of the game.
    if constexpr (requires { T::from_number(0.0); })
        if (value.is_number()) {
            field = T::from_number(number_or_nan(value));
            return true;
        }
    return read_record(field, value);
}

// Whether an invalid entry of a list or a map becomes a default value. Otherwise it is left out.
template <class T>
constexpr bool BECOMES_DEFAULT_IF_INVALID = std::is_arithmetic_v<T> || std::is_same_v<T, Date>;
template <class T>
    requires requires { T::BECOMES_DEFAULT_IF_INVALID; }
constexpr bool BECOMES_DEFAULT_IF_INVALID<T> = T::BECOMES_DEFAULT_IF_INVALID;

template <class T>
bool read(std::optional<T>& field, const Json& value) {
    field.reset();
    if (value.is_null()) return true;
    T content{};
    if (!read(content, value)) return false;
    field = std::move(content);
    return true;
}
template <class T>
bool read(std::vector<T>& field, const Json& value) {
    if (!value.is_array()) return false;
    field.clear();
    for (const Json& entry : value) {
        T item{};
        const bool is_valid = read(item, entry);
        if (is_valid || BECOMES_DEFAULT_IF_INVALID<T>) field.push_back(std::move(item));
    }
    return true;
}
template <class T, size_t Size>
bool read(std::array<T, Size>& field, const Json& value) {
    if (!value.is_array()) return false;
    for (size_t i = 0; i < Size; i++) {
        field[i] = {};
        if (i < value.size()) read(field[i], value[i]);
    }
    return true;
}
// A range is stored as [min, max].
inline bool read(Range& field, const Json& value) {
    std::array<double, 2> limits;
    if (!read(limits, value)) return false;
    field = {.min = limits[0], .max = limits[1]};
    return true;
}
template <class T, size_t Capacity>
bool read(StaticVector<T, Capacity>& field, const Json& value) {
    std::vector<T> entries;
    if (!read(entries, value)) return false;
    const size_t kept = std::min(Capacity, entries.size());
    field = StaticVector<T, Capacity>(std::span(entries).first(kept));
    return true;
}
template <class T>
bool read(OrderedMap<T>& field, const Json& value) {
    if (!value.is_object()) return false;
    field.clear();
    for (const auto& [key, entry] : value.items()) {
        T item{};
        const bool is_valid = read(item, entry);
        if (is_valid || BECOMES_DEFAULT_IF_INVALID<T>) field.append(key, std::move(item));
    }
    return true;
}

// Reads the fields of one record. A record's `fields` calls its functions.
class Reader {
public:
    explicit Reader(const Json& object) : object_(object) {}

    template <class T>
    void operator()(std::string_view key, T& field) {
        if (const Json* value = find(key)) read(field, *value);
    }
    template <class T>
    void omit_default(std::string_view key, T& field) {
        omittable_keys_.push_back(key);
        (*this)(key, field);
    }
    template <class T>
    void required(std::string_view key, T& field) {
        const Json* value = find(key);
        const bool was_read = value && read(field, *value);
        if (!was_read) is_valid_ = false;
    }
    void required(std::string_view key, int& field) {
        const Json* value = find(key);
        const std::optional<int64_t> n = value ? as_integer(*value) : std::nullopt;
        if (!n || std::abs(double(*n)) > MAX_STORED_INT) is_valid_ = false;
        if (is_valid_) field = int(*n);
    }
    void signed_int(std::string_view key, int& field) {
        if (const Json* value = find(key)) read_clamped(field, *value, -MAX_STORED_INT, MAX_STORED_INT);
    }
    template <Index T>
    void required_name(std::string_view key, T& field, std::span<const std::string_view> names) {
        std::string name;
        required(key, name);
        const auto found = std::find(names.begin(), names.end(), name);
        const bool was_set = found != names.end() && field.set(int(found - names.begin()));
        if (!was_set) is_valid_ = false;
    }

    // Whether all required fields were valid.
    bool is_valid() const { return is_valid_; }

    // Returns the object's members that the record didn't read, and an entry for each omittable field in the object.
    UnknownFields unknown_fields() const {
        const auto contains = [](const std::vector<std::string_view>& keys, const std::string& key) {
            return std::find(keys.begin(), keys.end(), key) != keys.end();
        };
        UnknownFields unknown;
        for (const auto& [key, value] : object_.items()) {
            if (contains(omittable_keys_, key)) unknown.members.push_back({.key = key, .json = {}});
            else if (!contains(known_keys_, key)) unknown.members.push_back({.key = key, .json = json_text(value)});
        }
        return unknown;
    }

private:
    const Json* find(std::string_view key) {
        known_keys_.push_back(key);
        return object_.find(key);
    }

    const Json& object_;
    std::vector<std::string_view> known_keys_, omittable_keys_;
    bool is_valid_ = true;
};

// ---- Writing fields

template <class T>
    requires std::is_arithmetic_v<T>
Json write(T n) { return n; }
inline Json write(Flag flag) { return int(flag.on); }
inline Json write(const std::string& text) { return text; }
inline Json write(Date date) { return date.text(); }
inline Json write(const Range& range) { return Json::Array{range.min, range.max}; }
template <Id T>
Json write(const T& id) { return id.text(); }
template <Index T>
Json write(const T& choice) { return choice.index(); }
template <class T>
Json write(const std::optional<T>& value);
template <class T>
Json write(const OrderedMap<T>& map);
template <class List>
    requires requires(const List& list) { list.begin(); list.size(); list[0]; }
Json write(const List& list);
inline Json write(const NameSet& names) {
    Json::Object object;
    for (const std::string& name : names) object.push_back({name, 1});
    return object;
}
template <Record T>
Json write(const T& record) { return record_json(record); }

template <class T>
Json write(const std::optional<T>& value) { return value ? write(*value) : Json(); }
template <class T>
Json write(const OrderedMap<T>& map) {
    Json::Object object;
    for (const auto& [key, value] : map) object.push_back({key, write(value)});
    return object;
}
template <class List>
    requires requires(const List& list) { list.begin(); list.size(); list[0]; }
Json write(const List& list) {
    Json::Array array;
    for (const auto& item : list) array.push_back(write(item));
    return array;
}

// Writes the fields of one record. A record's `fields` calls its functions, and then `finish` returns the object.
class Writer {
public:
    // `defaults` is a Writer that has written a record with default values, which omittable fields are compared with.
    explicit Writer(const Writer* defaults = nullptr) : defaults_(defaults) {}

    template <class T>
    void operator()(std::string_view key, const T& field) { put(std::string(key), write(field)); }
    template <class T>
    void required(std::string_view key, const T& field) { (*this)(key, field); }
    void signed_int(std::string_view key, int field) { (*this)(key, field); }
    template <Index T>
    void required_name(std::string_view key, const T& field, std::span<const std::string_view> names) {
        put(std::string(key), names[size_t(field.index())]);
    }
    // Keeps the field until `finish` decides whether to write it. An optional field that is empty, and empty by
    // default, is never written.
    template <class T>
    void omit_default(std::string_view key, const T& field) {
        Json value = write(field);
        const bool is_default = defaults_ && defaults_->has_omittable(key, value);
        if (is_default && value.is_null()) return;
        omittable_.push_back({.key = std::string(key), .value = std::move(value), .is_default = is_default});
    }

    // Appends the unknown and the omittable fields, and returns the complete object. Fields that the file already had
    // come first, in the file's order, even if they now have their default value. New omittable fields follow, but only
    // those that don't have their default value.
    Json finish(const UnknownFields& unknown) {
        for (const UnknownFields::Member& member : unknown.members) {
            const bool is_omittable = member.json.empty();
            if (is_omittable) put_omittable(member.key);
            else put(member.key, parse_json(member.json));
        }
        for (OmittableField& field : omittable_)
            if (!field.is_written && !field.is_default) put(field.key, std::move(field.value));
        return std::move(object_);
    }

private:
    struct OmittableField {
        std::string key;
        Json value;
        bool is_default;
        bool is_written = false;
    };

    bool has_omittable(std::string_view key, const Json& value) const {
        const auto is_equal = [&](const OmittableField& field) { return field.key == key && field.value == value; };
        return std::ranges::any_of(omittable_, is_equal);
    }

    void put(std::string key, Json value) { object_.push_back({std::move(key), std::move(value)}); }

    void put_omittable(std::string_view key) {
        for (OmittableField& field : omittable_)
            if (field.key == key) {
                put(field.key, std::move(field.value));
                field.is_written = true;
            }
    }

    Json::Object object_;
    std::vector<OmittableField> omittable_;
    const Writer* defaults_;
};

}  // namespace record_detail

template <class R>
bool read_record(R& record, const Json& value) {
    if (!value.is_object()) return false;
    record_detail::Reader reader(value);
    record.fields(reader);
    if constexpr (requires { record.unknown_fields; }) record.unknown_fields = reader.unknown_fields();
    if constexpr (requires { record.repair(); }) record.repair();
    return reader.is_valid();
}

template <class R>
Json record_json(const R& record) {
    static const record_detail::Writer DEFAULTS = [] {
        record_detail::Writer writer;
        R().fields(writer);
        return writer;
    }();
    record_detail::Writer writer(&DEFAULTS);
    const_cast<R&>(record).fields(writer);  // `fields` isn't const because it is used for reading, too
    if constexpr (requires { record.unknown_fields; }) return writer.finish(record.unknown_fields);
    else return writer.finish({});
}

}  // namespace tuft
