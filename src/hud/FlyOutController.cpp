#include "hud/FlyOutController.h"

#include <algorithm>
#include <cmath>

#include "core/config/ConfigService.h"
#include "core/time/GameStateMessages.h"
#include "core/util/Random.h"
#include "engine/animation/tween.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/base/need.h"
#include "engine/base/scoped_flag.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/group.h"
#include "engine/canvas/screen.h"
#include "engine/scene/prefab.h"
#include "hud/FlyOutUI.h"
#include "presentation/input/GameStateService.h"
#include "ui/TollmarkUIPanelService.h"
#include "ui/settings/UISettings.h"

CONTENT(FlyOutUI, SpriteImage)
CONTENT(FlyOutAmountUI, AmountText, "TweenAnimator", Animator)
CONTENT(FlyOutController, coinParent, amountParent, flyOutTemplate, allFlyoutTemplates, canvas)

static constexpr int SpritesAtOnce = 100, AmountsAtOnce = 10;
static constexpr Vec2 FloatingTextSize{260, 90};  // width of a floating text and height of its path, in canvas units
// The minimum distance between a localised text's centre and the left and right screen edges, in canvas units. It keeps
// the text clear of the side buttons.
static constexpr float SideMargin = 390;

// In these states, a screen covers the whole window, so fly-outs are hidden. They still run, so that counters are
// updated.
static constexpr GameStateTypes StatesWithoutFlyOuts[] = {GameStateTypes::SplashScreen, GameStateTypes::ChestOpening,
                                                          GameStateTypes::ChestRewardSummary};

void FlyOutAmountUI::LateUpdate() {
    const Rectangle &own = Rectangle::of(AmountText->object()), &room = Rectangle::of(*object().parent());
    const auto beyond = [&](int corner) {
        return own.toScreen(own.rect().corner(corner)).y - room.toScreen(room.rect().corner(corner)).y;
    };
    const float way = std::max(beyond(1), 0.f) + std::min(beyond(0), 0.f);
    if (way != 0) object().setPosition(object().position() - Vec3{0, way, 0});
}

void FlyOutController::Awake() {
    Spawn(_sprites, flyOutTemplate, *coinParent, SpritesAtOnce);
    for (const auto& mapping : allFlyoutTemplates)
        Spawn(_amounts[mapping.value.Address], mapping.value, *amountParent, AmountsAtOnce);
    on([this](const GameStateUpdatedEvent& change) {
        _isInLevel = change.NewGameState == GameStateTypes::MainGameplay;
        if (change.PreviousGameState == GameStateTypes::MainGameplay) _shownSpecialAmounts.clear();
        need(object().get<CanvasGroup>())
            .setAlpha(std::ranges::count(StatesWithoutFlyOuts, change.NewGameState) ? 0 : 1);
    });
}

template <class T>
void FlyOutController::Spawn(FlyOutPool<T>& pool, const AssetReference& prefab, SceneObject& parent, int count) {
    for (int i = 0; i < count; ++i) {
        SceneObject& object = spawn(prefab.Address, this->object().scope(), &parent);
        object.setActive(false);
        T* element = object.get<T>();
        if (!element) throw Error("{} has no {}", prefab.Address, typeName<T>());
        pool.push_back(element);
    }
}

bool FlyOutController::IsLevelSeen() const {
    const auto* panels = object().scope().find<TollmarkUIPanelService>();
    return panels && panels->IsLevelSeen();
}

void FlyOutController::PutInItsLayer(SceneObject& flying, SceneObject& frontLayer) const {
    const bool beginsInLevel = _levelLayer && _levelLayer->activeInHierarchy() && IsLevelSeen();
    flying.setParent(beginsInLevel ? _levelLayer.get() : &frontLayer);
}

Vec3 FlyOutController::GetRandomRadius(Vec3 startPosition, float radius) const {
    const float reach = radius * canvas->unit();
    return {startPosition.x + LooksRandom->Range(-reach, reach), startPosition.y + LooksRandom->Range(-reach, reach),
            0};
}

PooledFlyOut<FlyOutUI> FlyOutController::GetFlyoutSpriteElement(Vec3 startPosition, const std::string& sprite,
                                                                float radius) {
    if (_sprites.empty()) Spawn(_sprites, flyOutTemplate, *coinParent, SpritesAtOnce);
    PooledFlyOut<FlyOutUI> icon(_sprites);
    icon->SpriteImage->setSprite(sprite);
    PutInItsLayer(icon->object(), *coinParent);
    icon->object().setLocalScale({});
    icon->object().setPosition(GetRandomRadius(startPosition, radius));
    icon->object().setActive(true);
    return icon;
}

