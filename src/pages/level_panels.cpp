/*
 * Builds the pieces of interface around a level: the picture and grid of the level list, the
 * framed stage for a running game, and the rows of the pause and results dialogs. The first two
 * are added to a control that the caller passes in, while the dialog rows are returned for the
 * caller to complete and open. add_unlocked_news() fills the same list of news that results_rows()
 * later turns into paragraphs, so it has to run before it. The golden stars animate themselves
 * through tasks on their own timelines.
 */
#include "pages/level_panels.h"

#include "art/game_tiles.h"
#include "art/shapes.h"
#include "base/numbers.h"
#include "kit/kit.h"
#include "rules/den/rooms.h"
#include "rules/den/shop.h"

namespace tuft {

// ---- The list of levels

Grid& add_level_grid(Control& host, std::string_view game) {
    constexpr double GAP = 12, PICTURE_WIDTH = 220;
    auto& column = host.add<Column>(GAP);
    column.set_expand(true, true);
    // The painter runs long after this call, so it keeps its own copy of the id. The text behind
    // the string_view may be gone by then.
    auto& picture = column.add<PaintBox>([game = std::string(game)](Ctx& c, Vec2 size) {
        // The tile keeps its width and stays in the middle: in a box 360 wide, it starts at x =
        // 70.
        paint_game_tile(c, game, {(size.x - PICTURE_WIDTH) / 2, 0, PICTURE_WIDTH, size.y});
    });
    picture.set_min_size(0, 50);  // so low that all levels fit below the picture, even on a phone with system bars
    picture.set_expand(true, true);
    return column.add<Grid>(2, GAP);
}

std::unique_ptr<Button> level_button(const LevelButton& level, kit::PressHandler on_press,
                                     const kit::ButtonKind& kind) {
    constexpr double LOCKED_ALPHA = 0.45;
    // The id counts from 0, but the text on the button counts from 1: level 2 gets the id "lv2"
    // and reads "Level 3".
    auto button = kit::with_id(kit::button("", kind, std::move(on_press)), "lv" + std::to_string(level.level));
    button->set_min_size(0, 190);
    button->set_expand(true);
    button->set_enabled(level.is_open);

    // All contents go into this margin, so one alpha fades them together. The two opacities
    // multiply: if the skin used 0.6, the margin would get 0.45 / 0.6 = 0.75.
    auto& margin = button->add<Margin>(Edges(12));
    // The skin already draws the whole disabled button with a low opacity. Reduce that of the contents to LOCKED_ALPHA
    // in total.
    if (!level.is_open) margin.set_alpha(LOCKED_ALPHA / button->skin()->disabled_alpha());

    auto& column = margin.add<Column>(4, LayoutAlign::centre);
    // The label is moved into the column, so the alpha is set on the reference that add() returns
    // and no longer on `label`.
    const auto add_text = [&column](std::unique_ptr<Label> label, double alpha) {
        label->set_align(Align::center);
        label->set_wrap(Wrap::words);
        column.add(std::move(label)).set_alpha(alpha);
    };
    add_text(kit::label("Level " + std::to_string(level.level + 1), 19, PALETTE.plum), 0.8);
    add_text(kit::label(level.name, 26, INK, 600), 1);
    // An empty subtitle gets no label at all, because even an empty one would add another gap to
    // the column.
    if (!level.subtitle.empty()) add_text(kit::body_text(level.subtitle, 17, INK, 800), 0.65);
    column.add(kit::star_row(level.stars, 34)).set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    return button;
}

// ---- A running level

Control& add_framed_stage(Control& column, Colour background) {
    constexpr double RADIUS = 22, BOTTOM_EDGE = 5;
    // The skin and the panel both get this edge, so that they keep agreeing when BOTTOM_EDGE
    // changes.
    const Edges edge(0, 0, 0, BOTTOM_EDGE);
    auto& frame = column.add<Panel>(plain_skin(background, RADIUS, edge, PALETTE.wall_deep), edge);
    frame.set_expand(true, true);
    auto& stage = frame.add<Control>();
    stage.id = "stage";
    // Clips with the radius of the frame, so that the game can't paint over the rounded corners.
    stage.set_clip(ClipShape::rounded, RADIUS);
    return stage;
}

// Takes the dialog by value, because the handlers are moved out of it into the buttons. Each
// handler can therefore serve one button only.
kit::Rows pause_rows(PauseDialog dialog) {
    const auto button = [](std::string_view text, const kit::ButtonKind& kind, const char* id,
                           kit::PressHandler& on_press) {
        return kit::with_id(kit::button(text, kind, std::move(on_press)), id);
    };
    auto heading = std::make_unique<Column>(0);
    heading->add(kit::heading("Paused"));
    heading->add(kit::paragraph(dialog.level, 13)).set_alpha(0.6);
    auto resume = button("Resume", kit::BIG, "mResume", dialog.on_resume);
    auto restart = button("Restart", kit::SOFT, "mRetry", dialog.on_restart);
    auto leave_level = button("Leave level", kit::SOFT, "mLeave", dialog.on_leave_level);
    auto leave_page = button(kit::back_label(), kit::SOFT, "mDen", dialog.on_leave_page);
    return kit::rows(std::move(heading),
                     std::move(resume),
                     kit::row_of_two(std::move(restart), std::move(leave_level), BUTTON_GAP),
                     std::move(leave_page),
                     kit::paragraph("Leaving now keeps everything you had before this level.", 13));
}

// ---- The result of a level

// Centres a row in the dialog. Without this, the dialog would stretch the row to its full width.
static std::unique_ptr<Control> centred(std::unique_ptr<Control> row) {
    row->set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    return row;
}

// Shows a star after a delay in seconds. The star grows and turns upright.
static Task reveal_star(Control& star, double delay, bool has_sound) {
    constexpr double GROW_SECONDS = 0.4, START_SCALE = 0.3, START_ROTATION = -0.9;
    star.set_visible(false);
    co_await seconds(delay);
    star.set_visible(true);
    if (has_sound) kit::play_sound("star");
    // out_back overshoots 1 before it settles, so the star briefly gets too big and tips past
    // upright. At a progress of 1.1, the scale is 0.3 + 0.7 × 1.1 = 1.07 and the rotation is 0.09.
    for (double t = 0; t < GROW_SECONDS; t += co_await next_frame()) {
        const double progress = ease::out_back(t / GROW_SECONDS);
        const double scale = lerp(START_SCALE, 1, progress);
        star.set_render_transform({.rotation = START_ROTATION * (1 - progress), .scale = {scale, scale}});
    }
    // The loop stops without drawing the exact end of the movement. This puts the star at its full
    // size and upright.
    star.set_render_transform({});
}

// Makes a row of three pale stars. Golden stars for the stars that the player has won then cover them, one after
// another.
static std::unique_ptr<Row> won_stars(int stars_won, bool has_sound) {
    struct Star {
        double radius, delay;
    };
    // The stars start 0.2 seconds apart but take 0.4 seconds to grow, so their movements overlap.
    // The third one is finished after 0.7 + 0.4 = 1.1 seconds.
    constexpr Star STARS[] = {{27, 0.3}, {34, 0.5}, {27, 0.7}};
    const auto star_painter = [](double radius, Colour fill, Colour outline) {
        // Captures by value, since the painter is used after won_stars() has returned.
        return [=](Ctx& c, Vec2 size) {
            c.lineJoin = Join::round;
            c.lineWidth = 0.1 * radius;
            c.fillStyle = fill;
            c.strokeStyle = outline;
            star(c, size.x / 2, size.y / 2 + 0.08 * radius, radius);
            c.stroke();
        };
    };
    auto row = std::make_unique<Row>(4);
    for (int i = 0; i < 3; i++) {
        const auto [radius, delay] = STARS[i];
        auto& pale_star = row->add<PaintBox>(star_painter(radius, PALETTE.star_off, PALETTE.star_off));
        pale_star.set_min_size(1.96 * radius, 1.9 * radius);
        pale_star.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
        // With two stars won, places 0 and 1 get a golden star and place 2 stays pale. A number
        // above 3 looks like 3.
        if (i >= stars_won) continue;
        const Colour gold_outline = outline_colour(PALETTE.butter_deep);
        // The golden star is a child of the pale one and has the same radius, so it covers it
        // exactly and doesn't change the layout of the row.
        auto& golden_star = pale_star.add<PaintBox>(star_painter(radius, PALETTE.butter, gold_outline));
        golden_star.set_mark("on", true);
        // The task holds a reference to the star, so it runs on the star's own timeline.
        golden_star.timeline().start(reveal_star(golden_star, delay, has_sound));
    }
    return row;
}

kit::Rows results_rows(const ResultsDialog& dialog) {
    kit::Rows rows;
    rows.push_back(kit::heading(dialog.title));
    // Without a star, the whole row is left out, and no pale stars are shown.
    if (dialog.stars > 0) rows.push_back(centred(won_stars(dialog.stars, !dialog.is_silent)));
    rows.push_back(kit::paragraph(dialog.message, 17));
    rows.push_back(centred(kit::biscuit_count("+" + number_text(dialog.biscuits), 22)));
    for (const auto& [text, id] : dialog.news)
        rows.push_back(kit::with_id(kit::paragraph(text, 17, PALETTE.plum), id));
    return rows;
}

// Call this after the result is in the save: the numbers from before the level are compared with
// what the save holds now.
void add_unlocked_news(std::vector<ResultNews>& news, const Save& save, double stars_before, std::string_view game,
                       double game_stars_before) {
    const std::string things = join_names(newly_unlocked(save, stars_before, game, game_stars_before),
                                          [](ThingId id) { return id->name; });
    // This depends on the save alone and not on the level just played, so a room is announced
    // after each level until the den has it. find_den_room() must know each of these ids, because
    // its result is used without a check.
    const std::string rooms =
        join_names(rooms_to_add(save), [](std::string_view id) { return find_den_room(id)->name; });
    if (!things.empty()) news.push_back({"New in the den shop: " + things, "newDen"});
    if (!rooms.empty()) news.push_back({"A new den room is open: " + rooms});
}

}  // namespace tuft
