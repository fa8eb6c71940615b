#include "base/colour.h"

namespace tuft {

std::string to_hex(Colour c) {
    static constexpr char DIGITS[] = "0123456789abcdef";
    std::string text = "#";
    for (int part : {channel_byte(c.r), channel_byte(c.g), channel_byte(c.b)}) {
        text += DIGITS[part >> 4];
        text += DIGITS[part & 15];
    }
    return text;
}

}  // namespace tuft
