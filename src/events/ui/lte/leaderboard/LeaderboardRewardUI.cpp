#include "core/config/ConfigService.h"
#include "core/text/NumberText.h"
#include "engine/scene/prefab.h"
#include "events/api/LeaderboardMessages.h"
#include "events/api/LeaderboardReward.h"
#include "events/ui/lte/leaderboard/LTELeaderboardBracketUI.h"
#include "localisation/TypeTexts.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/RewardResults.h"
#include "rewards/api/RewardScreenPieces.h"
#include "rewards/ui/RewardLook.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/settings/UISettings.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// The step of the reward screen that shows the player's final place in an event, and the prize for it.
class LeaderboardRewardUI : public Component, public IRewardScreenPiece {
public:
    void Setup(const RewardResults& results, bool forceMainGame) override;

protected:
    Ref<UILocLabelTextMesh> positionLabel;
    Ref<AddressableImage> medalImage;
    Ref<RewardTile> rewardOne, rewardTwo;

private:
    Inject<ConfigService> _configService;
};
}  // namespace

CONTENT(LeaderboardRewardUI, positionLabel, medalImage, rewardOne, rewardTwo)

static RewardLook LookAsPrize(const RewardHolder& prize) {
    RewardLook look = LookOf(*prize.RewardData);
    if (const auto* currency = dynamic_cast<const RewardCurrency*>(prize.RewardData.get()))
        look.Amount = "+" + ToNormalSeparatorString(currency->Amount);
    if (const auto* cards = dynamic_cast<const RewardCard*>(prize.RewardData.get()))
        look.Amount = "+" + ToNormalSeparatorString(cards->CardAmount);
    return look;
}

void LeaderboardRewardUI::Setup(const RewardResults& results, bool) {
    const auto& place = dynamic_cast<const LeaderboardRewardResults&>(results);
    const auto& prize = *results.GetRewardType<RewardLeaderboard>();
    positionLabel->Set(PlacementText(place.PlayerLeaderboardPosition));
    const int medal = LTELeaderboardBracketUI::GetBracketPosition(place.BracketType);
    const UICurrency& trophy =
        _configService->NeedDynamicConfig<UICurrencySettings>().GetCurrency(CurrencyTypes::Trophy);
    medalImage->SetSprite(medal < 0 ? trophy.CurrencySpriteId
                                    : _configService->GetGlobalConfig<UISettings>().GetLeaderboardIcon(medal));
    rewardOne->Show(LookAsPrize(prize.FirstRewardData));
    rewardTwo->Show(LookAsPrize(prize.SecondRewardData));
    publish(LeaderboardClaimResultEvent());
}
