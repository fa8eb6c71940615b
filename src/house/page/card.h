// The card of a mini-game in the house. The card opens when the Fip reaches the place of the game. It describes the
// game, and has a button that starts it. If the game is closed, the card says when it opens.
#pragma once
#include <functional>

#include "house/simulation/world.h"
#include "kit/kit.h"
#include "rules/game_info.h"
#include "rules/save.h"
#include "rules/world/gates.h"

namespace tuft::house {

// Returns the mode in which the game at this hotspot would begin now, or an empty string for the game's usual mode.
std::string_view starting_mode(const Hotspot& spot, const GameAvailability& availability);

enum class CardState : uint8_t {
    open,    // the game can be played
    coming,  // the game opens soon: the Fip has called the human, who is on their way
    meow,    // the game opens if the Fip calls the human by meowing
    closed,  // the game opens at another time
};
CardState card_state(const GameAvailability& availability, const HouseWorld& world);

class GameCard : public Panel {
public:
    // The functions that the card's buttons call.
    struct Actions {
        std::function<void()> play, meow, nap, close, downstairs;
    };
    explicit GameCard(Actions actions);

    // Shows the card for this game. Updates the texts and buttons if the card is already visible.
    void show(const Hotspot& spot, const GameAvailability& availability, const HouseWorld& world);
    void hide() { set_visible(false); }
    const Hotspot* spot() const { return visible() ? spot_ : nullptr; }  // nullptr while the card is hidden

private:
    void add_heading(Column& column, std::function<void()> close);
    void add_buttons(Column& column, Actions& actions);
    void add_opening_time(Column& column);

    // ---- parts of show()
    void update_texts(const GameAvailability& availability, CardState state, const HouseWorld& world);
    void update_buttons(CardState state, const HouseWorld& world);
    void update_opening_time(const GameAvailability& availability, CardState state, const HouseHuman& human);

    const Hotspot* spot_ = nullptr;
    Control* picture_;
    Label *name_, *blurb_, *stars_;
    Control *play_, *meow_, *nap_, *downstairs_;  // buttons

    // opening_time_ is a box that says when the game opens, or that the human is on their way. It contains an icon from
    // house/art/icons.h and a text.
    Control *opening_time_, *opening_icon_;
    Label* opening_text_;
    std::string_view opening_icon_name_;
};

}  // namespace tuft::house
