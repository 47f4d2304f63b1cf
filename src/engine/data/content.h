#pragma once
#include "engine/base/living_object.h"
#include "engine/data/fields.h"

// The engine creates objects from the files that designers write under content/. The class of each object is registered
// with one line:
//
//     struct Offer : AssetObject {                 // content/…/Offer.json: {"type": "Offer", …}
//         std::vector<std::unique_ptr<Reward>> Rewards;    // [{"type": "GoldReward", "_amount": 5}]
//         Asset<Offer> Next;                               // an address, loaded on first use
//     };
//     CONTENT(Offer, Rewards, Next)                // in the .cpp
//
// CONTENT can access protected fields. If the base class has fields too, list it first: CONTENT(Gate, BASE(Obstacle),
// _fog). ACTION(UI_Close) in the list lets layout files call that member function; see Action.
//
// The address of a file is its path below content/ without the extension: "levels/objects/Gate". "./Gate" refers to a
// file in the same folder. The address of a widget may leave out "widgets/". An image can be addressed by its name
// alone if no other image has that name.

#define CONTENT(Class, ...)                                                                  \
    namespace {                                                                              \
    struct Class##Content : Class {                                                          \
        using Self = Class##Content;                                                         \
        template <class Visitor>                                                             \
        void describeFields(Visitor& visitor) {                                              \
            visitor.visit(#__VA_ARGS__ __VA_OPT__(, ) __VA_ARGS__);                          \
        }                                                                                    \
    };                                                                                       \
    const ContentClass Class##Registered(#Class, ContentClass::Of<Class, Class##Content>()); \
    }
#define ACTION(function) ActionTag<&Self::function>()

// A registered class: its names, its fields and a function that creates an object of it.
class ContentClass {
public:
    template <class T, class Described>
    struct Of {};
    template <class T, class Described>
    ContentClass(const char* name, Of<T, Described>) : name(name), fullName(typeName<T>()) {
        describe = [] {
            Type type;
            type.kind = Type::Kind::Record;
            type.size = sizeof(T);
            type.name = typeName<T>();
            // Never read; only used to measure the offsets of the fields.
            alignas(Described) static char place[sizeof(Described)];
            auto* object = reinterpret_cast<Described*>(place);
            FieldVisitor visitor(type, static_cast<T*>(object));
            object->describeFields(visitor);
            return type;
        };
        if constexpr (std::is_default_constructible_v<T>) {
            make = []() -> LivingObject* { return new T; };
        }
        fields = [](LivingObject* object) -> void* { return static_cast<T*>(object); };
        enter();
    }
    ContentClass(const ContentClass&) = delete;

    const Type& type() const;
    static const ContentClass* find(std::string_view name);  // null unless exactly one class has this name
    static std::vector<std::string> names();
    static std::vector<std::string> twins();  // names that several classes have; no file can use them

    const char* name;
    const char* fullName;
    LivingObject* (*make)() = nullptr;  // null for an abstract class
    void* (*fields)(LivingObject* object);

private:
    void enter();
    Type (*describe)();
    mutable Type _type;
    mutable bool _described = false;
};

// Creates an object from JSON like {"type": "GoldReward", …}. Logs an error and returns null if that fails.
LivingObject* makeContent(const Json& json, FieldReader& reader);

// Finds and reads the files below content/, a folder beside the program or in the project. Tests may use another
// folder.
class ContentFiles {
public:
    // `find` returns the path of a file on disk, `findName` its path below content/. Both return an empty string if
    // there is no such file, or if several images have the given name; `problem` then describes the error.
    static std::string find(std::string_view address, std::string_view ending, std::string& problem);
    static std::string findName(std::string_view address, std::string_view ending, std::string& problem);
    // Returns whether `address` refers to the file at `name`, a path relative to content/. The address may include the
    // extension.
    static bool isAddress(std::string_view address, std::string_view name);
    // Finds a file by the end of its path, which is how servers refer to assets. Returns its path relative to content/,
    // or an empty string if there is no such file or `end` is ambiguous.
    static std::string findByEnd(std::string_view end, std::string_view ending, std::string& problem);
    // Returns the full addresses of the files below a folder like "models/", or of all files, sorted.
    static std::vector<std::string> addresses(std::string_view folder = "", std::string_view ending = ".json");
    static std::string folder();              // empty when there is no content
    static void useFolder(std::string path);  // sets the content folder for this game
    // Makes the downloaded file at `path` available in this game as `name`, a path relative to content/. It overrides a
    // file of the same name that came with the program.
    static void addDownloaded(const std::string& name, const std::string& path);
    static void removeDownloaded(const std::string& name);
    // Reads the JSON file at an address. Logs an error and returns false if that fails.
    static bool readJson(std::string_view address, Json& json);
    // Like readJson, but without the elements that lists include from other files.
    static bool readRawJson(std::string_view address, Json& json);
    // Returns the path, relative to content/, of the file that a Json::file() identifies.
    static std::string nameOf(uint16_t file);
    static std::string locationOf(const Json& json);  // returns the file and line: "wumbles/Brulo/Parts.json:12"
};

// Returns the last part of an address: "Gate" for "objects/Gate".
inline std::string nameIn(std::string_view address) { return std::string(address.substr(address.rfind('/') + 1)); }

// The base class of objects that are loaded once, each from its own file, and then live until the game ends.
class AssetObject : public LivingObject {
public:
    const std::string& address() const { return _address; }
    std::string name() const { return nameIn(_address); }
    // Returns the name without copying it, for frequent calls.
    std::string_view nameView() const { return std::string_view(_address).substr(_address.rfind('/') + 1); }

protected:
    // Called after the fields have been loaded or changed, to validate or complete them. Errors that are reported with
    // a JSON value include its line number.
    virtual void Loaded(const Json&, FieldReader&) {}

private:
    friend struct AssetEntry;
    friend void assetChanged(AssetObject& asset);
    std::string _address;
};

// The address of an asset, and the asset itself once it is loaded.
struct AssetEntry {
    std::string address;
    AssetObject* object = nullptr;
    bool loaded = false;

    static AssetEntry* of(std::string_view address);
    AssetObject* load();  // returns null if the file could not be loaded, and logs that once
};

// A reference to an asset by its address. The file is read on first use.
template <class T>
class Asset {
public:
    Asset() = default;
    explicit Asset(std::string_view address) : _entry(AssetEntry::of(address)) {}
    T* get() const { return _entry ? dynamic_cast<T*>(_entry->load()) : nullptr; }
    T* operator->() const {
        T* asset = get();
        if (!asset) throwEmptyReference(typeName<T>());
        return asset;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return get(); }
    std::string address() const { return _entry ? _entry->address : ""; }
    std::string name() const { return nameIn(address()); }  // does not read the file
    AssetEntry* entry() const { return _entry; }            // null for an empty reference
    friend bool operator==(const Asset&, const Asset&) = default;

private:
    AssetEntry* _entry = nullptr;
};

// Returns whether `json` is the address of a file. Logs an error if not.
bool contentExists(const Json& json, FieldReader& reader);

template <class T>
struct JsonConverter<Asset<T>> {
    static void write(const Asset<T>& asset, Json& json) { json = asset.address(); }
    static bool read(Asset<T>& asset, const Json& json, FieldReader& reader) {
        asset = {};
        if (json.isNull() || (json.isText() && json.asText().empty())) return true;
        if (!contentExists(json, reader)) return false;
        asset = Asset<T>(json.asText());
        return true;
    }
};
