// The save file: when it is written, what happens to files that can't be read, and what survives a crash or a full
// disk.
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

// ---- functions that replace those of the system ----

// Simulates a disk that hangs: while `disk_hangs`, renaming a file takes up to five seconds. Then the disk works again,
// and `disk_hangs` becomes false.
static std::atomic<bool> disk_hangs = false;
extern "C" int rename(const char* from, const char* to) noexcept {
    constexpr int MAX_MS = 5000;
    for (int ms = 0; disk_hangs && ms < MAX_MS; ms++) usleep(1000);
    disk_hangs = false;
    return renameat(AT_FDCWD, from, AT_FDCWD, to);
}

// Simulates a system that can't start threads.
static bool threads_fail = false;
extern "C" int pthread_create(pthread_t* thread, const pthread_attr_t* attributes, void* (*function)(void*),
                              void* argument) noexcept {
    static const auto real_function = reinterpret_cast<decltype(&pthread_create)>(dlsym(RTLD_NEXT, "pthread_create"));
    return threads_fail ? EAGAIN : real_function(thread, attributes, function, argument);
}

namespace tuft {
namespace {

namespace fs = std::filesystem;

constexpr const char* TORN_SAVE = "half a sa";  // a file that was only written in part
constexpr double FRAME = 1.0 / 60;              // seconds
constexpr double BISCUITS_AT_START = 10;        // in a new game

// Returns nullopt if the text isn't a valid save.
std::optional<Save> parse_save(const std::string& text) {
    constexpr double now = 0;  // The time and the seed are only for parts that are missing in the text.
    constexpr uint32_t seed = 0;
    return read_save(text, now, seed);
}

// Returns the biscuits in the text of a save, which must be valid.
double biscuits_in(const std::string& save_text) {
    const auto save = parse_save(save_text);
    EXPECT_TRUE(save) << "invalid save: " << save_text.substr(0, 80);
    return save ? save->biscuits : NAN;
}

// Runs a function in a new child process. Returns whether the function returned true.
bool succeeds_in_child_process(const std::function<bool()>& function) {
    const pid_t child = fork();
    if (child == 0) _exit(function() ? 0 : 1);
    int status = 0;
    waitpid(child, &status, 0);
    return status == 0;
}

class StoreTest : public testing::Test {
protected:
    void SetUp() override {
        std::string name = (fs::temp_directory_path() / "tuftwick-XXXXXX").string();
        folder = mkdtemp(name.data());
        path = folder + "/data/tuftwick.v1.json";
    }
    void TearDown() override { fs::remove_all(folder); }

    void write_save_file(std::string_view text) { ASSERT_TRUE(write_file(path, text)); }
    // Returns the contents of the save file, or of a copy such as ".bad".
    std::string on_disk(const std::string& ending = "") { return read_file(path + ending).value_or("(no file)"); }
    double biscuits_on_disk(const std::string& ending = "") { return biscuits_in(on_disk(ending)); }
    // Returns the names of all files in the folder of the save.
    std::vector<std::string> files() {
        std::vector<std::string> names;
        for (const auto& file : fs::directory_iterator(folder + "/data")) names.push_back(file.path().filename());
        return names;
    }

