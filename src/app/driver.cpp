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

constexpr size_t MAX_LINE_LENGTH = 1 << 20;

// Reads the members of a request's JSON object, and remembers the first error. If a member is missing or wrong, the
// functions return the fallback or some harmless value. After reading all members, check has_failed() before carrying
// out the request:
//
//     const std::string id = r.text("id");
//     const Vec2 at = r.point();
//     if (r.has_failed()) return nullptr;
class Request {
public:
    explicit Request(const Json& json) : json_(json) {}

    bool has_failed() const { return !error_.empty(); }
    const std::string& error() const { return error_; }  // the first error, or empty if there was none
    void fail(std::string error) {
        if (error_.empty()) error_ = std::move(error);
    }

    // Returns the member `key`, which must be a number from `min` to `max`. The member may only be missing if there is
    // a fallback.
    double number(const char* key, double min, double max, std::optional<double> fallback = {}) {
        const Json* const member = json_.find(key);
        if (!member && fallback) return *fallback;
        const double value = member && member->is_number() ? number_or_nan(*member) : NAN;
        if (value >= min && value <= max) return value;
        char error[96];
        std::snprintf(error, sizeof error, "\"%s\" must be a number from %.10g to %.10g", key, min, max);
        fail(error);
        return fallback.value_or(min);
    }
    int integer(const char* key, int min, int max, std::optional<double> fallback = {}) {
        return int(number(key, min, max, fallback));
    }
    bool flag(const char* key, bool fallback) {
        const Json* const member = json_.find(key);
        if (!member) return fallback;
        if (!member->is_boolean()) fail("\"" + std::string(key) + "\" must be true or false");
        return *member == true;
    }
    std::string text(const char* key) {
        if (!json_[key].is_string()) fail("\"" + std::string(key) + "\" must be a string");
        return text_or(json_[key]);
    }
    std::string text(const char* key, std::string_view fallback) {
        return json_.find(key) ? text(key) : std::string(fallback);
    }
    // Returns the member `key`, which must be an array. Returns an empty array if the member is missing.
    Json list(const char* key) {
        const Json* const member = json_.find(key);
        if (member && !member->is_array()) fail("\"" + std::string(key) + "\" must be an array");
        return member ? *member : Json::array();
    }
    // Returns the page parameters in the member `key`. Returns no parameters if the member is missing.
    PageParams page_params(const char* key) {
        PageParams params;
        const Json* const member = json_.find(key);
        if (!member) return params;
        if (!member->is_object()) fail("\"" + std::string(key) + "\" must be an object");
        for (const auto& [name, value] : member->items()) {
            if (const std::string* text = value.text()) params.set(name, *text);
            else if (value.is_number() || value.is_boolean()) params.set(name, number_or_nan(value));
            else fail("\"" + name + "\" must be a string, a number, true or false");
        }
        return params;
    }
    // Reads the members "x" and "y", a point in view units.
    Vec2 point() {
        const double x = number("x", -1e5, 1e5);
        const double y = number("y", -1e5, 1e5);
        return {x, y};
    }

private:
    const Json& json_;
    std::string error_;
};

// ---- Requests
//
// Each of the following functions reads its request, carries it out if it is valid, and returns the member "value" of
// the answer. For most requests, this is null.

// Updates the layout without letting time pass. Requests that may change the controls call this, so that the next
// request finds the controls in their new places.
void update_layout(App& app) { app.run_frame(0, false); }

Json open_page(App& app, Request& r) {
    const std::string page = r.text("page");
    PageParams params = r.page_params("params");
    if (r.has_failed()) return nullptr;
    const bool is_open = app.router.go(page, std::move(params), false);
    if (!is_open) r.fail(app.router.fading() ? "another page is still opening" : "there is no page \"" + page + "\"");
    update_layout(app);
    return nullptr;
}

