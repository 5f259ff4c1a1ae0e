/*
 * Computes small expressions written as text and puts their values into larger texts. fillIn cuts
 * out what stands between braces, evaluate hands it to a Reader, and the Reader gives the value
 * back as a text. Reader builds no tree: its methods call each other from the loosest operator
 * down to single values, share the position at_ and compute while they read. Values travel between
 * them as texts; number and text convert them around each operation. A wrong expression ends in
 * fail, which throws with the source.
 */
#include "expression.h"

#include <algorithm>
#include <bit>
#include <cctype>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <numbers>
#include <stdexcept>
#include <vector>

namespace art {
namespace {

using Arguments = std::vector<std::string>;

// Reads the longest numeric start, so "07" gives 7; a text that starts with no number gives 0 and
// no error.
double number(const std::string& text) {
    return std::strtod(text.c_str(), nullptr);
}

std::string text(double value) {
    // Rounding remains, such as that of sin(180), must become exactly "0", because truth compares
    // with that text.
    if (std::abs(value) < 5e-5) return "0";
    char buffer[32];
    // Seven significant digits are kept at every step: 1/3 becomes "0.3333333", and later
    // operations go on from that.
    std::snprintf(buffer, sizeof buffer, "%.7g", value);
    return buffer;
}

bool isColour(const std::string& value) {
    return value.size() == 7 && value[0] == '#';
}

// Mixes each channel by itself: halfway from #000000 to #FFFFFF each one is 127.5, rounds to 128,
// and the result is #808080.
std::string mixColours(const std::string& from, const std::string& to, double share) {
    const auto a = std::strtoul(from.c_str() + 1, nullptr, 16);
    const auto b = std::strtoul(to.c_str() + 1, nullptr, 16);
    unsigned mixed = 0;
    for (const int shift : {16, 8, 0}) {
        const double x = static_cast<double>(a >> shift & 255);
        const double y = static_cast<double>(b >> shift & 255);
        mixed = mixed << 8 | static_cast<unsigned>(std::lround(x + (y - x) * share));
    }
    char buffer[8];
    std::snprintf(buffer, sizeof buffer, "#%06X", mixed & 0xFFFFFFu);
    return buffer;
}

/// The same arguments always give the same number, so a picture never changes between two builds.
double chance(const Arguments& seeds) {
    std::uint64_t state = 0;
    for (const auto& seed : seeds) {
        // Each seed is mixed into the state that the earlier ones left, so their order counts.
        // Seeds count as numbers: "7" and "07" do the same.
        state += std::bit_cast<std::uint64_t>(number(seed)) + 0x9E3779B97F4A7C15u;
        state = (state ^ state >> 30) * 0xBF58476D1CE4E5B9u;
        state = (state ^ state >> 27) * 0x94D049BB133111EBu;
        state ^= state >> 31;
    }
    // The upper 53 bits, as many as a double holds exactly, divided by 2^53 give a value from 0 to
    // just below 1. Without seeds the state is still 0, and so is the result.
    return static_cast<double>(state >> 11) / 9007199254740992.0;
}

// Starts at 0 and ends at 1 but runs past the end on the way: 0.5 gives about 1.088.
double backOut(double t) {
    const double overshoot = 1.70158;
    const double u = t - 1;
    return 1 + (overshoot + 1) * u * u * u + overshoot * u * u;
}

using Function = std::function<std::string(const Arguments&)>;

// A missing argument makes at() throw std::out_of_range, which call turns into a message. Further
// arguments are ignored.
Function ofOne(double (*function)(double)) {
    return [function](const Arguments& a) { return text(function(number(a.at(0)))); };
}

double degrees(double value) {
    return value * std::numbers::pi / 180;
}

const std::map<std::string, Function, std::less<>>& functions() {
    // Built once, at the first call. std::less<> lets call search with a string_view.
    static const std::map<std::string, Function, std::less<>> table{
        {"sin", ofOne([](double a) { return std::sin(degrees(a)); })},
        {"cos", ofOne([](double a) { return std::cos(degrees(a)); })},
        {"sqrt", ofOne(std::sqrt)},
        {"abs", ofOne(std::fabs)},
        {"floor", ofOne(std::floor)},
        {"round", ofOne(std::round)},
        {"easeIn", ofOne([](double t) { return t * t * t; })},
        {"easeOut", ofOne([](double t) { return 1 - (1 - t) * (1 - t) * (1 - t); })},
        {"easeInOut", ofOne([](double t) { return t * t * (3 - 2 * t); })},
        {"backOut", ofOne(backOut)},
        {"clamp", ofOne([](double t) { return std::fmin(1, std::fmax(0, t)); })},
        {"pow",
         [](const Arguments& a) { return text(std::pow(number(a.at(0)), number(a.at(1)))); }},
        {"min",
         [](const Arguments& a) { return text(std::fmin(number(a.at(0)), number(a.at(1)))); }},
        {"max",
         [](const Arguments& a) { return text(std::fmax(number(a.at(0)), number(a.at(1)))); }},
        {"chance", [](const Arguments& a) { return text(chance(a)); }},
        {"between",
         [](const Arguments& a) {
             const double low = number(a.at(0));
             // All arguments from the third on are seeds; with none, the result is the lower
             // bound.
             return text(low + (number(a.at(1)) - low) * chance({a.begin() + 2, a.end()}));
         }},
        {"pick",
         [](const Arguments& a) {
             // The index is clamped to the choices and loses its fraction: pick(2, 'a', 'b', 'c')
             // has four arguments, so last is 2 and a[3], 'c', is taken. Subtracting as double
             // keeps a short list from wrapping around.
             const double last = std::max(0.0, static_cast<double>(a.size()) - 2);
             return a.at(1 + static_cast<std::size_t>(std::clamp(number(a.at(0)), 0.0, last)));
         }},
        {"mix",
         [](const Arguments& a) {
             const double share = number(a.at(2));
             // The first argument alone decides between mixing colours and mixing numbers.
             if (isColour(a.at(0))) return mixColours(a[0], a.at(1), share);
             return text(number(a[0]) + (number(a.at(1)) - number(a[0])) * share);
         }},
    };
    return table;
}

/// Reads an expression from left to right and computes it on the way.
class Reader {
public:
    // Keeps only a view of the source and a reference to the variables, so both must outlive the
    // Reader.
    Reader(std::string_view source, const Variables& variables)
        : source_(source), variables_(variables) {}

