using System.Text;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;

namespace Protocol;

/// <summary>Hides bad words and web addresses in texts. Finds the words of a list, also if digits stand for letters, but not inside longer words.</summary>
public sealed partial class WordFilter
{
    const char kMask = '*';

    readonly HashSet<string> mWords = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The words to hide. Upper and lower case make no difference.</summary>
    [JsonPropertyName("words")]
    public IReadOnlyList<string> Words
    {
        get => [.. mWords];
        // Called only once, when the filter is read from its file.
        set => mWords.UnionWith(value);
    }

    public bool Hits(string text) => Mask(text) != text;

    /// <summary>Returns the text with asterisks in place of bad words and web addresses.</summary>
    public string Mask(string text)
    {
        string withoutAddresses = Address().Replace(text, Hide);
        return Word().Replace(withoutAddresses, word => IsBad(word.Value) ? Hide(word) : word.Value);
    }

    static string Hide(Match match) => new(kMask, match.Length);

    bool IsBad(string word)
    {
        if (mWords.Count == 0 || !word.Any(char.IsLetter)) return false;
        return mWords.Contains(word) || mWords.Contains(Normalise(word, 'i')) || mWords.Contains(Normalise(word, 'l'));
    }

    /// <summary>Replaces digits and symbols with the letters they look like, and letters that are repeated three times or more with a single one.</summary>
    /// <param name="letterForOne">Letter that replaces 1 and !, which look like both i and l.</param>
    static string Normalise(string word, char letterForOne)
    {
        var plain = new StringBuilder();
        for (int i = 0; i < word.Length; i++)
        {
            if (IsRepeated(word, i)) continue;
            char letter = word[i] switch
            {
                '0' => 'o',
                '1' or '!' => letterForOne,
                '3' => 'e',
                '4' or '@' => 'a',
                '5' or '$' => 's',
                '7' => 't',
                char other => other,
            };
            plain.Append(letter);
        }
        return plain.ToString();
    }

    /// <summary>Whether a letter continues a group of three or more equal ones.</summary>
    static bool IsRepeated(string word, int i)
    {
        if (i == 0 || word[i] != word[i - 1]) return false;
        bool isThird = i > 1 && word[i] == word[i - 2];
        bool isFollowed = i + 1 < word.Length && word[i] == word[i + 1];
        return isThird || isFollowed;
    }

    /// <summary>Matches a word, including digits and symbols that may stand for letters. An exclamation mark counts only between them.</summary>
    [GeneratedRegex(@"[\p{L}\d@$][\p{L}\p{M}\d@$]*(?:!+[\p{L}\p{M}\d@$]+)*")]
    private static partial Regex Word();

    /// <summary>Matches a web address: anything that begins like one, and names that end in a common domain, with the path after them.</summary>
    [GeneratedRegex(@"(?:https?://|www\.)\S+|(?<![\w.-])(?:[\w-]+\.)+(?:com|net|org|info|biz|xyz|io|gg|tv|ru|de|uk|fr|cn|ly)(?![\w-])(?:/\S*)?",
        RegexOptions.IgnoreCase)]
    private static partial Regex Address();
}
