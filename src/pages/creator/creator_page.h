// CreatorPage lets the player design the Fip and its human. Both are shown on an animated stage above the choices. Each
// choice is saved at once, so there is no button to cancel. When a completely new Fip replaces the old one, a portrait
// of the old one appears on the wall. The player can tap it to get the old Fip back. See rules/former_fip.h.
//
//     router().go("creator");
#pragma once
#include "kit/buttons.h"
#include "kit/show_hide_animation.h"
#include "pages/creator/choices.h"
#include "pages/creator/stage.h"
#include "ui/layout.h"
#include "ui/page.h"
#include "ui/scroll.h"

namespace tuft {

class CreatorPage : public Page {
public:
    CreatorPage();
    void on_added() override;
    bool handle_back_button() override;
    bool allows_half_frame_rate() const override { return stage_ && stage_->is_calm(); }

private:
    // ---- the parts of the page, from the top
    void build();
    std::unique_ptr<Control> make_preview();
    std::unique_ptr<Button> make_portrait();
    void build_names(Control& column);
    void build_tabs(Control& column);
    void build_choices(Control& column);

    // ---- the open tab
    void open_tab(const CreatorTab& tab);
    void fill_tab();
    void add_row(const ChoiceRow& row);
    std::unique_ptr<Button> coat_button(int index);
    std::unique_ptr<Button> option_button(const ChoiceRow& row, int index);
    std::unique_ptr<Button> colour_button(const ChoiceRow& row, int index, const Option& option);
    std::unique_ptr<Button> text_button(const ChoiceRow& row, int index, const Option& option);
    int chosen_index(std::string_view key) const;
    std::vector<const ChoiceRow*> visible_rows() const;  // some rows only appear with certain looks

    // ---- what the player does
    void choose(std::string_view key, int index);
    void choose_random_fip();
    void replace_fip_with(const FipLook& look);
    void switch_to_portrait();
    // Marks the save as changed, updates the page, and plays the sound unless its name is empty. Call this after
    // changing the look of the Fip or the human in the save.
    void on_look_changed(std::string_view sound);
    void update_page();
    void update_portrait();

    Json state() const;
    void add_operations();

    Save& save_;
    const CreatorTab* tab_;                     // the open tab
    std::vector<const ChoiceRow*> shown_rows_;  // the rows that the open tab contains now
    struct OptionButton {
        Button* button;
        std::string_view choice_key;
        int option_index;
    };
    std::vector<OptionButton> option_buttons_;  // all options in the open tab, except ready-made coats

    CreatorStage* stage_ = nullptr;
    Button* portrait_ = nullptr;
    std::optional<kit::ShowHideAnimation> portrait_animation_;
    Label *name_ = nullptr, *personality_ = nullptr;
    Row* tabs_ = nullptr;
    ScrollArea* scroll_ = nullptr;
    Column* tab_body_ = nullptr;
};

}  // namespace tuft
