using System.Collections;
using Client;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace SR_MiniTasks.CookieCarve;

/// <summary>The biscuit: choose a tin, carve the shape out of it, and break off what is left over.</summary>
public sealed class CCGameManager : SquidRound
{
    enum GameStage { Choice, Stage1, Stage2, Finished }

    const float PenaltyFillValue = 0.01f, kTinDown = -1000, kCookie = -111, kBar = 462, kBarAway = 2000, kFade = 0.5f, kRed = 0.2f, kStraysFade = 0.2f,
        kHintAfter = 3, kFirstHintAfter = 4, kTinPale = 0.7f, kTinPulse = 0.8f, kPiece = 0.3f, kOut = 0.6f, kLeft = 0.4f, kFirstSweep = 1.6f;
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
    bool TinPicked, isPinOut, isFinishColliderEnabled, mIsReady, mIsOpen, mIsHeld;

    public override bool IsCrowded => true;
    public override bool NamesAtFeet => true;
    public override float Distance => 1.13f;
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
        // Whose biscuit has cracked on the island is still in, but gets no second one.
        mIsOpen = mView.Active = Plays && !IsThrough(Me) && Me is not { IsEliminatedCurrentGame: true };
        if (mIsOpen) InitHoneyComb();
    }

    /// <summary>The room has dealt the shape already: no tin is better than another.</summary>
    void InitHoneyComb()
    {
        SelectedCookieShape = CookieShapes.Find(shape => shape.honeycombShape == Me?.HoneycombShape) ?? CookieShapes[App.Random.Next(CookieShapes.Count)];
        GameContainer.Alpha = RedOverlay.Alpha = OverlayCookie.Alpha = 0;
        TinBase.Active = CarvePin.Node.Active = false;
        HideTutorial();
        Cookie.Position = new(0, kTinDown);
        PowerBar.Node.Position = BreakBar.Node.Position = new(0, kBarAway);
        (TargetShape.Sprite, TargetShapeOutline.Sprite) = (SelectedCookieShape.Base, SelectedCookieShape.Outline);
        OverlayCookie.Sprite = SelectedCookieShape.done;
        CookieToScratch.Initialize(SelectedCookieShape.ThreshholdValue, EnableFinishCollider);
        PowerBar.Initialize(Lost);
        mGroove.LeadRound(SelectedCookieShape.Groove);
        foreach (var tin in Tins) LidOf(tin).FadeTo(kTinPale, kTinPulse).Loop(kTinPulses, LoopKind.Back);
        AnimatedCookie.Node.Active = true;
        Game.SFS.RelayHoneyCombStatusData(0, (int)SelectedCookieShape.honeycombShape);
        if (Room?.GameStatus == GameStatus.IN_PROGRESS) PickRandomTin();
    }

    /// <summary>Why there are several tins, and how long one may look at them.</summary>
    void TellLuck() => mLuck.Text = ScriptLocalization.Format("TIN_LUCK",
        (int)MathF.Max(0, MathF.Ceiling(Room?.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) ?? 0)));

    static Image LidOf(Button tin) => tin.Node.GetAllBelow<Image>().Last();

    void OnChoosing(Button selectedTin)
    {
        if (TinPicked) return;
        TinPicked = true;
        foreach (var tin in Tins) Tween.StopAll(LidOf(tin).Node);
        QZ_SoundManager.Instance.PlayAudioClip(CookieTinSelected);
        foreach (var tin in Tins) tin.Interactable = false;
        selectedTin.Node.MoveTo(null, kTinDown, kFade).With(Ease.InBack);
        ChoiceContainer.FadeTo(0, kFade);
        GameContainer.FadeTo(1, kFade);
        TinBase.Active = true;
        Cookie.MoveTo(null, kCookie, kFade).After(kFade).With(Ease.OutBack).OnEnd(() =>
        {
            mIsReady = true;
            InitializeGame();
        });
    }

    void PickRandomTin()
    {
        if (TinPicked) InitializeGame();
        else OnChoosing(Tins[App.Random.Next(Tins.Count)]);
    }

    /// <summary>Begins when both the biscuit and the round are ready.</summary>
    void InitializeGame()
    {
        if (!mIsReady || mStage != GameStage.Choice || Room?.GameStatus != GameStatus.IN_PROGRESS) return;
        mStage = GameStage.Stage1;
        Run(ShowCookieAnimation());
    }

    IEnumerator ShowCookieAnimation()
    {
        SRInGameManager.Instance?.InitConsoleMessage(WithPlaces(ScriptLocalization.Get("HONEYCOMB_CARVE_RULE")), 0, 5);
        AnimatedCookie.Play(0, $"press_{Sweets.NameOf(SelectedCookieShape.honeycombShape)}", false);
        yield return Wait.Seconds(1.5f);
        AnimatedCookie.Node.Active = false;
        CarvePin.Node.Position = SelectedCookieShape.start;
        CarvePin.Node.Active = true;
        InitTutorial(kFirstHintAfter);
        PowerBar.Node.MoveTo(null, kBar, kFade);
    }

    /// <summary>Shows the way round if nobody carves until then.</summary>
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
        FTUEHandImage.FadeTo(1, kFade);
    }

    void HideTutorial()
    {
        Unschedule(ShowTutorial);
        FTUEAnimator.Node.Active = false;
    }

    protected override void OnFrame()
    {
        if (mIsOpen && !TinPicked) TellLuck();
        if (mStage != GameStage.Stage1 || !CarvePin.Node.Active || Room?.GameStatus != GameStatus.IN_PROGRESS
            || Game.PlayerCanvasMode != PlayerCanvasMode.eInGameMap) return;
        var from = CarvePin.Node.Position;
        var at = CarvePin.Move();
        if (mIsHeld && at is null) InitTutorial(kHintAfter);
        mIsHeld = at is not null;
        if (at is not { } pin) return;
        HideTutorial();
        for (int strayed = SelectedCookieShape.InnerCollider.Touch(pin) + SelectedCookieShape.OuterCollider.Touch(pin); strayed > 0; strayed--) Penalize();
        if (SelectedCookieShape.InnerCollider.IsTouched || SelectedCookieShape.OuterCollider.IsTouched) PinOut();
        else
        {
            PinIn();
            Carve(from, pin);
        }
    }

    void PinOut()
    {
        if (isPinOut) return;
        isPinOut = true;
        RedOverlay.FadeTo(kRed, kStraysFade);
    }

    void PinIn()
    {
        if (!isPinOut) return;
        isPinOut = false;
        RedOverlay.FadeTo(0, kStraysFade);
    }

    /// <summary>Beside the groove the biscuit begins to crack.</summary>
    void Penalize() => PowerBar.AddFillAmount(PenaltyFillValue);

    void Carve(Vector2 from, Vector2 at)
    {
        if (CookieToScratch.Scratch(from, at)) QZ_SoundManager.Instance.CheckIsAlreadyPlayingAndPlayAudioClip(CarveSound);
        if (!isFinishColliderEnabled) return;
        SelectedCookieShape.FinishCollider.Touch(at);
        if (SelectedCookieShape.FinishCollider.IsTouched) InitializeStageTwo();
    }

    /// <summary>So much has been cut that the pin can only be on its way home.</summary>
    void EnableFinishCollider() => isFinishColliderEnabled = true;

    void InitializeStageTwo()
    {
        mStage = GameStage.Stage2;
        QZ_SoundManager.Instance.PlayAudioClip(Stage1CompletedSound);
        SRInGameManager.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.HONEYCOMB_SECOND_STAGE_RULE, 0, 4);
        PinIn();
        // its pieces must not come one by one
        Renderer.HoldUntilWhole();
        CarvePin.Node.Active = TargetShapeOutline.Node.Active = false;
        CookieToScratch.ShowMask(false);
        TargetShape.Sprite = SelectedCookieShape.BaseWithOutline;
        SelectedCookieShape.CrackImageGroup.Active = true;
        PowerBar.Node.MoveTo(null, kBarAway, kFade);
        BreakBar.Node.MoveTo(null, kBar, kFade).After(kFade).OnEnd(() => BreakBar.Initialize(kFirstSweep));
    }

    void ButtonTapped(bool isInGreen)
    {
        if (mStage != GameStage.Stage2) return;
        if (!isInGreen)
        {
            PlayFinishAnimation(true);
            return;
        }
        QZ_SoundManager.Instance.PlayAudioClip(CookiePieceRemovedSound);
        var pieces = SelectedCookieShape.CrackImageGroup.Children;
        pieces[fadedCookieCounter].Get<Image>()!.FadeTo(0, kPiece);
        if (++fadedCookieCounter == pieces.Length) PlayFinishAnimation(false);
    }

    void Lost() => PlayFinishAnimation(true);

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
            // nothing whole stays in the tin from which its pieces fall
            CookieToScratch.ShowMask(false);
            TargetShape.Node.Active = TargetShapeOutline.Node.Active = SelectedCookieShape.CrackImageGroup.Active = false;
            AnimatedCookie.Node.Active = true;
            AnimatedCookie.Play(0, $"break_{Sweets.NameOf(SelectedCookieShape.honeycombShape)}", false);
        }
        else
        {
            QZ_SoundManager.Instance.PlayAudioClip(CookieCarvedOutSound);
            OverlayCookie.FadeTo(1, kOut);
            TargetShape.FadeTo(0, kLeft);
        }
        GameFinished(!didCookieBreak);
    }

    /// <summary>Somebody wants to know how it ends.</summary>
    public void SetCallBackAction(Action<bool> callBack) => gameOverCallBack = callBack;

    void GameFinished(bool didwin)
    {
        Safely.Call(gameOverCallBack, didwin);
        int shape = (int)SelectedCookieShape.honeycombShape;
        // The room believes in a whole one only from who is through, and passes on nothing more from who is out.
        if (didwin) TellHowItEnded();
        Game.SFS.RelayHoneyCombStatusData(didwin ? PlayerCustomData.HONEYCOMB_WHOLE : PlayerCustomData.HONEYCOMB_CRACKED, shape);
        if (!didwin) TellHowItEnded();
        // who is out is taken away by the room
        if (didwin) Schedule(Close, 1.6f);
        else if (Game.GameData.Mode == GameMode.SQUID_ISLAND)
        {
            Schedule(Close, 2.5f);
            // nobody shoots there, and a cracked biscuit alone doesn't say what it costs
            SRInGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get("OUT_OF_ISLAND_ROUND"), 1, 5);
        }
    }

    void TellHowItEnded()
    {
        if (mLosingReason == LostReason.None) Game.SFS.CompleteTask(Util.GetSRTaskID());
        else Game.SFS.FailTask(Util.GetSRTaskID());
    }

    /// <summary>The line may have broken before the room heard of it.</summary>
    protected override void OnFullState()
    {
        if (Plays && mStage == GameStage.Finished && !IsThrough(Me)) TellHowItEnded();
    }

    /// <summary>Back among the others, who still carve.</summary>
    void Close()
    {
        // they were not drawn meanwhile, and must not come back piece by piece
        if (mIsOpen) Renderer.HoldUntilWhole();
        mIsOpen = mView.Active = false;
        MyFigure?.UpdatePlayerState(IsThrough(Me) ? PlayerState.MazeWin : PlayerState.Idle, true);
    }

    /// <summary>The others see me at it too.</summary>
    public override void Watch(SRPlayerController me)
    {
        if (mIsOpen && Room?.GameStatus == GameStatus.IN_PROGRESS) me.UpdatePlayerState(PlayerState.Carve);
    }

    public override bool LetsWalk(Player? me) => !mIsOpen && Room?.GameStatus == GameStatus.IN_PROGRESS;

    public override void PlayForMe()
    {
        if (mStage == GameStage.Stage1) CarvePin.Guide ??= FollowGroove;
        else if (mStage == GameStage.Stage2) BreakBar.TapOnGreen();
    }

    int mCorner = 1;

    /// <summary>From corner to corner.</summary>
    Vector2 FollowGroove()
    {
        var at = CarvePin.Node.Position;
        var groove = SelectedCookieShape.Groove;
        while (Vector2.Distance(groove[mCorner % groove.Length], at) < 1) mCorner++;
        return Vector2.Normalize(groove[mCorner % groove.Length] - at);
    }

    protected override void ListenToEvents(string name, CoreEvent? told)
    {
        base.ListenToEvents(name, told);
        if (told is PlayerCustomDataUpdatedEvent { Id: var id } && Room?.FindPlayer(id) is { IsMe: false, PlayerCustomData: { } how } other)
            PlayerStausManager.ShowStatus(ClassicLooks.NameOf(other, 14), how.HoneyCombPercent, (HoneycombShape)how.HoneyCombShapeID);
        else if (told is PlayerKilledEvent killed) HCPlayerKilledEvent(killed);
    }

    protected override void OnStatus(GameStatus status)
    {
        if (!mIsOpen) return;
        if (status == GameStatus.READY_TO_GO)
            SRInGameManager.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.HONEYCOMB_PICK_TIN, 0.5f, 7);
        else if (status == GameStatus.IN_PROGRESS) PickRandomTin();
        else if (status is GameStatus.IN_PROGRESS_CUTSCENE or GameStatus.IN_PROGRESS_RESULT or GameStatus.GAME_END)
        {
            if (mStage != GameStage.Finished && IsThrough(Me)) SRInGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get("HONEYCOMB_SPARED"), 0, 3);
            Close();
        }
    }

    void HCPlayerKilledEvent(PlayerKilledEvent killed)
    {
        if (Game.GetSRPlayerController(killed.VictimId) is not { isGhost: false } victim) return;
        victim.Die(true);
        if (victim.mainPlayer) PlayDeadOverLayAnimation(killed.KillReason);
        else Eliminations.OnOtherPlayerDeath(victim);
    }

    /// <summary>News of others would lie over it.</summary>
    void PlayDeadOverLayAnimation(KillReason killed)
    {
        const float kTime = 3.4f;
        if (mLosingReason == LostReason.None) mLosingReason = LostReasons.Of(killed);
        PlayerStausManager.Node.Active = false;
        Schedule(() => PlayerStausManager.Node.Active = true, kTime);
        Close();
        Eliminations.OnMyPlayerDeath(ScreenId.CookieKillledOverlayId, kTime, mLosingReason);
    }
}
