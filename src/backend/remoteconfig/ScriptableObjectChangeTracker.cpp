#include "backend/remoteconfig/ScriptableObjectChangeTracker.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <utility>

#include "backend/client/util/StringExtensions.h"
#include "core/text/LetterCase.h"
#include "core/types/RewardTypes.h"
#include "engine/base/game.h"
#include "engine/base/log.h"
#include "engine/data/typed_pointer.h"
#include "engine/math/curve.h"

namespace {

using TypeKind = Type::Kind;
constexpr int longestList = 10'000;
constexpr std::string_view remakeMarker = "RemakeList_";
PerGame<std::vector<AssetObject*>> changedAssets;  // to be completed by CompleteChangedAssets

struct ChangeEntry {
    explicit ChangeEntry(const Json& json)
        : Written(json),
          Key(json["Key"].isNumber() ? json["Key"].write() : json["Key"].asText()),
          Value(json["Value"]),
          NestedChanges(json["NestedChanges"]) {}
    const Json& Written;
    std::string Key;
    const Json& Value;
    const Json& NestedChanges;

    bool IsNested() const { return NestedChanges.isList(); }
    std::string ValueText() const { return Value.isText() ? Value.asText() : Value.write(); }
};
using ChangeEntries = std::vector<ChangeEntry>;
using Names = std::vector<std::string>;

// Converts between strings, numbers and booleans. If that is impossible, the result does not have the type `kind`.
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

// Returns whether `number` is valid for this enum. If the highest value exceeds the number of values, the enum is
// treated as a set of flags, so combinations of its values are valid too.
bool hasValue(const Type& enumeration, int64_t number) {
    int64_t highest = 0, all = 0;
    for (const EnumName& each : enumeration.values) {
        if (each.value == number) return true;
        highest = std::max<int64_t>(highest, each.value);
        all |= each.value;
    }
    return highest > int64_t(enumeration.values.size()) && (number & ~all) == 0;
}

Names namesIn(const Type& record) {
    Names names;
    for (const Field& field : describedFields(record).fields) names.push_back(field.name);
    for (const Field& base : describedFields(record).bases)
        std::ranges::copy(namesIn(base.type()), std::back_inserter(names));
    return names;
}

// Returns the addresses of all assets, reduced to the file name and as many folders as `name` has.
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

// Applies a change document. With a FieldReader, only validates it: changes copies of the assets, and reports the line
// of each invalid entry.
class ChangeTracker {
public:
    explicit ChangeTracker(FieldReader* mistakes) : _mistakes(mistakes) {}

    void Apply(const Json& document) {
        for (const auto& [name, entries] : document.members()) {
            if (AssetObject* asset = FindAsset(entries, name)) {
                if (!entries.isList()) {
                    Skip(entries, format("The changes for {} are no list", name), "them");
                    continue;
                }
                ApplyToAsset(*asset, entries);
                if (!_mistakes) logInfo("Applied changes for {}", name);
            } else if (_mistakes) {
                CheckName(entries, name);
            }
        }
    }

private:
    void Report(const Json& at, std::string_view mistake) {
        _mistakes ? _mistakes->error(at, mistake) : logError("{}", mistake);
    }
    void Skip(const Json& at, std::string_view mistake, const char* skipped = "change", const std::string& hint = "") {
        Report(at, _mistakes ? format("{}{}", mistake, hint) : format("{}. Skipping {}.", mistake, skipped));
    }
    void SkipEmpty(const ChangeEntry& entry, const std::string& field) {
        Skip(entry.Written, format("Failed to get nested object value from field '{}'", field), "nested changes");
    }
    void SkipIndex(const ChangeEntry& element, const std::string& list) {
        Skip(element.Written, format("Invalid list index '{}' for field '{}'", element.Key, list), "nested changes");
    }
    void SkipUnknown(const ChangeEntry& entry, std::string_view owner, const Names& known) {
        Skip(entry.Written, format("Field '{}' not found in {}", entry.Key, owner), "change",
             didYouMean(entry.Key, known));
    }
    void SkipValue(TypedPointer target, const ChangeEntry& entry, const std::string& field) {
        Skip(entry.Written, format("Failed to convert value '{}' to type '{}' for field '{}'", entry.ValueText(),
                                   target.type->name, field));
    }

