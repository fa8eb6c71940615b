// The living den. Time and the player's wishes go in, news comes out; it knows no picture, no sound device and no clock.
//
//     DenWorld world(save, random);
//     world.tap(finger);                           // the Fip walks there, or plays with what stands there
//     world.step(dt);
//     for (auto sound : world.news().sounds) …
//     figure.update(world.shown().figure, dt);
//
// The same seed, steps and wishes give the same life, to the last bit.
#pragma once
#include <array>
#include <string_view>
#include <vector>

#include "base/random.h"
#include "den/simulation/decorator.h"
#include "den/simulation/fip.h"
#include "den/simulation/idle.h"
#include "den/simulation/log.h"
#include "den/simulation/map.h"
#include "den/simulation/news.h"
#include "rules/daily/outcome.h"
#include "rules/den/thing_motion.h"
#include "rules/minigame/effects.h"
#include "rules/world/weather.h"

namespace tuft::den {

// A thing where it stands, with what moves in it.
struct PlacedThing {
    ThingRef ref;
    DenItem item;
    ThingMotion motion;
    std::vector<WindowBird> birds;

    bool moves() const { return !birds.empty() || !motion.at_rest(); }
};

// Where the player sent the Fip, for a moment. `unreachable`: there's no way.
struct Marker {
    static constexpr double SECONDS = 1.4;
    Vec2 at;      // in cells
    double t = 0;
    bool unreachable = false;
};

// After playing with the feather spring, a bubble above it asks for more: that opens the game.
struct PlayBubble {
    static constexpr double SECONDS = 8;
    ThingRef thing;
    double t = 0;
};

class DenWorld {
public:
    DenWorld(Save& save, Random random);
    DenWorld(const DenWorld&) = delete;

    void step(double dt);
    DenNews take_news();                       // what has happened since it was last asked

    // ---- wishes; each answers whether it can be
    bool go_to(Cell cell);
    bool use(ThingRef thing, bool directed = true);  // directed: the player wants it
    bool act(SelfAct self, bool directed = true);    // cuddle, wand, groom …
    bool feed(bool treat = false);
    void go_to_house_door();  // to the door of the house: news tell when it's there. Asked again on the way, it is there at once
    void pat(double x);       // a finger at this x of the world

    // A tap on the den, in world units. The Fip and its things answer by themselves; what they can't is left to the page.
    enum class TapResult : uint8_t { nothing, house, garden, spring_game };
    TapResult tap(Vec2 at);

    // ---- what the page lets in
    SkyState sky;                            // through the windows
    bool idle_allowed = true;                // the Fip finds itself something to do; not while the player decorates, reads or takes a photo
    bool bubble_allowed = true;              // not while the player cares or decorates
    void delay_idle() { idle.wait(*this); }  // the player is busy: the Fip waits for a while
    void stop();                             // whatever it does ends at once, without its reward
    void greet();                            // "Hello!", where it isn't busy
    void show_joy(int hearts = 5);
    void sparkle(int room);                  // it has a new wallpaper, or a new floor
    void celebrate(const daily::Outcome& outcome);  // what the daily layer answered, as far as it is seen around the Fip
    void celebrate_day();                    // all of its wishes have come true

    bool happy_tires = true;    // after a happy day it stretches, and naps
    void leave_blocked_cell();  // out of a cell that it can't stand in

    // The den has been changed. `decorated`: by the player; springs, birds and rolls end, and a Fip under a new thing hops off.
    void changed(bool decorated = true);

    FipShown shown() const;
    std::optional<Vec2> bubble_tip() const;  // in world units
    PlacedThing* thing(ThingRef ref);

    Save& save;
    DenMap map;
    DenFip fip;
    std::vector<PlacedThing> things;      // rooms from left to right, each in the order of its list
    Decorator decorator{*this};
    Effects effects;
    std::optional<Marker> marker;
    std::optional<PlayBubble> bubble;
    double t = 0;                         // seconds the den has lived; the clock of all its motion

    // ---- for its own parts (den/simulation/internal)
    Random random;                        // all chance
    Idle idle;
    DenNews pending_news;
    void play_sound(std::string_view name) { pending_news.sounds.push_back(name); }

    // ---- for an outside driver
    DenLog log;
    std::array<std::string_view, size_t(Act::count)> forced;  // in which way it does something, from now on
    bool force(Act act, std::string_view variant);  // false: there's no such way. Empty: chance decides again

private:
    double patted_ = -9;                  // when
};

}  // namespace tuft::den
