#include <algorithm>
#include <cmath>

#include "collections/api/IMetaWumbleInfo.h"
#include "core/config/ActiveCampaign.h"
#include "core/config/ConfigService.h"
#include "core/config/ToggleMapping.h"
#include "core/save/CampaignProgress.h"
#include "core/save/PlayerCurrencies.h"
#include "core/save/SaveHolds.h"
#include "core/util/Numbers.h"
#include "engine/canvas/group.h"
#include "engine/scene/prefab.h"
#include "events/api/ICoOpetitionRaceService.h"
#include "level/api/LevelLayoutSet.h"
#include "level/api/LevelPanelIds.h"
#include "level/derizurodorus/DerizurodoruService.h"
#include "level/grid/IGridStateInfoProvider.h"
#include "level/layout/LevelLayout.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleInstance.h"
#include "level/pickups/LevelChestFactory.h"
#include "level/pickups/LevelCurrencyController.h"
#include "level/pickups/LevelCurrencyFactory.h"
#include "level/ui/popups/BaseActivatePopup.h"
#include "level/ui/popups/PopupRows.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "minigames/api/MiniGameSourceData.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/granting/ObstacleRewardSettings.h"
#include "rewards/kinds/RewardIcons.h"
#include "ui/api/PanelMessages.h"
#include "ui/api/PopupMessages.h"
#include "ui/panels/OpenedBy.h"
#include "ui/settings/UICurrencySettings.h"
#include "ui/widgets/ThemedHeadings.h"

namespace {
// Opens the final gate, which ends the level, and shows what the next level offers. Asks for confirmation if valuable
// rewards are unclaimed or a race is running.
class EndLevelActivatePopup : public BaseActivatePopup {
public:
    EndLevelActivatePopup();
    void OnShowPopup(const UIShowEndLevelActivatePopupEvent& message);
    void Btn_Activate();
    void ShowJubbleChaseInfoPopup();
    void ShowRevUvoduzuInfoPopup();

protected:
    ActivationObjectTypes ActivationObjectType() const override { return ActivationObjectTypes::Gate; }
    void OnHidden() override;

    Ref<GateLock> _lock;
    Ref<CanvasGroup> _goButton;
    Ref<UILocLabelTextMesh> titleText, infoTextText;
    SceneObjects waysOn;  // shown only when there is a next level
    Ref<SceneObject> _unlockNewCardsParent, unlockNewMagicWumblesParent, jubbleChaseActiveNextLevel;
    SceneObjects revUvoduzuObjects, jubbleDropObjects;  // shown if that mini-game is played next
    Ref<BannerTagUI> bannerTagUI;
    Ref<BoneRaceRow> petBoneRaceGroup;
    Ref<GateItemsRow> consumableExtraRoot;

private:
    void ShowWhatComesNext();
    bool NextLevelHasRace() const;
    struct Unclaimed {
        GridVector Place;
        std::string Icon;
        bool MustBeDugOut = false;
    };
    std::vector<Unclaimed> WhatIsUnclaimed() const;
    bool CanBreak(GridVector cell) const;
    bool CanBeDugOut(GridVector cell) const;
    void CheckCoopRewardFlow();
    void Activate();
    Task<> OpenGate();

    InjectFromLevel<LevelCurrencyController> _currencies;
    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<IMetaWumbleInfo> _metaWumbles;
    InjectFromLevel<ICoOpetitionRaceService> _coopRace;
    Task<> _activating;
};
}  // namespace

CONTENT(EndLevelActivatePopup, BASE(BaseActivatePopup), _lock, _goButton, titleText, waysOn, infoTextText,
        _unlockNewCardsParent, unlockNewMagicWumblesParent, jubbleChaseActiveNextLevel, revUvoduzuObjects,
        jubbleDropObjects, bannerTagUI, petBoneRaceGroup, consumableExtraRoot, ACTION(Btn_Activate),
        ACTION(ShowJubbleChaseInfoPopup), ACTION(ShowRevUvoduzuInfoPopup))
OPENED_BY(EndLevelActivatePopup, POPUP_ENDLEVEL_ACTIVATE, UIShowEndLevelActivatePopupEvent)

