// PhotoBar: the panel below the picture in photo mode. With it, the player chooses a frame, a pose and stamps, and
// takes the photo.
#pragma once
#include "den/panels/style.h"
#include "kit/show_hide_animation.h"
#include "rules/daily/photo_kit.h"
#include "rules/save.h"
#include "ui/scroll.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

class PhotoBar : public Panel {
public:
    explicit PhotoBar(DenPanels& panels);
    void refresh(const Save& save);

    // In photo mode, these functions slide the bar out of the view and back.
    void hide() { slide_out(false); }
    void hide_and_enlarge_photo() { slide_out(true); }  // the photo grows into the area of the bar
    void show();
    bool is_shown() const { return is_shown_; }

private:
    enum class Tab : uint8_t { frames, poses, stamps };

    void add_tabs(Column& column);
    void add_choices(Column& column);
    void add_buttons(Column& column);

    void open_or_close(bool is_photo_mode);
    void slide_out(bool enlarges_photo);
    void slide(bool in);

    void select_tab(Tab tab);
    void fill(const std::vector<daily::PhotoKitEntry>& choices, const FipLook& fip);
    void add_choice(const daily::PhotoKitEntry& entry, const FipLook& fip);
    // Selects a frame, pose or stamp. A frame or stamp that is selected already is deselected.
    void tap_choice(std::string_view id);
    void remove_last_stamp();
    std::string_view selected_id() const;  // id of the selected choice in the current tab, or an empty string
    std::string chip_id(std::string_view choice) const;

    DenPanels& panels_;
    std::array<Button*, 3> tab_buttons_;
    Control* undo_;              // the button that removes the last stamp; it isn't scrolled with the choices
    ScrollArea* strip_;
    Row* chips_;
    Tab tab_ = Tab::frames;
    uint64_t filled_key_ = 0;    // a hash of the choices that are shown; 0 if the bar has to be filled again

    bool is_shown_ = true;       // false after hide(), until show() is called or photo mode begins again
    bool enlarges_photo_ = false;  // whether the photo grows and shrinks as the bar slides
    Timeline::Ticket slide_ = 0;
    kit::ShowHideAnimation animation_;  // for the beginning and the end of photo mode
};

}  // namespace tuft::den
