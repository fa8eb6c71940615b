// The creator: designing a Fip and its human, going back to an earlier Fip, and sharing Fips by codes.
#include "app/player.h"
#include "pages/creator/stage.h"
#include "ui/support.h"

namespace tuft {
namespace {

class CreatorTest : public GameTest {
protected:
    // Returns the look of the Fip on the stage, as in the save.
    static Json fip(Player& p) { return p.page_state()["fip"]; }
    // Presses controls one after another.
    static void press(Player& p, std::initializer_list<const char*> ids) {
        for (const char* id : ids) {
            p.press(id);
            p.frames(2);
        }
    }
    // Enters a code in the dialog for codes.
    static void enter_code(Player& p, std::string_view code) {
        press(p, {"loadBtn"});
        p.ask({{"do", "type"}, {"text", code}});
        press(p, {"codeGo"});
    }
};

// The ids of the choices end with the number that is saved: "c-ears-2" saves 2 for the ears.
TEST_F(CreatorTest, AllChoicesAreSaved) {
    {
        Player p({"--page=creator"});
        EXPECT_EQ(p.page_state()["code"], "fip-1440811000010000012") << "a new game begins with this Fip";
        press(p, {"c-pat-1", "s-mark-3"});
        press(p, {"tab-Face", "s-eyeL-2"});
        press(p, {"tab-Shape", "c-ears-2"});
        press(p, {"tab-Style", "c-acc-1", "c-acc-6", "s-collar-none"});
        press(p, {"tab-Human", "h-hstyle-3", "s-hair-3"});
        const Json look = fip(p);
        EXPECT_EQ(look["pat"], 1);
        EXPECT_EQ(look["mark"], 3);
        EXPECT_NE(look["eyeL"], look["eyeR"]);
        EXPECT_EQ(look["ears"], 2);
        EXPECT_EQ(look["acc"], 1) << "the crown, which was chosen last, is locked";
        EXPECT_EQ(look["collar"], 6);
        EXPECT_EQ(p.save()["hstyle"], 3);
        EXPECT_EQ(p.saved_on_disk().fip_look().ears, Ears(2)) << "saved even if the player closes the game now";
        press(p, {"denBtn"});
        p.frames(60);
        EXPECT_EQ(p.router_state()["page"], "den");
    }
    Player again({"--page=creator"});
    EXPECT_EQ(fip(again)["ears"], 2);
    EXPECT_EQ(fip(again)["acc"], 1);
}

// A portrait on the stage shows the Fip that was there before. A tap on it brings that Fip back.
TEST_F(CreatorTest, ThePlayersOwnFipComesBackFromThePortrait) {
    constexpr int NOODLE = 5;  // index of the name
    const FipLook own{.base_colour = 2, .ears = Ears::round, .name = NOODLE};
    {
        Player p({"--page=creator"});
        p.app->store.get_save().fip = own;
        p.frames(60);
        EXPECT_FALSE(p.sees("portrait"));
        for (int random_fip = 0; random_fip < 4; random_fip++) {
            p.tap("randBtn");
            p.frames(10);
        }
        EXPECT_TRUE(p.sees("Noodle is waiting in the picture"));
        p.tap("pre-2");
        p.frames(10);
        EXPECT_NE(fip(p)["ears"], int(Ears::round));
        p.tap("doneBtn");
        p.frames(60);
    }
    Player again({"--page=creator"});
    again.frames(60);
    const Json other = fip(again);
    again.tap("portrait");
    again.frames(10);
    again.tap("portrait");  // the second tap of a double tap
    again.frames(60);
    EXPECT_EQ(again.page_state()["code"], encode_fip(own));
    EXPECT_TRUE(again.sees("Noodle"));
    again.tap("portrait");
    again.frames(60);
    EXPECT_EQ(fip(again), other) << "the other Fip waits in the portrait, too";
}

TEST_F(CreatorTest, FipsThatWereInTheDenWaitInThePortrait) {
    Player p({"--page=creator"});
    const Json own_fip = p.page_state()["code"];
    const auto tap = [&p](const char* id) {
        p.frames(60);
        p.tap(id);
        p.frames(60);
    };
    for (const char* id : {"pre-2", "pre-0", "randBtn"}) tap(id);
    EXPECT_TRUE(p.sees("Biscuit is waiting in the picture"))
        << "the first Fip is kept, although it has a ready-made coat like the others";
    const Json fip_in_den = p.page_state()["code"];
    tap("denBtn");
    p.set_clock(START_TIME + DAY_MS);
    p.open_page("creator");
    tap("randBtn");
    for (const Json& expected : {fip_in_den, own_fip}) {
        tap("portrait");
        EXPECT_EQ(p.page_state()["code"], expected);
        EXPECT_FALSE(p.sees("toast")) << "the message would name the Fip that has just come back";
    }
}

TEST_F(CreatorTest, OffersOnlyColoursOfMarksThatTheFipHas) {
    constexpr const char *PLAIN = "c-pat-0", *TABBY = "c-pat-1", *PATCHES = "c-pat-2", *BLAZE_ON_FACE = "c-face-1";
    constexpr const char *A_MARK_COLOUR = "s-mark-0", *A_SECOND_MARK_COLOUR = "s-mark2-8";
    Player p({"--page=creator"});
    press(p, {PATCHES});
    EXPECT_TRUE(p.sees("PATCH COLOUR 1") && p.sees("PATCH COLOUR 2") && p.sees(A_SECOND_MARK_COLOUR));
    press(p, {TABBY});
    EXPECT_TRUE(p.sees("MARKING COLOUR") && !p.sees("PATCH COLOUR 2"));
    press(p, {PLAIN});
    EXPECT_FALSE(p.sees(A_MARK_COLOUR));
    press(p, {"tab-Face"});
    EXPECT_FALSE(p.sees(A_MARK_COLOUR));
    press(p, {BLAZE_ON_FACE});
    EXPECT_TRUE(p.sees(A_MARK_COLOUR));
}

TEST_F(CreatorTest, APlainReadyMadeCoatKeepsTheColoursOfTheMarks) {
    constexpr const char *BLAZE_ON_FACE = "c-face-1", *PLAIN_READY_MADE_COAT = "pre-2";
    Player p({"--page=creator"});
    press(p, {"tab-Face", BLAZE_ON_FACE});
    press(p, {"tab-Coat", PLAIN_READY_MADE_COAT});
    EXPECT_EQ(fip(p)["base"], 8);
    EXPECT_EQ(fip(p)["face"], 0) << "the blaze must be gone";
    EXPECT_EQ(fip(p)["mark2"], 8);
}

TEST_F(CreatorTest, ReadsAFriendsCodeInAnyForm) {
    constexpr int NOODLE = 5;  // index of the name
    const FipLook friends_fip = {
        .base_colour = 2, .pattern = Pattern::tabby, .accessory = Accessory::crown, .name = NOODLE};
    const std::string code = encode_fip(friends_fip), digits = code.substr(std::string_view("fip-").size());
    Player p({"--page=creator"});
    std::string code_with_typo = code;
    code_with_typo.back() = code.back() == '0' ? '1' : '0';
    enter_code(p, code_with_typo);
    EXPECT_EQ(p.open_dialog(), "code");
    EXPECT_TRUE(p.sees("That code doesn't look right. Check for typos and try again."));
    press(p, {"mClose"});
    for (const std::string& text : {"#" + code, "  " + code + " ", "FIP-" + digits, "tuftwick://fip#" + code}) {
        enter_code(p, text);
        EXPECT_EQ(p.open_dialog(), "meet") << text;
        EXPECT_TRUE(p.sees("Meet Noodle"));
        press(p, {"mClose"});
    }
    EXPECT_EQ(fip(p)["base"], 4) << "the player's Fip hasn't changed yet";
    enter_code(p, code);
    press(p, {"adopt"});
    EXPECT_EQ(p.open_dialog(), "");
    EXPECT_EQ(fip(p)["base"], 2);
    EXPECT_EQ(fip(p)["acc"], 0) << "the crown is only for players with 12 stars";
    EXPECT_TRUE(p.sees("Noodle"));
    p.frames(30);
    EXPECT_TRUE(p.sees("portrait")) << "the player's own Fip is kept";
}

TEST_F(CreatorTest, APageOpenedWithACodeShowsThatFip) {
    constexpr int NOODLE = 5;  // index of the name
    const std::string code = encode_fip({.base_colour = 2, .name = NOODLE});
    const std::string digits = code.substr(std::string_view("fip-").size());
    struct Case {
        std::string code;
        bool is_shown;
    };
    for (const char* page : {"creator", "den"})
        for (const Case& c : {Case{code, true}, {digits, true}, {"#" + code, false}, {code + "0", false}}) {
            Player p;
            p.open_page(page, {{"fip", c.code}});
            p.frames(2);
            EXPECT_EQ(p.sees("Meet Noodle"), c.is_shown) << page << " " << c.code;
            EXPECT_FALSE(p.app->router.params.has("fip")) << "the page must not show the Fip again when it is reopened";
        }
}

TEST_F(CreatorTest, TheCopyButtonSaysThatTheLinkIsCopied) {
    Player p({"--page=creator"});
    press(p, {"shareBtn"});
    EXPECT_TRUE(p.sees("Share Biscuit") && p.sees("fip-1440811000010000012"));
    press(p, {"copyBtn"});
    p.frames(60);
    press(p, {"copyBtn"});
    EXPECT_TRUE(p.sees("Copied"));
    p.frames(35);  // more than 1.5 seconds since the first press, but not since the second one
    EXPECT_TRUE(p.sees("Copy link"));
}

TEST_F(CreatorTest, TheBackButtonClosesADialogFirst) {
    Player p({"--page=creator"});
    for (const char* button : {"shareBtn", "loadBtn"}) {
        press(p, {button});
        p.press_back_button();
        p.frames(60);
        EXPECT_EQ(p.app->router.page, "creator") << button;
        EXPECT_EQ(p.open_dialog(), "") << button;
    }
    p.press_back_button();
    p.frames(60);
    EXPECT_EQ(p.app->router.page, "den");
}

// ---- the stage, on which the Fip and its human stand ----

TEST(CreatorStage, PutsTheFiguresCloserTogetherOnANarrowStage) {
    constexpr double FIP_X = 250, HUMAN_X = 570;  // in the scene, before it is fitted
    struct Case {
        double stage_width, fip_x, human_x;
    };
    for (const Case& c : {Case{1056, 378, 698}, {720, 225, 513}}) {
        const auto fit = CreatorStage::fit_scene({c.stage_width, 340});
        EXPECT_DOUBLE_EQ(fit.fitted_x(FIP_X), c.fip_x);
        EXPECT_DOUBLE_EQ(fit.fitted_x(HUMAN_X), c.human_x);
    }
}

TEST(CreatorStage, RespondsToTapsInTurn) {
    const Save save = new_save(1.7e12, 7);
    Hand hand;
    CreatorStage& stage = hand.page->add<CreatorStage>(save);
    hand.frame();
    const Vec2 above_feet{0, -40};
    const Vec2 fip = stage.fip_at() + above_feet, human = stage.human_at() + above_feet;
    EXPECT_EQ(stage.tap(fip), "blink");
    EXPECT_EQ(stage.tap(fip), "bump");
    EXPECT_EQ(stage.tap(human), "human");

    // A finger that has moved doesn't tap, so the hop is still the next response.
    hand.down(fip);
    hand.up(fip + Vec2{12, 0});
    hand.frame();
    EXPECT_EQ(stage.tap(fip), "hop");

    // A finger that lifts where it came down does tap: the Fip blinks, and then the bump is next.
    hand.tap(fip);
    EXPECT_EQ(stage.tap(fip), "bump");
}

}  // namespace
}  // namespace tuft
