#include "store/store.h"

#include <dlfcn.h>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <filesystem>
#include <fstream>

#include "base/random.h"
#include "platform/files.h"
#include "rules/den/rooms.h"
#include "support/full_save.h"

// These two replace functions of the system, to simulate a disk that hangs, and a system that can't start threads.
static std::atomic<bool> disk_hangs = false;
extern "C" int rename(const char* from, const char* to) noexcept {
    for (int ms = 0; disk_hangs && ms < 5000; ms++) usleep(1000);
    disk_hangs = false;
    return renameat(AT_FDCWD, from, AT_FDCWD, to);
}
static bool threads_fail = false;
extern "C" int pthread_create(pthread_t* thread, const pthread_attr_t* attributes, void* (*function)(void*),
                              void* argument) noexcept {
    static const auto real_function = reinterpret_cast<decltype(&pthread_create)>(dlsym(RTLD_NEXT, "pthread_create"));
    return threads_fail ? EAGAIN : real_function(thread, attributes, function, argument);
}

namespace tuft {
namespace {

namespace fs = std::filesystem;

class StoreTest : public testing::Test {
protected:
    void SetUp() override {
        std::string name = (fs::temp_directory_path() / "tuftwick-XXXXXX").string();
        folder = mkdtemp(name.data());
        path = folder + "/data/tuftwick.v1.json";
    }
    void TearDown() override { fs::remove_all(folder); }

    void write_save_file(std::string_view text) { ASSERT_TRUE(write_file(path, text)); }
    std::string on_disk(const std::string& ending = "") { return read_file(path + ending).value_or("(no file)"); }
    double biscuits_on_disk() { return read_save(on_disk(), 0, 0).value_or(Save{}).biscuits; }
    std::vector<std::string> files() {
        std::vector<std::string> names;
        for (const auto& file : fs::directory_iterator(folder + "/data")) names.push_back(file.path().filename());
        return names;
    }

