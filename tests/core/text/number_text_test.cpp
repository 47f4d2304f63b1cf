/*
 * Checks how numbers become text and how text becomes a number. The abbreviating functions differ
 * by argument type: doubles have their decimals cut, while floats and ints are rounded to three
 * digits. Other tests cover separators, scientific, fixed and pattern forms, where halves round
 * away from zero. Many rows sit just beside a rounding or unit boundary, because binary fractions
 * go wrong there first.
 */
#include "core/text/NumberText.h"

#include <gtest/gtest.h>

#include <cmath>
#include <optional>

TEST(NumberText, Amounts) {
    struct Case {
        double amount;
        const char* text;
    };
    // Below 1000 the amount is rounded to a whole number with halves going to the even one, so 2.5
    // gives "2" and 999.5 gives "1000". From 1000 on, decimals past the second are cut, so 99999
    // is "99.99K" and never "100K". Negative amounts are not abbreviated. After T come letter
    // pairs, one for each factor of 1000: 1e15 is AA, 1e90 is 25 steps on at AZ, and 1e93 moves to
    // BA.
    for (const auto& [amount, text] :
         std::initializer_list<Case>{{999.4, "999"},      {999.5, "1000"},      {2.5, "2"},
                                     {-1500, "-1500"},    {-5000, "-5000"},     {-0.4, "0"},
                                     {1000, "1K"},        {1150, "1.15K"},      {1234, "1.23K"},
                                     {1250, "1.25K"},     {12345, "12.34K"},    {99999, "99.99K"},
                                     {999999, "999.99K"}, {1234567, "1.23M"},   {1.5e9, "1.5B"},
                                     {1e12, "1T"},        {1.234e15, "1.23AA"}, {1e18, "1AB"},
                                     {1e90, "1AZ"},       {1e93, "1BA"},        {std::nextafter(1e9, 0), "999.99M"},
                                     {1e308, "100DT"},    {NAN, "NaN"},         {INFINITY, "Infinity"}}) {
        EXPECT_EQ(ToAbbreviatedString(amount), text);
    }
    // Tries both ends of each hundredth from 1M to 9.99M. For 115, both 1,150,000 and 1,159,999
    // must give "1.15M"; a tiny error in the division would show 1.14M at the lower end.
    for (int hundredths = 100; hundredths < 1000; ++hundredths) {
        const std::string wanted = ToGeneralString(hundredths / 100.0) + "M";
        EXPECT_EQ(ToAbbreviatedString(hundredths * 1e4), wanted);
        EXPECT_EQ(ToAbbreviatedString(hundredths * 1e4 + 9999), wanted);
    }
    // Floats and ints keep three digits and their trailing zeros. The unit is chosen before
    // rounding, so 999999 becomes "1,000K" and not "1.00M".
    for (const auto& [amount, text] : std::initializer_list<Case>{{999, "999"},
                                                                  {1000, "1.00K"},
                                                                  {1150, "1.15K"},
                                                                  {1234, "1.23K"},
                                                                  {12345, "12.3K"},
                                                                  {123456, "123K"},
                                                                  {999999, "1,000K"},
                                                                  {2500000, "2.50M"}}) {
        EXPECT_EQ(ToAbbreviatedString(float(amount)), text);
        EXPECT_EQ(ToAbbreviatedString(int(amount)), text);
    }
    for (const auto& [amount, text] :
         std::initializer_list<Case>{{0.0625, "0.063"}, {7.125, "7.13"}, {123.45, "123.5"}, {1234, "1.23K"}}) {
        EXPECT_EQ(ToShorthandOrAbbreviatedString(amount), text);
    }
    EXPECT_EQ(ToAbbreviatedString(12.34, "{:.1f}"), "12.3");
    // With a given number of decimals the amount is rounded, not cut: 2.5 with none becomes "3K".
    EXPECT_EQ(ToAbbreviatedString(1234567.0, "", 1), "1.2M");
    EXPECT_EQ(ToAbbreviatedString(2500.0, "", 0), "3K");
}

