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

constexpr double C = CELL_SIZE, EDGE = WALL_THICKNESS / 2;
// In screen units, k of the house's each
constexpr double REACH = 26;                // around a sign: so far a finger may miss it
constexpr double ASIDE = Badge::RADIUS + 3, UP = Badge::RADIUS + 3, DOWN = Badge::RADIUS + 7, GAP = 6;
constexpr double PLATES_FROM = 0.8;         // zoom from which names are shown
constexpr double MOVED = 9;                 // a sign that is farther from its place than this points at it

double clamped(double v, double low, double high) { return std::max(low, std::min(high, v)); }

}  // namespace

Signs::Signs(const HouseWorld& world, const Camera& camera) : world_(world), camera_(camera) {
    for (const Hotspot& spot : world.map.plan.hotspots) signs_.push_back({.spot = &spot, .name = in_mode(*find_game_info(spot.game), spot.mode).name});
}

Vec2 Signs::home_of(const Hotspot& spot) const {
    const double k = 1 / camera_.scale();
    const Piece* piece = world_.map.piece_of(spot);
    if (!piece || piece->layer == Piece::Layer::wall) return {(spot.cell.x + 0.5) * C, (spot.cell.y + 0.62) * C - Badge::RADIUS * k};
    if (piece->kind == "armchair") {  // beside it, in the room: somebody may sit there
        const Room& room = *world_.map.plan.room(spot.room);
        const bool wall = spot.cell.x + 1 == room.x + room.w, other_wall = spot.cell.x == room.x;
        const bool taken = std::ranges::any_of(signs_, [&spot](const Sign& other) { return other.spot->room == spot.room && other.spot->cell == spot.cell + Cell{1, 0}; });
        return {(spot.cell.x + (wall || (taken && !other_wall) ? -0.15 : 1.15)) * C, (spot.cell.y + 0.2) * C - Badge::RADIUS * k};
    }
    const double lift = piece->layer == Piece::Layer::object ? shape_of(piece->kind).height : 0;
    return {(spot.cell.x + 0.5) * C, (spot.cell.y + 0.25) * C - lift - (Badge::RADIUS + 4) * k};
}

void Signs::keep_in_room(Sign& sign) const {
    const double k = 1 / camera_.scale();
    const Room& room = *world_.map.plan.room(sign.spot->room);
    const double top = std::min(sign.home.y, (room.y - 0.55) * C + Badge::RADIUS * k), bottom = (room.y + room.h) * C - EDGE - (Badge::RADIUS + 6) * k;
    sign.at.x = clamped(sign.at.x, room.x * C + EDGE + ASIDE * k, (room.x + room.w) * C - EDGE - ASIDE * k);
    sign.at.y = clamped(sign.at.y, top, std::max(top, bottom));
}

// Of the human who stays where they are, in the house's units; else empty. Nobody's face is hidden for long.
Rect Signs::resting_face() const {
    const HouseHuman& human = world_.human;
    if (human.is_moving() || !human.spot.piece || human.level != world_.level) return {};
    return {human.actual_feet().x - 13, human.actual_feet().y - 48, 26, 36};
}

// Of the Fip that naps.
Rect Signs::napper() const {
    const HouseFip& fip = world_.fip;
    return fip.is_asleep() ? Rect{fip.actual_feet().x - 20, fip.actual_feet().y - 24, 40, 26} : Rect{};
}

// Moves it off what it hides of these parts, by the shortest way that its room has. False: it hides nothing, or there is no such way.
bool Signs::clear(Sign& sign, const std::vector<Rect>& parts) const {
    const double k = 1 / camera_.scale();
    const auto box = [&] { return Rect{sign.at.x - ASIDE * k, sign.at.y - UP * k, 2 * ASIDE * k, (UP + DOWN) * k}; };
    const auto hides = [&](const Rect& part) {
        const Rect both = intersection(part, box());
        return both.w > 1e-9 && both.h > 1e-9;
    };
    const Vec2 before = sign.at;
    std::optional<Vec2> nearest;
    for (const Rect& part : parts) {
        if (!hides(part)) continue;
        const Rect now = box();
        for (const Vec2 way : {Vec2{part.x - now.right(), 0}, {part.right() - now.x, 0}, {0, part.y - now.bottom()}, {0, part.bottom() - now.y}}) {
            sign.at = before + way;
            keep_in_room(sign);
            if (std::ranges::none_of(parts, hides) && (!nearest || distance(before, sign.at) < distance(before, *nearest))) nearest = sign.at;
        }
        sign.at = before;
    }
    sign.at = nearest.value_or(before);
    return nearest.has_value();
}

