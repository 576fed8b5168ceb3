using System.Globalization;
using System.Text;

namespace Protocol;

/// <summary>Cleans up texts that players write, so that others can read them in one line.</summary>
public static class ChatText
{
    /// <summary>Greatest number of accents and other combining marks on a letter. Some scripts need three, and more would only pile up.</summary>
    const int kMaxMarks = 3;

    /// <summary>First character after the common Latin, Greek and Cyrillic letters.</summary>
    const char kCyrillicEnd = '\u0530';

    /// <summary>Invisible characters that join or separate their neighbours.</summary>
    const int kZeroWidthNonJoiner = 0x200C, kZeroWidthJoiner = 0x200D, kGraphemeJoiner = 0x034F;

    /// <summary>Range of invisible characters that select a variant of the character before them.</summary>
    const int kFirstVariant = 0xFE00, kLastVariant = 0xFE0F;

    /// <summary>First of the tags, which are invisible parts of some emoji.</summary>
    const int kFirstTag = 0xE0000;

    /// <summary>Returns the text in one line, without needless invisible characters and piles of accents, and cut to the given length.</summary>
    public static string Clean(string? text, int maxLength)
    {
        var clean = new StringBuilder();
        int marks = 0;
        foreach (Rune rune in (text ?? "").EnumerateRunes())
        {
            UnicodeCategory kind = Rune.GetUnicodeCategory(rune);
            bool isMark = kind is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark;
            marks = isMark ? marks + 1 : 0;
            if (marks > kMaxMarks || rune == Rune.ReplacementChar) continue;
            // After a plain character, an invisible one only serves to hide a word from the filter.
            if (IsInvisible(rune, kind) && EndsInPlainCharacter(clean)) continue;
            if (clean.Length + rune.Utf16SequenceLength > maxLength) break;
            if (Rune.IsWhiteSpace(rune) || kind == UnicodeCategory.Control) AddSpace(clean);
            else if (!CanReverseText(rune, kind)) clean.Append(rune.ToString());
        }
        return clean.ToString().Trim();
    }

    static bool IsInvisible(Rune rune, UnicodeCategory kind)
    {
        if (kind == UnicodeCategory.Format || rune.Value >= kFirstTag) return true;
        return rune.Value is kGraphemeJoiner or (>= kFirstVariant and <= kLastVariant);
    }

    /// <summary>Whether a character could reverse the text around it. This is assumed of all format characters except joiners and tags.</summary>
    static bool CanReverseText(Rune rune, UnicodeCategory kind)
    {
        bool isJoiner = rune.Value is kZeroWidthNonJoiner or kZeroWidthJoiner;
        return kind == UnicodeCategory.Format && !isJoiner && rune.Value < kFirstTag;
    }

    static bool EndsInPlainCharacter(StringBuilder text) => text.Length > 0 && text[^1] < kCyrillicEnd;

    static void AddSpace(StringBuilder text)
    {
        if (text.Length > 0 && text[^1] != ' ') text.Append(' ');
    }
}
