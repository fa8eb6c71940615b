// Shelves of one height each, cut from the blank rows between them; a shelf that runs empty becomes blank rows again.
#include "platform/atlas.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <optional>
#include <unordered_map>

#include "base/hash.h"
#include "platform/atlas_store.h"
#include "platform/draw_list.h"
#include "platform/files.h"

namespace tuft {
namespace {

constexpr int FIRST_ROWS = 512;    // the texture grows by doubling
constexpr int DISC = 64;           // texels across a disc
constexpr int CALM = 1000;         // pieces between two clearings
constexpr size_t MOST_KEPT = 600;  // ramps and discs that are kept though nobody holds them

struct Gap {
    int x, w;
};
struct Shelf {
    int y, h;
    int pieces = 0;
    std::vector<Gap> gaps;  // from left to right
    bool blank() const { return pieces == 0; }
};

struct Kept {
    std::shared_ptr<const AtlasSpot> spot;
};

struct Store {
    std::vector<Shelf> shelves{{0, ATLAS_HEIGHT, 0, {}}};  // from the top, without holes
    uint32_t* pixels = static_cast<uint32_t*>(std::calloc(size_t(ATLAS_WIDTH) * ATLAS_HEIGHT, 4));  // rows that nobody writes take no memory
    int rows = FIRST_ROWS;
    std::vector<AtlasChanges::Part> changes;
    std::vector<void (*)()> let_go;
    int taken = 0;  // pieces since something was let go
    std::unordered_map<uint64_t, Kept> kept;
    std::shared_ptr<AtlasPiece> white;
    AtlasSpot white_spot;

    Store() {
        white = take(4, 4, true);
        fill(*white, std::vector<uint32_t>(16, 0xFFFFFFFFu));
        white_spot = white->spot(2, 2);
    }

