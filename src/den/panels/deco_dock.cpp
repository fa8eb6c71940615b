#include "den/panels/deco_dock.h"

#include "den/panels/panels.h"

namespace tuft::den {

DecoDock::DecoDock(DenPanels& panels) : Column(8), panels_(panels) {
    scroll_ = &add<ScrollArea>(ScrollArea::Axis::hidden, ScrollArea::Axis::off);
    scroll_->set_min_size(0, 96);
    tray_ = &scroll_->add<Row>(8);
    tray_->id = "tray";

    Row& tools = add<Row>(8);
    const auto tool = [&](std::string_view name, std::string_view text, std::string_view icon, const kit::ButtonKind& kind, double share, kit::Press press) {
        Button& made = tools.add(kit::button(text, kind, std::move(press)));
        made.id = name;
        made.set_expand(true, false, share);
        kit::set_icon(made, icon, 20);
        return &made;
    };
    turn_ = tool("turnBtn", "Turn", "den/turn", TOOL, 1, [&panels] { panels.desk.turn(); });
    away_ = tool("awayBtn", "Put away", "den/away", TOOL, 1, [&panels] { panels.desk.put_away(); });
    tool("doneBtn", "Done", "den/tick", TOOL_DONE, 1.1, [&panels] { panels.desk.set_mode(DenDesk::Mode::live); });
}

void DecoDock::refresh(const Save&) {
    const DenItem* chosen = panels_.desk.now().selected;
    turn_->set_enabled(chosen && chosen->id->steps() > 1);
    away_->set_enabled(chosen);
}

}  // namespace tuft::den
