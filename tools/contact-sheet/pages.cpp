// Pictures of random looks for the Fip and its human, for comparing them before and after a change. In the game,
// players get such looks with the button "Surprise me".
#include "base/random.h"
#include "figures/fip_figure.h"
#include "figures/human_figure.h"
#include "rules/looks.h"
#include "sheet.h"

namespace tuft {

// Shows twenty random Fips, each from the side and from the front, and beside them a random human.
static const Sheet SURPRISES{"surprises", 5 * 300, 4 * 190, [](Ctx& c) {
    constexpr double STARS_THAT_UNLOCK_ALL = 99;
    Mulberry32 random{24};
    for (int i = 0; i < 20; i++) {
        const double x = i % 5 * 300, y = i / 5 * 190 + 172;
        const FipLook fip_look = random_look(std::ref(random), STARS_THAT_UNLOCK_ALL);
        HumanLook human_look;
        for (const char* key : {"hstyle", "hface", "hglasses", "hair", "top", "skin"})
            set_look_choice(human_look, key, int(random() * choice_count(key)));

        FipFigure seated_fip;
        seated_fip.update({.look = fip_look, .x = x + 66, .y = y, .scale = 1.9, .pose = FipPose::sit}, 0);
        seated_fip.draw(c);
        FipFigure front_fip;
        front_fip.update({.look = fip_look, .x = x + 168, .y = y, .scale = 1.9, .pose = FipPose::front}, 0);
        front_fip.draw(c);
        HumanFigure human;
        human.update({.look = human_look, .x = x + 252, .y = y, .scale = 0.95, .mood = HumanMood::wide_eyed,
                      .gaze = -0.8}, 0);
        human.draw(c);
    }
}};

}  // namespace tuft
