// Draws one frame of the den, from back to front. The table LAYERS in frame.cpp has a row for each layer.
//
// Whatever doesn't move is drawn from cached pictures. When the sky or the zoom
// changes, the old pictures are first scaled, and then painted again one by one:
// one in each frame, and only while the view is at rest. So no frame takes long.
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
    // Units that are visible beyond the side walls in a photo, so
    // that a Fip beside a wall isn't at the edge of the picture.
    static constexpr double PHOTO_MARGIN = CELL_WIDTH / 2;

    Frame(const DenWorld& world, const Camera& camera) : world_(world), camera_(camera), context_{world.save} {}

    // Draws the den into a view of this size. `fip` has to be updated to `shown` before. With a photo, its frame and
    // stamps are drawn, and no marks for the player.
    void draw(Ctx& c, Vec2 view_size, const FipAppearance& shown, FipFigure& fip, const Photo* photo);
    // Like `draw`, but first paints all pictures again that aren't up to date. That can take long.
    void draw_full_quality(Ctx& c, Vec2 view_size, const FipAppearance& shown, FipFigure& fip, const Photo* photo);

    void cache_things(bool on) { context_.options.repaint_things = !on; }  // false: things are painted again in every frame

private:
    struct Layer;
    static const Layer LAYERS[];

    // The picture of a layer, and what it was painted for.
    struct CachedLayer {
        Picture picture;
        uint64_t dependencies = 0;    // as from dependency_key()
        double scale = 0;             // view units for each unit of the layer; 0 before the first time
        double pixels_per_unit = 0;
        Vec2 view_size;
    };
    void draw_cached_layer(Ctx& c, const Layer& layer, CachedLayer& cached);
    uint64_t dependency_key(unsigned dependencies) const;

    // ---- the layers
    void backdrop(Ctx& c);
    void rooms(Ctx& c);
    void daylight(Ctx& c);
    void things_on_walls(Ctx& c);
    void house_signs(Ctx& c);
    void rugs(Ctx& c);
    void floor_grid(Ctx& c);
    void marker(Ctx& c);
    void standing_things(Ctx& c);
    void light(Ctx& c);
    void effects(Ctx& c);
    void play_bubble(Ctx& c);
    void dark_edges(Ctx& c);
    void decorating_marks(Ctx& c);
    void stamps(Ctx& c);
    void photo_frame(Ctx& c);

    // ---- parts of layers
    void things_of(Ctx& c, Thing::Layer layer);
    void thing(Ctx& c, size_t i);
    void carried_thing(Ctx& c);
    void fip(Ctx& c, Vec2 offset = {});
    void bowl_front(Ctx& c);
    bool is_in_view(const PlacedThing& thing) const;
    void sort_things();

    // Returns whether an old picture may be painted again now, and counts it.
    bool try_repaint();
    // Makes the caches inside the next drawing use the zoom for which
    // they were painted, `cached_zoom`, until they may be painted again.
    void use_cached_zoom(Ctx& c, double& cached_zoom);

    const DenWorld& world_;
    const Camera& camera_;

    SceneContext context_;
    std::array<CachedLayer, 16> cached_layers_;  // one for each of LAYERS
    // The zoom for which the caches of the Fip and of each thing were painted; 0 before the first time.
    double fip_zoom_ = 0;
    std::vector<double> thing_zooms_;

    // Two lists that are updated when the den's map has a new version.
    int map_version_ = -1;
    std::vector<size_t> standing_;               // indices of all things that stand on the floor, from back to front
    std::vector<ThingRef> unreachable_;          // things that the Fip can't get to; marked while the player decorates

    // The frame that is being drawn
    Vec2 view_size_;
    const FipAppearance* shown_ = nullptr;
    FipFigure* fip_ = nullptr;
    const Photo* photo_ = nullptr;
    bool is_full_quality_ = false;
    int first_paints_left_ = 0;                  // how many more things may be painted for the first time
    int repaints_left_ = 0;                      // how many more old pictures may be painted again
};

}  // namespace tuft::den
