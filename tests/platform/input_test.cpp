#include "platform/internal/input.h"

#include <gtest/gtest.h>

#include "platform/clock.h"

namespace tuft {
namespace {

class InputTest : public testing::Test {
protected:
    InputTest() {
        freeze_clock(1000);
        advance_clock(NOW_MS);
        input.window_size = {200, 400};
        input.density = 2;
    }

    // ---- events of SDL ----
    // SDL reports fingers in fractions of the window's size, and the mouse in screen units.
    void finger(Uint32 type, SDL_FingerID id, float x, float y) {
        SDL_Event event{};
        event.tfinger.type = type;
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        input.handle(event);
    }
    void move_mouse(int x, int y) {
        SDL_Event event{};
        event.type = SDL_MOUSEMOTION;
        event.motion.x = x;
        event.motion.y = y;
        input.handle(event);
    }
    void press_mouse(int x, int y, int button = SDL_BUTTON_LEFT) { mouse_button(SDL_MOUSEBUTTONDOWN, x, y, button); }
    void release_mouse(int x, int y, int button = SDL_BUTTON_LEFT) { mouse_button(SDL_MOUSEBUTTONUP, x, y, button); }
    void mouse_button(Uint32 type, int x, int y, int button) {
        SDL_Event event{};
        event.type = type;
        event.button.button = Uint8(button);
        event.button.x = x;
        event.button.y = y;
        input.handle(event);
    }
    struct Key {
        SDL_Keycode code;
        int modifiers = 0;
        bool is_repeat = false;
    };
    void press_key(const Key& key) { send_key(SDL_KEYDOWN, key); }
    void release_key(const Key& key) { send_key(SDL_KEYUP, key); }
    void send_key(Uint32 type, const Key& key) {
        SDL_Event event{};
        event.type = type;
        event.key.keysym.sym = key.code;
        event.key.keysym.mod = Uint16(key.modifiers);
        event.key.repeat = key.is_repeat;
        input.handle(event);
    }
    void lose_focus() {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
        input.handle(event);
    }
    void suspend_game() {
        SDL_Event event{};
        event.type = SDL_APP_WILLENTERBACKGROUND;
        input.handle(event);
    }

    // ---- events of the game ----
    // Returns the events so far, and removes them. Each is described in a line, such as "down0 20,40" for finger 0. All
    // positions are in pixels.
    std::string take_events() {
        std::string text;
        for (const Event& event : input.events) {
            if (!text.empty()) text += "\n";
            text += describe(event);
        }
        input.events.clear();
        return text;
    }