    // Loads the asset with this name. Returns null unless there is exactly one and it can be loaded.
    AssetObject* FindAsset(const Json& at, const std::string& name) {
        std::string problem;
        const std::string file = ContentFiles::findByEnd(name, ".json", problem);
        if (!file.empty()) return AssetEntry::of(file.substr(0, file.rfind('.')))->load();
        if (!problem.starts_with("there is no"))
            Report(at, format("ScriptableObjects Duplicate: {}: {}", name, problem));
        return nullptr;
    }

    // Reports a missing asset, and suggests one with the same name in another folder or, if there is none, a similar
    // address.
    void CheckName(const Json& at, const std::string& name) {
        std::string problem;
        const std::string moved = ContentFiles::findByEnd(nameIn(name), ".json", problem);
        if (moved.empty()) return _mistakes->checkName(at, "asset", name, addressesLike(name));
        Report(at, format("there is no asset '{}'; did you mean '{}'?", name, moved.substr(0, moved.rfind('.'))));
    }

    void ApplyToAsset(AssetObject& asset, const Json& entries) {
        AssetObject* changed = _mistakes ? CopyOf(asset) : &asset;
        const TypedPointer fields = changed ? TypedPointer::of(*changed) : TypedPointer();
        if (!_mistakes && !std::ranges::count(*changedAssets, &asset)) changedAssets->push_back(&asset);
        for (const ChangeEntry& entry : EntriesIn(entries)) ApplyToField(fields, entry);
    }
    AssetObject* CopyOf(const AssetObject& asset) {
        std::unique_ptr<AssetObject>& copy = _copies[&asset];
        if (!copy) copy.reset(AssetEntry{asset.address()}.load());
        return copy.get();
    }

    // Returns the valid entries of a list. Skips entries that change nothing, and entries with an unknown member: a
    // misspelt "value" must not count as null.
    ChangeEntries EntriesIn(const Json& list) {
        static const Names known{"Key", "Value", "NestedChanges"};
        ChangeEntries entries;
        for (const Json& entry : list.items()) {
            const auto unknown =
                std::ranges::find_if(entry.members(), [](auto& each) { return !std::ranges::count(known, each.name); });
            const bool isKnown = unknown == entry.members().end();
            if (isKnown && (entry.find("Value") || !entry["NestedChanges"].isNull()))
                entries.emplace_back(entry);
            else
                Skip(entry, format("{} is no change", entry.write()), "it",
                     isKnown ? "" : didYouMean(unknown->name, known));
        }
        return entries;
    }
    ChangeEntries NestedIn(const ChangeEntry& entry) { return EntriesIn(entry.NestedChanges); }

    // Returns the list index in an entry's key, or nullopt if it is out of range. A key that is not a number refers to
    // the first element.
    std::optional<size_t> IndexIn(const ChangeEntry& element, const std::string& field) {
        const std::string& key = element.Key;
        const bool isNumber =
            key.find_first_not_of("+-0123456789") == key.npos && key.find_first_of("0123456789") != key.npos;
        const int index = ParseWholeNumber(key).value_or(isNumber ? -1 : 0);
        if (index >= 0 && index < longestList) return size_t(index);
        SkipIndex(element, field);
        return std::nullopt;
    }

    void ApplyToField(TypedPointer record, const ChangeEntry& entry) {
        std::string_view name = entry.Key;
        if (name.starts_with(remakeMarker)) name.remove_prefix(remakeMarker.size());
        if (const TypedPointer field = record ? record.field(name) : TypedPointer())
            return Apply(field, entry, entry.Key);
        SkipUnknown(entry, record ? record.type->name : "it", record ? namesIn(*record.type) : Names());
    }

