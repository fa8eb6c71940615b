/*
 * Shows a room in which a Fip lives, and turns taps into requests to it. The layout comes first:
 * it places the floor, the box and the Fip, and the drawing and the taps rely on those positions.
 * Each update then moves the Fip and asks for a redraw, which paints a recorded background, the
 * things sorted by depth, the particles and two captions. The scripted demos send their taps
 * through the same method as the player's touches, so both take the same path.
 */
#include "pages/rig_demo/rig_demo_page.h"

#include <cstdio>

#include "art/effects.h"
#include "art/light.h"
#include "den/art/item.h"
#include "den/art/room.h"
#include "games/common/depth_sorter.h"
#include "kit/page.h"
#include "pages/rig_demo/room_fip.h"
#include "platform/clock.h"
#include "platform/window.h"
#include "rules/den/catalogue.h"
#include "rules/den/shape.h"
#include "store/store.h"
#include "ui/router.h"

namespace tuft {

// ---- The room

class RigDemoPage::Room : public Scene {
public:
    Room()
        : context_{.save = store()->get_save(),
                   .sky = {.top = "#9BD3F0", .bottom = "#DFF3E6", .light = 1, .sun_progress = 0.3}} {}

    void on_laid_out() override;
    void update(double dt) override {
        t_ += dt;
        fip.step(dt);
        redraw();
    }
    // Only the press counts, so dragging or lifting the finger sends no further request.
    bool touch(const Touch& touch) override {
        if (touch.phase == TouchEvent::down) tap(touch.at);
        return true;
    }
    void paint(Ctx& c) override;
    // Responds to a tap on the Fip, the box or the floor.
    void tap(Vec2 at);

    RoomFip fip;

private:
    static constexpr double THINGS_SCALE = 2.3;  // makes the things as large as in the den, compared to the Fip

    bool is_on_box(Vec2 at) const;
    void paint_background(Ctx& c);
    // Draws one of the things for the den. If the Fip is inside it, `draw_fip` draws the Fip.
    void draw_thing(Ctx& c, ThingId id, Vec2 at, double scale, FunctionRef<void(Ctx&)> draw_fip = {});
    void draw_caption(Ctx& c, std::string_view text, double font_size, double y, double alpha);

