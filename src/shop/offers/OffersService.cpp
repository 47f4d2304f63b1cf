#include "shop/offers/OffersService.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "backend/cohorting/CohortingService.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CampaignProgress.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/text/DurationText.h"
#include "core/time/ITimeService.h"
#include "core/unlocks/SystemUnlockingService.h"
#include "core/util/Newest.h"
#include "core/util/SortStably.h"
#include "engine/base/log.h"
#include "level/api/ActivationMessages.h"
#include "level/api/GateMessages.h"
#include "level/api/LevelMessages.h"
#include "level/api/MiningGameMessages.h"
#include "level/buildings/IIncomeGeneratorInfoProvider.h"
#include "level/buildings/IncomeGeneratorInstance.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "rewards/cards/CardService.h"
#include "shop/api/OfferMessages.h"
#include "shop/offers/OfferCalendar.h"
#include "shop/offers/OfferScheduleHold.h"
#include "shop/purchases/IAPData.h"

OffersService::OffersService()
    : _offerSettings(_configService->GetDynamicConfigOrEmpty<OfferSettings>()),
      _globalSettings(_configService->GetGlobalConfig<GlobalOfferSettings>()) {
    on([this](const GetSaveDataEvent& sections) {
        _campaignOffersSaveData = sections.GetSaveData<CampaignOffersSaveData>();
    });
    on([this](const SaveDataLoadedEvent&) { InitOffers(); });
    on([this](const SystemsUpdatedEvent&) { InitOffers(); });
    on([this](const OfferScheduleHeldEvent& hold) {
        std::erase(_holds, hold.HoldNumber);
        if (hold.IsHeld) _holds.push_back(hold.HoldNumber);
    });
    on([this](const LevelLoadedEvent&) { on(_timeService->OnUpdate, &OffersService::OnTimerUpdated); });
}

void OffersService::InitOffers() {
    if (_initialized || !_campaignOffersSaveData) return;
    if (!_systemUnlockingService->CheckIsUnlocked(SystemUnlockingTypes::OffersSystem)) return;
    _initialized = true;
    InitCampaignOffers();
    _calendar->Load();
    InitScheduleOffers();
    RemoveFinished();
    _offersLoaded = true;
}

void OffersService::InitCampaignOffers() {
    TakeBackExpired();
    Records<OfferSaveData>& records = _campaignOffersSaveData->AllActiveCampaignOffers;
    std::erase_if(records, [&](const auto& record) { return !OfferData::Find(record->OfferID); });
    for (const auto& record : std::vector<Saved<OfferSaveData>>(records.begin(), records.end()))
        AddNewOffer(false, *OfferData::Find(record->OfferID), record);
    UpdateActiveOffers();
    on([this](const ForceOfferTriggerEvent& forced) { ForceStageOffer(forced.OfferID); });
    on([this](const LevelStartedEvent&) { CheckNewCampaignOfferTriggered(""); });
    on([this](const GateOpenedEvent&) { CheckNewCampaignOfferTriggered(""); });
    on(&OffersService::CheckOfferTriggeredFromFactories);
    AnnounceAndSave("InitCampaignOffers", true);
}

// Restores expired offers that still have time left, because the clock may have been ahead when they expired. They are
// inserted before newer offers, so that a newer offer of the same type replaces them.
void OffersService::TakeBackExpired() {
    CampaignOffersSaveData& saves = *_campaignOffersSaveData;
    std::vector<Saved<OfferSaveData>> back;
    for (const auto& record : saves.ExpiredCampaignOffers) {
        const Asset<OfferData> offer = OfferData::Find(record->OfferID);
        if (offer && !OfferInstance(*offer, record, false, *_timeService, *_activeCampaign).HasExpired())
            back.push_back(record);
    }
    int place = 0;
    for (const Saved<OfferSaveData>& record : back) {
        for (const LinkedOfferReference& linked : OfferData::Find(record->OfferID)->LinkedOffers)
            AllowToTriggerAgain(linked.OfferID);
        AllowToTriggerAgain(record->OfferID);  // also removes the offer from the expired ones
        saves.AllOffersToReset.erase(record->OfferID);
        saves.AllActiveCampaignOffers.emplace(saves.AllActiveCampaignOffers.begin() + place++, record);
    }
}

// Restores saved calendar offers. They belong to the account, and are inactive while the player is in an event.
void OffersService::InitScheduleOffers() {
    if (_activeCampaign->IsEvent()) return;
    for (const auto& [offer, record] : _calendar->Restore()) AddNewOffer(true, *offer, record);
    AnnounceAndSave("InitScheduleOffers", true);
}

