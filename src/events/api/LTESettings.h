#pragma once
#include <optional>

#include "collections/api/MetaWumbleRewards.h"
#include "core/config/IDynamicConfig.h"
#include "core/text/LocID.h"
#include "core/types/EventTypes.h"
#include "engine/data/content.h"
#include "rewards/api/RewardData.h"
#include "shop/api/TimedOfferData.h"

// One limited-time event. Its id names the event's campaign among the settings.
struct LTESettings : AssetObject, IDynamicConfig {
    std::string LTEID;
    int LTEVersion = 1;
    LTEPreviewScreenType LTEScreenPreview{};  // LtePreview shows off the unique card, the others an outfit or Wumble
    LocID DisplayName, DescriptionName;
    LocID CustomInProgressPushNotificationTitle, CustomInProgressPushNotificationDesc;
    std::string AndroidLargeIconID, ImageHttpUrl;  // for notifications
    bool AllowRepeatingMagicShowcase = false;      // its Wumble is shown off each time that the event comes
    Asset<struct CardData> UniqueCardReward;       // that only this event gives, if there is one
    std::vector<int> PreviewIndexRewards;          // which rewards the event's tab shows, counted from 0
    std::vector<RewardHolder> AllRewardData;       // the first for one flag, the second for two …
    std::vector<Asset<OfferData>> PostOffers;      // at home, once it is over
    std::vector<TimedOfferData> TimedOffers;       // inside it; sorted when they are read, the earliest first
    double DurationInHours = 0, RollingStartInHours = 0;

    bool IsSpecial() const { return LTEScreenPreview == LTEPreviewScreenType::SpecialLTEPreview; }
    // The flag whose reward completes the copies that a Wumble still needs, if one does. Copies of any Wumble count.
    // A Wumble that is owned has none: ask only for others.
    std::optional<int> CanActivateMagicWumble(int flagsAlreadyCollected, int copiesNeeded) const;
    const RewardSpecificMetaWumble* FirstWumbleReward() const;  // may be null

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
