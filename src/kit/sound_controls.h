// Plays the sounds of the interface, and makes the controls for the volume.
#pragma once
#include <memory>
#include <string_view>

#include "kit/buttons.h"
#include "ui/layout.h"
#include "ui/widgets.h"

namespace tuft::kit {

// Plays a sound effect. Does nothing if there is no sound engine.
void play_sound(std::string_view tag);

// Makes three sliders for the volumes of effects, music and ambience, with the ids "aud_sfx", "aud_music" and
// "aud_amb". The volume changes while the player moves the slider, and is saved when the player releases it.
std::unique_ptr<Column> audio_settings();
// Gives a slider the game's style.
void style_slider(Slider& slider);

// Makes a button with the id "muteBtn" that turns all sound off and on.
std::unique_ptr<Button> mute_button();

}  // namespace tuft::kit
