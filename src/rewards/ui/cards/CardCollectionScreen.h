#pragma once
#include "core/application/InjectFromLevel.h"
#include "engine/base/task.h"
#include "rewards/ui/cards/CollectionSection.h"
#include "ui/HUDTabScreen.h"

class CardInstance;
class CardService;
class CardUI;
class ConfigService;
class GemPrices;
class IBuildingCardUsage;
class Image;
class PinnedHeaders;
class ScrollView;
class UILocLabelTextMesh;
struct CardUpdatedEvent;

// The card collection tab, with three sections: found, not found and locked. Badges mark the cards that are active in
// this level, and the card recommended for an upgrade.
class CardCollectionScreen : public HUDTabScreen {
public:
    void OnInit() override;
    void OnLevelStarted() override;
    void OnEnter() override;
    void OnExit() override;
    void OnExited() override;

protected:
    std::string cardUITemplate;
    CollectionSection found, notFound, locked;
    Ref<ScrollView> scrollRect;
    Ref<PinnedHeaders> headers;
    Ref<UILocLabelTextMesh> screenHeaderTitle, screenHeaderSubtitle;
    Ref<Image> screenHeaderBackground;

private:
    void OnCardStatesUpdated();
    Task<> Prepare();
    void CreateUICard();
    void RecalculateAllCards();
    void ActivateCards(const std::vector<CardInstance*>& cards, CollectionSection& section);
    Task<> SlowShowCards();
    void UpdateAllCards();
    void CardsUpdated(const CardUpdatedEvent& message);
    void UpdateLayout();
    void CardTapped(CardUI& tile);

    Inject<ConfigService> _configService;
    InjectFromLevel<CardService> _cardService;
    InjectFromLevel<GemPrices> _gemPrices;
    InjectFromLevel<IBuildingCardUsage> _cardUsage;
    std::vector<Ref<CardUI>> _allCards;  // in display order; unused tiles are last
    size_t _cardCount = 0;
    Task<> _preparing, _showing;
    bool _isEntered = false, _isOutOfDate = true;
};
