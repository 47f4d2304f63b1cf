#pragma once
#include <optional>

#include "collections/api/MetaWumbleRewards.h"
#include "core/config/IDynamicConfig.h"
#include "core/text/LocID.h"
#include "core/types/EventTypes.h"
#include "engine/data/content.h"
#include "rewards/api/RewardData.h"
#include "shop/api/TimedOfferData.h"

// One limited-time event. LTEID is also the ID of the event's campaign.
struct LTESettings : AssetObject, IDynamicConfig {
    std::string LTEID;
    int LTEVersion = 1;
    LTEPreviewScreenType LTEScreenPreview{};  // LtePreview shows only the unique card; others add an outfit or a Wumble
    LocID DisplayName, DescriptionName;
    LocID CustomInProgressPushNotificationTitle, CustomInProgressPushNotificationDesc;
    std::string AndroidLargeIconID, ImageHttpUrl;  // for notifications
    bool AllowRepeatingMagicShowcase = false;  // whether the event's Wumble is presented again when the event repeats
    Asset<struct CardData> UniqueCardReward;   // a card that can only be unlocked in this event; may be null
    std::vector<int> PreviewIndexRewards;      // indices of the rewards that the event's tab shows
    std::vector<RewardHolder> AllRewardData;   // one reward for each flag, in order
    std::vector<Asset<OfferData>> PostOffers;  // offered in the main campaign once the event is over
    std::vector<TimedOfferData> TimedOffers;   // offered during the event, earliest first
    double DurationInHours = 0, RollingStartInHours = 0;

    bool IsSpecial() const { return LTEScreenPreview == LTEPreviewScreenType::SpecialLTEPreview; }
    // Returns which flag, counting from 1, completes `copiesNeeded` more Wumble copies. Returns nullopt if the
    // remaining flags give fewer. Copies of different Wumbles are added up.
    std::optional<int> CanActivateMagicWumble(int flagsAlreadyCollected, int copiesNeeded) const;
    const RewardSpecificMetaWumble* FirstWumbleReward() const;  // may be null

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
