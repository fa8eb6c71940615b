// Draws things on a floor that is seen from above and in front. The things are drawn from back to front, so that each
// one covers those behind it.
//
//     DepthSorter things;
//     things.add(table.front, [&] { paint_table(c, table); });
//     things.add(fip.feet.y, [&] { paint_fip(c, fip); });
//     things.paint();
#pragma once
#include <algorithm>
#include <functional>
#include <vector>

namespace tuft {

class DepthSorter {
public:
    // Adds a thing that stands at `y`. The larger `y` is, the nearer the thing is to the viewer.
    void add(double y, std::function<void()> paint) { things_.push_back({y, std::move(paint)}); }
    // Paints all things. Those with the same y are painted in the order in which they were added.
    void paint() {
        std::ranges::stable_sort(things_, {}, &Thing::y);
        for (const Thing& thing : things_) thing.paint();
    }

private:
    struct Thing {
        double y;
        std::function<void()> paint;
    };
    std::vector<Thing> things_;
};

}  // namespace tuft
