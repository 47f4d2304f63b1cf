#pragma once
#include "engine/scene/scene.h"

struct AssetReference;

// A stump with a cushion, for the pet or its rival.
class PetWumbleOutlookPost : public Component {
public:
    Ref<SceneObject> OutlookPostStandPoint;
};

// The posts along the left side of a level. They take the place of walls that are tagged for them.
class OutlookPosts {
public:
    void ReplaceWalls(SceneObject& walls, const AssetReference& look);
    SceneObject* NearestStandPoint(Vec3 place) const;  // Returns null without a post.

private:
    std::vector<Ref<PetWumbleOutlookPost>> _posts;
};
