// Household: a den for tests. As in the game, time passes, the sky changes, the Fip gets hungry, and the daily rules
// get all events. Household checks the Fip in every frame: the test fails if the Fip jumps from one place on the screen
// to another, or stands in furniture.
#pragma once
#include <gtest/gtest.h>

#include "den/simulation/world.h"
#include "rules/care.h"
#include "rules/daily/daily.h"
#include "rules/den/shape.h"
#include "rules/trips.h"

namespace tuft::den {

struct Household {
    static constexpr double FRAME = 1 / 60.0;      // length of a frame, in seconds
    static constexpr double NOON = 1707134400000;  // when the game begins, in Unix milliseconds

    Save save;
    DenWorld world;
    double now = NOON;  // current time, in Unix milliseconds
    int frames = 0;     // number of frames so far
    // All sounds, events and toasts that the den has reported so far, and whether the Fip was at the door to the house.
    std::vector<std::string> sounds;
    std::vector<daily::Event> events;
    std::vector<std::string> toasts;
    bool was_at_house_door = false;

    explicit Household(uint32_t seed = 7, Save with = new_save(NOON, 7))
        : save(std::move(with)), world(save, Mulberry32{seed}) {
        daily::open_den(save, time());
    }

    daily::Time time() const { return {now, 0}; }

    // ---- arranging the den
    std::vector<DenItem>& first_room_items() { return save.den.rooms[0].items; }
    // Removes all things from the den, and puts the Fip into column 1, row 3. After this call, the Fip does nothing on
    // its own.
    void empty_den() { replace_all_things({}); }
    // Like `empty_den`, but puts one thing into the first room, and returns it.
    ThingRef keep_only(DenItem item) {
        replace_all_things({item});
        return {0, 0};
    }
    // Adds things to the first room.
    void add_things(const std::vector<DenItem>& items) {
        first_room_items().insert(first_room_items().end(), items.begin(), items.end());
        world.on_den_changed();
    }
    // Adds a thing to the first room.
    ThingRef add_thing(DenItem item) {
        add_things({item});
        return {0, int(first_room_items().size()) - 1};
    }
    // Puts the resting Fip into a cell at once, without a walk.
    void put_fip(Cell cell) {
        world.fip.cell = cell;
        world.fip.at = column_and_row(cell);
        world.fip.previous_cell.reset();
        world.fip.shown_feet = feet_on(cell);
    }
    // Sets the needs, in points from 0 to 100.
    void set_needs(double food, double play, double love) {
        save.care.food = food, save.care.play = play, save.care.love = love;
        save.care.updated_at = now;
    }

    // ---- letting time pass
    void frame(double dt = FRAME) {
        constexpr int FRAMES_PER_SKY_UPDATE = 15, FRAMES_PER_DAY_UPDATE = 120, FRAMES_PER_NEEDS_UPDATE = 1800;
        now += dt * 1000;
        if (frames % FRAMES_PER_SKY_UPDATE == 0) world.sky = sky_at(now, save);
        if (frames % FRAMES_PER_DAY_UPDATE == 0) {
            update_world(save, now);
            daily::update_day(save, time());
        }
        if (frames % FRAMES_PER_NEEDS_UPDATE == 0) update_needs(save, now);
        frames++;
        const Vec2 previous_feet = world.fip.shown_feet;
        world.step(dt);
        check_fip(previous_feet, dt);
        take_news();
    }
    // Runs the game until `is_done` returns true, or for at most `max_secs`. Returns how many seconds that took.
    double run_until(const auto& is_done, double max_secs = 60) {
        double t = 0;
        for (; t < max_secs && !is_done() && !testing::Test::HasFatalFailure(); t += FRAME) frame();
        return t;
    }
    void run_for(double secs) {
        run_until([] { return false; }, secs);
    }
    double run_until_resting() {
        return run_until([this] { return is_resting(); });
    }
    // Runs until the Fip rests and is drawn in its cell, not in a leap to it.
    void run_until_settled() {
        run_until([this] { return is_resting() && world.fip.leap.is_over(); });
    }
    // Runs until the Fip has begun to use the thing to which it was sent.
    void run_until_using_thing() {
        run_until([this] { return world.fip.state == DenFip::State::using_thing; });
    }
    // Runs until the Fip has used a thing to the end. Returns at once if `events` already contains such a use.
    void run_until_thing_used(double max_secs = 60) {
        run_until([this] { return event_count(daily::Event::Type::use) > 0; }, max_secs);
    }
    // Runs until the Fip is in this step of an activity, such as "sleep".
    void run_until_step(std::string_view name) {
        run_until([&] { return is_in_step(name); });
    }

    // ---- what happened
    // Collects the den's news, and passes its events to the daily rules. `frame` calls this function, too.
    void take_news() {
        DenNews news = world.take_news();
        for (const auto sound : news.sounds) sounds.emplace_back(sound);
        for (const auto& toast : news.toasts) toasts.push_back(toast);
        was_at_house_door |= news.at_house_door;
        for (const daily::Event& event : news.events) {
            events.push_back(event);
            const daily::Outcome outcome = daily::apply_event(save, time(), event);
            world.show_outcome(outcome);
            if (outcome.became_happy_day) world.celebrate_happy_day();
        }
    }
    bool is_resting() const { return world.fip.is_resting(); }
    // Returns whether the Fip is in this step of an activity.
    bool is_in_step(std::string_view name) const {
        return world.fip.acting && world.fip.acting->playback.step().name == name;
    }
    bool has_played(std::string_view sound) const { return std::ranges::find(sounds, sound) != sounds.end(); }
    int event_count(daily::Event::Type type) const {
        return int(std::ranges::count(events, type, &daily::Event::type));
    }

private:
    void replace_all_things(const std::vector<DenItem>& items) {
        save.den.rooms.resize(1);
        first_room_items() = items;
        world.on_den_changed();
        world.idle_allowed = false;
        put_fip({1, 3});
    }

    // Fails the test if the Fip stands in furniture, or if it has jumped since the last frame. `previous_feet` is where
    // its feet were drawn in that frame.
    void check_fip(Vec2 previous_feet, double dt) {
        const DenFip& fip = world.fip;
        const bool is_on_thing(world.fip_appearance().on_thing);
        const bool is_on_floor = fip.state != DenFip::State::hopping && fip.leap.is_over() && !is_on_thing;
        // Before the Fip jumps onto a bed, its cell is already that of the bed, but it is shown in the cell beside it.
        const Cell shown_cell = world.map.cell_at(fip.shown_feet).value_or(fip.nearest_cell());
        const bool is_in_furniture = world.map.is_blocked(fip.nearest_cell()) && world.map.is_blocked(shown_cell);
        ASSERT_FALSE(is_on_floor && is_in_furniture) << "the Fip stands in furniture " << describe_fip();

        constexpr double MAX_SPEED = 600;  // units per second; no walk or leap is faster
        const double max_distance = 4 + MAX_SPEED * dt;
        ASSERT_LT(distance(fip.shown_feet, previous_feet), max_distance) << "the Fip jumps " << describe_fip();
    }
    std::string describe_fip() const {
        const DenFip& fip = world.fip;
        std::string act;
        if (fip.acting) {
            const ActPlayback& playback = fip.acting->playback;
            act = std::string(act_name(playback.plan.act)) + "/" + std::string(playback.step().name);
        }
        return "at " + std::to_string(fip.at.x) + " " + std::to_string(fip.at.y) + " in state " +
               std::to_string(int(fip.state)) + " " + act + " at " + std::to_string(world.t) + " s";
    }
};

}  // namespace tuft::den
