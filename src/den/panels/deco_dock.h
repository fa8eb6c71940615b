// Below the den while the player decorates: the tray, with what isn't out in the den or with all wallpapers and floors, and what can be done
// with the chosen thing.
#pragma once
#include <optional>

#include "den/panels/style.h"
#include "rules/den/coverings.h"
#include "ui/scroll.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

class DecoDock : public Column {
public:
    explicit DecoDock(DenPanels& panels);
    void refresh(const Save& save);

    // Shows wallpapers and floors for the room in view, from the beginning of this kind on.
    void open_coverings(std::optional<CoveringKind> kind = {});
    // A spare thing found no place.
    void shake(ThingId thing);
    // What a tap on a wallpaper or a floor does: the room gets it, or it is offered, or it says what it takes.
    void tap_covering(Covering covering);

    void update(double) override;

private:
    void fill(const Save& save);
    void fill_things(const Save& save);
    void fill_coverings(const Save& save);
    void add_covering(const Save& save, Covering covering, const DenRoom& room);
    void open_buy_dialog(const CoveringState& state);
    uint64_t tray_key(const Save& save, int room) const;

    DenPanels& panels_;
    ScrollArea* scroll_;
    Row* tray_;
    Button *turn_, *away_;

    bool shows_coverings_ = false;  // in the tray, in place of things
    int room_ = 0;                  // gets them: the one in view, or the one that the player has switched to,
    int in_view_ = 0;               // until another one than this comes into view
    uint64_t shown_ = 0;            // the content of the tray
};

}  // namespace tuft::den
