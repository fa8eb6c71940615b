// The mist on the pane. Drops and taps wipe it away, and it slowly comes back.
#pragma once
#include <vector>

#include "games/vezazavo_vedu/rules.h"
#include "platform/image.h"

namespace tuft::vezazavo_vedu {

// The mist is a grid of small square cells over the pane, each with its own thickness.
class Fog {
public:
    explicit Fog(uint32_t seed);

    // Brings the mist up to date with the run: applies the wipes since the last call, and makes the mist thicker for
    // the time that has passed. The result doesn't depend on how often this is called.
    void update(const RaindropRun& run);
    // Returns the mist as a texture with a pixel for each cell. Draw it over the whole pane.
    const TexturePtr& texture();

    static constexpr double CELL_SIZE = 2;  // in stage units
    static constexpr int COLUMNS = int(PANE.w / CELL_SIZE), ROWS = int(PANE.h / CELL_SIZE);
    // Returns the thickness at a point of the stage, 0 to 1. It is 0 outside the pane.
    double thickness_at(Vec2 point) const;

private:
    static constexpr uint32_t MAX_THICKNESS = 0xFFFF;  // highest value in `thickness_`

    void add_water_speck(Vec2 at, double r);
    // Calls visit(cell, centre) for all cells whose centre is in the box. `cell` is an index into `thickness_`.
    template <class Visit>
    void for_each_cell(const Rect& box, Visit&& visit);
    // Wipes a cell whose centre is `depth` units inside the edge of the wiped shape. Below 0, the centre is outside.
    void wipe_cell(size_t cell, double depth);
    // Makes the mist thinner in a disc, by up to `strength` (0 to 1) in its centre.
    void thin_out(Vec2 centre, double r, double strength);
    void wipe_line(Vec2 from, Vec2 to, double width);
    void wipe_paw(Vec2 at);
    // Makes the mist thicker for the time until `t`, on the clock Race::t.
    void thicken_until(double t);

    std::vector<uint16_t> thickness_;  // thickness of each cell, row by row, 0 to MAX_THICKNESS
    Image image_;                      // contents of the texture, with a pixel for each cell
    TexturePtr texture_;
    int gpu_generation_ = 0;           // value of gpu_generation() when `texture_` was made
    bool has_changed_ = true;          // whether the texture is out of date
    size_t wipes_applied_ = 0;         // number of the run's wipes that have been applied
    double thickened_until_ = 0;       // time up to which the mist has come back, on the clock Race::t
};

}  // namespace tuft::vezazavo_vedu
