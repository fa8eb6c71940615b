// Pictures of twenty humans, for comparing them before and after a change. They have different hair, in colours that
// show flaws in its shape, and the palest or the darkest skin.
#include "den/art/item.h"
#include "example_save.h"
#include "figures/human_figure.h"
#include "rules/den/catalogue.h"
#include "sheet.h"

namespace tuft {

constexpr int HUMAN_COUNT = 20;

static HumanLook example_look(int i) {
    static constexpr int HAIR_COLOURS[] = {4, 5, 2};  // pink, grey, black
    constexpr int PALEST_SKIN = 0, DARKEST_SKIN = 4;
    HumanLook look;
    // The first eight humans have a bob or long hair, the others have all styles.
    look.hair_style.set(i < 8 ? 1 + i % 2 : i % 7);
    look.facial_hair.set((i + 1) % 3);
    look.glasses.set(i / 2 % 2);
    look.hair_colour.set(HAIR_COLOURS[i % 3]);
    look.top_colour.set(i % 6);
    look.skin.set(i % 4 < 2 ? PALEST_SKIN : DARKEST_SKIN);
    return look;
}

// Shows each human in an armchair, and standing: from the front, from the side and from behind.
static const Sheet HUMAN_LOOKS{"human-looks", 5 * 300, 4 * 170, [](Ctx& c) {
    constexpr HumanPose VIEWS[] = {HumanPose::stand, HumanPose::walk_side, HumanPose::stand_back};
    for (int i = 0; i < HUMAN_COUNT; i++) {
        const double x = i % 5 * 300, y = i / 5 * 170 + 160;
        draw_seated_human(c, {.look = example_look(i), .x = x + 62, .y = y});
        for (int view = 0; view < 3; view++) {
            HumanFigure human;
            human.update({.look = example_look(i), .x = x + 150 + 60 * view, .y = y, .pose = VIEWS[view]}, 0);
            human.draw(c);
        }
    }
}};

// Shows a thing of the den, the framed photo of the human, with each of the humans.
static const Sheet HUMAN_PHOTOS{"human-photos", 10 * 60, 2 * 64, [](Ctx& c) {
    Save save = example_save_with_fip();
    for (int i = 0; i < HUMAN_COUNT; i++) {
        save.human = example_look(i);
        const den::SceneContext context{.save = save, .time = SAVE_TIME};
        const auto kept = c.scoped_save();
        c.translate(i % 10 * 60 + 30, i / 10 * 64 + 4);
        den::draw_single_thing(c, "keep_photo", {}, {.context = context});
    }
}};

}  // namespace tuft
