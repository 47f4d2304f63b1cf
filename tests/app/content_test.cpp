// Loads all content once, so that a wrong address is found by a test and not by a player.
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <map>
#include <set>

#include "engine/base/attempt.h"
#include "engine/data/content.h"
#include "engine/scene/prefab.h"
#include "engine/world/model_view.h"
#include "engine/world/models/library.h"
#include "engine/world/world_view.h"
#include "level/layout/LevelKit.h"
#include "support/driver.h"
#include "support/log_recorder.h"

// Reports addresses of missing files. A string with slashes counts as an address if it starts with a folder in
// content/, or if it is the end of a .json file's path.
static void checkAddresses(const Json& json, const std::set<std::string>& folders, FieldReader& reader) {
    const std::string& text = json.asText();
    const bool isPath = text.find('/') != text.npos && text.find_first_of(" $*:") == text.npos && !text.ends_with('/');
    if (isPath) {
        std::string problem;
        const auto exists = [&](const std::string& address) {
            return std::ranges::any_of(std::array{".json", ".svg", ".png", ".csv", ""}, [&](const char* ending) {
                return !ContentFiles::find(address, ending, problem).empty();
            });
        };
        const bool isMeant = folders.contains(text.substr(0, text.find('/'))) ||
                             !ContentFiles::findByEnd(text, ".json", problem).empty();
        if (isMeant && !exists(text) && !exists("panels/" + text))
            reader.error(json, format("there is no file '{}'", text));
    }
    for (const Json& item : json.items()) checkAddresses(item, folders, reader);
    for (const Json::Member& member : json.members()) checkAddresses(member.value, folders, reader);
}

static bool isPrefab(const Json& json) {
    return !json.find("type") && (json.find("use") || json.find("components") || json.find("children"));
}

TEST(Content, NamesOnlyWhatExists) {
    Game game;
    const LogRecorder log;
    std::set<std::string> folders;
    const std::vector<std::string> all = ContentFiles::addresses();
    for (const std::string& address : all) folders.insert(address.substr(0, address.find('/')));
    FieldReader reader("");
    for (const std::string& address : all) {
        Json json;
        ASSERT_TRUE(ContentFiles::readJson(address, json));
        checkAddresses(json, folders, reader);
        if (json.find("type"))
            EXPECT_TRUE(Asset<AssetObject>(address)) << address;
        else if (isPrefab(json))
            prefabAt(address);
    }
    EXPECT_EQ(log.text(), "");
}

static void findUsed(const Json& json, std::set<std::string>& used) {
    if (const Json* prefab = json.find("use")) used.insert(prefab->asText());
    for (const Json& item : json.items()) findUsed(item, used);
    for (const Json::Member& member : json.members()) findUsed(member.value, used);
}

static void checkPrefab(const std::string& address, Scope& scope) {
    SceneObject& object = spawn(address, scope);
    object.eachBelow<ModelView>([](const ModelView* view) {
        if (!view->name().empty()) modelLibrary().model(view->name(), view->vars(), 0.5f);
    });
    object.destroy();
}

// Spawns every prefab in a level, and builds its models, which the game only does when it shows them. Panels and
// widgets are left out, because UIContent checks them. So are prefabs that others use: alone, they may be incomplete.
TEST(Content, PrefabsAreComplete) {
    Driver game;
    Scope& level = game.service<LevelKit>().object().scope();
    std::vector<std::string> prefabs;
    std::set<std::string> used;
    for (const std::string& address : ContentFiles::addresses()) {
        Json json;
        ASSERT_TRUE(ContentFiles::readJson(address, json));
        findUsed(json, used);
        const bool isInterface = address.starts_with("panels/") || address.starts_with("widgets/");
        if (isPrefab(json) && !isInterface) prefabs.push_back(address);
    }
    std::erase_if(prefabs, [&](const std::string& address) { return used.contains(address); });
    EXPECT_GT(prefabs.size(), 100u);
    for (const std::string& address : prefabs) attempt([&] { checkPrefab(address, level); }, address);
    game.kill();  // because the prefabs may have disturbed the level
}

static void findTaken(const Json& json, std::set<std::string>& taken) {
    if (json.find("take")) taken.insert(json["take"].asText());
    for (const Json& item : json.items()) findTaken(item, taken);
    for (const Json::Member& member : json.members()) findTaken(member.value, taken);
}

// The folder of a Wumble or event contains entries for lists in other files. Each entry must be used by one of these
// lists.
TEST(Content, EachEntryIsTaken) {
    Game game;
    std::set<std::string> taken{"Number"};
    std::vector<Json> entries;
    for (const std::string& address : ContentFiles::addresses()) {
        Json json;
        ASSERT_TRUE(ContentFiles::readRawJson(address, json));
        findTaken(json, taken);
        if (address.ends_with("/Entries")) entries.push_back(std::move(json));
    }
    for (const Json& each : entries) {
        for (const auto& [name, entry] : each.members())
            EXPECT_TRUE(taken.contains(name)) << ContentFiles::locationOf(entry) << ": nobody takes '" << name << "'";
    }
}

// Images are referenced without their folder, so their names must be unique.
TEST(Content, HasNoTwoPicturesOfOneName) {
    Game game;
    std::map<std::string, std::string> pictures;
    for (const char* ending : {".svg", ".png"}) {
        for (const std::string& address : ContentFiles::addresses("", ending)) {
            const auto [other, isNew] = pictures.emplace(nameIn(address), address);
            EXPECT_TRUE(isNew) << address << " has the name of " << other->second;
        }
    }
}
