// Tutorial steps that show the player something, without waiting for input.
#include "core/save/CampaignProgress.h"
#include "engine/base/log.h"
#include "engine/canvas/rectangle.h"
#include "hud/api/HudPanelIds.h"
#include "hud/places/ExpandableButtonTabController.h"
#include "hud/tabs/HUDScreens.h"
#include "level/obstacles/MetaObstacleFactory.h"
#include "presentation/api/CameraMessages.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/camera/CameraController.h"
#include "tutorial/steps/FTUEStep.h"
#include "tutorial/targets/WorldTargets.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/api/PopupMessages.h"

namespace {
// Waits until its target exists, and moves the camera to it.
template <class Target>
class ScrollCameraStep : public FTUEStep {
protected:
    Task<> Run() override {
        if (!co_await WaitFor("what the camera is to show", [this] { return _target.GetTargetObject(); })) co_return;
        const Vec3 place = _target.GetTargetObject()->position();
        publish(MoveCameraToPosEvent{.Pos = {int(place.x), int(place.z)}});
        co_await nextFrame();
    }

private:
    Target _target;
};
class FTUEStep_ScrollCameraToEvilWumble : public ScrollCameraStep<FTUETarget_EvilWumble> {};
class FTUEStep_ScrollCameraToPetWumble : public ScrollCameraStep<FTUETarget_PetWumble> {};

class FTUEStep_ScrollToShopGroup : public FTUEStep {
protected:
    Task<> Run() override {
        const UIPanel* hud = _panelService->GetPanel(TollmarkPanelIds::HUD);
        HUDScreens* screens = hud ? hud->object().get<HUDScreens>() : nullptr;
        if (screens && _scrollDurationSecs == 0) {
            screens->ScrollShopGroup(_shopGroup, false);
        } else if (screens) {
            co_await seconds(_scrollDurationSecs / 2);
            co_await screens->ScrollShopGroupOverTime(_shopGroup, _scrollDurationSecs, 0.05f);
        }
        co_await nextFrame();
    }

    ShopGroups _shopGroup = ShopGroups::Consumables;
    float _scrollDurationSecs = 0.75f;
};

// The base class of steps that open or close groups of side buttons. The first target determines which groups.
class ExpandableTabStep : public FTUEStep {
protected:
    std::string GetFriendlyDisplayName() const override {
        return FTUEStep::GetFriendlyDisplayName() + " - " + TargetsHandler.GetFriendlyDisplayName();
    }
};

class FTUEStep_OpenExpandableTab : public ExpandableTabStep {
protected:
    Task<> Run() override {
        const Rectangle* element = NeedTargetRectangle();
        if (!element) co_return;
        if (auto* group = element->object().get<ExpandableButtonTabController>())
            group->Show(true);
        else
            logError("{} cant find the expandable button", LogPrefix());
    }
};

class FTUEStep_CloseAllExpandableTab : public ExpandableTabStep {
protected:
    Task<> Run() override {
        FTUETarget* target = NeedTarget();
        const Rectangle* element = target ? target->GetTargetRectangle() : nullptr;
        if (!element) co_return;
        for (auto* group : element->object().allBelow<ExpandableButtonTabController>(false)) group->Hide(true);
    }
};

// Plays the end-of-level celebration, but the level continues afterwards.
class FTUEStep_Celebrate : public FTUEStep {
protected:
    Task<> Run() override {
        _isOver = false;
        publish(PlayEndLevelCelebrationEvent{callback([this] { _isOver = true; })});
        co_await WaitFor("the end of the celebration", [this] { return _isOver; });
        _panelService->ReturnFromCelebration();
    }

private:
    bool _isOver = false;
};

class FTUEStep_ShowInfoGraphic : public FTUEStep {
protected:
    Task<> Run() override {
        if (_campaignProgress->IsEventOver()) co_return;
        UIShowInfoPopupEvent pages{.ShowFlagInfoGraph = _showFlagInfoGraph,
                                   .ShowTrophyInfoGraph = _showTrophyInfoGraph,
                                   .ShowCoopRaceInfoGraph = _showCoopRaceInfoGraph,
                                   .ShowJubbleDropInfoGraph = _showJubbleDropInfoGraph,
                                   .JubbleBoneRaceInfoGroup = _jubbleBoneRaceInfoGroup,
                                   .ShowBattlePassInfoGroup = _battlepassInfoGroup};
        if (_battlepassInfoGroup) pages.ShowNext.push_back({.ShowBattlePassPremiumInfoGroup = true});
        publish(pages);
        co_await nextFrame();
    }

    bool _showFlagInfoGraph = false, _showTrophyInfoGraph = false, _showCoopRaceInfoGraph = false;
    bool _showJubbleDropInfoGraph = false, _jubbleBoneRaceInfoGroup = false, _battlepassInfoGroup = false;

private:
    InjectFromLevel<CampaignProgress> _campaignProgress;
};

class FTUEStep_ScrollCameraToMagicObstacle : public FTUEStep {
protected:
    Task<> Run() override {
        static constexpr GridVector before{0, -5};
        const MetaObstacleInstance* obstacle = _magicObstacles->GetAccessibleObstacleVector();
        if (!obstacle) co_return;
        publish(MoveCameraToPosEvent{.Pos = obstacle->IdPos() + before});
        co_await seconds(CameraController::MoveSeconds);
    }

private:
    InjectFromLevel<MetaObstacleFactory> _magicObstacles;
};
}  // namespace

CONTENT(FTUEStep_Celebrate, BASE(FTUEStep))
CONTENT(FTUEStep_ScrollCameraToEvilWumble, BASE(FTUEStep))
CONTENT(FTUEStep_ScrollCameraToPetWumble, BASE(FTUEStep))
CONTENT(FTUEStep_ScrollToShopGroup, BASE(FTUEStep), _shopGroup, _scrollDurationSecs)
CONTENT(FTUEStep_OpenExpandableTab, BASE(FTUEStep))
CONTENT(FTUEStep_CloseAllExpandableTab, BASE(FTUEStep))
CONTENT(FTUEStep_ShowInfoGraphic, BASE(FTUEStep), _showFlagInfoGraph, _showTrophyInfoGraph, _showCoopRaceInfoGraph,
        _showJubbleDropInfoGraph, _jubbleBoneRaceInfoGroup, _battlepassInfoGroup)
CONTENT(FTUEStep_ScrollCameraToMagicObstacle, BASE(FTUEStep))
