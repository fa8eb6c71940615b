// What all mini-games share: their signs, the cards, and the buttons for leaving.
#include "figures/human.h"
#include "games/frame/cards.h"
#include "games/frame/signs.h"
#include "sheet.h"

namespace tuft {

// Paints two sheets of still pictures from states set by hand, with no game running. The first
// puts shapes, buttons, effects, faces and speech bubbles at fixed points, and shows moving things
// at several ages side by side. The second gives each card a cell of its own: it builds a bare
// run, brings it to the wanted state by calling its methods or writing its fields, and then hands
// it to the drawing functions.
static const Sheet SIGNS{"frame-signs", 800, 520, [](Ctx& c) {
    c.lineCap = Cap::round;
    c.lineJoin = Join::round;
    cel_box(c, {20, 20, 90, 60}, 12, "#BFE5D3");
    cel_disc(c, {160, 50}, 30, "#F4B3B0");
    cel_oval(c, {240, 50}, 36, 18, "#FFD97A", 1.7, 0.4);
    cel_shape(c, {{300, 80}, {340, 20}, {380, 80}}, "#BFE3F5");
    c.fillStyle = "#7A5236";
    c.fillRect(400, 10, 180, 90);
    glow(c, {490, 55}, 80, 40, "#FFE296", 0.8);
    card(c, {600, 20, 180, 70}, 24);

    disc(c, {50, 140}, 24);
    disc(c, {110, 140}, 24, STYLE_D.roseDeep);
    biscuit(c, {170, 140}, 20);
    biscuits_won(c, {240, 140}, 34);
    star_row(c, {360, 140}, 30, 12, {true, true, false});
    star_pip(c, {450, 140}, 20, true);
    finger(c, {520, 140});
    // One movement at five times, from 0 to 0.5.
    for (int i = 0; i < 5; i++) tapping_finger(c, {580 + 45.0 * i, 140}, i * 0.125, 0.8);
    c.lineWidth = 3;
    arrow(c, {680, 330}, {740, 300}, STYLE_D.plum);
    c.beginPath();
    c.moveTo(680, 380);
    c.quadraticCurveTo(710, 340, 750, 380);
    cel_stroke(c, "#F4B3B0", 14);

    Effects effects;
    const Colour colours[] = {"#8FD0F0", "#E8CDB8", "#8FD0F0", "#F4B3B0", "#FFD97A", "#8CCBB0"};
    // A row for each kind, a column for each age. `life` falls from 1 to 0.125 and never reaches
    // 0, so the last speck still has some left. `colours` needs an entry for every kind counted
    // here.
    for (int kind = 0; kind < 6; kind++)
        for (int age = 0; age < 8; age++)
            effects.add({.kind = Speck(kind), .at = {40.0 + 45 * age, 210.0 + 34 * kind}, .size = 9, .colour = colours[kind], .life = 1 - age / 8.0, .full = 1, .turn = age * 0.4});
    for (int age = 0; age < 6; age++) {
        effects.ripples.push_back({{440 + 60.0 * age, 220}, age * 0.07});
        effects.words.push_back({{440 + 60.0 * age, 330}, "+2", STYLE_D.plum, age % 2 > 0, age * 0.22});
    }
    for (int age = 0; age < 9; age++)
        effects.add({.kind = Speck::sign, .at = {440 + 24.0 * age, 400 - 8.0 * age}, .size = 12.0 + age, .colour = age % 2 ? Colour("#F3EAFB") : Colour("#8E6BB0"),
                     .life = 1 - age / 9.0, .full = 1, .text = age % 3 ? "z" : "♪"});
    // The loops above only collect effects; this call draws them.
    draw_effects(c, effects);

    // The remainders wrap separately, so the looks mix: the last face, i = 6, has hair 0, skin 1
    // and hface 0.
    for (int i = 0; i < 7; i++) {
        HumanLook m;
        m.hstyle.set(i);
        m.hair.set(i % 6);
        m.skin.set(i % 5);
        m.hglasses.set(i == 3);
        m.hface.set(i % 3);
        draw_human_face(c, m, {30.0 + 44 * i, 470}, 11, i % 2);
    }
    says(c, {24, 440}, "Oi, you!", {.colour = STYLE_D.roseDeep});
    says(c, {150, 440}, "?", {.colour = STYLE_D.butterDeep, .size = 1.2, .full = 0.6});
    says(c, {220, 440}, "…");
    says(c, {390, 440}, "Ooh?");
    says(c, {560, 470}, "Here!", {.beside = -1});
    says(c, {580, 470}, "There!", {.beside = 1});
}};

namespace {
// A run whose `play` does nothing, so its state changes only when a cell changes it. `finish` is
// made public here, which lets the cells end a level directly.
struct Shown : Run {
    Shown(const FrameSettings& settings, int icons) : Run(settings, {.level = 2}, 6) { open_with(icons); }
    void play(double) override {}
    using Run::finish;
};

// Four cells to a row, each 400 by 640 with gaps of 8: cell 5 is in column 1 of row 1, at (416,
// 656). `kept` restores the canvas at the end, so that cells don't shift each other.
void cell(Ctx& c, int i, const std::function<void(Ctx&)>& paint) {
    const auto kept = c.scope();
    c.translate(8 + i % 4 * 408, 8 + i / 4 * 648);
    c.fillStyle = "#CBEADB";
    c.fillRect(0, 0, 400, 640);
    paint(c);
}
}  // namespace

static const Sheet CARDS{"frame-cards", 4 * 408 + 8, 2 * 648 + 8, [](Ctx& c) {
    constexpr FrameSettings PAGES = {.opening = FrameSettings::Opening::pages, .leaving = FrameSettings::Leaving::overlay};
    const auto icon = [](Ctx& c, int, double) {
        c.fillStyle = STYLE_D.lilac;
        fill_disc(c, {0, 0}, 40);
        finger(c, {0, 6});
    };
    cell(c, 0, [&](Ctx& c) {
        Shown run({}, 2);
        run.intro_t = 1;
        leave_button(c, run);
        intro_card(c, run, {.title = "Swish Swish", .icon = icon});
    });
    cell(c, 1, [&](Ctx& c) {
        Shown run(PAGES, 3);
        run.intro_t = 1, run.intro_page = 1;
        leave_button(c, run);
        intro_page(c, run, {.paint = icon});
    });
    cell(c, 2, [&](Ctx& c) {
        Shown run({}, 0);
        run.skip_intro();
        run.quit_armed = 2;
        leave_button(c, run);
        leave_overlay(c, run);
    });
    cell(c, 3, [&](Ctx& c) {
        Shown run(PAGES, 0);
        run.away();
        leave_button(c, run);
        leave_overlay(c, run);
    });
    // Cells 4 to 7: won with three stars, won with two, lost with none, and quit. Only the first
    // is shown early, at 0.52; the others are at 2.
    for (int i = 0; i < 4; i++)
        cell(c, 4 + i, [&](Ctx& c) {
            Shown run({}, 0);
            if (i == 3) run.quit();
            else run.finish({.won = i < 2, .stars = i < 2 ? 3 - i : 0, .biscuits = 34});
            run.end_t = i ? 2 : 0.52;
            static constexpr std::string_view TITLES[] = {"Master of hiding!", "A title that is longer than the card", "Bowl time!", "See you soon!"};
            end_card(c, run, {.title = TITLES[i]});
        });
}};

}  // namespace tuft
