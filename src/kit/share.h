// Dialogs for sharing Fips. A Fip's look can be written as a short code. The player passes on the code of their own
// Fip, and meets the Fip of a friend by entering the friend's code. All dialogs open in the host's Modal.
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
// Asks the player for a code or link, and then shows that Fip with show_friend.
Modal& open_code_dialog(Control& host, OnAdopted on_adopted = {});
// Shows a friend's Fip. The player can copy its look. For `guard_seconds` see Modal::open.
Modal& show_friend(Control& host, const FipLook& look, OnAdopted on_adopted = {}, double guard_seconds = 0);

// Shows a friend's Fip if the player opened the page with a link to it. Pages call this when they open. The Fip's code
// is `code` or, if that is empty, the page's parameter "fip", which is then removed. Returns whether a Fip is shown.
bool show_linked_friend(Control& host, OnAdopted on_adopted = {}, std::string_view code = {});

}  // namespace tuft::kit
