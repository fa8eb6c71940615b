// Twenty humans, each in its armchair, standing, in profile and from behind: the hair that shows a weak shape first, on the palest and the darkest skin.
#include "den/art/item.h"
#include "figures/human_figure.h"
#include "rules/den/catalogue.h"
#include "sheet.h"

namespace tuft {

static HumanLook look_of(int i) {
    static constexpr int HAIR[] = {4, 5, 2};  // pink, grey, black
    HumanLook m;
    m.hair_style.set(i < 8 ? 1 + i % 2 : i % 7);
    m.facial_hair.set((i + 1) % 3);
    m.glasses.set(i / 2 % 2);
    m.hair_colour.set(HAIR[i % 3]);
    m.top_colour.set(i % 6);
    m.skin.set(i % 4 < 2 ? 0 : 4);
    return m;
}

static const Sheet HUMAN_LOOKS{"human-looks", 5 * 300, 4 * 170, [](Ctx& c) {
    constexpr HumanPose VIEWS[] = {HumanPose::stand, HumanPose::walk_side, HumanPose::stand_back};
    for (int i = 0; i < 20; i++) {
        const double x = i % 5 * 300, y = i / 5 * 170 + 160;
        draw_seated_human(c, {.look = look_of(i), .x = x + 62, .y = y});
        for (int view = 0; view < 3; view++) {
            HumanFigure human;
            human.update({.look = look_of(i), .x = x + 150 + 60 * view, .y = y, .pose = VIEWS[view]}, 0);
            human.draw(c);
        }
    }
}};

// The same ones on the den's framed photo.
static const Sheet HUMAN_PHOTOS{"human-photos", 10 * 60, 2 * 64, [](Ctx& c) {
    Save save = new_save(1.8e12, 7);
    save.fip = FipLook{};
    for (int i = 0; i < 20; i++) {
        save.human = look_of(i);
        const den::SceneContext context{.save = save, .time = {1.8e12, 0}};
        auto kept = c.scoped_save();
        c.translate(i % 10 * 60 + 30, i / 10 * 64 + 4);
        den::draw_single_thing(c, "keep_photo", {}, {.context = context});
    }
}};

}  // namespace tuft
