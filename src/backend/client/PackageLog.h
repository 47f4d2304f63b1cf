#pragma once
#include "engine/base/log.h"
#include "engine/base/ref.h"

// The backend client says what it does, step by step, and which of its classes does it:
//     Log(*this, "Initialising.");       [Nolberg.PlayFab.ServerService] Initialising.

void LogAs(LogLevel level, const char* className, const std::string& text, SourcePlace place = SourcePlace::here());

template <class Caller, class... Args>
void Log(const Caller&, PlacedText text, const Args&... args) {
    LogAs(LogLevel::Info, typeName<Caller>(), format(text.text, args...), text.place);
}
template <class Caller, class... Args>
void LogWarning(const Caller&, PlacedText text, const Args&... args) {
    LogAs(LogLevel::Warning, typeName<Caller>(), format(text.text, args...), text.place);
}
template <class Caller, class... Args>
void LogError(const Caller&, PlacedText text, const Args&... args) {
    LogAs(LogLevel::Error, typeName<Caller>(), format(text.text, args...), text.place);
}
