// Finds members of save records that are missing from FIELDS. Every save would lose them.
#include <gtest/gtest.h>

#include <cstring>
#include <set>

#include "core/save/data/AbilityLevelData.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/BattlePassSaveData.h"
#include "core/save/data/BoostSaveData.h"
#include "core/save/data/CardSaveData.h"
#include "core/save/data/ClockRollbackSaveData.h"
#include "core/save/data/CohortingTrackingSaveData.h"
#include "core/save/data/DerizurodoruLevelData.h"
#include "core/save/data/IAPSaveData.h"
#include "core/save/data/IncomeGeneratorData.h"
#include "core/save/data/InventorySaveData.h"
#include "core/save/data/LevelState.h"
#include "core/save/data/LevelStateData.h"
#include "core/save/data/MetaWumbleSaveData.h"
#include "core/save/data/ObstacleSetData.h"
#include "core/save/data/OfferSaveData.h"
#include "core/save/data/PetOutfitSaveData.h"
#include "core/save/data/PickupData.h"
#include "core/save/data/RaceSaveData.h"
#include "core/save/data/RefillSaveData.h"
#include "core/save/data/SaveData.h"
#include "core/save/data/SpawnerData.h"
#include "core/save/data/SystemUnlockSaveData.h"
#include "core/save/data/TutorialSaveData.h"
#include "core/save/data/UISaveData.h"
#include "core/save/data/UnseenRewardsSaveData.h"
#include "core/save/data/WorkforceData.h"
#include "core/util/Random.h"

namespace {

// Constructs each record in two buffers that were filled with different bytes. Bytes that are equal afterwards were
// written by the constructor, so they must belong to a member that is listed in FIELDS. A number or enum whose bytes
// differ has no initial value.
class ForgottenFields {
public:
    template <class T>
    void check() {
        static_assert(sizeof(T) > 0, "include the header of this record above");
        if constexpr (HasFields<T>) {
            if (checked.insert(typeName<T>()).second) checkRecord<T>();
        } else if constexpr (requires { typename T::mapped_type; }) {
            check<typename T::mapped_type>();
        } else if constexpr (requires { typename T::element_type; }) {
            check<typename T::element_type>();
        } else if constexpr (requires { typename T::value_type; } && !std::is_same_v<T, std::string>) {
            check<typename T::value_type>();
        }
    }
    std::set<std::string> checked;

    // Called by describeFields with the fields of a record.
    template <class... Items>
    void visit(const char*, Items&&... items) {
        (item(items), ...);
    }

private:
    template <class T>
    void checkRecord() {
        alignas(T) unsigned char one[sizeof(T)], other[sizeof(T)];
        T* record = constructIn<T>(one, 0x55);
        T* second = constructIn<T>(other, 0xAA);
        _record = one;
        _named.assign(sizeof(T), false);
        _plain = _named;
        if (std::is_polymorphic_v<T>) std::fill_n(_named.begin(), sizeof(void*), true);
        _below.clear();
        record->describeFields(*this);
        for (size_t i = 0; i < sizeof(T); ++i) {
            const bool written = one[i] == other[i];
            if (written ? bool(_named[i]) : !_plain[i]) continue;
            ADD_FAILURE() << typeName<T>() << ": the field at byte " << i
                          << (written ? " is not named" : " has no first value");
            break;
        }
        record->~T();
        second->~T();
        for (auto checkNext : std::vector(_below)) (this->*checkNext)();
    }

    template <class T>
    static T* constructIn(unsigned char* memory, int contents) {
        *GameRandom = Random(1);
        std::memset(memory, contents, sizeof(T));
        return new (memory) T;
    }

    void item(const char*) {}
    template <class T>
    void item(BaseFields<T>& base) {
        base.base.describeFields(*this);
    }
    template <class T>
    void item(T& field) {
        const size_t at = reinterpret_cast<unsigned char*>(&field) - _record;
        std::fill_n(_named.begin() + at, sizeof(T), true);
        if (std::is_arithmetic_v<T> || std::is_enum_v<T>) std::fill_n(_plain.begin() + at, sizeof(T), true);
        _below.push_back(&ForgottenFields::check<T>);
    }

    unsigned char* _record = nullptr;
    // for each byte of the record: whether its member is in FIELDS, and whether that member is a number or enum
    std::vector<char> _named, _plain;
    std::vector<void (ForgottenFields::*)()> _below;
};

}  // namespace

TEST(SaveTree, EveryFieldIsNamedAndHasAFirstValue) {
    ForgottenFields fields;
    fields.check<SaveData>();
    fields.check<SurpriseLevelData>();
    fields.check<ShardSmashLevelData>();
    fields.check<HauntLevelData>();
    fields.check<SplashLevelData>();
    fields.check<DragonsBreathLevelData>();
    EXPECT_GT(fields.checked.size(), 80u);
}
