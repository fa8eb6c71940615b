// The jointed Fip: each pose in four looks, and each action as a film.
#include "art/parts.h"
#include "figures/fip_figure.h"
#include "sheet.h"

namespace tuft {

namespace {

constexpr double W = 120, H = 104;

void label(Ctx& c, std::string_view text, double x, double y) {
    c.fillStyle = INK;
    c.font = "600 9px Nunito";
    c.fillText(text, x, y);
}

FipLook look(int i) {
    FipLook m;
    if (i == 1) m.base = 2, m.pat = Pattern::tabby, m.mark = 3, m.build = Build::chunky, m.ears = Ears::round, m.collar = 1;
    if (i == 2) m.base = 8, m.pat = Pattern::tuxedo, m.build = Build::slim, m.tail = Tail::plume, m.ears = Ears::tufted, m.collar = NO_COLLAR, m.eyeL = m.eyeR = 0;
    if (i == 3) m.base = 0, m.pat = Pattern::patches, m.mark = 2, m.fluff = 1, m.tail = Tail::bob, m.acc = Accessory::bandana, m.ears = Ears::folded;
    return m;
}

// Each pose: two looks to the right, two to the left; the same half way through; and from the front.
void poses(Ctx& c) {
    for (int i = 0; i < int(FIP_POSES.size()); i++) {
        const double x = i % 2 * 9 * W, y = (i / 2 + 0.9) * H;
        label(c, FIP_POSES[size_t(i)], x + 6, y - 80);
        for (int column = 0; column < 9; column++) {
            FipOptions o{.m = look(column % 4), .x = x + (column + 0.5) * W, .y = y, .pose = FipPose(i), .dir = column < 8 && column % 2 ? -1 : 1};
            if (column >= 4) o.k = o.paw = column % 4 / 4. + 0.2;
            if (column == 8) o.turn = 0.5;
            FipFigure fip;
            fip.update(o, 0);
            fip.draw(c);
        }
    }
}

struct Film {
    std::string_view name;
    double every;  // seconds between two pictures
    std::function<void(FipOptions&, double t)> act;
};

void motion(Ctx& c) {
    const auto turn_to = [](FipPose pose) {
        return [pose](FipOptions& o, double t) { o.pose = pose, o.dir = t < 0.05 ? 1 : -1; };
    };
    const auto from_to = [](FipPose a, FipPose b) {
        return [a, b](FipOptions& o, double t) { o.pose = t < 0.05 ? a : b; };
    };
    const Film films[] = {
        {"walk", 0.05, [](FipOptions& o, double t) { o.pose = FipPose::walk, o.x += 160 * t; }},
        {"turn, standing", 0.03, turn_to(FipPose::stand)},
        {"turn, seated", 0.03, turn_to(FipPose::sit)},
        {"turn, loaf", 0.03, turn_to(FipPose::loaf)},
        {"sit > front", 0.03, from_to(FipPose::sit, FipPose::front)},
        {"stand > sit", 0.04, from_to(FipPose::stand, FipPose::sit)},
        {"sit > loaf", 0.04, from_to(FipPose::sit, FipPose::loaf)},
        {"sit > crouch", 0.04, from_to(FipPose::sit, FipPose::crouch)},
        {"lie > roll", 0.04, from_to(FipPose::lie, FipPose::roll)},
        {"loaf > curl", 0.04, from_to(FipPose::loaf, FipPose::curl)},
    };
    int row = 0;
    for (const Film& film : films) {
        const double y = (row++ + 0.9) * H;
        label(c, film.name, 6, y - 80);
        FipFigure fip;
        double t = 0;
        for (int i = 0; i < 12; i++) {
            FipOptions o{.m = look(row % 4)};
            for (; t < i * film.every + 1e-9; t += 1 / 120.) {
                o.x = 0;
                film.act(o, t);
                fip.update(o, t == 0 ? 0 : 1 / 120.);
            }
            auto kept = c.scope();
            c.translate((i + 0.5) * W - o.x, y);
            if (film.name == "walk") for (int k = -2; k < 20; k++) fill_disc(c, "#E7B497", {k * 30., 4}, 1.5);
            fip.draw(c);
        }
    }
}

const Sheet POSES{"rig-poses", 18 * W, 15 * H, poses};
const Sheet MOTION{"rig-motion", 12 * W, 10 * H, motion};

}  // namespace

}  // namespace tuft
