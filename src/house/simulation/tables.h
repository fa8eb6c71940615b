// What the rooms of the house are called and how they can be furnished, and where the mini-games wait.
#pragma once
#include <array>
#include <span>
#include <string_view>

#include "house/simulation/plan.h"

namespace tuft::house {

struct PieceRow {
    std::string_view kind;
    int w, h;
    double wish_x, wish_y;  // where in the room it would like to stand: 0 west or north, 1 east or south
    Piece::Layer layer = Piece::Layer::object;
    bool is_solid = true;  // only where it stands
};
using Furnishing = std::span<const PieceRow>;

struct RoomType {
    std::string_view id, name;
    int min_h;
    std::span<const Furnishing> furnishings;
};
const RoomType& room_type(std::string_view id);
// A house has these where there is room for more, and all others always.
inline constexpr std::string_view OPTIONAL_ROOMS[] = {"bathroom", "spare"};

struct GameSpot {
    std::string_view game, mode;
    std::string_view room;        // a room type that is in every house,
    std::string_view piece_kind;  // and the piece that the game belongs to, in each of its furnishings;
    int dx = 0, dy = 0;           // a cell of that piece, from its upper left one
    std::span<const std::string_view> window_rooms = {};  // or: rooms under whose windows it can be
};
std::span<const GameSpot> game_spots();

}  // namespace tuft::house
