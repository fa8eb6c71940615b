// Draws the laundry game with its built-in player.
#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_basket_case;
namespace {

TEST(BasketGame, EveryMomentOfEveryLevelIsDrawn) { draw_every_level(GAME_basket_case); }

}  // namespace
}  // namespace tuft
