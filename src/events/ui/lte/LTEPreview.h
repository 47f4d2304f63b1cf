#pragma once
#include <optional>

#include "core/application/InjectFromLevel.h"
#include "core/config/ElementId.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class AddressableButtonSprites;
class AddressableImage;
class BannerTagUI;
class Button;
class CardService;
class CharacterImage;
class ConfigService;
class FlagAmountUI;
class Image;
class LTERewardSummary;
class LTEService;
class MetaWumbleService;
class PetOutfitsService;
class PooledItems;
class UILocLabelTextMesh;
struct LTESettings;

// The page of an upcoming or running event (widget events/lte/Preview). Shows the event's big prize, some of its flag
// rewards, and the button to enter the event.
class LTEPreview : public Component {
public:
    void Show(const LTESettings& event);
    void UpdateTimers();
    void OnBigRewardTapped();

protected:
    Ref<BannerTagUI> bannerTagUI;
    Ref<UILocLabelTextMesh> lteStateText, lteDescriptionText, flagRewardTitleText;
    Ref<AddressableImage> ltePreviewSprite;
    Ref<Image> flagRewardBanner;
    Ref<PooledItems> PreviewLTERewards;
    std::vector<Ref<LTERewardSummary>> PreviewLTERewardsSummary;
    Ref<AddressableButtonSprites> moreRewardsButton;
    Ref<UILocLabelTextMesh> moreButtonText;

    Ref<Button> LTEPreviewButton, EarlyEntryPopupButton;
    Ref<UILocLabelTextMesh> LTEPreviewButtonText, RollingStartTimerText;
    Ref<SceneObject> rollingStartBanner, specialEventBanner;

    // These parts show the big prize: a card, an outfit or a Wumble.
    Ref<PooledItems> uniqueRewardCard;
    Ref<CharacterImage> RawRenderImage;
    Ref<AddressableImage> bigRewardImage, exclusiveTagImage;
    Ref<UILocLabelTextMesh> exclusiveText;
    Ref<Button> infoButton;
    Ref<FlagAmountUI> flagAmount;
    std::string petRig;

private:
    void ShowLooks(const LTESettings& event);
    void ShowBigReward(const LTESettings& event);
    void ShowUniqueCard(const LTESettings& event);
    void ShowWumbleOutfitReward(const LTESettings& event);
    void ShowMagicWumbleReward(const LTESettings& event);

    Inject<ConfigService> _configService;
    InjectFromLevel<LTEService> _lteService;
    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<PetOutfitsService> _petOutfitsService;
    InjectFromLevel<MetaWumbleService> _metaWumbleService;
    std::optional<ElementId> _shownWumble;
    std::optional<int> _shownSeconds;
};
