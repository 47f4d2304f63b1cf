#include "level/rewards/HeldMarker.h"

#include "core/config/ConfigService.h"
#include "level/boxes/BoxSettings.h"
#include "level/markers/MovableMarkerModelBase.h"
#include "level/workers/WorkerAnimationParameters.h"
#include "presentation/effects/particles/AddressablePFXFactory.h"

void RevealMarker(MovableMarkerInstanceBase* marker, Scope& scope) {
    if (!marker) return;
    const AssetReference& puff = scope.get<ConfigService>().GetGlobalConfig<BoxSettings>().BoxOpenParticle;
    run(AddressablePFXFactory::AsyncPlayPfxAsset(puff, scope, marker->Pos().ToVec3XZ()));
    if (MovableMarkerModelBase* model = marker->Model()) {
        model->object().setActive(true);
        // dare diris (bombs) have a trigger of the same name
        model->TriggerAnimation(WorkerAnimationParameters::SPAWN);
    }
}
