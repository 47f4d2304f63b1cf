#pragma once
#include <cstddef>
#include <initializer_list>
#include <utility>
#include <vector>

// A small map that keeps its entries in insertion order. Content files write it as a JSON object.
template <class Key, class Value>
class OrderedMap {
public:
    using key_type = Key;
    using mapped_type = Value;
    using value_type = std::pair<Key, Value>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> entries) : _entries(entries) {}

    const Value* Find(const Key& key) const {  // null if the key is missing
        for (const value_type& entry : _entries) {
            if (entry.first == key) return &entry.second;
        }
        return nullptr;
    }
    Value* Find(const Key& key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }
    Value& operator[](const Key& key) {  // adds the key if it is missing
        Value* value = Find(key);
        return value ? *value : _entries.emplace_back(key, Value()).second;
    }

    void clear() { _entries.clear(); }
    size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }
    auto begin() { return _entries.begin(); }
    auto end() { return _entries.end(); }
    friend bool operator==(const OrderedMap&, const OrderedMap&) = default;

private:
    std::vector<value_type> _entries;
};
