#include "level/workers/WorkerModel.h"

#include "engine/scene/prefab.h"
#include "level/workers/WorkerFactory.h"
#include "presentation/effects/particles/ParticleTrigger.h"
#include "presentation/worldui/CreateWorldUITracker.h"

CONTENT(WorkerModel, markerUITracker, artTransform, dropMarkerParticle, dropDirectionParticle, mergingParticle,
        revealsParticle, highlightParticle, mergeableOutline, mergeableOutlineColor, sleepingParticle, eatingParticle,
        nonObstacleEatingParticle, critParticle)

WorkerFactoryBase& WorkerModel::WorkerFactory() const { return *_workerFactory; }
