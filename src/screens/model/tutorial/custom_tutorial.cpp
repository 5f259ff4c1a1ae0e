/*
 * Lists the tutorial's two properties under the names with which setCurrentTutorial tells of their
 * changes.
 */
#include "screens/model/tutorial/custom_tutorial.h"

namespace model::tutorial {

const PropertyTable* CustomTutorial::properties() const {
    static const PropertyTable table =
        PropertyTable()
            .add<&CustomTutorial::active>("active")
            .add<&CustomTutorial::currentTutorial>("currentTutorial");
    return &table;
}

}  // namespace model::tutorial
