// What has happened in the den lately, for an outside driver. Nothing in the game reads it.
#pragma once
#include <deque>
#include <string_view>
#include <vector>

#include "den/life/acts/tables.h"
#include "rules/grid.h"

namespace tuft::den {

// The last `Most` entries.
template <class T, size_t Most>
class Last {
public:
    void add(T entry) {
        entries_.push_back(std::move(entry));
        if (entries_.size() > Most) entries_.pop_front();
    }
    size_t size() const { return entries_.size(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    const T& back() const { return entries_.back(); }

private:
    std::deque<T> entries_;
};

struct DenLog {
    struct Played {
        Act act;
        std::string_view variant;
        std::vector<std::string_view> steps;  // that began
        bool cut = false;                     // it ended early
    };
    struct Rolled {
        ThingId id;
        int room = 0;
        Cell from, to;                        // of the room
    };
    struct Chosen {                           // by the Fip itself
        std::string_view kind;
        ThingId id;
        double t = 0;
    };

    Last<Cell, 1000> cells;                   // that it entered
    Last<Rolled, 1000> rolls;
    Last<Played, 80> played;
    Last<Chosen, 1000> chosen;
    int wondered = 0;
};

}  // namespace tuft::den
