#include "store/store.h"

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "base/random.h"
#include "platform/files.h"
#include "support/full_save.h"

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
    std::vector<std::string> files() { return list_folder(folder + "/data"); }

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
        EXPECT_TRUE(store.save());
        EXPECT_TRUE(store.save());
    }
    EXPECT_EQ(on_disk(".bad"), "{\"biscuits\":12");
    EXPECT_EQ(on_disk(".bad.2"), "[1,2]");
    EXPECT_EQ(files().size(), 3u);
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
        _exit(refused && store.save() && store.saved() ? 0 : 1);  // the next one tries again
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
        close(written[0]), close(written[1]);

        const auto save = read_save(on_disk(), 0, 0);
        ASSERT_TRUE(save) << "round " << round;
        ASSERT_GT(save->biscuits, last);
        ASSERT_EQ(save->bond.hearts, 4);
        last = save->biscuits;
    }
}

}  // namespace
}  // namespace tuft
