#include "core/config/ConfigService.h"
#include "engine/scene/prefab.h"
#include "events/bonerace/BoneRaceCycle.h"
#include "events/bonerace/BoneRaceRewardTrack.h"
#include "events/bonerace/JubbleBoneRaceService.h"
#include "events/ui/LTEHUDIndicator.h"
#include "events/ui/bonerace/BoneRaceWidgets.h"
#include "hud/api/IHudWidget.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "presentation/input/InputService.h"
#include "rewards/api/RewardData.h"
#include "rewards/cards/CardSettings.h"
#include "rewards/ui/RewardLook.h"
#include "ui/lists/PooledItems.h"
#include "ui/widgets/AddressableImage.h"
#include "ui/widgets/CountdownLabel.h"

namespace {
// The bone race's strip on the HUD, with the time left in the race and the next reward. While the pet is there, the
// strip also shows the collected bones and the pet's time left. Otherwise, it shows the gates needed to bring the pet
// back. A tap opens the list of rewards.
class JubbleBoneRaceHUD : public Component, public IHudWidget {
public:
    JubbleBoneRaceHUD() {
        on([this](const JubbleBoneRaceUpdatedEvent&) { UpdateUI(); });
    }
    void OnLevelLoaded() override { UpdateUI(); }
    void UpdateTimer() override {
        const bool endsSoon = _cycle && _cycle->TimeLeft() < WarningTime;
        for (const Ref<SceneObject>& warning : redMeterGroup) warning->setActive(endsSoon);
    }
    void UI_OpenBoneRacePopup() {
        if (InputService::CanTap()) publish(UIShowVudOdudaRewardsPopupEvent());
    }

protected:
    Ref<SceneObject> activeGroup, inActiveGroup, timerGroup, finishedTickGroup;
    std::vector<Ref<SceneObject>> redMeterGroup;
    Ref<PooledItems> activeIndicators;
    std::vector<Ref<CountdownLabel>> raceTimerTexts;
    Ref<CountdownLabel> petTimerText;
    Ref<UILocLabelTextMesh> bonesCollectedText;
    Ref<AddressableImage> nextRewardImage;
    Ref<BoneRaceInactiveElement> inactiveBoneRaceElement;

private:
    static constexpr TimeSpan WarningTime = TimeSpan::FromHours(1);

    void UpdateUI();
    void ShowBones(int collected, int total);
    std::string GetRewardIconId(const RewardData& reward) const;

    Inject<ConfigService> _configService;
    InjectFromLevel<JubbleBoneRaceService> _raceService;
    InjectFromLevel<BoneRaceCycle> _cycle;
    InjectFromLevel<BoneRaceRewardTrack> _track;
};
}  // namespace

CONTENT(JubbleBoneRaceHUD, activeGroup, inActiveGroup, timerGroup, finishedTickGroup, redMeterGroup, activeIndicators,
        raceTimerTexts, petTimerText, bonesCollectedText, nextRewardImage, inactiveBoneRaceElement,
        ACTION(UI_OpenBoneRacePopup))

void JubbleBoneRaceHUD::UpdateUI() {
    const JubbleBoneRaceService* race = _raceService.get();
    object().setActive(race && race->RaceInitalized() && race->BoneRaceActive());
    if (!object().active()) return;
    activeGroup->setActive(race->PetActive());
    inActiveGroup->setActive(!race->PetActive());
    inactiveBoneRaceElement->UpdateState(race->Race().GatesActivated, race->Race().RequiredGatesToActivated);
    ShowBones(race->Race().JubbleBonesCollected, int(_track->Rewards().size()));

    const RewardData* next = _track->Next();
    finishedTickGroup->setActive(!next);
    nextRewardImage->object().setActive(next);
    if (next) nextRewardImage->SetSprite(GetRewardIconId(*next));

    for (const Ref<CountdownLabel>& timer : raceTimerTexts) timer->CountTo(race->Race().RaceExpireDateTime);
    timerGroup->setActive(!race->Race().IsPaused());
    petTimerText->CountTo(race->GetPetExpireTime());
    UpdateTimer();
}

void JubbleBoneRaceHUD::ShowBones(int collected, int total) {
    bonesCollectedText->SetTextDirectly(format("{}/{}", collected, total));
    activeIndicators->Clear();
    for (int i = 0; i < total; ++i) activeIndicators->Add<LTEHUDIndicator>().SetIndicator(i < collected);
}

// Returns the reward's icon. For a card, this is the generic icon of its rarity.
std::string JubbleBoneRaceHUD::GetRewardIconId(const RewardData& reward) const {
    const auto* copies = dynamic_cast<const RewardSpecificCard*>(&reward);
    const CardData* card =
        copies ? _configService->NeedDynamicConfig<CardSettings>().TryGetCard(copies->CardID) : nullptr;
    return card ? LookOf(RewardCard(card->RarityType)).Icon : LookOf(reward).Icon;
}
