using System.Collections.Concurrent;

namespace Server.Rooms;

/// <summary>
/// The one thread on which all rooms live. Messages are handled in the order in which they came,
/// and between them time passes in steps, so no room ever needs a lock.
/// </summary>
public sealed class RoomLoop(RoomWorld world)
{
    /// <summary>Length of a step of game time.</summary>
    public static readonly TimeSpan Step = TimeSpan.FromMilliseconds(50);

    readonly BlockingCollection<Action> mPosted = new(new ConcurrentQueue<Action>());
    Thread? mThread;

    public void Start(Action step)
    {
        mThread = new Thread(() => Run(step)) { IsBackground = true, Name = "Rooms" };
        mThread.Start();
    }

    public void Stop()
    {
        mPosted.CompleteAdding();
        mThread?.Join(TimeSpan.FromSeconds(2));
    }

    public void Post(Action action)
    {
        try
        {
            mPosted.Add(action);
        }
        catch (InvalidOperationException)
        {
            // The server has closed; nobody is left to care.
        }
    }

    /// <summary>Runs on the rooms' thread and answers elsewhere.</summary>
    public Task<T> AskAsync<T>(Func<T> question)
    {
        var answer = new TaskCompletionSource<T>(TaskCreationOptions.RunContinuationsAsynchronously);
        Post(() =>
        {
            try
            {
                answer.SetResult(question());
            }
            catch (Exception e)
            {
                answer.SetException(e);
            }
        });
        return answer.Task;
    }

    /// <summary>Waits for an answer from elsewhere and goes on with it on the rooms' thread.</summary>
    public async void Await<T>(Task<T> task, Action<T> then, Action? otherwise = null)
    {
        try
        {
            T result = await task.ConfigureAwait(false);
            Post(() => then(result));
        }
        catch (Exception e)
        {
            Console.Error.WriteLine("Rooms: accounts did not answer: " + e.Message);
            if (otherwise is not null) Post(otherwise);
        }
    }

    /// <summary>Lets something go on elsewhere of which nothing here depends.</summary>
    public void Run(Task task) => Await(Finish(task), _ => { });

    static async Task<bool> Finish(Task task)
    {
        await task.ConfigureAwait(false);
        return true;
    }

    void Run(Action step)
    {
        DateTimeOffset next = world.Now;
        while (!mPosted.IsCompleted)
        {
            TimeSpan wait = (next - world.Now) / world.Clock.Speed;
            if (wait > TimeSpan.Zero && mPosted.TryTake(out Action? action, wait)) Guarded(action);
            // However many messages wait, time goes on.
            if (world.Now < next) continue;
            for (int waiting = mPosted.Count; waiting > 0 && mPosted.TryTake(out Action? posted); waiting--) Guarded(posted);
            Guarded(step);
            next = world.Now - next > TimeSpan.FromSeconds(1) ? world.Now + Step : next + Step;
        }
    }

    static void Guarded(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            // One faulty message or room must not stop the others.
            Console.Error.WriteLine("Rooms: " + e);
        }
    }
}
