#include "rewards/refills/RefillStore.h"

#include "core/time/TimeSpan.h"

RefillStore::Change RefillStore::Tick(int64_t now) {
    if (IsFull()) return Change::None;
    if (_periodStart == 0) {
        _periodStart = now;
        return Change::Started;
    }
    if (!(_periodSeconds > 0) || now < PeriodEnd()) return Change::None;
    Refill();
    return Change::Refilled;
}

void RefillStore::Refill() {
    ++_stored;
    if (_periodStart != 0) _periodStart = PeriodEnd();  // 0 means that no period has started
}

bool RefillStore::TryClaim(int64_t now) {
    if (_stored < 1) return false;
    if (IsFull()) _periodStart = now;
    --_stored;
    return true;
}

void RefillStore::MakeDue(int64_t now) { _periodStart = now - SecondsToTicks(_periodSeconds); }

float RefillStore::SecondsToNext(int64_t now) const {
    return float(TicksToSeconds(LimitTicks(__int128(PeriodEnd()) - now)));
}

int64_t RefillStore::PeriodEnd() const { return LimitTicks(__int128(_periodStart) + SecondsToTicks(_periodSeconds)); }
