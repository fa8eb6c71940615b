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

// The system's own, on a disk that hangs, and where no thread can be had.
static std::atomic<bool> hangs = false;
extern "C" int rename(const char* from, const char* to) noexcept {
    for (int ms = 0; hangs && ms < 5000; ms++) usleep(1000);
    hangs = false;
    return renameat(AT_FDCWD, from, AT_FDCWD, to);
}
static bool no_threads = false;
extern "C" int pthread_create(pthread_t* thread, const pthread_attr_t* how, void* (*run)(void*), void* with) noexcept {
    static const auto create = reinterpret_cast<decltype(&pthread_create)>(dlsym(RTLD_NEXT, "pthread_create"));
    return no_threads ? EAGAIN : create(thread, how, run, with);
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

    void put(std::string_view text) { ASSERT_TRUE(write_file(path, text)); }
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

TEST_F(StoreTest, SetsUnreadableSavesAside) {
    for (const char* broken : {"{\"biscuits\":12", "[1,2]"}) {
        put(broken);
        Store store(path);
        EXPECT_EQ(store.get_save().biscuits, 10);
        EXPECT_EQ(on_disk(), broken);  // nothing is touched before the first write
        EXPECT_EQ(store.take_message(), "");
        EXPECT_TRUE(store.save());
        EXPECT_TRUE(store.save());
        EXPECT_TRUE(store.take_message().starts_with("Your save couldn't be read in full: the old one is kept as tuftwick.v1.json.bad"));
        EXPECT_EQ(store.take_message(), "") << "told once";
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
    for (int session = 0; session < 3; session++) {
        Store store(path);
        store.update([](Save& save) { save.biscuits++; });
        store.save();
        EXPECT_EQ(store.take_message(), "") << "nothing is damaged";
    }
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
        EXPECT_FALSE(add_room(store.get_save().den, store.get_save().inventory, "playroom")) << "the next start would drop it";
        EXPECT_TRUE(store.save());
        EXPECT_EQ(store.take_message().empty(), session > 0);
    }
    EXPECT_EQ(on_disk(".bad"), endless);
    EXPECT_EQ(files().size(), 2u);
}

TEST_F(StoreTest, FollowsALinkToAFile) {
    const std::string linked = folder + "/elsewhere/fip.json";
    fs::create_directories(folder + "/data");
    fs::create_directories(folder + "/elsewhere");
    fs::create_symlink("../elsewhere/fip.json", path);
    EXPECT_EQ(fs::weakly_canonical(lock_path_for(path)), fs::weakly_canonical(linked + ".lock"));
    for (const char* before : {"", FULL_SAVE, "half a sa"}) {  // the first one comes from a disk that isn't there yet
        if (*before) std::ofstream(linked) << before;
        Store(path).update([](Save& save) { save.biscuits = 77; });
        EXPECT_TRUE(fs::is_symlink(path));
        EXPECT_EQ(read_save(read_file(linked).value_or(""), 0, 0)->biscuits, 77);
    }
    EXPECT_EQ(read_file(linked + ".bad"), "half a sa");
    EXPECT_EQ(files().size(), 1u) << "the link alone";
}

TEST_F(StoreTest, ALinkToAFolderIsNoSave) {
    const std::string theirs = folder + "/holiday";
    fs::create_directories(theirs);
    fs::create_directories(folder + "/data");
    fs::create_symlink("../holiday", path);
    EXPECT_TRUE(Store(path).save());
    EXPECT_EQ(biscuits_on_disk(), 10);
    EXPECT_EQ(fs::read_symlink(path + ".bad"), "../holiday");
    EXPECT_TRUE(fs::is_directory(theirs) && fs::is_empty(theirs));
}

TEST_F(StoreTest, WritesBesideTheFrames) {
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
    EXPECT_TRUE(store.write_pending()) << "also what no frame has handed on";
    EXPECT_EQ(biscuits_on_disk(), 300);

    hangs = true;
    for (int i = 0; i < 5; i++) {
        store.mark_changed();
        store.end_frame(1.0 / 60);
    }
    EXPECT_TRUE(hangs.exchange(false)) << "no frame waits for the disk";
}

TEST_F(StoreTest, WritesWhereNoThreadCanBeHad) {
    put(FULL_SAVE);
    no_threads = true;
    {
        Store store(path);
        for (const double biscuits : {20, 30, 40}) {
            store.get_save().biscuits = biscuits;
            store.mark_changed();
            store.end_frame(1.0 / 60);
        }
        EXPECT_EQ(biscuits_on_disk(), 30) << "each in the next frame";
    }
    no_threads = false;
    EXPECT_EQ(biscuits_on_disk(), 40);
    EXPECT_EQ(files().size(), 1u);
}

TEST_F(StoreTest, KeepsWhatSomethingElseHasWritten) {
    Store store(path);
    store.update([](Save& save) { save.biscuits = 77; });
    store.save();
    const std::string before = on_disk();
    store.update([](Save& save) { save.biscuits = 78; });
    store.save();
    for (const std::string& theirs : {std::string(FULL_SAVE), before, std::string("half a sa"), std::string()}) {  // `before`: a backup was put back
        put(theirs);
        for (int i = 0; i < 3; i++) EXPECT_TRUE(store.save());
        EXPECT_EQ(on_disk(".other"), theirs);
        EXPECT_EQ(store.take_message(),
                  "Something else has written your save: that one is kept as tuftwick.v1.json.other");
    }
    put(on_disk());  // a sync tool brings the same text in another file
    fs::remove(path + ".other");
    EXPECT_TRUE(store.save());
    EXPECT_EQ(biscuits_on_disk(), 78);
    EXPECT_EQ(files().size(), 1u);
}

TEST_F(StoreTest, TwoGamesOnOneSaveLoseNothingButTheOthersLastWord) {
    put(FULL_SAVE);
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
    EXPECT_EQ(read_save(on_disk(".other"), 0, 0)->biscuits, 1009) << "the last that the second one found";
    EXPECT_EQ(read_save(on_disk(".other.2"), 0, 0)->biscuits, 2008) << "the last that the first one found";
    EXPECT_EQ(files().size(), 3u);
}

// As a long game in one window, while another one stays open behind it.
TEST_F(StoreTest, KeepsTheLastStateOfAnotherGameThatHasEnded) {
    put(FULL_SAVE);
    Store open(path);
    open.update([](Save& save) { save.biscuits = 4321; });
    open.save();
    {
        Store other(path);
        for (int win = 1; win <= 6; win++) {
            other.update([](Save& save) { save.biscuits += 12.5; });
            other.save();
            if (win == 3) open.save();
        }
    }
    for (int i = 0; i < 3; i++) open.save();
    EXPECT_EQ(read_save(on_disk(), 0, 0)->biscuits, 4321);
    EXPECT_EQ(read_save(on_disk(".other"), 0, 0)->biscuits, 4396);
}

TEST_F(StoreTest, OneGameHoldsTheLockUntilItIsKilled) {
    const std::string lock = path + ".lock";
    for (const int how : {SIGKILL, SIGHUP}) {
        int told[2];
        ASSERT_EQ(pipe(told), 0);
        const pid_t child = fork();
        if (child == 0) {
            const ProgramLock held(lock, 0);
            if (write(told[1], held.held_by_another() ? "1" : "0", 1) == 1) pause();
            _exit(0);
        }
        char taken = '?';
        ASSERT_EQ(read(told[0], &taken, 1), 1);
        EXPECT_EQ(taken, '0');
        EXPECT_TRUE(ProgramLock(lock, 0).held_by_another());
        kill(child, how);
        EXPECT_FALSE(ProgramLock(lock, 5000).held_by_another()) << "also while the last one is only just ending";
        waitpid(child, nullptr, 0);
        close(told[0]);
        close(told[1]);
    }
    const std::string nowhere = lock + "/lock";
    const ProgramLock one(nowhere, 0), two(nowhere, 0);
    EXPECT_FALSE(one.held_by_another() || two.held_by_another()) << "where nothing can be locked, everybody plays";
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
        _exit(access(lock.c_str(), W_OK) != 0 && !one.held_by_another() && two.held_by_another() ? 0 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
}

// In a process of its own, since the limit holds for all of it.
TEST_F(StoreTest, FullDiskLeavesTheOldSave) {
    for (const std::string& old : {std::string(FULL_SAVE), std::string("half a sa")}) {
        SCOPED_TRACE(old.substr(0, 9));
        const size_t kept = old.size() < 1000;  // there is room for a copy, but not for the save
        put(old);
        const pid_t child = fork();
        if (child == 0) {
            std::signal(SIGXFSZ, SIG_IGN);
            const rlimit small{1000, RLIM_INFINITY};
            setrlimit(RLIMIT_FSIZE, &small);
            Store store(path);
            store.get_save().biscuits = 7;
            const bool refused = !store.save() && !store.save() && !store.last_write_worked() && on_disk() == old && files().size() == 1 + kept;
            const rlimit none{RLIM_INFINITY, RLIM_INFINITY};
            setrlimit(RLIMIT_FSIZE, &none);
            store.end_frame(30);  // it is tried again after a while
            _exit(refused && store.write_pending() && store.last_write_worked() && biscuits_on_disk() == 7 ? 0 : 1);
        }
        int status = 0;
        waitpid(child, &status, 0);
        EXPECT_EQ(status, 0);
        EXPECT_EQ(Store(path).get_save().biscuits, 7);
    }
}

// Long and short documents in turn, so that a torn one would show.
[[noreturn]] void write_for_ever(const std::string& path, int written) {
    Store store(path);
    for (;;) {
        store.update([](Save& save) {
            save.biscuits++;
            save.album.title = std::string(size_t(save.biscuits) % 2 ? 200000 : 0, 'x');
        });
        store.save();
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
