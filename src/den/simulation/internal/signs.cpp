#include "den/simulation/internal/signs.h"

#include "base/numbers.h"
#include "rules/care.h"

namespace tuft::den {

void show_hearts(DenWorld& world, int count) {
    constexpr double EAR_HEIGHT = 54;  // units above the feet; the hearts rise from behind the ears
    for (int i = 0; i < count; i++) {
        const double x = (world.random() - 0.5) * 22;
        const double rise_speed = 26 + 16 * world.random();
        const double life = 1.2 + 0.5 * world.random();
        world.effects.add({.kind = ParticleKind::heart, .at = world.fip.shown_feet + Vec2{x, -EAR_HEIGHT},
                           .velocity = {0, -rise_speed}, .size = 5.5, .colour = PALETTE.rose_deep, .life = life,
                           .fade_seconds = 0.6, .sway = 18, .delay = 0.12 * i});
    }
}

void show_word(DenWorld& world, FipWord word) {
    world.effects.add_word(world.fip.shown_feet - Vec2{0, word.height}, std::move(word.text), word.colour, word.big);
}

void show_gain(DenWorld& world, Need need, double gain) {
    constexpr Colour COLOURS[] = {"#C98F2E", PALETTE.done_deep, "#EC7F80"};  // in the order of Need
    if (gain < 0.5) return;
    const std::string name(CARE_NEEDS[size_t(need)].name);
    const std::string text = name + " +" + number_text(round_half_up(gain));
    show_word(world, {.text = text, .height = 64, .colour = COLOURS[size_t(need)], .big = true});
}

void show_sign(DenWorld& world, Sign sign) {
    // The word for each Sign, and its place in units from the Fip's feet. `none` and `heart` have no word.
    constexpr struct {
        std::string_view word;
        double ahead, up;  // `ahead` is the distance in the direction in which the Fip faces
    } WORDS[] = {{}, {}, {"z", 10, 30}, {"nom", 24, 34}, {"sniff", 22, 40}, {"prrt!", 0, 50}};
    constexpr double MIN_INTERVAL = 0.5;  // minimum time between two words, in seconds
    if (sign == Sign::none) return;
    if (sign == Sign::heart) return show_hearts(world, 1);
    if (!world.effects.words.empty() && world.effects.words.back().t < MIN_INTERVAL) return;

    const auto& row = WORDS[size_t(sign)];
    const double aside = 8 * (world.random() - 0.5);
    const Vec2 at = world.fip.shown_feet + Vec2{row.ahead * world.fip.dir + aside, -row.up};
    if (sign == Sign::z) world.effects.add_snore(at, {10, -22}, 12).colour = PALETTE.plum;
    else world.effects.add_word(at, std::string(row.word), PALETTE.plum, sign == Sign::prrt);
}

void show_dust(DenWorld& world, Vec2 at, double squash) {
    for (const int side : {-1, 1})
        for (const int i : {0, 1})
            world.effects.add({.kind = ParticleKind::dust, .at = at + Vec2{side * (7 + 5. * i), -1 - 2. * i},
                               .velocity = {side * (26 + 14 * i) * (0.6 + squash), -6 - 6. * i},
                               .size = 2 + 0.8 * i, .colour = "#E9D3C4", .life = 0.42 + 0.1 * i, .drag = 5});
}

void show_fluff(DenWorld& world, Vec2 at) {
    world.effects.add({.kind = ParticleKind::scrap, .at = at, .velocity = {0, -10 - 14 * world.random()}, .size = 3,
                       .colour = PALETTE.cream, .life = 0.9, .gravity = 40,
                       .max_fall_speed = 14, .angle = 3 * world.random(), .spin = 2, .sway = 12});
}

}  // namespace tuft::den
