// The things of a floor that is seen from above: what stands farther down covers what stands behind it.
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
    void add(double y, std::function<void()> paint) { things_.push_back({y, std::move(paint)}); }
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
