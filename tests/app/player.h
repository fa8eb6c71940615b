// Player plays the whole game in this process, for tests. It has a save of its own, and sends requests to the outside
// driver, which README.md describes.
//
//     Player p({"--page=play", "--game=drip"});
//     p.press("lv0");
//     p.frames(60);
//     EXPECT_EQ(p.page_state()["level"], 0);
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
    // Starts the game at noon on 5 February 2024, with these words on its command line.
    explicit Player(std::initializer_list<const char*> words = {}) {
        std::vector<const char*> all_words = {"--drive", "--seed=7"};
        all_words.insert(all_words.end(), words);
        const LaunchOptions options = LaunchOptions::read(all_words);
        freeze_clock(1707134400000);
        if (!open_window({.w = options.w, .h = options.h, .offscreen = true})) throw std::runtime_error("no offscreen window");
        app = std::make_unique<App>(options);
        driver = std::make_unique<Driver>(*app);
        frames(1);
    }
    // Checks that the game played no unknown sound. In the game, these are silent and would go unnoticed. Only the sound
    // of the camera is missing on purpose.
    ~Player() {
        for (const std::string& error : app->audio.stats().errors) EXPECT_EQ(error, "unknown tag shutter");
        driver.reset();
        app.reset();
        close_window();
    }

    // ---- requests
    // Sends a request and returns the driver's whole answer.
    Json answer(const Json& request) { return parse_json(driver->answer(json_text(request))); }
    // Sends a request that must succeed, and returns the answer's value.
    Json ask(const Json& request) {
        const Json reply = answer(request);
        EXPECT_EQ(reply["ok"], true) << json_text(request) << " → " << json_text(reply);
        return reply["value"];
    }
    void frames(int n, bool draw = false) { ask({{"do", "frames"}, {"n", n}, {"draw", draw}}); }
    // Presses a control, even if it still ignores the presses of a real player.
    void press(const char* id) { ask({{"do", "press"}, {"id", id}}); }
    void touch(const char* phase, Vec2 at, int id = 0) {
        ask({{"do", "touch"}, {"phase", phase}, {"x", at.x}, {"y", at.y}, {"id", id}});
    }
    // Taps a control as a real player does. It may ignore the tap.
    void tap(std::string_view text) {
        for (const char* phase : {"down", "up"}) touch(phase, middle(text));
    }
    void key(const char* name) { ask({{"do", "key"}, {"key", name}}); }

    // ---- operations, see base/operations.h
    Json call_page(const char* name, const auto&... args) {
        return ask({{"do", "call"}, {"on", "page"}, {"op", name}, {"args", Json::array({args...})}});
    }
    Json call_game(const char* name, const auto&... args) {
        return ask({{"do", "call"}, {"on", "game"}, {"op", name}, {"args", Json::array({args...})}});
    }
    Json page_state() { return call_page("state"); }
    Json save() { return ask({{"do", "call"}, {"on", "store"}, {"op", "get_save"}}); }
    // Returns the save that the next start would load if the game was closed now.
    Save saved_on_disk() {
        app->store.write_pending();
        return read_save(read_file(default_save_path()).value_or(""), 0, 0).value_or(Save{});
    }

    // ---- visible controls
    // Returns the first visible control with this text or id, as the request "controls" describes it. Null if there is
    // none.
    Json control(std::string_view text) {
        for (const Json& each : ask({{"do", "controls"}}))
            if (each["text"] == text || each["id"] == text) return each;
        return {};
    }
    bool sees(std::string_view text) { return !control(text).is_null(); }
    Vec2 middle(std::string_view text) {
        const Json found = control(text);
        EXPECT_FALSE(found.is_null()) << "no " << text;
        return rect(found).centre();
    }
    static Rect rect(const Json& control) {
        return {number_or_nan(control["x"]), number_or_nan(control["y"]),
                number_or_nan(control["w"]), number_or_nan(control["h"])};
    }
    // Converts a pair [x, y].
    static Vec2 point(const Json& at) { return {number_or_nan(at[0]), number_or_nan(at[1])}; }
    // Returns where to touch a thing in the den.
    Vec2 thing(std::string_view id) {
        for (int r = 0; r < number_or_nan(page_state()["rooms"]); r++) {
            const Json room = call_page("h_room", r);
            for (size_t i = 0; i < room["items"].size(); i++)
                if (room["items"][i]["id"] == id) return point(call_page("item_to_client", i, r));
        }
        ADD_FAILURE() << "no " << id;
        return {};
    }

    std::unique_ptr<App> app;
    std::unique_ptr<Driver> driver;
};

// Gives each test an empty data folder, which contains the save.
class GameTest : public testing::Test {
protected:
    GameTest() {
        folder = std::filesystem::temp_directory_path() / ("tuftwick-" + std::to_string(getpid()));
        std::filesystem::remove_all(folder);
        set_data_folder(folder);
    }
    ~GameTest() override { std::filesystem::remove_all(folder); }

    // Returns a screenshot, after some frames in which the last pictures are loaded.
    Image picture(Player& p) const {
        p.frames(4, true);
        const std::string file = folder / "seen.png";
        p.ask({{"do", "shot"}, {"file", file}});
        return load_png(file);
    }

    std::filesystem::path folder;
};

}  // namespace tuft
