// The house's page: signs, game cards, naps and the way home.
#include "app/player.h"

#include "ui/router.h"

namespace tuft {
namespace {

// Starts in the house. In the game's time, it is Saturday, nine o'clock.
struct HousePlayer : Player {
    // The base class has already started the app, so the seed is set before the house page opens.
    // Cells and nap spots that are written out in the tests, such as 12, 7 or "h_box:hall.box",
    // depend on it.
    HousePlayer() {
        app->store.get_save().house.seed = 7;  // determines where the rooms and their furniture are
        open_house();
    }
    void open_house() {
        open_page("house");
        frames(60);
    }
    // The frames after each phase let the game handle "down" before "up" arrives. The whole tap
    // takes four frames.
    void tap_at(Vec2 place) {
        for (const char* phase : {"down", "up"}) {
            touch(phase, place);
            frames(2);
        }
    }
    // Waits until a condition is true. Then waits for half a second, because a card or a note that has just opened
    // ignores presses.
    template <class Condition>
    void wait_until(Condition&& condition, int seconds = 30) {
        // Twenty checks of three frames each make one second of 60 frames, so the usual 30 seconds
        // are 600 checks. The condition is called once per check and may therefore have side
        // effects, as in wait_until_game_opens().
        for (int i = 0; i < seconds * 20; i++) {
            // 32 frames are slightly more than half a second.
            if (condition()) return frames(32);
            frames(3);
        }
        // This marks the test as failed but doesn't stop it, so the lines after a wait still run.
        ADD_FAILURE() << "the condition never became true: " << json_text(page_state());
    }
    // The zeros let a caller name just the parts it needs, as in {.days = 2, .hours = 2}.
    struct GameTimeSpan {
        int days = 0, hours = 0, minutes = 0;
    };
    // Moves the clock forward. A game day takes 125 real minutes.
    void skip_game_time(GameTimeSpan span) {
        // 125 minutes are 7,500,000 ms, and divided by 1440 game minutes that is 5208.33. Rounding
        // up makes a jump end slightly late, never too early: over 3000 game minutes the error is
        // 2 real seconds, less than half a game minute.
        constexpr double MS_PER_GAME_MINUTE = 5209;  // rounded up
        // For two days and two hours this is 50 * 60 = 3000, which leads from Saturday, nine
        // o'clock, to Monday, eleven o'clock.
        const int all_minutes = (span.days * 24 + span.hours) * 60 + span.minutes;
        set_clock(wall_clock_ms() + all_minutes * MS_PER_GAME_MINUTE);
        // The jump itself runs no frames. These let the page react to the new time.
        frames(5);
    }

    // ---- the Fip: "sit", "walk", "hop" or "nap" ----
    Json fip_state() { return page_state()["fip"]["state"]; }
    // The state was seen half a second before this returns, so a short one such as "hop" may be
    // over by then.
    void wait_until_fip_is(const char* state) {
        wait_until([&] { return fip_state() == state; });
    }
    void send_fip_to_nap(const char* spot) { call_page("nap", spot); }
    void send_fip_to_game(const char* game) { call_page("dbg_go_hotspot", game); }

    // ---- games. Each has a sign in the house, and a card that opens when the Fip is at the sign. ----
    Vec2 sign_place(const Json& game) { return point(call_page("badge_to_stage", game)); }
    // The page state holds the game's id while its card is open, and null otherwise.
    bool is_card_open() { return !page_state()["card"].is_null(); }
    void wait_for_card() {
        wait_until([this] { return is_card_open(); });
    }
    // The card opens when the Fip arrives, so the time this takes depends on where it was.
    void open_card(const char* game) {
        send_fip_to_game(game);
        wait_for_card();
    }
    // Moves the clock forward until a game can be played.
    void wait_until_game_opens(std::string_view game) {
        const auto is_open = [&] {
            for (const Json& sign : call_page("hotspots"))
                if (sign["id"] == game && sign["open"] == true) return true;
            return false;
        };
        // A check with a side effect: each failure moves the clock. It looks before it skips, so a
        // game that is open already costs no time. Five real minutes are 57.6 game minutes, so a
        // shorter opening could be jumped over.
        const auto is_open_or_skip_time = [&] {
            if (is_open()) return true;
            constexpr double FIVE_MINUTES = 5 * 60'000;  // milliseconds
            set_clock(wall_clock_ms() + FIVE_MINUTES);
            return false;
        };
        // 100 seconds allow 2000 checks. With five minutes skipped at each, that covers 80 game
        // days.
        wait_until(is_open_or_skip_time, 100);
    }

