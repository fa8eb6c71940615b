// What the small pages show.
#include "base/random.h"
#include "figures/fip_figure.h"
#include "figures/human_figure.h"
#include "pages/creator/stage.h"
#include "rules/save.h"
#include "sheet.h"

namespace tuft {

// Twenty looks as "Surprise me" finds them, seated and from the front, each with another human.
static const Sheet SURPRISES{"surprises", 5 * 300, 4 * 190, [](Ctx& c) {
    Mulberry32 dice{24};
    for (int i = 0; i < 20; i++) {
        const double x = i % 5 * 300, y = i / 5 * 190 + 172;
        const FipLook look = random_look(std::ref(dice), 99);
        HumanLook human;
        for (const char* key : {"hstyle", "hface", "hglasses", "hair", "top", "skin"}) set_look_choice(human, key, int(dice() * choice_count(key)));
        for (const bool front : {false, true}) {
            FipFigure fip;
            fip.update({.look = look, .x = x + (front ? 168 : 66), .y = y, .scale = 1.9, .pose = front ? FipPose::front : FipPose::sit}, 0);
            fip.draw(c);
        }
        HumanFigure beside;
        beside.update({.look = human, .x = x + 252, .y = y, .scale = 0.95,
                       .mood = HumanMood::wide_eyed, .gaze = -0.8}, 0);
        beside.draw(c);
    }
}};

}  // namespace tuft
