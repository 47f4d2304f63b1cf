#include "ui/widgets/tiles/CardWidget.h"

#include "core/application/ServiceUtilities.h"
#include "core/config/ConfigService.h"
#include "engine/canvas/image.h"
#include "engine/scene/template.h"
#include "localisation/labels/UILocLabelTextMesh.h"
#include "ui/settings/UICardsSettings.h"
#include "ui/widgets/FillBar.h"

CONTENT(CardWidget, _frame, _art, _barFill, _barIcon, _levelChip, _name, _note, _level, _count, _bar)

void CardWidget::Show(const Content& content) {
    const auto& looks = ServiceUtilities::GetServiceItem<ConfigService>().NeedDynamicConfig<UICardsSettings>();
    const CardRarityGroup& rarity = looks.GetCardRarity(content.Rarity);
    _frame->setSprite(rarity.RarityBackgroundSpriteId);
    _art->setSprite(content.Art);
    _name->Set(content.Name);
    _note->Set(content.Note);
    _levelChip->setActive(content.Level > 0);
    _level->Set({LocID("Level_Short"), {std::to_string(content.Level)}});

    const bool isHighest = content.CopiesNeeded <= 0, hasEnough = content.Copies >= content.CopiesNeeded;
    _bar->SetAmount(isHighest ? 1 : float(content.Copies) / float(content.CopiesNeeded));
    _barFill->setSprite(isHighest ? "fill_gold" : hasEnough ? "fill_green" : "fill_blue");
    _barIcon->setSprite(hasEnough ? "up" : rarity.CardIconSpriteId);
    _barIcon->object().setActive(!isHighest);
    if (isHighest)
        _count->Set(LocID("Level_Max_csgkjgi"));
    else
        _count->SetTextDirectly(format("{}/{}", content.Copies, content.CopiesNeeded));
}
