#pragma once
#include "engine/base/scope.h"

struct ProgramOptions;

// Identifies this device, with the same text at every start. The player's account depends on this id. So it lies in a
// file of its own, not among the data that the player can delete.
class DeviceId : public LivingObject {
public:
    DeviceId();
    const std::string& Text() const { return _text; }

private:
    void Keep();

    Inject<ProgramOptions> _options;
    std::string _text;
};
