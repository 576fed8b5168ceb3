using Protocol.Rooms;

namespace Server.Rooms.Deduction;

/// <summary>The tasks that the hidden-role maps have, and how they are dealt out.</summary>
public sealed class ChoreBook
{
    readonly Dictionary<string, int> mGames = [];
    readonly TaskBook mTexts;
    readonly Deal mDeal;

    public ChoreBook(GameContent content, GameMap map)
    {
        var table = content.Rules.Read<Table>();
        mDeal = table.Dealt[map.ToString()];
        foreach (var (game, ids) in table.Games)
            foreach (string id in ids) mGames[id] = int.Parse(game, System.Globalization.CultureInfo.InvariantCulture);
        mTexts = new TaskBook(content);
    }

    /// <summary>What one player gets to do.</summary>
    public List<Chore> For(Random chance, int shortOnes, int longOnes)
    {
        var dealt = new List<Chore>();
        foreach (string id in Draw(mDeal.Long, longOnes))
        {
            List<string> steps = mDeal.Chains.GetValueOrDefault(id) ?? [id];
            for (int i = 0; i < steps.Count; i++)
                dealt.Add(Make(steps[i], i == 0 ? TaskType.LONG : TaskType.SUBTASK, steps[(i + 1)..Math.Min(i + 2, steps.Count)], i, steps.Count));
        }
        foreach (string id in Draw(mDeal.Short, shortOnes)) dealt.Add(Make(id, TaskType.SHORT, []));
        return dealt;

        IEnumerable<string> Draw(List<string> from, int count) => from.OrderBy(_ => chance.Next()).Take(count);
    }

    /// <summary>How much that is on average: a chain counts with all its steps.</summary>
    public double StepsFor(GameSettings settings) => Math.Min(settings.ShortTasks, mDeal.Short.Count)
        + Math.Min(settings.LongTasks, mDeal.Long.Count) * mDeal.Long.Average(id => mDeal.Chains.GetValueOrDefault(id)?.Count ?? 1);

    public Chore Make(string id, TaskType kind, IReadOnlyList<string> next, int before = 0, int steps = 1)
    {
        var (room, what) = mTexts.Of(id);
        return new Chore
        {
            Id = id,
            Kind = kind,
            Game = mGames.GetValueOrDefault(id),
            What = what,
            Room = room,
            Before = before,
            Steps = steps,
            Next = next,
            IsOpen = before == 0 && kind is not (TaskType.SABOTAGE or TaskType.SABOTAGE_FIX),
        };
    }

    /// <param name="Dealt">By the name of the map.</param>
    /// <param name="Games">Ids of tasks by the number of their little game.</param>
    [Table("chores")]
    sealed record Table(Dictionary<string, Deal> Dealt, Dictionary<string, List<string>> Games);

    /// <summary>A chain is one task in several steps.</summary>
    sealed record Deal(List<string> Short, List<string> Long, Dictionary<string, List<string>> Chains);
}
