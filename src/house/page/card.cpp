#include "house/page/card.h"

#include "art/game_tiles.h"
#include "base/numbers.h"
#include "games/registry.h"
#include "house/art/icons.h"
#include "rules/results.h"

namespace tuft::house {

namespace {

struct TextRow {
    std::string_view key, text;
};
// The texts that say when a closed game opens. The keys are those of opening_time_key(). Most of them are values of
// GameAvailability::opening_icon.
constexpr TextRow OPENING_TIMES[] = {
    {"moon", "Wakes up at sleepy time"},      {"sunrise", "Back when the sun is up"},
    {"sun", "Open in the daytime"},           {"dusk", "At dusk and at dawn"},
    {"armchair", "When your human sits down"}, {"rain", "When it rains"},
    {"home", "When your human is home"},      {"kitchen", "When your human is in the kitchen"},
    {"hoover", "When the hoover comes out"},  {"study", "When your human is at the desk"},
    {"asleep", "When your human wakes up"},   {"rodeo", "When your human is busy elsewhere"}};
// The texts that say where the human is. The keys are the ids of rooms.
constexpr TextRow HUMAN_PLACES[] = {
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

// Makes a card fade in and move up into its place.
Task slide_in(Control& card) {
    constexpr double SECONDS = 0.22, DISTANCE = 24;
    constexpr double MIN_ALPHA = 0.05;  // not 0: programs that drive the game couldn't find an invisible card
    for (double t = 0; t < SECONDS; t += co_await next_frame()) {
        const double progress = ease_out_cubic(t / SECONDS);
        card.set_alpha(std::max(MIN_ALPHA, progress));
        card.set_render_transform({.offset = {0, DISTANCE * (1 - progress)}});
    }
    card.set_alpha(1);
    card.set_render_transform({});
}

template <size_t N>
std::string find_text(const TextRow (&table)[N], std::string_view key, std::string_view fallback) {
    const auto found = std::ranges::find(table, key, &TextRow::key);
    return std::string(found == std::end(table) ? fallback : found->text);
}

std::string meow_text(const Hotspot& spot, const HouseHuman& human) {
    const std::string_view room = human.spot.room ? human.spot.room->id : "";
    const std::string seat = spot.room == "study" ? "at the desk." : "down.";
    return "Your human is " + find_text(HUMAN_PLACES, room, "busy") + ". Meow and they'll come and sit " + seat;
}

// Returns the key in OPENING_TIMES for a closed game.
std::string_view opening_time_key(const Hotspot& spot, const GameAvailability& availability, const HouseHuman& human) {
    const bool is_rodeo = spot.mode == "rodeo";  // a ride on the robot hoover, while the human isn't in the lounge
    const bool depends_on_human =
        is_rodeo || availability.opening_icon == "armchair" || availability.opening_icon == "home";
    // "When your human is home" and "When your human sits down" would be wrong: a sleeping human is at home, and may be
    // sitting.
    if (depends_on_human && human.state.asleep()) return "asleep";
    return is_rodeo ? spot.mode : availability.opening_icon;
}

// Returns the name of the icon that the card shows beside the time at which the game opens. Returns an empty string if
// the game is open now, or would open after a meow.
std::string_view icon_beside_opening_time(CardState state, const GameAvailability& availability) {
    if (state == CardState::coming) return "walk";
    if (state != CardState::closed) return "";
    return availability.opening_icon.empty() ? "sun" : availability.opening_icon;
}

}  // namespace

std::string_view starting_mode(const Hotspot& spot, const GameAvailability& availability) {
    if (!spot.mode.empty()) return spot.mode;
    // The feather spring is a toy for the den. A player who owns it can play some games without the human.
    const bool is_open_by_spring = availability.via == GameAvailability::Via::den;
    const bool uses_current_mode = is_open_by_spring || find_game_info(spot.game)->passes_gate_mode;
    return uses_current_mode ? availability.mode : "";
}

CardState card_state(const GameAvailability& availability, const HouseWorld& world) {
    const bool is_human_coming = availability.called && world.human.is_moving();
    if (availability.open()) return is_human_coming ? CardState::coming : CardState::open;
    return availability.can_meow ? CardState::meow : CardState::closed;
}

// ---- the card's parts ----

GameCard::GameCard(Actions actions) {
    id = "card";
    touch_filter = TouchFilter::stop;
    kit::apply_style(*this, kit::CARD_STYLE);
    set_padding(12);
    auto& column = add<Column>(6);
    add_heading(column, std::move(actions.close));
    add_buttons(column, actions);
    add_opening_time(column);
    hide();
}

void GameCard::add_heading(Column& column, std::function<void()> close) {
    auto& row = column.add<Row>(12);
    picture_ = &row.add<PaintBox>([this](Ctx& c, Vec2 size) {
        if (spot_) paint_game_tile(c, spot_->game, {0, 0, size.x, size.x});
    });
    picture_->set_min_size(56, 56);
    picture_->set_layout_align(LayoutAlign::begin, LayoutAlign::begin);

    auto& texts = row.add<Column>(2);
    texts.set_expand(true);
    name_ = &texts.add(kit::label("", 20, PALETTE.plum, 600));
    name_->id = "cName";
    blurb_ = &texts.add(kit::body_text("", 14, INK.with_alpha(0.75f)));
    blurb_->id = "cBlurb";
    blurb_->set_wrap(Wrap::words);
    stars_ = &texts.add(kit::label("", 14, INK, 600));
    stars_->id = "cStars";

    auto& close_button = row.add(kit::icon_button("den/close", std::move(close), kit::ICON, 20));
    close_button.id = "cClose";
    close_button.set_layout_align(LayoutAlign::end, LayoutAlign::begin);
}

void GameCard::add_buttons(Column& column, Actions& actions) {
    const auto add_button = [&](std::string_view text, std::string_view id, const kit::ButtonKind& kind,
                                std::function<void()> action) {
        Button& button = column.add(kit::button(text, kind, std::move(action)));
        button.id = id;
        return &button;
    };
    play_ = add_button("Play", "cPlay", kit::BIG, std::move(actions.play));
    Button* meow = add_button("Meow", "cMeow", MEOW, std::move(actions.meow));
    kit::set_icon(*meow, "house/meow", 30);
    meow_ = meow;
    nap_ = add_button("Nap here", "cNap", NAP, std::move(actions.nap));
    downstairs_ = add_button("Downstairs", "cDown", kit::SOFT, std::move(actions.downstairs));
}

void GameCard::add_opening_time(Column& column) {
    auto& box = column.add(kit::panel(SOON_STYLE, {10, 8, 10, 8}));
    opening_time_ = &box;
    auto& row = box.add<Row>(8);
    row.set_layout_align(LayoutAlign::centre, LayoutAlign::centre);
    opening_icon_ = &row.add<PaintBox>([this](Ctx& c, Vec2 size) {
        if (!opening_icon_name_.empty()) paint_icon(c, opening_icon_name_, size * 0.5, size.x);
    });
    opening_icon_->set_min_size(32, 32);
    opening_text_ = &row.add(kit::label("", 17, PALETTE.plum, 600));
    opening_text_->id = "cSoon";
}

// ---- what it shows ----

void GameCard::update_texts(const GameAvailability& availability, CardState state, const HouseWorld& world) {
    const GameInfo info = in_mode(*find_game_info(spot_->game), starting_mode(*spot_, availability));
    name_->set_text(info.name);
    if (state == CardState::meow) blurb_->set_text(meow_text(*spot_, world.human));
    else blurb_->set_text(info.blurb);
    constexpr int STARS_PER_LEVEL = 3;
    const int max_stars = STARS_PER_LEVEL * find_game(spot_->game)->level_count;
    stars_->set_text("★ " + number_text(game_stars(world.save, spot_->game)) + "/" + std::to_string(max_stars));
}

void GameCard::update_buttons(CardState state, const HouseWorld& world) {
    play_->set_visible(state == CardState::open);
    meow_->set_visible(state == CardState::meow);
    nap_->set_visible(world.nap_place_for(*spot_) != nullptr);
    // A tap on the stairs in the hall opens this card, so the player needs a button to get to the basement.
    downstairs_->set_visible(spot_->piece_id == "hall.stairs");
}

void GameCard::update_opening_time(const GameAvailability& availability, CardState state, const HouseHuman& human) {
    opening_time_->set_visible(state == CardState::coming || state == CardState::closed);
    opening_icon_name_ = icon_beside_opening_time(state, availability);
    opening_icon_->set_visible(!opening_icon_name_.empty());
    if (state == CardState::coming) return opening_text_->set_text("On their way…");
    const std::string_view key = opening_time_key(*spot_, availability, human);
    opening_text_->set_text(find_text(OPENING_TIMES, key, "Not right now"));
}

void GameCard::show(const Hotspot& spot, const GameAvailability& availability, const HouseWorld& world) {
    spot_ = &spot;
    const CardState state = card_state(availability, world);
    update_texts(availability, state, world);
    update_buttons(state, world);
    update_opening_time(availability, state, world.human);
    if (!visible()) timeline().start(slide_in(*this));
    picture_->redraw();
    opening_icon_->redraw();
    set_visible(true);
    relayout();
}

}  // namespace tuft::house
