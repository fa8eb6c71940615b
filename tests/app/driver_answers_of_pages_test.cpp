// Operations that programs can call on each page, on the router, on the sound and on the save, and what their
// answers hold. driver_answers_of_games_test.cpp lists the operations of the mini-games.
//
// Each table row calls one operation. The order of the rows matters, because some operations report what an earlier one
// has started. Columns: operation, arguments, answer. driver_answers.h explains how an answer is written.
#include "app/driver_answers.h"
#include "support/full_save.h"

namespace tuft {
namespace {

// ---- pages ----

constexpr OperationCheck DEN[] = {
    {"idle",            "[false]"},                           // argument: whether the Fip may begin things on its own
    {"set_layout",                                            // furnishes a room, and puts the Fip into a cell
     R"([[{"id":"toy_yarn","x":3,"y":2},{"id":"bed_basket","x":1,"y":5},)"
     R"({"id":"feather_spring","x":5,"y":5},{"id":"window","x":2,"y":0}], [3, 4]])"},
    {"set_now",         "[1707134460000]", "now treats"},     // sets the wall clock, in Unix milliseconds
    {"look_at",         "[3, 3, 0]"},                         // moves the view to a cell; arguments: column, row, room
    {"state",           "[]",                                 // the state of the page
     "mode rooms zoom toast"},
    {"fip_client",      "[]",              "[x, y]"},         // where to touch the Fip
    {"cell_to_client",  "[3, 3, 0]",       "[x, y]"},         // where to touch a cell; arguments: column, row, room
    {"item_to_client",  "[0, 0]",          "[x, y]"},         // where to touch a thing; arguments: its index, its room
    {"h_fip",           "[]",                                 // the Fip: its place and what it does
     "x y room gx gy state act kind directed path hop"},
    {"h_room",          "[0]",             "id w h items"},   // a room, with the same members as in the save
    {"h_motion",        "[]",                                 // how the Fip turns and hops
     "dir from to k sq hop squash"},
    {"force_variant",   R"(["ball", "bat_chase"])", "true"},  // the Fip will always play with balls in this way
    {"use_directed",    R"(["toy_yarn"])", "true"},           // the Fip uses a thing that the player has tapped
    wait_frames(240),                                         // until the Fip plays with the yarn
    {"h_act",           "[]",                                 // the activity that the Fip performs
     "key variant step steps name pose rig t total off arc layer out done id names ph"},
    wait_frames(600),                                         // until the Fip has finished playing
    {"gtrace",          "[]",              "[...]"},          // cells that the Fip entered, counted over all rooms
    {"trace",           "[]",              "[...]"},          // cells of the first room that the Fip entered
    {"rolls",           "[]",              "id from to r"},   // balls that rolled into another cell
    {"act_log",         "[]",                                 // activities that have ended
     "key variant names done cut"},
    {"sfx_log",         "[]",              "[...]"},          // names of the latest sounds
    {"eng_log",         "[]",                                 // granted wishes, new stickers and the like
     "wishes hearts stickers pages happy keepsakes"},
    {"self_use",        R"(["feather_spring"])", "true"},     // the Fip uses a thing that the player hasn't tapped
    wait_frames(240),                                         // until the feather on its spring moves
    {"h_fx",            R"(["feather_spring"])",              // how a thing moves
     "bx bv sw swv sq sqv tilt tv fl flv ox oy spin shake e dn"},
    wait_frames(240),                                         // until a bubble offers a game
    {"h_bubble",        "[]",              "target pos"},     // the bubble that offers a game
    {"self_act",        R"(["stretch"])",  "true"},           // the Fip does something without a thing
    {"h_birds"},                                              // number of visible birds at the windows
    {"chirps"},                                               // number of times the Fip has looked puzzled
    {"toast_last"},                                           // the latest message
    {"toast_text"},                                           // the visible message
    {"hop_off"},                                              // the Fip hops out if furniture blocks its cell
    {"time_scale",      "[2]"},                               // sets the speed of the den
    {"item_cache",      "[false]"},                           // argument: whether things are drawn from a cache
    {"dbg_quiet_happy"},                                      // the Fip takes no nap when all wishes are granted
    {"eng_set_wishes",  R"([["toy", "nap"]])"},               // replaces the wishes of the day
    {"h_photo_state",   "[]",                                 // whether a photo is being taken, and its settings
     "on tab frame pose stamp stamps shots bar"},
    {"h_photo_pose"},                                         // the pose in which the Fip is drawn
    {"last_photo_path"},                                      // file of the latest photo
    {"idle",            "[true]"},
    wait_frames(2400),                                        // until the Fip has chosen something to do
    {"idle_log",        "[]",              "kind id t"},      // activities that the Fip chose itself
    {"press",           R"(["careBtn"])",  "true"},           // presses a button by its id
    {"meet_fip",                                              // shows a friend's Fip
     R"([{"base":2,"pat":0,"mark":0,"mark2":8,"eyeL":1,"eyeR":1,"nose":0,"ears":0,"fluff":0,"tail":0,)"
     R"("build":1,"face":0,"acc":0,"collar":0,"pre":0,"name":0,"trait":1}])", "true"},
};

constexpr OperationCheck HOUSE[] = {
    {"state",             "[]",                                  // the state of the page
     "level card leaving scale base cam fip"},
    {"hotspots",          "[]",                                  // the signs of all games
     "id game mode room level x y built roomOpen open via hint canMeow gate ported"},
    {"gate",              R"(["drip"])",                         // whether a game is open
     "open via hint canMeow"},
    {"rooms",             "[]",              "id name level open"},
    {"naps",              "[]",                                  // the nap spots
     "id spot room level ok found cell kind"},
    {"human",             "[]",
     "room level stairs path activity pose walking shown cell target called info"},
    {"sky",               "[]",              "light top bottom tint stars rain snow sunny cloud lying sun"},
    {"set_now",           "[1707134460000]", "now treats"},      // sets the wall clock, in Unix milliseconds
    {"look_at",           "[12, 7]"},                            // moves the view to a cell
    {"cell_to_stage",     "[12, 7]",         "[x, y]"},          // where to touch a cell
    {"badge_to_stage",    R"(["drip"])",     "[x, y]"},          // where to touch a game's sign
    {"human_to_stage",    "[]",              "[x, y]"},          // where to touch the human
    {"nap_to_stage",      R"(["h_box"])",    "[x, y]"},          // where to touch a nap spot
    {"badge_boxes",       "[]",                                  // where the visible signs are drawn
     "game room built moved d box roomBox house plate anchor"},
    {"dbg_walkable",      "[12, 7]"},                            // whether the Fip can walk on a cell
    {"dbg_route",         "[[12, 7], [12, 8], 0]"},              // cells on the way; arguments: start, goal, level
    {"dbg_hotspot_goals", R"(["drip"])",     "[...]"},           // cells from which the Fip can begin a game
    {"closed_doors"},                                            // doors of rooms that aren't open yet
    {"open_all"},                                                // opens all rooms
    {"closed_doors",      "[]",              "[]"},
    {"open_all",          "[false]"},                            // opens only the usual rooms
    {"present",           "[]",              "item slot cell"},  // the present that lies in the house
    {"present_to_stage",  "[]",              "[x, y]"},          // where to touch the present
    {"dbg_fetch_present", "[]",              "true"},            // sends the Fip to the present
    {"carrying"},                                                // the present that the Fip carries
    {"said"},                                                    // what the human says
    wait_frames(1200),                                           // until the Fip has brought the present
    {"eng_log_h",         "[]",                                  // granted wishes, new stickers and the like
     "wishes hearts stickers pages happy keepsakes"},
    {"idle"},                                                    // lets the Fip begin things on its own
    {"idle_now"},                                                // lets the Fip begin something at once
    wait_frames(2),                                              // until the Fip has chosen something to do
    {"house_idle_log",    "[]",              "kind spot t"},     // what the Fip chose to do
    {"nap",               R"(["h_box"])",    "true"},            // sends the Fip to a nap spot
    {"napping"},                                                 // the nap spot on which the Fip is
    {"fridge",            "[]",              "x y tap"},         // taps the fridge
    {"dbg_no_leave"},                                            // the house stays open when another page should open
    {"dbg_go_hotspot",    R"(["drip"])",     "true"},            // sends the Fip to a game
    {"set_level",         "[-1]"},                               // puts the Fip on a floor; -1: the basement
};

constexpr OperationCheck CREATOR[] = {
    {"state",     "[]", "tab fip code modal buttons"},
    {"fip_ready", "[]", "true"},  // whether the stage shows the Fip's newest look
    {"tap",       "[270, 100]"},  // taps the stage with the figures
};

constexpr OperationCheck PLAY[] = {
    {"state",       "[]", "screen level paused running id levels best lastResult modal"},
    {"start_level", "[0]"},  // starts a level, counted from 0
    {"pause_game"},
    {"resume"},
};

// The page "spike_den", a demo of the jointed Fip.
constexpr OperationCheck DEMO_ROOM[] = {
    {"state", "[]", "x y box"},
};

// ---- parts that are there on every page ----

constexpr OperationCheck AUDIO[] = {
    {"tags",           "[]",             "[...]"},               // names of all sound effects
    {"info",           R"(["meow"])",    "gap pv v n info"},     // settings of a sound effect
    {"variants",       R"(["meow"])"},                           // number of recordings of a sound effect
    {"stats",          "[]",             "played total loops"},  // what was played
    {"render_check",   R"(["meow", 0])",                         // loudness of a sound file; arguments: name, variant
     "tag variant peak rms seconds"},
    {"time_offset_ms"},                                          // offset of the sound engine's clock
    {"reset_stats"},
};

constexpr OperationCheck ROUTER[] = {
    {"state", "[]", "page params fading"},
};

constexpr OperationCheck STORE[] = {
    {"get_save", "[]", "fip den care"},
    {"save",     "[]", "true"},  // writes the save file
};

using PageOperationsTest = GameTest;

TEST_F(PageOperationsTest, AnswerAsTheTablesSay) {
    write_file(save_file(), FULL_SAVE);
    Player p({"--size=270x480"});
    const struct {
        const char* page;
        Json params;
        std::span<const OperationCheck> operations;
    } PAGES[] = {
        {"den", Json::object(), DEN},
        {"house", Json::object(), HOUSE},
        {"creator", Json::object(), CREATOR},
        {"play", {{"game", "drip"}}, PLAY},
        {"spike_den", Json::object(), DEMO_ROOM},
    };
    for (const auto& [page, params, operations] : PAGES) {
        p.open_page(page, params);
        p.frames(80);
        p.draw_frames(5);
        check_operations(p, "page", operations);
    }
    check_operations(p, "audio", AUDIO);
    check_operations(p, "router", ROUTER);
    check_operations(p, "store", STORE);
}

// Touches the places that operations return, and checks that the touch reaches what the operation is named after.
class PlaceOperationsTest : public GameTest {
protected:
    static void tap(Player& p, Vec2 place) {
        for (const char* phase : {"down", "up"}) {
            p.touch(phase, place);
            p.frames(2);
        }
    }
    static constexpr const char* WINDOW_SIZES[] = {"--size=360x800", "--size=1280x800"};
};

TEST_F(PlaceOperationsTest, ReturnPlacesInTheDenThatCanBeTouched) {
    for (const char* size : WINDOW_SIZES) {
        SCOPED_TRACE(size);
        std::filesystem::remove_all(folder);
        Player p({size});
        p.keep_fip_still();
        const Json only_a_ball = Json::array({{{"id", "toy_yarn"}, {"x", 3}, {"y", 2}}});
        const Json fip_cell = Json::array({3, 5});
        p.call_page("set_layout", only_a_ball, fip_cell);
        p.frames(60);

        tap(p, p.fip_place());
        EXPECT_EQ(p.call_page("h_fip")["kind"], "tap");
        p.frames(300);

        tap(p, p.cell_place(5, 4));
        p.frames(120);  // until the Fip has walked there
        EXPECT_EQ(p.call_page("h_fip")["x"], 5);
        EXPECT_EQ(p.call_page("h_fip")["y"], 4);

        tap(p, p.thing_place("toy_yarn"));
        EXPECT_EQ(p.call_page("h_fip")["act"], "bat");
    }
}

TEST_F(PlaceOperationsTest, ReturnPlacesInTheHouseThatCanBeTouched) {
    for (const char* size : WINDOW_SIZES) {
        SCOPED_TRACE(size);
        std::filesystem::remove_all(folder);
        Player p({size});
        p.app->store.get_save().house.seed = 7;  // determines where the rooms are
        p.open_page("house");
        p.frames(60);
        p.keep_fip_still();
        const Vec2 present = Player::point(p.call_page("present")["cell"]);
        const struct {
            const char* operation;
            Json arguments;
            Vec2 cell;           // near the place; it has to be in view
            std::string tapped;  // what the page says was tapped
        } PLACES[] = {
            {"present_to_stage", Json::array(), present, "present"},
            {"badge_to_stage", Json::array({"drip"}), {12, 7}, "badge:drip"},
            {"nap_to_stage", Json::array({"h_table:kitchen.table"}), {15, 9}, "nap:h_table"},
            {"cell_to_stage", Json::array({12, 9}), {12, 9}, "walk"},
        };
        for (const auto& [operation, arguments, cell, tapped] : PLACES) {
            p.call_page("look_at", cell.x, cell.y);
            const Json place = p.ask({{"do", "call"}, {"on", "page"}, {"op", operation}, {"args", arguments}});
            tap(p, Player::point(place));
            EXPECT_EQ(text_or(p.page_state()["tapped"]), tapped) << "something else covers this place";
        }
    }
}

}  // namespace
}  // namespace tuft
