#include "den/page/photo_mode.h"

#include "kit/sound_controls.h"
#include "platform/clock.h"
#include "platform/files.h"
#include "store/daily_time.h"

namespace tuft::den {

namespace {

constexpr double BAR_AGAIN = 0.7;  // seconds after a photo was taken

// Writes the picture under the first free name of its day and answers its path; an empty one where that can't be done.
std::string keep(const Image& picture, Date day) {
    const std::string name = data_path("photos/tuftwick-" + day.text());
    std::string path = name + ".png";
    for (int n = 2; file_exists(path); n++) path = name + "-" + std::to_string(n) + ".png";
    return save_png(picture, path) ? path : "";
}

}  // namespace

void PhotoMode::open() {
    if (std::exchange(on_, true)) return;
    photo_.stamp = {};
    if (!world_.fip.is_resting() && world_.fip.state != DenFip::State::walking) world_.stop_fip();
    world_.bubble.reset();
    scene_.show_photo(&photo_);
    panels_.refresh();
    kit::play_sound("pick");
}

void PhotoMode::close() {
    if (!std::exchange(on_, false)) return;
    photo_ = {.frame = photo_.frame};
    scene_.show_photo(nullptr);
    panels_.refresh();
}

void PhotoMode::set_photo(const Photo& photo) {
    if (!on_) return;
    // A pose that is chosen calls the Fip back from whatever it does; so does the same one, chosen again.
    const Photo before = std::exchange(photo_, photo);
    const bool calls = !photo.pose.empty() && (photo.pose != before.pose || photo == before);
    if (calls && world_.fip.state != DenFip::State::walking) world_.stop_fip();
    panels_.refresh();
}

bool PhotoMode::tap(Vec2 at) {
    if (!on_) return false;
    if (!panels_.photo_bar_shown()) {
        panels_.show_photo_bar(true);
        return true;
    }
    if (photo_.stamp.empty()) return false;
    if (photo_.stamps.size() >= MAX_STAMPS) photo_.stamps.erase(photo_.stamps.begin());
    photo_.stamps.push_back({photo_.stamp, at, 1 + photo_.stamps.size() * 7 % 5 / 12.0});  // no two neighbours are of one size
    kit::play_sound("drop");
    panels_.refresh();
    return true;
}

void PhotoMode::take_photo() {
    if (!on_) return;
    panels_.show_photo_bar(false);
    if (writing_.valid()) {
        writing_.wait();
        step();
    }
    writing_ = std::async(std::launch::async, keep, scene_.render_photo(), daily::day_of(daily_time_now()));
    if (is_clock_frozen()) writing_.wait();  // whoever drives the game moves its time faster than any disk
}

void PhotoMode::step() {
    if (!writing_.valid() || writing_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    const std::string path = writing_.get();
    if (path.empty()) panels_.controller.toast("Couldn't save that one");
    else {
        shots_++;
        last_path_ = path;
        panels_.flash();
        kit::play_sound("shutter");  // no sound has this name, on purpose: flash and toast tell of the photo, and to an outside driver sfx_log does
        panels_.controller.toast("Photo saved to this device");
    }
    panels_.timeline().after(BAR_AGAIN, [this] { panels_.show_photo_bar(true); });
}

}  // namespace tuft::den
