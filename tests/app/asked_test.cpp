// Checks the operations of the pages that scripts call: each of them exists, and answers what the scripts read.
#include "app/asked.h"
#include "support/full_save.h"

namespace tuft {
namespace {

// The order matters: some operations start what the next ones report.
constexpr OperationCheck DEN[] = {
    {"idle", "[false]"},
    {"set_layout",
     R"([[{"id":"toy_yarn","x":3,"y":2},{"id":"bed_basket","x":1,"y":5},{"id":"feather_spring","x":5,"y":5},{"id":"window","x":2,"y":0}], [3, 4]])"},
    {"set_now", "[1707134460000]", "now treats"},
    {"look_at", "[3, 3, 0]"},
    {"state", "[]", "mode rooms zoom toast"},
    {"fip_client", "[]", "place"},
    {"cell_to_client", "[3, 3, 0]", "place"},
    {"item_to_client", "[0, 0]", "place"},
    {"h_fip", "[]", "x y room gx gy state act kind directed path hop"},
    {"h_room", "[0]", "id w h items"},
    {"h_motion", "[]", "dir from to k sq hop squash"},
    {"force_variant", R"(["ball", "bat_chase"])", "true"},
    {"use_directed", R"(["toy_yarn"])", "true"},
    {"frames", "240"},
    {"h_act", "[]", "key variant step steps name pose rig t total off arc layer out done id names ph"},
    {"frames", "600"},
    {"gtrace", "[]", "list"},
    {"trace", "[]", "list"},
    {"rolls", "[]", "id from to r"},
    {"act_log", "[]", "key variant names done cut"},
    {"sfx_log", "[]", "list"},
    {"eng_log", "[]", "wishes hearts stickers pages happy keepsakes"},
    {"self_use", R"(["feather_spring"])", "true"},
    {"frames", "240"},
    {"h_fx", R"(["feather_spring"])", "bx bv sw swv sq sqv tilt tv fl flv ox oy spin shake e dn"},
    {"frames", "240"},
    {"h_bubble", "[]", "target pos"},
    {"self_act", R"(["stretch"])", "true"},
    {"h_birds"}, {"chirps"}, {"toast_last"}, {"toast_text"}, {"hop_off"}, {"time_scale", "[2]"}, {"item_cache", "[false]"}, {"dbg_quiet_happy"},
    {"eng_set_wishes", R"([["toy", "nap"]])"},
    {"h_photo_state", "[]", "on tab frame pose stamp stamps shots bar"},
    {"h_photo_pose"}, {"last_photo_path"},
    {"idle", "[true]"},
    {"frames", "2400"},
    {"idle_log", "[]", "kind id t"},
    {"press", R"(["careBtn"])", "true"},
    {"meet_fip",
     R"([{"base":2,"pat":0,"mark":0,"mark2":8,"eyeL":1,"eyeR":1,"nose":0,"ears":0,"fluff":0,"tail":0,"build":1,"face":0,"acc":0,)"
     R"("collar":0,"pre":0,"name":0,"trait":1}])", "true"},
};
// Rows keep their order here too. closed_doors is asked before and after open_all, and only the
// second of these rows looks for "none", so moving open_all would break them. open_all with false
// follows, before the rows that ask about the present.
constexpr OperationCheck HOUSE[] = {
    {"state", "[]", "level card leaving scale base cam fip"},
    {"hotspots", "[]", "id game mode room level x y built roomOpen open via hint canMeow gate ported"},
    {"gate", R"(["drip"])", "open via hint canMeow"},
    {"rooms", "[]", "id name level open"},
    {"naps", "[]", "id spot room level ok found cell kind"},
    {"human", "[]", "room level stairs path activity pose walking shown cell target called info"},
    {"sky", "[]", "light top bottom tint stars rain snow sunny cloud lying sun"},
    {"set_now", "[1707134460000]", "now treats"},
    {"look_at", "[12, 7]"},
    {"cell_to_stage", "[12, 7]", "place"},
    {"badge_to_stage", R"(["drip"])", "place"},
    {"human_to_stage", "[]", "place"},
    {"nap_to_stage", R"(["h_box"])", "place"},
    {"badge_boxes", "[]", "game room built moved d box roomBox house plate anchor"},
    {"dbg_walkable", "[12, 7]"},
    {"dbg_route", "[[12, 7], [12, 8], 0]"},
    {"dbg_hotspot_goals", R"(["drip"])", "list"},
    {"closed_doors"}, {"open_all"}, {"closed_doors", "[]", "none"}, {"open_all", "[false]"},
    {"present", "[]", "item slot cell"},
    {"present_to_stage", "[]", "place"},
    {"dbg_fetch_present", "[]", "true"},
    {"carrying"}, {"said"},
    {"frames", "1200"},
    {"eng_log_h", "[]", "wishes hearts stickers pages happy keepsakes"},
    {"idle"}, {"idle_now"},
    {"frames", "2"},
    {"house_idle_log", "[]", "kind spot t"},
    {"nap", R"(["h_box"])", "true"},
    {"napping"},
    {"fridge", "[]", "x y tap"},
    {"dbg_no_leave"},
    {"dbg_go_hotspot", R"(["drip"])", "true"},
    {"set_level", "[-1]"},
};
constexpr OperationCheck CREATOR[] = {{"state", "[]", "tab fip code modal buttons"}, {"fip_ready", "[]", "true"}, {"tap", "[270, 100]"}};
// start_level comes first so that pause_game and resume act on a level that has been started.
constexpr OperationCheck PLAY[] = {{"state", "[]", "screen level paused running id levels best lastResult modal"}, {"start_level", "[0]"}, {"pause_game"}, {"resume"}};
constexpr OperationCheck SPIKE_DEN[] = {{"state", "[]", "x y box"}};
// reset_stats stands last, after stats has been read.
constexpr OperationCheck AUDIO[] = {{"tags", "[]", "list"}, {"info", R"(["meow"])", "gap pv v n info"}, {"variants", R"(["meow"])"},
                           {"stats", "[]", "played total loops"}, {"render_check", R"(["meow", 0])", "tag variant peak rms seconds"},
                           {"time_offset_ms"}, {"reset_stats"}};
constexpr OperationCheck ROUTER[] = {{"state", "[]", "page params fading"}};
constexpr OperationCheck STORE[] = {{"get_save", "[]", "fip den care"}, {"save", "[]", "true"}};

using PageOperationsTest = GameTest;

TEST_F(PageOperationsTest, AnswerWhatScriptsRead) {
    // The save must be in the folder before the player below starts, because the rows ask about
    // things that a new game may not have yet.
    write_file(folder / "tuftwick.v1.json", FULL_SAVE);
    Player p({"--size=270x480"});
    // Each entry holds a page, the parameters it is opened with, and its rows. Only "play" needs a
    // parameter, the game that it shall run. The spans refer to the constant tables above, so
    // nothing is copied.
    const std::tuple<const char*, Json, std::span<const OperationCheck>> pages[] = {
        {"den", Json::object(), DEN}, {"house", Json::object(), HOUSE}, {"creator", Json::object(), CREATOR}, {"play", {{"game", "drip"}}, PLAY},
        {"spike_den", Json::object(), SPIKE_DEN}};
    // All pages are opened in one running game, one after another, so what the rows of one page
    // change in the save is still there for the next page.
    for (const auto& [page, params, rows] : pages) {
        p.ask({{"do", "open"}, {"page", page}, {"params", params}});
        // The page gets 85 frames in all before the first question, so that the change of page is
        // over by then.
        p.frames(80);
        p.frames(5, true);
        check_operations(p, "page", rows);
    }
    // These three tables don't belong to a page. They are asked once, after the loop, while the
    // page opened last is still there.
    check_operations(p, "audio", AUDIO);
    check_operations(p, "router", ROUTER);
    check_operations(p, "store", STORE);
}

// Touches places that operations return, and checks that the touch reaches what the operation is named after.
TEST_F(PageOperationsTest, ReturnPlacesThatCanBeTouched) {
    // The sizes are a tall and a wide window. An operation that converts places must be right in
    // both, as the scene is fitted differently.
    for (const char* size : {"--size=360x800", "--size=1280x800"}) {
        SCOPED_TRACE(size);
        // Without this, the second size would go on with the save of the first, in which the den
        // and the house have already been changed.
        std::filesystem::remove_all(folder);
        Player p({size});
        // Asks the operation for its place at the moment of the touch, then sends "down" and "up"
        // there. The two frames after each phase let the game handle one before the next arrives.
        const auto touch = [&p](const char* op, const auto&... args) {
            const Vec2 at = Player::point(p.call_page(op, args...));
            for (const char* phase : {"down", "up"}) {
                p.ask({{"do", "touch"}, {"phase", phase}, {"x", at.x}, {"y", at.y}});
                p.frames(2);
            }
        };
        p.call_page("idle", false);
        // The layout has a single item, so index 0 in item_to_client below can only mean the
        // toy_yarn.
        p.call_page("set_layout", Json::array({{{"id", "toy_yarn"}, {"x", 3}, {"y", 2}}}), Json::array({3, 5}));
        p.frames(60);
        touch("fip_client");
        EXPECT_EQ(p.call_page("h_fip")["kind"], "tap");
        // Five seconds, so that the response to the tap has ended before the Fip is sent to
        // another cell.
        p.frames(300);
        // The cell is free, as the only item was put at 3, 2. After two seconds the Fip must
        // report exactly the cell that was asked for.
        touch("cell_to_client", 5, 4, 0);
        p.frames(120);
        EXPECT_EQ(p.call_page("h_fip")["x"], 5);
        EXPECT_EQ(p.call_page("h_fip")["y"], 4);
        touch("item_to_client", 0, 0);
        EXPECT_EQ(p.call_page("h_fip")["act"], "bat");

        // The seed is set before the house opens, so that whatever the page derives from it is the
        // same for both sizes.
        p.app->store.get_save().house.seed = 7;
        p.ask({{"do", "open"}, {"page", "house"}});
        p.frames(60);
        // The house is another page with its own operation "idle", so the call in the den isn't
        // enough.
        p.call_page("idle", false);
        const Vec2 present = Player::point(p.call_page("present")["cell"]);
        // Each row gives an operation, its two arguments, a cell to look at and the expected
        // "tapped". Unused arguments stay empty. For example, the last row looks at 12, 9, touches
        // what cell_to_stage returns for 12, 9, and expects "walk", as nothing else lies there.
        const std::tuple<const char*, Json, Json, Vec2, const char*> places[] = {
            {"present_to_stage", {}, {}, present, "present"}, {"badge_to_stage", "drip", {}, {12, 7}, "badge:drip"},
            {"nap_to_stage", "h_table:kitchen.table", {}, {15, 9}, "nap:h_table"}, {"cell_to_stage", 12, 9, {12, 9}, "walk"}};
        for (const auto& [op, first, second, near, what] : places) {
            // The view must move before the place is asked for. The place depends on the view, and
            // a touch outside the window would reach nothing.
            p.call_page("look_at", near.x, near.y);
            touch(op, first, second);
            EXPECT_EQ(p.page_state()["tapped"], what);
        }
    }
}

}  // namespace
}  // namespace tuft
