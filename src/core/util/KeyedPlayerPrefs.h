#pragma once
#include <string_view>

#include "engine/base/scope.h"

class Preferences;

// Stores integers by key.
class IKeyedData {
public:
    virtual int ReadKeyedInt(std::string_view key, int defaultValue) = 0;
    virtual bool WriteKey(std::string_view key, int value) = 0;  // returns whether it was stored

protected:
    ~IKeyedData() = default;
};

// Stores the integers in the preferences of this device.
class KeyedPlayerPrefs : public LivingObject, public IKeyedData {
public:
    int ReadKeyedInt(std::string_view key, int defaultValue) override;
    bool WriteKey(std::string_view key, int value) override;

private:
    Inject<Preferences> _preferences;
};
