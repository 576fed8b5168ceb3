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
        if (room.GameStatus == GameStatus.MEETING_VOTING) Vote(me);
        else mHasVoted = false;
        if (room.GameStatus != GameStatus.IN_PROGRESS || ButtonManager.Instance is not { } buttons) return;
        if (MazeManagerScript.IsInRace)
        {
            RunToFinish();
            return;
        }
        // Does nothing while there is no body in reach.
        buttons.ReportButtonOnTap();
        if (me is { IsDevil: true, IsAlive: true }) HuntPlayers(buttons);
        else Work();
    }

    void RunToFinish()
    {
        if (Scenes.Find<MazeManagerScript>()?.mazeScript is { } maze) Go([maze.Finish.Middle], maze);
    }

    /// <summary>Kills a victim in reach, or walks to the nearest one. If all players are hiding from a seeker, searches a hiding place.</summary>
    void HuntPlayers(ButtonManager buttons)
    {
        // Does nothing while there is no victim in reach.
        buttons.KillButtonOnTap();
        var prey = Others.Where(other => other.pCurrPlayerState is not PlayerState.HideIn).ToList();
        bool wantsToSearch = prey.Count == 0 || mSearchedPlace != null;
        if (Game.Mode == GameMode.HIDE_N_SEEK && wantsToSearch) SearchPlace();
        else if (prey.Count > 0) Go(prey.Select(other => other.Node.WorldPosition));
        else if (mPath.Count == 0) Stroll();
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

    /// <summary>Finishes the task that was begun, then begins the next one or walks to it.</summary>
    void Work()
    {
        if (mTaskId.Length > 0)
        {
            if (Clock.Now < mTaskEnd) return;
            Game.SFS.CompleteTask(mTaskId);
            mTaskId = "";
        }
        if (mIsHolding)
        {
            bool isRepaired = Game.GameData.GetActiveSabotageId() is null;
            if (!isRepaired) return;
            Hold(place: "", isHeld: false);
        }
        var tasks = FindTasks();
        if (tasks.Find(thing => thing.ReachFrom(Node.WorldPosition) < kUseDistance) is { } here) BeginTask(here);
        else if (tasks.Count > 0) Go(tasks.Select(thing => thing.Node.WorldPosition));
        else if (mPath.Count == 0) VisitFriend();
    }

    /// <summary>Returns where the player can repair a sabotage. If there is nothing to repair, returns where they have a task.</summary>
    static List<ActionableObject> FindTasks()
    {
        var open = ActionableObjectManager.gameTaskList
            .Where(thing => (thing.buttonType is ButtonType.USE or ButtonType.SABOTAGE) && thing.IsFor(Me!)).ToList();
        var repairs = open.FindAll(thing => thing.buttonType == ButtonType.SABOTAGE);
        return repairs.Count > 0 ? repairs : open;
    }

    /// <summary>
    /// Stops at a task and begins it. If the task is one spot of a sabotage that several players have to fix together, starts holding that spot.
    /// </summary>
    void BeginTask(ActionableObject here)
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
        List<Vector2> goals = [.. places];
        if (goals.Count == 0) return;
        var nearest = goals.MinBy(place => Vector2.DistanceSquared(place, here));
        mPath.Clear();
        if ((map ?? MapThings.Layout) is not { } layout) return;
        // Writes the path into mPath, beginning where the figure stands.
        var kind = layout.Walk.Find(here, nearest, mPath);
        if (kind != PathKind.None) mPath.RemoveAt(0);
    }

    Vector2 Steer()
    {
        while (mPath.Count > 0 && Vector2.Distance(mPath[0], Node.WorldPosition) < kCornerDistance) mPath.RemoveAt(0);
        return mPath.Count == 0 ? default : mPath[0] - Node.WorldPosition;
    }
}
