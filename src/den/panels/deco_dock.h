// Below the den while the player decorates: the tray with what isn't out in the den, and what can be done with the chosen thing.
#pragma once
#include "den/panels/style.h"
#include "rules/save.h"
#include "ui/scroll.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

class DecoDock : public Column {
public:
    explicit DecoDock(DenPanels& panels);
    void refresh(const Save& save);

private:
    DenPanels& panels_;
    ScrollArea* scroll_;
    Row* tray_;
    Button *turn_, *away_;
};

}  // namespace tuft::den
