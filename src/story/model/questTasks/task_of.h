#pragma once

#include <string>
#include <string_view>

#include "story/model/questTasks/abstract_task.h"

namespace model::questTasks {

/// The base of a kind whose element is read as a `Record`.
template <class Record = QuestTaskAsset>
class TaskOf : public AbstractTask {
public:
    using Asset = Record;

    TaskOf(Inject in, Ref<Asset> asset, Ref<settings::ISettingsIO> storage)
        : AbstractTask(in, asset, std::move(storage)), record_(std::move(asset)) {}

protected:
    using Helper = Ref<questTasksHelper::IQuestTaskHelper>;

    const Asset& record() const { return *record_; }
    template <class Service>
    Ref<Service> service(const std::string& name = {}) const {
        return injector().template get<Service>(name);
    }

    /// Calls `update` after each change of a property, until `listener` ends.
    template <class Update>
    static void watch(Object* listener, INotifyPropertyChanged& subject, std::string_view property,
                      Update update) {
        subject.propertyChangedSignal().add(
            listener, [=](INotifyPropertyChanged&, std::string_view changed, const Value&) {
                if (changed == property) update();
            });
    }

private:
    const Ref<Asset> record_;
};

}  // namespace model::questTasks
