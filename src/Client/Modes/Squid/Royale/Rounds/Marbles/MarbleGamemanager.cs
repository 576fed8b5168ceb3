using System.Collections;
using Maps;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>
/// The marbles round. Two players throw at a flag in turns, and the room decides whose marble is nearer. Players whose duel is over watch another pair.
/// </summary>
public sealed class MarbleGamemanager : SquidRound
{
    /// <summary>After a duel, both players are shown among the others this many seconds before the loser is eliminated.</summary>
    const float kJoinBeforeDeath = 0.1f;

    /// <summary>Seconds from an elimination until the figure falls.</summary>
    const float kDeathDelay = 2.3f;
    const float kOverlayTime = 4.75f;

    /// <summary>The autopilot misses the flag by up to this distance.</summary>
    const float kMaxMiss = 2.8f;

    /// <summary>Angle of the autopilot's throws, in degrees.</summary>
    const int kAutopilotAngle = 75;

    /// <summary>Distance between the lanes of two marbles, a little more than their width, so that the second one can pass the first.</summary>
    const float kLaneWidth = 0.45f;

    [Field] MapView mWaiting = null!, mGround = null!;
    /// <summary>The two players on the ground. While the local player watches another pair, <see cref="MyPlayer"/> is the first player of that pair.</summary>
    [Field] MarblePlayer MyPlayer = null!, OpponentPlayer = null!;
    [Field] MarbleThrowHandler ThrowHandler = null!;
    [Field] MarbleUIHandler mHud = null!;
    [Field] Template marble = null!;
    [Field] MarbleUpdateManager mNews = null!;
    [Field] Sound MarbleThrowSound = null!, RoundEndSound = null!, GameEndSound = null!;

    readonly List<Marble> ActiveMarbleList = [];
    /// <summary>Id of the pair whose duel is shown.</summary>
    string mShownTeamId = "";
    /// <summary>Index of the round that is shown; -1 before the first one.</summary>
    int iLastRound = -1;
    /// <summary>True once the local player has thrown in the current turn.</summary>
    bool isThrown;
    bool mIsDuelShown, mIsAiming;
    Routine? mTurn;

    static RoundRules.MarbleRules Rules => MatchRules.Of<RoundRules>().Marbles;
    static Team? myTeam => Room?.Teams?.Find(team => team.Id == Me?.Team);

    /// <summary>True while the local player is in a duel that neither of the two players has won yet.</summary>
    static bool IsInOwnDuel => Plays && IsUndecided(myTeam);

    /// <summary>The pair whose duel should be shown: the local player's own, else the first that still plays.</summary>
    static Team? TeamToShow => IsInOwnDuel ? myTeam : Room?.Teams?.Find(IsUndecided);

    /// <summary>The current turn of each pair that still plays.</summary>
    static IEnumerable<TurnData> RunningTurns
    {
        get
        {
            if (Room is not { GameStatus: GameStatus.IN_PROGRESS, Teams: { } teams }) yield break;
            foreach (var team in teams.Where(IsUndecided))
                if (team.Rounds.ElementAtOrDefault(team.CurrentRound)?.Turns.LastOrDefault() is { } turn) yield return turn;
        }
    }

    static bool IsUndecided(Team? team) => team is { WonBy: "", PlayersInTeam.Count: 2 };

    public override bool HasOwnClock => mIsDuelShown;
    public override float CountDownAside => mIsDuelShown ? 460 : 0;

    /// <summary>False while a duel is shown, as the bodies of others would lie on its ground.</summary>
    public override bool LeavesBodies => !mIsDuelShown;
    public override bool ClearsBodies => true;
    public override bool StartsTask => false;
    public override string IdleClip(bool isOut) => isOut ? SquidClips.SILEliminatedIdleAnimKey : base.IdleClip(isOut);

    Team? Shown => Room?.Teams?.Find(team => team.Id == mShownTeamId);
    MRSpawnPositionScript Rings => (MRSpawnPositionScript)Spots;
    MapMarble Physics => mGround.Layout!.Marble!;
    MarblePlayer Thrower => MyPlayer.isMyTurn ? MyPlayer : OpponentPlayer;

    /// <summary>The position from which all distances are measured.</summary>
    Vector2 GetThrowDistanceFromPoint => Spot("Throw");
    Vector2 Spot(string name) => mGround.Node.Find(name)!.WorldPosition;

