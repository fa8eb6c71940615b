// What the daily layer has brought, in words: den and house tell it alike, one text after another.
#pragma once
#include <string>
#include <vector>

#include "rules/daily/outcome.h"
#include "rules/save.h"

namespace tuft::kit {

enum class Teller : uint8_t {
    den,
    opening_den,  // it has just come on screen, and the diary tells of the new day and its seeds
    house,
};
std::vector<std::string> day_words(const daily::Outcome& out, const Save& save, Teller teller = Teller::den);

std::string treat_words(int treats);  // "+3 treats"

}  // namespace tuft::kit
