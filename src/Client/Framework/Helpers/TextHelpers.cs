using System.Globalization;
using System.Text.RegularExpressions;

namespace Tarsel;

/// <summary>Methods of <see cref="Util"/> that check, search and format texts.</summary>
public static partial class TextHelpers
{
    const string kMailWord = "[a-zA-Z0-9!#$%&'*+/=?^_`{|}~-]+", kHostWord = "[a-zA-Z0-9]([a-zA-Z0-9-]*[a-zA-Z0-9])?";

    [GeneratedRegex($@"{kMailWord}(\.{kMailWord})*@({kHostWord}\.)+{kHostWord}", RegexOptions.NonBacktracking)]
    private static partial Regex MailAddress();

    [GeneratedRegex(@"^[0-9():;$@$!%*?&#^\-_\.a-zA-Z\s]+\z")]
    private static partial Regex Name();

    [GeneratedRegex(@"^[a-zA-Z][0-9_\.a-zA-Z]*\z")]
    private static partial Regex PlayerName();

    [GeneratedRegex(@"^\+*[0-9]{10,14}")]
    private static partial Regex ContactNumber();

    extension(Util)
    {
        /// <summary>Whether the text contains an email address, possibly among other words.</summary>
        public static bool IsEmailValid(string email) => MailAddress().IsMatch(email);
        public static bool IsNameValid(string name) => Name().IsMatch(name);
        public static bool IsPlayerNameValid(string name) => PlayerName().IsMatch(name);

        /// <summary>Whether the text begins with at least 10 digits, with or without a plus sign. The rest of the text isn't checked.</summary>
        public static bool IsContactNumberValid(string number) => ContactNumber().IsMatch(number);

        /// <summary>Whether the text consists of exactly <paramref name="maxLen"/> digits.</summary>
        public static bool IsMobileNumberValid(string number, int maxLen = 10) => number.Length == maxLen && Util.IsNumberValid(number);
        public static bool IsNumberValid(string number) => number != "" && number.All(char.IsAsciiDigit);

        public static string StripNumberForSearch(string number) => string.Concat(number.Where(letter => letter is not ('-' or '(' or ')')));
        public static bool ContainsTerm(string mainString, string searchString) => mainString.Contains(searchString, StringComparison.OrdinalIgnoreCase);

        /// <summary>Returns a random PIN with the given number of hexadecimal digits, at most 32. With fewer than 2 digits it is empty.</summary>
        public static string PinGenerator(int digits) => digits < 2 ? "" : Guid.NewGuid().ToString("N")[..digits];

        /// <summary>Joins two texts with a bar. The hexadecimal digits in brackets are colours, and "[-]" ends the last one.</summary>
        public static string GetStringSeparatedByPipeSymbol(string string1, string? string2) =>
            string.IsNullOrEmpty(string2) ? $"[010b19]{string1}" : $"[010b19]{string1} [9FA3A8]| {string2}[-]";

        /// <summary>Formats a number with a comma between groups of three digits.</summary>
        public static string toIndianFormat(int x) => x.ToString("#,##0", CultureInfo.InvariantCulture);
        public static string GetChipInString(int iChips) => Util.toIndianFormat(iChips);

        /// <summary>Returns the first characters of a text. A character that needs two code units is never cut in half.</summary>
        public static string Cut(string text, int length)
        {
            if (text.Length <= length) return text;
            if (length < 1) return "";
            bool isCutInHalf = char.IsHighSurrogate(text[length - 1]);
            return isCutInHalf ? text[..(length - 1)] : text[..length];
        }

        public static Color GetColorByCode(string? colorCode) => Util.GetColorByCodeWithAlpha(colorCode) with { A = 1 };
        public static Color GetColorByCodeWithAlpha(string? colorCode) => string.IsNullOrEmpty(colorCode) ? Color.White : Util.GetColor(colorCode);
        public static string GetRGBAColorString(Color color) => Convert.ToHexString([Byte(color.R), Byte(color.G), Byte(color.B), Byte(color.A)]);
    }

    static byte Byte(float channel) => (byte)MathF.Round(Math.Clamp(channel, 0, 1) * byte.MaxValue);
}
