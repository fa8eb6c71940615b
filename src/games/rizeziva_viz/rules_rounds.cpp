// The rounds: choosing keys, showing the sequence, and judging the player's taps.
#include <algorithm>

#include "games/rizeziva_viz/rules.h"

namespace tuft::rizeziva_viz {

static constexpr double SECONDS_BEFORE_SEQUENCE = 0.45;  // pause before the first key lights up
static constexpr double SECONDS_AFTER_SEQUENCE = 0.05;   // pause between the last key and the player's turn
static constexpr double LIT_SHARE = 0.66;                // share of Level::seconds_per_key for which a key is lit

static bool contains(const std::vector<Key>& keys, Key key) {
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

// ---- choosing keys ----

void KeyboardRun::begin_round() {
    const size_t length = sequence.empty() ? size_t(level.start_length) : sequence.size() + 1;
    is_second_try = false;
    choose_human_keys();
    while (sequence.size() < length) sequence.push_back(choose_next_key());
    begin_showing_sequence();
}

// Returns the keys that the human may use: those in Level::human_key_choices that aren't in the sequence.
static std::vector<Key> free_human_keys(const Level& level, const std::vector<Key>& sequence) {
    std::vector<Key> keys;
    for (const char letter : level.human_key_choices)
        if (!contains(sequence, key_named(letter))) keys.push_back(key_named(letter));
    return keys;
}

void KeyboardRun::choose_human_keys() {
    human_keys.clear();
    if (solo) return;
    std::vector<Key> choices = free_human_keys(level, sequence);
    while (int(human_keys.size()) < level.human_key_count && !choices.empty()) {
        const auto chosen = choices.begin() + std::ptrdiff_t(random() * double(choices.size()));
        human_keys.push_back(*chosen);
        choices.erase(chosen);
    }
    const auto is_left_of = [this](Key a, Key b) { return desk.key(a).centre().x < desk.key(b).centre().x; };
    std::sort(human_keys.begin(), human_keys.end(), is_left_of);
}

// Chooses a random key to add to the sequence that the player has to repeat. It never chooses the same key twice in a
// row.
Key KeyboardRun::choose_next_key() {
    // The human types on the same keyboard, but only uses keys that aren't in the sequence. If the human needs all of
    // the keys that are left, none of these keys may be added to the sequence.
    const std::vector<Key> human_choices = solo ? std::vector<Key>{} : free_human_keys(level, sequence);
    const bool human_needs_all_choices = int(human_choices.size()) <= level.human_key_count;
    std::vector<Key> choices;
    for (const char letter : level.keys) {
        const Key key = key_named(letter);
        const bool repeats_last = !sequence.empty() && key == sequence.back();
        const bool is_reserved = contains(human_keys, key) || (human_needs_all_choices && contains(human_choices, key));
        if (!repeats_last && !is_reserved) choices.push_back(key);
    }
    return choices[size_t(random() * double(choices.size()))];
}

// ---- showing the sequence ----

void KeyboardRun::set_state(State next) {
    state = next;
    seconds_in_state = 0;
    lit_key.reset();
}

// Sends the Fip to its waiting place. When it has arrived, the sequence lights up from its first key.
void KeyboardRun::begin_showing_sequence() {
    set_state(State::home);
    entered = 0;
    input_is_over = false;
    const Errand go_home;
    if (distance(fip.at, desk.home()) > 3) fip.errands.push_back(go_home);
}

// Lights up the keys of the sequence in turn, then lets the player tap.
void KeyboardRun::update_lit_key() {
    const double sequence_t = seconds_in_state - SECONDS_BEFORE_SEQUENCE;
    const double sequence_seconds = double(sequence.size()) * level.seconds_per_key;
    if (sequence_t > sequence_seconds + SECONDS_AFTER_SEQUENCE) return set_state(State::input);

    std::optional<Key> now_lit;
    const bool is_sequence_shown = sequence_t >= 0 && sequence_t < sequence_seconds;
    if (is_sequence_shown && std::fmod(sequence_t, level.seconds_per_key) < LIT_SHARE * level.seconds_per_key)
        now_lit = sequence[size_t(sequence_t / level.seconds_per_key)];
    if (now_lit == lit_key) return;
    lit_key = now_lit;
    if (!lit_key) return;
    keys[size_t(*lit_key)].glow = 1;
    play_key_sound("keysoft_", *lit_key);
}

// ---- taps ----

// Checks whether the player tapped the right key. The Fip types the key later, after those that were tapped before.
void KeyboardRun::tap(Key key) {
    KeyEffects& shown = keys[size_t(key)];
    if (!accepts_taps()) {
        shown.shake = 0.5;
        return;
    }
    if (contains(human_keys, key) || !is_in_play(key)) return refuse_tap(key);
    shown.tap = 1;
    play_sound("clack");
    const bool is_right = sequence[size_t(entered)] == key;
    if (is_right) entered++;
    else mistakes++;
    const bool completes_sequence = is_right && entered == int(sequence.size());
    input_is_over = !is_right || completes_sequence;
    fip.errands.push_back({.key = key, .is_right = is_right, .completes_sequence = completes_sequence});
}

// Responds to a tap on a key that can't be in the sequence. Such a tap doesn't count as a mistake.
void KeyboardRun::refuse_tap(Key key) {
    keys[size_t(key)].shake = 1;
    play_sound("tock");
    const bool has_just_spoken = remark && remark->t < 1.2;
    if (contains(human_keys, key) && !has_just_spoken) say("my key!", 1.3);
}

// ---- the end of a round ----

void KeyboardRun::complete_sequence() {
    longest = std::max(longest, int(sequence.size()));
    set_state(State::react);
    // Each level starts one text further on in the lists. No level has enough sequences to use a text twice.
    const size_t text_index = size_t(options.level_index) + sequences_done_;
    const auto text_from = [&](const auto& texts) { return texts[text_index % std::size(texts)]; };
    type_fip_phrase(text_from(FIP_PHRASES));
    play_sound("round");
    fip.happy_seconds_left = 1.4;
    fip.squash.value = -0.3;
    say(solo ? text_from(SCREEN_FACES) : text_from(HUMAN_REMARKS), 1.5);
    if (!solo) {
        please_human(1.2);
        play_sound("laugh");
    }
    sequences_done_++;
    emit_stars(desk.key(sequence.back()).centre(), 6);
    const bool earns_star = std::ranges::count(level.star_goals, int(sequence.size())) > 0;
    if (!earns_star) return;
    for (int i = 0; i < 3; i++) emit_heart(fip.at - Vec2{0, 60});
}

void KeyboardRun::type_fip_phrase(std::string_view phrase) {
    document.type(" ", Writer::fip);
    document.type(phrase, Writer::fip);
    document.type(" ", Writer::fip);
}

void KeyboardRun::react_to_mistake() {
    set_state(State::oops);
    if (solo) {
        say(is_second_try ? "zzz" : "?_?", 1.6);
        return play_sound("mrrp");
    }
    say(is_second_try ? "hehe, my turn!" : "hehe, oops!", 1.6);
    please_human(1.1);
    play_sound("chuckle");
}

}  // namespace tuft::rizeziva_viz
