// Checks the game's own texts: they must exist in every language, and fit into their labels.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <sstream>

#include "core/text/TypeLocIds.h"
#include "engine/base/scope.h"
#include "engine/base/utf8.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/label.h"
#include "engine/canvas/screen.h"
#include "engine/scene/prefab.h"
#include "engine/storage/files.h"
#include "engine/text/font.h"
#include "engine/text/fonts.h"
#include "localisation/LocManager.h"
#include "localisation/TypeTexts.h"

// Asks through the status and not through the text, as the text itself does not matter here.
static bool isKnown(LocID id) {
    std::string text;
    return LocManager::TryGetTextViaLocHashID(id, text) == LocStatus::Success;
}

// One line of a table, with the key in the first cell and then one cell per language. The place is
// the file and the line in it, for use in messages.
struct TextRow {
    std::string place;
    std::vector<std::string> cells;
};

// Returns the rows of all localisation tables. The first row is the header that the tables share.
static std::vector<TextRow> readRows() {
    std::vector<TextRow> rows;
    for (const std::string& address : ContentFiles::addresses("", ".csv")) {
        std::ifstream file(ContentFiles::folder() + "/" + address + ".csv");
        int number = 0;
        for (std::string line; std::getline(file, line);) {
            const bool isHeader = ++number == 1;
            // getline() yields no cell after a final separator, so an empty last cell would
            // vanish. With the extra tab, "Key", a tab, "Text" and a tab give three cells, the
            // last one empty. Even an empty line gives one cell, so cells[0] exists in each row.
            std::istringstream cells(line + '\t');
            std::vector<std::string> row;
            for (std::string cell; std::getline(cells, cell, '\t');) row.push_back(cell);
            // The header of the first file becomes rows[0]. The headers of the others are only
            // compared with it, since one header has to explain the columns of all rows.
            if (isHeader && !rows.empty())
                EXPECT_EQ(row, rows[0].cells) << address;
            else
                rows.push_back({format("{}.csv:{}", address, number), row});
        }
    }
    return rows;
}

// Returns the placeholders and tags in a text. They must be the same in every language.
static std::vector<std::string> marksOf(const std::string& text) {
    // Matches [0], anything in braces and anything in angle brackets. "Level [0] <b>now</b>" gives
    // "</b>", "<b>" and "[0]".
    static const std::regex mark(R"(\[\d+\]|\{[^}]*\}|<[^>]*>)");
    std::vector<std::string> marks;
    for (std::sregex_iterator each(text.begin(), text.end(), mark), end; each != end; ++each)
        marks.push_back(each->str());
    // Languages order their words differently, so the order of the marks is free. Repeated marks
    // stay in the list, so their number has to agree.
    std::ranges::sort(marks);
    return marks;
}

TEST(TextContent, AreCompleteInAllLanguages) {
    Game game;
    Fonts& fonts = Screen::current().fonts();
    const auto rows = readRows();
    const std::vector<std::string>& header = rows[0].cells;
    std::map<int, std::string> places;
    for (size_t i = 1; i < rows.size(); ++i) {
        const auto& [place, cells] = rows[i];
        SCOPED_TRACE(format("{}: {}", place, cells[0]));
        // Ends the whole test on a row of the wrong length, because the loop below takes a cell
        // for each language without looking at the length.
        ASSERT_EQ(cells.size(), header.size());
        // The number of the key decides, not its spelling, because texts are looked up by number.
        // So this also finds two different keys that share a number. emplace() keeps the first
        // entry, which lets the message name the earlier place.
        const auto [same, isNew] = places.emplace(LocID(cells[0]).locId, place);
        if (!isNew) ADD_FAILURE() << "it is there twice, or has the same number as the text in " << same->second;
        // Finds the start of a colour, such as "{0}" or "{0:". Looking at the first language is
        // enough, since the marks of the others must equal its marks.
        static const std::regex colour(R"(\{\d+[:}])");
        if (std::regex_search(cells[1], colour))
            EXPECT_NE(cells[1].find("{/}"), std::string::npos) << "a value is [0]; {0} begins a colour that {/} ends";
        for (int language = 0; language < LocLanguagesCount; ++language) {
            const std::string& text = cells[language + 1];
            SCOPED_TRACE(header[language + 1] + ": " + text);
            EXPECT_NE(text, "");
            EXPECT_EQ(marksOf(text), marksOf(cells[1]));

            // Must come before choose(), since the choice of fonts may differ by language.
            fonts.setLanguage(enumName(LocLanguages(language)));
            std::u32string characters;
            // takeCharacter() removes what it returns from the front of the rest, which ends the
            // loop. It takes whole characters, not bytes.
            for (std::string_view rest = text; !rest.empty();) characters += takeCharacter(rest);
            // The font chosen for "1" serves as the usual font of the style. If a text gets
            // another one, the usual font cannot show all of its characters.
            for (const char* style : {"title", "heading", "body"})
                EXPECT_EQ(fonts.choose(characters, style).normal, fonts.choose(U"1", style).normal)
                    << "the font '" << style << "' lacks a character of this text";
        }
    }
}

