// Below the den on an ordinary day: today's wishes, the hearts, the sticker book, and the ways to everything else.
#pragma once
#include <vector>

#include "den/panels/style.h"
#include "rules/daily/wishes.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

class LiveDock : public Column {
public:
    explicit LiveDock(DenPanels& panels);
    void refresh(const Save& save);

private:
    void show_wishes(std::vector<daily::WishState> now);
    void show_bond(const Save& save);

    Row* wishes_;
    Button* bond_;
    Badge *stickers_, *news_;

    // What is shown now
    std::vector<daily::WishState> shown_;
    double full_ = -1;  // hearts, and the part of the next one
};

// It jumps at the eye for so many seconds.
void pop(Control& control, double seconds);

}  // namespace tuft::den
