#include "core/save/SaveHolds.h"

#include "engine/base/message.h"

SaveLock SaveLock::Take() {
    SaveLock lock([](int number) { publish(SaveGameLockStateChangeEvent{LockStateTypes::UnlockSaveData, number}); });
    publish(SaveGameLockStateChangeEvent{LockStateTypes::LockSaveData, lock.Number()});
    return lock;
}

SaveTransaction::SaveTransaction(const SaveGameEvent& save) : Hold([](int) { publish(SaveTransactionEndedEvent()); }) {
    publish(SaveTransactionBegunEvent{save});
}
