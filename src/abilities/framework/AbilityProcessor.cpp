#include "abilities/framework/AbilityProcessor.h"

#include "core/util/ClassName.h"
#include "engine/base/log.h"

std::string BaseAbilityProcessor::Name() const { return ClassName(typeid(*this)); }

std::string BaseAbilityProcessor::WrongContextText(const std::type_info& ability, const ITriggerContext* context,
                                                   const std::type_info& expected) const {
    return format("[{}] Tried to run determine results for {} with the context '{}' when expecting '{}'", Name(),
                  ClassName(ability), context ? ClassName(typeid(*context)) : "", ClassName(expected));
}

void BaseAbilityProcessor::ReportWrongContext(const std::string& text) const { logError("{}", text); }

void BaseAbilityProcessor::ReportWrongResult(const AbilityResult& result, const std::type_info& expected) const {
    logError("[{}] Unable to resolve ability results as the result object '{}' is not of expected type '{}'", Name(),
             ClassName(typeid(result)), ClassName(expected));
}
