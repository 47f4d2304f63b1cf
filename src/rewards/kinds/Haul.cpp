// A haul: many rewards that are shown together on one board.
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

// Display-only results, such as an unlocked card, are not merged and keep their own step on the reward screen.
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
