/*
 * Keeps the mist on the pane as a grid of thickness values and turns it into a texture. The mist
 * starts at full thickness, with thinner patches and specks that depend on the seed. update() then
 * applies the wipes of the run that are new since its last call, and lets the mist thicken up to
 * the time of each one, so the wipes must be stored in order of time and only be added at the end.
 * Changes to the grid set has_changed_, which tells texture() to copy the thickness into the
 * opacity of the pixels and upload the image again.
 */
#include "games/vezazavo_vedu/fog.h"

#include "platform/renderer.h"

namespace tuft::vezazavo_vedu {

// The mist gets thicker in steps. Each step restores 1/64 of the thickness that is missing in a cell.
static constexpr double THICKEN_INTERVAL = 0.25;  // seconds between two steps
static constexpr int THICKEN_SHIFT = 6;           // a shift by 6 bits divides by 64

static Vec2 random_point(Mulberry32& random) {
    const double x = PANE.x + random() * PANE.w;
    return {x, PANE.y + random() * PANE.h};
}

static Rect box_around(Vec2 centre, double rx, double ry) {
    return {centre.x - rx, centre.y - ry, 2 * rx, 2 * ry};
}

Fog::Fog(uint32_t seed) : thickness_(size_t(COLUMNS) * ROWS, MAX_THICKNESS), image_(COLUMNS, ROWS) {
    // All pixels have the same pale grey. texture() sets their opacity.
    for (size_t i = 0; i < image_.rgba.size(); i += 4) {
        image_.rgba[i] = 244;
        image_.rgba[i + 1] = 241;
        image_.rgba[i + 2] = 242;
    }
    // Thin patches and small specks of water make the mist look natural.
    Mulberry32 random{seed * 7 + 3};
    // The random numbers must be drawn in a fixed order to give the same mist for the same seed.
    // The point therefore needs its own statement, as C++ leaves the order in which arguments are
    // evaluated open.
    for (int i = 0; i < 26; i++) {
        const Vec2 at = random_point(random);
        thin_out(at, 20 + random() * 50, 0.35);
    }
    for (int i = 0; i < 260; i++) {
        const Vec2 at = random_point(random);
        add_water_speck(at, std::max(1.0, 0.6 + random() * 1.4));
    }
}

// Changes only the colour, so a speck disappears where its mist is wiped away.
void Fog::add_water_speck(Vec2 at, double r) {
    for_each_cell(box_around(at, r, r), [&](size_t cell, Vec2 centre) {
        if (distance(centre, at) >= r) return;
        for (size_t channel = 0; channel < 3; channel++) image_.rgba[4 * cell + channel] = 250;
    });
}

double Fog::thickness_at(Vec2 point) const {
    if (!PANE.contains(point)) return 0;
    const int column = int((point.x - PANE.x) / CELL_SIZE), row = int((point.y - PANE.y) / CELL_SIZE);
    return double(thickness_[size_t(row) * COLUMNS + column]) / MAX_THICKNESS;
}

// Calls `visit` with the index and the centre of each cell whose centre is in the box, and skips
// what lies beyond the pane. It sets has_changed_, so callers need not do so.
template <class Visit>
void Fog::for_each_cell(const Rect& box, Visit&& visit) {
    // Returns the first column or row whose centre is at least `offset` units from the left or upper edge of the pane.
    const auto first_cell_from = [](double offset, int count) {
        return std::clamp(int(std::ceil(offset / CELL_SIZE - 0.5)), 0, count);
    };
    const int left = first_cell_from(box.x - PANE.x, COLUMNS), right = first_cell_from(box.right() - PANE.x, COLUMNS);
    const int top = first_cell_from(box.y - PANE.y, ROWS), bottom = first_cell_from(box.bottom() - PANE.y, ROWS);
    for (int row = top; row < bottom; row++) {
        for (int column = left; column < right; column++) {
            const Vec2 centre = {PANE.x + (column + 0.5) * CELL_SIZE, PANE.y + (row + 0.5) * CELL_SIZE};
            visit(size_t(row) * COLUMNS + column, centre);
        }
    }
    has_changed_ = true;
}

// ---- wiping

void Fog::wipe_cell(size_t cell, double depth) {
    // The edge is two cells wide. Taking the minimum keeps it soft, even if the same place is wiped again and again.
    const double thickness_left = std::clamp(0.5 - depth / (2 * CELL_SIZE), 0.0, 1.0);
    // On the outline, at a depth of 0, at most half of MAX_THICKNESS is left. One cell further in
    // nothing is left, and one cell further out the mist is untouched.
    thickness_[cell] = std::min(thickness_[cell], uint16_t(MAX_THICKNESS * thickness_left));
}

void Fog::thin_out(Vec2 centre, double r, double strength) {
    for_each_cell(box_around(centre, r, r), [&](size_t cell, Vec2 at) {
        const double from_centre = distance(at, centre);
        if (from_centre >= r) return;
        thickness_[cell] = uint16_t(thickness_[cell] * (1 - strength * (1 - from_centre / r)));
    });
}

void Fog::wipe_line(Vec2 from, Vec2 to, double width) {
    const Vec2 way = to - from;
    // If both ends are the same point, the minimum avoids a division by zero, and the wipe becomes
    // a round dot.
    const double squared_length = std::max(1e-9, dot(way, way));
    const Rect box = {std::min(from.x, to.x), std::min(from.y, to.y), std::abs(way.x), std::abs(way.y)};
    for_each_cell(box.expanded(width / 2 + CELL_SIZE), [&](size_t cell, Vec2 at) {
        const double along = std::clamp(dot(at - from, way) / squared_length, 0.0, 1.0);
        const Vec2 nearest_on_line = from + way * along;
        wipe_cell(cell, width / 2 - distance(at, nearest_on_line));
    });
}

void Fog::wipe_paw(Vec2 at) {
    const auto wipe_oval = [this](Vec2 centre, double rx, double ry) {
        for_each_cell(box_around(centre, rx, ry).expanded(CELL_SIZE), [&](size_t cell, Vec2 p) {
            const Vec2 in_radii = {(p.x - centre.x) / rx, (p.y - centre.y) / ry};
            wipe_cell(cell, ry * (1 - in_radii.length()));
        });
    };
    wipe_oval(at + Vec2{0, 3}, 6.5, 5.2);
    for (const Vec2 toe : {Vec2{-6.5, -3.5}, {-2.4, -7.5}, {2.4, -7.5}, {6.5, -3.5}}) wipe_oval(at + toe, 2.4, 2.9);
}

// ---- time

void Fog::thicken_until(double t) {
    while (thickened_until_ + THICKEN_INTERVAL <= t) {
        for (uint16_t& thickness : thickness_) {
            // A cell that lacks 6400 gains 100. One that lacks less than 64 gains 0, so it stops
            // just short of the maximum and can't overflow.
            thickness = uint16_t(thickness + ((MAX_THICKNESS - thickness) >> THICKEN_SHIFT));
        }
        thickened_until_ += THICKEN_INTERVAL;
        has_changed_ = true;
    }
}

void Fog::update(const RaindropRun& run) {
    for (; wipes_applied_ < run.wipes.size(); wipes_applied_++) {
        const Wipe& wipe = run.wipes[wipes_applied_];
        // The mist must thicken up to the time of the wipe first, or the wiped cells would also
        // regain mist for the time before it.
        thicken_until(wipe.wiped_at);
        if (wipe.is_paw()) wipe_paw(wipe.from);
        else wipe_line(wipe.from, wipe.to, wipe.width);
    }
    thicken_until(run.race.t);
}

const TexturePtr& Fog::texture() {
    // A texture from an earlier GPU generation can't be used, so a new one is made even if the
    // mist has not changed.
    const bool is_usable = texture_ && gpu_generation_ == gpu_generation();
    if (is_usable && !has_changed_) return texture_;
    for (size_t i = 0; i < thickness_.size(); i++) image_.rgba[4 * i + 3] = uint8_t(thickness_[i] >> 8);
    if (is_usable) texture_->update(image_);
    else texture_ = make_texture(image_);
    gpu_generation_ = gpu_generation();
    has_changed_ = false;
    return texture_;
}

}  // namespace tuft::vezazavo_vedu
