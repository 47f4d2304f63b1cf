/*
 * Checks which messages go out, and what the cameras do, while the end of a level is celebrated or
 * the view shakes. Each test publishes the event that starts the effect, lets frames pass, and
 * compares the text gathered in diary with the expected sequence. That text keeps growing until a
 * test clears it, so the order of its words is the order in which the messages arrived.
 */
#include "core/time/GameStateMessages.h"
#include "engine/animation/animator.h"
#include "presentation/api/CelebrationMessages.h"
#include "presentation/api/FadeMessages.h"
#include "presentation/quarry_fixture.h"

// Records the messages that are published during a celebration or a camera shake.
struct CameraEffects : QuarryTest {
    struct Diary : LivingObject {
        std::string text;
        Diary() {
            on([this](const FadeScreenInEvent&) { text += "in "; });
            on([this](const FadeScreenOutEvent&) { text += "out "; });
            on([this](const CameraInCloudsEvent&) { text += "clouds "; });
            on([this](const StoppedEndLevelCelebrationEvent&) { text += "stopped "; });
            on([this](const CameraShakeEndedEvent&) { text += "shaken "; });
            on([this](const UpdateGameStateEvent& message) { text += enumName(message.GameState) + " "; });
        }
        // The handlers append to text, which is already destroyed when the base destructor runs,
        // so end() is called here while it still exists.
        ~Diary() override { end(); }
        Callback<> note() {
            return callback([this] { text += "complete "; });
        }
    } diary;
    Ref<SceneObject> flight = rig.child("Celebration");
};

TEST_F(CameraEffects, TheEndOfALevelIsCelebratedOnce) {
    publish(PlayEndLevelCelebrationEvent{.OnAnimationCompleteCallback = diary.note()});
    EXPECT_EQ(diary.text, "out EndOfRoundCutscene ");
    // The block is a number, not a flag: the celebration must take back exactly what it added, or
    // the 0 expected after it is missed.
    EXPECT_EQ(*InputService::BlockTouchInputs, 1);
    wait(30);
    EXPECT_FALSE(view.enabled());
    const auto& flying = *flight->getBelow<WorldView>();
    EXPECT_TRUE(flying.running());
    EXPECT_NEAR(flying.toScreen({3, 0, 40}).x, 540, 1);
    const float before = flying.object().position().z;
    wait(90);
    EXPECT_GT(flying.object().position().z, before + 1);
    wait(180);
    EXPECT_EQ(diary.text, "out EndOfRoundCutscene in clouds out in complete stopped ");
    EXPECT_EQ(*InputService::BlockTouchInputs, 0);
    EXPECT_TRUE(view.enabled());
    EXPECT_FALSE(flight->active());
}

TEST_F(CameraEffects, ACelebrationEndsAlsoWithoutItsAnimator) {
    const struct {
        const char* name;
        void (*happens)(SceneObject& flight);
    } cases[] = {
        {"switched off", [](SceneObject& flight) { flight.setActive(false); }},
        {"destroyed", [](SceneObject& flight) { flight.destroy(); }},
    };
    // Both cases use the same flight object, so the one that destroys it has to come last.
    for (const auto& c : cases) {
        diary.text.clear();
        publish(PlayEndLevelCelebrationEvent{.OnAnimationCompleteCallback = diary.note()});
        wait(60);
        c.happens(*flight);
        wait(300);
        // Cut short, the flight sends neither "clouds" nor the second "out", but the callback and
        // the final message still come, in the same order as after a full flight.
        EXPECT_EQ(diary.text, "out EndOfRoundCutscene in complete stopped ") << c.name;
        EXPECT_EQ(*InputService::BlockTouchInputs, 0) << c.name;
        EXPECT_TRUE(view.enabled()) << c.name;
    }
}

TEST_F(CameraEffects, ShakesAddUpAndEnd) {
    const auto shake = [this](int shakes) {
        diary.text.clear();
        // Each shake adds 0.6 to the strength: the default of 0.7, minus 0.1.
        for (int i = 0; i < shakes; ++i) publish(CameraShakeEvent{.AdditionalShakeAmount = -0.1f});
        float furthest = 0;
        int frames = 0;
        // The loop ends with the first message; 600 frames is the limit, so a shake that never
        // ends fails the test instead of hanging it.
        for (; diary.text.empty() && frames < 600; ++frames) {
            wait(1);
            furthest = std::max(furthest, length(view.object().localPosition()));
        }
        EXPECT_GT(furthest, 0);
        EXPECT_EQ(view.object().localPosition(), Vec3());
        EXPECT_EQ(diary.text, "shaken ");
        return frames * frame;
    };
    // The strength decides how long a shake lasts. One starts at 0.6; two would make 1.2 but are
    // held at 1, which lasts 1 / 0.6, about 1.67 times as long. Five would make 3 and are held at
    // 1 too.
    const double one = shake(1), two = shake(2);
    EXPECT_NEAR(two / one, 1 / 0.6, 0.05) << "1 is the most, not 1.2";
    EXPECT_NEAR(shake(5), two, 0.01);
}