    protected override void OnFirstFrame()
    {
        ThrowHandler.Thrown = ThrowMarble;
        if (TeamToShow is { } team && InitGame(team)) return;
        ShowDuel(false);
        // A player who comes late has missed the message at the start of the round.
        if (Room is { GameStatus: GameStatus.IN_PROGRESS }) ShowByPassMessageForMarble();
    }

    /// <summary>Shows the duel of a pair. Returns false if the data of a player is missing.</summary>
    bool InitGame(Team team)
    {
        string first = IsInOwnDuel ? Me!.Id : team.PlayersInTeam[0];
        string? second = team.PlayersInTeam.Find(id => id != first);
        if (Room?.FindPlayer(first) is not { } left || Room.FindPlayer(second) is not { } right) return false;
        mShownTeamId = team.Id;
        iLastRound = -1;
        RemoveOldMarbles();
        ShowDuel(true);
        InitPlayerControllers(left, right);
        mHud.InitUI(left, right, isOut: !Plays);
        TellGoal();
        RefreshUI(team);
        return true;
    }

    /// <summary>Shows the next duel that is still running, if there is one.</summary>
    void WatchNext()
    {
        if (mIsDuelShown || IsInOwnDuel || Room is not { GameStatus: GameStatus.IN_PROGRESS }) return;
        if (TeamToShow is { } team) InitGame(team);
    }

    void TellGoal() => mHud.ShowConsoleMessage(QZ_UI_Screen_Strings.MARBLE_GOAL, stayDuration: 7);

    void InitPlayerControllers(Player myPlayer, Player opponent)
    {
        MyPlayer.PlayerController.Initplayer(myPlayer);
        OpponentPlayer.PlayerController.Initplayer(opponent);
        MyPlayer.Node.WorldPosition = Spot("Center1Pos");
        OpponentPlayer.Node.WorldPosition = Spot("Center2Pos");
    }

    /// <summary>Shows either the ground of a duel or the crowd. The last frame stays until all images are loaded.</summary>
    void ShowDuel(bool isShown)
    {
        Renderer.HoldUntilWhole();
        mIsDuelShown = isShown;
        mGround.Node.Active = isShown;
        MyPlayer.Node.Active = isShown;
        OpponentPlayer.Node.Active = isShown;
        mHud.Node.Active = isShown;
        mWaiting.Node.Active = !isShown;
        foreach (var figure in Figures) figure.Node.Active = !isShown;
        if (!isShown) SRPeople.ShowGhosts();
    }

    protected override void OnFrame()
    {
        if (!mIsDuelShown) return;
        // Figures that are created later must not stand on the ground of the duel.
        foreach (var figure in Figures) if (figure.Node.Active) figure.Node.Active = false;
    }

    /// <summary>Brings the shown duel up to date with the room.</summary>
    void RefreshUI(Team team)
    {
        mHud.UpdateShowRoundResult(team);
        if (team.Rounds.ElementAtOrDefault(team.CurrentRound) is not { Turns.Count: > 0 } round) return;
        InitRound(team);
        var currentTurn = round.Turns[^1];
        foreach (var earlier in round.Turns.SkipLast(1)) if (earlier.TurnState == TurnState.LANDED) SetMarbleThrownDistance(earlier);
        ShowTurn(animationDuration: 0, currentTurn.ByPlayerId);
        StartRoundOrTurn(team, currentTurn, skipsWalk: true);
    }

