using System.Collections;
using Client;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace SR_MiniTasks.CookieCarve;

/// <summary>The honeycomb round: players choose a tin, carve a shape out of the biscuit, and break off the rest.</summary>
public sealed class CCGameManager : SquidRound
{
    enum GameStage { Choice, Stage1, Stage2, Finished }

    const float PenaltyFillValue = 0.01f, kHiddenY = -1000, kCookieY = -111, kBarY = 462, kHiddenBarY = 2000;
    const float kFadeTime = 0.5f, kRedAlpha = 0.2f, kRedFadeTime = 0.2f, kHintDelay = 3, kFirstHintDelay = 4;
    const float kTinAlpha = 0.7f, kTinPulseTime = 0.8f, kPieceFadeTime = 0.3f, kShapeFadeTime = 0.6f, kRestFadeTime = 0.4f, kFirstNeedleTime = 1.6f;
    const int kTinPulses = 8;

    [Field] Node mView = null!, Cookie = null!, TinBase = null!;
    [Field] FadeGroup ChoiceContainer = null!, GameContainer = null!;
    [Field] List<Button> Tins = [];
    [Field] internal List<Shape> CookieShapes = [];
    [Field] Image TargetShape = null!, TargetShapeOutline = null!, OverlayCookie = null!, RedOverlay = null!, FTUEHandImage = null!;
    [Field] Skeleton AnimatedCookie = null!;
    [Field] BezierSpline mGroove = null!;
    [Field] SplineWalker FTUEAnimator = null!;
    [Field] CCScratch CookieToScratch = null!;
    [Field] CCPin CarvePin = null!;
    [Field] CCPowerBar PowerBar = null!;
    [Field] CCBreakBar BreakBar = null!;
    [Field] CCStatusManager PlayerStausManager = null!;
    [Field] Label mLuck = null!;
    [Field]
    Sound CarveSound = null!, CookieTinSelected = null!, Stage1CompletedSound = null!, CookiePieceRemovedSound = null!, BreakSound = null!,
        CookieCarvedOutSound = null!;

    GameStage mStage;
    Shape SelectedCookieShape = null!;
    LostReason mLosingReason;
    Action<bool>? gameOverCallBack;
    int fadedCookieCounter;
    bool TinPicked, isPinOut, isFinishColliderEnabled, mIsCookieReady, mIsOpen, mWasCarving;

    public override bool IsCrowded => true;
    public override bool NamesAtFeet => true;
    public override float ViewScale => 1.13f;
    public override bool LetsEmote => !mIsOpen;
    public override bool CoversPeople => mIsOpen;
    public override bool ClearsBodies => true;
    public override bool CountsDown => false;
    public override string IdleClip(bool isOut) => isOut ? SquidClips.SILEliminatedIdleAnimKey : base.IdleClip(isOut);

    protected override void OnFirstFrame()
    {
        foreach (var tin in Tins) tin.Tapped += () => OnChoosing(tin);
        BreakBar.OnTapCallback = ButtonTapped;
        foreach (var shape in CookieShapes) shape.CrackImageGroup.Active = false;
        // Players who rejoin get no second biscuit if they have finished or their biscuit has cracked. On the island, a cracked biscuit leaves them alive.
        bool hasCracked = Me is { IsEliminatedCurrentGame: true };
        mIsOpen = Plays && !IsThrough(Me) && !hasCracked;
        mView.Active = mIsOpen;
        if (mIsOpen) InitHoneyComb();
    }