TEST(NumberText, OtherForms) {
    struct Case {
        std::string given;
        const char* wanted;
    };
    // A negative number that rounds to zero loses its minus sign. The general form hides binary
    // noise, so 0.07 * 100, slightly above 7, gives "7". Fixed form rounds the decimal value as
    // written: 2.675 is held a little lower in binary but still gives "2.68". In the last row the
    // float result is about 14.499998, and the limit of 7 digits makes it 14.5 before it rounds to
    // 15.
    for (const auto& [given, wanted] :
         std::initializer_list<Case>{{ToNormalSeparatorString(1234567), "1,234,567"},
                                     {ToNormalSeparatorString(-1234.5), "-1,235"},
                                     {ToNormalSeparatorString(999), "999"},
                                     {ToNormalSeparatorString(-0.4), "0"},
                                     {ToNormalSeparatorString(1e17), "100,000,000,000,000,000"},
                                     {ToScientificNotation(12345), "1.234500E+004"},
                                     {ToScientificNotation(-1e-200), "-1.000000E-200"},
                                     {ToScientificNotation(0), "0"},
                                     {ToScientificNotation(INFINITY), "Infinity"},
                                     {ToGeneralString(0.07 * 100), "7"},
                                     {ToGeneralString(0.1 + 0.2), "0.3"},
                                     {ToGeneralString(1e15), "1E+15"},
                                     {ToFixedString(0.005, 2), "0.01"},
                                     {ToFixedString(0.0005, 2), "0.00"},
                                     {ToFixedString(2.675, 2), "2.68"},
                                     {ToFixedString(1e-300, 1), "0.0"},
                                     {ToFixedString(9.999, 2), "10.00"},
                                     {ToFixedString((1.145f - 1) * 100, 0, 7), "15"}}) {
        EXPECT_EQ(given, wanted);
    }
}

TEST(NumberText, IsRead) {
    struct Case {
        const char* text;
        std::optional<double> number;
    };
    // A sign may stand before or after the number, or be given by parentheses, but only once, so
    // "(-5)" is refused. Spaces are accepted around the number but not inside it. A number too
    // large for a double is refused instead of becoming infinity.
    const Case cases[] = {{" 10\r", 10},    {"1,000.5", 1000.5}, {"(5)", -5},  {"-.5", -0.5}, {"5-", -5},
                          {"+1.2e3", 1200}, {"¤5", 5},           {"", {}},     {"-", {}},     {"()", {}},
                          {"--5", {}},      {"(-5)", {}},        {"five", {}}, {"1 000", {}}, {"nan", {}},
                          {"0x10", {}},     {"1e999", {}}};
    for (const auto& [text, wanted] : cases) {
        // The 77 shows that a refused text leaves the caller's number untouched.
        double number = 77;
        EXPECT_EQ(ParseReal(text, number), wanted.has_value()) << text;
        EXPECT_EQ(number, wanted.value_or(77)) << text;
    }
}

// In a pattern, # is an optional digit and 0 a required one, and both % and P multiply by 100.
// Semicolons separate the forms for positive, negative and zero. The form follows the rounded
// value, so 0.2 with "+#;-#;0" gives "0" and not "+".
TEST(NumberText, Patterns) {
    const struct {
        double number;
        const char *pattern, *text;
    } cases[] = {
        {2, "0.#", "2"},       {2.25, "0.#", "2.3"},  {0.04, "0.#", "0"},       {-0.04, "0.#", "0"},
        {-1.5, "0.#", "-1.5"}, {10, "x0.##", "x10"},  {0.125, "0.#%", "12.5%"}, {0.1, "0.#%", "10%"},
        {0.4, "P0", "40%"},    {0.005, "P0", "1%"},   {3, "+#;-#;0", "+3"},     {-20, "+#;-#;0", "-20"},
        {0, "+#;-#;0", "0"},   {0.2, "+#;-#;0", "0"}, {1.5, "0.000", "1.500"},  {0.0126, "0.000", "0.013"},
        {7, "00", "07"},
    };
    for (const auto& [number, pattern, text] : cases) EXPECT_EQ(ToPatternString(number, pattern), text) << pattern;
    EXPECT_EQ(ToPatternString(1.15f, "0.#"), "1.2") << "as it was written, not as single precision holds it";
}
