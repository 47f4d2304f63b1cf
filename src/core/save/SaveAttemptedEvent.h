#pragma once

// Published when a save has been written or has failed. After a failure, another attempt usually follows within
// seconds.
struct SaveAttemptedEvent {
    bool HasReachedTheDisk = false;
};
