// One frame of the den, from back to front. Its layers stand in frame.cpp, one row each.
//
// What keeps still is shown from pictures. Those that the sky or the zoom has changed are painted anew one a frame, and only while neither a
// finger nor a dock moves the view; until then the old ones are scaled. So no frame waits for them.
#pragma once
#include <array>
#include <vector>

#include "den/art/photo.h"
#include "den/art/thing.h"
#include "den/simulation/world.h"
#include "figures/fip_figure.h"
#include "ui/camera.h"

namespace tuft::den {

class Frame {
public:
    static constexpr double PHOTO_MARGIN = CELL_WIDTH / 2;  // in a photo the rooms go on so far behind their side walls: who sits beside one has room in the picture

    Frame(const DenWorld& world, const Camera& camera) : world_(world), camera_(camera), context_{world.save} {}

    // `fip` stands as `shown` says. With a `photo` it is dressed up as one, and shows no marks for the player.
    void draw(Ctx& c, Vec2 view, const FipAppearance& shown, FipFigure& fip, const Photo* photo = nullptr);
    // The same with everything painted for this very zoom, however long that takes.
    void draw_full_quality(Ctx& c, Vec2 view, const FipAppearance& shown, FipFigure& fip, const Photo* photo);

    void cache_things(bool on) { context_.options.live = !on; }

private:
    struct Layer;
    static const Layer LAYERS[];
    struct Kept {
        Picture picture;
        uint64_t follows = 0;
        double scale = 0, px = 0;  // as it was painted: view units for one of the world, and pixels for a view unit
        Vec2 view;                 // and how large the view was
    };
    void show(Ctx& c, const Layer& layer, Kept& kept);
    uint64_t followed(unsigned what) const;

    // ---- the layers
    void backdrop(Ctx& c);
    void rooms(Ctx& c);
    void daylight(Ctx& c);
    void on_walls(Ctx& c);
    void signs(Ctx& c);
    void on_floor(Ctx& c);
    void cells(Ctx& c);
    void marker(Ctx& c);
    void standing(Ctx& c);
    void light(Ctx& c);
    void effects(Ctx& c);
    void bubble(Ctx& c);
    void edges(Ctx& c);
    void decorating(Ctx& c);
    void stamps(Ctx& c);
    void photo_frame(Ctx& c);

    // ---- what they are made of
    void flat_things(Ctx& c, Thing::Layer layer);
    void thing(Ctx& c, size_t i);
    void carried(Ctx& c);
    void fip(Ctx& c, Vec2 pushed = {});
    void bowl_front(Ctx& c);
    bool in_view(const PlacedThing& thing) const;
    void take_things();
    // Whether a drawing that has grown old may be painted anew in this frame.
    bool may_renew();
    // Shows what follows as it was painted for the zoom `kept`, until it may be painted anew.
    void hold_zoom(Ctx& c, double& kept);

    const DenWorld& world_;
    const Camera& camera_;

    SceneContext context_;
    std::array<Kept, 16> kept_;     // by layer
    int taken_ = -1;                // the map's version for which these are right:
    std::vector<size_t> standing_;  // what stands on the floor, from the back to the front
    std::vector<ThingRef> unreachable_;
    std::vector<double> zooms_;     // for each thing the scale for which it was painted,
    double fip_zoom_ = 0;           // and for the Fip

    // Of the frame that is being drawn
    Vec2 view_;
    const FipAppearance* shown_ = nullptr;
    FipFigure* fip_ = nullptr;
    const Photo* photo_ = nullptr;
    bool finest_ = false;
    int arrivals_ = 0, renewals_ = 0;  // that are left
};

}  // namespace tuft::den
