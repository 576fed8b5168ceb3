using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>The action buttons of a hidden-role match: use, kill, report and sabotage, and those for map, settings and emotes.</summary>
public sealed class ButtonManager : Component
{
    const int kNameLength = 14;
    const float kShieldMessageTime = 5, kLargeKillScale = 1.15f;
    const string HideIdleAnimkey = "hide_idle_", SearchIdleAnimkey = "scan_idle";

    [Field] ActionButton useImage = null!, killImage = null!, reportImage = null!, sabotageImage = null!;
    [Field] Label mUseButtonLabel = null!, txtKillCoolDownTimer = null!, txtHiddenCoolDownTimer = null!;
    [Field] Button mSettings = null!, mMap = null!;
    [Field] QZEmoteParentBtn mEmoteButton = null!;
    [Field] FadeGroup mAll = null!;

    /// <summary>The bars with the remaining players and time. Hidden while the cameras, the admin table or the emergency bell are open.</summary>
    [Field] List<FadeGroup> mBars = [];

    ActionableObject? mUsable;
    Player? victim;
    string mBodyId = "";
    int mShownCooldown, mShownHideSeconds;

    public static ButtonManager? Instance { get; private set; }

    /// <summary>True while no sabotage is active.</summary>
    public bool isSabotageButtonActive { get; set; } = true;

    ButtonType lastActiveButtonType => mUsable?.buttonType ?? ButtonType.NONE;

    /// <summary>The actions that the buttons offer now, for the report of drive mode.</summary>
    public string Offers
    {
        get
        {
            string kill = victim != null ? "KILL" : "";
            string report = mBodyId.Length > 0 ? "REPORT" : "";
            return $"{mUsable?.buttonType} {mUsable?.sTaskId} {kill} {report}".Trim();
        }
    }

    static GameManager Game => GameManager.GetInstance();
    static Player? Me => Game.GameData.GetMyPlayer();
    static PlayerController? Figure => Game.GetMyClassicFigure() as PlayerController;
    static bool IsInMaze => MazeManagerScript.IsInMaze;
    static bool IsVenting => VentManager.Instance is { isVenting: true };

    /// <summary>True while no screen, such as the map or a mini-game, covers the game world.</summary>
    static bool IsWorldInFront => Game.PlayerCanvasMode == PlayerCanvasMode.eInGameMap;
    static bool CanEmote => Figure is { m_canEmote: true, isBehindHidingObject: false };
    static bool IsDevil => Me is { IsDevil: true };

    /// <summary>True while the player can't use a hiding place yet, because they have just left or searched one.</summary>
    static bool MustWait => HiddenManager.Instance is { CurrentStatus: HIDDEN_STATUS.LOCK or HIDDEN_STATUS.SEARCH_LOCK };

    /// <summary>The last part of a clip's name, which gives a button the colour of the player's side.</summary>
    static string sSuffix => IsDevil ? "red" : "green";

