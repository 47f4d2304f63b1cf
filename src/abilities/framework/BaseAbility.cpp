#include "abilities/api/BaseAbility.h"

CONTENT(BaseAbility, BASE(IdentifiedAsset), Title, Description, ValueTitle, ValueMeaning, ScaledStatDisplayFormat, Icon,
        AutomaticTriggers, Prerequisites, Processor, PersistentListener, SupportedVisualisationMethods,
        ForceVisualisations)
