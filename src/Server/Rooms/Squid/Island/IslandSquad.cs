using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Squid.Island;

/// <summary>One of the two squads on the island.</summary>
public sealed class IslandSquad(PlayerRole role, IEnumerable<Contestant> members)
{
    public PlayerRole Role { get; } = role;

    /// <summary>The squad's side in rounds, red or green.</summary>
    public string Side => Role == PlayerRole.PUMBLE ? Player.GREEN_TEAM : Player.RED_TEAM;

    /// <summary>Everybody who was in the squad at the beginning, including those who have left.</summary>
    public IReadOnlyList<Contestant> Members { get; } = [.. members];
    public IEnumerable<Contestant> Present => Members.Where(m => !m.HasLeft);
    public List<IslandTask> Tasks { get; } = [];
    public bool IsReady => Tasks.TrueForAll(t => t.IsDone);
    public int Crowns { get; set; }

    /// <summary>Key of the squad's task list in the data that all players get.</summary>
    public string TaskKey => Role == PlayerRole.PUMBLE ? SquidIslandData.PUMBLE_TASKS : SquidIslandData.GUARD_TASKS;

    public KeyValues Put(KeyValues island, params IEnumerable<IslandTask> tasks) => island.PutObjects(TaskKey, tasks.Select(t => t.Describe()));
}
