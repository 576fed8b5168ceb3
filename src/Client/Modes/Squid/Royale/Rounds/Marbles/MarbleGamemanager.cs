using System.Collections;
using Maps;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Marbles: I and my opponent throw in turns at a flag. The room measures, and says who was nearer.</summary>
public sealed class MarbleGamemanager : SquidRound
{
    const float kWalk = 2, kClosing = 2.1f, kSide = 0.25f;

    [Field] MapView mWaiting = null!, mGround = null!;
    [Field] MarblePlayerController MyPlayer = null!, OpponentPlayer = null!;
    [Field] MarbleThrowHandler ThrowHandler = null!;
    [Field] MarbleUIHandler mHud = null!;
    [Field] Template marble = null!;
    [Field] RoundToasts mNews = null!;
    [Field] Sprite mToastPicture = null!;
    [Field] Sound MarbleThrowSound = null!, RoundEndSound = null!, GameEndSound = null!;

    readonly List<Marble> ActiveMarbleList = [];
    int iLastRound = -1;
    bool isThrown, mIsOpen, mIsAiming;
    Routine? mTurn;

    static Team? myTeam => Room?.Teams?.Find(team => team.Id == Me?.Team);
    public override bool HasOwnClock => mIsOpen;

    MapMarble Kind => mGround.Layout!.Marble!;
    Vector2 Spot(string name) => mGround.Node.Find(name)!.WorldPosition;

    protected override void OnFirstFrame()
    {
        ThrowHandler.Thrown = ThrowMarble;
        foreach (var (pair, known) in (Room?.Teams ?? []).Index()) ShowRing(pair, known is { WonBy: "", PlayersInTeam.Count: 2 });
        if (Plays && myTeam is { WonBy: "", PlayersInTeam.Count: 2 } team) Open(team);
        else ShowView(false);
    }

    void Open(Team team)
    {
        if (Room?.FindPlayer(team.PlayersInTeam.Find(id => id != Me!.Id)) is not { } opponent) return;
        ShowView(true);
        MyPlayer.Initplayer(Me!);
        OpponentPlayer.Initplayer(opponent);
        (MyPlayer.Node.WorldPosition, OpponentPlayer.Node.WorldPosition) = (Spot("Center1Pos"), Spot("Center2Pos"));
        mHud.InitUI(Me!, opponent);
        mHud.ShowConsoleMessage(QZ_UI_Screen_Strings.MARBLE_GOAL, 7);
        RefreshUI(team);
    }

    void ShowView(bool value)
    {
        mIsOpen = value;
        mGround.Node.Active = MyPlayer.Node.Active = OpponentPlayer.Node.Active = mHud.Node.Active = value;
        mWaiting.Node.Active = !value;
        foreach (var figure in Figures) figure.Node.Active = !value;
        if (!value) SRPeople.ShowGhosts();
    }

    protected override void OnFrame()
    {
        // Whoever comes in later must not stand on our ground.
        if (!mIsOpen) return;
        foreach (var figure in Figures) if (figure.Node.Active) figure.Node.Active = false;
    }

    /// <summary>All from the room, without the ways there.</summary>
    void RefreshUI(Team team)
    {
        mHud.UpdateShowRoundResult(team);
        if (team.Rounds.ElementAtOrDefault(team.CurrentRound) is not { Turns.Count: > 0 } round) return;
        InitRound(team);
        foreach (var turn in round.Turns) if (turn.TurnState == TurnState.LANDED) SetMarbleThrownDistance(turn);
        StartRoundOrTurn(team, round.Turns[^1], isByBG: true);
    }

    protected override void ListenToEvents(string name, CoreEvent? told)
    {
        base.ListenToEvents(name, told);
        if (mIsOpen) ShowOnGround(told);
        if (told is not TeamUpdatedEvent { CurrentTurnData: { } turn } news || Room?.Teams?.Find(known => known.Id == news.TeamId) is not { } team) return;
        if (team.WonBy.Length > 0) HideRingForThatPlayerTeam(team);
        if (!mIsOpen) ShowOthers(team, turn);
        else if (team.Id == Me?.Team)
        {
            mHud.UpdateShowRoundResult(team);
            if (team.WonBy.Length > 0) Run(ShowWinAndLostAnimation(team.WonBy));
            else StartRoundOrTurn(team, turn, isByBG: false);
        }
    }

    void HideRingForThatPlayerTeam(Team team) => ShowRing(Room!.Teams!.IndexOf(team), false);

    /// <summary>A pair stands round its ring as long as it plays.</summary>
    void ShowRing(int pair, bool isShown)
    {
        if (mWaiting.All("trRing").ElementAtOrDefault(pair) is { } ring) ring.Active = isShown;
    }

