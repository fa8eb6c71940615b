#include "store/store.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <fstream>

#include "base/random.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "rules/den/rooms.h"
#include "support/full_save.h"

// The system's own, on a network disk that may do what it is told without saying so.
static bool answers_get_lost = false;
static std::atomic<bool> hangs = false;
extern "C" int rename(const char* from, const char* to) noexcept {
    for (int ms = 0; hangs && ms < 5000; ms++) usleep(1000);
    hangs = false;
    const int done = renameat(AT_FDCWD, from, AT_FDCWD, to);
    if (!answers_get_lost) return done;
    errno = EIO;
    return -1;
}

// This machine's name is outside input: it may hold anything, and comes without an end where it is too long.
static std::string machine = "kitchen";
extern "C" int gethostname(char* name, size_t size) noexcept {
    std::strncpy(name, machine.c_str(), size);
    return machine.size() < size ? 0 : -1;
}

namespace tuft {
namespace {

namespace fs = std::filesystem;
using namespace std::chrono_literals;

class StoreTest : public testing::Test {
protected:
    void SetUp() override {
        std::string name = (fs::temp_directory_path() / "tuftwick-XXXXXX").string();
        folder = mkdtemp(name.data());
        path = folder + "/data/tuftwick.v1.json";
    }
    void TearDown() override { fs::remove_all(folder); }

    void put(std::string_view text) { ASSERT_TRUE(write_file(path, text)); }
    std::string on_disk(const std::string& ending = "") { return read_file(path + ending).value_or("(no file)"); }
    std::vector<std::string> files() { return list_folder(folder + "/data"); }
    // Whether the save on the disk comes to hold so many biscuits: it is written beside the frames.
    bool comes_to_disk(double biscuits, int ms = 5000) {
        for (; ms > 0; ms--, usleep(1000))
            if (read_save(on_disk(), 0, 0).value_or(Save{}).biscuits == biscuits) return true;
        return false;
    }

