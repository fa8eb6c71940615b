// Player plays the whole game in this process, for tests. It has a save of its own. It sends the same requests as a
// program that drives the game from outside: docs/driving.md describes them.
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

inline constexpr double START_TIME = 1707134400000;  // noon on 5 February 2024, in Unix milliseconds
inline constexpr double DAY_MS = 24 * 60 * 60 * 1000;

// Returns the save in a file, which must be valid.
inline Save load_save(const std::string& file) {
    constexpr double now = 0;  // The time and the seed are only for parts that are missing in the file.
    constexpr uint32_t seed = 0;
    const auto save = read_save(read_file(file).value_or(""), now, seed);
    EXPECT_TRUE(save) << file << " must be a valid save";
    return save.value_or(Save{});
}

class Player {
public:
    // Starts the game at START_TIME, with these options on its command line.
    explicit Player(std::initializer_list<const char*> options = {}) {
        std::vector<const char*> all_options = {"--drive", "--seed=7"};
        all_options.insert(all_options.end(), options);
        const LaunchOptions launch_options = LaunchOptions::read(all_options);
        freeze_clock(START_TIME);
        const bool has_window = open_window({.w = launch_options.w, .h = launch_options.h, .offscreen = true});
        if (!has_window) throw std::runtime_error("no offscreen window");
        app = std::make_unique<App>(launch_options);
        driver = std::make_unique<Driver>(*app);
        frames(1);
    }
    // Checks that the game played no unknown sound, because nobody would hear that it is missing. Only the sound of the
    // camera is missing on purpose.
    ~Player() {
        for (const std::string& error : app->audio.stats().errors) EXPECT_EQ(error, "unknown tag shutter");
        driver.reset();
        app.reset();
        close_window();
    }

    // ---- requests ----
    // Sends a request and returns the driver's whole answer.
    Json answer(const Json& request) { return parse_json(driver->answer(json_text(request))); }
    // Sends a request that must succeed, and returns the answer's value.
    Json ask(const Json& request) {
        const Json reply = answer(request);
        EXPECT_EQ(reply["ok"], true) << json_text(request) << " → " << json_text(reply);
        return reply["value"];
    }
    // Lets the game run for n frames. `draw_frames` also draws them, which takes longer.
    void frames(int n) { ask({{"do", "frames"}, {"n", n}, {"draw", false}}); }
    void draw_frames(int n) { ask({{"do", "frames"}, {"n", n}, {"draw", true}}); }
    // Opens a page at once, without a fade.
    void open_page(std::string_view page, const Json& params = Json::object()) {
        ask({{"do", "open"}, {"page", page}, {"params", params}});
    }
    void set_clock(double unix_ms) { ask({{"do", "now"}, {"ms", unix_ms}}); }

    // ---- what the system reports ----
    void press_back_button() { ask({{"do", "back"}}); }
    void lose_focus() { ask({{"do", "focus"}, {"on", false}}); }
    void regain_focus() { ask({{"do", "focus"}, {"on", true}}); }
    // The system suspends the game while the player uses another application, and resumes it later.
    void suspend() { ask({{"do", "sleep"}, {"on", true}}); }
    void resume() { ask({{"do", "sleep"}, {"on", false}}); }
    void resize_window(int w, int h) { ask({{"do", "resize"}, {"w", w}, {"h", h}}); }

    // ---- fingers and keys ----
    // Presses a control, even if it still ignores the presses of a real player because it has only just appeared.
    void press(const char* id) { ask({{"do", "press"}, {"id", id}}); }
    // Taps a control as a real player does. The control may ignore the tap.
    void tap(std::string_view text_or_id) {
        for (const char* phase : {"down", "up"}) touch(phase, middle_of(text_or_id));
    }
    // `phase` is "down", "move", "up" or "cancel". Each finger has its own number.
    void touch(const char* phase, Vec2 at, int finger = 0) {
        ask({{"do", "touch"}, {"phase", phase}, {"x", at.x}, {"y", at.y}, {"id", finger}});
    }
    // Presses a key and releases it.
    void press_key(const char* name) { ask({{"do", "key"}, {"key", name}}); }
    void hold_key(const char* name) { ask({{"do", "key"}, {"key", name}, {"down", true}}); }
    void release_key(const char* name) { ask({{"do", "key"}, {"key", name}, {"down", false}}); }

