/*
 * Plays the sounds of the interface and builds the volume sliders and the mute button.
 * audio_settings reads the volumes once and makes a row for each entry of ROWS. From then on the
 * sliders only write to the engine, and don't follow changes made elsewhere. The engine may be
 * missing, so each use checks for it, while mute_button needs a store.
 */
#include "kit/sound_controls.h"

#include "base/numbers.h"
#include "base/palette.h"
#include "kit/text.h"
#include "sound/audio.h"
#include "store/store.h"

namespace tuft::kit {

namespace {

constexpr Colour SLIDER_FILLED = "#C2649A", SLIDER_TRACK = "#E9DDE6", TEXT = "#3B2A40";

struct VolumeRow {
    SoundBus bus;
    // A pointer to a member, so that audio_settings can read the right volume for each row in one
    // loop.
    double Volumes::*volume;
    std::string_view id;  // id of the slider, and also the name of its icon
    std::string_view label;
};
constexpr VolumeRow ROWS[] = {
    {SoundBus::sfx, &Volumes::sfx, "aud_sfx", "Sounds"},
    {SoundBus::music, &Volumes::music, "aud_music", "Music"},
    {SoundBus::ambience, &Volumes::ambience, "aud_amb", "Room sounds"},
};

// The callbacks keep only the bus and ask for the engine at each event. The slider counts in
// percent and the engine in fractions: 35 becomes 0.35.
void connect_slider(Slider& slider, SoundBus bus) {
    slider.on_change = [bus](double percent) {
        if (audio()) audio()->set_volume(bus, percent / 100, /*persist=*/false);
    };
    slider.on_release = [bus](double percent) {
        if (!audio()) return;
        // Set before the preview, so that the preview is heard at the new volume.
        audio()->set_volume(bus, percent / 100, /*persist=*/true);
        audio()->preview(bus);
    };
}

void add_volume_row(Column& column, const VolumeRow& row, double volume) {
    Row& line = column.add<Row>(8);
    line.add(icon(row.id, 26));
    line.add(label(row.label, 15, TEXT, 600)).set_min_size(112, 0);
    auto& slider = line.add<Slider>(0, 100, 5);
    slider.id = row.id;
    style_slider(slider);
    slider.set_min_size(0, 28);
    slider.set_expand(true);
    slider.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
    // Set before the callbacks are connected, so that filling in the slider can't write a volume
    // back. Rounding hides errors of the multiplication: 0.29 * 100 is slightly less than 29.
    slider.set_value(round_half_up(volume * 100));
    connect_slider(slider, row.bus);
}

}  // namespace

void play_sound(std::string_view tag) {
    if (Audio* engine = audio()) engine->play(tag);
}

void style_slider(Slider& slider) {
    slider.set_look({.track = SLIDER_TRACK,
                     .filled = SLIDER_FILLED,
                     .thickness = 8,
                     .radius = 4,
                     .knob = icon_texture("knob", 20),
                     .knob_size = 20});
}

std::unique_ptr<Column> audio_settings() {
    const Volumes volumes = audio() ? audio()->volumes() : Volumes();
    auto column = std::make_unique<Column>(8);
    column->id = "audSet";
    for (const VolumeRow& row : ROWS) add_volume_row(*column, row, volumes.*row.volume);
    return column;
}

std::unique_ptr<Button> mute_button() {
    const auto icon_for = [](bool muted) { return muted ? "snd_off" : "snd_on"; };
    auto made = icon_button(icon_for(store()->get_save().muted));
    made->id = "muteBtn";
    // The button owns this function, so it keeps a plain pointer to the button, which can't
    // outlive it.
    made->on_press = [button = made.get(), icon_for] {
        // Flips the value in the save and takes the icon from the result, so the icon can't drift
        // from what is stored.
        const bool muted = store()->update([](Save& save) { save.muted = !save.muted; }).muted;
        set_icon(*button, icon_for(muted), 22);
        if (!muted) play_sound("tap");
    };
    return made;
}

}  // namespace tuft::kit
