#include "engine/base/scope.h"

#include <algorithm>
#include <utility>

#include "engine/base/attempt.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/scene/scene_updates.h"

static Scope* injecting = nullptr;       // the scope that fills the Inject members of new objects
static std::vector<const char*> making;  // the services under construction, each needed by the one before

static std::string pathTo(const Scope& scope, const char* last) {
    std::string path = "[" + scope.name() + "] ";
    for (const char* name : making) path.append(name).append(" > ");
    return path + last;
}

Scope::Injecting::Injecting(Scope& scope) : _before(injecting) { injecting = &scope; }
Scope::Injecting::~Injecting() { injecting = _before; }

Scope::Scope(std::string name, Scope* parent) : _name(std::move(name)), _parent(parent) {
    (parent ? parent->_children : Game::current()._scopes).push_back(this);
    existing(*this);
}

Scope::~Scope() {
    endAll();
    // Free destroyed scene objects before the services, which they may still use.
    Game::current().sceneUpdates().freeDestroyed();
    for (Scope* child : _children) child->_parent = nullptr;
    while (!_owned.empty()) {
        LivingObject* object = _owned.back();
        _owned.pop_back();
        delete object;
    }
    while (!_made.empty()) {
        Entry* entry = _made.back();
        _made.pop_back();
        if (entry->owned) entry->destroy(entry->object);
    }
    std::erase(_parent ? _parent->_children : Game::current()._scopes, this);
}

// Ends all living objects that this scope and its child scopes own, children first, before any of them is freed.
void Scope::endAll() {
    for (Scope* child : _children) child->endAll();
    // Ending an object may destroy others, which shortens the list.
    for (size_t i = _owned.size(); i-- > 0; i = std::min(i, _owned.size())) _owned[i]->end();
    for (size_t i = _made.size(); i-- > 0;) {
        if (LivingObject* living = _made[i]->living(_made[i]->object); living && _made[i]->owned) living->end();
    }
    end();
}

void Scope::add(Entry entry, bool eager) {
    entry.eager = eager;
    entry.ordered = eager && _keepsOrder;
    _entries.push_back(std::move(entry));
}

void Scope::install(void (*addFeature)(Scope& scope)) {
    const bool keptOrder = std::exchange(_keepsOrder, false);
    addFeature(*this);
    _keepsOrder = keptOrder;
}

// Returns whether later registrations override this service's class or all of its interfaces.
bool Scope::replaced(const Entry& entry) const {
    const auto last = [&](const void* type) -> const Entry* {
        for (size_t i = _entries.size(); i-- > 0;) {
            for (const Key& key : _entries[i].keys) {
                if (key.type == type) return &_entries[i];
            }
        }
        return nullptr;
    };
    if (last(entry.keys[0].type) != &entry) return true;
    for (size_t i = 1; i < entry.keys.size(); ++i) {
        if (entry.keys[i].shared || last(entry.keys[i].type) == &entry) return false;
    }
    return entry.keys.size() > 1;  // the service has interfaces, and all of them have been replaced
}

void Scope::build() {
    _building = true;
    for (size_t i = 0; i < _entries.size(); ++i) {
        Entry& entry = _entries[i];
        if (entry.eager && !entry.object && !replaced(entry)) make(entry);
    }
    _building = false;
    _built = true;
    for (size_t i = 0; i < _entries.size(); ++i) {
        Entry& entry = _entries[i];
        if (!entry.object) continue;
        if (Tickable* tickable = entry.tickable(entry.object)) _tickables.push_back(tickable);
    }
    const auto made = _made;
    for (Entry* entry : made) {
        if (Startable* startable = entry->startable(entry->object)) startable->Start();
    }
}

void* Scope::make(Entry& entry) {
    if (entry.making) throw Error("{} is a circle", pathTo(*this, entry.name));
    struct Step {
        Entry& entry;
        Step(Entry& e) : entry(e) {
            entry.making = true;
            making.push_back(entry.name);
        }
        ~Step() {
            entry.making = false;
            making.pop_back();
        }
    } step(entry);
    const Injecting here(*this);
    entry.object = entry.make();
    if (!entry.object) throw Error("[{}] {} has no constructor without arguments", _name, entry.name);
    _made.push_back(&entry);
    if (_built) {
        if (Tickable* tickable = entry.tickable(entry.object)) _tickables.push_back(tickable);
        if (Startable* startable = entry.startable(entry.object)) startable->Start();
    }
    return entry.object;
}

void* Scope::need(Entry& entry) {
    if (entry.object) return entry.object;
    if (entry.ordered && _building && !entry.making)
        logError("{} is made before its turn; register it above what needs it", pathTo(*this, entry.name));
    return make(entry);
}

void* Scope::find(const void* type, const char* name, bool required) {
    for (Scope* scope = this; scope; scope = scope->_parent) {
        for (size_t i = scope->_entries.size(); i-- > 0;) {
            Entry& entry = scope->_entries[i];
            for (const Key& key : entry.keys) {
                if (key.type == type) return key.cast(scope->need(entry));
            }
        }
    }
    if (required) throw Error("{} is not registered", pathTo(*this, name));
    return nullptr;
}

void Scope::collect(const void* type, void (*take)(void* list, void* service), void* list) {
    if (_parent) _parent->collect(type, take, list);
    for (size_t i = 0; i < _entries.size(); ++i) {
        Entry& entry = _entries[i];
        for (const Key& key : entry.keys) {
            if (key.type == type) take(list, key.cast(need(entry)));
        }
    }
}

void* Scope::inject(const void* type, const char* name) {
    if (!injecting) throw Error("a {} is to be injected into something that no scope makes", name);
    return injecting->find(type, name, true);
}

void Scope::tick() {
    for (size_t i = 0; i < _tickables.size(); ++i) attempt([&] { _tickables[i]->Tick(); }, _name);
    for (size_t i = 0; i < _children.size(); ++i) _children[i]->tick();
}
