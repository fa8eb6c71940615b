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

// ---- the room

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
    bool touch(const Touch& touch) override {
        if (touch.phase == TouchEvent::down) tap(touch.at);
        return true;
    }
    void paint(Ctx& c) override;
    void tap(Vec2 at);

    RoomFip fip;

private:
    static constexpr double THINGS = 2.3;  // they are as large beside the Fip as in the den
    void background(Ctx& c);
    void thing(Ctx& c, ThingId id, Vec2 at, double size, FunctionRef<void(Ctx&)> sitter = {});
    void words(Ctx& c, std::string_view text, double size, double y, double alpha);

    den::SceneContext context_;
    double t_ = 0;
    Vec2 bed_, bowl_;
    Picture background_;
    double painted_px_ = 0;
};

void RigDemoPage::Room::on_laid_out() {
    const double w = size().x, h = size().y, k = w / 540;
    const bool first = background_.empty();
    fip.floor_top = std::max(330.0, h - 560);
    fip.floor_end = h;
    bed_ = {w - 122 * k, fip.floor_top + 128};
    bowl_ = {78 * k, fip.floor_top + 300};
    fip.box = {w - 132 * k, fip.floor_top + 392};
    fip.rim = 32 * THINGS * fip.depth(fip.box.y);
    background_ = {};
    if (first) fip.put({0.42 * w, fip.floor_top + 250});
}

void RigDemoPage::Room::thing(Ctx& c, ThingId id, Vec2 at, double size, FunctionRef<void(Ctx&)> sitter) {
    auto kept = c.scoped_save();
    c.translate(at.x, at.y);
    c.scale(THINGS * size);
    den::DrawState state{.context = context_, .t = t_, .in_use = bool(sitter)};
    if (sitter) state.sitter = [&](Ctx& c) {
        c.setTransform();  // who sits there knows its own place
        sitter(c);
    };
    den::draw_single_thing(c, id, den::box_of({.id = id}), state);
}

void RigDemoPage::Room::background(Ctx& c) {
    const double w = size().x, h = size().y, floor = fip.floor_top;
    den::draw_wallpaper(c, 0, {0, 0, w, floor});
    den::draw_floor(c, 0, {0, floor, w, h - floor}, 6);
    c.fillStyle = PALETTE.cream;
    c.fillRect(-2, floor - 16, w + 4, 16);
    line(c, outline_colour(PALETTE.cream), 2, {{-2, floor - 16}, {w + 2, floor - 16}});
    line(c, outline_colour(PALETTE.cream), 2, {{-2, floor}, {w + 2, floor}});
    thing(c, "window", {150, floor - 270}, 1);
    thing(c, "racing_pennants", {390, floor - 330}, 1);
    thing(c, "rug_big", {250, floor + 330}, 1);
    additive_glow(c, {150, floor + 120}, 190, 90, "#FFE296", 0.25);
}

void RigDemoPage::Room::words(Ctx& c, std::string_view text, double size, double y, double alpha) {
    auto kept = c.scoped_save();
    c.font = {size, 600};
    c.textAlign = Align::center;
    c.textBaseline = Baseline::middle;
    c.globalAlpha = alpha;
    c.strokeStyle = PALETTE.cream;
    c.lineWidth = 8;
    c.strokeText(text, this->size().x / 2, y);
    c.fillStyle = PALETTE.plum;
    c.fillText(text, this->size().x / 2, y);
}

void RigDemoPage::Room::paint(Ctx& c) {
    if (background_.empty() || painted_px_ != c.pixels_per_unit) {
        painted_px_ = c.pixels_per_unit;
        background_ = c.record([&](Ctx& c) { background(c); });
    }
    c.drawImage(background_);

    const bool boxed = fip.within_box();
    const auto whoever = boxed ? std::function<void(Ctx&)>([&](Ctx& c) { fip.draw(c); }) : nullptr;
    DepthSorter things;
    things.add(bed_.y, [&] { thing(c, "bed_basket", bed_, fip.depth(bed_.y)); });
    things.add(bowl_.y, [&] { thing(c, "bowl_food", bowl_, fip.depth(bowl_.y)); });
    things.add(fip.box.y, [&] {
        thing(c, "box_cardboard", fip.box, fip.depth(fip.box.y), whoever);
        fip.draw_paws(c);
    });
    if (!boxed) things.add(fip.at().y, [&] { fip.draw(c); });
    things.paint();
    draw_effects(c, fip.effects);

    const Edges safe = kit::safe_margins(*this);
    words(c, "Biscuit's den", 30, safe.top + 36, 1);
    words(c, "Tap the floor to walk · tap the box · tap Biscuit", 17, size().y - safe.bottom - 25, 0.85);
}

void RigDemoPage::Room::tap(Vec2 at) {
    const Vec2 box = fip.box;
    if (fip.holds(at)) {
        fip.tapped();
    } else if (std::abs(at.x - box.x) < 66 && at.y > box.y - 112 && at.y < box.y + 4) {
        fip.effects.add_ripple(at);
        fip.go_box();
    } else if (at.y > fip.floor_top + 40) {
        const Vec2 to{std::clamp(at.x, 40.0, size().x - 40), std::clamp(at.y, fip.floor_top + 70, size().y - kit::safe_margins(*this).bottom - 56)};
        fip.effects.add_ripple(to);
        fip.walk_to(to);
    }
}

// ---- the page

RigDemoPage::RigDemoPage() : room_(add<Room>()) {
    operations.add("state", [this] {
        return Json{{"page", "spike_den"}, {"x", room_.fip.at().x}, {"y", room_.fip.at().y}, {"box", room_.fip.hides()}};
    });
    if (router().params.is_set("demo")) timeline().start(tour());
    else if (router().params.is_set("demo-box")) timeline().start(box_tour());
}

Task RigDemoPage::tour() {
    const auto floor = [this](double x, double y) {
        const RoomFip& fip = room_.fip;
        return Vec2{x * room_.size().x, fip.floor_top + y * (fip.floor_end - fip.floor_top)};
    };
    const auto on_fip = [this] { return room_.fip.at() - Vec2{0, room_.fip.hides() ? 20.0 : 60.0}; };
    struct Stop {
        const char* kind;
        std::function<Vec2()> at;
        double wait;
    };
    const Stop stops[] = {
        {"walk", [&] { return floor(0.2, 0.52); }, 2.5},  {"walk", [&] { return floor(0.72, 0.42); }, 2.6},
        {"fip", on_fip, 2.4},                             {"fip", on_fip, 3.8},
        {"fip", on_fip, 2.6},                             {"box", [&] { return room_.fip.box - Vec2{0, 40}; }, 6},
        {"fip", on_fip, 4.5},                             {"walk", [&] { return floor(0.3, 0.62); }, 3.6},
    };
    co_await seconds(2);
    for (const Stop& stop : stops) {
        room_.tap(stop.at());
        std::fprintf(stderr, "demo t=%.2f %s\n", steady_ms() / 1000, stop.kind);
        co_await seconds(stop.wait);
    }
    std::fprintf(stderr, "demo t=%.2f quit\n", steady_ms() / 1000);
    ask_to_quit();
}

Task RigDemoPage::box_tour() {
    co_await seconds(1);
    room_.tap(room_.fip.box - Vec2{0, 40});
    co_await seconds(5.5);
    std::fprintf(stderr, "final fip y=%g box=(%g, %g)\n", room_.fip.feet().y, room_.fip.box.x, room_.fip.box.y);
    ask_to_quit();
}

}  // namespace tuft
