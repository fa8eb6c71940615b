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
constexpr double MAX_HEIGHT = 1.6 * C;  // how far things can rise above their cells, in units of the house

// Limits for the pictures that are painted or joined in one frame. They are sums of CachedDrawing::paint_cost. A piece
// of furniture costs 1.
constexpr int MAX_PAINT_COST = 10;
constexpr int MAX_HIDDEN_PAINT_COST = 2;  // for pictures outside the view
constexpr int MAX_JOINED_COST = 26;       // for all parts of the background that are joined into one picture

constexpr double REST_SECONDS = 0.15;     // seconds after the last touch until old pictures are painted again
constexpr double MAX_STRETCH = 1.12;      // largest factor by which an old picture may be enlarged or reduced
constexpr double SWITCH_SECONDS = 0.3;    // how long a light takes to go on or off
constexpr double VEILED_OPACITY = 0.4;    // for the part of a figure above the pale veil that covers a closed room

Rect bounds_of(const Piece& piece) {
    return {piece.x * C, piece.y * C - MAX_HEIGHT, piece.w * C, piece.h * C + MAX_HEIGHT};
}
Rect bounds_of(const PlacedProp& prop) {
    return {prop.foot.x - C, prop.foot.y - MAX_HEIGHT, 2 * C, MAX_HEIGHT + 10};
}

bool contains(std::span<const Piece* const> pieces, const Piece* piece) {
    return std::ranges::find(pieces, piece) != pieces.end();
}
}  // namespace

Frame::Frame(const HouseWorld& world, const Camera& camera) : world_(world), camera_(camera) { rebuild(); }

// ---- listing everything that has to be painted ----

void Frame::rebuild() {
    build_floor(0);
    build_floor(-1);
}

void Frame::build_floor(int level) {
    Floor& floor = floors_[-level] = {};
    add_background(floor, level);
    for (const Room& room : world_.map.plan.rooms)
        if (room.level == level) floor.rooms.emplace_back(&room);
    std::ranges::stable_sort(floor.rooms, {}, [](const RoomLayer& layer) { return layer.room->y + layer.room->h; });
    for (const RoomObject& object : objects_by_depth(world_.map, level)) {
        std::ranges::find(floor.rooms, object.room, &RoomLayer::room)->things.push_back(make_thing(object));
        if (const auto lamp = lamp_position(object)) floor.lamps.push_back(*lamp);
    }
}

// Groups the parts of the background into layers. The pictures of each layer are joined into one.
void Frame::add_background(Floor& floor, int level) {
    bool needs_new_layer = true, has_sky_parts = false;
    int layer_cost = 0;
    for (BackgroundPart& part : background_parts(world_.map, level)) {
        // The floors come first and never change. The first part that changes with the sky begins a new layer, so that
        // the floors' joined picture stays valid.
        const bool is_first_sky_part = part.depends_on_sky && !has_sky_parts;
        const bool is_layer_full = layer_cost + part.paint_cost > MAX_JOINED_COST;
        if (needs_new_layer || is_first_sky_part || is_layer_full) {
            floor.background.emplace_back();
            layer_cost = 0;
        }
        layer_cost += part.paint_cost;
        has_sky_parts = has_sky_parts || part.depends_on_sky;

        BackgroundLayer& layer = floor.background.back();
        layer.parts.push_back({.paint = [this, paint = std::move(part.paint)](Ctx& c) { paint(c, world_.sky); },
                               .bounds = part.bounds,
                               .paint_cost = part.paint_cost,
                               .dependency = part.depends_on_sky ? Dependency::sky : Dependency::none});
        needs_new_layer = bool(part.draw_moving);  // the next part has to be drawn on top of the moving things
        if (!part.draw_moving) continue;
        layer.draw_moving = [this, moves = std::move(part.draw_moving)](Ctx& c) {
            moves(c, world_.sky, camera_.visible_world(), world_.t);
        };
    }
}

