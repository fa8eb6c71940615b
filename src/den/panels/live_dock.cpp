#include "den/panels/live_dock.h"

#include "den/panels/panels.h"
#include "den/panels/pictures.h"
#include "rules/daily/album.h"
#include "rules/daily/bond.h"
#include "rules/den/coverings.h"
#include "rules/den/shop.h"

namespace tuft::den {

void pop(Control& control, double seconds) {
    control.timeline().start([](Control* c, double length) -> Task {
        const auto scale = [c](double to) { c->set_render_transform({.scale = {to, to}}); };
        const double grow = 0.6 * length;
        for (double t = 0; t < grow; t += co_await next_frame()) scale(lerp(0.6, 1.25, ease::out_back(t / grow)));
        for (double t = 0; t < length - grow; t += co_await next_frame()) scale(lerp(1.25, 1, t / (length - grow)));
        c->set_render_transform({});
    }(&control, seconds));
}

LiveDock::LiveDock(DenPanels& panels) : Column(8) {
    id = "live";
    Row& day = add<Row>(8);
    day.id = "engRow";
    day.set_min_size(0, 44);
    Button& today = day.add(kit::button("", WISHES, [&panels] { panels.open_sheet(WISHES_SHEET); }));
    today.id = "wishBtn";
    today.set_expand(true);
    Row& content = today.add<Row>(5);
    content.touch_filter = TouchFilter::ignore;
    content.fill_parent({12, 0, 6, 3});
    Label& word = content.add(kit::label("Today", 15, PALETTE.plum, 600));
    word.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    word.set_expand(true);
    wishes_ = &content.add<Row>(5);
    wishes_->id = "wishIcons";
    wishes_->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);

    bond_ = &day.add(kit::button("0", COUNT, [&panels] { panels.open_sheet(HEARTS_SHEET); }));
    bond_->id = "bondBtn";
    bond_->tooltip = "Hearts";
    Button& book = day.add(kit::icon_button("den/book", [&panels] { panels.open_sheet(STICKER_SHEET); }, SQUARE, 26));
    book.id = "bookBtn";
    book.tooltip = "Sticker book";
    stickers_ = &book.add<Badge>();
    stickers_->id = "bookBadge";
    stickers_->pin(1, 0, {4, -4});

    Grid& ways = add<Grid>(4, 8);
    const auto way = [&](std::string_view name, std::string_view text, std::string_view icon, const kit::ButtonKind& kind, kit::PressHandler press) -> Button& {
        Button& made = ways.add(kit::button(text, kind, std::move(press)));
        made.id = name;
        made.set_expand(true);
        made.set_icon(kit::icon_texture(icon, 26), Button::IconSide::above);
        return made;
    };
    way("careBtn", "Care", "den/care", NAV, [&panels] { panels.controller.set_mode(DenController::Mode::care); });
    news_ = &way("shopBtn", "Shop", "den/shop", NAV, [&panels] { panels.open_sheet(SHOP_SHEET); }).add<Badge>();
    news_->id = "shopBadge";
    const auto decorate = [&panels] { panels.controller.set_mode(DenController::Mode::deco); };
    way("decoBtn", "Decorate", "den/decorate", NAV, decorate);
    way("houseBtn", "House", "den/house", NAV_MAIN, [&panels] { panels.controller.leave_for_house(); });
}

void LiveDock::refresh(const Save& save) {
    show_wishes(daily::todays_wishes(save));
    show_bond(save);
    stickers_->show_count(daily::sticker_count(save) - save.album.stickers_seen);
    news_->show_count(int(new_things(save).size() + new_coverings(save).size()));
}

void LiveDock::show_wishes(std::vector<daily::WishState> now) {
    const auto same = [](const daily::WishState& a, const daily::WishState& b) { return a.id == b.id && a.done == b.done; };
    if (std::ranges::equal(now, shown_, same)) return;
    wishes_->clear();
    for (const daily::WishState& wish : now) {
        Control& icon = wishes_->add(wish_icon(wish.icon, wish.done));
        icon.id = "wi-" + wish.id;
        const auto before = std::ranges::find(shown_, wish.id, &daily::WishState::id);
        if (wish.done && before != shown_.end() && !before->done) pop(icon, 0.6);
    }
    shown_ = std::move(now);
}

void LiveDock::show_bond(const Save& save) {
    const daily::BondInfo bond = daily::bond_info(save);
    const double full = bond.hearts + bond.next_heart_fill;
    if (full == full_) return;
    if (full_ >= 0 && bond.hearts > int(full_)) pop(*bond_, 0.7);
    full_ = full;
    bond_->set_icon(heart_icon(bond.hearts ? 1 : bond.next_heart_fill));
    bond_->set_text(std::to_string(bond.hearts));
}

}  // namespace tuft::den
