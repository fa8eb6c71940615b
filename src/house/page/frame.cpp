#include "house/page/frame.h"

#include <algorithm>
#include <cmath>

#include "art/light.h"
#include "house/art/background.h"
#include "house/art/room_labels.h"
#include "house/art/weather.h"

namespace tuft::house {

namespace {
constexpr double C = CELL_SIZE;
constexpr int STRENGTH = 10;         // how much is painted in one frame; a piece of furniture is 1
constexpr int SEEN_LATER = 2;        // and of what can't be seen yet
constexpr int TOGETHER = 26;         // of floors and walls that become one picture: joining takes time, too
constexpr double REST = 0.15;        // seconds without a finger on the view until its pictures are made sharp
constexpr double BLURRED = 1.12;     // shown so much larger or smaller than it was painted
constexpr double SWITCHED = 0.3;     // seconds until a light is on, or off
constexpr double VEILED = 0.4;       // what a veil leaves of a figure
constexpr double TALL = 1.6 * C;     // things reach so far over their cells

Rect box_of(const Piece& piece) { return {piece.x * C, piece.y * C - TALL, piece.w * C, piece.h * C + TALL}; }
}  // namespace

Frame::Frame(const HouseWorld& world, const Camera& camera) : world_(world), camera_(camera) { rebuild(); }

// ---- what there is to paint

void Frame::rebuild() {
    rebuild(0);
    rebuild(-1);
}

void Frame::rebuild(int number) {
    Level& level = levels_[-number] = {};
    int paint_cost = TOGETHER;
    bool by_sky = false;  // what the sky changes isn't joined to the floors, which nothing does
    for (BackgroundPart& part : background_parts(world_.map, number)) {
        if ((paint_cost += part.paint_cost) > TOGETHER || (part.depends_on_sky && !by_sky)) {
            level.background.emplace_back();
            paint_cost = part.paint_cost;
        }
        by_sky = by_sky || part.depends_on_sky;
        Layer& layer = level.background.back();
        auto paint = [this, paint = std::move(part.paint)](Ctx& c) { paint(c, world_.sky); };
        const Follows follows = part.depends_on_sky ? Follows::sky : Follows::nothing;
        layer.parts.push_back({std::move(paint), part.bounds, part.paint_cost, follows});
        if (!part.draw_moving) continue;
        layer.moves = [this, moves = std::move(part.draw_moving)](Ctx& c) {
            moves(c, world_.sky, camera_.visible_world(), world_.t);
        };
        paint_cost = TOGETHER;  // what comes over it begins a new layer
    }
    for (const Room& room : world_.map.plan.rooms)
        if (room.level == number) level.rooms.emplace_back(&room);
    std::ranges::stable_sort(level.rooms, {}, [](const InRoom& in) { return in.room->y + in.room->h; });
    for (const RoomObject& thing : objects_by_depth(world_.map, number)) {
        std::ranges::find(level.rooms, thing.room, &InRoom::room)->things.push_back(rebuild(thing));
        if (const auto lamp = lamp_position(thing)) level.lamps.push_back(*lamp);
    }
}

Frame::Shown Frame::rebuild(const RoomObject& thing) {
    using enum PieceOptions::Part;
    const auto part = [&](PieceOptions::Part part) {
        const Rect where = thing.piece ? box_of(*thing.piece) : Rect{thing.prop->foot.x - C, thing.prop->foot.y - TALL, 2 * C, TALL + 10};
        const auto paint = [this, thing, part](Ctx& c) {
            thing.paint(c, world_.map, {.part = part, .lit = lamps_are_on(world_.sky), .occupied = thing.piece && in_use(*thing.piece),
                                       .snow = thing.room->is_outdoor ? world_.sky.weather.snow_cover : 0});
        };
        return Still{paint, where, 1, thing.room->is_outdoor ? Follows::sky : lamp_position(thing) ? Follows::dark : Follows::nothing};
    };
    if (thing.piece && has_two_parts(thing.piece->kind)) return {thing.piece, thing.front_y, part(back), part(front)};
    return {thing.piece, thing.front_y, part(whole)};
}

// ---- painting it

uint64_t Frame::now(Follows what) const { return what == Follows::sky ? sky_ : what == Follows::dark ? lamps_are_on(world_.sky) : 0; }

void Frame::paint(Ctx& c, Still& still) {
    const auto kept = c.scoped_save();
    c.setTransform(Transform::scaling(scale_ / c.pixels_per_unit));
    const PlacedPicture as_painted{c.record(still.paint), Transform::scaling(c.pixels_per_unit / scale_)};
    still.picture = merged_picture({&as_painted, 1});
    still.scale = scale_;
    still.followed = now(still.follows);
}

// First what is missing in the view; then what has changed there, once no finger moves it; and a little of all else.
void Frame::renew(Ctx& c, Level& level) {
    const Rect seen = camera_.visible_world();
    const bool rests = camera_.seconds_untouched() > REST;
    int left = STRENGTH;
    const auto each = [&](auto&& one) {
        for (Layer& layer : level.background)
            for (Still& still : layer.parts) one(still, layer.all);
        for (InRoom& in : level.rooms)
            for (Shown& thing : in.things) {
                one(thing.behind, in.all);
                if (thing.before.paint) one(thing.before, in.all);
            }
    };
    const auto renew_where = [&](auto&& due) {
        each([&](Still& still, Together& all) {
            if (left <= 0 || !due(still)) return;
            paint(c, still);
            all.old = true;
            left -= still.paint_cost;
        });
    };
    renew_where([&](const Still& still) { return still.scale == 0 && still.where.intersects(seen); });
    if (rests)
        renew_where([&](const Still& still) {
            const double larger = scale_ / still.scale;
            return still.where.intersects(seen) && (still.followed != now(still.follows) || larger > BLURRED || larger < 1 / BLURRED);
        });
    may_join_ = left == STRENGTH;
    left = std::min(left, SEEN_LATER);
    renew_where([&](const Still& still) { return still.scale == 0; });
}

// Beds and chairs look different with somebody in them.
void Frame::take_places(Ctx& c, Level& level, std::span<const Figure> figures) {
    std::vector<const Piece*> occupied;
    for (const Figure& figure : figures)
        if (figure.inside) occupied.push_back(figure.inside);
    if (occupied == occupied_) return;
    const std::vector<const Piece*> before = std::exchange(occupied_, occupied);
    for (InRoom& in : level.rooms)
        for (Shown& thing : in.things) {
            const auto among = [&](const auto& pieces) { return std::ranges::find(pieces, thing.piece) != pieces.end(); };
            if (!thing.piece || thing.behind.scale == 0 || among(before) == among(occupied_)) continue;
            paint(c, thing.behind);
            if (thing.before.paint) paint(c, thing.before);
            in.all.old = true;
        }
}

// ---- showing it

// Shows pictures as one, or one by one until all are there.
template <class Each>
void Frame::show(Ctx& c, Together& all, const Each& each) {
    if (all.old && may_join_) {
        std::vector<PlacedPicture> parts;
        bool whole = true;
        each([&](const Still& still) { parts.push_back({still.picture, {}}); whole = whole && still.scale > 0; });
        if (whole) all = {merged_picture(parts), false}, may_join_ = false;
    }
    if (!all.old) return c.drawImage(all.picture);
    each([&](const Still& still) { c.drawImage(still.picture); });
}

// Whoever is in a room that isn't open yet. A head that rises above the veil is as pale as the rest.
static void draw_veiled(Ctx& c, const Figure& figure, const Rect& veil) {
    const auto between = [&](double top, double bottom, double there) {
        const auto cut = c.scoped_save();
        c.scissor({veil.x - C, top, veil.w + 2 * C, bottom - top});
        c.draw_group(there, [&] { figure.draw(c); });
    };
    between(veil.y - TALL, veil.y, VEILED);
    between(veil.y, veil.bottom() + C, 1);
}

void Frame::draw_room(Ctx& c, InRoom& in, std::span<const Figure> figures) {
    const bool open = world_.map.is_open(*in.room);
    const auto here = [&](const Figure& figure) {
        const Piece* piece = figure.inside ? figure.inside : figure.on_top_of;
        return piece ? std::ranges::find(in.things, piece, &Shown::piece) != in.things.end()
                     : in.room->contains({int(std::floor(figure.feet.x)), int(std::floor(figure.feet.y))});
    };
    const auto kept = c.scoped_save();
    if (std::ranges::none_of(figures, here)) {
        if (!open) c.scissor(veil_rect(*in.room));  // what rises above the veil would be half under it
        return show(c, in.all, [&](auto&& one) {
            for (const Shown& thing : in.things) {
                one(thing.behind);
                if (thing.before.paint) one(thing.before);
            }
        });
    }
    const auto put = [&](const Figure& figure) { open ? figure.draw(c) : draw_veiled(c, figure, veil_rect(*in.room)); };
    const auto show_still = [&](const Still& still) {
        if (open) return c.drawImage(still.picture);
        const auto cut = c.scoped_save();
        c.scissor(veil_rect(*in.room));
        c.drawImage(still.picture);
    };
    double last = -1e9;
    const auto all_before = [&](double front) {
        for (const Figure& figure : figures) {
            const double feet = figure.on_top_of ? std::max(figure.feet.y, double(figure.on_top_of->y + figure.on_top_of->h)) : figure.feet.y;
            if (!figure.inside && feet >= last && feet < front && here(figure)) put(figure);
        }
        last = front;
    };
    for (const Shown& thing : in.things) {
        all_before(thing.front);
        show_still(thing.behind);
        if (thing.piece)
            for (const Figure& figure : figures)
                if (figure.inside == thing.piece) put(figure);
        show_still(thing.before);
    }
    all_before(1e9);
}

// At night the human switches the light on in each room that they come to, and off behind them.
void Frame::switch_lights() {
    const HouseHuman& human = world_.human;
    const bool up = darkness(world_.sky) > 0 && human.is_in_house() && !human.stair_trip && !human.is_asleep();
    const Room* room = up ? world_.map.room_at(human.cell(), human.level) : nullptr;
    const double by = (world_.t - std::exchange(lights_updated_at_, world_.t)) / SWITCHED;
    const auto turn = [&](double& light, bool on) { light = std::clamp(light + (on ? by : -by), 0.0, 1.0); };
    const std::vector<Room>& rooms = world_.map.plan.rooms;
    lights_.room_brightness.resize(rooms.size());
    for (size_t i = 0; i < rooms.size(); i++) turn(lights_.room_brightness[i], &rooms[i] == room && !room->is_outdoor);
    turn(lights_.tv_brightness, up && human.state.activity == Activity::film);
}

void Frame::draw_light(Ctx& c, const Level& level) {
    switch_lights();
    Hash follows;
    follows.add(sky_).add(world_.level).add(lights_.tv_brightness);
    for (const double light : lights_.room_brightness) follows.add(light);
    if (std::exchange(light_followed_, follows.value) != follows.value) {
        const auto kept = c.scoped_save();
        c.setTransform();
        lights_.lamps = level.lamps;
        light_ = c.record([&](Ctx& c) { paint_light(c, world_.map.plan, world_.level, world_.sky, lights_); });
    }
    c.drawImage(light_);
}

void Frame::draw(Ctx& c, Vec2 view, std::span<const Figure> figures) {
    Level& level = levels_[-world_.level];
    sky_ = sky_key(world_.sky);
    scale_ = camera_.scale() * c.pixels_per_unit;
    draw_backdrop(c, view, camera_.top_left(), camera_.scale(), world_.sky);
    {
        const auto kept = c.scoped_save();
        c.transform(camera_.to_view());
        take_places(c, level, figures);
        renew(c, level);
        for (Layer& layer : level.background) {
            show(c, layer.all, [&](auto&& one) { std::ranges::for_each(layer.parts, one); });
            if (layer.moves && layer.parts.back().scale > 0) layer.moves(c);
        }
        for (InRoom& in : level.rooms) {
            draw_room(c, in, figures);
            if (!world_.map.is_open(*in.room)) paint_veil(c, *in.room);
        }
        draw_light(c, level);
        if (world_.level == 0) draw_weather(c, world_.map.plan, world_.sky, world_.t);
        draw_labels(c, world_.map, world_.level, 1 / camera_.scale());
    }
    vignette(c, {0, 0, view.x, view.y}, 0.13 + 0.12 * std::max(0.0, 0.8 - world_.sky.light));
}

}  // namespace tuft::house