    std::string all() {
        auto value = choice();
        blanks();
        // Without this check "1 2" would quietly give 1.
        if (at_ != source_.size()) fail("unexpected rest");
        return value;
    }

private:
    [[noreturn]] void fail(const std::string& why) const {
        throw std::runtime_error(why + " in {" + std::string(source_) + "}");
    }

    void blanks() {
        while (at_ < source_.size() && source_[at_] == ' ') ++at_;
    }

    // Skips blanks even when the sign is not there. It compares only a prefix, so callers must try
    // "<=" before "<".
    bool take(std::string_view sign) {
        blanks();
        if (source_.substr(at_, sign.size()) != sign) return false;
        at_ += sign.size();
        return true;
    }

    static bool truth(const std::string& value) { return !value.empty() && value != "0"; }

    std::string choice() {
        const auto condition = either();
        if (!take("?")) return condition;
        // Both branches are read, and so computed, whichever is chosen: at_ has to get past them.
        // An unknown name in the unused branch therefore still throws.
        auto yes = choice();
        if (!take(":")) fail("':' expected");
        auto no = choice();
        return truth(condition) ? yes : no;
    }

    std::string either() {
        auto left = both();
        while (take("||")) {
            // The right side is read before the test for the same reason; a short circuit would
            // leave it unread.
            const auto right = both();
            left = truth(left) || truth(right) ? "1" : "0";
        }
        return left;
    }

    std::string both() {
        auto left = comparison();
        while (take("&&")) {
            const auto right = comparison();
            left = truth(left) && truth(right) ? "1" : "0";
        }
        return left;
    }

