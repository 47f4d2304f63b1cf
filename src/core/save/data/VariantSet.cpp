#include "core/save/data/VariantSet.h"

#include "engine/base/error.h"

// Counts wrap around on overflow.
static int32_t sum(int32_t a, int32_t b) { return static_cast<int32_t>(uint32_t(a) + uint32_t(b)); }
static int32_t negative(int32_t a) { return static_cast<int32_t>(0u - uint32_t(a)); }

VariantSet::VariantSet(const std::vector<ElementId>& variants, const std::vector<int32_t>& quantities) {
    if (variants.size() != quantities.size()) {
        throw Error(
            "[VariantSet] Unable to initialise with dual collection, Id and Quantities arrays have different lengths");
    }
    for (size_t i = 0; i < variants.size(); ++i) (*this)[variants[i]] = quantities[i];
}

VariantSet& VariantSet::Include(ElementId variant, int32_t quantity) {
    int32_t& count = (*this)[variant];
    count = sum(count, quantity);
    if (!count) erase(variant);
    return *this;
}

VariantSet& VariantSet::Include(const VariantSet& other) {
    for (const auto& [variant, quantity] : std::vector(other._entries)) Include(variant, quantity);
    return *this;
}

VariantSet& VariantSet::Remove(ElementId variant, int32_t quantity) { return Include(variant, negative(quantity)); }

VariantSet& VariantSet::Remove(const VariantSet& other) {
    for (const auto& [variant, quantity] : std::vector(other._entries)) Remove(variant, quantity);
    return *this;
}

int32_t VariantSet::TotalItems() const {
    int32_t total = 0;
    for (const auto& [variant, quantity] : _entries) total = sum(total, quantity);
    return total;
}

void VariantSet::GetBuffers(std::vector<ElementId>& variants, std::vector<int32_t>& quantities) const {
    variants.clear();
    quantities.clear();
    for (const auto& [variant, quantity] : _entries) {
        variants.push_back(variant);
        quantities.push_back(quantity);
    }
}

std::string VariantSet::ToString() const {
    std::string text = "[";
    for (const auto& [variant, quantity] : _entries) {
        if (text.size() > 1) text += ", ";
        text += format("{}:{}", variant.ToString(), quantity);
    }
    return text + "]";
}

int32_t& VariantSet::operator[](ElementId variant) {
    for (auto& [each, quantity] : _entries) {
        if (each == variant) return quantity;
    }
    return _entries.emplace_back(variant, 0).second;
}

int32_t VariantSet::Count(ElementId variant) const {
    for (const auto& [each, quantity] : _entries) {
        if (each == variant) return quantity;
    }
    return 0;
}

void VariantSet::erase(ElementId variant) {
    std::erase_if(_entries, [variant](const Entry& entry) { return entry.first == variant; });
}
