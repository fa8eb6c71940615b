// The framework for the furniture painters under house/art/things. Each kind of furniture has one painter function:
//
//     void bedside(Ctx& c, const PieceView& view) {
//         contact_shadow(c, view.floor());
//         cupboard_body(c, view, view.wood("#D79A6A"));
//         …
//     }
//
// and one row in a table at the end of the painter's file, such as BED_PAINTERS. Parts that several painters need are
// in house/art/furniture_parts.h.
//
// Furniture is seen from above and slightly from the front, so the picture shows its top and, below that, its front:
//
//        ┌───────────┐  −h − d
//        │    top    │
//        ├───────────┤  −h
//        │   front   │
//        └─────●─────┘   0
//
// ● is (0, 0): the middle of the front edge, on the floor. The light comes from the upper left, on mirrored pieces too.
#pragma once
#include <cstdint>
#include <span>
#include <string_view>

#include "art/materials.h"
#include "base/hash.h"
#include "house/art/furniture.h"

namespace tuft::house {

// Returns a number from 0 up to, but not including, 1.
inline double hash_to_fraction(uint64_t hash) { return double(hash >> 11) / double(1ull << 53); }

// A piece of furniture as its painter sees it: its size, and what makes it differ from others of its kind.
struct PieceView {
    const Piece& piece;
    const PieceOptions& options;
    double w, d, h;  // width, depth and height, in units of the house
    bool plain;      // whether to leave out grain, patterns and small details

    Rect top() const { return {-w / 2, -h - d, w, d}; }
    Rect front() const { return {-w / 2, -h, w, h}; }
    Rect floor() const { return {-w / 2, -d, w, d}; }
    bool runs_north_south() const { return piece.h > piece.w; }

    // Returns −1 if the piece is in the western half of its room, and 1 if it is in the eastern half. Furniture that
    // stands sideways has its back to that side. Without a room, the result is −1.
    int wall_side() const {
        if (!options.room) return -1;
        return 2 * piece.x + piece.w <= 2 * options.room->x + options.room->w ? -1 : 1;
    }

    // ---- Random details. `trait` names the detail, such as "cushion weave". A piece always gets the same result for
    // the same trait.

    uint64_t seed_for(std::string_view trait) const { return hash_of(options.seed, piece.id, trait); }
    // Returns a number from 0 to 1.
    double random(std::string_view trait) const { return hash_to_fraction(seed_for(trait)); }
    template <class List>
    const auto& choose(const List& list, std::string_view trait) const {
        return list[seed_for(trait) % std::size(list)];
    }

    // `house_seed_for` and `choose_for_house` return the same result for all furniture in a house.
    uint64_t house_seed_for(std::string_view trait) const { return hash_of(options.seed, trait); }
    template <class List>
    const auto& choose_for_house(const List& list, std::string_view trait) const {
        return list[house_seed_for(trait) % std::size(list)];
    }

    // Returns the colour of the wood after staining it. All wooden furniture in a house has the same stain.
    Colour wood(Colour unstained) const;
    // Returns the colour of the fabric on a seat or bed: `usual` in some houses, and a random dye in the others. All
    // pieces of the same kind in a house have the same colour.
    Colour cloth(Colour usual) const;

    // Return whether to paint the part behind the figure that uses the piece, and the part in front of the figure.
    bool paints_back() const { return options.part != PieceOptions::Part::front; }
    bool paints_front() const { return options.part != PieceOptions::Part::back; }
};

struct PiecePainter {
    std::string_view kind;
    void (*paint)(Ctx& c, const PieceView& view);
    // The figure that can sit or lie between the piece's back part and its front part.
    enum class Occupant : uint8_t { none, human, fip } occupant = Occupant::none;
};

inline constexpr PiecePainter::Occupant FOR_HUMAN = PiecePainter::Occupant::human;
inline constexpr PiecePainter::Occupant FOR_FIP = PiecePainter::Occupant::fip;

// One table for each file under house/art/things.
extern const std::span<const PiecePainter> SEAT_PAINTERS, BED_PAINTERS, CUPBOARD_PAINTERS, KITCHEN_PAINTERS;
extern const std::span<const PiecePainter> LAUNDRY_PAINTERS, HOUSEHOLD_PAINTERS, GARDEN_PAINTERS, FLAT_PAINTERS;
extern const std::span<const PiecePainter> HANGING_PAINTERS;

}  // namespace tuft::house