    den::SceneContext context_;
    double t_ = 0;
    Vec2 bed_, bowl_;
    Picture background_;              // recorded by paint(); empty after each change of the layout
    double recorded_resolution_ = 0;  // Ctx::pixels_per_unit when the background was recorded
};

void RigDemoPage::Room::on_laid_out() {
    const double w = size().x, h = size().y;
    // Offsets from the sides shrink and grow with the width, and are exact at 540 units; offsets
    // from the floor's top stay fixed.
    const double scale = w / 540;
    // Read this before the picture is cleared below. It is empty if nothing has been painted since
    // the last layout, and only then is the Fip put at its starting point; otherwise it stays
    // where it has walked.
    const bool is_first_layout = background_.empty();
    fip.floor_top = std::max(330.0, h - 560);
    fip.floor_bottom = h;
    bed_ = {w - 122 * scale, fip.floor_top + 128};
    bowl_ = {78 * scale, fip.floor_top + 300};
    fip.box = {w - 132 * scale, fip.floor_top + 392};
    // scale_at() uses both floor edges, so they and the box must be set by now. With a height of
    // 960, the floor runs from 400 to 960 and the box stands at 792: the scale is 0.9 + 0.15 · 0.7
    // = 1.005, and the rim is about 74 high.
    fip.rim_height = 32 * THINGS_SCALE * fip.scale_at(fip.box.y);
    // An empty picture makes the next paint() record the background for the new size.
    background_ = {};
    if (is_first_layout) fip.put({0.42 * w, fip.floor_top + 250});
}

void RigDemoPage::Room::draw_thing(Ctx& c, ThingId id, Vec2 at, double scale, FunctionRef<void(Ctx&)> draw_fip) {
    const auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(THINGS_SCALE * scale);
    den::DrawState state{.context = context_, .t = t_, .in_use = bool(draw_fip)};
    if (draw_fip) {
        // `state` refers to `draw_fip` and must not outlive this call. The Fip is drawn from
        // within the thing's own drawing, so that the box's front can cover it.
        state.sitter = [&](Ctx& c) {
            c.setTransform();  // back to view units, in which the Fip has its position
            draw_fip(c);
        };
    }
    den::draw_single_thing(c, id, den::box_of({.id = id}), state);
}

// This runs only while the background is being recorded, so the window and the pennants stay as
// they look at that moment. Things that have to move belong in paint().
void RigDemoPage::Room::paint_background(Ctx& c) {
    const double w = size().x, h = size().y, floor = fip.floor_top;
    den::draw_wallpaper(c, 0, {0, 0, w, floor});
    den::draw_floor(c, 0, {0, floor, w, h - floor}, 6);
    // the skirting board
    c.fillStyle = PALETTE.cream;
    c.fillRect(-2, floor - 16, w + 4, 16);
    line(c, outline_colour(PALETTE.cream), 2, {{-2, floor - 16}, {w + 2, floor - 16}});
    line(c, outline_colour(PALETTE.cream), 2, {{-2, floor}, {w + 2, floor}});

    draw_thing(c, "window", {150, floor - 270}, 1);
    draw_thing(c, "racing_pennants", {390, floor - 330}, 1);
    draw_thing(c, "rug_big", {250, floor + 330}, 1);
    // Has the same x as the window, so the light falls on the floor below it. It is added last, to
    // brighten the floor and the rug.
    const Vec2 sunlight{150, floor + 120};
    additive_glow(c, sunlight, 190, 90, "#FFE296", 0.25);
}

void RigDemoPage::Room::draw_caption(Ctx& c, std::string_view text, double font_size, double y, double alpha) {
    const auto kept = c.scoped_save();
    const double x = size().x / 2;
    c.font = {font_size, 600};
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.globalAlpha = alpha;
    c.strokeStyle = PALETTE.cream;
    c.lineWidth = 8;
    // The outline comes first, so that the letters cover its inner half. The other way round, the
    // 8 units wide stroke would eat into them.
    c.strokeText(text, x, y);
    c.fillStyle = PALETTE.plum;
    c.fillText(text, x, y);
}

void RigDemoPage::Room::paint(Ctx& c) {
    if (background_.empty() || recorded_resolution_ != c.pixels_per_unit) {
        recorded_resolution_ = c.pixels_per_unit;
        background_ = c.record([&](Ctx& c) { paint_background(c); });
    }
    c.drawImage(background_);

    // Decided once per frame, so that the Fip is drawn exactly once: either inside the box or as a
    // thing of its own.
    const bool is_fip_in_box = fip.is_behind_box_front();
    DepthSorter things;
    things.add(bed_.y, [&] { draw_thing(c, "bed_basket", bed_, fip.scale_at(bed_.y)); });
    things.add(bowl_.y, [&] { draw_thing(c, "bowl_food", bowl_, fip.scale_at(bowl_.y)); });
    things.add(fip.box.y, [&] {
        const double scale = fip.scale_at(fip.box.y);
        if (is_fip_in_box) draw_thing(c, "box_cardboard", fip.box, scale, [&](Ctx& c) { fip.draw(c); });
        else draw_thing(c, "box_cardboard", fip.box, scale);
        // Part of the box's step, so that a thing standing nearer than the box can still cover the
        // paws.
        fip.draw_paws(c);
    });
    if (!is_fip_in_box) things.add(fip.at().y, [&] { fip.draw(c); });
    things.paint();
    draw_effects(c, fip.effects);

    const Edges safe = kit::safe_margins(*this);
    draw_caption(c, "Biscuit's den", 30, safe.top + 36, 1);
    draw_caption(c, "Tap the floor to walk · tap the box · tap Biscuit", 17, size().y - safe.bottom - 25, 0.85);
}

bool RigDemoPage::Room::is_on_box(Vec2 at) const {
    // The box's position is the middle of its front edge, so the area reaches mostly upwards. For
    // a box at (408, 792) it spans x from 342 to 474 and y from 680 to 796.
    return std::abs(at.x - fip.box.x) < 66 && at.y > fip.box.y - 112 && at.y < fip.box.y + 4;
}

void RigDemoPage::Room::tap(Vec2 at) {
    // The Fip is asked before the box, so that a tap on it while it looks out of the box gets a
    // response.
    if (fip.contains(at)) {
        fip.respond_to_tap();
    } else if (is_on_box(at)) {
        fip.effects.add_ripple(at);
        fip.hide_in_box();
    } else if (at.y > fip.floor_top + 40) {
        // Taps up to 40 units below the wall do nothing, and the target keeps 70 units away from
        // it. With the floor's top at 400, a tap at y = 430 is ignored, and one at 450 leads to
        // 470.
        const double max_y = size().y - kit::safe_margins(*this).bottom - 56;
        const Vec2 target{std::clamp(at.x, 40.0, size().x - 40), std::clamp(at.y, fip.floor_top + 70, max_y)};
        fip.effects.add_ripple(target);
        fip.walk_to(target);
    }
}

// ---- The page

RigDemoPage::RigDemoPage() : room_(add<Room>()) {
    operations.add("state", [this] {
        const RoomFip& fip = room_.fip;
        return Json{{"page", "spike_den"}, {"x", fip.at().x}, {"y", fip.at().y}, {"box", fip.is_in_box()}};
    });
    if (router().params.is_set("demo")) timeline().start(play_demo());
    else if (router().params.is_set("demo-box")) timeline().start(play_box_demo());
}

Task RigDemoPage::play_demo() {
    // Returns a point on the floor, given as fractions of its width and depth.
    const auto on_floor = [this](double x, double y) {
        const RoomFip& fip = room_.fip;
        return Vec2{x * room_.size().x, fip.floor_top + y * (fip.floor_bottom - fip.floor_top)};
    };
    // at() lies at the floor outside the box but at the rim inside it, so a smaller step up
    // reaches the Fip there.
    const auto on_fip = [this] { return room_.fip.at() - Vec2{0, room_.fip.is_in_box() ? 20.0 : 60.0}; };
    const auto on_box = [this] { return room_.fip.box - Vec2{0, 40}; };
    struct Tap {
        const char* name;
        std::function<Vec2()> at;  // returns the place to tap; only called when the tap is due, because the Fip moves
        double seconds_after;      // until the next tap
    };
    // A new request cancels the one before, so each pause has to outlast the response. The three
    // taps on the Fip in a row go through blink, bump and hop; the one after the box gets the
    // response for inside it, and the last walk makes the Fip jump out.
    const Tap taps[] = {
        {"walk", [&] { return on_floor(0.2, 0.52); }, 2.5},
        {"walk", [&] { return on_floor(0.72, 0.42); }, 2.6},
        {"fip", on_fip, 2.4},
        {"fip", on_fip, 3.8},
        {"fip", on_fip, 2.6},
        {"box", on_box, 6},
        {"fip", on_fip, 4.5},
        {"walk", [&] { return on_floor(0.3, 0.62); }, 3.6},
    };
    // The constructor starts this task, so wait until the room has been laid out: the places to
    // tap depend on its size.
    co_await seconds(2);
    for (const Tap& tap : taps) {
        room_.tap(tap.at());
        std::fprintf(stderr, "demo t=%.2f %s\n", steady_ms() / 1000, tap.name);
        co_await seconds(tap.seconds_after);
    }
    std::fprintf(stderr, "demo t=%.2f quit\n", steady_ms() / 1000);
    ask_to_quit();
}

Task RigDemoPage::play_box_demo() {
    co_await seconds(1);
    room_.tap(room_.fip.box - Vec2{0, 40});
    co_await seconds(5.5);
    const RoomFip& fip = room_.fip;
    // In the box, feet() is 14 units above the front edge, so a finished jump prints a y that is
    // 14 less than the box's, such as 778 for 792.
    std::fprintf(stderr, "final fip y=%g box=(%g, %g)\n", fip.feet().y, fip.box.x, fip.box.y);
    ask_to_quit();
}

}  // namespace tuft
