/*
 * Builds the bar above the den once, and then keeps it current through refresh(). The constructor
 * keeps pointers to the children that change, and refresh() writes the name and the biscuits from
 * the save into them. The face is painted from shown_fip_, which refresh() updates before it asks
 * for a new painting.
 */
#include "den/panels/top_bar.h"

#include "base/numbers.h"
#include "den/art/icons.h"
#include "den/panels/panels.h"
#include "kit/navigation.h"

namespace tuft::den {

namespace {

constexpr kit::BoxStyle AVATAR_STYLE = raised_style(22, "white", 3, PALETTE.wall_deep);

// The Fip's face. A tap on it opens the Fip creator.
class Avatar : public Panel {
public:
    explicit Avatar(ArtBox::Painter paint) {
        id = "fipBtn";
        hand_cursor = true;
        kit::apply_style(*this, AVATAR_STYLE);
        set_min_size(44, 44);
        art = &add(art_box(std::move(paint), {88, 88}, {39, 39}));
        // The radius is half of the picture's minimum side of 39, so at that size the corners meet
        // and the face is a circle.
        art->set_clip(ClipShape::rounded, 19.5);
        art->pin(0.5, 0, {0, 1});
    }
    bool touch(const Touch& t) override {
        // A finger that slides off before it lifts opens nothing.
        if (t.phase == TouchEvent::up && touch_area().contains(t.at)) kit::go_to_page("creator");
        return true;
    }

    ArtBox* art;
};

}  // namespace

TopBar::TopBar(DenPanels& panels) : Row(8) {
    set_min_size(0, HEIGHT);
    // The painter reads shown_fip_ at each painting instead of keeping a copy, so a redraw picks
    // up the new look.
    Avatar& avatar = add<Avatar>([this](Ctx& c, const Rect& box) { draw_avatar(c, box, shown_fip_); });
    avatar.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    avatar_ = avatar.art;

    title_ = &add(kit::label("Fip's den", 24, PALETTE.plum));
    title_->id = "denTitle";
    title_->set_ellipsis(true);
    title_->set_expand(true);
    title_->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);

    const auto add_button = [&](std::unique_ptr<Button> button, std::string_view name,
                                std::string_view tip) -> Button& {
        button->id = name;
        button->tooltip = tip;
        button->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
        return add(std::move(button));
    };
    const auto open_shop = [&panels] { panels.open_sheet(SHOP_SHEET); };
    biscuits_ = &add_button(kit::button("0", COUNTER, open_shop), "biscBtn", "Biscuits");
    kit::set_icon(*biscuits_, "bisc", 20);
    const auto open_photo = [&panels] { panels.controller.open_photo(); };
    add_button(kit::icon_button("den/photo", open_photo, SQUARE, 26), "photoBtn", "Photo");
    const auto open_menu = [&panels] { panels.open_sheet(MENU_SHEET); };
    add_button(kit::icon_button("den/menu", open_menu, SQUARE, 22), "menuBtn", "Menu");
}

void TopBar::refresh(const Save& save) {
    title_->set_text(fip_name(save.fip_look()) + "'s den");
    biscuits_->set_text(number_text(save.biscuits));
    // When only the name or the biscuits could have changed, the face isn't painted again.
    if (save.fip_look() == shown_fip_) return;
    shown_fip_ = save.fip_look();
    avatar_->redraw_art();
}

}  // namespace tuft::den
