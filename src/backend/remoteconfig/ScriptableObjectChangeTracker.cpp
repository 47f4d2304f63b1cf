#include "backend/remoteconfig/ScriptableObjectChangeTracker.h"
#include "core/text/LetterCase.h"

#include <algorithm>
#include <cmath>

#include "backend/client/util/StringExtensions.h"
#include "core/types/RewardTypes.h"
#include "engine/base/log.h"
#include "engine/data/field_place.h"
#include "engine/math/curve.h"

namespace {

using TypeKind = Type::Kind;
constexpr int longestList = 10'000;
constexpr std::string_view remakeMarker = "RemakeList_";

struct ChangeEntry {
    explicit ChangeEntry(const Json& json)
        : Key(json["Key"].isNumber() ? json["Key"].write() : json["Key"].asText()),
          Value(json["Value"]),
          NestedChanges(json["NestedChanges"]) {}
    std::string Key;
    const Json& Value;
    const Json& NestedChanges;

    bool IsNested() const { return NestedChanges.isList(); }
    std::vector<ChangeEntry> Nested() const { return AllOf(NestedChanges); }
    // Without those that say nothing, or something unknown: a misspelt "value" must not count as an empty one.
    static std::vector<ChangeEntry> AllOf(const Json& list) {
        std::vector<ChangeEntry> entries;
        for (const Json& entry : list.items()) {
            const size_t known =
                bool(entry.find("Key")) + bool(entry.find("Value")) + bool(entry.find("NestedChanges"));
            if (known == entry.size() && (entry.find("Value") || !entry["NestedChanges"].isNull()))
                entries.emplace_back(entry);
            else
                logError("{} is no change. Skipping it.", entry.write());
        }
        return entries;
    }
    std::string ValueText() const { return Value.isText() ? Value.asText() : Value.write(); }
};

// Between texts, numbers and booleans. What cannot become the wanted kind stays as it is.
Json convertedTo(TypeKind kind, const Json& value) {
    if (kind == TypeKind::Text) return value.isText() ? value : Json(value.write());
    Json plain = value;
    if (value.isText()) {
        std::string problem;
        for (const char* word : {"true", "false"}) {
            if (EqualsIgnoringCase(Trimmed(value.asText()), word))
                return kind == TypeKind::Bool ? Json(*word == 't') : value;
        }
        if (!Json::parse(value.asText(), plain, problem)) return value;
    }
    if (kind == TypeKind::Bool) return plain.isNumber() ? Json(plain.asReal() != 0) : plain;
    if (plain.kind() == Json::Kind::Bool) return int(plain.asBool());
    return kind != TypeKind::Real && plain.kind() == Json::Kind::Real ? Json(std::nearbyint(plain.asReal())) : plain;
}

// A key that is no number means the first element.
std::optional<size_t> indexIn(const std::string& key, const std::string& field) {
    const bool isNumber =
        key.find_first_not_of("+-0123456789") == key.npos && key.find_first_of("0123456789") != key.npos;
    const int index = ParseWholeNumber(key).value_or(isNumber ? -1 : 0);
    if (index >= 0 && index < longestList) return size_t(index);
    logError("Invalid list index '{}' for field '{}'. Skipping nested changes.", key, field);
    return std::nullopt;
}

// Loads it; null when there is none.
AssetObject* findAsset(const std::string& name) {
    std::string problem;
    const std::string file = ContentFiles::findByEnd(name, ".json", problem);
    if (!file.empty()) return AssetPlace::of(file.substr(0, file.rfind('.')))->load();
    if (!problem.starts_with("there is no")) logError("ScriptableObjects Duplicate: {}: {}", name, problem);
    return nullptr;
}

class ChangeTracker {
public:
    void ApplyToAsset(AssetObject& asset, const Json& entries) {
        if (!std::ranges::count(_changed, &asset)) _changed.push_back(&asset);
        for (const ChangeEntry& entry : ChangeEntry::AllOf(entries)) ApplyToField(FieldPlace::of(asset), entry);
    }
    void Finish() {
        for (AssetObject* asset : _changed) assetChanged(*asset);
    }

private:
    void ApplyToField(FieldPlace record, const ChangeEntry& entry) {
        std::string_view name = entry.Key;
        if (name.starts_with(remakeMarker)) name.remove_prefix(remakeMarker.size());
        if (const FieldPlace field = record ? record.field(name) : FieldPlace()) return Apply(field, entry, entry.Key);
        logError("Field '{}' not found in {}. Skipping change.", entry.Key, record ? record.type->name : "it");
    }

