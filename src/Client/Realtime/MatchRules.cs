using System.Text.Json;
using Protocol;

namespace Client;

/// <summary>
/// The numbers by which the current match is played: those that its room has told, else those of the server, else those that came with this game.
/// </summary>
public static class MatchRules
{
    static readonly Dictionary<Type, object> sRead = [];
    static readonly KeyValues sNothing = new();
    static readonly Rulebook sOwn = new(table => Content.Text($"rules/{table}")!);

    /// <summary>What says the same thing twice makes no sense.</summary>
    static readonly JsonDocumentOptions sTold = new() { AllowDuplicateProperties = false };
    static KeyValues sOfServer = sNothing, sOfRoom = sNothing;

    /// <summary>A server has told its numbers: what stands on the screen by then goes by others.</summary>
    internal static event Action? Entered;

    /// <summary>Figures ask this in every step: it leaves no garbage.</summary>
    public static T Of<T>() where T : class
    {
        if (sRead.TryGetValue(typeof(T), out object? known)) return (T)known;
        T read = ToldOf(Rulebook.TableOf(typeof(T))) is { } told ? Read<T>(told) : sOwn.Read<T>();
        sRead[typeof(T)] = read;
        return read;
    }

    /// <summary>A table as it is written, for who only looks whether it names something.</summary>
    internal static string TextOf(string table) => ToldOf(table) ?? sOwn.Find(table).GetRawText();

    /// <summary>A server tells at once what holds in all its rooms and outside them: what a win brings, how long a rental lasts.</summary>
    internal static void Enter(KeyValues server)
    {
        Open(server, sOfRoom);
        Entered?.Invoke();
    }

    /// <summary>A room tells its tables to whoever comes in, and anew when it plays something else.</summary>
    internal static void Take(KeyValues told) => Open(sOfServer, told);

    /// <summary>He has left the room; what he plays alone goes by this game's own numbers.</summary>
    internal static void Forget() => Open(sOfServer, sNothing);

    static string? ToldOf(string table) => sOfRoom.GetText(table) ?? sOfServer.GetText(table);

    /// <summary>A table that makes no sense here must not stop a match in every frame.</summary>
    static T Read<T>(string told)
    {
        try
        {
            using var table = JsonDocument.Parse(told, sTold);
            return sOwn.Complete<T>(table.RootElement);
        }
        catch (JsonException error)
        {
            Log.Error(error);
            return sOwn.Read<T>();
        }
    }

    static void Open(KeyValues server, KeyValues room)
    {
        (sOfServer, sOfRoom) = (server, room);
        sRead.Clear();
    }
}
