// Photo mode: the player dresses the den up for a picture and keeps it. Photos are PNG files in the folder "photos" of the player's data
// folder, named after their day; none is ever replaced.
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
    static constexpr size_t MAX_STAMPS = 24;

    PhotoMode(DenWorld& world, DenScene& scene, DenPanels& panels) : world_(world), scene_(scene), panels_(panels) {}

    // What is being made; none outside photo mode.
    const Photo* photo() const { return on_ ? &photo_ : nullptr; }
    void open();
    void close();                    // the frame stays for the next time
    void set_photo(const Photo& photo);
    // A tap on the picture, in the den's world. False: it isn't about the photo.
    bool tap(Vec2 at);

    // Takes what is seen and writes it beside the frames. The player is told once it lies on the disk, or can't.
    void take_photo();
    void step();

    // ---- for an outside driver
    int photo_count() const { return shots_; }
    const std::string& last_path() const { return last_path_; }

private:
    DenWorld& world_;
    DenScene& scene_;
    DenPanels& panels_;
    bool on_ = false;
    Photo photo_;
    std::future<std::string> writing_;  // answers with its path
    int shots_ = 0;
    std::string last_path_;
};

}  // namespace tuft::den
