#include <algorithm>

#include "account/api/AccountMessages.h"
#include "account/survey/SurveyService.h"
#include "analytics/api/TransactionAnalyticEvent.h"
#include "core/save/CurrencyMessages.h"
#include "core/save/IPlayerDataService.h"
#include "core/save/SaveHolds.h"
#include "core/text/NumberText.h"
#include "core/util/OpenURL.h"
#include "engine/canvas/label.h"
#include "engine/scene/prefab.h"
#include "engine/storage/query.h"
#include "level/api/LevelMessages.h"
#include "rewards/api/RewardResults.h"
#include "rewards/api/RewardScreenMessages.h"
#include "ui/panels/UIPanel.h"
#include "ui/widgets/buttons/UIPanelOpenButton.h"

namespace {
// The side button that opens the survey. Shown only while a survey is available.
class UISurveyPanelBtn : public UIPanelOpenButton {
public:
    UISurveyPanelBtn() {
        on([this](const LevelLoadedEvent&) { Refresh(false); });
        on([this](const SurveyCompletedEvent&) { Refresh(false); });
    }
    void Refresh(bool forceShow) override {
        UIPanelOpenButton::Refresh(forceShow);
        object().setActive(_surveyService->CanDoSurvey());
    }
    void UI_ButtonClicked() override {
        if (_surveyService->CanDoSurvey()) UIPanelOpenButton::UI_ButtonClicked();
    }

private:
    Inject<SurveyService> _surveyService;
};

// Offers gems for taking the survey. They are granted when the survey opens in the browser, not when it is completed.
class PNL_SurveyScreen : public UIPanel_Popup {
public:
    void UI_SurveyButtonClicked();

protected:
    void OnShowCalled() override {
        _gemRewardsText->setText(ToNormalSeparatorString(_surveyService->Settings->GemsToReward));
    }

    Ref<Label> _gemRewardsText;

private:
    Inject<IPlayerDataService> _playerDataService;
    Inject<SurveyService> _surveyService;
};

std::string WithoutDots(std::string text) {
    std::ranges::replace(text, '.', '_');
    return text;
}

ClaimAnalyticEvent SurveyClaim(const SurveySettings& survey, const std::string& playerId, const std::string& code) {
    Json parameters = Json::object(), gems = Json::object();
    parameters.set("surveyLinkage", survey.BaseURL + "?");
    parameters.set("i1", "uid:=" + playerId);
    parameters.set("i2", "&");
    parameters.set("i3", "sV=" + code);
    parameters.set("ui", "PNL_SurveyScreen");
    gems.set("id", "CurrencyReward_Gem");
    gems.set("value", survey.GemsToReward);
    gems.set("currency", "gem");
    ClaimAnalyticEvent claim{.ClaimSource = "rewardedSurveyOpen", .ClaimSourceParameters = parameters};
    claim.Rewards.set("i1", gems);
    return claim;
}

void PNL_SurveyScreen::UI_SurveyButtonClicked() {
    if (!_surveyService->CanDoSurvey()) return;
    const SurveySettings& survey = *_surveyService->Settings;
    const std::string playerId = WithoutDots(_playerDataService->GetPlayerId());
    const std::string code = WithoutDots(survey.SurveyVersion);
    publish(SurveyClaim(survey, playerId, code));
    {
        const SaveTransaction save(SaveGameEvent{});
        _surveyService->NoteCompleted();
        publish(GrantCurrencyEvent{.Type = CurrencyTypes::Gem, .Amount = survey.GemsToReward});
    }
    OpenURL(format("{}?uID={}&sV={}", survey.BaseURL, urlEncode(playerId), urlEncode(code)));
    UI_ClosePopup_Confirm();
    const auto gems =
        MakeResults<CurrencyRewardResults>(std::make_shared<RewardCurrency>(CurrencyTypes::Gem, survey.GemsToReward));
    gems->Amount = survey.GemsToReward;
    publish(UIShowMultiRewardPopupEvent{.AllResults = {gems}, .ForceMainGame = true});
    publish(SurveyCompletedEvent{code});
    publish(TransactionAnalyticEvent{
        .TransactionClassification = TransactionClassificationTypes::FromSurvey,
        .ProductDetails = {.ProductRef = CurrencyAmounts(CurrencyTypes::Gem, survey.GemsToReward)},
        .ProductParameters = ProductParameters{.sku = "rewardedSurveyBundle", .name = "Rewarded Survey"}});
}
}  // namespace

CONTENT(UISurveyPanelBtn, BASE(UIPanelOpenButton))
CONTENT(PNL_SurveyScreen, BASE(UIPanel_Popup), _gemRewardsText, ACTION(UI_SurveyButtonClicked))
