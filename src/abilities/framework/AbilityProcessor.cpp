#include "abilities/framework/AbilityProcessor.h"

#include "core/maker/ClassName.h"
#include "engine/base/log.h"

std::string BaseAbilityProcessor::Name() const { return ClassName(typeid(*this)); }

std::string BaseAbilityProcessor::WrongContextText(const char* ability, const ITriggerContext* context,
                                                   const char* expected) const {
    return format("[{}] Tried to run determine results for {} with the context '{}' when expecting '{}'", Name(),
                  ability, context ? ClassName(typeid(*context)) : "", expected);
}

void BaseAbilityProcessor::ReportWrongContext(const std::string& text) const { logError("{}", text); }

void BaseAbilityProcessor::ReportWrongResult(const AbilityResult& result, const char* expected) const {
    logError("[{}] Unable to resolve ability results as the result object '{}' is not of expected type '{}'", Name(),
             ClassName(typeid(result)), expected);
}