    /// <summary>On our ground stand two figures of its own.</summary>
    void ShowOnGround(CoreEvent? told)
    {
        foreach (var figure in new[] { MyPlayer, OpponentPlayer })
        {
            if (told is PlayerConnectedUpdatedEvent) figure.RedrawConnectionStatus();
            else if (told is AnimationDataEvent { AnimationData: { Type: AnimationType.EMOTE } emote } && emote.PlayerId == figure.Player?.Id)
                figure.ShowEmote(emote);
        }
    }

    /// <summary>Who is done watches the others play.</summary>
    void ShowOthers(Team team, TurnData turn)
    {
        bool isLeft = team.PlayersInTeam.IndexOf(turn.ByPlayerId) == 0;
        if (turn.TurnState == TurnState.THROWN)
            Game.GetSRPlayerController(turn.ByPlayerId)?.UpdatePlayerState(isLeft ? PlayerState.MrLobbyThrowBlue : PlayerState.MrLobbyThrowRed);
        if (team.WonBy.Length == 0 || team.PlayersInTeam.Count < 2) return;
        Cheer(team);
        string loser = ClassicLooks.NameOf(Room!.FindPlayer(team.PlayersInTeam.Find(id => id != team.WonBy)), 9);
        mNews.Show(mToastPicture, $"{ClassicLooks.NameOf(Room.FindPlayer(team.WonBy), 9)} > {loser}");
    }

    static void Cheer(Team team)
    {
        if (team.WonBy.Length > 0) Game.GetSRPlayerController(team.WonBy)?.UpdatePlayerState(PlayerState.MazeWin);
    }

    void InitRound(Team team)
    {
        if (iLastRound == team.CurrentRound) return;
        if (iLastRound >= 0 && Room?.FindPlayer(team.Rounds[iLastRound].WonBy) is { } winner)
        {
            mHud.ShowConsoleMessage($"{ClassicLooks.NameOf(winner, 12)} {QZ_UI_Screen_Strings.WON} {QZ_UI_Screen_Strings.ROUND}", 1.5f);
            QZ_SoundManager.Instance.PlayAudioClip(RoundEndSound);
        }
        iLastRound = team.CurrentRound;
        RemoveOldMarbles();
        PickRandomLine(team);
    }

    void RemoveOldMarbles()
    {
        foreach (var old in ActiveMarbleList) if (old.IsAlive()) old.Vanish();
        ActiveMarbleList.Clear();
    }

    /// <summary>The flag stands where the room has drawn it.</summary>
    void PickRandomLine(Team team)
    {
        var line = mGround.Node.Find("SelectedFinishLine")!;
        var from = Spot("Throw");
        line.WorldPosition = new(from.X + (float)team.Rounds[team.CurrentRound].TargetDistance, line.WorldPosition.Y);
        line.Active = true;
        foreach (var part in line.Children) part.Active = true;
    }

    void StartRoundOrTurn(Team team, TurnData turn, bool isByBG)
    {
        Stop(mTurn);
        if (turn.TurnState == TurnState.START) InitRound(team);
        bool isMine = turn.ByPlayerId == Me?.Id;
        switch (turn.TurnState)
        {
            case TurnState.START: mTurn = Run(TurnHandler(team, isMine, isByBG)); break;
            case TurnState.THROWN when !(isMine && isThrown):
                SetTurnForPlayers(isMine, 0);
                EndAiming();
                Fly(turn.ByPlayerId, isMine, turn.Force, turn.Angle);
                break;
            case TurnState.LANDED: SetMarbleThrownDistance(turn); break;
        }
    }

    IEnumerator TurnHandler(Team team, bool isMine, bool isByBG)
    {
        isThrown = false;
        EndAiming();
        SetTurnForPlayers(isMine, isByBG ? 0 : kWalk);
        mHud.SetTurn((isMine ? MyPlayer : OpponentPlayer).Player!, 0);
        if (!isByBG) yield return Wait.Seconds(kWalk);
        string words = !isMine ? QZ_UI_Screen_Strings.OPPONENT_TURN : team.CurrentRound == 0 ? QZ_UI_Screen_Strings.MARBLE_FTUE_THROW
            : QZ_UI_Screen_Strings.YOUR_TURN;
        mHud.ShowConsoleMessage(words, isMine && team.CurrentRound == 0 ? 4 : 2);
        mHud.SetTurn((isMine ? MyPlayer : OpponentPlayer).Player!, team.TimeLeftForTimerType(TimerType.TURN_TIMER) ?? 10);
        if (!isMine) yield break;
        mIsAiming = true;
        ThrowHandler.StartTweens(withHint: team.CurrentRound == 0);
    }

    void EndAiming()
    {
        mIsAiming = false;
        ThrowHandler.Reset();
    }

    void SetTurnForPlayers(bool isMine, float time)
    {
        (isMine ? MyPlayer : OpponentPlayer).WalkTo(Spot("Throw"), time);
        (isMine ? OpponentPlayer : MyPlayer).WalkTo(Spot("Wait"), time);
    }

