#include "games/vezazavo_vedu/fog.h"

#include "platform/renderer.h"

namespace tuft::vezazavo_vedu {

static constexpr double MIST_UP = 0.25;  // seconds from one veil to the next
static constexpr int VEIL = 6;           // each closes a 64th of what is missing: 2 to this power

Fog::Fog(uint32_t seed) : thick_(size_t(W) * H, FULL), image_(W, H) {
    for (size_t i = 0; i < image_.rgba.size(); i += 4) {
        image_.rgba[i] = 244;
        image_.rgba[i + 1] = 241;
        image_.rgba[i + 2] = 242;
    }
    // It is never even: thin patches, and specks of water in it.
    Mulberry32 chance{seed * 7 + 3};
    const auto place = [&] {
        const double x = PANE.x + chance() * PANE.w;
        return Vec2{x, PANE.y + chance() * PANE.h};
    };
    for (int i = 0; i < 26; i++) {
        const Vec2 at = place();
        wipe_disc(at, 20 + chance() * 50, 0.35);
    }
    for (int i = 0; i < 260; i++) {
        const Vec2 at = place();
        const double r = std::max(1.0, 0.6 + chance() * 1.4);
        each({at.x - r, at.y - r, 2 * r, 2 * r}, [&](size_t cell, double x, double y) {
            if (distance({x, y}, at) < r)
                for (size_t k = 0; k < 3; k++) image_.rgba[4 * cell + k] = 250;
        });
    }
}

double Fog::at(Vec2 p) const {
    const int x = int((p.x - PANE.x) / CELL), y = int((p.y - PANE.y) / CELL);
    return PANE.holds(p) ? double(thick_[size_t(y) * W + x]) / FULL : 0;
}

template <class Touch>
void Fog::each(const Rect& box, Touch&& touch) {
    const auto first = [](double v, int most) { return std::clamp(int(std::ceil(v / CELL - 0.5)), 0, most); };
    const int x0 = first(box.x - PANE.x, W), x1 = first(box.right() - PANE.x, W);
    const int y0 = first(box.y - PANE.y, H), y1 = first(box.bottom() - PANE.y, H);
    for (int y = y0; y < y1; y++)
        for (int x = x0; x < x1; x++) touch(size_t(y) * W + x, PANE.x + (x + 0.5) * CELL, PANE.y + (y + 0.5) * CELL);
    changed_ = true;
}

// ---- wiping

void Fog::wipe_disc(Vec2 middle, double r, double strength) {
    each({middle.x - r, middle.y - r, 2 * r, 2 * r}, [&](size_t cell, double x, double y) {
        const double far = distance({x, y}, middle);
        if (far < r) thick_[cell] = uint16_t(thick_[cell] * (1 - strength * (1 - far / r)));
    });
}

void Fog::wipe_line(Vec2 from, Vec2 to, double width, double strength) {
    const double r = width / 2;
    const Vec2 way = to - from;
    const double length = std::max(1e-9, dot(way, way));
    const Rect box = {std::min(from.x, to.x) - r, std::min(from.y, to.y) - r, std::abs(way.x) + width, std::abs(way.y) + width};
    each(box, [&](size_t cell, double x, double y) {
        const Vec2 p = Vec2{x, y} - from, off = p - way * std::clamp(dot(p, way) / length, 0.0, 1.0);
        if (dot(off, off) < r * r) thick_[cell] = uint16_t(thick_[cell] * (1 - strength));
    });
}

void Fog::wipe_paw(Vec2 at) {
    const auto oval = [this](Vec2 middle, double rx, double ry) {
        each({middle.x - rx, middle.y - ry, 2 * rx, 2 * ry}, [&](size_t cell, double x, double y) {
            const Vec2 off = {(x - middle.x) / rx, (y - middle.y) / ry};
            if (dot(off, off) < 1) thick_[cell] = uint16_t(thick_[cell] * 0.15);
        });
    };
    oval(at + Vec2{0, 3}, 6.5, 5.2);
    for (const Vec2 toe : {Vec2{-6.5, -3.5}, {-2.4, -7.5}, {2.4, -7.5}, {6.5, -3.5}}) oval(at + toe, 2.4, 2.9);
}

void Fog::mist_up() {
    for (uint16_t& thick : thick_) thick = uint16_t(thick + ((FULL - thick) >> VEIL));
    changed_ = true;
}

void Fog::follow(const RaindropRun& run) {
    const Race& race = run.race;
    const double since = race.t - std::exchange(t_, race.t);
    if (since <= 0) return;
    for (const Drop& d : race.drops) {
        if (seen_.size() <= size_t(d.id)) seen_.resize(size_t(d.id) + 1);
        std::optional<Vec2>& seen = seen_[size_t(d.id)];
        const Vec2 from = seen.value_or(d.at);
        seen = d.at;
        if (d.out || d.kind == Drop::bead || d.held > 0) continue;
        const bool rests = distance(from, d.at) < 0.05 && d.arrived < 0 && d.kind != Drop::gobbler;
        if (!rests) wipe_line(from - Vec2{0, 0.3 * d.r}, d.at, 1.35 * d.r, d.kind == Drop::gobbler ? 0.2 : 0.45);
    }
    for (const Mark& mark : run.marks)
        if (mark.kind == Mark::paw && mark.t <= since) wipe_paw(mark.at);
    for (misted_ += since; misted_ > MIST_UP; misted_ -= MIST_UP) mist_up();
}

const TexturePtr& Fog::texture() {
    if (texture_ && !changed_ && gpu_ == gpu_opening()) return texture_;
    for (size_t i = 0; i < thick_.size(); i++) image_.rgba[4 * i + 3] = uint8_t(thick_[i] >> 8);
    if (texture_ && gpu_ == gpu_opening()) texture_->update(image_);
    else texture_ = make_texture(image_);
    gpu_ = gpu_opening();
    changed_ = false;
    return texture_;
}

}  // namespace tuft::vezazavo_vedu
