// Photo mode: the player arranges a picture of the den, and saves it. Photos are PNG files in the folder "photos" of
// the player's data folder. They are named after their day, and no file is ever replaced.
#pragma once
#include <future>
#include <string>

#include "den/art/photo.h"
#include "den/page/scene.h"
#include "den/panels/panels.h"
#include "den/simulation/world.h"

namespace tuft::den {

class PhotoMode {
public:
    static constexpr size_t MAX_STAMPS = 24;  // the oldest stamp is removed to make room for another one

    PhotoMode(DenWorld& world, DenScene& scene, DenPanels& panels) : world_(world), scene_(scene), panels_(panels) {}

    void open();
    void close();  // removes the photo's pose and stamps; its frame is kept for the next photo
    // Returns the photo that the player is arranging, or nullptr outside photo mode.
    const Photo* photo() const { return is_on_ ? &photo_ : nullptr; }
    void set_photo(const Photo& photo);

    // Responds to a tap at a point in world units: adds a stamp, or shows the photo bar again if it is hidden. Returns
    // false if the den should handle the tap.
    bool tap(Vec2 at);

    // Saves what the view shows as a photo. The file is written in the background.
    void take_photo();
    // Has to be called in every frame. Shows a toast when a photo has been saved, or couldn't be.
    void step();

    // ---- for programs that drive the game
    int photo_count() const { return photo_count_; }             // photos saved since the page was opened
    const std::string& last_path() const { return last_path_; }  // the last photo's path, or an empty string

private:
    DenWorld& world_;
    DenScene& scene_;
    DenPanels& panels_;
    bool is_on_ = false;
    Photo photo_;
    std::future<std::string> writing_;  // returns the photo's path, or an empty string if it couldn't be written
    int photo_count_ = 0;
    std::string last_path_;
};

}  // namespace tuft::den
