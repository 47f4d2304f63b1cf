#pragma once
#include <memory>
#include <vector>

using RewardResultsList = std::vector<std::shared_ptr<struct RewardResults>>;
