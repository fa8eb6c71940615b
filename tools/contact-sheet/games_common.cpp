// Sheets of what all mini-games share: parts of their displays, the cards, and the quit buttons.
#include "figures/human.h"
#include "games/common/cards.h"
#include "games/common/hud_parts.h"
#include "sheet.h"

namespace tuft {

// ---- parts of the displays

static void draw_shapes(Ctx& c) {
    cel_box(c, {20, 20, 90, 60}, 12, "#BFE5D3");
    cel_disc(c, {160, 50}, 30, "#F4B3B0");
    cel_oval(c, {240, 50}, 36, 18, "#FFD97A", 1.7, 0.4);
    cel_polygon(c, {{300, 80}, {340, 20}, {380, 80}}, "#BFE3F5");
    c.fillStyle = "#7A5236";
    c.fillRect(400, 10, 180, 90);
    additive_glow(c, {490, 55}, 80, 40, "#FFE296", 0.8);
    draw_card(c, {600, 20, 180, 70}, 24);
}

static void draw_buttons_and_counters(Ctx& c) {
    draw_round_button(c, {50, 140}, 24);
    draw_round_button(c, {110, 140}, 24, PALETTE.rose_deep);
    draw_biscuit(c, {170, 140}, 20);
    draw_biscuits_won(c, {240, 140}, 34);
    draw_star_row(c, {360, 140}, 30, 12, {true, true, false});
    draw_star(c, {450, 140}, 20, true);
    draw_finger(c, {520, 140});
    for (int i = 0; i < 5; i++) draw_finger_taps(c, {580 + 45.0 * i, 140}, i * 0.125, 0.8);
}

static void draw_lines(Ctx& c) {
    c.lineWidth = 3;
    arrow(c, {680, 330}, {740, 300}, PALETTE.plum);
    c.beginPath();
    c.moveTo(680, 380);
    c.quadraticCurveTo(710, 340, 750, 380);
    stroke_outlined(c, "#F4B3B0", 14);
}

// Draws each kind of effect several times, from its beginning to its end.
static void draw_all_effects(Ctx& c) {
    Effects effects;
    const Colour colours[] = {"#8FD0F0", "#E8CDB8", "#8FD0F0", "#F4B3B0", "#FFD97A", "#8CCBB0"};
    for (int kind = 0; kind < 6; kind++)
        for (int age = 0; age < 8; age++)
            effects.add({.kind = ParticleKind(kind), .at = {40.0 + 45 * age, 210.0 + 34 * kind}, .size = 9,
                         .colour = colours[kind], .life = 1 - age / 8.0, .full_life = 1, .angle = age * 0.4});
    for (int age = 0; age < 6; age++) {
        effects.ripples.push_back({{440 + 60.0 * age, 220}, age * 0.07});
        effects.words.push_back({{440 + 60.0 * age, 330}, "+2", PALETTE.plum, age % 2 > 0, age * 0.22});
    }
    for (int age = 0; age < 9; age++)
        effects.add({.kind = ParticleKind::text, .at = {440 + 24.0 * age, 400 - 8.0 * age}, .size = 12.0 + age,
                     .colour = age % 2 ? Colour("#F3EAFB") : Colour("#8E6BB0"),
                     .life = 1 - age / 9.0, .full_life = 1, .text = age % 3 ? "z" : "♪"});
    draw_effects(c, effects);
}

static void draw_human_faces(Ctx& c) {
    for (int i = 0; i < 7; i++) {
        HumanLook look;
        look.hair_style.set(i);
        look.hair_colour.set(i % 6);
        look.skin.set(i % 5);
        look.glasses.set(i == 3);
        look.facial_hair.set(i % 3);
        draw_human_face(c, look, {30.0 + 44 * i, 470}, 11, i % 2);
    }
}

static void draw_speech_bubbles(Ctx& c) {
    draw_speech_bubble(c, {24, 440}, "Oi, you!", {.colour = PALETTE.rose_deep});
    draw_speech_bubble(c, {150, 440}, "?", {.colour = PALETTE.butter_deep, .size = 1.2, .fill = 0.6});
    draw_speech_bubble(c, {220, 440}, "…");
    draw_speech_bubble(c, {390, 440}, "Ooh?");
    draw_speech_bubble(c, {560, 470}, "Here!", {.side = -1});
    draw_speech_bubble(c, {580, 470}, "There!", {.side = 1});
}

static const Sheet HUD_PARTS{"frame-signs", 800, 520, [](Ctx& c) {
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    draw_shapes(c);
    draw_buttons_and_counters(c);
    draw_lines(c);
    draw_all_effects(c);
    draw_human_faces(c);
    draw_speech_bubbles(c);
}};

// ---- cards and quit buttons

namespace {

// A game without rules, in the third of six levels.
struct EmptyRun : Run {
    EmptyRun(const RunSettings& settings, int icons) : Run(settings, {.level_index = 2}, 6) { begin_intro(icons); }
    void update_play(double) override {}
    using Run::finish;
};

// Draws a stage at place `i` of the sheet, which has four in a row.
void draw_stage(Ctx& c, int i, const std::function<void(Ctx&)>& paint) {
    const auto kept = c.scoped_save();
    c.translate(8 + i % 4 * 408, 8 + i / 4 * 648);
    c.fillStyle = "#CBEADB";
    c.fillRect(0, 0, 400, 640);
    paint(c);
}

void draw_icon(Ctx& c) {
    c.fillStyle = PALETTE.lilac;
    fill_disc(c, {0, 0}, 40);
    draw_finger(c, {0, 6});
}

}  // namespace

static const Sheet CARDS{"frame-cards", 4 * 408 + 8, 2 * 648 + 8, [](Ctx& c) {
    constexpr RunSettings PAGES = {
        .opening = RunSettings::Opening::pages, .quit_mode = RunSettings::QuitMode::pause_overlay};
    const auto paint_icon = [](Ctx& c, int, double) { draw_icon(c); };
    draw_stage(c, 0, [&](Ctx& c) {  // the opening card
        EmptyRun run({}, 2);
        run.intro_t = 1;
        draw_quit_button(c, run);
        draw_intro_card(c, run, {.title = "Swish Swish", .draw_icon = paint_icon});
    });
    draw_stage(c, 1, [&](Ctx& c) {  // a page of an opening with pages
        EmptyRun run(PAGES, 3);
        run.intro_t = 1;
        run.intro_page = 1;
        draw_quit_button(c, run);
        draw_intro_page(c, run, {.paint = paint_icon});
    });
    draw_stage(c, 2, [&](Ctx& c) {  // the quit button waits for its second press
        EmptyRun run({}, 0);
        run.skip_intro();
        run.quit_confirm_left = 2;
        draw_quit_button(c, run);
        draw_quit_overlay(c, run);
    });
    draw_stage(c, 3, [&](Ctx& c) {  // the pause overlay
        EmptyRun run(PAGES, 0);
        run.on_background();
        draw_quit_button(c, run);
        draw_quit_overlay(c, run);
    });

    const struct {
        std::string_view title;
        std::optional<Ending> ending;  // empty: the player quits
        double end_t;
    } ends[] = {
        {"Master of hiding!", Ending{.won = true, .stars = 3, .biscuits = 34}, 0.52},
        {"A title that is longer than the card", Ending{.won = true, .stars = 2, .biscuits = 34}, 2},
        {"Bowl time!", Ending{.won = false, .stars = 0, .biscuits = 34}, 2},
        {"See you soon!", {}, 2},
    };
    for (int i = 0; i < 4; i++)
        draw_stage(c, 4 + i, [&](Ctx& c) {
            const auto& end = ends[i];
            EmptyRun run({}, 0);
            if (end.ending) run.finish(*end.ending);
            else run.quit();
            run.end_t = end.end_t;
            draw_end_card(c, run, {.title = end.title});
        });
}};

}  // namespace tuft
