#include "localisation/LocManager.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "core/text/NumberAndTimeSymbols.h"
#include "engine/base/log.h"
#include "engine/canvas/texts.h"
#include "engine/data/content.h"
#include "engine/storage/files.h"
#include "localisation/LocTable.h"

namespace {
ENUM(EnglishOnlyMode, EnglishOnly, EnglishOnlyDuringLiveRelease, AllLanguages)

// Which languages are available, and where the text tables are.
struct LocManagerSettings : AssetObject {
    EnglishOnlyMode EnglishOnly = EnglishOnlyMode::AllLanguages;
    // Addresses of text tables. An address that ends in "/" includes all tables in that folder. If several tables
    // contain a key, the first one wins.
    std::vector<std::string> LocTables;
};
}  // namespace

CONTENT(LocManagerSettings, EnglishOnly, LocTables)

static constexpr const char* settingsAddress = "settings/localisation/LocManagerSettings";
static PerGame<LocLanguages> currentLanguage;
static PerGame<std::vector<LocTable>> tables;
static PerGame<bool> wereRead;

LocLanguages LocManager::CurrentLanguage() { return currentLanguage; }

static void TakeSymbol(const char* key, std::string& symbol) {
    std::string text;
    if (LocManager::TryGetTextViaLocHashID(LocID(key), text) == LocStatus::Success) symbol = text;
}

static NumberAndTimeSymbols SymbolsOfTables() {
    NumberAndTimeSymbols symbols;
    TakeSymbol("Sign_Decimal", symbols.Decimal);
    TakeSymbol("Sign_Thousands", symbols.Thousands);
    std::string units;
    TakeSymbol("Sign_Units", units);
    std::istringstream words(units);
    for (std::string& unit : symbols.TimeUnits) {
        if (std::string word; words >> word) unit = word;
    }
    return symbols;
}

void LocManager::SetLanguage(LocLanguages language) {
    const Asset<LocManagerSettings> settings(settingsAddress);
    const bool hasAll = settings && settings->EnglishOnly == EnglishOnlyMode::AllLanguages;
    currentLanguage = hasAll ? language : LocLanguages::English;
    // Labels that only have a key look up their text with this function.
    Texts::current().find = {Life::always(),
                             [](std::string_view key, std::string& text) { text = GetTextViaLocHashID(LocID(key)); }};
    PlayersSymbols = SymbolsOfTables();
    Texts::current().setLanguage(enumName(CurrentLanguage()));
}

static std::vector<std::string> TableAddresses() {
    const Asset<LocManagerSettings> settings(settingsAddress);
    if (!settings) return {};
    std::vector<std::string> addresses;
    for (const std::string& entry : settings->LocTables) {
        const auto named = entry.ends_with('/') ? ContentFiles::addresses(entry, ".csv") : std::vector{entry};
        addresses.insert(addresses.end(), named.begin(), named.end());
    }
    return addresses;
}

// Reads all text tables. If none can be read, the current ones are kept.
void LocManager::ReadTables() {
    wereRead = true;
    std::vector<LocTable> read;
    for (const std::string& address : TableAddresses()) {
        std::string problem;
        const std::string path = ContentFiles::find(address, ".csv", problem);
        const Result<std::string> text = path.empty() ? fail("{}", problem) : readFile(path);
        if (!text) {
            logError("{}", text.error);
            continue;
        }
        LocTable table(nameIn(address), *text);
        if (!table.empty()) read.push_back(std::move(table));
    }
    if (!read.empty()) tables = std::move(read);
}

static void ReplaceAll(std::string& text, const std::string& part, const std::string& by) {
    for (size_t at = 0; (at = text.find(part, at)) != text.npos; at += by.size()) text.replace(at, part.size(), by);
}

static void Fill(std::string& text, const std::vector<LocSubstring>& substrings) {
    for (size_t i = 0; i < substrings.size(); ++i) {
        const LocSubstring& substring = substrings[i];
        std::string value = substring.userDefinedSubstringText;
        if (substring.locHashId) value = LocManager::GetTextViaLocHashID(substring.locHashId);
        Fill(value, substring.locSubstringsForLocId);
        if (!value.empty()) ReplaceAll(text, format("[{}]", i), value);
    }
}

static void Highlight(std::string& text, const std::vector<Color>& colours) {
    const auto byte = [](float share) { return int(std::ceil(clamp(share, 0.f, 1.f) * 255)); };
    for (size_t i = 0; i < colours.size(); ++i) {
        const Color& colour = colours[i];
        ReplaceAll(text, format("{{{}}}", i),
                   format("<color=#{:02X}{:02X}{:02X}{:02X}>", byte(colour.r), byte(colour.g), byte(colour.b),
                          byte(colour.a)));
    }
    if (!colours.empty()) ReplaceAll(text, "{/}", "</color>");
}

LocStatus LocManager::TryGetTextViaLocHashID(const LocStruct& request, std::string& text, LocLanguages language) {
    text.clear();
    if (!request.locId) return LocStatus::Success;
    if (!wereRead) ReadTables();
    const auto table = std::ranges::find_if(*tables, [&](const LocTable& each) { return each.has(request.locId); });
    if (table == tables->end()) {
        text = format(
            "Bad Loc Hash ID. This Loc Hash ID ({}) doesn't seem to exist in the 'Loc_Strings' files anymore. Please "
            "double check.",
            request.locId.locId);
        return LocStatus::BadLocHashId;
    }
    text = table->Get(request.locId, language);
    if (text.empty()) {
        text = format(
            "{} does not contain any text for Language [{}] in the Loc_Strings.csv file. Please insert some data.",
            request.locId.locId, enumName(language));
        return LocStatus::NoTextFoundForLanguage;
    }
    Fill(text, request.locSubstrings);
    Highlight(text, request.highlightedTextColours);
    return LocStatus::Success;
}

std::string LocManager::GetTextViaLocHashID(const LocStruct& request, LocLanguages language) {
    std::string text;
    if (TryGetTextViaLocHashID(request, text, language) == LocStatus::Success) return text;
    logWarning("{}", text);
    return TryGetTextViaLocHashID(request, text, LocLanguages::English) == LocStatus::Success ? text : "";
}
