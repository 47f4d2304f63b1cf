#include <algorithm>

#include "core/application/InjectFromLevel.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/text/NumberText.h"
#include "core/text/TypeLocIds.h"
#include "engine/animation/motions.h"
#include "engine/scene/prefab.h"
#include "events/api/LeaderboardMessages.h"
#include "events/lte/LTEService.h"
#include "events/lte/leaderboard/LocalLeaderboardService.h"
#include "hud/FlyOutController.h"
#include "hud/api/HudMessages.h"
#include "hud/api/IHudWidget.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/input/InputService.h"
#include "ui/settings/UICurrencySettings.h"

namespace {
// The side button in event levels that shows the player's leaderboard place. Trophies fly to the button, and the place
// is updated when they arrive.
class LTELeaderboardHudButton : public Component, public IHudWidget {
public:
    void OnLevelLoaded() override {
        object().setActive(_activeCampaign->IsEvent());
        RefreshLabel();
    }
    bool TakeCurrency(const GrantCurrencyEvent& grant, Vec2 screenPoint) override;
    void UI_ShowLTERewardsAndLeaderboardPopup() {
        if (InputService::CanTap()) publish(UIShowLTELeaderboardAndRewardsPopupEvent{.ShowLeaderboardOnOpening = true});
    }

protected:
    void Awake() override {
        on([this](const LeaderboardPlayerBracketUpdatedEvent&) { RefreshLabel(); });
    }

    Ref<UILocLabelTextMesh> positionText;
    Ref<SceneObject> icon;

private:
    static constexpr int MostTrophiesInFlight = 5, LastPlaceInWords = 10;

    void RefreshLabel();

    Inject<ConfigService> _configService;
    Inject<ActiveCampaign> _activeCampaign;
    Inject<FlyOutController> _flyOutController;
    InjectFromLevel<LTEService> _lteService;
    InjectFromLevel<LocalLeaderboardService> _leaderboardService;
};
}  // namespace

CONTENT(LTELeaderboardHudButton, positionText, icon, ACTION(UI_ShowLTERewardsAndLeaderboardPopup))

void LTELeaderboardHudButton::RefreshLabel() {
    if (!_activeCampaign->IsEvent()) return;
    std::optional<BracketPlayerPosition> place;
    if (_lteService && _lteService->Trophies() > 0) place = _leaderboardService->MostRecentBracketPlayerPosition();
    if (!place) return positionText->SetTextDirectly("-");
    if (place->position > LastPlaceInWords) return positionText->SetTextDirectly(std::to_string(place->position));
    positionText->Set(GetLeaderboardPlacement(place->position));
}

bool LTELeaderboardHudButton::TakeCurrency(const GrantCurrencyEvent& grant, Vec2 screenPoint) {
    if (grant.Type != CurrencyTypes::Trophy || !grant.ShowFlyout || !_activeCampaign->IsEvent()) return false;
    publish(UICurrencySpawnedEvent{CurrencyTypes::Trophy});
    run(_flyOutController->StartFlyoutAsync({
        .AmountText = "+" + ToNormalSeparatorString(grant.Amount),
        .Sprite =
            _configService->NeedDynamicConfig<UICurrencySettings>().GetCurrency(CurrencyTypes::Trophy).CurrencySpriteId,
        .IconCount = int(std::min<double>(grant.Amount, MostTrophiesInFlight)),
        .Start = {screenPoint.x, screenPoint.y, 0},
        .End = icon->position(),
        .OnIconArrived = callback([this] {
            punchScale(*this, *icon);
            publish(FlyoutSpriteReachedDestinationEvent{.CurrencyType = CurrencyTypes::Trophy});
        }),
        .OnAllArrived = callback([this] {
            if (_leaderboardService) _leaderboardService->Refresh();
        }),
    }));
    return true;
}
