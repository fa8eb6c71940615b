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

std::string& data_folder() {
    static std::string folder = [] {
        if (const char* data = std::getenv("XDG_DATA_HOME"); data && data[0] == '/') return std::string(data) + "/tuftwick";
        return home_folder() + "/.local/share/tuftwick";
    }();
    return folder;
}

// An open file that is closed whatever happens.
class File {
public:
    File(const std::string& path, int flags) : handle_(open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
    ~File() { close(); }
    File(const File&) = delete;
    File& operator=(const File&) = delete;

    explicit operator bool() const { return handle_ >= 0; }
    int handle() const { return handle_; }
    bool write(std::string_view content) {
        while (!content.empty()) {
            const ssize_t n = ::write(handle_, content.data(), content.size());
            if (n < 0 && errno != EINTR) return false;
            if (n > 0) content.remove_prefix(size_t(n));
        }
        return true;
    }
    bool flush() { return fsync(handle_) == 0; }
    bool close() { return handle_ < 0 || ::close(std::exchange(handle_, -1)) == 0; }

private:
    int handle_;
};

// After this the rename itself survives a power cut too. Some file systems can't do it, which harms nothing.
void flush_folder(const std::string& path) {
    const std::string folder = fs::path(path).parent_path();
    if (File f(folder.empty() ? "." : folder, O_RDONLY | O_DIRECTORY); f) f.flush();
}

bool write_beside(const std::string& temporary, std::string_view content) {
    File f(temporary, O_WRONLY | O_CREAT | O_TRUNC);
    return f && f.write(content) && f.flush() && f.close();
}

}  // namespace

std::string home_folder() {
    if (const char* home = std::getenv("HOME"); home && home[0] == '/') return home;
    const passwd* user = getpwuid(getuid());
    return user ? user->pw_dir : "";
}

std::string data_path(std::string_view name) {
    return name.empty() ? data_folder() : data_folder() + "/" + std::string(name);
}

void set_data_folder(const std::string& folder) { data_folder() = folder; }

static std::string& asset_folder() {
    static std::string folder = [] {
        std::error_code error;
        const fs::path program = fs::read_symlink("/proc/self/exe", error);
        return error ? std::string("assets") : (program.parent_path() / "assets").string();
    }();
    return folder;
}

std::string asset_path(std::string_view name) { return asset_folder() + "/" + std::string(name); }
void set_asset_folder(const std::string& folder) { asset_folder() = folder; }

bool file_exists(const std::string& path) {
    std::error_code error;
    return fs::exists(path, error);
}

bool can_be_file(const std::string& path) {
    std::error_code error;
    const fs::file_type type = fs::status(path, error).type();
    return fs::path(path).has_filename() && (type == fs::file_type::regular || type == fs::file_type::not_found);
}

std::optional<std::string> read_file(const std::string& path) {
    File f(path, O_RDONLY);
    if (!f) return {};
    std::string content;
    for (char part[65536];;) {
        const ssize_t n = read(f.handle(), part, sizeof part);
        if (n == 0) return content;
        if (n > 0) content.append(part, size_t(n));
        else if (errno != EINTR) return {};
    }
}

std::string follow_links(const std::string& path) {
    std::error_code error;
    if (fs::is_directory(path, error)) return path;
    fs::path at = path;
    for (int links = 0; links < 40 && fs::is_symlink(at, error); links++) at = at.parent_path() / fs::read_symlink(at, error);
    return at;
}

bool write_file(const std::string& path, std::string_view content) {
    std::error_code ignored;
    fs::create_directories(fs::path(path).parent_path(), ignored);  // where this fails, the next step tells why
    const std::string temporary = path + "." + std::to_string(getpid()) + ".tmp";  // two games never write the same one
    if (write_beside(temporary, content) && std::rename(temporary.c_str(), path.c_str()) == 0) {
        flush_folder(path);
        return true;
    }
    log_line("can't write " + path + ": " + std::strerror(errno));
    std::remove(temporary.c_str());
    return false;
}

bool rename_file(const std::string& from, const std::string& to) {
    if (std::rename(from.c_str(), to.c_str()) != 0) return false;
    flush_folder(to);
    return true;
}

std::string lock_path_for(const std::string& path) { return follow_links(path) + ".lock"; }

ProgramLock::ProgramLock(const std::string& path, int wait_ms) {
    std::error_code ignored;
    fs::create_directories(fs::path(path).parent_path(), ignored);
    file_ = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (file_ < 0) file_ = open(path.c_str(), O_RDONLY | O_CLOEXEC);  // made by root, say: it can be locked all the same
    constexpr int STEP_MS = 50;
    for (int waited = 0; file_ >= 0; waited += STEP_MS) {
        held_by_another_ = flock(file_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
        if (!held_by_another_ || waited >= wait_ms) return;
        std::this_thread::sleep_for(std::chrono::milliseconds(STEP_MS));
    }
}

ProgramLock::~ProgramLock() {
    if (file_ >= 0) close(file_);
}

bool env_is_set(const char* variable) {
    const char* const text = std::getenv(variable);
    return text && *text;
}

bool env_is_zero(const char* variable) {
    const char* const text = std::getenv(variable);
    return text && std::string_view(text) == "0";
}

void log_line(std::string_view text) { std::fprintf(stderr, "Tuftwick: %.*s\n", int(text.size()), text.data()); }

}  // namespace tuft
