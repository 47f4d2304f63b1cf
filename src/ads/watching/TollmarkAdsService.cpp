#include "ads/watching/TollmarkAdsService.h"

#include "ads/api/AdMessages.h"
#include "backend/client/PlayFabServerAdapter.h"
#include "backend/client/ServerService.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/SaveMessages.h"
#include "core/save/data/AccountData.h"
#include "engine/base/log.h"

TollmarkAdsService::TollmarkAdsService() {
    on([this](const GetSaveDataEvent& sections) { _playerAccountData = sections.GetSaveData<AccountData>(); });
    on([](const SaveDataLoadedEvent&) { publish(AdsRemovedUpdatedEvent()); });
    on([this](const SetRemoveAdsStateEvent& message) { SetRemovedAds(message.removeAdsState); });
}

bool TollmarkAdsService::CheckHasRemovedAds() const {
    return _playerAccountData && _playerAccountData->AdFreeState(*_preferences);
}

Task<bool> TollmarkAdsService::HasRemovedAds() {
    if (!_playerAccountData) co_await until([this] { return bool(_playerAccountData); });
    co_return CheckHasRemovedAds();
}

void TollmarkAdsService::SetRemovedAds(bool areRemoved) {
    _playerAccountData->HasRemovedAds = areRemoved;
    if (!areRemoved)
        _playerAccountData->IAPData->LastSubscribedPoint =
            ServerService::Server().ServerTimeUTCNow() - TimeSpan::FromSeconds(1);
    logInfo("Current Remove Ads State = {}", areRemoved);
    publish(SaveGameEvent{.ForceSave = true, .Source = "SetRemovedAds"});
    publish(AdsRemovedUpdatedEvent());
}
