#pragma once
#include "engine/data/fields.h"

// The numeric id of something that designers define, such as an ability, an offer or a tag. 0 means none. Saves store
// the number; content files may give the asset's address instead.
class ElementId {
public:
    constexpr ElementId() = default;
    constexpr ElementId(int32_t id) : _id(id) {}
    static const ElementId Null;
    static ElementId GetRandom();  // never Null

    constexpr bool IsValid() const { return _id != 0; }
    constexpr explicit operator int32_t() const { return _id; }
    std::string ToString() const;
    static ElementId Parse(std::string_view text);  // throws an Error unless the text is a whole number

    friend constexpr auto operator<=>(ElementId, ElementId) = default;
    Json toJson() const { return _id; }
    bool fromJson(const Json& json);

private:
    int32_t _id = 0;
};
inline constexpr ElementId ElementId::Null;

template <>
struct std::hash<ElementId> {
    size_t operator()(ElementId id) const { return static_cast<uint32_t>(int32_t(id)); }
};

// These functions pack two ids into one number, such as the ids of an ability and its holder, and unpack them again.
constexpr int64_t Combine(ElementId left, ElementId right) {
    return int64_t(int32_t(left)) << 32 | uint32_t(int32_t(right));
}
constexpr void Separate(int64_t combined, ElementId& left, ElementId& right) {
    left = int32_t(combined >> 32);
    right = int32_t(combined);
}
