#pragma once
#include "core/config/ElementId.h"

struct BaseAbility;

// A collectable Wumble and its abilities.
class IAbilityHolder {
public:
    virtual ElementId Id() const = 0;
    virtual int Level() const = 0;  // the Wumble's level, from 0; -1 if the player does not own the Wumble
    virtual int AbilityCount() const = 0;
    virtual bool IsAbilityUnlocked(int index) const = 0;
    virtual const BaseAbility* GetAbility(int index) const = 0;  // null for an empty slot
    virtual std::string ToString() const { return Id().ToString(); }

protected:
    ~IAbilityHolder() = default;
};

// Returns the ID of one Wumble's instance of an ability. The save uses it as a key.
constexpr int64_t GetAbilityInstanceId(ElementId holderId, ElementId abilityId) { return Combine(holderId, abilityId); }
constexpr ElementId HolderOfInstance(int64_t instanceId) { return int32_t(instanceId >> 32); }
constexpr ElementId AbilityOfInstance(int64_t instanceId) { return int32_t(instanceId); }
