#pragma once
#include "core/application/FromLevel.h"
#include "ui/panels/UIPanel.h"

class AddressableImage;
class CardService;
class CardUI;
class CharacterImage;
class ConfigService;
class IPetOutfits;
class TitleHeaderUI;
class UILocLabelTextMesh;
struct UIShowCardRewardInfoPopupEvent;

// Explains a reward that is no single card: random cards of a rarity, syrup, or cards that unlock an outfit.
class CardRewardInfoPopup : public UIPanel_Popup {
public:
    void OnShowPopup(const UIShowCardRewardInfoPopupEvent& reward);

protected:
    Ref<TitleHeaderUI> titleHeaderUI;
    Ref<UILocLabelTextMesh> titleText, rewardInfoText, secondRewardInfoText;
    Ref<SceneObject> cardInfoGroup, dizurInfoGroup;
    Ref<AddressableImage> cardRarityImage;
    Ref<CardUI> dizurCard;
    Ref<CharacterImage> petImage;

private:
    void ShowCardInfo(const UIShowCardRewardInfoPopupEvent& reward);
    void ShowSyrupInfo(const UIShowCardRewardInfoPopupEvent& reward);
    bool TryShowDizurInfo(const UIShowCardRewardInfoPopupEvent& reward);

    Inject<ConfigService> _configService;
    FromLevel<CardService> _cardService;
    FromLevel<IPetOutfits> _outfits;
};
