// Tests of the Fip's visits to the house: where taps send it, its naps, and the presents that it brings to the human.
#include "house/simulation/shapes.h"
#include "house/simulation/visit.h"

namespace tuft::house {
namespace {

// A free cell in the hall of the house with seed 0, which most tests use.
constexpr Cell HALL_FLOOR{8, 20};
constexpr int GROUND_FLOOR = 0, BASEMENT = -1;

TEST(HouseVisit, ATapSaysWhatIsThereAndSendsTheFip) {
    const struct {
        const char* place;
        Cell cell;
        const char* result;
    } CASES[] = {
        {"the tap in the kitchen", {4, 7}, "hotspot:drip"},
        {"the floor of the hall", {8, 15}, "walk"},
        {"outside of the house", {40, 90}, "nothing"},
        {"the front door", {8, 26}, "front"},
        {"the cat flap", {7, 7}, "den"},
    };
    // Each case gets a new visit, so that no earlier tap affects the place of the Fip. The last
    // wait also fails the test if the Fip doesn't come to rest within 60 seconds after the tap.
    for (const auto& [place, cell, result] : CASES) {
        Visit visit;
        visit.run_until_resting();
        EXPECT_EQ(visit.tap(cell), result) << place;
        visit.run_until_resting();
    }
}

TEST(HouseVisit, EveryGameCanBeReachedFromBothFloors) {
    for (const int level : {GROUND_FLOOR, BASEMENT}) {
        Visit visit;
        // Puts the Fip into the basement directly, without a walk. This only sets where the first
        // walk begins: each later one starts where the Fip stopped at the previous game.
        if (level == BASEMENT) visit.world.place_fip(visit.world.map.stairs(), BASEMENT);
        for (const Hotspot& game : visit.world.map.plan.hotspots) {
            // `reached_game` keeps its value until another game is reached. Without this reset,
            // the game of the previous round would still be there.
            visit.news = {};
            visit.world.go_to_game(game);
            visit.run_until_resting();
            // Compares addresses, so the reported game has to be the very element of this visit's
            // plan, not an equal copy.
            EXPECT_EQ(visit.news.reached_game, &game) << game.id << " from level " << level;
        }
    }
}

TEST(HouseVisit, TheStairsLeadToTheOtherFloorAndTheFlapToTheDen) {
    Visit visit;
    visit.run_until_resting();
    visit.world.take_stairs();
    visit.run_until_resting();
    EXPECT_EQ(visit.world.level, BASEMENT);
    // `run_until` runs a frame before it checks its condition, so this wait lets at least one more
    // frame pass even if the Fip already rests on the stairs.
    visit.run_until_resting();
    EXPECT_NE(visit.world.fip.cell(), visit.world.map.stairs())
        << "the Fip has to step off the stairs: otherwise, a tap on them would pat the Fip";
    visit.world.take_stairs();
    visit.run_until_resting();
    EXPECT_EQ(visit.world.level, GROUND_FLOOR);

    visit.world.go_to_den_door();
    // `news` is only filled in `frame`, and none has run since the request. So this makes sure
    // that the walks before it haven't already set the flag, which would make the last check
    // meaningless.
    EXPECT_FALSE(visit.news.at_den_door) << "the Fip has to walk there first";
    visit.run_until_resting();
    EXPECT_TRUE(visit.news.at_den_door);
}

TEST(HouseVisit, ANewRequestReplacesTheOldOne) {
    Visit visit;
    visit.run_until_resting();
    visit.world.go_to_game(visit.game("drip"));
    // About 18 frames: the Fip is on its way, but hasn't reached the game yet when the tap
    // replaces the request.
    visit.run_for(0.3);
    EXPECT_EQ(visit.tap(HALL_FLOOR), "walk");
    visit.run_until_resting();
    // `news` collects what all frames report, so a null pointer means that the Fip didn't reach
    // the game at any time, not just that it isn't there now.
    EXPECT_EQ(visit.news.reached_game, nullptr);
    EXPECT_EQ(visit.world.fip.cell(), HALL_FLOOR);
}

TEST(HouseVisit, ARepeatedRequestIsFulfilledAtOnce) {
    const Cell south_end_of_hall{8, 24};
    // The lambdas below capture nothing, so they convert to these plain function pointers. They
    // get the visit as an argument because each case creates its own.
    struct Request {
        const char* name;
        void (*make)(Visit& visit);
        bool (*is_fulfilled)(Visit& visit);
    };
    const Request to_den = {
        "to the den",
        [](Visit& visit) { visit.world.go_to_den_door(); },
        [](Visit& visit) { return visit.news.at_den_door; }};
    const Request to_game = {
        "to a game",
        [](Visit& visit) { visit.world.go_to_game(visit.game("drip")); },
        [](Visit& visit) { return visit.news.reached_game != nullptr; }};
    const Request to_nap = {
        "to a nap",
        [](Visit& visit) { visit.world.go_to_nap(visit.nap_place("h_table")); },
        [](Visit& visit) { return visit.world.fip.nap.has_value(); }};
    // The two requests of a case always differ. So the first `repeated.make` is a new request, and
    // only the second one repeats it.
    const struct {
        Request previous, repeated;
    } CASES[] = {{to_game, to_den}, {to_den, to_game}, {to_den, to_nap}};
    for (const auto& [previous, repeated] : CASES) {
        SCOPED_TRACE(repeated.name);
        Visit visit;
        // The start has to be far from all targets. The cat flap is at 7,7, for example, 17 rows
        // north of here, so the Fip can't get there in the 0.6 seconds before the repeated
        // request.
        visit.world.place_fip(south_end_of_hall, GROUND_FLOOR);
        previous.make(visit);
        visit.run_for(0.3);
        repeated.make(visit);
        visit.run_for(0.3);
        EXPECT_FALSE(repeated.is_fulfilled(visit)) << "after the first request, the Fip has to walk";
        repeated.make(visit);
        // A single frame has to be enough now, whatever distance is left.
        visit.frame();
        EXPECT_TRUE(repeated.is_fulfilled(visit));
    }
}

TEST(HouseVisit, RepeatedTapsOnTheFloorDontHurryTheFip) {
    const Cell south_end_of_hall{8, 24}, north_end_of_hall{8, 12};
    Visit visit;
    visit.world.place_fip(south_end_of_hall, GROUND_FLOOR);
    // The same cell is tapped in three successive frames. Unlike repeated requests for a game, the
    // den or a nap, these taps must leave the Fip walking the 12 rows.
    for (int i = 0; i < 3; i++) {
        visit.tap(north_end_of_hall);
        visit.frame();
    }
    EXPECT_TRUE(visit.world.fip.is_walking()) << "the Fip has arrived at once";
}

TEST(HouseVisit, TheHumanDoesntHideTheFip) {
    for (const uint32_t seed : {1u, 2u, 3u, 4u, 5u, 6u}) {
        SCOPED_TRACE(seed);
        Visit bedtime(clock_time(22, 35), seed);
        bedtime.run_until_resting();
        // If the tap hit something else, the Fip wouldn't be sent to the human, and the comparison
        // of their cells would say nothing. Hence the `ASSERT`.
        ASSERT_EQ(bedtime.tap_human(), "human");  // sends the Fip to the human
        bedtime.run_until_resting();
        const Cell human = bedtime.world.human.cell(), fip = bedtime.world.fip.cell();
        // A larger y is further south and in front on the screen. With the human at 5,10, the Fip
        // may be at 4,10 or 5,11, but not at 5,10 or 5,9.
        const bool is_in_front = fip.y > human.y, is_beside = fip.y == human.y && fip.x != human.x;
        EXPECT_TRUE(is_in_front || is_beside) << "the Fip is behind the human";

        Visit cooking(clock_time(17, 45), seed);
        const Hotspot& game_at_human = cooking.game("sneak");
        cooking.world.go_to_game(game_at_human);
        cooking.run_until_resting();
        EXPECT_TRUE(cooking.news.reached_game);
        // The game begins where the human stands at this time, so the Fip has to stop at another
        // cell and still count as having reached the game.
        EXPECT_NE(cooking.world.fip.cell(), cooking.world.human.cell());
    }
}

// Lets the Fip do what it likes for two days. In each frame, this test checks that neither the Fip nor the human jumps
// from one place on the screen to another, and that the Fip doesn't stand in furniture.
TEST(HouseVisit, TheFipKeepsItselfBusy) {
    // At 60 frames per second, these limits allow 840 units per second for the Fip and 960 for the
    // human.
    constexpr double MAX_FIP_STEP = 14, MAX_HUMAN_STEP = 16;  // units in one frame
    constexpr uint32_t SEED_STEP = 7919;  // spreads the seeds over a wide range
    for (uint32_t house = 0; house < 4; house++) {
        SCOPED_TRACE(house);
        Visit visit(clock_time(9), house * SEED_STEP);
        visit.world.idle_allowed = true;
        // These are references, so they show the current state after each frame. The positions
        // below are copies, because they have to survive the next frame.
        const HouseFip& fip = visit.world.fip;
        const HouseHuman& human = visit.world.human;
        Vec2 previous_fip_feet = fip.shown_feet.at, previous_human_feet = human.shown_feet();
        const double end = real_time_at(2 * DAY_MINUTES + clock_time(9), visit.save);
        while (visit.now < end) {
            visit.frame();
            const double t = visit.world.t;
            // `ASSERT` ends the test at the first jump. Otherwise, one mistake could be reported
            // in a great many frames.
            ASSERT_LT(distance(fip.shown_feet.at, previous_fip_feet), MAX_FIP_STEP) << "the Fip jumps at " << t;
            ASSERT_LT(distance(human.shown_feet(), previous_human_feet), MAX_HUMAN_STEP) << "the human jumps at " << t;
            // Only a resting Fip is checked. While it moves, its cell may be one that isn't
            // walkable.
            ASSERT_TRUE(!fip.is_resting() || visit.world.map.is_walkable(fip.cell(), visit.world.level))
                << "the Fip stands in furniture at " << t;
            previous_fip_feet = fip.shown_feet.at;
            previous_human_feet = human.shown_feet();
        }
        const auto event_count = [&](daily::Event::Type type) {
            return std::ranges::count(visit.news.events, type, &daily::Event::type);
        };
        // `news.events` holds the events of both days, since `frame` only appends to it.
        EXPECT_GT(event_count(daily::Event::Type::nap), 100);
        EXPECT_GT(event_count(daily::Event::Type::present), 4);
        EXPECT_GT(visit.save.album.stickers.size(), 8u) << "the album has a sticker for each new place to nap";
    }
}

// ---- naps

TEST(HouseNaps, TheFipLiesOnThePieceWhereItNaps) {
    // Only the kind and the width are given, and the other members keep their defaults. So the
    // expected point depends on nothing in a generated house.
    const Piece sofa_at_origin{.id = "", .kind = "sofa", .w = 3};
    const Vec2 seat_on_sofa{100.8, 16};
    EXPECT_NEAR(napping_feet_on(sofa_at_origin).x, seat_on_sofa.x, 1e-9);
    EXPECT_NEAR(napping_feet_on(sofa_at_origin).y, seat_on_sofa.y, 1e-9);

    Visit visit;
    // All naps share one visit. From the second one on, the Fip is asleep on the previous piece
    // when it is sent to the next, so this also covers the way from nap to nap.
    for (const char* kind :
         {"h_sofa", "h_woolbasket", "h_bed", "h_box", "h_table", "h_chaise", "h_keyboard", "h_laundry"}) {
        const NapPlace& place = visit.nap_place(kind);
        ASSERT_TRUE(visit.world.go_to_nap(place)) << kind;
        visit.run_until_asleep();
        visit.run_for(0.5);
        const Rect top = top_of(*place.piece);
        EXPECT_TRUE(top.contains(visit.world.fip.shown_feet.at)) << kind;
        // The nap has to be the latest event and name this spot, so it must be reported at most
        // half a second after the Fip has fallen asleep.
        EXPECT_EQ(visit.news.events.back().spot, kind);
    }
}

TEST(HouseNaps, EndAfterAWhileAndWhenTheSunIsGone) {
    Visit visit;
    // Tries 10:00, 11:00 and so on, until the sky is sunny. The frame after each change is needed,
    // because the sky doesn't follow the clock before it. The limit of 100 days keeps the loop
    // from running forever.
    const auto wait_for_sun = [&] {
        const int64_t max_minute = 100 * DAY_MINUTES;
        for (int64_t minute = clock_time(10); !NapPlace::is_sunny(visit.world.sky) && minute < max_minute;
             minute += 60) {
            visit.set_clock(minute);
            visit.frame();
        }
    };
    wait_for_sun();
    // Waits until the Fip's nap is over. Returns how many seconds the Fip slept.
    const auto sleep_until_awake = [&] {
        // The walk and the hop must not count as sleep, so the counting begins only after this
        // wait.
        visit.run_until_asleep();
        double seconds = 0;
        // The condition is checked once after each frame, so adding `FRAME` in it measures the
        // time. The limit of 300 seconds replaces the default of 60, which is shorter than the nap
        // of 240 seconds.
        visit.run_until([&] {
            seconds += Visit::FRAME;
            return !visit.world.fip.nap;
        }, 300);
        return seconds;
    };
    constexpr double SECONDS_IF_ASKED = 240;
    visit.world.go_to_nap(visit.nap_place("h_sofa"));
    EXPECT_NEAR(sleep_until_awake(), SECONDS_IF_ASKED, 0.1);

    constexpr double MIN_IDLE_SECONDS = 22, MAX_IDLE_SECONDS = 38;  // if the Fip naps without being asked
    constexpr bool is_requested = false;
    // A nap that the Fip takes on its own is much shorter than one that the player asks for. Its
    // length varies, so only a range is checked.
    visit.world.go_to_nap(visit.nap_place("h_box"), is_requested);
    const double seconds = sleep_until_awake();
    EXPECT_TRUE(seconds > MIN_IDLE_SECONDS && seconds < MAX_IDLE_SECONDS + 0.1) << seconds;

    // Unlike the other places in this test, this one depends on the sun: it isn't usable any more
    // after sunset, as the last check shows.
    const NapPlace& window_sill = visit.nap_place("h_sill");
    visit.world.go_to_nap(window_sill);
    visit.run_until_asleep();
    const auto wait_for_sunset = [&] {
        constexpr double MINUTE = 60000;  // milliseconds
        // `sun_progress` is empty once the sun has set. Each pass moves the clock by a minute, but
        // simulates only one frame, so that the evening comes quickly.
        while (visit.world.sky.sun_progress) {
            visit.now += MINUTE;
            visit.frame();
        }
    };
    wait_for_sunset();
    EXPECT_FALSE(visit.world.fip.nap) << "the Fip has to wake up when the sun has set";
    EXPECT_FALSE(visit.world.is_usable(window_sill));
}

TEST(HouseNaps, AreInterruptedByANewRequest) {
    // Seconds after the Fip has begun to hop onto the box where it naps.
    const double hopping = 0.1, still_hopping = 0.3, just_asleep = 0.42, asleep = 5;
    for (const double moment : {hopping, still_hopping, just_asleep, asleep}) {
        Visit visit;
        visit.run_until_resting();
        visit.world.go_to_nap(visit.nap_place("h_box"));
        // `nap` is already set when the Fip begins to hop, before it is asleep. That is why the
        // moments are counted from here and not from `run_until_asleep`.
        visit.run_until([&] { return visit.world.fip.nap.has_value(); });
        visit.run_for(moment);
        // The request has to work in the middle of a hop as well as in deep sleep: the Fip must
        // arrive at the door, and no nap may be left over.
        visit.world.go_to_den_door();
        visit.run_until_resting();
        EXPECT_TRUE(visit.news.at_den_door) << moment;
        EXPECT_FALSE(visit.world.fip.nap) << moment;
    }
}

// While the Fip leaps off a piece of furniture, `leaving_piece` says which one it is, so that the Fip is drawn on top
// of it. That ends with the leap, or when the Fip is put elsewhere.
TEST(HouseNaps, TheFipIsDrawnOnTopOfThePieceWhileItLeapsOff) {
    for (const bool is_put_elsewhere : {false, true}) {
        Visit visit;
        const HouseFip& fip = visit.world.fip;
        const NapPlace& table = visit.nap_place("h_table");
        visit.world.go_to_nap(table);
        visit.run_until_asleep();
        visit.world.go_to_den_door();
        // Long enough for the leap to begin, and short enough that it isn't over. Both checks
        // below need the Fip in the air.
        visit.run_for(0.1);
        EXPECT_TRUE(fip.shown_feet.is_leaping());
        EXPECT_EQ(fip.leaving_piece, table.piece);
        if (is_put_elsewhere) {
            visit.world.place_fip(visit.world.map.stairs(), BASEMENT);
            // Runs exactly one frame, which has to be enough to forget the piece. The other case
            // waits for the leap to end by itself.
            visit.run_for(Visit::FRAME);
        } else {
            constexpr double REST_OF_LEAP = 0.2;  // seconds
            visit.run_for(REST_OF_LEAP);
        }
        EXPECT_EQ(fip.leaving_piece, nullptr) << (is_put_elsewhere ? "when put elsewhere" : "after the leap");
    }
}

// ---- presents

struct Presents : testing::Test {
    Visit visit{clock_time(9, 30)};  // at this time, the human drinks tea in the armchair

