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

// The counters above the reward screen. They say where the reward on stage comes from, such as an event's flag, a
// mini-game or a purchase. During an event they also say when a reward waits in the main campaign. Some kinds of
// rewards are only headlines, which set the counters for the rewards after them.
class RewardBoards : public Component {
public:
    void Begin(const UIShowMultiRewardPopupEvent& request);
    void Show(const RewardResults& next);  // call this before each result is presented
    void IncrementCounters();              // call this after each result has been presented
    void MakeRoom();                       // hides the boards until the next result, so that large things have room
    void Hide();

    // These functions say what the results after the present one were won with.
    void WonOnLeaderboard();  // also hides the counter of flags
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

    struct Counters {  // the counters that are switched on
        std::optional<int> Flags, Bones;
        bool Leaderboard = false, Source = false, CoopGroup = false, CoopLeaderboard = false;
        bool IsForMainCampaign = false;
        std::vector<int> GroupPoints;  // the points of the group's rewards that are still to come
    };
    Inject<ConfigService> _configService;
    Inject<ActiveCampaign> _activeCampaign;
    Counters _shown;
    bool _waitsAtHome = false;  // the result on stage waits for the player in the main campaign
};
