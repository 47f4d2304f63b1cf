#include "events/api/LTESettings.h"

#include <algorithm>

#include "backend/cohorting/CohortProfile.h"
#include "collections/api/MetaWumbleRewards.h"
#include "events/lte/GlobalLTESettings.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/kinds/RewardKind.h"
#include "shop/offers/OfferData.h"

CONTENT(GlobalLTESettings, AllowAutoReEnteringLTEs, HoursBetweenSpecialReminders, HoursToWinSomething, HoursPerTurn,
        AllCalendarData)

std::vector<LTECalendarData> GlobalLTESettings::Calendar() const {
    std::vector<LTECalendarData> calendar = AllCalendarData;
    const auto turns = std::ranges::count(calendar, true, &LTECalendarData::takesTurns);
    for (LTECalendarData& event : calendar) {
        if (event.takesTurns && event.repeatEveryHours == 0) event.repeatEveryHours = HoursPerTurn * int(turns);
    }
    return calendar;
}

CONTENT(LTESettings, LTEID, LTEVersion, LTEScreenPreview, DisplayName, DescriptionName,
        CustomInProgressPushNotificationTitle, CustomInProgressPushNotificationDesc, AndroidLargeIconID, ImageHttpUrl,
        AllowRepeatingMagicShowcase, UniqueCardReward, PreviewIndexRewards, AllRewardData, PostOffers, TimedOffers,
        DurationInHours, RollingStartInHours)

static const RewardSpecificMetaWumble* WumbleCopiesOf(const RewardHolder& reward) {
    return dynamic_cast<const RewardSpecificMetaWumble*>(reward.RewardData.get());
}

std::optional<int> LTESettings::CanActivateMagicWumble(int flagsAlreadyCollected, int copiesNeeded) const {
    for (int i = std::max(flagsAlreadyCollected, 0); i < std::ssize(AllRewardData); ++i) {
        const auto* copies = WumbleCopiesOf(AllRewardData[i]);
        if (copies && (copiesNeeded -= copies->Amount) < 1) return i + 1;
    }
    return std::nullopt;
}

const RewardSpecificMetaWumble* LTESettings::FirstWumbleReward() const {
    for (const RewardHolder& reward : AllRewardData) {
        if (const auto* copies = WumbleCopiesOf(reward)) return copies;
    }
    return nullptr;
}

void LTESettings::Loaded(const Json& json, FieldReader& reader) {
    SortTimedOffers(TimedOffers, json, reader);
    if (DurationInHours <= 0 || RollingStartInHours < 0) reader.error(json, "an event needs a duration");
    for (const int index : PreviewIndexRewards) {
        if (index < 0 || index >= std::ssize(AllRewardData))
            reader.error(json["PreviewIndexRewards"], format("there is no reward {}", index));
    }
    for (const RewardHolder& reward : AllRewardData) {
        if (!RewardKind::CanGive(reward))
            reader.error(json["AllRewardData"], format("a flag cannot pay {}", RewardKind::NameOf(reward.RewardType)));
    }
}
