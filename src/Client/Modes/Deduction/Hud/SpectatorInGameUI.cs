using Protocol.Rooms;

namespace Client;

/// <summary>Lets a spectator choose a player to follow.</summary>
public sealed class SpectatorInGameUI : Component
{
    [Field] Node mSpectatorContainer = null!, mSign = null!;
    [Field] Label txtSpectating = null!, txtSpectedPlayerName = null!;
    [Field] Button btnPrevPlayer = null!, btnNextPlayer = null!, btnUnFollow = null!;

    int iPlayerIndex;

    public static SpectatorInGameUI? Instance { get; private set; }

    public bool isFollow { get; private set; }
    public Player? followPlayer { get; private set; }

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated()
    {
        Instance = this;
        btnPrevPlayer.Tapped += PrevPlayerButtonOnTap;
        btnNextPlayer.Tapped += NextPlayerButtonOnTap;
        btnUnFollow.Tapped += UnFollowButtonOnTap;
    }

    protected override void OnEnabled() => Game.RaiseEvent += ListenToEvents;

    protected override void OnDisabled() => Game.RaiseEvent -= ListenToEvents;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFirstFrame()
    {
        txtSpectating.Text = QZ_UI_Screen_Strings.SPECTATING;
        Follow(false);
    }

    static bool IsWatching => Game.GameData.GetMyPlayer() is { IsSpectator: true };

    protected override void OnFrame() => mSpectatorContainer.Active = IsWatching && Game.PlayerCanvasMode == PlayerCanvasMode.eInGameMap;

    /// <summary>
    /// Returns the selected player from the list of living players; null if nobody is alive. A selection beyond one end of the list moves to the other end.
    /// </summary>
    public Player? GetFollowPlayer()
    {
        var alive = Game.GameData.Game?.Players.FindAll(player => player is { IsAlive: true, IsSpectator: false }) ?? [];
        if (alive.Count == 0) return null;
        WrapSelection(alive.Count);
        return alive[iPlayerIndex];
    }

    /// <summary>Moves a selection beyond one end of the list to the other end.</summary>
    void WrapSelection(int count)
    {
        iPlayerIndex %= count;
        // The remainder of a negative number is negative.
        if (iPlayerIndex < 0) iPlayerIndex += count;
    }

    /// <summary>Follows the selected player, and shows their name.</summary>
    public void UpdateFollowPlayerName()
    {
        followPlayer = GetFollowPlayer();
        if (followPlayer != null) txtSpectedPlayerName.Text = ClassicLooks.NameOf(followPlayer, limit: 16);
    }

    public void PrevPlayerButtonOnTap() => Step(-1);
    public void NextPlayerButtonOnTap() => Step(1);
    public void UnFollowButtonOnTap() => Follow(!isFollow);

    void Step(int by)
    {
        iPlayerIndex += by;
        UpdateFollowPlayerName();
    }

    void Follow(bool value)
    {
        isFollow = value;
        btnUnFollow.Text = ScriptLocalization.Get(value ? "UN_FOLLOW" : "FOLLOW");
        btnUnFollow.Style = value ? "danger" : "good";
        btnPrevPlayer.Node.Active = btnNextPlayer.Node.Active = mSign.Active = value;
        if (value) UpdateFollowPlayerName();
        else
        {
            followPlayer = null;
            Game.GetMyClassicFigure()?.ResetJoysticks();
        }
    }

    void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        if (!IsWatching) return;
        var room = Game.GameData.Game;
        switch (gameEvent)
        {
            case PlayerKilledEvent killed: MazeEjectAndFollowPlayerSame(killed.VictimId); break;
            case PlayerLeftEvent left: MazeEjectAndFollowPlayerSame(left.Id); break;
            case GameStatusUpdatedEvent when room is { GameStatus: GameStatus.MEETING_EJECTION, Ejected: { } ejected }:
                MazeEjectAndFollowPlayerSame(ejected);
                break;
            // In cops and robbers the others play on during a maze.
            case MazeStateUpdatedEvent when Game.Mode == GameMode.MURDER_MYSTERY && room?.MazeState is { } maze: OnMysteryMaze(maze); break;
        }
    }

    void OnMysteryMaze(MazeState maze)
    {
        // During the race there is nothing else to see.
        if (maze.MazeStatus == MazeStatus.IN_MAZE) FollowIntoMaze(maze);
        // The last player in the maze has just been ejected.
        if (maze.MazeStatus == MazeStatus.IN_COOLDOWN) MazeEjectAndFollowPlayerSame(maze.PlayerId);
    }

    /// <summary>Follows the selected player, if that player is in the maze and the spectator doesn't follow anybody yet.</summary>
    void FollowIntoMaze(MazeState maze)
    {
        if (!isFollow && maze.Has(GetFollowPlayer()?.Id)) Follow(true);
    }

    /// <summary>Stops following a player who is out of the match.</summary>
    void MazeEjectAndFollowPlayerSame(string playerId)
    {
        if (isFollow && playerId == followPlayer?.Id) Follow(false);
    }
}