    protected override void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        base.ListenToEvents(name, gameEvent);
        if (gameEvent is PlayerKilledEvent killed) MRPlayerKilledEvent(killed);
        if (mIsDuelShown) ShowOnGround(gameEvent);
        if (gameEvent is TeamUpdatedEvent { CurrentTurnData: { } turn } update) OnTurnUpdated(update.TeamId, turn);
    }

    /// <summary>Called when a turn of any pair has changed, or has decided the duel.</summary>
    void OnTurnUpdated(string teamId, TurnData turn)
    {
        if (Room?.Teams?.Find(known => known.Id == teamId) is not { } team) return;
        bool isDecided = team.WonBy.Length > 0;
        if (isDecided) Rings.HideRingForThatPlayerTeam(team.Id);
        if (!mIsDuelShown)
        {
            ShowOthers(team, turn);
            return;
        }
        if (team.Id != mShownTeamId) return;
        mHud.UpdateShowRoundResult(team);
        if (isDecided) Run(ShowWinAndLostAnimation(team.WonBy));
        else StartRoundOrTurn(team, turn, skipsWalk: false);
    }

    /// <summary>Shows emotes and connection problems of the two players on the ground, who have figures of their own there.</summary>
    void ShowOnGround(CoreEvent? gameEvent)
    {
        MarblePlayerController[] figures = [MyPlayer.PlayerController, OpponentPlayer.PlayerController];
        if (gameEvent is PlayerConnectedUpdatedEvent)
        {
            foreach (var figure in figures) figure.RedrawConnectionStatus();
            foreach (var thrown in ActiveMarbleList) thrown.RedrawConnectionStatus();
        }
        else if (gameEvent is AnimationDataEvent { AnimationData: { Type: AnimationType.EMOTE } emote })
            Array.Find(figures, figure => figure.Player?.Id == emote.PlayerId.Text)?.ShowEmote(emote);
    }

    /// <summary>Shows a pair's turn or result on their figures in the crowd, and the result also in a message.</summary>
    void ShowOthers(Team team, TurnData turn)
    {
        ShowHand(turn);
        if (team.WonBy.Length == 0 || team.PlayersInTeam.Count < 2) return;
        Cheer(team);
        UpdatePlayerStatusForMarbles(team.WonBy, team.PlayersInTeam.Find(id => id != team.WonBy)!);
    }

    /// <summary>Shows how the player whose turn it is holds or throws a marble.</summary>
    void ShowHand(TurnData turn)
    {
        bool isLeft = Rings.IsPlayerLeftSide(turn.ByPlayerId);
        var thrower = Game.GetSRPlayerController(turn.ByPlayerId);
        if (turn.TurnState == TurnState.START) thrower?.UpdatePlayerState(isLeft ? PlayerState.MrIdleBlue : PlayerState.MrIdleRed);
        if (turn.TurnState == TurnState.THROWN) thrower?.UpdatePlayerState(isLeft ? PlayerState.MrLobbyThrowBlue : PlayerState.MrLobbyThrowRed);
    }

    void UpdatePlayerStatusForMarbles(string sWonId, string sLostId) =>
        mNews.ShowStatus(ClassicLooks.NameOf(Room?.FindPlayer(sWonId), limit: 9), ClassicLooks.NameOf(Room?.FindPlayer(sLostId), limit: 9));

    static void Cheer(Team team)
    {
        if (team.WonBy.Length > 0) Game.GetSRPlayerController(team.WonBy)?.UpdatePlayerState(PlayerState.MazeWin);
    }

    void InitRound(Team team)
    {
        if (iLastRound == team.CurrentRound) return;
        if (iLastRound >= 0 && team.Rounds[iLastRound].WonBy is { Length: > 0 } winner)
        {
            mHud.ShowWinnerMessage(isRound: true, winner, stayDuration: 1.5f);
            QZ_SoundManager.Instance.PlayAudioClip(RoundEndSound);
        }
        iLastRound = team.CurrentRound;
        RemoveOldMarbles();
        PickRandomLine(team);
    }

    void RemoveOldMarbles()
    {
        foreach (var old in ActiveMarbleList) if (old.IsAlive()) old.DestroyMarble();
        ActiveMarbleList.Clear();
    }

    /// <summary>Puts the flag at the distance that the room has chosen.</summary>
    void PickRandomLine(Team team)
    {
        var SelectedFinishLine = mGround.Node.Find("SelectedFinishLine")!;
        float x = GetThrowDistanceFromPoint.X + (float)team.Rounds[team.CurrentRound].TargetDistance;
        SelectedFinishLine.WorldPosition = new(x, SelectedFinishLine.WorldPosition.Y);
        SelectedFinishLine.Active = true;
        // The map hides the flag and its line separately.
        foreach (var part in SelectedFinishLine.Children) part.Active = true;
    }

    /// <summary>Shows the current state of a turn: the aiming, the throw, or the marble at rest.</summary>
    /// <param name="skipsWalk">True to show the players in their places at once, instead of letting them walk there.</param>
    void StartRoundOrTurn(Team team, TurnData turn, bool skipsWalk)
    {
        bool isShownAlready = isThrown && turn.ByPlayerId == Me?.Id;
        StopTurn();
        switch (turn.TurnState)
        {
            case TurnState.START:
                InitRound(team);
                mTurn = Run(TurnHandler(team, turn.ByPlayerId, skipsWalk));
                break;
            case TurnState.THROWN when !isShownAlready: DoThrowByServer(turn); break;
            case TurnState.LANDED: SetMarbleThrownDistance(turn); break;
        }
    }

    /// <summary>Ends the current turn and its timer.</summary>
    void StopTurn()
    {
        Stop(mTurn);
        mHud.StopRoundTimer();
    }

    IEnumerator TurnHandler(Team team, string turnBy, bool skipsWalk)
    {
        isThrown = false;
        EndAiming();
        ShowTurn(skipsWalk ? 0 : Rules.Walk, turnBy);
        if (!skipsWalk) yield return Wait.Seconds(Rules.Walk);
        bool isFirst = team.CurrentRound == 0;
        if (IsInOwnDuel) TellTurn(isFirst);
        mHud.StartRoundTimer(team.TimeLeftForTimerType(TimerType.TURN_TIMER) ?? Rules.Turn);
        if (!MyPlayer.isMyTurn || !IsInOwnDuel) yield break;
        mIsAiming = true;
        ThrowHandler.StartTweens(withHint: isFirst);
    }

    /// <summary>Tells the local player whose turn it is. At their own turn in the first round, explains how to throw instead.</summary>
    void TellTurn(bool isFirstRound)
    {
        if (!MyPlayer.isMyTurn) mHud.ShowConsoleMessage(QZ_UI_Screen_Strings.OPPONENT_TURN, stayDuration: 2);
        else if (isFirstRound) mHud.ShowConsoleMessage(QZ_UI_Screen_Strings.MARBLE_FTUE_THROW, stayDuration: 4);
        else mHud.ShowConsoleMessage(QZ_UI_Screen_Strings.YOUR_TURN, stayDuration: 2);
    }

    void EndAiming()
    {
        mIsAiming = false;
        ThrowHandler.Reset();
    }

    void ShowTurn(float animationDuration, string turnBy)
    {
        SetTurnForPlayers(animationDuration, turnBy);
        mHud.SetTurnAvatar(Thrower.PlayerController.Player!);
    }

    void SetTurnForPlayers(float animationDuration, string turnBy)
    {
        foreach (var player in new[] { MyPlayer, OpponentPlayer })
        {
            player.isMyTurn = player.PlayerController.Player?.Id == turnBy;
            player.PlayerController.WalkTo(Spot(player.isMyTurn ? "Throw" : "Wait"), animationDuration);
        }
    }

    void ThrowMarble(double power, double angle)
    {
        if (isThrown) return;
        isThrown = true;
        mIsAiming = false;
        mHud.StopRoundTimer();
        // The room calculates the distance itself.
        Game.SFS.SendMarbleThrow(power, angle, thrownDistance: -1);
        PlayThrowAnimation(power, angle);
    }

    /// <summary>Plays a throw that the room reports, and that isn't shown yet.</summary>
    void DoThrowByServer(TurnData turn)
    {
        SetTurnForPlayers(animationDuration: 0, turn.ByPlayerId);
        EndAiming();
        PlayThrowAnimation(turn.Force, turn.Angle);
    }

    void PlayThrowAnimation(double power, double angle)
    {
        var thrower = Thrower.PlayerController;
        int round = iLastRound;
        thrower.Throw(() =>
        {
            // By now the room may have sent where the marble lies, or begun the next round.
            if (round != iLastRound || ActiveMarbleList.Exists(known => known.ThrownByPlayerID == thrower.Player?.Id)) return;
            QZ_SoundManager.Instance.PlayAudioClip(MarbleThrowSound);
            InitMarble(thrower.Player!.Id, power, angle);
        });
    }

    Marble InitMarble(string turnPlayerID, double force, double angle)
    {
        var thrown = marble.Make(mGround.Node).Get<Marble>()!;
        bool isMe = turnPlayerID == MyPlayer.PlayerController.Player?.Id;
        // The first marble of a round rolls behind the middle line, the second one in front of it.
        float lane = (ActiveMarbleList.Count - 0.5f) * kLaneWidth;
        thrown.Throw(Physics, mGround.Node, turnPlayerID, isMe, force, angle, lane);
        ActiveMarbleList.Add(thrown);
        return thrown;
    }

    /// <summary>Shows the marble of a turn where it has come to rest.</summary>
    void SetMarbleThrownDistance(TurnData turn)
    {
        var lying = ActiveMarbleList.Find(known => known.ThrownByPlayerID == turn.ByPlayerId) ?? InitMarble(turn.ByPlayerId, turn.Force, turn.Angle);
        if (ActiveMarbleList.Count > 1) ActiveMarbleList[0].FadeOld();
        lying.Stopped(mGround.Node.ToLocal(GetThrowDistanceFromPoint).X + (float)turn.ThrownDistance);
    }

    IEnumerator ShowWinAndLostAnimation(string sWinnerID)
    {
        StopTurn();
        EndAiming();
        bool didMyPlayerWin = sWinnerID == MyPlayer.PlayerController.Player?.Id;
        MyPlayer.PlayerController.UpdatePlayerState(didMyPlayerWin ? PlayerState.MazeWin : PlayerState.mazeLose);
        OpponentPlayer.PlayerController.UpdatePlayerState(didMyPlayerWin ? PlayerState.mazeLose : PlayerState.MazeWin);
        QZ_SoundManager.Instance.PlayAudioClip(GameEndSound);
        mHud.ShowWinnerMessage(isRound: false, sWinnerID, stayDuration: 2);
        yield return Wait.Seconds(Rules.Cheers - kJoinBeforeDeath);
        JoinOthers();
    }

    /// <summary>Shows the crowd again, with the winners cheering. A few seconds later, shows another duel if one is still running.</summary>
    void JoinOthers()
    {
        ShowDuel(false);
        foreach (var team in Room?.Teams ?? []) Cheer(team);
        foreach (var turn in RunningTurns) ShowHand(turn);
        // By then, the loser of the duel has fallen, and there was a moment to see it.
        Schedule(WatchNext, kDeathDelay + 1);
    }

    /// <summary>The two players of a pair look at each other.</summary>
    public override Direction LooksFrom(Player player, Vector2 place) => Rings.IsPlayerRightSide(player.Id) ? Direction.LEFT : Direction.RIGHT;

    public override bool AllowsWalking(Player? me) => !mIsDuelShown && Room?.GameStatus == GameStatus.IN_PROGRESS;

    public override void PlayForMe()
    {
        if (!mIsAiming || myTeam is not { } team) return;
        double miss = (App.Random.NextDouble() * 2 - 1) * kMaxMiss;
        double aim = team.Rounds[team.CurrentRound].TargetDistance + miss;
        float startDistance = Physics.Start.X - mGround.Node.ToLocal(GetThrowDistanceFromPoint).X;
        double force = Physics.ForceFor((float)aim - startDistance, kAutopilotAngle);
        ThrowHandler.ThrowNow(Math.Clamp(force, min: Rules.Force[0], max: Rules.Force[1]), kAutopilotAngle);
    }

    void MRPlayerKilledEvent(PlayerKilledEvent killed)
    {
        if (Game.GetSRPlayerController(killed.VictimId) is not { isGhost: false } victim) return;
        if (victim.mainPlayer)
        {
            if (mIsDuelShown) ShowDuel(false);
            Eliminations.OnMyPlayerDeath(ScreenId.MRKilledOverlayId, kOverlayTime);
            Schedule(WatchNext, kOverlayTime);
        }
        Run(Eliminations.ShowDeadBodyForDiePlayer(victim, kDeathDelay));
    }

    protected override void OnStatus(GameStatus status)
    {
        switch (status)
        {
            // Until now the reveal screen has covered the message.
            case GameStatus.READY_TO_GO when mIsDuelShown: TellGoal(); break;
            case GameStatus.IN_PROGRESS: ShowByPassMessageForMarble(); break;
            case GameStatus.IN_PROGRESS_CUTSCENE when mIsDuelShown && Shown is { WonBy: "" }: BreakOff(); break;
            case GameStatus.IN_PROGRESS_RESULT or GameStatus.GAME_END when mIsDuelShown: ShowDuel(false); break;
        }
    }

    /// <summary>Closes the shown duel although nobody has won it. On the island, a squad can win the round before all pairs have finished.</summary>
    void BreakOff()
    {
        StopTurn();
        EndAiming();
        JoinOthers();
    }

    /// <summary>Tells a player without an opponent that they have got through.</summary>
    static void ShowByPassMessageForMarble()
    {
        if (Plays && myTeam is { PlayersInTeam.Count: 1 }) QZPopUpManager.Instance?.ShowGoodNews(QZ_UI_Screen_Strings.YOU_ARE_THE_LUCKY_ODD_ONE_OUT);
    }

    protected override void OnFullState()
    {
        if (!mIsDuelShown) return;
        bool hidesOwnDuel = IsInOwnDuel && Shown != myTeam;
        // Shows the crowd again if the shown duel is over, or if it is shown in place of the local player's own.
        if (hidesOwnDuel || Shown is not { WonBy: "" } team) ShowDuel(false);
        else RefreshUI(team);
    }
}