// Some players double-tap the close button of the mini-game info popups, and the second tap could hit "Go!". So "Go!"
// ignores taps for a moment after a popup closes.
EndLevelActivatePopup::EndLevelActivatePopup() {
    on([this](const UIPopupPanelClosedEvent&) { _goButton->appear(Sight::Unasked); });
}

void EndLevelActivatePopup::OnShowPopup(const UIShowEndLevelActivatePopupEvent& message) {
    if (_currencies) _currencies->CollectAllFlagRewards();  // flags that are still on the ground count too
    _lock->Show(message.IdPos, message.CanOpen);
    const bool leadsOn = !_campaignProgress->IsInLastLevel();
    for (const Ref<SceneObject>& each : waysOn) each->setActive(leadsOn);
    titleText->Set(LocID(leadsOn ? "EndLevel_Title" : "EndLevel_LastTitle"));
    if (leadsOn) ShowWhatComesNext();
    ShowFor(message.IdPos);
}

void EndLevelActivatePopup::OnHidden() { petBoneRaceGroup->StopFollowing(); }

void EndLevelActivatePopup::ShowWhatComesNext() {
    const UICurrency& gold = _configService->NeedDynamicConfig<UICurrencySettings>().GetCurrency(CurrencyTypes::Gold);
    infoTextText->Set({LocID("EndLevel_Info"), {gold.CurrencyDisplayName}});
    bannerTagUI->Refresh();
    petBoneRaceGroup->ShowFinalGate();
    consumableExtraRoot->Show(true);
    const LevelLayout& level =
        _configService->NeedDynamicConfig<LevelLayoutSet>().GetSavedLevel(_campaignProgress->CurrentMainLevelId());
    const bool runs = MiniGameToBePlayed(level.MiniGameSettings, *_configService) == MiniGameTypes::RevUvoduzu;
    for (const Ref<SceneObject>& each : revUvoduzuObjects) each->setActive(runs);
    for (const Ref<SceneObject>& each : jubbleDropObjects) each->setActive(!runs);
    _unlockNewCardsParent->setActive(_cardService->CanGetNewCardsFromNextLevel());
    unlockNewMagicWumblesParent->setActive(_metaWumbles && _metaWumbles->CanGetNewWumblesFromNextLevel());
    jubbleChaseActiveNextLevel->setActive(NextLevelHasRace());
}

bool EndLevelActivatePopup::NextLevelHasRace() const {
    const auto& levels = _configService->NeedDynamicConfig<LevelLayoutSet>().levels;
    const size_t next = size_t(_campaignProgress->CurrentLevelIndex()) + 1;
    return _coopRace && !_coopRace->IsActivationDisabled() && next < levels.size() &&
           levels[next]->CoOpetitionRaceSettings.entry();
}

static std::string IconOf(const BasicObstacleReward& reward, const RewardIcons& icons) {
    if (reward.RewardType == RewardTypes::Chest) return icons.OfChest(reward.ChestRewardType);
    if (reward.RewardType == RewardTypes::TreatBox) return "gift";
    return icons.OfCurrency(reward.CurrencyRewardType, reward.Value);
}

// Lists valuable rewards that the player would leave behind. Rewards that can be collected now come before those that
// still have to be dug out. Within each group, chests come first.
std::vector<EndLevelActivatePopup::Unclaimed> EndLevelActivatePopup::WhatIsUnclaimed() const {
    std::vector<Unclaimed> all;
    const RewardIcons icons;
    const InjectFromLevel<LevelChestFactory> chests;
    for (const auto& chest : chests->Instances()) all.push_back({chest->Pos(), icons.OfChest(chest->ChestType())});
    const InjectFromLevel<DerizurodoruService> blossoms;
    for (int i = 0; i < blossoms->Count(); ++i) {
        if (const GridVector cell = (*blossoms)[i]; blossoms->IsClaimable(cell))
            all.push_back({cell, icons.OfChest(ChestTypes::DerizUrodoru)});
    }
    const InjectFromLevel<LevelCurrencyFactory> currencies;
    for (const auto& each : currencies->Instances()) {
        if (each->IsPremium()) all.push_back({each->Pos(), icons.OfCurrency(each->CurrencyType(), each->Amount())});
    }
    auto nextChest = std::ptrdiff_t(all.size());
    const InjectFromLevel<ObstacleFactory> obstacles;
    for (const ObstacleInstance* each : obstacles->RemainingObstaclesByList()) {
        if (!each->HasRemainingPremiumRewards() || !CanBeDugOut(each->IdPos())) continue;
        const BasicObstacleReward pays =
            _configService->NeedDynamicConfig<ObstacleRewardSettings>().GetRewardResultType(
                each->RewardType, _campaignProgress->CurrentRewardProgressionLevel());
        const auto place = pays.RewardType == RewardTypes::Chest ? all.begin() + nextChest++ : all.end();
        all.insert(place, {each->IdPos(), IconOf(pays, icons), true});
    }
    return all;
}

