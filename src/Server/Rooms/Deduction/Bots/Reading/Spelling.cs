using System.Text;
using System.Text.RegularExpressions;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Splits a message into words. Writes them in lower case, and abbreviations in full.</summary>
public sealed partial class Spelling(Vocabulary vocabulary)
{
    /// <summary>Punctuation marks in the list of words: for a pause, for the end of a sentence, and for the end of a question.</summary>
    public const string kPause = ",", kEnd = ".", kAsks = "?";

    /// <summary>Replaces the marks "/s" and "/j", which players put behind irony and jokes.</summary>
    const string kJustKidding = " jk ";

    /// <summary>Endings that are cut off to get the stem of a word, the longest first.</summary>
    static readonly string[] sEndings = ["ing", "es", "ed", "s", "e"];
    const int kShortestStem = 4;

    /// <summary>Letters that are replaced by others which sound alike, in this order.</summary>
    static readonly (string Written, string Sound)[] sSounds =
        [("oo", "u"), ("ou", "u"), ("ck", "k"), ("ph", "f"), ("ie", "y"), ("ee", "y"), ("ey", "y"), ("i", "y"), ("c", "k"), ("z", "s"), ("ss", "s")];

    /// <summary>Words that deny something, such as "didnt".</summary>
    readonly HashSet<string> mDenials = [.. vocabulary.Means[Sense.Not]];

    /// <summary>Words that follow "you are" in the vocabulary, as in "you are so quiet". After "ur", they show that it doesn't mean "your".</summary>
    readonly HashSet<string> mQualities = QualitiesIn(vocabulary);

    static HashSet<string> QualitiesIn(Vocabulary vocabulary)
    {
        HashSet<string> qualities = [];
        foreach (string phrase in vocabulary.Means.Values.SelectMany(phrases => phrases))
            if (phrase.Split(' ') is ["you", "are", var quality, ..]) qualities.Add(quality);
        return qualities;
    }

    /// <summary>Returns the words and punctuation marks of a message.</summary>
    /// <param name="isKnown">Whether there is such a word or name, which decides how a stretched word is shortened.</param>
    public List<string> WordsOf(string text, Func<string, bool>? isKnown = null)
    {
        List<string> words = [];
        foreach (string typed in Pieces(text))
        {
            string written = Unstretch(typed, isKnown);
            string word = written.Replace("'", "");
            // Abbreviations are looked up with their apostrophe first, since "we're" is not "were".
            string meant = vocabulary.Short.GetValueOrDefault(written) ?? vocabulary.Short.GetValueOrDefault(word, word);
            foreach (string part in meant.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                // "did not" is "didn't"
                if (part == "not" && words.Count > 0 && mDenials.Contains(words[^1] + "nt"))
                {
                    words[^1] += "nt";
                    continue;
                }
                // The vocabulary replaces "ur" by "your". Before a quality it means "you are": "ur so quiet", but not "ur hat".
                if (words is [.., "your"] && mQualities.Contains(part))
                {
                    words[^1] = "you";
                    words.Add("are");
                }
                // "too nice to be the devil" becomes "too nice to not be the devil", so that it counts as a denial.
                if ((part is "be" or "have") && words is [.., "too", _, "to"]) words.Add("not");
                words.Add(part);
            }
        }
        return words;
    }

    /// <summary>Splits a message into words and punctuation marks. An apostrophe belongs to its word.</summary>
    static IEnumerable<string> Pieces(string text)
    {
        var word = new StringBuilder();
        // The last word ends at the added space.
        string message = $"{text.ToLowerInvariant()} ".Replace(" /s ", kJustKidding).Replace(" /j ", kJustKidding);
        foreach (char letter in message)
        {
            // Names are compared without underscores.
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

    /// <summary>Shortens letters that are typed three times or more: to two if that is a known word, as in "goood", or else to one, as in "sooo".</summary>
    string Unstretch(string word, Func<string, bool>? isKnown)
    {
        // Somebody may be called "Brrr".
        if (isKnown?.Invoke(word) == true) return word;
        string twice = Stretched().Replace(word, "$1$1");
        bool isTwiceKnown = vocabulary.Short.ContainsKey(twice) || isKnown?.Invoke(twice) == true;
        return isTwiceKnown ? twice : Stretched().Replace(word, "$1");
    }

    /// <summary>Finds a letter that is typed three times or more.</summary>
    [GeneratedRegex(@"(.)\1{2,}")]
    private static partial Regex Stretched();

    /// <summary>The part that "accuses", "accusing" and "accuse" have in common.</summary>
    public static string StemOf(string word)
    {
        string? ending = Array.Find(sEndings, word.EndsWith);
        if (ending is null || word.Length - ending.Length < kShortestStem) return word;
        string stem = word[..^ending.Length];
        // "stopped" becomes "stop".
        return stem[^1] == stem[^2] ? stem[..^1] : stem;
    }

    /// <summary>Spells words that sound alike in the same way: "kazu" and "kazoo", "magpy" and "magpie".</summary>
    public static string SoundOf(string word)
    {
        foreach (var (written, sound) in sSounds) word = word.Replace(written, sound);
        return word;
    }

    /// <summary>A word without its vowels.</summary>
    public static string BonesOf(string word) => string.Concat(word.Where(letter => !"aeiou".Contains(letter)));

    /// <summary>Whether two words differ by one typing error: a letter missing, added or replaced, or two letters swapped.</summary>
    public static bool IsSlip(string typed, string meant)
    {
        if (Math.Abs(typed.Length - meant.Length) > 1 || typed == meant) return false;
        int same = 0;
        while (same < typed.Length && same < meant.Length && typed[same] == meant[same]) same++;
        // The rest of each word, after the letters with which both words begin.
        string left = typed[same..];
        string wanted = meant[same..];
        bool isMissing = left.Length < wanted.Length;
        if (isMissing) return left == wanted[1..];
        bool isAdded = left.Length > wanted.Length;
        if (isAdded) return left[1..] == wanted;
        bool isReplaced = left[1..] == wanted[1..];
        bool areSwapped = left.Length > 1 && left[0] == wanted[1] && left[1] == wanted[0] && left[2..] == wanted[2..];
        return isReplaced || areSwapped;
    }
}
