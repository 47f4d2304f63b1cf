#pragma once
#include "engine/base/log.h"
#include "engine/base/ref.h"

// The backend client says what it does, step by step, and which of its classes does it:
//     Log(*this, "Initialising.");       [Nolberg.PlayFab.ServerService] Initialising.

void LogAs(LogLevel level, const char* package, const char* className, const std::string& text,
           SourceLocation location = SourceLocation::here());

// Returns the name of the package that the log shows for a class. Classes outside the client set it as `LogPackage`.
template <class Caller>
const char* LogPackageOf() {
    if constexpr (requires { Caller::LogPackage; }) return Caller::LogPackage;
    return "PlayFab";
}

template <class Caller, class... Args>
void Log(const Caller&, LocatedText text, const Args&... args) {
    LogAs(LogLevel::Info, LogPackageOf<Caller>(), typeName<Caller>(), format(text.text, args...), text.place);
}
template <class Caller, class... Args>
void LogWarning(const Caller&, LocatedText text, const Args&... args) {
    LogAs(LogLevel::Warning, LogPackageOf<Caller>(), typeName<Caller>(), format(text.text, args...), text.place);
}
template <class Caller, class... Args>
void LogError(const Caller&, LocatedText text, const Args&... args) {
    LogAs(LogLevel::Error, LogPackageOf<Caller>(), typeName<Caller>(), format(text.text, args...), text.place);
}
