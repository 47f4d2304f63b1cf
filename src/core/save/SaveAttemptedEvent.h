#pragma once

// Published after each attempt to write the save. After a failure, another attempt usually follows within seconds.
struct SaveAttemptedEvent {
    bool HasReachedTheDisk = false;
};
