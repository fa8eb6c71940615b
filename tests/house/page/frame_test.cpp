#include "house/page/frame.h"

#include "house/simulation/visit.h"
#include "platform/rendered.h"

namespace tuft::house {
namespace {

constexpr double C = CELL_SIZE;

class FrameTest : public RenderedTest {
protected:
    FrameTest() {
        camera.set_limits({.view_size = {100, 100}, .world = {-200, -200, 3000, 3000}, .min_zoom = 0.1, .max_zoom = 4});
    }
    Image picture(const std::vector<Figure>& figures) {
        for (int i = 0; i < 30; i++) {  // after half a second, everything has been painted
            c.begin(1);
            frame.draw(c, {100, 100}, figures);
            c.end();
        }
        return render(c.commands());
    }
    // Returns the number of red pixels.
    int count_red(const std::vector<Figure>& figures) {
        const Image image = picture(figures);
        int count = 0;
        for (int y = 0; y < 100; y++)
            for (int x = 0; x < 100; x++) count += near(image, x, y, "#ff0000", 40) ? 1 : 0;
        return count;
    }

    Visit visit{12 * 60, 1};
    Camera camera;
    Frame frame{visit.world, camera};
    Ctx c;
};

TEST_F(FrameTest, FiguresAreBehindSomeFurnitureAndInFrontOfOther) {
    const Room& room = *visit.world.map.plan.room("lounge");
    const Piece& sofa = *std::ranges::find(room.furniture, "sofa", &Piece::kind);
    const Vec2 middle{(sofa.x + 0.5 * sofa.w) * C, (sofa.y + 0.5 * sofa.h) * C};
    camera.centre_on(middle);
    // A red square of 40 × 40 units in the middle of the sofa.
    const auto draw_square = [=](Ctx& c) {
        c.fillStyle = "#ff0000";
        c.fillRect(middle.x - 20, middle.y - 20, 40, 40);
    };
    const Vec2 feet_in_front{middle.x / C, sofa.y + sofa.h + 0.2}, feet_behind{middle.x / C, sofa.y - 0.2};
    const int in_front = count_red({{.feet = feet_in_front, .draw = draw_square}});
    const int behind = count_red({{.feet = feet_behind, .draw = draw_square}});
    EXPECT_GT(in_front, 1400);
    EXPECT_LT(behind, 0.5 * in_front);
    EXPECT_EQ(count_red({{.feet = feet_behind, .draw = draw_square, .on_top_of = &sofa}}), in_front);
    EXPECT_GT(count_red({{.feet = feet_behind, .draw = draw_square, .inside = &sofa}}), behind);
}

TEST_F(FrameTest, AClosedRoomLooksTheSameWithAFigureInIt) {
    const std::vector<Room>& rooms = visit.world.map.plan.rooms;
    const auto closed = std::ranges::find_if(rooms, [&](const Room& room) { return !visit.world.map.is_open(room); });
    ASSERT_NE(closed, rooms.end());
    const Room& room = *closed;
    const std::vector<Figure> invisible{{.feet = {room.x + 1.5, room.y + 1.5}, .draw = [](Ctx&) {}}};
    for (double x = room.x * C; x < (room.x + room.w) * C; x += 100) {
        camera.centre_on({x + 50, room.y * C - 10});
        const Image empty = picture({}), with_figure = picture(invisible);
        for (int y = 0; y < 100; y++)
            for (int at = 0; at < 100; at++)
                ASSERT_EQ(pixel(with_figure, at, y), pixel(empty, at, y)) << x + at << " " << y;
    }
}

}  // namespace
}  // namespace tuft::house
