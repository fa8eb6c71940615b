// The house while the Fip visits it: where it is, where it goes and what it meets there. Wishes and time go in, news comes out.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/geometry.h"
#include "house/life/map.h"

namespace tuft::house {

struct HouseNews {
    std::vector<std::string_view> sounds;
    std::vector<std::string> toasts;
    const Hotspot* card = nullptr;  // the Fip has reached a game
    bool den = false;               // it goes home through its flap
    bool new_level = false;
};

class HouseWorld {
public:
    explicit HouseWorld(uint32_t seed);

    void step(double dt);
    HouseNews news() { return std::exchange(news_, {}); }  // what has happened since it was last asked

    // ---- wishes
    // A tap on a cell of the floor that is shown. Answers what was there, for an outside driver: "hotspot:drip", "stairs", "closed", "walk" …
    std::string tap(Cell cell);
    void pat();
    void go_to_game(const Hotspot& spot);
    void go_to_den();
    void go_stairs();
    bool walk_to(std::span<const Cell> goals, std::function<void()> then = {}, std::optional<Cell> mark = {});
    // Stands somewhere at once: back from a game, or for an outside driver.
    void put(Cell cell, int level);

    const HouseMap map;

    struct Fip {
        Vec2 at;                 // in cells
        std::vector<Cell> path;  // what lies ahead, nearest first
        int dir = 1;
        double walk = 0, happy = 0, puzzled = 0;

        bool walking() const { return !path.empty(); }
        Cell cell() const;
    } fip;
    int level = 0;
    struct Mark {
        Cell at;
        double t = 0;
        bool bad = false;  // no way there
    };
    std::optional<Mark> mark;

private:
    void arrive();
    void no_way(std::optional<Cell> at);
    void face(double x) { fip.dir = x + 1e-9 >= fip.at.x ? 1 : -1; }
    void go_to_closed(const Room& room);

    HouseNews news_;
    std::function<void()> then_;
};

}  // namespace tuft::house
