#pragma once

#include "services/model/data/load_static_data_abstract.h"

namespace model {

/// What every screen needs: what the atlases hold, the shapes of pictures, and the fonts.
class LoadSystemStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup& group) override;
    void complete(AssetsGroup& group) override;
};

/// The texts of the interface.
class LoadViewStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override { appendTextLibrary("text/%s/ui.xml"); }
};

}  // namespace model
