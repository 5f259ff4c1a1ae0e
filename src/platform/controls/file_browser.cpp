/*
 * Builds a file chooser out of other controls and keeps it in step with the file system. Each move
 * to another folder goes through show(), which changes folder_ only once the new folder was read
 * to its end, so folder_, the rows and the path line change together. Clicks and Enter lead to
 * open(), showTyped() or confirm(), and confirm() alone sends `chosen`. The remark is more than a
 * text: confirm() reads it to learn whether the player was already warned about an existing file.
 */
#include "platform/controls/file_browser.h"

#include <algorithm>

#include "platform/controls/button.h"
#include "platform/controls/control_style.h"
#include "platform/controls/label.h"
#include "platform/controls/scroll_bar.h"

namespace {

constexpr double BROWSER_GAP = 16;
constexpr uint32_t BROWSER_REMARK_COLOR = 0xC0392B;

template <class Line>
Ref<Line> browserLine() {
    const auto line = make<Line>();
    line->setGap(BROWSER_GAP);
    return line;
}

Ref<InputField> browserInput(const std::string& name) {
    const auto input = make<InputField>(ViewPort::FREE, ControlStyle::current().rowHeight);
    input->setName(name);
    input->setLayoutData({.percentWidth = 100});
    return input;
}

}  // namespace

void FileBrowser::init() {
    setLayout(browserLine<VerticalLayout>());

    const auto up = make<TextureButton>(nullptr, words_.up);
    up->setName("#browser_up");
    // The parent of the root is the root itself, so the button just reads it again there.
    up->clicked.add(this, [this] { show(folder_.parent_path()); });
    path_ = browserInput("#browser_path");
    path_->on(DisplayEvent::Type::Enter, this, [this] { showTyped(); });
    const auto head = make<LayoutGroup>();
    head->setLayout(browserLine<HorizontalLayout>());
    head->setLayoutData({.percentWidth = 100});
    head->addChild(up);
    head->addChild(path_);
    addChild(head);

    entries_ = make<List>();
    const auto rows = make<VerticalLayout>();
    rows->setPadding(BROWSER_GAP / 2);
    entries_->setLayout(rows);
    entries_->setLayoutData({.left = 0, .right = 0, .top = 0, .bottom = 0});
    entries_->setHorizontalPolicy(Scroller::Policy::Off);
    entries_->setWheelStep(3 * ControlStyle::current().rowHeight);
    entries_->itemTriggered.add(this, [this](const Value& entry) { open(entry.toText()); });
    const auto bar = make<ScrollBar>(*entries_);
    bar->setLayoutData({.right = 0, .top = 0, .bottom = 0});
    const auto body = make<LayoutGroup>();
    body->setLayout(make<AnchorLayout>());
    body->setLayoutData({.percentWidth = 100, .percentHeight = 100});
    body->addChild(entries_);
    body->addChild(bar);
    addChild(body);

    remark_ = make<Label>();
    remark_->setName("#browser_remark");
    remark_->setColor(BROWSER_REMARK_COLOR);
    name_ = browserInput("#browser_name");
    name_->setText(question_.name);
    // This also takes back the warning about an existing file, so that a changed name is asked
    // about again.
    name_->changed.add(this, [this] { remark_->setText({}); });
    name_->on(DisplayEvent::Type::Enter, this, [this] { confirm(); });
    // For a folder the line stays out of the tree but still exists, because open() and showTyped()
    // write into it in any case.
    if (question_.kind != FileQuestion::Kind::Folder) addChild(name_);
    const auto foot = make<LayoutGroup>();
    foot->setHeight(ControlStyle::current().fontSize + BROWSER_GAP);
    foot->addChild(remark_);
    addChild(foot);

    // An absolute question_.folder replaces the working directory. Where a folder can't be shown,
    // its parents are tried: "/work/art/new" falls back to "/work/art", then "/work", and ends at
    // the root.
    std::filesystem::path start = std::filesystem::current_path() / question_.folder;
    while (!show(start) && start.has_relative_path()) start = start.parent_path();
}

bool FileBrowser::show(const std::filesystem::path& folder) {
    std::error_code error;
    // For a missing folder this gives an empty path, on which the iterator below fails as well, so
    // `error` is still set after the loop. An error midway ends the loop, too, and the folder then
    // counts as missing.
    const std::filesystem::path found = std::filesystem::canonical(folder, error);
    std::vector<std::string> folders, files;
    for (std::filesystem::directory_iterator each(found, error), end; !error && each != end;
         each.increment(error)) {
        const std::string name = each->path().filename();
        if (name.starts_with('.')) continue;
        // A link that leads nowhere gets an error of its own, which doesn't stop the walk. The
        // slash at the end is how open() tells folders from files.
        if (std::error_code broken; each->is_directory(broken)) {
            folders.push_back(name + "/");
        } else if (name.ends_with(question_.ending)) {
            files.push_back(name);
        }
    }
    // Leaving before the members change keeps the old folder and its rows in use after a failure.
    remark_->setText(error ? words_.missing : "");
    if (error) return false;

    std::ranges::sort(folders);
    std::ranges::sort(files);
    std::vector<Value> entries(folders.begin(), folders.end());
    entries.insert(entries.end(), files.begin(), files.end());
    entries_->setItems(make<ArrayList>(std::move(entries)));
    // confirm() compares the path line with folder_ to see whether something was typed, so the two
    // are set together.
    folder_ = found;
    path_->setText(folder_);
    return true;
}

bool FileBrowser::showTyped() {
    // A relative path starts at the shown folder, and an absolute one replaces it: in "/work",
    // "art" means "/work/art" and "/tmp" means "/tmp".
    const std::filesystem::path typed = folder_ / path_->text();
    std::error_code error;
    if (!std::filesystem::is_regular_file(typed, error)) return show(typed);
    name_->setText(typed.filename());
    return show(typed.parent_path());
}

// The second click is known by the name that already stands in the line, not by counting. A file
// whose name was typed or suggested is therefore chosen by the first click.
void FileBrowser::open(const std::string& entry) {
    if (entry.ends_with('/')) {
        show(folder_ / entry);
    } else if (name_->text() != entry) {
        name_->setText(entry);
    } else if (question_.kind != FileQuestion::Kind::Folder) {
        confirm();
    }
}

void FileBrowser::confirm() {
    // A path that was typed counts without Enter, too.
    if (path_->text() != folder_ && !showTyped()) return;
    if (question_.kind == FileQuestion::Kind::Folder) return chosen.dispatch(folder_);

    // Works on the text alone: "../a.png" in "/work/art" becomes "/work/a.png". An empty name
    // gives the folder itself, which is then shown again instead of chosen.
    std::filesystem::path file = (folder_ / name_->text()).lexically_normal();
    std::error_code error;
    // The name as it was typed goes first; fullName is asked only when nothing exists under it.
    if (question_.fullName && !std::filesystem::exists(file, error)) {
        file = folder_ / question_.fullName(name_->text());
    }
    if (std::filesystem::is_directory(file, error)) {
        show(file);
        return;
    }
    const bool exists = std::filesystem::exists(file, error);
    if (question_.kind == FileQuestion::Kind::File && !exists) {
        // A new file that exists needs two confirmations: the first writes the remark, the second
        // finds it there and goes on. Another name or a folder shown in between clears the remark.
        remark_->setText(words_.missing);
    } else if (question_.kind == FileQuestion::Kind::NewFile && exists &&
               remark_->text() != words_.exists) {
        remark_->setText(words_.exists);
    } else {
        chosen.dispatch(file);
    }
}
