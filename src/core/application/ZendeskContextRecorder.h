#pragma once
#include <string>
#include <vector>

#include "core/time/DateTime.h"
#include "engine/base/game.h"

struct ZendeskContext {
    std::string Message;
    DateTime Time;
};

// Remembers what happened in this run, for the tickets that players send to the support.
class ZendeskContextRecorder {
public:
    static inline PerGame<std::vector<ZendeskContext>> Contexts;  // oldest first

    static void AddContext(std::string message);
};
