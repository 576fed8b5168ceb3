using Maps;
using Protocol.Rooms;

namespace Client;

/// <summary>Plays my character by itself: does his tasks or hunts, reports what he finds, and votes.</summary>
public sealed class MatchAutopilot : Component
{
    const float kThinks = 0.5f, kNearCorner = 0.25f, kWorks = 5, kStops = 1.2f;

    readonly List<Vector2> mWay = [];
    PlayerController mFigure = null!;
    string mAtWork = "";
    HiddenScript? mLooksInto;
    Vector2 mStood;
    double mUntil;
    float mThinksIn;
    bool mHasVoted, mHolds;

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();

    /// <summary>All but the devils, as far as I know where they are.</summary>
    IEnumerable<PlayerController> Others =>
        MatchPeople.All.Where(other => other != mFigure && other is { IsGhoat: false, IsFarOff: false, Player.IsDevil: false });

    public static bool Switch(bool on)
    {
        if (Game.GetMyClassicFigure() is not PlayerController figure) return false;
        figure.Node.Get<MatchAutopilot>()?.Destroy();
        if (on) figure.Node.Add<MatchAutopilot>();
        return true;
    }

    protected override void OnCreated()
    {
        mFigure = Node.Get<PlayerController>()!;
        mFigure.Guide = Steer;
    }

    protected override void OnDestroyed() => mFigure.Guide = null;

    protected override void OnFrame()
    {
        mThinksIn -= Clock.Delta;
        if (mThinksIn > 0 || Me is not { } me || Game.GameData.Game is not { } room) return;
        mThinksIn = kThinks;
        // A door may be shut by now.
        if (Vector2.Distance(mStood, Node.WorldPosition) < kNearCorner) mWay.Clear();
        mStood = Node.WorldPosition;
        if (room.GameStatus != GameStatus.MEETING_VOTING) mHasVoted = false;
        else Vote(me);
        if (room.GameStatus != GameStatus.IN_PROGRESS || ButtonManager.Instance is not { } buttons) return;
        if (MazeManagerScript.IsMine)
        {
            if (Scenes.Find<MazeManagerScript>()?.mazeScript is { } maze) Go([maze.Finish.Middle], maze);
            return;
        }
        buttons.ReportButtonOnTap();
        if (me is { IsDevil: true, IsAlive: true })
        {
            buttons.KillButtonOnTap();
            var prey = Others.Where(other => other.pCurrPlayerState is not PlayerState.HideIn).ToList();
            if (Game.Mode == GameMode.HIDE_N_SEEK && (prey.Count == 0 || mLooksInto != null)) LookInto();
            else if (prey.Count > 0) Go(prey.Select(other => other.Node.WorldPosition));
            else if (mWay.Count == 0) Stroll();
        }
        else
        {
            Work();
        }
    }

    /// <summary>One place after the other.</summary>
    void LookInto()
    {
        if (HiddenManager.Instance is not { CurrentStatus: HIDDEN_STATUS.NONE } hides) return;
        mLooksInto ??= hides.Places[App.Random.Next(hides.Places.Count)];
        if (mLooksInto.Thing.ReachFrom(Node.WorldPosition) > kStops)
        {
            Go([mLooksInto.trExitLocation]);
            return;
        }
        hides.Use(mLooksInto);
        mLooksInto = null;
    }

    void Work()
    {
        if (mAtWork.Length > 0)
        {
            if (Clock.Now < mUntil) return;
            Game.SFS.CompleteTask(mAtWork);
            mAtWork = "";
        }
        if (mHolds && Game.GameData.GetActiveSabotageId() is null) Hold("", false);
        if (mHolds) return;
        var open = ActionableObjectManager.gameTaskList.Where(thing => thing.buttonType is ButtonType.USE or ButtonType.SABOTAGE && thing.IsFor(Me!)).ToList();
        if (open.FindAll(thing => thing.buttonType == ButtonType.SABOTAGE) is { Count: > 0 } repairs) open = repairs;
        if (open.Find(thing => thing.ReachFrom(Node.WorldPosition) < kStops) is { } here)
        {
            mWay.Clear();
            if (Game.Mischief is { Spots: > 1 } broken && broken.Fixes.ContainsKey(here.sTaskId))
            {
                Hold(here.sLocationId, true);
                return;
            }
            (mAtWork, mUntil) = (here.sTaskId, Clock.Now + kWorks);
            Game.SFS.StartTask(mAtWork);
            return;
        }
        if (open.Count > 0) Go(open.Select(thing => thing.Node.WorldPosition));
        else if (mWay.Count == 0) SeeFriends();
    }

    /// <summary>Whose own work is done looks after one friend after the other, caught or free; who stood still would be sent home.</summary>
    void SeeFriends()
    {
        var friends = Others.ToList();
        if (friends.Count > 0) Go([friends[App.Random.Next(friends.Count)].Node.WorldPosition]);
        else Stroll();
    }

    /// <summary>Nobody is near: to some other corner of the house.</summary>
    void Stroll()
    {
        var things = ActionableObjectManager.gameTaskList;
        if (things.Count > 0) Go([things[App.Random.Next(things.Count)].Node.WorldPosition]);
    }

    /// <summary>Such a repair takes two, at two places.</summary>
    void Hold(string place, bool isHeld)
    {
        mHolds = isHeld;
        Game.SFS.RelayHellsGateData(place, isHeld);
    }

    void Vote(Player me)
    {
        if (mHasVoted || me.IsDead) return;
        mHasVoted = true;
        Game.SFS.SkipVote();
    }

    void Go(IEnumerable<Vector2> places, MapLayout? map = null)
    {
        var here = Node.WorldPosition;
        if (places.OrderBy(place => Vector2.DistanceSquared(place, here)).Cast<Vector2?>().FirstOrDefault() is not { } goal) return;
        if ((map ?? MapThings.Layout)?.Walk.Find(here, goal, mWay) is null or PathKind.None) mWay.Clear();
        else mWay.RemoveAt(0);
    }

    Vector2 Steer()
    {
        while (mWay.Count > 0 && Vector2.Distance(mWay[0], Node.WorldPosition) < kNearCorner) mWay.RemoveAt(0);
        return mWay.Count == 0 ? default : mWay[0] - Node.WorldPosition;
    }
}
