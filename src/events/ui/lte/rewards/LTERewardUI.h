#pragma once
#include <map>
#include <memory>

#include "core/application/InjectFromLevel.h"
#include "core/types/Rarities.h"
#include "engine/math/math.h"
#include "engine/scene/scene.h"

class AddressableImage;
class Button;
class CardService;
class CharacterImage;
class FlagAmountUI;
class Image;
class LTEService;
class MetaWumbleService;
class PetOutfitsService;
class PooledItems;
class UILocLabelTextMesh;
struct LTESettings;
struct RewardData;
struct RewardSpecificCard;
struct RewardSpecificMetaWumble;

// The tile of a flag reward (widget events/lte/FlagReward). Shows the reward, the number of flags it needs, and whether
// the player has them. A tap explains the reward.
class LTERewardUI : public Component {
public:
    void SetRewardData(const LTESettings& event, int flagAmount);  // `flagAmount` is the flag's number, counted from 1
    void UI_OnClicked();

protected:
    Ref<FlagAmountUI> flagAmount;
    Ref<Image> background;
    Ref<AddressableImage> addressableImage;
    Ref<UILocLabelTextMesh> rewardText;
    Ref<Button> rewardButton;
    Ref<SceneObject> rewardInfoIcon, claimableGroup, waitsAtHomeIcon, magicWumbleLockIcon;
    Ref<PooledItems> cardUIReward;  // contains the card's tile if the reward is a specific card
    Ref<CharacterImage> magicWumbleRender;
    Color defaultBackgroundColor, upgradableMetaWumbleColor;
    std::map<CardRarityTypes, Color> flagRewardCardUIColors;

private:
    void ShowCard(const RewardSpecificCard& reward);
    void ShowWumble(const RewardSpecificMetaWumble& reward, const LTESettings& event, int flag);

    InjectFromLevel<LTEService> _lteService;
    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<PetOutfitsService> _petOutfitsService;
    InjectFromLevel<MetaWumbleService> _metaWumbleService;
    std::shared_ptr<const RewardData> _reward;  // the reward, including the bonus from cards
};
