#pragma once
#include "abilities/api/IAbilityHolder.h"
#include "collections/api/MetaWumbleSettings.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "core/types/EventTypes.h"

class PlayerCurrencies;
struct LTESettings;

// One Wumble, which the player owns or has yet to find. It is destroyed with its level or mini-game, so panels hold a
// Ref to it.
//
// A Wumble's level counts from 1, and is 0 until the Wumble has the copies that make it active. But `Level`, which
// abilities use, counts from 0.
class MetaWumbleInstance : public LivingObject, public IAbilityHolder {
public:
    MetaWumbleInstance(const MetaWumbleData& data, int index, int campaignLevelIndex,
                       const PlayerCurrencies& currencies, Saved<AllMetaWumbleSaveData> campaign);

    const MetaWumbleData& Data;
    const int WumbleDataIndex;  // its place among the campaign's Wumbles

    void SetSaveData(Saved<MetaWumbleSaveData> record) { _saveData = std::move(record); }
    void SetEventUnlocked(std::string_view eventId, LTEStates state);
    std::string ToString() const override;

    // Each Wumble is in one of these three states.
    bool IsOwned() const { return WumbleLevel() > 0; }
    bool IsUnowned() const;  // not active yet, but it can be collected
    bool IsLocked() const { return !IsOwned() && !IsUnowned(); }

    bool HasWumble() const { return bool(_saveData); }  // whether the player has ever found a copy
    bool IsMaxLevel() const { return _saveData && _saveData->Level >= Data.MaxLevel; }
    bool IsNewWumble() const { return IsOwned() && _saveData->IsNew; }
    void WumbleSeen();  // marks the Wumble as no longer new
    int WumbleLevel() const { return _saveData ? _saveData->Level : 0; }
    int Amount() const { return _saveData ? _saveData->Amount : 0; }  // spare copies

    int GetAmountNeededToActivate() const { return IsOwned() ? 0 : Data.AmountToActivate - Amount(); }
    // Returns the number of the flag at which the event's copies make the Wumble active. Returns nothing if the Wumble
    // is active already, or if the copies do not suffice.
    std::optional<int> FlagThatWakes(const LTESettings& event, int flagsAlreadyCollected) const;

    // These functions are about the next upgrade, which costs 0 at the highest level. For a Wumble that is not active
    // yet, the copies are those that activate it.
    int GetNextUpgradeCostMetaWumble() const;
    int GetNextUpgradeCostCurrency() const;
    bool HasEnoughMetaWumblesToUpgrade() const { return Amount() >= GetNextUpgradeCostMetaWumble(); }
    bool HasEnoughCurrencyToUpgrade() const;
    bool CanUpgrade() const;  // whether the Wumble is below its highest level and the player can pay
    int GetMissingMetaWumblesToUpgrade() const;
    int GetMissingCurrencyToUpgrade() const;

    // These functions return what all upgrades up to a level cost together. Without `fromLevel`, they count from the
    // present level, and return 0 for a Wumble that was never found, unless `ignoreOwnedState` is set.
    int GetTotalUpgradeCostMetaWumbles(int desiredLevel, bool ignoreOwnedState = false) const;
    int GetTotalUpgradeCostCurrency(int desiredLevel) const;
    int GetTotalUpgradeCostMetaWumbles(int fromLevel, int toLevel) const;
    int GetTotalUpgradeCostCurrency(int fromLevel, int toLevel) const;

    bool CanBeUpgradedTo(int desiredLevel) const;

    // Call these functions only for a Wumble with a record in the save. AddMetaWumbles also makes the Wumble active
    // once it has `AmountToActivate` copies, and spends these copies.
    void AddMetaWumbles(int amount);
    bool IncreaseWumbleLevel();

    ElementId Id() const override { return Data.Id; }
    int Level() const override { return WumbleLevel() - 1; }
    int AbilityCount() const override { return int(Data.Abilities.size()); }
    bool IsAbilityUnlocked(int index) const override { return Level() >= Data.Abilities.at(index).UnlockLevel; }
    const BaseAbility* GetAbility(int index) const override { return Data.Abilities.at(index).Ability.get(); }

private:
    const PlayerCurrencies& _currencies;
    const int _campaignLevelIndex;
    const Saved<AllMetaWumbleSaveData> _campaign;
    Saved<MetaWumbleSaveData> _saveData;  // empty until the first copy is found
    bool _isEventUnlocked = false;
};