// What is written on this floor.
std::vector<Rect> Signs::room_names() const {
    std::vector<Rect> names;
    for (const Room& room : world_.map.plan.rooms)
        if (room.level == world_.level && world_.map.is_open(room)) names.push_back(name_box(world_.map, room, 1 / camera_.scale()));
    return names;
}

// Signs that would hide one another, a face or a room's name are pushed apart, each within its own room.
void Signs::place() {
    const Rect face = resting_face();
    const uint64_t right_for = hash_of(world_.level, camera_.scale(), face.empty() ? "" : world_.human.spot.piece->id);
    if (std::exchange(placed_, right_for) == right_for) return;
    const double k = 1 / camera_.scale();
    std::vector<Rect> kept_free = room_names();
    kept_free.push_back(face);
    std::vector<Sign*> all;
    for (Sign& sign : signs_) {
        if (!shown(sign)) continue;
        sign.at = sign.home = home_of(*sign.spot);
        keep_in_room(sign);
        all.push_back(&sign);
    }
    std::ranges::sort(all, {}, [](const Sign* sign) -> const std::string& { return sign->spot->id; });
    bool apart = false;
    for (int pass = 0; pass < 90 && !apart; pass++) {
        apart = true;
        for (size_t i = 0; i < all.size(); i++)
            for (size_t j = i + 1; j < all.size(); j++) {
                Vec2 &a = all[i]->at, &b = all[j]->at;
                const double x = (2 * ASIDE + GAP) * k - std::abs(a.x - b.x), y = (UP + DOWN + GAP) * k - std::abs(a.y - b.y);
                if (x <= 1e-9 || y <= 1e-9) continue;
                apart = false;
                // Sideways where that is the shorter way, at first; then always up and down.
                if (pass < 30 && x < y) (b.x >= a.x ? a : b).x -= x / 2, (b.x >= a.x ? b : a).x += x / 2;
                else (b.y >= a.y ? a : b).y -= y / 2, (b.y >= a.y ? b : a).y += y / 2;
            }
        for (Sign* sign : all) {
            keep_in_room(*sign);
            apart &= !clear(*sign, kept_free);
        }
    }
}

// Each name stands where it hides no sign and no other name, or as little of them as can be.
void Signs::place_plates(Ctx& c, const Hotspot* without) {
    const Rect naps = napper();
    const uint64_t right_for = hash_of(placed_, without ? without->id : "", camera_.zoom() >= PLATES_FROM, naps.x, naps.y);
    if (std::exchange(named_, right_for) == right_for) return;
    const double k = camera_.scale();  // all of it in screen units
    std::vector<Sign*> all;
    std::vector<Rect> taken;
    for (Sign& sign : signs_) {
        sign.plate = {};
        if (!shown(sign) || sign.spot == without || camera_.zoom() < PLATES_FROM) continue;
        all.push_back(&sign);
        taken.push_back({sign.at.x * k - 16, sign.at.y * k - 16, 32, 37});
    }
    const auto keep_free = [&](const Rect& r) {
        if (!r.empty()) taken.push_back({r.x * k, r.y * k, r.w * k, r.h * k});
    };
    keep_free(resting_face());
    keep_free(naps);
    for (const Rect& name : room_names()) keep_free(name);
    const Cell stairs = world_.map.stairs();  // beside them one reads where the human is
    taken.push_back({(stairs.x + (stairs.x == world_.map.plan.room("hall")->x ? 1.55 : -0.55)) * C * k - 22, (stairs.y + 0.55) * C * k - 15, 44, 30});
    if (world_.level == 0) {                  // the way to the den
        const Cell flap = world_.map.plan.den_door;
        taken.push_back({(flap.x + 0.5) * C * k - 26, flap.y * C * k - 23, 52, 19});
    }
    std::ranges::sort(all, [](const Sign* a, const Sign* b) { return a->at.y != b->at.y ? a->at.y < b->at.y : a->spot->id < b->spot->id; });
    const Rect house = box_of(world_.map.plan, world_.level);
    c.font = Badge::FONT;
    for (Sign* sign : all) {
        if (sign->wide == 0) sign->wide = c.measureText(sign->name).width + 12;
        const double w = sign->wide, h = Badge::PLATE_HEIGHT, r = Badge::RADIUS, up = -r - h - 2, down = r + 8, slide = w / 2 - 0.6 * r, beside = r + 3 + w / 2;
        const Vec2 at = sign->at * k;
        double least = 1e9;
        for (const Vec2 by : {Vec2{0, up}, {0, down}, {slide, up}, {-slide, up}, {slide, down}, {-slide, down}, {beside, -h / 2}, {-beside, -h / 2}, {0, up - h - 3}}) {
            const double middle = clamped(at.x + by.x, house.x * k + w / 2 + 2, house.right() * k - w / 2 - 2);
            const Rect plate{middle - w / 2, at.y + by.y, w, h};
            double hidden = 0;
            for (const Rect& other : taken) {
                const Rect both = intersection(plate, other);
                hidden += both.w * both.h;
            }
            if (hidden < least) least = hidden, sign->plate = plate;
            if (hidden == 0) break;
        }
        taken.push_back(sign->plate);
        sign->plate.x -= at.x;
        sign->plate.y -= at.y;
    }
}

