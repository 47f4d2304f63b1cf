#pragma once
#include <optional>

#include "collections/api/MetaWumbleRewards.h"
#include "core/config/IDynamicConfig.h"
#include "core/text/LocID.h"
#include "core/types/EventTypes.h"
#include "engine/data/content.h"
#include "rewards/api/RewardData.h"
#include "shop/api/TimedOfferData.h"

// One limited-time event. LTEID is also the id of the event's campaign.
struct LTESettings : AssetObject, IDynamicConfig {
    std::string LTEID;
    int LTEVersion = 1;
    LTEPreviewScreenType LTEScreenPreview{};  // LtePreview shows the unique card, other types an outfit or a Wumble
    LocID DisplayName, DescriptionName;
    LocID CustomInProgressPushNotificationTitle, CustomInProgressPushNotificationDesc;
    std::string AndroidLargeIconID, ImageHttpUrl;  // for notifications
    bool AllowRepeatingMagicShowcase = false;      // the event's Wumble is presented each time that the event comes
    Asset<struct CardData> UniqueCardReward;       // a card that only this event gives; may be none
    std::vector<int> PreviewIndexRewards;          // which rewards the event's tab shows, counted from 0
    std::vector<RewardHolder> AllRewardData;       // the rewards for one flag, for two flags, and so on
    std::vector<Asset<OfferData>> PostOffers;      // offered in the main campaign once the event is over
    std::vector<TimedOfferData> TimedOffers;       // offered during the event, the earliest first
    double DurationInHours = 0, RollingStartInHours = 0;

    bool IsSpecial() const { return LTEScreenPreview == LTEPreviewScreenType::SpecialLTEPreview; }
    // Returns the number of the flag at which the player will have got `copiesNeeded` more copies of Wumbles, or none
    // if the event gives fewer. Copies of all Wumbles are counted together.
    std::optional<int> CanActivateMagicWumble(int flagsAlreadyCollected, int copiesNeeded) const;
    const RewardSpecificMetaWumble* FirstWumbleReward() const;  // may be null

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
