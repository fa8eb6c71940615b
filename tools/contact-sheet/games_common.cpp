// Pictures of the parts that all mini-games share, for comparing them before and after a change: parts of the HUD, the
// cards, and the quit buttons.
#include "figures/human.h"
#include "games/common/cards.h"
#include "games/common/hud_parts.h"
#include "sheet.h"

namespace tuft {

// ---- parts of the HUD. Each function draws one area of the sheet.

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
    for (int i = 0; i < 5; i++) {  // several moments of the same movement
        const double t = i * 0.125;
        draw_finger_taps(c, {580 + 45.0 * i, 140}, t, 0.8);
    }
}

static void draw_lines(Ctx& c) {
    c.lineWidth = 3;
    arrow(c, {680, 330}, {740, 300}, PALETTE.plum);
    c.beginPath();
    c.moveTo(680, 380);
    c.quadraticCurveTo(710, 340, 750, 380);
    stroke_outlined(c, "#F4B3B0", 14);
}

// Each of the following functions adds an effect several times in a row, from its beginning to its end.

static void add_particles(Effects& effects) {
    constexpr int PICTURES = 8;
    // One colour for each ParticleKind.
    const Colour colours[] = {"#8FD0F0", "#E8CDB8", "#8FD0F0", "#F4B3B0", "#FFD97A", "#8CCBB0"};
    for (int kind = 0; kind < 6; kind++)
        for (int i = 0; i < PICTURES; i++)
            effects.add({.kind = ParticleKind(kind), .at = {40.0 + 45 * i, 210.0 + 34 * kind}, .size = 9,
                         .colour = colours[kind], .life = 1 - i / double(PICTURES), .fade_seconds = 1,
                         .angle = i * 0.4});
}

static void add_ripples_and_words(Effects& effects) {
    for (int i = 0; i < 6; i++) {
        const double x = 440 + 60 * i;
        const bool is_big = i % 2 == 1;
        effects.ripples.push_back({.at = {x, 220}, .t = i * 0.07});
        effects.words.push_back({.at = {x, 330}, .text = "+2", .colour = PALETTE.plum, .big = is_big, .t = i * 0.22});
    }
}

// Adds the letters and notes that rise from sleepers and singers.
static void add_rising_text(Effects& effects) {
    constexpr int CHARACTERS = 9;
    for (int i = 0; i < CHARACTERS; i++)
        effects.add({.kind = ParticleKind::text, .at = {440 + 24.0 * i, 400 - 8.0 * i}, .size = 12.0 + i,
                     .colour = i % 2 == 0 ? Colour("#8E6BB0") : Colour("#F3EAFB"),
                     .life = 1 - i / double(CHARACTERS), .fade_seconds = 1, .text = i % 3 == 0 ? "♪" : "z"});
}

static void draw_all_effects(Ctx& c) {
    Effects effects;
    add_particles(effects);
    add_ripples_and_words(effects);
    add_rising_text(effects);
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
        const bool asleep = i % 2 == 1;
        draw_human_face(c, look, {30.0 + 44 * i, 470}, 11, asleep);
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

constexpr int NO_ICONS = 0;

// A game without rules, in the third of six levels. `icons` is the number of icons or pages in its opening.
struct EmptyRun : Run {
    EmptyRun(const RunSettings& settings, int icons) : Run(settings, {.level_index = 2}, 6) { begin_intro(icons); }
    void update_play(double) override {}
    using Run::finish;
};

// Draws a game's stage at a place of the sheet. Each row has four places.
void draw_stage(Ctx& c, int place, const std::function<void(Ctx&)>& paint) {
    const auto kept = c.scoped_save();
    c.translate(8 + place % 4 * 408, 8 + place / 4 * 648);
    c.fillStyle = "#CBEADB";
    c.fillRect(0, 0, 400, 640);
    paint(c);
}

// Draws an example of an icon for openings: a finger in front of a disc.
void draw_icon(Ctx& c, int /*index*/, double /*t*/) {
    c.fillStyle = PALETTE.lilac;
    fill_disc(c, {0, 0}, 40);
    draw_finger(c, {0, 6});
}

constexpr RunSettings WITH_PAGES = {
    .opening = RunSettings::Opening::pages, .quit_mode = RunSettings::QuitMode::pause_overlay};

void draw_opening_card(Ctx& c) {
    constexpr int ICONS = 2;
    EmptyRun run({}, ICONS);
    run.intro_t = 1;
    draw_quit_button(c, run);
    draw_intro_card(c, run, {.title = "Swish Swish", .draw_icon = draw_icon});
}

void draw_second_opening_page(Ctx& c) {
    constexpr int PAGES = 3;
    EmptyRun run(WITH_PAGES, PAGES);
    run.intro_t = 1;
    run.intro_page = 1;
    draw_quit_button(c, run);
    draw_intro_page(c, run, {.paint = draw_icon});
}

void draw_quit_button_before_second_press(Ctx& c) {
    EmptyRun run({}, NO_ICONS);
    run.skip_intro();
    run.quit_confirm_seconds_left = 2;
    draw_quit_button(c, run);
    draw_quit_overlay(c, run);
}

void draw_pause_overlay(Ctx& c) {
    EmptyRun run(WITH_PAGES, NO_ICONS);
    run.on_background();
    draw_quit_button(c, run);
    draw_quit_overlay(c, run);
}

// Draws the card at the end of a level, `since_end` seconds after the level has ended. Without an ending, the player
// quits.
void draw_ending(Ctx& c, std::string_view title, std::optional<Ending> ending, double since_end) {
    EmptyRun run({}, NO_ICONS);
    if (ending) run.finish(*ending);
    else run.quit();
    run.since_end = since_end;
    draw_end_card(c, run, {.title = title});
}

}  // namespace

static const Sheet CARDS{"frame-cards", 4 * 408 + 8, 2 * 648 + 8, [](Ctx& c) {
    draw_stage(c, 0, draw_opening_card);
    draw_stage(c, 1, draw_second_opening_page);
    draw_stage(c, 2, draw_quit_button_before_second_press);
    draw_stage(c, 3, draw_pause_overlay);

    constexpr double WHILE_STARS_APPEAR = 0.52, AFTER_ANIMATION = 2;  // seconds since the end of the level
    const Ending three_stars{.won = true, .stars = 3, .biscuits = 34};
    const Ending two_stars{.won = true, .stars = 2, .biscuits = 34};
    const Ending lost{.won = false, .stars = 0, .biscuits = 34};
    const std::string_view long_title = "A title that is longer than the card";
    draw_stage(c, 4, [&](Ctx& c) { draw_ending(c, "Master of hiding!", three_stars, WHILE_STARS_APPEAR); });
    draw_stage(c, 5, [&](Ctx& c) { draw_ending(c, long_title, two_stars, AFTER_ANIMATION); });
    draw_stage(c, 6, [&](Ctx& c) { draw_ending(c, "Bowl time!", lost, AFTER_ANIMATION); });
    draw_stage(c, 7, [&](Ctx& c) { draw_ending(c, "See you soon!", std::nullopt, AFTER_ANIMATION); });
}};

}  // namespace tuft