Json run_frames(App& app, Request& r) {
    const int count = r.integer("n", 0, 10'000'000, 1);
    const double ms = r.number("ms", 0, 60'000, 1000.0 / 60);
    const bool draw = r.flag("draw", true);
    if (r.has_failed()) return nullptr;
    for (int i = 0; i < count && !app.has_ended(); i++) {
        advance_clock(ms);
        app.run_frame(ms / 1000, draw);
        // The player can't cause events, because the window is offscreen. But a page may have called ask_to_quit().
        for (const Event& event : poll_events(0))
            if (std::holds_alternative<QuitEvent>(event)) app.handle(event);
    }
    return nullptr;
}

// ---- Operations

// Returns the running mini-game, or null.
Game* find_running_game(App& app) {
    Game* found = nullptr;
    app.root_view.root().visit_tree([&](Control& control) {
        if (auto* game = dynamic_cast<Game*>(&control)) found = game;
    });
    return found;
}

// Returns the operations of a part of the game. If that part doesn't exist now, the request fails, and this returns
// null.
const Operations* find_operations(App& app, std::string_view part, Request& r) {
    if (part == "page") {
        if (auto* page = dynamic_cast<Page*>(app.root_view.page())) return &page->operations;
        r.fail("no page is open");
        return nullptr;
    }
    if (part == "game") {
        if (Game* game = find_running_game(app)) {
            game->redraw();  // because the operation may change what the mini-game shows
            return &game->operations;
        }
        r.fail("no game is running");
        return nullptr;
    }
    if (part == "router") return &app.router.operations;
    if (part == "store") return &app.store.operations;
    if (part == "audio") return &app.audio.operations;
    r.fail("\"on\" must be page, game, router, store or audio");
    return nullptr;
}

Json call_operation(App& app, Request& r) {
    const std::string part = r.text("on");
    const std::string name = r.text("op");
    const Json arguments = r.list("args");
    if (r.has_failed()) return nullptr;

    const Operations* const operations = find_operations(app, part, r);
    if (!operations) return nullptr;
    const std::optional<Json> result = operations->call(name, arguments);
    if (!result) r.fail("\"" + part + "\" has no operation \"" + name + "\"");
    update_layout(app);
    return result.value_or(nullptr);
}

// ---- Controls

Json list_controls(App& app, Request&) {
    Json list = Json::array();
    for (const auto& [control, box] : app.root_view.visible_controls()) {
        Json row = {{"id", control->id}, {"text", control->shown_text()},
                    {"x", box.x}, {"y", box.y}, {"w", box.w}, {"h", box.h},
                    {"enabled", control->enabled()}};
        for (const char* mark : {"selected", "on", "locked"}) row[mark] = control->has_mark(mark);
        list.push_back(std::move(row));
    }
    return list;
}

// Returns the middle of the topmost visible control with this id. If there is none, returns the middle of the topmost
// control that shows this text.
std::optional<Vec2> find_control(App& app, const std::string& id_or_text) {
    if (id_or_text.empty()) return {};
    const std::vector<RootView::VisibleControl> controls = app.root_view.visible_controls();
    for (auto it = controls.rbegin(); it != controls.rend(); ++it)
        if (it->control->id == id_or_text) return it->box.centre();
    for (auto it = controls.rbegin(); it != controls.rend(); ++it)
        if (it->control->shown_text() == id_or_text) return it->box.centre();
    return {};
}

void touch_view(App& app, TouchEvent::Phase phase, Vec2 at, int finger) {
    app.handle(TouchEvent{phase, finger, app.root_view.to_pixels(at), steady_ms()});
}

Json press_control(App& app, Request& r) {
    const std::string id = r.text("id");
    if (r.has_failed()) return nullptr;
    const std::optional<Vec2> middle = find_control(app, id);
    if (!middle) {
        r.fail("no control \"" + id + "\" is visible");
        return nullptr;
    }
    app.root_view.expect_tap();
    touch_view(app, TouchEvent::down, *middle, 0);
    touch_view(app, TouchEvent::up, *middle, 0);
    update_layout(app);
    return nullptr;
}

// ---- Fingers, wheel and keys

Json touch(App& app, Request& r) {
    static const std::map<std::string_view, TouchEvent::Phase> PHASES = {
        {"down", TouchEvent::down}, {"move", TouchEvent::move}, {"up", TouchEvent::up}, {"cancel", TouchEvent::cancel}};
    const std::string phase_name = r.text("phase");
    const Vec2 at = r.point();
    const int finger = r.integer("id", 0, 99, 0);
    const auto phase = PHASES.find(phase_name);
    if (phase == PHASES.end()) r.fail("\"phase\" must be down, move, up or cancel");
    if (!r.has_failed()) touch_view(app, phase->second, at, finger);
    return nullptr;
}

Json turn_wheel(App& app, Request& r) {
    const Vec2 at = r.point();
    const double notches = r.number("by", -1000, 1000);
    if (!r.has_failed()) app.handle(WheelEvent{app.root_view.to_pixels(at), notches});
    return nullptr;
}

// Puts two fingers down, to the left and to the right of a point. Then multiplies the distance between them by the
// member "factor", and lifts them.
Json pinch(App& app, Request& r) {
    constexpr double MAX_DISTANCE = 60;  // largest distance between the point and each finger, in view units
    const Vec2 at = r.point();
    const double factor = r.number("factor", 0.02, 50);
    if (r.has_failed()) return nullptr;

    const double start = MAX_DISTANCE / std::max(1.0, factor);
    const double end = start * factor;
    const auto touch_with_both = [&](TouchEvent::Phase phase, double distance) {
        touch_view(app, phase, at - Vec2{distance, 0}, 0);
        touch_view(app, phase, at + Vec2{distance, 0}, 1);
    };
    app.root_view.expect_tap();
    touch_with_both(TouchEvent::down, start);
    touch_with_both(TouchEvent::move, end);
    touch_with_both(TouchEvent::up, end);
    return nullptr;
}

// Presses and releases a key. With "down": true, only presses it. With "down": false, only releases it.
Json press_key(App& app, Request& r) {
    const std::string key = r.text("key");
    const bool presses = r.flag("down", true);
    const bool releases = !r.flag("down", false);
    if (r.has_failed()) return nullptr;
    if (presses) app.handle(KeyEvent{.key = key, .down = true});
    if (releases) app.handle(KeyEvent{.key = key, .down = false});
    return nullptr;
}

Json type_text(App& app, Request& r) {
    const std::string text = r.text("text");
    if (!r.has_failed()) app.handle(TextInputEvent{text});
    return nullptr;
}

Json press_back_button(App& app, Request&) {
    app.handle(BackEvent{});
    return nullptr;
}

// ---- Window and system

Json change_focus(App& app, Request& r) {
    const bool has_focus = r.flag("on", true);
    if (!r.has_failed()) app.handle(FocusEvent{has_focus});
    return nullptr;
}

Json suspend(App& app, Request& r) {
    const bool is_suspended = r.flag("on", true);
    if (!r.has_failed()) app.handle(SuspendEvent{is_suspended});
    return nullptr;
}

Json resize(App& app, Request& r) {
    const int w = r.integer("w", MIN_WINDOW_SIDE, MAX_WINDOW_SIDE);
    const int h = r.integer("h", MIN_WINDOW_SIDE, MAX_WINDOW_SIDE);
    if (r.has_failed()) return nullptr;
    resize_window(w, h);
    app.handle(ResizeEvent{});
    update_layout(app);
    return nullptr;
}

Json change_safe_margins(App& app, Request& r) {
    SafeMargins margins;
    margins.left = r.integer("left", 0, 4096, 0);
    margins.top = r.integer("top", 0, 4096, 0);
    margins.right = r.integer("right", 0, 4096, 0);
    margins.bottom = r.integer("bottom", 0, 4096, 0);
    if (r.has_failed()) return nullptr;
    set_safe_margins(margins);
    app.handle(ResizeEvent{});
    update_layout(app);
    return nullptr;
}

Json change_wall_clock(App&, Request& r) {
    const double ms = r.number("ms", 0, MAX_DATE_MS);
    if (!r.has_failed()) set_wall_clock(ms);
    return nullptr;
}

Json save_screenshot(App& app, Request& r) {
    const std::string file = r.text("file");
    if (r.has_failed()) return nullptr;
    app.run_frame(0);
    app.render();
    const Image image = screenshot();
    if (image.empty() || !save_png(image, file)) r.fail("\"" + file + "\" can't be written");
    return nullptr;
}

// Starts to record the sound into a file. If the request names no file, ends the recording.
Json record_sound(App& app, Request& r) {
    const std::string file = r.text("file", "");
    if (r.has_failed()) return nullptr;
    if (app.audio.mixer().record(file)) return nullptr;
    r.fail(file.empty() ? "the recording couldn't be written completely" : "\"" + file + "\" can't be written");
    return nullptr;
}

Json quit(App& app, Request&) {
    app.handle(QuitEvent{});
    return nullptr;
}

// All requests by their names. A request's name is its member "do".
using RequestHandler = Json (*)(App&, Request&);
const std::map<std::string_view, RequestHandler> REQUESTS = {
    {"open", open_page},
    {"frames", run_frames},
    {"call", call_operation},
    {"controls", list_controls},
    {"press", press_control},
    {"touch", touch},
    {"wheel", turn_wheel},
    {"pinch", pinch},
    {"key", press_key},
    {"type", type_text},
    {"back", press_back_button},
    {"focus", change_focus},
    {"sleep", suspend},
    {"resize", resize},
    {"safe", change_safe_margins},
    {"now", change_wall_clock},
    {"shot", save_screenshot},
    {"record", record_sound},
    {"quit", quit},
};

std::string refusal(const std::string& why) { return json_text({{"ok", false}, {"why", why}}); }

}  // namespace

