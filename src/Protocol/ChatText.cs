using System.Globalization;
using System.Text;

namespace Protocol;

/// <summary>Cleans up texts that players write, so that others can read them in one line.</summary>
public static class ChatText
{
    /// <summary>Accents and other combining marks that a letter may have. Some scripts need three; more only pile up.</summary>
    const int kMaxMarks = 3;

    /// <summary>
    /// First character after the Latin, Greek and Cyrillic letters. Behind those letters and digits, an invisible character has no use but to hide a
    /// word from the filter.
    /// </summary>
    const char kCyrillicEnd = '\u0530';

    /// <summary>
    /// Returns the text without line breaks, needless invisible characters and piles of accents. It is cut to the given length, but never inside a
    /// character.
    /// </summary>
    public static string Clean(string? text, int most)
    {
        var clean = new StringBuilder();
        int marks = 0;
        foreach (Rune rune in (text ?? "").EnumerateRunes())
        {
            UnicodeCategory kind = Rune.GetUnicodeCategory(rune);
            bool isMark = kind is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark;
            marks = isMark ? marks + 1 : 0;
            if (marks > kMaxMarks || rune == Rune.ReplacementChar) continue;
            if (IsHidden(rune, kind) && EndsInPlainLetter(clean)) continue;
            if (clean.Length + rune.Utf16SequenceLength > most) break;
            if (Rune.IsWhiteSpace(rune) || kind == UnicodeCategory.Control) AddSpace(clean);
            // Joiners and tags are parts of some letters and emoji. Other format characters are dropped, since they could reverse the text around
            // them.
            else if (kind is not UnicodeCategory.Format || rune.Value is 0x200C or 0x200D || rune.Value >= 0xE0000) clean.Append(rune.ToString());
        }
        return clean.ToString().Trim();
    }

    static bool IsHidden(Rune rune, UnicodeCategory kind) => kind is UnicodeCategory.Format || rune.Value is 0x034F or (>= 0xFE00 and <= 0xFE0F) or >= 0xE0000;

    static bool EndsInPlainLetter(StringBuilder text) => text.Length > 0 && text[^1] < kCyrillicEnd;

    static void AddSpace(StringBuilder text)
    {
        if (text.Length > 0 && text[^1] != ' ') text.Append(' ');
    }
}
