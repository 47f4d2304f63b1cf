#include "app/level/campaign_game.h"
#include "core/application/ServiceUtilities.h"
#include "engine/scene/prefab.h"
#include "level/obstacles/IObstacleView.h"
#include "level/obstacles/ObstacleFactory.h"
#include "level/obstacles/ObstacleModel.h"

// Records what it is told to show.
struct HealthView : Component, IObstacleView {
    static inline HealthView* first = nullptr;
    float health = 1, from = 0, to = 0;
    ObstacleViewPreviewState preview{};
    Rectangle* whole = nullptr;

    void Init(GridVector idPos) override {
        if (idPos == GridVector()) first = this;
    }
    void RefreshHealthBar(float share) override { health = share; }
    void SetPreviewState(ObstacleViewPreviewState state) override { preview = state; }
    void ReduceHealthbar(float before, float after, bool) override { std::tie(from, to) = std::pair(before, after); }
    Rectangle* RectTransform() const override { return whole; }
    void SetRectTransform(Rectangle* rectangle) override { whole = rectangle; }

    void SetIsVisible(bool) override {}
    void SetVisible(bool) override {}
    void SetCanSee(bool) override {}
    void RefreshLevel(int, ObstacleRewardTypes) override {}
    void SetBackgroundColor(const ObstacleGridObject&) override {}
    void RefreshTimeLeft(double, std::optional<TimeSpan>, float) override {}
    void PerformUiAction(ObstacleUiActionTypes) override {}
    void RefreshPulsatingHealthBar(float) override {}
    void CancelReduction() override {}
};
CONTENT(HealthView)

TEST(ObstacleHealthView, ShowsWhatIsLeftAndWhatATimeSkipWouldLeave) {
    CampaignGame game({{"Health.json", R"({"components": {"HealthView": {}}})"},
                       {"levels/objects/Obstacle.json", R"({"children": [{"name": "Art"}], "components": {
        "ObstacleModel": {"_artParent": "Art", "_obstacleUITracker": "."},
        "CreateWorldUITracker": {"PrefabToTrack": "Health"}, "Collider": {}}})"}});
    game.start();
    ASSERT_TRUE(HealthView::first);
    const HealthView& view = *std::exchange(HealthView::first, nullptr);
    const ObstacleInstance& obstacle = *ServiceUtilities::GetServiceItem<ObstacleFactory>().TryGetAtPosition({0, 0});
    ObstacleModel& model = *obstacle.Model();
    const double whole = obstacle.HealthLeft();

    model.SetHealth(whole * (1 - 1e-12), {});
    EXPECT_LT(view.health, 1) << "what has lost a little never looks whole";

    const TimeSpan minute = TimeSpan::FromSeconds(60);
    model.PreviewConsumedTime(whole / 2, minute, TimeSpan::FromSeconds(15), true);
    EXPECT_EQ(view.preview, ObstacleViewPreviewState::Partial);
    EXPECT_FLOAT_EQ(view.from, 0.5f);
    EXPECT_FLOAT_EQ(view.to, 0.375f);
    model.PreviewConsumedTime(whole / 2, minute, TimeSpan::FromSeconds(90), false);
    EXPECT_EQ(view.preview, ObstacleViewPreviewState::Complete);
    EXPECT_EQ(view.to, 0);
    model.PreviewConsumedTime(whole / 2, {}, minute, false);  // nobody digs
    EXPECT_EQ(view.preview, ObstacleViewPreviewState::None);
}
