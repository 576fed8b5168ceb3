using Server.Rooms.Classic;

namespace Server.Rooms;

/// <summary>How one mode is played here: the kind of room, the class with its rules and the table with its numbers.</summary>
public sealed record ModeEntry
{
    ModeEntry(string numbers, params string[] others) => (Numbers, Tables) = (numbers, [numbers, "lobby", .. others]);

    /// <summary>Name of the table in `rules`; an event may play a variant that this table describes.</summary>
    public string Numbers { get; }

    /// <summary>That one and what else of `rules` guests must know to play by it.</summary>
    public IReadOnlyList<string> Tables { get; }

    /// <summary>Its rooms are those whose record the players merge.</summary>
    public bool IsClassic { get; private init; }

    /// <summary>People play it together, strangers too, and bots against them.</summary>
    public bool IsForCompany { get; init; }

    /// <summary>Its boards cut longer names, so nobody with one comes by himself.</summary>
    public int LongestName { get; init; } = int.MaxValue;

    /// <summary>The players' own programs run it.</summary>
    public bool IsWithoutRoom { get; private init; }
    public Func<ClassicRoom, ClassicMatch>? ClassicRules { get; private init; }
    public Func<ActorRoom, Action, Match>? ActorRules { get; private init; }

    /// <summary>Whether people can meet for it.</summary>
    public bool HasRooms => !IsWithoutRoom;

    public static ModeEntry Classic(string numbers, Func<ClassicRoom, ClassicMatch> rules, params string[] others) =>
        new(numbers, others) { IsClassic = true, ClassicRules = rules };

    public static ModeEntry OfActors(string numbers, Func<ActorRoom, Action, Match> rules, params string[] others) =>
        new(numbers, others) { ActorRules = rules };

    public static ModeEntry WithoutRoom(string numbers) => new(numbers) { IsWithoutRoom = true };
}
