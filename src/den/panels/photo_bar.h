// Below the picture in photo mode: frames, poses and stamps to choose from, and what takes the photo.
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

    // Slides down out of the view, and back. The picture takes its room, or keeps its place.
    void set_shown(bool on, bool make_room = false);
    bool is_shown() const { return shown_; }

private:
    enum class Tab : uint8_t { frames, poses, stamps };
    void select_tab(Tab tab);
    void fill(const std::vector<daily::PhotoKitEntry>& choices, const FipLook& fip);
    void add_choice(const daily::PhotoKitEntry& entry, const FipLook& fip);
    void tap_choice(std::string_view id);
    void undo();
    std::string_view selected_id() const;
    std::string chip_id(std::string_view choice) const;

    DenPanels& panels_;
    std::array<Button*, 3> tabs_;
    Control* undo_;  // beside the choices, which are swiped
    ScrollArea* strip_;
    Row* chips_;
    Tab tab_ = Tab::frames;
    uint64_t filled_ = 0;  // what the chips were made for
    bool shown_ = true, makes_room_ = false;
    Timeline::Ticket sliding_ = 0;
    kit::ShowHideAnimation animation_;
};

}  // namespace tuft::den
