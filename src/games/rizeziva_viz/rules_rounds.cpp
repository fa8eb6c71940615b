// The rounds: which keys they have, how a row is shown, and what a tap on a key means.
#include <algorithm>

#include "games/rizeziva_viz/rules.h"

namespace tuft::rizeziva_viz {

static constexpr double SHOW_AFTER = 0.45, LIT = 0.66;  // seconds before the first key; the share of a beat for which it shines

static bool among(const std::vector<Key>& keys, Key key) { return std::find(keys.begin(), keys.end(), key) != keys.end(); }

void KeyboardRun::next_round() {
    const size_t length = row.empty() ? size_t(level.start) : row.size() + 1;
    second_try = false;
    choose_busy();
    while (row.size() < length) row.push_back(choose_next());
    show_row();
}

// The keys the human may need, out of those that no row has asked for yet.
static std::vector<Key> spare(const Level& level, const std::vector<Key>& row) {
    std::vector<Key> keys;
    for (const char letter : level.busy_keys)
        if (!among(row, key_named(letter))) keys.push_back(key_named(letter));
    return keys;
}

void KeyboardRun::choose_busy() {
    busy.clear();
    if (solo) return;
    std::vector<Key> left = spare(level, row);
    while (int(busy.size()) < level.busy && !left.empty()) {
        const auto chosen = left.begin() + std::ptrdiff_t(random() * double(left.size()));
        busy.push_back(*chosen);
        left.erase(chosen);
    }
    std::sort(busy.begin(), busy.end(), [this](Key a, Key b) { return desk.key(a).centre().x < desk.key(b).centre().x; });
}

// Never the same key twice in a row, and always enough of them left for the human.
Key KeyboardRun::choose_next() {
    const std::vector<Key> left = solo ? std::vector<Key>{} : spare(level, row);
    const bool few = int(left.size()) <= level.busy;
    std::vector<Key> keys;
    for (const char letter : level.keys) {
        const Key key = key_named(letter);
        if ((!row.empty() && key == row.back()) || among(busy, key) || (few && among(left, key))) continue;
        keys.push_back(key);
    }
    return keys[size_t(random() * double(keys.size()))];
}

void KeyboardRun::set_state(State next) {
    state = next;
    state_t = 0;
    lit.reset();
}

void KeyboardRun::show_row() {
    set_state(State::home);
    entered = 0;
    locked = false;
    if (distance(fip.at, desk.home()) > 3) fip.errands.push_back({});
}

void KeyboardRun::light() {
    const double since = state_t - SHOW_AFTER, length = double(row.size()) * level.beat;
    if (since > length + 0.05) return set_state(State::input);
    std::optional<Key> now;
    if (since >= 0 && since < length && std::fmod(since, level.beat) < LIT * level.beat) now = row[size_t(since / level.beat)];
    if (now == lit) return;
    lit = now;
    if (!lit) return;
    keys[size_t(*lit)].glow = 1;
    sound_of("keysoft_", *lit);
}

// ---- taps

void KeyboardRun::tap(Key key) {
    KeyShow& show = keys[size_t(key)];
    if (!listens()) {
        show.shake = 0.5;
        return;
    }
    const bool humans = among(busy, key);
    if (humans || !in_play(key)) {
        show.shake = 1;
        play_sound("tock");
        if (humans && !(remark && remark->t < 1.2)) say("my key!", 1.3);
        return;
    }
    show.tap = 1;
    play_sound("clack");
    const bool right = row[size_t(entered)] == key;
    if (right) entered++;
    else misses++;
    locked = !right || entered == int(row.size());
    fip.errands.push_back({.key = key, .right = right, .last = right && locked});
}

void KeyboardRun::row_done() {
    longest = std::max(longest, int(row.size()));
    set_state(State::react);
    // Each level begins one entry further on: none has enough rows to come to a list's end.
    const auto in_turn = [this](const auto& words) { return words[(size_t(options.level_index) + rows_done_) % std::size(words)]; };
    document.type(" ", Writer::fip);
    document.type(in_turn(PHRASES), Writer::fip);
    document.type(" ", Writer::fip);
    play_sound("round");
    fip.happy_left = 1.4;
    fip.squash.value = -0.3;
    say(solo ? in_turn(FACES) : in_turn(LAUGHS), 1.5);
    if (!solo) {
        please(1.2);
        play_sound("laugh");
    }
    rows_done_++;
    emit_stars(desk.key(row.back()).centre(), 6);
    const bool earns_star = std::ranges::count(level.star_goals, int(row.size())) > 0;
    if (!earns_star) return;
    for (int i = 0; i < 3; i++) emit_heart(fip.at - Vec2{0, 60});
}

void KeyboardRun::oops() {
    set_state(State::oops);
    if (solo) {
        say(second_try ? "zzz" : "?_?", 1.6);
        return play_sound("mrrp");
    }
    say(second_try ? "hehe, my turn!" : "hehe, oops!", 1.6);
    please(1.1);
    play_sound("chuckle");
}

}  // namespace tuft::rizeziva_viz
