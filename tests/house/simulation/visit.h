// Visit: the Fip's visit to a house, for tests. As in the game, time passes, and the daily rules get all events.
#pragma once
#include <gtest/gtest.h>

#include "house/simulation/world.h"
#include "rules/daily/daily.h"
#include "rules/world/clock.h"

namespace tuft::house {

// Returns the game minute at which the clock shows this time on the first day, which is a Saturday.
constexpr int64_t clock_time(int hour, int minute = 0) { return hour * 60 + minute; }

struct Visit {
    static constexpr double FRAME = 1 / 60.0;      // length of a frame, in seconds
    static constexpr double NOON = 1707134400000;  // when the player's save was created, in Unix milliseconds

    Save save;
    double now;      // current time, in Unix milliseconds
    HouseWorld world;
    HouseNews news;  // all toasts and events so far, and the places that the Fip has reached

    // Begins a visit at a minute of the game's clock. The Fip does nothing on its own until `idle_allowed` is set.
    explicit Visit(int64_t minute = clock_time(9), uint32_t seed = 0)
        : save(new_save(NOON, seed)), now(real_time_at(minute, save)), world(save, Mulberry32{7}, now) {
        world.idle_allowed = false;
    }

    // ---- letting time pass
    void frame() {
        now += FRAME * 1000;
        world.step(FRAME, now);
        HouseNews latest = world.take_news();
        for (const daily::Event& event : latest.events) {
            daily::apply_event(save, {now, 0}, event);
            news.events.push_back(event);
        }
        for (auto& text : latest.toasts) news.toasts.push_back(std::move(text));
        if (latest.reached_game) news.reached_game = latest.reached_game;
        news.at_den_door |= latest.at_den_door;
        news.at_fridge |= latest.at_fridge;
    }
    void run_for(double seconds) {
        for (double t = 0; t < seconds; t += FRAME) frame();
    }
    // Runs until `is_done` returns true. The test fails if that takes longer than `max_seconds`.
    template <class IsDone>
    void run_until(IsDone&& is_done, double max_seconds = 60) {
        for (double t = 0; t < max_seconds; t += FRAME) {
            frame();
            if (is_done()) return;
        }
        ADD_FAILURE() << "not done after " << max_seconds << " seconds";
    }
    void run_until_resting() {
        run_until([this] { return world.fip.is_resting(); });
    }
    void run_until_asleep() {
        run_until([this] { return world.fip.is_asleep(); });
    }
    // Sets the game's clock. The human and the sky only change in the next frame.
    void set_clock(int64_t minute) { now = real_time_at(minute, save); }

    // ---- the house
    std::string tap(Cell cell) { return world.tap(middle_of(cell)); }
    std::string tap_human() {
        constexpr double HEIGHT_ABOVE_FEET = 20;  // units
        return world.tap(world.human.shown_feet() - Vec2{0, HEIGHT_ABOVE_FEET});
    }
    const Hotspot& game(std::string_view id) const { return *world.map.find_hotspot(id); }
    // Returns the first place where the Fip can take this kind of nap. "h_sofa" is a nap on a sofa, for example.
    const NapPlace& nap_place(std::string_view kind) const {
        return *std::ranges::find_if(world.nap_places, [&](const NapPlace& place) { return place.spot->id == kind; });
    }
};

}  // namespace tuft::house
