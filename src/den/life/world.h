// The living den. Time and the player's wishes go in, news comes out; it knows no picture, no sound device and no clock.
//
//     DenWorld world(save, random);
//     world.use(*world.map.thing_at(finger));      // the Fip walks there and plays
//     world.step(dt);
//     for (auto sound : world.news().sounds) …
//     draw_fip(c, world.shown().figure);
//
// The same seed, steps and wishes give the same life, to the last bit.
#pragma once
#include <string_view>
#include <vector>

#include "base/random.h"
#include "den/life/fip.h"
#include "den/life/map.h"
#include "den/life/news.h"
#include "rules/daily/outcome.h"
#include "rules/den/moving.h"
#include "rules/minigame/effects.h"
#include "rules/world/weather.h"

namespace tuft::den {

// A thing where it stands, with what moves in it.
struct PlacedThing {
    ThingRef ref;
    DenItem item;
    ThingSpring spring;
    std::vector<WindowBird> birds;

    bool moves() const { return !birds.empty() || !(spring == ThingSpring{}); }
};

// Where the player sent the Fip, for a moment; `refused`: there's no way.
struct Marker {
    static constexpr double SECONDS = 1.4;
    Vec2 at;      // in cells
    double t = 0;
    bool refused = false;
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

    void step(double dt);
    DenNews news();                       // what has happened since it was last asked

    // ---- wishes; each answers whether it can be
    bool go_to(Cell cell);
    bool use(ThingRef thing);
    bool act(SelfAct act);                // cuddle, wand, groom …
    bool feed(bool treat = false);
    void pat(double from_x);              // a finger at this x of the world
    bool go_home();                       // to the door of the house: news tell when it's there. False: it has been there

    // A tap on the den, in world units. The Fip and its things answer by themselves; what they can't is left to the page.
    enum class Asks : uint8_t { nothing, house, garden, spring_game };
    Asks tap(Vec2 at);

    // ---- what the page lets in
    SkyState sky;                         // through the windows
    bool left_alone = true;               // the Fip finds itself something to do; not while the player decorates, reads or takes a photo
    void touched();                       // the player is busy: the Fip waits for a while
    void stop();                          // whatever it does ends at once, without its reward
    void celebrate(const daily::Outcome& outcome);  // what the daily layer answered, as far as it is seen around the Fip

    // The den has been changed. `decorated`: by the player; springs, birds and rolls end, and a Fip under a new thing hops off.
    void changed(bool decorated = true);

    FipShown shown() const;
    PlacedThing* thing(ThingRef ref);

    Save& save;
    DenMap map;
    DenFip fip;
    std::vector<PlacedThing> things;      // rooms from left to right, each in the order of its list
    Effects effects;
    std::optional<Marker> marker;
    std::optional<PlayBubble> bubble;
    double t = 0;                         // seconds the den has lived; the clock of all its motion

private:
    void list_things();
    // Walks to the nearest goal. `mark`: where the player pointed; without it nothing is seen or heard of a way that isn't there.
    bool set_off(std::span<const Cell> goals, const Errand& errand, std::optional<Vec2> mark, double pace = 1);
    void walk(double dt);
    void hop(double dt);
    void hop_off();
    void enter(Cell cell);
    void arrive(bool walked);
    void remember_place();
    void land(Vec2 at, double squash = LAND_SQUASH);
    void wonder(std::optional<Vec2> about);
    void sound(std::string_view name) { news_.sounds.push_back(name); }

    Random random_;
    DenNews news_;
};

}  // namespace tuft::den
