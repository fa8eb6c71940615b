// Tests of the pictures in the den's panels, and of the frames, stamps and poses of photos.
#include <gtest/gtest.h>

#include "canvas/hash_ctx.h"
#include "den/art/icons.h"
#include "den/art/photo.h"
#include "rules/daily/photo_kit.h"
#include "rules/den/catalogue.h"

namespace tuft::den {
namespace {

constexpr double NOW = 1.8e12;  // in Unix milliseconds
const Save NEW_PLAYER = new_save(NOW, 7);

// Returns the bounds of a drawing.
Rect bounds_of(const std::function<void(Ctx&)>& draw) {
    Ctx c;
    c.begin(1);
    return c.record(draw).bounds();
}
// Returns whether the function draws anything.
bool is_painted(const std::function<void(Ctx&)>& draw) {
    HashCtx c;
    c.begin(1);
    draw(c);
    return c.hash != 0;
}

TEST(Icons, EachThingFillsItsBoxAndStaysWithinIt) {
    const SceneContext context{.save = NEW_PLAYER, .time = {NOW, 0}};
    const Rect box = {10, 20, 96, 64};
    for (const ThingId id : ALL_THINGS) {
        SCOPED_TRACE(id.text());
        const Rect icon = bounds_of([&](Ctx& c) { draw_thing_icon(c, id, box, context); });
        EXPECT_GE(icon.x, box.x - 1);
        EXPECT_GE(icon.y, box.y - 1);
        EXPECT_LE(icon.right(), box.right() + 1);
        EXPECT_LE(icon.bottom(), box.bottom() + 1);
        EXPECT_GT(std::max(icon.w / box.w, icon.h / box.h), 0.4) << "the icon is too small";
    }
}

// Some stickers show the Fip. With a hat, the Fip has to be drawn smaller, and without it larger again.
TEST(Icons, AStickerIsFilledByTheFipWithAndWithoutAHat) {
    constexpr double MARGIN = 2;  // units above and below the picture
    Save save = NEW_PLAYER;
    save.fip = NEW_PLAYER.fip_look();
    const Rect box = {0, 0, 104, 104};
    for (const Accessory hat : {Accessory::none, Accessory::party_hat, Accessory::none}) {
        save.fip->accessory = hat;
        const Rect sticker = bounds_of([&](Ctx& c) { draw_sticker(c, "nap_cat_tree", box, {.save = save}); });
        EXPECT_GE(sticker.y, 0);
        EXPECT_NEAR(sticker.h, box.h - 2 * MARGIN, 1);
    }
}

// draw_sticker() draws most stickers of flowers, toys and naps. For all other ids, it draws nothing and returns false.
TEST(Icons, OnlyStickersOfFlowersToysAndNapsAreDrawn) {
    struct Result {
        bool is_known, is_painted;
    };
    const auto draw = [](std::string_view id) {
        bool is_known = false;
        const bool painted = is_painted([&](Ctx& c) {
            is_known = draw_sticker(c, id, {0, 0, 104, 104}, {.save = NEW_PLAYER});
        });
        return Result{.is_known = is_known, .is_painted = painted};
    };
    for (const std::string_view id : {"f_daisy", "nap_bed_basket", "nap_floor", "nap_h_sofa", "toy_toy_yarn"}) {
        const Result result = draw(id);
        EXPECT_TRUE(result.is_known && result.is_painted) << id;
    }
    for (const std::string_view id : {"nap_sunbeam", "toy_wand", "f_rose", "daisy", "", "_", "nap_", "nap_h_cellar"}) {
        const Result result = draw(id);
        EXPECT_FALSE(result.is_known || result.is_painted) << id;
    }
}

TEST(Photos, EveryFrameStampAndPoseIsDrawn) {
    const auto look_in_pose = [](std::string_view id) {
        FipOptions fip;
        set_photo_pose(fip, id);
        return std::tuple(fip.pose, fip.pose_progress, fip.happy);
    };
    const daily::PhotoKit kit = daily::photo_kit(NEW_PLAYER);
    for (const auto& frame : kit.frames)
        EXPECT_TRUE(is_painted([&](Ctx& c) { draw_photo_frame(c, frame.id, {200, 200}, "", 0); }))
            << frame.id << " has no row in den/art/photo_frames.cpp";
    for (const auto& stamp : kit.stamps)
        EXPECT_TRUE(is_painted([&](Ctx& c) { draw_stamp(c, {stamp.id, {20, 20}}); }))
            << stamp.id << " has no row in den/art/photo.cpp";
    for (const auto& pose : kit.poses)
        EXPECT_TRUE(pose.id == "sit" || look_in_pose(pose.id) != look_in_pose("sit"))
            << pose.id << " has no row in den/art/photo.cpp: the Fip would just sit";
    EXPECT_FALSE(is_painted([](Ctx& c) { draw_stamp(c, {"no such", {20, 20}}); }));
}

}  // namespace
}  // namespace tuft::den
