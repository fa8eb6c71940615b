// The UI control that shows the mini-game "zovuz_edazo". It ignores touches. The player uses keys, or the buttons of
// the game's page, which press the same keys.
#pragma once
#include "games/common/game.h"
#include "games/zovuz_edazo/rules.h"

namespace tuft {

namespace zovuz_edazo {

class ShelfGame final : public GameOf<ShelfRun> {
public:
    explicit ShelfGame(const GameOptions& options);

private:
    void draw(Ctx& c) override;
    void add_state(Json& state) const override;
    Json set_bot_habits(const Json& wanted) override;
};

}  // namespace zovuz_edazo

extern const GameEntry GAME_zovuz_edazo;

}  // namespace tuft
