using Protocol;
using Protocol.Rooms;
using Task = Protocol.Rooms.Classic.Task;

namespace Server.Rooms.Squid.Island;

/// <summary>A task that a squad has to do before it may press the buzzer. It is enough if one member does it.</summary>
public sealed class IslandTask
{
    public required string Id { get; init; }
    public required string Room { get; init; }
    public required string What { get; init; }

    /// <summary>What has to be collected; NONE for a mini-game.</summary>
    public MapItemType Item { get; init; }
    public int Needed { get; init; }
    public int Collected { get; set; }
    public bool IsDone { get; set; }
    public bool IsGame => Item == MapItemType.NONE;

    /// <summary>Everybody who has collected something for the task. The finished task counts for each of them.</summary>
    public HashSet<Contestant> Gatherers { get; } = [];

    /// <summary>Who has started the mini-game, and when.</summary>
    public Dictionary<Contestant, DateTimeOffset> Started { get; } = [];

    public KeyValues Describe() => new KeyValues(capacity: 10)
        .PutUtf(Task.ID, Id).PutUtf(Task.DESC_LOC, What).PutUtf(Task.ROOM_LOC, Room).PutBool(Task.ENABLED, true).PutBool(Task.IS_DONE, IsDone)
        .PutByte(Task.TASK_TYPE, (byte)TaskType.SHORT).PutByte(Task.ITEM_TYPE, (byte)Item).PutInt(Task.ITEMS_COLLECT, Collected)
        .PutInt(Task.ITEMS_NEEDED, Needed);
}
