/*
 * Keeps the island's shared state and updates it in place from partial messages. WithSFS first
 * clears the task lists that a message names as deleted, then applies the rest. Items and tasks
 * are merged by id into the existing lists, while the two game lists are rebuilt whole. Whatever a
 * message leaves out keeps its last value, so the same instance must receive the messages in
 * order.
 */
using Task = Protocol.Rooms.Classic.Task;

namespace Protocol.Rooms;

/// <summary>The state that all players on the island share: items, tasks and the vote for the next game.</summary>
public sealed class SquidIslandData
{
    public const string DEL_KEYS = "_del";
    public const string ITEMS = "its";
    public const string PUMBLE_TASKS = "stks";
    public const string GUARD_TASKS = "gtks";
    public const string GAMES_FOR_VOTE = "gfv";
    public const string VOTEBY = "vb";
    public const string PLAYED_GAMES = "pg";
    public const string MAX_ROUNDS = "pgbf";

    public List<MapItem>? Items { get; set; }
    public List<Task>? PumbleTasks { get; set; }
    public List<Task>? GuardTasks { get; set; }
    public List<SquidIslandGameData>? GamesForVote { get; set; }
    public PlayerRole VoteBy { get; set; }
    public List<SquidIslandGameData>? PlayedGames { get; set; }
    public int MaxRounds { get; set; }

    public SquidIslandData WithSFS(KeyValues sfsObj)
    {
        // Must run before the merges: if a message both deletes and resends "stks", the old tasks
        // go and the new ones stay. Only the two task lists can be deleted this way; other names
        // are ignored.
        foreach (string deleted in sfsObj.GetTexts(DEL_KEYS) ?? [])
        {
            if (deleted == PUMBLE_TASKS) PumbleTasks = null;
            if (deleted == GUARD_TASKS) GuardTasks = null;
        }
        if (sfsObj.GetObjects(ITEMS) is { } items)
            KeyedMerge.Into(Items ??= [], items, keyOf: o => o.GetInt(MapItem.LOCATION_ID), idOf: item => item.LocationId, merge: (item, o) => item.WithSFS(o));
        if (sfsObj.GetObjects(PUMBLE_TASKS) is { } tasks) Task.Merge(PumbleTasks ??= [], tasks);
        if (sfsObj.GetObjects(GUARD_TASKS) is { } guardTasks) Task.Merge(GuardTasks ??= [], guardTasks);
        if (sfsObj.GetObjects(GAMES_FOR_VOTE) is { } offered) GamesForVote = Games(offered);
        if (sfsObj.GetObjects(PLAYED_GAMES) is { } played) PlayedGames = Games(played);
        if (sfsObj.Has(VOTEBY)) VoteBy = (PlayerRole)sfsObj.GetByte(VOTEBY);
        if (sfsObj.Has(MAX_ROUNDS)) MaxRounds = sfsObj.GetInt(MAX_ROUNDS);
        return this;
    }

    /// <summary>
    /// Builds new entries each time, so votes from an earlier message don't linger.
    /// </summary>
    static List<SquidIslandGameData> Games(KeyValues[] games) => [.. games.Select(o => new SquidIslandGameData().WithSFS(o))];
}
