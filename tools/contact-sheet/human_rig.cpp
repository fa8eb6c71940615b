// Pictures of the animated human, for comparing it before and after a change. The sheet has a row for each pose, in
// which three humans are shown at eight moments each.
#include "art/shading.h"
#include "figures/human_figure.h"
#include "sheet.h"

namespace tuft {

static const Sheet RIG_HUMAN{"rig-human", 24 * 78 + 70, HUMAN_POSES.size() * 172., [](Ctx& c) {
    constexpr double CELL_WIDTH = 78, CELL_HEIGHT = 172;
    constexpr int MOMENTS = 8;
    constexpr double SECONDS_BETWEEN_MOMENTS = 0.1;
    const HumanLook looks[] = {
        {},
        {.hair_style = 3, .glasses = 1, .hair_colour = 3, .top_colour = 4, .skin = 3},
        {.hair_style = 2, .hair_colour = 2, .top_colour = 2, .skin = 4},
    };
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
            // In some poses, the human carries something. Here, that is a yellow oval.
            options.draw_armful = [](Ctx& c) { cel_oval(c, {0, 0}, 28, 16, PALETTE.butter); };
            // The last two pictures of a standing human show other moods.
            if (pose == HumanPose::stand && moment == 6) options.mood = HumanMood::bliss;
            if (pose == HumanPose::stand && moment == 7) options.mood = HumanMood::wide_eyed;
            HumanFigure human;
            human.update(options, 0);
            for (int i = 0; i < moment; i++) human.update(options, SECONDS_BETWEEN_MOMENTS);
            human.draw(c);
        }
    }
}};

}  // namespace tuft
