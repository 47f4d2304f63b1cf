#include "outside/SimulatedFaults.h"

#include "engine/base/error.h"

bool SimulatedFaults::Works(std::string_view operation) const {
    const auto fault = Of.find(operation);
    if (fault != Of.end() && fault->second == Throws) throw Error("{} broke off", operation);
    return fault == Of.end();
}

Task<bool> SimulatedFaults::Answers(std::string operation) {
    co_await until([&] { return !Of.contains(operation) || Of.at(operation) != Silent; });
    co_return Works(operation);
}
