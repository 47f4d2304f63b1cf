#pragma once
#include "engine/scene/scene.h"

struct AssetReference;

// A post on which the pet or its rival sits: a stump with a cushion.
class PetWumbleOutlookPost : public Component {
public:
    Ref<SceneObject> OutlookPostStandPoint;
};

// The posts along the left side of a level. They replace the wall segments there that have a StoneWallVisualTag.
class OutlookPosts {
public:
    void ReplaceWalls(SceneObject& walls, const AssetReference& look);
    SceneObject* NearestStandPoint(Vec3 place) const;  // Returns null if there are no posts.

private:
    std::vector<Ref<PetWumbleOutlookPost>> _posts;
};