    void Apply(FieldPlace place, const ChangeEntry& entry, const std::string& field) {
        if (!entry.IsNested() && !entry.NestedChanges.isNull())
            return logError("The nested changes of field '{}' are no list. Skipping them.", field);
        if (!entry.IsNested()) return SetValue(place, entry, field);
        place = place.held();
        if (!place) return LogEmpty(field);
        if (place.isAssetReference()) {
            const std::string address = writeFields(*place.type, place.value, true).asText();
            AssetObject* asset = address.empty() ? nullptr : findAsset(address);
            return asset ? ApplyToAsset(*asset, entry.NestedChanges) : LogEmpty(field);
        }
        if (place.type == &typeOf<Curve>()) return ApplyToCurve(*static_cast<Curve*>(place.value), entry);
        switch (place.type->kind) {
            case TypeKind::List:
                return FieldPlace{&place.type->element()}.isAssetReference() ? ApplyToAssetList(place, entry)
                                                                             : ApplyToList(place, entry);
            case TypeKind::Record:
                for (const ChangeEntry& nested : entry.Nested()) ApplyToField(place, nested);
                return;
            case TypeKind::Map:
                for (const ChangeEntry& nested : entry.Nested()) {
                    if (const FieldPlace value = place.entry(nested.Key)) Apply(value, nested, field);
                }
                return;
            case TypeKind::Own: return ApplyToOwnForm(place, entry);
            default:
                logError("Cannot apply nested changes to field '{}' of type {}. Skipping nested changes.", field,
                         place.type->name);
        }
    }

    void ApplyToList(FieldPlace list, const ChangeEntry& entry) {
        for (const ChangeEntry& nested : entry.Nested()) {
            const std::optional<size_t> index = indexIn(nested.Key, entry.Key);
            if (!index) continue;
            if (list.type->resize && !list.element(*index)) list.type->resize(list.value, *index + 1);
            if (const FieldPlace element = list.element(*index))
                Apply(element, nested, entry.Key);
            else
                LogInvalidIndex(nested, entry);
        }
    }

    void ApplyToAssetList(FieldPlace list, const ChangeEntry& entry) {
        if (entry.Key.starts_with(remakeMarker) && list.type->resize) return RemakeList(list, entry);
        for (const ChangeEntry& nested : entry.Nested()) {
            const size_t index = size_t(ParseWholeNumber(nested.Key).value_or(-1));
            if (index >= list.type->count(list.value))
                LogInvalidIndex(nested, entry);
            else if (!nested.Value.isNull() && Fits(list.type->element(), nested.ValueText()))
                Read(list.element(index), nested.ValueText());
        }
    }

    // With all that it names or not at all. Without one of its levels, say, the list would move players to others.
    void RemakeList(FieldPlace list, const ChangeEntry& entry) {
        const std::vector<ChangeEntry> wanted = entry.Nested();
        bool fits = wanted.size() == entry.NestedChanges.size();
        std::vector<std::string> names;
        for (const ChangeEntry& each : wanted) {
            if (each.Value.isNull()) continue;
            names.push_back(each.ValueText());
            fits &= Fits(list.type->element(), names.back());
        }
        if (!fits || names.empty()) return logError("The list '{}' stays as it was.", entry.Key);
        list.type->resize(list.value, 0);
        list.type->resize(list.value, names.size());
        for (size_t i = 0; i < names.size(); ++i) Read(list.element(i), names[i]);
    }

    void ApplyToCurve(Curve& curve, const ChangeEntry& entry) {
        const std::vector<ChangeEntry> entries = entry.Nested();
        for (const ChangeEntry& nested : entries) {
            if (nested.Key != "Count") continue;
            const int64_t count = convertedTo(TypeKind::Signed, nested.Value).asInteger(-1);
            if (count >= 0 && count <= longestList)
                curve.keys.resize(size_t(count));
            else
                logError("Invalid count '{}' for field '{}'. Skipping change.", nested.ValueText(), entry.Key);
        }
        for (const ChangeEntry& nested : entries) {
            if (nested.Key == "preWrapMode") SetValue({&typeOf<WrapMode>(), &curve.preWrapMode}, nested, nested.Key);
            if (nested.Key == "postWrapMode") SetValue({&typeOf<WrapMode>(), &curve.postWrapMode}, nested, nested.Key);
            if (nested.Key != "keys") continue;
            for (const ChangeEntry& key : nested.Nested()) {
                const std::optional<size_t> index = indexIn(key.Key, entry.Key);
                if (!index) continue;
                curve.keys.resize(std::max(curve.keys.size(), *index + 1));
                if (key.IsNested())
                    Apply({&typeOf<CurveKey<float>>(), &curve.keys[*index]}, key, entry.Key);
                else
                    logError("Failed to find the nested changes for the animation key frame at index '{}'. Skipping...",
                             key.Key);
            }
        }
        std::ranges::sort(curve.keys, {}, &CurveKey<float>::time);
    }

