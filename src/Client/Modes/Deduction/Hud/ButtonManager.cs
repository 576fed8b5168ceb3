using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>What I can do just now: use what is beside me, report, catch, sabotage, and open map, chat and settings.</summary>
public sealed class ButtonManager : Component
{
    const int kNameLength = 14;
    const float kShieldMessage = 2;

    [Field] ActionButton mUse = null!, mKill = null!, mReport = null!, mSabotage = null!;
    [Field] Label mUseButtonLabel = null!, txtKillCoolDownTimer = null!, txtHiddenCoolDownTimer = null!;
    [Field] Button mSettings = null!, mMap = null!, mEmoteButton = null!;
    [Field] FadeGroup mAll = null!;

    ActionableObject? mThing;
    Player? victim;
    string mBody = "";
    int mRests, mHidesFor;

    public static ButtonManager? Instance { get; private set; }

    /// <summary>No sabotage runs, so the next may come.</summary>
    public bool isSabotageButtonActive { get; set; } = true;

    /// <summary>What the buttons could do just now.</summary>
    public string Offers => $"{mThing?.buttonType} {mThing?.TaskId} {(victim != null ? "KILL" : "")} {(mBody.Length > 0 ? "REPORT" : "")}".Trim();

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();
    static PlayerController? Figure => Game.GetMyClassicFigure() as PlayerController;
    static bool IsRacing => MazeManagerScript.IsMine;
    static bool IsVenting => VentManager.Instance is { isVenting: true };
    static bool LooksAtMap => Game.PlayerCanvasMode == PlayerCanvasMode.eInGameMap;
    static bool CanEmote => Figure is { m_canEmote: true, isBehindHiding: false };
    static string sSuffix => Me is { IsDevil: true } ? "red" : "green";

    protected override void OnCreated()
    {
        Instance = this;
        mUse.Tapped += UseButtonOnTap;
        mKill.Tapped += KillButtonOnTap;
        mReport.Tapped += ReportButtonOnTap;
        mSabotage.Tapped += SabotageButtonOnTap;
        mSettings.Tapped += SettingsButtonOnTap;
        mMap.Tapped += MiniMapButtonOnTap;
        mEmoteButton.Tapped += onEmoteBtnTapped;
    }

    protected override void OnEnabled() => GameActionManager.PlayerGameActions.OnPlayerStateChanged += OnPlayerStateChanged;
    protected override void OnDisabled() => GameActionManager.PlayerGameActions.OnPlayerStateChanged -= OnPlayerStateChanged;

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFirstFrame()
    {
        UseButtonDisable();
        ReportButtonDisable();
        KillButtonDisable();
    }

    protected override void OnFrame()
    {
        // a screen over the map needs the room
        mAll.Alpha = LooksAtMap ? 1 : 0;
        if (Me is not { } me) return;
        bool isDevil = me.IsDevil && !me.IsSpectator;
        mUse.Node.Active = !me.IsSpectator && !IsRacing;
        mReport.Node.Active = me is { IsSpectator: false, IsAlive: true } && Game.Mode == GameMode.MURDER_MYSTERY && !IsRacing;
        mKill.Node.Active = isDevil && me.IsAlive && Game.Mode != GameMode.COPS_N_ROBBERS && !IsRacing;
        mSabotage.Node.Active = isDevil && Game.Mode == GameMode.MURDER_MYSTERY && !IsVenting && !IsRacing;
        mEmoteButton.Node.Active = !me.IsSpectator;
        mEmoteButton.Interactable = CanEmote;
        ShowHideTimer();
        mSabotage.Show(isSabotageButtonActive ? "sabotage_active" : "sabotage_idle", isSabotageButtonActive);
        SetKillTimerText(me.TimeLeftForTimerType(TimerType.KILL_COOLDOWN) ?? 0);
    }

    static void OnPlayerStateChanged(PlayerState state)
    {
        if (!CanEmote) QZPopUpManager.Instance?.HideEmoteWheel();
    }

    /// <summary>How long I may stay hidden, or must wait until I may hide or look again.</summary>
    void ShowHideTimer()
    {
        int seconds = HiddenManager.Instance is { bTumerOn: true } hides ? (int)MathF.Ceiling(hides.fTime) : 0;
        if (seconds == mHidesFor) return;
        mHidesFor = seconds;
        txtHiddenCoolDownTimer.Text = seconds > 0 ? seconds.ToString(CultureInfo.InvariantCulture) : "";
    }

    public void UseButtonEnable(ActionableObject thing)
    {
        mThing = thing;
        mUse.Show(ClipOf(thing.buttonType, "active"), true);
        // in a hiding place the number on the button tells when I have to come out
        mUseButtonLabel.Text = HiddenManager.Instance is { CurrentStatus: HIDDEN_STATUS.AUTOEJECT } ? ScriptLocalization.Get("Auto eject") : thing.Word;
    }

