#include "app/start/started_game.h"
#include "core/application/ServiceUtilities.h"
#include "core/save/PlayerDataService.h"
#include "core/text/NumberText.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "level/api/WorkerMessages.h"
#include "level/workers/WorkerFactory.h"
#include "support/heard.h"
#include "ui/TollmarkPanelIds.h"
#include "ui/TollmarkUIPanelService.h"

TEST(HireButton, SellsWorkersAsLongAsThePlayerCanPay) {
    const TemporaryFolder data;
    StartedGame game(data);
    game.start(1.5);
    const Heard<CannotSpawnWorkerEvent> refusals;
    const auto& workers = *ServiceUtilities::TryGetServiceItem<WorkerFactory>();
    auto& player = game.root.get<PlayerDataService>();
    SceneObject& hire =
        *game.root.get<TollmarkUIPanelService>().GetPanel(TollmarkPanelIds::HUD)->object().child("Hire");
    auto &button = *hire.child("Button")->get<Button>(), &blocked = *hire.child("Blocked")->get<Button>();

    const double price = workers.GetNextWorkerCost(), gold = player.GetCurrency(CurrencyTypes::Gold, false);
    EXPECT_FALSE(blocked.object().active());
    EXPECT_EQ(hire.child("Button/Cost")->get<Label>()->text(), format("<sprite name=gold> {}", price));
    button.click();
    game.run(0.1);
    EXPECT_EQ(workers.TotalActiveWorkers(), 1);
    EXPECT_EQ(hire.child("Limit")->get<Label>()->text().substr(0, 2), "1/");
    EXPECT_NEAR(player.GetCurrency(CurrencyTypes::Gold, false), gold - price, 5) << "some is earned meanwhile";
    EXPECT_GT(workers.GetNextWorkerCost(), price);

    player.Purchase(CurrencyTypes::Gold, player.GetCurrency(CurrencyTypes::Gold, false), {});
    EXPECT_TRUE(blocked.object().active());
    EXPECT_FALSE(hire.child("Button/Sheen")->active());
    EXPECT_EQ(hire.child("Button/Cost")->get<Label>()->text(),
              "<sprite name=gold> " + ToAbbreviatedString(workers.GetNextWorkerCost()));
    button.click();
    EXPECT_EQ(refusals.all.size(), 0u);
    blocked.click();
    EXPECT_EQ(refusals.all.size(), 1u);
    game.run(0.1);
    EXPECT_EQ(workers.TotalActiveWorkers(), 1);
}