    /// <summary>Prepares the biscuit and the tins. The room has already chosen the shape, so all tins are alike.</summary>
    void InitHoneyComb()
    {
        SelectedCookieShape = CookieShapes.Find(shape => shape.honeycombShape == Me?.HoneycombShape) ?? CookieShapes[App.Random.Next(CookieShapes.Count)];
        GameContainer.Alpha = 0;
        RedOverlay.Alpha = 0;
        OverlayCookie.Alpha = 0;
        TinBase.Active = false;
        CarvePin.Node.Active = false;
        HideTutorial();
        Cookie.Position = new(0, kHiddenY);
        PowerBar.Node.Position = BreakBar.Node.Position = new(0, kHiddenBarY);
        TargetShape.Sprite = SelectedCookieShape.Base;
        TargetShapeOutline.Sprite = SelectedCookieShape.Outline;
        OverlayCookie.Sprite = SelectedCookieShape.done;
        CookieToScratch.Initialize(SelectedCookieShape.ThreshholdValue, EnableFinishCollider);
        PowerBar.Initialize(Lost);
        mGroove.SetClosedPath(SelectedCookieShape.Groove);
        foreach (var tin in Tins) LidOf(tin).FadeTo(kTinAlpha, kTinPulseTime).Loop(kTinPulses, LoopKind.Back);
        AnimatedCookie.Node.Active = true;
        Game.SFS.RelayHoneyCombStatusData(percentCompleted: 0, (int)SelectedCookieShape.honeycombShape);
        if (Room?.GameStatus == GameStatus.IN_PROGRESS) OnRoundRunning();
    }

    /// <summary>Shows that the choice is a matter of luck, and the seconds left for it.</summary>
    void TellLuck()
    {
        float left = Room?.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0;
        int seconds = (int)MathF.Max(0, MathF.Ceiling(left));
        mLuck.Text = ScriptLocalization.Format("TIN_LUCK", seconds);
    }

    static Image LidOf(Button tin) => tin.Node.GetAllBelow<Image>().Last();

    void OnChoosing(Button selectedTin)
    {
        if (TinPicked) return;
        TinPicked = true;
        foreach (var tin in Tins) Tween.StopAll(LidOf(tin).Node);
        QZ_SoundManager.Instance.PlayAudioClip(CookieTinSelected);
        foreach (var tin in Tins) tin.Interactable = false;
        selectedTin.Node.MoveTo(x: null, kHiddenY, kFadeTime).With(Ease.InBack);
        ChoiceContainer.FadeTo(0, kFadeTime);
        GameContainer.FadeTo(1, kFadeTime);
        TinBase.Active = true;
        Cookie.MoveTo(x: null, kCookieY, kFadeTime).After(kFadeTime).With(Ease.OutBack).OnEnd(() =>
        {
            mIsCookieReady = true;
            InitializeGame();
        });
    }

    /// <summary>Called when the round is running. Begins the carving, or first picks a tin for a player who hasn't chosen one.</summary>
    void OnRoundRunning()
    {
        if (TinPicked) InitializeGame();
        else PickRandomTin();
    }

    void PickRandomTin() => OnChoosing(Tins[App.Random.Next(Tins.Count)]);

    /// <summary>Begins the carving if the biscuit is in its place and the round is running. Called when either has happened.</summary>
    void InitializeGame()
    {
        if (!mIsCookieReady || mStage != GameStage.Choice || Room?.GameStatus != GameStatus.IN_PROGRESS) return;
        mStage = GameStage.Stage1;
        Run(ShowCookieAnimation());
    }

    IEnumerator ShowCookieAnimation()
    {
        SRInGameManager.Instance?.InitConsoleMessage(WithPlaces(ScriptLocalization.Get("HONEYCOMB_CARVE_RULE")), showDelay: 0, hideDelay: 5);
        AnimatedCookie.Play(track: 0, $"press_{BiscuitShapes.NameOf(SelectedCookieShape.honeycombShape)}", loop: false);
        yield return Wait.Seconds(1.5f);
        AnimatedCookie.Node.Active = false;
        CarvePin.Node.Position = SelectedCookieShape.start;
        CarvePin.Node.Active = true;
        InitTutorial(kFirstHintDelay);
        PowerBar.Node.MoveTo(x: null, kBarY, kFadeTime);
    }

    /// <summary>Shows the way along the groove after a delay, unless the player begins to carve before that.</summary>
    void InitTutorial(float delay)
    {
        Unschedule(ShowTutorial);
        Schedule(ShowTutorial, delay);
    }

