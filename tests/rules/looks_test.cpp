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

// Returns the code with another digit in the look, and with the check digit that belongs to the new look.
std::string with_look_digit(std::string code, size_t index, char digit) {
    code[PREFIX_LENGTH + index] = digit;
    size_t weighted_sum = 0;
    for (size_t i = 0; i < LOOK_DIGITS; i++) {
        const size_t weight = i + 3;
        weighted_sum += weight * size_t(base36_digit(code[PREFIX_LENGTH + i]));
    }
    const std::string code_without_check_digit = code.substr(0, PREFIX_LENGTH + LOOK_DIGITS);
    const std::string check_digit = to_base36(int(weighted_sum % 36));
    return code_without_check_digit + check_digit;
}

TEST(ShareCode, IsReadInEveryFormInWhichPlayersMayTypeIt) {
    const FipLook default_look;
    EXPECT_EQ(encode_fip(default_look), BISCUIT);
    std::string upper_case = BISCUIT;
    for (char& c : upper_case) c = char(std::toupper(c));
    const std::string digits = BISCUIT.substr(PREFIX_LENGTH);
    for (const std::string& code : {BISCUIT, upper_case, "#" + BISCUIT, "  " + BISCUIT + "\n", digits, "fip" + digits})
        EXPECT_EQ(decode_fip(code), default_look) << code;
}

TEST(ShareCode, KeepsTheWholeLook) {
    const FipLook default_look, look{.base_colour = 9, .pattern = Pattern::spots, .collar = NO_COLLAR, .name = 35};
    EXPECT_EQ(decode_fip(encode_fip(look)), look);
    EXPECT_NE(decode_fip(encode_fip(look)), default_look);
}

