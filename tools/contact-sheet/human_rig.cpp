// The human in its day: each thing it does as eight moments, in three looks.
#include "art/shading.h"
#include "figures/human_figure.h"
#include "sheet.h"

namespace tuft {

static const Sheet RIG_HUMAN{"rig-human", 24 * 78 + 70, HUMAN_POSES.size() * 172., [](Ctx& c) {
    HumanLook looks[3];
    looks[1].hair_style = 3, looks[1].hair_colour = 3, looks[1].top_colour = 4, looks[1].skin = 3, looks[1].glasses = 1;
    looks[2].hair_style = 2, looks[2].hair_colour = 2, looks[2].top_colour = 2, looks[2].skin = 4;
    for (size_t row = 0; row < HUMAN_POSES.size(); row++) {
        caption(c, HUMAN_POSES[row], 4, row * 172 + 14., 12);
        for (int column = 0; column < 24; column++) {
            HumanFigure human;
            HumanFigureOptions show{.look = looks[column / 8], .x = 70 + 78. * column, .y = row * 172 + 160., .scale = 0.95, .pose = HumanPose(row)};
            show.draw_armful = [](Ctx& c) { cel_oval(c, {0, 0}, 28, 16, PALETTE.butter); };
            if (row == 3 && column % 8 == 6) show.mood = HumanMood::bliss;
            if (row == 3 && column % 8 == 7) show.mood = HumanMood::wide_eyed;
            human.update(show, 0);
            for (int i = 0; i < column % 8; i++) human.update(show, 0.1);
            human.draw(c);
        }
    }
}};

}  // namespace tuft
