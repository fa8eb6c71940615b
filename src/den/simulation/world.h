// The simulation of the den: the Fip, its things, and everything that happens between them. The page passes on the
// player's commands and the time, and gets news in return. The simulation uses no pictures, sound device or real clock.
//
//     DenWorld world(save, random);
//     world.tap(finger);                           // the Fip walks there, or uses the thing that was tapped
//     world.step(dt);
//     for (auto sound : world.take_news().sounds) …
//     figure.update(world.fip_appearance().figure, dt);
//
// The same random seed, time steps and commands always lead to exactly the same events.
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

// A copy of a thing from the save, with its current movements and the birds that visit it.
struct PlacedThing {
    ThingRef ref;
    DenItem item;
    ThingMotion motion;
    std::vector<WindowBird> birds;  // only at windows

    bool is_moving() const { return !birds.empty() || !motion.at_rest(); }
};

// A mark on the floor that shows for a moment where the player sent the Fip.
struct Marker {
    static constexpr double SECONDS = 1.4;
    Vec2 at;                   // in cells
    double t = 0;              // seconds since the mark appeared
    bool unreachable = false;  // whether the Fip can't get to this place
};

// A speech bubble above the toy "feather_spring". It appears after the Fip has played with this toy, and offers a
// mini-game. A tap on the bubble opens the game.
struct PlayBubble {
    static constexpr double SECONDS = 8;
    ThingRef thing;
    double t = 0;              // seconds since the bubble appeared
};

// The cause of a change in the den. The player decorates; the game adds things and rooms.
enum class ChangedBy : uint8_t { player, game };

class DenWorld {
public:
    DenWorld(Save& save, Random random);
    DenWorld(const DenWorld&) = delete;

    void step(double dt);
    DenNews take_news();  // returns everything new since the last call

    // ---- commands of the player
    // Functions with a bool result return whether the Fip can carry out the command. `directed` says who wants this:
    // true for the player, and false for the Fip itself. If the Fip uses a thing because it wants to, it does so for a
    // shorter time, and the need that the thing meets rises by less.
    bool go_to(Cell cell);
    bool use_thing(ThingRef thing, bool directed = true);
    bool do_self_act(SelfAct act, bool directed = true);
    bool feed();
    bool feed_treat();
    // Sends the Fip to the door of the house. When the Fip arrives, DenNews::at_house_door is set. If the Fip can't get
    // to the door, or if this is called again while the Fip is on its way, at_house_door is set at once.
    void go_to_house_door();
    void pat_fip(double finger_x);  // in world units

    // Responds to a tap at a point in world units. Returns what the page has to open, or `handled` if there is nothing
    // to open.
    enum class TapResult : uint8_t { handled, house, garden, spring_game };
    TapResult tap(Vec2 at);

    // ---- what the page sets
    SkyState sky;                      // the sky outside the windows
    bool idle_allowed = true;          // whether the Fip may begin activities on its own
    bool bubble_allowed = true;        // whether the PlayBubble may be shown
    bool naps_after_happy_day = true;  // whether the Fip takes a nap once all of the day's wishes have come true

    // ---- what the page reports
    // Makes the Fip wait longer before it begins an activity on its own, because the player is busy.
    void delay_idle() { idle.delay(*this); }
    // Ends the Fip's walk or activity at once, without a reward.
    void stop_fip();
    // Has to be called after every change of save.den. If the player changed it, the Fip stops walking or using a
    // thing, all things come to rest, and the Fip hops out from under new furniture.
    void on_den_changed(ChangedBy who = ChangedBy::player);
    // Makes the Fip hop out if there is furniture in its cell that it can't sit on.
    void leave_blocked_cell();

    // ---- greetings and celebrations
    void greet_player();             // makes the Fip hop and say "Hello!", unless it is busy
    void show_joy(int hearts = 5);   // makes the Fip look happy, and shows hearts
    void sparkle_in_room(int room);  // shows stars on the wall of a room that has a new wallpaper or floor
    void show_outcome(const daily::Outcome& outcome);  // shows words and hearts near the Fip for the day's events
    void celebrate_happy_day();      // has to be called when all of the day's wishes have come true

    // ---- what the page draws, in addition to the members below
    FipAppearance fip_appearance() const;
    std::optional<Vec2> bubble_tip() const;  // the PlayBubble's lower end, in world units; nullopt if it isn't shown
    PlacedThing* find_thing(ThingRef ref);   // nullptr if there is no such thing

    Save& save;
    DenMap map;
    DenFip fip;
    std::vector<PlacedThing> things;          // room by room, in the order of the save
    Decorator decorator{*this};
    Effects effects;
    std::optional<Marker> marker;
    std::optional<PlayBubble> bubble;
    double t = 0;                             // seconds since the simulation began; all animations follow this clock

    // ---- for the simulation's other files
    Random random;                            // the only source of chance in the simulation
    Idle idle;
    DenNews pending_news;
    void play_sound(std::string_view name) { pending_news.sounds.push_back(name); }

    // ---- for programs that drive the game
    DenLog log;
    // For each Act, the name of the variant that is always performed, or an empty string for a random variant.
    std::array<std::string_view, size_t(Act::count)> forced_variants;
    // Changes forced_variants: from now on, the activity is always performed in this variant. With an empty name, the
    // choice is random again. Returns false if there is no such variant.
    bool force_variant(Act act, std::string_view variant);

private:
    void tap_floor(Cell cell, Vec2 at);

    double last_pat_time_ = -9;               // value of `t` at the last pat; before the first one, a time long ago
};

}  // namespace tuft::den
