// The card of a game in the house: what it is, whether it can be played now, and if not, when.
#pragma once
#include <functional>

#include "house/life/plan.h"
#include "kit/kit.h"
#include "rules/save.h"

namespace tuft::house {

enum class CardState : uint8_t { open, not_yet, meow, closed };  // not_yet: the game isn't built
CardState card_state(const Hotspot& spot, const Save& save);

class GameCard : public Panel {
public:
    struct Wishes {
        std::function<void()> play, meow, close, downstairs;
    };
    explicit GameCard(Wishes wishes);

    void show(const Hotspot& spot, const Save& save);
    const Hotspot* spot() const { return visible() ? spot_ : nullptr; }
    void hide() { set_visible(false); }

private:
    const Hotspot* spot_ = nullptr;
    Label *name_, *blurb_, *stars_, *soon_;
    Control *play_, *meow_, *downstairs_;
};

}  // namespace tuft::house
