// The simulation of the house while the Fip visits it: the Fip, its human, and what happens between them. The page
// passes on the player's requests and the time, and gets a HouseNews with all events in return. The simulation uses no
// pictures, sound device or real clock.
//
//     HouseWorld world(save, random, wall_clock_ms());
//     world.tap(place);                         // the Fip walks there, naps there, or begins a game
//     world.step(dt, wall_clock_ms());
//     for (auto sound : world.take_news().sounds) …
//
// The same save, random seed, times and requests always lead to exactly the same events.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/recent_entries.h"
#include "base/random.h"
#include "house/simulation/fip.h"
#include "house/simulation/human.h"
#include "house/simulation/idle.h"
#include "rules/minigame/effects.h"
#include "rules/save.h"

namespace tuft::house {

// The events that HouseWorld reports to the page.
struct HouseNews {
    std::vector<std::string_view> sounds;   // sounds to play
    std::vector<std::string> toasts;        // toasts to show
    std::vector<daily::Event> events;       // events for the daily rules
    const Hotspot* reached_game = nullptr;  // the game that the Fip has arrived at
    bool at_fridge = false;                 // whether the Fip has arrived at the fridge, to read the note there
    bool at_den_door = false;               // whether the Fip is at the cat flap and wants to go home to the den
    bool fip_placed = false;                // whether the Fip is suddenly elsewhere, for example on the other floor
    bool save_changed = false;              // whether the save has to be written
};

class HouseWorld {
public:
    // Begins a visit: the Fip comes in through the cat flap. `now` is the real time in Unix milliseconds, here and in
    // `step`.
    HouseWorld(Save& save, Random random, double now, DecorLevel decor_level = DecorLevel::lived_in);
    HouseWorld(const HouseWorld&) = delete;

    void step(double dt, double now);
    HouseNews take_news() { return std::exchange(pending_news, {}); }  // returns everything new since the last call

    // ---- the player's requests
    // A bool result says whether the Fip can do what was requested. `is_requested` is false if the request doesn't come
    // from the player, but the Fip does something on its own. A nap is then shorter, and the Fip doesn't look puzzled
    // if it can't get to the place.

    // Responds to a tap on the house, at a point in units of the house. Returns a name for the thing that was tapped,
    // such as "hotspot:drip", "nap:h_sofa", "closed" or "walk", for programs that drive the game.
    std::string tap(Vec2 at);
    // Pats the Fip if it naps at this point, in units of the house. Returns false if it doesn't.
    bool pat_napping_fip(Vec2 at);
    // Sends the Fip to the nearest of these cells, and calls `then` when it arrives. `then` is never called if the Fip
    // is sent elsewhere before. If the Fip is already walking to the same goals, and both calls have a `then`, the Fip
    // arrives at once. `marked_cell` gets a Marker.
    bool walk_to(std::span<const Cell> goals, std::function<void()> then, std::optional<Cell> marked_cell = {});
    // go_to_game() and go_to_den_door() send the Fip to a game, or to the cat flap that leads to the den. HouseNews
    // reports the arrival. If the Fip can't get there, HouseNews reports the arrival at once.
    void go_to_game(const Hotspot& spot);
    void go_to_den_door();
    // Sends the Fip to the other floor. `then` is called when it is there.
    void take_stairs(std::function<void()> then = {});
    bool go_to_nap(const NapPlace& place, bool is_requested = true);
    bool fetch_present(bool is_requested = true);  // makes the Fip take the present in the house to its human
    void call_human(std::string_view room);        // makes the Fip meow, so that the human comes to the room
    // Puts the Fip into a cell at once, after a mini-game or for programs that drive the game.
    void place_fip(Cell cell, int level);

    // ---- what the page sets
    bool idle_allowed = true;                 // whether the Fip may do something on its own now
    // Makes the Fip wait longer before it does something on its own. Call this when the player does something.
    void delay_idle() { idle.delay(*this); }

