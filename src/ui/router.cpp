#include "ui/router.h"

#include "base/numbers.h"
#include "platform/files.h"
#include "ui/root_view.h"
#include "ui/widgets.h"

namespace tuft {

namespace {
constexpr double FADE_S = 0.22;
constexpr int VEIL_LAYER = 100;
constexpr size_t HISTORY = 50;
constexpr Colour VEIL = "#F6E3D3";

Router* the_router = nullptr;
}  // namespace

Router& router() { return *the_router; }

// ---- parameters ----

PageParams::PageParams(std::initializer_list<std::pair<std::string_view, Value>> entries) {
    for (const auto& [key, value] : entries) set(key, value);
}

const PageParams::Value* PageParams::find(std::string_view key) const {
    for (const auto& [name, value] : entries_)
        if (name == key) return &value;
    return nullptr;
}

std::string PageParams::text(std::string_view key, std::string_view otherwise) const {
    const Value* value = find(key);
    if (!value) return std::string(otherwise);
    const auto* number = std::get_if<double>(value);
    return number ? number_text(*number) : std::get<std::string>(*value);
}

double PageParams::number(std::string_view key, double otherwise) const {
    const Value* value = find(key);
    if (!value) return otherwise;
    const auto* text = std::get_if<std::string>(value);
    const double n = !text ? std::get<double>(*value) : text->empty() ? NAN : read_number(*text);
    return std::isnan(n) ? otherwise : n;
}

bool PageParams::is_set(std::string_view key) const {
    const Value* value = find(key);
    if (!value) return false;
    const auto* number = std::get_if<double>(value);
    return number ? *number != 0 && !std::isnan(*number) : !std::get<std::string>(*value).empty();
}

void PageParams::set(std::string_view key, Value value) {
    for (auto& [name, old] : entries_)
        if (name == key) {
            old = std::move(value);
            return;
        }
    entries_.emplace_back(key, std::move(value));
}

void PageParams::erase(std::string_view key) {
    std::erase_if(entries_, [key](const auto& entry) { return entry.first == key; });
}

Json PageParams::json() const {
    Json all = Json::object();
    for (const auto& [key, value] : entries_) std::visit([&, &key = key](const auto& v) { all[key] = v; }, value);
    return all;
}

// ---- pages ----

Router::Router(RootView& root_view, std::vector<PageRow> pages, std::function<std::unique_ptr<Control>()> placeholder)
    : root_view_(root_view), pages_(std::move(pages)), placeholder_(std::move(placeholder)), veil_(&root_view.root().add<ColourBox>(VEIL)) {
    veil_->set_layer(VEIL_LAYER);
    veil_->set_alpha(0);
    the_router = this;

    operations.add("state", [this] { return Json{{"page", page}, {"params", params.json()}, {"fading", fading()}, {"history", history().size()}}; });
    operations.add("go", [this](const Arguments& a) { return go(a.text(0)); });
    operations.add("go_back", [this] { return go_back(); });
    operations.add("go_den", [this] { return go_den(); });
}

Router::~Router() {
    veil_->remove();
    if (the_router == this) the_router = nullptr;
}

const PageRow* Router::row(std::string_view wanted) const {
    const auto found = std::ranges::find(pages_, wanted, &PageRow::name);
    return found == pages_.end() ? nullptr : &*found;
}

bool Router::can_open(std::string_view wanted) const {
    const PageRow* known = row(wanted);
    return known && known->make;
}

bool Router::go(std::string_view wanted, PageParams with, bool fade) {
    const PageRow* known = row(wanted);
    if (!known) {
        log_line("Router: no page " + std::string(wanted));
        return false;
    }
    if (fading_) return false;
    history_.emplace_back(page, params);
    if (history_.size() > HISTORY) history_.erase(history_.begin());
    page = known->name;
    params = std::move(with);
    if (!fade) {
        show();
        return true;
    }
    fading_ = true;
    auto& time = veil_->timeline();
    time.tween(FADE_S, [this](double t) { veil_->set_alpha(t); }, ease::linear, [this, &time] {
        show();
        time.tween(FADE_S, [this](double t) { veil_->set_alpha(1 - t); }, ease::linear, [this] { fading_ = false; });
    });
    return true;
}

void Router::show() {
    if (can_open(page)) root_view_.show_page(row(page)->make());
    else if (placeholder_) root_view_.show_page(placeholder_());
    else log_line("Router: nothing stands in for the page " + page);
    if (fading_ && root_view_.page()) root_view_.ignore_presses(*root_view_.page(), FADE_S);
}

// ---- ways back ----

bool Router::go_back() {
    auto [where, with] = back_target();
    return go(where, std::move(with));
}

bool Router::go_den() { return go("den"); }
bool Router::from_house() const { return params.text("from") == "house"; }

std::pair<std::string, PageParams> Router::back_target() const {
    if (from_house()) return {"house", {{"back", 1.0}}};
    return {"den", {}};
}

std::string Router::back_label() const { return from_house() ? "Back to house" : "Back to den"; }

bool Router::handle_back_button() {
    if (fading_) return true;  // dropped: `page` is the one that comes up
    if (page.empty() || page == "den") return false;
    return go_back();
}

}  // namespace tuft