    static std::string describe(const Event& event) {
        char line[80] = "other";
        if (const auto* touch = std::get_if<TouchEvent>(&event)) {
            constexpr const char* PHASES[] = {"down", "move", "up", "cancel"};
            const char* const phase = PHASES[touch->phase];
            std::snprintf(line, sizeof line, "%s%d %g,%g", phase, touch->finger, touch->at.x, touch->at.y);
            EXPECT_EQ(touch->at_ms, NOW_MS);
        } else if (const auto* hover = std::get_if<HoverEvent>(&event)) {
            std::snprintf(line, sizeof line, "hover %g,%g", hover->at.x, hover->at.y);
        } else if (const auto* wheel = std::get_if<WheelEvent>(&event)) {
            std::snprintf(line, sizeof line, "wheel %g,%g by %g", wheel->at.x, wheel->at.y, wheel->notches);
        } else if (const auto* key = std::get_if<KeyEvent>(&event)) {
            const char* const change = key->down ? "press" : "release";
            std::snprintf(line, sizeof line, "%s '%s'%s", change, key->key.c_str(), key->repeat ? " again" : "");
        } else if (std::get_if<BackEvent>(&event)) {
            return "back";
        } else if (const auto* focus = std::get_if<FocusEvent>(&event)) {
            return focus->has_focus ? "focused" : "unfocused";
        } else if (const auto* suspend = std::get_if<SuspendEvent>(&event)) {
            return suspend->is_suspended ? "suspended" : "resumed";
        }
        return line;
    }
    static constexpr double NOW_MS = 500;
    Input input;
};

TEST_F(InputTest, TheLeftMouseButtonIsFingerZero) {
    move_mouse(10, 20);
    press_mouse(10, 20, SDL_BUTTON_RIGHT);
    press_mouse(10, 20);
    move_mouse(15, 20);
    release_mouse(15, 25);
    release_mouse(15, 25);
    EXPECT_EQ(take_events(),
              "hover 20,40\n"
              "down0 20,40\n"
              "move0 30,40\n"
              "up0 30,50")
        << "the right button and the second release have no effect";
}

TEST_F(InputTest, FingersKeepTheirNumberUntilTheyAreLifted) {
    constexpr SDL_FingerID FIRST = 77, SECOND = 99, THIRD = 5, UNKNOWN = 1234;
    finger(SDL_FINGERDOWN, FIRST, .1f, .5f);
    finger(SDL_FINGERDOWN, SECOND, .2f, .5f);
    finger(SDL_FINGERMOTION, SECOND, .3f, .5f);
    EXPECT_EQ(take_events(),
              "down0 20,200\n"
              "down1 40,200\n"
              "move1 60,200");
    finger(SDL_FINGERUP, FIRST, .1f, .5f);
    finger(SDL_FINGERMOTION, SECOND, .4f, .5f);
    finger(SDL_FINGERDOWN, THIRD, 0, 0);
    finger(SDL_FINGERUP, UNKNOWN, 0, 0);
    EXPECT_EQ(take_events(),
              "up0 20,200\n"
              "move1 80,200\n"
              "down0 0,0")
        << "the third finger gets the number of the first one";
}

TEST_F(InputTest, AMouseClickCancelsAllTouches) {
    constexpr SDL_FingerID FINGER = 7;
    for (const int button : {SDL_BUTTON_LEFT, SDL_BUTTON_RIGHT}) {
        finger(SDL_FINGERDOWN, FINGER, .5f, .5f);
        press_mouse(1, 1, button);
        release_mouse(1, 1, button);
        const std::string cancelled_touch = "down0 100,200\ncancel0 100,200";
        const std::string left_click = "\ndown0 2,2\nup0 2,2";
        EXPECT_EQ(take_events(), button == SDL_BUTTON_LEFT ? cancelled_touch + left_click : cancelled_touch);

        // SDL may still report the cancelled finger. That must not disturb the next click.
        finger(SDL_FINGERMOTION, FINGER, .6f, .5f);
        finger(SDL_FINGERUP, FINGER, .6f, .5f);
        press_mouse(3, 3);
        release_mouse(3, 3);
        EXPECT_EQ(take_events(), "down0 6,6\nup0 6,6");
    }
}

TEST_F(InputTest, KeysHaveNames) {
    press_key({.code = SDLK_ESCAPE});
    press_key({.code = SDLK_z, .modifiers = KMOD_SHIFT, .is_repeat = true});
    release_key({.code = SDLK_SPACE});
    press_key({.code = SDLK_KP_7});
    press_key({.code = SDLK_F5});
    press_key({.code = SDLK_LEFT});
    EXPECT_EQ(take_events(),
              "press 'Escape'\n"
              "press 'z' again\n"
              "release ' '\n"
              "press '7'\n"
              "press 'ArrowLeft'")
        << "F5 has no name, so it is ignored";
}

TEST_F(InputTest, AltLeftAndTheBackKeyGoBack) {
    press_key({.code = SDLK_LEFT, .modifiers = KMOD_LALT});
    release_key({.code = SDLK_LEFT, .modifiers = KMOD_LALT});
    EXPECT_EQ(take_events(), "back");
    press_key({.code = SDLK_AC_BACK});
    EXPECT_EQ(take_events(), "back");
}

TEST_F(InputTest, SeveralChangesOfSoundDevicesAreReportedOnce) {
    constexpr Uint8 LOUDSPEAKER = 0, MICROPHONE = 1;
    for (const Uint32 type : {SDL_AUDIODEVICEADDED, SDL_AUDIODEVICEREMOVED})
        for (const Uint8 device : {LOUDSPEAKER, LOUDSPEAKER, MICROPHONE}) {
            SDL_Event event{};
            event.type = type;
            event.adevice.iscapture = device;
            input.handle(event);
        }
    ASSERT_EQ(input.events.size(), 1u);
    EXPECT_TRUE(std::holds_alternative<SoundDeviceEvent>(input.events[0]));
}

TEST_F(InputTest, LosingTheFocusCancelsTouches) {
    constexpr SDL_FingerID FINGER = 7;
    finger(SDL_FINGERDOWN, FINGER, .5f, .5f);
    lose_focus();
    finger(SDL_FINGERUP, FINGER, .5f, .5f);
    EXPECT_EQ(take_events(),
              "down0 100,200\n"
              "cancel0 100,200\n"
              "unfocused");
}

TEST_F(InputTest, SuspendingTheGameCancelsAMouseClick) {
    press_mouse(1, 1);
    suspend_game();
    release_mouse(1, 1);
    EXPECT_EQ(take_events(),
              "down0 2,2\n"
              "cancel0 2,2\n"
              "suspended");
}

}  // namespace
}  // namespace tuft