    // ---- what the page and the drawing ask
    // Returns a hash for finding out whether mini-games may have opened or closed. It changes with each minute of the
    // game's clock, and when the Fip's call for its human begins or ends.
    uint64_t change_key() const;
    // Returns the present that lies in the house. Returns nullptr if there is none, or if the Fip can't bring it to its
    // human now.
    const LyingPresent* available_present() const;
    bool is_usable(const NapPlace& place) const {  // whether the Fip can nap there now
        return place.room->level == level && map.is_open(*place.room) && place.is_usable_under(sky);
    }
    // nap_place_at() returns the place to nap on a piece or in a cell, and nap_place_for() the one on the piece at
    // which a game begins. Both return nullptr if there is no such place, or if the Fip can't nap there now.
    const NapPlace* nap_place_at(Cell cell, const Piece* piece) const;
    const NapPlace* nap_place_for(const Hotspot& spot) const;

    Save& save;
    HouseMap map;
    const std::vector<NapPlace> nap_places;
    HouseFip fip;
    HouseHuman human;
    SkyState sky;                  // updated with each minute of the game
    int level = 0;                 // the floor that the Fip is on, and that the player sees
    Effects effects;
    // A mark on the floor that briefly shows where the player sent the Fip.
    struct Marker {
        static constexpr double SECONDS = 1.1;
        Cell at;
        double t = 0;              // seconds since the mark appeared
        bool unreachable = false;  // whether the Fip can't get to the cell
    };
    std::optional<Marker> marker;
    double t = 0;                  // seconds since the visit began; all animations use this time

    // ---- for the simulation's other files
    Random random;                 // the only source of chance in the simulation
    Idle idle;
    HouseNews pending_news;
    bool can_bring_present() const;
    void carry_to_human();         // sends the Fip to its human with the present in its mouth, also to the other floor
    void play_sound(std::string_view name) { pending_news.sounds.push_back(name); }

    // ---- for programs that drive the game
    struct IdleChoice {
        const NapPlace* nap_place;  // nullptr if the Fip chose to fetch a present
        double t;                   // value of HouseWorld::t when the Fip made its choice
    };
    RecentEntries<IdleChoice, 80> idle_choices;

private:
    void update_by_clock(double now);

    // ---- walking
    void walk(double dt);
    void on_arrived();
    void finish_walk_at_once(std::function<void()> then);

    // ---- naps
    void begin_nap(const NapPlace& place, bool is_requested);
    void step_nap(double dt);
    void report_nap(const NapPlace& place);
    void wake();

    // ---- the human
    void go_to_human();
    void greet_human();
    std::vector<Cell> cells_near_human() const;
    bool walk_to_human(const std::function<void()>& then);
    bool can_human_take_present() const;
    void give_present();
    void follow_human_with_present();  // called if the human has walked away; the Fip gives up after a few tries

    // ---- what the Fip shows
    void purr(Vec2 heart_at);                        // also shows a heart at this point, in units of the house
    void show_hearts(Vec2 at, int count = 1);
    // Shows a "?" above the Fip. If a cell is given, also marks it as one that the Fip can't get to.
    void show_puzzled(std::optional<Cell> unreachable);

    // ---- taps, in taps.cpp
    std::string tap_cell(Cell cell);
    const Piece* front_piece_at(Vec2 at) const;
    void go_to_closed_room(const Room& room);
    void go_to_fridge(const Room& room, const Piece& fridge);
    void go_to_front_door();

    double now_ = 0;                        // real time in Unix milliseconds
    // The values for which update_by_clock() last updated the house: the minute of the game's clock, and the time at
    // which the Fip's call for its human ends (0 if there is no call). The first minute is so long ago that the human
    // doesn't walk to their place in the first update.
    int64_t minute_ = -1000;
    double call_end_ = 0;
    std::optional<LyingPresent> lying_present_;  // also set while available_present() is nullptr

    std::vector<Cell> goals_;           // the cells to one of which the Fip walks, or walked the last time
    std::function<void()> on_arrival_;  // called when the Fip arrives; may be empty
};

}  // namespace tuft::house
