// The part of PlayerDataService that looks up sections of the save by type.
#include <algorithm>

#include "core/config/ActiveCampaign.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/GetSaveDataEvent.h"
#include "core/save/PlayerDataService.h"
#include "core/save/data/AccountData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/LevelState.h"
#include "core/time/ITimeService.h"
#include "core/util/SortStably.h"
#include "engine/base/error.h"

// Where the save refers to a section: the record that contains the reference, and the reference's byte offset in that
// record. If several records refer to a section of the same type, the first holder in this enum wins.
struct SectionPlace {
    enum Holder { Level, Campaign, Event, Account, Save };
    const char* type;
    Holder holder;
    size_t offset;
};

// Adds the locations of the sections that a record of type T refers to, in its fields of type Record or Saved.
template <class T>
static void addPlaces(std::vector<SectionPlace>& places, SectionPlace::Holder holder) {
    for (const Field& field : typeOf<T>().fields) {
        const Type& reference = field.type();
        if (reference.kind == Type::Kind::Holder) places.push_back({reference.element().name, holder, field.offset});
    }
}

// Returns the locations of all sections, sorted by type for binary search.
static const std::vector<SectionPlace>& sectionPlaces() {
    static const std::vector<SectionPlace> places = [] {
        std::vector<SectionPlace> all;
        addPlaces<LevelState>(all, SectionPlace::Level);
        addPlaces<CampaignData>(all, SectionPlace::Campaign);
        addPlaces<ActiveLTEData>(all, SectionPlace::Event);
        addPlaces<AccountData>(all, SectionPlace::Account);
        addPlaces<SaveData>(all, SectionPlace::Save);
        SortStably(all, &SectionPlace::type);
        return all;
    }();
    return places;
}

const void* PlayerDataService::FindSection(const char* type, bool forceMainCampaign) {
    const AccountData& account = *_saveData.PlayerAccountData;
    const ActiveLTEData* event =
        _activeCampaign->IsEvent() && !forceMainCampaign ? account.ActiveLTEData.get() : nullptr;
    const CampaignData& campaign = event ? *event->LTECampaignData : *account.MainCampaignData;
    const void* const holders[] = {campaign.CurrentLevelState.get(), &campaign, event, &account, &_saveData};
    for (const SectionPlace& place : std::ranges::equal_range(sectionPlaces(), type, {}, &SectionPlace::type)) {
        if (const void* holder = holders[place.holder]) return static_cast<const char*>(holder) + place.offset;
    }
    throw Error("{} is no section of the save", type);
}

Saved<CampaignData> PlayerDataService::Campaign() const {
    return _saveData.PlayerAccountData->GetActiveCampaignData(_activeCampaign->IsEvent());
}

void PlayerDataService::LoadLevelData() {
    // The clock may have been set back to before the event's start while the player was in the event. Once they have
    // left the event, CheckDates can shelve it.
    const Saved<ActiveLTEData>& event = _saveData.PlayerAccountData->ActiveLTEData;
    if (event && !event->HasBegun(_timeService->Now())) CheckDates();
    Campaign()->FirstTimeLoaded = false;
    publish(GetSaveDataEvent([this](const char* type) { return FindSection(type, false); }));
    publish(SaveDataLoadedEvent{});
    publish(CurrencyUpdatedEvent{});
}
