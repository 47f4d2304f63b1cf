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

// Widgets shared by several screens of the bone race.

// Shows the gates needed to bring the pet back, and how many of them are open (widget events/bonerace/GateMeter).
class BoneRaceInactiveElement : public Component {
public:
    // With `showCrossedOutGates`, the open gates are crossed out and the counter shows 0.
    void UpdateState(int gatesOpened, int totalGates, bool showCrossedOutGates = false);

protected:
    Ref<PooledItems> meters;
    Ref<UILocLabelTextMesh> counterText;
};

// The tile of a bone's reward (widget events/bonerace/BoneReward). A tap explains the reward.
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

// Shows the pet in its current outfit. Without an outfit, clears the image and logs an error that names `asker`.
void ShowPetIn(CharacterImage& image, NameHash animation, std::string_view asker);
