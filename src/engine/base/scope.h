#pragma once
#include <deque>
#include <string>

#include "engine/base/living_object.h"

// A service can implement these interfaces to be called by its scope.

class Startable {
public:
    virtual void Start() = 0;  // called once, when all eager services of the scope exist

protected:
    ~Startable() = default;
};
class Tickable {
public:
    virtual void Tick() = 0;  // called every frame; eager services tick in registration order

protected:
    ~Tickable() = default;
};

// Marks an interface that several services of a scope can implement; see Scope::all.
template <class Interface>
class Many;

// A dependency-injection container that creates and owns services. A service declares its dependencies as Inject
// members. The scope looks for them among its own services first, then in its parent. All services that a scope has
// created end together, and are destroyed in reverse order of creation.
//
//     scope.eager<TimeService, ITimeService>();   // found by either type; created by build() in registration order,
//                                                 // or earlier if another service needs it
//     scope.service<StoreService>();              // created on first use
//     scope.existing<CameraController>(camera);
//
// The last registration of a type wins, so a test registers its fake after the real service. A service whose interfaces
// have all been replaced is only created if something requests its concrete class.
class Scope : public LivingObject {
public:
    explicit Scope(std::string name, Scope* parent = nullptr);
    ~Scope() override;

    template <class T, class... Interfaces>
    void eager() {
        add(entryFor<T, Interfaces...>(), true);
    }
    template <class T, class... Interfaces>
    void service() {
        add(entryFor<T, Interfaces...>(), false);
    }
    template <class T, class... Interfaces>
    void existing(T& object) {
        Entry entry = entryFor<T, Interfaces...>();
        entry.object = &object;
        entry.owned = false;
        add(static_cast<Entry&&>(entry), false);
    }

    // Eager services that are registered after this call must be created in registration order: build() logs an error
    // if another service injects one of them before its turn.
    void keepOrder() { _keepsOrder = true; }
    // Calls a function that registers the services of a feature: scope.install(InstallOffers). These services may be
    // created in any order, even after keepOrder().
    void install(void (*addFeature)(Scope& scope));

    void build();
    bool building() const { return _building; }  // whether build() is creating the eager services
    bool built() const { return _built; }

    template <class T>
    T& get() {
        return *static_cast<T*>(find(typeKey<T>, typeName<T>(), true));
    }
    template <class T>
    T* find() {
        return static_cast<T*>(find(typeKey<T>, typeName<T>(), false));
    }
    // Returns all services registered with Many<T>: the parent's first, then those of this scope in registration order.
    template <class T>
    std::vector<T*> all() {
        std::vector<T*> services;
        collect(
            typeKey<Many<T>>,
            [](void* list, void* service) { static_cast<std::vector<T*>*>(list)->push_back(static_cast<T*>(service)); },
            &services);
        return services;
    }

    const std::string& name() const { return _name; }
    Scope* parent() const { return _parent; }
    void tick();

    // Takes ownership of an object, which is destroyed together with the scope.
    void own(LivingObject* object) { _owned.push_back(object); }
    void disown(LivingObject* object) { std::erase(_owned, object); }

    // While an Injecting exists, the Inject members of objects under construction get their services from its scope.
    class Injecting {
    public:
        explicit Injecting(Scope& scope);
        ~Injecting();

    private:
        Scope* _before;
    };

private:
    template <class T>
    friend class Inject;
    template <class T>
    static constexpr char typeKeyPlace = 0;
    template <class T>
    static constexpr const void* typeKey = &typeKeyPlace<T>;
    template <class T>
    struct Interface {
        using Type = T;
        static constexpr bool shared = false;
    };
    template <class T>
    struct Interface<Many<T>> {
        using Type = T;
        static constexpr bool shared = true;
    };

    struct Key {
        const void* type;
        bool shared;
        void* (*cast)(void* object);
    };
    struct Entry {
        const char* name;
        std::vector<Key> keys;
        void* (*make)();
        void (*destroy)(void* object);
        LivingObject* (*living)(void* object);
        Startable* (*startable)(void* object);
        Tickable* (*tickable)(void* object);
        void* object = nullptr;
        bool owned = true, eager = false, ordered = false, making = false;
    };
    template <class T, class As>
    static Key keyFor() {
        return {typeKey<As>, Interface<As>::shared, [](void* object) -> void* {
                    return static_cast<typename Interface<As>::Type*>(static_cast<T*>(object));
                }};
    }
    template <class T, class Base>
    static Base* baseOf(void* object) {
        if constexpr (std::is_base_of_v<Base, T>) return static_cast<T*>(object);
        return nullptr;
    }
    template <class T, class... Interfaces>
    static Entry entryFor() {
        return {typeName<T>(),
                {keyFor<T, T>(), keyFor<T, Interfaces>()...},
                []() -> void* {
                    if constexpr (std::is_default_constructible_v<T>) return new T;
                    return nullptr;
                },
                [](void* object) { delete static_cast<T*>(object); },
                baseOf<T, LivingObject>,
                baseOf<T, Startable>,
                baseOf<T, Tickable>};
    }

    void endAll();
    void add(Entry entry, bool eager);
    void* find(const void* type, const char* name, bool required);
    void collect(const void* type, void (*take)(void* list, void* service), void* list);
    void* make(Entry& entry);
    void* need(Entry& entry);
    bool replaced(const Entry& entry) const;
    static void* inject(const void* type, const char* name);

    std::string _name;
    Scope* _parent;
    std::deque<Entry> _entries;  // in the order of registration
    std::vector<Entry*> _made;   // in order of creation
    std::vector<LivingObject*> _owned;
    std::vector<Scope*> _children;
    std::vector<Tickable*> _tickables;
    bool _keepsOrder = false, _building = false, _built = false;
};

// An injected dependency, declared as a class member. A forward declaration of the service is enough:
//     Inject<Backend> _backend;
template <class T>
class Inject {
public:
    Inject() : _service(static_cast<T*>(Scope::inject(Scope::typeKey<T>, typeName<T>()))) {}
    T* operator->() const { return _service; }
    T& operator*() const { return *_service; }
    T* get() const { return _service; }

private:
    T* _service;
};
