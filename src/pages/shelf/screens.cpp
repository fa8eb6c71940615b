// The page's two screens: the list of levels, and the stage between its counts and the buttons.
#include <cmath>
#include <map>

#include "kit/kit.h"
#include "pages/shelf/shelf_page.h"
#include "store/store.h"

namespace tuft {

using zovuz_edazo::LEVELS;

// ---- the list of levels

void ShelfPage::build_levels() {
    levels_screen_ = &kit::app_margin(*this, 8, 8);
    levels_screen_->id = "levels";
    auto& scroll = levels_screen_->add<ScrollArea>(ScrollArea::Axis::off, ScrollArea::Axis::hidden);
    auto& column = scroll.add<Column>(12);

    auto count = kit::biscuit_count(0.0);
    biscuits_ = count.get();
    biscuits_->find("n")->id = "biscLv";
    column.add(kit::top_bar(kit::back_button(), "Zovuz Edazo", std::move(count)));
    column.add(kit::fine_print("Lounge shelves")).set_alpha(0.75);
    level_grid_ = &level_list(column, "zovuz_edazo");
    level_grid_->id = "lvgrid";
    column.add(kit::fine_print("Knock things off the shelves, then freeze when your human looks up. Stars unlock toys and new things for the den shop."));
    column.add(kit::with_id(kit::button(kit::back_label(), kit::SOFT, [this] { leave_back(); }), "denBtn2"));
}

void ShelfPage::show_levels() {
    drop_run();
    panel_->close();
    biscuits_->set(store()->get_save().biscuits);
    level_grid_->clear();
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        const std::string line = std::string(LEVELS[level].tier) + " · knock " + std::to_string(LEVELS[level].goal);
        const bool open = level == 0 || stars_of(level - 1) > 0;
        level_grid_->add(level_button({.level = level, .name = LEVELS[level].name, .line = line, .stars = stars_of(level), .open = open},
                                      [this, level] { start_level(level); }, kit::LEVEL));
    }
    levels_screen_->set_visible(true);
    game_screen_->set_visible(false);
}

// ---- a level

namespace {
// Two buttons for one thumb: it slides from one to the other, and may wander off them, without letting go.
class Pad : public Row {
public:
    using Row::Row;

    bool intercept_touch(const Touch& t) override {
        Button* under = nullptr;
        if (t.phase == TouchEvent::down || t.phase == TouchEvent::move)
            for (const auto& child : children())
                if (!under || t.at.x > child->box().x) under = static_cast<Button*>(child.get());
        Button*& held = thumbs_[t.finger];
        if (held != under) {
            if (held) held->touch({.phase = TouchEvent::cancel, .finger = t.finger});
            if (under) under->touch({.phase = TouchEvent::down, .finger = t.finger});
            held = under;
        }
        if (!held) thumbs_.erase(t.finger);
        return true;
    }
    bool accepts_resting_finger() const override { return true; }

private:
    std::map<int, Button*> thumbs_;
};
}  // namespace

void ShelfPage::build_game() {
    game_screen_ = &kit::app_margin(*this, 8, 8, ALL_THERE_IS);
    auto& column = game_screen_->add<Column>(6);
    build_counts(column);
    build_stage(column);
    build_steering(column);
}

void ShelfPage::build_counts(Control& column) {
    auto& row = column.add<Row>(0);
    row.id = "hud";
    const auto middle = [&](std::unique_ptr<Control> control, const char* id) {
        if (!row.children().empty()) row.add<Spacer>();
        control->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
        control->id = id;
        row.add(std::move(control));
    };
    const auto count = [](Label*& label) {
        auto made = kit::label("", 16, INK, 600);
        label = made.get();
        return made;
    };
    auto pause = kit::icon_button("pause", [this] { pause_game(); });
    pause->tooltip = "Pause";
    middle(std::move(pause), "pauseBtn");
    middle(kit::pill(kit::icon("bisc", 18), count(goal_)), "hudGoal");
    middle(kit::pill(count(time_)), "hudTime");
    auto paws = std::make_unique<Row>(3);
    for (PictureBox*& paw : paws_) paw = &paws->add(kit::icon("paw_on", 18));
    middle(kit::pill(std::move(paws)), "hudPaws");
}

void ShelfPage::build_stage(Control& column) {
    stage_ = &framed_stage(column, "#F2DCCB");
    stage_->parent()->id = "frame";
    done_ = &stage_->parent()->add(kit::with_id(kit::button("Done ✓", kit::GOLD, [this] {
        if (auto* level = run()) level->end_level(zovuz_edazo::ShelfRun::Outcome::won);
    }), "doneBtn"));
    done_->pin(1, 0, {-10, 10});
}

void ShelfPage::build_steering(Control& column) {
    auto& bottom = column.add<Margin>(Edges(0, 0, 0, 4));
    auto& row = bottom.add<Row>(10);
    row.id = "controls";
    auto& pad = row.add<Pad>(10);
    pad.set_layout_align(LayoutAlign::fill, LayoutAlign::end);
    row.add<Spacer>();
    for (const Steering& one : STEERING) {
        Row& group = &one < STEERING + 2 ? pad : row;
        auto& button = group.add(kit::icon_button(one.name, {}, one.large ? kit::SWAT : kit::CONTROL, one.large ? 40 : 30));
        const double size = one.large ? 80 : 64;
        button.id = "cb_" + std::string(one.name);
        button.tooltip = one.tip;
        button.set_min_size(size, size);
        button.set_layout_align(LayoutAlign::fill, LayoutAlign::end);
        button.on_pressed_changed = [this, key = one.key](bool down) { hold(key, down); };
    }
}

void ShelfPage::show_counts() {
    const zovuz_edazo::ShelfRun* const level = run();
    if (!level) return;
    goal_->set_text(std::to_string(level->knocked) + "/" + std::to_string(level->level.goal));
    time_->set_text(std::to_string(int(std::ceil(level->time_left()))) + "s");
    done_->set_visible(level->goal_reached() && !level->ending);
    if (strikes_shown_ == level->strikes) return;
    strikes_shown_ = level->strikes;
    for (int i = 0; i < zovuz_edazo::STRIKES; i++) paws_[size_t(i)]->set_icon(kit::icon_texture(i >= strikes_shown_ ? "paw_on" : "paw_off", 18));
}

}  // namespace tuft
