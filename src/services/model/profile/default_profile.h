#pragma once

#include "services/model/profile/currency.h"

namespace model::profile {

/// What a new player begins with. It can be asked for as soon as the data files are there.
class IDefaultProfile : public virtual Object {
public:
    virtual int startAmount(const Currency* currency) const = 0;
};

}  // namespace model::profile
