#pragma once

#include "analytics/model/rateApplication/rate_application.h"
#include "analytics/model/rateApplication/rate_application_service.h"
#include "datafiles/model/text/text_storage.h"
#include "story/model/diary/replic.h"

namespace model::rateApplication {

/// The question, as the one line of a dialog. It waits for an answer.
class RateApplicationReplic final : public diary::IReplic {
public:
    explicit RateApplicationReplic(Inject in);

    Ref<diaryCharacters::ICharacter> character() const override { return character_; }
    std::string characterState() const override { return "happy"; }
    std::string imageBig() const override { return "ui_review_5stars"; }
    bool imageBigBackground() const override { return false; }
    Ref<text::ITextItem> getText() const override { return textOf("message"); }

    Ref<Object> enterReplic(const Ref<diary::IReplicContext>& dialog) override;

private:
    Ref<text::ITextItem> textOf(const std::string& key) const;

    Ref<text::ITextStorage> texts_;
    Ref<IRateApplicationService> service_;
    Ref<IRateApplicationNavigator> navigator_;
    const Ref<diaryCharacters::ICharacter> character_;
};

}  // namespace model::rateApplication
