/*
 * Passes texts through a single waiting place to one background thread, which writes them to the
 * file. One mutex guards that place and the flags. The condition variable works both ways: it
 * wakes the thread for new work, and finish() when a write is done.
 */
#include "store/inside/writer.h"

namespace tuft {

Writer::~Writer() {
    if (!thread_.joinable()) return;
    {
        const std::lock_guard held(lock_);
        over_ = true;
    }
    turn_.notify_all();
    thread_.join();
}

void Writer::write(std::string text) {
    {
        const std::lock_guard held(lock_);
        next_ = std::move(text);
    }
    if (!thread_.joinable()) thread_ = std::thread([this] { run(); });
    turn_.notify_all();
}

bool Writer::finish() {
    std::unique_lock held(lock_);
    turn_.wait(held, [this] { return !next_ && !busy_; });
    return !failed_;
}

bool Writer::failed() const {
    const std::lock_guard held(lock_);
    return failed_;
}

bool Writer::busy() const {
    const std::lock_guard held(lock_);
    return next_ || busy_;
}

KeptSaves Writer::kept() {
    const std::lock_guard held(lock_);
    return busy_ ? KeptSaves() : file_.kept();
}

SaveFile& Writer::file() {
    finish();
    return file_;
}

void Writer::run() {
    std::unique_lock held(lock_);
    for (;;) {
        turn_.wait(held, [this] { return next_ || over_; });
        // Checked before over_, so a text that still waits at destruction is written first.
        if (!next_) return;
        const std::string text = *std::exchange(next_, {});
        busy_ = true;
        // Unlocked during the disk access, so that write() and busy() don't have to wait for it.
        held.unlock();
        const bool written = file_.write(text);
        held.lock();
        busy_ = false;
        failed_ = !written;
        turn_.notify_all();
    }
}

}  // namespace tuft
