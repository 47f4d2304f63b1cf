#pragma once
#include "core/application/ServiceUtilities.h"

// Refers to a service of the level or mini-game that runs at the moment. Panels and root services use it, as they
// outlive levels and mini-games. It is declared like an Inject, and is empty while there is no such service.
//     InjectFromLevel<WorkerFactory> _workerFactory;
//     if (_workerFactory) Show(_workerFactory->GetNextWorkerCost());
template <class T>
class InjectFromLevel {
public:
    T* get() const {
        Scope* scope = ServiceUtilities::Current().get();
        if (!scope || scope->building()) return nullptr;  // asking now would make the service before its turn
        if (_foundIn != scope) {
            _service = scope->find<T>();
            if (_service || scope->built()) _foundIn = scope;  // otherwise the service may still be registered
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
