// Checks that the tutorial's content files follow the rules that keep players from getting stuck.
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "core/unlocks/SystemUnlockingSettings.h"
#include "core/util/EnumValues.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "localisation/LocManager.h"
#include "support/driver.h"
#include "tutorial/FTUESection.h"
#include "tutorial/FTUESoftReminder.h"
#include "tutorial/api/TutorialPanelIds.h"
#include "tutorial/conditions/CalmConditions.h"
#include "tutorial/lessons.h"
#include "tutorial/overlay/PNL_FTUE_Dialogue.h"
#include "ui/panels/UIPanelService.h"
#include "ui/panels/UIPanelSettings.h"

namespace {
Json fileOf(const AssetObject& asset) {
    Json json;
    ContentFiles::readJson(asset.address(), json);
    return json;
}

// Creates the panels and views that target paths refer to. The game creates the views over buildings, and the final
// gate's marker, only on demand.
void makeAllThatPathsLeadInto(Driver& game) {
    auto& panels = game.service<UIPanelService>();
    for (const UIPanelReference& each : Asset<UIPanelSettings>("settings/ui/UIPanelSettings")->PanelTemplates)
        panels.LoadPanel(each.panelID);
    for (const char* view : {"BuildingMarker", "LeftBuildingView", "LastGateMarker"})
        spawn(format("widgets/level/{}", view), game.service<Scope>(), &panels.DefaultCanvasTransform()).name = view;
}

void checkTargets(const Json& handler) {
    for (const Json& target : handler["Targets"].items()) {
        const std::string& type = target["type"].asText();
        std::string path = target["_targetPath"].asText();
        if (type.ends_with("IncomeGeneratorButton")) {
            const Json& states = target["_incomeGeneratorStateToAcceptanceCriteriaDict"];
            EXPECT_FALSE(states.find("Locked"));
            path = (states.find("Available") ? "BuildingMarker/" : "LeftBuildingView/") + path;
        }
        // The battle pass target's path starts at a row that is only created at runtime.
        if (path.empty() || type == "FTUETarget_BattlePassFreeTierUIButton") continue;
        std::unique_ptr<FTUETarget> plain;
        fromJson(plain, format(R"({{"type": "FTUETarget_SceneObject", "_targetPath": "{}"}})", path), {"the test"});
        EXPECT_TRUE(plain->GetTargetObject()) << path << " leads nowhere";
    }
    if (handler["Targets"].size() < 2) return;
    EXPECT_EQ(handler["_handOffsets"].size(), 2u) << "a swipe has two ends";
    EXPECT_EQ(handler["_swipeGestureMovementSpeed"].asInteger(), 600);
}

bool endsCalm(const FTUEConditionalExecutable& chain) {
    const size_t count = chain.Conditions.size();
    return count >= 3 && dynamic_cast<FTUECondition_PlayerIsNotNavigatingUI*>(chain.Conditions[count - 2].get());
}

void checkSteps(const Json& steps) {
    ASSERT_GT(steps.size(), 0u);
    EXPECT_TRUE(steps[0]["TargetsHandler"].find("_darkenatorType")) << "else the overlay is that of another section";
    for (const Json& step : steps.items()) {
        checkTargets(step["TargetsHandler"]);
        if (step["type"].asText() == "FTUEStep_WaitUntilPlayerIsNotNavigatingUI") {
            EXPECT_EQ(step["TargetsHandler"]["_darkenatorType"].asText(), "None") << "the player must get out";
            EXPECT_NE(&step, &steps[steps.size() - 1]) << "nothing is saved meanwhile";
        }
        if (SystemUnlockingTypes system; enumFrom(step["_selectedFeatureToUnlock"].asText(), system))
            EXPECT_GT(Asset<SystemUnlockingSettings>("settings/core/Unlocks")->GetUnlockLevel(system), 0)
                << "also without the tutorial";
    }
}
}  // namespace

TEST(Content, TheTutorialKeepsItsRules) {
    Driver game;
    makeAllThatPathsLeadInto(game);
    std::vector<FTUESectionId> sections;
    for (const FTUESection* section : Asset<FTUESectionSettings>("settings/tutorial/Sections")->AllSections()) {
        SCOPED_TRACE(section->address());
        const FTUESectionId id = sections.emplace_back(section->SectionId);
        const Json file = fileOf(*section);
        using enum FTUESectionId;
        const bool isOverAPopup = id == FirstOpenedDizurCard || id == SecondOpenedDizurCard || id == FirstMiniGame;
        EXPECT_EQ(section->IsOverPopup, isOverAPopup) << "it could begin under a popup or a finger";
        if (!file.find("like")) checkSteps(file["Steps"]);
        const bool isGreeting = section->address().find("/greetings/") != std::string::npos;
        EXPECT_TRUE(isGreeting || std::ranges::count(allLessons(), id, &Lesson::section)) << "no test plays it";
    }
    for (const FTUESectionId id : enumValues<FTUESectionId>())
        EXPECT_EQ(std::ranges::count(sections, id), 1)
            << "files listed in settings/tutorial/Sections.json for " << enumName(id);

    for (const FTUESoftReminderId id : enumValues<FTUESoftReminderId>()) {
        const FTUESoftReminder& reminder =
            Asset<FTUESoftReminderSettings>("settings/tutorial/Reminders")->GetFTUESoftReminder(id);
        SCOPED_TRACE(reminder.address());
        const Json file = fileOf(reminder);
        EXPECT_EQ(reminder.ReminderId, id);
        EXPECT_TRUE(endsCalm(reminder));
        EXPECT_EQ(file["TargetsHandler"]["_darkenatorType"].asText(), "None") << "it would block its own button";
        checkTargets(file["TargetsHandler"]);
    }
    game.close();
}

TEST(TextContent, OfTheGuideHaveRoomInHisBox) {
    Driver game;
    for (int language = 0; language < LocLanguagesCount; ++language) {
        LocManager::SetLanguage(LocLanguages(language));
        for (const FTUESection* section : Asset<FTUESectionSettings>("settings/tutorial/Sections")->AllSections()) {
            for (const auto& step : section->Steps) {
                if (!step->Dialogue) continue;
                PNL_FTUE_Dialogue::ShowDialogue(game.service<UIPanelService>(), step->Dialogue, {}, false);
                Label& label = *game.find(TollmarkPanelIds::FTUE_DIALOGUE, "Speech/Text").get<Label>();
                EXPECT_LT(label.layout().firstOverflowing(), 0) << label.text();
            }
        }
    }
}