    std::string folder, path;
};

TEST_F(StoreTest, WritesNothingBeforeItIsAskedTo) {
    Store store(path);
    EXPECT_EQ(store.get_save().biscuits, BISCUITS_AT_START);
    EXPECT_FALSE(file_exists(path));
    store.update([](Save& save) { save.biscuits = 11; });
    store.save();
    EXPECT_EQ(Store(path).get_save().biscuits, 11);
    EXPECT_EQ(files(), (std::vector<std::string>{"tuftwick.v1.json"}));
}

TEST_F(StoreTest, KeepsACopyOfUnreadableSaves) {
    const char *torn = "{\"biscuits\":12", *no_save = "[1,2]";
    for (const char* unreadable : {torn, no_save}) {
        write_save_file(unreadable);
        Store store(path);
        EXPECT_EQ(store.get_save().biscuits, BISCUITS_AT_START) << "a new game must begin";
        EXPECT_EQ(on_disk(), unreadable) << "nothing may change before the first write";
        EXPECT_EQ(store.take_message(), "") << "no copy has been made yet";
        EXPECT_TRUE(store.save());
        EXPECT_TRUE(store.save());
        EXPECT_TRUE(store.take_message().starts_with(
            "Your save couldn't be read completely. The old file is kept as tuftwick.v1.json.bad"));
        EXPECT_EQ(store.take_message(), "") << "the player must see the message only once";
    }
    EXPECT_EQ(on_disk(".bad"), torn);
    EXPECT_EQ(on_disk(".bad.2"), no_save);
}

// The folder stands for any save that exists but can't be read. A file without read permission wouldn't do, because the
// tests may run as root, who can read every file.
TEST_F(StoreTest, KeepsAFolderThatHasTheNameOfTheSave) {
    fs::create_directories(path + "/holiday");
    EXPECT_TRUE(Store(path).save());
    EXPECT_EQ(biscuits_on_disk(), BISCUITS_AT_START);
    EXPECT_TRUE(fs::is_directory(path + ".bad/holiday"));
    EXPECT_EQ(files().size(), 2u);
}

TEST_F(StoreTest, KeepsACopyOfANewerVersionsSave) {
    const std::string newer = R"({"schema":7,"biscuits":50.0,"wings":true})";
    const std::string even_newer = R"({"schema":7,"biscuits":60.0})";
    write_save_file(newer);
    constexpr int SESSIONS = 3;
    for (int session = 0; session < SESSIONS; session++) {
        Store store(path);
        store.update([](Save& save) { save.biscuits++; });
        store.save();
        EXPECT_EQ(store.take_message(), "") << "no message, because nothing is damaged";
    }
    EXPECT_EQ(on_disk(".newer"), newer);
    EXPECT_EQ(files().size(), 2u) << "one copy is enough, although the save still says that it is from version 7";
    EXPECT_NE(on_disk().find("\"wings\":true"), std::string::npos) << "values of the newer version must be kept";
    EXPECT_EQ(Store(path).get_save().biscuits, 50 + SESSIONS);

    write_save_file(even_newer);  // the player has used the newer version again
    Store(path).save();
    EXPECT_EQ(on_disk(".newer.2"), even_newer);
}

TEST_F(StoreTest, KeepsACopyOfASaveWithTooManyRooms) {
    constexpr size_t MAX_ROOMS = 8, TOO_MANY_ROOMS = 200;
    std::string rooms;
    for (size_t i = 0; i < TOO_MANY_ROOMS; i++) {
        if (i > 0) rooms += ",";
        rooms += R"({"id":"r)" + std::to_string(i) + R"(","w":8,"h":8})";
    }
    const std::string original = R"({"schema":6,"biscuits":50.0,"den":{"rooms":[)" + rooms + "]}}";
    write_save_file(original);
    for (int session = 0; session < 2; session++) {
        Store store(path);
        EXPECT_EQ(store.get_save().den.rooms.size(), MAX_ROOMS);
        EXPECT_EQ(store.get_save().den.rooms.back().id, "r7") << "the first eight rooms must be kept";
        const bool has_added_room = add_room(store.get_save().den, store.get_save().inventory, "playroom");
        EXPECT_FALSE(has_added_room) << "the next start would drop the room";
        EXPECT_TRUE(store.save());
        const bool is_first_session = session == 0, has_message = !store.take_message().empty();
        EXPECT_EQ(has_message, is_first_session) << "the player must be told once";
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
    constexpr const char* no_file = nullptr;
    for (const char* contents : {no_file, FULL_SAVE, TORN_SAVE}) {
        if (contents) std::ofstream(linked) << contents;
        Store(path).update([](Save& save) { save.biscuits = 77; });
        EXPECT_TRUE(fs::is_symlink(path));
        EXPECT_EQ(biscuits_in(read_file(linked).value_or("")), 77);
    }
    EXPECT_EQ(read_file(linked + ".bad"), TORN_SAVE);
    EXPECT_EQ(files().size(), 1u) << "only the link";
}

TEST_F(StoreTest, DoesNotFollowALinkToAFolder) {
    const std::string linked = folder + "/holiday";
    fs::create_directories(linked);
    fs::create_directories(folder + "/data");
    fs::create_symlink("../holiday", path);
    EXPECT_TRUE(Store(path).save());
    EXPECT_EQ(biscuits_on_disk(), BISCUITS_AT_START);
    EXPECT_EQ(fs::read_symlink(path + ".bad"), "../holiday");
    EXPECT_TRUE(fs::is_directory(linked) && fs::is_empty(linked));
}

TEST_F(StoreTest, WritesTheLatestChange) {
    Store store(path);
    for (int biscuits = 0; biscuits < 200; biscuits++) {
        store.get_save().biscuits = biscuits;
        store.mark_changed();
        store.end_frame(FRAME);
    }
    EXPECT_TRUE(store.write_pending());
    EXPECT_EQ(biscuits_on_disk(), 199);

    store.get_save().biscuits = 300;
    store.mark_changed();
    EXPECT_TRUE(store.write_pending()) << "the frame of the change hasn't ended yet";
    EXPECT_EQ(biscuits_on_disk(), 300);
}

TEST_F(StoreTest, NoFrameWaitsForTheDisk) {
    Store store(path);
    disk_hangs = true;
    for (int frame = 0; frame < 5; frame++) {
        store.mark_changed();
        store.end_frame(FRAME);
    }
    const bool disk_still_hangs = disk_hangs.exchange(false);
    EXPECT_TRUE(disk_still_hangs) << "a frame has waited for the disk";
}

TEST_F(StoreTest, WritesWithoutThreads) {
    write_save_file(FULL_SAVE);
    threads_fail = true;
    {
        Store store(path);
        for (const double biscuits : {20, 30, 40}) {
            store.get_save().biscuits = biscuits;
            store.mark_changed();
            store.end_frame(FRAME);
        }
        EXPECT_EQ(biscuits_on_disk(), 30) << "each change is written in the next frame";
    }
    threads_fail = false;
    EXPECT_EQ(biscuits_on_disk(), 40) << "the last change is written when the store is closed";
    EXPECT_EQ(files().size(), 1u);
}

TEST_F(StoreTest, KeepsWhatOtherProgramsHaveWritten) {
    Store store(path);
    store.update([](Save& save) { save.biscuits = 77; });
    store.save();
    const std::string backup = on_disk();  // a save of this game, which the player restores below
    store.update([](Save& save) { save.biscuits = 78; });
    store.save();
    const std::string empty_file;
    for (const std::string& foreign : {std::string(FULL_SAVE), backup, std::string(TORN_SAVE), empty_file}) {
        write_save_file(foreign);
        for (int i = 0; i < 3; i++) EXPECT_TRUE(store.save());
        EXPECT_EQ(on_disk(".other"), foreign) << "saving repeatedly must not replace the copy";
        EXPECT_EQ(store.take_message(),
                  "Another program has changed your save file. Its version is kept as tuftwick.v1.json.other");
    }
    fs::remove(path + ".other");
    const auto replace_save_by_file_with_same_text = [&] { write_save_file(on_disk()); };  // as sync programs do
    replace_save_by_file_with_same_text();
    EXPECT_TRUE(store.save());
    EXPECT_EQ(biscuits_on_disk(), 78);
    EXPECT_EQ(files().size(), 1u) << "a file with the same text needs no copy";
}

// Two games that are open at the same time overwrite each other's save. Each must keep a copy of the other game's last
// save.
TEST_F(StoreTest, TwoGamesWithOneSaveKeepCopiesOfEachOther) {
    write_save_file(FULL_SAVE);
    Store first_game(path), second_game(path);
    first_game.get_save();
    second_game.get_save();
    // The games save in turn. The number of biscuits says which game has written a save, and in which round.
    constexpr int FIRST_GAME = 1000, SECOND_GAME = 2000, LAST_ROUND = 9;
    for (int round = 0; round <= LAST_ROUND; round++) {
        first_game.update([&](Save& save) { save.biscuits = FIRST_GAME + round; });
        first_game.save();
        second_game.update([&](Save& save) { save.biscuits = SECOND_GAME + round; });
        second_game.save();
    }
    const char *const copy_by_second_game = ".other", *const copy_by_first_game = ".other.2";
    EXPECT_EQ(biscuits_on_disk(), SECOND_GAME + LAST_ROUND);
    EXPECT_EQ(biscuits_on_disk(copy_by_second_game), FIRST_GAME + LAST_ROUND);
    EXPECT_EQ(biscuits_on_disk(copy_by_first_game), SECOND_GAME + LAST_ROUND - 1)
        << "when the first game saved in the last round, it found the second game's save of the round before";
    EXPECT_EQ(files().size(), 3u);
}

// The player plays for a while in a second window, closes it, and goes on in the first one.
TEST_F(StoreTest, KeepsTheLastSaveOfAnotherGameThatHasEnded) {
    constexpr double BISCUITS_IN_FIRST_WINDOW = 4321, BISCUITS_FOR_WINNING = 12.5;
    constexpr int WINS_IN_SECOND_WINDOW = 6;
    write_save_file(FULL_SAVE);
    Store first_window(path);
    first_window.update([](Save& save) { save.biscuits = BISCUITS_IN_FIRST_WINDOW; });
    first_window.save();
    {
        Store second_window(path);
        for (int win = 1; win <= WINS_IN_SECOND_WINDOW; win++) {
            second_window.update([](Save& save) { save.biscuits += BISCUITS_FOR_WINNING; });
            second_window.save();
            const bool is_halfway = win == WINS_IN_SECOND_WINDOW / 2;
            if (is_halfway) first_window.save();
        }
    }
    for (int i = 0; i < 3; i++) first_window.save();
    EXPECT_EQ(biscuits_on_disk(), BISCUITS_IN_FIRST_WINDOW);
    EXPECT_EQ(biscuits_on_disk(".other"), BISCUITS_IN_FIRST_WINDOW + WINS_IN_SECOND_WINDOW * BISCUITS_FOR_WINNING)
        << "the copy must have the biscuits of all wins";
}

// ---- the lock, by which a game finds out that another one is open ----

// Takes the lock, as a game does when it starts. Sends a byte through the pipe: '1' if another game already held the
// lock, '0' if not. Then waits to be killed. Must run in a child process.
[[noreturn]] void hold_lock_until_killed(const std::string& lock, int pipe_end) {
    const ProgramLock child_lock(lock, 0);
    if (write(pipe_end, child_lock.held_by_another() ? "1" : "0", 1) == 1) pause();
    _exit(0);
}

TEST_F(StoreTest, LockIsReleasedWhenTheGameIsKilled) {
    constexpr int DONT_WAIT = 0, WAIT_FIVE_SECONDS = 5000;  // milliseconds to wait for the lock
    const std::string lock = path + ".lock";
    for (const int signal : {SIGKILL, SIGHUP}) {
        int pipe_ends[2];
        ASSERT_EQ(pipe(pipe_ends), 0);
        const auto [reading_end, writing_end] = pipe_ends;
        const pid_t child = fork();
        if (child == 0) hold_lock_until_killed(lock, writing_end);
        char was_held = '?';
        ASSERT_EQ(read(reading_end, &was_held, 1), 1);
        EXPECT_EQ(was_held, '0');

        EXPECT_TRUE(ProgramLock(lock, DONT_WAIT).held_by_another());
        kill(child, signal);
        EXPECT_FALSE(ProgramLock(lock, WAIT_FIVE_SECONDS).held_by_another())
            << "the lock must become free when the child has ended";
        waitpid(child, nullptr, 0);
        close(reading_end);
        close(writing_end);
    }
}

TEST_F(StoreTest, WithoutALockFileSeveralGamesMayRun) {
    ASSERT_TRUE(write_file(folder + "/file", ""));
    const std::string impossible_path = folder + "/file/lock";  // "file" isn't a folder
    const ProgramLock first(impossible_path, 0), second(impossible_path, 0);
    EXPECT_FALSE(first.held_by_another());
    EXPECT_FALSE(second.held_by_another());
}

// Runs in a child process without root rights, because root may write to any file.
TEST_F(StoreTest, ReadOnlyLockFileWorks) {
    constexpr uid_t NOBODY = 65534;
    const std::string lock = folder + "/lock";
    ASSERT_TRUE(write_file(lock, ""));
    chmod(folder.c_str(), 0755);
    chmod(lock.c_str(), 0444);
    EXPECT_TRUE(succeeds_in_child_process([&] {
        if (geteuid() == 0 && setuid(NOBODY) != 0) return false;
        const bool is_read_only = access(lock.c_str(), W_OK) != 0;
        const ProgramLock first(lock, 0), second(lock, 0);
        return is_read_only && !first.held_by_another() && second.held_by_another();
    }));
}

// ---- full disks and crashes ----

void limit_file_size(rlim_t bytes) {
    const rlimit limit{bytes, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &limit);
}

// Simulates a full disk: from now on, this process can't write any file as large as a save.
void fill_disk() {
    std::signal(SIGXFSZ, SIG_IGN);  // Without this, the system would end a process that writes a larger file.
    constexpr rlim_t LESS_THAN_A_SAVE = 1000;
    limit_file_size(LESS_THAN_A_SAVE);
}

void free_disk() { limit_file_size(RLIM_INFINITY); }

// Runs in child processes, because fill_disk() affects the whole process.
TEST_F(StoreTest, FullDiskLeavesTheOldSave) {
    const struct {
        const char* what;
        std::string old_save;
        size_t copies_made;  // 1 if the game copies the old save, because it can't read it
    } CASES[] = {
        {"a valid save", FULL_SAVE, 0},
        {"a torn save", TORN_SAVE, 1},  // so short that its copy still fits on the full disk
    };
    for (const auto& [what, old_save, copies_made] : CASES) {
        SCOPED_TRACE(what);
        write_save_file(old_save);
        EXPECT_TRUE(succeeds_in_child_process([&, &old_save = old_save, &copies_made = copies_made] {
            fill_disk();
            Store store(path);
            store.get_save().biscuits = 7;
            const bool has_failed = !store.save() && !store.save() && !store.last_write_worked();
            const bool is_unchanged = on_disk() == old_save && files().size() == 1 + copies_made;

            free_disk();
            constexpr double SECONDS_UNTIL_NEXT_ATTEMPT = 30;
            store.end_frame(SECONDS_UNTIL_NEXT_ATTEMPT);
            const bool has_recovered = store.write_pending() && store.last_write_worked() && biscuits_on_disk() == 7;
            return has_failed && is_unchanged && has_recovered;
        }));
        EXPECT_EQ(Store(path).get_save().biscuits, 7);
    }
}

// Writes long and short saves in turn, so that a mixture of two saves can't be valid. Sends a byte through the pipe
// after each save.
[[noreturn]] void write_saves_until_killed(const std::string& path, int pipe_end) {
    Store store(path);
    for (;;) {
        store.update([](Save& save) {
            save.biscuits++;
            const bool is_long = size_t(save.biscuits) % 2 == 1;
            save.album.title = std::string(is_long ? 200000 : 0, 'x');
        });
        store.save();
        if (write(pipe_end, "1", 1) != 1) _exit(1);
    }
}

TEST_F(StoreTest, KillingTheGameLeavesAValidSave) {
    write_save_file(FULL_SAVE);
    Mulberry32 random{5};
    double last_biscuits = Store(path).get_save().biscuits;
    for (int round = 0; round < 40; round++) {
        int pipe_ends[2];
        ASSERT_EQ(pipe(pipe_ends), 0);
        const auto [reading_end, writing_end] = pipe_ends;
        const pid_t child = fork();
        if (child == 0) write_saves_until_killed(path, writing_end);
        char first_byte;
        ASSERT_EQ(read(reading_end, &first_byte, 1), 1) << "the child must have written a save";
        const double random_ms = random() * 10;
        usleep(useconds_t(random_ms * 1000));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        close(reading_end);
        close(writing_end);

        const auto save = parse_save(on_disk());
        ASSERT_TRUE(save) << "round " << round;
        ASSERT_GT(save->biscuits, last_biscuits) << "the child counts its saves in biscuits";
        ASSERT_EQ(save->bond.hearts, 4) << "values that didn't change must be there as well";
        last_biscuits = save->biscuits;
    }
}

}  // namespace
}  // namespace tuft
