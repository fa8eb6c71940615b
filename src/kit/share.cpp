#include "kit/share.h"

#include "art/light.h"
#include "art/shapes.h"
#include "base/text.h"
#include "figures/fip_figure.h"
#include "kit/buttons.h"
#include "kit/page.h"
#include "kit/sound_controls.h"
#include "kit/text.h"
#include "platform/window.h"
#include "rules/former_fip.h"
#include "rules/results.h"
#include "store/store.h"
#include "ui/root_view.h"
#include "ui/router.h"

namespace tuft::kit {

namespace {

constexpr std::string_view LINK = "tuftwick://fip";  // the game's own address: what follows its "#" is the code
constexpr double COPIED = 1.5;                       // seconds for which the button says so

std::unique_ptr<Button> closing(Control& host, std::string_view text) {
    return with_id(button(text, SOFT, [&host] { close_modal(host); }), "mClose");
}

// A Fip on its own little floor.
class FipView : public Scene {
public:
    explicit FipView(const FipLook& look) : look_(look) {
        id = "meetCv";
        touch_filter = TouchFilter::ignore;
        set_min_size(220, 150);
        set_layout_align(LayoutAlign::centre, LayoutAlign::begin);
    }
    void update(double dt) override {
        const double s = size().y / 300;
        fip_.update({.look = look_, .x = size().x / 2, .y = 250 * s, .scale = 3 * s, .pose = FipPose::sit}, dt);
        redraw();
    }
    void paint(Ctx& c) override {
        const double s = size().y / 300;
        fill_oval(c, "#CFE6DA", {size().x / 2, 262 * s}, 150 * s, 22 * s);
        fip_.draw(c);
    }

private:
    const FipLook look_;
    FipFigure fip_;
};

// The title that the album has earned, as the player reads it beside the name.
std::string album_title() {
    std::string title = store()->get_save().album.title.value_or("");
    std::erase_if(title, [](char c) { return c == '<' || c == '>' || c == '&' || c == '"'; });
    return title.empty() ? "" : "“" + title + "”";
}

}  // namespace

Modal& open_share_dialog(Control& host, const FipLook& look) {
    const std::string code = encode_fip(look), link = std::string(LINK) + "#" + code;
    Rows list = rows(heading("Share " + fip_name(look)));
    if (const std::string title = album_title(); !title.empty()) {
        list.push_back(paragraph(title, 14));
        list.back()->set_alpha(0.8);
    }
    list.push_back(
        paragraph("Send this link to a friend. When they open it, they'll meet your Fip and can copy its look."));
    list.push_back(code_box(code));
    list.push_back(link_box(link));

    auto copy = with_id(button("Copy link", BIG), "copyBtn");
    copy->on_press = [&copy = *copy, link] {
        set_clipboard(link);
        copy.set_text("Copied");
        copy.timeline().after(COPIED, [&copy] { copy.set_text("Copy link"); });
    };
    list.push_back(std::move(copy));
    list.push_back(closing(host, "Done"));
    list.push_back(fine_print("The code holds only looks and a name from our list. Nothing about you."));
    return open_modal(host, std::move(list), "share");
}

Modal& open_code_dialog(Control& host, OnAdopted then) {
    auto field = std::make_unique<TextField>(Font(18, 600, tuft::Typeface::mono), INK);
    TextField& code = *field;
    code.id = "codeIn";
    code.set_placeholder("fip-…", INK.with_alpha(0.4f));
    code.set_caret_colour(PALETTE.plum);
    code.set_padding({12, 10, 12, 10});
    code.set_min_size(0, 48);
    apply_style(code, INPUT_STYLE);
    code.on_change = [&code](const std::string& text) {
        const std::string lower = lower_case(text);
        if (lower == text) return;
        const int caret = code.caret();
        code.set_text(lower);
        code.set_caret(caret);
    };

    auto error = body_text("", 13, PALETTE.danger, 800);
    error->id = "codeErr";
    error->set_align(Align::center);
    error->set_wrap(Wrap::words);
    error->set_min_size(0, 16);

    const auto go = [&host, &code, &error = *error, then = std::move(then)] {
        // Of a link, only what follows its "#" matters.
        const std::string_view text = code.text();
        if (const auto look = decode_fip(text.substr(text.rfind('#') + 1))) show_friend(host, *look, then);
        else error.set_text("That code doesn't look right. Check for typos and try again.");
    };
    code.on_submit = [go](const std::string&) { go(); };

    Modal& dialog = open_modal(host, rows(heading("Enter a Fip code"), paragraph("Codes look like fip-1a4…"), std::move(field), std::move(error),
                                          with_id(button("Meet this Fip", BIG, go), "codeGo"), closing(host, "Cancel")), "code");
    if (host.root_view()) host.root_view()->run_at_frame_end([code = WeakRef(code)] { if (code) code->take_focus(); });
    return dialog;
}

Modal& show_friend(Control& host, const FipLook& look, OnAdopted then, double guard_seconds) {
    const TraitInfo& trait = TRAITS[size_t(look.trait.index())];
    auto adopt = [&host, look, then = std::move(then)] {
        const OnAdopted told = then;  // the dialog's rows, and this with them, may go
        Save& save = store()->get_save();
        replace_fip(save, copied_look(look, save.fip_look(), stars_total(save)));
        store()->mark_changed();
        close_modal(host);
        play_sound("meow");
        if (told) told();
    };
    auto description = paragraph(std::string(trait.name) + ". " + std::string(trait.blurb));
    return open_modal(host, rows(heading("Meet " + fip_name(look)), std::make_unique<FipView>(look), std::move(description),
                                 with_id(button("Copy this look to my Fip", BIG, adopt), "adopt"), closing(host, "Keep my Fip")), "meet", guard_seconds);
}

bool show_linked_friend(Control& host, OnAdopted then, std::string_view code) {
    const auto is_code = [](std::string_view text) { return lower_case(text.substr(0, 4)) == "fip-"; };
    std::string text(code);
    if (text.empty()) {
        text = router().params.text("fip");
        if (!text.empty() && !is_code(text)) text = "fip-" + text;
    }
    if (!is_code(std::string_view(text).substr(text.starts_with('#')))) return false;
    router().params.erase("fip");
    const auto look = decode_fip(text);
    if (look) show_friend(host, *look, std::move(then), PRESS_GUARD_SECONDS);
    return look.has_value();
}

}  // namespace tuft::kit
