#include "rewards/refills/RefillingAllowance.h"

#include "core/time/TimeSpan.h"

RefillingAllowance::Change RefillingAllowance::Tick(int64_t now) {
    if (IsFull()) return Change::None;
    if (_periodStart == 0) {
        _periodStart = now;
        return Change::Started;
    }
    if (!(_periodSeconds > 0) || now < PeriodEnd()) return Change::None;
    AddUnit();
    return Change::UnitAdded;
}

void RefillingAllowance::AddUnit() {
    ++_stored;
    if (_periodStart != 0) _periodStart = PeriodEnd();  // 0 means that no period has started
}

bool RefillingAllowance::TryClaim(int64_t now) {
    if (_stored < 1) return false;
    if (IsFull()) _periodStart = now;
    --_stored;
    return true;
}

void RefillingAllowance::MakeDue(int64_t now) { _periodStart = now - SecondsToTicks(_periodSeconds); }

float RefillingAllowance::SecondsToNext(int64_t now) const {
    return float(TicksToSeconds(LimitTicks(__int128(PeriodEnd()) - now)));
}

int64_t RefillingAllowance::PeriodEnd() const {
    return LimitTicks(__int128(_periodStart) + SecondsToTicks(_periodSeconds));
}
