#pragma once
#include <utility>
#include <vector>

#include "engine/base/ref.h"

// Reference-counted pointers to the records of the save tree. A record lives as long as there is a reference to it:
//     Saved<WorkforceData> _workforceData;              // kept by a service
//     account.ActiveLTEData = Record<ActiveLTEData>();  // a new record

struct RecordReferenceCount {
    int references;
    void* record;
    void (*destroy)(void* record);
};

// A reference-counted pointer to a record, or null. A Saved<void> does not know the record's type.
template <class T>
class Saved {
public:
    using element_type = T;
    Saved() = default;
    Saved(decltype(nullptr)) {}
    explicit Saved(T* record) : _record(record) {  // takes ownership of a record created with new
        if (record) _count = new RecordReferenceCount{1, record, [](void* own) { delete static_cast<T*>(own); }};
    }
    Saved(const Saved& other) : Saved(other._record, other._count) {}
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Saved(const Saved<U>& other) : Saved(other._record, other._count) {}
    Saved(Saved&& other) noexcept
        : _record(std::exchange(other._record, nullptr)), _count(std::exchange(other._count, nullptr)) {}
    Saved& operator=(Saved other) noexcept {
        std::swap(_record, other._record);
        std::swap(_count, other._count);
        return *this;
    }
    ~Saved() {
        if (!_count || --_count->references) return;
        _count->destroy(_count->record);
        delete _count;
    }
    void reset() { *this = Saved(); }

    T* get() const { return _record; }
    T* operator->() const {
        if (!_record) throwEmptyReference(typeName<T>());
        return _record;
    }
    std::add_lvalue_reference_t<T> operator*() const { return *operator->(); }
    explicit operator bool() const { return _record; }
    friend bool operator==(const Saved& a, const Saved& b) { return a._record == b._record; }

    // Returns the reference cast to the type U; empty if the record is not a U. A Saved<void> cannot check that, so its
    // record must be a U.
    template <class U>
    Saved<U> as() const {
        U* record;
        if constexpr (std::is_void_v<T>)
            record = static_cast<U*>(_record);
        else
            record = dynamic_cast<U*>(_record);
        return {record, record ? _count : nullptr};
    }

private:
    template <class U>
    friend class Saved;
    Saved(T* record, RecordReferenceCount* count) : _record(record), _count(count) {
        if (count) ++count->references;
    }

    T* _record = nullptr;
    RecordReferenceCount* _count = nullptr;
};

// A Saved that is never null, unless moved from. reset() replaces the record with a new one, and so does reading null
// from a file.
template <class T>
class Record : public Saved<T> {
public:
    Record() : Record(new T) {}
    explicit Record(T* record) : Saved<T>(record) {}
    explicit Record(T&& record) : Record(new T(std::move(record))) {}
    explicit Record(const Saved<T>& record) : Saved<T>(record) {
        if (!record) throwEmptyReference(typeName<T>());
    }
    Record(Record&&) noexcept = default;
    Record& operator=(Record&&) noexcept = default;
    void reset() { *this = Record(); }
};

template <class T>
using Records = std::vector<Record<T>>;
