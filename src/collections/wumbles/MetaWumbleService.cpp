#include "collections/wumbles/MetaWumbleService.h"

#include <algorithm>
#include <tuple>

#include "abilities/api/AbilityMessages.h"
#include "collections/api/MetaWumbleMessages.h"
#include "collections/wumbles/WumbleBackFill.h"
#include "core/application/InjectFromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveHolds.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/unlocks/SystemsUpdatedEvent.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "events/api/ILTEService.h"
#include "events/api/LTEMessages.h"
#include "presentation/assets/AddressableFactory.h"
#include "presentation/visuals/CharacterVisuals.h"
#include "rewards/chests/UnseenRewards.h"
#include "rewards/granting/IRewardGrantingService.h"

template <class Test>
static std::vector<MetaWumbleInstance*> WumblesWhere(std::vector<MetaWumbleInstance*> wumbles, Test test) {
    std::erase_if(wumbles, [&](const MetaWumbleInstance* wumble) { return !(wumble->*test)(); });
    return wumbles;
}

MetaWumbleInstance* MetaWumbleCampaignDataInstance::Find(ElementId id) const {
    const auto found = std::ranges::find(AllMetaWumbleInstances, id, &MetaWumbleInstance::Id);
    return found == AllMetaWumbleInstances.end() ? nullptr : found->get();
}

MetaWumbleService::MetaWumbleService() {
    on([this](const SaveDataLoadedEvent&) { Load(); });
    on(&MetaWumbleService::Grant);
    on(&MetaWumbleService::OnLTEStateUpdated);
    on(&MetaWumbleService::Upgrade);
}

void MetaWumbleService::Load() {
    if (const ILTEService* events = _scope->find<ILTEService>()) {
        _lastEventState = events->LTEState();
        _lastEventId = events->GetActiveLTECalendar().LTEID;
    }
    RegisterCampaign(ConfigService::DEFAULT_ID, _playerDataService->MainSection<AllMetaWumbleSaveData>());
    if (const auto event = _playerDataService->Section<ActiveLTEData>())
        RegisterCampaign(_activeCampaign->Id(), event->LTECampaignData->AllMetaWumbleSaveData);
    PreLoadAssets();
    OpenMagicChests();
    publish(MetaWumblesUpdatedEvent());
    publish(MetaWumblesStatesUpdatedEvent());
}

void MetaWumbleService::RegisterCampaign(const std::string& id, Saved<AllMetaWumbleSaveData> saveData) {
    if (FindCampaign(id)) return;
    _campaigns.push_back({id, saveData, _configService->GetDynamicConfigOrEmpty<MetaWumbleSettings>(id), {}});
    MetaWumbleCampaignDataInstance& campaign = _campaigns.back();
    auto& wumbles = campaign.AllMetaWumbleInstances;
    const int levelIndex = id == ConfigService::DEFAULT_ID ? _campaignProgress->CurrentMainLevelIndex()
                                                           : _campaignProgress->CurrentLevelIndex();
    for (const Asset<MetaWumbleData>& data : campaign.MetaWumbleSettings.AllMetaWumbles) {
        if (!data) continue;
        if (campaign.Find(data->Id)) {
            logError("Key Was already added {} {}", data.name(), data->Id.ToString());
            continue;
        }
        wumbles.push_back(
            std::make_unique<MetaWumbleInstance>(*data, int(wumbles.size()), levelIndex, *_playerCurrencies, saveData));
        wumbles.back()->SetEventUnlocked(_lastEventId, _lastEventState);
    }
    for (const Record<MetaWumbleSaveData>& record : saveData->SaveDataList) {
        MetaWumbleInstance* wumble = campaign.Find(record->ID);
        if (!wumble) continue;
        wumble->SetSaveData(record);
        wumble->AddMetaWumbles(0);  // activates the Wumble if the required number of copies has been lowered
    }
}

