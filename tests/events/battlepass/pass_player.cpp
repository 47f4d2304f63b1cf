#include "events/battlepass/pass_player.h"

#include "core/save/data/AccountData.h"
#include "core/save/data/CampaignData.h"
#include "core/save/data/TutorialSaveData.h"
#include "events/api/EventsPanelIds.h"
#include "hud/api/HudPanelIds.h"

using namespace TollmarkPanelIds;

// By default, players are in a season that ends years after every test's date, so that it does not end during tests of
// other features.
static const PlayerShare quietSeason([](AccountData& account, int) {
    const int64_t end = DateTime::Of(2028, 11, 1).Ticks();
    BattlePassSaveData& pass = *account.BattlePassSaveData;
    pass.BattlePassStarted = pass.BattlePassSeenPopup = true;
    pass.BattlePassTheme = "HoneyHarvest";
    pass.BattlePassEndDateTimestamp = pass.LastAutoShowTimestamp = end;
    pass.PremiumOfferEndTimeStamp = 1;
});

static void pressIfThere(Driver& game, PanelID panel, const char* button) {
    if (game.canTap(panel, button)) game.tap(panel, button);
}
static const WayOut passScreenWayOut(POPUP_BATTLEPASS_MAIN, [](Driver& game) {
    pressIfThere(game, POPUP_BATTLEPASS_MAIN, game.sees(POPUP_BATTLEPASS_MAIN, "ClaimAll") ? "ClaimAll" : "Close");
});
static const WayOut passEndWayOut(POPUP_BATTLEPASS_END,
                                  [](Driver& game) { pressIfThere(game, POPUP_BATTLEPASS_END, "MissOut"); });

void meetsThePass(AccountData& account) { *account.BattlePassSaveData = {}; }

static void hasLearntThePass(AccountData& account) {
    account.MainCampaignData->FTUESaveData->SetFTUECompleted(FTUESectionId::OnBattlePassFirstTime, true);
}

void knowsThePass(AccountData& account) {
    meetsThePass(account);
    hasLearntThePass(account);
}

PassPlayer::operator Player() const {
    const DateTime start = isBerry ? berryBegins : honeyBegins;
    return {.level = 6, .date = start + TimeSpan::FromHours(58), .save = [start, wish = *this](AccountData& account) {
                BattlePassSaveData& pass = *account.BattlePassSaveData;
                pass.BattlePassTheme = wish.isBerry ? "BerryComet" : "HoneyHarvest";
                pass.BattlePassScheduleStartTimeStamp = start.Ticks();
                pass.BattlePassEndDateTimestamp = (start + TimeSpan::FromDays(28)).Ticks() - 1;
                pass.IsPremium = pass.BattlePassSeenPremiumUnlock = wish.isPremium;
                account.Currencies[CurrencyTypes::BattlePassPoints] = pass.LastSeenPoints = wish.points;
                hasLearntThePass(account);
                if (wish.change) wish.change(pass);
            }};
}

const ContentTexts pointsAtEachThreshold = {
    {"settings/events/battlepass/PointsAtHalf.json", R"({"type": "ValueDefinition", "StatValueDefinitions": [5]})"},
    {"settings/events/battlepass/PointsAtBreak.json", R"({"type": "ValueDefinition", "StatValueDefinitions": [10]})"}};

void openPass(Driver& game) {
    game.tap(HUD, "BattlePass");
    game.waitFor(POPUP_BATTLEPASS_MAIN);
}

void endSeason(Driver& game) {
    passOf(game).SaveData().BattlePassScheduleStartTimeStamp = 0;  // keeps the calendar from resetting the end date
    passOf(game).SaveData().BattlePassEndDateTimestamp = (game.now() - TimeSpan::FromMinutes(1)).Ticks();
    game.waitUntil("the season is over", [&] { return passOf(game).BattlePassState() == BattlePassStates::Claim; });
}
