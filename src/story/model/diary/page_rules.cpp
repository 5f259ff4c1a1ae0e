/*
 * Answers two questions of the data files: whether the player has or lacks certain pages, and
 * whether he has read them. The constructors only store names and report them to `MentionedPages`.
 * The diary and its pages are looked up when a rule is evaluated, so a rule can be read before the
 * pages that it names.
 */
#include "story/model/diary/page_rules.h"

#include <algorithm>

#include "story/model/diary/diary.h"

namespace model::diary {
namespace {

void mention(const assets::AssetItem& rule, const std::string& diary,
             const std::vector<std::string>& pages) {
    const auto mentioned = rule.env().injector().get<MentionedPages>();
    for (const std::string& page : pages) mentioned->mention(diary, page);
}

}  // namespace

HasPageAsset::HasPageAsset(assets::IAssetsContainer& container, XmlElement& element)
    : ConditionsRuleAsset(container, element),
      diary_(getFirst("diary")),
      pages_(getPropertyList("page")),
      pagesAbsent_(getPropertyList("absentPage")) {
    mention(*this, diary_, pages_);
    mention(*this, diary_, pagesAbsent_);
}

// Pairs the trigger of each page with the value that it must have. For page a and absent page b
// the list is TRUE, a's trigger with true, b's trigger with false.
std::vector<rules::ConditionsRuleAsset::Condition> HasPageAsset::conditions(Injector&) const {
    const auto diary = env().injector().get<DiaryAssetsList>()->getAsset(diary_);
    const auto has = [&](const std::string& page) {
        return diary->diaryInstance()->pagesSet()->trigger(diary->pages()->getAsset(page));
    };
    std::vector<Condition> all{{StaticTrigger::TRUE}};  // no page at all is no obstacle
    for (const std::string& page : pages_) all.push_back({has(page), true});
    for (const std::string& page : pagesAbsent_) all.push_back({has(page), false});
    return all;
}

ReadPageAsset::ReadPageAsset(assets::IAssetsContainer& container, XmlElement& element)
    : RuleAsset(container, element), diary_(getFirst("diary")), pages_(getPropertyList("page")) {
    mention(*this, diary_, pages_);
}

bool ReadPageAsset::check(Injector& injector) const {
    return holds(*injector.get<diaryNotify::IDiaryNotify>());
}

Ref<rules::Rule> ReadPageAsset::createRuleInstance(Injector& injector) const {
    const auto unread = injector.get<diaryNotify::IDiaryNotify>();
    // The rule can outlive this call, so it holds references to the asset and to the notifier. It
    // follows `notifyCount` to notice when marks change.
    return make<rules::Rule>([self = Ref(this), unread] { return self->holds(*unread); })
        ->follow(Ref<INotifyPropertyChanged>(unread->notifyView()), "notifyCount");
}

bool ReadPageAsset::holds(const diaryNotify::IDiaryNotify& unread) const {
    const auto diary = env().injector().get<DiaryAssetsList>()->getAsset(diary_);
    return std::ranges::all_of(pages_, [&](const std::string& name) {
        const auto page = diary->pages()->getAsset(name);
        // Both tests are needed: a page that the player never got may carry no mark either, and
        // would pass for read.
        return diary->diaryInstance()->has(page) && !unread.isMarked(page);
    });
}

}  // namespace model::diary
