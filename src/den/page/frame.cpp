#include "den/page/frame.h"

#include "art/effects.h"
#include "art/props.h"
#include "art/sky.h"
#include "den/art/item.h"
#include "den/art/light.h"
#include "den/art/marks.h"
#include "den/art/room.h"
#include "den/page/texts.h"
#include "rules/den/shape.h"
#include "store/daily_time.h"

namespace tuft::den {

// ---- the layers

namespace {
enum Units : bool { VIEW, WORLD };  // the units in which a layer is drawn
// Flags for everything on which a layer's picture depends. If one of these changes, the layer is painted again. Layers
// that are LIVE aren't cached. They are painted in every frame. With DenRenderOptions::repaint_light, layers with the
// flag LIGHT are also painted in every frame.
enum LayerDependencies : unsigned { LIVE = 0, ROOMS = 1, THINGS = 2, SKY = 4, SIZE = 8, LIGHT = 16 };

constexpr int MAX_REPAINTS = 1;       // outdated pictures that are painted again in one frame
constexpr int MAX_FIRST_PAINTS = 7;   // things painted for the first time in one frame
constexpr int UNLIMITED = 1 << 20;
constexpr double REST_SECONDS = 0.2;  // time without a touch after which outdated pictures are painted again
}  // namespace

struct Frame::Layer {
    void (Frame::*paint)(Ctx&);
    Units units;
    unsigned dependencies;
};

const Frame::Layer Frame::LAYERS[] = {
    {&Frame::backdrop,         VIEW,  LIVE},
    {&Frame::rooms,            WORLD, ROOMS},
    {&Frame::daylight,         WORLD, THINGS | SKY},
    {&Frame::things_on_walls,  WORLD, LIVE},
    {&Frame::house_signs,      WORLD, ROOMS},  // after things_on_walls, so that nothing hides the sign
    {&Frame::rugs,             WORLD, LIVE},
    {&Frame::floor_grid,       WORLD, LIVE},
    {&Frame::marker,           WORLD, LIVE},
    {&Frame::standing_things,  WORLD, LIVE},
    {&Frame::light,            WORLD, LIGHT | THINGS | SKY},
    {&Frame::dark_edges,       VIEW,  LIGHT | SIZE | SKY},
    {&Frame::effects,          WORLD, LIVE},
    {&Frame::play_bubble,      WORLD, LIVE},
    {&Frame::decorating_marks, WORLD, LIVE},
    {&Frame::stamps,           WORLD, LIVE},
    {&Frame::photo_frame,      VIEW,  LIVE},
};

uint64_t Frame::dependency_key(unsigned dependencies) const {
    Hash key;
    if (dependencies & ROOMS) key.add(rooms_key(context_, world_.map.layout()));
    if (dependencies & THINGS) key.add(world_.map.version());
    if (dependencies & SKY) key.add(sky_key(context_.sky)).add(context_.side_margin);
    if (dependencies & SIZE) key.add(view_size_.x).add(view_size_.y);
    return key.value;
}

void Frame::draw(Ctx& c, Vec2 view_size, const FipAppearance& shown, FipFigure& fip, const Photo* photo) {
    const bool is_resized = view_size_ != view_size;
    view_size_ = view_size;
    shown_ = &shown;
    fip_ = &fip;
    photo_ = photo;
    context_.sky = world_.sky;
    context_.side_margin = photo ? PHOTO_MARGIN : 0;
    context_.time = daily_time_now();
    const bool is_at_rest = camera_.seconds_untouched() > REST_SECONDS && !is_resized;
    first_paints_left_ = MAX_FIRST_PAINTS;
    repaints_left_ = is_at_rest ? MAX_REPAINTS : 0;
    if (is_full_quality_) first_paints_left_ = repaints_left_ = UNLIMITED;
    if (map_version_ != world_.map.version()) update_thing_lists();

    for (size_t i = 0; const Layer& layer : LAYERS) {
        const auto saved = c.scoped_save();
        if (layer.units == WORLD) c.transform(camera_.to_view());
        const bool repaints_light = (layer.dependencies & LIGHT) && context_.options.repaint_light;
        const bool is_live = layer.dependencies == LIVE || repaints_light;
        if (is_live) (this->*layer.paint)(c);
        else draw_cached_layer(c, layer, cached_layers_[i]);
        i++;
    }
}

void Frame::draw_full_quality(Ctx& c, Vec2 view_size, const FipAppearance& shown, FipFigure& fip, const Photo* photo) {
    is_full_quality_ = true;
    draw(c, view_size, shown, fip, photo);
    is_full_quality_ = false;
}

bool Frame::try_repaint() {
    if (repaints_left_ <= 0) return false;
    repaints_left_--;
    return true;
}

void Frame::draw_cached_layer(Ctx& c, const Layer& layer, CachedLayer& cached) {
    const double scale = layer.units == WORLD ? camera_.scale() : 1;
    const uint64_t dependencies = dependency_key(layer.dependencies);
    const bool is_new = cached.scale == 0;
    const bool is_old =
        cached.dependencies != dependencies || cached.scale != scale || cached.pixels_per_unit != c.pixels_per_unit;
    if (is_new || (is_old && try_repaint())) {
        const auto saved = c.scoped_save();
        c.setTransform(Transform::scaling(scale));
        cached = {.picture = c.record([&](Ctx& to) { (this->*layer.paint)(to); }),
                  .dependencies = dependencies,
                  .scale = scale,
                  .pixels_per_unit = c.pixels_per_unit,
                  .view_size = view_size_};
    }
    c.scale(1 / cached.scale);
    // The picture of a layer in view units is stretched until it is painted again for the new size.
    if (layer.units == VIEW) c.scale(view_size_.x / cached.view_size.x, view_size_.y / cached.view_size.y);
    c.drawImage(cached.picture);
}

void Frame::use_cached_zoom(Ctx& c, double& cached_zoom) {
    const double zoom = c.pixels_per_unit * camera_.scale();
    const bool is_new = cached_zoom == 0;
    if (is_new || (cached_zoom != zoom && try_repaint())) cached_zoom = zoom;
    c.temporary_scale = {zoom / cached_zoom, zoom / cached_zoom};
}

void Frame::backdrop(Ctx& c) { draw_backdrop(c, view_size_, camera_.top_left(), camera_.scale(), context_.sky); }

void Frame::rooms(Ctx& c) {
    const int count = int(world_.save.den.rooms.size());
    for (int r = 0; r < count; r++) draw_room(c, context_, world_.map.layout(), r);
    for (int r = 0; r < count; r++) draw_passage(c, context_, world_.map.layout(), r);
}

void Frame::daylight(Ctx& c) {
    for (int r = 0; r < int(world_.save.den.rooms.size()); r++) {
        draw_window_light(c, context_, world_.map.layout(), r);
        draw_sunbeams(c, context_, world_.map.layout(), r);
    }
}

void Frame::things_on_walls(Ctx& c) { things_of(c, Thing::Layer::wall); }

void Frame::house_signs(Ctx& c) {
    for (int r = 0; r < int(world_.save.den.rooms.size()); r++) draw_house_sign(c, context_, world_.map.layout(), r);
}

void Frame::rugs(Ctx& c) { things_of(c, Thing::Layer::floor); }

void Frame::floor_grid(Ctx& c) {
    if (!world_.decorator.is_on()) return;
    for (int r = 0; const DenRoom& room : world_.save.den.rooms) {
        draw_cell_grid(c, world_.map.first_column(r), room.w, room.h);
        r++;
    }
}

void Frame::marker(Ctx& c) {
    const std::optional<Marker>& marker = world_.marker;
    if (!marker || photo_) return;
    tap_mark(c, cell_corner(marker->at.x + 0.5, marker->at.y + 0.55), marker->unreachable, marker->t, Marker::SECONDS);
}

void Frame::standing_things(Ctx& c) {
    // A Fip on a thing is drawn together with that thing. A Fip on the floor is drawn just before the first thing that
    // is in front of the Fip.
    bool is_fip_drawn = bool(shown_->on_thing);
    const auto draw_fip_on_floor = [&] {
        if (is_fip_drawn) return;
        is_fip_drawn = true;
        fip(c);
        bowl_front(c);
    };
    for (const size_t i : standing_) {
        const PlacedThing& next = world_.things[i];
        if (next.item.y + footprint(next.item).h > shown_->depth_row) draw_fip_on_floor();
        thing(c, i);
        if (shown_->on_thing == next.ref && shown_->in_front) fip(c);
    }
    draw_fip_on_floor();
}

void Frame::light(Ctx& c) { draw_den_light(c, context_, world_.map.layout()); }
void Frame::dark_edges(Ctx& c) { draw_vignette(c, view_size_, context_.sky); }
void Frame::effects(Ctx& c) { draw_effects(c, world_.effects); }

void Frame::play_bubble(Ctx& c) {
    constexpr double APPEARS_IN = 0.25, FADES_IN = 0.6;  // seconds
    const auto tip = world_.bubble_tip();
    if (!tip || photo_) return;
    const double t = world_.bubble->t, secs_left = PlayBubble::SECONDS - t;
    const Vec2 bob{0, 2 * std::sin(3.3 * world_.t)};
    const double opacity = std::min(1.0, secs_left / FADES_IN), growth = std::min(1.0, t / APPEARS_IN);
    draw_play_bubble(c, *tip + bob, opacity, growth);
}

void Frame::decorating_marks(Ctx& c) {
    if (photo_) return;
    const Decorator& decorator = world_.decorator;
    const auto is_carried = [&](ThingRef thing) { return decorator.carried && decorator.carried->thing == thing; };
    for (const ThingRef thing : unreachable_)
        if (!is_carried(thing)) draw_unreachable_sign(c, *world_.map.item(thing), world_.map.first_column(thing.room));

    if (const auto& refused = decorator.refused) {
        const auto saved = c.scoped_save();
        c.globalAlpha *= 1 - refused->t / Decorator::Refused::SECONDS;
        const int first_column = world_.map.first_column(refused->place.room);
        constexpr bool fits = false;
        draw_placement_mark(c, refused->place.item, first_column, fits);
        draw_no_room_sign(c, refused->place.item, first_column);
    }

    if (decorator.carried) return carried_thing(c);
    if (const DenItem* item = world_.map.item(decorator.selected))
        draw_selection_mark(c, *item, world_.map.first_column(decorator.selected.room), world_.t);
}

void Frame::stamps(Ctx& c) {
    if (!photo_) return;
    for (const Stamp& stamp : photo_->stamps) draw_stamp(c, stamp);
}

void Frame::photo_frame(Ctx& c) {
    if (!photo_) return;
    const std::string caption = photo_caption(world_.save, daily::day_of(context_.time));
    draw_photo_frame(c, photo_->frame, view_size_, caption, world_.t);
}

// ---- parts of layers

// Marks the cells on which the carried thing would stand, and draws the thing itself under the finger.
void Frame::carried_thing(Ctx& c) {
    const Decorator::Carried& carried = *world_.decorator.carried;
    const DenItem& item = carried.place.item;
    const int first_column = world_.map.first_column(carried.place.room);
    draw_placement_mark(c, item, first_column, carried.fits);
    const Vec2 offset = carried.shown_corner() - Vec2{double(first_column + item.x), double(item.y)};
    c.translate(offset.x * CELL_WIDTH, offset.y * CELL_DEPTH);
    const double opacity = carried.fits ? 0.88 : 0.6;  // the red marks on the cells are visible through the thing
    c.draw_group(opacity, [&] { draw_placed_thing(c, item, first_column, {.context = context_, .t = world_.t}); });
    if (!carried.fits) draw_no_room_sign(c, item, first_column);
}

void Frame::update_thing_lists() {
    map_version_ = world_.map.version();
    unreachable_ = world_.map.unreachable_things();
    // A rug that is completely covered by furniture isn't marked as unreachable, because the mark would hide the face
    // of a Fip that sleeps in a bed on the rug.
    std::erase_if(unreachable_, [&](ThingRef thing) {
        return world_.map.item(thing)->id->layer == Thing::Layer::floor && world_.map.use_cells(thing).empty();
    });
    thing_zooms_.resize(world_.things.size());
    standing_.clear();
    for (size_t i = 0; i < world_.things.size(); i++)
        if (world_.things[i].item.id->layer == Thing::Layer::object) standing_.push_back(i);
    std::ranges::stable_sort(standing_, {}, [this](size_t i) {
        const DenItem& item = world_.things[i].item;
        return item.y + footprint(item).h;
    });
}

void Frame::things_of(Ctx& c, Thing::Layer layer) {
    for (size_t i = 0; i < world_.things.size(); i++)
        if (world_.things[i].item.id->layer == layer) thing(c, i);
}

bool Frame::is_in_view(const PlacedThing& thing) const {
    constexpr double OVERHANG = 30;  // units that a thing's picture may extend beyond its cells
    const Footprint size = footprint(thing.item);
    const Vec2 corner = cell_corner(world_.map.first_column(thing.ref.room) + thing.item.x, thing.item.y);
    const double height = is_on_wall(thing.item) ? WALL_HEIGHT : thing_height(thing.item.id);
    const Rect outline{corner.x, corner.y - height, size.w * CELL_WIDTH, height + size.h * CELL_DEPTH};
    return outline.expanded(OVERHANG).intersects(camera_.visible_world());
}

void Frame::thing(Ctx& c, size_t i) {
    const PlacedThing& thing = world_.things[i];
    const auto& carried = world_.decorator.carried;
    if (carried && carried->thing == thing.ref) return;
    if (!is_in_view(thing)) return;
    const bool is_new = thing_zooms_[i] == 0;
    if (is_new && first_paints_left_ <= 0) return;
    if (is_new) first_paints_left_--;

    const int first_column = world_.map.first_column(thing.ref.room);
    DrawState state{.context = context_, .t = world_.t, .motion = thing.motion, .birds = thing.birds};
    state.in_use = world_.fip.state == DenFip::State::using_thing && world_.fip.errand.thing == thing.ref;
    Vec2 seat_offset;  // from the seat's normal place to where it is while the thing leans or is squashed, in units
    const bool has_fip_inside = shown_->on_thing == thing.ref && !shown_->in_front;
    if (has_fip_inside)
        state.sitter = [&](Ctx& to) {
            const Vec2 seat = camera_.to_view().inverse() * (to.getTransform() * Vec2());
            to.setTransform(camera_.to_view());
            seat_offset = seat - item_seat(thing.item, first_column).value_or(seat);
            fip(to, seat_offset);
        };
    const auto saved = c.scoped_save();
    {
        const auto zoomed = c.scoped_save();
        use_cached_zoom(c, thing_zooms_[i]);
        draw_placed_thing(c, thing.item, first_column, state);
    }
    if (!has_fip_inside) return;
    c.translate(seat_offset.x, seat_offset.y);
    fip_->draw_paws(c);
}

void Frame::fip(Ctx& c, Vec2 offset) {
    const FipOptions& figure = shown_->figure;
    const auto saved = c.scoped_save();
    use_cached_zoom(c, fip_zoom_);
    c.translate(offset.x, offset.y);
    const HumanReach& human = shown_->human_reach;
    if (human.kind == HumanReach::wand) draw_wand(c, human.fip_feet, world_.t, human.dir, human.progress);
    {
        const auto clipped = c.scoped_save();
        if (shown_->clip) c.scissor(*shown_->clip);
        fip_->draw(c);
    }
    if (human.kind == HumanReach::hand)
        draw_hand(c, world_.save.human, human.fip_feet, world_.t, human.dir, human.progress);
    if (shown_->puzzled_opacity > 0) draw_question_bubble(c, {figure.x, figure.y}, figure.dir, shown_->puzzled_opacity);
}

// Draws the front of the bowl again while the Fip eats or drinks, so that the bowl hides the Fip's chin. Also draws
// crumbs or drops.
void Frame::bowl_front(Ctx& c) {
    constexpr double MOUTH = 38;  // horizontal distance from the Fip's feet to its mouth, in units
    const FipPose pose = shown_->figure.pose;
    if (pose != FipPose::eat && pose != FipPose::drink && pose != FipPose::drink_up) return;
    const auto bowl = std::ranges::find(world_.things, world_.fip.errand.thing, &PlacedThing::ref);
    if (bowl == world_.things.end() || !world_.fip.acting) return;
    const auto opening = bowl_opening(bowl->item.id);
    if (!opening) return;

    const int first_column = world_.map.first_column(bowl->ref.room);
    {
        const auto saved = c.scoped_save();
        use_cached_zoom(c, thing_zooms_[size_t(bowl - world_.things.begin())]);
        draw_bowl_front(c, bowl->item, first_column, {.context = context_, .t = world_.t, .motion = bowl->motion});
    }

    const ActPlayback& playback = world_.fip.acting->playback;
    const double beat_secs = playback.step().timing.beat_secs;
    if (beat_secs <= 0 || playback.beats == 0) return;
    // The crumbs appear at the bowl's front edge. Farther up, they would hide the Fip's nose.
    const Vec2 bowl_offset{bowl->motion.offset_x, bowl->motion.offset_y + opening->middle.y + opening->half_size.y};
    const Vec2 front_edge = item_origin(bowl->item, first_column) + bowl_offset;
    const double mouth_x = shown_->figure.x + MOUTH * shown_->figure.dir;
    const Vec2 crumbs{std::clamp(mouth_x, front_edge.x - 6, front_edge.x + 6), front_edge.y};
    const bool are_drops = pose != FipPose::eat;
    draw_crumbs(c, crumbs, shown_->figure.dir, playback.beats, playback.since_beat / beat_secs, are_drops);
}

}  // namespace tuft::den
