#pragma once
#include "core/config/ElementId.h"

// Counts items by variant, in the order in which the variants were added. Counts may be negative, so that a set can
// also describe what is missing.
class VariantSet {
public:
    using key_type = ElementId;
    using mapped_type = int32_t;
    using Entry = std::pair<ElementId, int32_t>;

    VariantSet() = default;
    VariantSet(ElementId variant, int32_t quantity) : _entries{{variant, quantity}} {}
    // Creates a set from two lists of equal length, as used in messages. If a variant repeats, its last quantity wins.
    VariantSet(const std::vector<ElementId>& variants, const std::vector<int32_t>& quantities);

    // These functions add and remove items. A variant whose count reaches 0 is removed from the set.
    VariantSet& Include(ElementId variant, int32_t quantity);
    VariantSet& Include(const VariantSet& other);
    VariantSet& Remove(ElementId variant, int32_t quantity);
    VariantSet& Remove(const VariantSet& other);

    int32_t TotalItems() const;
    void GetBuffers(std::vector<ElementId>& variants, std::vector<int32_t>& quantities) const;
    std::string ToString() const;  // "[7:2, 9:1]"

    int32_t& operator[](ElementId variant);  // adds the variant with a count of 0 if it is missing
    int32_t Count(ElementId variant) const;  // 0 if it is missing
    void erase(ElementId variant);
    void clear() { _entries.clear(); }
    size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }

private:
    std::vector<Entry> _entries;
};
