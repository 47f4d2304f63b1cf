#include "app/start/OperatorOrderCheck.h"

#include <algorithm>

#include "backend/client/util/StringExtensions.h"
#include "backend/game/DottedVersion.h"
#include "backend/game/TollmarkPlayfabService.h"
#include "backend/inventory/CatalogFilterService.h"
#include "backend/remoteconfig/ScriptableObjectChangeTracker.h"
#include "core/save/data/CohortingTrackingSaveData.h"
#include "core/text/LocID.h"
#include "core/text/NumberText.h"
#include "core/types/CohortTypes.h"
#include "core/types/GameStateTypes.h"
#include "engine/base/error.h"
#include "engine/base/log.h"
#include "localisation/LocManager.h"
#include "outside/LocalBackend.h"
#include "outside/RemoteConfigClient.h"
#include "rewards/api/AllGiftedRewardData.h"
#include "rewards/kinds/RewardKind.h"

using Names = std::vector<std::string>;

template <class E>
static Names namesOf() {
    Names names;
    for (const EnumName& each : typeOf<E>().values) names.push_back(each.name);
    return names;
}

static void checkUpdateSettings(const Json& json, FieldReader& mistakes) {
    RemoteUpdateSettings settings;
    if (!json.isObject()) return mistakes.error(json, "RemoteUpdateSettings is an object");
    for (const auto& [name, value] : json.members())
        mistakes.checkName(value, "field", name, {"MinClientVersion", "RemoteConfigForceVersion", "RUSRefreshSeconds"});
    FieldReader reader(mistakes.file, false);
    settings.Read(json, reader);
    mistakes.errors += reader.errors;
    try {
        DottedVersion(settings.MinClientVersion);
    } catch (const Error& error) {
        mistakes.error(json["MinClientVersion"], error.what());
    }
    if (ParseWholeNumber(settings.RUSRefreshSeconds).value_or(-1) < 0)
        mistakes.error(json["RUSRefreshSeconds"],
                       format("'{}' is no whole number of seconds", settings.RUSRefreshSeconds));
}

static void checkTitleData(const Json& data, FieldReader& mistakes) {
    for (const auto& [name, value] : data.members()) {
        mistakes.checkName(value, "title data", name, {"RemoteUpdateSettings", "FeatureLocks"});
        if (name == "RemoteUpdateSettings") checkUpdateSettings(value, mistakes);
        if (name != "FeatureLocks") continue;
        std::map<std::string, bool> locks;
        mistakes.read(typeOf<std::map<std::string, bool>>(), &locks, value);
        for (const auto& [feature, isLocked] : value.members())
            mistakes.checkName(isLocked, "feature", feature, namesOf<SystemUnlockingTypes>());
    }
}

static void copyLocations(Json& json, const Json& source) {
    json.copyLocation(source);
    if (json.isList())
        for (Json& item : json.items()) copyLocations(item, source);
    if (json.isObject())
        for (auto& [name, value] : json.members()) copyLocations(value, source);
}

// Checks remote changes to the settings. Some of the operators' tools send them as a string that contains the JSON.
static void checkChanges(const Json& changes, FieldReader& mistakes) {
    Json parsed;
    std::string problem;
    if (!changes.isText()) return CheckChanges(changes, mistakes);
    if (changes.asText().empty()) return;
    if (!Json::parse(changes.asText(), parsed, problem)) return mistakes.error(changes, problem);
    copyLocations(parsed, changes);
    CheckChanges(parsed, mistakes);
}

