#include "pages/placeholder/placeholder_page.h"

#include "art/shading.h"
#include "figures/fip.h"
#include "figures/turn.h"
#include "kit/kit.h"
#include "platform/clock.h"
#include "rules/motion.h"
#include "store/store.h"

namespace tuft {

// The Fip sits in the middle of the page, blinks, and now and then turns to face the other way.
namespace {
class SittingFip : public Scene {
public:
    explicit SittingFip(const FipLook& who) : who_(who) { touch_filter = TouchFilter::ignore; }

    void update(double dt) override {
        t_ += dt;
        until_turn_ -= dt;
        if (until_turn_ <= 0) {
            until_turn_ = 3.5 + 3 * system_random();
            from_ = to_;
            to_ = -from_;
            turned_ = 0;
        }
        turned_ = std::min(1.0, turned_ + dt / FIP_TURN_SECONDS);
        set_updating(true, turned_ < 1 ? 0 : CALM);
        redraw();
    }

    void paint(Ctx& c) override {
        const double x = size().x / 2, y = 0.62 * size().y;
        soft_shadow(c, x, y + 4, 90, 14, 0.14);
        const auto turn = turn_tween(from_, to_, turned_);
        draw_fip(c, {.look = who_, .x = x, .y = y, .scale = 3.2, .pose = FipPose::sit,
                     .dir = turn.dir, .turn = turn.turn, .t = t_, .blink = std::fmod(t_, 4.1) < 0.13});
    }

private:
    static constexpr double CALM = 1 / 30.0;  // seconds between two pictures while it only breathes
    FipLook who_;
    double t_ = 0, until_turn_ = 3, turned_ = 1;
    int from_ = 1, to_ = 1;
};
}  // namespace

static std::string in_words(const std::string& page) {
    static constexpr std::pair<std::string_view, std::string_view> WORDS[] = {
        {"den", "the den"}, {"house", "the house"}, {"shelf", "Zovuz Edazo"}, {"creator", "the Fip creator"}};
    for (const auto& [name, words] : WORDS)
        if (name == page) return std::string(words);
    return page;
}

PlaceholderPage::PlaceholderPage() {
    operations.add("state", [] { return Json{{"page", router().page}}; });
    const FipLook who = store()->get_save().fip_look();
    add<ColourBox>(PALETTE.wall);
    add<SittingFip>(who);

    auto& frame = kit::app_margin(*this, 24, 24);
    auto& column = frame.add<Margin>(Edges(8, 0, 8, 0)).add<Column>(12);  // 24 from the sides in all
    column.add(kit::label("Tuftwick", 40, PALETTE.plum)).set_align(Align::center);
    auto& line = column.add(kit::label(fip_name(who) + ": " + in_words(router().page) + " is coming in the next build", 16, INK, 600));
    line.set_align(Align::center);
    line.set_wrap(Wrap::words);
    column.add<Spacer>();
    column.add(kit::button("Play Diri", kit::BIG, [] { kit::go_to_page("play", {{"game", "drip"}}); }));
    column.add(kit::button("Spike den (rigged Fip)", kit::SOFT, [] { kit::go_to_page("spike_den"); }));
}

}  // namespace tuft
