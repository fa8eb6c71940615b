// The interface kit, for the eye: every control, face, icon, button and dialog.
#include "kit/kit.h"
#include "platform/draw_list.h"
#include "sheet.h"
#include "ui/stage.h"

namespace tuft {
namespace {

constexpr std::string_view ICONS[] = {"bisc",       "home",       "snd_on",     "snd_off",   "pause",     "left",       "right",      "drop",        "jump",
                                      "swat",       "paw_on",     "paw_off",    "clock_dawn", "clock_day", "clock_dusk", "clock_night", "clock_rain", "clock_snow",
                                      "clock_sunny", "aud_sfx",   "aud_music",  "aud_amb",   "toy_ball",  "toy_wand",   "toy_mouse",  "toy_throne",  "knob"};

void caption(Ctx& c, std::string_view text, double x, double y) {
    c.font = "600 11px Nunito";
    c.fillStyle = kit::INK;
    c.textAlign = Align::center;
    c.fillText(text, x, y);
}

const Sheet ICON_SHEET{"icons", 900, 620, [](Ctx& c) {
    double x = 50, y = 20;
    for (std::string_view name : ICONS) {
        const bool toy = name.starts_with("toy_");
        const double px = toy ? 44 : 24;
        if (name == "swat") {
            c.fillStyle = kit::PLUM;
            c.fillRect(x - 46, y - 6, 92, 110);
        }
        kit::icon_texture(name, toy ? 66 : 72).draw(c, {x - 36, y, 72, 72});
        kit::icon_texture(name, px).draw(c, {x - px / 2, y + 76, px, px});
        if (toy) kit::icon_texture(name, px, true).draw(c, {x + 16, y + 76, px, px});
        caption(c, name, x, y + 134);
        x += 100;
        if (x > 870) x = 50, y += 150;
    }
}};

}  // namespace
}  // namespace tuft
