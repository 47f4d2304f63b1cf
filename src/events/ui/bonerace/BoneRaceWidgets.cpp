#include "events/ui/bonerace/BoneRaceWidgets.h"

#include "collections/outfits/PetOutfitsService.h"
#include "core/config/ConfigService.h"
#include "engine/base/log.h"
#include "engine/canvas/button.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "rewards/api/StatMessages.h"
#include "rewards/cards/CardService.h"
#include "rewards/ui/RewardLook.h"
#include "rewards/ui/cards/CardUI.h"
#include "ui/lists/PooledItems.h"
#include "ui/rigs/CharacterImage.h"
#include "ui/widgets/AddressableImage.h"

namespace {
// One gate in the row of gates. Its members are the marks that are drawn over the faint gate icon.
class BoneRaceGateSlot : public Component {
public:
    Ref<SceneObject> opened, counted, crossedOut;
};
}  // namespace

CONTENT(BoneRaceGateSlot, opened, counted, crossedOut)
CONTENT(BoneRaceInactiveElement, meters, counterText)
CONTENT(PetRaceRewardUI, rewardText, flagAmountText, addressableImage, cardUIReward, rewardButton, rewardInfoIcon,
        claimableGroup, nonClaimableGroup, ACTION(UI_OnClicked))

void BoneRaceInactiveElement::UpdateState(int gatesOpened, int totalGates, bool showCrossedOutGates) {
    meters->Clear();
    for (int i = 0; i < totalGates; ++i) {
        const auto& slot = meters->Add<BoneRaceGateSlot>();
        slot.opened->setActive(i < gatesOpened);
        slot.counted->setActive(i < gatesOpened && !showCrossedOutGates);
        slot.crossedOut->setActive(i < gatesOpened && showCrossedOutGates);
    }
    counterText->SetTextDirectly(format("{}/{}", showCrossedOutGates ? 0 : gatesOpened, totalGates));
}

void PetRaceRewardUI::Awake() {
    on([this](const CardsUpdatedEvent&) {
        if (_currentReward && object().activeInHierarchy()) ShowPicture();
    });
}

void PetRaceRewardUI::SetRewardData(std::shared_ptr<const RewardData> reward, int boneNumber, bool isCollected) {
    _currentReward = std::move(reward);
    for (const Ref<SceneObject>& each : claimableGroup) each->setActive(isCollected);
    for (const Ref<SceneObject>& each : nonClaimableGroup) each->setActive(!isCollected);
    flagAmountText->SetTextDirectly(format("<sprite name=jubble_bone> {}", boneNumber));
    rewardText->Set(CaptionOf(*_currentReward, ConfigService::DEFAULT_ID));
    ShowPicture();
    rewardButton->setInteractable(CanExplain(*_currentReward));
    rewardInfoIcon->setActive(CanExplain(*_currentReward));
}

void PetRaceRewardUI::ShowPicture() {
    const auto* copies = dynamic_cast<const RewardSpecificCard*>(_currentReward.get());
    CardInstance* card = copies && _cardService ? _cardService->GetCardInstance(copies->CardID, true) : nullptr;
    cardUIReward->Clear();
    addressableImage->object().setActive(!card);
    if (card)
        cardUIReward->Add<CardUI>().SetCardData(*card, false, ConfigService::DEFAULT_ID, true);
    else
        addressableImage->SetSprite(LookOf(*_currentReward).Icon);
}

void PetRaceRewardUI::UI_OnClicked() { ExplainReward(*_currentReward, {.IsForMainGame = true, .Source = "Default"}); }

void ShowPetIn(CharacterImage& image, NameHash animation, std::string_view asker) {
    const InjectFromLevel<PetOutfitsService> outfits;
    if (outfits && outfits->SelectedPetOutfit())
        return image.Show(outfits->SelectedPetOutfit()->Data.CharacterVisualElement, animation);
    logError("{} {} = null", asker, outfits ? "SelectedPetOutfit" : "petOutfitService");
    image.Clear();
}
