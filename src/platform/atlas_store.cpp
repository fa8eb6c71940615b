// Shelves of one height each, cut from the blank rows between them; a shelf that runs empty becomes blank rows again.
#include "platform/atlas_store.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "platform/files.h"

namespace tuft {
namespace {

constexpr int FIRST_ROWS = 512;  // the texture grows by doubling
constexpr int CALM = 1000;       // pieces between two clearings

struct Gap {
    int x, w;
};
struct Shelf {
    int y, h;
    int pieces = 0;
    std::vector<Gap> gaps;  // from left to right
    bool blank() const { return pieces == 0; }
};

struct Store {
    std::vector<Shelf> shelves{{0, ATLAS_HEIGHT, 0, {}}};  // from the top, without holes
    uint32_t* pixels = static_cast<uint32_t*>(std::calloc(size_t(ATLAS_WIDTH) * ATLAS_HEIGHT, 4));  // rows that nobody writes take no memory
    int rows = FIRST_ROWS;
    std::vector<AtlasChanges::Part> changes;
    std::vector<void (*)()> let_go;
    int taken = 0;  // pieces since something was let go

    std::shared_ptr<AtlasPiece> take(int w, int h, int last_row, bool may_grow) {
        const int high = h <= 4 ? h : h <= 64 ? (h + 3) & ~3 : (h + 15) & ~15;
        const int room = std::max(high, high * 5 / 4);
        for (Shelf& shelf : shelves)
            if (!shelf.blank() && shelf.h >= high && shelf.h <= room && shelf.y + shelf.h <= last_row)
                if (auto piece = cut(shelf, w, h)) return piece;
        for (size_t i = 0; i < shelves.size(); i++) {
            if (!shelves[i].blank() || shelves[i].h < high) continue;
            const int y = shelves[i].y, rest = shelves[i].h - high;
            if (y + high > last_row || (y + high > rows && !may_grow)) return nullptr;
            while (rows < y + high) rows *= 2;
            shelves[i] = {y, high, 0, {{0, ATLAS_WIDTH}}};
            if (rest) shelves.insert(shelves.begin() + long(i) + 1, {y + high, rest, 0, {}});
            return cut(shelves[i], w, h);
        }
        return nullptr;
    }

    std::shared_ptr<AtlasPiece> cut(Shelf& shelf, int w, int h) {
        for (size_t i = 0; i < shelf.gaps.size(); i++) {
            Gap& gap = shelf.gaps[i];
            if (gap.w < w) continue;
            auto piece = std::make_shared<AtlasPiece>();
            piece->x = gap.x;
            piece->y = shelf.y;
            piece->w = w;
            piece->h = h;
            gap.x += w;
            gap.w -= w;
            if (!gap.w) shelf.gaps.erase(shelf.gaps.begin() + long(i));
            shelf.pieces++;
            return piece;
        }
        return nullptr;
    }

    void give_back(const AtlasPiece& piece) {
        auto at = std::upper_bound(shelves.begin(), shelves.end(), piece.y, [](int y, const Shelf& s) { return y < s.y; }) - 1;
        auto& gaps = at->gaps;
        auto gap = std::lower_bound(gaps.begin(), gaps.end(), piece.x, [](const Gap& g, int x) { return g.x < x; });
        gap = gaps.insert(gap, {piece.x, piece.w});
        if (gap + 1 != gaps.end() && gap->x + gap->w == (gap + 1)->x) {
            gap->w += (gap + 1)->w;
            gaps.erase(gap + 1);
        }
        if (gap != gaps.begin() && (gap - 1)->x + (gap - 1)->w == gap->x) {
            (gap - 1)->w += gap->w;
            gaps.erase(gap);
        }
        if (--at->pieces) return;
        at->gaps.clear();
        if (at + 1 != shelves.end() && (at + 1)->blank()) {
            at->h += (at + 1)->h;
            shelves.erase(at + 1);
        }
        if (at != shelves.begin() && (at - 1)->blank()) {
            (at - 1)->h += at->h;
            shelves.erase(at);
        }
    }

    void fill(const AtlasPiece& piece, std::span<const uint32_t> from) {
        for (int y = 0; y < piece.h; y++)
            std::copy_n(from.data() + size_t(y) * piece.w, piece.w, pixels + size_t(piece.y + y) * ATLAS_WIDTH + piece.x);
        changes.push_back({piece.x, piece.y, piece.w, piece.h});
    }
};

// Lives as long as the program: pictures that are freed at its very end still give their pieces back.
Store& store() {
    static Store& the = *new Store;
    return the;
}

}  // namespace

AtlasPiece::~AtlasPiece() {
    if (w) store().give_back(*this);
}

AtlasRegion AtlasPiece::region(float ix, float iy) const {
    return {(float(x) + ix) / ATLAS_WIDTH, (float(y) + iy) / ATLAS_HEIGHT, (float(x + w) - ix) / ATLAS_WIDTH, (float(y + h) - iy) / ATLAS_HEIGHT};
}

std::shared_ptr<AtlasPiece> atlas_take(int w, int h, int rows) {
    if (w <= 0 || h <= 0 || w > ATLAS_WIDTH || h > ATLAS_HEIGHT) return nullptr;
    Store& all = store();
    // Before it grows it lets go of what nobody needs, unless it just did.
    if (auto piece = all.take(w, h, rows, all.taken < CALM)) {
        all.taken++;
        return piece;
    }
    all.taken = 0;
    for (auto* let_go : all.let_go) let_go();
    auto piece = all.take(w, h, rows, true);
    static bool told = false;
    if (!piece && !std::exchange(told, true)) log_line("The atlas is full: some text or colours are missing.");
    return piece;
}

void atlas_write(const AtlasPiece& piece, std::span<const uint32_t> pixels) {
    if (pixels.size() >= size_t(piece.w) * piece.h) store().fill(piece, pixels);
}

void on_atlas_full(void (*let_go)()) { store().let_go.push_back(let_go); }

AtlasChanges take_atlas_changes(int rows_there) {
    Store& all = store();
    AtlasChanges changes{all.pixels, all.rows, {}};
    changes.parts.swap(all.changes);
    if (rows_there != all.rows) {
        const Shelf& last = all.shelves.back();
        changes.parts.assign(1, {0, 0, ATLAS_WIDTH, last.blank() ? last.y : all.rows});
    }
    return changes;
}

}  // namespace tuft
