// Shelf packing: the atlas is divided into shelves, strips of its full width. A shelf in use holds pieces of about the
// same height, side by side. When the last piece on a shelf is freed, the shelf becomes empty again, and is joined with
// the empty shelves above and below.
#include "platform/atlas_store.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "platform/files.h"

namespace tuft {
namespace {

constexpr int FIRST_ROWS = 512;  // height of the texture at the start; it doubles when it grows
// A full texture usually grows. But if this many pieces were reserved since unused ones were last freed, the unused
// ones are freed first.
constexpr int PIECES_PER_CLEANUP = 1000;

struct Gap {
    int x, w;
};
struct Shelf {
    int y, h;
    int pieces = 0;
    std::vector<Gap> gaps;  // free parts of a shelf in use, from left to right
    bool is_empty() const { return pieces == 0; }
};

// Returns the height of a new shelf for a piece: a little more than it needs, so that similar pieces fit in, too.
int shelf_height(int piece_height) {
    if (piece_height <= 4) return piece_height;
    if (piece_height <= 64) return (piece_height + 3) & ~3;
    return (piece_height + 15) & ~15;
}

struct AtlasStore {
    std::vector<Shelf> shelves{{0, ATLAS_HEIGHT, 0, {}}};  // from the top, without gaps between them
    // This uses little memory at first, because the system only provides memory for rows that are written.
    uint32_t* pixels = static_cast<uint32_t*>(std::calloc(size_t(ATLAS_WIDTH) * ATLAS_HEIGHT, 4));
    int rows = FIRST_ROWS;
    std::vector<AtlasChanges::Part> changes;
    std::vector<void (*)()> cleanups;
    int pieces_since_cleanup = 0;

    std::shared_ptr<AtlasPiece> reserve(int w, int h, int max_rows, bool may_grow) {
        if (auto piece = reserve_on_used_shelf(w, h, max_rows)) return piece;
        return reserve_on_new_shelf(w, h, max_rows, may_grow);
    }

    std::shared_ptr<AtlasPiece> reserve_on_used_shelf(int w, int h, int max_rows) {
        const int min_height = shelf_height(h), max_height = std::max(min_height, min_height * 5 / 4);
        for (Shelf& shelf : shelves) {
            const bool fits = shelf.h >= min_height && shelf.h <= max_height && shelf.y + shelf.h <= max_rows;
            if (shelf.is_empty() || !fits) continue;
            if (auto piece = place(shelf, w, h)) return piece;
        }
        return nullptr;
    }

    // Divides the first empty shelf that is high enough. Its upper part becomes a shelf of the right height.
    std::shared_ptr<AtlasPiece> reserve_on_new_shelf(int w, int h, int max_rows, bool may_grow) {
        const int height = shelf_height(h);
        const auto fits = [height](const Shelf& shelf) { return shelf.is_empty() && shelf.h >= height; };
        const auto empty = std::ranges::find_if(shelves, fits);
        if (empty == shelves.end()) return nullptr;
        const int y = empty->y, bottom = y + height, rest = empty->h - height;
        if (bottom > max_rows || (bottom > rows && !may_grow)) return nullptr;
        while (rows < bottom) rows *= 2;
        *empty = {y, height, 0, {{0, ATLAS_WIDTH}}};
        const size_t index = size_t(empty - shelves.begin());
        if (rest) shelves.insert(empty + 1, {bottom, rest, 0, {}});
        return place(shelves[index], w, h);
    }

    // Places a piece in the shelf's first gap that is wide enough. Returns null if there is no such gap.
    std::shared_ptr<AtlasPiece> place(Shelf& shelf, int w, int h) {
        const auto gap = std::ranges::find_if(shelf.gaps, [w](const Gap& g) { return g.w >= w; });
        if (gap == shelf.gaps.end()) return nullptr;
        auto piece = std::make_shared<AtlasPiece>();
        piece->x = gap->x;
        piece->y = shelf.y;
        piece->w = w;
        piece->h = h;
        gap->x += w;
        gap->w -= w;
        if (!gap->w) shelf.gaps.erase(gap);
        shelf.pieces++;
        return piece;
    }

