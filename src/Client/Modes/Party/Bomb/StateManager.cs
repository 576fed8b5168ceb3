using System.Collections;
using Client;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace PassTheBomb;

/// <summary>Pass the bomb: the stages of the fuse, who throws to whom, and who is left with it.</summary>
public sealed class StateManager : PartyStage
{
    const float kBannerAfter = 0.4f, kThunderAfter = 0.5f, kDevilAfter = 2.5f, kDevilStays = 2.4f;
    const float kBlastAfter = 1, kWalksOff = 1.5f, kBotWaits = 0.4f, kEmbers = 0.04f;

    [Field] MapView mMap = null!;
    [Field] GameManager mBombs = null!;
    [Field] InputHandler mInput = null!;
    [Field] BurningFuse mFuse = null!;
    [Field] Image m_explosionIndicatorImg = null!;
    [Field] SoundSource m_ptbAudioScource = null!;
    [Field] Sound m_hotStateClip = null!, m_hotterStateClip = null!, m_explosiveStateClip = null!, m_explodingStateClip = null!;
    [Field] Template mBoom = null!;

    static readonly string[] sFuse = [Statuses.PB_NORMAL_STATE, Statuses.PB_CALM_STATE, Statuses.PB_HOT_STATE, Statuses.PB_HOTTER_STATE];

    static readonly Color sMarked = Color.Parse("#FF2D4F")!.Value;

    /// <summary>What each player had earned by holding bombs when it was counted last.</summary>
    readonly Dictionary<string, int> mCounted = [];

    bool mHasSummoned;

    /// <summary>So many seconds the fuses burn at least.</summary>
    double mBurns;

    static BombRules Rules => MatchRules.Of<PartyRules>().Ptb;
    static int Rounds => Rules.Bombs.GetMaxRoundsPossible(PartyRoom.State.MatchPlayers().Count);

    protected override string StatusId => Ids.PTB_STATUS;
    protected override int Round => GameManager.GetUIRoundNumber();
    public override bool KeepsFigures => PartyRoom.PartyStatus == Statuses.DPG_IN_MINIGAME;

    protected override void OnCreated() => m_explosionIndicatorImg.Node.Active = false;

    public override Vector2 GetSpawnPos(Actor player) => PlayerSpawnPositionHandler.GetPlayerSpawnPositionFor(player) ?? GetEliminatedPositionFor(player);

    Vector2 GetEliminatedPositionFor(Actor player) => SpotOf(mMap, "EliminatePosTeam", player);

    /// <summary>Who is hit loses it; at the end of the round the room pays it to the others.</summary>
    public override int EarnedBy(string squadId) => PartyRoom.StatusOf(StatusId) == Statuses.PB_POINT_FEEDBACK_STAGE ? 0
        : PartyRoom.State.MatchPlayers().Where(player => player.PlayerIds()?.SquadId == squadId && !player.IsEleminated()).Sum(EarnedByHolding);

    static int EarnedByHolding(Actor player) => (GameManager.GetPassTheBombCompData(player)?.btps ?? 0) * PartyRoom.Multiplier;

    public override void ReadyToGo()
    {
        if (!mHasSummoned) Run(ShowDevilAppearAnim());
        mHasSummoned = true;
    }

    /// <summary>Thunder, and the devil looks who has come.</summary>
    IEnumerator ShowDevilAppearAnim()
    {
        var thunder = mMap.All("m_thunderEffect").FirstOrDefault();
        var devil = mMap.All("m_devilAnim").FirstOrDefault();
        yield return Wait.Seconds(kThunderAfter);
        QZ_SoundManager.Instance.PlayAudioClip("Devil_Summon");
        thunder?.Active = true;
        thunder?.GetBelow<Skeleton>()?.Play(0, "thunder", false);
        yield return Wait.Seconds(kDevilAfter - kThunderAfter);
        if (devil?.GetBelow<Skeleton>(true) is not { } body) yield break;
        devil.Active = true;
        body.Play(0, "summon_start", false);
        body.Queue(0, "summon_loop", true);
        yield return Wait.Seconds(kDevilStays);
        body.Play(0, "summon_end", false);
        yield return body.FadeTo(0, 1);
        devil.Active = false;
        thunder?.Active = false;
    }

    protected override void Show(string stage, bool isLive)
    {
        mBombs.SetBombState(stage);
        // my program may have slept when the last one burnt down
        if (mBombs.BombState is Statuses.PB_NORMAL_STATE or Statuses.PB_CALM_STATE && m_ptbAudioScource.Loop) m_ptbAudioScource.Stop();
        if (!isLive) PlaceAll();
        double lit = Clock.Now - BurntAt(stage);
        mBurns = BurntAt(Statuses.PB_HOTTER_STATE) + Rules.Last[0];
        mBombs.LitAt = !isLive || stage == Statuses.PB_NORMAL_STATE ? lit : Math.Min(mBombs.LitAt, lit);
        switch (stage)
        {
            case Statuses.PB_INTRO: SquadPlayerStatusManager.Instance?.OnPlayerLeft(); break;
            case Statuses.PB_ROUND_OVERLAY: ShowRoundOverlay(); break;
            case Statuses.PB_POINT_FEEDBACK_STAGE: ShowScorePointsAnim(); break;
            default: HandleBombStates(stage); break;
        }
    }

