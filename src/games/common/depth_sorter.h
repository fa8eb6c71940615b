// Draws things on a floor that is seen from above and in front, from back to front: whatever stands nearer to the
// viewer covers what is behind it.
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
    // `y` is where the thing stands: the larger, the nearer.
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
