/*
 * Builds the list of parts that make up the background of one floor. Each small builder wraps a
 * painter in a BackgroundPart, together with its bounds, its cost and whether it depends on the
 * sky; nothing is painted until the caller runs these closures. background_parts() picks the rooms
 * of the level and adds their parts from back to front, so a later part covers an earlier one. The
 * closures keep references to the map, its plan and its rooms, so the plan's lists mustn't change
 * while the parts are in use.
 */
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
namespace {

bool hangs_on_wall(const Piece& piece) { return piece.layer == Piece::Layer::wall; }
// Pieces that stand on the floor fail both this test and hangs_on_wall(), so no part of the
// background contains them.
bool is_part_of_floor(const Piece& piece) { return !stands_on_floor(piece) && !hangs_on_wall(piece); }

void paint_furniture_if(Ctx& c, const HouseMap& map, const Room& room, bool (*is_wanted)(const Piece&)) {
    for (const Piece& piece : room.furniture)
        if (is_wanted(piece)) paint_piece(c, piece, {.room = &room, .seed = map.plan.seed});
}

// ---- Parts of one room

BackgroundPart floor_and_wallpaper(const HouseMap& map, const Room& room) {
    // The captured references lead to the caller's map and room, not to the parameters, so the
    // closure stays valid after this function returns.
    const auto paint = [&map, &room](Ctx& c, const SkyState&) {
        paint_floor(c, room);
        // The rug is optional. It goes below the furniture that belongs to the floor, and the wall
        // face then covers whatever reaches up into it.
        if (const auto& rug = map.decor.in_room(room).rug) paint_rug(c, room, *rug);
        paint_furniture_if(c, map, room, is_part_of_floor);
        paint_wall_face(c, room);
    };
    return {.paint = paint, .bounds = box_of(room), .paint_cost = 5};
}

// The snow is separate from the lawn, so that a change of the sky doesn't force the floor to be
// painted again.
BackgroundPart snow_on_lawn(const Room& garden) {
    const auto paint = [&garden](Ctx& c, const SkyState& sky) { paint_lying_snow(c, garden, sky.weather.snow_cover); };
    return {.paint = paint, .bounds = box_of(garden), .paint_cost = 5, .depends_on_sky = true};
}

BackgroundPart fence(const Room& garden) {
    const auto paint = [&garden](Ctx& c, const SkyState&) { paint_fence(c, garden); };
    // The margin of 30 leaves room for what sticks out beyond the edge of the garden. The snow on
    // the fence needs the same margin.
    return {.paint = paint, .bounds = box_of(garden).expanded(30), .paint_cost = 3};
}

BackgroundPart snow_on_fence(const Room& garden) {
    const auto paint = [&garden](Ctx& c, const SkyState& sky) {
        paint_snow_on_fence(c, garden, sky.weather.snow_cover);
    };
    return {.paint = paint, .bounds = box_of(garden).expanded(30), .depends_on_sky = true};
}

BackgroundPart things_on_wall(const HouseMap& map, const Room& room) {
    const auto paint = [&map, &room](Ctx& c, const SkyState&) {
        paint_furniture_if(c, map, room, hangs_on_wall);
        paint_wall_decor(c, room, map.decor.in_room(room));
    };
    const Rect box = box_of(room);
    // The strip is 60 high, with the top edge of the room in its middle. A room that starts at y =
    // 100 gets a strip from 70 to 130.
    return {.paint = paint, .bounds = {box.x, box.y - 30, box.w, 60}};
}

// ---- Parts of a whole floor

BackgroundPart outside(const HouseMap& map, int level) {
    // The level is captured by value, because the parameter is gone by the time the closure runs.
    const auto paint = [&map, level](Ctx& c, const SkyState&) { paint_outside(c, map, level); };
    return {.paint = paint, .bounds = box_of(map.plan, level).expanded(60)};
}

BackgroundPart sunlight(const HousePlan& plan, int level) {
    const auto paint = [&plan, level](Ctx& c, const SkyState& sky) { paint_sunlight(c, plan, level, sky); };
    return {.paint = paint, .bounds = box_of(plan, level), .depends_on_sky = true};
}

BackgroundPart walls(const HouseMap& map, int level) {
    const auto paint = [&map, level](Ctx& c, const SkyState&) { paint_walls(c, map, level); };
    return {.paint = paint, .bounds = box_of(map.plan, level).expanded(30), .paint_cost = 5};
}

using WindowPainter = void (*)(Ctx& c, const Window& window, const SkyState& sky);

// Serves both layers of the windows: `paint_one` decides whether a part shows the frames with the
// sky, or the panes with the curtains.
BackgroundPart windows(const HousePlan& plan, int level, WindowPainter paint_one) {
    const auto paint = [&plan, level, paint_one](Ctx& c, const SkyState& sky) {
        // A window has no level of its own here, so it is looked up through its room. That room
        // must exist in the plan, as the result is dereferenced directly.
        for (const Window& window : plan.windows)
            if (plan.room(window.room)->level == level) paint_one(c, window, sky);
    };
    return {.paint = paint, .bounds = box_of(plan, level).expanded(30), .depends_on_sky = true};
}

}  // namespace

std::vector<BackgroundPart> background_parts(const HouseMap& map, int level) {
    const HousePlan& plan = map.plan;
    // These pointers lead into plan.rooms rather than to copies, because the closures go on using
    // the rooms after this function ends.
    std::vector<const Room*> rooms;
    for (const Room& room : plan.rooms)
        if (room.level == level) rooms.push_back(&room);

    std::vector<BackgroundPart> parts;
    parts.push_back(outside(map, level));
    for (const Room* room : rooms) parts.push_back(floor_and_wallpaper(map, *room));
    // The sunlight follows the floors of all rooms, so that no floor painted later can cover it.
    parts.push_back(sunlight(plan, level));
    for (const Room* room : rooms) {
        if (!room->is_outdoor) continue;
        parts.push_back(snow_on_lawn(*room));
        parts.push_back(fence(*room));
        parts.push_back(snow_on_fence(*room));
    }
    parts.push_back(walls(map, level));
    for (const Room* room : rooms) parts.push_back(things_on_wall(map, *room));

    // The windows are split into two parts, so that the moving sky can be drawn between them:
    // above the still sky, but behind panes and curtains.
    BackgroundPart frames_and_sky = windows(plan, level, paint_frame_and_sky);
    frames_and_sky.draw_moving = [&plan, level](Ctx& c, const SkyState& sky, const Rect& visible, double t) {
        draw_moving_sky(c, plan, level, visible, sky, t);
    };
    parts.push_back(std::move(frames_and_sky));
    BackgroundPart panes_and_curtains = windows(plan, level, paint_panes_and_curtains);
    panes_and_curtains.paint_cost = 2;
    parts.push_back(std::move(panes_and_curtains));
    return parts;
}

}  // namespace tuft::house
