// The different kinds of gates, and what each does to the coins that touch it.
#include <algorithm>
#include <cmath>

#include "core/config/ConfigService.h"
#include "core/util/Random.h"
#include "engine/animation/animator.h"
#include "engine/base/log.h"
#include "engine/canvas/image.h"
#include "engine/physics/collider.h"
#include "engine/physics/rigid_body.h"
#include "engine/scene/prefab.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "minigames/GlobalRewardedMiniGameSettings.h"
#include "minigames/api/JubbleDropMessages.h"
#include "minigames/jubbledrop/JDManager.h"
#include "minigames/jubbledrop/gates/JDGateBase.h"
#include "minigames/jubbledrop/scenery/JDBackground.h"
#include "presentation/haptics/HapticsService.h"
#include "rewards/cards/ICardInfo.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/settings/UICurrencySettings.h"

static float BallModifiedSeconds(const JDBall& ball) {
    return float(ball.Board().GlobalSettings().BallModifiedDelay) / 1000;
}
static void TapLightly() { HapticsService::PlayHaptic(ImpactFeedbackStyle::Light); }

// A wall that coins bounce off.
class JDWall : public JDGateBase {};
CONTENT(JDWall, BASE(JDGateBase))

// The cover over a mystery gate. It breaks when the first coin touches it.
class JDMysteryGate : public JDGateBase {
    void OnEnterCollide(JDBall&) override {
        Break();
        publish(JDMysteryGateSFXEvent());
        TapLightly();
    }
};
CONTENT(JDMysteryGate, BASE(JDGateBase))

// The floor of the scenery, where coins score.
class JDPointGate : public JDCollisionBase {
    static constexpr float sinkingSeconds = 0.05f;

    void OnEnterCollide(JDBall& ball) override {
        Board().AddPoints(ball);
        publish(JDCoinClaimSFXEvent());
        TapLightly();
        ball.After(sinkingSeconds, [](JDBall& sunk) { sunk.Board().DestroyBall(sunk); });
    }
};
CONTENT(JDPointGate, BASE(JDCollisionBase))

// Destroys AmountToDestroy coins, and breaks with the last one.
class JDDestroyGate : public JDGateBase {
    void OnCreated() override { SetAppetite(GateData<JDDestroyGateData>().AmountToDestroy); }

    void OnEnterCollide(JDBall& ball) override {
        ball.After(BallModifiedSeconds(ball), [gate = Ref<JDDestroyGate>(this)](JDBall& eaten) {
            if (gate) gate->SpawnPFX(eaten);
            TapLightly();
            eaten.Board().DestroyBall(eaten);
            publish(JDCoinDestroySFXEvent());
        });
        SetAppetite(_appetite - 1);
        if (_appetite > 0) return;
        Break();
        publish(JDGateBreakSFXEvent());
    }

    void SetAppetite(int coins) {
        _appetite = coins;
        _text->SetTextDirectly(format("-{}", coins));
    }

    int _appetite = 0;
};
CONTENT(JDDestroyGate, BASE(JDGateBase))

// Makes a coin giant, so that it counts as three.
class JDGiantGate : public JDGateBase {
    static constexpr float growth = 1.75f, growingSeconds = 0.2f;

    void OnCreated() override { _text->SetTextDirectly("x3"); }

    void OnEnterCollide(JDBall& ball) override {
        if (ball.Is.IsGiant) return publish(JDCoinMissSFXEvent());
        ball.Is.IsGiant = true;
        ball.After(BallModifiedSeconds(ball), [this](JDBall& giant) {
            SpawnPFX(giant);
            giant.Grow(giant.Size(), giant.Size() * growth, growingSeconds);
            publish(JDCoinGiantSFXEvent());
            TapLightly();
        });
    }
};
CONTENT(JDGiantGate, BASE(JDGateBase))

// Launches each coin back up, but only once.
class JDLaunchPad : public JDGateBase {
    static constexpr int sidewaysImpulse = 50;

    void OnEnterCollide(JDBall& ball) override {
        std::erase_if(_launched, [](const Ref<JDBall>& each) { return !each; });
        if (std::ranges::count(_launched, &ball, &Ref<JDBall>::get)) return publish(JDCoinMissSFXEvent());
        SpawnPFX(ball);
        _launched.push_back(&ball);
        ball.Body().setVelocity({});
        ball.Body().setAngularVelocity({});
        const auto sideways = float(GameRandom->Range(-sidewaysImpulse, sidewaysImpulse));
        ball.Body().addImpulse({sideways, GateData<JDLaunchPadData>().LaunchForce, 0});
        publish(JDCoinLaunchSFXEvent());
    }

    std::vector<Ref<JDBall>> _launched;
};
CONTENT(JDLaunchPad, BASE(JDGateBase))

// Holds coins back until the pile on it is heavy enough to break it.
class JDLockedGate : public JDGateBase {
    static constexpr float checkSeconds = 0.1f, creakingSeconds = 0.25f;

    void OnCreated() override {
        ShowMissing(GateData<JDLockedGateData>().UnlockRequirement);
        on(beforePhysicsStep(), &JDLockedGate::Step);
    }

    void OnEnterCollide(JDBall& ball) override {
        _directCollisions.push_back(&ball);
        SpawnPFX(ball);
    }
    void OnExitCollide(JDBall& ball) override {
        std::erase_if(_directCollisions, [&](const Ref<JDBall>& each) { return !each || each.get() == &ball; });
    }

