using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>What I can do just now: use what is beside me, report, catch, sabotage, and open map, chat and settings.</summary>
public sealed class ButtonManager : Component
{
    const int kNameLength = 14;
    const float kShieldMessage = 5, kLargeKill = 1.15f;
    const string HideIdleAnimkey = "hide_idle_", SearchIdleAnimkey = "scan_idle";

    [Field] ActionButton useImage = null!, killImage = null!, reportImage = null!, sabotageImage = null!;
    [Field] Label mUseButtonLabel = null!, txtKillCoolDownTimer = null!, txtHiddenCoolDownTimer = null!;
    [Field] Button mSettings = null!, mMap = null!;
    [Field] QZEmoteParentBtn mEmoteButton = null!;
    [Field] FadeGroup mAll = null!;

    /// <summary>Who is still there, and how long it lasts.</summary>
    [Field] List<FadeGroup> mBars = [];

    ActionableObject? mThing;
    Player? victim;
    string mBody = "";
    int mRests, mHidesFor;

    public static ButtonManager? Instance { get; private set; }

    /// <summary>No sabotage runs, so the next may come.</summary>
    public bool isSabotageButtonActive { get; set; } = true;

    ButtonType lastActiveButtonType => mThing?.buttonType ?? ButtonType.NONE;

    /// <summary>What the buttons could do just now.</summary>
    public string Offers => $"{mThing?.buttonType} {mThing?.sTaskId} {(victim != null ? "KILL" : "")} {(mBody.Length > 0 ? "REPORT" : "")}".Trim();

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();
    static PlayerController? Figure => Game.GetMyClassicFigure() as PlayerController;
    static bool IsRacing => MazeManagerScript.HasMe;
    static bool IsVenting => VentManager.Instance is { isVenting: true };
    static bool LooksAtMap => Game.PlayerCanvasMode == PlayerCanvasMode.eInGameMap;
    static bool CanEmote => Figure is { m_canEmote: true, isBehindHidingObject: false };
    static bool IsSeeker => Me is { IsDevil: true };

    /// <summary>Just out of one place, or just through with one, nobody may go on to the next.</summary>
    static bool MustWait => HiddenManager.Instance is { CurrentStatus: HIDDEN_STATUS.LOCK or HIDDEN_STATUS.SEARCH_LOCK };
    static string sSuffix => Me is { IsDevil: true } ? "red" : "green";

