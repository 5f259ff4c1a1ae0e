/*
 * Defines the fixed set of reward styles, each a name paired with a flag for the compact form. The
 * flag is constant, so code can ask the style itself instead of comparing names.
 */
#pragma once

#include <string>
#include <utility>

#include "utils/enum.h"

namespace model::rewards {

/// How a reward area draws a reward: as an item, or as coins.
class DisplayRewardType final : public Enum<DisplayRewardType> {
public:
    static Constant BASIC, BASIC2, EXTERNAL, COMMON, SPECIAL;
    DisplayRewardType(std::string name, bool compact)
        : Enum(std::move(name)), showInCompactForm(compact) {}

    const bool showInCompactForm;
};
// The second argument becomes showInCompactForm; "basic" and "basic2" differ in it.
inline DisplayRewardType::Constant DisplayRewardType::BASIC = define("basic", true);
inline DisplayRewardType::Constant DisplayRewardType::BASIC2 = define("basic2", false);
inline DisplayRewardType::Constant DisplayRewardType::EXTERNAL = define("external", true);
inline DisplayRewardType::Constant DisplayRewardType::COMMON = define("common", false);
inline DisplayRewardType::Constant DisplayRewardType::SPECIAL = define("special", false);

}  // namespace model::rewards
