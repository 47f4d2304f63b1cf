#pragma once
#include "engine/base/scope.h"

struct ProgramOptions;

// The persistent ID of this device. The player's account depends on it, so it has its own file, separate from the data
// that the player can delete.
class DeviceId : public LivingObject {
public:
    DeviceId();
    const std::string& Text() const { return _text; }

private:
    void Keep();

    Inject<ProgramOptions> _options;
    std::string _text;
};
