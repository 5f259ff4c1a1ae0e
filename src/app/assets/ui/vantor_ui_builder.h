#pragma once

#include "datafiles/model/text/text_storage.h"
#include "platform/controls/layout_builder.h"
#include "platform/core/injector.h"
#include "services/assets/shapes/shapes_list.h"

namespace assets {

/// Builds the layouts of the game: of its own controls, with its texts and the shapes of its
/// pictures.
class VantorUIBuilder final : public LayoutBuilder {
public:
    explicit VantorUIBuilder(Inject in);

protected:
    void created(const LayoutNode& node, Object& object) override;

private:
    Ref<model::text::ITextStorage> texts_;
    Ref<ShapesList> shapes_;
};

}  // namespace assets
