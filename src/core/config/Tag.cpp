#include "core/config/Tag.h"

#include "engine/base/log.h"

CONTENT(Tag, BASE(IdentifiedAsset), Parent)
CONTENT(TagComponent, TagReference)

template <class Matches>
static bool anyAbove(const Tag* tag, Matches matches) {
    for (int i = 0; i < Tag::MAX_HIERARCHY_DEPTH && tag; ++i, tag = tag->Parent.get()) {
        if (matches(*tag)) return true;
    }
    return false;
}

bool Tag::Is(const Tag* other) const {
    return other && anyAbove(this, [&](const Tag& tag) { return tag == *other; });
}

bool Tag::Is(std::string_view name) const {
    return anyAbove(this, [&](const Tag& tag) { return tag.name() == name; });
}

std::string Tag::ToString() const {
    std::string text = name();
    const Tag* tag = Parent.get();
    for (int i = 0; i < MAX_HIERARCHY_DEPTH && tag; ++i, tag = tag->Parent.get()) text += " <- " + tag->name();
    return text;
}

void Tag::CheckParent() {
    int depth = 0;
    for (const Tag* above = Parent.get(); above; above = above->Parent.get()) {
        const Tag* next = above->Parent.get();
        if (next && *next == *this) {
            logError("[Tag] Unable to assign '{}' as the parent Tag, loop detected", Parent->name());
        } else if (++depth == MAX_HIERARCHY_DEPTH) {
            logError("[Tag] Unable to assign '{}' as maximum hierarchy depth of {} was reached", Parent->name(), depth);
        } else {
            continue;
        }
        Parent = {};
        return;
    }
}
