#pragma once
#include "engine/base/living_object.h"
#include "engine/data/fields.h"

// Designers write files under content/. The engine makes objects of them. The class of each object is registered with
// one line:
//
//     struct Offer : AssetObject {                 // content/…/Offer.json: {"type": "Offer", …}
//         std::vector<std::unique_ptr<Reward>> Rewards;    // [{"type": "GoldReward", "_amount": 5}]
//         Asset<Offer> Next;                               // an address, loaded on first use
//     };
//     CONTENT(Offer, Rewards, Next)                // in the .cpp
//
// CONTENT sees protected fields. If the base class has fields too, it comes first: CONTENT(Gate, BASE(Obstacle), _fog).
// ACTION(UI_Close) in the list lets layout files call that member function; see Action.
//
// The address of a file is its path below content/ without the ending: "levels/objects/Gate". A file may name another
// one in its own folder as "./Gate". The address of a widget may leave out "widgets/". A picture's name is enough as
// its address, if no other picture has that name.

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

// A registered class, with its names, its fields and a function that makes an object of it.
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
            // Nothing is read from this place; it only serves to find out how far the fields lie from the object's
            // beginning.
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

// Makes an object from {"type": "GoldReward", …}. Returns null when it cannot be made, and logs why.
LivingObject* makeContent(const Json& json, FieldReader& reader);

// The files below content/, a folder beside the program or in the project. Tests may use another folder.
class ContentFiles {
public:
    // `find` returns the path of a file, `findName` its name below content/. Both return an empty text when there is no
    // such file; `problem` then says what is wrong.
    static std::string find(std::string_view address, std::string_view ending, std::string& problem);
    static std::string findName(std::string_view address, std::string_view ending, std::string& problem);
    // Whether `address`, with or without the ending, leads to the file with this name below content/.
    static bool isAddress(std::string_view address, std::string_view name);
    // Returns the name below content/ of the only file whose path ends with `end`: servers name assets in this way.
    static std::string findByEnd(std::string_view end, std::string_view ending, std::string& problem);
    // Returns the whole addresses of the files in a folder like "models/", or in all folders, sorted.
    static std::vector<std::string> addresses(std::string_view folder = "", std::string_view ending = ".json");
    static std::string folder();              // empty when there is no content
    static void useFolder(std::string path);  // sets the content folder for this game
    // Makes a name below content/ lead to a downloaded file for this game, even if the program came with a file of that
    // name.
    static void addDownloaded(const std::string& name, const std::string& path);
    static void removeDownloaded(const std::string& name);
    // Reads the JSON file of an address. Returns false when the file cannot be read, and logs that.
    static bool readJson(std::string_view address, Json& json);
    // Like readJson, but without the elements that lists take from other files.
    static bool readRawJson(std::string_view address, Json& json);
    static std::string nameOf(uint16_t file);         // returns the name below content/ for a Json::file()
    static std::string locationOf(const Json& json);  // returns the file and line: "wumbles/Brulo/Parts.json:12"
};

// Returns the name at the end of an address: "Gate" of "objects/Gate".
inline std::string nameIn(std::string_view address) { return std::string(address.substr(address.rfind('/') + 1)); }

// An object that is read from a file of its own, once, and then lives as long as the game.
class AssetObject : public LivingObject {
public:
    const std::string& address() const { return _address; }
    std::string name() const { return nameIn(_address); }
    // Returns the name without copying it, for callers that need it in every frame.
    std::string_view nameView() const { return std::string_view(_address).substr(_address.rfind('/') + 1); }

protected:
    // Called when the fields have been filled, to check or complete them. Errors can name the lines of the JSON.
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
    AssetObject* load();  // returns null when the file cannot be read, and logs that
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
