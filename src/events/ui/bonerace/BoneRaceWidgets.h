#pragma once
#include <memory>

#include "core/application/InjectFromLevel.h"
#include "engine/base/name_hash.h"
#include "engine/scene/scene.h"

class AddressableImage;
class Button;
class CardService;
class CharacterImage;
class PooledItems;
class UILocLabelTextMesh;
struct RewardData;

// The parts that several screens of the bone race share.

// Counts the gates that bring the pet back (widget events/bonerace/GateMeter).
class BoneRaceInactiveElement : public Component {
public:
    // Shows how many gates were opened. With `showCrossedOutGates` these are crossed out, and the counter says 0.
    void UpdateState(int gatesOpened, int totalGates, bool showCrossedOutGates = false);

protected:
    Ref<PooledItems> meters;
    Ref<UILocLabelTextMesh> counterText;
};

// Shows what one bone pays (widget events/bonerace/BoneReward). A tap explains the reward.
class PetRaceRewardUI : public Component {
public:
    void SetRewardData(std::shared_ptr<const RewardData> reward, int boneNumber, bool isCollected);
    void UI_OnClicked();

protected:
    void Awake() override;

    Ref<UILocLabelTextMesh> rewardText, flagAmountText;
    Ref<AddressableImage> addressableImage;
    Ref<PooledItems> cardUIReward;
    Ref<Button> rewardButton;
    Ref<SceneObject> rewardInfoIcon;
    std::vector<Ref<SceneObject>> claimableGroup, nonClaimableGroup;

private:
    void ShowPicture();

    InjectFromLevel<CardService> _cardService;
    std::shared_ptr<const RewardData> _currentReward;
};

// Shows the pet in its present outfit. Without an outfit the image stays empty, and the log names `asker`.
void ShowPetIn(CharacterImage& image, NameHash animation, std::string_view asker);
