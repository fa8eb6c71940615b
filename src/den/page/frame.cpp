#include "den/page/frame.h"

#include "art/effects.h"
#include "den/art/item.h"
#include "den/art/light.h"
#include "den/art/marks.h"
#include "den/art/room.h"
#include "den/art/things/table.h"
#include "platform/clock.h"
#include "rules/den/shape.h"

namespace tuft::den {

// ---- the layers

namespace {
enum In : bool { VIEW, WORLD };  // in whose units it is drawn
// What a layer's picture follows. A LIVE layer is painted in every frame; most of its parts are pictures of their own.
enum Follows : unsigned { LIVE = 0, ROOMS = 1, SKY = 2, SIZE = 4 };
}  // namespace

struct Frame::Layer {
    void (Frame::*paint)(Ctx&);
    In in;
    unsigned follows;
};

const Frame::Layer Frame::LAYERS[] = {
    {&Frame::backdrop, VIEW,  LIVE},
    {&Frame::rooms,    WORLD, ROOMS},
    {&Frame::on_walls, WORLD, LIVE},
    {&Frame::sunbeams, WORLD, ROOMS | SKY},
    {&Frame::on_floor, WORLD, LIVE},
    {&Frame::marker,   WORLD, LIVE},
    {&Frame::standing, WORLD, LIVE},
    {&Frame::light,    WORLD, ROOMS | SKY},
    {&Frame::edges,    VIEW,  SIZE | SKY},
    {&Frame::effects,  WORLD, LIVE},
    {&Frame::bubble,   WORLD, LIVE},
};

uint64_t Frame::followed(unsigned what) const {
    Hash all;
    if (what & ROOMS) all.add(rooms_key(world_, life_.map.layout()));
    if (what & SKY) all.add(light_key(world_.sky));
    if (what & SIZE) all.add(view_.x).add(view_.y);
    return all.value;
}

void Frame::draw(Ctx& c, Vec2 view, const FipShown& shown, FipFigure& fip) {
    view_ = view;
    shown_ = &shown;
    fip_ = &fip;
    world_.sky = life_.sky;
    world_.time = {wall_ms(), zone_minutes(wall_ms())};
    if (sorted_ != life_.map.version()) sort_things();

    pictures_.begin(c, camera_);
    for (const Layer& layer : LAYERS) {
        auto kept = c.scope();
        if (layer.in == WORLD) c.transform(camera_.to_view());
        if (layer.follows == LIVE) (this->*layer.paint)(c);
        else pictures_.show(c, hash_of(&layer - LAYERS), followed(layer.follows), [&](Ctx& to) { (this->*layer.paint)(to); });
    }
    pictures_.end();
}

void Frame::backdrop(Ctx& c) { draw_backdrop(c, view_, camera_.corner(), camera_.scale(), world_.sky); }

void Frame::rooms(Ctx& c) {
    const int count = int(life_.save.den.rooms.size());
    for (int r = 0; r < count; r++) draw_room(c, world_, life_.map.layout(), r);
    for (int r = 0; r < count; r++) draw_passage(c, world_, life_.map.layout(), r);
}

void Frame::on_walls(Ctx& c) { flat_things(c, Thing::Layer::wall); }
void Frame::on_floor(Ctx& c) { flat_things(c, Thing::Layer::floor); }

void Frame::sunbeams(Ctx& c) {
    for (int r = 0; r < int(life_.save.den.rooms.size()); r++) draw_sunbeams(c, world_, life_.map.layout(), r);
}

void Frame::marker(Ctx& c) {
    if (const auto& at = life_.marker) draw_marker(c, corner(at->at.x + 0.5, at->at.y + 0.55), at->refused, at->t);
}

void Frame::standing(Ctx& c) {
    bool drawn = bool(shown_->on);
    for (const size_t i : standing_) {
        const PlacedThing& next = life_.things[i];
        if (!drawn && next.item.y + footprint(next.item).h > shown_->row) {
            fip(c);
            drawn = true;
        }
        thing(c, next);
        if (shown_->on == next.ref && shown_->in_front) fip(c);
    }
    if (!drawn) fip(c);
}

void Frame::light(Ctx& c) { draw_den_light(c, world_, life_.map.layout()); }
void Frame::edges(Ctx& c) { draw_edges(c, view_, world_.sky); }
void Frame::effects(Ctx& c) { draw_effects(c, life_.effects); }

void Frame::bubble(Ctx& c) {
    const auto tip = life_.bubble_tip();
    if (!tip) return;
    const double t = life_.bubble->t, left = PlayBubble::SECONDS - t;
    draw_play_bubble(c, *tip + Vec2{0, 2 * std::sin(3.3 * life_.t)}, std::min(1.0, left / 0.6), std::min(1.0, t / 0.25));
}

// ---- what they are made of

void Frame::sort_things() {
    sorted_ = life_.map.version();
    standing_.clear();
    for (size_t i = 0; i < life_.things.size(); i++)
        if (life_.things[i].item.id->layer == Thing::Layer::object) standing_.push_back(i);
    std::ranges::stable_sort(standing_, {}, [this](size_t i) { return life_.things[i].item.y + footprint(life_.things[i].item).h; });
}

void Frame::flat_things(Ctx& c, Thing::Layer layer) {
    for (const PlacedThing& each : life_.things)
        if (each.item.id->layer == layer) thing(c, each);
}

bool Frame::in_view(const PlacedThing& thing) const {
    constexpr double OVER = 30;  // things hang over their cells
    const Footprint size = footprint(thing.item);
    const Vec2 at = corner(life_.map.column(thing.ref.room) + thing.item.x, thing.item.y);
    const double up = thing.item.id->layer == Thing::Layer::wall ? WALL_H : art_h(thing.item.id);
    return Rect{at.x, at.y - up, size.w * CW, up + size.h * CD}.grown(OVER).meets(camera_.seen());
}

// What a thing's picture follows, of all that its painter may look at.
static uint64_t seen_in(const ThingArt& art, const World& world) {
    Hash all;
    if (art.follows & LIT) all.add(light_key(world.sky));
    if (art.follows & PERSONAL) all.add(encode_fip(world.save.look())).add(world.save.days.n);
    return all.value;
}

void Frame::thing(Ctx& c, const PlacedThing& thing) {
    if (!in_view(thing)) return;
    const ThingArt& art = art_of(thing.item.id);
    const int column = life_.map.column(thing.ref.room);
    const bool sits = shown_->on == thing.ref && !shown_->in_front;
    const bool used = life_.fip.doing == DenFip::Doing::uses && life_.fip.errand.thing == thing.ref;

    Show show{.world = world_, .t = life_.t, .in_use = used, .spring = thing.spring, .birds = thing.birds};
    if (!sits && !used && !thing.moves() && !(art.follows & ALIVE)) {
        // Its picture is the same in every cell.
        const Vec2 at = corner(column + thing.item.x, thing.item.y) - corner(0, 0);
        DenItem item = thing.item;
        item.x = item.y = 0;
        auto kept = c.scope();
        c.translate(at.x, at.y);
        return pictures_.show(c, hash_of(item.id.index(), item.r.index()), seen_in(art, world_), [&](Ctx& to) { draw_item(to, item, 0, show); });
    }
    if (sits)
        show.sitter = [&](Ctx& to) {
            // The seat goes with the thing as it leans and gives in, and the Fip goes with the seat.
            const Vec2 seat = camera_.to_view().inverse() * (to.getTransform() * Vec2());
            to.setTransform(camera_.to_view());
            fip(to, seat - seat_at(thing.item, column).value_or(seat));
        };
    draw_item(c, thing.item, column, show);
}

void Frame::fip(Ctx& c, Vec2 pushed) {
    const FipOptions& figure = shown_->figure;
    const Vec2 feet{figure.x, figure.y};
    auto kept = c.scope();
    c.translate(pushed.x, pushed.y);
    if (shown_->toy == FipShown::Toy::wand) draw_wand(c, feet, life_.t, figure.dir);
    {
        auto cut = c.scope();
        // if (shown_->cut) c.cut_to({feet.x - 500, *shown_->cut - 1000, 1000, 1000});
        fip_->draw(c);
    }
    if (shown_->toy == FipShown::Toy::hand) draw_hand(c, life_.save.human, feet, life_.t, figure.dir);
    if (shown_->asks > 0) draw_question(c, feet, figure.dir, shown_->asks);
}

}  // namespace tuft::den
