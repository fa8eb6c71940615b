// The creator: designing a Fip and its human, going back to an earlier Fip, and sharing Fips by codes.
#include "app/player.h"
#include "pages/creator/stage.h"
#include "ui/support.h"

namespace tuft {
namespace {

// The helpers are static and take the player, because some tests run two games one after another
// and others keep the player as a member.
class CreatorTest : public GameTest {
protected:
    // Returns the look of the Fip on the stage. The object has the same members as in the save file.
    static Json fip(Player& p) { return p.page_state()["fip"]; }
    // Presses controls one after another.
    static void press(Player& p, std::initializer_list<const char*> ids) {
        // The two frames let the page rebuild its controls, so that an id can follow that exists
        // only because of the one before, such as "s-eyeL-2" after "tab-Face".
        for (const char* id : ids) {
            p.press(id);
            p.frames(2);
        }
    }
    // Enters a code in the dialog for codes.
    static void enter_code(Player& p, std::string_view code) {
        // The dialog must be open before the text is typed. What is open afterwards depends on the
        // code: "meet" for a good one, still "code" for one with a typo.
        press(p, {"loadBtn"});
        p.ask({{"do", "type"}, {"text", code}});
        press(p, {"codeGo"});
    }
};

// A button's id says which part of the look it changes, and to which choice: "c-ears-2" sets "ears" to 2 in the save.
TEST_F(CreatorTest, AllChoicesAreSaved) {
    // The crown is pressed straight after the bow. If the lock failed, "acc" would hold the crown
    // instead of the bow.
    constexpr const char *BOW = "c-acc-1", *LOCKED_CROWN = "c-acc-6";
    {
        // The block ends this game before the second one starts, so that the second can know the
        // choices only from the save file.
        Player p({"--page=creator"});
        EXPECT_EQ(p.page_state()["code"], "fip-1440811000010000012") << "a new game begins with this Fip";
        // The pattern comes first, because a plain coat without a mark on the face offers no
        // colours for marks.
        press(p, {"c-pat-1", "s-mark-3"});
        press(p, {"tab-Face", "s-eyeL-2"});
        press(p, {"tab-Shape", "c-ears-2"});
        press(p, {"tab-Style", BOW, LOCKED_CROWN, "s-collar-none"});
        press(p, {"tab-Human", "h-hstyle-3", "s-hair-3"});
        const Json look = fip(p);
        EXPECT_EQ(look["pat"], 1);
        EXPECT_EQ(look["mark"], 3);
        // Only the left eye was given a new colour, so the two must differ now.
        EXPECT_NE(look["eyeL"], look["eyeR"]);
        EXPECT_EQ(look["ears"], 2);
        EXPECT_EQ(look["acc"], int(Accessory::bow)) << "choosing the locked crown must change nothing";
        EXPECT_EQ(look["collar"], NO_COLLAR);
        EXPECT_EQ(p.save()["hstyle"], 3);
        EXPECT_EQ(p.saved_on_disk().fip_look().ears, Ears(2)) << "saved even if the player closes the game now";
        press(p, {"denBtn"});
        p.frames(60);
        EXPECT_EQ(p.router_state()["page"], "den");
    }
    Player again({"--page=creator"});
    EXPECT_EQ(fip(again)["ears"], 2);
    EXPECT_EQ(fip(again)["acc"], int(Accessory::bow));
}

// When a new Fip replaces the player's Fip, a portrait on the stage shows the old one. A tap on the portrait brings the
// old Fip back.
class PortraitTest : public CreatorTest {
protected:
    static constexpr int NOODLE = 5;  // index of the name
    // The round ears tell this Fip from the ones that replace it, and the name appears in the
    // message about the portrait.
    const FipLook own_fip{.base_colour = 2, .ears = Ears::round, .name = NOODLE};

