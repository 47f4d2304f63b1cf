#include "abilities/api/BaseAbility.h"

CONTENT(BaseAbility, BASE(IdentifiedAsset), Title, Description, ValueTitle, ValueMeaning, Icon, AutomaticTriggers,
        Prerequisites, Processor, PersistentListener, SupportedVisualisationMethods, ForceVisualisations)
