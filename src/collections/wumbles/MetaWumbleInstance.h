#pragma once
#include "abilities/api/IAbilityHolder.h"
#include "collections/api/MetaWumbleSettings.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "core/types/EventTypes.h"

class PlayerCurrencies;
struct LTESettings;

// One collectible Wumble, found or not. It is destroyed with its level or mini-game, so panels must hold a Ref to it.
//
// WumbleLevel() counts from 1, and is 0 until the player has enough copies to activate the Wumble. Level(), which
// abilities use, is one lower.
class MetaWumbleInstance : public LivingObject, public IAbilityHolder {
public:
    MetaWumbleInstance(const MetaWumbleData& data, int index, int campaignLevelIndex,
                       const PlayerCurrencies& currencies, Saved<AllMetaWumbleSaveData> campaign);

    const MetaWumbleData& Data;
    const int WumbleDataIndex;  // index among the campaign's Wumbles

    void SetSaveData(Saved<MetaWumbleSaveData> record) { _saveData = std::move(record); }
    void SetEventUnlocked(std::string_view eventId, LTEStates state);
    std::string ToString() const override;

    // A Wumble is always in exactly one of these three states.
    bool IsOwned() const { return WumbleLevel() > 0; }
    bool IsUnowned() const;  // not active yet, but it can be collected
    bool IsLocked() const { return !IsOwned() && !IsUnowned(); }

    bool HasWumble() const { return bool(_saveData); }  // whether the player has ever found a copy
    bool IsMaxLevel() const { return _saveData && _saveData->Level >= Data.MaxLevel; }
    bool IsNewWumble() const { return IsOwned() && _saveData->IsNew; }
    void WumbleSeen();  // marks the Wumble as no longer new
    int WumbleLevel() const { return _saveData ? _saveData->Level : 0; }
    int Amount() const { return _saveData ? _saveData->Amount : 0; }  // copies that have not been used up

    int GetAmountNeededToActivate() const { return IsOwned() ? 0 : Data.AmountToActivate - Amount(); }
    // Returns the 1-based number of the event flag whose reward will activate the Wumble. Returns nullopt if the Wumble
    // is already active, or the event does not give enough copies.
    std::optional<int> FlagThatWakes(const LTESettings& event, int flagsAlreadyCollected) const;

    // These functions describe the next upgrade. At the maximum level, its cost is 0. For an inactive Wumble, the cost
    // in copies is the number needed to activate it.

    int GetNextUpgradeCostMetaWumble() const;
    int GetNextUpgradeCostCurrency() const;
    bool HasEnoughMetaWumblesToUpgrade() const { return Amount() >= GetNextUpgradeCostMetaWumble(); }
    bool HasEnoughCurrencyToUpgrade() const;
    bool CanUpgrade() const;  // whether the Wumble is below its maximum level and the player can afford the upgrade
    int GetMissingMetaWumblesToUpgrade() const;
    int GetMissingCurrencyToUpgrade() const;

    // These functions return the total cost of all upgrades up to a level. Without `fromLevel`, they start from the
    // current level, and return 0 for a Wumble that was never found, unless `ignoreOwnedState` is set.

    int GetTotalUpgradeCostMetaWumbles(int desiredLevel, bool ignoreOwnedState = false) const;
    int GetTotalUpgradeCostCurrency(int desiredLevel) const;
    int GetTotalUpgradeCostMetaWumbles(int fromLevel, int toLevel) const;
    int GetTotalUpgradeCostCurrency(int fromLevel, int toLevel) const;

    bool CanBeUpgradedTo(int desiredLevel) const;

    // Call these functions only if the Wumble has save data. AddMetaWumbles also activates the Wumble once it has
    // `AmountToActivate` copies, which are then used up.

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
