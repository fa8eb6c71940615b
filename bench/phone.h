// A Phone is the whole game in an offscreen window of a phone's size, at noon and with a new save. Benchmarks use it:
//
//     Phone phone;
//     furnish_den(phone.save());
//     for (auto _ : state) phone.next_frame();
#pragma once
#include <cstdlib>
#include <filesystem>
#include <optional>

#include "app/app.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "ui/widgets.h"

namespace tuft {

struct Phone {
    static constexpr double NOON = 1707134400000;  // 5 February 2024, 12:00 UTC

    explicit Phone(const char* page = "den") {
        std::filesystem::remove_all(folder);
        set_data_folder(folder);
        freeze_clock(NOON);
        if (!open_window({.w = 1080, .h = 1920, .offscreen = true})) std::exit(1);  // open_window has logged the reason
        LaunchOptions options;
        options.drive = true;  // the game then opens no sound device
        options.seed = 7;
        options.page = page;
        app.emplace(options);
    }
    // Closes the game, and deletes its save.
    ~Phone() {
        app.reset();
        close_window();
        std::filesystem::remove_all(folder);
    }
    Phone(const Phone&) = delete;

    // Advances the game by a frame, and builds the frame's draw lists. Doesn't render them.
    void next_frame() {
        advance_clock(1000.0 / 60);
        app->root_view.step(1.0 / 60);
    }
    void play_frames(int count) {
        for (int i = 0; i < count; i++) next_frame();
    }
    void press_button(const char* id) { app->root_view.root().find<Button>(id)->press(); }

    Save& save() { return app->store.get_save(); }
    RootView& root_view() { return app->root_view; }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "tuftwick-bench-phone";
    std::optional<App> app;
};

}  // namespace tuft
