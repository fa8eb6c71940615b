#include "den/art/things/wall.h"

#include "art/sky.h"
#include "den/art/shapes.h"
#include "den/art/things/colours.h"
#include "figures/fip.h"

namespace tuft::den {

// ---- feather collar on a hook

// Draws a dotted collar with a round bell.
static void collar_with_bell(Ctx& c, const Oval& collar) {
    const auto& [middle, rx, ry] = collar;
    c.beginPath();
    c.ellipse(middle.x, middle.y, rx, ry, 0, 0, TAU);
    stroke_outlined(c, CORAL, 5.4, 1.5);
    c.beginPath();
    c.ellipse(middle.x, middle.y, rx, ry, 0, 1.1 * PI, 1.5 * PI);
    c.strokeStyle = white(0.6);
    c.lineWidth = 1.6;
    c.stroke();
    for (int i = 0; i < 8; i++) {
        const double angle = 0.5 * i - 1.75;
        fill_disc(c, CREAM, middle + Vec2{rx * std::sin(angle), ry * std::cos(angle)}, 1.3);
    }
    cel_disc(c, middle + Vec2{0, 21}, 5.8, GOLD, 1.5);
    line(c, outline_colour(GOLD), 1.3, {middle + Vec2{-3.6, 21.6}, middle + Vec2{3.6, 21.6}});
    fill_disc(c, outline_colour(GOLD), middle + Vec2{0, 23.6}, 1.2);
}

void feather_collar(Ctx& c, const Box&, const DrawState& state) {
    constexpr Colour FEATHERS[] = {BLUE, BUTTER, CORAL, GREEN, VIOLET};
    constexpr Oval COLLAR = {{0, 37}, 16, 19};
    state.draw_cached_part(c, "hook", [](Ctx& c) { wall_hook(c, 3); });
    swinging(c, {0, 17}, 0.05 * std::sin(1.3 * state.t), [&] {
        c.translate(0, -17);
        for (const int i : {0, 4, 1, 3, 2}) {  // the outer feathers first
            const double angle = 0.5 * (i - 2);
            const auto kept = c.scoped_save();
            c.translate(COLLAR.at.x + 16 * std::sin(angle), COLLAR.at.y + 18 * std::cos(angle));
            c.rotate(PI - 0.85 * angle + 0.08 * std::sin(2 * state.t + i));
            state.draw_cached_part(c, "plume", [&](Ctx& c) { feather(c, {0, 0}, 0, 22, FEATHERS[i]); }, hash_of(i));
        }
        state.draw_cached_part(c, "collar", [=](Ctx& c) { collar_with_bell(c, COLLAR); });
    });
}

// ---- chef's hat on a hook

// Draws a chef's hat with ears and a paw print, and its shadow on the wall.
static void chef_hat(Ctx& c) {
    constexpr Colour LINEN = "#FFFFFF";
    const auto top = [](Ctx& c) {
        c.moveTo(-15, 54);
        c.bezierCurveTo(-18, 46, -29, 44, -26, 33);
        c.bezierCurveTo(-25, 23, -16, 23, -13, 26);
        c.bezierCurveTo(-11, 13, 11, 13, 13, 26);
        c.bezierCurveTo(16, 23, 25, 23, 26, 33);
        c.bezierCurveTo(29, 44, 18, 46, 15, 54);
        c.closePath();
    };
    {
        const auto kept = c.scoped_save();
        c.translate(2.5, 4);
        c.fillStyle = shadow_colour(0.12);
        c.beginPath();
        top(c);
        c.fill();
    }
    cel(c, top, LINEN, 16, 56, 1.7, [](Ctx& c) {
        for (const double x : {-7.0, 0.5, 8.0})  // the folds
            line(c, "rgba(170,140,165,.6)", 1.4, {{x, 56}, {1.2 * x, 44}, {1.5 * x, 35}});
    });
    cel_box(c, {-17, 52, 34, 14}, 4, LINEN, 1.6, [](Ctx& c) {  // the band with its stripes
        for (int i = 0; i < 9; i++) fill_box(c, CORAL, {-17 + 4. * i, 58, 2.2, 9}, 0);
        fill_box(c, CORAL, {-17, 56.4, 34, 2}, 0);
    });
    for (const double side : {-1.0, 1.0})
        cel_polygon(c, {{side * 6, 20.5}, {side * 13.5, 10}, {side * 16.5, 24.5}}, LINEN, 1.5);
    for (const double side : {-1.0, 1.0})
        cel_polygon(c, {{side * 9.4, 20}, {side * 12.8, 14.6}, {side * 14.2, 22}}, ROSE, 0.7);
    paw_print(c, {0, 41}, 5.4, ROSE);
}

void chef_hat_hook(Ctx& c, const Box&, const DrawState& state) {
    state.draw_cached_part(c, "hook", [](Ctx& c) { wall_hook(c, 3); });
    swinging(c, {0, 18}, 0.04 * std::sin(1.2 * state.t), [&] {
        c.translate(0, -18);
        state.draw_cached_part(c, "hat", chef_hat);
    });
}

// ---- friendship ribbon

// Draws a rosette with a grey and an orange paw print, for the two friends at the fence.
static void rosette(Ctx& c) {
    constexpr Vec2 MIDDLE{0, 33};
    fill_disc(c, shadow_colour(0.12), MIDDLE + Vec2{2.5, 4}, 21);
    for (const double side : {-1.0, 1.0}) {  // the two ribbons that hang down
        const Colour silk = side < 0 ? CORAL : PALETTE.mint_deep;
        const auto kept = c.scoped_save();
        c.translate(side * 6, 46);
        c.rotate(-0.16 * side);
        const auto sheen = [](Ctx& c) { line(c, white(0.55), 1.6, {{0, 0}, {0, 34}}); };
        cel_polygon(c, {{-5.5, 0}, {5.5, 0}, {6.5, 33}, {0, 27}, {-6.5, 33}}, silk, 1.5, sheen);
    }
    const auto frill = [=](Ctx& c) { scalloped_path(c, {MIDDLE, 20, 20}, 16, 0.13); };
    cel(c, frill, CORAL, MIDDLE.y - 20, MIDDLE.y + 20, 1.6, [=](Ctx& c) {
        for (int i = 0; i < 16; i++) {
            const Vec2 direction{std::cos(i * TAU / 16), std::sin(i * TAU / 16)};
            line(c, "rgba(140,50,60,.28)", 1.1, {MIDDLE, MIDDLE + direction * 20});
        }
    });
    cel_disc(c, MIDDLE, 14.4, MINT, 1.4);
    cel_disc(c, MIDDLE, 11, CREAM, 1.2);
    paw_print(c, MIDDLE + Vec2{-4.6, -0.5}, 4.4, "#A193AE", -0.3);
    paw_print(c, MIDDLE + Vec2{4.6, -0.5}, 4.4, "#F2A65A", 0.3);
    c.fillStyle = PALETTE.rose_deep;
    heart(c, 0, MIDDLE.y + 4.4, 3);
}

void friendship_ribbon(Ctx& c, const Box&, const DrawState& state) {
    state.draw_cached_part(c, "hook", [](Ctx& c) { wall_hook(c, -2); });
    swinging(c, {0, 13}, 0.06 * std::sin(1.2 * state.t), [&] {
        c.translate(0, -13);
        state.draw_cached_part(c, "rosette", rosette);
    });
}

// ---- fence friends photo

// Returns the look of the Fip from next door: black with a white front, or grey if the player's Fip is black.
static FipLook neighbour_look(const FipLook& fip) {
    constexpr int MIDNIGHT = 8, GREY = 4;  // base colours
    FipLook neighbour = fip;
    neighbour.base_colour = fip.base_colour == MIDNIGHT ? GREY : MIDNIGHT;
    neighbour.pattern = Pattern::tuxedo;
    neighbour.mark_colour = 0;
    neighbour.second_mark_colour = 0;
    neighbour.accessory = Accessory::none;
    neighbour.collar = 0;
    return neighbour;
}

void neighbour_portrait(Ctx& c, const Box&, const DrawState& state) {
    framed_picture(c, {-25, 13, 50, 44}, PALETTE.mint_deep, [&](Ctx& c, const Rect& opening) {
        c.fillStyle = vertical_gradient(opening.y, 0, {{0, "#F9C3A0"}, {1, "#F3DDE9"}});
        c.fillRect(opening.x, opening.y, opening.w, opening.h);
        fill_disc(c, "#FFE9A8", {0, -17}, 9);  // the setting sun
        if (const auto& fip = state.context.save.fip) {
            draw_fip(c, {.look = *fip, .x = -8.5, .y = -6, .scale = 0.4, .pose = FipPose::sit,
                         .happy = true, .shadow = false});
            draw_fip(c, {.look = neighbour_look(*fip), .x = 9, .y = -6, .scale = 0.4, .pose = FipPose::sit, .dir = -1,
                         .happy = true, .shadow = false});
        }
        for (double x = opening.x + 1; x < opening.right(); x += 7.2)  // the fence
            cel_polygon(c, {{x, 3}, {x, -5.5}, {x + 3, -8}, {x + 6, -5.5}, {x + 6, 3}}, PINE, 1);
        c.fillStyle = CORAL;
        heart(c, 0, opening.y + 3, 3.4);
    });
}

// ---- raindrop window: there is always rain outside, and three drops race down the glass

static constexpr Colour BLUE_FRAME = "#9CC7E6";

// Draws the window's frame, and behind the glass hills and a house with a lit window.
static void rainy_landscape(Ctx& c, const Rect& frame, const Rect& glass) {
    const auto kept = c.scoped_save();
    fill_box(c, shadow_colour(0.12), {frame.x + 3, 6, frame.w, 82}, 8);
    cel_box(c, frame, 9, BLUE_FRAME, 1.7);
    c.fillStyle = vertical_gradient(glass.y, glass.bottom(), {{0, "#8FA9C6"}, {1, "#CBDCE8"}});
    c.fillRect(glass.x, glass.y, glass.w, glass.h);
    c.beginPath();
    c.rect(glass.x, glass.y, glass.w, glass.h);
    c.clip();
    fill_oval(c, "#A9C4C4", {glass.x + 18, glass.bottom() + 4}, 26, 16);
    fill_oval(c, "#9AB9B6", {glass.right() - 14, glass.bottom() + 6}, 28, 15);

    const Vec2 eaves_left = {glass.x + 38, glass.bottom() - 23}, eaves_right = {glass.x + 59, glass.bottom() - 23};
    const Vec2 roof_top = {glass.x + 48.5, glass.bottom() - 33};
    cel_box(c, {glass.x + 41, glass.bottom() - 24, 15, 17}, 1, "#B7A9B8", 1);
    cel_polygon(c, {eaves_left, roof_top, eaves_right}, "#A08FA6", 1);
    fill_box(c, "#FFE08A", {glass.x + 46, glass.bottom() - 19, 5, 6}, 1);  // the lit window
}

// Draws a drop with a face, around (0, 0).
static void smiling_drop(Ctx& c, Colour water) {
    cel(c, [](Ctx& c) { drop_path(c, {0, 1}, 6); }, water, -11, 7, 1.3);
    for (const double side : {-1.0, 1.0}) fill_oval(c, INK, {2.2 * side, 0.4}, 0.9, 1.3);
    smiling_mouth(c, {0, 3.5}, 1.2);
}

// Draws three drops that keep running down the glass, each with a wet trail above it.
static void racing_drops(Ctx& c, const DrawState& state, const Rect& glass) {
    constexpr double RUNS_PER_SECOND = 0.12;
    struct Runner {
        Colour water;
        double head_start;  // share of its run that the drop has already completed at t = 0
    };
    constexpr Runner RUNNERS[] = {{"#8ED0F2", 0.3}, {"#9BDCBF", 0.67}, {"#C9B0E8", 0.01}};
    for (int i = 0; i < 3; i++) {
        const Runner& runner = RUNNERS[i];
        const double run = repeating_phase(state.t + runner.head_start / RUNS_PER_SECOND, RUNS_PER_SECOND);
        const double lane_x = glass.x + glass.w * (0.17 + 0.33 * i), y = glass.y - 7 + run * (glass.h + 19);
        const auto x_at = [&](double progress) { return lane_x + 2 * std::sin(9 * progress); };

        c.beginPath();
        for (int k = 0; k <= 8; k++) c.lineTo(x_at(run * k / 8), glass.y + (y - 5 - glass.y) * k / 8);
        const double trail_alpha = std::min(0.5, 3 - 3 * run);  // the trail dries before the next run
        c.strokeStyle = white(trail_alpha);
        c.lineWidth = 3.4;
        c.stroke();

        const auto kept = c.scoped_save();
        c.translate(x_at(run), y);
        state.draw_cached_part(c, "runner", [&](Ctx& c) { smiling_drop(c, runner.water); }, hash_of(i));
    }
}

// Draws the two bars in front of the glass, the line around the glass, and the sill.
static void rain_window_bars(Ctx& c, const Rect& frame, const Rect& glass) {
    for (int i = 1; i < 3; i++)
        cel_box(c, {glass.x + glass.w * i / 3 - 1.7, glass.y - 0.5, 3.4, glass.h + 1}, 1, BLUE_FRAME, 1);
    c.strokeStyle = outline_colour(BLUE_FRAME);
    c.lineWidth = 1.4;
    rounded_rect_path(c, glass.x, glass.y, glass.w, glass.h, 2);
    c.stroke();
    cel_box(c, {frame.x - 6, 75, frame.w + 12, 8}, 3.5, mix(BLUE_FRAME, CREAM, 0.5), 1.6);
}

void rain_window(Ctx& c, const Box& box, const DrawState& state) {
    const Rect frame{-box.w / 2, 1, box.w, 78}, glass{frame.x + 6, 7, box.w - 12, 66};
    state.draw_cached_part(c, "frame", [=](Ctx& c) { rainy_landscape(c, frame, glass); });
    light_spot(c, {glass.x + 48.5, glass.bottom() - 16}, 14, 14, "#FFD282", 0.4);
    {
        const auto kept = c.scoped_save();
        c.scissor(glass);
        rainfall(c, glass, state.t, 16);
        racing_drops(c, state, glass);
    }
    state.draw_cached_part(c, "bars", [=](Ctx& c) { rain_window_bars(c, frame, glass); });
}

// ---- bird feeder sticker: a glass house that sticks to the wall with suckers

static void glass_bird_house(Ctx& c, double floor) {
    fill_box(c, shadow_colour(0.12), {-17, 22, 40, 40}, 6);
    const auto house = [=](Ctx& c) {
        polyline_path(c, {{-17, 24}, {0, 10}, {17, 24}, {17, floor}, {-17, floor}});
        c.closePath();
    };
    const auto reflections = [](Ctx& c) {
        line(c, white(0.9), 4, {{-16, 42}, {4, 18}});
        line(c, white(0.9), 1.8, {{-12, 48}, {10, 22}});
    };
    cel(c, house, "#D9F0FA", 10, floor, 1.5, reflections);
    for (const Vec2 sucker : {Vec2{-10.5, 29}, {10.5, 29}}) {
        cel_disc(c, sucker, 4, "#F4FBFF", 1.2);
        fill_disc(c, outline_colour("#BFE3F5"), sucker, 1.3);
    }
    // the roof
    c.beginPath();
    polyline_path(c, {{-21, 27}, {0, 9}, {21, 27}});
    stroke_outlined(c, PALETTE.mint_deep, 5, 1.4);

    for (int i = 0; i < 11; i++) {
        const Vec2 seed = {-13 + 2.6 * i, floor - 2.5 - 1.6 * (i % 3)};
        cel_oval(c, seed, 2.2, 1.7, i % 2 ? Colour("#C98A52") : Colour("#F1D9A0"), 0.8, 0.6 * i);
    }
    cel_box(c, {-22, floor - 2, 44, 9}, 3.5, PALETTE.mint_deep, 1.6);
    c.fillStyle = CREAM;
    heart(c, 0, floor + 0.6, 3.2);
}

void window_feeder(Ctx& c, const Box&, const DrawState& state) {
    constexpr double FLOOR = 56;
    state.draw_cached_part(c, "house", [](Ctx& c) { glass_bird_house(c, FLOOR); });

    // A blue tit visits once in every cycle of almost 7 seconds.
    constexpr double ARRIVAL = 0.35, DEPARTURE = 0.85;  // shares of the cycle
    const double cycle = repeating_phase(state.t, 0.15);
    if (cycle <= ARRIVAL || cycle >= DEPARTURE) return;
    const double nearness = std::min(1.0, 2 * std::sin(PI * (cycle - ARRIVAL) / 0.5));  // 1 on the feeder
    const BirdPose pose = visiting_bird_pose(state.t, nearness < 1);
    const auto kept = c.scoped_save();
    c.globalAlpha *= nearness;
    c.translate(-13 - 22 * (1 - nearness), FLOOR - 10.5 - 20 * (1 - nearness));
    state.draw_cached_part(c, "tit", [&](Ctx& c) { bird(c, {}, pose, 1, BLUE_TIT); }, uint64_t(pose));
}

// ---- mousehole

// Adds an arch to the path. The arch stands on the floor, and `rise` is the height of its curved upper part.
static void add_mousehole_arch(Ctx& c, double top, double floor, double half_width, double rise) {
    const double curve_start = top + 21, curve_control = top + 21 - 1.33 * rise;
    c.moveTo(-half_width, floor);
    c.lineTo(-half_width, curve_start);
    c.bezierCurveTo(-half_width, curve_control, half_width, curve_control, half_width, curve_start);
    c.lineTo(half_width, floor);
}

// Draws the door frame, the dark hole and the name plate.
static void mousehole_door(Ctx& c, double top, double floor) {
    const auto door_frame = [=](Ctx& c) {
        add_mousehole_arch(c, top, floor, 22, 22);
        c.closePath();
    };
    cel(c, door_frame, CREAM, top - 2, floor, 1.7);
    c.fillStyle = vertical_gradient(top, floor, {{0, "#4E2F55"}, {1, "#7A5280"}});
    c.beginPath();
    add_mousehole_arch(c, top, floor, 16, 16);
    c.fill();
    cel_box(c, {-8, top - 13, 16, 9.5}, 2.4, BUTTER, 1.3);
    for (const Vec2 dot : {Vec2{-3, -8}, {3.2, -9.6}}) fill_disc(c, outline_colour(GOLD), {dot.x, top + dot.y}, 1.2);
}

// Draws a mouse's head around (0, 0), seen from the front.
static void mouse_head(Ctx& c) {
    constexpr Colour FUR = "#D9D2DE";
    for (const double side : {-1.0, 1.0}) {
        cel_disc(c, {7.5 * side, -8}, 5.4, FUR, 1.3);
        fill_disc(c, ROSE, {7.5 * side, -7.6}, 3);
    }
    cel_oval(c, {0, 0}, 9.4, 8, FUR, 1.5);
    for (const double side : {-1.0, 1.0}) {
        const double eye_x = 3.6 * side;
        fill_disc(c, INK, {eye_x, -1.4}, 1.5);
        fill_disc(c, "#FFFFFF", {eye_x - 0.5, -2}, 0.5);
        for (const double whisker_y : {1.8, 3.8}) line(c, INK, 0.7, {{4 * side, 2.4}, {11 * side, whisker_y}});
    }
    fill_oval(c, PALETTE.rose_deep, {0, 2}, 1.9, 1.4);
}

// Returns how far the mouse looks out of its hole, 0 to 1. The mouse appears about every 6 seconds.
static double mouse_appearance(double t) {
    constexpr double APPEARS = 0.55, HIDES = 0.9;  // shares of the cycle
    const double cycle = repeating_phase(t, 0.18);
    if (cycle <= APPEARS || cycle >= HIDES) return 0;
    return std::sin((cycle - APPEARS) / 0.35 * PI);
}

void mousehole_sticker(Ctx& c, const Box& box, const DrawState& state) {
    const double floor = box.d + 38, top = floor - 42;
    state.draw_cached_part(c, "door", [=](Ctx& c) { mousehole_door(c, top, floor); });
    const double appearance = mouse_appearance(state.t);
    if (appearance > 0.02) {
        const auto kept = c.scoped_save();
        c.scissor({-16, top, 32, floor - top});
        c.translate(0, floor + 15 - 26 * appearance);
        state.draw_cached_part(c, "mouse", mouse_head);
    }
    state.draw_cached_part(c, "edge", [=](Ctx& c) {
        c.strokeStyle = outline_colour(CREAM);
        c.lineWidth = 1.5;
        c.beginPath();
        add_mousehole_arch(c, top, floor, 16, 16);
        c.stroke();
        // a piece of cheese
        cel_polygon(c, {{9, floor + 0.5}, {19, floor + 0.5}, {18.4, floor - 5}}, BUTTER, 1.2);
        fill_disc(c, GOLD, {15.6, floor - 1.6}, 0.9);
    });
}

// ---- wall laser toy: a box with a face, which moves a red dot over the floor

static constexpr Colour LASER_RED = "#EC5F64";

static void laser_beam(Ctx& c, Vec2 lens, Vec2 dot) {
    c.fillStyle = "rgba(236,95,100,.16)";
    c.beginPath();
    polyline_path(c, {lens - Vec2{2, 0}, dot - Vec2{3.6, 0}, dot + Vec2{3.6, 0}, lens + Vec2{2, 0}});
    c.fill();
    line(c, "rgba(236,95,100,.4)", 1.1, {lens, dot});
    light_spot(c, dot, 12, 8, LASER_RED, 0.5);
    fill_oval(c, LASER_RED, dot, 4, 2.8);
    fill_disc(c, white(0.85), dot - Vec2{1.1, 0.9}, 1.1);
}

// Draws the toy without its pupils.
static void laser_box(Ctx& c) {
    constexpr Colour CASE = PALETTE.plum_light;
    fill_box(c, shadow_colour(0.13), {-13, 17, 32, 24}, 8);
    for (const double side : {-1.0, 1.0})  // the ears
        cel_polygon(c, {{side * 4, 16}, {side * 13.5, 5.5}, {side * 15.5, 20}}, CASE, 1.5);
    cel_oval(c, {0, 37}, 8, 6, BUTTER, 1.5);  // the lens
    fill_oval(c, LASER_RED, {0, 40}, 3.4, 2.2);
    cel_box(c, {-16, 13, 32, 23}, 8, CASE, 1.7);
    line(c, CREAM, 1.2, {{-1.8, 28.4}, {0, 30.2}, {1.8, 28.4}});
    for (const double side : {-1.0, 1.0}) fill_oval(c, CREAM, {side * 7, 23}, 3.6, 4);
}

void laser_toy(Ctx& c, const Box& box, const DrawState& state) {
    const double laser_time = state.t + 1.2 * state.motion.time_gained;
    const double floor = state.is_icon ? 62 : box.d + 46;  // an icon shows the dot close to the toy
    const Vec2 dot{30 * std::sin(1.3 * laser_time) + 8 * std::sin(3.1 * laser_time),
                   floor + 7 * std::sin(2.2 * laser_time)};
    laser_beam(c, {0, 41}, dot);
    state.draw_cached_part(c, "toy", laser_box);

    // The pupils follow the dot. The right one turns red for a moment now and then.
    const Vec2 gaze{std::clamp(dot.x / 24, -1.4, 1.4), 1.2};
    const bool blinks_red = std::sin(4 * state.t) <= -0.9;
    fill_disc(c, INK, Vec2{-7, 23} + gaze, 1.9);
    fill_disc(c, blinks_red ? LASER_RED : INK, Vec2{7, 23} + gaze, 1.9);
}

// ---- airing-cupboard shelf: rolled towels and a basket

// Draws a rolled towel, seen from its end. `first_angle` is the angle at which its spiral begins.
static void rolled_towel(Ctx& c, Vec2 middle, double first_angle, Colour cloth) {
    cel_disc(c, middle, 8, cloth, 1.5);
    c.strokeStyle = mix(cloth, INK, 0.3);
    c.lineWidth = 1.2;
    c.beginPath();
    for (int k = 0; k <= 20; k++) {
        const double angle = 0.62 * k + first_angle, r = 0.28 * k + 0.4;
        c.lineTo(middle.x + r * std::cos(angle), middle.y + r * std::sin(angle));
    }
    c.stroke();
}

static void shelf_bracket(Ctx& c, double side, double x, double shelf_y) {
    c.beginPath();
    c.moveTo(x, shelf_y + 22);
    c.quadraticCurveTo(x, shelf_y + 9, x - side * 13, shelf_y + 6);
    stroke_outlined(c, PINE, 3, 1.3);
    cel_box(c, {x - 2.4, shelf_y + 4, 4.8, 22}, 2, PINE, 1.4);
}

static void shelf_board(Ctx& c, double half_width, double shelf_y) {
    cel_box(c, {-half_width, shelf_y, 2 * half_width, 6.5}, 2.6, CREAM, 1.7);
    for (double x = -half_width + 8; x < half_width - 4; x += 9)
        line(c, mix(CREAM, INK, 0.25), 1.1, {{x, shelf_y + 2}, {x, shelf_y + 4.5}});
}

void bc_airing_shelf(Ctx& c, const Box& box, const DrawState&) {
    constexpr double SHELF_Y = 42;
    const double half_width = box.w / 2 + 2;
    fill_box(c, shadow_colour(0.12), {-half_width + 3, SHELF_Y + 4, 2 * half_width, 10}, 4);
    for (const double side : {-1.0, 1.0}) shelf_bracket(c, side, side * (half_width - 11), SHELF_Y);

    // three towels below, two above
    struct Towel { double x, y; Colour cloth; };
    constexpr Towel TOWELS[] = {{-30, 0, CORAL}, {-14.5, 0, MINT}, {1, 0, BUTTER}, {-22, -13, LILAC}, {-6.5, -13, SKY}};
    for (const Towel& towel : TOWELS) rolled_towel(c, {towel.x, SHELF_Y - 8 + towel.y}, towel.x, towel.cloth);

    const auto basket = [](Ctx& c) { c.roundRect(15, SHELF_Y - 23, 22, 22, std::array{3., 3., 5., 5.}); };
    cel(c, basket, WILLOW, SHELF_Y - 23, SHELF_Y, 1.5, [](Ctx& c) {
        wicker(c, {{26, SHELF_Y - 22}, 13, 2}, 22, WILLOW);
    });
    cel_box(c, {13, SHELF_Y - 25, 26, 5.5}, 2.6, "#F2CB92", 1.4);

    shelf_board(c, half_width, SHELF_Y);
}

}  // namespace tuft::den
