using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>A line of text with a caret and a selection. Characters that consist of several UTF-16 units are never split.</summary>
sealed class TextEdit
{
    internal string Text { get; private set; } = "";

    /// <summary>Maximum length in UTF-16 units; 0 for no limit.</summary>
    internal int Limit { get; set; }

    internal int Caret { get; private set; }

    /// <summary>Index at which the selection began; that of the caret if nothing is selected.</summary>
    internal int Anchor { get; private set; }

    internal int From => Math.Min(Caret, Anchor);
    internal int To => Math.Max(Caret, Anchor);
    internal bool HasSelection => Caret != Anchor;
    internal string Selected => Text[From..To];

    internal void Set(string text)
    {
        Text = Fit(text, Limit > 0 ? Limit : int.MaxValue);
        Caret = Anchor = Text.Length;
    }

    internal void Insert(string text)
    {
        text = Clean(text);
        var lengthBesides = Text.Length - (To - From);
        var room = Limit > 0 ? Limit - lengthBesides : int.MaxValue;
        text = Fit(text, room);
        Replace(From, To, text);
    }

    /// <summary>Removes the selection, or else the character or word beside the caret.</summary>
    internal void Delete(bool forwards, bool word)
    {
        if (!HasSelection) MoveTo(Beside(Caret, forwards, word), select: true);
        Replace(From, To, "");
    }

    internal void Move(bool forwards, bool word, bool select)
    {
        if (HasSelection && !select && !word) MoveTo(forwards ? To : From, select: false);
        else MoveTo(Beside(Caret, forwards, word), select);
    }

    internal void MoveTo(int place, bool select)
    {
        Caret = Snap(Math.Clamp(place, 0, Text.Length));
        if (!select) Anchor = Caret;
    }

    internal void SelectAll()
    {
        Anchor = 0;
        Caret = Text.Length;
    }

    internal void SelectWord(int place)
    {
        place = Math.Clamp(place, 0, Text.Length);
        int from = place;
        int to = place;
        while (from > 0 && IsWord(Text[from - 1])) from--;
        while (to < Text.Length && IsWord(Text[to])) to++;
        Anchor = Snap(from);
        Caret = Snap(to);
    }

    void Replace(int from, int to, string text)
    {
        Text = string.Concat(Text.AsSpan(0, from), text, Text.AsSpan(to));
        Caret = Anchor = from + text.Length;
    }

    int Beside(int place, bool forwards, bool word)
    {
        if (!forwards) return word ? WordBefore(place) : Snap(place - 1);
        if (word) return WordAfter(place);
        return place >= Text.Length ? place : place + StringInfo.GetNextTextElementLength(Text.AsSpan(place));
    }

    int WordBefore(int place)
    {
        while (place > 0 && !IsWord(Text[place - 1])) place--;
        while (place > 0 && IsWord(Text[place - 1])) place--;
        return place;
    }

    int WordAfter(int place)
    {
        while (place < Text.Length && IsWord(Text[place])) place++;
        while (place < Text.Length && !IsWord(Text[place])) place++;
        return place;
    }

    /// <summary>Index at which the character at this position begins.</summary>
    int Snap(int place)
    {
        var at = 0;
        while (at < Text.Length)
        {
            var next = at + StringInfo.GetNextTextElementLength(Text.AsSpan(at));
            if (next > place) return at;
            at = next;
        }
        return at;
    }

    /// <summary>Whether a UTF-16 unit belongs to a word. Surrogates do, the halves of rare letters and emoji.</summary>
    static bool IsWord(char sign) => char.IsLetterOrDigit(sign) || char.IsSurrogate(sign) || sign == '_';

    static string Fit(string text, int room)
    {
        if (text.Length <= room) return text;
        var end = 0;
        while (end < text.Length)
        {
            var next = end + StringInfo.GetNextTextElementLength(text.AsSpan(end));
            if (next > room) break;
            end = next;
        }
        return text[..end];
    }

    // Pasted text may contain line breaks, tabs and incomplete characters.
    static string Clean(string text)
    {
        var clean = new StringBuilder(text.Length);
        foreach (var rune in text.EnumerateRunes())
        {
            if (rune.Value is '\r') continue;
            if (rune.Value is '\n' or '\t') clean.Append(' ');
            else if (!Rune.IsControl(rune) && rune != Rune.ReplacementChar) clean.Append(rune.ToString());
        }
        return clean.ToString();
    }
}
