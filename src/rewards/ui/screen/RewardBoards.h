#pragma once
#include <optional>

#include "core/types/EventTypes.h"
#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class ActiveCampaign;
class AddressableImage;
class ConfigService;
class FadingGroup;
class UILocLabelTextMesh;
struct RewardResults;
struct UIShowMultiRewardPopupEvent;

// The counters above the reward screen. They say what the reward on stage was won with: an event's flag or
// leaderboard, a season's pass, a mini-game, a bone, or the points or place in a race; and during an event, that it
// waits at home. Kinds of rewards that are headlines switch them for what follows.
class RewardBoards : public Component {
public:
    void Begin(const UIShowMultiRewardPopupEvent& request);
    void Show(const RewardResults& next);  // before each result is presented
    void CountOn();                        // afterwards
    void MakeRoom();                       // for large things, such as what comes out of a chest, until the next result
    void Hide();

    // What the results after this one were won with.
    void WonOnLeaderboard();  // and not with flags any more
    void WonByGroup(std::vector<int> points);
    void WonInRace(LeaderboardBracketTypes place);
    void WonWithBones(std::optional<int> count);

protected:
    Ref<FadingGroup> flagCanvasGroup, leaderBoardCanvasGroup, coopGroupBoardCanvasGroup,
        coopLeaderBoardBoardCanvasGroup, vudOdudaRewardCanvasGroup, sourceCanvasGroup, homeCanvasGroup,
        homeNoteCanvasGroup;
    Ref<UILocLabelTextMesh> flagAmountText, flagLTEText, coopGroupScorePositionText, coopLeaderBoardPositionText,
        vudOdudaRewardText, sourceText;
    Ref<AddressableImage> flagImage, sourceImage;

private:
    void NameFlags(const std::string& eventId);
    bool WaitsAtHome(const RewardResults& result) const;

    struct Counters {  // those that are switched on
        std::optional<int> Flags, Bones;
        bool Leaderboard = false, Source = false, CoopGroup = false, CoopLeaderboard = false;
        bool IsForMainCampaign = false;
        std::vector<int> GroupPoints;  // of the group's rewards that are still to come
    };
    Inject<ConfigService> _configService;
    Inject<ActiveCampaign> _activeCampaign;
    Counters _shown;
    bool _waitsAtHome = false;  // the result on stage
};
