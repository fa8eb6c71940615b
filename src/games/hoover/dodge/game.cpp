#include <nlohmann/json.hpp>

#include "games/hoover/dodge/picture.h"

namespace tuft::hoover {
namespace {

class DodgeGame final : public GameOf<DodgeRun> {
public:
    explicit DodgeGame(const GameOptions& options) : GameOf(options) {
        operations.add("dbg_spook", [this] { run.scare_now(); });
    }

private:
    void draw(Ctx& c) override {
        layer(c, 0, [&](Ctx& c) { paint_room(c, run); });
        ByDepth things;
        add_furniture(things, c, run.t);
        things.paint();
        for (const Quarry& q : run.quarries)
            if (q.lies()) paint_toy(c, q.at, q.toy, 1.5 * scale_at(q.at.y));
    }
};

}  // namespace

std::unique_ptr<Game> start_dodge(const GameOptions& options) { return make_game<DodgeGame>(options); }

}  // namespace tuft::hoover
