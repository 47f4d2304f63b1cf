#include "level/workers/WorkerController.h"

#include "level/workers/WorkerFactory.h"

WorkerController::WorkerController() : WorkerControllerBase(*Inject<WorkerFactory>()) {}
