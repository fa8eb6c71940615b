// A Fip's look travels as a short code: the dialogs to pass on one's own, and to meet a friend's. They open on the host, in its one dialog.
//
//     column.add(kit::button("Share my Fip", kit::SOFT, [this] { kit::share(*this, save_.fip_look()); }));
#pragma once
#include <functional>
#include <string_view>

#include "kit/modal.h"
#include "rules/looks.h"

namespace tuft::kit {

// Called once the player's Fip has taken a friend's look and the save holds it.
using OnAdopted = std::function<void()>;

// Shows the code of this look and copies a link with it.
Modal& open_share_dialog(Control& host, const FipLook& look);
// Asks for a code, or a whole link, and then shows whose it is.
Modal& open_code_dialog(Control& host, OnAdopted then = {});
// Shows a friend's Fip, whose look can be copied onto the player's own. `guard_seconds`: see kit/modal.h.
Modal& show_friend(Control& host, const FipLook& look, OnAdopted then = {}, double guard_seconds = 0);

// For pages, as they open: where this one was opened with a code, in its parameter `fip`, the player meets that Fip. The parameter is used up.
// Answers whether there was one. `code` goes before the parameter.
bool show_linked_friend(Control& host, OnAdopted then = {}, std::string_view code = {});

}  // namespace tuft::kit
