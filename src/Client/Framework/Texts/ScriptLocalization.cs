using System.Globalization;

namespace Client;

/// <summary>Translates terms into the player's language. A term without a translation is shown as it is.</summary>
public static class ScriptLocalization
{
    /// <summary>Called with each term that has no translation.</summary>
    internal static Action<string>? Missed { get; set; }

    public static string Get(string? Term) => string.IsNullOrEmpty(Term) ? "" : GetTranslation(Term).text;

    /// <summary>Translates a term and fills in its <c>{0}</c>, <c>{1}</c> and so on.</summary>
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
        string shown = found ? text! : Term;
        return (shown.Replace("\\n", "\n"), found);
    }

    /// <summary>Enables and loads the languages that the game supports, and disables all others.</summary>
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
