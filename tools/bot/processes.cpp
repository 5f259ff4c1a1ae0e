/*
 * Forks a child for each piece of work, and the child leaves its answer in a temporary file that
 * the parent opened before. The parent keeps up to `jobs` children running, collects them in
 * whatever order they end, and holds answers back until their turn. `jobs` has to be at least 1,
 * or there is no child to wait for and it throws.
 */
#include "processes.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <map>
#include <memory>
#include <system_error>

#include "platform/core/error.h"

namespace {

using File = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;

struct Child {
    size_t piece;
    /// Unlike a pipe it never makes its writer wait.
    File answer;
};

[[noreturn]] void fail(const char* what) {
    throw std::system_error(errno, std::generic_category(), what);
}

std::string textOf(std::FILE* file) {
    std::string text;
    // Both processes share the file's position, which the child has moved by writing.
    std::rewind(file);
    for (int letter; (letter = std::getc(file)) != EOF;) text += static_cast<char>(letter);
    return text;
}

}  // namespace

void inProcesses(size_t count, int jobs, const std::function<std::string(size_t)>& work,
                 const std::function<void(size_t, const std::optional<std::string>&)>& take) {
    std::map<pid_t, Child> running;
    std::map<size_t, std::optional<std::string>> answers;
    for (size_t started = 0, taken = 0; taken < count;) {
        for (; started < count && std::ssize(running) < jobs; ++started) {
            File answer(std::tmpfile(), std::fclose);
            if (!answer) fail("No file for an answer");
            const pid_t child = fork();
            if (child < 0) fail("No further process");
            if (child == 0) {
                const bool done =
                    uncaught::guard([&] { std::fputs(work(started).c_str(), answer.get()); });
                // _exit() leaves buffers unwritten, hence the flush, whose failure counts as a
                // failed piece.
                _exit(done && std::fflush(answer.get()) == 0 ? 0 : 1);
            }
            running.emplace(child, Child{started, std::move(answer)});
        }

        int status = 0;
        const pid_t ended = wait(&status);
        if (ended < 0) fail("No process to wait for");
        const auto child = running.extract(ended);
        if (!child) continue;
        // This makes an empty entry even for a failed child, so later pieces don't wait for it
        // forever.
        std::optional<std::string>& answer = answers[child.mapped().piece];
        if (status == 0) answer = textOf(child.mapped().answer.get());

        for (; answers.contains(taken); ++taken) take(taken, answers.extract(taken).mapped());
    }
}
