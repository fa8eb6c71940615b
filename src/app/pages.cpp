/*
 * Pairs each page name with a function that makes the page, so building the table creates no page.
 */
#include "app/pages.h"

#include "den/page/page.h"
#include "house/page/page.h"
#include "pages/creator/creator_page.h"
#include "pages/placeholder/placeholder_page.h"
#include "pages/play/play_page.h"
#include "pages/rig_demo/rig_demo_page.h"
#include "pages/shelf/shelf_page.h"

namespace tuft {

// Gives all page classes one function type, which the table's rows can share. P needs a default
// constructor and must derive from Control.
template <class P>
static std::unique_ptr<Control> make_page() {
    return std::make_unique<P>();
}

std::vector<PageRow> page_table() {
    return {
        {"den", make_page<DenPage>},
        {"house", make_page<HousePage>},
        {"shelf", make_page<ShelfPage>},
        {"creator", make_page<CreatorPage>},
        {"play", make_page<PlayPage>},
        {"spike_den", make_page<RigDemoPage>},
    };
}

std::unique_ptr<Control> make_placeholder() { return make_page<PlaceholderPage>(); }

}  // namespace tuft
