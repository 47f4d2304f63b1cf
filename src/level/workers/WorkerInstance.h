#pragma once
#include "level/workers/WorkerInstanceBase.h"

// An ordinary worker.
class WorkerInstance : public WorkerInstanceBase {
public:
    using WorkerInstanceBase::WorkerInstanceBase;
    ~WorkerInstance() override { end(); }
    WorkerTypes WorkerType() const override { return WorkerTypes::Normal; }
    MovableMarkerTypes MarkerType() const override { return MovableMarkerTypes::Worker; }
    std::string AnalyticNameIdentifier() const override { return "Davuridu"; }
    std::string AnalyticStyleIdentifier() const override { return "Default"; }
};