    // A type that has its own form in files is changed in that form, and then read again.
    void ApplyToOwnForm(FieldPlace place, const ChangeEntry& entry) {
        for (const ChangeEntry& nested : entry.Nested()) {
            Json form = writeFields(*place.type, place.value, true);
            if (ApplyToForm(form, nested, entry.Key) && !Read(place, form)) LogNotConverted(place, nested, entry.Key);
        }
    }

    bool ApplyToForm(Json& form, const ChangeEntry& entry, const std::string& field) {
        if (entry.Key == "RewardType" && (form.isNull() || form.find("RewardData"))) {
            const Json& kind = entry.Value;  // operators write its number too
            form.set(entry.Key, kind.isNumber() ? Json(enumName(RewardTypes(kind.asInteger()))) : kind);
            form.set("RewardData", Json::object());
            return true;
        }
        Json* part = form.find(entry.Key);
        if (form.isList()) {
            const size_t axis = entry.Key.size() == 1 ? std::string_view("xyz").find(entry.Key) : entry.Key.npos;
            const std::optional<size_t> index = axis != entry.Key.npos ? axis : indexIn(entry.Key, field);
            if (!index) return false;
            if (*index >= form.size()) form.items().resize(*index + 1, form[size_t(0)].isNumber() ? Json(0) : Json());
            part = &form.items()[*index];
        }
        if (!part) {
            logError("Field '{}' not found in {}. Skipping change.", entry.Key, field);
            return false;
        }
        if (!entry.IsNested()) *part = part->isNumber() ? convertedTo(TypeKind::Real, entry.Value) : entry.Value;
        for (const ChangeEntry& nested : entry.Nested()) ApplyToForm(*part, nested, entry.Key);
        return true;
    }

    void SetValue(FieldPlace place, const ChangeEntry& entry, const std::string& field) {
        const Json& value = entry.Value;
        if (place.isAssetReference()) {
            if (!value.isText()) return logError("Failed to apply reference change to field '{}'.", field);
            if (value.asText() == "null")
                Read(place, Json());
            else if (Fits(*place.type, value.asText()))
                Read(place, value);
            return;
        }
        const TypeKind kind = (place.type->kind == TypeKind::Holder ? place.type->element() : *place.type).kind;
        bool isSet = false;
        if (value.isNull())
            isSet = Read(place, Nothing(place.type->kind));
        else if (kind == TypeKind::Enum)
            isSet = value.kind() == Json::Kind::Integer && Read(place, value);
        else if (kind <= TypeKind::Text)
            isSet = Read(place, convertedTo(kind, value));
        else if (kind == TypeKind::Own)
            isSet = Read(place, value);
        if (!isSet) LogNotConverted(place, entry, field);
    }

    static Json Nothing(TypeKind kind) {
        if (kind == TypeKind::Bool) return false;
        if (kind == TypeKind::Text) return "";
        if (kind == TypeKind::List) return Json::list();
        if (kind == TypeKind::Map) return Json::object();
        return kind <= TypeKind::Enum ? Json(0) : Json();
    }

    // What does not fit leaves the value as it was.
    static bool Read(FieldPlace place, const Json& json) {
        const Json before = place.type->kind == TypeKind::Own ? writeFields(*place.type, place.value, true) : Json();
        if (FieldReader("a remote change").read(*place.type, place.value, json)) return true;
        if (!before.isNull()) FieldReader("a remote change").read(*place.type, place.value, before);
        return false;
    }

    // Whether a reference can name it: an asset of another class would leave the field empty.
    static bool Fits(const Type& reference, const std::string& name) {
        const AssetObject* asset = findAsset(name);
        if (!asset) {
            logError("Scriptable {} could not be found", name);
            return false;
        }
        const std::string wanted = FieldPlace{&reference}.referencedClass();
        const bool fits = isOfClass(typeid(*asset), wanted);
        if (!fits) logError("Scriptable {} is no {}", name, wanted);
        return fits;
    }
    static void LogEmpty(const std::string& field) {
        logError("Failed to get nested object value from field '{}'. Skipping nested changes.", field);
    }
    static void LogInvalidIndex(const ChangeEntry& element, const ChangeEntry& list) {
        logError("Invalid list index '{}' for field '{}'. Skipping nested changes.", element.Key, list.Key);
    }
    static void LogNotConverted(FieldPlace place, const ChangeEntry& entry, const std::string& field) {
        logError("Failed to convert value '{}' to type '{}' for field '{}'. Skipping change.", entry.ValueText(),
                 place.type->name, field);
    }

    std::vector<AssetObject*> _changed;
};

}  // namespace

