#include "base/operations.h"

#include <map>

#include "base/geometry.h"
#include "base/numbers.h"

namespace tuft {

bool Arguments::has(size_t i) const { return !(*this)[i].is_null(); }
double Arguments::number(size_t i, double otherwise) const { return has(i) ? number_or_zero((*this)[i]) : otherwise; }
int Arguments::integer(size_t i, int otherwise) const {
    return has(i) ? to_int(number_or_zero((*this)[i])) : otherwise;
}
bool Arguments::flag(size_t i, bool otherwise) const { return has(i) ? truthy((*this)[i]) : otherwise; }
std::string Arguments::text(size_t i, std::string_view otherwise) const { return text_or((*this)[i], otherwise); }

struct Operations::All {
    std::map<std::string, Operation, std::less<>> operations;
    std::map<std::string, std::string, std::less<>> aliases;
};

Operations::Operations() : all_(std::make_unique<All>()) {}
Operations::~Operations() = default;

void Operations::set(std::string_view name, Operation does) { all_->operations.insert_or_assign(std::string(name), std::move(does)); }
void Operations::add_alias(std::string_view alias, std::string_view name) {
    all_->aliases.insert_or_assign(std::string(alias), std::string(name));
}

std::optional<Json> Operations::call(std::string_view name, const Json& arguments) const {
    const auto& [operations, aliases] = *all_;
    auto found = operations.find(name);
    const auto alias = aliases.find(name);
    if (found == operations.end() && alias != aliases.end()) found = operations.find(alias->second);
    if (found == operations.end()) return {};
    return found->second(Arguments(arguments));
}

Json json_point(Vec2 at) { return {{"x", at.x}, {"y", at.y}}; }

Json json_point(Vec2 at, Json more) {
    Json told = json_point(at);
    told.update(std::move(more));
    return told;
}

}  // namespace tuft
