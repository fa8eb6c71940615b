// Router: shows one page at a time and fades from one to the next. The application hands it the table of pages.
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

// What a page is opened with: texts and numbers under names. Those from the command line are always texts, so readers ask for what they need.
class PageParams {
public:
    using Value = std::variant<double, std::string>;
    PageParams() = default;
    PageParams(std::initializer_list<std::pair<std::string_view, Value>> entries);

    bool has(std::string_view key) const { return find(key) != nullptr; }
    std::string text(std::string_view key, std::string_view otherwise = {}) const;  // a whole number has no decimal point
    double number(std::string_view key, double otherwise = 0) const;  // a text that is no number counts as missing
    bool is_set(std::string_view key) const;                          // there, and neither 0 nor an empty text
    void set(std::string_view key, Value value);
    void erase(std::string_view key);
    const std::vector<std::pair<std::string, Value>>& entries() const { return entries_; }
    Json json() const;  // for an outside driver
    bool operator==(const PageParams&) const = default;

private:
    const Value* find(std::string_view key) const;
    std::vector<std::pair<std::string, Value>> entries_;
};

// One row of the page table. `make` is empty while the page isn't built: the placeholder then stands in.
struct PageRow {
    std::string name;
    std::function<std::unique_ptr<Control>()> make;
};

class Router {
public:
    // Pages read the router's `page` and `params` while they are made. `placeholder` makes what stands in for a page that isn't there yet.
    Router(RootView& root_view, std::vector<PageRow> pages, std::function<std::unique_ptr<Control>()> placeholder);
    ~Router();
    Router(const Router&) = delete;

    std::string page;   // the current page's name; empty until the first one opens
    PageParams params;  // what it was opened with

    // Opens a page, by default with a fade of 0.22 s out and 0.22 s in. Answers whether it took the request: not for an unknown page, nor
    // while a fade runs. `page` and `params` are the new ones at once.
    bool go(std::string_view page, PageParams params = {}, bool fade = true);
    bool go_back();  // to back_target()
    bool go_den();
    // Whether the page is in the table and built.
    bool can_open(std::string_view page) const;

    // The page was opened from the house: leaving it leads back there.
    bool from_house() const;
    std::pair<std::string, PageParams> back_target() const;
    std::string back_label() const;  // "Back to house" or "Back to den"

    // The phone's back button. False where there is nothing to go back to: the game ends.
    bool handle_back_button();

    Operations operations;  // for an outside driver: state, go [page], go_back, go_den
    bool fading() const { return fading_; }
    // The pages before this one, the oldest first; at most 50 are kept.
    const std::vector<std::pair<std::string, PageParams>>& history() const { return history_; }

private:
    const PageRow* row(std::string_view page) const;
    void show();
    RootView& root_view_;
    std::vector<PageRow> pages_;
    std::function<std::unique_ptr<Control>()> placeholder_;
    std::vector<std::pair<std::string, PageParams>> history_;
    ColourBox* veil_ = nullptr;
    bool fading_ = false;
};

// The game's one router; there while a Router lives.
Router& router();

}  // namespace tuft
