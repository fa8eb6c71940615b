#include "house/page/signs.h"

#include <algorithm>

#include "art/shading.h"
#include "base/hash.h"
#include "house/art/badge.h"
#include "house/art/room_labels.h"
#include "house/art/rooms.h"
#include "house/page/card.h"
#include "house/simulation/shapes.h"
#include "platform/clock.h"

namespace tuft::house {

namespace {

constexpr double C = CELL_SIZE;
constexpr double WALL = WALL_THICKNESS / 2;  // how far a wall reaches into a room, in units of the house
constexpr double TINY = 1e-9;                // smaller overlaps are rounding errors

// All sizes down to MAX_DRIFT are in view units. SIDE, TOP and BOTTOM are distances from a sign's middle to its edges.
constexpr double SIDE = Badge::RADIUS + 3, TOP = Badge::RADIUS + 3, BOTTOM = Badge::RADIUS + 7;
constexpr double MIN_GAP = 6;                // between two signs
constexpr double MAX_TAP_DISTANCE = 26;      // from a sign's middle
// A sign that would hide something is moved away from its best place. If the sign is moved farther than MAX_DRIFT, a
// line connects it with that place.
constexpr double MAX_DRIFT = 9;

constexpr double MIN_ZOOM_FOR_NAMES = 0.8;

// Like std::clamp, but `min` may be greater than `max`. Then the result is `min`.
double clamped(double value, double min, double max) { return std::max(min, std::min(max, value)); }

double area(const Rect& r) { return r.w * r.h; }

}  // namespace

Signs::Signs(const HouseWorld& world, const Camera& camera) : world_(world), camera_(camera) {
    for (const Hotspot& spot : world.map.plan.hotspots)
        signs_.push_back({.spot = &spot, .name = in_mode(*find_game_info(spot.game), spot.mode).name});
}

bool Signs::is_shown(const Sign& sign) const {
    return sign.spot->level == world_.level && world_.map.is_open(*world_.map.plan.room(sign.spot->room));
}

Rect Signs::sign_box(const Sign& sign) const {
    const double unit = view_unit();
    return {sign.at.x - SIDE * unit, sign.at.y - TOP * unit, 2 * SIDE * unit, (TOP + BOTTOM) * unit};
}

// ---- what signs and names must not hide ----

Rect Signs::resting_human_face() const {
    const HouseHuman& human = world_.human;
    if (human.is_moving() || !human.spot.piece || human.level != world_.level) return {};
    return {human.actual_feet().x - 13, human.actual_feet().y - 48, 26, 36};
}

Rect Signs::napping_fip() const {
    const HouseFip& fip = world_.fip;
    return fip.is_asleep() ? Rect{fip.actual_feet().x - 20, fip.actual_feet().y - 24, 40, 26} : Rect{};
}

std::vector<Rect> Signs::room_names() const {
    std::vector<Rect> names;
    for (const Room& room : world_.map.plan.rooms) {
        const bool has_name = room.level == world_.level && world_.map.is_open(room);
        if (has_name) names.push_back(name_box(world_.map, room, view_unit()));
    }
    return names;
}

// ---- placing the signs ----

// Returns the best place for a sign: above the piece of furniture or the window where the game begins.
Vec2 Signs::home_of(const Hotspot& spot) const {
    const double unit = view_unit();
    const Piece* piece = world_.map.piece_of(spot);
    const bool is_at_wall = !piece || piece->layer == Piece::Layer::wall;
    if (is_at_wall) return {(spot.cell.x + 0.5) * C, (spot.cell.y + 0.62) * C - Badge::RADIUS * unit};

    if (piece->kind == "armchair") {  // the sign is beside it, because the human may sit there
        const Room& room = *world_.map.plan.room(spot.room);
        const bool is_at_east_wall = spot.cell.x + 1 == room.x + room.w, is_at_west_wall = spot.cell.x == room.x;
        const bool has_eastern_neighbour = std::ranges::any_of(signs_, [&spot](const Sign& other) {
            return other.spot->room == spot.room && other.spot->cell == spot.cell + Cell{1, 0};
        });
        const bool goes_west = is_at_east_wall || (has_eastern_neighbour && !is_at_west_wall);
        return {(spot.cell.x + (goes_west ? -0.15 : 1.15)) * C, (spot.cell.y + 0.2) * C - Badge::RADIUS * unit};
    }
    const double height = piece->layer == Piece::Layer::object ? shape_of(piece->kind).height : 0;
    return {(spot.cell.x + 0.5) * C, (spot.cell.y + 0.25) * C - height - (Badge::RADIUS + 4) * unit};
}

void Signs::keep_in_room(Sign& sign) const {
    const double unit = view_unit();
    const Room& room = *world_.map.plan.room(sign.spot->room);
    const double top = std::min(sign.home.y, (room.y - 0.55) * C + Badge::RADIUS * unit);
    const double bottom = (room.y + room.h) * C - WALL - (Badge::RADIUS + 6) * unit;
    sign.at.x = clamped(sign.at.x, room.x * C + WALL + SIDE * unit, (room.x + room.w) * C - WALL - SIDE * unit);
    sign.at.y = clamped(sign.at.y, top, std::max(top, bottom));
}

// Moves two signs apart if they are too close, and returns whether they were. Moves them sideways if that is allowed
// and shorter, or else up and down.
bool Signs::push_apart(Sign& a, Sign& b, bool may_go_sideways) const {
    const double unit = view_unit();
    const double overlap_x = (2 * SIDE + MIN_GAP) * unit - std::abs(a.at.x - b.at.x);
    const double overlap_y = (TOP + BOTTOM + MIN_GAP) * unit - std::abs(a.at.y - b.at.y);
    if (overlap_x <= TINY || overlap_y <= TINY) return false;
    if (may_go_sideways && overlap_x < overlap_y) {
        Sign &left = b.at.x >= a.at.x ? a : b, &right = &left == &a ? b : a;
        left.at.x -= overlap_x / 2;
        right.at.x += overlap_x / 2;
    } else {
        Sign &upper = b.at.y >= a.at.y ? a : b, &lower = &upper == &a ? b : a;
        upper.at.y -= overlap_y / 2;
        lower.at.y += overlap_y / 2;
    }
    return true;
}

// If the sign covers a part of these areas, moves the sign to the nearest place in its room where it covers none of the
// areas. Returns whether the sign has moved. If there is no such place, the sign stays where it is.
bool Signs::move_away_from(Sign& sign, const std::vector<Rect>& areas) const {
    const auto hides = [&](const Rect& area) {
        const Rect hidden = intersection(area, sign_box(sign));
        return hidden.w > TINY && hidden.h > TINY;
    };
    const Vec2 start = sign.at;
    std::optional<Vec2> nearest;
    for (const Rect& area : areas) {
        if (!hides(area)) continue;
        const Rect box = sign_box(sign);
        const Vec2 to_left{area.x - box.right(), 0}, to_right{area.right() - box.x, 0};
        const Vec2 up{0, area.y - box.bottom()}, down{0, area.bottom() - box.y};
        for (const Vec2 way : {to_left, to_right, up, down}) {
            sign.at = start + way;
            keep_in_room(sign);
            const bool is_nearer = !nearest || distance(start, sign.at) < distance(start, *nearest);
            if (is_nearer && std::ranges::none_of(areas, hides)) nearest = sign.at;
        }
        sign.at = start;
    }
    sign.at = nearest.value_or(start);
    return nearest.has_value();
}

void Signs::place_signs() {
    constexpr int MAX_PASSES = 90;
    constexpr int MAX_SIDEWAYS_PASSES = 30;  // after these passes, signs that still overlap only move up and down
    const Rect face = resting_human_face();
    const uint64_t key = hash_of(world_.level, camera_.scale(), face.empty() ? "" : world_.human.spot.piece->id);
    if (key == places_key_) return;
    places_key_ = key;

    std::vector<Rect> areas_to_avoid = room_names();
    areas_to_avoid.push_back(face);
    std::vector<Sign*> shown;
    for (Sign& sign : signs_) {
        if (!is_shown(sign)) continue;
        sign.at = sign.home = home_of(*sign.spot);
        keep_in_room(sign);
        shown.push_back(&sign);
    }
    std::ranges::sort(shown, {}, [](const Sign* sign) -> const std::string& { return sign->spot->id; });

    bool has_moved = true;
    for (int pass = 0; pass < MAX_PASSES && has_moved; pass++) {
        has_moved = false;
        for (size_t i = 0; i < shown.size(); i++)
            for (size_t j = i + 1; j < shown.size(); j++)
                if (push_apart(*shown[i], *shown[j], pass < MAX_SIDEWAYS_PASSES)) has_moved = true;
        for (Sign* sign : shown) {
            keep_in_room(*sign);
            if (move_away_from(*sign, areas_to_avoid)) has_moved = true;
        }
    }
}

// ---- placing the names ----
// All positions in this section are in view units, measured from the point (0, 0) of the house.

// Returns the areas that a sign's name should keep clear of. The other signs and their names aren't included.
std::vector<Rect> Signs::areas_that_names_avoid() const {
    const double scale = camera_.scale();
    std::vector<Rect> areas;
    const auto add = [&](const Rect& r) {
        if (!r.empty()) areas.push_back({r.x * scale, r.y * scale, r.w * scale, r.h * scale});
    };
    add(resting_human_face());
    add(napping_fip());
    for (const Rect& name : room_names()) add(name);

    // The sign beside the stairs that shows where the human is.
    const Cell stairs = world_.map.stairs();
    const bool is_sign_east_of_stairs = stairs.x == world_.map.plan.room("hall")->x;
    const double sign_x = stairs.x + (is_sign_east_of_stairs ? 1.55 : -0.55), sign_y = stairs.y + 0.55;  // in cells
    areas.push_back({sign_x * C * scale - 22, sign_y * C * scale - 15, 44, 30});
    if (world_.level == 0) {  // the sign above the cat flap
        const Cell flap = world_.map.plan.den_door;
        areas.push_back({(flap.x + 0.5) * C * scale - 26, flap.y * C * scale - 23, 52, 19});
    }
    return areas;
}

// Returns the area for the plate with a sign's name. Tries several places near the sign, and chooses the one where the
// plate covers the least of `areas`.
Rect Signs::best_name_plate(const Sign& sign, const std::vector<Rect>& areas) const {
    const double scale = camera_.scale();
    const Rect house = box_of(world_.map.plan, world_.level);
    const double w = sign.name_width, h = Badge::PLATE_HEIGHT;
    // The places to try for the plate. They are offsets from the sign's middle to the middle of the plate's upper edge.
    const double above = -Badge::RADIUS - h - 2, below = Badge::RADIUS + 8;
    const double shifted = w / 2 - 0.6 * Badge::RADIUS, beside = Badge::RADIUS + 3 + w / 2;
    const Vec2 offsets[] = {{0, above},        {0, below},       {shifted, above},
                            {-shifted, above}, {shifted, below}, {-shifted, below},
                            {beside, -h / 2},  {-beside, -h / 2}, {0, above - h - 3}};

    const Vec2 at = sign.at * scale;
    Rect best;
    double least_hidden = 1e9;
    for (const Vec2 offset : offsets) {
        const double middle = clamped(at.x + offset.x, house.x * scale + w / 2 + 2, house.right() * scale - w / 2 - 2);
        const Rect plate{middle - w / 2, at.y + offset.y, w, h};
        double hidden = 0;
        for (const Rect& other : areas) hidden += area(intersection(plate, other));
        if (hidden < least_hidden) {
            least_hidden = hidden;
            best = plate;
        }
        if (hidden == 0) break;
    }
    return best;
}

void Signs::place_names(Ctx& c, const Hotspot* hidden) {
    const Rect fip = napping_fip();
    const bool has_names = camera_.zoom() >= MIN_ZOOM_FOR_NAMES;
    const uint64_t key = hash_of(places_key_, hidden ? hidden->id : "", has_names, fip.x, fip.y);
    if (key == names_key_) return;
    names_key_ = key;

    const double scale = camera_.scale();
    std::vector<Sign*> named;
    std::vector<Rect> occupied;
    for (Sign& sign : signs_) {
        sign.name_plate = {};
        if (!has_names || !is_shown(sign) || sign.spot == hidden) continue;
        named.push_back(&sign);
        occupied.push_back({sign.at.x * scale - 16, sign.at.y * scale - 16, 32, 37});
    }
    std::ranges::copy(areas_that_names_avoid(), std::back_inserter(occupied));

    std::ranges::sort(named, [](const Sign* a, const Sign* b) {
        return a->at.y != b->at.y ? a->at.y < b->at.y : a->spot->id < b->spot->id;
    });
    c.font = Badge::FONT;
    for (Sign* sign : named) {
        constexpr double PADDING = 6;
        if (sign->name_width == 0) sign->name_width = c.measureText(sign->name).width + 2 * PADDING;
        const Rect plate = best_name_plate(*sign, occupied);
        occupied.push_back(plate);
        const Vec2 at = sign->at * scale;
        sign->name_plate = {plate.x - at.x, plate.y - at.y, plate.w, plate.h};
    }
}

// ---- what the page asks ----

// Updates which games are open. Computing this takes long, because it depends on the human's whole day and on the
// weather. So the results are stored until they may have changed.
void Signs::update_availability() {
    const uint64_t key = world_.change_key();
    if (key == availability_key_) return;
    availability_key_ = key;
    const double now = wall_clock_ms();
    for (Sign& sign : signs_) {
        const Hotspot& spot = *sign.spot;
        sign.availability = availability_in_room(spot.opening_rule, spot.room, now, world_.save);
    }
}

const GameAvailability& Signs::availability_of(const Hotspot& spot) {
    update_availability();
    return std::ranges::find(signs_, &spot, &Sign::spot)->availability;
}

Vec2 Signs::position_of(const Hotspot& spot) {
    place_signs();
    return std::ranges::find(signs_, &spot, &Sign::spot)->at;
}

std::vector<Signs::VisibleSign> Signs::visible_signs() {
    place_signs();
    const double unit = view_unit();
    std::vector<VisibleSign> visible;
    for (const Sign& sign : signs_) {
        if (!is_shown(sign)) continue;
        const Rect& plate = sign.name_plate;
        Rect plate_in_house{sign.at.x + plate.x * unit, sign.at.y + plate.y * unit, plate.w * unit, plate.h * unit};
        if (plate.empty()) plate_in_house = {};
        visible.push_back({.spot = sign.spot,
                           .at = sign.at,
                           .home = sign.home,
                           .is_moved = distance(sign.at, sign.home) > MAX_DRIFT * unit,
                           .box = sign_box(sign),
                           .name_plate = plate_in_house});
    }
    return visible;
}

const Hotspot* Signs::sign_at(Vec2 finger) {
    place_signs();
    const Hotspot* nearest = nullptr;
    double nearest_distance = MAX_TAP_DISTANCE;
    for (const Sign& sign : signs_) {
        if (!is_shown(sign)) continue;
        const double away = distance(camera_.to_view(sign.at), finger);
        if (away >= nearest_distance) continue;
        nearest_distance = away;
        nearest = sign.spot;
    }
    return nearest;
}

// ---- drawing ----

// Returns the opacity of a sign: 1, or less if the sign is close to the Fip's face and would hide it.
double Signs::opacity_of(const Sign& sign) const {
    constexpr double MIN_OPACITY = 0.4;
    constexpr double FACE_RADIUS = 6, FADE_DISTANCE = 12;  // in view units
    const double face_height = world_.fip.is_asleep() ? 12 : 24;
    // The position of the Fip's face, measured from the sign's middle, in view units.
    const Vec2 face = (world_.fip.shown_feet.at - Vec2{0, face_height} - sign.at) * camera_.scale();
    const auto distance_to = [face](const Rect& r) {
        return distance(face, {std::clamp(face.x, r.x, r.right()), std::clamp(face.y, r.y, r.bottom())});
    };
    constexpr double R = Badge::RADIUS;
    double nearest = distance_to({-R, -R, 2 * R, 2 * R});
    if (!sign.name_plate.empty()) nearest = std::min(nearest, distance_to(sign.name_plate));
    return lerp(MIN_OPACITY, 1, smoothstep((nearest - FACE_RADIUS) / FADE_DISTANCE));
}

void Signs::draw(Ctx& c, const Hotspot* hidden) {
    update_availability();
    place_signs();
    place_names(c, hidden);
    std::vector<const Sign*> shown;
    for (const Sign& sign : signs_)
        if (is_shown(sign) && sign.spot != hidden) shown.push_back(&sign);
    std::ranges::sort(shown, {}, [](const Sign* sign) { return sign->at.y; });  // lower signs are in front
    for (const Sign* sign : shown) draw_sign(c, *sign);
}

void Signs::draw_sign(Ctx& c, const Sign& sign) const {
    const double unit = view_unit();
    const auto kept = c.scoped_save();
    c.translate(sign.at.x, sign.at.y);
    c.scale(unit);
    const double bob = 2.5 * std::sin(2.4 * world_.t + sign.spot->cell.x);
    c.translate(0, bob);
    const Vec2 home = (sign.home - sign.at) * (1 / unit);
    if (home.length() > MAX_DRIFT) paint_leader_line(c, {0, 0}, home);

    const bool has_name = !sign.name_plate.empty();
    const Badge badge{.open = sign.availability.open(),
                      .opening_icon = sign.availability.opening_icon,
                      .name = has_name ? sign.name : std::string_view(),
                      .plate = sign.name_plate};
    c.globalAlpha = float(opacity_of(sign));
    const double plate_x = snapped(badge.plate.x, 0.25), plate_y = snapped(badge.plate.y, 0.25);
    const uint64_t key = hash_of("house badge", sign.spot->id, badge.open, badge.opening_icon, plate_x, plate_y);
    c.draw_cached(key, [&] { paint_badge(c, badge); });
}

}  // namespace tuft::house
