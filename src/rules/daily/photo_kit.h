// The frames, poses and stamps for photo mode. The player has to earn some of them.
#pragma once
#include <string_view>
#include <vector>

#include "rules/save.h"

namespace tuft::daily {

struct PhotoKitEntry {
    std::string_view id, name;
    bool is_earned = false;
    std::string_view hint;  // says how to earn the item
};
struct PhotoKit {
    std::vector<PhotoKitEntry> frames, poses, stamps;
};
PhotoKit photo_kit(const Save& save);

}  // namespace tuft::daily