    // ---- places on the floor, which a finger can touch ----
    Vec2 floor_in_corner_of_stage() {
        // Measured in the coordinates of the root view, like the places that touch() is given in
        // these tests.
        const Rect stage = app->root_view.page()->find("stage")->view_box();
        return {stage.x + 30, stage.y + 30};
    }
    void look_at_kitchen() { call_page("look_at", 12, 7); }
};

using HousePageTest = GameTest;

TEST_F(HousePageTest, ASignOpensItsGameAndTheFipKeepsItsPlace) {
    HousePlayer p;
    // The sign has to be in view before its place is worked out and tapped.
    p.look_at_kitchen();  // the game "drip" is at the sink
    p.tap_at(p.sign_place("drip"));
    EXPECT_EQ(p.page_state()["tapped"], "badge:drip");
    p.wait_until([&] { return p.page_state()["card"] == "drip"; });
    // Taken while the card is open, when the Fip has reached the sign. The same cell is expected
    // after the game.
    const Json fip_cell = p.page_state()["fip"]["cell"];
    p.press("cPlay");
    p.frames(40);
    EXPECT_EQ(p.app->router.page, "play");
    EXPECT_EQ(p.app->router.params.text("game"), "drip");
    p.press_back_button();
    p.frames(40);
    EXPECT_EQ(p.app->router.page, "house");
    EXPECT_EQ(p.page_state()["fip"]["cell"], fip_cell);
    EXPECT_EQ(p.page_state()["toast"], "Back in the house");
}

// Back works in two steps: the first press closes the card and stays in the house, the second
// leaves for the den.
TEST_F(HousePageTest, TheBackButtonClosesAGamesCardFirst) {
    HousePlayer p;
    p.open_card("drip");
    p.press_back_button();
    p.frames(40);
    EXPECT_EQ(p.app->router.page, "house");
    EXPECT_FALSE(p.is_card_open());
    p.press_back_button();
    p.frames(40);
    EXPECT_EQ(p.app->router.page, "den");
}

TEST_F(HousePageTest, TheHouseAndItsCardsFitIntoAnyWindow) {
    HousePlayer p;
    for (const auto& [w, h] : {std::pair{360, 640}, {1080, 2400}, {1920, 1080}, {2400, 1080}, {5120, 1440}}) {
        SCOPED_TRACE(std::to_string(w) + " x " + std::to_string(h));
        p.resize_window(w, h);
        // Leaving for the den and coming back opens the house anew in the new window, and leaves
        // behind the card from the size before.
        p.open_page("den");
        p.open_house();
        const auto box_of = [&](const char* id) {
            const Rect box = p.app->root_view.page()->find(id)->view_box();
            // A box without width would make the comparisons below meaningless.
            EXPECT_GT(box.w, 0) << id;
            return box;
        };
        const Rect stage = box_of("stage");
        const double middle = stage.centre().x;
        const Vec2 fip = Player::point(p.call_page("fip_to_stage"));
        EXPECT_NEAR(fip.x, middle, 0.2 * stage.w) << "the Fip must be near the middle of the view";

        constexpr int PRESSES_UNTIL_MIN_ZOOM = 6;
        for (int i = 0; i < PRESSES_UNTIL_MIN_ZOOM; i++) p.press("zoomOut");
        for (const Json& sign : p.call_page("hotspots")) {
            // Signs of other floors are skipped, since the view shows the ground floor.
            const bool is_on_this_floor = sign["level"] == 0;
            if (!is_on_this_floor) continue;
            EXPECT_TRUE(stage.contains(p.sign_place(sign["id"]))) << sign["id"];
        }

        p.open_card("drip");
        const Rect card = box_of("card");
        EXPECT_NEAR(card.centre().x, middle, 1);
        constexpr double MIN_CARD_WIDTH = 480, GAP_BELOW_CARD = 10;
        EXPECT_GT(card.w, MIN_CARD_WIDTH);
        // The card sits at the bottom of the stage. If the stage ends at 900, the card must end at
        // 890, give or take 1.
        EXPECT_NEAR(card.bottom(), stage.bottom() - GAP_BELOW_CARD, 1);
    }
}

TEST_F(HousePageTest, AFingerThatWasDownBeforeACardOpenedDoesNotCloseIt) {
    HousePlayer p;
    const Vec2 floor = p.floor_in_corner_of_stage();
    p.send_fip_to_game("drip");
    p.frames(2);
    // Must happen before the Fip arrives. The finger then belongs to the time before the card.
    p.touch("down", floor);
    p.wait_for_card();
    // Together with the 32 frames in wait_until(), the finger lifts about a second and a half
    // after the card opened. The short time in which a new card ignores presses can't be what
    // keeps it open.
    p.frames(60);
    p.touch("up", floor);
    p.frames(2);
    EXPECT_TRUE(p.is_card_open());
    p.tap_at(floor);
    EXPECT_FALSE(p.is_card_open()) << "a new tap on the floor must close the card";
}

TEST_F(HousePageTest, TheSecondTapOfADoubleTapDoesNotCloseACard) {
    HousePlayer p;
    const Vec2 floor = p.floor_in_corner_of_stage();
    // Open and close the card. Now the Fip is at the game, so that a tap on its sign opens the card at once.
    p.open_card("drip");
    p.press_back_button();
    p.frames(60);  // until the view has stopped moving
    // Worked out after the view has come to rest; an earlier place would be out of date.
    const Vec2 sign = p.sign_place("drip");
    p.tap_at(sign);
    ASSERT_TRUE(p.is_card_open());
    p.frames(28);  // almost half a second, so that the next tap still counts as part of a double tap
    p.tap_at(sign);
    EXPECT_TRUE(p.is_card_open());
    // The tap on the floor now starts 44 frames, about 0.7 seconds, after the finger of the first
    // tap was lifted.
    p.frames(10);
    p.tap_at(floor);
    EXPECT_FALSE(p.is_card_open()) << "a later tap beside the card must close it";
}

// Two mini-games have a mode for the time when the human is at work.
TEST_F(HousePageTest, WithoutTheHumanGamesStartInAnotherMode) {
    struct Case {
        const char *game, *mode, *blurb;
    };
    for (const Case& c : {Case{"devuvar_adevad", "spring", "The feather bounces on its spring. Catch it!"},
                          {"rizeziva_viz", "solo", "Nobody at the keyboard. All yours."}}) {
        SCOPED_TRACE(c.game);
        HousePlayer p;
        // Puts the feather straight into the save, so the test needn't earn it. It is given in
        // both cases, though just the first one is about it.
        const auto give_player_feather_for_spring_mode = [&] {
            p.app->store.get_save().inventory.owned["feather_spring"].earned = 1;
        };
        give_player_feather_for_spring_mode();
        const auto wait_until_human_is_at_work = [&] { p.skip_game_time({.days = 2, .hours = 2}); };
        wait_until_human_is_at_work();  // on Monday, at eleven o'clock
        p.open_card(c.game);
        EXPECT_TRUE(p.sees(c.blurb));
        p.press("cPlay");
        p.frames(40);
        // The card must hand its mode to the play page, or the game would start as if the human
        // were there.
        EXPECT_EQ(p.app->router.params.text("mode"), c.mode);
        EXPECT_TRUE(p.sees(c.blurb)) << "the text must also be above the list of levels";
    }
}

TEST_F(HousePageTest, EverySignHasAGameThatCanBePlayed) {
    HousePlayer p;
    for (const Json& sign : p.call_page("hotspots")) EXPECT_EQ(sign["ported"], true) << sign["id"];
}

TEST_F(HousePageTest, AfterAGameInTheBasementTheFipIsStillThere) {
    constexpr int BASEMENT = -1;
    constexpr const char *GAME_AT_STAIRS = "deradodo_vadavod", *GAME_IN_BASEMENT = "vazer_avuv";
    constexpr const char* BUTTON_TO_BASEMENT = "cDown";  // on the card of the game at the stairs
    HousePlayer p;
    p.open_card(GAME_AT_STAIRS);
    p.press(BUTTON_TO_BASEMENT);
    p.wait_until([&] { return p.page_state()["level"] == BASEMENT; });
    // The basement game may be closed at this hour, and its card would then have nothing to press.
    p.wait_until_game_opens(GAME_IN_BASEMENT);
    p.open_card(GAME_IN_BASEMENT);
    p.press("cPlay");
    // Checked before the next frames run: the floor has to be saved by the time the game is
    // opened, because the way back relies on it.
    EXPECT_EQ(p.save()["house"]["at"]["l"], BASEMENT);
    p.frames(40);
    p.press_back_button();
    p.frames(40);
    EXPECT_EQ(p.page_state()["level"], BASEMENT);
}

TEST_F(HousePageTest, TheFipCanGoHomeInEverySituation) {
    struct Case {
        const char* situation;
        // A plain function pointer, so the lambdas below can't capture anything. All they change
        // goes through p.
        void (*arrange)(HousePlayer& p);
    };
    const Case CASES[] = {
        {"the house is fading in",
         [](HousePlayer& p) {
             p.open_page("den");
             // Goes through the router directly and stops after 18 frames, 0.3 seconds, to catch
             // the page during its fade.
             router().go("house");
             p.frames(18);
         }},
        {"the Fip is on its way to a game",
         [](HousePlayer& p) {
             p.send_fip_to_game("drip");
             p.frames(20);
         }},
        {"the Fip hops to a nap spot",
         [](HousePlayer& p) {
             // The two nap cases share a spot and differ in the state they wait for.
             p.send_fip_to_nap("h_box:hall.box");
             p.wait_until_fip_is("hop");
         }},
        {"the Fip naps",
         [](HousePlayer& p) {
             p.send_fip_to_nap("h_box:hall.box");
             p.wait_until_fip_is("nap");
         }},
        {"the Fip is in the basement",
         [](HousePlayer& p) {
             // Changes the floor at once, without sending the Fip down the stairs.
             p.call_page("set_level", -1);
             p.frames(2);
         }},
    };
    for (const Case& c : CASES) {
        SCOPED_TRACE(c.situation);
        HousePlayer p;
        // Gives all cases the same beginning, with a Fip that has settled.
        p.wait_until_fip_is("sit");
        c.arrange(p);
        p.press("denBtn");
        // Allows the usual 30 seconds, since the page needn't change at the moment of the press.
        p.wait_until([&] { return p.app->router.page == "den"; });
    }
}

TEST_F(HousePageTest, MeowingCallsTheHumanToTheGame) {
    HousePlayer p;
    // From nine o'clock, this leads to 12:40.
    const auto wait_until_human_has_lunch = [&] { p.skip_game_time({.hours = 3, .minutes = 40}); };
    wait_until_human_has_lunch();
    constexpr const char* GAME_AT_ARMCHAIR = "devuvar_adevad";
    p.open_card(GAME_AT_ARMCHAIR);
    EXPECT_FALSE(p.sees("Play")) << "the game needs the human, who is in the kitchen";
    p.press("cMeow");
    p.frames(2);
    EXPECT_TRUE(p.sees("On their way…"));
    // "Play" was absent above, so its appearance shows that the card has noticed the human's
    // arrival.
    p.wait_until([&] { return p.sees("Play"); });
    EXPECT_EQ(p.call_page("human")["pose"], "armchair");
}

// Brings the Fip to sleep on the sofa before each test. The player is a member, so it is built
// after the base class and before the constructor's body, and each test gets its own.
class SofaNapTest : public HousePageTest {
protected:
    SofaNapTest() {
        p.keep_fip_still();
        // The Fip has to settle first, so that the nap begins from a known state.
        p.wait_until_fip_is("sit");
        p.send_fip_to_nap("h_sofa:lounge.sofa");
        p.wait_until_fip_is("nap");
    }
    HousePlayer p;
};

TEST_F(SofaNapTest, EarnsASticker) {
    p.frames(160);  // until the message appears
    EXPECT_EQ(p.page_state()["toast"], "New nap spot: The sofa! (sticker) The squishy pouffe is in the den shop now");
    EXPECT_TRUE(p.save()["album"]["seen"].find("nap_h_sofa"));
}

TEST_F(SofaNapTest, ATapMakesTheFipPurrButDoesNotWakeIt) {
    p.tap_at(Player::point(p.call_page("fip_to_stage")));
    EXPECT_EQ(p.page_state()["tapped"], "purr");
    // Read right after the tap, so the purr must not interrupt the nap even briefly.
    EXPECT_EQ(p.fip_state(), "nap");
}

TEST_F(HousePageTest, TheFipBringsThePresentToTheHuman) {
    HousePlayer p;
    p.keep_fip_still();
    p.wait_until_fip_is("sit");
    const Json present_cell = p.call_page("present")["cell"];
    // Stops here if there is no present, because its cell is used as an array below.
    ASSERT_FALSE(present_cell.is_null());
    // Moves the view first, because the place on the stage in the next line depends on it.
    p.call_page("look_at", present_cell[0], present_cell[1]);
    p.tap_at(Player::point(p.call_page("present_to_stage")));
    EXPECT_EQ(p.page_state()["tapped"], "present");
    // The human's words are the sign that the present has arrived. The counts are checked after
    // that.
    const auto human_thanks = [&] { return !p.call_page("said").is_null(); };
    p.wait_until(human_thanks);
    EXPECT_EQ(p.save()["stats"]["presents"], 1);
    // The running game and the file must agree, so the present would survive a restart.
    EXPECT_EQ(p.saved_on_disk().stats.presents_given, 1);
}

TEST_F(HousePageTest, ATapOnTheFridgeOpensItsNote) {
    HousePlayer p;
    // Calling this performs the tap and returns what was hit, so it is called just once.
    const auto tap_fridge = [&] { return p.call_page("fridge")["tap"]; };
    EXPECT_EQ(tap_fridge(), "fridge");
    // The half second that wait_until() adds is needed here: a note that has just opened would
    // ignore the press on its button.
    p.wait_until([&] { return p.sees("fridgeNote"); });
    p.press("fridgeOk");
    EXPECT_FALSE(p.sees("fridgeNote"));
}

}  // namespace
}  // namespace tuft
