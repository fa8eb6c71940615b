// The house while the Fip visits it: the Fip, its human, and what happens between them. Time and the player's wishes go in, news comes out; it
// knows no picture, no sound device and no clock.
//
//     HouseWorld world(save, random, wall_ms());
//     world.tap(finger);                        // the Fip walks there, naps there, or finds a game
//     world.step(dt, wall_ms());
//     for (auto sound : world.take_news().sounds) …
//
// The same seed, steps and wishes always lead to the same events.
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

struct HouseNews {
    std::vector<std::string_view> sounds;
    std::vector<std::string> toasts;
    std::vector<daily::Event> events;       // for the daily layer
    const Hotspot* reached_game = nullptr;  // the Fip has reached a game,
    bool at_fridge = false;                 // or the note on the fridge
    bool at_den_door = false;               // it goes home through its flap
    bool level_changed = false;
    bool save_changed = false;              // the save is no longer what was written
};

class HouseWorld {
public:
    HouseWorld(Save& save, Random random, double now, DecorLevel decor_level = DecorLevel::lived_in);
    HouseWorld(const HouseWorld&) = delete;

    void step(double dt, double now);  // `now`: real time in Unix milliseconds
    HouseNews take_news() { return std::exchange(pending_news, {}); }  // what has happened since it was last asked

    // ---- wishes
    // A tap on the floor that is shown, in units. Answers what was there, for an outside driver: "hotspot:drip", "nap:h_sofa", "closed", "walk" …
    std::string tap(Vec2 at);
    bool pat_napping_fip(Vec2 at);         // if it naps there; returns whether it does
    void go_to_game(const Hotspot& spot);
    void go_to_den_door();
    void take_stairs(std::function<void()> then = {});
    bool walk_to(std::span<const Cell> goals, std::function<void()> then = {}, std::optional<Cell> marked_cell = {});
    bool go_to_nap(const NapPlace& place, bool directed = true);  // directed: the player wants it
    bool fetch_present(bool directed = true);
    void call_human(std::string_view room);
    // Stands somewhere at once: back from a game, or for an outside driver.
    void place_fip(Cell cell, int level);

    // ---- what the page lets in
    bool idle_allowed = true;                 // the Fip finds itself something to do; not while the player reads, or moves the view
    void delay_idle() { idle.delay(*this); }  // the player is busy: the Fip waits for a while

    uint64_t change_key() const;                    // another one when the game's minute changes, or the human is called or no longer is
    const LyingPresent* available_present() const;  // that lies in the house, while there is somebody to bring it to
    const NapPlace* nap_place_at(Cell cell, const Piece* piece) const;  // none where it can't nap there now
    const NapPlace* nap_place_for(const Hotspot& spot) const;
    bool is_usable(const NapPlace& place) const { return place.room->level == level && map.is_open(*place.room) && place.is_usable_under(sky); }

    Save& save;
    HouseMap map;
    const std::vector<NapPlace> nap_places;
    HouseFip fip;
    HouseHuman human;
    SkyState sky;                  // of this minute
    int level = 0;                 // the one the Fip is on, and the player sees
    Effects effects;
    struct Marker {                // where the player sent the Fip, for a moment
        static constexpr double SECONDS = 1.1;
        Cell at;
        double t = 0;
        bool unreachable = false;  // no way there
    };
    std::optional<Marker> marker;
    double t = 0;                  // seconds the house has lived; the clock of all its motion

    // ---- for its own parts
    Random random;                               // all chance
    Idle idle;
    HouseNews pending_news;
    struct IdleChoice {                          // by the Fip itself: the place of a nap, or none for a present
        const NapPlace* nap_place;
        double t;
    };
    RecentEntries<IdleChoice, 80> idle_choices;  // lately, for an outside driver
    void carry_to_human();
    bool can_bring_present() const;
    void play_sound(std::string_view name) { pending_news.sounds.push_back(name); }

private:
    void read_clock(double now);
    void walk(double dt);
    void hurry(std::function<void()> then);
    void sleep(double dt);
    void arrive();
    void wake();
    void begin_nap(const NapPlace& place, bool directed);
    void give_present();
    void hearts(Vec2 at, int count = 1);
    void purr(Vec2 heart);                  // patted
    void no_way(std::optional<Cell> at);

    // ---- what a tap can meet
    std::string tap_cell(Cell cell);
    const Piece* standing_at(Vec2 at) const;
    void go_to_closed(const Room& room);
    void go_to_human();
    void greet_human();
    void go_to_fridge(const Room& room, const Piece& fridge);
    std::vector<Cell> near_human() const;
    bool walk_to_human(const std::function<void()>& then);
    bool human_takes_presents() const;

    double now_ = 0;
    int64_t minute_ = -1000;                // of the game's clock: what follows from it is right for this one,
    double called_ = 0;                     // and for this call of the human
    std::optional<LyingPresent> lying_;     // whether or not anybody is there to take it
    std::vector<Cell> goals_;               // of the Fip's way,
    std::function<void()> then_;            // and what comes once it is there
};

}  // namespace tuft::house
