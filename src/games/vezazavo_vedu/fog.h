// The mist on the pane: drops and paws wipe it away, and it comes back by itself.
#pragma once
#include <vector>

#include "games/vezazavo_vedu/rules.h"
#include "platform/image.h"

namespace tuft::vezazavo_vedu {

class Fog {
public:
    explicit Fog(uint32_t seed);

    // Brings it to where the run is now: wiped, and misted up again.
    void follow(const RaindropRun& run);
    // As it is now, to be stretched over the pane.
    const TexturePtr& texture();

    static constexpr double CELL = 2;  // stage units
    static constexpr int W = int(PANE.w / CELL), H = int(PANE.h / CELL);
    double at(Vec2 on_stage) const;  // how thick it is there: 0 to 1

private:
    static constexpr uint32_t FULL = 0xFFFF;

    // Calls touch(cell, middle) for the cells whose middle lies in the box.
    template <class Touch>
    void each(const Rect& box, Touch&& touch);
    void clear(size_t cell, double inside);
    void thin_out(Vec2 middle, double r, double strength);
    void wipe_line(Vec2 from, Vec2 to, double width);
    void wipe_paw(Vec2 at);
    void mist_up(double until);

    std::vector<uint16_t> thick_;
    Image image_;
    TexturePtr texture_;
    int gpu_generation_ = 0;         // the one that the texture was made in
    bool changed_ = true;
    size_t followed_ = 0;            // how many of the run's wipes
    double misted_ = 0;              // until when, on the race's clock
};

}  // namespace tuft::vezazavo_vedu
