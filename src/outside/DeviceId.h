#pragma once
#include "engine/base/scope.h"

struct ProgramOptions;

// Tells this device from others, at every start the same. The player's account hangs on it, so it lies in the data
// folder by itself and not among what the player can wipe.
class DeviceId : public Living {
public:
    DeviceId();
    const std::string& Text() const { return _text; }

private:
    void Keep();

    Inject<ProgramOptions> _options;
    std::string _text;
};