    std::string folder, path;
};

TEST_F(StoreTest, WritesOnlyWhenAsked) {
    Store store(path);
    EXPECT_EQ(store.get_save().biscuits, 10);
    EXPECT_FALSE(file_exists(path));
    store.update([](Save& save) { save.biscuits = 11; });
    EXPECT_EQ(Store(path).get_save().biscuits, 11);
    EXPECT_EQ(files(), (std::vector<std::string>{"tuftwick.v1.json"}));

    Save& live = store.get_save();
    live.biscuits = 12;
    store.use_path(folder + "/other.json");
    EXPECT_EQ(&store.get_save(), &live);
    EXPECT_EQ(live.biscuits, 10);
    EXPECT_TRUE(store.save());
    EXPECT_TRUE(file_exists(folder + "/other.json"));
    EXPECT_EQ(Store(path).get_save().biscuits, 11);
}

TEST_F(StoreTest, SetsUnreadableSavesAside) {
    for (const char* broken : {"{\"biscuits\":12", "[1,2]"}) {
        put(broken);
        Store store(path);
        EXPECT_EQ(store.get_save().biscuits, 10);
        EXPECT_EQ(on_disk(), broken);  // nothing is touched before the first write
        EXPECT_EQ(store.kept().old, "");
        EXPECT_TRUE(store.save());
        EXPECT_TRUE(store.save());
        EXPECT_TRUE(store.kept().old.starts_with("tuftwick.v1.json.bad"));
        EXPECT_EQ(store.kept().old, "") << "told once";
    }
    EXPECT_EQ(on_disk(".bad"), "{\"biscuits\":12");
    EXPECT_EQ(on_disk(".bad.2"), "[1,2]");

    // What can't even be opened: root may open every file, but no folder.
    fs::remove(path);
    fs::create_directories(path + "/holiday");
    EXPECT_TRUE(Store(path).save());
    EXPECT_EQ(read_save(on_disk(), 0, 0)->biscuits, 10);
    EXPECT_TRUE(fs::is_directory(path + ".bad.3/holiday"));
    EXPECT_EQ(files().size(), 4u);
}

TEST_F(StoreTest, CopiesANewerVersionsSave) {
    const std::string newer = R"({"schema":7,"biscuits":50.0,"wings":true})";
    put(newer);
    for (int session = 0; session < 3; session++) Store(path).update([](Save& save) { save.biscuits++; });
    EXPECT_EQ(on_disk(".newer"), newer);
    EXPECT_EQ(files().size(), 2u);  // one copy, though the file still is a newer version's
    EXPECT_NE(on_disk().find("\"wings\":true"), std::string::npos);
    EXPECT_EQ(Store(path).get_save().biscuits, 53);

    put(R"({"schema":7,"biscuits":60.0})");  // the newer version was played again
    Store(path).save();
    EXPECT_EQ(on_disk(".newer.2"), R"({"schema":7,"biscuits":60.0})");
}

TEST_F(StoreTest, CopiesASaveWithMoreRoomsThanADenCanHave) {
    std::string rooms;
    for (int i = 0; i < 200; i++) rooms += (i ? "," : "") + std::string(R"({"id":"r)") + std::to_string(i) + R"(","w":8,"h":8})";
    const std::string endless = R"({"schema":6,"biscuits":50.0,"den":{"rooms":[)" + rooms + "]}}";
    put(endless);
    for (int session = 0; session < 2; session++) {
        Store store(path);
        EXPECT_EQ(store.get_save().den.rooms.size(), 8u);
        EXPECT_EQ(store.get_save().den.rooms.back().id, "r7");
        EXPECT_FALSE(add_room(store.get_save().den, store.get_save().inv, "playroom")) << "the next start would drop it";
        EXPECT_TRUE(store.save());
        EXPECT_EQ(store.kept().old, session ? "" : "tuftwick.v1.json.bad");
    }
    EXPECT_EQ(on_disk(".bad"), endless);
    EXPECT_EQ(files().size(), 2u);
}

TEST_F(StoreTest, FollowsALinkIntoASyncedFolder) {
    const std::string synced = folder + "/synced/fip.json", gone = ".4194304.tmp";
    fs::create_directories(folder + "/data");
    fs::create_directories(folder + "/synced");
    fs::create_symlink("../synced/fip.json", path);
    for (const char* before : {"", FULL_SAVE, "half a sa"}) {  // the first one comes from a disk that isn't there yet
        if (*before) std::ofstream(synced) << before;
        ASSERT_TRUE(write_file(synced + gone, "half a sa"));
        Store(path).update([](Save& save) { save.biscuits = 77; });
        EXPECT_TRUE(fs::is_symlink(path));
        EXPECT_EQ(read_save(read_file(synced).value_or(""), 0, 0)->biscuits, 77);
        EXPECT_FALSE(file_exists(synced + gone));
    }
    EXPECT_EQ(read_file(synced + ".bad"), "half a sa");
    EXPECT_EQ(files().size(), 1u) << "the link alone";
}

TEST_F(StoreTest, WritesBesideTheFrames) {
    Store store(path);
    store.touched();
    for (int i = 0; i < 200; i++) {
        store.get_save().biscuits = i;
        store.changed();
        store.frame(1.0 / 60);
    }
    EXPECT_TRUE(store.finish());
    EXPECT_EQ(read_save(on_disk(), 0, 0)->biscuits, 199);
    store.get_save().biscuits = 300;
    store.changed();
    EXPECT_TRUE(store.finish()) << "also what no frame has handed on";
    EXPECT_EQ(read_save(on_disk(), 0, 0)->biscuits, 300);

    set_data_folder(folder + "/data");
    Store own(path);  // that nobody touches
    own.get_save();
    own.frame(1.0 / 60);
    hangs = true;
    for (int i = 0; i < 5; i++) {
        own.changed();
        own.frame(1.0 / 60);
    }
    own.touched();
    EXPECT_TRUE(hangs.exchange(false)) << "neither a frame nor a touch waits for the disk";
}

TEST_F(StoreTest, KeepsASaveThatAppearsWhileItPlays) {
    Store store(path);
    store.get_save();
    put(FULL_SAVE);  // the disk was mounted late
    for (int i = 0; i < 3; i++) EXPECT_TRUE(store.save());
    EXPECT_EQ(on_disk(".other"), FULL_SAVE);
    EXPECT_EQ(files().size(), 2u);

    put(FULL_SAVE);
    EXPECT_TRUE(store.save());
    for (const char* told : {"tuftwick.v1.json.other", ""}) {  // the game ended there
        Store next(path);
        next.get_save();
        EXPECT_EQ(next.kept().others, told);
        EXPECT_TRUE(next.save());
    }
}

TEST_F(StoreTest, TwoGamesOnOneSaveLoseNothingButTheOthersLastWord) {
    put(FULL_SAVE);
    Store one(path), two(path);
    one.get_save();
    two.get_save();
    for (int i = 0; i < 10; i++) {
        one.update([&](Save& save) { save.biscuits = 1000 + i; });
        two.update([&](Save& save) { save.biscuits = 2000 + i; });
    }
    EXPECT_EQ(read_save(on_disk(), 0, 0)->biscuits, 2009);
    EXPECT_EQ(read_save(on_disk(".other"), 0, 0)->biscuits, 1009) << "the last that the second one found";
    EXPECT_EQ(read_save(on_disk(".other.2"), 0, 0)->biscuits, 2008) << "the last that the first one found";
    EXPECT_EQ(files().size(), 3u);
}

TEST_F(StoreTest, KeepsEachEveningThatWasPlayedElsewhere) {
    Store store(path);
    store.save();
    const struct {
        double biscuits;
        std::chrono::minutes ago;
        const char* kept_as;
    } writings[] = {{100, 2900min, "tuftwick.v1.json.other"}, {110, 2895min, ""}, {200, 1440min, "tuftwick.v1.json.other.2"},
                    {300, 0min, "tuftwick.v1.json.other.3"}};
    Save other = store.get_save();
    for (const auto& [biscuits, ago, kept_as] : writings) {
        other.biscuits = biscuits;
        put(save_text(other));
        fs::last_write_time(path, fs::file_time_type::clock::now() - ago);
        EXPECT_TRUE(store.save());
        EXPECT_EQ(store.kept().others, kept_as);
    }
    put("half a sa");
    EXPECT_TRUE(store.save());
    EXPECT_EQ(read_save(on_disk(".other"), 0, 0)->biscuits, 110) << "the last state of that evening";
    EXPECT_EQ(read_save(on_disk(".other.2"), 0, 0)->biscuits, 200);
    EXPECT_EQ(read_save(on_disk(".other.3"), 0, 0)->biscuits, 300);
}

TEST_F(StoreTest, WhoeverEndsLeavesTheirEveningBehind) {
    hold_clock(1707134400000);
    const std::string theirs = save_text([] { Save save; save.evenings = {{1, 2}}; return save; }());
    for (const std::string& found : {theirs, std::string("half a sa"), std::string()})
        for (const double later : {1000, 100000}) {
            SCOPED_TRACE(found.substr(0, 9));
            fs::remove_all(folder + "/data");
            Store store(path);
            store.get_save();
            store.touched();
            store.update([](Save& save) { save.biscuits = 77; });
            move_clock(later);
            if (found.empty()) fs::remove(path);
            else put(found);
            EXPECT_TRUE(store.finish());
            EXPECT_EQ(read_save(on_disk(), 0, 0).value_or(Save{}).biscuits, 77);
            EXPECT_EQ(on_disk(".other"), found.empty() ? "(no file)" : found);
        }
}

// On a save that two machines share, one of which was left open and slept.
TEST_F(StoreTest, AGameLeftAloneGoesOnFromWhatWasPlayedElsewhere) {
    constexpr double EVENING = 1707134400000, HOUR = 3600000;
    const Evening before{EVENING - 9 * HOUR, EVENING - 8 * HOUR}, here{EVENING, EVENING}, later{EVENING + HOUR, EVENING + 2 * HOUR};
    const auto played = [&](std::vector<Evening> evenings) {
        Save elsewhere = new_save(EVENING, 7);
        elsewhere.biscuits = 500;
        elsewhere.evenings = std::move(evenings);
        return save_text(elsewhere);
    };
    const std::string since = played({before, here, later});
    const struct {
        const char* what;
        std::string found;
        double now;
        bool taken, both = false;
    } cases[] = {
        {"played since", since, EVENING + 8 * HOUR, true},
        {"played since, on a machine whose clock is slow", played({here, before}), EVENING + 8 * HOUR, true},
        {"opened and closed", played({before, here}), EVENING + 8 * HOUR, true},
        {"both were played, and the other one later", played({before, later}), EVENING + 8 * HOUR, true, true},
        {"the other one went on from the midst of this evening", played({{EVENING, EVENING - 1}, later}), EVENING + 8 * HOUR, true, true},
        {"both were played, and this one later", played({{EVENING - HOUR, EVENING - HOUR}}), EVENING + 8 * HOUR, false},
        {"while somebody plays here", since, EVENING + 1000, false},
        {"the clock was put back", since, EVENING - 8 * HOUR, true},
        {"a backup from before", played({before}), EVENING + 8 * HOUR, false},
        {"half written", since.substr(0, 200), EVENING + 8 * HOUR, false},
        {"no save", "{}", EVENING + 8 * HOUR, false},
    };
    for (const auto& [what, found, now, taken, both] : cases) {
        SCOPED_TRACE(what);
        fs::remove_all(folder + "/data");
        hold_clock(EVENING);
        put(played({before}));
        Store store(path);
        store.get_save();
        store.touched();
        store.update([](Save& save) { save.biscuits = 20; });
        put(found);
        set_wall(now);
        store.frame(1.0 / 60);
        EXPECT_EQ(store.behind(), taken);
        if (taken) {
            store.changed();  // the page that is still open
            EXPECT_TRUE(store.finish());
            EXPECT_EQ(on_disk(), found);
            store.take_over();
        }
        EXPECT_EQ(store.get_save().biscuits, taken ? 500 : 20);
        store.touched();
        EXPECT_TRUE(store.save());
        if (both) EXPECT_EQ(read_save(on_disk(".other"), 0, 0)->biscuits, 20);
        else EXPECT_EQ(on_disk(".other"), taken ? "(no file)" : found);
        EXPECT_EQ(store.kept().others, both || !taken ? "tuftwick.v1.json.other" : "");
    }
}

TEST_F(StoreTest, AnEveningIsWholeThoughItsClockIsPutBack) {
    hold_clock(1707134400000);
    Store store(path);
    std::string midst;
    for (const double biscuits : {20, 30}) {
        midst = on_disk();
        store.get_save().biscuits = biscuits;
        store.touched();
        EXPECT_TRUE(store.save());
        set_wall(1707130000000);
    }
    Save elsewhere = read_save(midst, 0, 0).value();
    elsewhere.evenings.push_back({1707140000000, 1707150000000});
    put(save_text(elsewhere));
    set_wall(1707160000000);
    store.frame(1.0 / 60);
    EXPECT_TRUE(store.behind());
    EXPECT_EQ(read_save(on_disk(".other"), 0, 0).value_or(Save{}).biscuits, 30);
}

TEST_F(StoreTest, OfTwoGamesLeftOpenTheOnePlayedLastIsNotDisturbed) {
    hold_clock(1707134400000);
    Store one(path), two(path);
    for (Store* store : {&one, &two}) {
        store->get_save();
        store->touched();
        store->update([](Save& save) { save.biscuits++; });
        move_clock(120000);
    }
    int left = 0;
    for (int minute = 0; minute < 60; minute++) {
        move_clock(60000);
        const bool plays = minute % 20 == 0;
        if (plays) two.touched(), two.get_save().biscuits++;
        for (Store* store : {&one, &two}) {
            store->get_save().care.food++;
            store->changed();
            store->frame(60);
        }
        EXPECT_TRUE(!plays || comes_to_disk(two.get_save().biscuits));
        EXPECT_FALSE(two.behind());
        if (one.behind()) left++, one.take_over();
    }
    EXPECT_EQ(left, 1) << "nor does the other one change its page again and again";
    one.touched();
    ASSERT_TRUE(one.behind());
    one.take_over();
    EXPECT_EQ(one.get_save().biscuits, two.get_save().biscuits);
    EXPECT_FALSE(file_exists(path + ".other"));
}

TEST_F(StoreTest, WhatComesAboutByItselfWaitsForThePlayer) {
    hold_clock(1707134400000);
    const auto change = [](Store& store, double biscuits) {
        store.get_save().biscuits = biscuits;
        store.changed();
        store.frame(1.0 / 60);
        return biscuits;
    };
    constexpr int SOON = 50;  // ms
    {
        Store store(path);
        store.save();
        store.touched();
        EXPECT_TRUE(comes_to_disk(change(store, 30)));
        move_clock(120000);
        EXPECT_FALSE(comes_to_disk(change(store, 31), SOON));
        store.touched();
        EXPECT_TRUE(comes_to_disk(change(store, 32)));
        move_clock(120000);
        EXPECT_FALSE(comes_to_disk(change(store, 33), SOON));
        for (int written : {33, 34}) {
            for (int s = 0; s < 630; s += 30) move_clock(30000), store.changed(), store.frame(30);
            EXPECT_TRUE(comes_to_disk(written)) << "not for ever";
            EXPECT_FALSE(comes_to_disk(change(store, written + 1), SOON));
        }
    }
    EXPECT_EQ(read_save(on_disk(), 0, 0)->biscuits, 35) << "or for the end";

    set_data_folder(folder + "/data");
    Store own(path);
    own.get_save();
    own.frame(1.0 / 60);
    EXPECT_TRUE(comes_to_disk(change(own, 36))) << "one's own save is nobody else's";

    fs::remove(path);
    fs::create_symlink("../synced/fip.json", path);
    Store linked(path);
    linked.get_save();
    linked.frame(1.0 / 60);
    EXPECT_FALSE(comes_to_disk(change(linked, 37), SOON)) << "machines may share it before there is a file";
}

// As a whole evening in one window, while another one stays open behind it.
TEST_F(StoreTest, KeepsTheLastStateOfAnotherGameThatHasEnded) {
    put(FULL_SAVE);
    Store open(path);
    open.update([](Save& save) { save.biscuits = 4321; });
    {
        Store other(path);
        for (int win = 1; win <= 6; win++) {
            other.update([](Save& save) { save.biscuits += 12.5; });
            if (win == 3) open.save();
        }
    }
    for (int i = 0; i < 3; i++) open.save();
    EXPECT_EQ(read_save(on_disk(), 0, 0)->biscuits, 4321);
    EXPECT_EQ(read_save(on_disk(".other"), 0, 0)->biscuits, 4396);
}

// As after a moment without memory on a network disk, or a visit of what syncs the folder: another file, from another time, with the same text.
TEST_F(StoreTest, KnowsItsOwnTextInAnotherFile) {
    const auto renew = [&] {
        put(on_disk());
        fs::last_write_time(path, fs::file_time_type::clock::now() - std::chrono::hours(1));
    };
    put(FULL_SAVE);
    Store store(path);
    store.get_save();
    for (int i = 0; i < 3; i++) {
        renew();
        EXPECT_TRUE(store.save());
    }
    store.get_save().biscuits = 1234;
    answers_get_lost = true;
    EXPECT_FALSE(store.save());
    answers_get_lost = false;
    EXPECT_TRUE(store.save());
    EXPECT_EQ(files().size(), 1u);

    const std::string before = on_disk();
    store.update([](Save& save) { save.biscuits = 4321; });
    put(FULL_SAVE);  // another game
    for (int i = 0; i < 3; i++) {
        EXPECT_TRUE(store.save());
        renew();
    }
    EXPECT_EQ(on_disk(".other"), FULL_SAVE) << "this game's own state must not take its place";
    put(before);
    EXPECT_TRUE(store.save());
    EXPECT_EQ(on_disk(".other"), before) << "somebody has brought back what this game wrote long ago";

    put("half a sa");
    Store damaged(path);
    damaged.get_save();
    renew();
    EXPECT_TRUE(damaged.save());
    EXPECT_EQ(on_disk(".bad"), "half a sa");
}

TEST_F(StoreTest, OneGameHoldsTheLockUntilItIsKilled) {
    const std::string lock = path + ".lock";
    for (const int how : {SIGKILL, SIGHUP}) {
        int told[2];
        ASSERT_EQ(pipe(told), 0);
        const pid_t child = fork();
        if (child == 0) {
            const ProgramLock held(lock, 0);
            if (write(told[1], held.taken() ? "1" : "0", 1) == 1) pause();
            _exit(0);
        }
        char taken = '?';
        ASSERT_EQ(read(told[0], &taken, 1), 1);
        EXPECT_EQ(taken, '0');
        EXPECT_TRUE(ProgramLock(lock, 0).taken());
        kill(child, how);
        EXPECT_FALSE(ProgramLock(lock, 5000).taken()) << "also while the last one is only just ending";
        waitpid(child, nullptr, 0);
        close(told[0]);
        close(told[1]);
    }
    const std::string nowhere = lock + "/lock";
    const ProgramLock one(nowhere, 0), two(nowhere, 0);
    EXPECT_FALSE(one.taken() || two.taken()) << "where nothing can be locked, everybody plays";
}

TEST_F(StoreTest, AGameLeftOpenElsewhereKeepsNobodyFromStarting) {
    put(FULL_SAVE);
    const std::string link = folder + "/link.json", evening = path + ".other";
    fs::create_symlink(path, link);
    for (const std::string& name : {std::string("kitchen"), std::string(), std::string("../4194304.tmp"), std::string(300, 'x')}) {
        SCOPED_TRACE(name);
        machine = name;
        const std::string lock = lock_beside(path);
        const ProgramLock one(lock, 0), two(lock_beside(link), 0), who_looks_at_an_evening(lock_beside(evening), 0);
        EXPECT_TRUE(!one.taken() && two.taken());
        machine = "bedroom";
        EXPECT_FALSE(ProgramLock(lock_beside(path), 0).taken());

        Store store(path);
        store.get_save();
        EXPECT_EQ(store.kept().others, "") << "a lock is no evening";
        EXPECT_EQ(fs::path(lock).parent_path(), fs::path(path).parent_path());
        EXPECT_TRUE(file_exists(lock)) << "a lock is no leftover";
    }
}

// In a process of its own, since root may write whatever it likes.
TEST_F(StoreTest, ALockFileThatCantBeWrittenLocksAllTheSame) {
    const std::string lock = folder + "/lock";
    ASSERT_TRUE(write_file(lock, ""));
    chmod(folder.c_str(), 0755);
    chmod(lock.c_str(), 0444);
    const pid_t child = fork();
    if (child == 0) {
        if (geteuid() == 0 && setuid(65534) != 0) _exit(1);
        const ProgramLock one(lock, 0), two(lock, 0);
        _exit(access(lock.c_str(), W_OK) != 0 && !one.taken() && two.taken() ? 0 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
}

TEST_F(StoreTest, ClearsWhatAKilledGameHasLeft) {
    put(FULL_SAVE);
    const std::string living = "." + std::to_string(getppid()) + ".tmp";
    for (const std::string& left : {std::string(".tmp"), std::string(".4194304.tmp"), living}) ASSERT_TRUE(write_file(path + left, "half a sa"));
    Store(path).get_save();
    EXPECT_EQ(on_disk(living), "half a sa") << "that one is being written";
    EXPECT_EQ(on_disk(".tmp"), "half a sa") << "that one is somebody else's";
    EXPECT_EQ(files().size(), 3u);

    for (const char* name : {"/notes", "/4194304", "/notes.4194304"}) {
        const std::string theirs = folder + name + ".tmp";
        ASSERT_TRUE(write_file(theirs, "half a sa"));
        Store(folder + name).get_save();
        EXPECT_TRUE(file_exists(theirs)) << theirs;
    }
}

// In a process of its own, since the limit holds for all of it.
TEST_F(StoreTest, FullDiskLeavesTheOldSave) {
    put(FULL_SAVE);
    const pid_t child = fork();
    if (child == 0) {
        std::signal(SIGXFSZ, SIG_IGN);
        const rlimit small{1000, RLIM_INFINITY};
        setrlimit(RLIMIT_FSIZE, &small);
        Store store(path);
        store.get_save().biscuits = 7;
        const bool refused = !store.save() && !store.saved() && on_disk() == FULL_SAVE && files().size() == 1;
        const rlimit none{RLIM_INFINITY, RLIM_INFINITY};
        setrlimit(RLIMIT_FSIZE, &none);
        store.frame(30);  // it is tried again after a while
        _exit(refused && store.finish() && store.saved() && read_save(on_disk(), 0, 0)->biscuits == 7 ? 0 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
    EXPECT_EQ(Store(path).get_save().biscuits, 7);
}

// Long and short documents in turn, so that a torn one would show.
[[noreturn]] void write_for_ever(const std::string& path, int written) {
    Store store(path);
    for (;;) {
        store.update([](Save& save) {
            save.biscuits++;
            save.album.title = std::string(size_t(save.biscuits) % 2 ? 200000 : 0, 'x');
        });
        if (write(written, "1", 1) != 1) _exit(1);
    }
}

TEST_F(StoreTest, AKilledWriteLeavesAWholeSave) {
    put(FULL_SAVE);
    Mulberry32 random{5};
    double last = Store(path).get_save().biscuits;
    for (int round = 0; round < 40; round++) {
        int written[2];
        ASSERT_EQ(pipe(written), 0);
        const pid_t child = fork();
        if (child == 0) write_for_ever(path, written[1]);
        char first;
        ASSERT_EQ(read(written[0], &first, 1), 1);
        usleep(useconds_t(random() * 10000));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        close(written[0]);
        close(written[1]);

        const auto save = read_save(on_disk(), 0, 0);
        ASSERT_TRUE(save) << "round " << round;
        ASSERT_GT(save->biscuits, last);
        ASSERT_EQ(save->bond.hearts, 4);
        last = save->biscuits;
    }
}

}  // namespace
}  // namespace tuft
