// Drawings that are kept from frame to frame, each under a name.
//
//     pictures.begin(c, camera);
//     pictures.show(c, hash_of("box", thing.r), darkness, [&](Ctx& c) { … });
//     pictures.end();
//
// One that isn't there yet is painted at once. Those that the sky has changed, or the zoom, are painted anew a few a frame, and only while no
// finger moves the view: until then the old ones are scaled. So no frame waits for them.
#pragma once
#include <cstdint>
#include <unordered_map>

#include "art/parts.h"
#include "canvas/ctx.h"
#include "ui/camera.h"

namespace tuft {

class Pictures {
public:
    void begin(Ctx& c, const Camera& camera);
    // `follows`: the drawing is painted anew when this changes. `paint` draws in the units that are in force, those of the world or the view.
    void show(Ctx& c, uint64_t name, uint64_t follows, const Drawing& paint);
    // Forgets what wasn't shown for a while.
    void end();

    int painted() const { return painted_; }  // in this frame

private:
    struct Kept {
        Picture picture;
        uint64_t follows = 0;
        double scale = 0;  // view units for one of its own,
        double px = 0;     // and pixels for a view unit, as it was painted
        int seen = 0;
    };
    std::unordered_map<uint64_t, Kept> kept_;
    bool rests_ = true;
    int frame_ = 0, painted_ = 0, renewed_ = 0;
};

}  // namespace tuft
