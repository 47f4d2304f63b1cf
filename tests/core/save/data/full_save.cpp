#include "core/save/data/full_save.h"

#include "engine/base/error.h"

using Kind = Type::Kind;

namespace {
class FullJson {
public:
    explicit FullJson(int length) : _length(length) {}

    Json of(const Type& type) {
        ++_count;
        switch (type.kind) {
            case Kind::Bool: return _count % 3 != 0;
            case Kind::Signed:
            case Kind::Unsigned: return type.size == 8 ? 637'000'000'000'000'000 + _count : _count;
            case Kind::Real: return _count + 0.25;
            case Kind::Text: return format("Zoë 🍬 {}", _count);
            case Kind::Enum: return type.values[_count % type.values.size()].value;
            case Kind::Record: return record(type);
            case Kind::Holder: return of(type.element());
            case Kind::List: return list(type.element());
            case Kind::Map: return map(type);
            case Kind::Custom: return own(type.name);
        }
        return {};
    }

private:
    Json record(const Type& type) {
        Json json = Json::object();
        for (const Field& base : type.bases) json = record(base.type());
        for (const Field& field : type.fields) json.set(field.key, of(field.type()));
        return json;
    }
    Json list(const Type& element) {
        Json json = Json::list();
        for (int i = 0; i < _length; ++i) json.add(of(element));
        return json;
    }
    Json map(const Type& type) {
        const Type& key = type.key();
        Json json = Json::object();
        for (int i = 0; i < _length; ++i) {
            const bool isEnum = key.kind == Kind::Enum;
            const std::string name = isEnum ? key.values[i % key.values.size()].name : std::to_string(++_count);
            json.set(name, of(type.element()));
        }
        return json;
    }
    Json own(std::string_view name) {
        if (name == "DateTime") return format("2021-10-26T14:07:{:02}.{:02}5Z", _count % 60, _count % 100);
        if (name == "ElementId" || name == "UnixTime") return _count;
        if (name == "DebugPassword") return "sha256:5e884898da28047151d0e56f8dc6292773603d0d6aabbdd62a11ef721d1542d8";
        if (name == "Saved<AbilityLevelData>") return ability();
        throw Error("what does a {} look like?", name);
    }
    Json ability() {
        Json json, cell;
        cell.set("x", _count);
        cell.set("z", -1);
        json.set("$Type", "Tollmark.Ability.Splash.SplashLevelData, Tollmark.Ability.Splash");
        json.set("T", 1'600'000'000 + _count);
        json.set("B", cell);
        json.set("C", cell);
        return json;
    }

    int _length, _count = 0;
};
}  // namespace

Json fullJson(const Type& record, int length) { return FullJson(length).of(record); }
