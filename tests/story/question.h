#pragma once

#include <string>

#include "datafiles/model/text/text_storage.h"
#include "story/model/diary/replic.h"
#include "story/model/diaryCharacters/characters.h"

/// A line that code has made: Nova, in some pose, shows a large picture and waits for one of two
/// answers.
class Question final : public model::diary::IReplic {
public:
    Question(Inject in, std::string pose) : cast_(in), texts_(in), pose_(std::move(pose)) {}

    Ref<model::diary::IReplicsFactory> asDialog() {
        return make<model::diary::ReplicsFactory>("question", true,
                                                  std::vector<Ref<IReplic>>{this});
    }

    Ref<model::diaryCharacters::ICharacter> character() const override {
        return cast_->getCharacter("nova");
    }
    std::string characterState() const override { return pose_; }
    std::string imageBig() const override { return "collection_quest_list"; }
    Ref<model::text::ITextItem> getText() const override {
        return texts_->getText("diary_page_text", {"Tutorial_chest_part2", "1"});
    }

    Ref<Object> enterReplic(const Ref<model::diary::IReplicContext>& context) override {
        const Ref<ISuspended> waiting = context->stickReplic(this);
        for (const std::string choice : {"skip", "success"}) {
            context->registerDialogAction(make<model::diary::ReplicAction>(
                texts_->getText("text", {"button", choice}), choice == "success",
                [this, choice, waiting, dialog = Weak(context)] {
                    answer = choice;
                    waiting->release();
                    dialog->nextReplic();
                }));
        }
        return nullptr;
    }

    std::string answer;

private:
    const Ref<model::diaryCharacters::ICharacters> cast_;
    const Ref<model::text::ITextStorage> texts_;
    const std::string pose_;
};
