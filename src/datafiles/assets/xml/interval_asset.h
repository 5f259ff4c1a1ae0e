#pragma once

#include "datafiles/assets/xml/asset_item.h"
#include "utils/date/date.h"
#include "utils/date/interval_units.h"

namespace assets {

/// A duration in a data file: <interval units="day">1</interval>.
class IntervalAsset final : public AssetItem {
public:
    IntervalAsset(IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element),
          ms_(IntervalUnits::parse(getAttrubute("units"))->toMS(textToNumber(getValue()))) {}

    double ms() const { return ms_; }

    /// Whether more than the interval lies between the two dates.
    bool isTimePassedFromTo(Date from, Date to) const { return to.ms() - from.ms() > ms_; }
    bool isTimePassedFrom(Date from) const { return isTimePassedFromTo(from, Date::now()); }

private:
    double ms_;
};

}  // namespace assets
