// Describes the things that can be in the Fip's den: Thing has the properties of one of them, ThingId is its id.
// The table of all things is in catalogue.h.
#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

namespace tuft {

enum class Need : uint8_t { food, play, love };

// The condition that unlocks a thing, a room of the den, a wallpaper or a floor.
struct Unlock {
    enum class By : uint8_t {
        start,     // unlocked from the start, without a condition
        stars,     // `needed` stars over all games
        game,      // `needed` stars in the game `id`
        keepsake,  // never unlocked in the shop: the player gets it as a gift
        sticker,   // the sticker `id`
        hearts,    // `needed` bond hearts
        page,      // `needed` stickers on the album page `id`, or all of them if `needed` is 0
    };
    By by = By::start;
    int needed = 0;
    std::string_view id = {};
    std::string_view achievement = {};  // for `stars` and `game`: id of an achievement that is also needed
};

// How the Fip uses a thing.
struct Use {
    enum class Kind : uint8_t {
        sleep,    // the Fip lies down on a bed
        eat,
        drink,
        bat,      // the Fip plays with a toy
        knead,    // the Fip treads a rug with its paws
        hide,     // the Fip gets into a cardboard box
        scratch,  // the Fip sharpens its claws on a post
        watch,    // the Fip looks out of a window
        sniff,
        perch,    // the Fip climbs a cat tree
        tv,       // the Fip watches a screen
    };
    Kind kind;
    Need need;       // the need that the use raises
    double gain;     // points by which the need rises if the player asked for the use; see use_gain()
    double seconds;  // duration of the use if the player asked for it
};

struct Thing {
    // Where the thing is: an `object` stands on the floor, a `floor` thing such as a rug lies flat under the objects,
    // and a `wall` thing hangs on the back wall.
    enum class Layer : uint8_t { object, floor, wall };
    // How the player can turn the thing: not at all, to its mirror image, or by quarter turns, which also swap `w` and
    // `h`.
    enum class Turns : uint8_t { none, flip, quarter };
    // The Fip's position while it uses the thing.
    enum class UsedFrom : uint8_t { on, beside, below };

    std::string_view id;
    std::string_view name;
    int w, h;  // size in cells before any turn, along the back wall and towards the viewer
    Layer layer;
    Turns turns;
    std::optional<Use> use;
    Unlock unlock;
    int cost;  // biscuits

    // Whether the Fip has to walk around the thing.
    constexpr bool is_solid() const { return layer == Layer::object; }
    // Returns the number of different directions in which the player can place the thing.
    constexpr int turn_step_count() const {
        switch (turns) {
            case Turns::none: return 1;
            case Turns::flip: return 2;
            case Turns::quarter: return 4;
        }
        return 1;
    }
    constexpr UsedFrom used_from() const {
        using enum Use::Kind;
        if (use) {
            const Use::Kind kind = use->kind;
            if (kind == sleep || kind == knead || kind == hide || kind == perch) return UsedFrom::on;
        }
        return layer == Layer::wall ? UsedFrom::below : UsedFrom::beside;
    }
};

// The id of a thing in the catalogue. It always names an existing thing:
//     if (item.id->use) …
//     if (item.id == "toy_yarn") roll(item);   // needs catalogue.h; a wrong name doesn't compile
class ThingId {
public:
    constexpr ThingId() = default;
    template <size_t N>
    consteval ThingId(const char (&text)[N]);
    constexpr explicit ThingId(size_t index) : index_(uint8_t(index)) {}  // index into DEN_CATALOGUE

    // Finds a thing by its text id. Returns nullopt if there is none.
    static std::optional<ThingId> find(std::string_view text);

    const Thing& operator*() const;
    const Thing* operator->() const { return &**this; }
    std::string_view text() const { return (*this)->id; }
    constexpr size_t index() const { return index_; }  // index into DEN_CATALOGUE
    constexpr bool operator==(const ThingId&) const = default;

private:
    uint8_t index_ = 0;
};

}  // namespace tuft
