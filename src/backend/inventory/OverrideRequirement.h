#pragma once
#include <optional>

#include "engine/data/fields.h"

// A requirement says when an override in the catalog holds. "BT_Starter%86400<3600||DEV==true" has two alternatives.
// Each has a prefix ("BT_"), an operator and a value. Some also have a parameter ("Starter") and a modulo ("%86400"). A
// parameter stands for all ids that begin with it, unless the operator is === or !==.
enum class RequirementTypes {
    None,                // the requirement could not be read, and never holds
    AB,                  // AB_name: a remote value
    Bundle,              // B_id: the player has this item
    BundleAny,           // BA: the player has any bundle
    BundleTimer,         // BT_id: seconds since the item was bought, or -1
    BundleHidden,        // BH_id: the item is hidden
    IsDev,               // DEV: the player is a developer
    DateTime,            // Time: the server's time
    Test,                // Test_7: the number 7
    TestBool,            // TestBool_true: the value true
    StoreFirstVisit,     // SV: seconds since the store was seen, or -1
    BundleVisibleTimer,  // BVT_id: seconds since the item was seen, or -1
};

ENUM(RequirementOperator, EqualTo, NotEqualTo, GreaterThan, LessThan, GreaterThanOrEqualTo, LessThanOrEqualTo,
     ExactEqualTo, NotExactEqualTo)

// One alternative of a requirement. HoldsForNumber throws if `Rhs` is no number, and HoldsForBoolean if the operator
// does not ask for equality.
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

// Reads requirements: a text, or a list of texts that must all hold. Returns the alternatives of each text. Throws for
// other JSON, and when an operator or a modulo cannot be read.
std::vector<std::vector<OverrideRequirement>> GetAndRequirements(const Json& requirements, const std::string& itemId);
