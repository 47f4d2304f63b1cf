#pragma once

// Base class of settings that each campaign or event can override: struct ChestSettings : AssetObject, IDynamicConfig
class IDynamicConfig {
public:
    virtual void PreLoad() {}  // preloads assets that the settings refer to, before a level is built

protected:
    ~IDynamicConfig() = default;
};