void MetaWumbleService::PreLoadAssets() const {
    for (const MetaWumbleInstance* wumble : GetAllWumbleInstances()) {
        if (!wumble->IsLocked()) AddressableFactory::PreLoadAsset(wumble->Data.CharacterVisualElement().CharacterModel);
    }
}

const MetaWumbleCampaignDataInstance* MetaWumbleService::FindCampaign(std::string_view campaign) const {
    if (campaign.empty()) campaign = _activeCampaign->Id();
    const auto found = std::ranges::find(_campaigns, campaign, &MetaWumbleCampaignDataInstance::CampaignID);
    return found == _campaigns.end() ? nullptr : &*found;
}

const MetaWumbleCampaignDataInstance* MetaWumbleService::GetCampaignData(std::string_view campaign) const {
    const MetaWumbleCampaignDataInstance* data = FindCampaign(campaign);
    if (!data) logError("Could not find campaign Data {}", campaign.empty() ? _activeCampaign->Id() : campaign);
    return data;
}

MetaWumbleInstance* MetaWumbleService::GetWumbleInstance(ElementId id, std::string_view campaign) const {
    const MetaWumbleCampaignDataInstance* data = GetCampaignData(campaign);
    MetaWumbleInstance* wumble = data ? data->Find(id) : nullptr;
    if (!wumble) logError("Could not find Meta WumbleID {}", id.ToString());
    return wumble;
}

MetaWumbleInstance* MetaWumbleService::GetWumbleInstanceAt(int index) const {
    const auto& listed = _configService->GetDynamicConfigOrEmpty<MetaWumbleSettings>().AllMetaWumbles;
    if (index >= 0 && index < int(listed.size()) && listed[index]) return GetWumbleInstance(listed[index]->Id);
    logError("Could not find Meta Wumble at index {}", index);
    return nullptr;
}

std::vector<MetaWumbleInstance*> MetaWumbleService::GetAllWumbleInstances(std::string_view campaign) const {
    std::vector<MetaWumbleInstance*> wumbles;
    if (const MetaWumbleCampaignDataInstance* data = FindCampaign(campaign)) {
        for (const auto& wumble : data->AllMetaWumbleInstances) wumbles.push_back(wumble.get());
    }
    return wumbles;
}

MetaWumblesByState MetaWumbleService::GetAllSortedWumbles(std::string_view campaign) const {
    std::vector<MetaWumbleInstance*> all = GetAllWumbleInstances(campaign);
    std::ranges::sort(all, {}, [](const MetaWumbleInstance* wumble) {
        return std::tuple(wumble->Data.RarityType, wumble->Data.UnlockLevel, wumble->WumbleDataIndex);
    });
    return {.Found = WumblesWhere(all, &MetaWumbleInstance::IsOwned),
            .NotFound = WumblesWhere(all, &MetaWumbleInstance::IsUnowned),
            .Locked = WumblesWhere(all, &MetaWumbleInstance::IsLocked)};
}

std::vector<MetaWumbleInstance*> MetaWumbleService::GetNewWumbles() const {
    return WumblesWhere(GetAllWumbleInstances(), &MetaWumbleInstance::IsNewWumble);
}

std::vector<MetaWumbleInstance*> MetaWumbleService::GetUpgradableWumbles() const {
    return WumblesWhere(GetAllWumbleInstances(), &MetaWumbleInstance::CanUpgrade);
}

int MetaWumbleService::GetTotalOwnedWumbles(std::string_view campaign) const {
    return int(WumblesWhere(GetAllWumbleInstances(campaign), &MetaWumbleInstance::IsOwned).size());
}

int MetaWumbleService::GetTotalAvailableWumbles(std::string_view campaign) const {
    const MetaWumbleCampaignDataInstance* data = FindCampaign(campaign);
    return data ? int(data->MetaWumbleSettings.AllMetaWumbles.size()) : 0;
}

void MetaWumbleService::RefreshLastSeenNewWumbles(std::string_view campaign) {
    if (const auto* data = GetCampaignData(campaign))
        data->AllMetaWumbleSaveData->LastNewSeenAmount = int(GetNewWumbles().size());
}