    protected override void OnCreated()
    {
        Instance = this;
        useImage.Tapped += UseButtonOnTap;
        killImage.Tapped += KillButtonOnTap;
        reportImage.Tapped += ReportButtonOnTap;
        sabotageImage.Tapped += SabotageButtonOnTap;
        mSettings.Tapped += SettingsButtonOnTap;
        mMap.Tapped += MiniMapButtonOnTap;
        mEmoteButton.InitializeButton(onEmoteBtnTapped);
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFirstFrame() => DisableButtons();

    void DisableButtons()
    {
        UseButtonDisable();
        ReportButtonDisable();
        KillButtonDisable();
    }

    protected override void OnFrame()
    {
        // a screen over the map needs the room
        mAll.Alpha = LooksAtMap ? 1 : 0;
        // the plan of the house leads nobody through a maze
        mMap.Node.Active = !IsRacing;
        foreach (var bar in mBars) bar.Alpha = Game.PlayerCanvasMode == PlayerCanvasMode.InCam_AdminUI_Emergency ? 0 : 1;
        if (Me is not { } me) return;
        if (IsRacing) HideButtonsForMaze();
        else ShowButtonsForMaze(me);
        mEmoteButton.Node.Active = !me.IsSpectator;
        mEmoteButton.EnableDisableInteraction(CanEmote);
        ShowHideTimer();
        bool maySabotage = isSabotageButtonActive && SabotageMapScreen.IsReady;
        sabotageImage.Show(maySabotage ? "sabotage_active" : "sabotage_idle", maySabotage);
        SetKillTimerText(me.TimeLeftForTimerType(TimerType.KILL_COOLDOWN) ?? 0);
    }

    /// <summary>Everybody gets what his role can do.</summary>
    void ShowButtons(Player me)
    {
        bool isDevil = me.IsDevil && !me.IsSpectator;
        // a cop catches with his bare hands, and has nothing to press until he stands at a desk
        useImage.Node.Active = !me.IsSpectator && (mThing != null || !me.IsDevil || Game.Mode != GameMode.COPS_N_ROBBERS);
        reportImage.Node.Active = me is { IsSpectator: false, IsAlive: true } && Game.Mode == GameMode.MURDER_MYSTERY;
        SetKillButtonSize(isDevil && me.IsAlive && Game.Mode != GameMode.COPS_N_ROBBERS);
        if (isDevil && Game.Mode == GameMode.MURDER_MYSTERY && !IsVenting) ShowSabotageButton();
        else HideSabotageButton();
    }

    void HideButtons()
    {
        useImage.Node.Active = reportImage.Node.Active = false;
        SetKillButtonSize(false);
        HideSabotageButton();
    }

    void ShowButtonsForMaze(Player me)
    {
        ShowButtons(me);
        InGameTaskList.Shown?.IsPutAway = false;
    }

    /// <summary>Who runs for his life has no other task.</summary>
    void HideButtonsForMaze()
    {
        HideButtons();
        InGameTaskList.Shown?.IsPutAway = true;
    }

    /// <summary>A seeker has hardly any other, so his is larger.</summary>
    void SetKillButtonSize(bool isShown)
    {
        killImage.Node.Active = isShown;
        killImage.Node.Scale = new(Game.Mode == GameMode.HIDE_N_SEEK ? kLargeKill : 1);
    }

    void ShowSabotageButton() => sabotageImage.Node.Active = true;
    void HideSabotageButton() => sabotageImage.Node.Active = false;

    static void DisableEmoteWheelIfOpen() => QZPopUpManager.Instance?.HideEmoteWheel();

    /// <summary>How long I may stay hidden, or must wait until I may hide or look again.</summary>
    void ShowHideTimer()
    {
        int seconds = lastActiveButtonType == ButtonType.HIDE && HiddenManager.Instance is { bTumerOn: true } hides ? (int)MathF.Ceiling(hides.fTime) : 0;
        if (seconds == mHidesFor) return;
        mHidesFor = seconds;
        txtHiddenCoolDownTimer.Text = seconds > 0 ? seconds.ToString(CultureInfo.InvariantCulture) : "";
    }

    public void UseButtonEnable(ActionableObject thing)
    {
        mThing = thing;
        if (thing.buttonType == ButtonType.HIDE && MustWait) useImage.Show(IsSeeker ? SearchIdleAnimkey : HideIdleAnimkey + sSuffix, false);
        else useImage.Show(ClipOf(thing.buttonType, "active"), true);
        SetUseButtonLabel(thing.buttonType);
    }

    /// <summary>In a hiding place the number on the button tells when I have to come out.</summary>
    void SetUseButtonLabel(ButtonType type) => mUseButtonLabel.Text =
        HiddenManager.Instance is { CurrentStatus: HIDDEN_STATUS.AUTOEJECT } ? ScriptLocalization.Get("Auto eject") : ActionableObject.WordFor(type);

    public void UseButtonDisable()
    {
        mThing = null;
        useImage.Show($"use_idle_{sSuffix}", false);
        SetUseButtonLabel(ButtonType.NONE);
    }

    public void ReportButtonEnable(string body)
    {
        if (IsVenting)
        {
            ReportButtonDisable();
            return;
        }
        mBody = body;
        reportImage.Show($"report_active_{sSuffix}", true);
    }

    public void ReportButtonDisable()
    {
        mBody = "";
        reportImage.Show($"report_idle_{sSuffix}", false);
    }

    /// <summary>False while I still have to rest.</summary>
    public bool KillButtonEnable(Player player)
    {
        if (IsVenting || Figure is { pCurrPlayerState: PlayerState.Search } || Me?.TimeLeftForTimerType(TimerType.KILL_COOLDOWN) > 0)
        {
            KillButtonDisable();
            return false;
        }
        victim = player;
        killImage.Show("kill_active", true);
        return true;
    }

    public void KillButtonDisable()
    {
        victim = null;
        killImage.Show("kill_idle", false);
    }

    public void SetKillTimerText(float killTimerLeft)
    {
        int seconds = (int)MathF.Ceiling(killTimerLeft);
        if (seconds == mRests) return;
        mRests = seconds;
        txtKillCoolDownTimer.Text = seconds > 0 ? seconds.ToString(CultureInfo.InvariantCulture) : "";
    }

    public void UseButtonOnTap()
    {
        if (!LooksAtMap || mThing is not { } thing || Me is not { } me) return;
        useImage.Press(ClipOf(thing.buttonType, "press"));
        DisableEmoteWheelIfOpen();
        switch (thing.buttonType)
        {
            case ButtonType.USE when PetErrands.Instance?.Offer(
                thing.sTaskId, () => MatchTasks.Start?.Invoke(thing.sTaskId, thing.SubTaskId, thing.sLocationId)) == true:
                break;
            case ButtonType.USE or ButtonType.SABOTAGE: MatchTasks.Start?.Invoke(thing.sTaskId, thing.SubTaskId, thing.sLocationId); break;
            case ButtonType.VENT:
                (thing.Owner as VentScript)?.ActionOnButtonTap();
                Figure?.PlayerVoiceController.PlayRandomHappyClip();
                break;
            case ButtonType.HIDE when thing.Owner is HiddenScript place && !MustWait:
                HiddenManager.Instance?.Use(place);
                Figure?.PlayerVoiceController.PlayRandomHappyClip();
                break;
            case ButtonType.ADMIN:
                QZGameAnalyticsDataHandler.Instance.TotalTimesAdminUsed++;
                Look(ScreenId.AdminScreenPopupId);
                break;
            case ButtonType.SECURITY_CAM:
                QZGameAnalyticsDataHandler.Instance.TotalTimesCameraUsed++;
                Look(ScreenId.CameraRoomPopupId);
                break;
            case ButtonType.EMERGENCY_MEETING when me.IsAlive:
                QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
                UIManager.Instance.QueuePush(ScreenId.EmergencyMeetingPopupId);
                break;
        }
    }

    /// <summary>Why nothing happens to him.</summary>
    internal static void TellShield(Player player) => InGameManager.Instance?.InitConsoleMessage(
        ScriptLocalization.Format("{0} Has Shield Active", ClassicLooks.NameOf(player, kNameLength)), 0, kShieldMessage);

    public void KillButtonOnTap()
    {
        if (!LooksAtMap || victim is not { } caught) return;
        if (Game.GetClassicFigure(caught.Id) is PlayerController { hasPetPowerActive: true })
        {
            TellShield(caught);
            DisableEmoteWheelIfOpen();
            return;
        }
        killImage.Press("kill_press");
        Game.SFS.KillPlayer(caught);
        QZGameAnalyticsDataHandler.Instance.KillsMadeWhenBeingImposter++;
        QZ_SoundManager.Instance.PlayAudioClip("Knockout");
        DisableEmoteWheelIfOpen();
        (Game.GetClassicFigure(caught.Id) as PlayerController)?.HighlightHumanToKill(false);
        KillButtonDisable();
    }

    public void ReportButtonOnTap()
    {
        if (!LooksAtMap || Game.GameData.GetPlayerById(mBody) is not { } body) return;
        reportImage.Press($"report_press_{sSuffix}");
        Game.SFS.ReportBody(body);
        QZGameAnalyticsDataHandler.Instance.BodyReportsByPlayer++;
        Figure?.PlayerVoiceController.PlayRandomSadClip();
        DisableEmoteWheelIfOpen();
        ReportButtonDisable();
    }

    public void SabotageButtonOnTap()
    {
        if (!LooksAtMap) return;
        sabotageImage.Press("sabotage_press");
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        DisableEmoteWheelIfOpen();
        UIManager.Instance.QueuePush(ScreenId.SabotageScreenId);
    }

    /// <summary>Not in the moment in which everybody is sent into the maze.</summary>
    public static void SettingsButtonOnTap()
    {
        if (Game.GameData.Game?.MazeState is not { MazeStatus: MazeStatus.STARTING }) QZPopUpManager.Instance?.ShowSettingsInMatch();
    }

    public static void MiniMapButtonOnTap()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        UIManager.Instance.QueuePush(ScreenId.MiniMapnPopupId);
        QZ_GameEventHandler.Instance().TriggerOnMiniMapOpened(true);
    }

    public static void onEmoteBtnTapped() => QZPopUpManager.Instance?.ShowEmoteWheel();

    static void Look(PopUp.Id screen)
    {
        PlayPlayerVoiceClips();
        ShowPetHappyAnim();
        UIManager.Instance.QueuePush(screen);
    }

    static void PlayPlayerVoiceClips() => Figure?.PlayerVoiceController.PlayRandomPlayerVoiceClips();
    static void ShowPetHappyAnim() => Figure?.petController?.PlayHappyAnim();

    static string ClipOf(ButtonType type, string state) => type switch
    {
        ButtonType.VENT => $"vent_{(IsVenting ? "out" : "in")}_{state}",
        ButtonType.HIDE when IsSeeker => $"scan_{state}",
        ButtonType.HIDE => $"hide_{(HiddenManager.Instance is { isHidden: true } ? "out" : "in")}_{state}",
        ButtonType.ADMIN => $"admin_{state}_{sSuffix}",
        ButtonType.SECURITY_CAM => $"cam_{state}_{sSuffix}",
        _ => $"use_{state}_{sSuffix}",
    };
}