    void ShowTutorial()
    {
        if (mStage != GameStage.Stage1) return;
        FTUEAnimator.Node.Active = true;
        FTUEHandImage.Alpha = 0;
        FTUEHandImage.FadeTo(1, kFadeTime);
    }

    void HideTutorial()
    {
        Unschedule(ShowTutorial);
        FTUEAnimator.Node.Active = false;
    }

    bool CanCarve
    {
        get
        {
            bool hasPin = mStage == GameStage.Stage1 && CarvePin.Node.Active;
            bool isViewInFront = Game.PlayerCanvasMode == PlayerCanvasMode.eInGameMap;
            return hasPin && isViewInFront && Room?.GameStatus == GameStatus.IN_PROGRESS;
        }
    }

    protected override void OnFrame()
    {
        if (mIsOpen && !TinPicked) TellLuck();
        if (!CanCarve) return;
        var from = CarvePin.Node.Position;
        if (CarvePin.Move() is not { } to)
        {
            // The player has paused, and may need the hint.
            if (mWasCarving) InitTutorial(kHintDelay);
            mWasCarving = false;
            return;
        }
        mWasCarving = true;
        HideTutorial();
        var inner = SelectedCookieShape.InnerCollider;
        var outer = SelectedCookieShape.OuterCollider;
        // Touch updates IsTouched, and returns the number of penalties that are due.
        int penalties = inner.Touch(to) + outer.Touch(to);
        for (int i = 0; i < penalties; i++) Penalize();
        if (inner.IsTouched || outer.IsTouched) PinOut();
        else
        {
            PinIn();
            Carve(from, to);
        }
    }

    /// <summary>Tints the screen red while the pin is outside the groove.</summary>
    void PinOut()
    {
        if (isPinOut) return;
        isPinOut = true;
        RedOverlay.FadeTo(kRedAlpha, kRedFadeTime);
    }

    /// <summary>Removes the red tint, because the pin is back in the groove or no longer in use.</summary>
    void PinIn()
    {
        if (!isPinOut) return;
        isPinOut = false;
        RedOverlay.FadeTo(0, kRedFadeTime);
    }

    /// <summary>Makes the biscuit crack a little, as a penalty for leaving the groove.</summary>
    void Penalize() => PowerBar.AddFillAmount(PenaltyFillValue);

    void Carve(Vector2 from, Vector2 at)
    {
        if (CookieToScratch.Scratch(from, at)) QZ_SoundManager.Instance.CheckIsAlreadyPlayingAndPlayAudioClip(CarveSound);
        if (!isFinishColliderEnabled) return;
        SelectedCookieShape.FinishCollider.Touch(at);
        if (SelectedCookieShape.FinishCollider.IsTouched) InitializeStageTwo();
    }

    /// <summary>
    /// Lets the carving end when the pin reaches the end of the groove, which is also its start. Called when so much has been carved that the pin must be on
    /// its way back.
    /// </summary>
    void EnableFinishCollider() => isFinishColliderEnabled = true;