std::string Driver::answer(std::string_view line) {
    if (line.size() > MAX_LINE_LENGTH) return refusal("the line is too long");
    const Json json = parse_json(line);
    if (!json.is_object()) return refusal("the line isn't a JSON object");

    Request request(json);
    const std::string name = request.text("do");
    const auto row = REQUESTS.find(name);
    if (row == REQUESTS.end()) request.fail("there is no request \"" + name + "\"");
    if (request.has_failed()) return refusal(request.error());

    const auto handle_request = row->second;
    const Json value = handle_request(app_, request);
    app_.store.write_pending();  // so that the driving program finds the changes in the save file
    if (request.has_failed()) return refusal(request.error());
    return json_text({{"ok", true}, {"value", value}});
}

int Driver::run() {
    std::ios::sync_with_stdio(false);
    update_layout(app_);
    std::string line;
    while (!app_.has_ended()) {
        line.clear();
        int c;
        // A very long line mustn't fill the memory. Store only so much of it that answer() refuses it as too long.
        while ((c = std::cin.get()) != EOF && c != '\n')
            if (line.size() <= MAX_LINE_LENGTH) line += char(c);
        if (c == EOF && line.empty()) break;
        std::cout << answer(line) << std::endl;
    }
    return 0;
}

}  // namespace tuft