    std::shared_ptr<AtlasPiece> take(int w, int h, bool may_grow) {
        const int high = h <= 4 ? h : h <= 64 ? (h + 3) & ~3 : (h + 15) & ~15;
        const int room = std::max(high, high * 5 / 4);
        for (Shelf& shelf : shelves)
            if (!shelf.blank() && shelf.h >= high && shelf.h <= room)
                if (auto piece = cut(shelf, w, h)) return piece;
        for (size_t i = 0; i < shelves.size(); i++) {
            if (!shelves[i].blank() || shelves[i].h < high) continue;
            const int y = shelves[i].y, rest = shelves[i].h - high;
            if (y + high > rows && !may_grow) return nullptr;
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

Colour colour_at(std::span<const ColourStop> stops, float t) {
    if (stops.empty()) return {0, 0, 0, 0};
    if (t <= stops.front().at) return stops.front().colour;
    for (size_t i = 1; i < stops.size(); i++) {
        if (t > stops[i].at) continue;
        const ColourStop &a = stops[i - 1], &b = stops[i];
        const float k = b.at > a.at ? (t - a.at) / (b.at - a.at) : 0;
        return {a.colour.r + (b.colour.r - a.colour.r) * k, a.colour.g + (b.colour.g - a.colour.g) * k, a.colour.b + (b.colour.b - a.colour.b) * k,
                a.colour.a + (b.colour.a - a.colour.a) * k};
    }
    return stops.back().colour;
}

uint64_t key_of(std::span<const ColourStop> stops, std::initializer_list<float> shape) {
    Hash key;
    for (const float v : shape) key.add(std::llround(v * 1000));
    for (const ColourStop& stop : stops) key.add(std::llround(stop.at * 10000)).add(pack(stop.colour.with_alpha(1))).add(channel(stop.colour.a));
    return key.value;
}

void drop_unheld() {
    std::erase_if(store().kept, [](const auto& entry) { return entry.second.spot.use_count() == 1; });
}

// The spot kept under the key; `paint` makes it the first time. Its holders keep the piece.
template <class Paint>
std::shared_ptr<const AtlasSpot> kept(uint64_t key, Paint&& paint) {
    Store& all = store();
    if (const auto found = all.kept.find(key); found != all.kept.end()) return found->second.spot;
    if (all.kept.size() >= MOST_KEPT) drop_unheld();
    auto spot = paint();
    if (!spot) {
        static const auto nothing = std::make_shared<const AtlasSpot>(white_spot());
        return nothing;
    }
    all.kept[key].spot = spot;
    return spot;
}

std::shared_ptr<const AtlasSpot> held_by(std::shared_ptr<AtlasPiece> piece, AtlasSpot spot) {
    struct Held {
        std::shared_ptr<AtlasPiece> piece;
        AtlasSpot spot;
    };
    auto held = std::make_shared<Held>(Held{std::move(piece), spot});
    return {held, &held->spot};
}

// Where on the way between two circles a point lies; nothing where neither passes over it.
std::optional<float> between_circles(Vec2 p, Vec2 from, double r0, double r1) {
    const Vec2 way = Vec2{} - from, off = p - from;
    const double dr = r1 - r0, a = dot(way, way) - dr * dr, b = dot(off, way) + r0 * dr, c = dot(off, off) - r0 * r0;
    if (std::abs(a) < 1e-9) return float(std::abs(b) < 1e-12 ? 0 : c / (2 * b));
    const double disc = b * b - a * c;
    if (disc < 0) return {};
    const double t1 = (b + std::sqrt(disc)) / a, t2 = (b - std::sqrt(disc)) / a;
    for (const double t : {std::max(t1, t2), std::min(t1, t2)})
        if (r0 + t * dr >= 0) return float(t);
    return {};
}

}  // namespace

AtlasPiece::~AtlasPiece() {
    if (w) store().give_back(*this);
}

AtlasSpot AtlasPiece::spot(float ix, float iy) const {
    return {(float(x) + ix) / ATLAS_WIDTH, (float(y) + iy) / ATLAS_HEIGHT, (float(x + w) - ix) / ATLAS_WIDTH, (float(y + h) - iy) / ATLAS_HEIGHT};
}

std::shared_ptr<AtlasPiece> atlas_take(int w, int h) {
    if (w <= 0 || h <= 0 || w > ATLAS_WIDTH || h > ATLAS_HEIGHT) return nullptr;
    Store& all = store();
    // Before it grows it lets go of what nobody needs, unless it just did.
    if (auto piece = all.take(w, h, all.taken < CALM)) {
        all.taken++;
        return piece;
    }
    all.taken = 0;
    drop_unheld();
    for (auto* let_go : all.let_go) let_go();
    auto piece = all.take(w, h, true);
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

AtlasSpot white_spot() { return store().white_spot; }

std::shared_ptr<const AtlasSpot> atlas_ramp(std::span<const ColourStop> stops) {
    // A ramp is a row from edge to edge: beyond its ends the texture's own edge goes on.
    return kept(key_of(stops, {}), [&]() -> std::shared_ptr<const AtlasSpot> {
        auto piece = atlas_take(ATLAS_WIDTH, 1);
        if (!piece) return nullptr;
        std::vector<uint32_t> row(ATLAS_WIDTH);
        for (int i = 0; i < ATLAS_WIDTH; i++) row[size_t(i)] = pack(colour_at(stops, float(i) / (ATLAS_WIDTH - 1)));
        atlas_write(*piece, row);
        const AtlasSpot spot = piece->spot(0.5f, 0.5f);
        return held_by(std::move(piece), spot);
    });
}

std::shared_ptr<const AtlasSpot> atlas_disc(std::span<const ColourStop> stops, float inner) { return atlas_disc(stops, {}, inner, 1); }

std::shared_ptr<const AtlasSpot> atlas_disc(std::span<const ColourStop> stops, Vec2 from, float r0, float r1) {
    return kept(key_of(stops, {float(from.x), float(from.y), r0, r1}), [&]() -> std::shared_ptr<const AtlasSpot> {
        auto piece = atlas_take(DISC + 2, DISC + 2);  // one texel more on each side, for smooth edges
        if (!piece) return nullptr;
        std::vector<uint32_t> square;
        square.reserve((DISC + 2) * (DISC + 2));
        for (int j = -1; j <= DISC; j++)
            for (int i = -1; i <= DISC; i++) {
                const auto t = between_circles({(i + 0.5) / DISC * 2 - 1, (j + 0.5) / DISC * 2 - 1}, from, r0, r1);
                square.push_back(t ? pack(colour_at(stops, *t)) : 0);
            }
        atlas_write(*piece, square);
        const AtlasSpot spot = piece->spot(1, 1);
        return held_by(std::move(piece), spot);
    });
}

}  // namespace tuft
