using System.Collections;
using Client;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace PassTheBomb;

/// <summary>Runs Pass the Bomb on the client: follows its stages, and shows throws, explosions and points.</summary>
public sealed class StateManager : PartyStage
{
    const float kBannerDelay = 0.4f, kThunderDelay = 0.5f, kDevilDelay = 2.5f, kDevilTime = 2.4f;
    const float kBlastDelay = 1, kMoveAsideDelay = 1.5f, kAutopilotDelay = 0.4f, kMinFuseShown = 0.04f;

    [Field] MapView mMap = null!;
    [Field] GameManager mBombs = null!;
    [Field] InputHandler mInput = null!;
    [Field] BurningFuse mFuse = null!;
    [Field] Image m_explosionIndicatorImg = null!;
    [Field] SoundSource m_ptbAudioScource = null!;
    [Field] Sound m_hotStateClip = null!, m_hotterStateClip = null!, m_explosiveStateClip = null!, m_explodingStateClip = null!;
    [Field] Template mBoom = null!;

    /// <summary>The stages in which the fuses burn and bombs can be thrown, in their order.</summary>
    static readonly string[] sFuseStages = [Statuses.PB_NORMAL_STATE, Statuses.PB_CALM_STATE, Statuses.PB_HOT_STATE, Statuses.PB_HOTTER_STATE];

    static readonly Color sHolderColor = Color.Parse("#FF2D4F")!.Value;

    /// <summary>Points that each player has earned by holding bombs, as last shown; by player id.</summary>
    readonly Dictionary<string, int> mShownPoints = [];

    bool mHasSummoned;

    /// <summary>Seconds for which the fuses burn at least before the throwing ends.</summary>
    double mMinBurnTime;

    static BombRules Rules => MatchRules.Of<PartyRules>().Ptb;
    static int Rounds => Rules.Bombs.GetMaxRoundsPossible(PartyRoom.State.MatchPlayers().Count);

    protected override string StatusId => Ids.PTB_STATUS;
    protected override int Round => GameManager.GetUIRoundNumber();
    public override bool KeepsFigures => PartyRoom.PartyStatus == Statuses.DPG_IN_MINIGAME;

    protected override void OnCreated() => m_explosionIndicatorImg.Node.Active = false;

    public override Vector2 GetSpawnPos(Actor player) => PlayerSpawnPositionHandler.GetPlayerSpawnPositionFor(player) ?? GetEliminatedPositionFor(player);

    Vector2 GetEliminatedPositionFor(Actor player) => SpotOf(mMap, "EliminatePosTeam", player);

    /// <summary>
    /// Points that the squad has earned in this round by holding bombs, without those of eliminated players. 0 in the feedback stage, when they are already
    /// part of the score.
    /// </summary>
    public override int EarnedBy(string squadId)
    {
        if (PartyRoom.StatusOf(StatusId) == Statuses.PB_POINT_FEEDBACK_STAGE) return 0;
        var survivors = PartyRoom.State.MatchPlayers().Where(player => player.PlayerIds()?.SquadId == squadId && !player.IsEleminated());
        return survivors.Sum(EarnedByHolding);
    }

    static int EarnedByHolding(Actor player) => (GameManager.GetPassTheBombCompData(player)?.btps ?? 0) * PartyRoom.Multiplier;

    public override void ReadyToGo()
    {
        if (!mHasSummoned) Run(ShowDevilAppearAnim());
        mHasSummoned = true;
    }

    /// <summary>Lets the devil appear with thunder, and vanish again.</summary>
    IEnumerator ShowDevilAppearAnim()
    {
        var thunder = mMap.All("m_thunderEffect").FirstOrDefault();
        var devil = mMap.All("m_devilAnim").FirstOrDefault();
        yield return Wait.Seconds(kThunderDelay);
        QZ_SoundManager.Instance.PlayAudioClip("Devil_Summon");
        thunder?.Active = true;
        thunder?.GetBelow<Skeleton>()?.Play(track: 0, "thunder", loop: false);
        yield return Wait.Seconds(kDevilDelay - kThunderDelay);
        if (devil?.GetBelow<Skeleton>(includeInactive: true) is not { } body) yield break;
        devil.Active = true;
        body.Play(track: 0, "summon_start", loop: false);
        body.Queue(track: 0, "summon_loop", loop: true);
        yield return Wait.Seconds(kDevilTime);
        body.Play(track: 0, "summon_end", loop: false);
        yield return body.FadeTo(0, time: 1);
        devil.Active = false;
        thunder?.Active = false;
    }

