#include "house/page/card.h"

#include "base/numbers.h"
#include "games/registry.h"
#include "platform/clock.h"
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
    {"hoover", "When the hoover comes out"},  {"study", "When your human is at the desk"}};
constexpr Words WHERE[] = {
    {"basement", "down in the basement"}, {"kitchen", "in the kitchen"},     {"bedroom", "in the bedroom"},
    {"study", "in the study"},            {"laundry", "sorting the washing"}, {"bathroom", "in the bath"},
    {"garden", "in the garden"},          {"lounge", "busy in the lounge"},   {"hall", "in the hall"}};

template <size_t N>
std::string words_for(const Words (&table)[N], std::string_view key, std::string_view otherwise) {
    const auto found = std::ranges::find(table, key, &Words::key);
    return std::string(found == std::end(table) ? otherwise : found->text);
}

}  // namespace

GameInfo game_at(const Hotspot& spot) {
    GameInfo info = game_info(spot.game);
    if (const auto mode = std::ranges::find(info.modes, spot.mode, &GameMode::id); mode != info.modes.end()) info.name = mode->name, info.blurb = mode->blurb;
    return info;
}

// A game that has a mode of its own place asks for that moment, every other one by its id.
GateState gate_of(const Hotspot& spot, const Save& save) {
    return gate_for(spot.mode.empty() ? spot.game : spot.gate, spot.room, wall_ms(), save);
}

CardState card_state(const Hotspot& spot, const HouseWorld& life) {
    const GateState gate = gate_of(spot, life.save);
    if (gate.open() && gate.called && life.human.moving()) return CardState::coming;
    if (gate.open()) return find_game(spot.game) ? CardState::open : CardState::not_yet;
    return gate.can_meow ? CardState::meow : CardState::closed;
}

GameCard::GameCard(Wishes wishes) {
    id = "card";
    pointer = Pointer::take;
    kit::skin(*this, kit::CARD_FACE);
    set_padding(12);
    auto& column = add<Column>(6);
    auto& top = column.add<Row>(12);
    auto& words = top.add<Column>(2);
    words.set_expand(true);
    name_ = &words.add(kit::label("", 20, STYLE_D.plum, 600));
    name_->id = "cName";
    blurb_ = &words.add(kit::body("", 14, INK.with_alpha(0.75f)));
    blurb_->id = "cBlurb";
    blurb_->set_wrap(Wrap::words);
    stars_ = &words.add(kit::label("", 14, INK, 600));
    stars_->id = "cStars";
    auto& close = top.add(kit::button("×", kit::BACK, std::move(wishes.close)));
    close.id = "cClose";
    close.set_fit(Fit::end, Fit::begin);
    const auto way = [&](std::string_view text, std::string_view name, const kit::ButtonKind& kind, std::function<void()> does) {
        Control& made = column.add(kit::button(text, kind, std::move(does)));
        made.id = name;
        return &made;
    };
    play_ = way("Play", "cPlay", kit::BIG, std::move(wishes.play));
    meow_ = way("Meow", "cMeow", kit::BIG, std::move(wishes.meow));
    nap_ = way("Nap here", "cNap", kit::SOFT, std::move(wishes.nap));
    downstairs_ = way("Downstairs", "cDown", kit::SOFT, std::move(wishes.downstairs));
    soon_ = &column.add(kit::label("", 17, STYLE_D.plum, 600));
    soon_->id = "cSoon";
    soon_->set_align(Align::center);
    hide();
}

void GameCard::show(const Hotspot& spot, const HouseWorld& life) {
    spot_ = &spot;
    const Save& save = life.save;
    const GameInfo info = game_at(spot);
    const CardState state = card_state(spot, life);
    name_->set_text(info.name);
    if (state == CardState::meow)
        blurb_->set_text("Your human is " + words_for(WHERE, human_now(save, wall_ms()).room, "busy") + ". Meow and they'll come and sit " +
                         (spot.room == "study" ? "at the desk." : "down."));
    else blurb_->set_text(info.blurb);
    stars_->set_text("★ " + number_text(game_stars(save, spot.game)) + "/18");
    play_->set_visible(state == CardState::open);
    meow_->set_visible(state == CardState::meow);
    downstairs_->set_visible(spot.anchor == "hall.stairs");  // the game lies on the only way down
    nap_->set_visible(life.nap_for(spot) != nullptr);
    soon_->set_visible(state != CardState::open && state != CardState::meow);
    soon_->set_text(state == CardState::not_yet ? "Coming soon to this build"
                    : state == CardState::coming ? "On their way…"
                                                 : words_for(WHEN, gate_of(spot, save).hint, "Not right now"));
    set_visible(true);
    relayout();
}

}  // namespace tuft::house
