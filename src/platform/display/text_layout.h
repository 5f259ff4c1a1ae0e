#pragma once

#include <string>
#include <vector>

#include "platform/display/gpu_texture.h"
#include "platform/display/painter.h"

/// A text broken into lines. It counts in letters, that is characters; those that end a line are
/// letters, too.
class TextLayout {
public:
    struct Line {
        /// The number of its first letter, and of the one behind its last.
        int first;
        int end;
        /// Without the blanks at its end.
        double width;
        double y;
    };
    /// The signs that come out of one picture.
    struct Run {
        Ref<GpuTexture> picture;
        std::vector<Letter> letters;
    };

    /// Lines break at blanks, between the signs of Japanese, and inside of a word only when it is
    /// longer than a whole line.
    TextLayout(const std::string& text, double fontSize, double longestLine);

    double width() const { return width_; }
    double height() const { return height_; }
    double lineHeight() const { return lineHeight_; }
    bool wordsAreWhole() const { return wordsAreWhole_; }

    const std::vector<Line>& lines() const { return lines_; }
    int numLetters() const { return static_cast<int>(letters_.size()); }
    size_t lineOf(int letter) const;
    /// Where a letter begins on its line. The number behind the last one gives the place where a
    /// further letter would begin.
    double xOf(int letter) const;

    /// The signs at their places, with the beginning of each line.
    std::vector<Run> runs(const std::vector<Point>& lineStarts) const;

private:
    struct Placed {
        char32_t letter;
        double x;
        double end;
    };

    void breakLines(double longest);
    void addLine(int first, int end);

    double fontSize_;
    double lineHeight_;
    double width_ = 0;
    double height_ = 0;
    bool wordsAreWhole_ = true;
    std::vector<Placed> letters_;
    std::vector<Line> lines_;
};
