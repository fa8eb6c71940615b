// A sheet comes up from below over the den: the shop, the day's wishes, the sticker book. Each is a row and a function that fills it:
//
//     static void fill_shop(Sheet& sheet) {
//         sheet.body().add(lead("Stars unlock new things"));
//         …
//     }
//     const SheetKind SHOP_SHEET = {"shop", "Den shop", fill_shop};
//
//     panels.open(SHOP_SHEET);
//
// Only an open sheet is filled. After each change of the save it is filled again, and stays where it was scrolled to.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "den/panels/controller.h"
#include "den/panels/style.h"
#include "kit/show_hide_animation.h"
#include "ui/scroll.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

class Sheet;

struct SheetKind {
    std::string_view id, title;
    void (*fill)(Sheet& sheet);
    bool is_exclusive = false;  // of these at most one is open
    Colour background = SHEET_FILL;
};

// Its controls are called after it: "shop" is the whole, "shopTitle", "shopClose" and "shopBody" are parts.
class Sheet : public Control {
public:
    Sheet(DenPanels& panels, const SheetKind& kind);

    DenPanels& panels;
    DenController& controller;
    Save& save;
    const SheetKind& kind;
    std::vector<std::string> new_items;  // what it shows as new, while it is open
    bool is_opening = false;             // it is filled for the first time since it came up,
    bool is_turning_page = false;        // or since another page was chosen

    // For the sheet's own use; they stay while it is closed.
    std::string selected_id;
    double watered_until = 0;  // a moment on the steady clock

    // ---- what the sheet's function fills; all are empty then
    Column& body() { return *body_; }        // scrolls when it is too high
    Row& beside_title() { return *extra_; }  // beside the title
    Row& tabs() { return *tabs_; }           // above the body while something is in it; swiped sideways

    void open();                              // fills it and begins at the top
    void select_page(std::string_view page);  // so does another page of it
    void close();
    bool is_open() const { return visible(); }
    void refresh();                           // fills it again, but waits while a finger may be about to press something

    // What happens on the dimmed den stays there, and a tap on it closes the sheet; a thumb that only rests there doesn't.
    bool touch(const Touch& t) override;
    bool intercept_touch(const Touch& t) override;
    bool wheel(Vec2, double) override { return true; }
    void update(double) override { refresh(); }

protected:
    void arrange() override;
    void on_laid_out() override;

private:
    bool filling_ = false;
    bool lifts_ = false;               // the last thing that happened here: a finger lifted
    int closes_ = -1;                  // a finger on the dimmed den, as long as no other does anything here
    void empty();
    void fill();

    Panel* card_;
    ScrollArea *tab_strip_, *scroll_;
    Row *extra_, *tabs_;
    Column* body_;
    Vec2 seen_in_;          // the view's size, and how high the highest page was in it so far:
    double highest_ = 0;    // turned to a shorter one, the sheet keeps its tabs under the finger
    kit::ShowHideAnimation animation_;
};

}  // namespace tuft::den
