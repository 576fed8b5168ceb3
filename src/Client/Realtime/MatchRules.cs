using Protocol;

namespace Client;

/// <summary>The numbers by which the current match is played: those that its room has told, else those that came with this game.</summary>
public static class MatchRules
{
    static readonly Dictionary<Type, object> sRead = [];
    static Rulebook sBook = new(OwnText);

    static string OwnText(string table) => Content.Text($"rules/{table}")!;

    /// <summary>Figures ask this in every step: it leaves no garbage.</summary>
    public static T Of<T>() where T : class
    {
        if (sRead.TryGetValue(typeof(T), out object? known)) return (T)known;
        T read = sBook.Read<T>();
        sRead[typeof(T)] = read;
        return read;
    }

    /// <summary>A table as it is written, for who only looks whether it names something.</summary>
    internal static string TextOf(string table) => sBook.Find(table).GetRawText();

    /// <summary>A room tells its tables to whoever comes in, and anew when it plays something else.</summary>
    internal static void Take(KeyValues told) => Open(table => told.GetText(table) ?? OwnText(table));

    /// <summary>What is played alone goes by this game's own numbers.</summary>
    internal static void Forget() => Open(OwnText);

    static void Open(Func<string, string> textOf)
    {
        sBook = new(textOf);
        sRead.Clear();
    }
}
