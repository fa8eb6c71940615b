// What an outside driver can ask of the den, beside touching it.
#include <nlohmann/json.hpp>

#include "den/page/page.h"

namespace tuft {

using namespace den;

void DenPage::add_operations() {
    operations.add("state", [this] {
        static constexpr const char* DOING[] = {"rests", "walks", "hops", "uses", "acts"};
        const DenFip& fip = life_.fip;
        const auto at = life_.map.loc(fip.nearest());
        return Json{{"fip", {{"x", fip.at.x}, {"y", fip.at.y}, {"room", at ? at->r : 0}, {"doing", DOING[int(fip.doing)]}, {"way", fip.way.size()}}},
                    {"rooms", save_.den.rooms.size()},
                    {"zoom", scene_->camera.zoom()},
                    {"toast", toasts_.last()}};
    });
}

}  // namespace tuft
