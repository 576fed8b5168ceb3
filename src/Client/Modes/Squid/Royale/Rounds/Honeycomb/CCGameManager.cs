using System.Collections;
using Client;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace SR_MiniTasks.CookieCarve;

/// <summary>The biscuit: choose a tin, carve the shape out of it, and break off what is left over.</summary>
public sealed class CCGameManager : SquidRound
{
    enum GameStage { Choice, Stage1, Stage2, Finished }

    const float kUnit = 3.2f, kCut = 7.5f, kPenalty = 0.125f, kTinDown = -1000, kCookie = -111, kBar = 462, kBarAway = 2000, kFade = 0.5f, kRed = 0.2f,
        kHintAfter = 3, kTinPale = 0.7f, kTinPulse = 0.8f;
    const int kTinPulses = 8;
    const int kWhole = 100, kCracked = -1;

    [Field] MapView mMap = null!;
    [Field] Node mView = null!, Cookie = null!, TinBase = null!, PowerBar = null!, BreakBar = null!, mHint = null!;
    [Field] FadeGroup ChoiceContainer = null!, GameContainer = null!;
    [Field] List<Button> Tins = [];
    [Field] List<Shape> CookieShapes = [];
    [Field] Image TargetShape = null!, TargetShapeOutline = null!, CookieToScratch = null!, BreakingIndicator = null!, RedOverlay = null!;
    [Field] Skeleton AnimatedCookie = null!;
    [Field] BezierSpline mGroove = null!;
    [Field] CCPin CarvePin = null!;
    [Field] CCBreakBar mBreakBar = null!;
    [Field] RoundToasts PlayerStausManager = null!;
    [Field] List<Sprite> mShapePictures = [];
    [Field]
    Sound CarveSound = null!, CookieTinSelected = null!, Stage1CompletedSound = null!, CookiePieceRemovedSound = null!, BreakSound = null!,
        CookieCarvedOutSound = null!;

    readonly WipeMask mMask = new(new Vector2(200 * kUnit));
    GameStage mStage;
    Shape SelectedCookieShape = null!;
    int fadedCookieCounter;
    bool TinPicked, isPinOut, mIsReady, mIsOpen;
    float mCarved, mRested;

    public override bool ShowsNames => false;
    public override bool LetsEmote => !mIsOpen;

    protected override void OnFirstFrame()
    {
        foreach (var tin in Tins) tin.Tapped += () => OnChoosing(tin);
        mBreakBar.OnTapCallback = ButtonTapped;
        foreach (var shape in CookieShapes) shape.CrackImageGroup.Active = false;
        mIsOpen = mView.Active = Plays && !IsThrough(Me);
        if (mIsOpen) InitHoneyComb();
    }

