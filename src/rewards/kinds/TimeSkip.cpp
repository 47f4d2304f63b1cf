// An obsolete item of the old store. It can no longer be granted, but the settings still list it to convert old saves.
#include "core/text/NumberText.h"
#include "rewards/kinds/RewardIcons.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/kinds/RewardReport.h"
#include "ui/settings/UISettings.h"

Json RewardTimeSkip::GetRewardAnalytics(int) const {
    const std::string minutes = format("{:.7g}", TimeToSkipInMin);
    return RewardReport({{"id", format("RewardTimeSkip_{}_Mins", minutes)}, {"value", minutes + " minutes skipped"}});
}

namespace {
class TimeSkipKind : public DisplayableRewardKind<RewardTimeSkip> {
    RewardLook Look(const RewardTimeSkip& reward, std::string_view) const override {
        return {RewardIcons().Shared().GetTimeSkipIcon(int(reward.TimeToSkipInMin)),
                MinutesText(reward.TimeToSkipInMin)};
    }
};
const TimeSkipKind timeSkipKind;
}  // namespace
