// Includes all headers of the interface kit. Its functions make controls in the game's style. Most of them return a
// control that the caller adds to the page:
//
//     auto& margin = kit::app_margin(*this);
//     auto& column = margin.add<Column>(12);
//     column.add(kit::top_bar(kit::back_button(), "Fip creator", nullptr));
//     column.add(kit::button("Done", kit::BIG, [] { kit::go_back(); }));
#pragma once
#include "base/palette.h"
#include "kit/box_style.h"
#include "kit/buttons.h"
#include "kit/clock_pill.h"
#include "kit/icons.h"
#include "kit/modal.h"
#include "kit/navigation.h"
#include "kit/page.h"
#include "kit/share.h"
#include "kit/sound_controls.h"
#include "kit/text.h"
#include "kit/toy_box.h"
#include "ui/layout.h"
#include "ui/scroll.h"
#include "ui/widgets.h"