    std::string comparison() {
        const auto left = sum();
        const auto answer = [](bool yes) { return std::string(yes ? "1" : "0"); };
        // Equality compares texts, so '07' == 7 gives "0", while the order signs below compare
        // numbers. Only one comparison is read: in 1 < 2 < 3 the second sign ends up as an
        // unexpected rest.
        if (take("==")) return answer(left == sum());
        if (take("!=")) return answer(left != sum());
        if (take("<=")) return answer(number(left) <= number(sum()));
        if (take(">=")) return answer(number(left) >= number(sum()));
        if (take("<")) return answer(number(left) < number(sum()));
        if (take(">")) return answer(number(left) > number(sum()));
        return left;
    }

    std::string sum() {
        auto left = product();
        while (true) {
            if (take("+")) {
                left = text(number(left) + number(product()));
            } else if (take("-")) {
                // Working on left in a loop groups from the left: 7 - 2 - 1 is 4.
                left = text(number(left) - number(product()));
            } else {
                return left;
            }
        }
    }

    std::string product() {
        auto left = single();
        while (true) {
            if (take("*")) {
                left = text(number(left) * number(single()));
            } else if (take("/")) {
                left = text(number(left) / number(single()));
            } else if (take("%")) {
                // fmod keeps the sign of the left side: -7 % 3 gives -1.
                left = text(std::fmod(number(left), number(single())));
            } else {
                return left;
            }
        }
    }

    std::string single() {
        if (take("-")) return text(-number(single()));
        if (take("(")) {
            auto inner = choice();
            if (!take(")")) fail("')' expected");
            return inner;
        }
        if (take("'")) {
            // There is no escape sign, so a quoted text cannot contain a quote. Blanks inside it
            // are kept.
            const auto end = source_.find('\'', at_);
            if (end == source_.npos) fail("text without end");
            const auto quoted = source_.substr(at_, end - at_);
            at_ = end + 1;
            return std::string(quoted);
        }
        return word();
    }

    std::string word() {
        // Skips no blanks itself; the take calls in single have already done so.
        const auto begin = at_;
        const auto part = [](char c) {
            return std::isalnum(static_cast<unsigned char>(c)) || c == '.' || c == '_';
        };
        while (at_ < source_.size() && part(source_[at_])) ++at_;
        const auto name = source_.substr(begin, at_ - begin);
        if (name.empty()) fail("value expected");
        if (std::isdigit(static_cast<unsigned char>(name[0])) || name[0] == '.') {
            // Returned as written, not through text, so that 07 keeps its zero.
            return std::string(name);
        }
        // Only a parenthesis makes a name a function, so a variable may share its name.
        if (take("(")) return call(name);
        const auto found = variables_.find(name);
        if (found == variables_.end()) fail("unknown name '" + std::string(name) + "'");
        return found->second;
    }

    std::string call(std::string_view name) {
        const auto function = functions().find(name);
        if (function == functions().end()) fail("unknown function '" + std::string(name) + "'");
        Arguments arguments;
        if (!take(")")) {
            do arguments.push_back(choice());
            while (take(","));
            if (!take(")")) fail("')' expected");
        }
        try {
            return function->second(arguments);
        } catch (const std::out_of_range&) {
            // Arguments were computed before the try, so only the function's own at() calls end
            // here.
            fail("too few arguments for '" + std::string(name) + "'");
        }
    }

    std::string_view source_;
    const Variables& variables_;
    std::size_t at_ = 0;
};

}  // namespace

std::string evaluate(std::string_view expression, const Variables& variables) {
    return Reader(expression, variables).all();
}

bool holds(std::string_view expression, const Variables& variables) {
    const auto value = evaluate(expression, variables);
    return !value.empty() && value != "0";
}

std::string fillIn(std::string_view text, const Variables& variables) {
    std::string filled;
    for (std::size_t at = 0;;) {
        const auto open = text.find('{', at);
        // Without another brace, open is npos and substr stops at the end of the text. For
        // "a{1+2}b" the pieces are "a", the value "3" and "b".
        filled += text.substr(at, open - at);
        if (open == text.npos) return filled;
        // The first closing brace ends the expression, even inside quotes. Inserted values are not
        // searched for braces again.
        const auto close = text.find('}', open);
        if (close == text.npos) throw std::runtime_error("'}' missing in " + std::string(text));
        filled += evaluate(text.substr(open + 1, close - open - 1), variables);
        at = close + 1;
    }
}

}  // namespace art
