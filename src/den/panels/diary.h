// Dialogs that show pages of the Fip's diary, and the human's note on the fridge.
#pragma once
#include <functional>
#include <memory>

#include "den/panels/style.h"
#include "rules/save.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

// Makes a page of the diary on lined paper.
std::unique_ptr<Panel> diary_paper(const DiaryPage& page, const Save& save);

// Shows the page that the Fip wrote while the player was away, together with today's wishes.
void show_new_diary_page(DenPanels& panels, const DiaryPage& page);
// Shows a page that the player may have read before.
void show_diary_page(DenPanels& panels, const DiaryPage& page);

// Shows the human's note about the next day, and marks it as read. With `go_to_house`, the dialog has a button "Off to
// the house", which calls this function.
void show_fridge_note(DenPanels& panels, std::function<void()> go_to_house = {});

}  // namespace tuft::den
