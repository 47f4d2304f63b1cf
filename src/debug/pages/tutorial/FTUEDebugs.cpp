#include "core/config/ConfigService.h"
#include "core/save/data/ActiveLTEData.h"
#include "core/save/data/TutorialSaveData.h"
#include "core/util/EnumValues.h"
#include "debug/console/BaseDebugOptions.h"
#include "presentation/input/GameStateService.h"
#include "tutorial/FTUESoftReminder.h"
#include "tutorial/api/FTUEMessages.h"

namespace {
// Debug page that starts and completes tutorial sections, and shows which condition blocks a reminder.
class FTUEDebugs : public BaseDebugOptions {
public:
    FTUEDebugs();

private:
    using Reminder = FTUESoftReminderId;
    using Stamps = FTUESoftReminderSaveData;
    void AddStatus(const char* name, Reminder id, const char* whenMet);
    void ResetSoftReminder(Reminder id);
    static void MarkAll(bool completed);
    bool IsLoading() const { return _gameStateService->CurrentGameState() == GameStateTypes::SplashScreen; }
    FTUESaveDataStruct& Completed() const { return *_playerDataService->MainSection<FTUESaveDataStruct>(); }

    Inject<ConfigService> _configService;
    Inject<GameStateService> _gameStateService;
    FTUESectionId _section = FTUESectionId::OnNewGameStart;
    Reminder _targetSoftReminderId = Reminder::UpgradeCards;
};

FTUEDebugs::FTUEDebugs() {
    category("FTUE Options");
    field("FTUESectionId", _section);
    button("StartFTUE", [this] { publish(RequestFTUEStartEvent{_section}); });
    button("CompleteAllFTUEs", [] { MarkAll(true); });
    button("ResetAllFTUEs", [] { MarkAll(false); });
    for (const FTUESectionId id : enumValues<FTUESectionId>()) {
        field(
            enumName(id), [this, id] { return Completed().HasCompletedFTUE(id); },
            [this, id](bool completed) { Completed().SetFTUECompleted(id, completed); });
    }

    category("FTUE - Soft Reminders");
    field("Target Soft Reminder", _targetSoftReminderId);
    button("Reset Soft Reminder", [this] { ResetSoftReminder(_targetSoftReminderId); });
    button("Reset All Save Data", [this] {
        for (const Reminder id : enumValues<Reminder>()) ResetSoftReminder(id);
    });
    AddStatus("Purchase Worker", Reminder::PurchaseWorker, "Available");
    AddStatus("Upgrade Building", Reminder::UpgradeBuilding, "Available");
    AddStatus("Upgrade Card", Reminder::UpgradeCards, "Available");
    AddStatus("Automate Factory", Reminder::AutomateFactory, "Showing");
    AddStatus("Level Up Building", Reminder::LevelUpFactory, "Showing");
    AddStatus("Claim Free Chest", Reminder::FreeChest, "Showing");
    AddStatus("Claim Free Gems", Reminder::FreeGems, "Showing");
    AddStatus("LTE Gate TimeSkip", Reminder::LTEGateTimeSkip, "Available");
    AddStatus("Spin Lucky Wheel", Reminder::LuckyWheel, "Showing");
    AddStatus("Pet Dizur", Reminder::VudOduda, "Showing");
    AddStatus("Consumables", Reminder::Consumables, "Showing");
    AddStatus("Clear Obstacle Now", Reminder::ClearObstacleNow, "Showing");
    AddStatus("Open Gate", Reminder::OpenGate, "Showing");
    AddStatus("Open Box", Reminder::OpenBox, "Showing");
    AddStatus("Back To Quarry", Reminder::BackToQuarry, "Showing");
    AddStatus("Open Chest", Reminder::OpenChest, "Showing");
}

void FTUEDebugs::MarkAll(bool completed) {
    for (const FTUESectionId id : enumValues<FTUESectionId>()) publish(SetFTUECompletionStateEvent{id, completed});
}

void FTUEDebugs::AddStatus(const char* name, Reminder id, const char* whenMet) {
    value(name, [this, id, whenMet]() -> std::string {
        if (IsLoading()) return "";
        for (const auto& condition :
             _configService->GetGlobalConfig<FTUESoftReminderSettings>().GetFTUESoftReminder(id).Conditions) {
            if (!condition->HaveConditionsBeenMet()) return condition->ConditionStatus();
        }
        return format("{} - All Conditions Met", whenMet);
    });
}

void FTUEDebugs::ResetSoftReminder(Reminder id) {
    static constexpr std::pair<Reminder, std::optional<int64_t> Stamps::*> lastUses[] = {
        {Reminder::UpgradeBuilding, &Stamps::LastBuildingLevelUpTime},
        {Reminder::LevelUpFactory, &Stamps::LastBuildingLevelUpTime},
        {Reminder::UpgradeCards, &Stamps::LastCardUpgradeTime},
        {Reminder::AutomateFactory, &Stamps::LastFactoryAutomationTime},
        {Reminder::FreeChest, &Stamps::LastClaimedFreeChestTime},
        {Reminder::FreeGems, &Stamps::LastClaimedFreeGemsTime},
        {Reminder::LuckyWheel, &Stamps::LastSpinLuckyWheelTime},
        {Reminder::Consumables, &Stamps::LastUsedConsumableTime},
        {Reminder::ClearObstacleNow, &Stamps::LastUsedClearObstacleNowTime}};
    if (IsLoading()) return;
    Stamps& stamps = *_playerDataService->MainSection<Stamps>();
    for (const auto& [reminder, lastUse] : lastUses) {
        if (reminder == id) (stamps.*lastUse).reset();
    }
    if (const auto shown = stamps.TooltipShowTimes.find(id); shown != stamps.TooltipShowTimes.end())
        shown->second.reset();
}
}  // namespace

DEBUG_PAGE(FTUEDebugs, Level)