// Gates look at the whole day of the human and the weather: they are asked once for each moment.
void Signs::ask_gates() {
    if (std::exchange(change_key_, world_.change_key()) == world_.change_key()) return;
    for (Sign& sign : signs_) {
        const Hotspot& spot = *sign.spot;
        sign.gate = gate_in_room(spot.gate, spot.room, wall_ms(), world_.save);
    }
}

const GateState& Signs::gate_state(const Hotspot& spot) {
    ask_gates();
    return std::ranges::find(signs_, &spot, &Sign::spot)->gate;
}

Vec2 Signs::position_of(const Hotspot& spot) {
    place();
    return std::ranges::find(signs_, &spot, &Sign::spot)->at;
}

std::vector<Signs::VisibleSign> Signs::visible_signs() {
    place();
    const double k = 1 / camera_.scale();
    std::vector<VisibleSign> all;
    for (const Sign& sign : signs_) {
        if (!shown(sign)) continue;
        const Rect& plate = sign.plate;
        all.push_back({sign.spot, sign.at, sign.home, distance(sign.at, sign.home) > MOVED * k,
                       {sign.at.x - ASIDE * k, sign.at.y - UP * k, 2 * ASIDE * k, (UP + DOWN) * k},
                       plate.empty() ? Rect{} : Rect{sign.at.x + plate.x * k, sign.at.y + plate.y * k, plate.w * k, plate.h * k}});
    }
    return all;
}

const Hotspot* Signs::sign_at(Vec2 finger) {
    place();
    const Hotspot* nearest = nullptr;
    double best = REACH;
    for (const Sign& sign : signs_) {
        if (!shown(sign)) continue;
        if (const double away = distance(camera_.to_view(sign.at), finger); away < best) best = away, nearest = sign.spot;
    }
    return nearest;
}

// A sign lets one see the Fip's face through it.
double Signs::strength(const Sign& sign) const {
    constexpr double LEAST = 0.4, FADES = 12;
    const double face_height = world_.fip.is_asleep() ? 12 : 24;
    const Vec2 face = (world_.fip.shown_feet.at - Vec2{0, face_height} - sign.at) * camera_.scale();
    const auto away = [face](const Rect& r) { return distance(face, {std::clamp(face.x, r.x, r.right()), std::clamp(face.y, r.y, r.bottom())}); };
    constexpr double R = Badge::RADIUS;
    const double nearest = std::min(away({-R, -R, 2 * R, 2 * R}), sign.plate.empty() ? 1e9 : away(sign.plate));
    return lerp(LEAST, 1, smoothstep((nearest - 6) / FADES));
}

void Signs::draw(Ctx& c, const Hotspot* without) {
    ask_gates();
    place();
    place_plates(c, without);
    const double k = 1 / camera_.scale();
    std::vector<const Sign*> all;
    for (const Sign& sign : signs_)
        if (shown(sign) && sign.spot != without) all.push_back(&sign);
    std::ranges::sort(all, {}, [](const Sign* sign) { return sign->at.y; });  // lower ones lie over higher ones
    for (const Sign* sign : all) {
        const auto kept = c.scoped_save();
        c.translate(sign->at.x, sign->at.y);
        c.scale(k);
        c.translate(0, 2.5 * std::sin(2.4 * world_.t + sign->spot->cell.x));
        if (const Vec2 home = (sign->home - sign->at) * (1 / k); home.length() > MOVED) paint_leader_line(c, {0, 0}, home);
        const bool named = !sign->plate.empty();
        const Badge badge{sign->gate.open(), sign->gate.hint, named ? sign->name : std::string_view(), sign->plate};
        c.globalAlpha = float(strength(*sign));
        const double plate_x = snapped(badge.plate.x, 0.25), plate_y = snapped(badge.plate.y, 0.25);
        const uint64_t key = hash_of("house badge", sign->spot->id, badge.open, badge.hint_icon, plate_x, plate_y);
        c.draw_cached(key, [&] { paint_badge(c, badge); });
    }
}

}  // namespace tuft::house
