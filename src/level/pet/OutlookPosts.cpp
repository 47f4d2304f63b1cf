#include "level/pet/OutlookPosts.h"

#include "engine/scene/prefab.h"
#include "presentation/assets/AssetReference.h"
#include "presentation/effects/SceneMarkers.h"

CONTENT(PetWumbleOutlookPost, OutlookPostStandPoint)

void OutlookPosts::ReplaceWalls(SceneObject& walls, const AssetReference& look) {
    for (StoneWallVisualTag* tag : walls.allBelow<StoneWallVisualTag>()) {
        SceneObject& wall = tag->object();
        if (!wall.active() || wall.position().x > 0) continue;
        SceneObject& post = spawn(look.Address, wall.scope(), wall.parent());
        post.setPosition(wall.position());
        wall.setActive(false);
        _posts.push_back(post.get<PetWumbleOutlookPost>());
    }
}

SceneObject* OutlookPosts::NearestStandPoint(Vec3 place) const {
    SceneObject* nearest = nullptr;
    for (const Ref<PetWumbleOutlookPost>& post : _posts) {
        SceneObject* point = post ? post->OutlookPostStandPoint.get() : nullptr;
        if (point && (!nearest || length(point->position() - place) < length(nearest->position() - place)))
            nearest = point;
    }
    return nearest;
}
