using System.Text;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Writes out what somebody typed in a hurry: one word after the other, small letters, no shorthand.</summary>
public sealed class Spelling(Vocabulary vocabulary)
{
    /// <summary>Where a part of what was said ends; the sign stands between the words.</summary>
    public const string kPause = ",", kEnd = ".", kAsks = "?";

    /// <summary>For this stand the marks "/s" and "/j" behind irony and jokes.</summary>
    const string kNotMeant = " jk ";

    /// <summary>The longest first.</summary>
    static readonly string[] sEndings = ["ing", "es", "ed", "s", "e"];
    const int kShortestStem = 4;

    static readonly (string Written, string Sound)[] sSounds =
        [("oo", "u"), ("ou", "u"), ("ck", "k"), ("ph", "f"), ("ie", "y"), ("ee", "y"), ("ey", "y"), ("i", "y"), ("c", "k"), ("z", "s"), ("ss", "s")];

    readonly HashSet<string> mDenials = [.. vocabulary.Means[Sense.Not]];

    /// <summary>What is said of somebody and nobody can own: "you are right", "you are so quiet".</summary>
    readonly HashSet<string> mQualities = [.. vocabulary.Means.Values.SelectMany(phrases => phrases).Select(phrase => phrase.Split(' '))
        .Where(phrase => phrase is ["you", "are", _, ..]).Select(phrase => phrase[2])];

    public List<string> WordsOf(string text)
    {
        List<string> words = [];
        foreach (string typed in Pieces(text))
        {
            // "we're" is not "were"
            string written = Calm(typed), word = written.Replace("'", "");
            string meant = vocabulary.Short.GetValueOrDefault(written) ?? vocabulary.Short.GetValueOrDefault(word, word);
            foreach (string part in meant.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                // "did not" is "didn't"
                if (part == "not" && words.Count > 0 && mDenials.Contains(words[^1] + "nt"))
                {
                    words[^1] += "nt";
                    continue;
                }
                // "ur so quiet" is "you are", "ur hat" is "your"
                if (words is [.., "your"] && mQualities.Contains(part))
                {
                    words[^1] = "you";
                    words.Add("are");
                }
                // who is "too nice to be the devil" is not the devil
                if (part is "be" or "have" && words is [.., "too", _, "to"]) words.Add("not");
                words.Add(part);
            }
        }
        return words;
    }

    /// <summary>Letters and signs; an apostrophe joins what it stands between.</summary>
    static IEnumerable<string> Pieces(string text)
    {
        var word = new StringBuilder();
        foreach (char letter in $"{text.ToLowerInvariant()} ".Replace(" /s ", kNotMeant).Replace(" /j ", kNotMeant))
        {
            if (letter == '_') continue;
            bool isJoint = letter is '\'' or '’' or '`';
            if (isJoint || char.IsLetterOrDigit(letter))
            {
                word.Append(isJoint ? '\'' : letter);
                continue;
            }
            if (word.Length > 0) yield return word.ToString();
            word.Clear();
            if (letter is ',') yield return kPause;
            if (letter is '.' or '!' or ';' or ':' or '\n') yield return kEnd;
            if (letter is '?') yield return kAsks;
        }
    }

    /// <summary>Nobody writes a letter three times because the word has it three times.</summary>
    static string Calm(string word)
    {
        var calm = new StringBuilder();
        for (int i = 0; i < word.Length; i++)
        {
            bool isStretched = (i + 2 < word.Length && word[i] == word[i + 1] && word[i] == word[i + 2])
                || (i > 1 && calm.Length > 0 && word[i] == word[i - 1] && word[i] == word[i - 2]);
            if (!isStretched || calm.Length == 0 || calm[^1] != word[i]) calm.Append(word[i]);
        }
        return calm.ToString();
    }

    /// <summary>What "hides", "hiding" and "hide" have in common.</summary>
    public static string StemOf(string word)
    {
        string? ending = Array.Find(sEndings, word.EndsWith);
        if (ending is null || word.Length - ending.Length < kShortestStem) return word;
        string stem = word[..^ending.Length];
        return stem[^1] == stem[^2] ? stem[..^1] : stem;
    }

    /// <summary>What sounds alike is written alike: "kazu" and "kazoo", "magpy" and "magpie".</summary>
    public static string SoundOf(string word)
    {
        foreach (var (written, sound) in sSounds) word = word.Replace(written, sound);
        return word;
    }

    /// <summary>A word without its vowels.</summary>
    public static string BonesOf(string word) => string.Concat(word.Where(letter => !"aeiou".Contains(letter)));

    /// <summary>One letter too few, too many, another one, or two that changed places.</summary>
    public static bool IsSlip(string typed, string meant)
    {
        if (Math.Abs(typed.Length - meant.Length) > 1 || typed == meant) return false;
        int same = 0;
        while (same < typed.Length && same < meant.Length && typed[same] == meant[same]) same++;
        string left = typed[same..], wanted = meant[same..];
        if (left.Length == wanted.Length)
            return left[1..] == wanted[1..] || (left.Length > 1 && left[0] == wanted[1] && left[1] == wanted[0] && left[2..] == wanted[2..]);
        return left.Length < wanted.Length ? left == wanted[1..] : left[1..] == wanted;
    }
}
