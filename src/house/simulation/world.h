// The simulation of the house while the Fip visits it: the Fip, its human, and what happens between them. The page
// passes on the player's wishes and the time, and gets news in return. The simulation uses no pictures, sound device or
// real clock.
//
//     HouseWorld world(save, random, wall_ms());
//     world.tap(finger);                        // the Fip walks there, naps there, or begins a game
//     world.step(dt, wall_ms());
//     for (auto sound : world.take_news().sounds) …
//
// The same random seed, steps and wishes always lead to exactly the same events.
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
    std::vector<std::string_view> sounds;   // to play
    std::vector<std::string> toasts;        // to show
    std::vector<daily::Event> events;       // for the daily rules
    const Hotspot* reached_game = nullptr;  // the Fip has arrived where this game begins
    bool at_fridge = false;                 // whether the Fip has arrived at the fridge, to read the note there
    bool at_den_door = false;               // whether the Fip is at the cat flap and wants to go home to the den
    bool fip_placed = false;                // whether the Fip was put somewhere else at once, maybe on the other floor
    bool save_changed = false;              // whether the save has to be written
};

class HouseWorld {
public:
    // The Fip comes in through the cat flap. `now` is the real time in Unix milliseconds, here and in `step`.
    HouseWorld(Save& save, Random random, double now, DecorLevel decor_level = DecorLevel::lived_in);
    HouseWorld(const HouseWorld&) = delete;

    void step(double dt, double now);
    HouseNews take_news() { return std::exchange(pending_news, {}); }  // returns everything new since the last call

    // ---- the player's wishes
    // A bool result says whether the wish can be fulfilled. `directed` is false if the Fip chose something itself: a
    // nap is shorter then, and the Fip doesn't look puzzled if there is no way.

    // Responds to a tap on the floor that is shown, in units of the house. Returns what was there, for an outside
    // driver: "hotspot:drip", "nap:h_sofa", "closed", "walk" …
    std::string tap(Vec2 at);
    // Pats the Fip if it naps at this point. Returns whether it does.
    bool pat_napping_fip(Vec2 at);
    // Sends the Fip to the nearest goal. `then` is called when it arrives, unless it is sent elsewhere before. If this
    // is called again on the way, with the same goals and a `then`, the Fip is there at once.
    bool walk_to(std::span<const Cell> goals, std::function<void()> then, std::optional<Cell> marked_cell = {});
    // These send the Fip somewhere. The news say when it has arrived. If there is no way, they say so at once.
    void go_to_game(const Hotspot& spot);
    void go_to_den_door();
    // Sends the Fip to the other floor. `then` is called when it is there.
    void take_stairs(std::function<void()> then = {});
    bool go_to_nap(const NapPlace& place, bool directed = true);
    bool fetch_present(bool directed = true);  // the Fip takes the present that lies in the house to its human
    void call_human(std::string_view room);    // the Fip meows, and the human comes to the room
    // Puts the Fip into a cell at once, after a mini-game or for an outside driver.
    void place_fip(Cell cell, int level);

    // ---- what the page sets
    bool idle_allowed = true;                 // whether the Fip may find something to do itself
    // Makes the Fip wait longer before it finds something to do, because the player is busy.
    void delay_idle() { idle.delay(*this); }

    // ---- what the page and the drawing ask
    // Returns a number that changes with the game's minute, and when a call of the human begins or ends. While it stays
    // the same, all gates do, too.
    uint64_t change_key() const;
    // Returns the present that lies in the house; nullptr if there is none, or nobody to bring it to.
    const LyingPresent* available_present() const;
    bool is_usable(const NapPlace& place) const {  // whether the Fip can nap there now
        return place.room->level == level && map.is_open(*place.room) && place.is_usable_under(sky);
    }
    // Return the usable place to nap on a piece or cell, or at the piece of a game; nullptr if there is none.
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
    // A mark on the floor that shows for a moment where the player sent the Fip.
    struct Marker {
        static constexpr double SECONDS = 1.1;
        Cell at;
        double t = 0;              // seconds since it appeared
        bool unreachable = false;  // whether the Fip has no way there
    };
    std::optional<Marker> marker;
    double t = 0;                  // seconds since the simulation began; all animations follow this clock

    // ---- for the simulation's other files
    Random random;                 // the only source of chance in the simulation
    Idle idle;
    HouseNews pending_news;
    bool can_bring_present() const;
    void carry_to_human();         // brings the human what the Fip carries, also from the other floor
    void play_sound(std::string_view name) { pending_news.sounds.push_back(name); }

    // ---- for an outside driver
    struct IdleChoice {
        const NapPlace* nap_place;  // nullptr if the Fip chose to fetch a present
        double t;                   // on the clock `t`
    };
    RecentEntries<IdleChoice, 80> idle_choices;

private:
    void update_by_clock(double now);

    // ---- walking
    void walk(double dt);
    void on_arrived();
    void finish_walk_at_once(std::function<void()> then);

    // ---- naps
    void begin_nap(const NapPlace& place, bool directed);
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

    // ---- what the Fip shows
    void purr(Vec2 heart);                           // with a heart at this point, in units of the house
    void show_hearts(Vec2 at, int count = 1);
    void show_puzzled(std::optional<Cell> unreachable);  // marks the cell that it can't get to, if there is one

    // ---- taps, in taps.cpp
    std::string tap_cell(Cell cell);
    const Piece* front_piece_at(Vec2 at) const;
    void go_to_closed_room(const Room& room);
    void go_to_fridge(const Room& room, const Piece& fridge);
    void go_to_front_door();

    double now_ = 0;                        // real time in Unix milliseconds
    // The values for which update_by_clock() last ran: the game's minute, and the end of the human's call (0 if nobody
    // called them).
    int64_t minute_ = -1000;
    double call_end_ = 0;
    std::optional<LyingPresent> lying_present_;  // whether or not anybody can take it

    // While the Fip walks: where it was sent, and what happens when it arrives.
    std::vector<Cell> goals_;
    std::function<void()> on_arrival_;
};

}  // namespace tuft::house
