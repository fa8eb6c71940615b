// Vuvirad: each level through a game of the built-in player, and its best moments one by one.
#include "filmstrip.h"
#include "games/flutter/picture.h"

namespace tuft {

extern const GameEntry GAME_flutter;

using flutter::FlutterRun;
using flutter::Flyer;

static const LevelSheets LEVELS{"flutter", GAME_flutter, 3.2, 3};

static const Sheet FLYERS{"flutter-flyers", 9 * 90 + 20, 5 * 96, [](Ctx& c) {
    c.fillStyle = "#A6D99C";
    c.fillRect(0, 0, 1000, 600);
    flutter::FlyerArt art;
    for (int kind = 0; kind < 9; kind++)
        for (int row = 0; row < 5; row++)
            art.draw(c, flutter::Kind(kind), {55.0 + 90 * kind, 48.0 + 96 * row},
                     {.size = 2.2, .open = 1 - 0.22 * row, .t = 0.1 * row, .turned = row == 3 ? 0.35 : 0, .happy = row == 1, .frowns = row == 2, .glow = 1 - row / 4.0});
}};

}  // namespace tuft