Frame::Thing Frame::make_thing(const RoomObject& object) {
    using enum PieceOptions::Part;
    const bool is_outdoor = object.room->is_outdoor;
    Dependency dependency = Dependency::none;
    if (is_outdoor) dependency = Dependency::sky;
    else if (lamp_position(object)) dependency = Dependency::lamps;

    const auto drawing = [&](PieceOptions::Part part) {
        const auto paint = [this, object, part, is_outdoor](Ctx& c) {
            object.paint(c, world_.map, {.part = part,
                                         .lit = lamps_are_on(world_.sky),
                                         .occupied = object.piece && contains(occupied_, object.piece),
                                         .snow = is_outdoor ? world_.sky.weather.snow_cover : 0});
        };
        const Rect bounds = object.piece ? bounds_of(*object.piece) : bounds_of(*object.prop);
        return CachedDrawing{.paint = paint, .bounds = bounds, .dependency = dependency};
    };
    Thing thing{.piece = object.piece, .front_y = object.front_y, .back = {}};
    if (object.piece && has_two_parts(object.piece->kind)) {
        thing.back = drawing(back);
        thing.front = drawing(front);
    } else {
        thing.back = drawing(whole);
    }
    return thing;
}

// ---- painting cached pictures ----

uint64_t Frame::dependency_key(Dependency dependency) const {
    switch (dependency) {
        case Dependency::none: return 0;
        case Dependency::sky: return sky_key_;
        case Dependency::lamps: return lamps_are_on(world_.sky);
    }
    return 0;
}

void Frame::paint(Ctx& c, CachedDrawing& drawing) {
    const auto kept = c.scoped_save();
    c.setTransform(Transform::scaling(scale_ / c.pixels_per_unit));
    const PlacedPicture as_painted{c.record(drawing.paint), Transform::scaling(c.pixels_per_unit / scale_)};
    drawing.picture = merged_picture({&as_painted, 1});
    drawing.scale = scale_;
    drawing.dependency_key = dependency_key(drawing.dependency);
}

// Calls use(drawing, joined_picture) for each drawing of the floor. `joined_picture` is the one that contains the
// drawing. It is outdated once the drawing has been painted again.
template <class Use>
void Frame::for_each_drawing(Floor& floor, const Use& use) {
    for (BackgroundLayer& layer : floor.background)
        for (CachedDrawing& part : layer.parts) use(part, layer.joined_picture);
    for (RoomLayer& layer : floor.rooms) {
        for (Thing& thing : layer.things) {
            use(thing.back, layer.joined_picture);
            if (thing.front.paint) use(thing.front, layer.joined_picture);
        }
    }
}

// Paints a few pictures. Missing pictures in the view come first, then outdated pictures in the view, then missing
// pictures outside the view.
void Frame::paint_some(Ctx& c, Floor& floor) {
    const Rect view = camera_.visible_world();
    int cost_left = MAX_PAINT_COST;
    const auto paint_if = [&](const auto& is_due) {
        for_each_drawing(floor, [&](CachedDrawing& drawing, JoinedPicture& joined_picture) {
            if (cost_left <= 0 || !is_due(drawing)) return;
            paint(c, drawing);
            joined_picture.is_outdated = true;
            cost_left -= drawing.paint_cost;
        });
    };
    const auto is_old = [&](const CachedDrawing& drawing) {
        const double stretch = scale_ / drawing.scale;  // how much the picture is enlarged when it is drawn
        return drawing.dependency_key != dependency_key(drawing.dependency) || stretch > MAX_STRETCH ||
               stretch < 1 / MAX_STRETCH;
    };

    paint_if([&](const CachedDrawing& drawing) { return !drawing.is_painted() && drawing.bounds.intersects(view); });
    const bool is_at_rest = camera_.seconds_untouched() > REST_SECONDS;
    if (is_at_rest)
        paint_if([&](const CachedDrawing& drawing) { return drawing.bounds.intersects(view) && is_old(drawing); });
    may_join_ = cost_left == MAX_PAINT_COST;
    cost_left = std::min(cost_left, MAX_HIDDEN_PAINT_COST);
    paint_if([&](const CachedDrawing& drawing) { return !drawing.is_painted(); });
}

