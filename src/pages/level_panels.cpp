#include "pages/level_panels.h"

#include "art/game_tiles.h"
#include "art/shapes.h"
#include "base/numbers.h"
#include "kit/kit.h"
#include "rules/den/rooms.h"
#include "rules/den/shop.h"

namespace tuft {

static constexpr double LOCKED_ALPHA = 0.45;

Grid& level_list(Control& host, std::string_view game) {
    constexpr double GAP = 12, LARGEST_PICTURE = 220;
    auto& column = host.add<Column>(GAP);
    column.set_expand(true, true);
    auto& picture = column.add<PaintBox>([game = std::string(game)](Ctx& c, Vec2 box) {
        paint_game_tile(c, game, {(box.x - LARGEST_PICTURE) / 2, 0, LARGEST_PICTURE, box.y});
    });
    picture.set_min_size(0, 50);  // all levels are seen at once between a phone's system bars
    picture.set_expand(true, true);
    return column.add<Grid>(2, GAP);
}

std::unique_ptr<Button> level_button(const ListedLevel& shown, kit::PressHandler on_press,
                                     const kit::ButtonKind& kind) {
    auto button = kit::with_id(kit::button("", kind, std::move(on_press)), "lv" + std::to_string(shown.level));
    button->set_min_size(0, 190);
    button->set_expand(true);
    button->set_enabled(shown.open);
    auto& margin = button->add<Margin>(Edges(12));
    margin.set_alpha(shown.open ? 1 : LOCKED_ALPHA / button->skin()->disabled_alpha());  // the button itself fades too
    auto& face = margin.add<Column>(4, LayoutAlign::centre);
    const auto tell = [&face](std::unique_ptr<Label> label, double alpha) {
        label->set_align(Align::center);
        label->set_wrap(Wrap::words);
        face.add(std::move(label)).set_alpha(alpha);
    };
    tell(kit::label("Level " + std::to_string(shown.level + 1), 19, PALETTE.plum), 0.8);
    tell(kit::label(shown.name, 26, INK, 600), 1);
    if (!shown.line.empty()) tell(kit::body_text(shown.line, 17, INK, 800), 0.65);
    face.add(kit::star_row(shown.stars, 34)).set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    return button;
}

Control& framed_stage(Control& column, Colour ground) {
    constexpr double RADIUS = 22, EDGE = 5;
    auto& frame = column.add<Panel>(plain_skin(ground, RADIUS, {0, 0, 0, EDGE}, PALETTE.wall_deep), Edges(0, 0, 0, EDGE));
    frame.set_expand(true, true);
    auto& stage = frame.add<Control>();
    stage.id = "stage";
    stage.set_clip(ClipShape::rounded, RADIUS);
    return stage;
}

kit::Rows pause_rows(PausedLevel paused) {
    auto heading = std::make_unique<Column>(0);
    heading->add(kit::heading("Paused"));
    heading->add(kit::paragraph(paused.level, 13)).set_alpha(0.6);
    auto resume = kit::with_id(kit::button("Resume", kit::BIG, std::move(paused.resume)), "mResume");
    auto others = kit::row_of_two(kit::with_id(kit::button("Restart", kit::SOFT, std::move(paused.restart)), "mRetry"),
                            kit::with_id(kit::button("Leave level", kit::SOFT, std::move(paused.leave)), "mLeave"), PAIR_GAP);
    auto back = kit::with_id(kit::button(kit::back_label(), kit::SOFT, std::move(paused.back)), "mDen");
    return kit::rows(std::move(heading), std::move(resume), std::move(others), std::move(back),
                     kit::paragraph("Leaving now keeps everything you had before this level.", 13));
}

// A row of its own width, in the middle.
static std::unique_ptr<Control> centred(std::unique_ptr<Control> row) {
    row->set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    return row;
}

// A star that was won comes up on the place for it: it grows, turning a little.
static Task pop(Control& star, double after, bool sounds) {
    constexpr double GROWS = 0.4, FROM = 0.3, TILT = -0.9;
    star.set_visible(false);
    co_await seconds(after);
    star.set_visible(true);
    if (sounds) kit::play_sound("star");
    for (double t = 0; t < GROWS; t += co_await next_frame()) {
        const double grown = ease::out_back(t / GROWS), size = lerp(FROM, 1, grown);
        star.set_render_transform({.rotation = TILT * (1 - grown), .scale = {size, size}});
    }
    star.set_render_transform({});
}

static std::unique_ptr<Row> won_stars(int count, bool sound) {
    struct Place {
        double r, after;
    };
    constexpr Place PLACES[] = {{27, 0.3}, {34, 0.5}, {27, 0.7}};
    const auto drawn = [](double r, Colour fill, Colour rim) {
        return [=](Ctx& c, Vec2 box) {
            c.lineJoin = Join::round;
            c.lineWidth = 0.1 * r;
            c.fillStyle = fill;
            c.strokeStyle = rim;
            star(c, box.x / 2, box.y / 2 + 0.08 * r, r);
            c.stroke();
        };
    };
    auto row = std::make_unique<Row>(4);
    for (int i = 0; i < 3; i++) {
        const auto [r, after] = PLACES[i];
        auto& place = row->add<PaintBox>(drawn(r, PALETTE.star_off, PALETTE.star_off));
        place.set_min_size(1.96 * r, 1.9 * r);
        place.set_layout_align(LayoutAlign::fill, LayoutAlign::centre);
        if (i >= count) continue;
        auto& won = place.add<PaintBox>(drawn(r, PALETTE.butter, outline_colour(PALETTE.butter_deep)));
        won.set_mark("on", true);
        won.timeline().start(pop(won, after, sound));
    }
    return row;
}

kit::Rows earnings_rows(const Earnings& earned) {
    kit::Rows rows;
    rows.push_back(kit::heading(earned.title));
    if (earned.stars > 0) rows.push_back(centred(won_stars(earned.stars, !earned.heard)));
    rows.push_back(kit::paragraph(earned.message, 17));
    rows.push_back(centred(kit::biscuit_count("+" + number_text(earned.biscuits), 22)));
    for (const auto& [text, id] : earned.news) rows.push_back(kit::with_id(kit::paragraph(text, 17, PALETTE.plum), id));
    return rows;
}

void add_news(std::vector<Earnings::News>& news, const Save& save, double stars_before, std::string_view game, double game_before) {
    const std::string things = names_of(unlocked_between(save, stars_before, game, game_before), [](ThingId id) { return id->name; });
    const std::string rooms = names_of(rooms_due(save), [](std::string_view id) { return find_den_room(id)->name; });
    if (!things.empty()) news.push_back({"New in the den shop: " + things, "newDen"});
    if (!rooms.empty()) news.push_back({"A new den room is open: " + rooms});
}

}  // namespace tuft
