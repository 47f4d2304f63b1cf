#include "engine/base/callback.h"

#include <algorithm>
#include <cstring>

bool AnyCallback::equals(const AnyCallback& other) const {
    return _invoke == other._invoke && _owner == other._owner &&
           !std::memcmp(_capture, other._capture, sizeof _capture);
}

void Listeners::add(const AnyCallback& listener) {
    if (std::ranges::find(_listeners, listener) != _listeners.end()) return;
    if (_calling) {
        _grewDuringCall = true;
    } else if (_listeners.size() == _listeners.capacity()) {
        closeGaps();
    }
    _listeners.push_back(listener);
}

void Listeners::closeGaps() {
    std::erase_if(_listeners, [](const AnyCallback& each) { return !each; });
    _grewDuringCall = false;
}

void Listeners::remove(const AnyCallback& listener) {
    const auto found = std::ranges::find(_listeners, listener);
    if (found != _listeners.end()) *found = {};
}

void Listeners::clear() { std::ranges::fill(_listeners, AnyCallback()); }

bool Listeners::empty() const {
    return std::ranges::none_of(_listeners, [](const AnyCallback& each) { return bool(each); });
}
