// Tests of the pictures that the den's panels show, and of the parts of photos.
#include <gtest/gtest.h>

#include "canvas/hash_ctx.h"
#include "den/art/icons.h"
#include "den/art/photo.h"
#include "rules/daily/photo_kit.h"
#include "rules/den/catalogue.h"

namespace tuft::den {
namespace {

const Save HOME = new_save(1.8e12, 7);

TEST(Icons, EachThingFillsItsBoxAndStaysWithinIt) {
    const SceneContext context{.save = HOME, .time = {1.8e12, 0}};
    const Rect box = {10, 20, 96, 64};
    for (const ThingId id : ALL_THINGS) {
        SCOPED_TRACE(id.text());
        Ctx c;
        c.begin(1);
        const Rect drawn = c.record([&](Ctx& ctx) { draw_thing_icon(ctx, id, box, context); }).bounds();
        EXPECT_GE(drawn.x, box.x - 1);
        EXPECT_GE(drawn.y, box.y - 1);
        EXPECT_LE(drawn.right(), box.right() + 1);
        EXPECT_LE(drawn.bottom(), box.bottom() + 1);
        EXPECT_GT(std::max(drawn.w / box.w, drawn.h / box.h), 0.4);
    }
}

TEST(Icons, AStickerHasRoomForANewHat) {
    Save save = HOME;
    save.fip = HOME.fip_look();
    const Rect box = {0, 0, 104, 104};
    for (const Accessory hat : {Accessory::none, Accessory::party_hat, Accessory::none}) {
        save.fip->accessory = hat;
        Ctx c;
        c.begin(1);
        const Rect drawn = c.record([&](Ctx& ctx) { draw_sticker(ctx, "nap_cat_tree", box, {.save = save}); }).bounds();
        EXPECT_GE(drawn.y, 0);
        EXPECT_NEAR(drawn.h, box.h - 4, 1);
    }
}

TEST(Icons, OnlyStickersOfFlowersToysAndNapsAreDrawn) {
    const SceneContext context{.save = HOME};
    // Returns what draw_sticker returns, and whether anything was drawn.
    const auto drawn = [&](std::string_view id) {
        HashCtx c;
        c.begin(1);
        const bool known = draw_sticker(c, id, {0, 0, 104, 104}, context);
        return std::pair(known, c.hash != 0);
    };
    for (const std::string_view id : {"f_daisy", "nap_bed_basket", "nap_floor", "nap_h_sofa", "toy_toy_yarn"})
        EXPECT_EQ(drawn(id), std::pair(true, true)) << id;
    for (const std::string_view id : {"nap_sunbeam", "toy_wand", "f_rose", "daisy", "", "_", "nap_", "nap_h_cellar"})
        EXPECT_EQ(drawn(id), std::pair(false, false)) << id;
}

TEST(Photos, EveryFrameStampAndPoseIsDrawn) {
    const auto painted = [](const std::function<void(Ctx&)>& draw) {
        HashCtx c;
        c.begin(1);
        draw(c);
        return c.hash != 0;
    };
    const auto pose = [](std::string_view id) {
        FipOptions fip;
        set_photo_pose(fip, id);
        return std::tuple(fip.pose, fip.pose_progress, fip.happy);
    };
    const daily::PhotoKit kit = daily::photo_kit(HOME);
    for (const auto& frame : kit.frames)
        EXPECT_TRUE(painted([&](Ctx& c) { draw_photo_frame(c, frame.id, {200, 200}, "", 0); }))
            << frame.id << " has no row in den/art/photo_frames.cpp";
    for (const auto& stamp : kit.stamps)
        EXPECT_TRUE(painted([&](Ctx& c) { draw_stamp(c, {stamp.id, {20, 20}}); }))
            << stamp.id << " has no row in den/art/photo.cpp";
    for (const auto& one : kit.poses)
        EXPECT_TRUE(one.id == "sit" || pose(one.id) != pose("sit"))
            << one.id << " has no row in den/art/photo.cpp: the Fip would just sit";
    EXPECT_FALSE(painted([](Ctx& c) { draw_stamp(c, {"no such", {20, 20}}); }));
}

}  // namespace
}  // namespace tuft::den