    std::string folder, path;
};

TEST_F(StoreTest, WritesOnlyWhenAsked) {
    Store store(path);
    EXPECT_EQ(store.get_save().biscuits, 10);
    EXPECT_FALSE(file_exists(path));
    store.update([](Save& save) { save.biscuits = 11; });
    store.save();
    EXPECT_EQ(Store(path).get_save().biscuits, 11);
    EXPECT_EQ(files(), (std::vector<std::string>{"tuftwick.v1.json"}));
}

TEST_F(StoreTest, KeepsACopyOfUnreadableSaves) {
    for (const char* broken : {"{\"biscuits\":12", "[1,2]"}) {
        write_save_file(broken);
        Store store(path);
        EXPECT_EQ(store.get_save().biscuits, 10);
        EXPECT_EQ(on_disk(), broken);  // nothing changes before the first write
        EXPECT_EQ(store.take_message(), "");
        EXPECT_TRUE(store.save());
        EXPECT_TRUE(store.save());
        EXPECT_TRUE(store.take_message().starts_with("Your save couldn't be read completely. The old file is kept as tuftwick.v1.json.bad"));
        EXPECT_EQ(store.take_message(), "") << "the message comes once";
    }
    EXPECT_EQ(on_disk(".bad"), "{\"biscuits\":12");
    EXPECT_EQ(on_disk(".bad.2"), "[1,2]");

    // A folder in place of the file can't be read. (Tests may run as root, who can read every file.)
    fs::remove(path);
    fs::create_directories(path + "/holiday");
    EXPECT_TRUE(Store(path).save());
    EXPECT_EQ(read_save(on_disk(), 0, 0)->biscuits, 10);
    EXPECT_TRUE(fs::is_directory(path + ".bad.3/holiday"));
    EXPECT_EQ(files().size(), 4u);
}

TEST_F(StoreTest, KeepsACopyOfANewerVersionsSave) {
    const std::string newer = R"({"schema":7,"biscuits":50.0,"wings":true})";
    write_save_file(newer);
    for (int session = 0; session < 3; session++) {
        Store store(path);
        store.update([](Save& save) { save.biscuits++; });
        store.save();
        EXPECT_EQ(store.take_message(), "") << "no message, because nothing is damaged";
    }
    EXPECT_EQ(on_disk(".newer"), newer);
    EXPECT_EQ(files().size(), 2u);  // only one copy, although the file still says that it is from a newer version
    EXPECT_NE(on_disk().find("\"wings\":true"), std::string::npos);
    EXPECT_EQ(Store(path).get_save().biscuits, 53);

    write_save_file(R"({"schema":7,"biscuits":60.0})");  // the player has used the newer version again
    Store(path).save();
    EXPECT_EQ(on_disk(".newer.2"), R"({"schema":7,"biscuits":60.0})");
}

TEST_F(StoreTest, KeepsACopyOfASaveWithTooManyRooms) {
    std::string rooms;
    for (int i = 0; i < 200; i++) {
        if (i > 0) rooms += ",";
        rooms += R"({"id":"r)" + std::to_string(i) + R"(","w":8,"h":8})";
    }
    const std::string original = R"({"schema":6,"biscuits":50.0,"den":{"rooms":[)" + rooms + "]}}";
    write_save_file(original);
    for (int session = 0; session < 2; session++) {
        Store store(path);
        EXPECT_EQ(store.get_save().den.rooms.size(), 8u);
        EXPECT_EQ(store.get_save().den.rooms.back().id, "r7");
        EXPECT_FALSE(add_room(store.get_save().den, store.get_save().inventory, "playroom")) << "the next start would drop the room";
        EXPECT_TRUE(store.save());
        EXPECT_EQ(store.take_message().empty(), session > 0);
    }
    EXPECT_EQ(on_disk(".bad"), original);
    EXPECT_EQ(files().size(), 2u);
}

TEST_F(StoreTest, FollowsALinkToAFile) {
    const std::string linked = folder + "/elsewhere/fip.json";
    fs::create_directories(folder + "/data");
    fs::create_directories(folder + "/elsewhere");
    fs::create_symlink("../elsewhere/fip.json", path);
    EXPECT_EQ(fs::weakly_canonical(lock_path_for(path)), fs::weakly_canonical(linked + ".lock"));
    for (const char* before : {"", FULL_SAVE, "half a sa"}) {  // at first the link leads nowhere
        if (*before) std::ofstream(linked) << before;
        Store(path).update([](Save& save) { save.biscuits = 77; });
        EXPECT_TRUE(fs::is_symlink(path));
        EXPECT_EQ(read_save(read_file(linked).value_or(""), 0, 0)->biscuits, 77);
    }
    EXPECT_EQ(read_file(linked + ".bad"), "half a sa");
    EXPECT_EQ(files().size(), 1u) << "only the link";
}

TEST_F(StoreTest, DoesNotFollowALinkToAFolder) {
    const std::string linked = folder + "/holiday";
    fs::create_directories(linked);
    fs::create_directories(folder + "/data");
    fs::create_symlink("../holiday", path);
    EXPECT_TRUE(Store(path).save());
    EXPECT_EQ(biscuits_on_disk(), 10);
    EXPECT_EQ(fs::read_symlink(path + ".bad"), "../holiday");
    EXPECT_TRUE(fs::is_directory(linked) && fs::is_empty(linked));
}

TEST_F(StoreTest, WritesInTheBackground) {
    Store store(path);
    for (int i = 0; i < 200; i++) {
        store.get_save().biscuits = i;
        store.mark_changed();
        store.end_frame(1.0 / 60);
    }
    EXPECT_TRUE(store.write_pending());
    EXPECT_EQ(biscuits_on_disk(), 199);
    store.get_save().biscuits = 300;
    store.mark_changed();
    EXPECT_TRUE(store.write_pending()) << "without an end_frame after the change";
    EXPECT_EQ(biscuits_on_disk(), 300);

    disk_hangs = true;
    for (int i = 0; i < 5; i++) {
        store.mark_changed();
        store.end_frame(1.0 / 60);
    }
    EXPECT_TRUE(disk_hangs.exchange(false)) << "a frame has waited for the disk";
}

TEST_F(StoreTest, WritesWithoutThreads) {
    write_save_file(FULL_SAVE);
    threads_fail = true;
    {
        Store store(path);
        for (const double biscuits : {20, 30, 40}) {
            store.get_save().biscuits = biscuits;
            store.mark_changed();
            store.end_frame(1.0 / 60);
        }
        EXPECT_EQ(biscuits_on_disk(), 30) << "each change is written in the next frame";
    }
    threads_fail = false;
    EXPECT_EQ(biscuits_on_disk(), 40);
    EXPECT_EQ(files().size(), 1u);
}

TEST_F(StoreTest, KeepsWhatOtherProgramsHaveWritten) {
    Store store(path);
    store.update([](Save& save) { save.biscuits = 77; });
    store.save();
    const std::string before = on_disk();
    store.update([](Save& save) { save.biscuits = 78; });
    store.save();
    // `before` is what this game itself has written earlier, as if the player had restored a backup.
    for (const std::string& foreign : {std::string(FULL_SAVE), before, std::string("half a sa"), std::string()}) {
        write_save_file(foreign);
        for (int i = 0; i < 3; i++) EXPECT_TRUE(store.save());
        EXPECT_EQ(on_disk(".other"), foreign);
        EXPECT_EQ(store.take_message(),
                  "Another program has changed your save file. Its version is kept as tuftwick.v1.json.other");
    }
    write_save_file(on_disk());  // a new file with the same text, as a sync program makes it
    fs::remove(path + ".other");
    EXPECT_TRUE(store.save());
    EXPECT_EQ(biscuits_on_disk(), 78);
    EXPECT_EQ(files().size(), 1u);
}

// Each of them overwrites the other's save. Both must keep a copy of what they found last.
TEST_F(StoreTest, TwoGamesWithOneSaveKeepCopiesOfEachOther) {
    write_save_file(FULL_SAVE);
    Store one(path), two(path);
    one.get_save();
    two.get_save();
    for (int i = 0; i < 10; i++) {
        one.update([&](Save& save) { save.biscuits = 1000 + i; });
        one.save();
        two.update([&](Save& save) { save.biscuits = 2000 + i; });
        two.save();
    }
    EXPECT_EQ(read_save(on_disk(), 0, 0)->biscuits, 2009);
    EXPECT_EQ(read_save(on_disk(".other"), 0, 0)->biscuits, 1009) << "the last save of `one` that `two` found";
    EXPECT_EQ(read_save(on_disk(".other.2"), 0, 0)->biscuits, 2008) << "the last save of `two` that `one` found";
    EXPECT_EQ(files().size(), 3u);
}

// The player plays for a while in a second window, closes it, and goes on in the first one.
TEST_F(StoreTest, KeepsTheLastSaveOfAnotherGameThatHasEnded) {
    write_save_file(FULL_SAVE);
    Store first(path);
    first.update([](Save& save) { save.biscuits = 4321; });
    first.save();
    {
        Store second(path);
        for (int win = 1; win <= 6; win++) {
            second.update([](Save& save) { save.biscuits += 12.5; });
            second.save();
            if (win == 3) first.save();
        }
    }
    for (int i = 0; i < 3; i++) first.save();
    EXPECT_EQ(read_save(on_disk(), 0, 0)->biscuits, 4321);
    EXPECT_EQ(read_save(on_disk(".other"), 0, 0)->biscuits, 4396);
}

TEST_F(StoreTest, LockIsReleasedWhenTheGameIsKilled) {
    const std::string lock = path + ".lock";
    for (const int signal : {SIGKILL, SIGHUP}) {
        int message[2];
        ASSERT_EQ(pipe(message), 0);
        const pid_t child = fork();
        if (child == 0) {
            const ProgramLock child_lock(lock, 0);
            if (write(message[1], child_lock.held_by_another() ? "1" : "0", 1) == 1) pause();
            _exit(0);
        }
        char was_held = '?';
        ASSERT_EQ(read(message[0], &was_held, 1), 1);
        EXPECT_EQ(was_held, '0');
        EXPECT_TRUE(ProgramLock(lock, 0).held_by_another());
        kill(child, signal);
        EXPECT_FALSE(ProgramLock(lock, 5000).held_by_another()) << "it has to wait until the child has ended";
        waitpid(child, nullptr, 0);
        close(message[0]);
        close(message[1]);
    }
    const std::string impossible = lock + "/lock";  // `lock` is a file, not a folder
    const ProgramLock one(impossible, 0), two(impossible, 0);
    EXPECT_FALSE(one.held_by_another() || two.held_by_another()) << "without a lock file, both games may run";
}

// Runs in a child process without root rights, because root may write to any file.
TEST_F(StoreTest, ReadOnlyLockFileWorks) {
    const std::string lock = folder + "/lock";
    ASSERT_TRUE(write_file(lock, ""));
    chmod(folder.c_str(), 0755);
    chmod(lock.c_str(), 0444);
    const pid_t child = fork();
    if (child == 0) {
        if (geteuid() == 0 && setuid(65534) != 0) _exit(1);
        const ProgramLock one(lock, 0), two(lock, 0);
        _exit(access(lock.c_str(), W_OK) != 0 && !one.held_by_another() && two.held_by_another() ? 0 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
}

// A limit for the size of files simulates a full disk. It applies to the whole process, so the test runs in a child process.
TEST_F(StoreTest, FullDiskLeavesTheOldSave) {
    for (const std::string& old : {std::string(FULL_SAVE), std::string("half a sa")}) {
        SCOPED_TRACE(old.substr(0, 9));
        const size_t copies = old.size() < 1000 ? 1 : 0;  // the short text still fits on the disk, but no new save
        write_save_file(old);
        const pid_t child = fork();
        if (child == 0) {
            std::signal(SIGXFSZ, SIG_IGN);
            const rlimit full{1000, RLIM_INFINITY};  // bytes
            setrlimit(RLIMIT_FSIZE, &full);
            Store store(path);
            store.get_save().biscuits = 7;
            const bool has_failed = !store.save() && !store.save() && !store.last_write_worked();
            const bool is_unchanged = on_disk() == old && files().size() == 1 + copies;
            const rlimit unlimited{RLIM_INFINITY, RLIM_INFINITY};
            setrlimit(RLIMIT_FSIZE, &unlimited);
            store.end_frame(30);  // enough time for the next attempt
            const bool has_recovered = store.write_pending() && store.last_write_worked() && biscuits_on_disk() == 7;
            _exit(has_failed && is_unchanged && has_recovered ? 0 : 1);
        }
        int status = 0;
        waitpid(child, &status, 0);
        EXPECT_EQ(status, 0);
        EXPECT_EQ(Store(path).get_save().biscuits, 7);
    }
}

// Writes long and short saves in turn, so that a mixture of two can't be valid. Sends a byte through the pipe after each.
[[noreturn]] void write_forever(const std::string& path, int pipe) {
    Store store(path);
    for (;;) {
        store.update([](Save& save) {
            save.biscuits++;
            save.album.title = std::string(size_t(save.biscuits) % 2 ? 200000 : 0, 'x');
        });
        store.save();
        if (write(pipe, "1", 1) != 1) _exit(1);
    }
}

TEST_F(StoreTest, KillingTheGameLeavesAValidSave) {
    write_save_file(FULL_SAVE);
    Mulberry32 random{5};
    double last_biscuits = Store(path).get_save().biscuits;
    for (int round = 0; round < 40; round++) {
        int written[2];
        ASSERT_EQ(pipe(written), 0);
        const pid_t child = fork();
        if (child == 0) write_forever(path, written[1]);
        char first;
        ASSERT_EQ(read(written[0], &first, 1), 1);
        usleep(useconds_t(random() * 10000));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        close(written[0]);
        close(written[1]);

        const auto save = read_save(on_disk(), 0, 0);
        ASSERT_TRUE(save) << "round " << round;
        ASSERT_GT(save->biscuits, last_biscuits);
        ASSERT_EQ(save->bond.hearts, 4);
        last_biscuits = save->biscuits;
    }
}

}  // namespace
}  // namespace tuft
