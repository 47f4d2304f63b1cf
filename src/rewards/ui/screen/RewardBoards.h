#pragma once
#include <optional>

#include "engine/base/scope.h"
#include "engine/scene/scene.h"

class AddressableImage;
class ConfigService;
class FadingGroup;
class UILocLabelTextMesh;
struct RewardResults;
struct UIShowMultiRewardPopupEvent;

// The counters above the reward screen. They say what the reward on stage was won with: an event's flag or
// leaderboard, a bone, or the points or place in a race.
class RewardBoards : public Component {
public:
    void Begin(const UIShowMultiRewardPopupEvent& request);
    void ShowFor(const RewardResults& result);  // before it is presented
    void Pass(const RewardResults& result);     // afterwards; some results are only there to switch a board
    void FadeOut();                             // until the next result
    void Hide();

protected:
    Ref<FadingGroup> flagCanvasGroup, leaderBoardCanvasGroup, coopGroupBoardCanvasGroup,
        coopLeaderBoardBoardCanvasGroup, vudOdudaRewardCanvasGroup;
    Ref<UILocLabelTextMesh> flagAmountText, flagLTEText, coopGroupScorePositionText, coopLeaderBoardPositionText,
        vudOdudaRewardText;
    Ref<AddressableImage> flagImage;

private:
    void NameFlags(const std::string& eventId);

    struct Counters {  // those that are switched on
        std::optional<int> Flags, Bones;
        bool Leaderboard = false, CoopGroup = false, CoopLeaderboard = false;
        std::vector<int> GroupPoints;  // of the group's rewards that are still to come
    };
    Inject<ConfigService> _configService;
    Counters _shown;
};
