// One frame of the house, from back to front: a floor of it, and whoever is there among the furniture.
//
// What keeps still is painted once and then shown from pictures: first what can be seen, a little in each frame, so that no frame is long. What
// the zoom, the sky or somebody in a bed has changed is painted anew in the same way; until then the old picture is shown.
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

// Somebody or something that is painted anew in every frame, in the house's units.
struct Figure {
    Vec2 feet;                         // in cells; it stands before all pieces of its room whose front edge lies further back
    std::function<void(Ctx&)> draw;
    const Piece* inside = nullptr;     // it sits or lies in this piece, wherever its feet are,
    const Piece* on_top_of = nullptr;  // or on top of it, and never further back than its front edge
};

class Frame {
public:
    Frame(const HouseWorld& world, const Camera& camera);

    // `figures` come from the back to the front.
    void draw(Ctx& c, Vec2 view, std::span<const Figure> figures);

    void rebuild();  // all anew, after a change of the plan

private:
    enum class Follows : uint8_t { nothing, sky, dark };  // dark: whether lamps burn
    // A drawing that keeps still until what it follows changes.
    struct Still {
        std::function<void(Ctx&)> paint;
        Rect where;                // about, in the house's units
        int paint_cost = 1;        // a small thing costs 1
        Follows follows = Follows::nothing;
        Picture picture = {};
        double scale = 0;          // device pixels a unit when it was painted; 0: it wasn't yet
        uint64_t followed = 0;     // and what it followed
    };
    struct Shown {
        const Piece* piece;        // none: a small thing
        double front;              // its front edge, in cells
        Still behind, before = {}; // before: of what somebody can be in
    };
    // Pictures that are always seen together are one, as long as none of them changes.
    struct Together {
        Picture picture;
        bool old = true;
    };
    struct InRoom {
        const Room* room;
        std::vector<Shown> things = {};  // from the back to the front
        Together all = {};               // shown while nobody is among them
    };
    struct Layer {
        std::vector<Still> parts;
        Together all = {};
        std::function<void(Ctx&)> moves = {};  // upon them, in every frame
    };
    struct Level {
        std::vector<Layer> background;  // floors, walls and windows
        std::vector<InRoom> rooms;
        std::vector<Vec2> lamps;
    };

    void rebuild(int number);
    Shown rebuild(const RoomObject& thing);

    void renew(Ctx& c, Level& level);
    void take_places(Ctx& c, Level& level, std::span<const Figure> figures);
    uint64_t now(Follows what) const;
    bool in_use(const Piece& piece) const { return std::ranges::find(occupied_, &piece) != occupied_.end(); }
    void paint(Ctx& c, Still& still);
    template <class Each>
    void show(Ctx& c, Together& all, const Each& each);
    void draw_room(Ctx& c, InRoom& in, std::span<const Figure> figures);
    void switch_lights();
    void draw_light(Ctx& c, const Level& level);

    const HouseWorld& world_;
    const Camera& camera_;
    Level levels_[2];                     // the ground floor and the basement
    std::vector<const Piece*> occupied_;  // in which somebody sits or lies
    HouseLights lights_;
    double lights_updated_at_ = -1;       // in the world's time
    Picture light_;
    uint64_t light_followed_ = 0;

    // Of the frame that is being drawn
    uint64_t sky_ = 0;             // its sky_key
    double scale_ = 1;             // device pixels a unit
    bool may_join_ = false;        // pictures: once a frame, and in none that paints what is seen
};

}  // namespace tuft::house
