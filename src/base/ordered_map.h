// A small map with texts as keys that keeps the order in which they came. The save file shows that order.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace tuft {

template <class T>
class OrderedMap {
public:
    T* find(std::string_view key) {
        for (auto& [name, value] : entries_)
            if (name == key) return &value;
        return nullptr;
    }
    const T* find(std::string_view key) const { return const_cast<OrderedMap*>(this)->find(key); }
    bool has(std::string_view key) const { return find(key) != nullptr; }
    // The key's value, or `other` where there is none.
    T get(std::string_view key, T other = {}) const {
        const T* value = find(key);
        return value ? *value : other;
    }
    // A new key goes to the end, with T's default.
    T& operator[](std::string_view key) {
        if (T* value = find(key)) return *value;
        return append(std::string(key), {});
    }
    // For a key that is known to be new.
    T& append(std::string key, T value) { return entries_.emplace_back(std::move(key), std::move(value)).second; }
    bool erase(std::string_view key) {
        return std::erase_if(entries_, [key](const auto& entry) { return entry.first == key; }) > 0;
    }

    bool empty() const { return entries_.empty(); }
    size_t size() const { return entries_.size(); }
    void clear() { entries_.clear(); }
    // for (auto& [key, value] : map): oldest first
    auto begin() { return entries_.begin(); }
    auto end() { return entries_.end(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    bool operator==(const OrderedMap&) const = default;

private:
    std::vector<std::pair<std::string, T>> entries_;
};

}  // namespace tuft
