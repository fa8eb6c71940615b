// How the furniture of the house is painted. Each kind has one painter, in the file of its family under house/art/things:
//
//     void bedside(Ctx& c, const PieceView& view) {
//         contact_shadow(c, view.floor());
//         cupboard_body(c, view, view.wood("#D79A6A"));
//         …
//     }
//
// and a row in its family's table. What comes again in them is in house/art/furniture_parts.h.
//
// (0, 0) is the middle of the piece's front edge, on the floor. One looks at it from above and a little from the front: its upper side lies
// `h` higher on the picture than its floor, and below it one sees its front. Light falls from the upper left, on mirrored pieces too.
#pragma once
#include <cstdint>
#include <span>
#include <string_view>

#include "art/materials.h"
#include "base/hash.h"
#include "house/art/furniture.h"

namespace tuft::house {

inline double share_of(uint64_t hash) { return double(hash >> 11) / double(1ull << 53); }  // 0 to 1

// A piece where it stands, and what its picture follows.
struct PieceView {
    const Piece& piece;
    const PieceOptions& options;
    double w, d, h;    // its upper side is w × d, its front w × h
    bool plain;        // fewer shapes: no grain, no patterns, nothing on it

    Rect top() const { return {-w / 2, -h - d, w, d}; }
    Rect front() const { return {-w / 2, -h, w, h}; }
    Rect floor() const { return {-w / 2, -d, w, d}; }
    bool upright() const { return piece.h > piece.w; }  // along a western or eastern wall

    // Which half of the room it stands in, and so where its back is: −1 west, 1 east.
    int side() const {
        if (!options.room) return -1;
        return 2 * piece.x + piece.w <= 2 * options.room->x + options.room->w ? -1 : 1;
    }

    // What this one is like among its kind, and what all in its house have in common.
    uint64_t own(std::string_view trait) const { return hash_of(options.seed, piece.id, trait); }
    uint64_t common(std::string_view trait) const { return hash_of(options.seed, trait); }
    template <class List>
    const auto& one_of(const List& list, std::string_view trait) const { return list[own(trait) % std::size(list)]; }
    template <class List>
    const auto& same_of(const List& list, std::string_view trait) const { return list[common(trait) % std::size(list)]; }
    double chance(std::string_view trait) const { return share_of(own(trait)); }  // 0 to 1

    Colour wood(Colour usual) const;   // as the carpenter of this house stains it
    Colour cloth(Colour usual) const;  // of its seats and beds

    // Whether to paint what lies behind whoever is in it, and what before.
    bool behind() const { return options.part != PieceOptions::Part::before; }
    bool before() const { return options.part != PieceOptions::Part::behind; }
};

struct PieceArt {
    std::string_view kind;
    void (*paint)(Ctx& c, const PieceView& view);
    enum class Room : uint8_t { none, for_human, for_fip } inside = Room::none;  // who can be in it
};

inline constexpr PieceArt::Room FOR_HUMAN = PieceArt::Room::for_human, FOR_FIP = PieceArt::Room::for_fip;

extern const std::span<const PieceArt> SEATS, BEDS, CUPBOARDS, KITCHEN, LAUNDRY, SMALL, GARDEN, FLAT, HANGING;

}  // namespace tuft::house
