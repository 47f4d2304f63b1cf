#include <utility>

#include "account/api/AccountPanelIds.h"
#include "account/survey/AppReviewService.h"
#include "ads/watching/TollmarkAdsService.h"
#include "app/api/GameModeMessages.h"
#include "core/save/CampaignProgress.h"
#include "core/time/GameStateMessages.h"
#include "debug/DebugService.h"
#include "debug/console/BaseDebugOptions.h"
#include "engine/base/game.h"
#include "hud/api/HudPanelIds.h"
#include "level/layout/LevelKit.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/pickups/LevelTreatBoxFactory.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/api/FadeMessages.h"
#include "presentation/input/GameStateService.h"
#include "rewards/api/GrantMessages.h"
#include "rewards/chests/ChestFactory.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/settings/UISettings.h"

// Debug page for miscellaneous options.
class CommonDebugs : public BaseDebugOptions {
public:
    CommonDebugs();

private:
    void CollectAllUnlockedUnclaimed();

    static inline PerGame<bool> _breaksNextLevel = false;
    Inject<TollmarkUIPanelService> _panelService;
    Inject<GameStateService> _gameState;
    Inject<TollmarkAdsService> _adsService;
    Inject<ChestFactory> _chestFactory;
    Inject<LevelCurrencyFactory> _levelCurrencies;
    Inject<LevelChestFactory> _levelChests;
    Inject<LevelTreatBoxFactory> _levelTreatBoxes;
    Inject<LevelKit> _levelKit;
    Inject<AppReviewService> _appReviewService;
    Inject<DebugService> _debugService;
};
DEBUG_PAGE(CommonDebugs, Level)

CommonDebugs::CommonDebugs() {
    if (std::exchange(*_breaksNextLevel, false)) _levelKit->BaseContainer = _levelKit->ObstacleContainer = nullptr;

    category("Common");
    button("PlayCutscene", [this] {
        // A second celebration would replace the real one, and the level would never end.
        if (_gameState->CurrentGameState() == GameStateTypes::EndOfRoundCutscene) return;
        publish(PlayEndLevelCelebrationEvent{callback([this] { _panelService->ReturnFromCelebration(); })});
    });
    field("SkipAllRewardSequences", *UISettings::DebugSkipAllRewardSequences);
    button("CollectAllUnlockedUnclaimed", &CommonDebugs::CollectAllUnlockedUnclaimed);
    button("ShowMediationDebugger", [this] { _adsService->ShowMediationDebugger(); });
    button("ShowRateUsPopup", [this] { _panelService->Show(TollmarkPanelIds::POPUP_RATE_US); });
    button("ClearShownRateUsPopupFlag", [this] { _debugService->SetHas(AppReviewService::ReviewedKey, true, 0); });
    value("NextRateUsPopupAppearence", [this]() -> std::string {
        if (_appReviewService->PlayerHasReviewedApp()) return "N/A - Already Rated";
        return format("On First Load Level: {}",
                      AppReviewService::NextLevelThatAsks(_campaignProgress->CurrentLevelIndex()));
    });
    button("TriggerErrorPopup", [] {
        _breaksNextLevel = true;
        publish(LoadMiningGameEvent());
    }).drastic();
}

// Returns copies of the factory's pickups, because collecting a pickup removes it from the factory's list.
template <class Factory>
static auto CopiesOfPickups(const Factory& factory) {
    std::vector<std::remove_cvref_t<decltype(*factory.Instances()[0])>> all;
    for (const auto& pickup : factory.Instances()) all.push_back(*pickup);
    return all;
}

void CommonDebugs::CollectAllUnlockedUnclaimed() {
    for (const LevelCurrencyInstance& currency : CopiesOfPickups(*_levelCurrencies)) {
        if (currency.Model && currency.Model->running()) currency.Model->OnTouchDown({});
    }
    for (const LevelChestInstance& chest : CopiesOfPickups(*_levelChests)) {
        _levelChests->RemoveLevelChestInstance(chest.Id());
        _chestFactory->GrantChestContents({.ChestType = chest.ChestType(),
                                           .ProgressionLevel = _campaignProgress->CurrentRewardProgressionLevel(),
                                           .CollectionMethod = ChestCollectionMethodTypes::FromGround});
    }
    for (const LevelTreatBoxInstance& box : CopiesOfPickups(*_levelTreatBoxes)) {
        _levelTreatBoxes->RemoveLevelTreatBoxInstance(box.Id());
        publish(GrantTreatBoxEvent{.StatType = box.StatType()});
    }
}
