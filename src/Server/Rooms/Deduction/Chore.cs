using Protocol;
using Protocol.Rooms;
using QZ_MiniTasks;
using Task = Protocol.Rooms.Classic.Task;

namespace Server.Rooms.Deduction;

/// <summary>A task on a player's list, a sabotage, or the repair of a sabotage.</summary>
public sealed class Chore
{
    public required string Id { get; init; }
    public required TaskType Kind { get; init; }

    /// <summary>The mini-game in which the task is done.</summary>
    public QZMiniTasks Game { get; init; }

    /// <summary>Least number of seconds that a player must spend on the task.</summary>
    public double MinSeconds { get; init; }

    /// <summary>What the player has to do: "Light the candles".</summary>
    public string What { get; init; } = "";
    public string Room { get; init; } = "";

    /// <summary>Number of steps before this one in the same chain of tasks.</summary>
    public int StepIndex { get; init; }

    /// <summary>Number of all steps in the chain; 1 for a single task.</summary>
    public int Steps { get; init; } = 1;

    /// <summary>Id of the next step in the chain, or ids of a sabotage's repairs.</summary>
    public IReadOnlyList<string> Next { get; init; } = [];

    /// <summary>For a task, true once the steps before it are done. For a repair, true while the sabotage is active.</summary>
    public bool IsOpen { get; set; }
    public bool IsDone { get; set; }
    public DateTimeOffset? Started { get; set; }

    public KeyValues Describe() => new KeyValues(capacity: 12)
        .PutUtf(Task.ID, Id).PutUtf(Task.DESC_LOC, What).PutUtf(Task.ROOM_LOC, Room).PutInt(Task.GAME_TYPE, (int)Game)
        .PutBool(Task.ENABLED, IsOpen).PutBool(Task.IS_DONE, IsDone).PutByte(Task.TASK_TYPE, (byte)Kind)
        .PutBool(Task.IS_SUB, StepIndex > 0).PutInt(Task.SUB_INDEX, StepIndex).PutInt(Task.SUB_TOTAL, Steps).PutTexts(Task.SUBTASKS, [.. Next]);
}
