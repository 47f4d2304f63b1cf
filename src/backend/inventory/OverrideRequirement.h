#pragma once
#include <optional>

#include "engine/data/fields.h"

// A requirement is the condition of an override in the catalog. "BT_Starter%86400<3600||DEV==true" has two
// alternatives. Each alternative has a prefix ("BT_"), an operator and a value, and may have a parameter ("Starter")
// and a modulo ("%86400"). A parameter matches all ids that begin with it, unless the operator is === or !==.
enum class RequirementTypes {
    None,                // the requirement has no operator, and is never met
    AB,                  // AB_name: a remote value
    Bundle,              // B_id: the player has this item
    BundleAny,           // BA: the player has any bundle
    BundleTimer,         // BT_id: seconds since the item was bought, or -1 if unknown
    BundleHidden,        // BH_id: the item is hidden
    IsDev,               // DEV: the player is a developer
    DateTime,            // Time: the server's time
    Test,                // Test_7: the number 7
    TestBool,            // TestBool_true: the value true
    StoreFirstVisit,     // SV: seconds since the store was viewed, or -1 if unknown
    BundleVisibleTimer,  // BVT_id: seconds since the item was viewed, or -1 if unknown
};

ENUM(RequirementOperator, EqualTo, NotEqualTo, GreaterThan, LessThan, GreaterThanOrEqualTo, LessThanOrEqualTo,
     ExactEqualTo, NotExactEqualTo)

// One alternative of a requirement. HoldsForNumber throws if `Rhs` is not a whole number. HoldsForBoolean throws if the
// operator does not test for equality.
struct OverrideRequirement {
    std::string ItemID;  // the item whose override has this requirement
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

// Parses requirements: a string, or a list of strings that must all be met. Returns the alternatives of each string.
// Throws if the JSON has another type, or if an operator or modulo is invalid.
std::vector<std::vector<OverrideRequirement>> GetAndRequirements(const Json& requirements, const std::string& itemId);
