#include "abilities/displays/CastAnimationHandler.h"

#include "core/config/GlobalElementRegister.h"
#include "core/util/ClassName.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"
#include "presentation/visuals/PooledCharacterModel.h"

bool CastAnimationHandler::CanProcessAbility(const DisplayedAbility& display) const {
    return display.ResultAs<PositionalAbilityResult>() && CharacterOf(display);
}

Task<> CastAnimationHandler::DisplaySequenceAsync(DisplayedAbility display, bool canResolve) {
    PooledCharacterModel wumble(CharacterOf(display)->CharacterVisualElement(), *_scope, /*isVisible*/ false);
    if (!wumble.Visual) co_return;
    SceneObject& model = wumble.Visual->object();
    AnimatorEventReceiver* receiver = FindSignalReceiver(*wumble.Visual.get(), ClassName(typeid(*this)));
    if (!receiver) co_return;
    const Vec3 place = PlaceOf(display);
    model.setPosition(place);
    model.setRotation({});  // the Wumble faces the player
    co_await Appear(place);

    AnimationSignalListener signals(*receiver);
    signals.On(Settings().PlayDisappearPFXSignal, [this, &place] {
        run(AddressablePFXFactory::AsyncPlayPfxAsset(Settings().DisappearPfx, *_scope, place));
    });
    model.setActive(true);
    co_await Perform({wumble.Animator, signals}, display, canResolve);
}

void CastAnimationHandler::Cast(const Caster& caster) const {
    caster.Animator.TriggerAnimation(NameHash(Settings().TriggerUseAnimatorProperty));
}

const IVisualisedCharacter* CastAnimationHandler::CharacterOf(const DisplayedAbility& display) const {
    return _elements->TryGetElement<IVisualisedCharacter>(display.HolderId);
}

Vec3 CastAnimationHandler::PlaceOf(const DisplayedAbility& display) const {
    const auto* own = display.ResultAs<IWumbleSpawnPositionResult>();
    const Vec3 base = own ? own->WumbleSpawnPosition : display.ResultAs<PositionalAbilityResult>()->WorldPosition;
    return base + Settings().PlacementOffset;
}

// Plays the effect with which the Wumble appears. Waits up to `PostAppearLoadTime` seconds for it to end, then lets it
// finish in the background.
Task<> CastAnimationHandler::Appear(Vec3 place) {
    Task<> effect = AddressablePFXFactory::AsyncPlayPfxAsset(Settings().AppearPfx, *_scope, place);
    if (Settings().PostAppearLoadTime > 0) {
        WaitForSeconds limit(Settings().PostAppearLoadTime);
        co_await until([&] { return !effect.running() || limit.over(); });
    }
    run(std::move(effect));
}