    // Makes the Fip fetch the present that lies in the house. When this function returns, the Fip is on its way to the
    // human with it.
    void pick_up_present() {
        visit.run_until_resting();
        // In a helper like this, a failed `ASSERT` only leaves the helper. The test that called it
        // still goes on.
        ASSERT_TRUE(visit.world.available_present());
        ASSERT_TRUE(visit.world.fetch_present());
        visit.run_until([this] { return is_carried(); });
        EXPECT_FALSE(visit.world.available_present()) << "the present still lies on the floor";
    }
    bool is_carried() const { return visit.world.fip.carried_present.has_value(); }
    // Looks only at the latest event, so a later event would hide the present. The tests therefore
    // use it as a condition of `run_until`, which checks it after each frame.
    bool is_given() const {
        return !visit.news.events.empty() && visit.news.events.back().type == daily::Event::Type::present;
    }
};

TEST_F(Presents, AreBroughtToTheHuman) {
    pick_up_present();
    visit.run_until([this] { return is_given(); });
    EXPECT_FALSE(is_carried());
    ASSERT_TRUE(visit.world.human.speech) << "the human has to thank the Fip";
    constexpr double SPEECH_SECONDS = 3.5;
    // The thanks appear together with the event, so the time of the speech bubble is counted from
    // the handover.
    visit.run_for(SPEECH_SECONDS);
    EXPECT_FALSE(visit.world.human.speech) << "the speech bubble doesn't disappear";
    visit.run_for(20);
    EXPECT_FALSE(visit.world.available_present()) << "there must be only one present in three hours";
}

// The player sends the Fip away from the human, and then to the mini-game that begins at the human's armchair. The Fip
// keeps the present, and brings it to the human as soon as it may do what it likes.
TEST_F(Presents, ArentLostWhenTheFipIsSentElsewhere) {
    pick_up_present();
    // The tap replaces the walk to the human, but must not take the present from the Fip.
    EXPECT_EQ(visit.tap(HALL_FLOOR), "walk");
    visit.run_until_resting();
    ASSERT_TRUE(is_carried());

    const std::string game_at_armchair = "hotspot:devuvar_adevad";
    // The human sits, so the tap goes 10 units above the feet instead of the 20 in `tap_human`. In
    // the armchair, such a tap gives the game there and not "human".
    const Vec2 on_seated_human = visit.world.human.shown_feet() - Vec2{0, 10};
    EXPECT_EQ(visit.world.tap(on_seated_human), game_at_armchair);
    visit.run_until_resting();

    const auto let_fip_do_what_it_likes = [this] { visit.world.idle_allowed = true; };
    // A visit starts with `idle_allowed` off. From here on, the Fip has to bring the present
    // without another request.
    let_fip_do_what_it_likes();
    visit.run_until([this] { return is_given(); });
}

TEST_F(Presents, AreBroughtAfterATapOnTheHuman) {
    const int64_t human_cooks = clock_time(17, 35);
    visit.set_clock(human_cooks);
    // The human only follows the new time in a frame. Without it, the present would be picked up
    // while the human is still in the armchair.
    visit.frame();
    pick_up_present();
    visit.tap(HALL_FLOOR);
    visit.run_until_resting();
    ASSERT_TRUE(is_carried()) << "the Fip has to keep the present when it is sent elsewhere";
    // Now the human is away from the armchair and its game, so the tap sends the Fip to the human,
    // and the present goes along.
    EXPECT_EQ(visit.tap_human(), "human");
    visit.run_until([this] { return is_given(); });
}

TEST_F(Presents, AreKeptForLaterWhenTheHumanIsGone) {
    pick_up_present();
    const int64_t human_sleeps = clock_time(23, 30);
    // No separate frame is needed here, since `run_until` runs one before its first check.
    visit.set_clock(human_sleeps);
    visit.run_until([this] { return !is_carried(); });
    // The Fip no longer carries the present, but there must be no event for it, because nobody
    // received it.
    EXPECT_FALSE(is_given());
    // `back` must not be called on an empty vector, so the test has to stop here if there is no
    // toast.
    ASSERT_FALSE(visit.news.toasts.empty());
    EXPECT_TRUE(visit.news.toasts.back().starts_with("Your human went off. ")) << visit.news.toasts.back();
}

}  // namespace
}  // namespace tuft::house
