// The messages that the player gets about the save: when it can't be written, and when another program has changed it.
#include "app/player.h"

namespace tuft {
namespace {

using SavingTest = GameTest;

// The save can't be written, because a file is where the game needs its data folder.
class UnwritableSaveTest : public SavingTest {
protected:
    UnwritableSaveTest() { EXPECT_TRUE(is_file_in_the_way); }

    bool sees_warning() { return p.sees("Your game can't be saved right now. Is the disk full?"); }
    // Returns how often the warning appears within some seconds. A warning that is already visible doesn't count.
    int count_new_warnings(int seconds) {
        int count = 0;
        bool was_visible = sees_warning();
        for (int second = 0; second < seconds; second++) {
            p.frames(60);
            const bool is_visible = sees_warning();
            if (is_visible && !was_visible) count++;
            was_visible = is_visible;
        }
        return count;
    }
    void open(const char* page) {
        ASSERT_TRUE(p.app->router.go(page));
        p.frames(60);
    }

    const bool is_file_in_the_way = write_file(folder, "a file where the game needs its data folder");
    Player p;
};

TEST_F(UnwritableSaveTest, EachPageShowsAWarningForSomeSeconds) {
    for (const char* page : {"house", "play", "shelf", "creator", "den", "creator"}) {
        open(page);
        EXPECT_TRUE(sees_warning()) << page;
        EXPECT_EQ(count_new_warnings(10), 0) << page;
        EXPECT_FALSE(sees_warning()) << page << " must hide the warning after some seconds";
    }
}

TEST_F(UnwritableSaveTest, TheWarningIsRepeatedEveryThreeMinutes) {
    open("creator");
    EXPECT_EQ(count_new_warnings(10), 0);
    constexpr int SIX_MINUTES_AND_MORE = 400;  // seconds
    EXPECT_EQ(count_new_warnings(SIX_MINUTES_AND_MORE), 2);
}

TEST_F(UnwritableSaveTest, TheWarningsEndOnceTheSaveCanBeWritten) {
    open("creator");
    EXPECT_EQ(count_new_warnings(10), 0);
    p.app->store.get_save().biscuits = 77;
    const auto make_room_for_data_folder = [&] { std::filesystem::remove(folder); };
    make_room_for_data_folder();
    EXPECT_EQ(count_new_warnings(30), 0);
    EXPECT_EQ(load_save(save_file()).biscuits, 77);
    open("den");
    EXPECT_EQ(count_new_warnings(10), 0);
}

TEST_F(SavingTest, TheMessageAboutACopyWaitsForATouch) {
    const std::string message =
        "Another program has changed your save file. Its version is kept as tuftwick.v1.json.other";
    Player p;
    p.frames(60);
    ASSERT_TRUE(write_file(save_file(), "text of another program"));
    p.app->store.mark_changed();
    p.frames(600);
    EXPECT_FALSE(p.sees(message)) << "the player may not be looking";
    const Vec2 anywhere{270, 20};
    p.touch("down", anywhere);
    p.frames(30);
    EXPECT_TRUE(p.sees(message));
}

// The phone may end a suspended game at any moment.
TEST_F(SavingTest, ASuspendedGameIsSavedAtOnce) {
    Player p;
    p.frames(60);
    const auto start_writing_in_background = [&] { p.app->store.end_frame(0); };
    const auto run_frame_in_which_game_is_suspended = [&] {
        constexpr bool HAS_WAITED_FOR_EVENTS = false;
        const Event suspend[] = {SuspendEvent{true}};
        p.app->advance(0, HAS_WAITED_FOR_EVENTS, suspend);
    };
    constexpr int EARLIER_BISCUITS = 76, LATEST_BISCUITS = 77;
    p.app->store.update([](Save& save) { save.biscuits = EARLIER_BISCUITS; });
    start_writing_in_background();
    // Change the save again while its earlier state is probably still being written.
    p.app->store.update([](Save& save) { save.biscuits = LATEST_BISCUITS; });
    run_frame_in_which_game_is_suspended();
    EXPECT_EQ(load_save(save_file()).biscuits, LATEST_BISCUITS);
}

}  // namespace
}  // namespace tuft
