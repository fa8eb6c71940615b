// What the player sees of the save: when nothing can be saved, and when something else has written it.
#include "app/player.h"

namespace tuft {
namespace {

using SavingTest = GameTest;

TEST_F(SavingTest, EachPageSaysThatNothingCanBeSavedUntilItCan) {
    ASSERT_TRUE(write_file(folder, "in the way of the folder"));
    Player p;
    const auto told = [&p] { return p.sees("This can't be saved just now. Is the disk full?"); };
    // How often it comes up in so many seconds.
    const auto times = [&](int seconds) {
        int count = 0;
        for (bool before = told(); seconds > 0; seconds--) {
            p.frames(60);
            const bool already = std::exchange(before, told());
            count += before && !already;
        }
        return count;
    };
    for (const char* page : {"house", "play", "shelf", "creator", "den", "creator"}) {
        ASSERT_TRUE(p.app->router.go(page));
        p.frames(60);
        EXPECT_TRUE(told()) << page;
        EXPECT_EQ(times(10), 0) << page;
        EXPECT_FALSE(told()) << page;
    }
    EXPECT_EQ(times(400), 2);

    p.app->store.get_save().biscuits = 77;
    std::filesystem::remove(folder);
    EXPECT_EQ(times(30), 0);
    EXPECT_EQ(read_save(read_file(folder / "tuftwick.v1.json").value_or(""), 0, 0)->biscuits, 77);
    ASSERT_TRUE(p.app->router.go("den"));
    EXPECT_EQ(times(10), 0);
}

TEST_F(SavingTest, WhoeverTouchesTheGameReadsWhatWasSetAside) {
    const std::string told = "Something else has written your save: that one is kept as tuftwick.v1.json.other";
    Player p;
    p.frames(60);
    ASSERT_TRUE(write_file(folder / "tuftwick.v1.json", "a backup"));
    p.app->store.mark_changed();
    p.frames(600);
    EXPECT_FALSE(p.sees(told)) << "nobody is there";
    p.touch("down", {270, 20});
    p.frames(30);
    EXPECT_TRUE(p.sees(told));
}

// The phone may end it at any moment then.
TEST_F(SavingTest, AGameThatIsPutAsideIsOnTheDisk) {
    Player p;
    p.frames(60);
    p.app->store.update([](Save& save) { save.biscuits = 76; });
    p.app->store.end_frame(0);
    p.app->store.update([](Save& save) { save.biscuits = 77; });  // while that is being written
    const Event aside[] = {SuspendEvent{true}};
    p.app->advance(0, false, aside);
    EXPECT_EQ(read_save(read_file(folder / "tuftwick.v1.json").value_or(""), 0, 0)->biscuits, 77);
}

}  // namespace
}  // namespace tuft
