// The whole game on a phone's screen, by day and with a new save of its own, for as long as this lives.
//
//     Phone phone;
//     furnish(phone.app->store.get_save());
//     for (auto _ : state) phone.next();
#pragma once
#include <cstdlib>
#include <filesystem>
#include <optional>

#include "app/app.h"
#include "platform/clock.h"
#include "platform/files.h"

namespace tuft {

struct Phone {
    explicit Phone(const char* page = "den") {
        std::filesystem::remove_all(folder);
        set_data_folder(folder);
        freeze_clock(1707134400000);
        if (!open_window({.w = 1080, .h = 1920, .offscreen = true})) std::exit(1);  // the log says why
        LaunchOptions options;
        options.drive = true;
        options.seed = 7;
        options.page = page;
        app.emplace(options);
    }
    ~Phone() {
        app.reset();
        close_window();
        std::filesystem::remove_all(folder);
    }
    Phone(const Phone&) = delete;

    // A frame up to its finished commands; the renderer's part is left out.
    void next() {
        advance_clock(1000.0 / 60);
        app->root_view.step(1.0 / 60);
    }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "tuftwick-bench-phone";
    std::optional<App> app;
};

}  // namespace tuft