    void Apply(TypedPointer target, const ChangeEntry& entry, const std::string& field) {
        if (!entry.IsNested() && !entry.NestedChanges.isNull())
            return Skip(entry.Written, format("The nested changes of field '{}' are no list", field), "them");
        if (!entry.IsNested()) return SetValue(target, entry, field);
        target = target.held();
        if (!target) return SkipEmpty(entry, field);
        if (target.isAssetReference()) {
            const std::string address = writeFields(*target.type, target.value, true).asText();
            AssetObject* asset = address.empty() ? nullptr : FindAsset(entry.Written, address);
            return asset ? ApplyToAsset(*asset, entry.NestedChanges) : SkipEmpty(entry, field);
        }
        if (target.type == &typeOf<Curve>()) return ApplyToCurve(*static_cast<Curve*>(target.value), entry);
        switch (target.type->kind) {
            case TypeKind::List:
                return TypedPointer{&target.type->element()}.isAssetReference() ? ApplyToAssetList(target, entry)
                                                                                : ApplyToList(target, entry);
            case TypeKind::Record:
                for (const ChangeEntry& nested : NestedIn(entry)) ApplyToField(target, nested);
                return;
            case TypeKind::Map:
                for (const ChangeEntry& nested : NestedIn(entry)) ApplyToMap(target, nested, field);
                return;
            case TypeKind::Custom: return ApplyToCustom(target, entry);
            default:
                Skip(entry.Written,
                     format("Cannot apply nested changes to field '{}' of type {}", field, target.type->name),
                     "nested changes");
        }
    }

    void ApplyToMap(TypedPointer map, const ChangeEntry& entry, const std::string& field) {
        Names known;
        for (const EnumName& each : map.type->key().values) known.push_back(each.name);
        const bool canBeKey = known.empty() || std::ranges::count(known, entry.Key) || ParseWholeNumber(entry.Key);
        if (const TypedPointer value = canBeKey ? map.entry(entry.Key) : TypedPointer())
            Apply(value, entry, field);
        else
            SkipUnknown(entry, field, known);
    }

    void ApplyToList(TypedPointer list, const ChangeEntry& entry) {
        for (const ChangeEntry& nested : NestedIn(entry)) {
            const std::optional<size_t> index = IndexIn(nested, entry.Key);
            if (!index) continue;
            if (list.type->resize && !list.element(*index)) list.type->resize(list.value, *index + 1);
            if (const TypedPointer element = list.element(*index))
                Apply(element, nested, entry.Key);
            else
                SkipIndex(nested, entry.Key);
        }
    }

    void ApplyToAssetList(TypedPointer list, const ChangeEntry& entry) {
        if (entry.Key.starts_with(remakeMarker) && list.type->resize) return RemakeList(list, entry);
        for (const ChangeEntry& nested : NestedIn(entry)) {
            const size_t index = size_t(ParseWholeNumber(nested.Key).value_or(-1));
            if (index >= list.type->count(list.value))
                SkipIndex(nested, entry.Key);
            else if (nested.IsNested())
                Skip(nested.Written, format("An element of '{}' can only be replaced", entry.Key), "nested changes");
            else if (!nested.Value.isNull())
                SetReference(list.element(index), nested);
        }
    }

    // Replaces the list if all new entries are valid, otherwise leaves it unchanged. In a list of levels, for example,
    // a missing entry would move players to the wrong level.
    void RemakeList(TypedPointer list, const ChangeEntry& entry) {
        const ChangeEntries entries = NestedIn(entry);
        bool fits = entries.size() == entry.NestedChanges.size();
        ChangeEntries wanted;
        for (const ChangeEntry& each : entries) {
            if (each.Value.isNull()) continue;
            wanted.push_back(each);
            fits &= FindFor(list.type->element(), each) != nullptr;
        }
        if (!fits || wanted.empty()) return Report(entry.Written, format("The list '{}' stays as it was.", entry.Key));
        list.type->resize(list.value, 0);
        list.type->resize(list.value, wanted.size());
        for (size_t i = 0; i < wanted.size(); ++i) SetReference(list.element(i), wanted[i]);
    }

