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

// The labels and counters on the reward screen that show where the current reward comes from, such as a mini-game or an
// event's flag. During an event, they also show if the reward can only be used in the main campaign. Some kinds of
// rewards are not presented themselves, and only set the counters for the rewards that follow.
class RewardBoards : public Component {
public:
    void Begin(const UIShowMultiRewardPopupEvent& request);
    void Show(const RewardResults& next);  // call this before each result is presented
    void IncrementCounters();              // call this after each result has been presented
    void MakeRoom();                       // hides the counters until the next result, to make room for large content
    void Hide();

    // These functions choose the counters for the results that follow.
    void WonOnLeaderboard();  // also hides the flag counter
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

    struct Counters {  // the counters that are enabled, with their values
        std::optional<int> Flags, Bones;
        bool Leaderboard = false, Source = false, CoopGroup = false, CoopLeaderboard = false;
        bool IsForMainCampaign = false;
        std::vector<int> GroupPoints;  // the points for each remaining group reward
    };
    Inject<ConfigService> _configService;
    Inject<ActiveCampaign> _activeCampaign;
    Counters _shown;
    bool _waitsAtHome = false;  // what WaitsAtHome returned for the current reward
};
