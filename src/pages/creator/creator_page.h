// The creator: the player designs the Fip and its human, who stand on a live stage above all that can be chosen. There is no cancel: each pick
// is in the save at once. But a Fip that another one has replaced, all at once, waits in the picture on the wall.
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
    bool allows_half_frame_rate() const override { return stage_ && stage_->calm(); }

private:
    // ---- the page's parts, from the top
    void build();
    std::unique_ptr<Control> preview();
    std::unique_ptr<Button> portrait();
    void build_tabs(Control& into);

    // ---- the open tab
    void open(const CreatorTab& tab);
    void fill_tab();
    void add_row(const ChoiceRow& row);
    std::unique_ptr<Button> option_button(const ChoiceRow& row, int index);
    std::unique_ptr<Button> coat_button(int index);
    int chosen(std::string_view key) const;
    std::vector<const ChoiceRow*> rows_now() const;

    // ---- what the player does
    void pick(std::string_view key, int index);
    void surprise();
    // Another Fip, all at once.
    void replace(const FipLook& by);
    // The save holds another look: it is written, and everything shows it.
    void changed(std::string_view sound);
    void show();

    Json state() const;
    void add_operations();

    Save& save_;
    const CreatorTab* tab_;
    std::vector<const ChoiceRow*> rows_;  // those that the tab shows
    struct Choice {
        Button* button;
        std::string_view key;
        int index;
    };
    std::vector<Choice> choices_;

    CreatorStage* stage_ = nullptr;
    Button* portrait_ = nullptr;
    std::optional<kit::ShowHideAnimation> portrait_pops_;
    Label *name_ = nullptr, *trait_ = nullptr;
    Row* tabs_ = nullptr;
    ScrollArea* scroll_ = nullptr;
    Column* body_ = nullptr;
};

}  // namespace tuft