bool EndLevelActivatePopup::CanBreak(GridVector cell) const {
    const InjectFromLevel<ObstacleFactory> obstacles;
    const InjectFromLevel<MetaObstacleFactory> magicObstacles;
    const ObstacleInstance* obstacle = obstacles->TryGetAtPosition(cell);
    const MetaObstacleInstance* magic = magicObstacles->TryGetMetaObstacle(cell);
    if (!obstacle || !magic) return obstacle && obstacle->IsDestructible();
    return _metaWumbles &&
           _metaWumbles->CanReachLevel(magic->MetaObstacleGridData.MetaObstacleIndex, magic->RequiredWumbleLevel());
}

// Returns whether workers can dig their way to the cell. Magic obstacles block the path unless the right Wumble has the
// required level, or the player can afford the upgrades.
bool EndLevelActivatePopup::CanBeDugOut(GridVector cell) const {
    const InjectFromLevel<IGridStateInfoProvider> grid;
    const auto canBreak = [this](GridVector each) { return CanBreak(each); };
    return CanBreak(cell) &&
           !grid->GetPathThroughObstacles({}, {cell}, canBreak, [](GridVector) { return 1.0; }).empty();
}

void EndLevelActivatePopup::Btn_Activate() {
    const bool isRacing = _coopRace && _coopRace->EventRunning();
    const std::vector<Unclaimed> unclaimed = WhatIsUnclaimed();
    if (!isRacing && unclaimed.empty()) return CheckCoopRewardFlow();
    ReturnGameState();
    UIShowUnclaimedRewardsPopupEvent question{.IdPos = idPos,
                                              .HasUnclaimedRewards = !unclaimed.empty(),
                                              .HasCoopRaceActive = isRacing,
                                              .OnConfirm = callback(&EndLevelActivatePopup::CheckCoopRewardFlow)};
    if (!unclaimed.empty()) {
        question.FirstUnclaimed = unclaimed.front().Place;
        question.MustBeDugOut = unclaimed.front().MustBeDugOut;
    }
    for (const Unclaimed& each : unclaimed) {
        if (std::ranges::find(question.UnclaimedIcons, each.Icon) == question.UnclaimedIcons.end())
            question.UnclaimedIcons.push_back(each.Icon);
    }
    publish(question);
    UI_ClosePopup_Cancel();
}

// Claims the rewards of the level's race, if there are any, and then opens the gate.
void EndLevelActivatePopup::CheckCoopRewardFlow() {
    if (!_coopRace || !(_coopRace->EventRunning() || _coopRace->HasRewardAvailable())) return Activate();
    UI_ClosePopup_Cancel();
    _coopRace->ClaimRaceRewards(callback(&EndLevelActivatePopup::Activate));
}

void EndLevelActivatePopup::Activate() { _activating = OpenGate(); }

Task<> EndLevelActivatePopup::OpenGate() {
    const Ref<LevelCurrencyController> currencies = _currencies.get();
    co_await nextFrame();
    if (!currencies) co_return;  // the level has ended; when it is loaded again, the gate is still closed
    currencies->CollectAllFlagRewards();
    {
        // Save the opened gate and its bone race reward together.
        const SaveTransaction save("FinalGateOpened");
        PublishActivation();
    }
    UI_ClosePopup_Cancel();
}

void EndLevelActivatePopup::ShowJubbleChaseInfoPopup() {
    publish(UIShowInfoPopupEvent{.ShowJubbleDropInfoGraph = true});
}

void EndLevelActivatePopup::ShowRevUvoduzuInfoPopup() {
    publish(UIShowInfoPopupEvent{.ShowRevUvoduzuInfoGraph = true});
}
