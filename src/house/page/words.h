// How the house tells what the daily layer has answered.
#pragma once
#include <string>
#include <vector>

#include "rules/daily/outcome.h"

namespace tuft::house {

std::vector<std::string> day_words(const daily::Outcome& outcome);

}  // namespace tuft::house
