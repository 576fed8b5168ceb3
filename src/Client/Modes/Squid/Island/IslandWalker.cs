using Maps;
using Protocol.Rooms;

namespace Client;

/// <summary>Walks my figure over the island: to the nearest task, past what lies about, to the buzzer; and votes.</summary>
sealed class IslandWalker
{
    const float kNearCorner = 0.15f, kStops = 1.4f, kWorks = 14, kThinks = 0.5f;

    readonly List<Vector2> mWay = [];
    SRPlayerController? mFigure;
    string mAtWork = "";
    double mUntil, mThinksAt;

    static GameManager Game => GameManager.GetInstance();

    public void Stop() => mFigure?.Guide = null;

    public void Go(Game room)
    {
        if (Game.GetMySRPlayerController() is not { } me) return;
        mFigure = me;
        me.Guide ??= Steer;
        if (Clock.Now < mThinksAt) return;
        mThinksAt = Clock.Now + kThinks;
        if (room.GameStatus == GameStatus.MEETING_VOTING) UIManager.Instance.GetScreen<SquadVotingScreen>(ScreenId.SquadVotingScreenId)?.VoteForMe();
        if (room.GameStatus == GameStatus.IN_ISLAND && room.SquidIslandData is { } island) Work(island, me.Node.WorldPosition);
        else
        {
            mAtWork = "";
            mWay.Clear();
        }
    }

    void Work(SquidIslandData island, Vector2 here)
    {
        if (mAtWork.Length > 0)
        {
            if (!island.MyTasks.Exists(task => task.Id == mAtWork && !task.IsDone)) mAtWork = "";
            if (mAtWork.Length == 0 || Clock.Now < mUntil) return;
            Game.SFS.CompleteTask(mAtWork);
            mAtWork = "";
        }
        var open = ActionableObjectManager.gameTaskList.FindAll(thing => island.IsMySquadReady ? thing.sTaskId == TaskRoomData.kBell
            : thing.buttonType == ButtonType.USE && island.MyTasks.Exists(task => !task.IsDone && task.Id == thing.sTaskId));
        if (open.Find(thing => thing.ReachFrom(here) < kStops) is { } near)
        {
            mWay.Clear();
            if (near.sTaskId == TaskRoomData.kBell)
            {
                Game.SFS.CallEmergencyMeeting();
                return;
            }
            (mAtWork, mUntil) = (near.sTaskId, Clock.Now + kWorks);
            Game.SFS.StartTask(mAtWork);
            return;
        }
        var places = open.Select(thing => thing.Node.WorldPosition - new Vector2(0, 0.6f)).ToList();
        if (island.MyTasks.Find(task => task.ItemType != MapItemType.NONE && !task.IsDone) is { } collect)
            places.AddRange((island.Items ?? []).Where(item => !item.Collected && item.ItemType == collect.ItemType)
                .Select(item => SILSpawnPositionScript.GetMapItemPosByLocationId(item.LocationId)));
        if (places.Count == 0) return;
        var goal = places.MinBy(place => Vector2.DistanceSquared(place, here));
        if (MapThings.Layout?.Walk.Find(here, goal, mWay) is null or PathKind.None) mWay.Clear();
        else mWay.RemoveAt(0);
    }

    Vector2 Steer()
    {
        var here = mFigure!.Node.WorldPosition;
        while (mWay.Count > 0 && Vector2.Distance(mWay[0], here) < kNearCorner) mWay.RemoveAt(0);
        return mWay.Count == 0 ? default : mWay[0] - here;
    }
}
