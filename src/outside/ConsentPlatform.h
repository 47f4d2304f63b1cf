#pragma once
#include "engine/base/task.h"
#include "engine/data/fields.h"

ENUM(CmpDebugGeography, Disabled, EEA, NotEEA)

// Lets testers pretend to be in another part of the world.
struct CmpDebugSettings {
    CmpDebugGeography DebugGeography = CmpDebugGeography::Disabled;
    std::vector<std::string> TestDeviceHashedIds;
    FIELDS(DebugGeography, TestDeviceHashedIds)
};

struct ConsentError {
    int ErrorCode = 0;
    std::string Message;
};

// Asks for consent to advertising where the law wants that. Its tasks return an error or nothing, and may throw.
class IConsentPlatform {
public:
    virtual bool IsKnownAsNotRequired() const = 0;  // true if the last successful Update found no need for consent
    virtual Task<std::optional<ConsentError>> Update(std::optional<CmpDebugSettings> debugSettings) = 0;
    virtual Task<std::optional<ConsentError>> LoadAndShowConsentFormIfRequired() = 0;
    virtual bool IsFormShown() const = 0;

protected:
    ~IConsentPlatform() = default;
};
