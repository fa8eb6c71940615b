// Reads and writes records (base/record.h) as JSON. Heavy: for .cpp files only.
//
//     Walker w;
//     read_record(w, parse_json(text));   // what is missing or broken keeps the value it had
//     Json state = record_json(w);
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

// False, with the record's fields only partly read, where the value is no record, or lacks what the record needs.
template <class R>
bool read_record(R& record, const Json& value);
template <class R>
Json record_json(const R& record);

namespace record_detail {

// No sum or product of a few of them overflows.
constexpr int MOST = 1'000'000'000;

class Reader;
template <class T>
concept Record = requires(T& r, Reader& v) { r.template fields<Reader>(v); };
// An id out of a table, such as ThingId.
template <class T>
concept Id = requires(const T& id) {
    { T::find(std::string_view()) } -> std::same_as<std::optional<T>>;
    { id.text() } -> std::convertible_to<std::string_view>;
};
// A Choice of some table.
template <class T>
concept Index = requires(T& choice) {
    { choice.set(0) } -> std::same_as<bool>;
    choice.index();
};

// ---- Reading. Each answers whether the value could be read; where not, the field is as it was.

inline bool read(double& field, const Json& value) {
    const double x = number_or_nan(value);
    if (!std::isfinite(x)) return false;
    field = x;
    return true;
}
inline bool read_between(int& field, const Json& value, int low, int high) {
    const double x = number_or_nan(value);
    if (x != x) return false;
    field = int(to_int(x, low, high));
    return true;
}
inline bool read(int& field, const Json& value) { return read_between(field, value, 0, MOST); }
inline bool read(int64_t& field, const Json& value) {
    const double x = number_or_nan(value);
    if (x != x) return false;
    field = to_int(x, -int64_t(MOST) * MOST, int64_t(MOST) * MOST);
    return true;
}
inline bool read(uint32_t& field, const Json& value) {
    const auto n = as_integer(value);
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
    const auto* text = value.text();
    if (text) field = *text;
    return text;
}
inline bool read(Date& field, const Json& value) {
    const auto* text = value.text();
    const auto date = text ? Date::parse(*text) : std::nullopt;
    // A day at the far ends of the calendar can have a text that means another day.
    if (!date || Date::parse(date->text()) != date) return false;
    field = *date;
    return true;
}
template <Id T>
bool read(T& field, const Json& value) {
    const auto* text = value.text();
    const auto id = text ? T::find(*text) : std::nullopt;
    if (id) field = *id;
    return id.has_value();
}
template <Index T>
bool read(T& field, const Json& value) {
    const auto index = as_integer(value);
    return index && *index >= 0 && *index < MOST && field.set(int(*index));
}
template <class T>
bool read(std::optional<T>& field, const Json& value);
template <class T>
bool read(std::vector<T>& field, const Json& value);
template <class T, size_t N>
bool read(std::array<T, N>& field, const Json& value);
template <class T, size_t MOST>
bool read(StaticVector<T, MOST>& field, const Json& value);
template <class T>
bool read(OrderedMap<T>& field, const Json& value);
inline bool read(NameSet& field, const Json& value) {
    if (!value.is_object()) return false;
    std::vector<std::string> names;
    for (const auto& [name, mark] : value.items())
        if (truthy(mark)) names.push_back(name);
    field = NameSet(std::move(names));
    return true;
}
template <Record T>
bool read(T& field, const Json& value) {
    if constexpr (requires { T::from_number(0.0); })
        if (value.is_number()) {
            field = T::from_number(number_or_nan(value));
            return true;
        }
    return read_record(field, value);
}

// Whether an entry of a list or a map that can't be read still takes its place there, with its default.
template <class T>
constexpr bool KEEPS_PLACE = std::is_arithmetic_v<T> || std::is_same_v<T, Date>;
template <class T>
    requires requires { T::KEEPS_PLACE; }
constexpr bool KEEPS_PLACE<T> = T::KEEPS_PLACE;

template <class T>
bool read(std::optional<T>& field, const Json& value) {
    T inner{};
    const bool there = !value.is_null() && read(inner, value);
    if (there) field = std::move(inner);
    else field.reset();
    return there || value.is_null();
}
template <class T>
bool read(std::vector<T>& field, const Json& value) {
    if (!value.is_array()) return false;
    field.clear();
    for (const Json& entry : value) {
        T item{};
        if (read(item, entry) || KEEPS_PLACE<T>) field.push_back(std::move(item));
    }
    return true;
}
template <class T, size_t N>
bool read(std::array<T, N>& field, const Json& value) {
    if (!value.is_array()) return false;
    for (size_t i = 0; i < N; i++) {
        field[i] = {};
        if (i < value.size()) read(field[i], value[i]);
    }
    return true;
}
// A range is stored as [min, max].
inline bool read(Range& field, const Json& value) {
    std::array<double, 2> ends;
    if (!read(ends, value)) return false;
    field = {.min = ends[0], .max = ends[1]};
    return true;
}
template <class T, size_t MOST>
bool read(StaticVector<T, MOST>& field, const Json& value) {
    std::vector<T> all;
    const bool there = read(all, value);
    if (there) field = StaticVector<T, MOST>(std::span(all).first(std::min(MOST, all.size())));
    return there;
}
template <class T>
bool read(OrderedMap<T>& field, const Json& value) {
    if (!value.is_object()) return false;
    field.clear();
    for (const auto& [key, entry] : value.items()) {
        T item{};
        if (read(item, entry) || KEEPS_PLACE<T>) field.append(key, std::move(item));
    }
    return true;
}

class Reader {
public:
    explicit Reader(const Json& object) : object_(object) {}