TEST(TextContent, NameRaritiesAndPlaces) {
    Game game;
    // The loops turn numbers into enum values, so a rarity added between the first and the last is
    // checked without a change here.
    for (int rarity = 0; rarity <= int(CardRarityTypes::Special); ++rarity) {
        EXPECT_TRUE(isKnown(CardRarityLocIds(CardRarityTypes(rarity)))) << rarity;
        EXPECT_TRUE(isKnown(OutfitRarityLocIds(CardRarityTypes(rarity)))) << rarity;
        // Special has no text of the kind that comes with a number, so it is left out of this
        // check.
        if (rarity < int(CardRarityTypes::Special))
            EXPECT_TRUE(isKnown(NumCardRarityLocIds(CardRarityTypes(rarity)))) << rarity;
    }
    for (int rarity = 0; rarity <= int(MetaWumbleRarityTypes::Legendary); ++rarity) {
        EXPECT_TRUE(isKnown(MetaWumbleRarityLocIds(MetaWumbleRarityTypes(rarity)))) << rarity;
        EXPECT_TRUE(isKnown(NumMetaWumbleRarityLocIds(MetaWumbleRarityTypes(rarity)))) << rarity;
    }
    for (int bracket = 1; bracket <= int(LeaderboardBracketTypes::Last); ++bracket)
        EXPECT_TRUE(isKnown(GetBracketLocID(LeaderboardBracketTypes(bracket)))) << bracket;
    for (int place = 1; place <= 16; ++place) EXPECT_TRUE(isKnown(GetLeaderboardPlacement(place))) << place;
    EXPECT_EQ(GetBracketLocIDsText(LeaderboardBracketTypes::Second), "2nd place");
}

// Finds text keys in content files that do not exist. Checks all fields of type LocID, and the "key" of components.
struct KeySearch {
    std::vector<std::string> unknown;

    void check(const Json& json) {
        // Content names a text by its key or directly by its number; both lead to the same id.
        const LocID id = json.isText() ? LocID(json.asText()) : LocID(int32_t(json.asInteger()));
        // A missing or empty key means that no text was chosen, which is allowed.
        if (json.isNull() || (json.isText() && json.asText().empty()) || isKnown(id)) return;
        unknown.push_back(format("{}: there is no text '{}'", ContentFiles::locationOf(json), json.write()));
    }
    void readObject(const Json& json) {
        // A component with a described class is read field by field. The "key" is checked in any
        // case, so components without such a class are covered too. For a component that has no
        // "key", check() gets null and returns.
        for (const Json::Member& component : json["components"].members()) {
            if (const ContentClass* content = ContentClass::find(component.name))
                read(content->type(), component.value);
            check(component.value["key"]);
        }
        for (const Json& child : json["children"].items()) readObject(child);
    }
    // Walks through the JSON along the description of its C++ type, since only the type tells
    // whether a value is the id of a text or some other text or number.
    void read(const Type& type, const Json& json) {
        if (&type == &typeOf<LocID>()) return check(json);
        // A holder may contain a derived class, which the JSON names in "type". Its fields would
        // be missed if only the declared type were read, which serves when no class is found.
        if (type.kind == Type::Kind::Holder) {
            const ContentClass* content = ContentClass::find(json["type"].asText());
            return read(content ? content->type() : type.element(), json);
        }
        const Type& record = describedFields(type);
        for (const Field& field : record.fields) {
            if (const Json* value = json.find(field.key)) read(field.type(), *value);
        }
        // The fields of a base class lie in the same JSON object as those of the derived class, so
        // the same JSON is read again with the type of the base.
        for (const Field& base : record.bases) read(base.type(), json);
        if (!type.element) return;
        // A container may be written as a list or as an object with names. Both loops run, and the
        // one that does not fit the JSON finds nothing.
        for (const Json& item : json.items()) read(type.element(), item);
        for (const Json::Member& member : json.members()) read(type.element(), member.value);
    }
};

