#include "kit/sound_controls.h"

#include "base/numbers.h"
#include "base/palette.h"
#include "kit/text.h"
#include "sound/audio.h"
#include "store/store.h"

namespace tuft::kit {

namespace {
constexpr Colour ACCENT = "#C2649A", TRACK = "#E9DDE6", WORDS = "#3B2A40";

struct VolumeRow {
    SoundBus bus;
    double Volumes::*value;
    std::string_view id, label;
};
constexpr VolumeRow ROWS[] = {
    {SoundBus::sfx, &Volumes::sfx, "aud_sfx", "Sounds"},
    {SoundBus::music, &Volumes::music, "aud_music", "Music"},
    {SoundBus::ambience, &Volumes::ambience, "aud_amb", "Room sounds"},
};
}  // namespace

void play_sound(std::string_view tag) {
    if (Audio* sound = audio()) sound->play(tag);
}

void style_slider(Slider& slider) {
    slider.set_look({.track = TRACK, .filled = ACCENT, .thickness = 8, .radius = 4, .knob = icon_texture("knob", 20), .knob_size = 20});
}

std::unique_ptr<Column> audio_settings() {
    const Volumes now = audio() ? audio()->volumes() : Volumes();
    auto all = std::make_unique<Column>(8);
    all->id = "audSet";
    for (const VolumeRow& row : ROWS) {
        Row& line = all->add<Row>(8);
        line.add(icon(row.id, 26));
        line.add(label(row.label, 15, WORDS, 600)).set_min_size(112, 0);
        auto& slider = line.add<Slider>(0, 100, 5);
        slider.id = row.id;
        style_slider(slider);
        slider.set_min_size(0, 28);
        slider.set_expand(true);
        slider.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
        slider.set_value(round_half_up(now.*row.value * 100));
        // Heard while it moves; written once, when the finger lifts.
        slider.on_change = [bus = row.bus](double value) {
            if (audio()) audio()->set_volume(bus, value / 100, false);
        };
        slider.on_release = [bus = row.bus](double value) {
            if (!audio()) return;
            audio()->set_volume(bus, value / 100, true);
            audio()->preview(bus);
        };
    }
    return all;
}

std::unique_ptr<Button> mute_button() {
    const auto picture = [](bool muted) { return muted ? "snd_off" : "snd_on"; };
    auto made = icon_button(picture(store()->get_save().muted));
    made->id = "muteBtn";
    made->on_press = [button = made.get(), picture] {
        const bool muted = store()->update([](Save& save) { save.muted = !save.muted; }).muted;
        set_icon(*button, picture(muted), 22);
        if (!muted) play_sound("tap");
    };
    return made;
}

}  // namespace tuft::kit
