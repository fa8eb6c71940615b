// The texts that tell the player what a day has brought: wishes granted, new stickers
// and so on. The den and the house show them as toasts.
#pragma once
#include <string>
#include <vector>

#include "rules/daily/outcome.h"
#include "rules/save.h"

namespace tuft::kit {

// The page that shows the texts.
enum class ReportingPage : uint8_t {
    den,
    opening_den,  // the den as it opens; its diary tells about the new day and the seeds, so the texts leave them out
    house,
};
// Returns one text for each toast, in the order in which they are shown.
std::vector<std::string> outcome_texts(const daily::Outcome& outcome, const Save& save,
                                       ReportingPage reporter = ReportingPage::den);

std::string treats_text(int treats);  // "+3 treats"

}  // namespace tuft::kit