bool MetaWumbleService::ShouldShowNewWumbleHUDBadge(std::string_view campaign) const {
    const MetaWumbleCampaignDataInstance* data = FindCampaign(campaign);
    const int count = int(GetNewWumbles().size());
    return data && count >= 1 && count != data->AllMetaWumbleSaveData->LastNewSeenAmount;
}

std::optional<ElementId> MetaWumbleService::TryGetWumbleUnlockedAt(int level) const {
    for (const MetaWumbleInstance* wumble : GetAllWumbleInstances()) {
        if (wumble->Data.UnlockLevel == level && !wumble->Data.IsManualUnlocked) return wumble->Id();
    }
    return {};
}

bool MetaWumbleService::CanGetNewWumblesFromNextLevel() const {
    return TryGetWumbleUnlockedAt(_campaignProgress->CurrentLevelIndex() + 2).has_value();
}

bool MetaWumbleService::CanReachLevel(int index, int level) const {
    const MetaWumbleInstance* wumble = GetWumbleInstanceAt(index);
    return wumble && wumble->CanBeUpgradedTo(level);
}

std::optional<MetaWumbleHolding> MetaWumbleService::TryGetHolding(ElementId id, std::string_view campaign) const {
    const MetaWumbleCampaignDataInstance* data = FindCampaign(campaign);
    const MetaWumbleInstance* wumble = data ? data->Find(id) : nullptr;
    if (!wumble) return {};
    return MetaWumbleHolding{wumble->Data.DisplayName, wumble->Data.RarityType, wumble->Amount()};
}

int MetaWumbleService::GetTotalUpgradeCostMetaWumbles(ElementId id, int desiredLevel) const {
    const MetaWumbleInstance* wumble = GetWumbleInstance(id);
    return wumble ? wumble->GetTotalUpgradeCostMetaWumbles(desiredLevel, true) : 0;
}

std::vector<MetaWumbleCopies> MetaWumbleService::GetAllUnlockedWumblesOfRarity(MetaWumbleRarityTypes rarity,
                                                                               std::string_view campaign) const {
    const MetaWumbleCampaignDataInstance* played = FindCampaign("");
    const bool areCatchingUp = played && played->MetaWumbleSettings.UseUnownedChestCatchupRule;
    std::vector<MetaWumbleCopies> wumbles;
    for (const MetaWumbleInstance* wumble : GetAllWumbleInstances(campaign)) {
        if (wumble->Data.RarityType != rarity || wumble->IsLocked()) continue;
        const int needed = areCatchingUp ? wumble->GetAmountNeededToActivate() : 0;
        wumbles.insert(std::ranges::upper_bound(wumbles, needed, {}, &MetaWumbleCopies::Amount),
                       {wumble->Id(), needed});
    }
    // Wumbles at their maximum level need no more copies, so leave them out unless there are no others.
    const auto isFull = [&](const MetaWumbleCopies& each) {
        return FindCampaign(campaign)->Find(each.Id)->IsMaxLevel();
    };
    if (!std::ranges::all_of(wumbles, isFull)) std::erase_if(wumbles, isFull);
    return wumbles;
}

// Unlocks magic chests in the shop early for players who have found a Wumble, because they know what the chests
// contain.
void MetaWumbleService::OpenMagicChests() const {
    const bool hasAny =
        std::ranges::any_of(GetAllWumbleInstances(ConfigService::DEFAULT_ID), &MetaWumbleInstance::HasWumble);
    if (hasAny && _systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::MetaWumbles))
        publish(UnlockSystemEvent{SystemUnlockingTypes::MagicStoreChest});
}

void MetaWumbleService::Grant(const GrantMetaWumbleEvent& grant) {
    bool isAnyFirst = false;
    for (const MetaWumbleCopies& copies : grant.AllMetaWumblesToGrant)
        isAnyFirst |= GrantCopies(copies, grant.CampaignID);
    if (isAnyFirst) OpenMagicChests();
    publish(SaveGameEvent{.HasPlayed = true, .Source = "GrantWumbleCallBack"});
    publish(MetaWumblesUpdatedEvent());
    if (isAnyFirst) publish(MetaWumblesStatesUpdatedEvent());
}

