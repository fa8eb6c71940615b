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

constexpr std::string_view LINK = "tuftwick://fip";  // a link that opens the game; "#" and a Fip's code are added to it
constexpr double COPIED_SECONDS = 1.5;               // how long the button says "Copied"

std::unique_ptr<Button> close_button(Control& host, std::string_view text) {
    return with_id(button(text, SOFT, [&host] { close_modal(host); }), "mClose");
}

// ---- the dialog for the player's own Fip ----

// Returns the title that the player has earned with the sticker album, in quotes, or an empty string if there is none.
// Leaves out characters that have a meaning in HTML.
std::string album_title() {
    std::string title = store()->get_save().album.title.value_or("");
    std::erase_if(title, [](char c) { return c == '<' || c == '>' || c == '&' || c == '"'; });
    return title.empty() ? "" : "“" + title + "”";
}

std::unique_ptr<Button> copy_button(const std::string& link) {
    auto copy = with_id(button("Copy link", BIG), "copyBtn");
    copy->on_press = [&copy = *copy, link] {
        set_clipboard(link);
        copy.set_text("Copied");
        copy.timeline().after(COPIED_SECONDS, [&copy] { copy.set_text("Copy link"); });
    };
    return copy;
}

// ---- the dialog for a friend's Fip ----

// Shows a sitting Fip on a small round floor.
class FipView : public Scene {
public:
    explicit FipView(const FipLook& look) : look_(look) {
        id = "meetCv";
        touch_filter = TouchFilter::ignore;
        set_min_size(220, 150);
        set_layout_align(LayoutAlign::centre, LayoutAlign::begin);
    }
    void update(double dt) override {
        const double s = scale();
        fip_.update({.look = look_, .x = size().x / 2, .y = 250 * s, .scale = 3 * s, .pose = FipPose::sit}, dt);
        redraw();
    }
    void paint(Ctx& c) override {
        const double s = scale();
        fill_oval(c, "#CFE6DA", {size().x / 2, 262 * s}, 150 * s, 22 * s);
        fip_.draw(c);
    }

private:
    double scale() const { return size().y / 300; }  // the coordinates in this class are made for a height of 300 units

    const FipLook look_;
    FipFigure fip_;
};

// Gives the player's Fip the look of a friend's Fip. Leaves out the parts of the look that the player hasn't unlocked.
void adopt_look(const FipLook& look) {
    Save& save = store()->get_save();
    replace_fip(save, copied_look(look, save.fip_look(), stars_total(save)));
    store()->mark_changed();
}

// ---- the dialog that asks for a code ----

std::unique_ptr<TextField> code_field() {
    auto field = std::make_unique<TextField>(Font(18, 600, tuft::Typeface::mono), INK);
    field->id = "codeIn";
    field->set_placeholder("fip-…", INK.with_alpha(0.4f));
    field->set_caret_colour(PALETTE.plum);
    field->set_padding({12, 10, 12, 10});
    field->set_min_size(0, 48);
    apply_style(*field, INPUT_STYLE);
    field->on_change = [&field = *field](const std::string& text) {
        const std::string lower = lower_case(text);
        if (lower == text) return;
        const int caret = field.caret();
        field.set_text(lower);
        field.set_caret(caret);
    };
    return field;
}

std::unique_ptr<Label> error_label() {
    auto error = body_text("", 13, PALETTE.danger, 800);
    error->id = "codeErr";
    error->set_align(Align::center);
    error->set_wrap(Wrap::words);
    error->set_min_size(0, 16);
    return error;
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
    list.push_back(copy_button(link));
    list.push_back(close_button(host, "Done"));
    list.push_back(fine_print("The code holds only looks and a name from our list. Nothing about you."));
    return open_modal(host, std::move(list), "share");
}

Modal& open_code_dialog(Control& host, OnAdopted on_adopted) {
    auto field = code_field();
    auto error = error_label();
    const auto submit = [&host, &field = *field, &error = *error, on_adopted = std::move(on_adopted)] {
        // The player may have entered a whole link. Its code follows the "#".
        const std::string_view text = field.text();
        const std::string_view code = text.substr(text.rfind('#') + 1);
        if (const auto look = decode_fip(code)) show_friend(host, *look, on_adopted);
        else error.set_text("That code doesn't look right. Check for typos and try again.");
    };
    field->on_submit = [submit](const std::string&) { submit(); };

    const WeakRef<TextField> focus_target(*field);
    Rows list = rows(heading("Enter a Fip code"), paragraph("Codes look like fip-1a4…"), std::move(field),
                     std::move(error), with_id(button("Meet this Fip", BIG, submit), "codeGo"),
                     close_button(host, "Cancel"));
    Modal& dialog = open_modal(host, std::move(list), "code");
    if (host.root_view())
        host.root_view()->run_at_frame_end([focus_target] {
            if (focus_target) focus_target->take_focus();
        });
    return dialog;
}

Modal& show_friend(Control& host, const FipLook& look, OnAdopted on_adopted, double guard_seconds) {
    const TraitInfo& trait = TRAITS[size_t(look.trait.index())];
    auto adopt = [&host, look, on_adopted = std::move(on_adopted)] {
        const OnAdopted callback = on_adopted;  // a copy: closing the dialog may destroy this lambda
        adopt_look(look);
        close_modal(host);
        play_sound("meow");
        if (callback) callback();
    };
    Rows list = rows(heading("Meet " + fip_name(look)), std::make_unique<FipView>(look),
                     paragraph(std::string(trait.name) + ". " + std::string(trait.blurb)),
                     with_id(button("Copy this look to my Fip", BIG, adopt), "adopt"),
                     close_button(host, "Keep my Fip"));
    return open_modal(host, std::move(list), "meet", guard_seconds);
}

bool show_linked_friend(Control& host, OnAdopted on_adopted, std::string_view code) {
    static constexpr std::string_view PREFIX = "fip-";
    const auto is_code = [](std::string_view text) { return lower_case(text.substr(0, PREFIX.size())) == PREFIX; };
    std::string text(code);
    if (text.empty()) {
        text = router().params.text("fip");
        if (!text.empty() && !is_code(text)) text = std::string(PREFIX) + text;
    }
    const bool has_hash = text.starts_with('#');
    if (!is_code(std::string_view(text).substr(has_hash ? 1 : 0))) return false;
    router().params.erase("fip");
    const auto look = decode_fip(text);
    if (look) show_friend(host, *look, std::move(on_adopted), PRESS_GUARD_SECONDS);
    return look.has_value();
}

}  // namespace tuft::kit
