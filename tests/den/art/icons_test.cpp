// The pictures that the den's panels show.
#include <gtest/gtest.h>

#include "canvas/probe.h"
#include "den/art/icons.h"
#include "rules/den/catalogue.h"

namespace tuft::den {
namespace {

const Save HOME = new_save(1.8e12, 7);

TEST(Icons, EachThingFillsItsBoxAndStaysInside) {
    const World world{.save = HOME, .time = {1.8e12, 0}};
    const Rect box = {10, 20, 96, 64};
    for (const ThingId id : ALL_THINGS) {
        SCOPED_TRACE(id.text());
        Ctx c;
        c.begin(1);
        const Rect drawn = c.record([&](Ctx& ctx) { draw_icon(ctx, id, box, world); }).bounds();
        EXPECT_GE(drawn.x, box.x - 1);
        EXPECT_GE(drawn.y, box.y - 1);
        EXPECT_LE(drawn.right(), box.right() + 1);
        EXPECT_LE(drawn.bottom(), box.bottom() + 1);
        EXPECT_GT(std::max(drawn.w / box.w, drawn.h / box.h), 0.4);
    }
}

TEST(Icons, OnlyStickersOfFlowersToysAndNapsArePainted) {
    const World world{.save = HOME};
    const auto drawn = [&](std::string_view id) {
        ProbeCtx c;
        c.begin(1);
        const bool known = draw_sticker(c, id, {0, 0, 104, 104}, world);
        return std::pair(known, c.hash != 0);
    };
    for (const std::string_view id : {"f_daisy", "nap_bed_basket", "nap_floor", "nap_h_sofa", "toy_toy_yarn"}) EXPECT_EQ(drawn(id), std::pair(true, true)) << id;
    for (const std::string_view id : {"nap_sunbeam", "toy_wand", "f_rose", "daisy", "", "_", "nap_", "nap_h_cellar"}) EXPECT_EQ(drawn(id), std::pair(false, false)) << id;
}

}  // namespace
}  // namespace tuft::den
