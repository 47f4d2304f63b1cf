#pragma once
#include "level/workers/WorkerControllerBase.h"

// Runs the ordinary workers.
class WorkerController : public WorkerControllerBase {
public:
    WorkerController();
    ~WorkerController() override { end(); }
};