TEST(ShareCode, IsRefusedIfItHasATypo) {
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

TEST(ShareCode, IsRefusedIfAValueDoesntExist) {
    constexpr size_t VERSION = 0, COAT_COLOUR = 1, COLLAR = 14;  // indexes of digits in the look
    ASSERT_TRUE(decode_fip(with_look_digit(BISCUIT, COAT_COLOUR, '9')));
    EXPECT_FALSE(decode_fip(with_look_digit(BISCUIT, VERSION, '2')));
    EXPECT_FALSE(decode_fip(with_look_digit(BISCUIT, COAT_COLOUR, 'z')));
    EXPECT_FALSE(decode_fip(with_look_digit(BISCUIT, COLLAR, 'z')));
}

TEST(Looks, ANameCanHaveATitle) {
    EXPECT_EQ(fip_name({}), "Biscuit");
    EXPECT_EQ(fip_name({.name_prefix = 1}), "Sir Biscuit");
}

TEST(Looks, OnlyExistingChoicesCanBeSet) {
    FipLook look;
    EXPECT_TRUE(set_look_choice(look, "eyeL", 5));
    EXPECT_FALSE(set_look_choice(look, "eyeL", choice_count("eyeL")));
    EXPECT_FALSE(set_look_choice(look, "hair", 0)) << "only humans have hair";
    EXPECT_EQ(choice_index(look, "eyeL"), 5);
    EXPECT_EQ(choice_index(HumanLook{}, "skin"), 1);
    EXPECT_EQ(choice_count("name"), int(NAMES.size()));
}

TEST(Looks, APresetChangesTheSecondMarkColourOnlyIfItNeedsOne) {
    const Preset &calico = PRESETS[4], &snow = PRESETS[7];
    constexpr int PLAYERS_COLOUR = 3, CALICO_COLOUR = 8, SNOW_RIGHT_EYE = 5;
    const FipLook look{.second_mark_colour = PLAYERS_COLOUR};
    EXPECT_EQ(calico.applied_to(look).second_mark_colour, CALICO_COLOUR);
    EXPECT_EQ(snow.applied_to(look).second_mark_colour, PLAYERS_COLOUR);
    EXPECT_EQ(snow.applied_to(look).right_eye, SNOW_RIGHT_EYE);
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

    // Half of the looks are always given equal eyes. The others get two random eyes, which can also be equal.
    constexpr double EYE_COLOURS = 6, SHARE_OF_EQUAL_EYES = 0.5 + 0.5 / EYE_COLOURS;
    EXPECT_NEAR(equal_eyes, LOOKS * SHARE_OF_EQUAL_EYES, TOLERANCE);

    // 60 % of the looks are always given a plain face. The others get a random face, which can also be plain.
    constexpr double FACES = 5, SHARE_OF_PLAIN_FACES = 0.6 + 0.4 / FACES;
    EXPECT_NEAR(plain_faces, LOOKS * SHARE_OF_PLAIN_FACES, TOLERANCE);
}

// ---- the player's earlier Fips ----

// When the player's Fip is replaced, the old one joins a waiting list, from which it can return. Only a new Fip that
// was neither shown in the den nor changed by the player is dropped instead.
class FormerFipTest : public testing::Test {
protected:
    FormerFipTest() { save.fip = original; }

    void show_fip_in_den() { make_resident(save); }
    void reload() { save = *read_save(save_text(save), NOW, SEED); }
    std::vector<FipLook> waiting_list() const { return save.former ? save.former->waiting : std::vector<FipLook>{}; }

    static constexpr double NOW = 1.7e12;
    static constexpr uint32_t SEED = 7;
    const FipLook original{.base_colour = 1};
    const FipLook first_new{.base_colour = 2}, second_new{.base_colour = 3}, third_new{.base_colour = 4, .name = 3};
    Save save = new_save(NOW, SEED);
};
using Fips = std::vector<FipLook>;

TEST_F(FormerFipTest, WithoutAnotherFipThereIsNoneToSwitchTo) {
    const FipLook same_look = original;
    replace_fip(save, same_look);
    EXPECT_FALSE(next_fip(save)) << "nothing was replaced, so no Fip may be waiting";
    save.fip.reset();
    switch_to_next_fip(save);
    EXPECT_FALSE(save.fip) << "there is no Fip to switch to";
}

TEST_F(FormerFipTest, ANewFipIsNotKeptIfItIsReplacedAtOnce) {
    for (const FipLook& new_fip : {first_new, second_new, third_new, first_new}) {
        replace_fip(save, new_fip);
        EXPECT_EQ(waiting_list(), Fips{original}) << "only the original Fip may be waiting";
    }
}

TEST_F(FormerFipTest, AFipThatHasReturnedFromTheWaitingListIsKept) {
    replace_fip(save, first_new);

    switch_to_next_fip(save);
    EXPECT_EQ(save.fip, original);
    EXPECT_EQ(waiting_list(), Fips{first_new});

    switch_to_next_fip(save);
    EXPECT_EQ(save.fip, first_new) << "this Fip must return from the waiting list";

    replace_fip(save, second_new);
    EXPECT_EQ(waiting_list(), (Fips{first_new, original})) << "the Fip that had returned must be kept";
}

TEST_F(FormerFipTest, ANewFipIsKeptOnceThePlayerHasChangedIt) {
    replace_fip(save, second_new);
    FipLook changed = second_new;
    changed.accessory = Accessory::bow;
    save.fip = changed;
    replace_fip(save, third_new);
    EXPECT_EQ(waiting_list(), (Fips{changed, original}));
}

TEST_F(FormerFipTest, ANewFipIsKeptOnceItWasShownInTheDen) {
    replace_fip(save, third_new);
    show_fip_in_den();
    reload();
    replace_fip(save, second_new);
    EXPECT_EQ(waiting_list(), (Fips{third_new, original}));
}

TEST_F(FormerFipTest, TheFipThatWasReplacedLastReturnsFirst) {
    for (const FipLook& new_fip : {first_new, second_new, third_new}) {
        replace_fip(save, new_fip);
        show_fip_in_den();
    }
    const FipLook current = third_new;
    for (const FipLook& expected : {second_new, first_new, original}) {
        switch_to_next_fip(save);
        EXPECT_EQ(save.fip, expected);
    }
    switch_to_next_fip(save);
    EXPECT_EQ(save.fip, current) << "after all others, the Fip with which the switching began must return";
}

// When the player replaces the Fip by a random look, a ready-made coat or a friend's code, the new look can be that of
// a Fip on the waiting list.
TEST_F(FormerFipTest, AFipLeavesTheWaitingListIfThePlayerChoosesItsLook) {
    replace_fip(save, first_new);
    show_fip_in_den();
    ASSERT_EQ(waiting_list(), Fips{original});

    const FipLook look_of_waiting_fip = original;
    replace_fip(save, look_of_waiting_fip);
    EXPECT_EQ(waiting_list(), Fips{first_new}) << "the original Fip is the player's current one, so it can't be waiting";

    replace_fip(save, second_new);
    EXPECT_EQ(waiting_list(), (Fips{original, first_new})) << "the original Fip must be waiting again";
}

TEST_F(FormerFipTest, TheOriginalFipIsNotLostIfThePlayerTriesManyLooks) {
    const FipLook ready_made_look{.base_colour = 5};
    constexpr int TRIED_LOOKS = 36;
    for (int new_name = 0; new_name < TRIED_LOOKS; new_name++) {
        replace_fip(save, ready_made_look);
        save.fip->name = new_name;  // a changed Fip is kept, so the waiting list grows
    }
    EXPECT_EQ(std::ranges::count(waiting_list(), original), 1) << "the original Fip must still be waiting";
}

}  // namespace
}  // namespace tuft
