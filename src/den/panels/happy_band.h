// All of the day's wishes have come true: a moment of joy over the whole page.
#pragma once
#include "den/panels/style.h"

namespace tuft::den {

class HappyBand : public Panel {
public:
    HappyBand();
    void show(std::string_view title, std::string_view below);

private:
    Timeline::Ticket showing_ = 0;
};

}  // namespace tuft::den
