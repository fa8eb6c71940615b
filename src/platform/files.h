// The player's data folder, the game's own assets, and the one way in which a file is written.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace tuft {

std::string home_folder();  // the player's
// A path in the player's data folder: $XDG_DATA_HOME/tuftwick, by default ~/.local/share/tuftwick. Made when first written to.
std::string data_path(std::string_view name = "");
void set_data_folder(const std::string& folder);  // for tests
// A path in the assets folder beside the program: "icons/home.svg", "fonts/nunito.woff2".
std::string asset_path(std::string_view name);
void set_asset_folder(const std::string& folder);  // for tests

bool file_exists(const std::string& path);
// Whether a plain file lies there, or nothing yet: no folder, and no device.
bool can_be_file(const std::string& path);
std::optional<std::string> read_file(const std::string& path);
// Where the links that begin at a path lead in the end, also where nothing is there yet; the path itself where it is no link, or one to a folder.
std::string follow_links(const std::string& path);
// Writes beside the old file, flushes, then takes its place: a crash or a full disk leaves the old one or the new one, whole.
// Missing folders are made. False, with a line in the log, where it can't be done.
bool write_file(const std::string& path, std::string_view content);
bool rename_file(const std::string& from, const std::string& to);

// The file to lock while a program uses this one: beside it, where links lead to.
std::string lock_path_for(const std::string& path);

// A lock that one program at a time can hold. It goes with this object, or with the program, however that ends.
class ProgramLock {
public:
    // Takes the lock on this file, which is made where it is missing. Waits for another program up to wait_ms: it may be just ending.
    ProgramLock(const std::string& path, int wait_ms);
    ~ProgramLock();
    ProgramLock(const ProgramLock&) = delete;

    // Another program holds it. Never where the disk knows no locks.
    bool held_by_another() const { return held_by_another_; }

private:
    int file_;
    bool held_by_another_ = false;
};

// Whether an environment variable holds anything.
bool env_is_set(const char* variable);
// Whether it holds "0".
bool env_is_zero(const char* variable);

// One line to the log on standard error: "Tuftwick: …".
void log_line(std::string_view text);

}  // namespace tuft
