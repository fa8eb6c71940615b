// A map from strings to values that keeps its keys in the order in which they were added. Save files keep that order,
// too. A look-up compares the keys one by one, so use it for small maps only.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace tuft {

template <class T>
class OrderedMap {
public:
    // Returns a null pointer if there is no such key.
    T* find(std::string_view key) {
        for (auto& [name, value] : entries_)
            if (name == key) return &value;
        return nullptr;
    }
    const T* find(std::string_view key) const { return const_cast<OrderedMap*>(this)->find(key); }
    bool has(std::string_view key) const { return find(key) != nullptr; }
    // Returns the value of a key, or the fallback if there is no such key.
    T get(std::string_view key, T fallback = {}) const {
        const T* value = find(key);
        return value ? *value : fallback;
    }
    // Returns the value of a key. A missing key is added at the end, with a default value.
    T& operator[](std::string_view key) {
        if (T* value = find(key)) return *value;
        return append(std::string(key), {});
    }
    // Adds a key at the end. The map must not contain the key yet.
    T& append(std::string key, T value) { return entries_.emplace_back(std::move(key), std::move(value)).second; }
    // Removes a key. Returns whether the map had it.
    bool erase(std::string_view key) {
        return std::erase_if(entries_, [key](const auto& entry) { return entry.first == key; }) > 0;
    }

    bool empty() const { return entries_.empty(); }
    size_t size() const { return entries_.size(); }
    void clear() { entries_.clear(); }
    // Iterates in the order of addition: for (auto& [key, value] : map)
    auto begin() { return entries_.begin(); }
    auto end() { return entries_.end(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    bool operator==(const OrderedMap&) const = default;

private:
    std::vector<std::pair<std::string, T>> entries_;
};

}  // namespace tuft
