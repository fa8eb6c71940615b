#include "platform/internal/input.h"

#include <gtest/gtest.h>

#include "platform/clock.h"

namespace tuft {
namespace {

class InputTest : public testing::Test {
protected:
    InputTest() {
        freeze_clock(1000);
        advance_clock(500);
        input.window_size = {200, 400};
        input.density = 2;
    }

    void finger(Uint32 type, SDL_FingerID id, float x, float y) {
        SDL_Event event{};
        event.tfinger.type = type;
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        input.handle(event);
    }
    void mouse(Uint32 type, int x, int y, int button = SDL_BUTTON_LEFT) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_MOUSEMOTION) {
            event.motion.x = x;
            event.motion.y = y;
        } else {
            event.button.button = Uint8(button);
            event.button.x = x;
            event.button.y = y;
        }
        input.handle(event);
    }
    void key(SDL_Keycode code, int mod = 0, bool down = true, bool repeat = false) {
        SDL_Event event{};
        event.type = down ? SDL_KEYDOWN : SDL_KEYUP;
        event.key.keysym.sym = code;
        event.key.keysym.mod = Uint16(mod);
        event.key.repeat = repeat;
        input.handle(event);
    }
    void window(Uint8 what) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = what;
        input.handle(event);
    }
    // Returns the events so far, one in a line, such as "down0 20,40" for finger 0, and removes them.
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
            std::snprintf(line, sizeof line, "%s%d %g,%g", PHASES[touch->phase], touch->finger, touch->at.x, touch->at.y);
            EXPECT_EQ(touch->at_ms, 500);
        } else if (const auto* hover = std::get_if<HoverEvent>(&event)) {
            std::snprintf(line, sizeof line, "hover %g,%g", hover->at.x, hover->at.y);
        } else if (const auto* wheel = std::get_if<WheelEvent>(&event)) {
            std::snprintf(line, sizeof line, "wheel %g,%g by %g", wheel->at.x, wheel->at.y, wheel->notches);
        } else if (const auto* key = std::get_if<KeyEvent>(&event)) {
            const char* const change = key->down ? "key" : "release";
            std::snprintf(line, sizeof line, "%s '%s'%s", change, key->key.c_str(), key->repeat ? " again" : "");
        } else if (std::get_if<BackEvent>(&event)) {
            return "back";
        } else if (const auto* focus = std::get_if<FocusEvent>(&event)) {
            std::snprintf(line, sizeof line, "focus %d", focus->has_focus);
        } else if (const auto* suspend = std::get_if<SuspendEvent>(&event)) {
            std::snprintf(line, sizeof line, "sleep %d", suspend->is_suspended);
        }
        return line;
    }
    Input input;
};

TEST_F(InputTest, TheLeftMouseButtonIsFingerZero) {
    mouse(SDL_MOUSEMOTION, 10, 20);
    mouse(SDL_MOUSEBUTTONDOWN, 10, 20, SDL_BUTTON_RIGHT);
    mouse(SDL_MOUSEBUTTONDOWN, 10, 20);
    mouse(SDL_MOUSEMOTION, 15, 20);
    mouse(SDL_MOUSEBUTTONUP, 15, 25);
    mouse(SDL_MOUSEBUTTONUP, 15, 25);
    EXPECT_EQ(take_events(), "hover 20,40\ndown0 20,40\nmove0 30,40\nup0 30,50");
}

TEST_F(InputTest, FingersKeepTheirNumberUntilLifted) {
    finger(SDL_FINGERDOWN, 77, .1f, .5f);
    finger(SDL_FINGERDOWN, 99, .2f, .5f);
    finger(SDL_FINGERMOTION, 99, .3f, .5f);
    EXPECT_EQ(take_events(), "down0 20,200\ndown1 40,200\nmove1 60,200");
    finger(SDL_FINGERUP, 77, .1f, .5f);
    finger(SDL_FINGERMOTION, 99, .4f, .5f);
    finger(SDL_FINGERDOWN, 5, 0, 0);
    finger(SDL_FINGERUP, 1234, 0, 0);
    EXPECT_EQ(take_events(), "up0 20,200\nmove1 80,200\ndown0 0,0");
}

TEST_F(InputTest, AMouseClickCancelsAllTouches) {
    for (const int button : {SDL_BUTTON_LEFT, SDL_BUTTON_RIGHT}) {
        finger(SDL_FINGERDOWN, 7, .5f, .5f);
        mouse(SDL_MOUSEBUTTONDOWN, 1, 1, button);
        mouse(SDL_MOUSEBUTTONUP, 1, 1, button);
        const std::string click = button == SDL_BUTTON_LEFT ? "\ndown0 2,2\nup0 2,2" : "";
        EXPECT_EQ(take_events(), "down0 100,200\ncancel0 100,200" + click);
        finger(SDL_FINGERMOTION, 7, .6f, .5f);  // SDL may report the finger again after all
        finger(SDL_FINGERUP, 7, .6f, .5f);
        mouse(SDL_MOUSEBUTTONDOWN, 3, 3);
        mouse(SDL_MOUSEBUTTONUP, 3, 3);
        EXPECT_EQ(take_events(), "down0 6,6\nup0 6,6");
    }
}

TEST_F(InputTest, KeysHaveNames) {
    key(SDLK_ESCAPE);
    key(SDLK_z, KMOD_SHIFT, true, true);
    key(SDLK_SPACE, 0, false);
    key(SDLK_KP_7);
    key(SDLK_F5);
    key(SDLK_LEFT);
    EXPECT_EQ(take_events(), "key 'Escape'\nkey 'z' again\nrelease ' '\nkey '7'\nkey 'ArrowLeft'");
    key(SDLK_LEFT, KMOD_LALT);
    key(SDLK_LEFT, KMOD_LALT, false);
    key(SDLK_AC_BACK);
    EXPECT_EQ(take_events(), "back\nback");
}

TEST_F(InputTest, AHeadsetIsReportedOnce) {
    for (const Uint32 type : {SDL_AUDIODEVICEADDED, SDL_AUDIODEVICEREMOVED})
        for (const int microphone : {0, 0, 1}) {
            SDL_Event event{};
            event.type = type;
            event.adevice.iscapture = Uint8(microphone);
            input.handle(event);
        }
    ASSERT_EQ(input.events.size(), 1u);
    EXPECT_TRUE(std::holds_alternative<SoundDeviceEvent>(input.events[0]));
}

TEST_F(InputTest, LosingFocusOrSuspendingCancelsTouches) {
    finger(SDL_FINGERDOWN, 7, .5f, .5f);
    window(SDL_WINDOWEVENT_FOCUS_LOST);
    finger(SDL_FINGERUP, 7, .5f, .5f);
    mouse(SDL_MOUSEBUTTONDOWN, 1, 1);
    SDL_Event sleep{};
    sleep.type = SDL_APP_WILLENTERBACKGROUND;
    input.handle(sleep);
    mouse(SDL_MOUSEBUTTONUP, 1, 1);
    EXPECT_EQ(take_events(), "down0 100,200\ncancel0 100,200\nfocus 0\ndown0 2,2\ncancel0 2,2\nsleep 1");
}

}  // namespace
}  // namespace tuft
