#pragma once

#include "platform/system/file.h"
#include "player/model/profile/profile_test.h"
#include "story/model/questTasks/abstract_task.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/quests_list.h"

// A game whose quests are those of a test.

namespace model::quests {

/// The player has made so many steps.
class NtfTestSteps final : public Notice<int> {};

class StepsTask final : public questTasks::AbstractTask {
public:
    using AbstractTask::AbstractTask;

protected:
    void initListening(Object* listener) override {
        injector().get<NtfTestSteps>()->add(listener,
                                            [this](int steps) { incrementTaskProgress(steps); });
    }
};

/// The quests of the test, with the goals, variables and chapters of the game.
class OtherQuests final : public config::IEmbededStorage {
public:
    explicit OtherQuests(const std::string& xml) {
        const Ref<XmlElement> document =
            XmlElement::parse(File(File::installation().path() + "/" + FILE).readText());
        document->removeAll("questBunch");
        const Ref<XmlElement> others = XmlElement::parse("<quests>" + xml + "</quests>");
        for (const auto& each : others->children) document->append(each);
        text_ = document->toString();
    }

    std::vector<std::string> getNames() const override { return {FILE}; }
    bool hasAsset(const std::string& path) const override { return path == FILE; }
    std::span<const uint8_t> getAsset(const std::string&) const override {
        return {reinterpret_cast<const uint8_t*>(text_.data()), text_.size()};
    }

private:
    static constexpr const char* FILE = "asseets/data/quests.xml";
    std::string text_;
};

/// Knows tasks of so many steps.
class StepsConfig final : public IConfig {
public:
    void inject(Inject in) { injector_ = &in.injector(); }

    void configure() override {
        injector_->ensure<NtfTestSteps>();
        injector_->map<questTasks::ITaskFactory>("steps")
            .toSingleton<questTasks::TaskFactory<StepsTask>>();
    }

private:
    Injector* injector_ = nullptr;
};

inline std::string questXml(const std::string& name, const std::string& inside,
                            const std::string& category = "event") {
    return "<quest name='" + name + "'><category>" + category + "</category>" + inside + "</quest>";
}
inline std::string bunchXml(const std::string& name, const std::string& kind,
                            const std::string& inside) {
    return "<questBunch name='" + name + "' category='" + kind + "'>" + inside + "</questBunch>";
}
inline std::string stepsXml(const std::string& name, int total, const std::string& inside = {}) {
    return "<questTask type='steps' name='" + name + "'><progressTotal>" + std::to_string(total) +
           "</progressTotal>" + inside + "</questTask>";
}
class QuestsTest : public profile::ProfileTest {
protected:
    void SetUp() override { PlayerTest::SetUp(); }

    void play(const std::string& xml) {
        xml_ = xml;
        const auto env = config::desktopEnvironment(config::ApplicationMode::NORMAL);
        if (!xml.empty()) env->registerEmbeded(make<OtherQuests>(xml));
        start(env, config::desktopConfigurations().add(make<StepsConfig>()));
        const Ref<ITrigger> ready = injector().get<profile::IProfileData>()->readyStatus();
        for (int i = 0; i < 500 && !ready->triggerValue(); ++i) wait(0.02);
        ASSERT_TRUE(ready->triggerValue());
    }
    void comeBack() {
        close();
        play(xml_);
    }

    Ref<QuestAsset> record(const std::string& name) const {
        return injector().get<QuestBunchAssetsList>()->getQuestFromName(name);
    }
    Ref<IQuest> quest(const std::string& name) const {
        return injector().get<IQuestsList>()->getQuest(record(name));
    }
    Lines running() const {
        Lines names;
        for (const auto& each : injector().get<IQuestsList>()->quests())
            names.push_back(each->name());
        return names;
    }
    void step(int steps = 1) { injector().get<NtfTestSteps>()->call(steps); }
    /// What the close answers at once: "true", "false" or its error. Nothing while the player is
    /// on his way home.
    static std::string closeOf(const Ref<IQuest>& quest, bool force = false) {
        const auto answer = std::make_shared<std::string>();
        quest->close(force)->handle(nullptr, [answer](const Value& error, const Value& result) {
            *answer = (error.toBool() ? error : result).toText();
        });
        return *answer;
    }

    std::string xml_;
};

}  // namespace model::quests
