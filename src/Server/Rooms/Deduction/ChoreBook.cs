using Protocol.Rooms;
using QZ_MiniTasks;

namespace Server.Rooms.Deduction;

/// <summary>The tasks of a hidden-role map. Deals them out to the players.</summary>
public sealed class ChoreBook
{
    readonly TaskBook mTexts;
    readonly ChoreRules mRules;
    readonly ChoreRules.MapTasks mMapTasks;

    public ChoreBook(GameContent content, GameMap map)
    {
        mRules = content.Rules.Read<ChoreRules>();
        mMapTasks = mRules.Maps[map.ToString()];
        mTexts = new TaskBook(content);
    }

    /// <summary>Draws the tasks for one player.</summary>
    public List<Chore> For(Random chance, int shortCount, int longCount)
    {
        var dealt = new List<Chore>();
        foreach (var task in Draw(mMapTasks.Long, longCount)) dealt.AddRange(StepsOf(task, TaskType.LONG));
        foreach (var task in Draw(mMapTasks.Short, shortCount)) dealt.AddRange(StepsOf(task, TaskType.SHORT));
        return dealt;

        // Draws at random, but prefers tasks that begin with different mini-games.
        IEnumerable<Dictionary<string, QZMiniTasks>> Draw(List<Dictionary<string, QZMiniTasks>> from, int count)
        {
            var shuffled = from.OrderBy(_ => chance.Next());
            var tasksByGame = shuffled.GroupBy(task => task.Values.First());
            // Numbers the tasks of each mini-game. All tasks with number 0 are dealt first, then all with number 1, and so on.
            var numbered = tasksByGame.SelectMany(tasks => tasks.Select((task, number) => (Task: task, Number: number)));
            return numbered.OrderBy(entry => entry.Number).Select(entry => entry.Task).Take(count);
        }
    }

    /// <summary>Makes a task of each step in a chain. Each step opens the next one.</summary>
    IEnumerable<Chore> StepsOf(Dictionary<string, QZMiniTasks> task, TaskType kind)
    {
        string[] steps = [.. task.Keys];
        for (int i = 0; i < steps.Length; i++)
        {
            string[] next = i + 1 < steps.Length ? [steps[i + 1]] : [];
            yield return Make(steps[i], i == 0 ? kind : TaskType.SUBTASK, task[steps[i]], next, stepIndex: i, steps.Length);
        }
    }

    /// <summary>Roughly the number of task steps that a player gets with these settings. A short task is one step, a long one may be several.</summary>
    public double StepsFor(GameSettings settings) => Math.Min(settings.ShortTasks, mMapTasks.Short.Count)
        + Math.Min(settings.LongTasks, mMapTasks.Long.Count) * mMapTasks.Long.Average(task => task.Count);

    public Chore Make(string id, TaskType kind, QZMiniTasks game, IReadOnlyList<string> next, int stepIndex = 0, int steps = 1)
    {
        var (room, what) = mTexts.Of(id);
        return new Chore
        {
            Id = id,
            Kind = kind,
            Game = game,
            MinSeconds = mRules.Least[game],
            What = what,
            Room = room,
            StepIndex = stepIndex,
            Steps = steps,
            Next = next,
            IsOpen = stepIndex == 0 && kind is not (TaskType.SABOTAGE or TaskType.SABOTAGE_FIX),
        };
    }
}
