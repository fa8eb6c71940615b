// Tests of Frame, which draws the house with the Fip and the human in it.
#include "house/page/frame.h"

#include "house/simulation/visit.h"
#include "platform/rendered.h"

namespace tuft::house {
namespace {

constexpr double C = CELL_SIZE;  // units
constexpr int SIZE = 100;  // width and height of the pictures, in pixels

class FrameTest : public RenderedTest {
protected:
    FrameTest() {
        const Rect world{-200, -200, 3000, 3000};  // larger than any house
        camera.set_limits({.view_size = {SIZE, SIZE}, .world = world, .min_zoom = 0.1, .max_zoom = 4});
    }
    // Returns a picture of the house with these figures in it.
    Image picture(const std::vector<Figure>& figures) {
        constexpr int FRAMES = 30;  // the house is painted bit by bit, and complete after half a second
        for (int i = 0; i < FRAMES; i++) {
            c.begin(1);
            frame.draw(c, {SIZE, SIZE}, figures);
            c.end();
        }
        return render(c.commands());
    }
    // Returns the number of red pixels in the picture.
    int count_red(const Figure& figure) {
        const Image image = picture({figure});
        int count = 0;
        for (int y = 0; y < SIZE; y++)
            for (int x = 0; x < SIZE; x++)
                if (near(image, x, y, "#ff0000", 40)) count++;
        return count;
    }

    Visit visit{clock_time(12), 1};
    Camera camera;
    Frame frame{visit.world, camera};
    Ctx c;
};

// A red square takes the place of the Fip or the human. It is always drawn over the middle of the sofa, whether the
// figure's feet are in front of the sofa or behind it. Only the feet decide how much of the square the sofa hides.
TEST_F(FrameTest, FurnitureHidesFiguresBehindIt) {
    constexpr double SIDE = 40;  // of the square, in units and in pixels
    const Room& lounge = *visit.world.map.plan.room("lounge");
    const Piece& sofa = *std::ranges::find(lounge.furniture, "sofa", &Piece::kind);
    const Vec2 middle{(sofa.x + 0.5 * sofa.w) * C, (sofa.y + 0.5 * sofa.h) * C};
    camera.centre_on(middle);
    const auto draw_square = [=](Ctx& c) {
        c.fillStyle = "#ff0000";
        c.fillRect(middle.x - SIDE / 2, middle.y - SIDE / 2, SIDE, SIDE);
    };
    const double middle_column = middle.x / C;
    const Vec2 feet_in_front{middle_column, sofa.y + sofa.h + 0.2}, feet_behind{middle_column, sofa.y - 0.2};
    const int red_in_front = count_red({.feet = feet_in_front, .draw = draw_square});
    const int red_behind = count_red({.feet = feet_behind, .draw = draw_square});
    EXPECT_GT(red_in_front, 0.875 * SIDE * SIDE) << "almost the whole square has to be visible";
    EXPECT_LT(red_behind, 0.5 * red_in_front);
    EXPECT_EQ(count_red({.feet = feet_behind, .draw = draw_square, .on_top_of = &sofa}), red_in_front);
    EXPECT_GT(count_red({.feet = feet_behind, .draw = draw_square, .inside = &sofa}), red_behind);
}

TEST_F(FrameTest, AClosedRoomLooksTheSameWithAFigureInIt) {
    const HouseMap& map = visit.world.map;
    const auto closed = std::ranges::find_if(map.plan.rooms, [&](const Room& room) { return !map.is_open(room); });
    ASSERT_NE(closed, map.plan.rooms.end());
    const Room& room = *closed;
    const Figure invisible{.feet = {room.x + 1.5, room.y + 1.5}, .draw = [](Ctx&) {}};
    // In a closed room, furniture that rises above the north edge is cut off there, with or without a figure in the
    // room. Compare pictures along that edge, from west to east.
    const double north_edge = room.y * C, east_edge = (room.x + room.w) * C;
    for (double left = room.x * C; left < east_edge; left += SIZE) {
        camera.centre_on({left + SIZE / 2, north_edge - 10});
        const Image without_figure = picture({}), with_figure = picture({invisible});
        for (int y = 0; y < SIZE; y++)
            for (int x = 0; x < SIZE; x++)
                ASSERT_EQ(pixel(with_figure, x, y), pixel(without_figure, x, y)) << left + x << " " << y;
    }
}

}  // namespace
}  // namespace tuft::house