    void show_own_fip(Player& p) const {
        // Writes the look straight into the save instead of pressing the controls. The frames
        // after it let the page take over the change.
        p.app->store.get_save().fip = own_fip;
        p.frames(60);
    }
    static void show_random_fips(Player& p) {
        // Several Fips in a row, so that the tests notice if the portrait holds one of these
        // passing Fips instead of the player's own.
        for (int random_fip = 0; random_fip < 4; random_fip++) {
            p.tap("randBtn");
            p.frames(10);
        }
    }
    static void choose_ready_made_coat(Player& p) {
        p.tap("pre-2");
        p.frames(10);
    }
    // Replaces the player's Fip by a new one, and closes the game.
    void replace_own_fip() const {
        // The player is local, so the game ends with this method. A test that starts another one
        // afterwards gets both Fips from the save.
        Player p({"--page=creator"});
        show_own_fip(p);
        show_random_fips(p);
        choose_ready_made_coat(p);
        p.tap("doneBtn");
        p.frames(60);
    }
};

TEST_F(PortraitTest, ThePlayersOwnFipWaitsInThePortrait) {
    Player p({"--page=creator"});
    show_own_fip(p);
    // The look was changed without replacing the Fip by another, so there is nothing to go back
    // to. The portrait may appear only after the random Fips.
    EXPECT_FALSE(p.sees("portrait")) << "no other Fip is waiting yet";
    show_random_fips(p);
    EXPECT_TRUE(p.sees("Noodle is waiting in the picture"));
    choose_ready_made_coat(p);
    EXPECT_NE(fip(p)["ears"], int(Ears::round)) << "the Fip on the stage must be another one now";
}

TEST_F(PortraitTest, ATapOnThePortraitSwapsTheTwoFips) {
    replace_own_fip();
    Player p({"--page=creator"});
    p.frames(60);
    // Kept from before the swaps. The second swap must bring back the whole look, not just some
    // members.
    const Json new_fip = fip(p);
    // With a second between them, two taps count as two swaps. The next test leaves only ten
    // frames and expects one.
    const auto tap_portrait = [&] {
        p.tap("portrait");
        p.frames(60);
    };
    tap_portrait();
    EXPECT_EQ(p.page_state()["code"], encode_fip(own_fip));
    EXPECT_TRUE(p.sees("Noodle"));
    tap_portrait();
    EXPECT_EQ(fip(p), new_fip);
}

TEST_F(PortraitTest, ADoubleTapOnThePortraitCountsAsASingleTap) {
    replace_own_fip();
    Player p({"--page=creator"});
    p.frames(60);
    const auto double_tap_portrait = [&] {
        p.tap("portrait");
        // Ten frames are a sixth of a second, short enough to count as the same tap.
        p.frames(10);
        p.tap("portrait");
        p.frames(60);
    };
    double_tap_portrait();
    EXPECT_EQ(p.page_state()["code"], encode_fip(own_fip)) << "a second swap would bring the new Fip back";
}

TEST_F(CreatorTest, FipsThatWereInTheDenWaitInThePortrait) {
    constexpr const char *MIDNIGHT_COAT = "pre-2", *GREY_AND_WHITE_COAT = "pre-0", *RANDOM_FIP = "randBtn";
    Player p({"--page=creator"});
    const Json own_fip = p.page_state()["code"];
    // Waits a second before and after the tap, so that no two taps are taken for a double tap and
    // each new Fip has settled on the stage.
    const auto tap = [&p](const char* id) {
        p.frames(60);
        p.tap(id);
        p.frames(60);
    };
    for (const char* id : {MIDNIGHT_COAT, GREY_AND_WHITE_COAT, RANDOM_FIP}) tap(id);
    EXPECT_TRUE(p.sees("Biscuit is waiting in the picture"))
        << "the first Fip must be kept, although it has a ready-made coat like the others";
    // This is the random Fip, which goes to the den with the player. The first Fip is still in the
    // portrait at this point, so two Fips have to be remembered from here on.
    const Json fip_in_den = p.page_state()["code"];
    tap("denBtn");
    p.set_clock(START_TIME + DAY_MS);
    p.open_page("creator");
    tap(RANDOM_FIP);
    // The order is the one in which the Fips must come back: first the one that was in the den
    // last, then the first Fip of the game. The random Fip from the second visit was never in the
    // den and isn't expected.
    for (const Json& expected : {fip_in_den, own_fip}) {
        tap("portrait");
        EXPECT_EQ(p.page_state()["code"], expected);
        EXPECT_FALSE(p.sees("toast")) << "no message may say that this Fip is still waiting in the picture";
    }
}

TEST_F(CreatorTest, OffersOnlyColoursOfMarksThatTheFipHas) {
    constexpr const char *PLAIN = "c-pat-0", *TABBY = "c-pat-1", *PATCHES = "c-pat-2", *BLAZE_ON_FACE = "c-face-1";
    constexpr const char *A_MARK_COLOUR = "s-mark-0", *A_SECOND_MARK_COLOUR = "s-mark2-8";
    Player p({"--page=creator"});
    press(p, {PATCHES});
    // Patches use two colours, tabby markings one and a plain coat none. The test goes down these
    // steps and then adds a blaze, which needs a colour even on a plain coat.
    EXPECT_TRUE(p.sees("PATCH COLOUR 1") && p.sees("PATCH COLOUR 2") && p.sees(A_SECOND_MARK_COLOUR));
    press(p, {TABBY});
    EXPECT_TRUE(p.sees("MARKING COLOUR") && !p.sees("PATCH COLOUR 2"));
    press(p, {PLAIN});
    EXPECT_FALSE(p.sees(A_MARK_COLOUR));
    press(p, {"tab-Face"});
    // The Face tab is checked before the blaze is chosen, to show that the colours come from the
    // blaze and not from the tab.
    EXPECT_FALSE(p.sees(A_MARK_COLOUR));
    press(p, {BLAZE_ON_FACE});
    EXPECT_TRUE(p.sees(A_MARK_COLOUR));
}

TEST_F(CreatorTest, APlainReadyMadeCoatKeepsTheColoursOfTheMarks) {
    constexpr const char *BLAZE_ON_FACE = "c-face-1", *MIDNIGHT_COAT = "pre-2";
    constexpr int BLACK = 8, NO_MARK_ON_FACE = 0, MARK_COLOUR_BEFORE = 8;
    Player p({"--page=creator"});
    // Gives the Fip a blaze first, so that the check of "face" proves that the coat has removed
    // it. The second mark colour must survive, although the plain coat doesn't show it.
    press(p, {"tab-Face", BLAZE_ON_FACE});
    press(p, {"tab-Coat", MIDNIGHT_COAT});
    EXPECT_EQ(fip(p)["base"], BLACK);
    EXPECT_EQ(fip(p)["face"], NO_MARK_ON_FACE);
    EXPECT_EQ(fip(p)["mark2"], MARK_COLOUR_BEFORE);
}

// A friend's Fip, and the code that stands for it.
class FriendsCodeTest : public CreatorTest {
protected:
    static constexpr int NOODLE = 5;  // index of the name
    // A new game's Fip is grey, so the base colour alone tells whether the friend's Fip has
    // replaced it.
    static constexpr int GREY = 4, GINGER = 2;
    const FipLook friends_fip = {
        .base_colour = GINGER, .pattern = Pattern::tabby, .accessory = Accessory::crown, .name = NOODLE};
    // The members are initialised in the order of their declaration. This one must stay below the
    // look that it encodes.
    const std::string code = encode_fip(friends_fip);
    Player p{{"--page=creator"}};
};

TEST_F(FriendsCodeTest, ATypoIsReported) {
    std::string code_with_typo = code;
    // Replaces the last digit by a different one: a final 0 becomes 1, and any other digit becomes
    // 0. The code keeps its length and form, so only its content can give the typo away.
    code_with_typo.back() = code.back() == '0' ? '1' : '0';
    enter_code(p, code_with_typo);
    EXPECT_EQ(p.open_dialog(), "code");
    EXPECT_TRUE(p.sees("That code doesn't look right. Check for typos and try again."));
}

TEST_F(FriendsCodeTest, CanBeEnteredInSeveralForms) {
    const std::string digits = code.substr(std::string_view("fip-").size());
    // The forms are a hash sign, spaces around the code, a prefix in capitals, and a whole link.
    // Closing the dialog with "mClose" must not adopt the Fip, which the check after the loop
    // confirms for all four.
    for (const std::string& text : {"#" + code, "  " + code + " ", "FIP-" + digits, "tuftwick://fip#" + code}) {
        enter_code(p, text);
        EXPECT_EQ(p.open_dialog(), "meet") << text;
        EXPECT_TRUE(p.sees("Meet Noodle"));
        press(p, {"mClose"});
    }
    EXPECT_EQ(fip(p)["base"], GREY) << "the player's own Fip must still be there";
}

TEST_F(FriendsCodeTest, AnAdoptedFipReplacesThePlayersOwnWhichIsKept) {
    enter_code(p, code);
    press(p, {"adopt"});
    EXPECT_EQ(p.open_dialog(), "");
    EXPECT_EQ(fip(p)["base"], GINGER);
    // The friend's look has a crown. Adopting must drop it for a player who hasn't earned it,
    // while the base colour and the name come through.
    EXPECT_EQ(fip(p)["acc"], int(Accessory::none)) << "the crown is only for players with 12 stars";
    EXPECT_TRUE(p.sees("Noodle"));
    p.frames(30);
    EXPECT_TRUE(p.sees("portrait")) << "the player's own Fip must wait in the portrait";
}

TEST_F(CreatorTest, APageOpenedWithTheCodeOfAFipShowsThatFip) {
    constexpr int NOODLE = 5;  // index of the name
    const std::string code = encode_fip({.base_colour = 2, .name = NOODLE});
    const std::string code_without_prefix = code.substr(std::string_view("fip-").size());
    const std::string code_after_hash_sign = "#" + code, code_with_extra_digit = code + "0";
    struct Case {
        std::string parameter;
        bool shows_fip;
    };
    // A page is stricter than the dialog for codes: it takes the code with or without "fip-", but
    // not with a hash sign in front. One digit too many must not be cut off silently.
    const Case cases[] = {
        {code, true},
        {code_without_prefix, true},
        {code_after_hash_sign, false},
        {code_with_extra_digit, false},
    };
    for (const char* page : {"creator", "den"})
        for (const Case& c : cases) {
            Player p;
            p.open_page(page, {{"fip", c.parameter}});
            p.frames(2);
            EXPECT_EQ(p.sees("Meet Noodle"), c.shows_fip) << page << " " << c.parameter;
            // Holds for refused codes as well, so the page must remove the parameter whether or
            // not it shows a Fip.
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
    // At 60 frames a second, about 99 frames have passed since the first press, which is 1.65
    // seconds, but only 37 since the second. A timer restarted by the second press would still
    // show "Copied".
    p.frames(35);
    EXPECT_TRUE(p.sees("Copy link")) << "the text must change back 1.5 seconds after the first press, not the second";
}

TEST_F(CreatorTest, TheBackButtonClosesADialogFirst) {
    Player p({"--page=creator"});
    // With a dialog open, the button must close it and stay on the page. Only the press after the
    // loop, with no dialog left, leads to the den.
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
    constexpr double DISTANCE = HUMAN_X - FIP_X, SHORT_DISTANCE = 0.9 * DISTANCE;
    struct Case {
        double stage_width, fip_x, distance;
    };
    // The figures are 320 apart in the scene and 288 when moved closer. So the human is expected
    // at 378 + 320 = 698 on the wide stage, and at 225 + 288 = 513 on the narrow one.
    constexpr Case WIDE_STAGE{1056, 378, DISTANCE}, NARROW_STAGE{720, 225, SHORT_DISTANCE};
    for (const Case& c : {WIDE_STAGE, NARROW_STAGE}) {
        const auto fit = CreatorStage::fit_scene({c.stage_width, 340});
        EXPECT_DOUBLE_EQ(fit.fitted_x(FIP_X), c.fip_x);
        EXPECT_DOUBLE_EQ(fit.fitted_x(HUMAN_X), c.fip_x + c.distance);
    }
}

TEST(CreatorStage, RespondsToTapsInTurn) {
    const Save save = new_save(1.7e12, 7);
    Hand hand;
    // The page owns the stage. The reference is valid as long as the hand and its page exist.
    CreatorStage& stage = hand.page->add<CreatorStage>(save);
    hand.frame();
    // The stage gives the places of the feet, and y grows downwards. A tap 40 higher lands on the
    // body.
    const Vec2 above_feet{0, -40};
    const Vec2 fip = stage.fip_at() + above_feet, human = stage.human_at() + above_feet;
    // The Fip's responses follow each other: blink, bump, hop, and then blink again. The tap on
    // the human between them must not move the Fip's turn on.
    EXPECT_EQ(stage.tap(fip), "blink");
    EXPECT_EQ(stage.tap(fip), "bump");
    EXPECT_EQ(stage.tap(human), "human");

    // A finger that moves before it lifts doesn't tap. So the Fip hasn't hopped yet.
    hand.down(fip);
    // The finger lifts 12 to the right of where it went down, which is far enough to count as a
    // movement.
    hand.up(fip + Vec2{12, 0});
    hand.frame();
    EXPECT_EQ(stage.tap(fip), "hop");

    // The responses begin again. This tap makes the Fip blink, so that the bump is next.
    hand.tap(fip);
    EXPECT_EQ(stage.tap(fip), "bump");
}

}  // namespace
}  // namespace tuft
