using Api;
using Engine;

namespace Client.Tests;

/// <summary>Tests what the client does when the time for a task is up.</summary>
public sealed class PlayerTaskTests : IDisposable
{
    const long kNow = 1_700_000_000;
    const int kRoundTime = 3;

    /// <summary>Seconds after which the time for the task is certainly up, and the client has fetched the task again.</summary>
    const float kPastEnd = 9;

    readonly TestGame mGame = new();
    readonly TaskServer mServer = new();
    readonly PlayerTaskManager mTasks;

    public PlayerTaskTests()
    {
        Device.Network = Network.Local;
        VLSDKManager.UpdateServerTime(kNow);
        // The timer manager's endless loop starts with its first use. If that happened inside a test, it would keep the test from ending.
        _ = VelMora.Core.GameTimerManager.Instance;
        mTasks = new PlayerTaskManager(mServer);
    }

    public void Dispose() => mGame.Dispose();

    /// <param name="newEnd">End of the task when it is fetched again, in seconds after the start; null if the server no longer knows the task.</param>
    [Theory]
    [InlineData(600, true, 1)] // a new round
    [InlineData(kRoundTime, false, 0)] // still the old one
    [InlineData(null, false, 0)] // unknown by now
    public void A_task_whose_time_is_up_is_fetched_anew(int? newEnd, bool stays, int refreshCount)
    {
        List<string> refreshed = [];
        void Note(string item) => refreshed.Add(item);
        PlayerTaskManager.OnItemTaskRefreshed += Note;
        try
        {
            mServer.Type = TaskType.Rewardable;
            mServer.Ends = kNow + kRoundTime;
            TestGame.Wait(mTasks.FetchTasks(TaskType.Alltasks, clearTasks: true));
            Assert.Equal("IGS-001", mTasks.GetTaskForTaskId("clips", TaskType.Alltasks, shouldRefresh: false)?.Reward.ItemId);
            mServer.Ends = kNow + newEnd;
            App.Advance(kPastEnd);
        }
        finally
        {
            PlayerTaskManager.OnItemTaskRefreshed -= Note;
        }
        Assert.Equal(stays, mTasks.GetTaskForItemId("IGS-001", TaskType.Rewardable, shouldRefresh: false) != null);
        Assert.Equal(refreshCount, refreshed.Count);
        Assert.Equal(stays, VelMora.Core.GameTimerManager.Instance.GetTimerWithId("clips") != null);
    }

    [Fact]
    public void A_full_piggy_bank_stays_until_it_is_claimed()
    {
        mServer.Ends = kNow + kRoundTime;
        mServer.Type = TaskType.Piggybank;
        TestGame.Wait(mTasks.FetchTasks(TaskType.Alltasks, clearTasks: true));
        mServer.IsFull = true;
        App.Advance(kPastEnd);
        Assert.True(mTasks.GetTaskForTaskId("clips", TaskType.Piggybank, shouldRefresh: false)?.IsComplete);
    }

    /// <summary>A server with one task. <see cref="FetchTask"/> fails if <see cref="Ends"/> is null.</summary>
    sealed class TaskServer : IPlayerTaskService
    {
        public long? Ends { get; set; }
        public TaskType Type { get; set; }
        public bool IsFull { get; set; }

        PlayerTask Clips => new()
        {
            TaskId = "clips",
            Target = 3,
            ExpiryTime = Ends ?? 0,
            Type = Type,
            IsComplete = IsFull,
            Reward = new TaskReward { ItemId = "IGS-001" },
        };

        public Task<VLAPIResponse<List<PlayerTask>>> FetchTasks(string gameId, string playerId, TaskType taskType) =>
            Task.FromResult(new VLAPIResponse<List<PlayerTask>>(ErrorCode.Success, message: "", [Clips]));

        public Task<VLAPIResponse<List<PlayerTask>>> UpdateTasks(string gameId, string playerId, IEnumerable<PlayerTaskUpdate> taskUpdates) =>
            throw new NotSupportedException();

        public Task<VLAPIResponse<PlayerTask>> FetchTask(string gameId, string playerId, string taskId)
        {
            if (Ends == null) return Task.FromResult(new VLAPIResponse<PlayerTask>(ErrorCode.PlayerTaskNotFound, message: ""));
            return Task.FromResult(new VLAPIResponse<PlayerTask>(ErrorCode.Success, message: "", Clips));
        }
    }
}