    template <class T>
    void operator()(std::string_view key, T& field) {
        if (const Json* value = find(key)) read(field, *value);
    }
    template <class T>
    void omit_default(std::string_view key, T& field) {
        omittable_.push_back(key);
        (*this)(key, field);
    }
    template <class T>
    void required(std::string_view key, T& field) {
        const Json* value = find(key);
        sound &= value && read(field, *value);
    }
    void required(std::string_view key, int& field) {
        const Json* value = find(key);
        const auto n = value ? as_integer(*value) : std::nullopt;
        sound &= n && std::abs(double(*n)) <= MOST;
        if (sound) field = int(*n);
    }
    void signed_int(std::string_view key, int& field) {
        if (const Json* value = find(key)) read_between(field, *value, -MOST, MOST);
    }
    template <Index T>
    void required_name(std::string_view key, T& field, std::span<const std::string_view> table) {
        std::string name;
        required(key, name);
        const auto at = std::find(table.begin(), table.end(), name);
        sound &= at != table.end() && field.set(int(at - table.begin()));
    }

    bool sound = true;

    // What the record didn't ask for, and the places of its omittable fields among it.
    UnknownFields unknown_fields() const {
        UnknownFields rest;
        for (const auto& [key, value] : object_.items()) {
            if (std::find(omittable_.begin(), omittable_.end(), key) != omittable_.end()) rest.members.push_back({key, {}});
            else if (std::find(known_.begin(), known_.end(), key) == known_.end()) rest.members.push_back({key, json_text(value)});
        }
        return rest;
    }

private:
    const Json* find(std::string_view key) {
        known_.push_back(key);
        return object_.find(key);
    }

    const Json& object_;
    std::vector<std::string_view> known_, omittable_;
};

// ---- Writing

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

class Writer {
public:
    // `fresh` has written a new record: omittable fields that are as in that one stay out of the file.
    explicit Writer(const Writer* fresh = nullptr) : fresh_(fresh) {}

    template <class T>
    void operator()(std::string_view key, const T& field) { put(std::string(key), write(field)); }
    template <class T>
    void required(std::string_view key, const T& field) { (*this)(key, field); }
    void signed_int(std::string_view key, int field) { (*this)(key, field); }
    template <Index T>
    void required_name(std::string_view key, const T& field, std::span<const std::string_view> table) {
        put(std::string(key), table[size_t(field.index())]);
    }
    template <class T>
    void omit_default(std::string_view key, const T& field) {
        Json value = write(field);
        const auto is_same = [&](const OmittableField& as_new) { return as_new.key == key && as_new.value == value; };
        const bool blank = fresh_ && std::ranges::any_of(fresh_->omittable_, is_same);
        if (!blank || !value.is_null()) omittable_.push_back({std::string(key), std::move(value), blank, false});
    }

    Json finish(const UnknownFields& unknown) {
        for (const UnknownFields::Member& member : unknown.members) {
            if (!member.json.empty()) put(member.key, parse_json(member.json));
            else
                for (OmittableField& field : omittable_)
                    if (field.key == member.key) {
                        put(field.key, std::move(field.value));
                        field.written = true;
                    }
        }
        for (OmittableField& field : omittable_)
            if (!field.written && !field.blank) put(field.key, std::move(field.value));
        return std::move(object_);
    }

private:
    struct OmittableField {
        std::string key;
        Json value;
        bool blank, written;
    };
    void put(std::string key, Json value) { object_.push_back({std::move(key), std::move(value)}); }

    Json::Object object_;
    std::vector<OmittableField> omittable_;
    const Writer* fresh_;
};

}  // namespace record_detail

template <class R>
bool read_record(R& record, const Json& value) {
    if (!value.is_object()) return false;
    record_detail::Reader reader(value);
    record.fields(reader);
    if constexpr (requires { record.unknown_fields; }) record.unknown_fields = reader.unknown_fields();
    if constexpr (requires { record.repair(); }) record.repair();
    return reader.sound;
}

template <class R>
Json record_json(const R& record) {
    static const record_detail::Writer FRESH = [] {
        record_detail::Writer writer;
        R().fields(writer);
        return writer;
    }();
    record_detail::Writer writer(&FRESH);
    const_cast<R&>(record).fields(writer);  // the one list serves both ways; a writer changes nothing
    if constexpr (requires { record.unknown_fields; }) return writer.finish(record.unknown_fields);
    else return writer.finish({});
}

}  // namespace tuft
