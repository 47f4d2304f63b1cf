#pragma once
#include <string>
#include <vector>

#include "core/time/DateTime.h"
#include "engine/base/game.h"

struct ZendeskContext {
    std::string Message;
    DateTime Time;
};

// Records what happened in this session, for the support tickets that players send.
class ZendeskContextRecorder {
public:
    static inline PerGame<std::vector<ZendeskContext>> Contexts;  // oldest first

    static void AddContext(std::string message);
};
