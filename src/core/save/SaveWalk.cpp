#include "core/save/SaveWalk.h"

#include "core/save/data/AbilityLevelData.h"
#include "core/save/data/SaveData.h"

bool SaveFieldPath::IsCalled(std::string_view name) const {
    const size_t dot = name.find('.');
    return name.substr(dot + 1) == field.name && (dot == name.npos || name.substr(0, dot) == record.type->name);
}

namespace {
struct Walk {
    FunctionRef<void(const SaveFieldPath& field, TypedPointer value)> visit;

    void GoTo(const SaveFieldPath* field, TypedPointer value) const {
        const Type& type = *value.type;
        switch (type.kind) {
            case Type::Kind::Record: return GoToFields(field, value);
            case Type::Kind::Holder:
                if (void* held = type.held(value.value)) GoTo(field, {&type.element(), held});
                return;
            case Type::Kind::List:
                for (size_t i = 0; i < type.count(value.value); ++i) GoTo(field, value.element(i));
                return;
            case Type::Kind::Map: return GoToEntries(field, value);
            default: break;
        }
        if (&type != &typeOf<Saved<AbilityLevelData>>()) return visit(*field, value);
        if (const auto& ability = *static_cast<Saved<AbilityLevelData>*>(value.value)) GoTo(field, FieldsOf(*ability));
    }

    void GoToFields(const SaveFieldPath* holder, TypedPointer record) const {
        char* const begin = static_cast<char*>(record.value);
        for (const Field& base : record.type->bases) GoToFields(holder, {&base.type(), begin + base.offset});
        for (const Field& each : record.type->fields) {
            const SaveFieldPath field{record, each, holder};
            GoTo(&field, {&each.type(), begin + each.offset});
        }
    }

    void GoToEntries(const SaveFieldPath* field, TypedPointer map) const {
        struct Place {
            const Walk& walk;
            const SaveFieldPath* field;
            const Type& element;
        } place{*this, field, map.type->element()};
        map.type->each(map.value, &place, [](void* own, const void*, const void* entry) {
            const auto& [walk, field, element] = *static_cast<Place*>(own);
            walk.GoTo(field, {&element, const_cast<void*>(entry)});
        });
    }
};
}  // namespace

void ForEachValue(SaveData& save, FunctionRef<void(const SaveFieldPath& field, TypedPointer value)> visit) {
    Walk{visit}.GoTo(nullptr, {&typeOf<SaveData>(), &save});
}
