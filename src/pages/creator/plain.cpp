// The plainer look of the creator: simpler figures without joints, and ready-made coats as discs in their colours.
#include "art/shapes.h"
#include "figures/fip.h"
#include "figures/human.h"
#include "pages/creator/stage.h"

namespace tuft {

bool is_plain_creator() {
    static const bool IS_PLAIN = [] {
        const char* const value = std::getenv("CREATOR_WEB_LOOK");
        return value && std::string_view(value) == "1";
    }();
    return IS_PLAIN;
}

void paint_plain_stage(Ctx& c, Vec2 size, const Save& save, double t) {
    if (size.x <= 0) return;
    const auto kept = c.scoped_save();
    c.scale(size.x / 800, size.y / 340);
    fill_oval(c, "#B4D6C5", {400, 320}, 360, 20);
    {
        const auto kept_scale = c.scoped_save();
        c.scale(1.9);
        draw_seated_human(c, {.look = save.human, .x = 300, .y = 168, .t = t, .mood = HumanMood::relaxed, .gaze = -1});
    }
    const bool is_blinking = std::sin(1.7 * t) > 0.97;
    draw_fip(c, {.look = save.fip_look(), .x = 250, .y = 318, .scale = 3.8,
                 .pose = FipPose::sit, .t = t, .blink = is_blinking});
}

void paint_plain_coat(Ctx& c, const Rect& box, const FipLook& look) {
    const auto kept = c.scoped_save();
    const Vec2 middle = box.centre();
    c.beginPath();
    c.arc(middle.x, middle.y, box.w / 2, 0, TAU);
    c.clip();
    fill_box(c, COAT_COLOURS[size_t(look.base_colour)].colour, box, 0);
    const Colour mark = COAT_COLOURS[size_t(look.mark_colour)].colour;
    const Colour second_mark = COAT_COLOURS[size_t(look.second_mark_colour)].colour;
    switch (look.pattern) {
        case Pattern::solid: break;
        case Pattern::patches:  // the two quarters on the left
            fill_box(c, mark, {box.x, middle.y, box.w / 2, box.h / 2}, 0);
            fill_box(c, second_mark, {box.x, box.y, box.w / 2, box.h / 2}, 0);
            break;
        case Pattern::tabby:
            for (double x = box.x + 7; x < box.right(); x += 11) fill_box(c, mark, {x, box.y, 4, box.h}, 0);
            break;
        case Pattern::spots:
            for (const Vec2 at : {Vec2{0.3, 0.3}, Vec2{0.7, 0.65}})
                fill_disc(c, mark, {box.x + at.x * box.w, box.y + at.y * box.h}, 4.5);
            break;
        default:  // For all other patterns, the second colour fills the lower right, a bit less than half of the disc.
            c.translate(middle.x, middle.y);
            c.rotate(PI / 4);
            fill_box(c, mark, {0.1 * (box.w + box.h) / std::sqrt(2), -2 * box.w, 4 * box.w, 4 * box.w}, 0);
    }
}

}  // namespace tuft
