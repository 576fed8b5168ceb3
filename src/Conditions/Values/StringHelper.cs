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
                case '\\': i += AppendEscape(text, unescapedString, i); break;
                default: text.Append(c); break;
            }
        }
        return text.ToString();
    }

    /// <summary>
    /// Handles a backslash. Before a quotation mark or another backslash, it is kept; before b, n, r or t, it is doubled. Otherwise, and always among the last
    /// two characters of the text, it is dropped. Returns the number of characters that were read after the backslash.
    /// </summary>
    static int AppendEscape(StringBuilder text, string from, int at)
    {
        if (at >= from.Length - 2) return 0;
        char next = from[at + 1];
        if (next is '"' or '\\') text.Append('\\').Append(next);
        else if (next is 'b' or 'n' or 'r' or 't') text.Append("\\\\").Append(next);
        else return 0;
        return 1;
    }
}
