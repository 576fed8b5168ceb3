using Server.Rooms.Classic;

namespace Server.Rooms;

/// <summary>How the server runs a mode: the kind of room, the class with its rules and the table with its numbers.</summary>
public sealed record ModeEntry
{
    ModeEntry(string numbers, params string[] otherTables)
    {
        Numbers = numbers;
        Tables = [numbers, "lobby", .. otherTables];
    }

    /// <summary>Name of the mode's table in `rules`. The table may also describe variants, which events play.</summary>
    public string Numbers { get; }

    /// <summary>Names of all tables in `rules` that clients need for this mode.</summary>
    public IReadOnlyList<string> Tables { get; }

    /// <summary>True if the mode is played in a <see cref="ClassicRoom"/>.</summary>
    public bool IsClassic { get; private init; }

    /// <summary>True if players are seated on the same side while it has free seats, also in public rooms. So they play together against bots.</summary>
    public bool IsForCompany { get; init; }

    /// <summary>False if the mode runs on the clients alone, without a room on the server.</summary>
    public bool HasRooms { get; private init; } = true;
    public Func<ClassicRoom, ClassicMatch>? ClassicRules { get; private init; }

    /// <summary>Creates the match from the room and an action that the match calls when it is over.</summary>
    public Func<ActorRoom, Action, Match>? ActorRules { get; private init; }

    public static ModeEntry Classic(string numbers, Func<ClassicRoom, ClassicMatch> rules, params string[] otherTables) =>
        new(numbers, otherTables) { IsClassic = true, ClassicRules = rules };

    public static ModeEntry OfActors(string numbers, Func<ActorRoom, Action, Match> rules, params string[] otherTables) =>
        new(numbers, otherTables) { ActorRules = rules };

    public static ModeEntry WithoutRoom(string numbers) => new(numbers) { HasRooms = false };
}