// Removes finished offers. An offer can sell out even while it is not live, because payments can arrive late.
void OffersService::RemoveFinished() {
    for (const SharedOffer& offer : LiveOffers()) {
        if (offer->IsFinished()) RemoveOffer(offer);
    }
}

std::vector<Saved<OfferSaveData>> OffersService::AllRecords() const {
    const AccountData& account = *_playerDataService->Section<AccountData>();
    std::vector<Saved<OfferSaveData>> all;
    const auto add = [&all](const Records<OfferSaveData>& records) {
        all.insert(all.end(), records.begin(), records.end());
    };
    const auto addCampaign = [&](const CampaignOffersSaveData& offers) {
        add(offers.AllActiveCampaignOffers);
        all.insert(all.end(), offers.ExpiredCampaignOffers.rbegin(), offers.ExpiredCampaignOffers.rend());
    };
    addCampaign(*account.MainCampaignData->CampaignOffersData);
    add(account.ScheduledOfferSaveData->ActiveScheduledOffers);
    if (account.ActiveLTEData) addCampaign(*account.ActiveLTEData->LTECampaignData->CampaignOffersData);
    return all;
}

void OffersService::OnTimerUpdated() {
    if (!_initialized || AreHeld()) return;
    const bool anyStarted = UpdateScheduleOffers(), anyEnded = UpdateActiveOffers();
    if (anyStarted || anyEnded) AnnounceAndSave("OnTimerUpdated");
}

int OffersService::Level() const { return _campaignProgress->CurrentLevelIndex() + 1; }

void OffersService::AnnounceAndSave(std::string source, bool endOfFrame) {
    publish(OffersUpdatedEvent());
    publish(SaveGameEvent{.EndOfFrame = endOfFrame, .Source = std::move(source)});
}

std::vector<SharedOffer> OffersService::LiveOffers() const {
    std::vector<SharedOffer> offers = OneTimeOffersPending;
    offers.insert(offers.end(), AllActiveOffers.begin(), AllActiveOffers.end());
    return offers;
}

SharedOffer OffersService::GetOfferInstance(std::string_view offerID) const {
    const std::vector<SharedOffer> offers = LiveOffers();
    const auto found = std::ranges::find(offers, offerID, &OfferInstance::OfferID);
    return found == offers.end() ? nullptr : *found;
}

bool OffersService::IsInShop(const SharedOffer& offer) const {
    const OfferTypes type = offer->OfferData->OfferType;
    return type != OfferTypes::MainGameStartingOffer && !std::ranges::count(_globalSettings.GemBridgingTypes, type);
}

bool OffersService::HasOffersInShop() const {
    return std::ranges::any_of(AllActiveOffers, [this](const SharedOffer& offer) { return IsInShop(offer); });
}

std::vector<SharedOffer> OffersService::OffersInShop() const {
    std::vector<SharedOffer> offers(AllActiveOffers.begin(), AllActiveOffers.end());
    std::erase_if(offers, [this](const SharedOffer& offer) { return !IsInShop(offer); });
    SortStably(offers, [&order = _globalSettings.OfferTypesOrder](const SharedOffer& offer) {
        const auto found = std::ranges::find(order, offer->OfferData->OfferType);
        return found == order.end() ? -1 : found - order.begin();
    });
    return offers;
}

std::string OffersService::GetNextOfferExpires() const {
    DateTime first(INT64_MAX);
    for (const SharedOffer& offer : OffersInShop()) first = std::min(first, offer->GetEndDate());
    return CountdownText((first - _timeService->Now()).TotalSeconds());
}

// Returns whether the player would not receive all of the offer, because a product is empty or a card is disabled.
bool OffersService::LacksReward(const OfferData& offerData) const {
    const auto isMissing = [this](const RewardHolder& reward) {
        const auto* copies = dynamic_cast<const RewardSpecificCard*>(reward.RewardData.get());
        return copies && !_cardService->GetCardInstance(copies->CardID);
    };
    return std::ranges::any_of(offerData.AllIAPData, [&](const Asset<IAPData>& product) {
        return product->IsEmpty() || std::ranges::any_of(product->AllRewards, isMissing);
    });
}

// Makes an offer live. An offer that lacks a reward stays hidden instead, but its time keeps running. It reappears if a
// level starts with the reward available before the time is up.
void OffersService::AddNewOffer(bool isScheduledOffer, const OfferData& offerData,
                                const Saved<OfferSaveData>& saveData) {
    if (!_initialized || (offerData.IsOneTimePopup && GetOfferInstance(saveData->OfferID))) return;
    auto offer =
        std::make_shared<OfferInstance>(offerData, saveData, isScheduledOffer, *_timeService, *_activeCampaign);
    if (LacksReward(offerData)) return _resting.push_back(std::move(offer));
    if (const SharedOffer replaced = AllActiveOffers.Find(offerData.OfferType)) RemoveOffer(replaced);
    if (offerData.IsOneTimePopup)
        OneTimeOffersPending.push_back(std::move(offer));
    else
        AllActiveOffers.Add(std::move(offer));
    publish(OffersUpdatedEvent());
}

