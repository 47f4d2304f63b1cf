// Checks the panels and widgets in content/: each can be created, and every sprite and text that it names exists.
#include "engine/scene/prefab.h"
#include "localisation/LocManager.h"
#include "support/content_folder.h"
#include "ui/api/UiPanelIds.h"
#include "ui/panels_game.h"

// Reports every missing sprite or text that a prefab names, with its line. The game itself only looks them up when it
// shows them, and cannot name the line then.
static void checkNames(const Json& json, FieldReader& reader) {
    static const std::set<std::string> sprites{"sprite",  "overrideSprite", "onSprite", "offSprite",
                                               "pressed", "disabled",       "selected", "highlighted"},
        texts{"key", "noteKey", "buttonKey", "title", "heading", "message", "body", "sentence", "note", "terms"};
    const bool isMapping = json.find("value");  // in {"key": …, "value": …}, the key is not a text ID
    for (const auto& [name, value] : json.members()) {
        checkNames(value, reader);
        if (!value.isText() || value.asText().empty()) continue;
        std::string problem;
        if (sprites.contains(name) && ContentFiles::find(value.asText(), ".svg", problem).empty() &&
            ContentFiles::find(value.asText(), ".png", problem).empty())
            reader.error(value, format("{}: there is no sprite '{}'", name, value.asText()));
        if (texts.contains(name) && !isMapping && !value.asText().starts_with('$') &&
            LocManager::TryGetTextViaLocHashID(LocID(value.asText()), problem) != LocStatus::Success)
            reader.error(value, format("{}: there is no text '{}'", name, value.asText()));
    }
    for (const Json& item : json.items()) checkNames(item, reader);
}

struct UIContent : PanelsGame {
    UIContent() {
        game.wait(scope.get<TollmarkPlayfabService>().WaitForInitialized());
        log.text().clear();
    }
    void check(const std::string& address) {
        FieldReader reader("");
        checkNames(prefabAt(address), reader);
    }
};

TEST_F(UIContent, PanelsAreComplete) {
    const auto& settings = scope.get<ConfigService>().GetGlobalConfig<UIPanelSettings>();
    std::set<std::string> listed;
    for (const UIPanelReference& panel : settings.PanelTemplates) {
        const std::string address = "panels/" + panel.panelID.ToString();
        listed.insert(address);
        check(address);
        EXPECT_TRUE(panels.Show(panel.panelID)) << address;
        game.game.run(0.5);
        EXPECT_FALSE(panels.PanelsAnimating()) << address;
        panels.Hide(panel.panelID);
        game.game.run(0.5);
    }
    for (const std::string& address : ContentFiles::addresses("panels/"))
        EXPECT_TRUE(listed.contains(address)) << address;
    EXPECT_EQ(log.text(), "");
}

TEST_F(UIContent, WidgetsAreComplete) {
    // Spawn the widgets inside a popup, because their buttons may call actions of the popup around them.
    SceneObject& popup = panels.LoadPanel(TollmarkPanelIds::POPUP_EXIT)->object();
    const std::vector<std::string> widgets = ContentFiles::addresses("widgets/");
    EXPECT_GT(widgets.size(), 10u);
    for (const std::string& address : widgets) {
        check(address);
        SceneObject& widget = spawn(address, scope, &popup);
        game.game.frame(0.1);
        widget.destroy();
    }
    EXPECT_EQ(log.text(), "");
}

TEST_F(UIContent, WhatIsMissingIsNamedWithItsPlace) {
    const ContentFolder damaged{{{"Damaged.json", R"({"components": {
        "Image": {"sprite": "nothing"}, "Label": {"key": "Nothing_Title"},
        "Button": {"onClick": "UI_Nothing"},
        "TweenAnimator": {"tween": {"animationType": "Fade", "targetPath": "Nobody"}}}})"}}};
    check("Damaged");
    spawn("Damaged", scope);
    for (const char* problem : {"Damaged.json:2: sprite: there is no sprite 'nothing'",
                                "Damaged.json:2: key: there is no text 'Nothing_Title'",
                                "Damaged.json:3: onClick: nothing here or above has an action 'UI_Nothing'",
                                "Damaged.json:4: tween: Could not find target gameobject at path 'Nobody'"})
        EXPECT_TRUE(log.has(problem)) << log.text();
}
