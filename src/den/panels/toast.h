// A short word over the den. The next one takes its place.
#pragma once
#include "den/panels/style.h"

namespace tuft::den {

class Toast : public Panel {
public:
    Toast();
    void say(std::string_view text);

private:
    void show(double strength);
    Label* words_;
    Timeline::Ticket showing_ = 0;
};

}  // namespace tuft::den
