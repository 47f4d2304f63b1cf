#include "abilities/api/BaseAbility.h"

CONTENT(BaseAbility, BASE(IdentifiedAsset), Title, Description, ValueTitle, Icon, AutomaticTriggers, Prerequisites,
        Processor, PersistentListener, SupportedVisualisationMethods, ForceVisualisations)
