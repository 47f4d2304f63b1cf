#pragma once
#include "core/types/StatTypes.h"
#include "engine/scene/scene.h"
#include "localisation/LocStruct.h"

class FillBar;
class Image;
class UILocLabelTextMesh;

// The face of a card in the frame of its rarity (widget Card). It knows nothing of the collection.
class CardWidget : public Component {
public:
    struct Content {
        CardRarityTypes Rarity{};
        std::string Art;
        LocStruct Name, Note;
        int Level = 0;                     // 0 shows none
        int Copies = 0, CopiesNeeded = 0;  // for the next level; none are needed at the highest
    };
    void Show(const Content& content);

protected:
    Ref<Image> _frame, _art, _barFill, _barIcon;
    Ref<SceneObject> _levelChip;
    Ref<UILocLabelTextMesh> _name, _note, _level, _count;
    Ref<FillBar> _bar;
};
