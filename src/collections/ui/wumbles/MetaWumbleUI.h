#pragma once
#include "core/application/InjectFromLevel.h"
#include "core/config/ElementId.h"
#include "rewards/api/RewardScreenPieces.h"
#include "rewards/ui/cards/CollectibleTile.h"

class AddressableImage;
class CharacterImage;
class ConfigService;
class ILTEService;
class MetaWumbleInstance;
class MetaWumbleService;

// A Wumble's card: its portrait or animated model, its level, and the progress towards the next level (widget
// collections/wumbles/WumbleCard).
class MetaWumbleUI : public CollectibleTile, public IMetaWumbleRewardTile {
public:
    struct Look {
        bool ForceLocked = false, ForceUnOwned = false, HideLockState = false;
        std::string ConfigOverride;  // the campaign or event whose visual style the card uses
    };
    // Sets the Wumble to show. The card ignores taps until AllowCardTap is called.
    void SetMetaWumbleData(MetaWumbleInstance& wumble, const Look& look);
    void SetMetaWumbleData(MetaWumbleInstance& wumble);
    void SetMetaWumbleData(ElementId wumble, bool forceUnownedState, const std::string& campaignId) override;
    void RefreshData(bool forceLocked = false);
    MetaWumbleInstance* Wumble() const { return _wumble.get(); }  // null if none is set, or it no longer exists

    bool ForceUnOwnedState = false;  // shows the Wumble as if it were not active yet
    bool CanShowLinkedLTE = false;   // shows the icon of the Wumble's event while the event is running or up next

    void AllowCardTap(Callback<ElementId> onPressed, bool showInfoIcon = false);
    void OnTapped();

    void Show3DRender();
    void Return3DRender();

    // Sets the amounts that the tile shows for a reward. If the new copies have activated the Wumble, the tile also
    // counts the copies that the activation used up.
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
    InjectFromLevel<ILTEService> _lteService;
    InjectFromLevel<MetaWumbleService> _wumbles;
    Ref<MetaWumbleInstance> _wumble;
    Callback<ElementId> _onPressed;
    bool _hideLockState = false, _countsUntilActive = false;
};
