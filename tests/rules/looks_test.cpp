#include "rules/looks.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>

#include "base/numbers.h"
#include "base/random.h"
#include "rules/former_fip.h"

namespace tuft {
namespace {

const std::string BISCUIT = "fip-1440811000010000012";  // the default Fip

// The code with the digit at `at` replaced, and a check digit that fits.
std::string with_digit(std::string code, size_t at, char digit) {
    code[4 + at] = digit;
    int sum = 0;
    for (int i = 0; i < 18; i++) sum += base36_digit(code[size_t(4 + i)]) * (i + 3);
    return code.substr(0, 22) + to_base36(sum % 36);
}

TEST(ShareCode, ThereAndBack) {
    EXPECT_EQ(encode_fip({}), BISCUIT);
    std::string upper = BISCUIT;
    std::transform(upper.begin(), upper.end(), upper.begin(), [](char c) { return char(std::toupper(c)); });
    for (const std::string& code : {BISCUIT, upper, "#" + BISCUIT, "  " + BISCUIT + "\n", BISCUIT.substr(4), "fip" + BISCUIT.substr(4)}) EXPECT_EQ(decode_fip(code), FipLook{}) << code;

    FipLook other{.base_colour = 9, .pattern = Pattern::spots, .collar = NO_COLLAR, .name = 35};
    EXPECT_EQ(decode_fip(encode_fip(other)), other);
    EXPECT_NE(decode_fip(encode_fip(other)), FipLook{});
}

TEST(ShareCode, RefusesWrongOnes) {
    for (size_t i = 4; i < BISCUIT.size(); i++) {
        std::string typo = BISCUIT;
        typo[i] = typo[i] == '7' ? '6' : '7';
        EXPECT_FALSE(decode_fip(typo)) << typo;
    }
    ASSERT_TRUE(decode_fip(with_digit(BISCUIT, 1, '9')));
    const std::string wrong[] = {"", "fip-", BISCUIT + "0", BISCUIT.substr(0, 22), " #" + BISCUIT, with_digit(BISCUIT, 0, '2'), with_digit(BISCUIT, 1, 'z'),
                                 with_digit(BISCUIT, 14, 'z')};
    for (const std::string& code : wrong) EXPECT_FALSE(decode_fip(code)) << code;
}

TEST(Looks, NamesAndChoices) {
    EXPECT_EQ(fip_name({}), "Biscuit");
    EXPECT_EQ(fip_name({.name_prefix = 1}), "Sir Biscuit");

    FipLook look;
    EXPECT_TRUE(set_look_choice(look, "eyeL", 5));
    EXPECT_FALSE(set_look_choice(look, "eyeL", choice_count("eyeL")));
    EXPECT_FALSE(set_look_choice(look, "hair", 0));
    EXPECT_EQ(choice_index(look, "eyeL"), 5);
    EXPECT_EQ(choice_index(HumanLook{}, "skin"), 1);
    EXPECT_EQ(choice_count("name"), int(NAMES.size()));

    look.second_mark_colour = 3;
    const FipLook calico = PRESETS[4].on(look), snow = PRESETS[7].on(look);
    EXPECT_EQ(calico.second_mark_colour, 8);
    EXPECT_EQ(snow.second_mark_colour, 3);
    EXPECT_EQ(snow.right_eye, 5);
}

TEST(Looks, ACopiedFipLeavesBehindWhatItsNewOwnerHasNotUnlocked) {
    const FipLook friends{
        .base_colour = 9, .pattern = Pattern::spots, .mark_colour = 3, .second_mark_colour = 1, .left_eye = 4,
        .right_eye = 5, .nose = 3, .ears = Ears::folded, .fluff = 1, .tail = Tail::bob, .build = Build::chunky,
        .face = FaceMark::mask, .accessory = Accessory::crown, .collar = NO_COLLAR, .name_prefix = 11,
        .name = 35, .trait = Trait::sneaky};
    const FipLook own{.accessory = Accessory::bow};
    struct Case { Accessory worn; double stars; Accessory kept; };
    for (const auto& [worn, stars, kept] : {Case{Accessory::crown, 11, Accessory::bow}, {Accessory::crown, 12, Accessory::crown}, {Accessory::party_hat, 4, Accessory::bow},
                                            {Accessory::party_hat, 5, Accessory::party_hat}, {Accessory::flower, 0, Accessory::flower}, {Accessory::none, 0, Accessory::none}}) {
        FipLook shown = friends, expected = friends;
        shown.accessory = worn, expected.accessory = kept;
        EXPECT_EQ(copied_look(shown, own, stars), expected) << int(worn) << " with " << stars;
    }
}

TEST(Looks, ASurpriseCanBeAnythingThatIsUnlocked) {
    Mulberry32 dice{7};
    int equal_eyes = 0, plain_faces = 0, without_collar = 0;
    std::array<int, ACCESSORIES.size()> worn{};
    for (int i = 0; i < 4000; i++) {
        const FipLook look = random_look(std::ref(dice), 5);
        equal_eyes += look.left_eye == look.right_eye;
        plain_faces += look.face == FaceMark::none;
        without_collar += look.collar == NO_COLLAR;
        worn[size_t(look.accessory.index())]++;
    }
    EXPECT_EQ(worn[size_t(Accessory::crown)], 0);
    EXPECT_GT(worn[size_t(Accessory::party_hat)], 400);
    EXPECT_NEAR(equal_eyes, 4000 * (0.5 + 0.5 / 6), 150);
    EXPECT_NEAR(plain_faces, 4000 * (0.6 + 0.4 / 5), 150);
    EXPECT_GT(without_collar, 400);
}

TEST(FormerFip, WhoWasAtHomeIsKeptHoweverOftenChanceComes) {
    const FipLook own{.base_colour = 1}, first{.base_colour = 2}, second{.base_colour = 3};
    const FipLook third{.base_colour = 4, .name = 3};
    Save save = new_save(1.7e12, 7);
    const auto waits = [&](std::vector<FipLook> all) { return save.former && save.former->waiting == all; };
    switch_to_next_fip(save);
    EXPECT_FALSE(save.fip) << "there is nobody yet";
    save.fip = own;
    replace_fip(save, own);
    EXPECT_FALSE(next_fip(save)) << "it is still there";

    for (const FipLook& by : {first, second, third, first}) {
        replace_fip(save, by);
        EXPECT_TRUE(waits({own}));
    }
    switch_to_next_fip(save);
    EXPECT_EQ(save.fip, own);
    EXPECT_TRUE(waits({first}));
    switch_to_next_fip(save);
    replace_fip(save, second);
    EXPECT_TRUE(waits({first, own})) << "who comes out of the picture comes back";

    // What the player has changed by hand is their own, and so is who has been in the den.
    FipLook tuned = second;
    tuned.accessory = Accessory::bow;
    save.fip = tuned;
    replace_fip(save, third);
    EXPECT_TRUE(waits({tuned, first, own}));
    make_resident(save);
    save = *read_save(save_text(save), 1.7e12, 7);
    replace_fip(save, second);
    EXPECT_TRUE(waits({third, tuned, first, own}));
    for (const FipLook& next : {third, tuned, first, own, second}) {
        switch_to_next_fip(save);
        EXPECT_EQ(save.fip, next) << "all of them come in turn";
    }

    // One's own is a ready-made coat, too: tapped again it comes back, and is no guest.
    replace_fip(save, own);
    EXPECT_EQ(std::ranges::count(save.former->waiting, own), 0) << "nobody is here twice";
    replace_fip(save, {.base_colour = 5});
    EXPECT_EQ(save.former->waiting.front(), own);

    for (int i = 0; i < 36; i++) {  // an evening of trying, and each one gets another name
        replace_fip(save, {.base_colour = 5});
        save.fip->name = i;
    }
    EXPECT_EQ(std::ranges::count(save.former->waiting, own), 1);
}

}  // namespace
}  // namespace tuft
