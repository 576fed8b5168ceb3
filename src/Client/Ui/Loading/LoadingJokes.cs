namespace Client;

/// <summary>What a player reads while he waits.</summary>
static class LoadingJokes
{
    public const string kAnything = "LOADING_ANY", kHeroes = "LOADING_HERO";
    const string kTold = "StartJokesTold";

    /// <summary>The terms of all texts numbered on from 01.</summary>
    public static IEnumerable<string> About(string subject) =>
        Enumerable.Range(1, 99).Select(number => $"{subject}_{number:00}").TakeWhile(term => Texts.Find(term) != null);

    /// <summary>One after the other: none comes back before all have been told.</summary>
    public static string NextAtStart()
    {
        string[] jokes = [.. About(kAnything), .. About(kHeroes)];
        int told = LocalStorage.Instance.GetIntOrDefault(kTold);
        LocalStorage.Instance.SetInt(kTold, (told + 1) % jokes.Length);
        return jokes[told % jokes.Length];
    }
}
