namespace Client;

/// <summary>Texts that players read while something loads.</summary>
static class LoadingTexts
{
    public const string kAnything = "LOADING_ANY", kHeroes = "LOADING_HERO";
    const string kShownCount = "StartJokesTold";
    const int kMaxTexts = 99;

    /// <summary>The terms of all texts about a subject. They are numbered from 01.</summary>
    public static IEnumerable<string> About(string subject) =>
        Enumerable.Range(1, kMaxTexts).Select(number => $"{subject}_{number:00}").TakeWhile(term => Texts.Find(term) != null);

    /// <summary>Term of the next text for the screen at the start of the game. None is repeated before all have been shown.</summary>
    public static string NextAtStart()
    {
        string[] jokes = [.. About(kAnything), .. About(kHeroes)];
        int shown = LocalStorage.Instance.GetIntOrDefault(kShownCount);
        LocalStorage.Instance.SetInt(kShownCount, (shown + 1) % jokes.Length);
        return jokes[shown % jokes.Length];
    }
}