void OffersService::StartCampaignOffer(const OfferData& offerData, std::optional<int> minsToExpire) {
    if (offerData.IsOneTimePopup && GetOfferInstance(offerData.nameView())) return;
    const Saved<OfferSaveData> record = _campaignOffersSaveData->AllActiveCampaignOffers.emplace_back(
        OfferInstance::NewRecord(offerData, _timeService->Now(), minsToExpire));
    AddNewOffer(false, offerData, record);
}

void OffersService::RemoveOffer(SharedOffer offer) {
    if (std::exchange(offer->IsRemoved, true)) return;
    OfferSaveData& record = *offer->SaveData;
    if (offer->IsScheduledOffer) {
        _calendar->End(record);
    } else {
        std::erase_if(_campaignOffersSaveData->AllActiveCampaignOffers,
                      [&](const auto& each) { return each.get() == &record; });
        SaveCampaignOfferUsed(*offer->OfferData);
    }
    AllActiveOffers.Remove(*offer);
    std::erase(OneTimeOffersPending, offer);
    std::erase(_resting, offer);
    offer->OnOfferRemoved();
}

void OffersService::SaveCampaignOfferUsed(const OfferData& offerData) {
    std::vector<std::string>& finished = _campaignOffersSaveData->AllFinishedCampaignOffers;
    for (const LinkedOfferReference& linked : offerData.LinkedOffers) finished.push_back(linked.OfferID);
    finished.push_back(offerData.name());
}

bool OffersService::IsLiveOrUsed(const std::string& offerID) const {
    const auto isIt = [&](const auto& record) { return record->OfferID == offerID; };
    return std::ranges::any_of(_campaignOffersSaveData->AllActiveCampaignOffers, isIt) ||
           std::ranges::count(_campaignOffersSaveData->AllFinishedCampaignOffers, offerID) > 0 ||
           std::ranges::any_of(OneTimeOffersPending, [&](const auto& offer) { return isIt(offer->SaveData); });
}

// Removes one entry for the offer from the list of used offers. If a linked offer has added another entry, the offer
// still counts as used.
void OffersService::AllowToTriggerAgain(const std::string& offerID) {
    std::vector<std::string>& finished = _campaignOffersSaveData->AllFinishedCampaignOffers;
    if (const auto found = std::ranges::find(finished, offerID); found != finished.end()) finished.erase(found);
    // The offer can start again, so its expired record must not be restored.
    std::erase_if(_campaignOffersSaveData->ExpiredCampaignOffers,
                  [&](const auto& record) { return record->OfferID == offerID; });
}

void OffersService::CheckNewCampaignOfferTriggered(const std::string& factoryID) {
    bool anyTriggered = false;
    for (const Asset<OfferData>& offer : _offerSettings.GetAllOffers(_cohortingService->CurrentCohortProfile)) {
        if (IsLiveOrUsed(offer.name()) || !offer->MeetsStageRequirement(Level())) continue;
        if (offer->RequiresCheckPoint && offer->RequiredCheckpoint != _grid->TotalGatesOpened()) continue;
        if (offer->RequiresFactory && offer->RequiredFactoryID != factoryID) continue;
        StartCampaignOffer(*offer);
        anyTriggered = true;
    }
    if (anyTriggered) AnnounceAndSave("CheckNewCampaignOfferTriggered");
}

void OffersService::CheckOfferTriggeredFromFactories(const ActivationFromUiEvent& activation) {
    if (activation.ObjectType != ActivationObjectTypes::Factory) return;
    if (const IncomeGeneratorInstance* building = _incomeGenerators->TryGetInstanceWithID(activation.ObjectIdPos))
        CheckNewCampaignOfferTriggered(building->BuildingDataID());
}

bool OffersService::UpdateScheduleOffers() {
    if (_activeCampaign->IsEvent()) return false;
    const std::vector<OfferCalendar::Begun> begun = _calendar->BeginOpen();
    for (const auto& [offer, record] : begun) AddNewOffer(true, *offer, record);
    if (!begun.empty()) RemoveFinished();  // a restored offer may be sold out
    return !begun.empty();
}

