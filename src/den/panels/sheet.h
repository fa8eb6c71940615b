// Sheet: a large panel that slides up over the den, such as the shop, the day's wishes or the sticker book. Each one
// has a SheetKind and a function that fills it:
//
//     static void fill_shop(Sheet& sheet) {
//         sheet.body().add(sheet_text("Stars unlock new things"));
//         …
//     }
//     const SheetKind SHOP_SHEET = {.id = "shop", .title = "Den shop", .fill = fill_shop};
//
//     panels.open_sheet(SHOP_SHEET);
//
// The function is called when the sheet opens, and again after each change of the save while it is open. The sheet
// stays scrolled to the same place.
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
    bool is_exclusive = false;  // whether the sheet closes all other exclusive sheets when it opens
    Colour background = SHEET_FILL;
};

// The ids of a sheet and its parts begin with the id of its kind: "shop", "shopTitle", "shopClose", "shopTabs" and
// "shopBody".
class Sheet : public Control {
public:
    Sheet(DenPanels& panels, const SheetKind& kind);

    void open();   // if the sheet is open already, this fills it again and scrolls to the top
    void close();
    bool is_open() const { return visible(); }
    // Fills the sheet again. While a finger is on the sheet, this is postponed, because the player may be about to
    // press a button.
    void refresh();

    // ---- for the function that fills the sheet
    DenPanels& panels;
    DenController& controller;
    Save& save;
    const SheetKind& kind;

    // The parts that the function fills. All of them are empty when it is called.
    Column& body() { return *body_; }         // can be scrolled
    Row& beside_title() { return *beside_title_; }
    Row& tabs() { return *tabs_; }            // above the body; hidden while it is empty

    // These two say why the function is called. Both are false if it is called because the save has changed.
    bool is_opening = false;                  // whether the sheet is being opened
    bool is_turning_page = false;             // whether select_page() has selected another page

    std::vector<std::string> new_items;       // ids of the items that are marked as new until the sheet closes

    // The page of the sticker book, or the seed in the garden, that the player has selected. It stays selected while
    // the sheet is closed.
    std::string selected_id;
    // Selects another page, and scrolls to its top.
    void select_page(std::string_view page);

    double watered_until = 0;                 // for the garden: value of steady_ms() when the watering ends

    // ---- Control: called by the root view
    // A tap beside the card closes the sheet. No touch reaches the den behind it.
    bool touch(const Touch& t) override;
    bool intercept_touch(const Touch& t) override;
    bool wheel(Vec2, double) override { return true; }
    void update(double) override { refresh(); }  // only called while refresh() is postponed

protected:
    void arrange() override;
    void on_laid_out() override;

private:
    void clear();
    void fill();

    Panel* card_;
    Row* beside_title_;
    ScrollArea* tab_strip_;
    Row* tabs_;
    ScrollArea* scroll_;
    Column* body_;
    kit::ShowHideAnimation animation_;

    bool is_filling_ = false;
    bool has_finger_just_lifted_ = false;     // whether the last touch event on the sheet was a finger that lifted
    // The finger that came down beside the card. If it taps there, the sheet closes. −1 if there is no such finger, or
    // if another finger has touched the sheet since.
    int closing_finger_ = -1;

    // For a sheet with tabs: its size at the last layout, and the height of its highest page up to now. Lower pages get
    // the same height, so that the tabs stay in place when the player selects another page.
    Vec2 last_size_;
    double highest_page_ = 0;
};

}  // namespace tuft::den
