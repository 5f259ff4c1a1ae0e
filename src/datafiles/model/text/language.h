#pragma once

#include "utils/enum.h"
#include "utils/package.h"

namespace model::text {

/// A language that the game speaks: its code, which also names the folder of its texts, and how it
/// counts ("1 coin", "2 coins").
class Language final : public Enum<Language> {
public:
    static Constant EN, DE, FR, ES, IT, PT, RU, JA, KO;

    Language(std::string name, int forms, int (*pluralForm)(int n))
        : Enum(std::move(name)), pluralFormsNum(forms), getPluralForm(pluralForm) {}

    const int pluralFormsNum;
    /// Which of the forms goes with a number, from 0.
    int (*const getPluralForm)(int n);

private:
    static int always(int) { return 0; }
    static int oneOrMany(int n) { return n == 1 ? 0 : 1; }
    static int french(int n) { return n > 1 ? 1 : 0; }
    static int russian(int n) {
        const int ones = n % 10;
        const int tens = n % 100;
        if (ones == 1 && tens != 11) return 0;
        return ones >= 2 && ones <= 4 && (tens < 10 || tens >= 20) ? 1 : 2;
    }
};
/// English comes first: it stands in for languages that the game doesn't speak.
inline Language::Constant Language::EN = define("en", 2, &oneOrMany);
inline Language::Constant Language::DE = define("de", 2, &oneOrMany);
inline Language::Constant Language::FR = define("fr", 2, &french);
inline Language::Constant Language::ES = define("es", 2, &oneOrMany);
inline Language::Constant Language::IT = define("it", 2, &oneOrMany);
inline Language::Constant Language::PT = define("pt", 2, &oneOrMany);
inline Language::Constant Language::RU = define("ru", 3, &russian);
inline Language::Constant Language::JA = define("ja", 1, &always);
inline Language::Constant Language::KO = define("ko", 1, &always);

using ILanguage = Language;

}  // namespace model::text