void ApplyChangesFromJson(std::string_view document) {
    if (document.empty()) return;
    Json changes;
    std::string problem = "it is no object";
    if (!Json::parse(document, changes, problem) || !changes.isObject())
        return logError("A document of changes cannot be read: {}", problem);
    ChangeTracker tracker;
    for (const auto& [name, entries] : changes.members()) {
        AssetObject* asset = findAsset(name);
        if (!asset) continue;
        if (!entries.isList()) {
            logError("The changes for {} are no list. Skipping them.", name);
            continue;
        }
        tracker.ApplyToAsset(*asset, entries);
        logInfo("Applied changes for {}", name);
    }
    tracker.Finish();
}

namespace {

using Names = std::vector<std::string>;

Names namesIn(const Type& record) {
    Names names;
    for (const Field& field : describedFields(record).fields) names.push_back(field.name);
    for (const Field& base : describedFields(record).bases)
        std::ranges::copy(namesIn(base.type()), std::back_inserter(names));
    return names;
}

// All addresses, each with as many folders as this one.
Names addressesLike(std::string_view name) {
    Names addresses = ContentFiles::addresses();
    for (std::string& address : addresses) {
        size_t start = address.size();
        for (auto folders = std::ranges::count(name, '/'); start != address.npos && folders >= 0; --folders)
            start = start ? address.rfind('/', start - 1) : address.npos;
        if (start != address.npos) address.erase(0, start + 1);
    }
    return addresses;
}

class ChangeCheck {
public:
    explicit ChangeCheck(FieldReader& mistakes) : _mistakes(mistakes) {}

    void CheckEntries(FieldPlace place, const Json& entries) {
        if (!entries.isList()) return _mistakes.error(entries, "changes are a list");
        for (const Json& entry : entries.items()) CheckEntry(place, entry);
    }

private:
    void CheckEntry(FieldPlace place, const Json& entry) {
        for (const auto& [name, value] : entry.members()) {
            const Names known{"Key", "Value", "NestedChanges"};
            if (!std::ranges::count(known, name))
                _mistakes.error(value, format("a change has no '{}'{}", name, didYouMean(name, known)));
        }
        std::string key = ChangeEntry(entry).Key;
        if (!entry.isObject() || (!entry.find("Value") && !entry.find("NestedChanges")))
            return _mistakes.error(entry, "a change has a \"Key\" and a \"Value\" or \"NestedChanges\"");
        if (key.starts_with(remakeMarker)) key.erase(0, remakeMarker.size());
        if (place.type->kind == TypeKind::List) {
            const FieldPlace element = place.element(size_t(ParseWholeNumber(key).value_or(0)));
            if (element) CheckChange(element, entry);
        } else if (place.type->kind == TypeKind::Record) {
            if (const FieldPlace field = place.field(key)) return CheckChange(field, entry);
            _mistakes.error(
                entry, format("{} has no field '{}'{}", place.type->name, key, didYouMean(key, namesIn(*place.type))));
        }
    }

    void CheckChange(FieldPlace place, const Json& entry) {
        if (const Json* nested = entry.find("NestedChanges"); nested && !nested->isNull()) {
            place = place.held();
            if (place && place.isAssetReference()) {
                const std::string address = writeFields(*place.type, place.value, true).asText();
                AssetObject* asset = address.empty() ? nullptr : findAsset(address);
                place = asset ? FieldPlace::of(*asset) : FieldPlace();
            }
            if (place && place.type != &typeOf<Curve>()) CheckEntries(place, *nested);
        } else if (!entry["Value"].isNull() && !Fits(place, entry["Value"])) {
            _mistakes.error(entry["Value"], format("'{}' is no {}", ChangeEntry(entry).ValueText(), place.type->name));
        }
    }

    static bool Fits(FieldPlace place, const Json& value) {
        if (place.isAssetReference()) return value.isText() && (value.asText() == "null" || findAsset(value.asText()));
        const Type& type = place.type->kind == TypeKind::Holder ? place.type->element() : *place.type;
        if (type.kind == TypeKind::Enum) return value.kind() == Json::Kind::Integer;
        if (type.kind > TypeKind::Text || type.kind == TypeKind::Text) return true;
        const Json converted = convertedTo(type.kind, value);
        return type.kind == TypeKind::Bool ? converted.kind() == Json::Kind::Bool : converted.isNumber();
    }

    FieldReader& _mistakes;
};

}  // namespace

void CheckChanges(const Json& document, FieldReader& mistakes) {
    if (!document.isObject()) return mistakes.error(document, "changes are an object of assets");
    for (const auto& [name, entries] : document.members()) {
        if (AssetObject* asset = findAsset(name))
            ChangeCheck(mistakes).CheckEntries(FieldPlace::of(*asset), entries);
        else
            mistakes.checkName(entries, "asset", name, addressesLike(name));
    }
}
