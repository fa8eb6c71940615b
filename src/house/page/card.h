// The card of a mini-game in the house. It opens when the Fip reaches the game. It describes the game, and says when it
// can be played.
#pragma once
#include <functional>

#include "house/simulation/world.h"
#include "kit/kit.h"
#include "rules/game_info.h"
#include "rules/save.h"
#include "rules/world/gates.h"

namespace tuft::house {

// Returns the mode in which the game begins at this place now, or an empty string for the game's usual mode.
std::string_view start_mode(const Hotspot& spot, const GateState& gate);

enum class CardState : uint8_t {
    open,    // the game can be played
    coming,  // the game is about to open: the Fip has called the human, who is on their way
    meow,    // the game can be played if the Fip calls the human
    closed,  // the game opens at another time
};
CardState card_state(const GateState& gate, const HouseWorld& world);

class GameCard : public Panel {
public:
    // The functions that the card's buttons call.
    struct Actions {
        std::function<void()> play, meow, nap, close, downstairs;
    };
    explicit GameCard(Actions actions);

    // Shows the card of this game, or updates it.
    void show(const Hotspot& spot, const GateState& gate, const HouseWorld& world);
    void hide() { set_visible(false); }
    const Hotspot* spot() const { return visible() ? spot_ : nullptr; }  // nullptr while the card is hidden

private:
    void add_heading(Column& column, std::function<void()> close);
    void add_buttons(Column& column, Actions& actions);
    void add_opening_time(Column& column);

    // ---- parts of show()
    void update_texts(const GateState& gate, CardState state, const HouseWorld& world);
    void update_buttons(CardState state, const HouseWorld& world);
    void update_opening_time(const GateState& gate, CardState state, const HouseHuman& human);

    const Hotspot* spot_ = nullptr;
    Control* picture_;
    Label *name_, *blurb_, *stars_;
    Control *play_, *meow_, *nap_, *downstairs_;  // buttons

    // A box that says when the game opens, or that the human is on their way. It has an icon from house/art/icons.h.
    Control *opening_time_, *opening_icon_;
    Label* opening_text_;
    std::string_view opening_icon_name_;
};

}  // namespace tuft::house
