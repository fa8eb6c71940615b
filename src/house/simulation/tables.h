// The types of rooms and their furniture, and where in the house each mini-game begins. make_plan() builds a house from
// these tables.
#pragma once
#include <array>
#include <span>
#include <string_view>

#include "house/simulation/plan.h"

namespace tuft::house {

// A piece of furniture. It is placed as near to the wished place as the room allows.
struct PieceRow {
    std::string_view kind;
    int w, h;               // in cells
    double wish_x, wish_y;  // the wished place: 0 at the room's western or northern wall, 1 at the opposite one
    Piece::Layer layer = Piece::Layer::object;
    bool is_solid = true;   // whether the piece blocks the way; ignored for pieces that aren't in the layer `object`
};
// All furniture of a room. Each type of room has several furnishings.
using Furnishing = std::span<const PieceRow>;

struct RoomType {
    std::string_view id, name;
    int min_h;              // smallest height, in cells
    std::span<const Furnishing> furnishings;  // each house has one of these, chosen at random
};
const RoomType& room_type(std::string_view id);

// Types of rooms that only large houses have. All other types are in every house.
inline constexpr std::string_view OPTIONAL_ROOMS[] = {"bathroom", "spare"};

// The place of a game: either a piece of furniture in `room`, or a window in one of the `window_rooms`.
struct GameSpot {
    std::string_view game, mode;
    std::string_view room;
    std::string_view piece_kind;  // a kind that is in all furnishings of the room
    // The cell of the piece where the game begins, counted from the piece's north-western cell. In mirrored rooms, dx
    // is counted from the north-eastern one.
    int dx = 0, dy = 0;
    std::span<const std::string_view> window_rooms = {};
};
std::span<const GameSpot> game_spots();

}  // namespace tuft::house
