// Draws every level of the laundry game, with the built-in player, to find out whether the drawing code fails.
#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_basket_case;
namespace {

TEST(BasketGame, EveryMomentOfEveryLevelIsDrawn) { draw_every_level(GAME_basket_case); }

}  // namespace
}  // namespace tuft