// When the Fip or the human gets into or out of a piece of furniture, paints the piece again at once.
void Frame::update_occupied(Ctx& c, Floor& floor, std::span<const Figure> figures) {
    std::vector<const Piece*> occupied;
    for (const Figure& figure : figures)
        if (figure.inside) occupied.push_back(figure.inside);
    if (occupied == occupied_) return;

    const std::vector<const Piece*> previous = std::exchange(occupied_, occupied);
    for (RoomLayer& layer : floor.rooms) {
        for (Thing& thing : layer.things) {
            if (!thing.piece || !thing.back.is_painted()) continue;
            if (contains(previous, thing.piece) == contains(occupied_, thing.piece)) continue;
            paint(c, thing.back);
            if (thing.front.paint) paint(c, thing.front);
            layer.joined_picture.is_outdated = true;
        }
    }
}

// ---- drawing ----

// Draws the joined picture of several drawings. Joins them again if it is outdated. If that isn't possible in this
// frame, draws them one by one. `for_each` has to call its argument with each drawing, in order.
template <class ForEach>
void Frame::draw_joined(Ctx& c, JoinedPicture& joined, const ForEach& for_each) {
    if (joined.is_outdated && may_join_) {
        std::vector<PlacedPicture> parts;
        bool is_complete = true;
        for_each([&](const CachedDrawing& drawing) {
            parts.push_back({drawing.picture, {}});
            is_complete = is_complete && drawing.is_painted();
        });
        if (is_complete) {
            joined = {.picture = merged_picture(parts), .is_outdated = false};
            may_join_ = false;
        }
    }
    if (joined.is_outdated) for_each([&](const CachedDrawing& drawing) { c.drawImage(drawing.picture); });
    else c.drawImage(joined.picture);
}

void Frame::draw_background(Ctx& c, Floor& floor) {
    for (BackgroundLayer& layer : floor.background) {
        draw_joined(c, layer.joined_picture, [&](const auto& use) { std::ranges::for_each(layer.parts, use); });
        if (layer.draw_moving && layer.parts.back().is_painted()) layer.draw_moving(c);
    }
}

bool Frame::is_in_room(const Figure& figure, const RoomLayer& layer) {
    const Piece* piece = figure.inside ? figure.inside : figure.on_top_of;
    if (piece) return std::ranges::find(layer.things, piece, &Thing::piece) != layer.things.end();
    return layer.room->contains({int(std::floor(figure.feet.x)), int(std::floor(figure.feet.y))});
}

void Frame::draw_room(Ctx& c, RoomLayer& layer, std::span<const Figure> figures) {
    const auto kept = c.scoped_save();
    const bool has_figures =
        std::ranges::any_of(figures, [&](const Figure& figure) { return is_in_room(figure, layer); });
    if (has_figures) return draw_room_with_figures(c, layer, figures);

    if (!world_.map.is_open(*layer.room)) c.scissor(veil_rect(*layer.room));
    draw_joined(c, layer.joined_picture, [&](const auto& use) {
        for (const Thing& thing : layer.things) {
            use(thing.back);
            if (thing.front.paint) use(thing.front);
        }
    });
}

// Draws a figure in a closed room. A veil that covers the room is drawn later, and makes the figure paler. The part of
// the figure above the veil has to look as pale, so it is drawn with a low opacity.
static void draw_veiled(Ctx& c, const Figure& figure, const Rect& veil) {
    const auto draw_part = [&](double top, double bottom, double opacity) {
        const auto kept = c.scoped_save();
        c.scissor({veil.x - C, top, veil.w + 2 * C, bottom - top});
        c.draw_group(opacity, [&] { figure.draw(c); });
    };
    draw_part(veil.y - MAX_HEIGHT, veil.y, VEILED_OPACITY);
    draw_part(veil.y, veil.bottom() + C, 1);
}

