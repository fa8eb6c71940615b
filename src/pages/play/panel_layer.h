// The play page's panels: a card in the middle of a dimmed page, which keeps all touches to itself.
#pragma once
#include <string>
#include <string_view>

#include "kit/modal.h"
#include "rules/results.h"

namespace tuft {

class PanelLayer : public Control {
public:
    PanelLayer();

    // Replaces what the card holds, and shows it.
    void open(std::string_view kind, kit::Rows rows);
    void close();
    const std::string& kind() const { return kind_; }  // "results", "pause"; empty while closed
    bool is_open() const { return visible(); }

private:
    std::string kind_;
    Column* rows_;
    ScrollArea* scroll_;
};

// What a level has earned, as the results panel tells it.
struct Results {
    SavedResult saved;
    std::string found, things, rooms;  // names, with commas between; empty where there are none

    std::string title() const;
    std::string message() const;
};
// The panel's rows above its buttons.
kit::Rows result_rows(const Results& results);

}  // namespace tuft
