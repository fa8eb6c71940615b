/*
 * Feeds made-up SDL events to an Input and compares the game events that come out of it. The
 * helpers take positions in pixels and convert them to the units that SDL uses for fingers or the
 * mouse. The resulting events collect in `input.events`, until `take_events` turns them into text
 * and removes them. A test can therefore check a whole sequence, including its order and the
 * absence of other events, with one comparison.
 */
#include "platform/internal/input.h"

#include <gtest/gtest.h>

#include "platform/clock.h"

namespace tuft {
namespace {

class InputTest : public testing::Test {
protected:
    // The clock is frozen, so that each touch gets exactly the time NOW_MS, which `describe`
    // checks. The window's size is in pixels, and with a density of 2, a mouse at pixel 20,40 is
    // reported by SDL as 10,20.
    InputTest() {
        freeze_clock(1000);
        advance_clock(NOW_MS);
        input.window_size = {200, 400};
        input.density = 2;
    }

    // ---- events of SDL; all positions are in pixels ----
    void put_finger(SDL_FingerID id, Vec2 at) { send_finger(SDL_FINGERDOWN, id, at); }
    void move_finger(SDL_FingerID id, Vec2 at) { send_finger(SDL_FINGERMOTION, id, at); }
    void lift_finger(SDL_FingerID id, Vec2 at) { send_finger(SDL_FINGERUP, id, at); }
    void send_finger(Uint32 type, SDL_FingerID id, Vec2 at) {
        SDL_Event event{};
        event.tfinger.type = type;
        event.tfinger.fingerId = id;
        // SDL reports fingers in fractions of the window's size.
        event.tfinger.x = float(at.x / input.window_size.x);
        // A finger at y = 40 in this window of 400 pixels is sent as 0.1. The float is slightly
        // inexact, but `describe` prints only six digits, so the error doesn't show.
        event.tfinger.y = float(at.y / input.window_size.y);
        input.handle(event);
    }
    void move_mouse(Vec2 at) {
        SDL_Event event{};
        event.type = SDL_MOUSEMOTION;
        // The division is cut to a whole number, so mouse positions in tests have to be even. An
        // odd pixel would come back as the one before it.
        event.motion.x = int(at.x / input.density);  // SDL reports the mouse in screen units, not in pixels
        event.motion.y = int(at.y / input.density);
        input.handle(event);
    }
    void press_mouse(Vec2 at, int button = SDL_BUTTON_LEFT) { send_mouse_button(SDL_MOUSEBUTTONDOWN, at, button); }
    void release_mouse(Vec2 at, int button = SDL_BUTTON_LEFT) { send_mouse_button(SDL_MOUSEBUTTONUP, at, button); }
    void send_mouse_button(Uint32 type, Vec2 at, int button) {
        SDL_Event event{};
        event.type = type;
        event.button.button = Uint8(button);
        event.button.x = int(at.x / input.density);
        event.button.y = int(at.y / input.density);
        input.handle(event);
    }
    // The defaults let tests name only what matters, such as the code alone for a plain key press.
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
    // Returns the events so far, and removes them. Each is described in a line, such as "down0 20,40" for finger 0.
    std::string take_events() {
        std::string text;
        for (const Event& event : input.events) {
            if (!text.empty()) text += "\n";
            text += describe(event);
        }
        // Removing the events lets a test check its steps one after the other, each without the
        // events of the step before.
        input.events.clear();
        return text;
    }

    void forget_events() { input.events.clear(); }

