#pragma once
#include "core/application/ServiceUtilities.h"

// References a service of the current level or mini-game. Panels and root services use it, because they outlive levels
// and mini-games. Declare it like an Inject. It is empty while there is no such service, and while the services of a
// new level or mini-game are being created.
//     InjectFromLevel<WorkerFactory> _workerFactory;
//     if (_workerFactory) Show(_workerFactory->GetNextWorkerCost());
template <class T>
class InjectFromLevel {
public:
    T* get() const {
        Scope* scope = ServiceUtilities::Current().get();
        if (!scope || scope->building()) return nullptr;  // a lookup now would create the service too early
        if (_foundIn != scope) {
            _service = scope->find<T>();
            if (_service || scope->built()) _foundIn = scope;  // otherwise the service may be registered later
        }
        return _service;
    }
    explicit operator bool() const { return get(); }
    T* operator->() const {
        T* service = get();
        if (!service) throwEmptyReference(typeName<T>());
        return service;
    }
    T& operator*() const { return *operator->(); }

private:
    mutable T* _service = nullptr;
    mutable Ref<Scope> _foundIn;
};
