// Finds, reads and safely writes the player's data and the game's assets.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace tuft {

std::string home_folder();

// Returns the path of a file in the player's data folder: $XDG_DATA_HOME/tuftwick, or ~/.local/share/tuftwick by
// default. The folder may not exist yet; write_file creates it.
std::string data_path(std::string_view name = "");
void set_data_folder(const std::string& folder);  // for tests

// Returns the path of a file in the assets folder beside the program, such as "fonts/nunito.woff2".
std::string asset_path(std::string_view name);
void set_asset_folder(const std::string& folder);  // for tests

bool file_exists(const std::string& path);
// Returns whether the path is a regular file or doesn't exist yet, so that a file can be written there.
bool can_be_file(const std::string& path);
// Returns the whole content of a file, or nullopt if it can't be read.
std::optional<std::string> read_file(const std::string& path);
// Returns the file that a symbolic link leads to, even if it doesn't exist yet. Other paths, and links to folders, are
// returned as they are.
std::string follow_links(const std::string& path);
// Replaces a file, and creates missing folders. A crash or a full disk leaves either the old content or the new one,
// never a part of it. Returns false and logs the reason if the file can't be written.
bool write_file(const std::string& path, std::string_view content);
// Renames a file, and replaces any file that already has the new name. Returns whether it succeeded.
bool rename_file(const std::string& from, const std::string& to);

// Returns the path of the lock file for `path`. Two paths that lead to the same file through links have the same lock
// file.
std::string lock_path_for(const std::string& path);

// A lock that only one running program can hold. It is released when this object is destroyed, and also if the program
// crashes.
class ProgramLock {
public:
    // Locks a file, and creates it if necessary. If another program holds the lock, waits up to wait_ms for that
    // program to end.
    ProgramLock(const std::string& path, int wait_ms);
    ~ProgramLock();
    ProgramLock(const ProgramLock&) = delete;

    // Returns whether another program still holds the lock. False if the file system doesn't support locks.
    bool held_by_another() const { return held_by_another_; }

private:
    int file_;  // file descriptor of the lock file; -1 if the file can't be opened
    bool held_by_another_ = false;
};

// Returns whether an environment variable exists and isn't empty.
bool env_is_set(const char* variable);
// Returns whether an environment variable is "0".
bool env_is_zero(const char* variable);

// Writes a line to standard error, after "Tuftwick: ".
void log_line(std::string_view text);

}  // namespace tuft
