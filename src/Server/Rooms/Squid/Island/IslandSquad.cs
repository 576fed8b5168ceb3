using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Squid.Island;

/// <summary>One of the two sides of the island.</summary>
public sealed class IslandSquad(PlayerRole role, IEnumerable<Contestant> members)
{
    public PlayerRole Role { get; } = role;

    /// <summary>As the rounds call it.</summary>
    public string Side => Role == PlayerRole.PUMBLE ? Player.GREEN_TEAM : Player.RED_TEAM;

    /// <summary>All who began, also those who have left.</summary>
    public IReadOnlyList<Contestant> Members { get; } = [.. members];
    public IEnumerable<Contestant> Present => Members.Where(m => !m.HasLeft);
    public List<IslandTask> Tasks { get; } = [];
    public bool IsReady => Tasks.TrueForAll(t => t.IsDone);
    public int Crowns { get; set; }

    /// <summary>Its list in the record that all share.</summary>
    public string TaskKey => Role == PlayerRole.PUMBLE ? SquidIslandData.PUMBLE_TASKS : SquidIslandData.GUARD_TASKS;

    public KeyValues Put(KeyValues island, params IEnumerable<IslandTask> tasks) => island.PutObjects(TaskKey, tasks.Select(t => t.Describe()));
}
