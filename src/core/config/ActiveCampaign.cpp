#include "core/config/ActiveCampaign.h"

#include "core/config/ConfigService.h"

ActiveCampaign::ActiveCampaign() : _id(ConfigService::DEFAULT_ID), _nextId(_id) {}
bool ActiveCampaign::IsEvent() const { return _id != ConfigService::DEFAULT_ID; }