    void ApplyToCurve(Curve& curve, const ChangeEntry& entry) {
        const ChangeEntries entries = NestedIn(entry);
        for (const ChangeEntry& nested : entries) {
            if (nested.Key != "Count") continue;
            const int64_t count = convertedTo(TypeKind::Signed, nested.Value).asInteger(-1);
            if (count >= 0 && count <= longestList)
                curve.keys.resize(size_t(count));
            else
                Skip(nested.Written, format("Invalid count '{}' for field '{}'", nested.ValueText(), entry.Key));
        }
        for (const ChangeEntry& nested : entries) {
            if (nested.Key == "preWrapMode")
                SetValue({&typeOf<WrapMode>(), &curve.preWrapMode}, nested, nested.Key);
            else if (nested.Key == "postWrapMode")
                SetValue({&typeOf<WrapMode>(), &curve.postWrapMode}, nested, nested.Key);
            else if (nested.Key == "keys")
                ApplyToCurveKeys(curve, nested, entry.Key);
            else if (nested.Key != "Count")
                SkipUnknown(nested, entry.Key, {"keys", "Count", "preWrapMode", "postWrapMode"});
        }
        std::ranges::sort(curve.keys, {}, &CurveKey<float>::time);
    }

    void ApplyToCurveKeys(Curve& curve, const ChangeEntry& entry, const std::string& field) {
        for (const ChangeEntry& key : NestedIn(entry)) {
            const std::optional<size_t> index = IndexIn(key, field);
            if (!index) continue;
            curve.keys.resize(std::max(curve.keys.size(), *index + 1));
            if (key.IsNested())
                Apply({&typeOf<CurveKey<float>>(), &curve.keys[*index]}, key, field);
            else
                Report(
                    key.Written,
                    format("Failed to find the nested changes for the animation key frame at index '{}'. Skipping...",
                           key.Key));
        }
    }

    // Changes a value whose type has a JsonConverter: serialises it to JSON, changes the JSON and deserialises it.
    void ApplyToCustom(TypedPointer target, const ChangeEntry& entry) {
        for (const ChangeEntry& nested : NestedIn(entry)) {
            Json json = writeFields(*target.type, target.value, true);
            if (ApplyToJson(json, nested, entry.Key) && !Read(target, json, nested))
                SkipValue(target, nested, entry.Key);
        }
    }

    bool ApplyToJson(Json& json, const ChangeEntry& entry, const std::string& field) {
        if (entry.Key == "RewardType" && (json.isNull() || json.find("RewardData"))) {
            const Json& kind = entry.Value;  // may be the name or the number of the reward type
            json.set(entry.Key, kind.isNumber() ? Json(enumName(RewardTypes(kind.asInteger()))) : kind);
            json.set("RewardData", Json::object());
            return true;
        }
        Json* part = json.find(entry.Key);
        if (json.isList()) {
            const size_t axis = entry.Key.size() == 1 ? std::string_view("xyz").find(entry.Key) : entry.Key.npos;
            const std::optional<size_t> index = axis != entry.Key.npos ? axis : IndexIn(entry, field);
            if (!index) return false;
            if (*index >= json.size()) json.items().resize(*index + 1, json[size_t(0)].isNumber() ? Json(0) : Json());
            part = &json.items()[*index];
        }
        if (!part) {
            Names known;
            for (const auto& [name, value] : json.members()) known.push_back(name);
            SkipUnknown(entry, field, known);
            return false;
        }
        if (!entry.IsNested()) *part = part->isNumber() ? convertedTo(TypeKind::Real, entry.Value) : entry.Value;
        for (const ChangeEntry& nested : NestedIn(entry)) ApplyToJson(*part, nested, entry.Key);
        return true;
    }

