using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>A text without its markup, and the formatting that the markup gives to its letters.</summary>
sealed class MarkedText
{
    /// <summary>Character that makes the opening bracket before it plain text.</summary>
    internal const char kPlain = '\u200B';

    /// <summary>The formatting of some letters.</summary>
    /// <param name="Size">Font size; 0 if the markup sets none.</param>
    /// <param name="Color">Colour; null if the markup sets none.</param>
    internal readonly record struct Mark(bool Bold = false, bool Italic = false, float Size = 0, Color? Color = null);

    static readonly Dictionary<string, string> sColors = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = "FFFFFF",
        ["black"] = "000000",
        ["red"] = "FF417F",
        ["green"] = "8BE04E",
        ["blue"] = "2AB6FF",
        ["yellow"] = "FFD23F",
        ["orange"] = "FF9F1C",
        ["purple"] = "A24BFF",
        ["pink"] = "FF4FA3",
        ["grey"] = "8E88AC",
        ["gray"] = "8E88AC",
        ["brown"] = "A56738",
        ["cyan"] = "1FD1B2",
        ["teal"] = "1FD1B2",
    };

    readonly List<(int From, Mark Mark)> mMarks = [(0, default)];

    MarkedText(string text) => Text = text;

    internal string Text { get; private set; }
    internal bool HasColors { get; private set; }

    internal static MarkedText Parse(string source)
    {
        var result = new MarkedText("");
        if (source.AsSpan().IndexOfAny('<', '[') < 0)
        {
            result.Text = source;
            return result;
        }
        var text = new StringBuilder();
        var open = new Stack<(string Name, Mark Before)>();
        var now = default(Mark);
        for (int i = 0; i < source.Length; i++)
        {
            char c = source[i];
            bool isBracket = c is '<' or '[';
            if (isBracket && i + 1 < source.Length && source[i + 1] == kPlain)
            {
                text.Append(c);
                i++;
                continue;
            }
            var inside = isBracket ? MarkupAt(source, i) : null;
            if (inside == null)
            {
                text.Append(c);
                continue;
            }
            if (c == '<') now = Tag(inside, now, open);
            else now = now with { Color = inside == "-" ? null : Color.Parse(inside) };
            result.Add(text.Length, now);
            i += inside.Length + 1; // to the closing bracket
        }
        result.Text = text.ToString();
        return result;
    }

    /// <summary>Returns the first letters, followed by another text. Formatting that begins with the very first letter is lost.</summary>
    internal MarkedText Cut(int length, string end)
    {
        var result = new MarkedText(string.Concat(Text.AsSpan(0, length), end)) { HasColors = HasColors };
        // The result already has a mark for its first letter, without formatting.
        foreach (var (from, mark) in mMarks)
            if (from > 0 && from < length) result.Add(from, mark);
        return result;
    }

    internal Mark MarkAt(int index)
    {
        int i = mMarks.Count - 1;
        while (mMarks[i].From > index) i--;
        return mMarks[i].Mark;
    }

    /// <summary>Index at which the formatting changes next, or at which the text ends.</summary>
    internal int EndOfMark(int index)
    {
        foreach (var (from, _) in mMarks)
            if (from > index) return from;
        return Text.Length;
    }

    /// <summary>The text between an opening bracket and the next closing one; null if it is no markup.</summary>
    static string? MarkupAt(string source, int bracket)
    {
        bool isAngle = source[bracket] == '<';
        int end = source.IndexOf(isAngle ? '>' : ']', bracket);
        if (end < 0) return null;
        var inside = source[(bracket + 1)..end];
        bool isMarkup = isAngle ? IsTag(inside) : IsColor(inside);
        return isMarkup ? inside : null;
    }

    /// <summary>Whether the text inside square brackets is a colour, or the "-" that ends one.</summary>
    static bool IsColor(string inside) => inside == "-" || ((inside.Length is 6 or 8) && Color.Parse(inside) != null);

    /// <summary>Whether the text inside angle brackets is a tag, known or not: a short text on one line that begins with a letter.</summary>
    static bool IsTag(string inside)
    {
        var name = inside.AsSpan(inside.StartsWith('/') ? 1 : 0);
        return name.Length is > 0 and < 40 && char.IsAsciiLetter(name[0]) && !name.ContainsAny('\n', '<');
    }

    /// <summary>Returns the formatting after a tag.</summary>
    static Mark Tag(string inside, Mark now, Stack<(string Name, Mark Before)> open) =>
        inside[0] == '/' ? CloseTag(inside[1..], now, open) : OpenTag(inside, now, open);

    /// <summary>Ends a tag and those that were opened inside it. If no tag of that name is open, all tags end.</summary>
    static Mark CloseTag(string tag, Mark now, Stack<(string Name, Mark Before)> open)
    {
        var closed = tag.Trim().ToLowerInvariant();
        while (open.Count > 0)
        {
            var (opened, before) = open.Pop();
            now = before;
            if (opened == closed) break;
        }
        return now;
    }

    static Mark OpenTag(string inside, Mark now, Stack<(string Name, Mark Before)> open)
    {
        int equals = inside.IndexOf('=');
        var name = (equals < 0 ? inside : inside[..equals]).Trim().ToLowerInvariant();
        var value = equals < 0 ? "" : inside[(equals + 1)..].Trim(' ', '"', '\'');
        var next = name switch
        {
            "b" => now with { Bold = true },
            "i" => now with { Italic = true },
            "size" when float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out float size) && size > 0 => now with { Size = size },
            "color" => now with { Color = Color.Parse(sColors.GetValueOrDefault(value, value)) ?? now.Color },
            _ => now,
        };
        if (name is "b" or "i" or "size" or "color") open.Push((name, now));
        return next;
    }

    void Add(int from, Mark mark)
    {
        if (mMarks[^1].From == from) mMarks[^1] = (from, mark);
        else mMarks.Add((from, mark));
        HasColors |= mark.Color != null;
    }
}
