using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>A text that appears character by character. Its markup is always complete.</summary>
sealed class TypedText
{
    const string kNoise = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";

    readonly List<(string Text, bool IsMark)> mParts = [];
    readonly int mCharacterCount;

    internal TypedText(string text)
    {
        var at = 0;
        while (at < text.Length)
        {
            var markLength = LengthOfMark(text.AsSpan(at));
            bool isMark = markLength > 0;
            var length = isMark ? markLength : StringInfo.GetNextTextElementLength(text.AsSpan(at));
            mParts.Add((text.Substring(at, length), isMark));
            if (!isMark) mCharacterCount++;
            at += length;
        }
    }

    /// <summary>Returns the text with this share of its characters. The others are missing, or random if <paramref name="scramble"/> is set.</summary>
    internal string At(float share, bool scramble)
    {
        var toShow = (int)MathF.Round(mCharacterCount * Math.Clamp(share, 0, 1));
        var text = new StringBuilder();
        foreach (var (part, isMark) in mParts)
        {
            if (isMark)
            {
                text.Append(part);
                continue;
            }
            if (toShow > 0)
            {
                text.Append(part);
                toShow--;
            }
            else if (scramble) text.Append(string.IsNullOrWhiteSpace(part) ? part : kNoise[App.Random.Next(kNoise.Length)]);
        }
        return text.ToString();
    }

    /// <summary>Length of the tag or colour with which the text begins; 0 if it begins with neither.</summary>
    static int LengthOfMark(ReadOnlySpan<char> text)
    {
        if (text[0] is not ('<' or '[')) return 0;
        var end = text.IndexOf(text[0] == '<' ? '>' : ']');
        if (end < 2) return 0; // not closed, or empty
        var inside = text[1..end];
        bool isTag = text[0] == '<' && (char.IsAsciiLetter(inside[0]) || inside[0] == '/');
        bool isColour = text[0] == '[' && (inside is "-" || IsColour(inside)); // "[-]" ends a colour
        return isTag || isColour ? end + 1 : 0;
    }

    static bool IsColour(ReadOnlySpan<char> text) =>
        (text.Length is 6 or 8) && int.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out _);
}
