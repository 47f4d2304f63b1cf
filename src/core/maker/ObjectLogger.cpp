#include "core/maker/ObjectLogger.h"

#include <cxxabi.h>

#include <cstdlib>

// Without the names around it.
static std::string NameOfCurrentError() {
    char* name = abi::__cxa_demangle(abi::__cxa_current_exception_type()->name(), nullptr, nullptr, nullptr);
    std::string text = name ? name : "";
    std::free(name);
    return text.substr(text.rfind(':') + 1);
}

std::string ObjectValue::ToString() const {
    try {
        const Json value = _read(_place, *_type);
        if (value.isNull()) return "Null";
        if (value.isText()) return value.asText();
        return value.kind() == Json::Kind::Real ? format("{}", value.asReal()) : value.write();
    } catch (const std::exception& error) {
        return format("[{}] {}", NameOfCurrentError(), error.what());
    }
}

void ObjectValues::addFields(const Type& type, const void* object) {
    char* place = static_cast<char*>(const_cast<void*>(object));
    const Type& described = describedFields(type);
    for (const Field& field : described.fields) {
        All.push_back({field.name, place + field.offset, field.type(),
                       [](void* place, const Type& type) { return writeFields(type, place, true); }});
    }
    if (_onlyOf) return;
    for (const Field& base : described.bases) addFields(base.type(), place + base.offset);
}

std::string Compile(const std::vector<ObjectValue>& values, std::string_view joinSequence) {
    std::string text;
    for (const ObjectValue& value : values) {
        if (&value != &values.front()) text += joinSequence;
        text += value.Name + ": " + value.ToString();
    }
    return text;
}
