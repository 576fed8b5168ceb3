using Maps;
using Protocol.Rooms;

namespace Client;

/// <summary>The part of the autopilot that plays on the island: does the tasks, collects items, presses the buzzer and votes.</summary>
sealed class IslandWalker
{
    const float kCornerDistance = 0.15f, kUseDistance = 1.4f, kTaskTime = 14, kThinkInterval = 0.5f;

    /// <summary>The player stands this far below an object to use it.</summary>
    static readonly Vector2 sStandingOffset = new(0, 0.6f);

    readonly List<Vector2> mPath = [];
    SRPlayerController? mFigure;
    string mTaskId = "";
    double mTaskEnd, mNextThink;

    static GameManager Game => GameManager.GetInstance();

    public void Stop() => mFigure?.Guide = null;

    public void Go(Game room)
    {
        if (Game.GetMySRPlayerController() is not { } me) return;
        mFigure = me;
        me.Guide ??= Steer;
        if (Clock.Now < mNextThink) return;
        mNextThink = Clock.Now + kThinkInterval;
        if (room.GameStatus == GameStatus.MEETING_VOTING) UIManager.Instance.GetScreen<SquadVotingScreen>(ScreenId.SquadVotingScreenId)?.VoteAutomatically();
        if (room.GameStatus == GameStatus.IN_ISLAND && room.SquidIslandData is { } island) Work(island, me.Node.WorldPosition);
        else
        {
            mTaskId = "";
            mPath.Clear();
        }
    }

    void Work(SquidIslandData island, Vector2 here)
    {
        if (mTaskId.Length > 0)
        {
            if (!IsOpen(mTaskId, island))
            {
                // The room has confirmed the task, or another player has done it.
                mTaskId = "";
                return;
            }
            if (Clock.Now < mTaskEnd) return;
            // Until the room confirms the task, it still counts as open, and is begun again below.
            Game.SFS.CompleteTask(mTaskId);
            mTaskId = "";
        }
        var wanted = ActionableObjectManager.gameTaskList.FindAll(thing => IsWanted(thing, island));
        if (wanted.Find(thing => thing.ReachFrom(here) < kUseDistance) is { } near)
        {
            mPath.Clear();
            Use(near.sTaskId);
            return;
        }
        var places = wanted.ConvertAll(thing => thing.Node.WorldPosition - sStandingOffset);
        places.AddRange(WantedItems(island).Select(item => SILSpawnPositionScript.GetMapItemPosByLocationId(item.LocationId)));
        if (places.Count == 0) return;
        var goal = places.MinBy(place => Vector2.DistanceSquared(place, here));
        var found = MapThings.Layout?.Walk.Find(here, goal, mPath);
        bool isReachable = found is not (null or PathKind.None);
        // The first corner is the player's own position.
        if (isReachable) mPath.RemoveAt(0);
        else mPath.Clear();
    }

    /// <summary>The items that the squad still has to collect for its task.</summary>
    static IEnumerable<MapItem> WantedItems(SquidIslandData island)
    {
        if (island.MyTasks.Find(task => task.ItemType != MapItemType.NONE && !task.IsDone) is not { } collect) return [];
        return (island.Items ?? []).Where(item => !item.Collected && item.ItemType == collect.ItemType);
    }

    /// <summary>Whether the squad still has to do a task.</summary>
    static bool IsOpen(string taskId, SquidIslandData island) => island.MyTasks.Exists(task => task.Id == taskId && !task.IsDone);

    /// <summary>Whether the object belongs to an open task or, once all are done, is the buzzer.</summary>
    static bool IsWanted(ActionableObject thing, SquidIslandData island)
    {
        if (island.IsMySquadReady) return thing.sTaskId == TaskRoomData.kBell;
        return thing.buttonType == ButtonType.USE && IsOpen(thing.sTaskId, island);
    }

    void Use(string taskId)
    {
        if (taskId == TaskRoomData.kBell)
        {
            Game.SFS.CallEmergencyMeeting();
            return;
        }
        mTaskId = taskId;
        mTaskEnd = Clock.Now + kTaskTime;
        Game.SFS.StartTask(taskId);
    }

    Vector2 Steer()
    {
        var here = mFigure!.Node.WorldPosition;
        while (mPath.Count > 0 && Vector2.Distance(mPath[0], here) < kCornerDistance) mPath.RemoveAt(0);
        return mPath.Count == 0 ? default : mPath[0] - here;
    }
}
