#include "abilities/kinds/happygolucky/HappyGoLuckyDisplay.h"

#include <algorithm>

#include "abilities/displays/CastAnimationHandler.h"
#include "abilities/kinds/happygolucky/HappyGoLuckyAbilityResult.h"
#include "core/text/NumberText.h"
#include "engine/animation/motions.h"
#include "engine/base/log.h"
#include "engine/world/world_view.h"
#include "hud/FlyOutController.h"
#include "presentation/camera/CameraController.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"
#include "presentation/haptics/HapticsService.h"
#include "ui/settings/UICurrencySettings.h"

namespace {
template <class Handler>
class HappyGoLuckyHandler : public Handler {
protected:
    PriorityRanking Priority() const override { return PriorityRanking::High; }
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return display.ResultAs<HappyGoLuckyAbilityResult>();
    }
    static const HappyGoLuckyAbilityResult& ResultOf(const DisplayedAbility& display) {
        return *display.ResultAs<HappyGoLuckyAbilityResult>();
    }

    const HappyGoLuckySequenceSettings& _settings = Handler::template SettingsOf<HappyGoLuckySequenceSettings>();
};

class HappyGoLuckyFlyoutHandler : public HappyGoLuckyHandler<IVisualisationFlyoutHandler> {
    FlyOutShowPoint GetShowPoint(const DisplayedAbility&) const override { return FlyOutShowPoint::Immediate; }
    AbilityFlyoutData GenerateFlyout(const DisplayedAbility& display) const override {
        if (!CanProcessAbility(display)) return AbilityFlyoutData::Fallback();
        return {ResultOf(display).WorldPosition + _settings.OffsetEndPosition, {}, LocID("Ability_Lucky_leheapn")};
    }
};

class HappyGoLuckyAnimationHandler : public HappyGoLuckyHandler<CastAnimationHandler> {
    bool CanProcessAbility(const DisplayedAbility& display) const override {
        return HappyGoLuckyHandler::CanProcessAbility(display) && CastAnimationHandler::CanProcessAbility(display);
    }
    PriorityRanking GetResolvingPriority(const DisplayedAbility&) const override { return PriorityRanking::Low; }
    const CastSettings& Settings() const override { return _settings; }

    Task<> Perform(Caster caster, DisplayedAbility display, bool) override {
        auto cast = [&](const HappyGoLuckyRecastEvent&) { Cast(caster); };
        const MessageListener<HappyGoLuckyRecastEvent, decltype(cast)> listening(cast);
        co_await nextMessage<HappyGoLuckySequenceCompleteEvent>(
            _settings.SequenceTimeoutDuration, [&](const HappyGoLuckySequenceCompleteEvent& complete) {
                return complete.HolderId == display.HolderId && complete.AbilityId == display.Ability->Id;
            });
    }
};

class HappyGoLuckyHapticsHandler : public HappyGoLuckyHandler<IVisualisationHapticsHandler> {
    Task<> ProcessAbilityHapticsAsync(DisplayedAbility display) override {
        auto vibrate = [&](const HappyGoLuckyRecastEvent& recast) {
            const ImpactFeedbackStyle pattern = PatternAt(recast.TriggerId, ResultOf(display).TriggerCount);
            if (pattern != ImpactFeedbackStyle::None) HapticsService::PlayHaptic(pattern);
        };
        const MessageListener<HappyGoLuckyRecastEvent, decltype(vibrate)> listening(vibrate);
        co_await until([&] { return display.Result->IsResolved(); });
    }
    ImpactFeedbackStyle PatternAt(int stage, int stages) const {
        if (stage + 1 == stages) return _settings.FinalHapticPattern;
        return stage == 0 ? _settings.StartHapticPattern : _settings.MiddleHapticPattern;
    }
};

// Shows a bundle of currency icons for as long as this object exists.
class CurrencyBundle : public LivingObject {
public:
    CurrencyBundle(FlyOutController& flyOuts, Vec3 place, const std::string& sprite,
                   const HappyGoLuckySequenceSettings::LerpSettings& settings)
        : _settings(settings) {
        for (int i = 0; i < settings.Size; ++i) {
            SceneObject& icon =
                _icons.emplace_back(flyOuts.GetFlyoutSpriteElement(place, sprite, settings.SeparationRadius))->object();
            tween(*this, {settings.InitDuration, Ease::OutBack}, 0.f, settings.DisplayScale,
                  [&icon](float scale) { icon.setLocalScale(Vec3{1, 1, 1} * scale); });
        }
    }
    ~CurrencyBundle() override { end(); }

    void Hop() {
        Punch punch{_settings.PunchDirection, _settings.PunchDuration, _settings.PunchVibrato,
                    _settings.PunchElasticity};
        for (const PooledFlyOut<FlyOutUI>& icon : _icons) {
            punchPosition(*this, icon->object(), punch);
            punch.delay += _settings.PunchOffsetDelay;
        }
    }

private:
    const HappyGoLuckySequenceSettings::LerpSettings& _settings;
    std::vector<PooledFlyOut<FlyOutUI>> _icons;
};

