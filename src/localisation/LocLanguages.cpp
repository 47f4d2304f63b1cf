#include "localisation/LocLanguages.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

#include "core/text/LetterCase.h"

LocLanguages LanguageOfLocale(std::string_view locale) {
    static constexpr struct {
        std::string_view locale;
        LocLanguages language;
    } known[] = {
        {"pt", LocLanguages::Brazilian_Portuguese},
        {"zh_CN", LocLanguages::Chinese_Simplified},
        {"zh_SG", LocLanguages::Chinese_Simplified},
        {"zh_TW", LocLanguages::Chinese_Traditional},
        {"zh_HK", LocLanguages::Chinese_Traditional},
        {"zh_MO", LocLanguages::Chinese_Traditional},
        {"fr", LocLanguages::French},
        {"de", LocLanguages::German},
        {"it", LocLanguages::Italian},
        {"ja", LocLanguages::Japanese},
        {"ko", LocLanguages::Korean},
        {"es", LocLanguages::Spanish},
    };
    for (const auto& each : known) {
        const std::string_view rest = locale.substr(std::min(locale.size(), each.locale.size()));
        if (locale.starts_with(each.locale) && (rest.empty() || std::string_view("_.@").find(rest[0]) != rest.npos)) {
            return each.language;
        }
    }
    return LocLanguages::English;
}

std::optional<LocLanguages> LanguageCalled(std::string_view name) {
    for (int i = 0; i < LocLanguagesCount; ++i) {
        const auto language = LocLanguages(i);
        if (EqualsIgnoringCase(name, enumName(language)) || EqualsIgnoringCase(name, CultureIdOf(language)))
            return language;
    }
    const LocLanguages language = LanguageOfLocale(name);
    return language == LocLanguages::English && !name.starts_with("en_") ? std::nullopt : std::optional(language);
}

std::string_view CultureIdOf(LocLanguages language) {
    static constexpr std::string_view ids[] = {"en", "pt-br", "zh-hans", "zh-Hant", "fr", "de", "it", "ja", "ko", "es"};
    static_assert(std::size(ids) == LocLanguagesCount);
    return ids[int(language)];
}

LocLanguages GetInstalledLanguage() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* locale = std::getenv(name);
        if (locale && *locale) return LanguageOfLocale(locale);
    }
    return LocLanguages::English;
}
