#pragma once
#include "engine/base/task.h"
#include "engine/data/fields.h"

ENUM(CmpDebugGeography, Disabled, EEA, NotEEA)

// Simulates another region of the world, for testing.
struct CmpDebugSettings {
    CmpDebugGeography DebugGeography = CmpDebugGeography::Disabled;
    std::vector<std::string> TestDeviceHashedIds;
    FIELDS(DebugGeography, TestDeviceHashedIds)
};

struct ConsentError {
    int ErrorCode = 0;
    std::string Message;
};

// The consent management platform, which asks for ad consent where the law requires it. Its tasks return an error or
// nullopt, and may throw.
class IConsentPlatform {
public:
    virtual bool IsKnownAsNotRequired() const = 0;  // true if the last successful Update found no need for consent
    virtual Task<std::optional<ConsentError>> Update(std::optional<CmpDebugSettings> debugSettings) = 0;
    virtual Task<std::optional<ConsentError>> LoadAndShowConsentFormIfRequired() = 0;
    virtual bool IsFormShown() const = 0;

protected:
    ~IConsentPlatform() = default;
};
