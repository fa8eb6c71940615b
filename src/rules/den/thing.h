// What a thing of the Fip's den is, and the id by which the save, the den and the shop name it. All there are stand in catalogue.h.
#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

namespace tuft {

enum class Need : uint8_t { food, play, love };

// What must be earned before the player can have a thing, a den room, a wallpaper or a floor.
struct Unlock {
    enum class By : uint8_t {
        start,     // there from the beginning
        stars,     // n stars over all games
        game,      // n stars in the game `id`
        keepsake,  // only ever given, never sold
        sticker,   // the album holds the sticker `id`
        hearts,    // n bond hearts
        page,      // n stickers on the album page `id`, or all of them when n is 0
    };
    By by = By::start;
    int n = 0;
    std::string_view id = {};
    std::string_view achievement = {};  // needed as well
};

// What the Fip does with a thing.
struct Use {
    enum class Kind : uint8_t { sleep, eat, drink, bat, knead, hide, scratch, watch, sniff, perch, tv };
    Kind kind;
    Need need;       // the care need that it raises
    double gain;     // by so many points when the player asked for it, by half when the Fip chose it
    double seconds;  // how long it takes when the player asked for it
};

struct Thing {
    enum class Layer : uint8_t { object, floor, wall };         // stands on the floor, lies under objects, hangs on the back wall
    enum class Turns : uint8_t { none, flip, quarter };         // 1, 2 or 4 steps; a flip mirrors, a quarter turn swaps w and h too
    enum class UsedFrom : uint8_t { on, beside, below };        // where the Fip is while it uses it

    std::string_view id;
    std::string_view name;
    int w, h;  // cells along the back wall and into the room, before any turn
    Layer layer;
    Turns turns;
    std::optional<Use> use;
    Unlock unlock;
    int cost;  // biscuits

    // The Fip can't walk across it.
    constexpr bool is_solid() const { return layer == Layer::object; }
    constexpr int turn_step_count() const { return turns == Turns::none ? 1 : turns == Turns::flip ? 2 : 4; }
    constexpr UsedFrom used_from() const {
        using enum Use::Kind;
        if (use && (use->kind == sleep || use->kind == knead || use->kind == hide || use->kind == perch)) return UsedFrom::on;
        return layer == Layer::wall ? UsedFrom::below : UsedFrom::beside;
    }
};

// Names one thing of the catalogue, always one that exists:
//     if (item.id->use) …
//     if (item.id == "toy_yarn") roll(item);   // a literal is checked while compiling: that takes catalogue.h
class ThingId {
public:
    constexpr ThingId() = default;
    template <size_t N>
    consteval ThingId(const char (&text)[N]);
    // By its place in the catalogue.
    constexpr explicit ThingId(size_t index) : index_(uint8_t(index)) {}

    // Nothing for a text that names no thing.
    static std::optional<ThingId> find(std::string_view text);

    const Thing& operator*() const;
    const Thing* operator->() const { return &**this; }
    std::string_view text() const { return (*this)->id; }
    constexpr size_t index() const { return index_; }  // its place in the catalogue, for tables
    constexpr bool operator==(const ThingId&) const = default;

private:
    uint8_t index_ = 0;
};

}  // namespace tuft
