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
enum In : bool { VIEW, WORLD };  // in whose units it is drawn
// What a layer's picture follows. A LIVE layer is painted in every frame; most of its parts are pictures of their own. LIGHT is live on demand.
enum Follows : unsigned { LIVE = 0, ROOMS = 1, THINGS = 2, SKY = 4, SIZE = 8, LIGHT = 16 };

constexpr int A_FRAME = 1;    // old drawings that are painted anew in one frame
constexpr int FIRST = 7;      // things that are painted for the first time: a full den opens over a tenth of a second, not in one long frame
constexpr int ALL = 1 << 20;
constexpr double REST = 0.2;  // seconds without a finger on the view
}  // namespace

struct Frame::Layer {
    void (Frame::*paint)(Ctx&);
    In in;
    unsigned follows;
};

const Frame::Layer Frame::LAYERS[] = {
    {&Frame::backdrop,     VIEW,  LIVE},
    {&Frame::rooms,        WORLD, ROOMS},
    {&Frame::daylight,     WORLD, THINGS | SKY},
    {&Frame::on_walls,     WORLD, LIVE},
    {&Frame::signs,        WORLD, ROOMS},
    {&Frame::on_floor,     WORLD, LIVE},
    {&Frame::cells,        WORLD, LIVE},
    {&Frame::marker,       WORLD, LIVE},
    {&Frame::standing,     WORLD, LIVE},
    {&Frame::light,        WORLD, LIGHT | THINGS | SKY},
    {&Frame::edges,        VIEW,  LIGHT | SIZE | SKY},
    {&Frame::effects,      WORLD, LIVE},
    {&Frame::bubble,       WORLD, LIVE},
    {&Frame::decorating,   WORLD, LIVE},
    {&Frame::stamps,       WORLD, LIVE},
    {&Frame::photo_frame,  VIEW,  LIVE},
};

uint64_t Frame::followed(unsigned what) const {
    Hash all;
    if (what & ROOMS) all.add(rooms_key(context_, world_.map.layout()));
    if (what & THINGS) all.add(world_.map.version());
    if (what & SKY) all.add(sky_key(context_.sky)).add(context_.beyond);
    if (what & SIZE) all.add(view_.x).add(view_.y);
    return all.value;
}

void Frame::draw(Ctx& c, Vec2 view, const FipAppearance& shown, FipFigure& fip, const Photo* photo) {
    const bool moves = std::exchange(view_, view) != view;
    shown_ = &shown;
    fip_ = &fip;
    photo_ = photo;
    context_.sky = world_.sky;
    context_.beyond = photo ? PHOTO_MARGIN : 0;
    context_.time = daily_time_now();
    arrivals_ = finest_ ? ALL : FIRST;
    renewals_ = finest_ ? ALL : camera_.seconds_untouched() > REST && !moves ? A_FRAME : 0;
    if (taken_ != world_.map.version()) take_things();

    for (size_t i = 0; const Layer& layer : LAYERS) {
        auto kept = c.scoped_save();
        if (layer.in == WORLD) c.transform(camera_.to_view());
        if (layer.follows == LIVE || (layer.follows & LIGHT && context_.options.live_light)) (this->*layer.paint)(c);
        else show(c, layer, kept_[i]);
        i++;
    }
}

void Frame::draw_full_quality(Ctx& c, Vec2 view, const FipAppearance& shown, FipFigure& fip, const Photo* photo) {
    finest_ = true;
    draw(c, view, shown, fip, photo);
    finest_ = false;
}

bool Frame::may_renew() { return renewals_ > 0 && renewals_--; }

void Frame::show(Ctx& c, const Layer& layer, Kept& kept) {
    const double scale = layer.in == WORLD ? camera_.scale() : 1;
    const uint64_t follows = followed(layer.follows);
    const bool old = kept.follows != follows || kept.scale != scale || kept.px != c.pixels_per_unit;
    if (kept.scale == 0 || (old && may_renew())) {
        auto recording = c.scoped_save();
        c.setTransform(Transform::scaling(scale));
        kept = {c.record([&](Ctx& to) { (this->*layer.paint)(to); }), follows, scale, c.pixels_per_unit, view_};
    }
    c.scale(1 / kept.scale);
    if (layer.in == VIEW) c.scale(view_.x / kept.view.x, view_.y / kept.view.y);  // until it is painted anew
    c.drawImage(kept.picture);
}

void Frame::hold_zoom(Ctx& c, double& kept) {
    const double scale = c.pixels_per_unit * camera_.scale();
    if (kept == 0 || (kept != scale && may_renew())) kept = scale;
    c.temporary_scale = {scale / kept, scale / kept};
}

void Frame::backdrop(Ctx& c) { draw_backdrop(c, view_, camera_.top_left(), camera_.scale(), context_.sky); }

void Frame::rooms(Ctx& c) {
    const int count = int(world_.save.den.rooms.size());
    for (int r = 0; r < count; r++) draw_room(c, context_, world_.map.layout(), r);
    for (int r = 0; r < count; r++) draw_passage(c, context_, world_.map.layout(), r);
}

