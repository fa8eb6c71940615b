// Messages about what happened in the game's day: granted wishes, new stickers and so on. The den and the house show
// them as toasts.
#pragma once
#include <string>
#include <vector>

#include "rules/daily/outcome.h"
#include "rules/save.h"

namespace tuft::kit {

// The page that shows the messages as toasts. Some messages are different or missing on some pages.
enum class ReportingPage : uint8_t {
    den,
    opening_den,  // the den when it opens; leaves out the new day and new seeds, because the diary reports them
    house,
};
// Returns the messages in the order in which they are shown, one for each toast.
std::vector<std::string> outcome_texts(const daily::Outcome& outcome, const Save& save,
                                       ReportingPage reporter = ReportingPage::den);

std::string treats_text(int treats);  // returns a text such as "+3 treats"

}  // namespace tuft::kit
