/*
 * Writes a colour as hexadecimal text, high digit first: the byte 246 is 15 · 16 + 6, giving "f6".
 */
#include "base/colour.h"

namespace tuft {

std::string to_hex(Colour c) {
    static constexpr char DIGITS[] = "0123456789abcdef";
    std::string text = "#";
    for (int channel : {channel_byte(c.r), channel_byte(c.g), channel_byte(c.b)}) {
        text += DIGITS[channel / 16];
        text += DIGITS[channel % 16];
    }
    return text;
}

}  // namespace tuft
