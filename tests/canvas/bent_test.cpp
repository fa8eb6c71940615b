// Pictures that bend.
#include <cmath>

#include "platform/scene.h"
#include "support.h"

namespace tuft {
namespace {

class BentTest : public Scene {
protected:
    Ctx c;
};

TEST_F(BentTest, APictureGoesWhereItsPointsAreLedAndStaysInTheClip) {
    c.begin(2);
    c.translate(7, 7);
    const Picture bar = c.record([](Ctx& r) {
        r.setTransform();
        r.fillStyle = "#ff0000";
        for (int x = 0; x < 60; x += 10) r.fillRect(x, 0, 10, 10);
    });
    const auto drawn = [&] {
        c.end();
        return shown(c.commands());
    };
    const auto hang = [](std::span<Vec2> points) {  // what lies beyond 30 hangs down
        for (Vec2& p : points)
            if (p.x > 30) p = {30 - p.y, p.x - 30};
    };
    c.begin(1);  // at another scale, and twice as large
    c.scale(2);
    c.drawBent(bar, hang);
    Image image = drawn();
    EXPECT_TRUE(near(image, 20, 10, "#ff0000"));
    EXPECT_TRUE(near(image, 50, 50, "#ff0000"));
    EXPECT_TRUE(near(image, 80, 10, "#ffffff"));

    c.begin(1);
    c.beginPath();
    c.rect(0, 0, 30, 100);
    c.clip();
    c.globalAlpha = 0.5;
    c.drawBent(bar, [](std::span<Vec2>) {});
    image = drawn();
    EXPECT_TRUE(near(image, 20, 5, "#ff8080"));
    EXPECT_TRUE(near(image, 40, 5, "#ffffff"));

    c.begin(1);
    c.drawBent(bar, [](std::span<Vec2> points) { points[3].x = NAN; });
    c.drawBent({}, hang);
    EXPECT_TRUE(c.commands().vertices.empty());
}

}  // namespace
}  // namespace tuft