    void InitializeStageTwo()
    {
        mStage = GameStage.Stage2;
        QZ_SoundManager.Instance.PlayAudioClip(Stage1CompletedSound);
        SRInGameManager.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.HONEYCOMB_SECOND_STAGE_RULE, showDelay: 0, hideDelay: 4);
        PinIn();
        // The last frame stays until all pieces of the biscuit are loaded.
        Renderer.HoldUntilWhole();
        CarvePin.Node.Active = false;
        TargetShapeOutline.Node.Active = false;
        CookieToScratch.ShowMask(false);
        TargetShape.Sprite = SelectedCookieShape.BaseWithOutline;
        SelectedCookieShape.CrackImageGroup.Active = true;
        PowerBar.Node.MoveTo(x: null, kHiddenBarY, kFadeTime);
        BreakBar.Node.MoveTo(x: null, kBarY, kFadeTime).After(kFadeTime).OnEnd(() => BreakBar.Initialize(kFirstNeedleTime));
    }

    void ButtonTapped(bool isInGreen)
    {
        if (mStage != GameStage.Stage2) return;
        if (!isInGreen)
        {
            PlayFinishAnimation(didCookieBreak: true);
            return;
        }
        QZ_SoundManager.Instance.PlayAudioClip(CookiePieceRemovedSound);
        var pieces = SelectedCookieShape.CrackImageGroup.Children;
        pieces[fadedCookieCounter].Get<Image>()!.FadeTo(0, kPieceFadeTime);
        fadedCookieCounter++;
        if (fadedCookieCounter == pieces.Length) PlayFinishAnimation(didCookieBreak: false);
    }

    void Lost() => PlayFinishAnimation(didCookieBreak: true);

    /// <summary>Ends the player's task: shows the broken or the finished biscuit, and reports the result to the room.</summary>
    void PlayFinishAnimation(bool didCookieBreak)
    {
        if (mStage == GameStage.Finished) return;
        mStage = GameStage.Finished;
        HideTutorial();
        BreakBar.StopMovingBar();
        CarvePin.Node.Active = false;
        PinIn();
        if (didCookieBreak)
        {
            mLosingReason = LostReason.Cracked;
            QZ_SoundManager.Instance.PlayAudioClip(BreakSound);
            // Hides everything that would still look whole.
            CookieToScratch.ShowMask(false);
            TargetShape.Node.Active = false;
            TargetShapeOutline.Node.Active = false;
            SelectedCookieShape.CrackImageGroup.Active = false;
            AnimatedCookie.Node.Active = true;
            AnimatedCookie.Play(track: 0, $"break_{BiscuitShapes.NameOf(SelectedCookieShape.honeycombShape)}", loop: false);
        }
        else
        {
            QZ_SoundManager.Instance.PlayAudioClip(CookieCarvedOutSound);
            OverlayCookie.FadeTo(1, kShapeFadeTime);
            TargetShape.FadeTo(0, kRestFadeTime);
        }
        GameFinished(didwin: !didCookieBreak);
    }

    /// <summary>Sets an action that is called when the player's task ends, with true if the biscuit is whole.</summary>
    public void SetCallBackAction(Action<bool> callBack) => gameOverCallBack = callBack;

    void GameFinished(bool didwin)
    {
        Safely.Call(gameOverCallBack, didwin);
        int shape = (int)SelectedCookieShape.honeycombShape;
        if (didwin)
        {
            // The result comes first, since the room accepts a whole biscuit only from players who are through.
            ReportResult();
            Game.SFS.RelayHoneyCombStatusData(PlayerCustomData.HONEYCOMB_WHOLE, shape);
            Schedule(Close, after: 1.6f);
            return;
        }
        // The result comes last, since the room forwards nothing from eliminated players.
        Game.SFS.RelayHoneyCombStatusData(PlayerCustomData.HONEYCOMB_CRACKED, shape);
        ReportResult();
        // In the playground the elimination by the room closes the view.
        if (Game.GameData.Mode != GameMode.SQUID_ISLAND) return;
        Schedule(Close, after: 2.5f);
        // On the island there is no overlay that tells what the cracked biscuit means.
        SRInGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get("OUT_OF_ISLAND_ROUND"), showDelay: 1, hideDelay: 5);
    }

    void ReportResult()
    {
        if (mLosingReason == LostReason.None) Game.SFS.CompleteTask(Util.GetSRTaskID());
        else Game.SFS.FailTask(Util.GetSRTaskID());
    }

    /// <summary>Reports the result again, as the connection may have been lost before the room received it.</summary>
    protected override void OnFullState()
    {
        if (Plays && mStage == GameStage.Finished && !IsThrough(Me)) ReportResult();
    }

    /// <summary>Closes the view of the biscuit, behind which the others may still be carving.</summary>
    void Close()
    {
        // The other players weren't drawn in the meantime, and have to appear all at once.
        if (mIsOpen) Renderer.HoldUntilWhole();
        mIsOpen = mView.Active = false;
        var state = IsThrough(Me) ? PlayerState.MazeWin : PlayerState.Idle;
        MyFigure?.UpdatePlayerState(state, bForceToRefreshAnim: true);
    }

    /// <summary>Shows the others that the local player is carving.</summary>
    public override void OnPlayerFrame(SRPlayerController me)
    {
        if (mIsOpen && Room?.GameStatus == GameStatus.IN_PROGRESS) me.UpdatePlayerState(PlayerState.Carve);
    }

    public override bool AllowsWalking(Player? me) => !mIsOpen && Room?.GameStatus == GameStatus.IN_PROGRESS;

    public override void PlayForMe()
    {
        if (mStage == GameStage.Stage1) CarvePin.Guide ??= FollowGroove;
        else if (mStage == GameStage.Stage2) BreakBar.TapOnGreen();
    }

    /// <summary>Index of the corner to which the autopilot carves.</summary>
    int mCorner = 1;

    /// <summary>Direction from the pin to the next corner of the groove, for the autopilot.</summary>
    Vector2 FollowGroove()
    {
        var at = CarvePin.Node.Position;
        var groove = SelectedCookieShape.Groove;
        while (Vector2.Distance(groove[mCorner % groove.Length], at) < 1) mCorner++;
        return Vector2.Normalize(groove[mCorner % groove.Length] - at);
    }

    protected override void ListenToEvents(string name, CoreEvent? gameEvent)
    {
        base.ListenToEvents(name, gameEvent);
        if (gameEvent is PlayerCustomDataUpdatedEvent updated) ShowProgressOf(Room?.FindPlayer(updated.Id));
        else if (gameEvent is PlayerKilledEvent killed) HCPlayerKilledEvent(killed);
    }

    /// <summary>Shows a message if another player has finished or broken their biscuit.</summary>
    void ShowProgressOf(Player? player)
    {
        if (player is not { IsMe: false, PlayerCustomData: { } progress }) return;
        string name = ClassicLooks.NameOf(player, limit: 14);
        PlayerStausManager.ShowStatus(name, progress.HoneyCombPercent, (HoneycombShape)progress.HoneyCombShapeID);
    }

    protected override void OnStatus(GameStatus status)
    {
        if (!mIsOpen) return;
        if (status == GameStatus.READY_TO_GO)
            SRInGameManager.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.HONEYCOMB_PICK_TIN, showDelay: 0.5f, hideDelay: 7);
        else if (status == GameStatus.IN_PROGRESS) OnRoundRunning();
        else if (status is GameStatus.IN_PROGRESS_CUTSCENE or GameStatus.IN_PROGRESS_RESULT or GameStatus.GAME_END)
        {
            // The room lets the remaining players through once enough others are out.
            bool wasSpared = mStage != GameStage.Finished && IsThrough(Me);
            if (wasSpared) SRInGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get("HONEYCOMB_SPARED"), showDelay: 0, hideDelay: 3);
            Close();
        }
    }

    void HCPlayerKilledEvent(PlayerKilledEvent killed)
    {
        if (Game.GetSRPlayerController(killed.VictimId) is not { isGhost: false } victim) return;
        victim.Die(spawnDeadBody: true);
        if (victim.mainPlayer) PlayDeadOverLayAnimation(killed.KillReason);
        else Eliminations.OnOtherPlayerDeath(victim);
    }

    /// <summary>Shows how the player was eliminated. Messages about others are hidden meanwhile, as they would cover the overlay.</summary>
    void PlayDeadOverLayAnimation(KillReason killReason)
    {
        const float kTime = 3.4f;
        if (mLosingReason == LostReason.None) mLosingReason = LostReasons.Of(killReason);
        PlayerStausManager.Node.Active = false;
        Schedule(() => PlayerStausManager.Node.Active = true, kTime);
        Close();
        Eliminations.OnMyPlayerDeath(ScreenId.CookieKillledOverlayId, kTime, mLosingReason);
    }
}
