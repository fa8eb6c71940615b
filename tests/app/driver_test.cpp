// Requests of programs that drive the game, and the options on the command line.
#include "app/player.h"

#include <sys/wait.h>

#include <cstdio>

#include "app/pages.h"
#include "base/random.h"
#include "platform/renderer.h"

namespace tuft {
namespace {

// Checks that the game answers JSON requests line by line, obeys its command line and gives back
// what it used. Tests that build a Player run the app inside their own process; two others start
// the built program through a shell and judge it by exit code, output and files. The fixture's
// folder outlives a single Player, so a second start in the same test can find what the first one
// left, unless the test clears the folder. The tests of GPU objects compare counts between rounds
// and don't expect fixed numbers.
class DriverTest : public GameTest {
protected:
    // Returns the path of the game's program, which is built beside the tests.
    static std::string program() {
        // On Linux this link leads to the running test binary, so the result doesn't depend on the
        // working directory.
        return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "tuftwick";
    }
};

// A refusal must be a JSON object with "ok" false and a reason in "why". One Player takes all
// lines in turn, so damage done by one line can show up in the answers to later ones.
TEST_F(DriverTest, RefusesEveryWrongLineAndGoesOn) {
    std::vector<std::string> lines = {
        // lines that aren't requests
        "", " ", "null", "[]", "7", "\"do\"", "quit",
        "{", "{\"do\"}", "{\"do\":}", "{\"do\":7}", "{\"do\":\"dance\"}", "{\"do\":[\"quit\"]}",
        // pages
        R"({"do":"open"})", R"({"do":"open","page":7})", R"({"do":"open","page":"attic"})",
        R"({"do":"open","page":"play","params":[1]})", R"({"do":"open","page":"play","params":{"game":{}}})",
        // time
        R"({"do":"frames","n":-1})", R"({"do":"frames","n":1e99})", R"({"do":"frames","n":"60"})",
        R"({"do":"frames","ms":-5})", R"({"do":"frames","draw":1})",
        R"({"do":"now"})", R"({"do":"now","ms":-1})", R"({"do":"now","ms":"today"})",
        // operations
        R"({"do":"call"})", R"({"do":"call","on":"page"})", R"({"do":"call","on":"moon","op":"state"})",
        R"({"do":"call","on":"page","op":"fly"})", R"({"do":"call","on":"game","op":"state"})",
        R"({"do":"call","on":"page","op":"state","args":7})",
        // fingers and keys
        R"({"do":"press"})", R"({"do":"press","id":""})", R"({"do":"press","id":"nowhere"})",
        R"({"do":"press","id":null})",
        R"({"do":"touch"})", R"({"do":"touch","phase":"poke","x":1,"y":1})", R"({"do":"touch","phase":"down","x":1})",
        R"({"do":"touch","phase":"down","x":1e300,"y":1})", R"({"do":"touch","phase":"down","x":1,"y":1,"id":-3})",
        R"({"do":"wheel","x":1,"y":1})", R"({"do":"pinch","x":1,"y":1,"factor":0})",
        R"({"do":"pinch","x":1,"y":1,"factor":-1})",
        R"({"do":"key"})", R"({"do":"key","key":"a","down":"yes"})", R"({"do":"type","text":7})",
        // the window
        R"({"do":"focus","on":"off"})", R"({"do":"sleep","on":0})",
        R"({"do":"resize","w":-720,"h":1280})", R"({"do":"resize","w":720})", R"({"do":"resize","w":1,"h":960})",
        R"({"do":"resize","w":1e9,"h":1e9})", R"({"do":"safe","top":-1})",
        // files
        R"({"do":"shot"})", R"({"do":"shot","file":"/proc/nowhere/all.png"})",
        R"({"do":"record","file":"/proc/nowhere/all.wav"})",
        // lines that are much too long, or nested much too deep
        std::string(10'000'000, 'x'), "{\"do\":\"type\",\"text\":\"" + std::string(10'000'000, 'x') + "\"}",
        std::string(100'000, '['), std::string(5000, '\0'),
    };
    // Valid requests in which one byte is replaced by a character that is invalid in JSON.
    Mulberry32 random{7};
    // These must be valid before the change below. Otherwise a refusal wouldn't show that the
    // replaced byte was noticed.
    const std::string valid_requests[] = {
        R"({"do":"frames","n":1})", R"({"do":"touch","phase":"down","x":1,"y":1})", R"({"do":"controls"})"};
    // The three requests take turns, 20 damaged copies of each. The fixed seed damages the same
    // places in each run.
    for (int i = 0; i < 60; i++) {
        std::string line = valid_requests[i % 3];
        // JSON allows this control character neither inside a string nor between tokens, so the
        // line is invalid wherever it lands. A draw of 0.5 on the first request, which has 21
        // characters, gives index 10 and replaces the "m" of "frames".
        line[size_t(random() * line.size())] = '\x01';
        lines.push_back(line);
    }

    Player p;
    for (const std::string& line : lines) {
        const Json answer = parse_json(p.driver->answer(line));
        // An assertion that stops the test, because the checks below look up keys in the answer.
        // The message is cut to 80 characters, as some lines have ten million.
        ASSERT_TRUE(answer.is_object()) << line.substr(0, 80);
        EXPECT_EQ(answer["ok"], false) << line.substr(0, 80);
        EXPECT_TRUE(truthy(answer["why"])) << line.substr(0, 80);
    }
    // The refused lines must also have had no effect: the app still runs, and no refused "open"
    // has led away from the den.
    EXPECT_FALSE(p.app->has_ended());
    EXPECT_TRUE(p.sees("Biscuit's den"));
}

TEST_F(DriverTest, TheSameSeedAndClockGiveTheSamePicture) {
    const auto screenshot_of_new_start = [&](const char* name) {
        // No slash is added, so the picture lies beside the folder and not in it. That is why it
        // is removed by name below.
        const std::string file = folder.string() + name;
        Player p;
        p.frames(400);
        p.ask({{"do", "shot"}, {"file", file}});
        // A missing file becomes an empty string. Two of those would be equal, so the size is
        // checked before the comparison.
        const std::string content = read_file(file).value_or("");
        std::filesystem::remove(file);
        return content;
    };
    // Declarators are initialised from left to right, so the first Player is gone before the
    // second one starts.
    const std::string first = screenshot_of_new_start("one.png"), second = screenshot_of_new_start("two.png");
    EXPECT_GT(first.size(), 1000u) << "the file must contain a picture";
    // EXPECT_EQ would print the bytes of both pictures on failure.
    EXPECT_TRUE(first == second);
}

TEST_F(DriverTest, TheSameSeedGivesTheSameNewGame) {
    // Without the folder, the start can't load the save of the round before. The result is copied
    // out before the temporary Player is destroyed.
    const auto save_of_new_game = [&] {
        std::filesystem::remove_all(folder);
        return Player().save();
    };
    const Json first = save_of_new_game();
    const auto draw_a_random_number = [] { system_random(); };
    draw_a_random_number();
    EXPECT_EQ(first, save_of_new_game()) << "random numbers that were drawn before the start must not matter";
}

TEST_F(DriverTest, AMistypedPageOpensTheDen) {
    // The misspelling is the point of the test; corrected, the option would name a real page.
    Player p({"--page=craetor"});
    EXPECT_EQ(p.app->router.page, "den");
    EXPECT_TRUE(p.sees("houseBtn"));
}

TEST_F(DriverTest, ThePlaceholderNamesTheMissingPage) {
    const std::pair<const char*, const char*> CASES[] = {
        {"creator", "Biscuit: the Fip creator is coming in the next build"},
        {"play", "Biscuit: play is coming in the next build"},
    };
    Player p;
    for (const auto& [page, message] : CASES) {
        constexpr bool fade = false;
        // The null entry stands for a page that is known but has no function to build it, which
        // makes the router fall back on make_placeholder. This router draws into the app's own
        // root view, so p.sees() finds the message there.
        Router router_without_page(p.app->root_view, {{page, nullptr}}, make_placeholder);
        // Without a fade, one frame is enough for the message to be found.
        router_without_page.go(page, {}, fade);
        p.frames(1);
        EXPECT_TRUE(p.sees(message)) << page;
    }
}

TEST_F(DriverTest, ClosedPagesFreeTheirGpuObjects) {
    Player p({"--size=180x320"});
    // Opens two levels, each followed by the den, and counts while the den is shown. What the den
    // itself uses is therefore part of each count.
    const auto open_and_close_pages = [&] {
        for (int level = 0; level < 2; level++) {
            p.open_page("play", {{"game", "drip"}, {"level", level}});
            p.draw_frames(30);
            p.open_page("den");
            p.draw_frames(10);
        }
        return gpu_object_count();
    };
    // The first round sets the limit, so objects that are kept after their first use don't count
    // as a leak. The last count follows five more rounds with ten play pages: one object lost per
    // page would put it 10 above the limit.
    const int objects_after_first_time = open_and_close_pages();
    for (int i = 0; i < 4; i++) open_and_close_pages();
    EXPECT_LE(open_and_close_pages(), objects_after_first_time);
}

TEST_F(DriverTest, ResizingTheWindowFreesOldGpuObjects) {
    Player p({"--size=180x320"});
    p.draw_frames(30);
    p.press("bookBtn");
    p.draw_frames(60);
    const auto resize_and_draw = [&](int w) {
        p.resize_window(w, 320);
        p.draw_frames(30);
        return gpu_object_count();
    };
    // The limit is taken after a resize, not at the start. Each width differs from the one before,
    // so each call really changes the window. One object lost per resize would make the last count
    // 3 too high.
    const int objects_after_first_time = resize_and_draw(172);
    for (const int w : {174, 176}) resize_and_draw(w);
    EXPECT_LE(resize_and_draw(178), objects_after_first_time);
}

TEST_F(DriverTest, TheProgramAnswersLineByLineUntilItQuits) {
    const std::string output_file = folder.string() + ".out";
    // The single quotes keep paths with spaces whole in the shell. XDG_DATA_HOME keeps the
    // program's data inside the test's folder.
    const std::string command =
        "XDG_DATA_HOME='" + folder.string() + "' '" + program() + "' --drive --size=270x480 >'" + output_file + "'";
    // popen() connects one direction only, here the program's input. Its output has to go through
    // a file.
    FILE* input = popen(command.c_str(), "w");
    ASSERT_TRUE(input);
    std::fputs("{\"do\":\"frames\",\"n\":2}\n"
               "nonsense\n"
               "{\"do\":\"quit\"}\n"
               "{\"do\":\"frames\"}\n",
               input);
    // Closes the program's input and waits until it has ended. The output file is complete only
    // after this.
    const int status = pclose(input);
    EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0);
    const std::string answers = read_file(output_file).value_or("");
    std::filesystem::remove(output_file);
    // Four lines go in and three answers come out, in the same order. The wrong line gets an error
    // and doesn't stop the program.
    EXPECT_EQ(answers, "{\"ok\":true,\"value\":null}\n"
                       "{\"ok\":false,\"why\":\"the line isn't a JSON object\"}\n"
                       "{\"ok\":true,\"value\":null}\n")
        << "the request after \"quit\" gets no answer";
}

TEST_F(DriverTest, TheBoxDemoPrintsWhereTheFipIs) {
    // Must come before the Player, so that text printed during the start is captured too.
    testing::internal::CaptureStderr();
    Player p({"--page=spike_den", "--demo-box"});
    p.frames(600);
    // The text must match to the digit, so a change to how the Fip or the box moves in this demo
    // can require new numbers here.
    EXPECT_NE(testing::internal::GetCapturedStderr().find("final fip y=778 box=(408, 792)\n"), std::string::npos);
    EXPECT_TRUE(p.app->has_ended());
}

// ---- the option --save=FILE ----

TEST_F(DriverTest, EveryPageUsesTheSaveFromTheCommandLine) {
    const std::string usual_file = save_file(), kids_file = folder / "kid.json";
    const auto start_and_close_game = [] { Player(); };
    start_and_close_game();  // writes the usual save file
    const std::string usual_save = read_file(usual_file).value_or("");
    const Save kids_save = new_save(START_TIME, 7);
    ASSERT_TRUE(write_file(kids_file, save_text(kids_save)));

    const std::string save_option = "--save=" + kids_file;
    // Follows the file from start to start. If a new save holds 10 biscuits, the five pages must
    // find 10, 11, 12, 13 and 14, and the file ends with 15.
    double expected_biscuits = kids_save.biscuits;
    for (const char* page : {"--page=house", "--page=den", "--page=creator", "--page=shelf", "--page=play"}) {
        Player p({page, save_option.c_str()});
        EXPECT_EQ(p.save()["biscuits"], expected_biscuits) << page;
        p.frames(200);
        // Leaves a trace that the next start must find. A page that used another save would break
        // the count.
        p.app->store.update([](Save& save) { save.biscuits++; });
        expected_biscuits++;
    }
    EXPECT_EQ(load_save(kids_file).biscuits, expected_biscuits);
    // read_file() returns an optional, and an empty one equals no string, so this also fails if
    // the usual file has disappeared.
    EXPECT_EQ(read_file(usual_file), usual_save);
}

// Each case starts the game's program with other options, and closes it again.
TEST_F(DriverTest, TheOptionSaveNeverOverwritesAForeignFile) {
    std::filesystem::create_directories(folder);
    // Plays the part of another running game. It needs a name, because a temporary would release
    // the lock before the cases run.
    const ProgramLock lock_of_another_game(lock_path_for(folder / "open.json"), 0);
    // The target is relative to the link's own folder and doesn't exist; only its lock does. The
    // program has to follow the link to find that the save is in use.
    std::filesystem::create_symlink("open.json", folder / "link.json");
    const std::string_view notes = R"({"milk":2})";  // valid JSON, but not a save
    for (const char* name : {"notes.json", "notes.tmp"}) ASSERT_TRUE(write_file(folder / name, notes));
    // The closing brace is missing, as if writing had stopped halfway.
    ASSERT_TRUE(write_file(folder / "torn.json", R"({"schema":6,"biscuits":1)"));
    constexpr int STARTS = 0, REFUSES = 1;  // exit codes
    // The order of the cases matters: the first one creates the folder "kids", which the second
    // one then names as a file. An empty part_of_output is found in any text, so those cases are
    // judged by exit code and files alone.
    const struct {
        const char* what;
        const char* options;
        int exit_code;
        const char* part_of_output;
    } CASES[] = {
        {"a new file in a new folder", "--drive --save=kids/new.json", STARTS, ""},
        {"the folder itself", "--drive --save=kids", REFUSES, "can't be reached"},
        {"no file", "--drive --save=", REFUSES, "as in --save=kid.json"},
        {"a space in place of =", "--drive --save kids/new.json", REFUSES, "as in --save=kid.json"},
        {"a device", "--drive --save=/dev/null", REFUSES, "can't be reached"},
        {"another program's file", "--drive --save=notes.json", REFUSES, "isn't a Tuftwick save"},
        {"a torn save", "--drive --save=torn.json", STARTS, "the old file will be kept"},
        {"a new file beside a foreign notes.tmp", "--drive --save=notes", STARTS, ""},
        {"a new file in the home folder", "--drive --save=~/new.json", STARTS, ""},
        {"a link to the save of another game that is open", "--save=link.json", REFUSES, "already open"},
    };
    // "cd" comes first, so that $PWD means the test's folder in the exports.
    const std::string environment =
        "cd '" + folder.string() + "' && export HOME=$PWD/home XDG_DATA_HOME=$PWD/own SDL_VIDEODRIVER=offscreen";
    // The exit status of a pipeline is that of its last command, so the program's own code reaches
    // the test and not that of "echo".
    const std::string quit_at_once = R"(echo '{"do":"quit"}' | )";
    for (const auto& [what, options, exit_code, part_of_output] : CASES) {
        SCOPED_TRACE(what);
        // The options stay unquoted, so that the shell splits them into arguments. "2>&1" has to
        // follow ">out"; the other way round, error messages would miss the file.
        const std::string start = "'" + program() + "' " + options + " >out 2>&1";
        const int status = std::system((environment + " && " + quit_at_once + start).c_str());
        EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == exit_code) << options;
        const std::string output = read_file(folder / "out").value_or("");
        EXPECT_NE(output.find(part_of_output), std::string::npos) << options;
    }
    // The torn save must still exist under a new name, and "~" must have led to HOME.
    for (const char* new_file : {"kids/new.json", "torn.json.bad", "home/new.json"})
        EXPECT_TRUE(file_exists(folder / new_file)) << new_file;
    for (const char* foreign_file : {"notes.json", "notes.tmp"})
        EXPECT_EQ(read_file(folder / foreign_file), notes) << foreign_file << " was overwritten";
    // With --save, the usual data folder isn't needed. A folder called "~" would mean that the
    // tilde was taken literally.
    for (const char* needless_folder : {"own", "~"})
        EXPECT_FALSE(file_exists(folder / needless_folder)) << needless_folder << " was created";
}

}  // namespace
}  // namespace tuft
