// What the day leaves to be read: pages of the Fip's diary, and the human's note on the fridge. They open in the den's dialog.
#pragma once
#include <functional>
#include <memory>

#include "den/panels/style.h"
#include "rules/save.h"

namespace tuft {
class DenPanels;
}

namespace tuft::den {

// One page of the diary on lined paper. `asleep`: the Fip lies curled up beside the date.
std::unique_ptr<Panel> diary_paper(const DiaryPage& page, const Save& save, bool asleep = false);

// Welcomes the player with the page that was written while they were away, and today's wishes.
void show_new_diary_page(DenPanels& panels, const DiaryPage& page);
void show_diary_page(DenPanels& panels, const DiaryPage& page);

// What tomorrow brings. It counts as read from now on; `then` leads on to the house, for a player who was on the way there.
void show_fridge_note(DenPanels& panels, std::function<void()> then = {});

}  // namespace tuft::den
