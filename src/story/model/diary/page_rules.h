#pragma once

#include "datafiles/model/rules/rule_types.h"
#include "story/model/diaryNotify/diary_notify.h"

// What data files can ask about the pages of a diary. All pages that they name must exist.

namespace model::diary {

/// "hasPage": the player has some pages, and lacks others.
class HasPageAsset final : public rules::ConditionsRuleAsset {
public:
    HasPageAsset(assets::IAssetsContainer& container, XmlElement& element);

protected:
    std::vector<Condition> conditions(Injector& injector) const override;

private:
    const std::string diary_;
    const std::vector<std::string> pages_;
    const std::vector<std::string> pagesAbsent_;
};

/// "readPage": the player has some pages, and has read them.
class ReadPageAsset final : public rules::RuleAsset {
public:
    ReadPageAsset(assets::IAssetsContainer& container, XmlElement& element);

    bool check(Injector& injector) const override;
    Ref<rules::Rule> createRuleInstance(Injector& injector) const override;

private:
    bool holds(const diaryNotify::IDiaryNotify& unread) const;

    const std::string diary_;
    const std::vector<std::string> pages_;
};

}  // namespace model::diary
