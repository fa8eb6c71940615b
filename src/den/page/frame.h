// One frame of the den, from back to front. Its layers stand in frame.cpp, one row each.
#pragma once
#include <vector>

#include "den/art/thing.h"
#include "den/life/world.h"
#include "den/page/pictures.h"
#include "figures/fip_figure.h"
#include "ui/camera.h"

namespace tuft::den {

class Frame {
public:
    Frame(const DenWorld& life, const Camera& camera) : life_(life), camera_(camera), world_{life.save} {}

    // `fip` stands as `shown` says.
    void draw(Ctx& c, Vec2 view, const FipShown& shown, FipFigure& fip);
    int painted() const { return pictures_.painted(); }  // pictures that had to be painted for the last frame

private:
    struct Layer;
    static const Layer LAYERS[];
    uint64_t followed(unsigned what) const;

    // ---- the layers
    void backdrop(Ctx& c);
    void rooms(Ctx& c);
    void on_walls(Ctx& c);
    void sunbeams(Ctx& c);
    void on_floor(Ctx& c);
    void marker(Ctx& c);
    void standing(Ctx& c);
    void light(Ctx& c);
    void effects(Ctx& c);
    void bubble(Ctx& c);
    void edges(Ctx& c);

    // ---- what they are made of
    void flat_things(Ctx& c, Thing::Layer layer);
    void thing(Ctx& c, const PlacedThing& thing);
    void fip(Ctx& c, Vec2 pushed = {});
    bool in_view(const PlacedThing& thing) const;
    void sort_things();

    const DenWorld& life_;
    const Camera& camera_;
    Pictures pictures_;

    World world_;
    int sorted_ = -1;            // the map's version
    std::vector<size_t> standing_;  // what stands on the floor, from the back to the front

    // Of the frame that is being drawn
    Vec2 view_;
    const FipShown* shown_ = nullptr;
    FipFigure* fip_ = nullptr;
};

}  // namespace tuft::den
