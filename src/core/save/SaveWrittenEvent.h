#pragma once

// A save has been written, or has failed; then another try follows within seconds.
struct SaveWrittenEvent {
    bool HasReachedTheDisk = false;
};
