#pragma once

// Settings of which each campaign or event can have its own: struct ChestSettings : AssetObject, IDynamicConfig
class IDynamicConfig {
public:
    virtual void PreLoad() {}  // prepares what the settings refer to, before a level is built

protected:
    ~IDynamicConfig() = default;
};
