#include "house/art/background.h"

#include "house/art/decor.h"
#include "house/art/furniture.h"
#include "house/art/light.h"
#include "house/art/rooms.h"
#include "house/art/rugs.h"
#include "house/art/walls.h"
#include "house/art/weather.h"
#include "house/art/windows.h"

namespace tuft::house {

// What belongs to a room and doesn't stand: on its wall, or on its floor.
static void paint_flat(Ctx& c, const HouseMap& map, const Room& room, bool on_wall) {
    for (const Piece& piece : room.furniture)
        if (!stands(piece) && (piece.layer == Piece::Layer::wall) == on_wall) paint_piece(c, piece, {.room = &room, .seed = map.plan.seed});
}

std::vector<BackgroundPart> background_parts(const HouseMap& map, int level) {
    std::vector<BackgroundPart> all;
    const HousePlan& plan = map.plan;
    const Rect whole = box_of(plan, level);
    const auto rooms = [&](auto&& add) {
        for (const Room& room : plan.rooms)
            if (room.level == level) add(room);
    };
    all.push_back({[&map, level](Ctx& c, const SkyState&) { paint_outside(c, map, level); }, whole.expanded(60)});
    rooms([&](const Room& room) {
        const auto floor = [&](Ctx& c, const SkyState&) {
            paint_floor(c, room);
            if (const auto& rug = map.decor.in_room(room).rug) paint_rug(c, room, *rug);
            paint_flat(c, map, room, false);
            paint_wall_face(c, room);
        };
        all.push_back({floor, box_of(room), 5});
    });
    all.push_back({[&plan, level](Ctx& c, const SkyState& sky) { paint_sunlight(c, plan, level, sky); }, whole, 1, true});
    rooms([&](const Room& room) {
        if (!room.is_outdoor) return;
        all.push_back({[&room](Ctx& c, const SkyState& sky) { paint_lying_snow(c, room, sky.weather.snow_cover); }, box_of(room), 5, true});
        all.push_back({[&room](Ctx& c, const SkyState&) { paint_fence(c, room); }, box_of(room).expanded(30), 3});
        all.push_back({[&room](Ctx& c, const SkyState& sky) { paint_snow_on_fence(c, room, sky.weather.snow_cover); }, box_of(room).expanded(30), 1, true});
    });
    all.push_back({[&map, level](Ctx& c, const SkyState&) { paint_walls(c, map, level); }, whole.expanded(30), 5});
    rooms([&](const Room& room) {
        const auto hung = [&](Ctx& c, const SkyState&) {
            paint_flat(c, map, room, true);
            paint_wall_decor(c, room, map.decor.in_room(room));
        };
        all.push_back({hung, {box_of(room).x, box_of(room).y - 30, box_of(room).w, 60}});
    });
    const auto windows = [&plan, level](auto paint) {
        return [&plan, level, paint](Ctx& c, const SkyState& sky) {
            for (const Window& window : plan.windows)
                if (plan.room(window.room)->level == level) paint(c, window, sky);
        };
    };
    const auto moves = [&plan, level](Ctx& c, const SkyState& sky, const Rect& seen, double t) { draw_moving_sky(c, plan, level, seen, sky, t); };
    all.push_back({windows(paint_behind), whole.expanded(30), 1, true, moves});
    all.push_back({windows(paint_window), whole.expanded(30), 2, true});
    return all;
}

}  // namespace tuft::house