    protected override void Show(string stage, bool isLive)
    {
        mBombs.SetBombState(stage);
        // If the client missed the end of the last fuse, its looped sound is still playing. The explosion isn't looped, and may end by itself.
        if (mBombs.IsCalm && m_ptbAudioScource.Loop) m_ptbAudioScource.Stop();
        if (!isLive) PlaceAll();
        SetFuseTimes(stage, isLive);
        switch (stage)
        {
            // Players may have left since the last game.
            case Statuses.PB_INTRO: SquadPlayerStatusManager.Instance?.OnPlayerLeft(); break;
            case Statuses.PB_ROUND_OVERLAY: ShowRoundOverlay(); break;
            case Statuses.PB_POINT_FEEDBACK_STAGE: ShowScorePointsAnim(); break;
            default: HandleBombStates(stage); break;
        }
    }

    /// <summary>Calculates when the fuses were lit, and how long they burn at least.</summary>
    /// <param name="isLive">False if the client joins the stage late.</param>
    void SetFuseTimes(string stage, bool isLive)
    {
        double shortestLastStage = Rules.Last[0];
        mMinBurnTime = BurntAt(Statuses.PB_HOTTER_STATE) + shortestLastStage;
        bool isBurning = sFuseStages.Contains(stage);
        if (!isBurning)
        {
            // A client that joins late may still have the time of an earlier fuse.
            if (!isLive) mBombs.LitAt = Clock.Now;
            return;
        }
        double litAt = Clock.Now - BurntAt(stage);
        bool isFuseNewToClient = !isLive || stage == Statuses.PB_NORMAL_STATE;
        // If stages were skipped, the fuse counts as lit earlier, so that it looks as burnt as usual in this stage. It never counts as lit later.
        mBombs.LitAt = isFuseNewToClient ? litAt : Math.Min(mBombs.LitAt, litAt);
    }

    /// <summary>Seconds for which the fuses have burnt when one of the <see cref="sFuseStages"/> begins, including skipped stages.</summary>
    static double BurntAt(string fuseStage) => sFuseStages.TakeWhile(before => before != fuseStage).Sum(before => Rules.Stages[before]);

