// Operations that programs can call by name while they drive the game (docs/driving.md). Each part of a page adds its
// own:
//
//     operations.add("go_to", [this](const Arguments& a) { return world.go_to({a.integer(0), a.integer(1)}); });
//     operations.add("state", [this] { return state(); });
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "base/json.h"

namespace tuft {

// The arguments of one call, as a JSON array. Any of them may be missing or have the wrong type.
class Arguments {
public:
    explicit Arguments(const Json& all) : all_(all) {}

    const Json& all() const { return all_; }
    const Json& operator[](size_t i) const { return all_[i]; }  // null if the argument is missing
    bool has(size_t i) const;                                   // whether the argument exists and isn't null

    // Return the fallback if the argument is missing or null.
    double number(size_t i, double fallback = 0) const;
    int integer(size_t i, int fallback = 0) const;  // rounded toward zero
    bool flag(size_t i, bool fallback = true) const;
    // Returns the fallback if the argument isn't a string.
    std::string text(size_t i, std::string_view fallback = {}) const;

private:
    const Json& all_;
};

class Operations {
public:
    using Operation = std::function<Json(const Arguments&)>;

    Operations();
    ~Operations();
    Operations(const Operations&) = delete;
    Operations& operator=(const Operations&) = delete;

    // Adds an operation, or replaces the one with the same name. `function` takes `const Arguments&` or nothing, and
    // returns anything that converts to Json, or nothing.
    template <class F>
    void add(std::string_view name, F function) {
        set(name, [function = std::move(function)](const Arguments& arguments) -> Json {
            const auto call = [&] {
                if constexpr (std::is_invocable_v<const F&, const Arguments&>) return function(arguments);
                else return function();
            };
            if constexpr (std::is_void_v<decltype(call())>) {
                call();
                return Json();
            } else {
                return call();
            }
        });
    }
    // Adds another name for the operation `name`, which may be added or replaced later. If an operation has the alias
    // as its own name, that operation is called instead.
    void add_alias(std::string_view alias, std::string_view name);
    // Calls an operation and returns its result. Returns nullopt if there is no operation with this name.
    std::optional<Json> call(std::string_view name, const Json& arguments) const;

private:
    void set(std::string_view name, Operation operation);

    struct Tables;
    std::unique_ptr<Tables> tables_;
};

// ---- Points in the results of operations

struct Vec2;
// Returns {"x": …, "y": …}.
Json json_point(Vec2 point);
// Returns {"x": …, "y": …} with the members of `details` after them.
Json json_point(Vec2 point, Json details);
// Returns [x, y] for a point or a cell.
template <class Point>
Json json_pair(const Point& point) { return Json::array({point.x, point.y}); }

}  // namespace tuft
