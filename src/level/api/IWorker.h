#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "core/types/GridVector.h"
#include "core/types/LevelObjectTypes.h"

// The common interface of workers and the pet.
class IWorker {
public:
    virtual GridVector Pos() const = 0;
    virtual bool Locked() const = 0;  // Returns whether the worker is still in its box.
    virtual std::optional<GridVector> TargetPos() const = 0;
    virtual double TotalDirectDPS() const = 0;
    virtual double TotalSplashDPS() const = 0;
    virtual int64_t LastWorkTimeTicks() const = 0;
    virtual void SetLastWorkTimeTicks(int64_t ticks) = 0;
    virtual void UpdateTargetPosEvent(bool userInput) = 0;  // Publishes the worker's current target again.

protected:
    ~IWorker() = default;
};

// Gives access to either the ordinary workers or the pet. Both implementations are registered as
// Many<IWorkerInfoProviderBase>, the one for ordinary workers first.
class IWorkerInfoProviderBase {
public:
    virtual WorkerTypes WorkerType() const = 0;
    virtual int TotalActiveWorkers() const = 0;
    virtual IWorker& operator[](int index) const = 0;
    int64_t GetLastWorkerAttackedTicks() const {  // Returns 0 if no worker has a target.
        int64_t last = 0;
        for (int i = 0; i < TotalActiveWorkers(); ++i) {
            const IWorker& worker = (*this)[i];
            if (worker.TargetPos()) last = std::max(last, worker.LastWorkTimeTicks());
        }
        return last;
    }
    // Returns the workers whose splash damage reaches any of these cells.
    virtual std::vector<IWorker*> GetWorkersApplyingSplashDMGToPosition(const std::vector<GridVector>&) const {
        return {};
    }

protected:
    ~IWorkerInfoProviderBase() = default;
};
