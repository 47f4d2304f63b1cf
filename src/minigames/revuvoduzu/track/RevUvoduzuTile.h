#pragma once
#include "engine/scene/scene.h"

class Animator;
class WorldView;
struct JDReward;
struct RevUvoduzuLevelTileSettings;

// A tile of the track or of its scenery. Tiles are joined at their start and end nodes, which both face outwards.
class RevUvoduzuTile : public Component {
public:
    Ref<SceneObject> StartNode, EndNode;
    float Length() const { return length(EndNode->position() - StartNode->position()); }
    void AttachTo(const SceneObject& anchor);                     // joins this tile to another tile's end node
    void LoadSettings(const RevUvoduzuLevelTileSettings& entry);  // sets up the gates and enemies on this tile

protected:
    void Awake() override;
};

class RevUvoduzuTile_Start : public RevUvoduzuTile {
public:
    Ref<SceneObject> SpawnPoint;
    Ref<WorldView> Camera;
};

// The last tile of the track. Its chest grows as the crowd jumps in, and opens at the end of the game.
class RevUvoduzuTile_End : public RevUvoduzuTile {
public:
    void StartEnterChest();
    void AddToChest(int total);  // call this once for each of the `total` units, when it lands in the chest
    void OpenChest(const std::vector<JDReward>& rewards);
    Vec3 ChestPosition() const { return chestObject->position(); }

protected:
    void Awake() override;
    void Update() override;

    Ref<SceneObject> chestObject, openContainer;
    Ref<Animator> chestAnm;
    std::vector<Ref<SceneObject>> cardObject;
    // How much larger the chest gets with minEndCount and maxEndCount units, as scale factors. The factor for other
    // numbers of units is interpolated or extrapolated linearly.
    float minEndScale = 1.4f, maxEndScale = 2;
    int minEndCount = 50, maxEndCount = 250;
    float scaleDecay = 5, extraTemporaryScale = 1.25f;

private:
    float ChestScale() const { return chestObject->localScale().x; }
    void SetChestScale(float scale) { chestObject->setLocalScale({scale, scale, scale}); }
    float initialScale = 1, expectedScale = 1;
};
