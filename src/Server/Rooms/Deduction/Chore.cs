using Protocol;
using Protocol.Rooms;
using QZ_MiniTasks;
using Task = Protocol.Rooms.Classic.Task;

namespace Server.Rooms.Deduction;

/// <summary>One task as a player has it on his list, or the repair of a sabotage.</summary>
public sealed class Chore
{
    public required string Id { get; init; }
    public required TaskType Kind { get; init; }

    /// <summary>What it is done by.</summary>
    public QZMiniTasks Game { get; init; }

    /// <summary>Seconds in which nobody can do it.</summary>
    public double Least { get; init; }
    public string What { get; init; } = "";
    public string Room { get; init; } = "";

    /// <summary>Steps of the same chain that come before this one, and all of them.</summary>
    public int Before { get; init; }
    public int Steps { get; init; } = 1;

    /// <summary>The next step of the chain, or the repairs of a sabotage.</summary>
    public IReadOnlyList<string> Next { get; init; } = [];

    /// <summary>Its turn has come.</summary>
    public bool IsOpen { get; set; }
    public bool IsDone { get; set; }
    public DateTimeOffset? Started { get; set; }

    public KeyValues Describe() => new KeyValues(12)
        .PutUtf(Task.ID, Id).PutUtf(Task.DESC_LOC, What).PutUtf(Task.ROOM_LOC, Room).PutInt(Task.GAME_TYPE, (int)Game)
        .PutBool(Task.ENABLED, IsOpen).PutBool(Task.IS_DONE, IsDone).PutByte(Task.TASK_TYPE, (byte)Kind)
        .PutBool(Task.IS_SUB, Before > 0).PutInt(Task.SUB_INDEX, Before).PutInt(Task.SUB_TOTAL, Steps).PutTexts(Task.SUBTASKS, [.. Next]);
}
