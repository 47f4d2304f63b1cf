#pragma once
#include <deque>

#include "engine/base/scope.h"
#include "localisation/LocStruct.h"
#include "presentation/camera/WorldRenderingPause.h"
#include "rewards/api/RewardScreenMessages.h"
#include "rewards/api/RewardScreenPieces.h"
#include "rewards/ui/screen/DisplayedCopyCounts.h"
#include "ui/panels/UIPanel.h"

class AddressableImage;
class CardUI;
class ChestOpeningUI;
class CollectibleTile;
class ConfigService;
class CurrencyUIReward;
class FadingGroup;
class Image;
class ParticleSystem;
class RewardBoards;
class SlideParent;
class UnseenRewards;

// The reward screen. It presents what was granted, result by result, and then calls back. Requests wait their turn, and
// each is finished once, whatever goes wrong: a result that cannot be shown is logged and skipped.
//
// MultiRewardFlowPopup.cpp leads through the requests; RewardPresentations.cpp has the ways to present a result.
class MultiRewardFlowPopup : public UIPanel {
public:
    void OnShowPopup(const UIShowMultiRewardPopupEvent& request);
    void UI_Tapped() { _tapToContinue = true; }

    Task<> PlayMetaWumbleActivationChestFlow(ElementId wumble);  // the chest slides out of sight meanwhile

    // These functions present a result in different ways. The kind of the reward chooses one (RewardKind::Show).
    using Result = std::shared_ptr<const RewardResults>;
    Task<> PlayCurrencySequence(CurrencyTypes currency, std::string amountText);
    Task<> PlayCustomCurrencySequence(LocStruct displayName, std::string spriteID, std::string amountText);
    Task<> PlayCustomCardSequence(CardCopies copies);
    Task<> PlayCustomMetaWumbleSequence(MetaWumbleCopies copies);
    Task<> PlayChestRewardSequence(std::shared_ptr<const ChestRewardResults> chest);
    Task<> PlayHaul(std::shared_ptr<const HaulResults> haul);
    Task<> PlayStep(Result result);  // plays the prefab's step for this kind of reward, or shows title and look
    Task<> ShowOnlyBoards();         // leaves the stage empty
    RewardBoards& Boards() const;

protected:
    void OnInit() override;
    void OnTurnOn() override;
    void OnShown() override;
    void OnHideCalled() override;
    void OnHidden() override;

    Ref<AddressableImage> background;
    std::vector<Ref<Image>> gradientComponents;
    Ref<RewardBoards> boards;
    Ref<FadingGroup> currencyTapGroup;
    Ref<ParticleSystem> specialRarityParticle;
    std::vector<Ref<SceneObject>> specialRarityGroup;

    // Each of these lies in a SlideParent.
    Ref<ChestOpeningUI> chestOpeningUI;
    Ref<CurrencyUIReward> currencyUIReward;
    Ref<CardUI> cardUIReward;
    Ref<SceneObject> metaWumbleUIReward;                // an IMetaWumbleRewardTile
    std::map<std::string, Ref<SceneObject>> sequences;  // IRewardScreenSequences, by the names of their reward kinds
    // The pieces do not lie in a SlideParent: they are only switched on and off.
    std::map<std::string, Ref<SceneObject>> pieces;  // IRewardScreenPieces, by the names of their reward kinds

private:
    struct Request {
        UIShowMultiRewardPopupEvent Message;
        DisplayedCopyCounts Counts;
        bool IsFinished = false;
    };

    void ShowNextRequest();
    void Finish(Request& request);
    void OnClosed(const std::string& result);
    void ClearStage();
    Task<> StartSequence();
    Task<> ReleaseTouches();

    Task<> Present(Result result);
    bool GivesOneByOne(const ChestRewardResults& chest) const;
    Task<> PlayCopies(CollectibleTile* tile, SlideParent* stage, int rarity);
    Task<> PutChestAway();
    Task<> PlaySequence(Result result, Ref<SceneObject> sequence);
    Task<> PlayPiece(Result result, Ref<SceneObject> piece);
    Task<> PlayMagicWumbleActivationSequence(ElementId wumble);
    Task<> WaitForTap();
    void ShowSpecialRarity(bool isShown);
    DisplayedCopyCounts& Counts() { return _current->Counts; }

    Inject<ConfigService> _configService;
    Inject<CameraController> _cameraController;
    Inject<UnseenRewards> _unseenRewards;
    std::optional<Request> _current;
    std::deque<Request> _waiting;
    bool _tapToContinue = false;
    int _sequence = 0;  // lets the sound of each reward rise above the one before
    Ref<IRewardScreenPiece> _shownPiece;
    Task<> _presenting, _chestLeaving, _releasingTouches;
    InputBlockerHolder _inputBlockerHolder;
    WorldRenderingPause _renderingPause;
};
