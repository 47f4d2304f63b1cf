#include <algorithm>

#include "abilities/api/IAbilityService.h"
#include "collections/api/IMetaWumblePresenceService.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/api/MetaWumbleRewards.h"
#include "collections/wumbles/MetaWumbleService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "debug/console/BaseDebugOptions.h"
#include "debug/pages/collections/MetaWumblePrintout.h"
#include "rewards/api/RewardScreenMessages.h"

// Debug page that grants, levels up and removes Wumbles in the current campaign, and shows their unlock and reveal
// screens.
class MetaWumbleDebugs : public BaseDebugOptions {
public:
    MetaWumbleDebugs() {
        category("Meta Wumble Options");
        field("AllMetaWumblesLevel", _allLevel).range(1, 20);
        button("ResetMetaWumbleBackFill", [this] {
            _playerDataService->MainSection<AllMetaWumbleSaveData>()->BackFillApplied = false;
            publish(SaveGameEvent());
        });
        button("UnlockAllMetaWumbles", &MetaWumbleDebugs::UnlockAll);
        button("RemoveAllMetaWumbles", [this] {
            Remove(_all.All());
            publish(SaveGameEvent());
        });
        button("GiveMetaWumbles", [this] {
            if (const auto* wumble = Selected()) publish(GrantMetaWumbleEvent{"", {{wumble->Id(), _amountToGrant}}});
        });
        button("RemoveMetaWumble", [this] {
            if (auto* wumble = Selected()) Remove({wumble});
        });
        button("PreviousItem", [this] { _all.Step(-1); });
        value("SelectedItem", [this] { return _all.Numbered(); });
        value("SelectedAmount", [this] { return SelectedRecord() ? SelectedRecord()->Amount : -1; });
        field("AmountToGrant", _amountToGrant);
        field(
            "SelectedLevel", [this] { return SelectedRecord() ? SelectedRecord()->Level : -1; },
            &MetaWumbleDebugs::SetSelectedLevel);
        button("NextItem", [this] { _all.Step(1); });
        button("PrintAllMetaWumbleData", [this] {
            for (const MetaWumbleInstance* wumble : _all.All()) DescribeMetaWumble(wumble->Data).print();
        });
        button("ShowUnlockUIForThisWumble", &MetaWumbleDebugs::ShowUnlock);
        button("ShowRevealUIForThisWumble", &MetaWumbleDebugs::ShowReveal);
    }

private:
    static constexpr int CopiesOfEach = 100;

    MetaWumbleInstance* Selected() const { return _all.Selected().value_or(nullptr); }
    Records<MetaWumbleSaveData>& AllRecords() const {
        return _wumbles->GetCampaignData()->AllMetaWumbleSaveData->SaveDataList;
    }
    MetaWumbleSaveData* SelectedRecord() const { return Selected() ? RecordOf(*Selected()) : nullptr; }

    MetaWumbleSaveData* RecordOf(const MetaWumbleInstance& wumble) const {
        for (const Record<MetaWumbleSaveData>& record : AllRecords()) {
            if (record->ID == wumble.Id()) return record.get();
        }
        return nullptr;
    }

    void SetSelectedLevel(int level) {
        if (!SelectedRecord()) return;
        SelectedRecord()->Level = std::clamp(level, 0, Selected()->Data.MaxLevel);
        publish(MetaWumblesUpdatedEvent());
    }

    void UnlockAll() {
        GrantMetaWumbleEvent grant;
        for (const MetaWumbleInstance* wumble : _all.All()) {
            if (!wumble->HasWumble()) grant.AllMetaWumblesToGrant.push_back({wumble->Id(), CopiesOfEach});
        }
        publish(grant);
        for (const MetaWumbleInstance* wumble : _all.All()) {
            const int level = std::min(wumble->Data.MaxLevel, _allLevel);
            MetaWumbleSaveData* record = RecordOf(*wumble);
            if (!record || record->Level == level) continue;
            record->Level = level;
            publish(MetaWumbleUpgradedEvent{wumble->Id(), level});
        }
        TellOfChanges();
        publish(SaveGameEvent{.Source = "Debug All Wumble Upgrade"});
    }

    void Remove(const std::vector<MetaWumbleInstance*>& wumbles) {
        for (MetaWumbleInstance* wumble : wumbles) {
            if (!std::erase_if(AllRecords(), [&](const auto& record) { return record->ID == wumble->Id(); })) continue;
            _abilityService->DeactivateHolder(*wumble);
            _presence->RemoveMetaWumble(wumble->Id());
            wumble->SetSaveData({});
        }
        TellOfChanges();
    }

    static void TellOfChanges() {
        publish(MetaWumblesUpdatedEvent());
        publish(MetaWumblesStatesUpdatedEvent());
    }

    void ShowUnlock() {
        if (!Selected()) return;
        const auto results = MakeResults<RewardMetaWumbleUnlockResults>(std::make_shared<RewardMetaWumbleUnlock>());
        results->ShowLevelUnlocked = true;
        results->levelUnlocked = _campaignProgress->CurrentLevelIndex() + 2;
        results->WumbleID = Selected()->Id();
        publish(UIShowMultiRewardPopupEvent{.AllResults = {results}});
    }

    void ShowReveal() {
        if (!Selected()) return;
        const auto results =
            MakeResults<RewardMetaWumbleActivationResults>(std::make_shared<RewardMetaWumbleActivation>());
        results->MetaWumbleActivated = Selected()->Id();
        publish(UIShowMultiRewardPopupEvent{.AllResults = {results}});
    }

    Inject<MetaWumbleService> _wumbles;
    Inject<IAbilityService> _abilityService;
    Inject<IMetaWumblePresenceService> _presence;
    ListCursor<MetaWumbleInstance*> _all{[this] { return _wumbles->GetAllWumbleInstances(); },
                                         [](const MetaWumbleInstance* wumble) { return wumble->ToString(); }};
    int _amountToGrant = 1, _allLevel = 1;
};
DEBUG_PAGE(MetaWumbleDebugs, Level)
