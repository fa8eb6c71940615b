// TopBar: the bar above the den. It shows the Fip's face and name and the number of biscuits, and has buttons for photo
// mode and the menu.
#pragma once
#include "den/panels/style.h"
#include "rules/save.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

class TopBar : public Row {
public:
    static constexpr double HEIGHT = 46;

    explicit TopBar(DenPanels& panels);
    void refresh(const Save& save);

private:
    ArtBox* avatar_;
    Label* title_;
    Button* biscuits_;
    FipLook shown_fip_;  // the look that the avatar shows
};

}  // namespace tuft::den
