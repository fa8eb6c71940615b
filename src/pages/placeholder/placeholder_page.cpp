#include "pages/placeholder/placeholder_page.h"

#include "art/shading.h"
#include "figures/fip.h"
#include "figures/turn.h"
#include "kit/kit.h"
#include "platform/clock.h"
#include "rules/motion.h"
#include "store/store.h"

namespace tuft {

namespace {
// A Fip that sits in the middle of the page, blinks, and sometimes turns to its other side.
class SittingFip : public Scene {
public:
    explicit SittingFip(const FipLook& look) : look_(look) { touch_filter = TouchFilter::ignore; }

    void update(double dt) override {
        t_ += dt;
        until_turn_ -= dt;
        if (until_turn_ <= 0) start_turn();
        turn_progress_ = std::min(1.0, turn_progress_ + dt / FIP_TURN_SECONDS);
        const bool is_turning = turn_progress_ < 1;
        set_updating(true, is_turning ? 0 : CALM_FRAME_SECONDS);
        redraw();
    }

    void paint(Ctx& c) override {
        const double x = size().x / 2, y = 0.62 * size().y;
        soft_shadow(c, x, y + 4, 90, 14, 0.14);
        const Turn turn = turn_tween(old_dir_, dir_, turn_progress_);
        const bool is_blinking = std::fmod(t_, 4.1) < 0.13;
        draw_fip(c, {.look = look_, .x = x, .y = y, .scale = 3.2, .pose = FipPose::sit,
                     .dir = turn.dir, .turn = turn.turn, .t = t_, .blink = is_blinking});
    }

private:
    static constexpr double CALM_FRAME_SECONDS = 1 / 30.0;  // seconds between two frames while the Fip isn't turning

    void start_turn() {
        until_turn_ = 3.5 + 3 * system_random();
        old_dir_ = dir_;
        dir_ = -old_dir_;
        turn_progress_ = 0;
    }

    FipLook look_;
    double t_ = 0;               // seconds since the page opened
    double until_turn_ = 3;      // seconds until the Fip turns again
    double turn_progress_ = 1;   // 0 when the Fip begins to turn, 1 when it has turned
    int old_dir_ = 1, dir_ = 1;  // the Fip's direction before and after its last turn: −1 left, 1 right
};
}  // namespace

// Returns the name of a page for the player, or the page's id if it has no name.
static std::string page_title(const std::string& page) {
    static constexpr std::pair<std::string_view, std::string_view> TITLES[] = {
        {"den", "the den"}, {"house", "the house"}, {"shelf", "Zovuz Edazo"}, {"creator", "the Fip creator"}};
    for (const auto& [id, title] : TITLES)
        if (id == page) return std::string(title);
    return page;
}

PlaceholderPage::PlaceholderPage() {
    operations.add("state", [] { return Json{{"page", router().page}}; });
    const FipLook look = store()->get_save().fip_look();
    add<ColourBox>(PALETTE.wall);
    add<SittingFip>(look);

    auto& column = kit::app_margin(*this, 24, 24).add<Margin>(Edges(8, 0, 8, 0)).add<Column>(12);
    column.add(kit::label("Tuftwick", 40, PALETTE.plum)).set_align(Align::center);
    const std::string message = fip_name(look) + ": " + page_title(router().page) + " is coming in the next build";
    auto& label = column.add(kit::label(message, 16, INK, 600));
    label.set_align(Align::center);
    label.set_wrap(Wrap::words);
    column.add<Spacer>();
    column.add(kit::button("Play Diri", kit::BIG, [] { kit::go_to_page("play", {{"game", "drip"}}); }));
    column.add(kit::button("Spike den (rigged Fip)", kit::SOFT, [] { kit::go_to_page("spike_den"); }));
}

}  // namespace tuft
