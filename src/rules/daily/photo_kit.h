// The frames, poses and stamps of photo mode. Some have to be earned.
#pragma once
#include <string_view>
#include <vector>

#include "rules/save.h"

namespace tuft::daily {

struct PhotoKitEntry {
    std::string_view id, name;
    bool is_earned = false;
    std::string_view hint;  // how to earn it
};
struct PhotoKit {
    std::vector<PhotoKitEntry> frames, poses, stamps;
};
PhotoKit photo_kit(const Save& save);

}  // namespace tuft::daily
