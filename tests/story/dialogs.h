#pragma once

#include <string>

#include "screens/view/stand_ins.h"
#include "story/model/diary/diary.h"
#include "story/view/dialog/dialog_view.h"

/// A player at home, and dialogs and diaries that a test writes itself.
class DialogsTest : public ScreensTest {
protected:
    template <class Record>
    Ref<Record> read(const std::string& xml) const {
        return get<assets::AssetEnvironmentRoot>().read<Record>(
            "test.xml", *XmlElement::parse("<data>" + xml + "</data>"));
    }
    /// In place of the game's own.
    template <class Storage>
    Ref<Storage> use(const std::string& xml) const {
        const Ref<Storage> storage = read<Storage>(xml);
        injector().unmap<Storage>();
        injector().map<Storage>().toValue(storage);
        return storage;
    }
    /// One of Tansy's lines; its text reads "diary_page_text:" and the word.
    static std::string line(const std::string& word, const std::string& more = {}) {
        return "<Replic><character>fairy</character><text>" + word + "</text>" + more + "</Replic>";
    }

    Ref<model::diary::IDialogBuilder> welcome() const {
        return get<model::diary::DialogAssetsList>()
            .getAsset("Tutorial_welcome")
            ->build(true, true);
    }
    size_t openDialogs() const { return windows().selectWindows<view::DialogView>().size(); }
    void readToTheEnd() {
        for (int taps = 0; taps < 20 && isOpen(); ++taps) tapAt(BESIDE_WINDOWS);
    }
};
