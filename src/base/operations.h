// What a part of the game lets an outside driver do to it, by name. Each part of a page adds its own:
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

// What an operation was given: a list, of which anything may be missing or of the wrong kind.
class Arguments {
public:
    explicit Arguments(const Json& all) : all_(all) {}

    const Json& all() const { return all_; }
    const Json& operator[](size_t i) const { return all_[i]; }  // null where there is none
    bool has(size_t i) const;                             // there, and not null
    double number(size_t i, double otherwise = 0) const;  // otherwise: where there is none
    int integer(size_t i, int otherwise = 0) const;       // cut toward zero
    bool flag(size_t i, bool otherwise = true) const;
    std::string text(size_t i, std::string_view otherwise = {}) const;  // otherwise: where it is no text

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

    // `does` takes the Arguments or nothing, and answers what Json can be made of, or nothing. A later one replaces an earlier one of its name.
    template <class F>
    void add(std::string_view name, F does) {
        set(name, [does = std::move(does)](const Arguments& a) -> Json {
            const auto call = [&] {
                if constexpr (std::is_invocable_v<const F&, const Arguments&>) return does(a);
                else return does();
            };
            if constexpr (std::is_void_v<decltype(call())>) {
                call();
                return Json();
            } else return call();
        });
    }
    // Another name for the operation `name`, also when that is added or replaced later. An operation that was added under
    // the alias itself goes first.
    void add_alias(std::string_view alias, std::string_view name);
    // Does one of them; nothing where there is none of that name.
    std::optional<Json> call(std::string_view name, const Json& arguments) const;

private:
    void set(std::string_view name, Operation does);

    struct All;
    std::unique_ptr<All> all_;
};

// How operations tell a place: its x and y, and with them what else is known of what is there.
struct Vec2;
Json json_point(Vec2 at);
Json json_point(Vec2 at, Json more);
// Or shorter: [x, y], of a point or a cell.
template <class Place>
Json json_pair(const Place& at) { return Json::array({at.x, at.y}); }

}  // namespace tuft
