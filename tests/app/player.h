// A player at the outside driver, in this process: one game with a save folder of its own, played by requests.
#pragma once
#include <gtest/gtest.h>

#include <filesystem>

#include "app/app.h"
#include "app/driver.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "platform/image.h"
#include "support/json.h"

namespace tuft {

class Player {
public:
    explicit Player(std::initializer_list<const char*> words = {}) {
        std::vector<const char*> all = {"--drive", "--seed=7"};
        all.insert(all.end(), words);
        const LaunchOptions options = LaunchOptions::read(all);
        freeze_clock(1707134400000);
        if (!open_window({.w = options.w, .h = options.h, .offscreen = true})) throw std::runtime_error("no offscreen window");
        app = std::make_unique<App>(options);
        driver = std::make_unique<Driver>(*app);
        frames(1);
    }
    // A sound that is misspelt, or has no file, is silent in the game. Only the camera's is so on purpose.
    ~Player() {
        for (const std::string& error : app->audio.stats().errors) EXPECT_EQ(error, "unknown tag shutter");
        driver.reset();
        app.reset();
        close_window();
    }

    Json answer(const Json& request) { return parse_json(driver->answer(json_text(request))); }
    // For requests that must work: their value.
    Json ask(const Json& request) {
        const Json a = answer(request);
        EXPECT_EQ(a["ok"], true) << json_text(request) << " → " << json_text(a);
        return a["value"];
    }
    void frames(int n, bool draw = false) { ask({{"do", "frames"}, {"n", n}, {"draw", draw}}); }
    void press(const char* id) { ask({{"do", "press"}, {"id", id}}); }
    void touch(const char* phase, Vec2 at, int id = 0) { ask({{"do", "touch"}, {"phase", phase}, {"x", at.x}, {"y", at.y}, {"id", id}}); }
    // What a player does, who may come too soon: `press` always counts.
    void tap(std::string_view text) {
        for (const char* phase : {"down", "up"}) touch(phase, middle(text));
    }
    void key(const char* name) { ask({{"do", "key"}, {"key", name}}); }
    Json op(const char* name, const auto&... args) { return ask({{"do", "call"}, {"on", "page"}, {"op", name}, {"args", Json::array({args...})}}); }
    Json page() { return op("state"); }
    Json game(const char* name, const auto&... args) { return ask({{"do", "call"}, {"on", "game"}, {"op", name}, {"args", Json::array({args...})}}); }
    Json save() { return ask({{"do", "call"}, {"on", "store"}, {"op", "get_save"}}); }
    // What the next start would find if the game ended here.
    Save written() {
        app->store.write_pending();
        return read_save(read_file(default_save_path()).value_or(""), 0, 0).value_or(Save{});
    }
    // What can be seen of this text or id; null where there is none.
    Json control(std::string_view text) {
        for (const Json& each : ask({{"do", "controls"}}))
            if (each["text"] == text || each["id"] == text) return each;
        return {};
    }
    Vec2 middle(std::string_view text) {
        const Json box = control(text);
        EXPECT_FALSE(box.is_null()) << "no " << text;
        return rect(box).centre();
    }
    // The place of a control on the screen.
    static Rect rect(const Json& control) {
        return {number_or_nan(control["x"]), number_or_nan(control["y"]),
                number_or_nan(control["w"]), number_or_nan(control["h"])};
    }
    static Vec2 point(const Json& at) { return {number_or_nan(at[0]), number_or_nan(at[1])}; }
    // Where to touch a thing of the den.
    Vec2 thing(std::string_view id) {
        for (int r = 0; r < number_or_nan(page()["rooms"]); r++) {
            const Json room = op("h_room", r);
            for (size_t i = 0; i < room["items"].size(); i++)
                if (room["items"][i]["id"] == id) return point(op("item_to_client", i, r));
        }
        ADD_FAILURE() << "no " << id;
        return {};
    }
    bool sees(std::string_view text) { return !control(text).is_null(); }

    std::unique_ptr<App> app;
    std::unique_ptr<Driver> driver;
};

// An empty data folder for each test.
class GameTest : public testing::Test {
protected:
    GameTest() {
        folder = std::filesystem::temp_directory_path() / ("tuftwick-" + std::to_string(getpid()));
        std::filesystem::remove_all(folder);
        set_data_folder(folder);
    }
    ~GameTest() override { std::filesystem::remove_all(folder); }

    // What the player sees, once its pictures are there.
    Image picture(Player& p) const {
        p.frames(4, true);
        const std::string file = folder / "seen.png";
        p.ask({{"do", "shot"}, {"file", file}});
        return load_png(file);
    }

    std::filesystem::path folder;
};

}  // namespace tuft
