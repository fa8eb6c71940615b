// What the player sees of the save: when nothing can be saved, and when it was played on elsewhere.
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

// A laptop that slept while the game was open, on a save that two machines share.
TEST_F(SavingTest, AnEveningPlayedElsewhereIsThereWhateverPageIsOpen) {
    constexpr double DAY = 86400000;
    const std::string path = folder / "tuftwick.v1.json";
    Player p;
    p.touch("down", {270, 20});
    p.touch("up", {270, 20});
    Save elsewhere;
    const auto play_elsewhere = [&] {
        elsewhere = read_save(read_file(path).value_or(""), 0, 0).value();
        elsewhere.den.rooms.front().items.clear();  // no page may go on with things that have gone
        elsewhere.biscuits += 100;
        elsewhere.evenings.push_back({wall_ms() + DAY / 3, wall_ms() + DAY / 2});
        ASSERT_TRUE(write_file(path, save_text(elsewhere)));
    };
    const struct {
        const char* page;
        PageParams params;
        const char* press;
    } open[] = {{"den", {}, "decoBtn"}, {"den", {}, "shopBtn"}, {"house", {}, nullptr}, {"creator", {}, "shareBtn"},
                {"play", {{"game", "drip"}, {"level", 1.0}}, "pauseBtn"}, {"shelf", {{"level", 1.0}}, nullptr}};
    for (const auto& [page, params, press] : open) {
        SCOPED_TRACE(page);
        ASSERT_TRUE(p.app->router.go(page, params, false));
        p.frames(20);
        if (press) p.press(press);
        play_elsewhere();
        p.ask({{"do", "now"}, {"ms", wall_ms() + DAY}});
        p.frames(60);
        EXPECT_EQ(p.app->router.page, "den");
        EXPECT_EQ(p.save()["biscuits"], elsewhere.biscuits);
        p.touch("down", {270, 20});
        p.touch("up", {270, 20});
    }
    EXPECT_FALSE(file_exists(path + ".other"));

    play_elsewhere();  // and it comes while somebody plays here
    p.app->store.changed();
    for (const int n : {1, 30}) p.frames(n);
    const std::string told = "Somebody has played elsewhere, too. That evening is kept as tuftwick.v1.json.other";
    EXPECT_TRUE(p.sees(told));
    EXPECT_EQ(read_save(read_file(path + ".other").value_or(""), 0, 0)->biscuits, elsewhere.biscuits);

    // Both were played, and that one later: this evening is set aside in the night, and told to whoever comes.
    elsewhere.evenings.push_back({wall_ms() + DAY / 3, wall_ms() + DAY / 2});
    ASSERT_TRUE(write_file(path, save_text(elsewhere)));
    p.ask({{"do", "now"}, {"ms", wall_ms() + DAY}});
    p.frames(1200);
    EXPECT_EQ(p.save()["biscuits"], elsewhere.biscuits);
    EXPECT_TRUE(file_exists(path + ".other.2"));
    EXPECT_FALSE(p.sees(told + ".2"));
    p.touch("down", {270, 20});
    p.frames(30);
    EXPECT_TRUE(p.sees(told + ".2"));
}

}  // namespace
}  // namespace tuft
