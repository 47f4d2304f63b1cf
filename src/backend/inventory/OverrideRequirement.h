#pragma once
#include <optional>

#include "engine/data/fields.h"

// When an override in the catalog holds. "BT_Starter%86400<3600||DEV==true" has two alternatives, each with a prefix, a
// parameter, a modulo for some, an operator and a value. A parameter stands for all ids that begin with it, unless the
// operator is === or !==.
enum class RequirementTypes {
    None,                // what could not be read, and never holds
    AB,                  // AB_name: a remote value
    Bundle,              // B_id: the player has this item
    BundleAny,           // BA: the player has any bundle
    BundleTimer,         // BT_id: seconds since it was bought, or -1
    BundleHidden,        // BH_id: it is hidden
    IsDev,               // DEV
    DateTime,            // Time: the server's
    Test,                // Test_7: this number
    TestBool,            // TestBool_true
    StoreFirstVisit,     // SV: seconds since the store was seen, or -1
    BundleVisibleTimer,  // BVT_id: seconds since it was seen, or -1
};

ENUM(RequirementOperator, EqualTo, NotEqualTo, GreaterThan, LessThan, GreaterThanOrEqualTo, LessThanOrEqualTo,
     ExactEqualTo, NotExactEqualTo)

// One alternative. Its comparisons throw where its operator or its value does not fit them.
struct OverrideRequirement {
    std::string ItemID;  // whose override it belongs to
    RequirementTypes Type = RequirementTypes::None;
    std::string Lhs, Rhs;
    RequirementOperator Operator = RequirementOperator::EqualTo;
    std::optional<int> LhsModulo;

    bool IsExact() const { return Operator >= RequirementOperator::ExactEqualTo; }
    bool AsksForEquality() const { return Operator <= RequirementOperator::NotEqualTo || IsExact(); }
    bool HoldsForOrder(int64_t left, int64_t right) const;
    bool HoldsForNumber(int64_t number) const;
    bool HoldsForBoolean(bool value) const;
};

// Of a text, or of a list of texts that all have to hold: their alternatives. Throws what makes no sense at all.
std::vector<std::vector<OverrideRequirement>> GetAndRequirements(const Json& requirements, const std::string& itemId);