    /// <summary>The room has dealt the shape already: no tin is better than another.</summary>
    void InitHoneyComb()
    {
        SelectedCookieShape = CookieShapes.Find(shape => shape.honeycombShape == Me?.HoneycombShape) ?? CookieShapes[App.Random.Next(CookieShapes.Count)];
        GameContainer.Alpha = RedOverlay.Alpha = BreakingIndicator.Fill = 0;
        TinBase.Active = mHint.Active = CarvePin.Node.Active = false;
        Cookie.Position = new(0, kTinDown);
        PowerBar.Position = BreakBar.Position = new(0, kBarAway);
        (TargetShape.Sprite, TargetShapeOutline.Sprite) = (SelectedCookieShape.Base, SelectedCookieShape.Outline);
        CookieToScratch.Cover = mMask.Texture;
        mGroove.LeadRound(SelectedCookieShape.Groove);
        foreach (var tin in Tins) LidOf(tin).FadeTo(kTinPale, kTinPulse).Loop(kTinPulses, LoopKind.Back);
        AnimatedCookie.Node.Active = true;
        Game.SFS.RelayHoneyCombStatusData(0, (int)SelectedCookieShape.honeycombShape);
        if (Room?.GameStatus == GameStatus.IN_PROGRESS) PickRandomTin();
    }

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
        SRInGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get("HONEYCOMB_CARVE_RULE"), 0, 5);
        AnimatedCookie.Play(0, $"press_{Sweets.NameOf(SelectedCookieShape.honeycombShape)}", false);
        yield return Wait.Seconds(1.5f);
        AnimatedCookie.Node.Active = false;
        CarvePin.Node.Position = SelectedCookieShape.start;
        CarvePin.Node.Active = mHint.Active = true;
        PowerBar.MoveTo(null, kBar, kFade);
    }

    protected override void OnFrame()
    {
        if (mStage != GameStage.Stage1 || !CarvePin.Node.Active || Room?.GameStatus != GameStatus.IN_PROGRESS
            || Game.PlayerCanvasMode != PlayerCanvasMode.eInGameMap) return;
        var from = CarvePin.Node.Position;
        if (CarvePin.Move() is not { } at)
        {
            if ((mRested += Clock.Delta) > kHintAfter) mHint.Active = true;
            return;
        }
        mRested = 0;
        mHint.Active = false;
        SetPinOut(!SelectedCookieShape.IsInGroove(at));
        if (isPinOut) Penalize();
        else Carve(from, at);
    }

    void SetPinOut(bool value)
    {
        if (value == isPinOut) return;
        isPinOut = value;
        RedOverlay.FadeTo(value ? kRed : 0, 0.2f);
    }

    /// <summary>Beside the groove the biscuit begins to crack.</summary>
    void Penalize()
    {
        BreakingIndicator.Fill += kPenalty * Clock.Delta;
        if (BreakingIndicator.Fill >= 1) GameFinished(false);
    }

    void Carve(Vector2 from, Vector2 at)
    {
        if (mMask.Wipe(from * kUnit, at * kUnit, kCut * kUnit) && (mCarved -= Clock.Delta) <= 0)
        {
            mCarved = CarveSound.Length;
            QZ_SoundManager.Instance.PlayAudioClip(CarveSound);
        }
        if (mMask.Share > SelectedCookieShape.ThreshholdValue && SelectedCookieShape.IsAtFinish(at)) InitializeStageTwo();
    }

    void InitializeStageTwo()
    {
        mStage = GameStage.Stage2;
        QZ_SoundManager.Instance.PlayAudioClip(Stage1CompletedSound);
        SRInGameManager.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.HONEYCOMB_SECOND_STAGE_RULE, 0, 4);
        SetPinOut(false);
        CarvePin.Node.Active = CookieToScratch.Node.Active = TargetShapeOutline.Node.Active = false;
        TargetShape.Sprite = SelectedCookieShape.BaseWithOutline;
        SelectedCookieShape.CrackImageGroup.Active = true;
        PowerBar.MoveTo(null, kBarAway, kFade);
        BreakBar.MoveTo(null, kBar, kFade).After(kFade).OnEnd(mBreakBar.Begin);
    }

    void ButtonTapped(bool isInGreen)
    {
        if (mStage != GameStage.Stage2) return;
        if (!isInGreen)
        {
            GameFinished(false);
            return;
        }
        QZ_SoundManager.Instance.PlayAudioClip(CookiePieceRemovedSound);
        var pieces = SelectedCookieShape.CrackImageGroup.Children;
        pieces[fadedCookieCounter].Get<Image>()!.FadeTo(0, 0.3f);
        if (++fadedCookieCounter < pieces.Length) return;
        mBreakBar.End();
        GameFinished(true);
    }

    void GameFinished(bool didwin)
    {
        if (mStage == GameStage.Finished) return;
        mStage = GameStage.Finished;
        mBreakBar.End();
        CarvePin.Node.Active = false;
        SetPinOut(false);
        int shape = (int)SelectedCookieShape.honeycombShape;
        if (didwin)
        {
            QZ_SoundManager.Instance.PlayAudioClip(CookieCarvedOutSound);
            Game.SFS.CompleteTask(Util.GetSRTaskID());
            Game.SFS.RelayHoneyCombStatusData(kWhole, shape);
            Schedule(Close, 1.6f);
            return;
        }
        QZ_SoundManager.Instance.PlayAudioClip(BreakSound);
        AnimatedCookie.Node.Active = true;
        AnimatedCookie.Play(0, $"break_{Sweets.NameOf(SelectedCookieShape.honeycombShape)}", false);
        Game.SFS.FailTask(Util.GetSRTaskID());
        Game.SFS.RelayHoneyCombStatusData(kCracked, shape);
        if (Game.GameData.Mode == GameMode.SQUID_ISLAND) Schedule(Close, 2.5f);
    }

    /// <summary>Back among the others, who still carve.</summary>
    void Close()
    {
        mIsOpen = mView.Active = false;
        MyFigure?.UpdatePlayerState(PlayerState.Idle, true);
    }

    public override Vector2 GetSpawnPos(Player player)
    {
        int place = Entered.FindIndex(other => other.Id == player.Id);
        var spots = mMap.Layout!.Spawns["SpawnPos"];
        return mMap.Node.ToWorld(spots[Math.Max(0, place) % spots.Length]);
    }

    public override bool LetsWalk(Player? me) => !mIsOpen && Room?.GameStatus == GameStatus.IN_PROGRESS;

    public override void PlayForMe()
    {
        if (mStage == GameStage.Stage1) CarvePin.Guide ??= FollowGroove;
        else if (mStage == GameStage.Stage2) mBreakBar.TapOnGreen();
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
        if (told is not PlayerCustomDataUpdatedEvent { Id: var id }
            || Room?.FindPlayer(id) is not { IsMe: false, PlayerCustomData: { HoneyCombPercent: kWhole or kCracked } how } other) return;
        var picture = mShapePictures[Math.Clamp(how.HoneyCombShapeID - 1, 0, mShapePictures.Count - 1)];
        string fate = ScriptLocalization.Get(how.HoneyCombPercent == kWhole ? "PASSED" : "ELIMINATED");
        PlayerStausManager.Show(picture, $"{ClassicLooks.NameOf(other, 10)} {fate}");
    }

    protected override void OnStatus(GameStatus status)
    {
        if (!mIsOpen) return;
        if (status == GameStatus.READY_TO_GO)
            SRInGameManager.Instance?.InitConsoleMessage(QZ_UI_Screen_Strings.HONEYCOMB_PICK_TIN, 0.5f, 4);
        else if (status == GameStatus.IN_PROGRESS) PickRandomTin();
        else if (status is GameStatus.IN_PROGRESS_CUTSCENE or GameStatus.IN_PROGRESS_RESULT) Close();
    }

    public override void OnKilled(SRGameSceneManager scene, PlayerKilledEvent killed)
    {
        if (Game.GetSRPlayerController(killed.VictimId) is not { isGhost: false } victim) return;
        victim.Die(true);
        if (!victim.mainPlayer)
        {
            scene.Eliminations.OnOtherPlayerDeath(victim);
            return;
        }
        CCKilledOverlay.LostReason = killed.KillReason == KillReason.BYSELF ? QZ_UI_Screen_Strings.COOKIE_CRACKED : QZ_UI_Screen_Strings.TIMEOUT;
        Close();
        scene.Eliminations.OnMyPlayerDeath(ScreenId.CookieKillledOverlayId, 3.4f);
    }
}
