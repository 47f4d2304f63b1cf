#pragma once
#include "abilities/api/IAbilityHolder.h"
#include "collections/api/MetaWumbleSettings.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "core/types/EventTypes.h"

class PlayerCurrencies;
struct LTESettings;

// One Wumble as the player has it, or has yet to find it. It ends with its level or mini-game: panels hold a Ref.
//
// A Wumble's level counts from 1, and is 0 until it has the copies that make it active. As a holder of abilities it
// counts from 0.
class MetaWumbleInstance : public Living, public IAbilityHolder {
public:
    MetaWumbleInstance(const MetaWumbleData& data, int index, int campaignLevelIndex,
                       const PlayerCurrencies& currencies, Saved<AllMetaWumbleSaveData> campaign);

    const MetaWumbleData& Data;
    const int WumbleDataIndex;  // its place among the campaign's Wumbles

    void SetSaveData(Saved<MetaWumbleSaveData> record) { _saveData = std::move(record); }
    void SetEventUnlocked(std::string_view eventId, LTEStates state);
    std::string ToString() const override;

    // Each is in one of these three states.
    bool IsOwned() const { return WumbleLevel() > 0; }
    bool IsUnowned() const;  // it can be collected
    bool IsLocked() const { return !IsOwned() && !IsUnowned(); }

    bool HasWumble() const { return bool(_saveData); }  // a copy was found, at some time
    bool IsMaxLevel() const { return _saveData && _saveData->Level >= Data.MaxLevel; }
    bool IsNewWumble() const { return IsOwned() && _saveData->IsNew; }
    void WumbleSeen();  // it is new no more
    int WumbleLevel() const { return _saveData ? _saveData->Level : 0; }
    int Amount() const { return _saveData ? _saveData->Amount : 0; }  // spare copies

    // The next step. At the top level it costs nothing.
    int GetAmountNeededToActivate() const { return IsOwned() ? 0 : Data.AmountToActivate - Amount(); }
    // The flag at which an event's copies make it active; none for one that is, and if they do not suffice.
    std::optional<int> FlagThatWakes(const LTESettings& event, int flagsAlreadyCollected) const;
    int GetNextUpgradeCostMetaWumble() const;
    int GetNextUpgradeCostCurrency() const;
    bool HasEnoughMetaWumblesToUpgrade() const { return Amount() >= GetNextUpgradeCostMetaWumble(); }
    bool HasEnoughCurrencyToUpgrade() const;
    bool CanUpgrade() const;  // there is a next step, and the player has all that it takes
    int GetMissingMetaWumblesToUpgrade() const;
    int GetMissingCurrencyToUpgrade() const;

    // Several steps: from where it is, or between two levels. One that was never found costs nothing, unless that is
    // to be ignored.
    int GetTotalUpgradeCostMetaWumbles(int desiredLevel, bool ignoreOwnedState = false) const;
    int GetTotalUpgradeCostCurrency(int desiredLevel) const;
    int GetTotalUpgradeCostMetaWumbles(int fromLevel, int toLevel) const;
    int GetTotalUpgradeCostCurrency(int fromLevel, int toLevel) const;
    bool CanBeUpgradedTo(int desiredLevel) const;

    // For one that has a record. With enough copies it becomes active, and spends them on that.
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
    Saved<MetaWumbleSaveData> _saveData;  // none before its first copy
    bool _isEventUnlocked = false;
};
