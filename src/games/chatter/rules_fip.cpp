// The Fip on its cushion: it follows the talk, chatters back, and can't always keep its paws still.
#include <algorithm>

#include "base/deterministic_math.h"
#include "games/chatter/rules.h"

namespace tuft::chatter {

static constexpr double CROUCHES = 0.2;  // seconds that it takes

bool ChatterRun::crouches() const {
    if (ending || fip.thumps > 0 || fip.chats > 0) return false;
    return singer() ? singer()->state != Bird::listens : fip.wiggles > 0;
}

void ChatterRun::move_fip(double dt) {
    fip.turn.step(dt);
    for (double* left : {&fip.happy_left, &fip.chats, &fip.thumps, &fip.wiggles}) *left = std::max(0.0, *left - dt);
    fip.low = std::clamp(fip.low + (crouches() ? dt : -dt) / CROUCHES, 0.0, 1.0);
    if (phase == Phase::end) return;

    const Bird* target = singer();
    const auto far = [](const Bird& bird) { return std::abs(bird.at.x - FIP_X) + (bird.at.y < 350 ? 40 : 0); };
    if (!target)
        for (const Bird& bird : birds)
            if ((bird.in_garden() || bird.state == Bird::charms) && (!target || far(bird) < far(*target))) target = &bird;
    if (target && fip.chats <= 0 && fip.thumps <= 0 && fip.turn.progress >= 1 && target->state != Bird::comes) face(target->at.x);
    fip.gaze = target ? 0.8 * std::clamp((target->at.x - FIP_X) / 140 * fip.turn.dir, -1.0, 1.0) : 0;
}

void ChatterRun::face(double x) {
    if (std::abs(x - FIP_X) >= 20) fip.turn.face(x >= FIP_X ? 1 : -1);
}

void ChatterRun::chatter_at(double x) {
    static constexpr std::string_view WORDS[] = {"ek!", "ek-ek", "eke!"};
    const bool hardly_done = fip.chats > 0.15;  // words that come too fast would cover one another
    face(x);
    fip.chats = 0.42;
    play_sound("chatter");
    const std::string_view word = WORDS[size_t(3 * random())];
    if (hardly_done) return;
    const double side = fip.turn.dir;
    said_above_ = !said_above_;
    const Vec2 from = said_above_ ? Vec2{50 * side, -128} : Vec2{(word.size() > 4 ? 84 : 74) * side, -100};
    effects.add({.kind = ParticleKind::text,
                 .at = Vec2{FIP_X, SILL} + from,
                 .velocity = {30 * side, -60},
                 .size = 19,
                 .colour = PALETTE.plum,
                 .life = 0.8,
                 .text = word});
}

// A tap that wasn't asked for, or one that a tease has lured out.
void ChatterRun::jump_the_gun(Bird& bird, bool fooled) {
    streak = 0;
    eager++;
    eager_taps++;
    calm_after_ = 1.6;
    bird.flinch = 1;
    play_sound("peep");
    face(bird.at.x);
    fip.wiggles = 0.6;
    if (fooled) {
        effects.add({.kind = ParticleKind::text,
                     .at = bird.at - Vec2{0, 48},
                     .velocity = {0, -30},
                     .size = 19,
                     .colour = PALETTE.plum,
                     .life = 1,
                     .text = "hehe!"});
    } else {
        play_sound("eager");
    }
    if (eager >= THUMP_AFTER - 0.01) thump(bird);
}

// The whole garden takes fright. Nobody minds that three times. Later it costs the bird that sings, or where none does the tapped one, some patience;
// who has none left doesn't come back.
void ChatterRun::thump(Bird& tapped) {
    thumps++;
    eager = streak = 0;
    fip.thumps = 0.75;
    Bird& bothered = singer() ? talker() : tapped;
    face(bothered.at.x);
    if (thumps > 3) bothered.patience--;
    play_sound("thump");
    rings.push_back({Ring::thump, {FIP_X + 44.0 * fip.turn.dir, SILL - 96}, 10, "#fff"});
    talk.reset();
    until_talk_ = level.gap + 0.4;
    for (Bird& bird : birds) {
        if (!bird.in_garden()) continue;
        if (bird.patience <= 0) {
            leave(bird);
        } else {
            const Vec2 out = edge(bird.at.x);
            const double seconds = 0.8 + 0.3 * random();
            fly(bird, out - Vec2{0, 90}, seconds, Bird::flees);
        }
        for (int i = 0; i < 2; i++)
            effects.add({.kind = ParticleKind::scrap,
                         .at = bird.at + Vec2{visual_random_between(-8, 8), -14},
                         .velocity = {visual_random_between(-20, 20), visual_random_between(-30, -10)},
                         .size = 6,
                         .colour = PALETTE.cream,
                         .life = 1.4,
                         .gravity = 24,
                         .drag = 1.2,
                         .angle = visual_random_between(0, 6),
                         .spin = 3});
    }
    play_sound("flutter");
}

// ---- what flies about

void ChatterRun::emit_small_heart(Vec2 at) {
    const double x = visual_random_between(-10, 10), aside = visual_random_between(-20, 20);
    effects.add({.kind = ParticleKind::heart,
                 .at = at + Vec2{x, 0},
                 .velocity = {aside, -60},
                 .size = 6,
                 .colour = PALETTE.rose_deep,
                 .life = 0.9});
}

void ChatterRun::emit_sparks(Vec2 at) {
    for (int i = 0; i < 6; i++) {
        const double angle = TAU * i / 6 + visual_random_between(0, 0.5);
        effects.add({.kind = ParticleKind::star,
                     .at = at,
                     .velocity = Vec2{deterministic::cos(angle), deterministic::sin(angle)} * 110,
                     .size = 5,
                     .colour = PALETTE.butter,
                     .life = 0.6,
                     .gravity = 30,
                     .drag = 3});
    }
}

void ChatterRun::note(const Bird& bird, Colour colour) {
    const double x = visual_random_between(-4, 4), aside = visual_random_between(-10, 10);
    effects.add({.kind = ParticleKind::text,
                 .at = bird.at + Vec2{16.0 * bird.dir + x, -30 * bird.traits().size},
                 .velocity = {aside, -42},
                 .size = 22,
                 .colour = mix(colour, INK, 0.5),
                 .life = 0.9,
                 .text = "♪"});
}

void ChatterRun::send_sticker(Visitor kind, Vec2 from) {
    stickers.send(int(std::find(book.begin(), book.end(), kind) - book.begin()), from);
}

}  // namespace tuft::chatter
