/*
 * Turns a daily outcome into sentences, those for stickers first and then those for Bond hearts.
 */
#include "house/page/words.h"

#include "base/text.h"
#include "rules/daily/album_tables.h"
#include "rules/daily/presents.h"

namespace tuft::house {

static std::string sticker_words(std::string_view id) {
    // `id` has to belong to a known sticker, because the result of the lookup is dereferenced at
    // once.
    const std::string name(daily::find_sticker(id)->name);
    // A sticker belongs to a nap spot if its id is `nap_` plus the spot's id, so `nap_x` matches
    // spot `x`.
    const auto spot = std::ranges::find_if(daily::NAP_SPOTS, [id](const daily::NapSpot& nap) { return id == "nap_" + std::string(nap.id); });
    if (spot == daily::NAP_SPOTS.end()) return "New sticker: " + name + "!";
    const std::string found = "New nap spot: " + name + "! (sticker)";
    return spot->bed ? found + " The " + lower_case((*spot->bed)->name) + " is in the den shop now" : found;
}

std::vector<std::string> day_words(const daily::Outcome& outcome) {
    std::vector<std::string> words;
    for (const std::string_view id : outcome.stickers) words.push_back(sticker_words(id));
    // Only the number of hearts matters: two hearts give the same sentence twice.
    words.insert(words.end(), outcome.hearts.size(), "A new Bond heart!");
    return words;
}

}  // namespace tuft::house
