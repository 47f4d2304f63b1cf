#include "minigames/revuvoduzu/track/RevUvoduzuTile.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/animator.h"
#include "engine/base/log.h"
#include "engine/scene/prefab.h"
#include "engine/world/world_view.h"
#include "minigames/revuvoduzu/track/RevUvoduzuTrackTriggers.h"
#include "minigames/rewarded/MiniGameRewardSettings.h"
#include "minigames/rewarded/ScaledRewards.h"

CONTENT(RevUvoduzuTile, StartNode, EndNode)
CONTENT(RevUvoduzuTile_Start, BASE(RevUvoduzuTile), SpawnPoint, Camera)
CONTENT(RevUvoduzuTile_End, BASE(RevUvoduzuTile), chestObject, openContainer, chestAnm, cardObject, minEndScale,
        maxEndScale, minEndCount, maxEndCount, scaleDecay, extraTemporaryScale)

void RevUvoduzuTile::Awake() {
    if (Length() == 0) logError("The tile {} has no length", object().path());
}

void RevUvoduzuTile::AttachTo(const SceneObject& anchor) {
    const Quat facingBack = anchor.rotation() * Quat::around({0, 1, 0}, 180);
    object().setRotation(facingBack * StartNode->rotation().inverse() * object().rotation());
    object().setPosition(object().position() + anchor.position() - StartNode->position());
}

void RevUvoduzuTile::LoadSettings(const RevUvoduzuLevelTileSettings& entry) {
    const auto* custom = dynamic_cast<const RevUvoduzuLevelTileSettings_CustomTemplate*>(&entry);
    if (custom && custom->IsMirrored) {
        for (SceneObject* child : object().children()) child->setLocalPosition(child->localPosition() * Vec3{-1, 1, 1});
    }
    object().eachBelow<RevUvoduzuTrackTrigger>([&](RevUvoduzuTrackTrigger* each) { each->Setup(entry); });
}

void RevUvoduzuTile_End::Awake() {
    RevUvoduzuTile::Awake();
    initialScale = expectedScale = ChestScale();
}

void RevUvoduzuTile_End::StartEnterChest() { chestAnm->setBool("StartEnter", true); }

void RevUvoduzuTile_End::AddToChest(int total) {
    const float growth = lerp(minEndScale, maxEndScale, float(total - minEndCount) / float(maxEndCount - minEndCount));
    const float step = initialScale * (growth - 1) / float(total);
    expectedScale += step;
    SetChestScale(ChestScale() + step * extraTemporaryScale);
}

void RevUvoduzuTile_End::Update() {
    const float excess = ChestScale() - expectedScale;
    if (excess >= 0.01f)
        SetChestScale(expectedScale + excess * std::exp(-scaleDecay * float(Game::current().frameTime())));
}

void RevUvoduzuTile_End::OpenChest(const std::vector<JDReward>& rewards) {
    chestAnm->setBool("Open", true);
    openContainer->setActive(true);
    auto cards = std::ranges::count_if(rewards, [](const JDReward& each) {
        return dynamic_cast<const RewardScaledCard*>(each.Reward->RewardHolder.RewardData.get()) != nullptr;
    });
    for (const Ref<SceneObject>& slot : cardObject) slot->setActive(cards-- > 0);
}
