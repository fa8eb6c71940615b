// Icons, and the boxes that show a picture or a colour.
#include "ui/widgets.h"

namespace tuft {

void Icon::draw(Ctx& c, const Rect& box) const {
    const TexturePtr picture = texture ? texture(c.pixels_per_unit) : nullptr;
    if (!picture || w <= 0 || h <= 0) return;
    const double scale = std::min(box.w / w, box.h / h);
    c.drawImage(picture, box.centre().x - w * scale / 2, box.centre().y - h * scale / 2, w * scale, h * scale);
}

void PictureBox::set_icon(Icon icon) {
    icon_ = std::move(icon);
    redraw();
}

void PictureBox::paint(Ctx& c) { icon_.draw(c, {0, 0, size().x, size().y}); }

void ColourBox::paint(Ctx& c) {
    c.fillStyle = colour_;
    c.fillRect(0, 0, size().x, size().y);
}

}  // namespace tuft