    void Step() {
        if ((_timer += physicsStepSeconds) < (_broken ? creakingSeconds : checkSeconds)) return;
        _timer = 0;
        if (_broken) {
            HapticsService::PlayHaptic(ImpactFeedbackStyle::Medium);
            publish(JDGateBreakSFXEvent());
            return Break();
        }
        const int required = GateData<JDLockedGateData>().UnlockRequirement;
        ShowMissing(std::max(0, required - Weigh(required)));
        _broken = _missing == 0;
    }

    // Returns the total weight of the coins resting on the gate, directly or on other coins. Stops counting once it
    // reaches `enough`.
    int Weigh(int enough) {
        _heap.clear();
        int weight = 0;
        const auto add = [&](const std::vector<Ref<JDBall>>& balls) {
            for (const Ref<JDBall>& ball : balls) {
                if (!ball || std::ranges::count(_heap, ball.get())) continue;
                _heap.push_back(ball.get());
                weight += ball->Weight();
            }
        };
        add(_directCollisions);
        for (size_t i = 0; i < _heap.size() && weight < enough; ++i) add(_heap[i]->GetCollisions());
        return weight;
    }

    void ShowMissing(int weight) {
        if (weight != _missing) _text->SetTextDirectly(format("<sprite name=padlock>{}", weight));
        _missing = weight;
    }

    std::vector<Ref<JDBall>> _directCollisions;
    std::vector<const JDBall*> _heap;  // scratch buffer for Weigh
    int _missing = -1;
    float _timer = 0;
    bool _broken = false;
};
CONTENT(JDLockedGate, BASE(JDGateBase))

// Turns one coin into several. None of them can trigger the gate again.
class JDMultiplierGate : public JDGateBase {
    static constexpr float copySize = 0.15f;
    static constexpr float copyDistance = 0.06f;  // the copies' initial distance from the original coin

    void OnCreated() override {
        const auto chance = _cards->TryGetStatCardValue(CardStatTypes::GlobalJubbleDropMultiplierGateBonus);
        _multiplier = GateData<JDMultiplierGateData>().Multiplier + (chance && *chance >= GameRandom->NextFloat());
        _text->SetTextDirectly(format("x{}", _multiplier));
    }

    void OnEnterCollide(JDBall& ball) override {
        if (std::ranges::count(ball.Is.VisitedGates, this)) return publish(JDCoinMissSFXEvent());
        ball.Is.VisitedGates.push_back(this);
        ball.After(BallModifiedSeconds(ball), [this](JDBall& original) { Multiply(original); });
    }

    void Multiply(const JDBall& original) {
        SpawnPFX(original);
        TapLightly();
        JDBall::Traits traits = original.Is;
        ++traits.PrefabVariant;
        const float firstAngle = GameRandom->Range(0.f, 360.f);
        for (int i = 1; i < _multiplier; ++i) {
            publish(JDCoinMultiplySFXEvent());
            const Quat turn = Quat::around({0, 0, 1}, firstAngle + 360.f * float(i) / float(_multiplier - 1));
            const Vec3 place = original.object().position() + turn * Vec3{copyDistance, 0, 0};
            Board().SpawnBall(place, traits, copySize).Body().setVelocity(original.Body().velocity());
        }
    }

    int _multiplier = 1;
    Inject<ICardInfo> _cards;
};
CONTENT(JDMultiplierGate, BASE(JDGateBase))

// Gives the player one of its prizes when the first coin touches it.
class JDRewardGate : public JDGateBase {
protected:
    Ref<Image> _rewardIcon;         // the icon of the prize if there is only one
    Ref<SceneObject> _randomGroup;  // shown instead of the icon if there are several prizes

private:
    const std::vector<Asset<MiniGameRewardBase>>& Rewards() const { return GateData<JDRewardGateData>().Rewards; }

    void OnCreated() override {
        if (Rewards().empty()) logError("Reward Gate doesnt have any rewards assigned");
        _randomGroup->setActive(Rewards().size() > 1);
        const MiniGamePrize prize = Rewards().size() == 1 ? Board().PrizeOf(*Rewards()[0]) : MiniGamePrize();
        _rewardIcon->object().setActive(prize.Cards || prize.Elixir > 0);
        const auto* cards = _configService->GetDynamicConfig<UICardsSettings>(ConfigService::DEFAULT_ID);
        const auto* currencies = _configService->GetDynamicConfig<UICurrencySettings>(ConfigService::DEFAULT_ID);
        if (prize.Cards && cards) _rewardIcon->setSprite(cards->GenericCardIconAddress);
        if (prize.Elixir > 0 && currencies) _rewardIcon->setSprite(currencies->GetElixirIcon(prize.Elixir));
    }

    void OnEnterCollide(JDBall&) override {
        JDManager& manager = Board();
        if (Rewards().empty() || manager.GameEnded()) return;
        const MiniGameRewardBase& reward = *Rewards()[size_t(GameRandom->NextInt(int(Rewards().size())))];
        manager.AddRewardCollected(reward, manager.Background().ToScreen(object().position()));
        TapLightly();
        Break();
    }

    Inject<ConfigService> _configService;
};
CONTENT(JDRewardGate, BASE(JDGateBase), _rewardIcon, _randomGroup)
