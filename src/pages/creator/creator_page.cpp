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
constexpr double STAGE_SHARE = 0.27, STAGE_LEAST = 170, STAGE_MOST = 340;  // how high the live stage is: so much of the view
constexpr double STAGE_CORNERS = 22;
constexpr double COAT_BUTTON = 53;  // eight of them fill a row
constexpr kit::BoxStyle COAT_STYLE = kit::SWATCH_STYLE.with([](kit::BoxStyle& f) { f.rings[0] = {2, PALETTE.wall_deep}; });  // the ring leaves the faces free

// The picture of the former Fip, framed in wood.
constexpr double PORTRAIT = 66;
constexpr Colour FRAME = "#E2A57E";
constexpr kit::BoxStyle PORTRAIT_STYLE = {
    .corners = kit::ROUND,
    .press_depth = 2,
    .shadow = {4, 8, shadow_colour(0.2), true},
    .ledge = {3, "#C98A6A"},
    .frame = {5, FRAME},
    .rings = {{{1.5, outline_colour(FRAME), -5}, {1.2, outline_colour(FRAME)}}},
    .corner_points = 24,
};

std::unique_ptr<Label> section(std::string_view title) {
    std::string capitals(title);
    for (char& c : capitals) c = char(std::toupper(uint8_t(c)));
    return kit::body_text(capitals, 13, INK.with_alpha(0.7f), 800);
}

// Striped: no colour at all.
void paint_none(Ctx& c, const Rect& box) {
    const auto kept = c.scoped_save();
    const double r = box.w / 2;
    c.beginPath();
    c.arc(box.x + r, box.y + r, r, 0, TAU);
    c.clip();
    c.fillStyle = "white";
    c.fillRect(box.x, box.y, box.w, box.h);
    for (double x = -box.h; x < box.w; x += 14) line(c, "#EADFE9", 5, {{box.x + x, box.bottom() + 4}, {box.x + x + box.h + 8, box.y - 4}});
}

// A Fip's face on a button; in the plainer look its coat.
void paint_face(Ctx& c, const Rect& box, const FipLook& look) {
    if (plain_creator()) return paint_plain_coat(c, box, look);
    fill_disc(c, "#F6DCCB", box.centre(), box.w / 2);
    draw_fip_thumbnail(c, look, box, true);
}

// Takes its share of the view's height.
class Preview : public Control {
public:
    Preview() {
        id = "custPreview";
        set_clip(ClipShape::rounded, STAGE_CORNERS);
    }

protected:
    double content_height(double) const override {
        return std::clamp(STAGE_SHARE * (root_view() ? root_view()->size().y : 960), STAGE_LEAST, STAGE_MOST);
    }
};

}  // namespace

CreatorPage::CreatorPage() : save_(store()->get_save()), tab_(&creator_tabs().front()) {
    if (!save_.fip) {
        save_.fip = FipLook{};
        store()->mark_changed();
    }
    build();
    add_operations();
    fill_tab();
    show();
}

void CreatorPage::on_added() { kit::show_linked_friend(*this, [this] { show(); }); }

bool CreatorPage::handle_back_button() { return kit::close_modal(*this); }

// ---- The page's parts

void CreatorPage::build() {
    add(kit::page_background());
    Column& page = kit::app_margin(*this).add<Column>(GAP);
    page.add(kit::top_bar(kit::back_button(), "Fip creator", kit::with_id(kit::button("Surprise me", kit::BACK, [this] { surprise(); }), "randBtn")));
    page.add(preview());

    Column& names = page.add<Column>(2);
    names.id = "custName";
    name_ = &names.add(kit::label("", 24, PALETTE.plum, 700));
    trait_ = &names.add(kit::body_text("", 13, INK.with_alpha(0.7f), 700));
    for (Label* label : {name_, trait_}) label->set_align(Align::center);
    trait_->set_wrap(Wrap::words);

    build_tabs(page);

    // Only the choices scroll: whoever picks one sees what comes of it.
    scroll_ = &page.add<ScrollArea>(ScrollArea::Axis::off, ScrollArea::Axis::hidden);
    scroll_->id = "scroll";
    scroll_->set_expand(true, true);
    Column& below = scroll_->add<Column>(12);
    below.id = "col";
    Panel& card = below.add(kit::card());
    card.id = "tabBodyCard";
    body_ = &card.add<Column>(14);
    body_->id = "tabBody";
    below.add(kit::row_of_two(kit::with_id(kit::button("Share my Fip", kit::SOFT, [this] { kit::open_share_dialog(*this, save_.fip_look()); }), "shareBtn"),
                        kit::with_id(kit::button("Enter a Fip code", kit::SOFT, [this] { kit::open_code_dialog(*this, [this] { show(); }); }), "loadBtn")));
    below.add(kit::with_id(kit::button("Done", kit::BIG, [] { kit::go_back(); }), "doneBtn"));
    below.add(kit::fine_print("A Fip code only describes how your Fip looks. It never includes anything about you."));
}

