/*
 * Keeps functions and their aliases in two maps and runs them by name. A call searches the
 * operations first and the aliases second, then wraps the JSON array in Arguments, whose getters
 * put fallbacks in place of missing or null entries.
 */
#include "base/operations.h"

#include <map>

#include "base/geometry.h"
#include "base/numbers.h"

namespace tuft {

// ---- Arguments

bool Arguments::has(size_t i) const { return !all_[i].is_null(); }

double Arguments::number(size_t i, double fallback) const { return has(i) ? number_or_zero(all_[i]) : fallback; }

// NaN becomes 0 here, not the fallback, and 3e9 is clamped to 2147483647.
int Arguments::integer(size_t i, int fallback) const { return has(i) ? to_int(number_or_zero(all_[i])) : fallback; }

bool Arguments::flag(size_t i, bool fallback) const { return has(i) ? truthy(all_[i]) : fallback; }

std::string Arguments::text(size_t i, std::string_view fallback) const { return text_or(all_[i], fallback); }

// ---- Operations

struct Operations::Tables {
    std::map<std::string, Operation, std::less<>> operations;
    std::map<std::string, std::string, std::less<>> names_by_alias;
};

Operations::Operations() : tables_(std::make_unique<Tables>()) {}
// Defined here because unique_ptr can delete Tables only where that type is complete.
Operations::~Operations() = default;

void Operations::set(std::string_view name, Operation operation) {
    tables_->operations.insert_or_assign(std::string(name), std::move(operation));
}

void Operations::add_alias(std::string_view alias, std::string_view name) {
    tables_->names_by_alias.insert_or_assign(std::string(alias), std::string(name));
}

std::optional<Json> Operations::call(std::string_view name, const Json& arguments) const {
    const auto& [operations, names_by_alias] = *tables_;
    auto operation = operations.find(name);
    if (operation == operations.end()) {
        const auto alias = names_by_alias.find(name);
        // The target is searched among the operations only, so a chain of aliases isn't followed.
        if (alias != names_by_alias.end()) operation = operations.find(alias->second);
    }
    if (operation == operations.end()) return {};
    // Arguments only refers to the array, so an operation must not keep it after returning.
    return operation->second(Arguments(arguments));
}

// ---- Points

Json json_point(Vec2 point) { return {{"x", point.x}, {"y", point.y}}; }

Json json_point(Vec2 point, Json details) {
    Json result = json_point(point);
    result.update(std::move(details));
    return result;
}

}  // namespace tuft
