// Draws one frame of the house, from back to front: the floor that the Fip is on, its furniture, and the figures among
// the furniture.
//
// Everything that doesn't move is drawn from cached pictures. Painting them takes long, so each frame paints only a
// few. Pictures that are missing in the view come first. After a change of the zoom, the sky or the lamps, the old
// pictures are shown until they have been painted again.
#pragma once
#include <functional>
#include <span>
#include <vector>

#include "canvas/ctx.h"
#include "house/art/light.h"
#include "house/art/room_objects.h"
#include "house/simulation/world.h"
#include "ui/camera.h"

namespace tuft::house {

// Something that is drawn without a cached picture, such as the Fip.
struct Figure {
    Vec2 feet;                         // in cells; the figure is drawn in front of furniture that ends farther north
    std::function<void(Ctx&)> draw;    // draws in units of the house
    // At most one of `inside` and `on_top_of` is set.
    const Piece* inside = nullptr;     // the piece in which the figure sits or lies, between the piece's two parts
    const Piece* on_top_of = nullptr;  // a piece that is always drawn behind the figure, wherever the feet are
};

class Frame {
public:
    Frame(const HouseWorld& world, const Camera& camera);

    // Draws the house into a view of this size. `figures` have to be in order, from back to front.
    void draw(Ctx& c, Vec2 view_size, std::span<const Figure> figures);

    // Discards all cached pictures. Call this after opening or closing rooms of the HouseMap.
    void rebuild();

private:
    // Besides the zoom, a cached picture depends on nothing, on the sky, or on whether the lamps are on.
    enum class Dependency : uint8_t { none, sky, lamps };

    // A drawing of something that doesn't move, with its cached picture.
    struct CachedDrawing {
        std::function<void(Ctx&)> paint;  // empty if there is nothing to draw
        Rect bounds;                      // roughly the area that the drawing can cover, in units of the house
        int paint_cost = 1;               // how long painting takes; 1 for a piece of furniture
        Dependency dependency = Dependency::none;

        Picture picture = {};
        // The state for which the picture was painted. `scale` is in device pixels per unit of the house, and 0 if
        // there is no picture yet.
        double scale = 0;
        uint64_t dependency_key = 0;

        bool is_painted() const { return scale > 0; }
    };
    // Several cached pictures, joined into one that is quicker to draw. The joined picture is outdated as soon as one
    // of the others has been painted again.
    struct JoinedPicture {
        Picture picture;
        bool is_outdated = true;
    };

    // A piece of furniture or a prop.
    struct Thing {
        const Piece* piece;             // nullptr for a prop
        double front_y;                 // y of the thing's southern edge, in cells
        CachedDrawing back;             // the whole thing; for things with two parts, the part behind a figure
        CachedDrawing front = {};       // the part in front of a figure; empty for things with one part
    };
    struct RoomLayer {
        const Room* room;
        std::vector<Thing> things = {};     // from back to front
        JoinedPicture joined_picture = {};  // drawn while there is no figure in the room
    };
    struct BackgroundLayer {
        std::vector<CachedDrawing> parts;
        JoinedPicture joined_picture = {};
        std::function<void(Ctx&)> draw_moving = {};  // draws what moves on top of the parts, in every frame
    };
    struct Floor {
        std::vector<BackgroundLayer> background;  // floors, walls and windows
        std::vector<RoomLayer> rooms;             // from north to south
        std::vector<Vec2> lamps;                  // the places of all lamps, in units of the house
    };

    // ---- listing everything that has to be painted
    void build_floor(int level);
    void add_background(Floor& floor, int level);
    Thing make_thing(const RoomObject& object);

    // ---- painting cached pictures
    template <class Use>
    static void for_each_drawing(Floor& floor, const Use& use);
    void paint_some(Ctx& c, Floor& floor);
    void update_occupied(Ctx& c, Floor& floor, std::span<const Figure> figures);
    void paint(Ctx& c, CachedDrawing& drawing);
    uint64_t dependency_key(Dependency dependency) const;

    // ---- drawing
    template <class ForEach>
    void draw_joined(Ctx& c, JoinedPicture& joined, const ForEach& for_each);
    void draw_background(Ctx& c, Floor& floor);
    static bool is_in_room(const Figure& figure, const RoomLayer& layer);
    void draw_room(Ctx& c, RoomLayer& layer, std::span<const Figure> figures);
    void draw_room_with_figures(Ctx& c, const RoomLayer& layer, std::span<const Figure> figures);
    void update_lights();
    void draw_light(Ctx& c, const Floor& floor);

    const HouseWorld& world_;
    const Camera& camera_;
    Floor floors_[2];                     // the ground floor (level 0) and the basement (level −1), at the index −level
    std::vector<const Piece*> occupied_;  // the pieces that a figure sits or lies in; some of them look different then

    HouseLights lights_;
    double lights_updated_at_ = -1;       // value of HouseWorld::t when `lights_` was updated
    Picture light_;                       // the tint for the time of day, and the light of all lamps on the floor
    uint64_t light_key_ = 0;              // a hash of the state for which `light_` was painted

    // These are set for each frame.
    uint64_t sky_key_ = 0;
    double scale_ = 1;                    // device pixels per unit of the house
    bool may_join_ = false;               // whether pictures may still be joined; it is slow, so once a frame at most
};

}  // namespace tuft::house