    /// <summary>How long the fuses burn at least when a stage begins, for who comes in the middle and where stages are left out.</summary>
    static double BurntAt(string stage) => sFuse.Take(Math.Max(0, Array.IndexOf(sFuse, stage))).Sum(before => Rules.Stages[before]);

    /// <summary>When it has burnt down it may go off at any moment.</summary>
    protected override void OnFrame()
    {
        double burnt = Clock.Now - mBombs.LitAt;
        mFuse.Show(InputHandler.IsOpen ? (float)Math.Max(kEmbers, 1 - burnt / mBurns) : 0, mBombs.BombState);
    }

    void HandleBombStates(string stage)
    {
        switch (stage)
        {
            case Statuses.PB_NORMAL_STATE or Statuses.PB_CALM_STATE: mBombs.SetAllPlayerAnimState(); break;
            case Statuses.PB_HOT_STATE: PlayBombRelatedAudioClip(m_hotStateClip); break;
            case Statuses.PB_HOTTER_STATE: PlayBombRelatedAudioClip(m_hotterStateClip); break;
            case Statuses.PB_EXPLOSIVE_STATE:
                PlayBombRelatedAudioClip(m_explosiveStateClip);
                MarkHolders();
                break;
            case Statuses.PB_EXPLODING_STATE: Run(PlayBombExplosionClip()); break;
        }
    }

    /// <summary>Red rings tell everybody whom it hits; only he himself is told that it is too late.</summary>
    void MarkHolders()
    {
        foreach (var figure in PartyRoom.Figures.Where(figure => !figure.IsOut)) figure.RippleAnimation(GameManager.IsHolding(figure), sMarked);
        if (PartyRoom.MyFigure is not { IsOut: false } me || !GameManager.IsHolding(me)) return;
        ShowExplosionIndicator(true);
        string late = ScriptLocalization.Get("Too late to pass now!");
        SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage($"<color=#FF5A6E>{late}</color>", 0, 3, false);
    }

    static void ShowScorePointsAnim()
    {
        FLTeamScoreManager.Instance?.ScaleUpOrDownScoreHUD(true);
        PartyMessages.UpdateSquadScore(GameManager.GetUIRoundNumber(), Rounds, player => (player.ScoreCurrentRound()?.Score ?? 0) - EarnedByHolding(player));
        DPGGameManager.Instance?.RemoveLeftPlayers();
    }

    void PlayBombRelatedAudioClip(Sound clip)
    {
        (m_ptbAudioScource.Clip, m_ptbAudioScource.Loop) = (clip, true);
        m_ptbAudioScource.Play();
        mBombs.SetAllPlayerAnimState();
    }

    void ShowRoundOverlay()
    {
        mBombs.ClearBombTweens();
        PlaceAll();
        PartyMessages.ClearRecentlyEliminatedList();
        FLTeamScoreManager.Instance?.ScaleUpOrDownScoreHUD(false);
        RoundPopUpScreen.AnnounceRound(GameManager.GetUIRoundNumber(), Rounds, kBannerAfter, 1);
        ShowOrHideMyPlayerHighlight(true);
        GameManager.ShowMyPlayerHighlightEffect();
        if (PlayerSpawnPositionHandler.mPTBPlayersAsPerIndex is [var one, var two] && one.PlayerIds()?.SquadId != two.PlayerIds()?.SquadId)
            ShowSquadVsSquadGamePlayMsg(one, two);
    }

    static void ShowSquadVsSquadGamePlayMsg(Actor one, Actor two)
    {
        object?[] words = [.. new[] { one, two }.Select(player => player.PlayerIds()?.SquadId)
            .SelectMany(id => new object?[] { PartyMessages.LightCode(id), PartyRoom.SquadOf(id)?.ColorName, PartyRoom.SquadOf(id)?.AnimalName })];
        SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage(ScriptLocalization.Format("SQUAD_VS_SQUAD", words), 1.5f, 4, false);
    }

    /// <summary>Everybody in the circle looks to its middle; who is out long since stays where he is.</summary>
    void PlaceAll()
    {
        foreach (var figure in PartyRoom.Figures)
        {
            if (figure.Player is not { } player || (figure.IsOut && !figure.IsCarried)) continue;
            var place = GetSpawnPos(player);
            figure.SpawnAt(place, false);
            if (!figure.IsOut) figure.NameAside = PlayerSpawnPositionHandler.FreeBeside(place);
        }
        mBombs.SetAllPlayerAnimState();
        DPGGameManager.Instance?.mainPlayer?.ShowOrHideJoystick(false);
    }

