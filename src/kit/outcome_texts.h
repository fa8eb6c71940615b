// What the daily layer has brought, in words: den and house tell it alike, one text after another.
#pragma once
#include <string>
#include <vector>

#include "rules/daily/outcome.h"
#include "rules/save.h"

namespace tuft::kit {

enum class ReportingPage : uint8_t {
    den,
    opening_den,  // it has just come on screen, and the diary tells of the new day and its seeds
    house,
};
std::vector<std::string> outcome_texts(const daily::Outcome& out, const Save& save, ReportingPage reporter = ReportingPage::den);

std::string treats_text(int treats);  // "+3 treats"

}  // namespace tuft::kit