    /// <summary>Updates the fuse. It never burns down completely while players can throw, since the end comes at a random time.</summary>
    protected override void OnFrame()
    {
        double burnt = Clock.Now - mBombs.LitAt;
        float left = (float)Math.Max(kMinFuseShown, 1 - burnt / mMinBurnTime);
        mFuse.Show(InputHandler.IsOpen ? left : 0, mBombs.BombState);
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

    /// <summary>Marks the players who hold a bomb with red rings. If the local player is one of them, warns that it is too late to pass the bomb.</summary>
    void MarkHolders()
    {
        foreach (var figure in PartyRoom.Figures.Where(figure => !figure.IsOut)) figure.RippleAnimation(animate: GameManager.IsHolding(figure), sHolderColor);
        if (PartyRoom.MyFigure is not { IsOut: false } me || !GameManager.IsHolding(me)) return;
        ShowExplosionIndicator(true);
        string late = ScriptLocalization.Get("Too late to pass now!");
        SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage($"<color=#FF5A6E>{late}</color>", showDelay: 0, hideDelay: 3, shouldFlashText: false);
    }

    static void ShowScorePointsAnim()
    {
        FLTeamScoreManager.Instance?.ScaleUpOrDownScoreHUD(isLarge: true);
        // The points for holding bombs have flown to the score already, when the bombs were passed.
        PartyMessages.UpdateSquadScore(GameManager.GetUIRoundNumber(), Rounds, player => (player.ScoreCurrentRound()?.Score ?? 0) - EarnedByHolding(player));
        DPGGameManager.Instance?.RemoveLeftPlayers();
    }

    /// <summary>Plays the sound of a stage in a loop, and updates the players' animations.</summary>
    void PlayBombRelatedAudioClip(Sound clip)
    {
        m_ptbAudioScource.Clip = clip;
        m_ptbAudioScource.Loop = true;
        m_ptbAudioScource.Play();
        mBombs.SetAllPlayerAnimState();
    }

    void ShowRoundOverlay()
    {
        mBombs.ClearBombTweens();
        PlaceAll();
        PartyMessages.ClearRecentlyEliminatedList();
        FLTeamScoreManager.Instance?.ScaleUpOrDownScoreHUD(isLarge: false);
        RoundPopUpScreen.AnnounceRound(GameManager.GetUIRoundNumber(), Rounds, kBannerDelay, stays: 1);
        ShowOrHideMyPlayerHighlight(show: true);
        // Despite its name, this lets all players in the circle pop up.
        GameManager.ShowMyPlayerHighlightEffect();
        if (PlayerSpawnPositionHandler.mPTBPlayersAsPerIndex is [var one, var two] && one.PlayerIds()?.SquadId != two.PlayerIds()?.SquadId)
            ShowSquadVsSquadGamePlayMsg(one, two);
    }

    static void ShowSquadVsSquadGamePlayMsg(Actor one, Actor two)
    {
        object?[] words = [.. WordsFor(one), .. WordsFor(two)];
        string message = ScriptLocalization.Format("SQUAD_VS_SQUAD", words);
        SquadWipeOutConsoleMsgManager.Instance?.InitConsoleMessage(message, showDelay: 1.5f, hideDelay: 4, shouldFlashText: false);

        static object?[] WordsFor(Actor player)
        {
            string? squadId = player.PlayerIds()?.SquadId;
            var squad = PartyRoom.SquadOf(squadId);
            return [PartyMessages.LightCode(squadId), squad?.ColorName, squad?.AnimalName];
        }
    }

    /// <summary>Places all players in the circle, facing its centre. Eliminated players who already wait beside it stay there.</summary>
    void PlaceAll()
    {
        foreach (var figure in PartyRoom.Figures)
        {
            if (figure.Player is not { } player) continue;
            bool isWaitingAside = figure.IsOut && !figure.IsCarried;
            if (isWaitingAside) continue;
            var place = GetSpawnPos(player);
            figure.SpawnAt(place, withAnimation: false);
            if (!figure.IsOut) figure.NameOffset = PlayerSpawnPositionHandler.NameOffsetAt(place);
        }
        mBombs.SetAllPlayerAnimState();
        DPGGameManager.Instance?.mainPlayer?.ShowOrHideJoystick(false);
    }

    /// <summary>Shows a throw when a player has passed a bomb. The bomb of a player who has left is handed on without a throw.</summary>
    protected override void OnPlayerChanged(Actor player, Comp comp)
    {
        if (comp.Data is not PassTheBombComp bomb) return;
        ShowNewPoints(player);
        if (!InputHandler.IsOpen || player.IsEleminated() || PartyRoom.FigureOf(player.Id) is not { } figure) return;
        if (bomb.isHoldingBomb)
        {
            mBombs.SetPlayerAnimState(figure);
            return;
        }
        // A player without a bomb whose state changes has just lost their bomb. Usually they have thrown it. If nobody is left to catch it, the bomb
        // disappears.
        bool hasDisappeared = bomb.NextPlayerIndex < 0;
        if (hasDisappeared) mBombs.SetPlayerAnimState(figure);
        // A mere request to pass isn't a throw.
        else if (!bomb.hasRequestedPass) ShowThrow(player, figure);
    }

    void ShowThrow(Actor thrower, DPGPlayerController from)
    {
        var receiver = PlayerSpawnPositionHandler.NextOf(thrower);
        if (PartyRoom.FigureOf(receiver?.Id) is { } to) mBombs.ShowBombThrowAnim(from, to);
    }

    void ShowNewPoints(Actor player)
    {
        int earned = EarnedByHolding(player);
        bool hasMore = mShownPoints.TryGetValue(player.Id, out int before) && earned > before;
        mShownPoints[player.Id] = earned;
        if (!hasMore) return;
        PartyMessages.ShowScoreFlyAnimFor(player, earned - before);
        FLTeamScoreManager.Instance?.UpdateScore();
    }

    static void ShowOrHideMyPlayerHighlight(bool show)
    {
        if (show && PartyRoom.Me.IsEleminated()) return;
        PartyRoom.MyFigure?.RippleAnimation(show);
    }

    /// <summary>Plays the explosion, after which the surviving players cheer.</summary>
    IEnumerator PlayBombExplosionClip()
    {
        mBombs.ClearBombTweens();
        foreach (var figure in PartyRoom.Figures) figure.RippleAnimation(animate: false);
        var safe = PartyRoom.Figures.Where(figure => !figure.IsOut).ToList();
        foreach (var figure in safe) figure.UpdatePlayerState(DPGPlayerState.PassTheBombExplodingAliveState, force: true);
        yield return Wait.Seconds(kBlastDelay);
        ShowExplosionIndicator(false);
        FLTeamScoreManager.Instance?.UpdateScore();
        m_ptbAudioScource.Clip = m_explodingStateClip;
        m_ptbAudioScource.Loop = false;
        m_ptbAudioScource.Play();
        yield return Wait.Seconds(1);
        foreach (var figure in safe.Where(figure => figure.IsAlive())) figure.UpdatePlayerState(DPGPlayerState.DevilPlayGroundShockVictory, force: true);
    }

    protected override void OnEliminated(Actor player)
    {
        if (PartyRoom.FigureOf(player.Id) is not { } figure) return;
        // Despite its name, this notes the elimination.
        PartyMessages.IsEliminatedRecently(player.Id);
        if (!player.IsMe() && player.PlayerIds()?.SquadId == PartyRoom.MySquadId) SquadEliminateUpdateManager.Instance?.ShowStatus(player);
        Run(MovePlayerToEliminatedPosition(figure, player));
        if (player.IsMe()) PartyMessages.ShowNextGameInfoMessage(Round, Rounds);
    }

    /// <summary>Shows the explosion, then moves the eliminated player to the waiting area of the squad.</summary>
    IEnumerator MovePlayerToEliminatedPosition(DPGPlayerController figure, Actor player)
    {
        yield return Wait.Seconds(kBlastDelay);
        if (!figure.IsAlive()) yield break;
        Effects.Show(mBoom, figure.Node.WorldPosition);
        int lost = EarnedByHolding(player);
        if (lost > 0) PartyMessages.ShowScoreFlyAnimFor(player, -lost);
        // The local player's name stays visible, so that they can still find their figure.
        if (!figure.mainPlayer) figure.ShowOrHideName(false);
        figure.UpdatePlayerState(DPGPlayerState.PassTheBombExplodingtate, force: true);
        yield return Wait.Seconds(kMoveAsideDelay);
        if (!figure.IsAlive() || !figure.IsOut) yield break;
        var spot = GetEliminatedPositionFor(player);
        figure.IsCarried = false;
        figure.PutAt(spot);
        figure.NameOffset = 0;
        figure.UpdatePlayerState(DPGPlayerState.Idle, force: true);
        figure.UpdateDirection(spot.X > 0 ? Direction.LEFT : Direction.RIGHT);
        figure.ShowOrHideName(true);
        if (figure.mainPlayer) figure.ShowJoystick();
    }

    void ShowExplosionIndicator(bool show)
    {
        Tween.StopAll(m_explosionIndicatorImg.Node);
        m_explosionIndicatorImg.Node.Active = show;
        m_explosionIndicatorImg.Alpha = 0;
        if (show) m_explosionIndicatorImg.FadeTo(0.5f, time: 0.5f).With(Ease.InOutSine).Loop(times: -1, LoopKind.Back);
    }

    protected override void OnPaused(bool paused)
    {
        if (paused) mBombs.ClearBombTweens();
    }

    public override void PlayForMe(DPGPlayerController me)
    {
        if (mInput.LiveFor > kAutopilotDelay) mInput.PassTheBombBtnPressed();
    }
}
