// Draws every level of the mini-game sneak, so that the sanitizers find faults in the drawing code.
#include "support/shown.h"

namespace tuft {
extern const GameEntry GAME_sneak;
namespace {

TEST(SneakGame, EveryMomentOfEveryLevelIsDrawn) { draw_every_level(GAME_sneak); }

}  // namespace
}  // namespace tuft
