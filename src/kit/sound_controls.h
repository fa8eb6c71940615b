// The kit's sounds, and the player's hand on them.
#pragma once
#include <memory>
#include <string_view>

#include "kit/buttons.h"
#include "ui/layout.h"
#include "ui/widgets.h"

namespace tuft::kit {

// Plays a sound of the engine; silent where there is none.
void play_sound(std::string_view tag);

// Three sliders, called "aud_sfx", "aud_music" and "aud_amb": heard while they move, saved when they are let go.
std::unique_ptr<Column> audio_settings();
void style_slider(Slider& slider);

// Turns all sound off and on again. Called "muteBtn".
std::unique_ptr<Button> mute_button();

}  // namespace tuft::kit
