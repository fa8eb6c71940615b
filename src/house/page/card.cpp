#include "house/page/card.h"

#include "art/game_tiles.h"
#include "base/numbers.h"
#include "games/registry.h"
#include "house/art/icons.h"
#include "rules/results.h"

namespace tuft::house {

namespace {

struct Words {
    std::string_view key, text;
};
constexpr Words WHEN[] = {
    {"moon", "Wakes up at sleepy time"},      {"sunrise", "Back when the sun is up"},
    {"sun", "Open in the daytime"},           {"dusk", "At dusk and at dawn"},
    {"armchair", "When your human sits down"}, {"rain", "When it rains"},
    {"home", "When your human is home"},      {"kitchen", "When your human is in the kitchen"},
    {"hoover", "When the hoover comes out"},  {"study", "When your human is at the desk"},
    {"asleep", "When your human wakes up"},   {"rodeo", "When your human is busy elsewhere"}};
constexpr Words WHERE[] = {
    {"basement", "down in the basement"}, {"kitchen", "in the kitchen"},     {"bedroom", "in the bedroom"},
    {"study", "in the study"},            {"laundry", "sorting the washing"}, {"bathroom", "in the bath"},
    {"garden", "in the garden"},          {"lounge", "busy in the lounge"},   {"hall", "in the hall"}};

constexpr kit::BoxStyle MEOW_STYLE = kit::BIG_STYLE.with([](kit::BoxStyle& style) {
    style.fill = {"#E58FA6", "#D9728E", "#D06884"};
    style.ledge.colour = "#A9516C";
    style.bottom_shade.colour = "rgba(140,50,80,.2)";
    style.pressed = nullptr;
});
constexpr kit::ButtonKind MEOW = {
    .style = MEOW_STYLE, .font = {21, 600}, .padding = {16, 0, 16, 0}, .min_size = {0, 56}};
constexpr kit::BoxStyle NAP_STYLE = kit::FLAT_STYLE.with([](kit::BoxStyle& style) {
    style.fill = {"#EBDFF4", "#E4D5EF"};
    style.ledge.colour = "#B79BD0";
    style.text_colour = PALETTE.plum;
});
constexpr kit::ButtonKind NAP = {.style = NAP_STYLE};
constexpr kit::BoxStyle SOON_STYLE = {.corners = 18, .fill = "#EBDDF3"};

Task slide_in(Control& card) {
    constexpr double SECONDS = 0.22, FROM = 24;
    for (double t = 0; t < SECONDS; t += co_await next_frame()) {
        const double k = ease_out_cubic(t / SECONDS);
        card.set_alpha(std::max(0.05, k));  // an outside driver sees it at once
        card.set_render_transform({.offset = {0, FROM * (1 - k)}});
    }
    card.set_alpha(1);
    card.set_render_transform({});
}

template <size_t N>
std::string words_for(const Words (&table)[N], std::string_view key, std::string_view otherwise) {
    const auto found = std::ranges::find(table, key, &Words::key);
    return std::string(found == std::end(table) ? otherwise : found->text);
}

}  // namespace

std::string_view start_mode(const Hotspot& spot, const GateState& gate) {
    if (!spot.mode.empty()) return spot.mode;
    return gate.via == GateState::Via::den || find_game_info(spot.game)->passes_gate_mode ? gate.mode : "";
}

CardState card_state(const GateState& gate, const HouseWorld& world) {
    if (gate.open() && gate.called && world.human.is_moving()) return CardState::coming;
    if (gate.open()) return CardState::open;
    return gate.can_meow ? CardState::meow : CardState::closed;
}

GameCard::GameCard(Actions wishes) {
    id = "card";
    touch_filter = TouchFilter::stop;
    kit::apply_style(*this, kit::CARD_STYLE);
    set_padding(12);
    auto& column = add<Column>(6);
    auto& top = column.add<Row>(12);
    tile_ = &top.add<PaintBox>([this](Ctx& c, Vec2 size) {
        if (spot_) paint_game_tile(c, spot_->game, {0, 0, size.x, size.x});
    });
    tile_->set_min_size(56, 56);
    tile_->set_layout_align(LayoutAlign::begin, LayoutAlign::begin);
    auto& words = top.add<Column>(2);
    words.set_expand(true);
    name_ = &words.add(kit::label("", 20, PALETTE.plum, 600));
    name_->id = "cName";
    blurb_ = &words.add(kit::body_text("", 14, INK.with_alpha(0.75f)));
    blurb_->id = "cBlurb";
    blurb_->set_wrap(Wrap::words);
    stars_ = &words.add(kit::label("", 14, INK, 600));
    stars_->id = "cStars";
    auto& close = top.add(kit::icon_button("den/close", std::move(wishes.close), kit::ICON, 20));
    close.id = "cClose";
    close.set_layout_align(LayoutAlign::end, LayoutAlign::begin);
    const auto way = [&](std::string_view text, std::string_view name, const kit::ButtonKind& kind, std::function<void()> does) {
        Button& made = column.add(kit::button(text, kind, std::move(does)));
        made.id = name;
        return &made;
    };
    play_ = way("Play", "cPlay", kit::BIG, std::move(wishes.play));
    Button* meow = way("Meow", "cMeow", MEOW, std::move(wishes.meow));
    kit::set_icon(*meow, "house/meow", 30);
    meow_ = meow;
    nap_ = way("Nap here", "cNap", NAP, std::move(wishes.nap));
    downstairs_ = way("Downstairs", "cDown", kit::SOFT, std::move(wishes.downstairs));
    auto& soon = column.add(kit::panel(SOON_STYLE, {10, 8, 10, 8}));
    soon_ = &soon;
    auto& line = soon.add<Row>(8);
    line.set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    hint_ = &line.add<PaintBox>([this](Ctx& c, Vec2 size) {
        if (!sign_.empty()) paint_icon(c, sign_, size * 0.5, size.x);
    });
    hint_->set_min_size(32, 32);
    when_ = &line.add(kit::label("", 17, PALETTE.plum, 600));
    when_->id = "cSoon";
    hide();
}

void GameCard::show(const Hotspot& spot, const GateState& gate, const HouseWorld& world) {
    spot_ = &spot;
    const Save& save = world.save;
    const GameInfo info = in_mode(*find_game_info(spot.game), start_mode(spot, gate));
    const CardState state = card_state(gate, world);
    name_->set_text(info.name);
    if (state == CardState::meow) {
        const std::string_view room = world.human.spot.room ? world.human.spot.room->id : "";
        const std::string seat = spot.room == "study" ? "at the desk." : "down.";
        blurb_->set_text("Your human is " + words_for(WHERE, room, "busy") + ". Meow and they'll come and sit " + seat);
    } else {
        blurb_->set_text(info.blurb);
    }
    stars_->set_text("★ " + number_text(game_stars(save, spot.game)) + "/" + std::to_string(3 * find_game(spot.game)->level_count));
    play_->set_visible(state == CardState::open);
    meow_->set_visible(state == CardState::meow);
    nap_->set_visible(world.nap_place_for(spot) != nullptr);
    downstairs_->set_visible(spot.piece_id == "hall.stairs");  // the game lies on the only way down
    soon_->set_visible(state != CardState::open && state != CardState::meow);
    sign_ = state == CardState::coming ? "walk" : state == CardState::closed ? gate.hint.empty() ? "sun" : gate.hint : "";
    hint_->set_visible(!sign_.empty());
    // Who sleeps is at home already, and may well be sitting. And the robot hoover waits for the human to be elsewhere, not for the sun.
    const bool alone = spot.mode == "rodeo", waits = alone || gate.hint == "armchair" || gate.hint == "home";
    const std::string_view when = waits && world.human.state.asleep() ? "asleep" : alone ? spot.mode : gate.hint;
    when_->set_text(state == CardState::coming ? "On their way…" : words_for(WHEN, when, "Not right now"));
    if (!visible()) timeline().start(slide_in(*this));
    tile_->redraw();
    hint_->redraw();
    set_visible(true);
    relayout();
}

}  // namespace tuft::house
