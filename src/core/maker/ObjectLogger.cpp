#include "core/maker/ObjectLogger.h"

#include "core/util/ClassName.h"

std::string ReflectedMember::ToString() const {
    try {
        const Json value = read(place, type());
        if (value.isNull()) return "Null";
        if (value.isText()) return value.asText();
        return value.kind() == Json::Kind::Real ? format("{}", value.asReal()) : value.write();
    } catch (const std::exception& error) {
        return format("[{}] {}", ClassName(typeid(error)), error.what());
    }
}

void ObjectLogger::addFields(const Type& type, void* object) {
    const Type& described = describedFields(type);
    const auto placeOf = [object](const Field& field) { return static_cast<char*>(object) + field.offset; };
    for (const Field& field : described.fields) {
        _members.push_back({field.name, placeOf(field), field.type,
                            [](void* place, const Type& type) { return writeFields(type, place, true); }});
    }
    if (_onlyOf) return;
    for (const Field& base : described.bases) addFields(base.type(), placeOf(base));
}

std::string ObjectLogger::Join(const std::vector<ReflectedMember>& members, std::string_view joinSequence) {
    std::string text;
    for (const ReflectedMember& member : members) {
        if (&member != &members.front()) text += joinSequence;
        text += member.Name + ": " + member.ToString();
    }
    return text;
}
