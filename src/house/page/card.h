// The card of a game in the house: what it is, whether it can be played now, and if not, when.
#pragma once
#include <functional>

#include "house/simulation/world.h"
#include "kit/kit.h"
#include "rules/game_info.h"
#include "rules/save.h"
#include "rules/world/gates.h"

namespace tuft::house {

// In which mode the game starts there now; none: the game's own.
std::string_view start_mode(const Hotspot& spot, const GateState& gate);

enum class CardState : uint8_t {
    open,
    coming,  // the human was called, and is on their way
    meow,    // a meow would open it
    closed,
};
CardState card_state(const GateState& gate, const HouseWorld& world);

class GameCard : public Panel {
public:
    struct Actions {
        std::function<void()> play, meow, nap, close, downstairs;
    };
    explicit GameCard(Actions wishes);

    void show(const Hotspot& spot, const GateState& gate, const HouseWorld& world);
    const Hotspot* spot() const { return visible() ? spot_ : nullptr; }
    void hide() { set_visible(false); }

private:
    const Hotspot* spot_ = nullptr;
    Label *name_, *blurb_, *stars_, *when_;
    Control *play_, *meow_, *nap_, *downstairs_, *soon_, *tile_, *hint_;
    std::string_view sign_;  // beside the words that say when: house/art/icons.h
};

}  // namespace tuft::house
