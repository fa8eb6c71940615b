/*
 * Keeps the current page's name and parameters, and swaps the page in the root view behind a cover
 * that fades in and out. go() looks the name up in the page table, puts the old page into the
 * history and sets `page` and `params`; show_current_page() then makes the page from them. The
 * flag fading_ spans both halves of a fade, and go() refuses to open a page meanwhile. Going back
 * doesn't read the history: the target depends on the "from" parameter alone.
 */
#include "ui/router.h"

#include "base/numbers.h"
#include "platform/files.h"
#include "ui/root_view.h"
#include "ui/widgets.h"

namespace tuft {

namespace {
constexpr double FADE_SECONDS = 0.22;  // to the plain cover, and again from the cover to the new page
constexpr int COVER_LAYER = 100;
constexpr size_t MAX_HISTORY = 50;
constexpr Colour COVER_COLOUR = "#F6E3D3";

Router* current_router = nullptr;
}  // namespace

Router& router() { return *current_router; }

// ---- parameters ----

PageParams::PageParams(std::initializer_list<std::pair<std::string_view, Value>> entries) {
    for (const auto& [key, value] : entries) set(key, value);
}

// The pointer leads into entries_, so a later set() or erase() may invalidate it.
const PageParams::Value* PageParams::find(std::string_view key) const {
    for (const auto& [name, value] : entries_)
        if (name == key) return &value;
    return nullptr;
}

std::string PageParams::text(std::string_view key, std::string_view fallback) const {
    const Value* value = find(key);
    if (!value) return std::string(fallback);
    const auto* number = std::get_if<double>(value);
    return number ? number_text(*number) : std::get<std::string>(*value);
}

double PageParams::number(std::string_view key, double fallback) const {
    const Value* value = find(key);
    if (!value) return fallback;
    // NaN stands for "no number", so an empty string ends in the fallback just as a stored NaN
    // does: "" with a fallback of 3 gives 3.
    double number = NAN;
    if (const auto* text = std::get_if<std::string>(value)) {
        if (!text->empty()) number = read_number(*text);
    } else {
        number = std::get<double>(*value);
    }
    return std::isnan(number) ? fallback : number;
}

bool PageParams::is_set(std::string_view key) const {
    const Value* value = find(key);
    if (!value) return false;
    if (const auto* text = std::get_if<std::string>(value)) return !text->empty();
    const double number = std::get<double>(*value);
    return number != 0 && !std::isnan(number);
}

// Keeps each key unique, so find() can stop at the first match. A replaced value keeps its place,
// which matters because operator== compares the entries in order.
void PageParams::set(std::string_view key, Value value) {
    for (auto& [name, old_value] : entries_)
        if (name == key) {
            old_value = std::move(value);
            return;
        }
    entries_.emplace_back(key, std::move(value));
}

void PageParams::erase(std::string_view key) {
    std::erase_if(entries_, [key](const auto& entry) { return entry.first == key; });
}

Json PageParams::json() const {
    Json object = Json::object();
    for (const auto& [key, value] : entries_)
        std::visit([&object, &key = key](const auto& v) { object[key] = v; }, value);
    return object;
}

// ---- pages ----

Router::Router(RootView& root_view, std::vector<PageRow> pages, std::function<std::unique_ptr<Control>()> placeholder)
    : root_view_(root_view),
      pages_(std::move(pages)),
      placeholder_(std::move(placeholder)),
      cover_(&root_view.root().add<ColourBox>(COVER_COLOUR)) {
    cover_->set_layer(COVER_LAYER);
    cover_->set_alpha(0);
    current_router = this;

    operations.add("state", [this] {
        return Json{{"page", page}, {"params", params.json()}, {"fading", fading()}, {"history", history().size()}};
    });
    operations.add("go", [this](const Arguments& a) { return go(a.text(0)); });
    operations.add("go_back", [this] { return go_back(); });
    operations.add("go_den", [this] { return go_den(); });
}

Router::~Router() {
    // The cover hangs in the root view's tree and is held here by a plain pointer, so the root
    // view must outlive the router.
    cover_->remove();
    // If a newer router has registered itself since, it must stay registered.
    if (current_router == this) current_router = nullptr;
}

const PageRow* Router::find_row(std::string_view wanted) const {
    const auto row = std::ranges::find(pages_, wanted, &PageRow::name);
    return row == pages_.end() ? nullptr : &*row;
}

bool Router::can_open(std::string_view wanted) const {
    const PageRow* row = find_row(wanted);
    return row && row->make;
}

bool Router::go(std::string_view new_page, PageParams new_params, bool fade) {
    const PageRow* row = find_row(new_page);
    if (!row) {
        log_line("Router: no page " + std::string(new_page));
        return false;
    }
    // Tested before anything changes, so a refused call leaves `page`, `params` and the history as
    // they were.
    if (fading_) return false;
    history_.emplace_back(page, params);
    if (history_.size() > MAX_HISTORY) history_.erase(history_.begin());
    page = row->name;
    params = std::move(new_params);
    if (!fade) {
        show_current_page();
        return true;
    }

    // Stays set until `finish` runs after the second tween, so for 2 × 0.22 = 0.44 seconds.
    fading_ = true;
    const auto cover_view = [this](double t) { cover_->set_alpha(t); };
    const auto uncover_view = [this](double t) { cover_->set_alpha(1 - t); };
    const auto finish = [this] { fading_ = false; };
    // The page is swapped once the cover is opaque, which hides the change. The inner lambda holds
    // copies of uncover_view and finish, because go() has returned by the time they are needed.
    cover_->timeline().tween(FADE_SECONDS, cover_view, ease::linear, [this, uncover_view, finish] {
        show_current_page();
        cover_->timeline().tween(FADE_SECONDS, uncover_view, ease::linear, finish);
    });
    return true;
}

void Router::show_current_page() {
    if (can_open(page)) root_view_.show_page(find_row(page)->make());
    else if (placeholder_) root_view_.show_page(placeholder_());
    else log_line("Router: no placeholder for the page " + page);
    // In a fade this runs at the midpoint, so the new page ignores presses for the 0.22 seconds in
    // which the cover clears.
    if (fading_ && root_view_.page()) root_view_.ignore_presses(*root_view_.page(), FADE_SECONDS);
}

// ---- the way back ----

bool Router::go_back() {
    auto [target, target_params] = back_target();
    return go(target, std::move(target_params));
}

bool Router::go_den() { return go("den"); }
bool Router::was_opened_from_house() const { return params.text("from") == "house"; }

// A missing "from" reads as an empty string and so leads to the den.
std::pair<std::string, PageParams> Router::back_target() const {
    if (was_opened_from_house()) return {"house", {{"back", 1.0}}};
    return {"den", {}};
}

std::string Router::back_label() const { return was_opened_from_house() ? "Back to house" : "Back to den"; }

bool Router::handle_back_button() {
    if (fading_) return true;  // ignored: `page` has changed already, but the player doesn't see it yet
    if (page.empty() || page == "den") return false;
    return go_back();
}

}  // namespace tuft
