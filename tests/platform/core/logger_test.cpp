/*
 * Checks how `logText` fills numbered places in a message. Without arguments the text stays as it
 * is; otherwise a missing one reads "null". List items are joined by blanks, with null as nothing.
 */
#include "platform/core/logger.h"

#include <gtest/gtest.h>

namespace {

TEST(Logger, FillsMessages) {
    struct Case {
        Value message;
        ILogger::Args args;
        const char* text;
    };
    const Case cases[] = {
        {"{0} {1}", {"a"}, "a null"},
        {"{0}", {}, "{0}"},
        {"{1}-{0}-{}-{x}-{99999999999}", {1, nullptr}, "null-1-{}-{x}-null"},
        {"{0", {1}, "{0"},
        {Value::makeList({"x", nullptr, "y {0}"}), {5}, "x  y 5"},
    };
    for (const Case& each : cases) EXPECT_EQ(logText(each.message, each.args), each.text);
}

}  // namespace
