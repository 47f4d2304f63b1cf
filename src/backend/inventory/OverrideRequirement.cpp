#include "backend/inventory/OverrideRequirement.h"

#include <algorithm>

#include "backend/client/PackageLog.h"
#include "backend/client/util/StringExtensions.h"
#include "core/text/LetterCase.h"
#include "engine/base/error.h"

static RequirementOperator operatorSpelled(std::string_view text) {
    using enum RequirementOperator;
    static constexpr std::pair<std::string_view, RequirementOperator> spellings[] = {{"=", EqualTo},
                                                                                     {"==", EqualTo},
                                                                                     {"!=", NotEqualTo},
                                                                                     {">", GreaterThan},
                                                                                     {"<", LessThan},
                                                                                     {">=", GreaterThanOrEqualTo},
                                                                                     {"<=", LessThanOrEqualTo},
                                                                                     {"===", ExactEqualTo},
                                                                                     {"!==", NotExactEqualTo}};
    for (const auto& [spelling, meaning] : spellings) {
        if (spelling == text) return meaning;
    }
    throw Error("Invalid operator string '{}'", text);
}

static std::optional<OverrideRequirement> parseAlternative(std::string_view text, const std::string& itemId) {
    using enum RequirementTypes;
    static constexpr std::pair<std::string_view, RequirementTypes> prefixes[] = {{"AB_", AB},
                                                                                 {"B_", Bundle},
                                                                                 {"BA", BundleAny},
                                                                                 {"BT_", BundleTimer},
                                                                                 {"BH_", BundleHidden},
                                                                                 {"DEV", IsDev},
                                                                                 {"Time", DateTime},
                                                                                 {"Test_", Test},
                                                                                 {"TestBool_", TestBool},
                                                                                 {"SV", StoreFirstVisit},
                                                                                 {"BVT_", BundleVisibleTimer}};
    OverrideRequirement requirement{.ItemID = itemId};
    const size_t first = text.find_first_of("<>=!"), last = text.find_last_of("<>=!");
    if (first == text.npos) {
        LogError(requirement, "Invalid requirement string '{}', cannot find conditional operator!", text);
        return requirement;
    }
    requirement.Operator = operatorSpelled(text.substr(first, last - first + 1));
    requirement.Rhs = text.substr(last + 1);

    std::string_view left = text.substr(0, first);
    const auto* prefix = std::ranges::find_if(
        prefixes, [&](const auto& each) { return EqualsIgnoringCase(left.substr(0, each.first.size()), each.first); });
    if (prefix == std::end(prefixes)) {
        LogWarning(requirement, "No requirement type found: {}", left);
        return std::nullopt;
    }
    requirement.Type = prefix->second;
    left.remove_prefix(prefix->first.size());
    const size_t percent = left.find('%');
    requirement.Lhs = left.substr(0, percent);
    if (percent != left.npos && !(requirement.LhsModulo = ParseWholeNumber(left.substr(percent + 1))))
        throw Error("Failed to parse modulo string for requirement {} in item {}", text, itemId);
    return requirement;
}

std::vector<std::vector<OverrideRequirement>> GetAndRequirements(const Json& requirements, const std::string& itemId) {
    std::vector<std::vector<OverrideRequirement>> all;
    const auto add = [&](const Json& text) {
        if (!text.isText()) LogError(OverrideRequirement(), "Invalid requirement string {}", text.write());
        if (text.asText().empty()) return;
        std::vector<OverrideRequirement>& alternatives = all.emplace_back();
        for (const std::string_view part : SplitText(text.asText(), "||")) {
            if (auto alternative = parseAlternative(part, itemId)) alternatives.push_back(std::move(*alternative));
        }
    };
    if (requirements.isText())
        add(requirements);
    else if (requirements.isList())
        std::ranges::for_each(requirements.items(), add);
    else
        throw Error("Invalid requirement token type found {}:neither text nor list", requirements.write());
    return all;
}

bool OverrideRequirement::HoldsForOrder(int64_t left, int64_t right) const {
    switch (Operator) {
        case RequirementOperator::EqualTo:
        case RequirementOperator::ExactEqualTo: return left == right;
        case RequirementOperator::NotEqualTo:
        case RequirementOperator::NotExactEqualTo: return left != right;
        case RequirementOperator::GreaterThan: return left > right;
        case RequirementOperator::LessThan: return left < right;
        case RequirementOperator::GreaterThanOrEqualTo: return left >= right;
        case RequirementOperator::LessThanOrEqualTo: return left <= right;
    }
    return false;
}

bool OverrideRequirement::HoldsForNumber(int64_t number) const {
    const std::optional<int> wanted = ParseWholeNumber(Rhs);
    if (!wanted) throw Error("Unable to parse requirement number {}", Rhs);
    return HoldsForOrder(LhsModulo.value_or(0) == 0 ? number : number % *LhsModulo, *wanted);
}

bool OverrideRequirement::HoldsForBoolean(bool value) const {
    if (!AsksForEquality()) throw Error("Remote config requirement must use ==, !=, === or !== operators");
    return HoldsForOrder(value, EqualsIgnoringCase(Rhs, "true"));
}
