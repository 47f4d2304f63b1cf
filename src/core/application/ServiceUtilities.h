#pragma once
#include "engine/base/scope.h"

// A service locator for code without dependency injection, such as assets. Finds services of the current level or
// mini-game first, then those of the application.
class ServiceUtilities {
public:
    static void SetupRootProvider(Scope& scope) { _rootScope = &scope; }
    static void SetupScopedProvider(Scope& scope) { _gameScope = &scope; }

    template <class T>
    static T& GetServiceItem() {
        return Current()->template get<T>();
    }
    template <class T>
    static T* TryGetServiceItem() {  // null if there is none
        const Ref<Scope>& scope = Current();
        return scope ? scope->template find<T>() : nullptr;
    }

private:
    template <class T>
    friend class InjectFromLevel;
    static const Ref<Scope>& Current() { return *_gameScope ? *_gameScope : *_rootScope; }
    static inline PerGame<Ref<Scope>> _rootScope, _gameScope;  // empty once the scope has ended
};
