#pragma once
#include "core/application/FromLevel.h"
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

// What the present event pays, in two tabs: for flags, and for places on the leaderboard (widget events/lte/Tabs). The
// rewards popup has them, and the event's screen once the event is over.
class LTETabs : public Component {
public:
    void UI_OpenLeaderboardTab();
    void UI_OpenRewardsTab();
    void UI_ShowInfoGraph();  // of the open tab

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
    FromLevel<LTEService> _lteService;
    FromLevel<LocalLeaderboardService> _leaderboardService;
    bool _isLeaderboardTabSelected = false;
};
