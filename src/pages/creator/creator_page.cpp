/*
 * Builds the controls of the creator once and afterwards keeps them in step with the save. A press
 * changes the save in choose(), replace_fip_with() or switch_to_portrait(), and these then call
 * on_look_changed(), which leads to update_page(). That method reads the looks back from the save,
 * so the controls hold no copy that could get out of date. The contents of the open tab are
 * rebuilt by fill_tab() when the tab or its visible rows change; option_buttons_ points into these
 * contents and is renewed with them.
 */
#include "pages/creator/creator_page.h"

#include "art/shapes.h"
#include "figures/fip_thumbnail.h"
#include "kit/kit.h"
#include "platform/clock.h"
#include "rules/former_fip.h"
#include "rules/results.h"
#include "store/store.h"
#include "ui/root_view.h"

namespace tuft {

namespace {

constexpr double GAP = 8;
constexpr double PREVIEW_RADIUS = 22;
constexpr double COAT_BUTTON_SIZE = 53;  // small enough for all eight coats to fit into a row
// The ring runs along the button's edge, so that it doesn't cover the face on the button.
constexpr kit::BoxStyle COAT_STYLE = kit::SWATCH_STYLE.with([](kit::BoxStyle& style) {
    style.rings[0] = {.width = 2, .colour = PALETTE.wall_deep};
});

constexpr double PORTRAIT_SIZE = 66;
constexpr Colour PORTRAIT_WOOD = "#E2A57E";
constexpr kit::BoxStyle PORTRAIT_STYLE = {
    .corners = kit::ROUND,
    .press_depth = 2,
    .shadow = {.drop = 4, .blur = 8, .colour = shadow_colour(0.2), .stays_when_pressed = true},
    .ledge = {.height = 3, .colour = "#C98A6A"},
    .frame = {.depth = 5, .colour = PORTRAIT_WOOD},
    .rings = {{{.width = 1.5, .colour = outline_colour(PORTRAIT_WOOD), .inset = -5},
               {.width = 1.2, .colour = outline_colour(PORTRAIT_WOOD)}}},
    .corner_points = 24,
};

std::unique_ptr<Label> row_title(std::string_view title) {
    std::string capitals(title);
    // The cast is needed because std::toupper() is undefined for negative values, which a char
    // outside ASCII can have. It works byte by byte, so it can't capitalise letters that take
    // several bytes in UTF-8.
    for (char& c : capitals) c = char(std::toupper(uint8_t(c)));
    return kit::body_text(capitals, 13, INK.with_alpha(0.7f), 800);
}

// Paints the button for "None" in a row of colours: a striped disc.
void paint_no_colour(Ctx& c, const Rect& box) {
    const auto kept = c.scoped_save();
    const double radius = box.w / 2;
    c.beginPath();
    c.arc(box.x + radius, box.y + radius, radius, 0, TAU);
    c.clip();
    c.fillStyle = "white";
    c.fillRect(box.x, box.y, box.w, box.h);
    // Each stripe rises at 45 degrees, as it is box.h + 8 wide and equally high. Starting at
    // -box.h lets the first stripes enter from the left and cover the upper left part. The ends
    // stick out by 4, where the clip hides them.
    for (double x = -box.h; x < box.w; x += 14)
        line(c, "#EADFE9", 5, {{box.x + x, box.bottom() + 4}, {box.x + x + box.h + 8, box.y - 4}});
}

// Paints a Fip's face on a button. In the plainer look of the creator, paints the colours of its coat.
void paint_fip(Ctx& c, const Rect& box, const FipLook& look) {
    if (is_plain_creator()) return paint_plain_coat(c, box, look);
    fill_disc(c, "#F6DCCB", box.centre(), box.w / 2);
    draw_fip_thumbnail(c, look, box, true);
}

// The control that contains the stage with the figures. Its height depends on the height of the view.
class Preview : public Control {
public:
    Preview() {
        id = "custPreview";
        set_clip(ClipShape::rounded, PREVIEW_RADIUS);
    }

protected:
    double content_height(double) const override {
        constexpr double SHARE_OF_VIEW = 0.27, MIN_HEIGHT = 170, MAX_HEIGHT = 340;
        // Before the control belongs to a root view, 960 stands in for the view's height and gives
        // 0.27 * 960 = 259. The limits take effect for views lower than about 630 and higher than
        // about 1260.
        const double view_height = root_view() ? root_view()->size().y : 960;
        return std::clamp(SHARE_OF_VIEW * view_height, MIN_HEIGHT, MAX_HEIGHT);
    }
};

}  // namespace

CreatorPage::CreatorPage() : save_(store()->get_save()), tab_(&creator_tabs().front()) {
    // A save without a Fip gets the default look before anything is built, so the controls and the
    // stage start from a look that is really in the save.
    if (!save_.fip) {
        save_.fip = FipLook{};
        store()->mark_changed();
    }
    // build() must come first, because it sets the pointers that the other steps use, such as
    // tab_body_ and stage_. fill_tab() makes the option buttons, and update_page() then selects
    // the chosen ones and fills in the names.
    build();
    add_operations();
    fill_tab();
    update_page();
}

void CreatorPage::on_added() { kit::show_linked_friend(*this, [this] { update_page(); }); }

bool CreatorPage::handle_back_button() { return kit::close_modal(*this); }

// ---- The parts of the page

void CreatorPage::build() {
    add(kit::page_background());
    Column& column = kit::app_margin(*this).add<Column>(GAP);
    auto surprise = kit::with_id(kit::button("Surprise me", kit::BACK, [this] { choose_random_fip(); }), "randBtn");
    column.add(kit::top_bar(kit::back_button(), "Fip creator", std::move(surprise)));
    column.add(make_preview());
    build_names(column);
    build_tabs(column);
    build_choices(column);
}

// Makes the preview: the room, then the stage with the figures, then the frame and the portrait in front.
std::unique_ptr<Control> CreatorPage::make_preview() {
    auto preview = std::make_unique<Preview>();
    preview->add<PaintBox>([this](Ctx& c, Vec2 size) { paint_creator_room(c, size, save_); }).id = "custRoom";
    stage_ = &preview->add<CreatorStage>(save_);
    preview->add<PaintBox>([](Ctx& c, Vec2 size) {
        constexpr Colour FRAME = "#FFF6EC";
        // The second ring lies 2.5 further in on each side, and its radius shrinks by the same
        // 2.5, from 22 to 19.5, so that the corners of both rings share a centre.
        kit::draw_ring(c, 0, 0, size.x, size.y, PREVIEW_RADIUS, 2.5, outline_colour(FRAME));
        kit::draw_ring(c, 2.5, 2.5, size.x - 5, size.y - 5, PREVIEW_RADIUS - 2.5, 2, FRAME.with_scaled_alpha(0.85f));
    });
    portrait_ = &preview->add(make_portrait());
    // Created only now, because the animation needs the finished portrait. The progress serves as
    // the scale in both directions.
    portrait_animation_.emplace(*portrait_, 0.35, ease::out_back, [this](double progress) {
        portrait_->set_render_transform({.scale = {progress, progress}});
    });
    return preview;
}

// Makes the portrait of an earlier Fip, which hangs on the wall behind the human.
std::unique_ptr<Button> CreatorPage::make_portrait() {
    // The look is fetched from the save at each painting. After a swap of Fips, a redraw is
    // therefore enough to show the other face, and nothing is painted if there is no earlier Fip.
    const auto paint = [this](Ctx& c, const Rect& box) {
        if (const FipLook* look = next_fip(save_)) paint_fip(c, box, *look);
    };
    auto portrait = kit::with_id(kit::swatch(paint, [this] { switch_to_portrait(); }), "portrait");
    // Hidden until update_portrait() finds an earlier Fip and shows it with the animation.
    portrait->set_visible(false);
    portrait->set_min_size(PORTRAIT_SIZE, PORTRAIT_SIZE);
    portrait->pin(1, 0, {-12, 56});
    kit::box_style_skin(*portrait)->style = PORTRAIT_STYLE;
    return portrait;
}

void CreatorPage::build_names(Control& column) {
    Column& names = column.add<Column>(2);
    names.id = "custName";
    // Both labels stay empty until update_page() writes the name and the personality into them.
    name_ = &names.add(kit::label("", 24, PALETTE.plum, 700));
    name_->set_align(Align::center);
    personality_ = &names.add(kit::body_text("", 13, INK.with_alpha(0.7f), 700));
    personality_->set_align(Align::center);
    personality_->set_wrap(Wrap::words);
}

void CreatorPage::build_tabs(Control& column) {
    ScrollArea& scroll = column.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
    scroll.id = "tabsScroll";
    scroll.set_min_size(0, 44);
    tabs_ = &scroll.add<Row>(6);
    tabs_->id = "tabs";
    // update_page() pairs the children of tabs_ with creator_tabs() by index, so this row must
    // contain exactly one button per tab, in the same order.
    for (const CreatorTab& tab : creator_tabs()) {
        Button& button = tabs_->add(kit::button(tab.name, kit::TAB, [this, &tab] { open_tab(tab); }));
        button.id = "tab-" + std::string(tab.name);
        button.set_expand(true);
    }
}

// Adds the choices and the buttons below them. Only these scroll, so that the stage stays in sight.
void CreatorPage::build_choices(Control& column) {
    scroll_ = &column.add<ScrollArea>(ScrollArea::Axis::off, ScrollArea::Axis::hidden);
    scroll_->id = "scroll";
    scroll_->set_expand(true, true);
    Column& contents = scroll_->add<Column>(12);
    contents.id = "col";
    Panel& card = contents.add(kit::card());
    card.id = "tabBodyCard";
    tab_body_ = &card.add<Column>(14);
    tab_body_->id = "tabBody";

    // The look is read when the button is pressed, not when it is made, so the dialog gets the
    // current Fip.
    auto share = kit::button("Share my Fip", kit::SOFT, [this] { kit::open_share_dialog(*this, save_.fip_look()); });
    // The dialog gets update_page() as its callback, not on_look_changed(). This page thus only
    // refreshes its controls after a code is entered.
    auto enter_code = kit::button("Enter a Fip code", kit::SOFT, [this] {
        kit::open_code_dialog(*this, [this] { update_page(); });
    });
    // The ids are set before the buttons are moved into the row below, which leaves these two
    // pointers empty.
    share->id = "shareBtn";
    enter_code->id = "loadBtn";
    contents.add(kit::row_of_two(std::move(share), std::move(enter_code)));
    contents.add(kit::with_id(kit::button("Done", kit::BIG, [] { kit::go_back(); }), "doneBtn"));
    contents.add(
        kit::fine_print("A Fip code only describes how your Fip looks. It never includes anything about you."));
}

// ---- The open tab

void CreatorPage::open_tab(const CreatorTab& tab) {
    // tab_ has to change before fill_tab(), because visible_rows() reads it.
    tab_ = &tab;
    fill_tab();
    scroll_->scroll_to(Vec2());
    update_page();
}

std::vector<const ChoiceRow*> CreatorPage::visible_rows() const {
    const FipLook look = save_.fip_look();
    std::vector<const ChoiceRow*> rows;
    // The pointers lead to the rows of the tab itself, so update_page() can compare two of these
    // lists by address to see whether a row has appeared or disappeared.
    for (const ChoiceRow& row : tab_->rows)
        if (!row.is_shown || row.is_shown(look)) rows.push_back(&row);
    return rows;
}

void CreatorPage::fill_tab() {
    shown_rows_ = visible_rows();
    tab_body_->clear();
    // These entries point to buttons that were in the tab's old contents, so they must go together
    // with them.
    option_buttons_.clear();
    for (const ChoiceRow* row : shown_rows_) add_row(*row);
}

void CreatorPage::add_row(const ChoiceRow& row) {
    Column& column = tab_body_->add<Column>(6);
    column.add(row_title(row.title));
    const bool has_coats = row.key.empty();
    // The first option decides for the whole row. has_coats is tested first because an unknown key
    // gives an empty list, on which front() would be undefined. Any other row therefore needs at
    // least one option.
    const bool has_swatches = has_coats || options_of(row.key).front().colour;
    Flow& buttons = column.add<Flow>(6, has_swatches ? 8 : 6);
    if (has_coats) {
        // Ready-made coats are not recorded in option_buttons_, so update_page() never marks one
        // as chosen.
        for (int i = 0; i < int(PRESETS.size()); i++) buttons.add(coat_button(i));
    } else {
        // The limit is choice_count(), not the number of options, because a collar has one choice
        // more than it has colours.
        for (int i = 0; i < choice_count(row.key); i++) buttons.add(option_button(row, i));
    }
}

// Makes the button for a ready-made coat. It shows the face of a Fip with this coat.
std::unique_ptr<Button> CreatorPage::coat_button(int index) {
    // The lambdas below refer to this entry of PRESETS itself, so they remain valid after this
    // method returns.
    const Preset& coat = PRESETS[size_t(index)];
    const auto paint = [&coat](Ctx& c, const Rect& box) { paint_fip(c, box, coat.applied_to(FipLook{})); };
    // A press applies the coat to the current look, while the picture on the button applies it to
    // a default look and so doesn't depend on the player's Fip.
    const auto on_press = [this, &coat] { replace_fip_with(coat.applied_to(save_.fip_look())); };
    auto button = kit::with_id(kit::swatch(paint, on_press, false, coat.name), "pre-" + std::to_string(index));
    button->set_min_size(COAT_BUTTON_SIZE, COAT_BUTTON_SIZE);
    kit::box_style_skin(*button)->style = COAT_STYLE;
    return button;
}

std::unique_ptr<Button> CreatorPage::option_button(const ChoiceRow& row, int index) {
    const std::vector<Option>& options = options_of(row.key);
    std::unique_ptr<Button> button;
    // With six colours, for example, indices 0 to 5 are colours and 6 is "None". Testing this
    // first keeps the access to options in the next branch within its range.
    if (size_t(index) == options.size()) {  // the choice after the last colour of a collar is "no collar"
        const auto on_press = [this, key = row.key, index] { choose(key, index); };
        button = kit::with_id(kit::swatch(paint_no_colour, on_press, false, "None"),
                              "s-" + std::string(row.key) + "-none");
    } else if (const Option& option = options[size_t(index)]; option.colour) {
        button = colour_button(row, index, option);
    } else {
        button = text_button(row, index, option);
    }
    // Handing the button to its new owner doesn't move the object, so this pointer stays valid
    // until fill_tab() clears the tab.
    option_buttons_.push_back({.button = button.get(), .choice_key = row.key, .option_index = index});
    return button;
}

std::unique_ptr<Button> CreatorPage::colour_button(const ChoiceRow& row, int index, const Option& option) {
    const auto on_press = [this, key = row.key, index] { choose(key, index); };
    // The title counts from 1 for the player, while the id counts from 0: index 2 of a row called
    // "Collar" becomes "Collar 3".
    const std::string numbered_title = std::string(row.title) + " " + std::to_string(index + 1);
    const std::string& tooltip = option.text.empty() ? numbered_title : option.text;
    return kit::with_id(kit::swatch(*option.colour, on_press, false, tooltip),
                        "s-" + std::string(row.key) + "-" + std::to_string(index));
}

std::unique_ptr<Button> CreatorPage::text_button(const ChoiceRow& row, int index, const Option& option) {
    const auto on_press = [this, key = row.key, index] { choose(key, index); };
    // With 15 stars, an option that needs 20 is disabled and shows "20★"; with exactly 20 it is
    // open. This is decided when the button is made, so a change in stars shows after the next
    // fill_tab().
    const bool is_locked = option.stars_needed > stars_total(save_);
    const std::string price = is_locked ? " · " + std::to_string(option.stars_needed) + "★" : "";
    // The default look only serves to find out whether the human has this choice at all; its value
    // is ignored.
    const bool is_for_human = choice_index(HumanLook{}, row.key).has_value();
    auto button = kit::button(option.text + price, kit::CHIP, on_press);
    button->id = (is_for_human ? "h-" : "c-") + std::string(row.key) + "-" + std::to_string(index);
    button->set_enabled(!is_locked);
    return button;
}

int CreatorPage::chosen_index(std::string_view key) const {
    if (const auto index = choice_index(save_.fip_look(), key)) return *index;
    // -1 matches no button, as the indices of options start at 0.
    return choice_index(save_.human, key).value_or(-1);
}

// ---- What the player does

void CreatorPage::choose(std::string_view key, int index) {
    FipLook look = save_.fip_look();
    // The key alone doesn't tell whose choice it is. The Fip is tried first, on a copy that is
    // stored only if it accepts the key; otherwise the choice goes to the human. chosen_index()
    // searches in the same order.
    if (set_look_choice(look, key, index)) save_.fip = look;
    else set_look_choice(save_.human, key, index);
    const bool removes_collar = key == "collar" && index == NO_COLLAR;
    on_look_changed(removes_collar ? "" : "coin");
}

void CreatorPage::choose_random_fip() { replace_fip_with(random_look(system_random, stars_total(save_))); }

void CreatorPage::replace_fip_with(const FipLook& look) {
    // Copied before replace_fip() changes the save, because the comparison below needs the look
    // that was replaced.
    const FipLook old_look = save_.fip_look();
    replace_fip(save_, look);
    on_look_changed("meow");
    const FipLook* const next = next_fip(save_);
    // The message appears only if the next Fip really is the one just replaced, so it never
    // promises a portrait of a different look.
    const bool is_old_fip_kept = next && *next == old_look;
    if (is_old_fip_kept)
        kit::show_toast(*portrait_->parent(), fip_name(old_look) + " is waiting in the picture").pin(0.5, 1, {0, -14});
}

void CreatorPage::switch_to_portrait() {
    switch_to_next_fip(save_);
    on_look_changed("meow");
    // Remove the toast from replace_fip_with(), if it is still visible. It says that a Fip is waiting in the picture,
    // and this Fip has just come back.
    if (Control* toast = portrait_->parent()->find("toast")) toast->remove();
    // Ignore the second tap of a double tap, which would switch back.
    root_view()->ignore_presses(*portrait_, RootView::IRREVERSIBLE_GUARD_SECONDS);
}

void CreatorPage::on_look_changed(std::string_view sound) {
    store()->mark_changed();
    stage_->make_human_happy();
    update_page();
    if (!sound.empty()) kit::play_sound(sound);
}

void CreatorPage::update_page() {
    const FipLook look = save_.fip_look();
    stage_->update_looks();
    update_portrait();
    name_->set_text(fip_name(look));
    const TraitInfo& trait = TRAITS[size_t(look.trait.index())];
    personality_->set_text(std::string(trait.name) + " · " + std::string(trait.blurb));

    // The open tab is recognised by its address, so creator_tabs() must return the same objects on
    // each call.
    for (size_t i = 0; i < creator_tabs().size(); i++)
        kit::set_selected(*tabs_->children()[i], &creator_tabs()[i] == tab_);
    // This has to happen before the loop, as fill_tab() replaces the buttons that the loop visits.
    // A choice can get here by making another row appear or disappear.
    if (shown_rows_ != visible_rows()) fill_tab();
    for (const OptionButton& option : option_buttons_) {
        // Only buttons whose state differs are touched: after a choice, usually the old and the
        // new one of that row.
        const bool is_chosen = chosen_index(option.choice_key) == option.option_index;
        if (is_chosen != kit::is_selected(*option.button)) kit::set_selected(*option.button, is_chosen);
    }
}

void CreatorPage::update_portrait() {
    if (const FipLook* next = next_fip(save_)) {
        portrait_animation_->show();
        portrait_->tooltip = fip_name(*next);
    } else {
        portrait_animation_->hide();
    }
    // Needed even if the portrait stays visible, because its face may now be a different one.
    portrait_->redraw();
}

// ---- For programs that drive the game

Json CreatorPage::state() const {
    const FipLook look = save_.fip_look();
    Json fip = Json::object();
    // Every key in fip_choice_keys() must be known to choice_index() for a FipLook, since the
    // result is used without a check.
    for (const std::string_view key : fip_choice_keys()) fip[std::string(key)] = *choice_index(look, key);
    const auto* dialog = find<kit::Modal>("overlay");
    int buttons = 0;
    // Counts all buttons in the tab, including ready-made coats and locked options, so the number
    // can exceed the size of option_buttons_.
    tab_body_->visit_tree([&](Control& control) {
        if (dynamic_cast<Button*>(&control)) buttons++;
    });
    return {{"tab", tab_->name},
            {"fip", fip},
            {"code", encode_fip(look)},
            {"modal", dialog ? dialog->kind : ""},
            {"buttons", buttons}};
}

void CreatorPage::add_operations() {
    operations.add("state", [this] { return state(); });
    operations.add("surprise", [this] {
        choose_random_fip();
        return state();
    });
    // fip_ready: whether the stage already shows the Fip's newest look
    operations.add("fip_ready", [this] { return stage_->is_fip_up_to_date(); });
    // tap [x, y], on the stage: returns what happens, see CreatorStage::tap
    operations.add("tap", [this](const Arguments& a) { return Json(stage_->tap({a.number(0), a.number(1)})); });
}

}  // namespace tuft