    static std::string describe(const Event& event) {
        // An event of a type that isn't handled below is described as "other", so it still makes a
        // comparison fail instead of going unnoticed.
        char line[80] = "other";
        if (const auto* touch = std::get_if<TouchEvent>(&event)) {
            // The phase is used as an index, so this order has to match the values of the phases
            // in TouchEvent.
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
    move_mouse({20, 40});
    press_mouse({20, 40}, SDL_BUTTON_RIGHT);
    press_mouse({20, 40});
    // The same movement was a hover event before, while no button was held. With the left button
    // down it moves finger 0.
    move_mouse({30, 40});
    release_mouse({30, 50});
    release_mouse({30, 50});
    EXPECT_EQ(take_events(),
              "hover 20,40\n"
              "down0 20,40\n"
              "move0 30,40\n"
              "up0 30,50")
        << "the right button and the second release have no effect";
}

TEST_F(InputTest, FingersKeepTheirNumberUntilTheyAreLifted) {
    constexpr SDL_FingerID FIRST = 77, SECOND = 99, THIRD = 5, UNKNOWN = 1234;
    put_finger(FIRST, {20, 200});
    put_finger(SECOND, {40, 200});
    move_finger(SECOND, {60, 200});
    EXPECT_EQ(take_events(),
              "down0 20,200\n"
              "down1 40,200\n"
              "move1 60,200");
    // Finger 0 is lifted while finger 1 stays. The second finger must keep its number 1, although
    // it is now the only one, and the free number 0 goes to the next finger that is put down.
    lift_finger(FIRST, {20, 200});
    move_finger(SECOND, {80, 200});
    put_finger(THIRD, {0, 0});
    lift_finger(UNKNOWN, {0, 0});
    EXPECT_EQ(take_events(),
              "up0 20,200\n"
              "move1 80,200\n"
              "down0 0,0")
        << "the third finger gets the number of the first one";
}

TEST_F(InputTest, ALeftClickCancelsATouchAndBecomesATouch) {
    put_finger(77, {100, 200});
    // The touch is cancelled where the finger last was, not at the mouse. Its end comes before the
    // click's "down0", so the game never has two touches with the number 0.
    press_mouse({2, 2}, SDL_BUTTON_LEFT);
    release_mouse({2, 2}, SDL_BUTTON_LEFT);
    EXPECT_EQ(take_events(),
              "down0 100,200\n"
              "cancel0 100,200\n"
              "down0 2,2\n"
              "up0 2,2");
}

TEST_F(InputTest, ARightClickOnlyCancelsATouch) {
    put_finger(77, {100, 200});
    press_mouse({2, 2}, SDL_BUTTON_RIGHT);
    release_mouse({2, 2}, SDL_BUTTON_RIGHT);
    EXPECT_EQ(take_events(),
              "down0 100,200\n"
              "cancel0 100,200");
}

// SDL still reports a finger after a mouse click has cancelled its touch.
TEST_F(InputTest, AFingerIsIgnoredAfterAClickHasCancelledItsTouch) {
    constexpr SDL_FingerID FINGER = 77;
    // Both buttons are tried with the same finger ID. The second round also starts with a finger
    // that was ignored before it was lifted.
    for (const int button : {SDL_BUTTON_LEFT, SDL_BUTTON_RIGHT}) {
        put_finger(FINGER, {100, 200});
        press_mouse({2, 2}, button);
        release_mouse({2, 2}, button);
        forget_events();

        move_finger(FINGER, {120, 200});
        lift_finger(FINGER, {120, 200});
        // Neither a movement nor an "up" may arrive, as the game has already been told that this
        // touch was cancelled.
        EXPECT_EQ(take_events(), "");
        press_mouse({6, 6});
        release_mouse({6, 6});
        EXPECT_EQ(take_events(),
                  "down0 6,6\n"
                  "up0 6,6")
            << "the next click works as usual";
    }
}

TEST_F(InputTest, KeysHaveNames) {
    press_key({.code = SDLK_ESCAPE});
    // Shift doesn't change the name, which stands for the key and not for the character that it
    // types. In the same way, the 7 of the number pad is just '7' below.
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
    // Releasing the keys must add nothing, and the press must not be reported as 'ArrowLeft' as
    // well, so "back" is the only event.
    release_key({.code = SDLK_LEFT, .modifiers = KMOD_LALT});
    EXPECT_EQ(take_events(), "back");
    press_key({.code = SDLK_AC_BACK});
    EXPECT_EQ(take_events(), "back");
}

TEST_F(InputTest, SeveralChangesOfSoundDevicesAreReportedOnce) {
    constexpr Uint8 LOUDSPEAKER = 0, MICROPHONE = 1;
    // Sends six SDL events, three for each type, without taking the result in between. Just one
    // event may be waiting at the end.
    for (const Uint32 type : {SDL_AUDIODEVICEADDED, SDL_AUDIODEVICEREMOVED})
        for (const Uint8 device : {LOUDSPEAKER, LOUDSPEAKER, MICROPHONE}) {
            SDL_Event event{};
            event.type = type;
            event.adevice.iscapture = device;
            input.handle(event);
        }
    // ASSERT ends the test if the number is wrong, so the access to the first event below can't go
    // beyond the end.
    ASSERT_EQ(input.events.size(), 1u);
    EXPECT_TRUE(std::holds_alternative<SoundDeviceEvent>(input.events[0]));
}

TEST_F(InputTest, LosingTheFocusCancelsTouches) {
    constexpr SDL_FingerID FINGER = 7;
    put_finger(FINGER, {100, 200});
    lose_focus();
    // The finger is lifted after its touch was cancelled, so no "up0" may follow. The cancellation
    // has to come before "unfocused", so that the game ends the touch first.
    lift_finger(FINGER, {100, 200});
    EXPECT_EQ(take_events(),
              "down0 100,200\n"
              "cancel0 100,200\n"
              "unfocused");
}

TEST_F(InputTest, SuspendingTheGameCancelsAMouseClick) {
    press_mouse({2, 2});
    suspend_game();
    // The mouse follows the same rule as a finger: after "cancel0", the release of the button
    // isn't reported.
    release_mouse({2, 2});
    EXPECT_EQ(take_events(),
              "down0 2,2\n"
              "cancel0 2,2\n"
              "suspended");
}

}  // namespace
}  // namespace tuft
