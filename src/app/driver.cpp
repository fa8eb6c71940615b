#include "app/driver.h"

#include <cstdio>
#include <iostream>
#include <map>

#include "base/date.h"
#include "base/json.h"
#include "games/common/game.h"
#include "platform/audio_mixer.h"
#include "platform/clock.h"
#include "platform/image.h"
#include "platform/renderer.h"
#include "ui/page.h"

namespace tuft {
namespace {

constexpr size_t LONGEST_LINE = 1 << 20;

// One request, read with checks: the first thing that is wrong with it is told, and what was asked for isn't done.
class Request {
public:
    explicit Request(const Json& json) : json_(json) {}

    const std::string& why() const { return why_; }
    void refuse(std::string why) {
        if (why_.empty()) why_ = std::move(why);
    }

    double number(const char* key, double low, double high, std::optional<double> otherwise = {}) {
        const Json* there = json_.find(key);
        if (!there && otherwise) return *otherwise;
        const double value = there && there->is_number() ? number_or_nan(*there) : NAN;
        if (!(value >= low && value <= high)) {
            char text[96];
            std::snprintf(text, sizeof text, "\"%s\" must be a number from %g to %g", key, low, high);
            refuse(text);
            return otherwise.value_or(low);
        }
        return value;
    }
    int count(const char* key, int low, int high, std::optional<double> otherwise = {}) { return int(number(key, low, high, otherwise)); }
    bool flag(const char* key, bool otherwise) {
        const Json* there = json_.find(key);
        if (!there) return otherwise;
        if (!there->is_boolean()) refuse("\"" + std::string(key) + "\" must be true or false");
        return *there == true;
    }
    std::string text(const char* key) {
        if (!json_[key].is_string()) refuse("\"" + std::string(key) + "\" must be a text");
        return text_or(json_[key]);
    }
    std::string text(const char* key, std::string_view otherwise) { return json_.find(key) ? text(key) : std::string(otherwise); }
    Json list(const char* key) {
        const Json* there = json_.find(key);
        if (there && !there->is_array()) refuse("\"" + std::string(key) + "\" must be a list");
        return there ? *there : Json::array();
    }
    PageParams params(const char* key) {
        PageParams all;
        const Json* there = json_.find(key);
        if (!there) return all;
        if (!there->is_object()) refuse("\"" + std::string(key) + "\" must be a record");
        for (const auto& [name, value] : there->items()) {
            if (const std::string* text = value.text()) all.set(name, *text);
            else if (value.is_number() || value.is_boolean()) all.set(name, number_or_nan(value));
            else refuse("\"" + name + "\" must be a text or a number");
        }
        return all;
    }
    // A place in the view.
    Vec2 place(const char* x = "x", const char* y = "y") { return {number(x, -1e5, 1e5), number(y, -1e5, 1e5)}; }

private:
    const Json& json_;
    std::string why_;
};

// ---- What the requests do. Each reads its whole request first and does nothing when that was refused.

void touch(App& app, TouchEvent::Phase phase, Vec2 at, int finger) {
    app.handle(TouchEvent{phase, finger, app.root_view.to_pixels(at), steady_ms()});
}

// Lays out what has changed, without time passing: what is asked next sees the game as it is.
void settle(App& app) { app.frame(0, false); }

Json open(App& app, Request& r) {
    const std::string page = r.text("page");
    PageParams params = r.params("params");
    if (!r.why().empty()) return nullptr;
    if (!app.router.go(page, std::move(params), false)) r.refuse(app.router.fading() ? "a page is just opening" : "there is no page \"" + page + "\"");
    settle(app);
    return nullptr;
}

Json frames(App& app, Request& r) {
    const int n = r.count("n", 0, 10'000'000, 1);
    const double ms = r.number("ms", 0, 60'000, 1000.0 / 60);
    const bool draw = r.flag("draw", true);
    if (!r.why().empty()) return nullptr;
    for (int i = 0; i < n && !app.over(); i++) {
        advance_clock(ms);
        app.frame(ms / 1000, draw);
        for (const Event& event : poll_events(0))  // no window reports anything, but a page may have asked to end the game
            if (std::holds_alternative<QuitEvent>(event)) app.handle(event);
    }
    return nullptr;
}

// What goes by this name in a request, and is there now.
const Operations* operations_of(App& app, std::string_view on, Request& r) {
    if (on == "page") {
        if (auto* page = dynamic_cast<Page*>(app.root_view.page())) return &page->operations;
        r.refuse("no page is open");
        return nullptr;
    }
    if (on == "game") {
        Game* game = nullptr;
        app.root_view.root().visit_tree([&](Control& c) {
            if (auto* g = dynamic_cast<Game*>(&c)) game = g;
        });
        if (!game) {
            r.refuse("no game is running");
            return nullptr;
        }
        game->redraw();
        return &game->operations;
    }
    if (on == "router") return &app.router.operations;
    if (on == "store") return &app.store.operations;
    if (on == "audio") return &app.audio.operations;
    r.refuse("there is no \"" + std::string(on) + "\" to call");
    return nullptr;
}

Json call(App& app, Request& r) {
    const std::string on = r.text("on"), op = r.text("op");
    const Json args = r.list("args");
    if (!r.why().empty()) return nullptr;

    const Operations* operations = operations_of(app, on, r);
    if (!operations) return nullptr;
    const std::optional<Json> value = operations->call(op, args);
    if (!value) r.refuse("\"" + on + "\" has no operation \"" + op + "\"");
    settle(app);
    return value.value_or(nullptr);
}

Json controls(App& app, Request&) {
    Json all = Json::array();
    for (const auto& [control, box] : app.root_view.visible_controls()) {
        Json row = {{"id", control->id}, {"text", control->shown_text()}, {"x", box.x}, {"y", box.y}, {"w", box.w}, {"h", box.h}};
        row["enabled"] = control->enabled();
        for (const char* flag : {"selected", "on", "locked"}) row[flag] = control->has_mark(flag);
        all.push_back(std::move(row));
    }
    return all;
}

// By its id, or where it has none by the text on it.
Json press(App& app, Request& r) {
    const std::string id = r.text("id");
    if (!r.why().empty()) return nullptr;
    const auto seen = app.root_view.visible_controls();
    auto find = [&](auto matches) { return std::find_if(seen.rbegin(), seen.rend(), [&](const RootView::VisibleControl& s) { return matches(*s.control); }); };
    auto it = find([&](const Control& c) { return c.id == id; });
    if (it == seen.rend()) it = find([&](const Control& c) { return c.shown_text() == id; });
    if (id.empty() || it == seen.rend()) {
        r.refuse("no control \"" + id + "\" can be seen");
        return nullptr;
    }
    const Vec2 at = it->box.centre();
    app.root_view.expect_tap();
    touch(app, TouchEvent::down, at, 0);
    touch(app, TouchEvent::up, at, 0);
    settle(app);
    return nullptr;
}

Json touch_request(App& app, Request& r) {
    static const std::map<std::string_view, TouchEvent::Phase> PHASES = {
        {"down", TouchEvent::down}, {"move", TouchEvent::move}, {"up", TouchEvent::up}, {"cancel", TouchEvent::cancel}};
    const std::string phase = r.text("phase");
    const Vec2 at = r.place();
    const int finger = r.count("id", 0, 99, 0);
    const auto it = PHASES.find(phase);
    if (it == PHASES.end()) r.refuse("\"phase\" must be down, move, up or cancel");
    if (r.why().empty()) touch(app, it->second, at, finger);
    return nullptr;
}

Json wheel(App& app, Request& r) {
    const Vec2 at = r.place();
    const double by = r.number("by", -1000, 1000);
    if (r.why().empty()) app.handle(WheelEvent{app.root_view.to_pixels(at), by});
    return nullptr;
}

// Two fingers around a point that spread, or come together.
Json pinch(App& app, Request& r) {
    constexpr double WIDEST = 60;  // units from the point to each of them
    const Vec2 at = r.place();
    const double factor = r.number("factor", 0.02, 50);
    if (!r.why().empty()) return nullptr;
    const double from = WIDEST / std::max(1.0, factor);
    app.root_view.expect_tap();
    const std::pair<TouchEvent::Phase, double> ways[] = {{TouchEvent::down, from}, {TouchEvent::move, from * factor}, {TouchEvent::up, from * factor}};
    for (const auto& [phase, beside] : ways)
        for (const int finger : {0, 1}) touch(app, phase, at + Vec2{finger ? beside : -beside, 0}, finger);
    return nullptr;
}

Json key(App& app, Request& r) {
    const std::string name = r.text("key");
    const bool down = r.flag("down", true), up = !r.flag("down", false);
    if (!r.why().empty()) return nullptr;
    if (down) app.handle(KeyEvent{name, true, false});
    if (up) app.handle(KeyEvent{name, false, false});
    return nullptr;
}

Json type(App& app, Request& r) {
    const std::string text = r.text("text");
    if (r.why().empty()) app.handle(TextInputEvent{text});
    return nullptr;
}

Json back(App& app, Request&) {
    app.handle(BackEvent{});
    return nullptr;
}

Json focus(App& app, Request& r) {
    const bool on = r.flag("on", true);
    if (r.why().empty()) app.handle(FocusEvent{on});
    return nullptr;
}

Json sleep(App& app, Request& r) {
    const bool on = r.flag("on", true);
    if (r.why().empty()) app.handle(SuspendEvent{on});
    return nullptr;
}

Json resize(App& app, Request& r) {
    const int w = r.count("w", MIN_WINDOW_SIDE, MAX_WINDOW_SIDE), h = r.count("h", MIN_WINDOW_SIDE, MAX_WINDOW_SIDE);
    if (!r.why().empty()) return nullptr;
    resize_window(w, h);
    app.handle(ResizeEvent{});
    settle(app);
    return nullptr;
}

Json safe(App& app, Request& r) {
    const SafeMargins margins{r.count("left", 0, 4096, 0), r.count("top", 0, 4096, 0), r.count("right", 0, 4096, 0), r.count("bottom", 0, 4096, 0)};
    if (!r.why().empty()) return nullptr;
    set_safe_margins(margins);
    app.handle(ResizeEvent{});
    settle(app);
    return nullptr;
}

Json now(App&, Request& r) {
    const double ms = r.number("ms", 0, MAX_DATE_MS);
    if (r.why().empty()) set_wall_clock(ms);
    return nullptr;
}

Json shot(App& app, Request& r) {
    const std::string file = r.text("file");
    if (!r.why().empty()) return nullptr;
    app.frame(0);
    app.show();
    const Image picture = screenshot();
    if (picture.empty() || !save_png(picture, file)) r.refuse("\"" + file + "\" can't be written");
    return nullptr;
}

Json record(App& app, Request& r) {
    const std::string file = r.text("file", "");
    if (r.why().empty() && !app.audio.mixer().record(file)) r.refuse("\"" + file + "\" can't be written");
    return nullptr;
}

Json quit(App& app, Request&) {
    app.handle(QuitEvent{});
    return nullptr;
}

using Action = Json (*)(App&, Request&);
const std::map<std::string_view, Action> ACTIONS = {
    {"open", open},   {"frames", frames}, {"call", call},     {"controls", controls}, {"press", press}, {"touch", touch_request},
    {"wheel", wheel}, {"pinch", pinch},   {"key", key},       {"type", type},         {"back", back},   {"focus", focus},
    {"sleep", sleep}, {"resize", resize}, {"safe", safe},     {"now", now},           {"shot", shot},   {"record", record},
    {"quit", quit},
};

std::string refusal(const std::string& why) { return json_text({{"ok", false}, {"why", why}}); }

}  // namespace

std::string Driver::answer(std::string_view line) {
    if (line.size() > LONGEST_LINE) return refusal("the line is too long");
    const Json json = parse_json(line);
    if (!json.is_object()) return refusal("the line is no JSON record");
    Request request(json);
    const std::string wanted = request.text("do");
    const auto it = ACTIONS.find(wanted);
    if (it == ACTIONS.end()) return refusal(request.why().empty() ? "there is no request \"" + wanted + "\"" : request.why());
    const Json value = it->second(app_, request);
    app_.store.write_pending();  // whoever asks next finds it on the disk
    if (!request.why().empty()) return refusal(request.why());
    return json_text({{"ok", true}, {"value", value}});
}

int Driver::run() {
    std::ios::sync_with_stdio(false);
    settle(app_);
    std::string line;
    while (!app_.over()) {
        line.clear();
        int c;
        // Of an endless line only as much is kept as it takes to see that it is too long.
        while ((c = std::cin.get()) != EOF && c != '\n')
            if (line.size() <= LONGEST_LINE) line += char(c);
        if (c == EOF && line.empty()) break;
        std::cout << answer(line) << std::endl;
    }
    return 0;
}

}  // namespace tuft
