// The two screens of the shelf page: the list of levels, and the running game between its display and its buttons.
#include <cmath>
#include <map>

#include "kit/kit.h"
#include "pages/shelf/shelf_page.h"
#include "store/store.h"

namespace tuft {

using zovuz_edazo::LEVELS;

// ---- The list of levels

void ShelfPage::build_levels_screen() {
    levels_screen_ = &kit::app_margin(*this, 8, 8);
    levels_screen_->id = "levels";
    auto& scroll = levels_screen_->add<ScrollArea>(ScrollArea::Axis::off, ScrollArea::Axis::hidden);
    auto& column = scroll.add<Column>(12);

    auto biscuits = kit::biscuit_count(0.0);
    // Keep the pointer before top_bar() takes the counter; show_levels() updates the number
    // through it.
    biscuits_ = biscuits.get();
    biscuits_->find("n")->id = "biscLv";
    column.add(kit::top_bar(kit::back_button(), "Zovuz Edazo", std::move(biscuits)));
    column.add(kit::fine_print("Lounge shelves")).set_alpha(0.75);
    level_grid_ = &add_level_grid(column, "zovuz_edazo");
    level_grid_->id = "lvgrid";
    column.add(kit::fine_print("Knock things off the shelves, then freeze when your human looks up. "
                               "Stars unlock toys and new things for the den shop."));
    column.add(kit::with_id(kit::button(kit::back_label(), kit::SOFT, [this] { leave_back(); }), "denBtn2"));
}

// Ends the running level without saving its result, and then builds the list anew, because the
// stars, and with them the open levels, may have changed since the last time.
void ShelfPage::show_levels() {
    discard_level();
    dialog_->close();
    biscuits_->set(store()->get_save().biscuits);
    level_grid_->clear();
    for (int level = 0; level < int(std::size(LEVELS)); level++) {
        const std::string subtitle = std::string(LEVELS[level].rank) + " · knock " + std::to_string(LEVELS[level].goal);
        // The first level is always open, and the test for it comes first so that best_stars() is
        // never asked about level −1.
        const bool is_open = level == 0 || best_stars(level - 1) > 0;
        level_grid_->add(level_button({.level = level,
                                       .name = LEVELS[level].name,
                                       .subtitle = subtitle,
                                       .stars = best_stars(level),
                                       .is_open = is_open},
                                      [this, level] { start_level(level); }, kit::LEVEL));
    }
    levels_screen_->set_visible(true);
    game_screen_->set_visible(false);
}

// ---- The running game

void ShelfPage::build_game_screen() {
    game_screen_ = &kit::app_margin(*this, 8, 8, UNLIMITED_WIDTH);
    auto& column = game_screen_->add<Column>(6);
    // The three parts are added from top to bottom. update_display() uses controls from both the
    // display and the stage, so it may only find a running level once they have been built.
    build_display(column);
    build_stage(column);
    build_controls(column);
}

// Adds the row above the stage: the pause button, the goal, the time, and a paw for each time that the Fip may be
// caught.
void ShelfPage::build_display(Control& column) {
    auto& row = column.add<Row>(0);
    row.id = "hud";
    const auto add_to_row = [&row](std::unique_ptr<Control> control, const char* id) {
        // A spacer goes before each item but the first, so four items get three spacers and spread
        // over the whole width.
        if (!row.children().empty()) row.add<Spacer>();
        control->set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
        control->id = id;
        row.add(std::move(control));
    };

    auto pause = kit::icon_button("pause", [this] { pause_game(); });
    pause->tooltip = "Pause";
    auto goal = kit::label("", 16, INK, 600);
    goal_ = goal.get();
    auto time = kit::label("", 16, INK, 600);
    time_ = time.get();
    auto paws = std::make_unique<Row>(3);
    // One picture for each element of paws_. update_display() goes through them up to MAX_STRIKES,
    // so the array must have at least that many.
    for (PictureBox*& paw : paws_) paw = &paws->add(kit::icon("paw_on", 18));

    add_to_row(std::move(pause), "pauseBtn");
    add_to_row(kit::pill(kit::icon("bisc", 18), std::move(goal)), "hudGoal");
    add_to_row(kit::pill(std::move(time)), "hudTime");
    add_to_row(kit::pill(std::move(paws)), "hudPaws");
}

void ShelfPage::update_display() {
    const zovuz_edazo::ShelfRun* const level = running_level();
    if (!level) return;
    goal_->set_text(std::to_string(level->knocked) + "/" + std::to_string(level->level.goal));
    // Rounded up, so that the display reaches "0s" only when no time is left: 12.3 shows as "13s"
    // and 0.2 as "1s".
    time_->set_text(std::to_string(int(std::ceil(level->time_left()))) + "s");
    // The button is there from the moment the goal is reached until the level begins to end, so
    // the player can go on knocking things down or stop.
    done_button_->set_visible(level->goal_reached() && !level->ending);

    // The icons change only when the number of strikes does. Whatever has to be refreshed on every
    // call belongs above this line.
    if (strikes_shown_ == level->strikes) return;
    strikes_shown_ = level->strikes;
    for (int i = 0; i < zovuz_edazo::MAX_STRIKES; i++) {
        // Paws lose their colour from the first one on: after one strike, paws_[0] is off and the
        // others are still on.
        const bool is_coloured = i >= strikes_shown_;
        paws_[size_t(i)]->set_icon(kit::icon_texture(is_coloured ? "paw_on" : "paw_off", 18));
    }
}

void ShelfPage::build_stage(Control& column) {
    stage_ = &add_framed_stage(column, "#F2DCCB");
    // The button below is added to the frame and not to the stage, so that it lies over the game
    // without being part of it.
    Control& frame = *stage_->parent();
    frame.id = "frame";
    const auto end_level = [this] {
        // Looks up the level at the time of the press, because a pointer kept from now would not
        // follow the level as it changes.
        if (auto* level = running_level()) level->end_level(zovuz_edazo::ShelfRun::Outcome::won);
    };
    done_button_ = &frame.add(kit::with_id(kit::button("Done ✓", kit::GOLD, end_level), "doneBtn"));
    done_button_->pin(1, 0, {-10, 10});
}

namespace {
// A row of buttons for a thumb, which can slide from one button to the next. A button stays pressed if the thumb slides
// out of the row.
class ThumbPad : public Row {
public:
    using Row::Row;