    public void UseButtonDisable()
    {
        mThing = null;
        mUse.Show($"use_idle_{sSuffix}", false);
        mUseButtonLabel.Text = "";
    }

    public void ReportButtonEnable(string body)
    {
        if (IsVenting)
        {
            ReportButtonDisable();
            return;
        }
        mBody = body;
        mReport.Show($"report_active_{sSuffix}", true);
    }

    public void ReportButtonDisable()
    {
        mBody = "";
        mReport.Show($"report_idle_{sSuffix}", false);
    }

    /// <summary>False while I still have to rest.</summary>
    public bool KillButtonEnable(Player player)
    {
        if (IsVenting || Me?.TimeLeftForTimerType(TimerType.KILL_COOLDOWN) > 0)
        {
            KillButtonDisable();
            return false;
        }
        victim = player;
        mKill.Show("kill_active", true);
        return true;
    }

    public void KillButtonDisable()
    {
        victim = null;
        mKill.Show("kill_idle", false);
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
        mUse.Press(ClipOf(thing.buttonType, "press"));
        QZPopUpManager.Instance?.HideEmoteWheel();
        switch (thing.buttonType)
        {
            case ButtonType.USE when PetErrands.Instance?.Offer(
                thing.TaskId, () => MatchTasks.Start?.Invoke(thing.TaskId, thing.SubTaskId, thing.LocationId)) == true:
                break;
            case ButtonType.USE or ButtonType.SABOTAGE: MatchTasks.Start?.Invoke(thing.TaskId, thing.SubTaskId, thing.LocationId); break;
            case ButtonType.VENT:
                (thing.Owner as VentScript)?.ActionOnButtonTap();
                Figure?.PlayerVoiceController.PlayRandomHappyClip();
                break;
            case ButtonType.HIDE when thing.Owner is HiddenScript place: HiddenManager.Instance?.Use(place); break;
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
        if (Game.GetClassicFigure(caught.Id) is PlayerController { IsShielded: true })
        {
            TellShield(caught);
            QZPopUpManager.Instance?.HideEmoteWheel();
            return;
        }
        mKill.Press("kill_press");
        Game.SFS.KillPlayer(caught);
        QZGameAnalyticsDataHandler.Instance.KillsMadeWhenBeingImposter++;
        QZPlayerProfileInfoManager.TotalKills++;
        QZ_SoundManager.Instance.PlayAudioClip("Knockout");
        QZPopUpManager.Instance?.HideEmoteWheel();
        (Game.GetClassicFigure(caught.Id) as PlayerController)?.HighlightHumanToKill(false);
        KillButtonDisable();
    }

    public void ReportButtonOnTap()
    {
        if (!LooksAtMap || Game.GameData.GetPlayerById(mBody) is not { } body) return;
        mReport.Press($"report_press_{sSuffix}");
        Game.SFS.ReportBody(body);
        QZGameAnalyticsDataHandler.Instance.BodyReportsByPlayer++;
        Figure?.PlayerVoiceController.PlayRandomSadClip();
        QZPopUpManager.Instance?.HideEmoteWheel();
        ReportButtonDisable();
    }

    public void SabotageButtonOnTap()
    {
        if (!LooksAtMap) return;
        mSabotage.Press("sabotage_press");
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        QZPopUpManager.Instance?.HideEmoteWheel();
        UIManager.Instance.QueuePush(ScreenId.SabotageScreenId);
    }

    public static void SettingsButtonOnTap() => QZPopUpManager.Instance?.ShowSettingsInMatch();

    public static void MiniMapButtonOnTap()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        UIManager.Instance.QueuePush(ScreenId.MiniMapnPopupId);
        QZ_GameEventHandler.Instance().TriggerOnMiniMapOpened(true);
    }

    public static void onEmoteBtnTapped() => QZPopUpManager.Instance?.ShowEmoteWheel();

    static void Look(PopUp.Id screen)
    {
        Figure?.PlayerVoiceController.PlayRandomGiberrishClip();
        Figure?.petController?.PlayHappyAnim();
        UIManager.Instance.QueuePush(screen);
    }

    static string ClipOf(ButtonType type, string state) => type switch
    {
        ButtonType.VENT => $"vent_{(IsVenting ? "out" : "in")}_{state}",
        ButtonType.HIDE when Me is { IsDevil: true } => $"scan_{state}",
        ButtonType.HIDE => $"hide_{(HiddenManager.Instance is { isHidden: true } ? "out" : "in")}_{state}",
        ButtonType.ADMIN => $"admin_{state}_{sSuffix}",
        ButtonType.SECURITY_CAM => $"cam_{state}_{sSuffix}",
        _ => $"use_{state}_{sSuffix}",
    };
}
