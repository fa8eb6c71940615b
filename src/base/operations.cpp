#include "base/operations.h"

#include "base/geometry.h"
#include "base/numbers.h"

namespace tuft {

bool Arguments::has(size_t i) const { return !(*this)[i].is_null(); }
double Arguments::number(size_t i, double otherwise) const { return has(i) ? n0((*this)[i]) : otherwise; }
int Arguments::count(size_t i, int otherwise) const { return has(i) ? whole(n0((*this)[i])) : otherwise; }
bool Arguments::flag(size_t i, bool otherwise) const { return has(i) ? truthy((*this)[i]) : otherwise; }
std::string Arguments::text(size_t i, std::string_view otherwise) const {
    const std::string* text = (*this)[i].text();
    return text ? *text : std::string(otherwise);
}

std::optional<Json> Operations::call(std::string_view name, const Json& arguments) const {
    auto found = all_.find(name);
    if (const auto second = second_names_.find(name); found == all_.end() && second != second_names_.end()) found = all_.find(second->second);
    if (found == all_.end()) return {};
    return found->second(Arguments(arguments));
}

void Operations::set(std::string_view name, Operation does) { all_.insert_or_assign(std::string(name), std::move(does)); }

Json point(Vec2 at) { return {{"x", at.x}, {"y", at.y}}; }

Json pair(Vec2 at) { return Json::array({at.x, at.y}); }

Json point(Vec2 at, Json more) {
    Json told = point(at);
    told.update(std::move(more));
    return told;
}

}  // namespace tuft