    // ---- operations, see driver_answers_of_pages_test.cpp and driver_answers_of_games_test.cpp ----
    Json call_page(const char* name, const auto&... args) { return call("page", name, args...); }
    Json call_game(const char* name, const auto&... args) { return call("game", name, args...); }
    Json page_state() { return call_page("state"); }
    // From now on, the Fip in the den or the house does nothing on its own.
    void keep_fip_still() { call_page("idle", false); }
    // Returns the name of the dialog that is open on the page, or "" if there is none.
    Json open_dialog() { return page_state()["modal"]; }
    // Returns the current page and its parameters.
    Json router_state() { return call("router", "state"); }
    Json save() { return call("store", "get_save"); }
    // Returns the save that the next start would load if the game was closed now.
    Save saved_on_disk() {
        app->store.write_pending();
        return load_save(default_save_path());
    }

    // ---- visible controls ----
    // Returns the first visible control with this text or id, as the request "controls" describes it. Null if there is
    // none.
    Json control(std::string_view text_or_id) {
        for (const Json& each : ask({{"do", "controls"}}))
            if (each["text"] == text_or_id || each["id"] == text_or_id) return each;
        return {};
    }
    bool sees(std::string_view text_or_id) { return !control(text_or_id).is_null(); }
    Vec2 middle_of(std::string_view text_or_id) {
        const Json found = control(text_or_id);
        EXPECT_FALSE(found.is_null()) << "no " << text_or_id;
        return rect(found).centre();
    }
    static Rect rect(const Json& control) {
        return {number_or_nan(control["x"]), number_or_nan(control["y"]),
                number_or_nan(control["w"]), number_or_nan(control["h"])};
    }

    // ---- places in the den, where a finger can touch them ----
    Vec2 fip_place() { return point(call_page("fip_client")); }
    Vec2 cell_place(int x, int y, int room = 0) { return point(call_page("cell_to_client", x, y, room)); }
    Vec2 thing_place(std::string_view id) {
        for (int r = 0; r < number_or_nan(page_state()["rooms"]); r++) {
            const Json room = call_page("h_room", r);
            for (size_t i = 0; i < room["items"].size(); i++)
                if (room["items"][i]["id"] == id) return point(call_page("item_to_client", i, r));
        }
        ADD_FAILURE() << "no " << id;
        return {};
    }
    // Converts a place that an operation has returned as [x, y].
    static Vec2 point(const Json& pair) { return {number_or_nan(pair[0]), number_or_nan(pair[1])}; }

    std::unique_ptr<App> app;
    std::unique_ptr<Driver> driver;

private:
    Json call(const char* part, const char* operation, const auto&... args) {
        return ask({{"do", "call"}, {"on", part}, {"op", operation}, {"args", Json::array({args...})}});
    }
};

// Gives each test a new data folder, in which the game writes its save and its photos.
class GameTest : public testing::Test {
protected:
    GameTest() {
        folder = std::filesystem::temp_directory_path() / ("tuftwick-" + std::to_string(getpid()));
        std::filesystem::remove_all(folder);
        set_data_folder(folder);
    }
    ~GameTest() override { std::filesystem::remove_all(folder); }

    // Draws some frames, so that all pictures are loaded, and then returns a screenshot.
    Image picture(Player& p) const {
        p.draw_frames(4);
        const std::string file = folder / "seen.png";
        p.ask({{"do", "shot"}, {"file", file}});
        return load_png(file);
    }

    std::filesystem::path folder;
    std::string save_file() const { return folder / "tuftwick.v1.json"; }
};

}  // namespace tuft