bool MetaWumbleService::GrantCopies(const MetaWumbleCopies& copies, std::string_view campaign) {
    MetaWumbleInstance* wumble = GetWumbleInstance(copies.Id, campaign);
    if (!wumble || (!wumble->HasWumble() && copies.Amount < 0)) return false;
    const bool isFirst = !wumble->HasWumble(), wasOwned = wumble->IsOwned();
    if (isFirst) {
        Records<MetaWumbleSaveData>& records = FindCampaign(campaign)->AllMetaWumbleSaveData->SaveDataList;
        wumble->SetSaveData(records.emplace_back(MetaWumbleSaveData{.ID = copies.Id}));
    }
    if (copies.Amount > 0) wumble->WumbleSeen();  // an active Wumble that gets more copies is no longer new
    wumble->AddMetaWumbles(copies.Amount);
    if (!wasOwned && wumble->IsOwned() && _systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::MetaWumbles)) {
        OnActivated(*wumble);
        publish(MetaWumblesStatesUpdatedEvent());
        publish(MetaWumbleUpgradedEvent{copies.Id, 1});
    }
    return isFirst;
}

void MetaWumbleService::Upgrade(const UpgradeMetaWumbleEvent& request) {
    MetaWumbleInstance* wumble = GetWumbleInstance(request.MetaWumbleID, request.CampaignID);
    if (!wumble || !wumble->IsOwned() || !wumble->CanUpgrade()) return;
    {
        const SaveTransaction save(format("UpgradeWumbleCallBack {}", request.MetaWumbleID.ToString()));
        wumble->AddMetaWumbles(-wumble->GetNextUpgradeCostMetaWumble());
        _playerCurrencies->Purchase(wumble->Data.CurrencyToUpgrade, wumble->GetNextUpgradeCostCurrency());
        RaiseLevel(*wumble);
        wumble->WumbleSeen();
    }
    publish(MetaWumblesUpdatedEvent());
}

void MetaWumbleService::RaiseLevel(MetaWumbleInstance& wumble) {
    if (!wumble.IncreaseWumbleLevel()) return;
    publish(MetaWumbleUpgradedEvent{wumble.Id(), wumble.WumbleLevel()});
    publish(AbilityHolderLevelChangedEvent{wumble.Id(), wumble.Level() - 1, wumble.Level()});
    for (int index = 0; index < wumble.AbilityCount(); ++index) {
        if (wumble.Data.Abilities[index].UnlockLevel == wumble.Level()) OnAbilityUnlocked(wumble, index);
    }
}

void MetaWumbleService::OnLTEStateUpdated(const LTEStateUpdatedEvent& update) {
    if (update.lteID == _lastEventId && update.State == _lastEventState) return;
    _lastEventId = update.lteID;
    _lastEventState = update.State;
    if (_campaigns.empty()) return;
    for (MetaWumbleInstance* wumble : GetAllWumbleInstances()) wumble->SetEventUnlocked(update.lteID, update.State);
    publish(MetaWumblesStatesUpdatedEvent());
}

void MetaWumbleService::TryBackFillData() {
    bool& isApplied = _playerDataService->MainSection<AllMetaWumbleSaveData>()->BackFillApplied;
    const InjectFromLevel<IRewardGrantingService> granting;
    if (isApplied || !granting) return;
    const SaveTransaction save("");  // saves the flag and the gift together
    isApplied = true;
    const UIShowMetaWumbleBackFillPopupEvent gift = GrantWumbleBackFill(*_configService, *_campaignProgress, *granting);
    if (gift.Rewards.empty()) return;
    _scope->get<UnseenRewards>().Remember(gift.Rewards, true);
    publish(gift);
}
