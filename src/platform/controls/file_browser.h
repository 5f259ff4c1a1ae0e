#pragma once

#include <filesystem>
#include <string>

#include "platform/controls/input_field.h"
#include "platform/controls/list.h"
#include "platform/system/file_dialogs.h"

/// Walks through the folders of the machine, for tools: a line with the folder, into which any
/// path can be typed, a list of what it holds, and a line for the name of a file. A click on a
/// folder goes into it; one on a file takes its name, a second one chooses it.
class FileBrowser final : public LayoutGroup {
public:
    /// The browser's texts, in the language of the tool.
    struct Words {
        std::string up;
        std::string missing;
        std::string exists;
    };

    FileBrowser(FileQuestion question, Words words)
        : question_(std::move(question)), words_(std::move(words)) {}
    void init() override;

    /// Chooses the folder that is shown, or the file that is named, or says why it can't.
    void confirm();
    /// Sent with the absolute path of the chosen file or folder.
    Signal<const std::string&> chosen;

private:
    /// False where there is no such folder.
    bool show(const std::filesystem::path& folder);
    /// Goes to the path that was typed. Of a file it takes the name, too.
    bool showTyped();
    void open(const std::string& entry);

    const FileQuestion question_;
    const Words words_;
    std::filesystem::path folder_;
    Ref<InputField> path_;
    Ref<List> entries_;
    Ref<InputField> name_;
    Ref<TextField> remark_;
};
