/*
 * Builds the care dock once and afterwards only updates it. The constructor makes the meters, the
 * buttons and the jar, and refresh() brings them in line with the save. The buttons change nothing
 * here: they pass a command to the controller, and its result shows at the next refresh(). The
 * meters and the jar remember what they were last given, so a refresh() with the same values
 * neither restarts an animation nor fills the jar again.
 */
#include "den/panels/care_dock.h"

#include "den/panels/panels.h"
#include "rules/trips.h"

namespace tuft::den {

// ---- Meter

Meter::Meter(Colour colour) : colour_(colour) {
    touch_filter = TouchFilter::ignore;
    set_min_size(0, 12);
}

void Meter::set_value(double percent) {
    // Without this check, a refresh() with an unchanged value would restart an animation that is
    // still running.
    if (value_ == percent) return;
    value_ = percent;
    // The old animation has to stop first, or both would write to shown_value_.
    timeline().cancel(animation_);
    // Starts at what is drawn now, not at the previous target, so the bar doesn't jump. If the bar
    // is on its way from 20 to 80 and has reached 60 when the value becomes 50, it goes from 60
    // back to 50.
    animation_ = timeline().tween(0.4, [this, from = shown_value_](double progress) {
        shown_value_ = lerp(from, value_, progress);
        redraw();
    });
}

void Meter::paint(Ctx& c) {
    const double w = size().x, h = size().y;
    // set_value() accepts numbers outside 0 to 100, so they are cut off here.
    const double share = std::clamp(shown_value_ / 100, 0.0, 1.0);
    kit::fill_points(c, kit::rounded_rect_points(0, 0, w, h, h / 2), PALETTE.wall);
    if (share <= 0) return;
    // The bar is never narrower than it is high, so that its round ends keep their shape. With w =
    // 100, h = 12 and 5 percent, it is 12 wide and not 5.
    kit::fill_points(c, kit::rounded_rect_points(0, 0, std::max(h, w * share), h, h / 2), colour_);
    const auto highlight = kit::rounded_rect_points(4, 2, std::max(4.0, w * share - 8), 2, 1);
    kit::fill_points(c, highlight, Colour("rgba(255,255,255,.45)"));
}

// ---- CareDock

namespace {

// Has to be at least TREATS_IN_FULL_JAR, because std::clamp() in show_treats() needs its limits in
// this order.
constexpr int MAX_TREATS_SHOWN = 30;

struct NeedRow {
    std::string_view meter_id, button_id, button_text, icon;
    DenController::CareAction action;
};
// The rows are in the order of CARE_NEEDS.
constexpr std::array<NeedRow, CARE_NEEDS.size()> NEED_ROWS = {{
    {"mFood", "feedBtn", "Feed", "den/bowl", DenController::CareAction::feed},
    {"mPlay", "wandBtn", "Wand", "den/wand", DenController::CareAction::wand},
    {"mLove", "loveBtn", "Cuddle", "den/love", DenController::CareAction::cuddle},
}};

}  // namespace

CareDock::CareDock(DenPanels& panels) : Column(8) {
    id = "care";
    Column& rows = add(kit::panel(DOCK_STYLE, {12, 10, 12, 14})).add<Column>(10);

    Row& head = rows.add<Row>(8);
    title_ = &head.add(kit::label("Care", 17, PALETTE.plum));
    title_->id = "careTitle";
    title_->set_ellipsis(true);
    title_->set_expand(true);
    title_->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    const auto close = [&panels] { panels.controller.set_mode(DenController::Mode::live); };
    head.add(kit::button("Close", MINOR, close)).id = "careDone";

    Grid& needs = rows.add<Grid>(3, 10);
    // One index links NEED_ROWS, CARE_NEEDS and meters_, and refresh() relies on the same order.
    for (size_t i = 0; i < NEED_ROWS.size(); i++) {
        const NeedRow& row = NEED_ROWS[i];
        Column& need = needs.add<Column>(6);
        need.set_expand(true);
        need.add(kit::label(CARE_NEEDS[i].name, 13));
        meters_[i] = &need.add<Meter>(PALETTE.done);
        meters_[i]->id = row.meter_id;
        const auto care = [&panels, action = row.action] { panels.controller.care_for(action); };
        Button& button = need.add(kit::button(row.button_text, CARE, care));
        button.id = row.button_id;
        kit::set_icon(button, row.icon, 20);
    }

    Row& treats = rows.add<Row>(8);
    treats.add(kit::label("Treats", 13)).set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    jar_ = &treats.add<Flow>(2, 2);
    jar_->id = "treatJar";
    jar_->set_expand(true);
    jar_->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    const auto give_treat = [&panels] { panels.controller.care_for(DenController::CareAction::treat); };
    treat_button_ = &treats.add(kit::button("Treat", TREAT, give_treat));
    treat_button_->id = "treatBtn";
    kit::set_icon(*treat_button_, "den/fish", 20);

    mood_ = &rows.add(wrapped(kit::body_text("", 13, INK.with_alpha(0.8f))));
    mood_->id = "mood";
    mood_->set_min_size(40, 36);  // enough for two lines, so that the dock always has the same height
}

void CareDock::refresh(const Save& save) {
    title_->set_text("Look after " + fip_name(save.fip_look()));
    for (size_t i = 0; i < meters_.size(); i++) meters_[i]->set_value(save.care.of(CARE_NEEDS[i].need));
    // A negative number counts as 0. Otherwise, −1 would equal the initial value of shown_treats_,
    // and the jar would stay unfilled.
    show_treats(std::max(0, save.inventory.treats));
    // Reads shown_treats_, which show_treats() has just set, so the two calls can't be swapped.
    const std::string_view hint = shown_treats_ ? "" : " Your human brings treats home from the shops.";
    mood_->set_text(mood_text(save) + std::string(hint));
}

// Shows one fish in the jar for each treat. If the jar isn't full, outlines show the empty places.
void CareDock::show_treats(int count) {
    if (count == shown_treats_) return;
    shown_treats_ = count;
    jar_->clear();
    // Limits the number of icons, not the stock: 40 treats show as 30 fish.
    const int places = std::clamp(count, TREATS_IN_FULL_JAR, MAX_TREATS_SHOWN);
    for (int i = 0; i < places; i++) jar_->add(kit::icon(i < count ? "den/treat" : "den/no_treat", 15));
    treat_button_->set_enabled(count > 0);
}

}  // namespace tuft::den
