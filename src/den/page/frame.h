// Draws one frame of the den, from back to front. The table LAYERS in frame.cpp has a row for each layer.
//
// Everything that doesn't move is drawn from cached pictures. When the zoom or the sky changes, these pictures are
// outdated, but they are still used at first, scaled to the new zoom. Once the player has stopped moving the view, one
// outdated picture is painted again in each frame. So no frame takes long.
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
    // In photo mode, the view can extend this many units beyond the den's side walls, so that a Fip beside a wall isn't
    // at the edge of the photo.
    static constexpr double PHOTO_MARGIN = CELL_WIDTH / 2;

    Frame(const DenWorld& world, const Camera& camera) : world_(world), camera_(camera), context_{world.save} {}

    // Draws the den into a view of this size. FipFigure::update() must already have been called with the options in
    // `shown`. `photo` is nullptr outside photo mode. In photo mode, the photo's frame and stamps are drawn, too, but
    // no marks for the player, such as the one that shows where the Fip is going.
    void draw(Ctx& c, Vec2 view_size, const FipAppearance& shown, FipFigure& fip, const Photo* photo);
    // Like `draw`, but paints all outdated pictures again at once. That can take a long time.
    void draw_full_quality(Ctx& c, Vec2 view_size, const FipAppearance& shown, FipFigure& fip, const Photo* photo);

    // Turns the caches for things on or off. Without them, things are painted again in every frame.
    void cache_things(bool on) { context_.options.repaint_things = !on; }

private:
    struct Layer;
    static const Layer LAYERS[];

    // The picture of a layer, and the state for which it was painted.
    struct CachedLayer {
        Picture picture;
        uint64_t dependencies = 0;    // the result of dependency_key()
        double scale = 0;             // view units for each unit of the layer; 0 if the layer was never painted
        double pixels_per_unit = 0;
        Vec2 view_size;
    };
    void draw_cached_layer(Ctx& c, const Layer& layer, CachedLayer& cached);
    // Returns a hash of everything on which a layer depends. `dependencies` are flags of LayerDependencies.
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
    void update_thing_lists();

    // Returns whether an outdated picture may be painted again in this frame. If so, counts it as painted.
    bool try_repaint();
    // Makes everything that is drawn next use the pictures that were cached for the zoom `cached_zoom`, scaled to the
    // current zoom. If outdated pictures may be painted again in this frame, sets `cached_zoom` to the current zoom
    // instead.
    void use_cached_zoom(Ctx& c, double& cached_zoom);

    const DenWorld& world_;
    const Camera& camera_;

    SceneContext context_;
    std::array<CachedLayer, 16> cached_layers_;  // one for each of LAYERS
    // The zoom for which the pictures of the Fip and of each thing were cached. 0 if they weren't cached yet.
    double fip_zoom_ = 0;
    std::vector<double> thing_zooms_;

    // These two lists are updated whenever the den's map has a new version.
    int map_version_ = -1;
    std::vector<size_t> standing_;               // indices of all things that stand on the floor, from back to front
    std::vector<ThingRef> unreachable_;          // things that the Fip can't get to; marked while the player decorates

    // State of the frame that is being drawn
    Vec2 view_size_;
    const FipAppearance* shown_ = nullptr;
    FipFigure* fip_ = nullptr;
    const Photo* photo_ = nullptr;
    bool is_full_quality_ = false;
    int first_paints_left_ = 0;                  // how many more new things can be painted in this frame
    int repaints_left_ = 0;                      // how many more outdated pictures can be painted again in this frame
};

}  // namespace tuft::den
