#include "ui/rigs/PetWumbleRewardRenderTextureController.h"

#include "engine/base/log.h"
#include "presentation/assets/AddressableFactory.h"
#include "ui/rigs/PetWumbleRenderGroup.h"

CONTENT(PetWumbleRewardRenderTextureController, normalRenderGroup)

BorrowedRig::~BorrowedRig() {
    if (!_rig) return;
    _rig->UnloadWorker();
    AddressableFactory::ReturnPooledAsset(_rig->object().get<DynamicMonoManager>(), true);
}

// All rigs are at the same position, because each showcase only draws its own models.
BorrowedRig PetWumbleRewardRenderTextureController::CreateCustomWumbleRender(const std::string& address) {
    BorrowedRig borrowed;
    DynamicMonoManager* instance =
        AddressableFactory::GetPooledAsset(address, object().scope(), &object(), object().position());
    if (!instance) return borrowed;
    borrowed._rig = instance->object().get<PetWumbleRenderGroup>();
    if (!borrowed) {
        logError("'{}' has no PetWumbleRenderGroup", address);
        AddressableFactory::ReturnPooledAsset(instance, true);
    }
    return borrowed;
}
