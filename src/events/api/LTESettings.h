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
    LTEPreviewScreenType LTEScreenPreview{};  // LtePreview shows the unique card, the others an outfit or a Wumble
    LocID DisplayName, DescriptionName;
    LocID CustomInProgressPushNotificationTitle, CustomInProgressPushNotificationDesc;
    std::string AndroidLargeIconID, ImageHttpUrl;  // for notifications
    bool AllowRepeatingMagicShowcase = false;      // its Wumble is shown off each time that the event comes
    Asset<struct CardData> UniqueCardReward;       // a card that only this event gives; may be none
    std::vector<int> PreviewIndexRewards;          // which rewards the event's tab shows, counted from 0
    std::vector<RewardHolder> AllRewardData;       // the rewards for one flag, for two flags, and so on
    std::vector<Asset<OfferData>> PostOffers;      // offered in the main campaign once the event is over
    std::vector<TimedOfferData> TimedOffers;       // offered during the event, the earliest first
    double DurationInHours = 0, RollingStartInHours = 0;

    bool IsSpecial() const { return LTEScreenPreview == LTEPreviewScreenType::SpecialLTEPreview; }
    // Returns the number of the flag that brings the last copy that a Wumble still needs; none if the event has too
    // few. Copies of any Wumble count. Ask only for a Wumble that the player does not own yet.
    std::optional<int> CanActivateMagicWumble(int flagsAlreadyCollected, int copiesNeeded) const;
    const RewardSpecificMetaWumble* FirstWumbleReward() const;  // may be null

protected:
    void Loaded(const Json& json, FieldReader& reader) override;
};