    // Handles the touch in place of the buttons and sends them presses of its own. When a finger
    // slides from one arrow to the next, the first gets a cancel and then the second a press, so
    // one finger never holds two. Lifting the finger also ends in a cancel.
    bool intercept_touch(const Touch& touch) override {
        const bool is_down = touch.phase == TouchEvent::down || touch.phase == TouchEvent::move;
        Button* const new_button = is_down ? nearest_button(touch.at.x) : nullptr;
        // Creates an empty entry for a finger that is new. The entry is erased below if the finger
        // holds nothing, so the map keeps only fingers that press a button.
        Button*& held_button = held_buttons_[touch.finger];
        if (held_button != new_button) {
            if (held_button) held_button->touch({.phase = TouchEvent::cancel, .finger = touch.finger});
            if (new_button) new_button->touch({.phase = TouchEvent::down, .finger = touch.finger});
            held_button = new_button;
        }
        if (!held_button) held_buttons_.erase(touch.finger);
        return true;
    }
    bool accepts_resting_finger() const override { return true; }

private:
    // Returns the last button that begins to the left of x, or the first button if there is none.
    Button* nearest_button(double x) const {
        Button* nearest = nullptr;
        for (const auto& child : children())
            if (!nearest || x > child->box().x) nearest = static_cast<Button*>(child.get());
        return nearest;
    }

    std::map<int, Button*> held_buttons_;  // the button that each finger holds down
};
}  // namespace

void ShelfPage::build_controls(Control& column) {
    auto& margin = column.add<Margin>(Edges(0, 0, 0, 4));
    auto& row = margin.add<Row>(10);
    row.id = "controls";
    // Only the arrows go into the pad, where a thumb can slide between them. The spacer after it
    // pushes the other buttons to the right.
    auto& arrows = row.add<ThumbPad>(10);
    arrows.set_layout_align(LayoutAlign::fill, LayoutAlign::end);
    row.add<Spacer>();
    for (const ControlButton& control : CONTROL_BUTTONS) {
        const bool is_large = control.kind == ControlButton::main_action;
        const double size = is_large ? 80 : 64;
        // The click handler is empty, because these buttons act for as long as they are held, like
        // keys.
        auto button = kit::icon_button(control.name, {}, is_large ? kit::SWAT : kit::CONTROL, is_large ? 40 : 30);
        button->id = "cb_" + std::string(control.name);
        button->tooltip = control.tooltip;
        button->set_min_size(size, size);
        button->set_layout_align(LayoutAlign::fill, LayoutAlign::end);
        // Copies the key, since the callback runs long after the loop. Press and release both
        // arrive here, so a cancel from the thumb pad also lets go of the key.
        button->on_pressed_changed = [this, key = control.key](bool is_pressed) { set_key(key, is_pressed); };
        Row& group = control.kind == ControlButton::arrow ? arrows : row;
        // The pad casts its children to buttons, so nothing else may be added to `arrows`.
        group.add(std::move(button));
    }
}

}  // namespace tuft
