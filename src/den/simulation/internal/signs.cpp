#include "den/simulation/internal/signs.h"

#include "base/numbers.h"
#include "base/palette.h"
#include "rules/care.h"

namespace tuft::den {

void hearts(DenWorld& world, int count) {
    constexpr double UP = 54;  // from behind its ears
    for (int i = 0; i < count; i++) {
        const double x = (world.random() - 0.5) * 22, rise = 26 + 16 * world.random(), life = 1.2 + 0.5 * world.random();
        world.effects.add({.kind = ParticleKind::heart, .at = world.fip.shown_feet + Vec2{x, -UP},
                           .velocity = {0, -rise}, .size = 5.5, .colour = PALETTE.rose_deep, .life = life,
                           .full_life = 0.6, .sway = 18, .delay = 0.12 * i});
    }
}

void say(DenWorld& world, std::string word, double up, Colour colour, bool big) {
    world.effects.add_word(world.fip.shown_feet - Vec2{0, up}, std::move(word), colour, big);
}

void say_gain(DenWorld& world, Need need, double gain) {
    if (gain < 0.5) return;
    constexpr Colour COLOURS[] = {"#C98F2E", PALETTE.done_deep, "#EC7F80"};
    say(world, std::string(CARE_NEEDS[size_t(need)].name) + " +" + number_text(round_half_up(gain)), 64, COLOURS[size_t(need)], true);
}

void show_sign(DenWorld& world, Sign sign) {
    constexpr struct {
        std::string_view word;
        double ahead, up;
    } WORDS[] = {{}, {}, {"z", 10, 30}, {"nom", 24, 34}, {"sniff", 22, 40}, {"prrt!", 0, 50}};
    if (sign == Sign::none) return;
    if (sign == Sign::heart) return hearts(world, 1);
    // One at a time, however fast it eats.
    if (!world.effects.words.empty() && world.effects.words.back().t < 0.5) return;
    const auto& row = WORDS[size_t(sign)];
    const double aside = 8 * (world.random() - 0.5);
    const Vec2 at = world.fip.shown_feet + Vec2{row.ahead * world.fip.dir + aside, -row.up};
    if (sign == Sign::z) world.effects.add_snore(at, {10, -22}, 12).colour = PALETTE.plum;
    else world.effects.add_word(at, std::string(row.word), PALETTE.plum, sign == Sign::prrt);
}

void dust(DenWorld& world, Vec2 at, double squash) {
    for (const int side : {-1, 1})
        for (const int j : {0, 1})
            world.effects.add({.kind = ParticleKind::dust, .at = at + Vec2{side * (7 + 5. * j), -1 - 2. * j},
                               .velocity = {side * (26 + 14 * j) * (0.6 + squash), -6 - 6. * j},
                               .size = 2 + 0.8 * j, .colour = "#E9D3C4", .life = 0.42 + 0.1 * j, .drag = 5});
}

void fluff(DenWorld& world, Vec2 at) {
    world.effects.add({.kind = ParticleKind::scrap, .at = at, .velocity = {0, -10 - 14 * world.random()}, .size = 3,
                       .colour = PALETTE.cream, .life = 0.9, .gravity = 40,
                       .max_fall_speed = 14, .angle = 3 * world.random(), .spin = 2, .sway = 12});
}

}  // namespace tuft::den