static void checkRemoteConfig(const Json& config, FieldReader& mistakes) {
    const std::string test = "SplitTestName_", variants = "RemoteConfigData_ABTest_", changes = "RemoteConfigData_",
                      testersChanges = "RemoteConfigDebugData_", version = "RemoteVersion",
                      password = IRemoteConfigClient::PasswordKey;
    for (const auto& [key, value] : config.members()) {
        const auto has = [&key = key](const std::string& marker) { return key.find(marker) != key.npos; };
        if (key == version) {
            // The game does not start if the version is not a number.
            double number = 0;
            if (!value.isNumber() && !ParseReal(value.asText(), number))
                mistakes.error(value, "the RemoteVersion is no number");
        } else if (has(test)) {
            const std::string changed = std::string(key).replace(key.find(test), test.size(), variants);
            const Json* changesOfEach = config.find(changed);
            if (!changesOfEach)
                mistakes.error(value, format("there is no {} for its variants", changed));
            else if (value.isList() && value.size() != changesOfEach->size())
                mistakes.error(value, format("it has {} variants, and {} changes for {}", value.size(), changed,
                                             changesOfEach->size()));
        } else if (has(variants) && value.isList()) {
            for (const Json& variant : value.items()) checkChanges(variant, mistakes);
        } else if (has(changes) || has(testersChanges)) {
            checkChanges(value, mistakes);
        } else if (key != password) {
            const std::string marker = key.substr(0, key.find('_') + 1);
            mistakes.checkName(value, "remote value", marker.empty() ? key : marker,
                               {version, password, test, changes, testersChanges});
        }
    }
}

static void checkHistory(const Json& history, FieldReader& mistakes) {
    for (const auto& [name, value] : history.members()) {
        mistakes.checkName(value, "history", name, namesOf<CohortingBackfillTypes>());
        CohortingTrackingSaveData scratch;
        Json alone = Json::object();
        alone.set(name, value);
        if (!scratch.ApplyBackFillData(alone.write())) mistakes.error(value, format("{} cannot be read", name));
    }
}

OperatorOrderCheck::OperatorOrderCheck() {
    if (auto* backend = _scope->find<LocalBackend>()) backend->SetOperatorOrderCheck(this);
}

void OperatorOrderCheck::Check(const Json& orders, FieldReader& mistakes) const {
    checkTitleData(orders["TitleData"], mistakes);
    checkRemoteConfig(orders["RemoteConfig"], mistakes);
    for (const auto& [name, value] : orders["Statistics"].members())
        mistakes.checkName(value, "statistic", name, {"isDev"});
    for (const auto& [code, balance] : orders["VirtualCurrency"].members())
        mistakes.checkName(balance, "currency", code, {"GE"});
    for (const Json& item : orders["Inventory"].items()) {
        const std::string& end = item["Expiration"].asText();
        if (!end.empty() && !ParseBackendTime(end)) mistakes.error(item["Expiration"], format("'{}' is no time", end));
    }
    for (const auto& [name, value] : orders["PlayerData"].members()) {
        mistakes.checkName(value, "player data", name, {"Gift", "BackFill", "LocalDeviceData"});
        if (name == "Gift") CheckGift(value, mistakes);
        if (name == "BackFill") checkHistory(value, mistakes);
    }
}

void OperatorOrderCheck::CheckGift(const Json& json, FieldReader& mistakes) const {
    const std::optional<AllGiftedRewardData> gift = TollmarkPlayfabService::ReadGift(json, mistakes);
    if (!gift) return;
    std::string text;
    if (!gift->GiftMessage.empty() &&
        LocManager::TryGetTextViaLocHashID({LocID(gift->GiftMessage)}, text) == LocStatus::BadLocHashId)
        mistakes.error(json["GiftMessage"], format("the game has no text '{}'", gift->GiftMessage));
    for (size_t i = 0; i < gift->RemoteRewardData.size(); ++i) {
        const Json& written = json["RemoteRewardData"][i];
        try {
            const std::shared_ptr<RewardData> reward = DeserializeReward(gift->RemoteRewardData[i]);
            if (!reward) throw Error("a {} cannot be given", gift->RemoteRewardData[i].RewardType);
            const RewardKind& kind = RewardKind::Of(*reward);
            Names known;
            for (const SavedRewardField& value : kind.ValuesOf(*reward)) known.push_back(value.Key);
            for (const auto& [key, value] : written["RewardData"].members()) {
                if (!std::ranges::count(known, key))
                    mistakes.error(value, format("a {} has no '{}'{}", kind.Name(), key, didYouMean(key, known)));
            }
            kind.CheckValues(*reward, *_scope);
        } catch (const Error& error) {
            mistakes.error(written, error.what());
        }
    }
}
