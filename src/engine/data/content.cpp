#include "engine/data/content.h"

#include <map>

#include "engine/base/log.h"

static std::map<std::string_view, const ContentClass*>& classes() {
    static std::map<std::string_view, const ContentClass*> classes;
    return classes;
}

void ContentClass::enter() {
    for (const char* each : {name, fullName}) {
        const auto [place, isNew] = classes().emplace(each, this);
        if (place->second != this) place->second = nullptr;  // several classes have this name, so no file can use it
    }
}

std::vector<std::string> ContentClass::twins() {
    std::vector<std::string> twins;
    for (auto& [name, each] : classes()) {
        if (!each) twins.emplace_back(name);
    }
    return twins;
}

const ContentClass* ContentClass::find(std::string_view name) {
    const auto found = classes().find(name);
    if (found == classes().end()) return nullptr;
    if (!found->second) logError("Several classes are called '{}'", name);
    return found->second;
}

std::vector<std::string> ContentClass::names() {
    std::vector<std::string> names;
    for (auto& [name, each] : classes()) names.emplace_back(name);
    return names;
}

const Type& ContentClass::type() const {
    if (!_described) {
        _type = describe();
        // Error messages show `name`, but designers know the key.
        for (Field& field : _type.fields) field.name = field.key;
        _described = true;
    }
    return _type;
}

const Type& describedFields(const Type& record) {
    if (!record.fields.empty() || !record.bases.empty()) return record;
    const ContentClass* content = ContentClass::find(record.name);
    return content ? content->type() : record;
}

static std::string whyNotMade(const std::string& name, const ContentClass* content) {
    if (name.empty()) return "expected an object with a \"type\"";
    if (content) return format("'{}' is abstract: name a class that derives from it", name);
    return format("there is no class '{}'{}", name, didYouMean(name, ContentClass::names()));
}

LivingObject* makeContent(const Json& json, FieldReader& reader) {
    const std::string& name = json["type"].asText();
    const ContentClass* content = ContentClass::find(name);
    if (!content || !content->make) {
        reader.error(json, whyNotMade(name, content));
        return nullptr;
    }
    LivingObject* object = content->make();
    reader.readFields(content->type(), content->fields(object), json);
    return object;
}