void Frame::on_walls(Ctx& c) { flat_things(c, Thing::Layer::wall); }
// Whatever hangs there: the way out can be read.
void Frame::signs(Ctx& c) {
    for (int r = 0; r < int(world_.save.den.rooms.size()); r++) draw_house_sign(c, context_, world_.map.layout(), r);
}
void Frame::on_floor(Ctx& c) { flat_things(c, Thing::Layer::floor); }

void Frame::daylight(Ctx& c) {
    for (int r = 0; r < int(world_.save.den.rooms.size()); r++) {
        draw_window_light(c, context_, world_.map.layout(), r);
        draw_sunbeams(c, context_, world_.map.layout(), r);
    }
}

void Frame::cells(Ctx& c) {
    if (!world_.decorator.is_on()) return;
    for (int r = 0; const DenRoom& room : world_.save.den.rooms) draw_grid(c, world_.map.first_column(r++), room.w, room.h);
}

void Frame::marker(Ctx& c) {
    const std::optional<Marker>& marker = world_.marker;
    if (!marker || photo_) return;
    tap_mark(c, cell_corner(marker->at.x + 0.5, marker->at.y + 0.55), marker->unreachable, marker->t, Marker::SECONDS);
}

void Frame::standing(Ctx& c) {
    bool drawn = bool(shown_->on_thing);
    const auto on_floor = [&] {
        if (std::exchange(drawn, true)) return;
        fip(c);
        bowl_front(c);
    };
    for (const size_t i : standing_) {
        const PlacedThing& next = world_.things[i];
        if (next.item.y + footprint(next.item).h > shown_->depth_row) on_floor();
        thing(c, i);
        if (shown_->on_thing == next.ref && shown_->in_front) fip(c);
    }
    on_floor();
}

void Frame::light(Ctx& c) { draw_den_light(c, context_, world_.map.layout()); }
void Frame::edges(Ctx& c) { draw_edges(c, view_, context_.sky); }
void Frame::effects(Ctx& c) { draw_effects(c, world_.effects); }

void Frame::bubble(Ctx& c) {
    const auto tip = world_.bubble_tip();
    if (!tip || photo_) return;
    const double t = world_.bubble->t, left = PlayBubble::SECONDS - t;
    const Vec2 bob{0, 2 * std::sin(3.3 * world_.t)};
    draw_play_bubble(c, *tip + bob, std::min(1.0, left / 0.6), std::min(1.0, t / 0.25));
}

void Frame::decorating(Ctx& c) {
    if (photo_) return;
    const Decorator& decorator = world_.decorator;
    const auto held = [&](ThingRef thing) { return decorator.carried && decorator.carried->thing == thing; };
    for (const ThingRef thing : unreachable_)
        if (!held(thing)) draw_unreachable(c, *world_.map.item(thing), world_.map.first_column(thing.room));

    if (const auto& no = decorator.refused) {
        const auto kept = c.scoped_save();
        c.globalAlpha *= 1 - no->t / Decorator::Refused::SECONDS;
        draw_placement(c, no->place.item, world_.map.first_column(no->place.room), false);
        draw_no_room_sign(c, no->place.item, world_.map.first_column(no->place.room));
    }
    if (decorator.carried) return carried(c);
    if (const DenItem* item = world_.map.item(decorator.selected))
        draw_selection(c, *item, world_.map.first_column(decorator.selected.room), world_.t);
}

void Frame::stamps(Ctx& c) {
    if (!photo_) return;
    for (const Stamp& stamp : photo_->stamps) draw_stamp(c, stamp);
}

void Frame::photo_frame(Ctx& c) {
    if (!photo_) return;
    const std::string caption = photo_caption(world_.save, daily::day_of(context_.time));
    draw_photo_frame(c, photo_->frame, view_, caption, world_.t);
}

// Its cells show where it will stand; the thing itself is under the finger.
void Frame::carried(Ctx& c) {
    const Decorator::Carried& held = *world_.decorator.carried;
    const DenItem& item = held.place.item;
    const int column = world_.map.first_column(held.place.room);
    draw_placement(c, item, column, held.fits);
    const Vec2 aside = held.shown_corner() - Vec2{double(column + item.x), double(item.y)};
    c.translate(aside.x * CELL_WIDTH, aside.y * CELL_DEPTH);
    const double opacity = held.fits ? 0.88 : 0.6;  // where it can't stand, the red shows through
    c.draw_group(opacity, [&] { draw_placed_thing(c, item, column, {.context = context_, .t = world_.t}); });
    if (!held.fits) draw_no_room_sign(c, item, column);
}

// ---- what they are made of

