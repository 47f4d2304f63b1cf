#include "abilities/api/AbilityResult.h"

#include <utility>

void AbilityResult::AddResolver(const Callback<AbilityResult&>& resolver) {
    if (_isResolved) return resolver(*this);
    _resolvers.push_back(resolver);
}

void AbilityResult::AddOnMarkComplete(const Callback<>& onComplete) {
    if (_isResolved) return onComplete();
    _onMarkComplete.push_back(onComplete);
}

void AbilityResult::Resolve() {
    if (_isResolved || ResolveToken.cancelled()) return;
    _isResolved = true;
    const auto resolvers = std::exchange(_resolvers, {});
    const auto completions = std::exchange(_onMarkComplete, {});
    for (const auto& resolver : resolvers) resolver(*this);
    for (const auto& complete : completions) complete();
}
