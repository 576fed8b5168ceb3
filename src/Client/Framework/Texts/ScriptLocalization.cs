using System.Globalization;

namespace Client;

/// <summary>Turns terms into texts of the player's language; a missing term shows itself.</summary>
public static class ScriptLocalization
{
    /// <summary>Hears of each term that has no text.</summary>
    internal static Action<string>? Missed { get; set; }

    public static string Get(string? Term) => string.IsNullOrEmpty(Term) ? "" : GetTranslation(Term).text;

    /// <summary>The text of a term with its <c>{0}</c>, <c>{1}</c> ... filled in.</summary>
    public static string Format(string Term, params ReadOnlySpan<object?> values) => string.Format(CultureInfo.InvariantCulture, Get(Term), values);

    public static (string text, bool found) GetTranslation(string Term)
    {
        var text = Texts.Find(Term.Trim());
        bool found = !string.IsNullOrEmpty(text);
        if (!found)
        {
            Log.Once($"TERM NOT FOUND{Term}");
            Missed?.Invoke(Term);
        }
        return ((found ? text! : Term).Replace("\\n", "\n"), found);
    }

    /// <summary>Leaves the player only the languages that the game supports, and loads them.</summary>
    public static void EnableLanguagesInDataSources(List<string> languagesSupported)
    {
        foreach (var language in Texts.Languages)
        {
            bool supported = languagesSupported.Contains(language);
            foreach (var source in Texts.Sources)
            {
                source.Enable(language, supported);
                if (supported) source.Load(source.IndexOf(language));
            }
        }
    }
}