    void free(const AtlasPiece& piece) {
        const auto below = std::ranges::upper_bound(shelves, piece.y, {}, &Shelf::y);
        const auto shelf = below - 1;
        shelf->pieces--;
        if (shelf->is_empty()) {
            shelf->gaps.clear();
            join_empty_neighbours(shelf);
        } else {
            add_gap(shelf->gaps, {piece.x, piece.w});
        }
    }

    // Adds a gap, and joins it with the gaps that touch it.
    static void add_gap(std::vector<Gap>& gaps, Gap added) {
        auto gap = std::ranges::lower_bound(gaps, added.x, {}, &Gap::x);
        gap = gaps.insert(gap, added);
        const auto next = gap + 1;
        if (next != gaps.end() && gap->x + gap->w == next->x) {
            gap->w += next->w;
            gaps.erase(next);
        }
        if (gap == gaps.begin()) return;
        const auto previous = gap - 1;
        if (previous->x + previous->w == gap->x) {
            previous->w += gap->w;
            gaps.erase(gap);
        }
    }

    void join_empty_neighbours(std::vector<Shelf>::iterator shelf) {
        const auto below = shelf + 1;
        if (below != shelves.end() && below->is_empty()) {
            shelf->h += below->h;
            shelves.erase(below);
        }
        if (shelf == shelves.begin()) return;
        const auto above = shelf - 1;
        if (above->is_empty()) {
            above->h += shelf->h;
            shelves.erase(shelf);
        }
    }

    void write(const AtlasPiece& piece, std::span<const uint32_t> from) {
        for (int y = 0; y < piece.h; y++) {
            uint32_t* const row = pixels + size_t(piece.y + y) * ATLAS_WIDTH + piece.x;
            std::copy_n(from.data() + size_t(y) * piece.w, piece.w, row);
        }
        changes.push_back({piece.x, piece.y, piece.w, piece.h});
    }
};

// Never destroyed, because static objects may still free their pieces when the program ends.
AtlasStore& atlas_store() {
    static AtlasStore& instance = *new AtlasStore;
    return instance;
}

}  // namespace

AtlasPiece::~AtlasPiece() {
    if (w) atlas_store().free(*this);
}

AtlasRegion AtlasPiece::region(float margin_x, float margin_y) const {
    const float left = float(x) + margin_x, right = float(x + w) - margin_x;
    const float top = float(y) + margin_y, bottom = float(y + h) - margin_y;
    return {left / ATLAS_WIDTH, top / ATLAS_HEIGHT, right / ATLAS_WIDTH, bottom / ATLAS_HEIGHT};
}

std::shared_ptr<AtlasPiece> reserve_atlas_piece(int w, int h, int max_rows) {
    if (w <= 0 || h <= 0 || w > ATLAS_WIDTH || h > ATLAS_HEIGHT) return nullptr;
    AtlasStore& store = atlas_store();
    const bool may_grow = store.pieces_since_cleanup < PIECES_PER_CLEANUP;
    if (auto piece = store.reserve(w, h, max_rows, may_grow)) {
        store.pieces_since_cleanup++;
        return piece;
    }
    store.pieces_since_cleanup = 0;
    for (auto* free_unused : store.cleanups) free_unused();
    auto piece = store.reserve(w, h, max_rows, true);
    static bool has_warned = false;
    if (!piece && !has_warned) {
        log_line("the atlas is full, so some text or colours are missing");
        has_warned = true;
    }
    return piece;
}

void write_atlas_piece(const AtlasPiece& piece, std::span<const uint32_t> pixels) {
    if (pixels.size() >= size_t(piece.w) * piece.h) atlas_store().write(piece, pixels);
}

void on_atlas_full(void (*free_unused)()) { atlas_store().cleanups.push_back(free_unused); }

AtlasChanges take_atlas_changes(int gpu_rows) {
    AtlasStore& store = atlas_store();
    AtlasChanges changes{store.pixels, store.rows, {}};
    changes.parts.swap(store.changes);
    if (gpu_rows != store.rows) {
        const Shelf& last = store.shelves.back();
        const int used_rows = last.is_empty() ? last.y : store.rows;
        changes.parts.assign(1, {0, 0, ATLAS_WIDTH, used_rows});
    }
    return changes;
}

}  // namespace tuft