void Frame::take_things() {
    taken_ = world_.map.version();
    unreachable_ = world_.map.unreachable_things();
    // Nobody misses the rug under a bed, and its mark would lie on the sleeper's face.
    std::erase_if(unreachable_, [&](ThingRef thing) {
        return world_.map.item(thing)->id->layer == Thing::Layer::floor && world_.map.use_cells(thing).empty();
    });
    zooms_.resize(world_.things.size());
    standing_.clear();
    for (size_t i = 0; i < world_.things.size(); i++)
        if (world_.things[i].item.id->layer == Thing::Layer::object) standing_.push_back(i);
    std::ranges::stable_sort(standing_, {}, [this](size_t i) {
        const DenItem& item = world_.things[i].item;
        return item.y + footprint(item).h;
    });
}

void Frame::flat_things(Ctx& c, Thing::Layer layer) {
    for (size_t i = 0; i < world_.things.size(); i++)
        if (world_.things[i].item.id->layer == layer) thing(c, i);
}

bool Frame::in_view(const PlacedThing& thing) const {
    constexpr double OVER = 30;  // things hang over their cells
    const Footprint size = footprint(thing.item);
    const Vec2 at = cell_corner(world_.map.first_column(thing.ref.room) + thing.item.x, thing.item.y);
    const double up = is_on_wall(thing.item) ? WALL_HEIGHT : thing_height(thing.item.id);
    const Rect outline{at.x, at.y - up, size.w * CELL_WIDTH, up + size.h * CELL_DEPTH};
    return outline.expanded(OVER).intersects(camera_.visible_world());
}

void Frame::thing(Ctx& c, size_t i) {
    const PlacedThing& thing = world_.things[i];
    if (const auto& held = world_.decorator.carried; held && held->thing == thing.ref) return;
    if (!in_view(thing) || (zooms_[i] == 0 && arrivals_-- <= 0)) return;
    const int column = world_.map.first_column(thing.ref.room);
    DrawState state{.context = context_, .t = world_.t, .motion = thing.motion, .birds = thing.birds};
    state.in_use = world_.fip.state == DenFip::State::using_thing && world_.fip.errand.thing == thing.ref;
    Vec2 pushed;
    const bool sits = shown_->on_thing == thing.ref && !shown_->in_front;
    if (sits)
        state.sitter = [&](Ctx& to) {
            // The seat goes with the thing as it leans and gives in, and the Fip goes with the seat.
            const Vec2 seat = camera_.to_view().inverse() * (to.getTransform() * Vec2());
            to.setTransform(camera_.to_view());
            pushed = seat - seat_at(thing.item, column).value_or(seat);
            fip(to, pushed);
        };
    const auto kept = c.scoped_save();
    {
        const auto zoomed = c.scoped_save();
        hold_zoom(c, zooms_[i]);
        draw_placed_thing(c, thing.item, column, state);
    }
    if (!sits) return;
    c.translate(pushed.x, pushed.y);
    fip_->draw_paws(c);
}

void Frame::fip(Ctx& c, Vec2 pushed) {
    const FipOptions& figure = shown_->figure;
    const Vec2 feet{figure.x, figure.y};
    auto kept = c.scoped_save();
    hold_zoom(c, fip_zoom_);
    c.translate(pushed.x, pushed.y);
    const HumanReach& human = shown_->human_reach;
    if (human.kind == HumanReach::wand) draw_wand(c, human.fip_feet, world_.t, human.dir, human.progress);
    {
        auto cut = c.scoped_save();
        if (shown_->clip) c.scissor(*shown_->clip);
        fip_->draw(c);
    }
    if (human.kind == HumanReach::hand) draw_hand(c, world_.save.human, human.fip_feet, world_.t, human.dir, human.progress);
    if (shown_->puzzled_opacity > 0) draw_question(c, feet, figure.dir, shown_->puzzled_opacity);
}

// The front of the bowl from which it eats hides its chin, and something always splashes.
void Frame::bowl_front(Ctx& c) {
    const FipPose pose = shown_->figure.pose;
    if (pose != FipPose::eat && pose != FipPose::drink && pose != FipPose::drink_up) return;
    const auto bowl = std::ranges::find(world_.things, world_.fip.errand.thing, &PlacedThing::ref);
    const auto opening = bowl == world_.things.end() ? std::nullopt : opening_of(bowl->item.id);
    if (!opening || !world_.fip.acting) return;

    const int column = world_.map.first_column(bowl->ref.room);
    {
        auto kept = c.scoped_save();
        hold_zoom(c, zooms_[size_t(bowl - world_.things.begin())]);
        draw_bowl_front(c, bowl->item, column, {.context = context_, .t = world_.t, .motion = bowl->motion});
    }
    // Before its chin: what flies higher would hide its nose.
    const Vec2 lip = origin_of(bowl->item, column) + Vec2{bowl->motion.offset_x, bowl->motion.offset_y + opening->at.y + opening->half.y};
    const ActPlayer& bites = world_.fip.acting->player;
    const double every = bites.step().timing.beat_secs, mouth = shown_->figure.x + 38 * shown_->figure.dir;
    if (every > 0 && bites.beats > 0)
        draw_crumbs(c, {std::clamp(mouth, lip.x - 6, lip.x + 6), lip.y}, shown_->figure.dir, bites.beats, bites.since_beat / every, pose != FipPose::eat);
}

}  // namespace tuft::den
