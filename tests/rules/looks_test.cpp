// Tests of the looks of Fips, of the share codes for them, and of the player's earlier Fips.
#include "rules/looks.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>

#include "base/numbers.h"
#include "base/random.h"
#include "rules/former_fip.h"

namespace tuft {
namespace {

// A share code is "fip-", 18 digits for the look, and a check digit.
const std::string BISCUIT = "fip-1440811000010000012";  // the default Fip
constexpr size_t PREFIX_LENGTH = 4, LOOK_DIGITS = 18;

// Returns the code with another digit in the look, and with the right check digit for it.
std::string with_digit(std::string code, size_t index, char digit) {
    code[PREFIX_LENGTH + index] = digit;
    size_t sum = 0;
    for (size_t i = 0; i < LOOK_DIGITS; i++) sum += size_t(base36_digit(code[PREFIX_LENGTH + i])) * (i + 3);
    return code.substr(0, PREFIX_LENGTH + LOOK_DIGITS) + to_base36(int(sum % 36));
}

TEST(ShareCode, IsReadInEveryFormInWhichPlayersMayTypeIt) {
    EXPECT_EQ(encode_fip({}), BISCUIT);
    std::string upper_case = BISCUIT;
    for (char& c : upper_case) c = char(std::toupper(c));
    const std::string digits = BISCUIT.substr(PREFIX_LENGTH);
    for (const std::string& code : {BISCUIT, upper_case, "#" + BISCUIT, "  " + BISCUIT + "\n", digits, "fip" + digits})
        EXPECT_EQ(decode_fip(code), FipLook{}) << code;
}

TEST(ShareCode, KeepsTheWholeLook) {
    const FipLook look{.base_colour = 9, .pattern = Pattern::spots, .collar = NO_COLLAR, .name = 35};
    EXPECT_EQ(decode_fip(encode_fip(look)), look);
    EXPECT_NE(decode_fip(encode_fip(look)), FipLook{});
}

TEST(ShareCode, IsRefusedIfItIsWrong) {
    for (size_t i = PREFIX_LENGTH; i < BISCUIT.size(); i++) {
        std::string typo = BISCUIT;
        typo[i] = typo[i] == '7' ? '6' : '7';
        EXPECT_FALSE(decode_fip(typo)) << typo;
    }
    const std::string without_check_digit = BISCUIT.substr(0, PREFIX_LENGTH + LOOK_DIGITS);
    const std::string too_long = BISCUIT + "0", space_before_hash = " #" + BISCUIT;
    const std::string wrong_codes[] = {"", "fip-", too_long, without_check_digit, space_before_hash};
    for (const std::string& code : wrong_codes) EXPECT_FALSE(decode_fip(code)) << code;
}

TEST(ShareCode, IsRefusedIfItHasValuesThatDontExist) {
    constexpr size_t VERSION = 0, COAT_COLOUR = 1, COLLAR = 14;  // indexes of digits in the look
    ASSERT_TRUE(decode_fip(with_digit(BISCUIT, COAT_COLOUR, '9')));
    EXPECT_FALSE(decode_fip(with_digit(BISCUIT, VERSION, '2')));
    EXPECT_FALSE(decode_fip(with_digit(BISCUIT, COAT_COLOUR, 'z')));
    EXPECT_FALSE(decode_fip(with_digit(BISCUIT, COLLAR, 'z')));
}

TEST(Looks, ANameCanHaveATitle) {
    EXPECT_EQ(fip_name({}), "Biscuit");
    EXPECT_EQ(fip_name({.name_prefix = 1}), "Sir Biscuit");
}

TEST(Looks, OnlyExistingChoicesCanBeSet) {
    FipLook look;
    EXPECT_TRUE(set_look_choice(look, "eyeL", 5));
    EXPECT_FALSE(set_look_choice(look, "eyeL", choice_count("eyeL")));
    EXPECT_FALSE(set_look_choice(look, "hair", 0));
    EXPECT_EQ(choice_index(look, "eyeL"), 5);
    EXPECT_EQ(choice_index(HumanLook{}, "skin"), 1);
    EXPECT_EQ(choice_count("name"), int(NAMES.size()));
}

TEST(Looks, APresetChangesTheSecondMarkColourOnlyIfItNeedsOne) {
    const FipLook look{.second_mark_colour = 3};
    const FipLook calico = PRESETS[4].applied_to(look), snow = PRESETS[7].applied_to(look);
    EXPECT_EQ(calico.second_mark_colour, 8);
    EXPECT_EQ(snow.second_mark_colour, 3);
    EXPECT_EQ(snow.right_eye, 5);
}

TEST(Looks, ACopiedFipKeepsItsAccessoryOnlyIfThePlayerHasUnlockedIt) {
    const FipLook friends_fip{
        .base_colour = 9, .pattern = Pattern::spots, .mark_colour = 3, .second_mark_colour = 1, .left_eye = 4,
        .right_eye = 5, .nose = 3, .ears = Ears::folded, .fluff = 1, .tail = Tail::bob, .build = Build::chunky,
        .face = FaceMark::mask, .accessory = Accessory::crown, .collar = NO_COLLAR, .name_prefix = 11,
        .name = 35, .trait = Trait::sneaky};
    const FipLook own{.accessory = Accessory::bow};
    const struct {
        Accessory friends_accessory;
        double stars;
        Accessory copied_accessory;
    } cases[] = {
        {Accessory::crown,     11, Accessory::bow},
        {Accessory::crown,     12, Accessory::crown},
        {Accessory::party_hat, 4,  Accessory::bow},
        {Accessory::party_hat, 5,  Accessory::party_hat},
        {Accessory::flower,    0,  Accessory::flower},
        {Accessory::none,      0,  Accessory::none},
    };
    for (const auto& c : cases) {
        FipLook other = friends_fip, expected = friends_fip;
        other.accessory = c.friends_accessory;
        expected.accessory = c.copied_accessory;
        EXPECT_EQ(copied_look(other, own, c.stars), expected)
            << "accessory " << int(c.friends_accessory) << " with " << c.stars << " stars";
    }
}

TEST(Looks, ARandomLookCanHaveEverythingThatIsUnlocked) {
    constexpr int LOOKS = 4000, MANY = 400, TOLERANCE = 150;
    constexpr double STARS = 5;  // enough for the party hat, but not for the crown
    Mulberry32 random{7};
    int equal_eyes = 0, plain_faces = 0, without_collar = 0;
    std::array<int, ACCESSORIES.size()> times_worn{};
    for (int i = 0; i < LOOKS; i++) {
        const FipLook look = random_look(std::ref(random), STARS);
        if (look.left_eye == look.right_eye) equal_eyes++;
        if (look.face == FaceMark::none) plain_faces++;
        if (look.collar == NO_COLLAR) without_collar++;
        times_worn[size_t(look.accessory.index())]++;
    }
    EXPECT_EQ(times_worn[size_t(Accessory::crown)], 0);
    EXPECT_GT(times_worn[size_t(Accessory::party_hat)], MANY);
    EXPECT_GT(without_collar, MANY);

    // Half of the looks are given equal eyes. The others can still have them by chance, because there are only six
    // colours. In the same way, 60 % of the faces are given no mark, and there are five kinds of faces.
    EXPECT_NEAR(equal_eyes, LOOKS * (0.5 + 0.5 / 6), TOLERANCE);
    EXPECT_NEAR(plain_faces, LOOKS * (0.6 + 0.4 / 5), TOLERANCE);
}

// ---- the player's earlier Fips ----

class FormerFipTest : public testing::Test {
protected:
    FormerFipTest() { save.fip = own; }

