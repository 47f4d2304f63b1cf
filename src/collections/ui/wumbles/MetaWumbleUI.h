#pragma once
#include "core/application/FromLevel.h"
#include "core/config/ElementId.h"
#include "rewards/api/RewardPieces.h"
#include "rewards/ui/cards/CollectibleTile.h"

class AddressableImage;
class CharacterImage;
class ConfigService;
class ILTEService;
class MetaWumbleInstance;
class MetaWumbleService;

// The card of a Wumble, wherever one is shown (widget collections/wumbles/WumbleCard): its portrait or living model,
// its level, and how near its next one is. It only reads its Wumble.
class MetaWumbleUI : public CollectibleTile, public IMetaWumbleRewardTile {
public:
    struct Look {
        bool ForceLocked = false, ForceUnOwned = false, HideLockState = false;
        std::string ConfigOverride;  // the campaign or event whose looks it takes
    };
    // A card that is bound anew takes no taps.
    void SetMetaWumbleData(MetaWumbleInstance& wumble, const Look& look);
    void SetMetaWumbleData(MetaWumbleInstance& wumble);
    void SetMetaWumbleData(ElementId wumble, bool forceUnownedState, const std::string& campaignId) override;
    void RefreshData(bool forceLocked = false);
    MetaWumbleInstance* Wumble() const { return _wumble.get(); }  // null once its level has ended

    bool ForceUnOwnedState = false;  // it looks as before it became active
    bool CanShowLinkedLTE = false;   // the sign of its event, while that is on

    void AllowCardTap(Callback<ElementId> onPressed, bool showInfoIcon = false);
    void OnTapped();

    void Show3DRender();
    void Return3DRender();

    // As a reward. The tile whose copies have woken the Wumble also counts those that were spent on that.
    void SetFakeCardRewardAmount(int startingAmount, int tempAmount) override;
    void ResetForcedUnowned() override;

    void UnlockCard() override;
    void AEV_UnlockCardState() override;

protected:
    void OnEnable() override;
    std::optional<Progress> GetProgress() const override;

    Ref<AddressableImage> wumbleImage, rarityBG, backFrameBG, rarityFrameBG, titleBG, lteActiveImage;
    Ref<CharacterImage> rawImage;
    Ref<UILocLabelTextMesh> wumbleLevel, wumbleTitle, genericUnlockLevelText;
    Ref<SceneObject> wumbleLevelGroup, newCardIcon, lockedGroup, maxLevelGroup, noOwnedGroup, unownedNote;
    std::string lockedBackground;
    Color _lockedIconColor, _unOwnedIconColor, _ownedIconColor;

private:
    void SetData(MetaWumbleInstance& wumble, const std::string& configOverride);
    void ShowLocked(bool isLocked);
    bool IsItsEventOn() const;

    Inject<ConfigService> _configService;
    FromLevel<ILTEService> _lteService;
    FromLevel<MetaWumbleService> _wumbles;
    Ref<MetaWumbleInstance> _wumble;
    Callback<ElementId> _onPressed;
    bool _hideLockState = false, _countsUntilAwake = false;
};