    /// <summary>Somebody has no bomb any more: he has thrown it to the next one. That of a player who left comes without a throw.</summary>
    protected override void OnPlayerChanged(Actor player, Comp comp)
    {
        if (comp.Data is not PassTheBombComp bomb) return;
        CountEarned(player);
        if (!InputHandler.IsOpen || player.IsEleminated() || PartyRoom.FigureOf(player.Id) is not { } from) return;
        // Who has nobody left to throw to is rid of it without a throw.
        if (bomb.isHoldingBomb || bomb.NextPlayerIndex < 0) mBombs.SetPlayerAnimState(from);
        else if (!bomb.hasRequestedPass && PartyRoom.FigureOf(PlayerSpawnPositionHandler.NextOf(player)?.Id) is { } to) mBombs.ShowBombThrowAnim(from, to);
    }

    void CountEarned(Actor player)
    {
        int earned = EarnedByHolding(player);
        bool hasMore = mCounted.TryGetValue(player.Id, out int before) && earned > before;
        mCounted[player.Id] = earned;
        if (!hasMore) return;
        PartyMessages.ShowScoreFlyAnimFor(player, earned - before);
        FLTeamScoreManager.Instance?.UpdateScore();
    }

    static void ShowOrHideMyPlayerHighlight(bool show)
    {
        if (!show || !PartyRoom.Me.IsEleminated()) PartyRoom.MyFigure?.RippleAnimation(show);
    }

    IEnumerator PlayBombExplosionClip()
    {
        mBombs.ClearBombTweens();
        foreach (var figure in PartyRoom.Figures) figure.RippleAnimation(false);
        var safe = PartyRoom.Figures.Where(figure => !figure.IsOut).ToList();
        foreach (var figure in safe) figure.UpdatePlayerState(DPGPlayerState.PassTheBombExplodingAliveState, true);
        yield return Wait.Seconds(kBlastAfter);
        ShowExplosionIndicator(false);
        FLTeamScoreManager.Instance?.UpdateScore();
        (m_ptbAudioScource.Clip, m_ptbAudioScource.Loop) = (m_explodingStateClip, false);
        m_ptbAudioScource.Play();
        yield return Wait.Seconds(1);
        foreach (var figure in safe.Where(figure => figure.IsAlive())) figure.UpdatePlayerState(DPGPlayerState.DevilPlayGroundShockVictory, true);
    }

    protected override void OnEliminated(Actor player)
    {
        if (PartyRoom.FigureOf(player.Id) is not { } figure) return;
        PartyMessages.IsEliminatedRecently(player.Id);
        if (!player.IsMe() && player.PlayerIds()?.SquadId == PartyRoom.MySquadId) SquadEliminateUpdateManager.Instance?.ShowStatus(player);
        Run(MovePlayerToEliminatedPosition(figure, player));
        if (player.IsMe()) PartyMessages.ShowNextGameInfoMessage(Round, Rounds);
    }

    /// <summary>It was confetti; he goes to the plaster of his squad.</summary>
    IEnumerator MovePlayerToEliminatedPosition(DPGPlayerController figure, Actor player)
    {
        yield return Wait.Seconds(kBlastAfter);
        if (!figure.IsAlive()) yield break;
        Effects.Show(mBoom, figure.Node.WorldPosition);
        if (EarnedByHolding(player) is > 0 and var lost) PartyMessages.ShowScoreFlyAnimFor(player, -lost);
        // I shall still find myself
        if (!figure.mainPlayer) figure.ShowOrHideName(false);
        figure.UpdatePlayerState(DPGPlayerState.PassTheBombExplodingtate, true);
        yield return Wait.Seconds(kWalksOff);
        if (!figure.IsAlive() || !figure.IsOut) yield break;
        var spot = GetEliminatedPositionFor(player);
        figure.IsCarried = false;
        figure.PutAt(spot);
        figure.NameAside = 0;
        figure.UpdatePlayerState(DPGPlayerState.Idle, true);
        figure.UpdateDirection(spot.X > 1 ? Direction.LEFT : Direction.RIGHT);
        figure.ShowOrHideName(true);
        if (figure.mainPlayer) figure.ShowJoystick();
    }

    void ShowExplosionIndicator(bool show)
    {
        Tween.StopAll(m_explosionIndicatorImg.Node);
        m_explosionIndicatorImg.Node.Active = show;
        m_explosionIndicatorImg.Alpha = 0;
        if (show) m_explosionIndicatorImg.FadeTo(0.5f, 0.5f).With(Ease.InOutSine).Loop(-1, LoopKind.Back);
    }

    protected override void OnPaused(bool paused)
    {
        if (paused) mBombs.ClearBombTweens();
    }

    public override void PlayForMe(DPGPlayerController me)
    {
        if (mInput.LiveFor > kBotWaits) mInput.PassTheBombBtnPressed();
    }
}
