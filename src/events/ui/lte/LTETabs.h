#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class Button;
class ConfigService;
class Image;
class LTEScrollingRewardsManager;
class LTEService;
class LocalLeaderboardService;
class PooledItems;
class ScrollView;
class UILocLabelTextMesh;

// Two tabs with the current event's rewards: one for flags, one for leaderboard places (widget events/lte/Tabs). They
// are part of the rewards popup, and of the event screen once the event is over.
class LTETabs : public Component {
public:
    void UI_OpenLeaderboardTab();
    void UI_OpenRewardsTab();
    void UI_ShowInfoGraph();  // explains the open tab

protected:
    Ref<Button> leaderboardTabBtn, rewardsTabBtn;
    Ref<UILocLabelTextMesh> flagTitleText, titleText;
    Ref<Image> bannerImage;
    Ref<LTEScrollingRewardsManager> rewardsTab;
    Ref<ScrollView> leaderboardTab;
    Ref<PooledItems> leaderboardBrackets;

private:
    void Select(bool isLeaderboard);
    int FillBrackets();

    Inject<ConfigService> _configService;
    InjectFromLevel<LTEService> _lteService;
    InjectFromLevel<LocalLeaderboardService> _leaderboardService;
    bool _isLeaderboardTabSelected = false;
};
