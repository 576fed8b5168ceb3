using System.Text.Json;
using Protocol;

namespace Client;

/// <summary>
/// The rules of the current match, in tables that its room has sent. A table that the room hasn't sent comes from the server's rules, or else from the game's
/// own content.
/// </summary>
public static class MatchRules
{
    static readonly Dictionary<Type, object> sCache = [];
    static readonly KeyValues sNoRules = new();
    static readonly Rulebook sOwnRules = new(table => Content.Text($"rules/{table}")!);

    /// <summary>Rejects a table that contains the same name twice.</summary>
    static readonly JsonDocumentOptions sJsonOptions = new() { AllowDuplicateProperties = false };
    static KeyValues sServerRules = sNoRules, sRoomRules = sNoRules;

    /// <summary>Raised when the rules of a server have arrived. Values that are already shown may have changed.</summary>
    internal static event Action? ServerRulesChanged;

    /// <summary>Returns the rules of a type. They are cached, since figures need them in every physics step.</summary>
    public static T Of<T>() where T : class
    {
        if (sCache.TryGetValue(typeof(T), out object? known)) return (T)known;
        T read = ReceivedText(Rulebook.TableOf(typeof(T))) is { } received ? Read<T>(received) : sOwnRules.Read<T>();
        sCache[typeof(T)] = read;
        return read;
    }

    /// <summary>Text of a table: the received one, or else the game's own.</summary>
    internal static string TextOf(string table) => ReceivedText(table) ?? sOwnRules.Find(table).GetRawText();

    /// <summary>Sets the rules that a server sends at the sign-in. They apply in the menus, and in rooms that don't send others.</summary>
    internal static void SetServerRules(KeyValues server)
    {
        SetRules(server, sRoomRules);
        ServerRulesChanged?.Invoke();
    }

    /// <summary>Sets the rules of a room, which it sends when the player enters and whenever its mode, map or event changes.</summary>
    internal static void SetRoomRules(KeyValues room) => SetRules(sServerRules, room);

    /// <summary>Drops the rules of the room when the player leaves it. Those of the server still apply.</summary>
    internal static void ClearRoomRules() => SetRules(sServerRules, sNoRules);

    static string? ReceivedText(string table) => sRoomRules.GetText(table) ?? sServerRules.GetText(table);

    /// <summary>Reads a received table. If the table is invalid, the game's own one is used, since an exception in every frame would stop the match.</summary>
    static T Read<T>(string received)
    {
        try
        {
            using var table = JsonDocument.Parse(received, sJsonOptions);
            return sOwnRules.Complete<T>(table.RootElement);
        }
        catch (JsonException error)
        {
            Log.Error(error);
            return sOwnRules.Read<T>();
        }
    }

    static void SetRules(KeyValues server, KeyValues room)
    {
        sServerRules = server;
        sRoomRules = room;
        sCache.Clear();
    }
}
