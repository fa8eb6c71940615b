// The birds. One painter draws all nine kinds. Unless a comment says otherwise, coordinates are in a bird's own units.
// The bird looks to the right, and the origin is the middle of its body.
#include <algorithm>

#include "base/hash.h"
#include "games/chatter/picture.h"

namespace tuft::chatter {

// Paints birds from simple shapes in layers: legs, tail, body with markings, face, and the wing on
// top. A pose and a time become a few numbers that move, tilt or swell these layers, while the
// look of each kind comes from the BIRDS table. Body and wing are cached separately, so flapping
// doesn't repaint the body. For a run, each bird's state is first turned into a pose, and the
// birds are then drawn from back to front, with the squirrel in between.
static constexpr Colour LEGS = "#D99A3A";
static constexpr double BODY_HEIGHT = 9;  // distance from the feet up to the middle of the body

// How a pose changes the shape of a bird.
struct PoseShape {
    // The defaults describe a bird that stands still, so pose_shape() names only what a pose
    // changes.
    double raise = 0;       // distance by which the body is raised
    double angle = 0;       // rotation of the body in radians; below 0, the beak points up
    double fullness = 1;    // factor for the size of the body
    double wing_tip_y = 0;  // below 0, the wing is raised
    bool beak_open = false;
    bool happy = false;     // whether the eyes are closed with joy
};

// Standing and pecking both get the default shape, because draw_bird() itself tilts a pecking
// bird.
static PoseShape pose_shape(Posture pose, double t) {
    switch (pose) {
        case Posture::sings: return {.angle = -0.2, .beak_open = true};
        // The absolute value makes the body bounce up from its resting height and not sink below
        // it. It hops about 2.2 times a second, and one full tilt to and fro takes four hops.
        case Posture::bobs: return {.raise = 1.6 * std::abs(std::sin(7 * t)), .angle = 0.12 * std::sin(3.5 * t)};
        case Posture::puffs: return {.fullness = 1.1 + 0.03 * std::sin(5 * t), .happy = true};
        case Posture::flinches: return {.raise = 2.5, .angle = -0.15, .wing_tip_y = -8};
        case Posture::flies: return {.angle = -0.1, .wing_tip_y = 9 * std::sin(28 * t)};
        case Posture::struts: return {.raise = std::abs(std::sin(4.4 * t)), .angle = 0.08 * std::sin(8.8 * t)};
        default: return {};
    }
}

// Draws two legs. The origin is between the feet.
static void legs(Ctx& c, Colour colour, double width) {
    // The hips are 3.6 above the feet, but a resting body reaches down to 3 above them, so the
    // body, drawn later, hides the tops of the legs.
    for (const auto& [hip_x, foot_x] : {std::pair{-1.0, -1.5}, {2.0, 2.5}})
        line(c, colour, width, {{hip_x, -3.6}, {foot_x, 0}, {foot_x, 0}, {foot_x + 1.5, 0.2}});
}

// Leaves the path open: the caller begins it, and closes it if it needs a complete outline. The
// ends at the root lie inside the body's oval, so the body must be drawn after the tail to hide
// the joint. A new kind of tail needs its own case here, or nothing is added to the path.
static void tail_path(Ctx& c, Tail tail) {
    switch (tail) {
        case Tail::lengthy: return polyline_path(c, {{-5.6, -1}, {-14, -3.6}, {-13.4, 0.8}, {-5.6, 1.8}});
        case Tail::upright: return polyline_path(c, {{-5, -2.4}, {-9.4, -10.4}, {-6.4, -11}, {-3, -3.6}});
        case Tail::thin: return polyline_path(c, {{-6, -1}, {-19, -4.4}, {-19, -2.4}, {-6, 1}});
        case Tail::fan: return polyline_path(c, {{-6, -0.6}, {-13, -1.6}, {-13, 2.6}, {-6, 2.4}});
        case Tail::magpie: return polyline_path(c, {{-5.6, -1.2}, {-22, -5}, {-21.4, -1.6}, {-5.6, 1.8}});
        case Tail::plain: return polyline_path(c, {{-6, -1}, {-12, -4}, {-11, 1}});
    }
}

// Draws the breast, the head and the markings of a bird. The caller clips them to the body.
static void markings(Ctx& c, Visitor kind, const BirdKind& traits) {
    // The markings are layered: breast, then head, then the extras of the kind, so later ones
    // cover earlier ones.
    if (kind == robin) fill_oval(c, traits.breast, {4.4, 0.6}, 4.4, 4.6);
    else fill_oval(c, traits.breast, {2.4, 2.6}, 5, 3.4);
    if (traits.head != traits.body) fill_oval(c, traits.head, {3, -4.6}, 5, 2.8, -0.1);
    switch (kind) {
        case sparrow: fill_oval(c, "#EADBC6", {5, -0.6}, 2.4, 1.7); break;
        case bluetit:
            fill_oval(c, PALETTE.cream, {4.4, -1.2}, 2.8, 1.9);
            line(c, "#5C5A86", 0.7, {{1, -2.6}, {6.6, -2.2}});
            break;
        case goldfinch:
            fill_disc(c, "#EF6F6C", {6.4, -1.2}, 2.6);
            fill_oval(c, "#6A5B6B", {1.8, -5.4}, 3.6, 1.8);
            break;
        case longtail:
            fill_oval(c, "#B79BD0", {1.4, -4.4}, 4.2, 1.1, -0.1);
            fill_oval(c, "#F4B3B0", {-2, 1.4}, 3.6, 2.4);
            break;
        case pigeon: {
            // The gradient is set as the fill style of the context itself, so the state is saved
            // to keep it from leaking into what is drawn next.
            const auto kept = c.scoped_save();
            c.fillStyle = vertical_gradient(-3, 3, {{0, "#BFE5D3"}, {1, "#E3D3EE"}});
            fill_oval(c, {4, 0}, 2.6, 3.4, 0.3);
            fill_oval(c, PALETTE.cream, {2.8, -0.8}, 1.2, 0.8);
            break;
        }
        case magpie: fill_oval(c, traits.breast, {0, 3.6}, 5.6, 2.6); break;
        default: break;
    }
}

static void closed_eye(Ctx& c, Colour colour) {
    c.strokeStyle = colour;
    c.lineWidth = 0.8;
    c.beginPath();
    // As y points down, the arc from 1.1 to 1.9 PI runs over the top of the circle and makes an
    // arch. Its ends are at about y = -2, the height of the open eye.
    c.arc(3.6, -1.6, 1.4, 1.1 * PI, 1.9 * PI);
    c.stroke();
}

static void open_eye(Ctx& c) {
    fill_disc(c, INK, {3.6, -2}, 1.6);
    fill_disc(c, "#fff", {3.1, -2.6}, 0.6);
    fill_disc(c, "#fff", {4.2, -1.4}, 0.3);
}

static void beak(Ctx& c, Colour colour, bool is_open, double width) {
    const Colour edge = outline_colour(colour == INK ? Colour("#8A7380") : colour);
    const auto triangle = [&](std::initializer_list<Vec2> corners) {
        c.beginPath();
        polyline_path(c, corners);
        c.closePath();
        c.fillStyle = colour;
        c.fill();
        c.strokeStyle = edge;
        c.lineWidth = 0.8 * width;
        c.stroke();
    };
    // An open beak is two triangles whose tips are 4.7 apart; a closed one is a single triangle.
    // draw_bird_silhouette() repeats the corners of the closed beak, so change both together.
    if (is_open) {
        triangle({{6.6, -1.8}, {10.2, -2.8}, {6.6, -0.2}});
        triangle({{6.6, 0.1}, {9.6, 1.9}, {6.4, 1.4}});
    } else {
        triangle({{6.6, -1.6}, {10, -0.4}, {6.6, 1}});
    }
}

static void face(Ctx& c, const BirdKind& traits, bool beak_open, bool happy, double width) {
    const bool has_dark_head = is_dark(traits.head);  // an eye on a dark head needs a bright colour around it
    const Colour bright = traits.tail == Tail::magpie ? Colour("#E9E2F2") : PALETTE.butter_deep;
    if (happy) {
        closed_eye(c, has_dark_head ? bright : INK);
    } else {
        // The disc is 0.7 wider than the pupil on each side, which leaves a bright ring around it.
        // It has to be drawn before the eye.
        if (has_dark_head) fill_disc(c, bright, {3.6, -2}, 2.3);
        open_eye(c);
    }
    fill_oval(c, "rgba(229,138,140,.6)", {4.8, 0.7}, 1.4, 0.9);  // a rosy cheek
    beak(c, traits.beak, beak_open, width);
}

// The wing is hinged at (-3.6, -1), and only its front end follows `tip_y`, at 0.6 of its
// movement. With a `tip_y` of -8 that end is at y = -6, with 9 it is at 4.2. The markings move by
// smaller shares to stay on the wing.
static void wing(Ctx& c, Visitor kind, const BirdKind& traits, double tip_y, double width) {
    const auto path = [=](Ctx& c) {
        c.moveTo(-3.6, -1);
        c.quadraticCurveTo(-2, tip_y - 2.6, 3, 0.6 * tip_y - 1.2);
        c.quadraticCurveTo(1, 1.6, -3.6, -1);
        c.closePath();
    };
    const auto wing_markings = [=](Ctx& c) {
        if (kind == goldfinch) fill_box(c, PALETTE.butter, {-4, 0.3 * tip_y - 1.6, 8, 1.6}, 0);
        if (kind == magpie) fill_oval(c, PALETTE.cream, {-0.6, 0.2 * tip_y - 1}, 2.6, 1.2);
        if (kind == sparrow) line(c, "rgba(74,52,64,.35)", 0.5, {{-2, -0.6}, {1.6, 0.4 * tip_y - 0.6}});
    };
    // The bounds stretch with the wing but don't collapse when it is level: -3 and 2 for a `tip_y`
    // of 0, -3 and 9 for 9, and -10 and 2 for -9.
    cel(c, path, traits.wing, std::min(tip_y - 1, -3.0), std::max(tip_y, 2.0), width, wing_markings);
}

// Draws a bird whose feet are at `feet`. The order of the transformations matters: each one
// applies to everything drawn after it. Neither the scale nor the kind's size may be 0, as the
// outline width is divided by their product.
void draw_bird(Ctx& c, Visitor kind, Vec2 feet, const BirdOptions& options) {
    const BirdKind& traits = BIRDS[kind];
    const PoseShape shape = pose_shape(options.pose, options.t);
    const double size = options.scale * traits.size;
    const double width = 1.6 / size;  // outlines are equally wide at every size
    const bool is_flying = options.pose == Posture::flies;
    const bool happy = !is_flying && (options.happy || shape.happy);
    const auto kept = c.scoped_save();
    c.translate(feet.x, feet.y);
    // The origin is still at the feet, so a squashed bird stays on the ground: a squash of 1 makes
    // it 12% lower. A negative `dir` mirrors the bird.
    c.scale(options.dir * size, size * (1 - 0.12 * options.squash));
    // The legs come before the pose's movements, so they stay put while the body hops, tilts or
    // pecks.
    if (!is_flying) legs(c, LEGS, 0.7);
    if (options.pose == Posture::pecks) c.rotate(0.5);  // around the feet
    c.translate(0, -BODY_HEIGHT - shape.raise);
    c.rotate(shape.angle);
    c.scale(snapped(shape.fullness, 0.02));
    // The key must contain everything that changes this picture. The width stands for the size;
    // angle and raise are left out because they are applied outside. Whatever else the painting
    // comes to depend on has to be added to the key.
    draw_cached(c, hash_of("chatter bird", kind, shape.beak_open, happy, width), [&] {
        const auto closed_tail_path = [&](Ctx& c) {
            tail_path(c, traits.tail);
            c.closePath();
        };
        const Colour tail_colour = kind == magpie ? Colour("#4F4250") : traits.wing;
        cel(c, closed_tail_path, tail_colour, -5, 3, width, [&](Ctx& c) {
            if (kind == magpie) fill_box(c, "rgba(124,194,232,.45)", {-22, -5, 10, 3}, 0);  // a blue sheen
        });
        cel_oval(c, {0, 0}, 7.5, 6, traits.body, width, 0, [&](Ctx& c) { markings(c, kind, traits); });
        face(c, traits, shape.beak_open, happy, width);
    });
    // In flight the tip swings between -9 and 9, so steps of 1.5 give about 13 wings for each kind
    // and size.
    const double wing_tip_y = snapped(shape.wing_tip_y, 1.5);  // rounded, so that only a few wings need to be cached
    draw_cached(c, hash_of("chatter wing", kind, wing_tip_y, width), [&] { wing(c, kind, traits, wing_tip_y, width); });
}

// Uses the same proportions as draw_bird() but a single colour, without outlines, face or wing.
// The tail's path needn't be closed here, because filling closes it.
void draw_bird_silhouette(Ctx& c, Visitor kind, Vec2 feet, double scale, Colour colour) {
    const auto kept = c.scoped_save();
    c.translate(feet.x, feet.y);
    c.scale(scale * BIRDS[kind].size);
    legs(c, colour, 1);
    c.translate(0, -BODY_HEIGHT);
    c.fillStyle = colour;
    fill_oval(c, {0, 0}, 7.5, 6);
    c.beginPath();
    tail_path(c, BIRDS[kind].tail);
    c.fill();
    c.beginPath();
    polyline_path(c, {{6.6, -1.6}, {10, -0.4}, {6.6, 1}});
    c.fill();
}

// ---- the birds of a run

static Posture pose_of(const Bird& bird, double t) {
    // The first match wins, so passing reactions such as flinching interrupt whatever the bird's
    // state would show. A listening bird stands still even if it has pecking time left.
    if (bird.flight) return Posture::flies;
    if (bird.flinch > 0) return Posture::flinches;
    if (bird.sing_seconds_left > 0) return Posture::sings;
    if (bird.state == Bird::charms) {
        switch (bird.traits().charm) {
            // The sine is above 0.2 for about 44% of each cycle of roughly a second, so the bird
            // sings a little less than it bobs.
            case Charm::sings: return std::sin(6 * t) > 0.2 ? Posture::sings : Posture::bobs;
            case Charm::pecks: return std::sin(5 * t) > 0 ? Posture::pecks : Posture::bobs;
            case Charm::puffs: return Posture::puffs;
            case Charm::struts: return Posture::struts;
            default: return Posture::bobs;
        }
    }
    if (bird.state == Bird::listens) return Posture::stands;
    if (bird.peck_seconds_left > 0) return Posture::pecks;
    return bird.state == Bird::waits && bird.good_talks > 0 ? Posture::bobs : Posture::stands;
}

// Draws the shiny thing that a magpie brings.
static void gift(Ctx& c, Vec2 at, double t) {
    cel_disc(c, at, 4.2, "#CFE0F0", 1.2);
    fill_disc(c, "rgba(255,255,255,.9)", at - Vec2{1.4, 1.4}, 1.2);
    // The sparkle shows for about 0.3 seconds of each cycle of roughly a second.
    if (std::sin(6 * t) <= 0.6) return;
    const auto kept = c.scoped_save();
    c.fillStyle = PALETTE.butter;
    star(c, at.x + 4, at.y - 6, 4);
}

static void bird_of_run(Ctx& c, const Bird& bird, const ChatterRun& run) {
    if (bird.state == Bird::away) return;
    const double t = run.t + 0.37 * bird.id;  // offset, so that birds don't move in step
    const bool is_charming = bird.state == Bird::charms;
    if (!bird.flight) soft_shadow(c, bird.at.x, bird.at.y + 1, 10 * bird.traits().size, 2.4, 0.18);
    draw_bird(c, bird.kind, bird.at,
              {.pose = pose_of(bird, t), .t = t, .dir = bird.dir, .squash = bird.squash, .happy = is_charming});
    // The gift appears 0.6 seconds after the charming began. That moment is measured against
    // `play_t`, whereas the animations run on `t`.
    const bool has_gift = is_charming && bird.kind == magpie && run.play_t - bird.state_began > 0.6;
    if (has_gift) gift(c, bird.at + Vec2{22.0 * bird.dir, -3}, run.t);
}

static void guest_bird(Ctx& c, const Guest& guest, double t) {
    Posture pose = Posture::bobs;
    if (guest.is_flying) pose = Posture::flies;
    else if (guest.sing_seconds_left > 0) pose = Posture::sings;
    // The guest's own `wait` shifts its animation, so guests with different waits don't move in
    // step.
    draw_bird(c, guest.kind, guest.at,
              {.pose = pose, .t = t + 3 * guest.wait, .dir = guest.place->dir, .happy = !guest.is_flying});
}

void draw_birds(Ctx& c, const ChatterRun& run) {
    // New friends are on the window box, in front of the garden.
    const auto is_in_front = [](const Bird& bird) {
        return bird.state == Bird::charms || bird.state == Bird::flies_to_box;
    };
    // Two passes over the same birds put the squirrel in front of those in the garden, but behind
    // new friends and birds on their way to the box. Guests come last and cover them all.
    for (const Bird& bird : run.birds)
        if (!is_in_front(bird)) bird_of_run(c, bird, run);
    if (run.squirrel) draw_squirrel(c, *run.squirrel, run.t);
    for (const Bird& bird : run.birds)
        if (is_in_front(bird)) bird_of_run(c, bird, run);
    for (const Guest& guest : run.guests) guest_bird(c, guest, run.t);
}

}  // namespace tuft::chatter
