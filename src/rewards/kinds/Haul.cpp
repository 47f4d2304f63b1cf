// Many rewards that are presented as one.
#include <algorithm>

#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "rewards/kinds/RewardKind.h"
#include "rewards/ui/screen/MultiRewardFlowPopup.h"
#include "ui/settings/UISettings.h"

namespace {
class HaulKind : public DisplayableRewardKind<RewardHaul, HaulResults> {
    RewardedCopies Collected(const HaulResults& haul, const RewardHaul&) const override {
        RewardedCopies all;
        for (const auto& each : haul.All) {
            const RewardedCopies copies = Of(*each->RewardGiven).CopiesIn(*each);
            all.Cards.insert(all.Cards.end(), copies.Cards.begin(), copies.Cards.end());
            all.MetaWumbles.insert(all.MetaWumbles.end(), copies.MetaWumbles.begin(), copies.MetaWumbles.end());
        }
        return all;
    }
    Task<> Show(MultiRewardFlowPopup& screen, std::shared_ptr<const HaulResults> haul) const override {
        return screen.PlayHaul(std::move(haul));
    }
};
const HaulKind haulKind;
}  // namespace

// Results that only bring news, like an unlocked card, keep a step of their own.
RewardResultsList HaulResults::CombineMany(RewardResultsList results) {
    const auto haul = MakeResults<HaulResults>(std::make_shared<RewardHaul>());
    RewardResultsList news;
    for (const auto& each : results)
        (RewardKind::Of(*each->RewardGiven).IsGrantable() ? haul->All : news).push_back(each);
    const auto& looks = ServiceUtilities::GetServiceItem<ConfigService>().GetGlobalConfig<UISettings>();
    if (std::ssize(haul->All) <= looks.MostRewardsOneByOne) return results;
    news.insert(news.begin(), haul);
    return news;
}
