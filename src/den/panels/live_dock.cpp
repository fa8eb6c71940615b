/*
 * Builds the dock's two rows once, then keeps them in step with the save through refresh(). The
 * buttons open sheets or change the mode by way of DenPanels and its controller. Wishes and hearts
 * are compared with what was shown last, so that unchanged parts are left alone and real progress
 * gets a short animation. The badges are simply set again on each refresh.
 */
#include "den/panels/live_dock.h"

#include "den/panels/panels.h"
#include "den/panels/pictures.h"
#include "rules/daily/album.h"
#include "rules/daily/bond.h"
#include "rules/den/coverings.h"
#include "rules/den/shop.h"

namespace tuft::den {

// Draws attention to a control by making it grow quickly beyond its normal size and shrink back.
static void grow_briefly(Control& control, double seconds) {
    // The control and the length are parameters, not captures: a coroutine keeps copies of its
    // parameters, but the lambda itself is gone after this statement.
    control.timeline().start([](Control* c, double length) -> Task {
        const auto set_scale = [c](double scale) { c->set_render_transform({.scale = {scale, scale}}); };
        // With 0.6 seconds, the control grows for 0.36 and shrinks for 0.24.
        const double grow = 0.6 * length, shrink = length - grow;
        for (double t = 0; t < grow; t += co_await next_frame()) set_scale(lerp(0.6, 1.25, ease::out_back(t / grow)));
        for (double t = 0; t < shrink; t += co_await next_frame()) set_scale(lerp(1.25, 1, t / shrink));
        // The loops end before `t / shrink` is evaluated at 1, so the exact normal size has to be
        // restored here.
        c->set_render_transform({});
    }(&control, seconds));
}

LiveDock::LiveDock(DenPanels& panels) : Column(8) {
    id = "live";
    add_day_row(panels);
    add_main_buttons(panels);
}

void LiveDock::add_day_row(DenPanels& panels) {
    Row& row = add<Row>(8);
    row.id = "engRow";
    row.set_min_size(0, 44);

    Button& wishes = row.add(kit::button("", WISHES, [&panels] { panels.open_sheet(WISHES_SHEET); }));
    wishes.id = "wishBtn";
    wishes.set_expand(true);
    Row& content = wishes.add<Row>(5);
    // Lets presses on the title and the icons reach the button behind them.
    content.touch_filter = TouchFilter::ignore;
    content.fill_parent({12, 0, 6, 3});
    Label& title = content.add(kit::label("Today", 15, PALETTE.plum, 600));
    title.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    title.set_expand(true);
    wish_icons_ = &content.add<Row>(5);
    wish_icons_->id = "wishIcons";
    wish_icons_->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);

    hearts_button_ = &row.add(kit::button("0", COUNTER, [&panels] { panels.open_sheet(HEARTS_SHEET); }));
    hearts_button_->id = "bondBtn";
    hearts_button_->tooltip = "Hearts";

    const auto open_book = [&panels] { panels.open_sheet(STICKER_SHEET); };
    Button& book = row.add(kit::icon_button("den/book", open_book, SQUARE, 26));
    book.id = "bookBtn";
    book.tooltip = "Sticker book";
    sticker_badge_ = &book.add<Badge>();
    sticker_badge_->id = "bookBadge";
    // Sits at the upper right corner, moved 4 units outwards both ways.
    sticker_badge_->pin(1, 0, {4, -4});
}

void LiveDock::add_main_buttons(DenPanels& panels) {
    Grid& grid = add<Grid>(4, 8);
    struct MainButton {
        std::string_view id, text, icon;
        const kit::ButtonKind& kind = NAV;
    };
    const auto add_button = [&](const MainButton& main, kit::PressHandler press) -> Button& {
        Button& button = grid.add(kit::button(main.text, main.kind, std::move(press)));
        button.id = main.id;
        button.set_expand(true);
        button.set_icon(kit::icon_texture(main.icon, 26), Button::IconSide::above);
        return button;
    };
    // Returns a press handler. It holds its own copy of `mode` and refers to the DenPanels object
    // itself, so it still works after this method has ended.
    const auto set_mode = [&panels](DenController::Mode mode) {
        return [&panels, mode] { panels.controller.set_mode(mode); };
    };
    add_button({"careBtn", "Care", "den/care"}, set_mode(DenController::Mode::care));
    Button& shop = add_button({"shopBtn", "Shop", "den/shop"}, [&panels] { panels.open_sheet(SHOP_SHEET); });
    shop_badge_ = &shop.add<Badge>();
    shop_badge_->id = "shopBadge";
    add_button({"decoBtn", "Decorate", "den/decorate"}, set_mode(DenController::Mode::deco));
    add_button({"houseBtn", "House", "den/house", NAV_MAIN}, [&panels] { panels.controller.leave_for_house(); });
}

void LiveDock::refresh(const Save& save) {
    show_wishes(daily::todays_wishes(save));
    show_hearts(save);
    // Counts the stickers not seen yet: 12 stickers with 9 seen give 3.
    sticker_badge_->show_count(daily::sticker_count(save) - save.album.stickers_seen);
    shop_badge_->show_count(int(new_things(save).size() + new_coverings(save).size()));
}

void LiveDock::show_wishes(std::vector<daily::WishState> wishes) {
    // Just the id and `done` count as a change. If a wish differs in another field alone, its icon
    // isn't rebuilt.
    const auto looks_equal = [](const daily::WishState& a, const daily::WishState& b) {
        return a.id == b.id && a.done == b.done;
    };
    // Rebuilding would also remove icons that are still being animated.
    if (std::ranges::equal(wishes, shown_wishes_, looks_equal)) return;
    wish_icons_->clear();
    for (const daily::WishState& wish : wishes) {
        Control& icon = wish_icons_->add(wish_icon(wish.icon, wish.done));
        icon.id = "wi-" + wish.id;
        // Looks for the wish in the old list. On the first call that list is empty, and a new
        // day's wish isn't in it, so neither is animated even if it is already done.
        const auto before = std::ranges::find(shown_wishes_, wish.id, &daily::WishState::id);
        const bool was_open = before != shown_wishes_.end() && !before->done;
        if (wish.done && was_open) grow_briefly(icon, 0.6);
    }
    // Must come after the loop, which still needs the old list.
    shown_wishes_ = std::move(wishes);
}

void LiveDock::show_hearts(const Save& save) {
    const daily::BondInfo bond = daily::bond_info(save);
    // Three full hearts and a next heart filled to 0.4 give 3.4. Comparing this one number notices
    // both kinds of progress.
    const double hearts = bond.hearts + bond.next_heart_fill;
    if (hearts == shown_hearts_) return;
    // Going from 3.4 to 3.8 changes nothing here, but 4.1 does, because 4 is more than int(3.4).
    // The first call, with −1, never animates.
    const bool has_new_full_heart = shown_hearts_ >= 0 && bond.hearts > int(shown_hearts_);
    if (has_new_full_heart) grow_briefly(*hearts_button_, 0.7);
    shown_hearts_ = hearts;
    // With at least one full heart the icon is full. Before that, it shows how far the first heart
    // has been filled.
    hearts_button_->set_icon(heart_icon(bond.hearts ? 1 : bond.next_heart_fill));
    hearts_button_->set_text(std::to_string(bond.hearts));
}

}  // namespace tuft::den
