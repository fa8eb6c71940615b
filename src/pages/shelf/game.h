// A running level of Zovuz Edazo as a control. It takes no touches: the page's buttons steer it, and keys.
#pragma once
#include "games/frame/game.h"
#include "pages/shelf/rules.h"

namespace tuft {

namespace shelf {

class ShelfGame final : public GameOf<ShelfRun> {
public:
    explicit ShelfGame(const GameOptions& options);

private:
    void draw(Ctx& c) override;
    void tell(Json& state) const override;
};

}  // namespace shelf

extern const GameEntry GAME_zovuz_edazo;  // not in the table of games: the play page can't host it

}  // namespace tuft