TEST(TextContent, ExistWhereverContentAndCodeNameThem) {
    Game game;
    KeySearch search;
    for (const std::string& address : ContentFiles::addresses()) {
        Json json;
        ASSERT_TRUE(ContentFiles::readJson(address, json));
        if (const ContentClass* asset = ContentClass::find(json["type"].asText())) search.read(asset->type(), json);
        // A file is a prefab if it has components, children or a "use". The search takes what
        // prefabAt() returns instead of the raw file. A file can pass through both searches.
        if (json.find("components") || json.find("children") || json.find("use")) search.readObject(prefabAt(address));
    }
    // Reports only after all files have been read, so that one run shows all unknown keys.
    for (const std::string& problem : search.unknown) ADD_FAILURE() << problem;

    // Finds keys that the code writes out, as in LocID("Settings_Music"), but no keys that it puts
    // together at run time. The raw string needs its own delimiter, because the pattern contains a
    // bracket followed by a quote.
    const std::regex key(R"re(LocID\("(\w+)"\))re");
    for (const auto& file : std::filesystem::recursive_directory_iterator(ContentFiles::folder() + "/../src")) {
        if (!file.is_regular_file()) continue;
        const std::string code = *readFile(file.path());
        for (std::sregex_iterator each(code.begin(), code.end(), key), end; each != end; ++each)
            EXPECT_TRUE(isKnown(LocID((*each)[1].str()))) << file.path() << ": there is no text '" << (*each)[1] << "'";
    }
}

// Returns a copy of the prefab with only the components that display texts, because others may need services. Hidden
// objects become visible, so that their texts are checked, too.
static Json withoutServices(const Json& json) {
    Json bare = json;
    bare.remove("vars");
    bare.remove("active");
    // Starts from an empty object, so a component that is not named below is dropped. Rectangle
    // and LayoutGroup stay because they determine how much room a label has.
    Json components = Json::object();
    for (const char* name : {"Rectangle", "LayoutGroup", "Label", "TitleLabel", "UILocLabelTextMesh"}) {
        if (const Json* component = json["components"].find(name)) components.set(name, *component);
    }
    bare.set("components", components);
    Json children = Json::list();
    for (const Json& child : json["children"].items()) children.add(withoutServices(child));
    bare.set("children", children);
    return bare;
}

TEST(TextContent, HaveRoomInTheirPlaces) {
    Game game;
    Scope scope("Test");
    auto& canvas = *new SceneObject(scope, "Canvas");
    canvas.add<Canvas>();
    TemporaryFolder folder;
    for (const std::string& address : ContentFiles::addresses()) {
        Json json;
        ContentFiles::readJson(address, json);
        if (!json.find("components") && !json.find("children") && !json.find("use")) continue;
        // Each prefab becomes a child of the canvas, so the count of children gives a new name
        // each time: bare0, bare1 and so on.
        const std::string name = format("bare{}", canvas.children().size()), path = folder.path() + "/" + name;
        ASSERT_TRUE(writeFile(path, withoutServices(prefabAt(address)).write()));
        // Makes the reduced copy available as content under its own name, so that spawn() finds it
        // like any other prefab. The object then takes the address of the original, which makes
        // the path in a failure lead to the real file.
        ContentFiles::addDownloaded(name + ".json", path);
        spawn(name, scope, &canvas).name = address;
    }
    for (int language = 0; language < LocLanguagesCount; ++language) {
        // The prefabs are spawned once and stay; only the language changes. The frame after it
        // gives the labels time to update before they are measured.
        LocManager::SetLanguage(LocLanguages(language));
        game.frame(0.01);
        for (Label* label : canvas.allBelow<Label>()) {
            // This is the index of the first character that does not fit, and it is negative if
            // all of them do.
            EXPECT_LT(label->layout().firstOverflowing(), 0)
                << label->object().path() << " has no room for '" << label->text() << "'";
        }
    }
}
