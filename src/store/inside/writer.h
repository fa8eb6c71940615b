// Writes the save beside the frames. Of several texts that come in while the disk is busy only the newest is written.
#pragma once
#include <condition_variable>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

#include "store/save_file.h"

namespace tuft {

class Writer {
public:
    explicit Writer(const std::string& path) : file_(path) {}
    ~Writer();  // writes what is waiting
    Writer(const Writer&) = delete;

    void write(std::string text);
    // Waits until nothing is left to write. Answers whether the last writing worked.
    bool finish();
    bool failed() const;  // the last one; false while there was none
    bool busy() const;

    // The file's own answer, once nothing is being written to it.
    KeptSaves kept();

    const std::string& path() const { return file_.path(); }
    // The file, with nothing being written to it.
    SaveFile& file();

private:
    void run();

    SaveFile file_;
    mutable std::mutex lock_;
    std::condition_variable turn_;
    std::optional<std::string> next_;
    bool busy_ = false, over_ = false, failed_ = false;
    std::thread thread_;  // begins with the first writing
};

}  // namespace tuft
