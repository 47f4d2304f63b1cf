#pragma once
#include "engine/base/scope.h"

struct ProgramOptions;

// Identifies this device, with the same text at every start. As the player's account depends on it, it is kept in a
// file of its own and not among the data that the player can delete.
class DeviceId : public Living {
public:
    DeviceId();
    const std::string& Text() const { return _text; }

private:
    void Keep();

    Inject<ProgramOptions> _options;
    std::string _text;
};
