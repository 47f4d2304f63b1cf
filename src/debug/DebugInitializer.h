#pragma once
#include "engine/base/task.h"

// Sets the console for testers up once the save is there and allows it. There is no console yet.
class DebugInitializer : public Living {
public:
    Task<> Start() { co_return; }
};
