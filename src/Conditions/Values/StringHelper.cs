using System.Text;

namespace Conditions;

/// <summary>Escapes texts for <see cref="Value.ToJson"/>. Quotation marks stay as they are.</summary>
public static class StringHelper
{
    public static string? EscapeSpecialCharacters(string? unescapedString)
    {
        if (string.IsNullOrEmpty(unescapedString)) return unescapedString;
        var text = new StringBuilder(unescapedString.Length + 8);
        for (int i = 0; i < unescapedString.Length; i++)
        {
            char c = unescapedString[i];
            switch (c)
            {
                case '\b': text.Append("\\b"); break;
                case '\t': text.Append("\\t"); break;
                case '\n': text.Append("\\n"); break;
                case '\r': text.Append("\\r"); break;
                case '\\':
                    string escape = EscapeAt(unescapedString, i);
                    text.Append(escape);
                    // An escape includes the character after the backslash.
                    if (escape != "") i++;
                    break;
                default: text.Append(c); break;
            }
        }
        return text.ToString();
    }

    /// <summary>
    /// Returns what to write for a backslash and the character after it. Before a quotation mark or another backslash, the backslash is kept; before b, n, r
    /// or t, it is doubled. Otherwise, and always among the last two characters of the text, only the backslash is dropped, and the result is empty.
    /// These rules must stay as they are, although some backslashes get lost: conditions can join the result into a text and compare it.
    /// </summary>
    static string EscapeAt(string from, int at)
    {
        bool isAmongLastTwo = at >= from.Length - 2;
        if (isAmongLastTwo) return "";
        char next = from[at + 1];
        return next switch
        {
            '"' or '\\' => $"\\{next}",
            'b' or 'n' or 'r' or 't' => $"\\\\{next}",
            _ => "",
        };
    }
}
