/*
 * Finds the data and asset folders, and reads, replaces and locks files in a way that survives
 * interruptions. Each folder is worked out once, at its first use, and kept in a static string
 * that the setters overwrite. Writing goes through a temporary file, which is flushed, closed and
 * then renamed over the target, so the order of these steps matters. Locks belong to an open
 * descriptor and last as long as it does.
 */
#include "platform/files.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <thread>
#include <utility>

namespace tuft {
namespace {

namespace fs = std::filesystem;

// Returns a reference, so that set_data_folder can assign to the same string. A relative
// XDG_DATA_HOME is ignored: "/srv/d" gives "/srv/d/tuftwick", but "d" leads to the default below
// the home folder.
std::string& data_folder() {
    static std::string folder = [] {
        const char* const data = std::getenv("XDG_DATA_HOME");
        const bool is_absolute = data && data[0] == '/';
        return is_absolute ? std::string(data) + "/tuftwick" : home_folder() + "/.local/share/tuftwick";
    }();
    return folder;
}

std::string& asset_folder() {
    static std::string folder = [] {
        std::error_code error;
        // This link leads to the running program, so the assets are found whatever the current
        // folder is. If it can't be read, "assets" in the current folder is used.
        const fs::path program = fs::read_symlink("/proc/self/exe", error);
        return error ? std::string("assets") : (program.parent_path() / "assets").string();
    }();
    return folder;
}

// An open file. The destructor closes it.
class File {
public:
    File(const std::string& path, int flags) : descriptor_(open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    ~File() { close(); }
    File(const File&) = delete;
    File& operator=(const File&) = delete;

    explicit operator bool() const { return descriptor_ >= 0; }
    int descriptor() const { return descriptor_; }
    // The following functions return whether they succeeded.
    bool write(std::string_view content) {
        while (!content.empty()) {
            const ssize_t n = ::write(descriptor_, content.data(), content.size());
            if (n < 0 && errno != EINTR) return false;
            // One call may write only part of the content. The rest stays in the view for the next
            // round: after 4096 of 10000 bytes, 5904 are left.
            if (n > 0) content.remove_prefix(size_t(n));
        }
        return true;
    }
    bool flush() { return fsync(descriptor_) == 0; }
    bool close() {
        if (descriptor_ < 0) return true;
        // The descriptor becomes -1 before the result is known, so the destructor doesn't close
        // the same number twice.
        return ::close(std::exchange(descriptor_, -1)) == 0;
    }

private:
    int descriptor_;
};

// Makes sure that a renamed file still has its new name after a power cut. Some file systems don't support this, which
// is harmless.
void flush_folder_of(const std::string& path) {
    const std::string folder = fs::path(path).parent_path();
    // A path without a folder, such as "save.json", lies in the current folder, which is opened as
    // ".".
    File f(folder.empty() ? "." : folder, O_RDONLY | O_DIRECTORY);
    if (f) f.flush();
}

bool write_and_flush(const std::string& path, std::string_view content) {
    File f(path, O_WRONLY | O_CREAT | O_TRUNC);
    // Closes the file explicitly because closing can report an error too, and the destructor would
    // drop it.
    return f && f.write(content) && f.flush() && f.close();
}

}  // namespace

std::string home_folder() {
    const char* const home = std::getenv("HOME");
    if (home && home[0] == '/') return home;
    const passwd* user = getpwuid(getuid());
    // Without a usable HOME, the system's user database is asked. The result is empty if it has no
    // entry for this user.
    return user ? user->pw_dir : "";
}

std::string data_path(std::string_view name) {
    return name.empty() ? data_folder() : data_folder() + "/" + std::string(name);
}
void set_data_folder(const std::string& folder) { data_folder() = folder; }

std::string asset_path(std::string_view name) { return asset_folder() + "/" + std::string(name); }
void set_asset_folder(const std::string& folder) { asset_folder() = folder; }

bool file_exists(const std::string& path) {
    std::error_code error;
    return fs::exists(path, error);
}

bool can_be_file(const std::string& path) {
    std::error_code error;
    const fs::file_type type = fs::status(path, error).type();
    // A path that ends in a slash has no file name and is refused. The status follows links, so a
    // link to a missing file counts as not found and is accepted.
    return fs::path(path).has_filename() && (type == fs::file_type::regular || type == fs::file_type::not_found);
}

std::optional<std::string> read_file(const std::string& path) {
    File f(path, O_RDONLY);
    if (!f) return {};
    std::string content;
    char block[65536];
    while (true) {
        const ssize_t n = read(f.descriptor(), block, sizeof block);
        if (n == 0) return content;
        if (n > 0) content.append(block, size_t(n));
        else if (errno != EINTR) return {};
    }
}

std::string follow_links(const std::string& path) {
    constexpr int MAX_LINKS = 40;  // needed because links may form a circle
    std::error_code error;
    if (fs::is_directory(path, error)) return path;
    fs::path target = path;
    for (int links = 0; links < MAX_LINKS && fs::is_symlink(target, error); links++)
        target = target.parent_path() / fs::read_symlink(target, error);
    return target;
}

bool write_file(const std::string& path, std::string_view content) {
    std::error_code ignored;  // if there is no folder, writing fails as well, and that error is logged
    fs::create_directories(fs::path(path).parent_path(), ignored);
    // The temporary file is in the target's own folder because a rename can't cross from one file
    // system to another.
    const std::string temporary = path + "." + std::to_string(getpid()) + ".tmp";  // differs between two running games
    const bool is_replaced = write_and_flush(temporary, content) && std::rename(temporary.c_str(), path.c_str()) == 0;
    if (is_replaced) {
        flush_folder_of(path);
        return true;
    }
    log_line("can't write " + path + ": " + std::strerror(errno));
    std::remove(temporary.c_str());
    return false;
}

bool rename_file(const std::string& from, const std::string& to) {
    if (std::rename(from.c_str(), to.c_str()) != 0) return false;
    flush_folder_of(to);
    return true;
}

std::string lock_path_for(const std::string& path) { return follow_links(path) + ".lock"; }

ProgramLock::ProgramLock(const std::string& path, int wait_ms) {
    std::error_code ignored;
    fs::create_directories(fs::path(path).parent_path(), ignored);
    file_ = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (file_ < 0) file_ = open(path.c_str(), O_RDONLY | O_CLOEXEC);  // read-only files can be locked, too
    if (file_ < 0) return;
    constexpr int RETRY_MS = 50;
    for (int waited_ms = 0;; waited_ms += RETRY_MS) {
        const bool is_locked = flock(file_, LOCK_EX | LOCK_NB) == 0;
        // Only EWOULDBLOCK means that somebody else has the lock. Other errors end the waiting at
        // once and leave this false.
        held_by_another_ = !is_locked && errno == EWOULDBLOCK;
        // The lock is tried before the time is checked, so a wait of 0 still makes one attempt. A
        // wait of 120 ms allows four, after pauses that add up to 0, 50, 100 and 150 ms.
        if (!held_by_another_ || waited_ms >= wait_ms) return;
        std::this_thread::sleep_for(std::chrono::milliseconds(RETRY_MS));
    }
}

ProgramLock::~ProgramLock() {
    // Closing the descriptor releases the lock. The lock file itself stays on disk.
    if (file_ >= 0) close(file_);
}

bool env_is_set(const char* variable) {
    const char* const value = std::getenv(variable);
    return value && *value;
}

bool env_is_zero(const char* variable) {
    const char* const value = std::getenv(variable);
    return value && std::string_view(value) == "0";
}

// The length is passed along because a string_view needn't end with a null byte.
void log_line(std::string_view text) { std::fprintf(stderr, "Tuftwick: %.*s\n", int(text.size()), text.data()); }

}  // namespace tuft
