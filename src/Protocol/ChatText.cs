using System.Globalization;
using System.Text;

namespace Protocol;

/// <summary>What players write, made fit to be shown to others in one line.</summary>
public static class ChatText
{
    /// <summary>Some scripts need three signs on a letter; more only make towers.</summary>
    const int kMostMarks = 3;

    /// <summary>Latin, Greek, Cyrillic and digits come before it: invisible signs after them do nothing but hide a word from the filter.</summary>
    const char kBeyondPlain = '\u0530';

    /// <summary>Without line breaks, invisible signs and towers of accents, and cut without splitting a sign.</summary>
    public static string Clean(string? text, int most)
    {
        var clean = new StringBuilder();
        int marks = 0;
        foreach (Rune rune in (text ?? "").EnumerateRunes())
        {
            UnicodeCategory kind = Rune.GetUnicodeCategory(rune);
            bool isMark = kind is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark;
            marks = isMark ? marks + 1 : 0;
            if (marks > kMostMarks || rune == Rune.ReplacementChar || (IsUnseen(rune, kind) && EndsPlainly(clean))) continue;
            if (clean.Length + rune.Utf16SequenceLength > most) break;
            if (Rune.IsWhiteSpace(rune) || kind == UnicodeCategory.Control) AddSpace(clean);
            // Joiners build letters and emoji; the other formats turn round what stands beside them.
            else if (kind is not UnicodeCategory.Format || rune.Value is 0x200C or 0x200D || rune.Value >= 0xE0000) clean.Append(rune.ToString());
        }
        return clean.ToString().Trim();
    }

    static bool IsUnseen(Rune rune, UnicodeCategory kind) => kind is UnicodeCategory.Format || rune.Value is 0x034F or (>= 0xFE00 and <= 0xFE0F) or >= 0xE0000;

    static bool EndsPlainly(StringBuilder text) => text.Length > 0 && text[^1] < kBeyondPlain;

    static void AddSpace(StringBuilder text)
    {
        if (text.Length > 0 && text[^1] != ' ') text.Append(' ');
    }
}