    void ThrowMarble(double power, double angle)
    {
        if (isThrown) return;
        isThrown = true;
        mIsAiming = false;
        mHud.StopRoundTimer();
        Game.SFS.SendMarbleThrow(power, angle, -1);
        Fly(Me!.Id, true, power, angle);
    }

    void Fly(string by, bool isMine, double force, double angle) => (isMine ? MyPlayer : OpponentPlayer).Throw(() =>
    {
        QZ_SoundManager.Instance.PlayAudioClip(MarbleThrowSound);
        Make(by, isMine, force, angle);
    });

    Marble Make(string by, bool isMine, double force, double angle)
    {
        var thrown = marble.Make(mGround.Node).Get<Marble>()!;
        thrown.Throw(Kind, mGround.Node, by, isMine, force, angle);
        ActiveMarbleList.Add(thrown);
        return thrown;
    }

    void SetMarbleThrownDistance(TurnData turn)
    {
        var lying = ActiveMarbleList.Find(known => known.ThrownByPlayerID == turn.ByPlayerId)
            ?? Make(turn.ByPlayerId, turn.ByPlayerId == Me?.Id, turn.Force, turn.Angle);
        if (ActiveMarbleList.Count > 1) ActiveMarbleList[0].StepBack();
        lying.LieAt(mGround.Node.ToLocal(Spot("Throw")).X + (float)turn.ThrownDistance);
    }

    IEnumerator ShowWinAndLostAnimation(string winner)
    {
        Stop(mTurn);
        EndAiming();
        bool didIWin = winner == Me?.Id;
        MyPlayer.Celebrate(didIWin);
        OpponentPlayer.Celebrate(!didIWin);
        QZ_SoundManager.Instance.PlayAudioClip(GameEndSound);
        mHud.ShowConsoleMessage($"{ClassicLooks.NameOf(Room?.FindPlayer(winner), 12)} {QZ_UI_Screen_Strings.WINS}", 2);
        yield return Wait.Seconds(kClosing);
        ShowView(false);
        foreach (var team in Room?.Teams ?? []) Cheer(team);
    }

    /// <summary>The pairs stand round their rings, the first of each on the left.</summary>
    public override Vector2 GetSpawnPos(Player player)
    {
        int pair = Room?.Teams?.FindIndex(team => team.Id == player.Team) ?? -1;
        if (pair < 0) return Node.WorldPosition;
        bool isLeft = Room!.Teams![pair].PlayersInTeam.IndexOf(player.Id) <= 0;
        var spot = mWaiting.Layout!.Objects.FirstOrDefault(known => known.Name == (isLeft ? "trLeft" : "trRight") && known.Index == pair)?.At ?? default;
        return mWaiting.Node.ToWorld(spot + new Vector2(isLeft ? -kSide : kSide, 0));
    }

    /// <summary>The two of a pair look at each other.</summary>
    public override Direction LooksFrom(Player player, Vector2 place) =>
        Room?.Teams?.Find(team => team.Id == player.Team)?.PlayersInTeam.IndexOf(player.Id) > 0 ? Direction.LEFT : Direction.RIGHT;

    public override bool LetsWalk(Player? me) => !mIsOpen && Room?.GameStatus == GameStatus.IN_PROGRESS;

    public override void PlayForMe()
    {
        if (!mIsAiming || myTeam is not { } team) return;
        double target = team.Rounds[team.CurrentRound].TargetDistance + App.Random.NextDouble() * 0.8 - 0.4;
        float start = Kind.Start.X - mGround.Node.ToLocal(Spot("Throw")).X;
        ThrowHandler.ThrowNow(Math.Clamp(Kind.ForceFor((float)target - start, 75), 250, 1050), 75);
    }

    public override void OnKilled(SRGameSceneManager scene, PlayerKilledEvent killed)
    {
        if (Game.GetSRPlayerController(killed.VictimId) is not { isGhost: false } victim) return;
        if (victim.mainPlayer && mIsOpen) ShowView(false);
        victim.Die(!mIsOpen);
        if (victim.mainPlayer) scene.Eliminations.OnMyPlayerDeath(ScreenId.MRKilledOverlayId, 4.75f);
        else if (!mIsOpen) scene.Eliminations.OnOtherPlayerDeath(victim);
    }

    protected override void OnStatus(GameStatus status)
    {
        if (status == GameStatus.IN_PROGRESS && Plays && myTeam is { PlayersInTeam.Count: 1 })
            QZPopUpManager.Instance?.ShowNotice(QZ_UI_Screen_Strings.YOU_ARE_THE_LUCKY_ODD_ONE_OUT);
        if (status is GameStatus.IN_PROGRESS_RESULT && mIsOpen) ShowView(false);
    }

    protected override void OnFullState()
    {
        if (mIsOpen && myTeam is { WonBy: "" } team) RefreshUI(team);
    }
}