    /// <summary>Clip of the use button at a hiding place that can't be used yet.</summary>
    static string WaitingClip => IsDevil ? SearchIdleAnimkey : HideIdleAnimkey + sSuffix;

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
        // The buttons make room for screens that cover the map.
        mAll.Alpha = IsWorldInFront ? 1 : 0;
        // The map is of no use in a maze.
        mMap.Node.Active = !IsInMaze;
        foreach (var bar in mBars) bar.Alpha = Game.PlayerCanvasMode == PlayerCanvasMode.InCam_AdminUI_Emergency ? 0 : 1;
        if (Me is not { } me) return;
        // In a maze there is nothing to use. The buttons are shown again afterwards.
        if (IsInMaze) HideButtonsForMaze();
        else ShowButtonsForMaze(me);
        mEmoteButton.Node.Active = !me.IsSpectator;
        mEmoteButton.EnableDisableInteraction(CanEmote);
        UpdateHidingPlaceTimer();
        bool maySabotage = isSabotageButtonActive && SabotageMapScreen.IsReady;
        sabotageImage.Show(maySabotage ? "sabotage_active" : "sabotage_idle", isAwake: maySabotage);
        SetKillTimerText(me.TimeLeftForTimerType(TimerType.KILL_COOLDOWN) ?? 0);
    }

    /// <summary>Shows the buttons that the player's role can use. Spectators have none.</summary>
    void ShowButtons(Player me)
    {
        if (me.IsSpectator)
        {
            HideButtons();
            return;
        }
        // Cops catch by touch, so they have no kill button, and need the use button only when something is in reach.
        bool isCop = me.IsDevil && Game.Mode == GameMode.COPS_N_ROBBERS;
        useImage.Node.Active = !isCop || mUsable != null;
        reportImage.Node.Active = me.IsAlive && Game.Mode == GameMode.MURDER_MYSTERY;
        SetKillButtonSize(isShown: me.IsDevil && me.IsAlive && !isCop);
        bool canSabotage = me.IsDevil && Game.Mode == GameMode.MURDER_MYSTERY && !IsVenting;
        if (canSabotage) ShowSabotageButton();
        else HideSabotageButton();
    }

    void HideButtons()
    {
        useImage.Node.Active = reportImage.Node.Active = false;
        SetKillButtonSize(isShown: false);
        HideSabotageButton();
    }

    /// <summary>Shows the buttons and the task list while the player isn't in a maze.</summary>
    void ShowButtonsForMaze(Player me)
    {
        ShowButtons(me);
        InGameTaskList.Shown?.IsHidden = false;
    }

    /// <summary>Hides the buttons and the task list while the player is in a maze.</summary>
    void HideButtonsForMaze()
    {
        HideButtons();
        InGameTaskList.Shown?.IsHidden = true;
    }

    /// <summary>Shows or hides the kill button. It is larger for seekers, who have hardly any other.</summary>
    void SetKillButtonSize(bool isShown)
    {
        killImage.Node.Active = isShown;
        killImage.Node.Scale = new(Game.Mode == GameMode.HIDE_N_SEEK ? kLargeKillScale : 1);
    }

    void ShowSabotageButton() => sabotageImage.Node.Active = true;
    void HideSabotageButton() => sabotageImage.Node.Active = false;

    static void DisableEmoteWheelIfOpen() => QZPopUpManager.Instance?.HideEmoteWheel();

    /// <summary>Shows the seconds until the player has to leave the hiding place, or may use or search another one.</summary>
    void UpdateHidingPlaceTimer()
    {
        int seconds = 0;
        if (lastActiveButtonType == ButtonType.HIDE && HiddenManager.Instance is { bTumerOn: true } hides) seconds = (int)MathF.Ceiling(hides.fTime);
        if (seconds == mShownHideSeconds) return;
        mShownHideSeconds = seconds;
        txtHiddenCoolDownTimer.Text = seconds > 0 ? seconds.ToString(CultureInfo.InvariantCulture) : "";
    }

    public void UseButtonEnable(ActionableObject thing)
    {
        mUsable = thing;
        if (thing.buttonType == ButtonType.HIDE && MustWait) useImage.Show(WaitingClip, isAwake: false);
        else useImage.Show(ClipOf(thing.buttonType, "active"), isAwake: true);
        SetUseButtonLabel(thing.buttonType);
    }

    /// <summary>Sets the label of the use button. In a hiding place it says that the player has to come out when the seconds on the button are over.</summary>
    void SetUseButtonLabel(ButtonType type) => mUseButtonLabel.Text =
        HiddenManager.Instance is { CurrentStatus: HIDDEN_STATUS.AUTOEJECT } ? ScriptLocalization.Get("Auto eject") : ActionableObject.WordFor(type);

    public void UseButtonDisable()
    {
        mUsable = null;
        useImage.Show($"use_idle_{sSuffix}", isAwake: false);
        SetUseButtonLabel(ButtonType.NONE);
    }

    public void ReportButtonEnable(string body)
    {
        if (IsVenting)
        {
            ReportButtonDisable();
            return;
        }
        mBodyId = body;
        reportImage.Show($"report_active_{sSuffix}", isAwake: true);
    }

    public void ReportButtonDisable()
    {
        mBodyId = "";
        reportImage.Show($"report_idle_{sSuffix}", isAwake: false);
    }

    /// <summary>Enables the kill button for a victim. If the local player can't kill now, disables the button and returns false.</summary>
    public bool KillButtonEnable(Player player)
    {
        bool isSearching = Figure is { pCurrPlayerState: PlayerState.Search };
        bool isCoolingDown = Me?.TimeLeftForTimerType(TimerType.KILL_COOLDOWN) > 0;
        if (IsVenting || isSearching || isCoolingDown)
        {
            KillButtonDisable();
            return false;
        }
        victim = player;
        killImage.Show("kill_active", isAwake: true);
        return true;
    }

    public void KillButtonDisable()
    {
        victim = null;
        killImage.Show("kill_idle", isAwake: false);
    }

    public void SetKillTimerText(float killTimerLeft)
    {
        int seconds = (int)MathF.Ceiling(killTimerLeft);
        if (seconds == mShownCooldown) return;
        mShownCooldown = seconds;
        txtKillCoolDownTimer.Text = seconds > 0 ? seconds.ToString(CultureInfo.InvariantCulture) : "";
    }

    public void UseButtonOnTap()
    {
        if (!IsWorldInFront || mUsable is not { } thing || Me is not { } me) return;
        useImage.Press(ClipOf(thing.buttonType, "press"));
        DisableEmoteWheelIfOpen();
        switch (thing.buttonType)
        {
            case ButtonType.USE: StartTask(thing); break;
            case ButtonType.SABOTAGE: StartMiniGame(thing); break;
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
                OpenLookout(ScreenId.AdminScreenPopupId);
                break;
            case ButtonType.SECURITY_CAM:
                QZGameAnalyticsDataHandler.Instance.TotalTimesCameraUsed++;
                OpenLookout(ScreenId.CameraRoomPopupId);
                break;
            case ButtonType.EMERGENCY_MEETING when me.IsAlive:
                QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
                UIManager.Instance.QueuePush(ScreenId.EmergencyMeetingPopupId);
                break;
        }
    }

    /// <summary>
    /// Starts the mini-game of a task. If the player's pet can do the task, first asks who shall do it. If the pet is already doing it, only says so.
    /// </summary>
    static void StartTask(ActionableObject thing)
    {
        bool isOffered = PetErrands.Instance?.Offer(thing.sTaskId, byHand: () => StartMiniGame(thing)) == true;
        if (!isOffered) StartMiniGame(thing);
    }

    static void StartMiniGame(ActionableObject thing) => MatchTasks.Start?.Invoke(thing.sTaskId, thing.SubTaskId, thing.sLocationId);

    /// <summary>Tells the local player that somebody can't be caught because of a shield.</summary>
    internal static void ShowShieldMessage(Player player) => InGameManager.Instance?.InitConsoleMessage(
        ScriptLocalization.Format("{0} Has Shield Active", ClassicLooks.NameOf(player, kNameLength)), showDelay: 0, kShieldMessageTime);

    public void KillButtonOnTap()
    {
        if (!IsWorldInFront || victim is not { } caught) return;
        if (Game.GetClassicFigure(caught.Id) is PlayerController { hasPetPowerActive: true })
        {
            ShowShieldMessage(caught);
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
        if (!IsWorldInFront || Game.GameData.GetPlayerById(mBodyId) is not { } body) return;
        reportImage.Press($"report_press_{sSuffix}");
        Game.SFS.ReportBody(body);
        QZGameAnalyticsDataHandler.Instance.BodyReportsByPlayer++;
        Figure?.PlayerVoiceController.PlayRandomSadClip();
        DisableEmoteWheelIfOpen();
        ReportButtonDisable();
    }

    public void SabotageButtonOnTap()
    {
        if (!IsWorldInFront) return;
        sabotageImage.Press("sabotage_press");
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        DisableEmoteWheelIfOpen();
        UIManager.Instance.QueuePush(ScreenId.SabotageScreenId);
    }

    /// <summary>Opens the settings, except during the countdown to a maze race.</summary>
    public static void SettingsButtonOnTap()
    {
        if (Game.GameData.Game?.MazeState is not { MazeStatus: MazeStatus.STARTING }) QZPopUpManager.Instance?.ShowSettingsInMatch();
    }

    public static void MiniMapButtonOnTap()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        UIManager.Instance.QueuePush(ScreenId.MiniMapnPopupId);
        QZ_GameEventHandler.Instance().TriggerOnMiniMapOpened(isOpen: true);
    }

    public static void onEmoteBtnTapped() => QZPopUpManager.Instance?.ShowEmoteWheel();

    static void OpenLookout(PopUp.Id screen)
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
        ButtonType.HIDE when IsDevil => $"scan_{state}",
        ButtonType.HIDE => $"hide_{(HiddenManager.Instance is { isHidden: true } ? "out" : "in")}_{state}",
        ButtonType.ADMIN => $"admin_{state}_{sSuffix}",
        ButtonType.SECURITY_CAM => $"cam_{state}_{sSuffix}",
        _ => $"use_{state}_{sSuffix}",
    };
}
