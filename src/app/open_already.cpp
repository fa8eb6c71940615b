/*
 * Shows a message and a sitting Fip in a small window, and runs its own event loop until the
 * player presses the button, goes back or closes the window. The save only provides the Fip's
 * look. Each turn of the loop handles events, advances the stage by the elapsed time, and draws if
 * step() returns true.
 */
#include "app/open_already.h"

#include "art/parts.h"
#include "figures/fip.h"
#include "kit/kit.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "platform/renderer.h"
#include "store/store.h"
#include "ui/stage.h"

namespace tuft {

static constexpr Vec2 SIZE = {360, 340};  // of the view, in units

namespace {

class AskingFip : public Scene {
public:
    explicit AskingFip(const FipLook& who) : who_(who) {
        set_min_size(0, 130);
        set_moving(true, 1 / 30.0);
    }
    void update(double dt) override { t_ += dt; redraw(); }
    void paint(Ctx& c) override {
        const double x = size().x / 2, y = size().y - 12;
        soft_shadow(c, x, y + 2, 46, 8, 0.14);
        draw_fip(c, {.m = who_, .x = x, .y = y, .scale = 1.5, .pose = FipPose::sit, .t = t_, .blink = std::fmod(t_, 4.1) < 0.13});
    }

private:
    const FipLook who_;
    double t_ = 0;
};

// The smaller ratio keeps all of SIZE visible. A window of 720 × 1020 gives px = 2 and a view of
// 360 × 510 units.
void fit(Stage& stage) {
    const Vec2 window{double(window_width()), double(window_height())};
    const double px = std::min(window.x / SIZE.x, window.y / SIZE.y);
    stage.fit_view(window * (1 / px), px);
}

}  // namespace

void tell_open_already(const std::string& save) {
    log_line("the game is open already, in another window");
    if (!open_window({.w = int(SIZE.x), .h = int(SIZE.y), .grows = true})) return;
    bool read = false;
    {
        Stage stage;
        fit(stage);
        auto page = std::make_unique<Control>();
        page->add(kit::page_bg());
        auto& column = kit::app_margin(*page, 16, 20).add<Column>(10);
        // The Store ends with this statement, so AskingFip holds its own copy of the look.
        column.add<AskingFip>(Store(save).get_save().look());
        column.add(kit::h2("Tuftwick is open already", 24));
        column.add(kit::p("Your Fip is in its other window.", 16));
        column.add<Spacer>();
        column.add(kit::button("All right", kit::BIG, [&read] { read = true; }));
        stage.show_page(std::move(page));

        for (double last = steady_ms(); !read;) {
            // Waits at most half a second: a rest of 2 s gives 500 ms.
            for (const Event& event : poll_events(int(1000 * std::min(0.5, stage.rest())))) {
                if (std::holds_alternative<QuitEvent>(event) || std::holds_alternative<BackEvent>(event)) read = true;
                if (std::holds_alternative<ResizeEvent>(event)) fit(stage);
                stage.handle(event);
            }
            const double now = steady_ms();
            if (!stage.step((now - std::exchange(last, now)) / 1000)) continue;
            render_frame(stage.lists(), stage.ground);
            present();
        }
    }
    // The Stage must be gone before its window closes, hence the inner block.
    close_window();
}

}  // namespace tuft
