#include "den/page/photo_mode.h"

#include "kit/sound_controls.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "store/daily_time.h"

namespace tuft::den {

namespace {

constexpr double BAR_RETURNS_AFTER = 0.7;  // seconds from saving a photo until the photo bar is shown again

// Saves the picture under the first unused name of its day. Returns
// the file's path, or an empty string if it can't be written.
std::string write_photo(const Image& picture, Date day) {
    const std::string name = data_path("photos/tuftwick-" + day.text());
    std::string path = name + ".png";
    for (int n = 2; file_exists(path); n++) path = name + "-" + std::to_string(n) + ".png";
    return save_png(picture, path) ? path : "";
}

// Returns the size of the stamp with this index, as a factor from 1 to 1.33. Consecutive stamps have different sizes.
double stamp_size(size_t index) { return 1 + index * 7 % 5 / 12.0; }

}  // namespace

void PhotoMode::open() {
    if (is_on_) return;
    is_on_ = true;
    photo_.selected_stamp = {};
    if (!world_.fip.is_resting() && world_.fip.state != DenFip::State::walking) world_.stop_fip();
    world_.bubble.reset();
    scene_.show_photo(&photo_);
    panels_.refresh();
    kit::play_sound("pick");
}

void PhotoMode::close() {
    if (!is_on_) return;
    is_on_ = false;
    photo_ = {.frame = photo_.frame};
    scene_.show_photo(nullptr);
    panels_.refresh();
}

void PhotoMode::set_photo(const Photo& photo) {
    if (!is_on_) return;
    const bool is_unchanged = photo == photo_, has_new_pose = photo.pose != photo_.pose;
    photo_ = photo;
    // The Fip stops its activity to take the pose, even if the player has chosen the same pose again.
    const bool is_pose_chosen = !photo.pose.empty() && (has_new_pose || is_unchanged);
    if (is_pose_chosen && world_.fip.state != DenFip::State::walking) world_.stop_fip();
    panels_.refresh();
}

bool PhotoMode::tap(Vec2 at) {
    if (!is_on_) return false;
    if (!panels_.is_photo_bar_shown()) {
        panels_.show_photo_bar(true);
        return true;
    }
    if (photo_.selected_stamp.empty()) return false;
    if (photo_.stamps.size() >= MAX_STAMPS) photo_.stamps.erase(photo_.stamps.begin());
    photo_.stamps.push_back({photo_.selected_stamp, at, stamp_size(photo_.stamps.size())});
    kit::play_sound("drop");
    panels_.refresh();
    return true;
}

void PhotoMode::take_photo() {
    if (!is_on_) return;
    panels_.show_photo_bar(false);
    if (writing_.valid()) {
        writing_.wait();
        step();
    }
    writing_ = std::async(std::launch::async, write_photo, scene_.render_photo(), daily::day_of(daily_time_now()));
    // A program that drives the game can make the game's time run so fast that the disk doesn't keep up.
    if (is_clock_frozen()) writing_.wait();
}

void PhotoMode::step() {
    if (!writing_.valid() || writing_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    const std::string path = writing_.get();
    if (path.empty()) panels_.controller.toast("Couldn't save that one");
    else {
        photo_count_++;
        last_path_ = path;
        panels_.flash_view();
        // The game has no sound with this name, so nothing is heard. But the name appears in the answer of the
        // operation sfx_log, which tells programs that drive the game that a photo was taken.
        kit::play_sound("shutter");
        panels_.controller.toast("Photo saved to this device");
    }
    panels_.timeline().after(BAR_RETURNS_AFTER, [this] { panels_.show_photo_bar(true); });
}

}  // namespace tuft::den