// Draws the things of a room one by one, and each figure in the room at its depth among them.
void Frame::draw_room_with_figures(Ctx& c, const RoomLayer& layer, std::span<const Figure> figures) {
    const bool is_open = world_.map.is_open(*layer.room);
    const Rect veil = veil_rect(*layer.room);
    const auto draw_figure = [&](const Figure& figure) {
        if (is_open) figure.draw(c);
        else draw_veiled(c, figure, veil);
    };
    const auto draw_cached = [&](const CachedDrawing& drawing) {
        if (is_open) return c.drawImage(drawing.picture);
        const auto kept = c.scoped_save();
        c.scissor(veil);  // cuts off the part of the furniture above the veil
        c.drawImage(drawing.picture);
    };
    // Draws the figures whose feet are between two y positions, in cells.
    const auto draw_figures_between = [&](double from, double to) {
        for (const Figure& figure : figures) {
            if (figure.inside) continue;
            double row = figure.feet.y;
            if (const Piece* piece = figure.on_top_of) row = std::max(row, double(piece->y + piece->h));
            if (row >= from && row < to && is_in_room(figure, layer)) draw_figure(figure);
        }
    };

    constexpr double BEFORE_ALL = -1e9, AFTER_ALL = 1e9;
    double last_row = BEFORE_ALL;
    for (const Thing& thing : layer.things) {
        draw_figures_between(last_row, thing.front_y);
        last_row = thing.front_y;
        draw_cached(thing.back);
        if (thing.piece) {
            for (const Figure& figure : figures)
                if (figure.inside == thing.piece) draw_figure(figure);
        }
        if (thing.front.paint) draw_cached(thing.front);
    }
    draw_figures_between(last_row, AFTER_ALL);
}

// Fades the lights in and out. When it is dark, the light is on in the room where the human is, unless they are asleep.
void Frame::update_lights() {
    const HouseHuman& human = world_.human;
    const bool is_dark = darkness(world_.sky) > 0;
    const bool needs_light = is_dark && human.is_in_house() && !human.stair_trip && !human.is_asleep();
    const Room* lit_room = needs_light ? world_.map.room_at(human.cell(), human.level) : nullptr;

    const double change = (world_.t - lights_updated_at_) / SWITCH_SECONDS;
    lights_updated_at_ = world_.t;
    const auto fade = [&](double& light, bool is_on) {
        light = std::clamp(light + (is_on ? change : -change), 0.0, 1.0);
    };
    const std::vector<Room>& rooms = world_.map.plan.rooms;
    lights_.room_brightness.resize(rooms.size());
    for (size_t i = 0; i < rooms.size(); i++) {
        const bool is_lit = &rooms[i] == lit_room && !rooms[i].is_outdoor;
        fade(lights_.room_brightness[i], is_lit);
    }
    fade(lights_.tv_brightness, needs_light && human.state.activity == Activity::film);
}

void Frame::draw_light(Ctx& c, const Floor& floor) {
    update_lights();
    Hash key;
    key.add(sky_key_).add(world_.level).add(lights_.tv_brightness);
    for (const double light : lights_.room_brightness) key.add(light);
    if (light_key_ != key.value) {
        light_key_ = key.value;
        const auto kept = c.scoped_save();
        c.setTransform();
        lights_.lamps = floor.lamps;
        light_ = c.record([&](Ctx& to) { paint_light(to, world_.map.plan, world_.level, world_.sky, lights_); });
    }
    c.drawImage(light_);
}

void Frame::draw(Ctx& c, Vec2 view_size, std::span<const Figure> figures) {
    Floor& floor = floors_[-world_.level];
    sky_key_ = sky_key(world_.sky);
    scale_ = camera_.scale() * c.pixels_per_unit;
    draw_backdrop(c, view_size, camera_.top_left(), camera_.scale(), world_.sky);
    {
        const auto kept = c.scoped_save();
        c.transform(camera_.to_view());
        update_occupied(c, floor, figures);
        paint_some(c, floor);

        draw_background(c, floor);
        for (RoomLayer& layer : floor.rooms) {
            draw_room(c, layer, figures);
            if (!world_.map.is_open(*layer.room)) paint_veil(c, *layer.room);
        }
        draw_light(c, floor);
        if (world_.level == 0) draw_weather(c, world_.map.plan, world_.sky, world_.t);
        draw_labels(c, world_.map, world_.level, 1 / camera_.scale());
    }
    const double edge_darkness = 0.13 + 0.12 * std::max(0.0, 0.8 - world_.sky.light);
    vignette(c, {0, 0, view_size.x, view_size.y}, edge_darkness);
}

}  // namespace tuft::house
