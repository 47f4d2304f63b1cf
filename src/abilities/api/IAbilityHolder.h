#pragma once
#include "core/config/ElementId.h"

struct BaseAbility;

// Somebody who has abilities: a collected Wumble.
class IAbilityHolder {
public:
    virtual ElementId Id() const = 0;
    virtual int Level() const = 0;  // the Wumble's level, from 0; -1 while the player does not own the Wumble
    virtual int AbilityCount() const = 0;
    virtual bool IsAbilityUnlocked(int index) const = 0;
    virtual const BaseAbility* GetAbility(int index) const = 0;  // null for an empty slot
    virtual std::string ToString() const { return Id().ToString(); }

protected:
    ~IAbilityHolder() = default;
};

// Returns the number that stands for one ability of one Wumble, in the service and in the save.
constexpr int64_t GetAbilityInstanceId(ElementId holderId, ElementId abilityId) { return Combine(holderId, abilityId); }
constexpr ElementId HolderOfInstance(int64_t instanceId) { return int32_t(instanceId >> 32); }
constexpr ElementId AbilityOfInstance(int64_t instanceId) { return int32_t(instanceId); }
