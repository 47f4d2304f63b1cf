// The sections of the save, each found by its type.
#include "core/save/CurrencyMessages.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "engine/base/error.h"

// The field that refers to a record of that type. These four hold records by Record and Saved only.
template <class T>
static const void* fieldFor(const char* type, const T& holder) {
    for (const Field& field : typeOf<T>().fields) {
        const Type& reference = field.type();
        if (reference.kind == Type::Kind::Holder && reference.element().name == type)
            return reinterpret_cast<const char*>(&holder) + field.offset;
    }
    return nullptr;
}

// What an event has of its own comes before that of the main campaign.
const void* PlayerDataService::FindSection(const char* type, bool forceMainCampaign) {
    const AccountData& account = *_saveData.PlayerAccountData;
    const ActiveLTEData* event = IsInLTE() && !forceMainCampaign ? account.ActiveLTEData.get() : nullptr;
    const CampaignData& campaign = event ? *event->LTECampaignData : *account.MainCampaignData;
    const void* field = fieldFor(type, *campaign.CurrentLevelState);
    if (!field) field = fieldFor(type, campaign);
    if (!field && event) field = fieldFor(type, *event);
    if (!field) field = fieldFor(type, account);
    if (!field) field = fieldFor(type, _saveData);
    if (!field) throw Error("{} is no section of the save", type);
    return field;
}

Saved<CampaignData> PlayerDataService::Campaign() const {
    return _saveData.PlayerAccountData->GetActiveCampaignData(IsInLTE());
}

void PlayerDataService::LoadLevelData() {
    Campaign()->FirstTimeLoaded = false;
    publish(GetSaveDataEvent([this](const char* type) { return FindSection(type, false); }));
    publish(SaveDataLoadedEvent{});
    publish(CurrencyUpdatedEvent{});
}
