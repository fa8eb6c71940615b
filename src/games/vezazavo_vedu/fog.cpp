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
        thin_out(at, 20 + chance() * 50, 0.35);
    }
    for (int i = 0; i < 260; i++) {
        const Vec2 at = place();
        const double r = std::max(1.0, 0.6 + chance() * 1.4);
        each({at.x - r, at.y - r, 2 * r, 2 * r}, [&](size_t cell, Vec2 p) {
            if (distance(p, at) < r)
                for (size_t k = 0; k < 3; k++) image_.rgba[4 * cell + k] = 250;
        });
    }
}

double Fog::at(Vec2 p) const {
    const int x = int((p.x - PANE.x) / CELL), y = int((p.y - PANE.y) / CELL);
    return PANE.contains(p) ? double(thick_[size_t(y) * W + x]) / FULL : 0;
}

template <class Touch>
void Fog::each(const Rect& box, Touch&& touch) {
    const auto first = [](double v, int most) { return std::clamp(int(std::ceil(v / CELL - 0.5)), 0, most); };
    const int x0 = first(box.x - PANE.x, W), x1 = first(box.right() - PANE.x, W);
    const int y0 = first(box.y - PANE.y, H), y1 = first(box.bottom() - PANE.y, H);
    for (int y = y0; y < y1; y++)
        for (int x = x0; x < x1; x++) touch(size_t(y) * W + x, Vec2{PANE.x + (x + 0.5) * CELL, PANE.y + (y + 0.5) * CELL});
    changed_ = true;
}

// ---- wiping

// Clears a cell that lies so far inside of what wipes; the edge is as soft as a cell is wide, however often it is wiped.
void Fog::clear(size_t cell, double inside) {
    thick_[cell] = std::min(thick_[cell], uint16_t(FULL * std::clamp(0.5 - inside / (2 * CELL), 0.0, 1.0)));
}

void Fog::thin_out(Vec2 middle, double r, double strength) {
    each({middle.x - r, middle.y - r, 2 * r, 2 * r}, [&](size_t cell, Vec2 at) {
        const double far = distance(at, middle);
        if (far < r) thick_[cell] = uint16_t(thick_[cell] * (1 - strength * (1 - far / r)));
    });
}

void Fog::wipe_line(Vec2 from, Vec2 to, double width) {
    const Vec2 way = to - from;
    const double length = std::max(1e-9, dot(way, way));
    const Rect box = {std::min(from.x, to.x), std::min(from.y, to.y), std::abs(way.x), std::abs(way.y)};
    each(box.expanded(width / 2 + CELL), [&](size_t cell, Vec2 at) {
        const double k = std::clamp(dot(at - from, way) / length, 0.0, 1.0);
        clear(cell, width / 2 - distance(at, from + way * k));
    });
}

void Fog::wipe_paw(Vec2 at) {
    const auto oval = [this](Vec2 middle, double rx, double ry) {
        each(Rect{middle.x - rx, middle.y - ry, 2 * rx, 2 * ry}.expanded(CELL), [&](size_t cell, Vec2 p) {
            clear(cell, ry * (1 - Vec2{(p.x - middle.x) / rx, (p.y - middle.y) / ry}.length()));
        });
    };
    oval(at + Vec2{0, 3}, 6.5, 5.2);
    for (const Vec2 toe : {Vec2{-6.5, -3.5}, {-2.4, -7.5}, {2.4, -7.5}, {6.5, -3.5}}) oval(at + toe, 2.4, 2.9);
}

void Fog::mist_up(double until) {
    for (; misted_ + MIST_UP <= until; misted_ += MIST_UP) {
        for (uint16_t& thick : thick_) thick = uint16_t(thick + ((FULL - thick) >> VEIL));
        changed_ = true;
    }
}

void Fog::follow(const RaindropRun& run) {
    for (; followed_ < run.wipes.size(); followed_++) {
        const Wipe& wipe = run.wipes[followed_];
        mist_up(wipe.t);
        wipe.width > 0 ? wipe_line(wipe.from, wipe.to, wipe.width) : wipe_paw(wipe.from);
    }
    mist_up(run.race.t);
}

const TexturePtr& Fog::texture() {
    if (texture_ && !changed_ && gpu_generation_ == gpu_generation()) return texture_;
    for (size_t i = 0; i < thick_.size(); i++) image_.rgba[4 * i + 3] = uint8_t(thick_[i] >> 8);
    if (texture_ && gpu_generation_ == gpu_generation()) texture_->update(image_);
    else texture_ = make_texture(image_);
    gpu_generation_ = gpu_generation();
    changed_ = false;
    return texture_;
}

}  // namespace tuft::vezazavo_vedu
