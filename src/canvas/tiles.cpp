/*
 * Draws a row of recorded pictures through cached square textures, so that later calls only place
 * finished tiles. `draw` first lets `bind` drop the cache if the pictures, the key or the GPU
 * generation changed, then works out which tiles the view covers and gets each from `tile`, which
 * renders it on first use. Tiles live in the pictures' own coordinates, so moving or zooming the
 * view keeps them.
 */
#include "canvas/tiles.h"

#include <algorithm>
#include <cmath>

#include "platform/renderer.h"

namespace tuft {

static constexpr int SIZE = 512;       // pixels
static constexpr int KEPT_CALLS = 90;  // a tile that is out of view for so many calls goes

// Whether a list looks the same on a transparent ground, to be laid over another one later.
static bool stands_alone(const DrawList& list) {
    // Other blend modes and masks depend on what lies beneath, which in a tile is only
    // transparency.
    for (const DrawList::Command& command : list.commands) {
        if (const auto* triangles = std::get_if<DrawList::Triangles>(&command); triangles && triangles->blend != Blend::normal) return false;
        if (const auto* stored = std::get_if<DrawList::Stored>(&command); stored && stored->blend.value_or(Blend::normal) != Blend::normal) return false;
        if (const auto* group = std::get_if<DrawList::Group>(&command); group && (group->mode == DrawList::Group::mask || group->blend != Blend::normal)) return false;
    }
    return true;
}

// Compares bounding boxes of triangles, so a slanted triangle that passes just outside a corner
// may count too. That costs a needless command, but loses nothing.
static bool touches(const DrawList& list, const Rect& rect) {
    for (size_t i = 0; i + 2 < list.indices.size(); i += 3) {
        const Vertex &a = list.vertices[list.indices[i]], &b = list.vertices[list.indices[i + 1]], &c = list.vertices[list.indices[i + 2]];
        if (std::max({a.x, b.x, c.x}) > rect.x && std::min({a.x, b.x, c.x}) < rect.right() && std::max({a.y, b.y, c.y}) > rect.y &&
            std::min({a.y, b.y, c.y}) < rect.bottom())
            return true;
    }
    return false;
}

void Tiles::bind(std::span<const Picture> pictures, uint64_t key) {
    const bool same = key == key_ && gpu_ == gpu_generation() && std::ranges::equal(pictures, pictures_, {}, &Picture::list, &Picture::list);
    if (same) return;
    // Must come before the assignments below, as it clears the same fields.
    release();
    pictures_.assign(pictures.begin(), pictures.end());
    key_ = key;
    gpu_ = gpu_generation();
    fit_ = true;
    Rect all;
    for (const Picture& picture : pictures) {
        if (picture.empty()) continue;
        fit_ = fit_ && stands_alone(picture.list->list);
        all = bounding_box(all, picture.bounds());
    }
    // Rounds outwards to whole pixels: 10.3 to 20.2 becomes x = 10, w = 11. So tile sizes are
    // whole numbers, and the casts to int in `tile` cut nothing off.
    bounds_.x = std::floor(all.x);
    bounds_.y = std::floor(all.y);
    bounds_.w = std::ceil(all.right()) - bounds_.x;
    bounds_.h = std::ceil(all.bottom()) - bounds_.y;
}

void Tiles::release() {
    tiles_.clear();
    pictures_.clear();
    key_ = 0;
    bounds_ = {};
}

Tiles::Tile& Tiles::tile(int column, int row, bool& painted) {
    painted = false;
    // An area without drawings also keeps its entry, with no texture, so it is searched only once.
    const auto [found, fresh] = tiles_.try_emplace({column, row});
    Tile& tile = found->second;
    if (!fresh) return tile;
    const double x = bounds_.x + column * SIZE, y = bounds_.y + row * SIZE;
    // The last column and row may be smaller: with a width of 1100, the third tile is 76 wide.
    tile.rect = {x, y, std::min<double>(SIZE, bounds_.right() - x), std::min<double>(SIZE, bounds_.bottom() - y)};
    DrawList list;
    for (const Picture& picture : pictures_)
        if (!picture.empty() && touches(picture.list->list, tile.rect))
            list.commands.push_back(DrawList::Stored{picture.list, Transform::translation(-x, -y), {1, 1, 1, 1}, {}});
    if (list.empty()) return tile;
    tile.texture = render_texture(list, int(tile.rect.w), int(tile.rect.h));
    painted = true;
    return tile;
}

// Returns false if the tiles can't be used and nothing was drawn; true also covers the case that
// there is nothing to show.
bool Tiles::draw(Ctx& c, std::span<const Picture> pictures, uint64_t key, const Transform& given) {
    if (c.is_recording() || c.is_clipped() || !gpu_generation()) return false;
    bind(pictures, key);
    if (!fit_) return false;
    calls_++;
    if (bounds_.empty() || given.singular()) return true;

    // A plan that is only moved is shown texel by texel.
    Transform place = given;
    const bool moved = std::abs(place.a - 1) < 1e-4 && std::abs(place.d - 1) < 1e-4 && std::abs(place.b) < 1e-6 && std::abs(place.c) < 1e-6;
    if (moved) place = Transform::translation(std::round(place.e), std::round(place.f));

    const Rect seen = place.inverse().map_rect(c.view_px());
    const int columns = int(std::ceil(bounds_.w / SIZE)), rows = int(std::ceil(bounds_.h / SIZE));
    // Turns an edge of the view into a tile index. With start 0 and 3 columns, a view from 600 to
    // 1300 gives 1 and 3, thus columns 1 and 2. A view beside the pictures gives two equal
    // indices, so the loops don't run.
    auto at = [](double v, double start, int most, bool up) {
        const double place = (v - start) / SIZE;
        return int(std::clamp(up ? std::ceil(place) : std::floor(place), 0.0, double(most)));
    };
    const int left = at(seen.x, bounds_.x, columns, false), right = at(seen.right(), bounds_.x, columns, true);
    const int top = at(seen.y, bounds_.y, rows, false), bottom = at(seen.bottom(), bounds_.y, rows, true);

    bool painted = false;
    for (int row = top; row < bottom; row++)
        for (int column = left; column < right; column++) {
            Tile& one = tile(column, row, painted);
            one.used = calls_;
            if (one.texture) c.draw_texture_px(one.texture, one.rect, place, moved);
        }
    // One more a call, around the view: so that moving it on costs no long frame.
    painted = false;
    // Only a rendered texture ends the search; cached and empty tiles are passed over.
    for (int row = std::max(0, top - 1); row < std::min(rows, bottom + 1) && !painted; row++)
        for (int column = std::max(0, left - 1); column < std::min(columns, right + 1) && !painted; column++) tile(column, row, painted).used = calls_;
    // As this runs at every 30th call, a tile goes 91 to 120 calls after its last use.
    if (calls_ % 30 == 0) std::erase_if(tiles_, [&](const auto& entry) { return calls_ - entry.second.used > KEPT_CALLS; });
    return true;
}

}  // namespace tuft
