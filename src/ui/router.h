// Router: shows one page at a time and fades from one to the next. The application gives it the table of all pages.
//
//     router().go("play", {{"game", "drip"}, {"from", "house"}});
#pragma once
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "base/operations.h"
#include "ui/control.h"

namespace tuft {

class ColourBox;

// Named parameters that a page is opened with. Each value is a number or a string. Parameters from the command line
// are always strings, so pages read them with text(), number() or is_set(), which accept both.
class PageParams {
public:
    using Value = std::variant<double, std::string>;
    PageParams() = default;
    PageParams(std::initializer_list<std::pair<std::string_view, Value>> entries);

    bool has(std::string_view key) const { return find(key) != nullptr; }
    // Returns the parameter as a string, or `fallback` if it is missing. Whole numbers are written
    // without a decimal point.
    std::string text(std::string_view key, std::string_view fallback = {}) const;
    // Returns the parameter as a number, or `fallback` if it is missing or not a number.
    double number(std::string_view key, double fallback = 0) const;
    // Returns whether the parameter exists and is neither 0 nor an empty string.
    bool is_set(std::string_view key) const;
    void set(std::string_view key, Value value);
    void erase(std::string_view key);
    const std::vector<std::pair<std::string, Value>>& entries() const { return entries_; }
    Json json() const;  // for programs that drive the game
    bool operator==(const PageParams&) const = default;

private:
    const Value* find(std::string_view key) const;
    std::vector<std::pair<std::string, Value>> entries_;
};

// A row of the page table.
struct PageRow {
    std::string name;
    // Makes the page. Empty for a page that doesn't exist yet: the router then shows its placeholder.
    std::function<std::unique_ptr<Control>()> make;
};

class Router {
public:
    // `placeholder` makes the page that is shown instead of one that doesn't exist yet.
    Router(RootView& root_view, std::vector<PageRow> pages, std::function<std::unique_ptr<Control>()> placeholder);
    ~Router();
    Router(const Router&) = delete;

    // The current page's name and parameters. They are set before the page is made, so that its
    // constructor can read them.
    std::string page;  // empty until the first page opens
    PageParams params;

    // Opens a page. By default the view fades to the new page in 0.44 seconds, but `page` and `params` change at
    // once. Returns false, and does nothing, if the page is unknown or another fade is running.
    bool go(std::string_view page, PageParams params = {}, bool fade = true);
    bool go_back();  // opens back_target()
    bool go_den();
    // Returns whether the page is in the table and exists.
    bool can_open(std::string_view page) const;

    // Returns whether the current page was opened from the house. If so, go_back() opens the house, otherwise the den.
    bool was_opened_from_house() const;
    std::pair<std::string, PageParams> back_target() const;
    std::string back_label() const;  // "Back to house" or "Back to den"

    // Handles the phone's back button by leaving the page. Returns false if there is no page to go back to.
    // The game should close then.
    bool handle_back_button();

    Operations operations;  // for programs that drive the game: state, go [page], go_back, go_den
    bool fading() const { return fading_; }
    // Returns the previous pages, the oldest first, at most 50.
    const std::vector<std::pair<std::string, PageParams>>& history() const { return history_; }

private:
    const PageRow* find_row(std::string_view page) const;
    void show_current_page();

    RootView& root_view_;
    std::vector<PageRow> pages_;
    std::function<std::unique_ptr<Control>()> placeholder_;
    std::vector<std::pair<std::string, PageParams>> history_;
    ColourBox* cover_ = nullptr;  // hides the page in the middle of a fade
    bool fading_ = false;
};

// Returns the game's only router. It must exist.
Router& router();

}  // namespace tuft
