// A sheet of the animated human: a row for each pose, with eight moments in each of three looks.
#include "art/shading.h"
#include "figures/human_figure.h"
#include "sheet.h"

namespace tuft {

static const Sheet RIG_HUMAN{"rig-human", 24 * 78 + 70, HUMAN_POSES.size() * 172., [](Ctx& c) {
    constexpr double CELL_WIDTH = 78, CELL_HEIGHT = 172;
    constexpr int MOMENTS = 8;
    HumanLook looks[3];
    looks[1].hair_style = 3, looks[1].hair_colour = 3, looks[1].top_colour = 4, looks[1].skin = 3, looks[1].glasses = 1;
    looks[2].hair_style = 2, looks[2].hair_colour = 2, looks[2].top_colour = 2, looks[2].skin = 4;
    for (size_t row = 0; row < HUMAN_POSES.size(); row++) {
        const HumanPose pose = HumanPose(row);
        caption(c, HUMAN_POSES[row], 4, row * CELL_HEIGHT + 14., 12);
        for (int column = 0; column < 3 * MOMENTS; column++) {
            const int moment = column % MOMENTS;
            HumanFigureOptions options{.look = looks[column / MOMENTS],
                                       .x = 70 + CELL_WIDTH * column,
                                       .y = row * CELL_HEIGHT + 160.,
                                       .scale = 0.95,
                                       .pose = pose};
            options.draw_armful = [](Ctx& c) { cel_oval(c, {0, 0}, 28, 16, PALETTE.butter); };
            if (pose == HumanPose::stand && moment == 6) options.mood = HumanMood::bliss;
            if (pose == HumanPose::stand && moment == 7) options.mood = HumanMood::wide_eyed;
            HumanFigure human;
            human.update(options, 0);
            for (int i = 0; i < moment; i++) human.update(options, 0.1);
            human.draw(c);
        }
    }
}};

}  // namespace tuft
