/*
 * Joins the default rule, blocks and requests into one trigger, in which a request outweighs a
 * block.
 */
#include "services/model/features/directional_feature.h"

namespace model::features {

void DirectionalFeature::init() {
    const Ref<ITrigger> rule = allTrue(createDefaultRule(), make<NotTrigger>(block_));
    active_ = make<OrTrigger>(rule, requests_);
}

}  // namespace model::features