std::unique_ptr<Control> CreatorPage::preview() {
    auto preview = std::make_unique<Preview>();
    preview->add<PaintBox>([this](Ctx& c, Vec2 size) { paint_creator_room(c, size, save_); }).id = "custRoom";
    stage_ = &preview->add<CreatorStage>(save_);
    preview->add<PaintBox>([](Ctx& c, Vec2 size) {
        kit::draw_ring(c, 0, 0, size.x, size.y, STAGE_CORNERS, 2.5, outline_colour("#FFF6EC"));
        const Colour inner = Colour("#FFF6EC").with_scaled_alpha(0.85f);
        kit::draw_ring(c, 2.5, 2.5, size.x - 5, size.y - 5, STAGE_CORNERS - 2.5, 2, inner);
    });
    portrait_ = &preview->add(portrait());
    portrait_pops_.emplace(*portrait_, 0.35, ease::out_back, [this](double there) { portrait_->set_render_transform({.scale = {there, there}}); });
    return preview;
}

// The former Fip hangs on the wall behind the human.
std::unique_ptr<Button> CreatorPage::portrait() {
    const auto paint = [this](Ctx& c, const Rect& box) {
        if (const FipLook* next = next_fip(save_)) paint_face(c, box, *next);
    };
    auto made = kit::with_id(kit::swatch(paint, [this] {
        switch_to_next_fip(save_);
        changed("meow");
        if (Control* said = portrait_->parent()->find<Control>("toast")) said->remove();  // who waits there now is seen
        // The second of two quick taps doesn't take it back.
        root_view()->ignore_presses(*portrait_, RootView::IRREVERSIBLE_GUARD_SECONDS);
    }), "portrait");
    made->set_visible(false);
    made->set_min_size(PORTRAIT, PORTRAIT);
    made->pin(1, 0, {-12, 56});
    kit::box_style_skin(*made)->style = PORTRAIT_STYLE;
    return made;
}

void CreatorPage::build_tabs(Control& into) {
    ScrollArea& strip = into.add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
    strip.id = "tabsScroll";
    strip.set_min_size(0, 44);
    tabs_ = &strip.add<Row>(6);
    tabs_->id = "tabs";
    for (const CreatorTab& tab : creator_tabs()) {
        Button& button = tabs_->add(kit::with_id(kit::button(tab.name, kit::TAB, [this, &tab] { open(tab); }), "tab-" + std::string(tab.name)));
        button.set_expand(true);
    }
}

// ---- The open tab

void CreatorPage::open(const CreatorTab& tab) {
    tab_ = &tab;
    fill_tab();
    scroll_->scroll_to(Vec2());
    show();
}

std::vector<const ChoiceRow*> CreatorPage::rows_now() const {
    std::vector<const ChoiceRow*> rows;
    for (const ChoiceRow& row : tab_->rows)
        if (!row.shown || row.shown(save_.fip_look())) rows.push_back(&row);
    return rows;
}

void CreatorPage::fill_tab() {
    rows_ = rows_now();
    body_->clear();
    choices_.clear();
    for (const ChoiceRow* row : rows_) add_row(*row);
}

void CreatorPage::add_row(const ChoiceRow& row) {
    Column& column = body_->add<Column>(6);
    column.add(section(row.title));
    const bool coats = row.key.empty(), colours = coats || options_of(row.key).front().colour;
    Flow& flow = column.add<Flow>(6, colours ? 8 : 6);
    const int count = coats ? int(PRESETS.size()) : choice_count(row.key);
    for (int i = 0; i < count; i++) flow.add(coats ? coat_button(i) : option_button(row, i));
}

// A ready-made coat, shown as the face that it makes.
std::unique_ptr<Button> CreatorPage::coat_button(int index) {
    const Preset& coat = PRESETS[size_t(index)];
    const auto paint = [&coat](Ctx& c, const Rect& box) { paint_face(c, box, coat.on(FipLook{})); };
    auto made = kit::with_id(kit::swatch(paint, [this, &coat] { replace(coat.on(save_.fip_look())); }, false, coat.name), "pre-" + std::to_string(index));
    made->set_min_size(COAT_BUTTON, COAT_BUTTON);
    kit::box_style_skin(*made)->style = COAT_STYLE;
    return made;
}