    // Gives the player a new Fip, and marks it as a resident, so that it isn't a guest any more.
    void adopt(const FipLook& look) {
        replace_fip(save, look);
        make_resident(save);
    }
    void reload() { save = *read_save(save_text(save), 1.7e12, 7); }
    // Returns the Fips on the waiting list.
    std::vector<FipLook> waiting() const { return save.former ? save.former->waiting : std::vector<FipLook>{}; }

    const FipLook own{.base_colour = 1}, first{.base_colour = 2}, second{.base_colour = 3};
    const FipLook third{.base_colour = 4, .name = 3};
    Save save = new_save(1.7e12, 7);
};
using Fips = std::vector<FipLook>;

TEST_F(FormerFipTest, WithoutAnotherFipThereIsNoneToSwitchTo) {
    replace_fip(save, own);
    EXPECT_FALSE(next_fip(save)) << "the new look is the old one";
    save.fip.reset();
    switch_to_next_fip(save);
    EXPECT_FALSE(save.fip);
}

TEST_F(FormerFipTest, GuestsAreNotKept) {
    for (const FipLook& guest : {first, second, third, first}) {
        replace_fip(save, guest);
        EXPECT_EQ(waiting(), Fips{own}) << "no earlier guest may wait";
    }
}

TEST_F(FormerFipTest, AFipThatHasReturnedIsNoGuest) {
    replace_fip(save, first);
    switch_to_next_fip(save);
    EXPECT_EQ(save.fip, own);
    EXPECT_EQ(waiting(), Fips{first});
    switch_to_next_fip(save);
    EXPECT_EQ(save.fip, first);
    replace_fip(save, second);
    EXPECT_EQ(waiting(), (Fips{first, own})) << "the first guest has returned, so it must be kept";
}

TEST_F(FormerFipTest, AGuestIsKeptOnceThePlayerHasChangedIt) {
    replace_fip(save, second);
    FipLook changed = second;
    changed.accessory = Accessory::bow;
    save.fip = changed;
    replace_fip(save, third);
    EXPECT_EQ(waiting(), (Fips{changed, own}));
}

TEST_F(FormerFipTest, AGuestIsKeptOnceItHasBeenInTheDen) {
    replace_fip(save, third);
    make_resident(save);
    reload();
    replace_fip(save, second);
    EXPECT_EQ(waiting(), (Fips{third, own}));
}

TEST_F(FormerFipTest, TheFipsReturnOneAfterAnother) {
    for (const FipLook& look : {first, second, third}) adopt(look);
    for (const FipLook& next : {second, first, own, third}) {
        switch_to_next_fip(save);
        EXPECT_EQ(save.fip, next);
    }
}

// A friend's code or a ready-made coat can have the look of a Fip that is waiting.
TEST_F(FormerFipTest, AFipReturnsFromTheWaitingListIfItsLookIsChosen) {
    adopt(first);
    replace_fip(save, own);
    EXPECT_EQ(std::ranges::count(waiting(), own), 0) << "no Fip may be both here and waiting";
    replace_fip(save, second);
    EXPECT_EQ(waiting().front(), own) << "a Fip that has returned is no guest";
}

TEST_F(FormerFipTest, TheFirstFipIsNotLostHoweverManyLooksThePlayerTries) {
    const FipLook ready_made_look{.base_colour = 5};
    for (int new_name = 0; new_name < 36; new_name++) {
        replace_fip(save, ready_made_look);
        save.fip->name = new_name;  // so that this Fip is kept, too
    }
    EXPECT_EQ(std::ranges::count(waiting(), own), 1);
}

}  // namespace
}  // namespace tuft
