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

// The reward screen. Presents the rewards of a request one after another, and then calls its OnFinished. Requests are
// queued. OnFinished is called once per request, even if errors occur: a reward that cannot be shown is logged and
// skipped.
//
// MultiRewardFlowPopup.cpp handles the requests; RewardPresentations.cpp contains the ways to present a reward.
class MultiRewardFlowPopup : public UIPanel {
public:
    void OnShowPopup(const UIShowMultiRewardPopupEvent& request);
    void UI_Tapped() { _tapToContinue = true; }

    Task<> PlayMetaWumbleActivationChestFlow(ElementId wumble);  // the chest slides off-screen during the activation

    // These functions present a result in different ways. Each kind of reward chooses one of them in its Show function;
    // see RewardKind.h.
    using Result = std::shared_ptr<const RewardResults>;
    Task<> PlayCurrencySequence(CurrencyTypes currency, std::string amountText);
    Task<> PlayCustomCurrencySequence(LocStruct displayName, std::string spriteID, std::string amountText);
    Task<> PlayCustomCardSequence(CardCopies copies);
    Task<> PlayCustomMetaWumbleSequence(MetaWumbleCopies copies);
    Task<> PlayChestRewardSequence(std::shared_ptr<const ChestRewardResults> chest);
    Task<> PlayHaul(std::shared_ptr<const HaulResults> haul);
    // Plays the prefab's step or piece for this kind of reward. If there is none, shows the reward's title, icon and
    // amount, or throws if the reward is display-only.
    Task<> PlayStep(Result result);
    Task<> ShowOnlyBoards();  // does nothing; for kinds of rewards that only set the counters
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

    // Each of these elements has a SlideParent, on itself or on a parent.
    Ref<ChestOpeningUI> chestOpeningUI;
    Ref<CurrencyUIReward> currencyUIReward;
    Ref<CardUI> cardUIReward;
    Ref<SceneObject> metaWumbleUIReward;                // an IMetaWumbleRewardTile
    std::map<std::string, Ref<SceneObject>> sequences;  // IRewardScreenSteps, by the name of their reward kind
    // The pieces are not inside a SlideParent: they do not slide, but are only activated and deactivated.
    std::map<std::string, Ref<SceneObject>> pieces;  // IRewardScreenPieces, by the name of their reward kind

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
    int _sequence = 0;  // raises the pitch of the sound from one reward to the next
    Ref<IRewardScreenPiece> _shownPiece;
    Task<> _presenting, _chestLeaving, _releasingTouches;
    InputBlockerHolder _inputBlockerHolder;
    WorldRenderingPause _renderingPause;
};
