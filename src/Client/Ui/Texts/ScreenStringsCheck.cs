using System.Reflection;

namespace Client;

/// <summary>Checks that the content has all texts of <see cref="QZ_UI_Screen_Strings"/>, many of which are looked up by the name of the property.</summary>
sealed class ScreenStringsCheck : IChecksContent
{
    public IEnumerable<string> FindProblems()
    {
        List<string> missing = [];
        ScriptLocalization.Missed = missing.Add;
        // Reading a property looks its text up, which reports a missing one.
        foreach (var property in typeof(QZ_UI_Screen_Strings).GetProperties(BindingFlags.Static | BindingFlags.Public)) property.GetValue(obj: null);
        ScriptLocalization.Missed = null;
        return missing.Select(term => $"content/texts: \"{term}\" is missing");
    }
}
