// What the player hears while nothing can be saved.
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

}  // namespace
}  // namespace tuft
