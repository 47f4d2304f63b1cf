#include "localisation/LocalisationService.h"

#include "core/util/SavePreferences.h"
#include "engine/base/error.h"
#include "engine/canvas/texts.h"
#include "engine/platform/options.h"
#include "engine/storage/content_downloader.h"
#include "engine/storage/preferences.h"
#include "localisation/LocManager.h"
#include "presentation/assets/AddressableGroupDownloader.h"

static constexpr const char* languageKey = "CurrentLanguage";

static std::string AllLanguages() {
    std::string all;
    for (int i = 0; i < LocLanguagesCount; ++i)
        all += format("{}{} ({})", i ? ", " : "", enumName(LocLanguages(i)), CultureIdOf(LocLanguages(i)));
    return all;
}

LocalisationService::LocalisationService() {
    const int chosen = _preferences->getInt(languageKey, -1);
    LocLanguages language = chosen >= 0 && chosen < LocLanguagesCount ? LocLanguages(chosen) : GetInstalledLanguage();
    if (int(language) != chosen) Remember(language);
    if (!_options->language.empty()) {
        const std::optional<LocLanguages> wanted = LanguageCalled(_options->language);
        if (!wanted) throw Error("There is no language '{}', but {}", _options->language, AllLanguages());
        language = *wanted;
    }
    LocManager::SetLanguage(language);
    _language = LocManager::CurrentLanguage();
    on(Texts::current().onLanguageChanged, [this] {
        if (LocManager::CurrentLanguage() != _language) Remember(LocManager::CurrentLanguage());
    });
    run(InitEssentials());
}

Task<> LocalisationService::InitEssentials() {
    co_await until([this] { return _groupDownloader->HasAddressableGroupLoaded("Default"); });
    if (_content->server.empty()) co_return;
    LocManager::ReadTables();
    LocManager::SetLanguage(LocManager::CurrentLanguage());  // shows the new texts
}

void LocalisationService::Remember(LocLanguages language) {
    _language = language;
    _preferences->setInt(languageKey, int(language));
    SavePreferences(*_preferences);
}
