#pragma once
#include "engine/base/living.h"
#include "engine/data/fields.h"

// What designers write: files under content/, made into objects whose classes are registered with one line each.
//
//     struct Offer : AssetObject {                 // content/…/Offer.json: {"type": "Offer", …}
//         std::vector<std::unique_ptr<Reward>> Rewards;    // [{"type": "GoldReward", "_amount": 5}]
//         Asset<Offer> Next;                               // an address, loaded on first use
//     };
//     CONTENT(Offer, Rewards, Next)                // in the .cpp
//
// CONTENT sees protected fields. A component whose base has fields too names it first: CONTENT(Gate, BASE(Obstacle),
// _fog). ACTION(UI_Close) in the list lets layout files call that member function; see Action.
//
// The address of a file is its path below content/ without the ending: "levels/objects/Gate". A file names another one
// beside it as "./Gate". Widgets do without "widgets/", and a picture is known by its name alone, which no other has.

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
#define ACTION(function) ActionItem<&Self::function>()

// A registered class: what its fields are called and how to make one.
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
            // Nothing is read from this place; only the fields' distances in it count.
            alignas(Described) static char place[sizeof(Described)];
            auto* object = reinterpret_cast<Described*>(place);
            FieldVisitor visitor(type, static_cast<T*>(object));
            object->describeFields(visitor);
            return type;
        };
        if constexpr (std::is_default_constructible_v<T>) {
            make = []() -> Living* { return new T; };
        }
        fields = [](Living* object) -> void* { return static_cast<T*>(object); };
        enter();
    }
    ContentClass(const ContentClass&) = delete;

    const Type& type() const;
    static const ContentClass* find(std::string_view name);  // null when there is none
    static std::vector<std::string> names();
    static std::vector<std::string> twins();  // names that several classes have; no file can use them

    const char* name;
    const char* fullName;
    Living* (*make)() = nullptr;  // null for an abstract class
    void* (*fields)(Living* object);

private:
    void enter();
    Type (*describe)();
    mutable Type _type;
    mutable bool _described = false;
};

// Makes an object from {"type": "GoldReward", …}; null when the class is unknown, which was logged then.
Living* makeContent(const Json& json, FieldReader& reader);

// The files below content/. The folder is found beside the program or in the project; tests may set another.
class ContentFiles {
public:
    // The path of a file, or its name below content/; empty when there is none. `problem` then says what is wrong.
    static std::string find(std::string_view address, std::string_view ending, std::string& problem);
    static std::string findName(std::string_view address, std::string_view ending, std::string& problem);
    // Whether an address, with or without the ending, leads to the file of a name below content/.
    static bool isAddress(std::string_view address, std::string_view name);
    // The name below content/ of the only file whose path ends so: servers know assets by their names.
    static std::string findByEnd(std::string_view end, std::string_view ending, std::string& problem);
    // The whole addresses of the files in a folder like "models/", or of all, in order.
    static std::vector<std::string> addresses(std::string_view folder = "", std::string_view ending = ".json");
    static std::string folder();              // empty when there is no content
    static void useFolder(std::string path);  // for this game
    // Puts a downloaded file to its place below content/, for this game; there it may hide one that came with it.
    static void addDownloaded(const std::string& name, const std::string& path);
    static void removeDownloaded(const std::string& name);
    // Reads the JSON file of an address; false when it cannot be read, which was logged then.
    static bool readJson(std::string_view address, Json& json);
    static bool readWritten(std::string_view address, Json& json);  // without what its lists take from other files
    static std::string nameOf(uint16_t file);                       // of Json::file(), below the folder
    static std::string placeOf(const Json& json);                   // "wumbles/Brulo/Parts.json:12"
};

// The name at the end of an address: "Gate" of "objects/Gate".
inline std::string nameIn(std::string_view address) { return std::string(address.substr(address.rfind('/') + 1)); }

// An object that is read from a file of its own, once, and then lives as long as the game.
class AssetObject : public Living {
public:
    const std::string& address() const { return _address; }
    std::string name() const { return nameIn(_address); }
    // The same without a copy, for those who ask in every frame.
    std::string_view nameView() const { return std::string_view(_address).substr(_address.rfind('/') + 1); }

protected:
    // Its fields are filled: the place to check how they fit together, with the text at hand to name lines.
    virtual void Loaded(const Json&, FieldReader&) {}

private:
    friend struct AssetPlace;
    friend void assetChanged(AssetObject& asset);
    std::string _address;
};

// Where an asset stands or will stand.
struct AssetPlace {
    std::string address;
    AssetObject* object = nullptr;
    bool loaded = false;

    static AssetPlace* of(std::string_view address);
    AssetObject* load();  // null when it cannot be read, which was logged then
};

// A reference to an asset by its address. The file is read on first use.
template <class T>
class Asset {
public:
    Asset() = default;
    explicit Asset(std::string_view address) : _place(AssetPlace::of(address)) {}
    T* get() const { return _place ? dynamic_cast<T*>(_place->load()) : nullptr; }
    T* operator->() const {
        T* asset = get();
        if (!asset) throwEmptyReference(typeName<T>());
        return asset;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return get(); }
    std::string address() const { return _place ? _place->address : ""; }
    std::string name() const { return nameIn(address()); }  // without reading the file
    AssetPlace* place() const { return _place; }            // null for an empty reference
    friend bool operator==(const Asset&, const Asset&) = default;

private:
    AssetPlace* _place = nullptr;
};

bool contentExists(const Json& json, FieldReader& reader);  // whether the text names a file; logs when not

template <class T>
struct FieldForm<Asset<T>> {
    static void write(const Asset<T>& asset, Json& json) { json = asset.address(); }
    static bool read(Asset<T>& asset, const Json& json, FieldReader& reader) {
        asset = {};
        if (json.isNull() || (json.isText() && json.asText().empty())) return true;
        if (!contentExists(json, reader)) return false;
        asset = Asset<T>(json.asText());
        return true;
    }
};
