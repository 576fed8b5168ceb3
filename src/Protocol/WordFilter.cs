using System.Text;
using System.Text.Json.Serialization;
using System.Text.RegularExpressions;

namespace Protocol;

/// <summary>Hides what nobody should have to read: whole words of a list, also with digits for letters, and addresses of web pages.</summary>
public sealed partial class WordFilter
{
    const char kHidden = '*';

    readonly HashSet<string> mWords = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>In lower case.</summary>
    [JsonPropertyName("words")]
    public IReadOnlyList<string> Words
    {
        get => [.. mWords];
        set => mWords.UnionWith(value);
    }

    public bool Hits(string text) => Mask(text) != text;

    /// <summary>The text with stars in place of what it must not say.</summary>
    public string Mask(string text) => Word().Replace(Address().Replace(text, Hide), word => IsBad(word.Value) ? Hide(word) : word.Value);

    static string Hide(Match match) => new(kHidden, match.Length);

    bool IsBad(string word) => mWords.Count > 0 && word.Any(char.IsLetter)
        && (mWords.Contains(word) || mWords.Contains(Plain(word, 'i')) || mWords.Contains(Plain(word, 'l')));

    /// <summary>Digits and signs read as the letters that they look like, and long drawn letters once.</summary>
    static string Plain(string word, char one)
    {
        var plain = new StringBuilder();
        for (int i = 0; i < word.Length; i++)
        {
            if (i > 0 && word[i] == word[i - 1] && ((i > 1 && word[i] == word[i - 2]) || (i + 1 < word.Length && word[i] == word[i + 1]))) continue;
            plain.Append(word[i] switch { '0' => 'o', '1' or '!' => one, '3' => 'e', '4' or '@' => 'a', '5' or '$' => 's', '7' => 't', char letter => letter });
        }
        return plain.ToString();
    }

    [GeneratedRegex(@"[\p{L}\d@$][\p{L}\p{M}\d@$]*(?:!+[\p{L}\p{M}\d@$]+)*")]
    private static partial Regex Word();

    [GeneratedRegex(@"(?:https?://|www\.)\S+|(?<![\w.-])(?:[\w-]+\.)+(?:com|net|org|info|biz|xyz|io|gg|tv|ru|de|uk|fr|cn|ly)(?![\w-])(?:/\S*)?",
        RegexOptions.IgnoreCase)]
    private static partial Regex Address();
}