class HappyGoLuckyPfxHandler : public HappyGoLuckyHandler<IVisualisationPfxHandler> {
    PriorityRanking GetResolvingPriority(const DisplayedAbility&) const override { return PriorityRanking::High; }

    Task<> DisplaySequenceAsync(DisplayedAbility display, bool canResolve) override {
        co_await CountUp(&ResultOf(display));
        if (canResolve) display.Result->Resolve();
        publish(HappyGoLuckySequenceCompleteEvent{display.HolderId, display.Ability->Id});
    }

    Task<> CountUp(const HappyGoLuckyAbilityResult* find) {
        const UICurrency& currency = _currencies.GetCurrency(find->Currency);
        const Vec3 start = OnScreen(find->WorldPosition),
                   end = OnScreen(find->WorldPosition + _settings.OffsetEndPosition);
        CurrencyBundle bundle(*_flyOuts, start, currency.CurrencySpriteIdNoOutline,
                              _settings.CurrencyBundleLerpSettings);
        const auto element = _flyOuts->GetFlyoutAmountElement(FlyoutTypes::HappyGoLuckyTotal, start);
        auto* total = element ? element->object().get<AnimatedFlyOutAmountUI>() : nullptr;
        if (!total) {
            logError(
                "[HappyGoLuckyPfxHandler] Received {} from the FlyOutController when expecting a "
                "AnimatedFlyOutAmountUI object",
                element ? element->object().name : "");
            co_return;
        }
        const auto show = [&](int stage, float share) {
            const double from = std::max(find->BaseIncome, find->AmountAfter(stage)), to = find->AmountAfter(stage + 1);
            const float progress = (float(stage) + share) / float(find->TriggerCount);
            total->AmountText->SetTextDirectly(FormatCurrencyAmount(from + (to - from) * share, currency));
            total->object().setPosition(lerp(start, end, progress));
            total->object().setLocalScale(lerp(_settings.StartScale, _settings.EndScale, progress));
        };
        const NameHash stageReached(_settings.TriggerStageAnimParameter);

        publish(HappyGoLuckySequenceStartEvent{});
        for (int stage = 0; stage < find->TriggerCount; ++stage) {
            show(stage, 0);
            total->MechanimAnimator->setInt(stageReached, stage);
            co_await seconds(stage == 0 ? _settings.InitialStageDelayTime : _settings.StageDelayTime);

            total->MechanimAnimator->setInt(stageReached, stage + 1);
            Reveal(*find, stage, start);
            total->object().setSiblingIndex(int(total->object().parent()->children().size()) - 1);
            publish(HappyGoLuckyRecastEvent{stage});
            bundle.Hop();
            for (float counted = 0; counted < _settings.StageLerpTime;) {
                co_await nextFrame();
                counted += float(Game::current().frameTime());
                show(stage, std::min(counted / _settings.StageLerpTime, 1.f));
                publish(HappyGoLuckyAmountTickEvent{});
            }
        }
        co_await seconds(_settings.EndDelayTime);
    }

    void Reveal(const HappyGoLuckyAbilityResult& find, int stage, Vec3 onScreen) {
        if (const std::vector<AssetReference>& effects = _settings.RewardStageParticles; !effects.empty()) {
            const AssetReference& effect = effects[std::min(size_t(stage), effects.size() - 1)];
            run(AddressablePFXFactory::AsyncPlayPfxAsset(effect, *_scope, find.WorldPosition));
        }
        _flyOuts->ActivateFlyoutAmount(FlyoutTypes::HappyGoLuckyMultiplier, onScreen,
                                       "x" + ForPlayers(ToPatternString(find.Multiplier * (stage + 1), "0.#")));
    }

    static std::string FormatCurrencyAmount(double amount, const UICurrency& currency) {
        return format("<sprite name=\"{}\"> {}", currency.CurrencyTextAtlasName, ToAbbreviatedString(amount));
    }
    Vec3 OnScreen(Vec3 place) const {
        const Vec2 point = _camera->WorldCamera->toScreen(place);
        return {point.x, point.y, 0};
    }

    Inject<Scope> _scope;
    Inject<CameraController> _camera;
    Inject<FlyOutController> _flyOuts;
    const UICurrencySettings& _currencies = SettingsOf<UICurrencySettings>();
};
}  // namespace

CONTENT(HappyGoLuckySequenceSettings, BASE(CastSettings), RewardStageParticles, StageLerpTime, InitialStageDelayTime,
        StageDelayTime, EndDelayTime, OffsetEndPosition, StartScale, EndScale, TriggerStageAnimParameter,
        CurrencyBundleLerpSettings, StartHapticPattern, MiddleHapticPattern, FinalHapticPattern)
CONTENT(AnimatedFlyOutAmountUI, BASE(FlyOutAmountUI), MechanimAnimator)
CONTENT(HappyGoLuckyFlyoutHandler)
CONTENT(HappyGoLuckyAnimationHandler)
CONTENT(HappyGoLuckyHapticsHandler)
CONTENT(HappyGoLuckyPfxHandler)