PooledFlyOut<FlyOutAmountUI> FlyOutController::GetFlyoutAmountElement(FlyoutTypes type, Vec3 startPosition) {
    const AssetReference wanted = Get(allFlyoutTemplates, type);
    if (!wanted.IsSet()) {
        logError("{} has no prefab for the amounts of {}", object().path(), enumName(type));
        return {};
    }
    auto& pool = _amounts[wanted.Address];
    if (pool.empty()) Spawn(pool, wanted, *amountParent, AmountsAtOnce);
    PooledFlyOut<FlyOutAmountUI> amount(pool);
    PutInItsLayer(amount->object(), *amountParent);
    amount->object().setPosition(startPosition);
    amount->object().setActive(true);
    return amount;
}

void FlyOutController::ActivateFlyoutAmount(FlyoutTypes type, Vec3 startPosition, const std::string& message,
                                            LocID locId) {
    const bool isSpecial = IsFlyOutTypeSpecial(type);
    if (isSpecial && !(_isInLevel && IsLevelSeen())) return;
    if (locId) {
        const float side = SideMargin * canvas->unit();
        startPosition.x = clamp(startPosition.x, side, Screen::current().size().x - side);
    }
    std::vector<ShownAmount>& shown = isSpecial ? _shownSpecialAmounts : _shownAmounts;
    const Vec2 room = FloatingTextSize * canvas->unit();
    std::erase_if(shown, [&](const ShownAmount& each) {
        const Vec3 way = each.Place - startPosition;
        const bool isInTheWay = std::abs(way.x) < room.x && std::abs(way.y) < room.y;
        return !each.Display.running() || (isSpecial && (isInTheWay || (locId && each.Word == locId)));
    });
    shown.push_back({startPosition, locId, ShowAmount(type, startPosition, message, locId)});
}

Task<> FlyOutController::ShowAmount(FlyoutTypes type, Vec3 startPosition, std::string message, LocID locId) {
    const PooledFlyOut<FlyOutAmountUI> amount = GetFlyoutAmountElement(type, startPosition);
    if (!amount) co_return;
    if (locId) {
        amount->AmountText->Set(locId);
    } else {
        amount->AmountText->SetTextDirectly(message);
    }
    amount->object().setLocalScale({});
    amount->Animator->Play();
    co_await until([&] { return !amount->Animator->IsAnimating(); });
}

void FlyOutController::ResetFlyouts() {
    _shownAmounts.clear();
    _shownSpecialAmounts.clear();
}

Task<> FlyOutController::StartFlyoutAsync(Flyout flyout) {
    {
        const ScopedFlag flying(ActiveFlyOutsCount);
        // Count the player as busy during the fly-out, so that no popup opens by itself.
        const auto watching = object().scope().get<GameStateService>().GetInteractionStateHolder();
        ActivateFlyoutAmount(flyout.Type, flyout.Start, flyout.AmountText);
        std::vector<Task<>> icons;
        for (int i = 0; i < flyout.IconCount; ++i) icons.push_back(FlyIcon(flyout, i));
        co_await nextFrame();
        for (Task<>& icon : icons) co_await icon;
    }
    flyout.OnAllArrived();
}

Task<> FlyOutController::FlyIcon(Flyout flyout, int index) {
    const FlyoutTweenSettings& times = _configService->GetGlobalConfig<UISettings>().FlyoutTweenSettings;
    const PooledFlyOut<FlyOutUI> icon = GetFlyoutSpriteElement(flyout.Start, flyout.Sprite, times.startingRadius);
    SceneObject& object = icon->object();
    const auto moveTo = [&](Vec3 target, const Timing& timing) {
        // Read the start position when the move begins, not when it is created.
        return tween(*icon.operator->(), timing, 0.f, 1.f,
                     [&object, target, from = std::optional<Vec3>()](float share) mutable {
                         if (!from) from = object.position();
                         object.setPosition(lerp(*from, target, share));
                     });
    };
    const auto delayed = [&](float seconds, Ease ease, float delay, float offset) {
        return Timing{seconds, ease, delay + offset * float(index)};
    };
    MotionSequence flight(*this);
    flight
        .add(tween(*icon.operator->(),
                   delayed(times.fanOutScaleDuration, times.fanOutScaleEase, 0, times.fanOutScaleDelayOffset), 0.f, 1.f,
                   [&object](float scale) { object.setLocalScale(Vec3{1, 1, 1} * scale); }))
        .pause(times.fanOutDelayDuration)
        .add(moveTo(GetRandomRadius(flyout.Start, times.fanOutRadius),
                    delayed(times.fanOutDuration, times.fanOutEase, 0, times.fanOutDelayOffset)))
        .with(moveTo(flyout.End,
                     delayed(times.flyToDuration, times.flyToEase, times.flyToDelay, times.flyToDelayOffset)));
    co_await until([&] { return !flight.running(); });
    flyout.OnIconArrived();
}
