// The human in its day: each thing it does as eight moments, in three looks.
#include "art/parts.h"
#include "figures/human_figure.h"
#include "sheet.h"

namespace tuft {

static const Sheet RIG_HUMAN{"rig-human", 24 * 78 + 70, HUMAN_DOINGS.size() * 172., [](Ctx& c) {
    HumanLook looks[3];
    looks[1].hstyle = 3, looks[1].hair = 3, looks[1].top = 4, looks[1].skin = 3, looks[1].hglasses = 1;
    looks[2].hstyle = 2, looks[2].hair = 2, looks[2].top = 2, looks[2].skin = 4;
    for (size_t row = 0; row < HUMAN_DOINGS.size(); row++) {
        caption(c, HUMAN_DOINGS[row], 4, row * 172 + 14., 12);
        for (int column = 0; column < 24; column++) {
            HumanFigure human;
            HumanShow show{.m = looks[column / 8], .x = 70 + 78. * column, .y = row * 172 + 160., .scale = 0.95, .doing = HumanDoing(row)};
            show.armful = [](Ctx& c) { cel_oval(c, {0, 0}, 28, 16, STYLE_D.butter); };
            if (row == 3 && column % 8 == 6) show.mood = HumanMood::bliss;
            if (row == 3 && column % 8 == 7) show.mood = HumanMood::watch;
            human.update(show, 0);
            for (int i = 0; i < column % 8; i++) human.update(show, 0.1);
            human.draw(c);
        }
    }
}};

}  // namespace tuft
