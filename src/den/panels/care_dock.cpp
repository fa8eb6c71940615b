#include "den/panels/care_dock.h"

#include "den/panels/panels.h"
#include "rules/trips.h"

namespace tuft::den {

// ---- meter ----

Meter::Meter(Colour colour) : colour_(colour) {
    touch_filter = TouchFilter::ignore;
    set_min_size(0, 12);
}

void Meter::set_value(double percent) {
    if (value_ == percent) return;
    value_ = percent;
    timeline().cancel(running_);
    running_ = timeline().tween(0.4, [this, from = shown_](double t) {
        shown_ = lerp(from, value_, t);
        redraw();
    });
}

void Meter::paint(Ctx& c) {
    const double w = size().x, h = size().y, v = std::clamp(shown_ / 100, 0.0, 1.0);
    kit::fill_points(c, kit::rounded_rect_points(0, 0, w, h, h / 2), PALETTE.wall);
    if (v <= 0) return;
    kit::fill_points(c, kit::rounded_rect_points(0, 0, std::max(h, w * v), h, h / 2), colour_);
    const auto highlight = kit::rounded_rect_points(4, 2, std::max(4.0, w * v - 8), 2, 1);
    kit::fill_points(c, highlight, Colour("rgba(255,255,255,.45)"));
}

// ---- dock ----

namespace {

constexpr int JAR = 30;  // so many treats can be seen in it, however many there are

struct NeedRow {
    std::string_view meter, button, text, icon;
    DenController::CareAction action;
};
// As CARE_NEEDS.
constexpr std::array<NeedRow, CARE_NEEDS.size()> ROWS = {{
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
    for (size_t i = 0; i < ROWS.size(); i++) {
        const NeedRow& row = ROWS[i];
        Column& need = needs.add<Column>(6);
        need.set_expand(true);
        need.add(kit::label(CARE_NEEDS[i].name, 13));
        meters_[i] = &need.add<Meter>(PALETTE.done);
        meters_[i]->id = row.meter;
        const auto press = [&panels, action = row.action] { panels.controller.care_for(action); };
        Button& button = need.add(kit::button(row.text, CARE, press));
        button.id = row.button;
        kit::set_icon(button, row.icon, 20);
    }

    Row& treats = rows.add<Row>(8);
    treats.add(kit::label("Treats", 13)).set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    jar_ = &treats.add<Flow>(2, 2);
    jar_->id = "treatJar";
    jar_->set_expand(true);
    jar_->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    const auto give_treat = [&panels] { panels.controller.care_for(DenController::CareAction::treat); };
    treat_ = &treats.add(kit::button("Treat", TREAT, give_treat));
    treat_->id = "treatBtn";
    kit::set_icon(*treat_, "den/fish", 20);

    mood_ = &rows.add(wrapped(kit::body_text("", 13, INK.with_alpha(0.8f))));
    mood_->id = "mood";
    mood_->set_min_size(40, 36);  // two lines: the den keeps its size whatever the Fip's mood
}

void CareDock::refresh(const Save& save) {
    title_->set_text("Look after " + fip_name(save.fip_look()));
    for (size_t i = 0; i < meters_.size(); i++) meters_[i]->set_value(save.care.of(CARE_NEEDS[i].need));
    show_treats(std::max(0, save.inventory.treats));
    mood_->set_text(mood_text(save) + (treats_ ? "" : " Your human brings treats home from the shops."));
}

void CareDock::show_treats(int count) {
    if (count == treats_) return;
    treats_ = count;
    jar_->clear();
    for (int i = 0; i < std::clamp(count, TREAT_CAP, JAR); i++) jar_->add(kit::icon(i < count ? "den/treat" : "den/no_treat", 15));
    treat_->set_enabled(count > 0);
}

}  // namespace tuft::den
