// Dialogs for sharing the look of a Fip. The look can be written as a short code. The player sends the code of their
// own Fip to a friend, and sees the friend's Fip by entering the friend's code. All dialogs open in the host's Modal
// (see kit/modal.h).
//
//     column.add(kit::button("Share my Fip", kit::SOFT, [this] { kit::open_share_dialog(*this, save_.fip_look()); }));
#pragma once
#include <functional>
#include <string_view>

#include "kit/modal.h"
#include "rules/looks.h"

namespace tuft::kit {

// Called after the player has copied a friend's look to their own Fip. The save already contains the new look.
using OnAdopted = std::function<void()>;

// Shows the code of a look, with a button that copies a link to it.
Modal& open_share_dialog(Control& host, const FipLook& look);
// Asks the player for a code or a link, and then calls show_friend with the look that it contains.
Modal& open_code_dialog(Control& host, OnAdopted on_adopted = {});
// Shows a friend's Fip, with a button that copies its look to the player's Fip. The dialog ignores presses for
// `guard_seconds`.
Modal& show_friend(Control& host, const FipLook& look, OnAdopted on_adopted = {}, double guard_seconds = 0);

// Shows a friend's Fip if the player has opened the game with a link to it. Pages call this when they open. The Fip's
// code is `code`. If that is empty, the code is taken from the page's parameter "fip". Returns whether a Fip is shown.
bool show_linked_friend(Control& host, OnAdopted on_adopted = {}, std::string_view code = {});

}  // namespace tuft::kit