    void SetValue(TypedPointer target, const ChangeEntry& entry, const std::string& field) {
        const Json& value = entry.Value;
        if (target.isAssetReference()) {
            if (!value.isText())
                return Report(entry.Written, format("Failed to apply reference change to field '{}'.", field));
            if (value.asText() == "null")
                Read(target, Json(), entry);
            else
                SetReference(target, entry);
            return;
        }
        const Type& type = target.type->kind == TypeKind::Holder ? target.type->element() : *target.type;
        const TypeKind kind = type.kind;
        bool isSet = false;
        if (value.isNull())
            isSet = Read(target, Nothing(target.type->kind), entry);
        else if (kind == TypeKind::Enum)
            isSet =
                value.kind() == Json::Kind::Integer && hasValue(type, value.asInteger()) && Read(target, value, entry);
        else if (kind <= TypeKind::Text)
            isSet = Read(target, convertedTo(kind, value), entry);
        else if (kind == TypeKind::Custom)
            isSet = Read(target, value, entry);
        if (!isSet) SkipValue(target, entry, field);
    }

    static Json Nothing(TypeKind kind) {
        if (kind == TypeKind::Bool) return false;
        if (kind == TypeKind::Text) return "";
        if (kind == TypeKind::List) return Json::list();
        if (kind == TypeKind::Map) return Json::object();
        return kind <= TypeKind::Enum ? Json(0) : Json();
    }

    // Reads a value from JSON. If the JSON is invalid, returns false and leaves the value unchanged.
    bool Read(TypedPointer target, Json json, const ChangeEntry& entry) {
        const Json before =
            target.type->kind == TypeKind::Custom ? writeFields(*target.type, target.value, true) : Json();
        json.copyLocation(entry.Written);
        if (FieldReader(_mistakes ? _mistakes->file : "a remote change").read(*target.type, target.value, json))
            return true;
        if (!before.isNull()) FieldReader("a remote change").read(*target.type, target.value, before);
        return false;
    }

    void SetReference(TypedPointer reference, const ChangeEntry& entry) {
        if (const AssetObject* asset = FindFor(*reference.type, entry)) Read(reference, asset->address(), entry);
    }

    // Returns the asset that the entry names, or null if it does not exist or has the wrong class. An asset of the
    // wrong class would leave the field empty.
    const AssetObject* FindFor(const Type& reference, const ChangeEntry& entry) {
        const std::string name = entry.ValueText();
        const AssetObject* asset = FindAsset(entry.Written, name);
        if (!asset) {
            Report(entry.Written, format("Scriptable {} could not be found{}", name,
                                         _mistakes ? didYouMean(name, addressesLike(name)) : ""));
            return nullptr;
        }
        const std::string wanted = TypedPointer{&reference}.referencedClass();
        if (isOfClass(typeid(*asset), wanted)) return asset;
        Report(entry.Written, format("Scriptable {} is no {}", name, wanted));
        return nullptr;
    }

    FieldReader* const _mistakes;
    std::map<const AssetObject*, std::unique_ptr<AssetObject>> _copies;
};

}  // namespace

void ApplyChangesFromJson(std::string_view document) {
    if (document.empty()) return;
    Json changes;
    std::string problem = "it is no object";
    if (!Json::parse(document, changes, problem) || !changes.isObject())
        return logError("A document of changes cannot be read: {}", problem);
    ChangeTracker(nullptr).Apply(changes);
}

void CompleteChangedAssets() {
    for (AssetObject* asset : std::exchange(*changedAssets, {})) assetChanged(*asset);
}

void CheckChanges(const Json& document, FieldReader& mistakes) {
    if (!document.isObject()) return mistakes.error(document, "changes are an object of assets");
    ChangeTracker(&mistakes).Apply(document);
}