std::unique_ptr<Button> CreatorPage::option_button(const ChoiceRow& row, int index) {
    const std::string_view key = row.key;
    const std::vector<Option>& options = options_of(key);
    const bool colours = options.front().colour.has_value(), human = choice_index(HumanLook{}, key).has_value();
    const auto press = [this, key, index] { pick(key, index); };

    std::unique_ptr<Button> made;
    if (size_t(index) == options.size()) {
        made = kit::with_id(kit::swatch(paint_none, press, false, "None"), "s-" + std::string(key) + "-none");
    } else if (const Option& option = options[size_t(index)]; colours) {
        const std::string tip = option.text.empty() ? std::string(row.title) + " " + std::to_string(index + 1) : option.text;
        made = kit::with_id(kit::swatch(*option.colour, press, false, tip), "s-" + std::string(key) + "-" + std::to_string(index));
    } else {
        const bool locked = option.stars_needed > stars_total(save_);
        const std::string price = locked ? " · " + std::to_string(option.stars_needed) + "★" : "";
        made = kit::button(option.text + price, kit::CHIP, press);
        made->id = (human ? "h-" : "c-") + std::string(key) + "-" + std::to_string(index);
        made->set_enabled(!locked);
    }
    choices_.push_back({made.get(), key, index});
    return made;
}

int CreatorPage::chosen(std::string_view key) const {
    return choice_index(save_.fip_look(), key).value_or(choice_index(save_.human, key).value_or(-1));
}

// ---- What the player does

void CreatorPage::pick(std::string_view key, int index) {
    FipLook look = save_.fip_look();
    if (set_look_choice(look, key, index)) save_.fip = look;
    else set_look_choice(save_.human, key, index);
    changed(key == "collar" && index == NO_COLLAR ? "" : "coin");
}

void CreatorPage::surprise() { replace(random_look(system_random, stars_total(save_))); }

void CreatorPage::replace(const FipLook& by) {
    const FipLook here = save_.fip_look();
    replace_fip(save_, by);
    changed("meow");
    if (const FipLook* next = next_fip(save_); next && *next == here)
        kit::show_toast(*portrait_->parent(), fip_name(here) + " waits in the picture").pin(0.5, 1, {0, -14});
}

void CreatorPage::changed(std::string_view sound) {
    store()->mark_changed();
    stage_->picked();
    show();
    if (!sound.empty()) kit::play_sound(sound);
}

void CreatorPage::show() {
    const FipLook look = save_.fip_look();
    stage_->changed();
    if (const FipLook* next = next_fip(save_)) {
        portrait_pops_->show();
        portrait_->tooltip = fip_name(*next);
    } else {
        portrait_pops_->hide();
    }
    portrait_->redraw();
    name_->set_text(fip_name(look));
    const TraitInfo& trait = TRAITS[size_t(look.trait.index())];
    trait_->set_text(std::string(trait.name) + " · " + std::string(trait.blurb));
    for (size_t i = 0; i < creator_tabs().size(); i++) kit::set_selected(*tabs_->children()[i], &creator_tabs()[i] == tab_);
    if (rows_ != rows_now()) fill_tab();
    for (const Choice& choice : choices_)
        if (const bool on = chosen(choice.key) == choice.index; on != kit::is_selected(*choice.button)) kit::set_selected(*choice.button, on);
}

// ---- For an outside driver

Json CreatorPage::state() const {
    const FipLook look = save_.fip_look();
    Json fip = Json::object();
    for (const std::string_view key : look_fields()) fip[std::string(key)] = *choice_index(look, key);
    const auto* dialog = find<kit::Modal>("overlay");
    int buttons = 0;
    body_->visit_tree([&](Control& control) { buttons += dynamic_cast<Button*>(&control) != nullptr; });
    return {{"tab", tab_->name}, {"fip", fip}, {"code", encode_fip(look)}, {"modal", dialog ? dialog->kind : ""}, {"buttons", buttons}};
}

void CreatorPage::add_operations() {
    operations.add("state", [this] { return state(); });
    operations.add("surprise", [this] { surprise(); return state(); });
    operations.add("fip_ready", [this] { return stage_->fip_ready(); });  // it is seen in the look that is chosen
    operations.add("tap", [this](const Arguments& a) { return Json(stage_->tap({a.number(0), a.number(1)})); });
}

}  // namespace tuft