bool OffersService::UpdateActiveOffers() {
    const DateTime now = _timeService->Now();
    std::map<std::string, DateTime>& toReset = _campaignOffersSaveData->AllOffersToReset;
    std::vector<SharedOffer> expired;
    const auto isOver = [](const SharedOffer& offer) { return offer->CanExpire() && offer->HasExpired(); };
    std::ranges::copy_if(AllActiveOffers, std::back_inserter(expired), isOver);
    std::ranges::copy_if(_resting, std::back_inserter(expired), isOver);
    for (const SharedOffer& offer : expired) {
        if (offer->OfferData->ResetsAfterUse)
            toReset.try_emplace(offer->OfferID(), now + TimeSpan::FromHours(offer->OfferData->HoursUntilReset));
        if (!offer->IsScheduledOffer)
            AddAsNewest(_campaignOffersSaveData->ExpiredCampaignOffers, Record<OfferSaveData>(offer->SaveData),
                        EndedOffersKept);
        RemoveOffer(offer);
    }
    std::erase_if(toReset, [&](const auto& entry) {
        if (entry.second < now) AllowToTriggerAgain(entry.first);
        return entry.second < now;
    });
    return !expired.empty();
}

void OffersService::AddManualOffer(const OfferData& offerData, bool hasExpiration, int minsToExpire) {
    if (!_initialized || IsLiveOrUsed(offerData.name())) return;
    StartCampaignOffer(offerData, hasExpiration ? std::optional(minsToExpire) : std::nullopt);
    AnnounceAndSave("ManualStageOffer");
}

void OffersService::RemoveOfferByIDAndAllowToReactivate(const std::string& offerID, OfferTypes type) {
    if (const SharedOffer offer = AllActiveOffers.Find(type)) RemoveOffer(offer);
    if (_campaignOffersSaveData) AllowToTriggerAgain(offerID);
    publish(OffersUpdatedEvent());
}

void OffersService::ForceStageOffer(const std::string& offerID) {
    const OfferCohorts& cohorts = _cohortingService->CurrentCohortProfile;
    for (const OfferList& offers :
         {_offerSettings.GetAllOffers(cohorts), _offerSettings.GetAllGemBridgeOffers(cohorts)}) {
        const auto found = std::ranges::find(offers, offerID, &Asset<OfferData>::name);
        if (found == offers.end()) continue;
        StartCampaignOffer(**found);
        return AnnounceAndSave("ForceStageOffer");
    }
    logError("{} offer id does not exist", offerID);
}

SharedOffer OffersService::TryGetActiveGemOffer(const IAPData& linkedGemIAP) const {
    const GemBridgeOffers* bridge = _offerSettings.TryGetGemBridge(linkedGemIAP);
    return bridge ? AllActiveOffers.Find(bridge->LinkedOfferType) : nullptr;
}

// A gem bridge offer can start again after its cooldown, even if it was used before.
void OffersService::TryTriggerNewGemBridgeOffer(const IAPData& linkedGemIAP) {
    if (!_initialized || TryGetActiveGemOffer(linkedGemIAP)) return;
    const DateTime now = _timeService->Now();
    std::map<std::string, DateTime>& cooldowns = _campaignOffersSaveData->GemBridgingCooldown;
    if (const auto cooldown = cooldowns.find(linkedGemIAP.name());
        cooldown != cooldowns.end() && cooldown->second >= now)
        return;
    for (const auto& offer :
         _offerSettings.GetNewGemBridgeOffer(linkedGemIAP, _cohortingService->CurrentCohortProfile)) {
        if (!offer->MeetsStageRequirement(Level())) continue;
        StartCampaignOffer(*offer);
        cooldowns[linkedGemIAP.name()] =
            now + TimeSpan::FromHours(_offerSettings.TryGetGemBridge(linkedGemIAP)->CooldownInHours);
        return AnnounceAndSave("CheckNewCampaignOfferTriggered");
    }
}

void OffersService::ResetToDebugCalendar(const OffersDebugCalendarData& request) {
    if (!_initialized) return;
    for (const SharedOffer& offer : LiveOffers()) {
        if (offer->IsScheduledOffer) RemoveOffer(offer);
    }
    _calendar->ResetToDebugCalendar(request);
    InitScheduleOffers();
}

void OffersService::ForceShowNextWeeklyOffer() {
    const SharedOffer weekly = AllActiveOffers.Find(OfferTypes::WeeklyOffers);
    const OfferData* next = weekly ? _calendar->TakeNextWeeklyOffer() : nullptr;
    if (!next) return;
    weekly->OfferData = next;
    weekly->SaveData->OfferID = next->name();
    weekly->SaveData->SubOfferSaveData.assign(next->AllIAPData.size(), {});
    AnnounceAndSave("ShowNextWeeklyOffer");
}
