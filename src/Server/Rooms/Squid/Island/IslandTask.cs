using Protocol;
using Protocol.Rooms;
using Task = Protocol.Rooms.Classic.Task;

namespace Server.Rooms.Squid.Island;

/// <summary>Something that a squad has to do before it may press the buzzer. Whoever does it does it for all.</summary>
public sealed class IslandTask
{
    public required string Id { get; init; }
    public required string Room { get; init; }
    public required string What { get; init; }

    /// <summary>What has to be collected; none for a little game.</summary>
    public MapItemType Item { get; init; }
    public int Needed { get; init; }
    public int Collected { get; set; }
    public bool IsDone { get; set; }
    public bool IsGame => Item == MapItemType.NONE;

    /// <summary>All who have brought something for it: each of them has done it.</summary>
    public HashSet<Contestant> Gatherers { get; } = [];

    /// <summary>Who is at it, and since when.</summary>
    public Dictionary<Contestant, DateTimeOffset> Started { get; } = [];

    public KeyValues Describe() => new KeyValues(10)
        .PutUtf(Task.ID, Id).PutUtf(Task.DESC_LOC, What).PutUtf(Task.ROOM_LOC, Room).PutBool(Task.ENABLED, true).PutBool(Task.IS_DONE, IsDone)
        .PutByte(Task.TASK_TYPE, (byte)TaskType.SHORT).PutByte(Task.ITEM_TYPE, (byte)Item).PutInt(Task.ITEMS_COLLECT, Collected)
            .PutInt(Task.ITEMS_NEEDED, Needed);
}
