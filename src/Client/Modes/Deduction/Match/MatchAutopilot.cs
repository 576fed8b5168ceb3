using Maps;
using Protocol.Rooms;

namespace Client;

/// <summary>Plays for the local player: does tasks or hunts, reports bodies, and skips the votes.</summary>
public sealed class MatchAutopilot : Component
{
    const float kThinkInterval = 0.5f, kCornerDistance = 0.25f, kStuckDistance = 0.25f, kTaskTime = 5, kUseDistance = 1.2f;

    readonly List<Vector2> mPath = [];
    PlayerController mFigure = null!;
    string mTaskId = "";
    HiddenScript? mSearchedPlace;
    Vector2 mLastPosition;
    double mTaskEnd;
    float mThinkDelay;
    bool mHasVoted, mIsHolding;

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();

    /// <summary>The players whom the autopilot could catch or visit: alive, no devils, and at a known position.</summary>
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
        mThinkDelay -= Clock.Delta;
        if (mThinkDelay > 0 || Me is not { } me || Game.GameData.Game is not { } room) return;
        mThinkDelay = kThinkInterval;
        // If the figure has hardly moved, a door may have been shut in its way.
        if (Vector2.Distance(mLastPosition, Node.WorldPosition) < kStuckDistance) mPath.Clear();
        mLastPosition = Node.WorldPosition;
        if (room.GameStatus != GameStatus.MEETING_VOTING) mHasVoted = false;
        else Vote(me);
        if (room.GameStatus != GameStatus.IN_PROGRESS || ButtonManager.Instance is not { } buttons) return;
        if (MazeManagerScript.IsInRace)
        {
            if (Scenes.Find<MazeManagerScript>()?.mazeScript is { } maze) Go([maze.Finish.Middle], maze);
            return;
        }
        // The buttons do nothing while there is no body or victim in reach.
        buttons.ReportButtonOnTap();
        if (me is { IsDevil: true, IsAlive: true })
        {
            buttons.KillButtonOnTap();
            var prey = Others.Where(other => other.pCurrPlayerState is not PlayerState.HideIn).ToList();
            bool wantsToSearch = prey.Count == 0 || mSearchedPlace != null;
            if (Game.Mode == GameMode.HIDE_N_SEEK && wantsToSearch) SearchPlace();
            else if (prey.Count > 0) Go(prey.Select(other => other.Node.WorldPosition));
            else if (mPath.Count == 0) Stroll();
        }
        else
        {
            Work();
        }
    }

    /// <summary>Walks to a random hiding place and searches it.</summary>
    void SearchPlace()
    {
        if (HiddenManager.Instance is not { CurrentStatus: HIDDEN_STATUS.NONE } hides) return;
        mSearchedPlace ??= hides.Places[App.Random.Next(hides.Places.Count)];
        if (mSearchedPlace.Thing.ReachFrom(Node.WorldPosition) > kUseDistance)
        {
            Go([mSearchedPlace.trExitLocation]);
            return;
        }
        hides.Use(mSearchedPlace);
        mSearchedPlace = null;
    }

    void Work()
    {
        if (mTaskId.Length > 0)
        {
            if (Clock.Now < mTaskEnd) return;
            Game.SFS.CompleteTask(mTaskId);
            mTaskId = "";
        }
        if (mIsHolding && Game.GameData.GetActiveSabotageId() is null) Hold(place: "", isHeld: false);
        if (mIsHolding) return;
        var open = ActionableObjectManager.gameTaskList
            .Where(thing => (thing.buttonType is ButtonType.USE or ButtonType.SABOTAGE) && thing.IsFor(Me!)).ToList();
        var repairs = open.FindAll(thing => thing.buttonType == ButtonType.SABOTAGE);
        if (repairs.Count > 0) open = repairs;
        if (open.Find(thing => thing.ReachFrom(Node.WorldPosition) < kUseDistance) is { } here)
        {
            mPath.Clear();
            bool isForSeveralPlayers = Game.Mischief is { Spots: > 1 } sabotage && sabotage.Fixes.ContainsKey(here.sTaskId);
            if (isForSeveralPlayers)
            {
                Hold(here.sLocationId, isHeld: true);
                return;
            }
            mTaskId = here.sTaskId;
            mTaskEnd = Clock.Now + kTaskTime;
            Game.SFS.StartTask(mTaskId);
            return;
        }
        if (open.Count > 0) Go(open.Select(thing => thing.Node.WorldPosition));
        else if (mPath.Count == 0) VisitFriend();
    }

    /// <summary>Walks to another player when there are no tasks left. Standing still would count as being idle.</summary>
    void VisitFriend()
    {
        var friends = Others.ToList();
        if (friends.Count > 0) Go([friends[App.Random.Next(friends.Count)].Node.WorldPosition]);
        else Stroll();
    }

    /// <summary>Walks to a random object of the map.</summary>
    void Stroll()
    {
        var things = ActionableObjectManager.gameTaskList;
        if (things.Count > 0) Go([things[App.Random.Next(things.Count)].Node.WorldPosition]);
    }

    /// <summary>Starts or stops holding one spot of a sabotage that several players have to fix together.</summary>
    void Hold(string place, bool isHeld)
    {
        mIsHolding = isHeld;
        Game.SFS.RelayHellsGateData(place, isHeld);
    }

    void Vote(Player me)
    {
        if (mHasVoted || me.IsDead) return;
        mHasVoted = true;
        Game.SFS.SkipVote();
    }

    /// <summary>Walks to the nearest of the places.</summary>
    void Go(IEnumerable<Vector2> places, MapLayout? map = null)
    {
        var here = Node.WorldPosition;
        List<Vector2> nearestFirst = [.. places.OrderBy(place => Vector2.DistanceSquared(place, here))];
        if (nearestFirst.Count == 0) return;
        map ??= MapThings.Layout;
        var found = map?.Walk.Find(here, nearestFirst[0], mPath);
        if (found is null or PathKind.None) mPath.Clear();
        // The path begins where the figure stands.
        else mPath.RemoveAt(0);
    }

    Vector2 Steer()
    {
        while (mPath.Count > 0 && Vector2.Distance(mPath[0], Node.WorldPosition) < kCornerDistance) mPath.RemoveAt(0);
        return mPath.Count == 0 ? default : mPath[0] - Node.WorldPosition;
    }
}
