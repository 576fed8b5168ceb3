using Protocol.Rooms;
using ThrowableWeaponSystem;

namespace Client;

/// <summary>The controls of the match: sticks, mouse and keys become steps, shots and reloads of my character.</summary>
public sealed class MyPumbleWarsManager : Component, IMatchControls
{
    /// <summary>The settings give how the aim turns in degrees a frame, at so many frames a second.</summary>
    const float kFrames = 30;
    /// <summary>A click that comes so little too early still fires.</summary>
    const float kClickWaits = 0.15f;
    const float _joystickCursorDetenctionRange = 0.02f, kZombieAutoAim = 1;
    /// <summary>The match is as loud at most as the menus.</summary>
    const float kLoudest = 0.3f, kSilentFor = 2;
    /// <summary>Seconds after a pause until the room's timers are right again.</summary>
    const float kActiveTimeIsBack = 0.4f, kCoolDownIsBack = 0.5f;
    const string kReload = "R", kSuper = "Q", kSuperToo = "Space";

    [Field] Stick mMoveStick = null!;
    [Field] Stick mAimStick = null!;
    [Field] Node MovementJoysitck = null!;
    [Field] Node AImJoysitck = null!;
    [Field] List<ThrowableJoystickController> mThrowableSticks = [];
    [Field] Button? ShootButton;
    [Field] FadeGroup? ShootButtonContainer;
    [Field] Button? ReloadBtn;
    [Field] Image? ReloadFiller;
    [Field] Label? ReloadTxt;
    [Field] PowerUpButton? mPowerUpButton;
    /// <summary>All that only somebody who fights can use.</summary>
    [Field] Node? mArms;
    [Field] ConeOfVision? mCone;
    [Field] float fConeVisionRadius = 15, fConeVisionAngle = 30;
    [Field] Color ConeOfVisionStartColor = Color.White with { A = 0.4f };
    [Field] Color ConeOfVisionEndColor = Color.White with { A = 0.05f };
    [Field] Color ConeOfVisionReloadStartColor = new(0.97f, 0.19f, 0.35f, 0.5f);
    [Field] Color ConeOfVisionReloadEndColor = new(0.97f, 0.19f, 0.35f, 0.05f);
    ReloadDisplay mReload = null!;
    WeaponHandler? mHand;
    ShooterWeapon? playerWeapon;
    AutoAim? playerAutoAim;
    Tween? mBump;
    double autoAimStartTime = double.MinValue, mClickedAt = double.MinValue;
    bool isShootingOnRelease, reloading, mIsActive, mByMouse;

    public static MyPumbleWarsManager? Instance { get; private set; }
    /// <summary>A local scene without a room.</summary>
    [Field] public bool OfflineMode { get; set; }
    public PWInputController? MainPlayerInputController { get; private set; }
    public bool IsAimJoystickShown => AImJoysitck.IsActive;
    /// <summary>My weapons, wherever I play.</summary>
    public static IGunLoadout? Loadout => PWGameManager.Instance?.Loadout ?? PWTutorialGameManager.Instance?.Loadout ?? ZombieModeManager.Instance?.GunLoadout;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static ProfileManager Kept => Game.ProfileManager;
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;
    static IGameControlsConfig? Layout => GameControlsConfigManager.Instance?.GetCurrentControlConfig();
    public Character? Figure => MainPlayerInputController?.Character;
    PWInputController? Mine => MainPlayerInputController.IsAlive() ? MainPlayerInputController : null;
    bool MayShoot => mIsActive && IsAimJoystickShown && (OfflineMode || Room.MatchStatus() is Statuses.PW_MINIGAME_INIT or Statuses.PW_IN_MINIGAME);
    bool IsAutoAimWindowOpen => Clock.Now - autoAimStartTime <= (ZombieModeManager.Instance is null ? Settings.AutoAimActiveTime : kZombieAutoAim);

    public void SetPlayer(PWInputController controls, WeaponHandler? hand)
    {
        MainPlayerInputController = controls;
        mHand = hand;
        mReload.Status = controls.WeaponStatus;
    }

    public void SetWeapon(ShooterWeapon weapon, AutoAim? autoAim)
    {
        playerWeapon = weapon;
        playerAutoAim = autoAim;
        reloading = false;
        mReload.StopReloadTimer();
        ColorLaser();
        InitializeInputControls();
    }

    public void EnableJoysitcks(bool isActive)
    {
        Actor? me = Room.MyPlayer();
        bool watches = !OfflineMode && me.IsSpectator();
        bool isOut = !OfflineMode && !watches && Game.IsLive && me.GetNumberOfLives() < 1;
        mIsActive = isActive && !watches && !isOut;
        ResetPlayerShootStatus();
        if (mArms is not null) mArms.Active = mIsActive;
        EnableThrowableJoysticks(mIsActive);
        EnableShootButtonPanel(mIsActive && !OfflineMode);
        EnableJoysticks(mIsActive);
        // who watches walks about with it, unless he follows somebody
        if (watches) MovementJoysitck.Active = PumbleWarSpectatorUI.Instance is not { isFollow: true };
    }

    public void EnableThrowableJoysticks(bool isActive)
    {
        foreach (var stick in mThrowableSticks) stick.EnableJoystick(isActive);
    }

    public void EnableJoysticks(bool isActive) => MovementJoysitck.Active = AImJoysitck.Active = isActive;

    public void EnableAimAndShootJoysitcks(bool isActive)
    {
        ResetPlayerShootStatus();
        AImJoysitck.Active = isActive;
    }

    public void EnableShootButtonPanel(bool isActive) => ShootButtonContainer?.Show(isActive);

    public void EnableShootButton(bool isActive)
    {
        if (ShootButton is not null) ShootButton.Node.Active = isActive;
    }

    /// <summary>Sticks and helps behave as the player chose in the settings.</summary>
    public void InitializeInputControls()
    {
        ToggleMoveJoystickFixed(Kept.isMoveJoystickFixed);
        SetJoystickSkin(Kept.isSpamShooting);
        SetWeaponAimSensitivity(Kept.aimSensitivtyLevel);
        ToggleAimVision(Kept.isAimVisionEnabled);
        ToggleAutoAimVision(Kept.isAutoAimVisionEnabled);
        ToggleWeaponTextAssist(Kept.isWeaponTextAssistEnabled);
    }

    public void ToggleAimJoystickFixed(bool isFixed) => mAimStick.Floating = !isFixed;

    public void ToggleMoveJoystickFixed(bool isFixed) => mMoveStick.Floating = !isFixed;

    public void SetJoystickSkin(bool isContinousShoot)
    {
        mAimStick.Continuous = isContinousShoot;
        mAimStick.Node.Get<MMTouchJoystickConfigurator>()?.SetJoystickConfig(isContinousShoot);
    }

    /// <summary>It only ever aims for a moment after the stick was touched, or it would take the aim from the mouse.</summary>
    public void ToggleAutoAim(bool on) => Mine?.ToggleAutoAim(on && IsAutoAimWindowOpen);

    /// <summary>Another weapon or other settings may come while I am down or out: then I aim at nobody.</summary>
    public void ToggleAutoAimVision(bool shown)
    {
        if (Mine is not { } mine) return;
        mine.AutoAimRangeView.ToggleVisibility(shown && Kept.isAutoAim && mine.Character.Condition == CharacterCondition.Normal);
    }

    public void ToggleWeaponTextAssist(bool shown) => Mine?.WeaponStatusBar.Active = shown;

    public void ToggleAimVision(bool shown) => PlayerLaser(shown);

    public void PlayerLaser(bool on) => mHand?.Laser = on;

    /// <summary>Some sets of controls show where I aim while I walk, even to who has switched that off.</summary>
    public void ShowWeaponLaserForMovement(bool walks)
    {
        if (!OfflineMode && Layout is { AimVisionWhileMoving: true } && Mine?.Thrower is not { HoldsBackGun: true })
            PlayerLaser(walks || Kept.isAimVisionEnabled);
    }

    public void SetWepaonAimSpeed() => mHand?.AimRotationSpeed = Settings.MaxAimRotationSpeed * kFrames;

    /// <param name="level">0 to 1; half way is as the settings of the game say.</param>
    public void SetWeaponAimSensitivity(float level) => mHand?.AimSensitivity = float.Lerp(0.1f, 1.9f, level);

    public void SetWeaponAimAcceleration() => mHand?.AimAcceleration = Settings.AimAcceleration * kFrames * kFrames;

    public void SetWeaponAimAssistConfig()
    {
        if (mHand is not null) (mHand.AssistAngle, mHand.AssistMinSensitivity) = (Settings.AimAssistAngle, Settings.AimAssistMinSensitivity);
    }

    public void ResetPlayerShootStatus()
    {
        (isShootingOnRelease, mClickedAt) = (false, double.MinValue);
        mReload.SetPlayerStatus("");
    }

    public void SkilPlayerStatus() => mReload.bSkip = Game.IsRumbleOnboarding;

    public void ResetAutoAimTimer() => autoAimStartTime = Clock.Now;

    public void OnShootButton() => TouchJoystickCallBack(StickAct.HeldPast);

    /// <summary>A drag past the threshold fires when it is let go there, a tap fires at once, holding fires on and on.</summary>
    public void TouchJoystickCallBack(StickAct act)
    {
        if (act == StickAct.ShootStarted) mByMouse = mAimStick.IsHeldByMouse;
        // a stick that is taken away has not been let go
        if (!MayShoot || !mAimStick.Node.IsActive) return;
        DisableAssists();
        if (mByMouse && (mAimStick.IsHeldByMouse || act != StickAct.HeldPast))
        {
            if (act == StickAct.ShootStarted) mClickedAt = Clock.Now;
            return;
        }
        ShowHint(act);
        switch (act)
        {
            case StickAct.ShootStarted when Kept.isAutoAim && Layout is not { AutoAim: false }:
                ResetAutoAimTimer();
                ToggleAutoAim(true);
                break;
            case StickAct.DraggedBack:
                ToggleAutoAim(false);
                break;
            case StickAct.DraggedPast:
                isShootingOnRelease = true;
                break;
            case StickAct.ReleasedPast when isShootingOnRelease:
                isShootingOnRelease = false;
                StartShooting();
                break;
            case StickAct.ReleasedBelow:
                isShootingOnRelease = false;
                break;
            case StickAct.ShootStopped when !isShootingOnRelease:
            case StickAct.HeldPast:
                StartShooting();
                break;
        }
    }

    public void MoveJoystickCallBack(StickAct act)
    {
        DisableAssists();
        ShowWeaponLaserForMovement(act == StickAct.Pressed);
        if (OfflineMode && act == StickAct.Pressed) GameActionManager.OnBoardingAction.OnStopMoveJoystickPressing?.Invoke();
    }

    public void StartShooting()
    {
        if (!playerWeapon.IsAlive() || Mine is not { Bot.IsOn: false }) return;
        Shoot();
        GameActionManager.OnBoardingAction.OnStartManualShooting?.Invoke();
    }

    public void Reload() => mHand?.Reload();

    /// <summary>The super weapon when it is charged, and back to the first one.</summary>
    public void SwitchWeapon()
    {
        if (Loadout is not { } loadout) return;
        int other = loadout.GetEquippedItemSlot() == 0 ? 1 : 0;
        if (loadout.CanEquip(other)) loadout.SwitchWeapon(other);
        else if (other == 1 && loadout.GetHeroWeapon(1) is null) SuperWeaponProgressHandler.TellWhyLocked();
    }

    public void SetVolume(float volume) => SoundSource.SetGroup("music", volume * kLoudest);
    public void SetSfxVolume(float volume) => SoundSource.SetGroup("effects", volume * kLoudest);

    public void ShowPowerButton(bool shown) => mPowerUpButton?.ShowPowerButton(shown);
    public void SetPowerGlow(bool isShow, string type) => mPowerUpButton?.SetPowerGlow(isShow, type);
    public void ActivatePowerUp() => mPowerUpButton?.ActivatePowerUp();
    public void ActiveBombJoystic() => mPowerUpButton?.ActiveBombJoystic();
    public void ReSetPowerUpButtonInfo(bool isMyPlayerDeath) => mPowerUpButton?.ReSetPowerUpButtonInfo(isMyPlayerDeath);
    public void SetPowerActiveTime() => mPowerUpButton?.SetPowerActiveTime();
    public void SetPowerActiveTimeComingFromBg() => mPowerUpButton?.SetPowerActiveTimeComingFromBg();
    public void SetPowerCoolDownTime() => mPowerUpButton?.SetPowerCoolDownTime();
    public void SetFTUEPowerActiveTime(float fTimeLeft, float fTimeFull) => mPowerUpButton?.SetFTUEPowerActiveTime(fTimeLeft, fTimeFull);
    public void TryHeroPowerTimerReset() => mPowerUpButton?.TryHeroPowerTimerReset();
    public void InitPowerupButtonOnReconnect() => mPowerUpButton?.InitPowerupButtonOnReconnect();

    public static string GetPowerName(string type) => PowerUpSkins.NameOf(type) is { Length: > 0 } term ? ScriptLocalization.Get(term) : "";
    public static Sprite? GetPoweriCon(string? type) => Picture(PowerUpSkins.All.OnTheMap(type)?.PowerUpIcon);
    public static Sprite? GetPowerUpBase(string type) => Picture(PowerUpSkins.All.DefaultPowerUpBase);
    public static Sprite? GetPowerUpGlow(string type) => Picture(PowerUpSkins.All.OnTheMap(type)?.GlowSprite);
    public static Sprite? GetPowerUpBaseGlow(string type) => Picture(PowerUpSkins.All.OnTheMap(type)?.BaseGlowSprite);

    protected override void OnCreated()
    {
        Instance = this;
        mReload = new ReloadDisplay(ReloadFiller, ReloadTxt);
        EnableJoysitcks(OfflineMode);
    }

    protected override void OnEnabled() => Bus<MMDebugMenuSliderEvent>.Raised += OnMMDebugMenuSliderEvent;
    protected override void OnDisabled() => Bus<MMDebugMenuSliderEvent>.Raised -= OnMMDebugMenuSliderEvent;

    protected override void OnDestroyed()
    {
        if (Instance != this) return;
        Instance = null;
        SoundSource.SetGroup("music", 1);
        SoundSource.SetGroup("effects", 1);
    }

    protected override void OnFirstFrame()
    {
        InitialiseJoysticks();
        InitializeInputControls();
        ScheduleVolumeSetting();
        QZ_MiniTasks.QZ_SoundManager.Instance.StopAllAudio();
        mPowerUpButton?.InitializePowerUpButton();
        EnableConeOfVision();
        ShootButton?.Held += OnShootButton;
        ReloadBtn?.Tapped += Reload;
    }

    protected override void OnFrame()
    {
        ReadSticks();
        if (MayShoot) ReadMouseAndKeys();
        UpdateConeOfVision();
        mReload.UpdateReloadTimer();
        UpdatePlayerWeapon();
        CheckForAutoAimActiveTime();
        TurnArrow();
    }

    protected override void OnPaused(bool paused)
    {
        if (paused) return;
        Unschedule(SetPowerActiveTimeComingFromBg);
        Unschedule(SetPowerCoolDownTime);
        Schedule(SetPowerActiveTimeComingFromBg, kActiveTimeIsBack);
        Schedule(SetPowerCoolDownTime, kCoolDownIsBack);
    }

    /// <summary>For a moment the match is silent, so that it never begins louder than the player has chosen.</summary>
    void ScheduleVolumeSetting()
    {
        SetVolume(0);
        SetSfxVolume(0);
        Schedule(SetChosenVolumes, kSilentFor);
    }

    void SetChosenVolumes()
    {
        // who comes when all is over hears the winners' music
        SetVolume(!OfflineMode && Room.IsMatchOver() ? 0 : QZ_MiniTasks.QZ_SoundManager.BgMusicVolumeLevel);
        SetSfxVolume(QZ_MiniTasks.QZ_SoundManager.SFXVolumeLevel);
    }

    void EnableConeOfVision() => mCone?.Enabled = true;

    /// <summary>Once I hold a weapon the cone only keeps its direction: what is seen of my aim is the laser.</summary>
    void UpdateConeOfVision()
    {
        if (mCone is null) return;
        (mCone.Radius, mCone.Angle) = (-fConeVisionRadius, fConeVisionAngle);
        if (Mine is not { mainPlayer: true } mine || mHand is null) return;
        mCone.Enabled = mCone.Shown = false;
        mHand.Align(mCone);
        mine.coneOfVision2D.Direction = mCone.Direction;
    }

    void InitialiseJoysticks()
    {
        mAimStick.Acted += TouchJoystickCallBack;
        mMoveStick.Acted += MoveJoystickCallBack;
        mMoveStick.Moved += _ => ReadSticks();
    }

    void ReadSticks()
    {
        if ((PWGameManager.Instance?.InputManager ?? PWTutorialGameManager.Instance?.InputManager) is not { } input) return;
        input.PrimaryMovement = GameKeys.AreCovered ? default : mMoveStick.Value;
        input.SecondaryMovement = mAimStick.IsHeldByMouse ? Vector2.Zero : mAimStick.Value;
    }

    /// <summary>Whoever keeps a button of the mouse down fires on; of a super weapon's few shots only those that are meant so.</summary>
    bool IsFiringOn => mAimStick.IsHeldByMouse && (mAimStick.Continuous || Loadout?.IsEquipped(1) != true);

    /// <summary>A button of the mouse means now, not when it is let go.</summary>
    void ReadMouseAndKeys()
    {
        if (Clock.Now - mClickedAt < kClickWaits || IsFiringOn) StartShooting();
        if (GameKeys.WentDown(kReload)) Reload();
        if (GameKeys.WentDown(kSuper) || GameKeys.WentDown(kSuperToo)) SwitchWeapon();
    }

    void Shoot()
    {
        var gun = playerWeapon!;
        if (gun.State is WeaponState.Idle or WeaponState.OutOfAmmo && gun.AmmoLoaded < gun.AmmoPerShot) ShowEmpty(gun);
        ReadSticks();
        Mine?.Weapon.PointWhereThePlayerLooks();
        mHand?.ShootStart();
        if (gun.State == WeaponState.Start) mClickedAt = double.MinValue;
    }

    void ShowEmpty(ShooterWeapon gun)
    {
        if (mBump is not { IsPlaying: true })
        {
            mBump = Mine?.AmmoBar?.Node.Punch(new(0.2f, 0.3f), 0.3f);
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Out_Of_Ammo");
        }
        if (gun is { InfiniteAmmo: false, AmmoAvailable: 0 }) PWConsoleMessageScript.Refuse(QZ_UI_Screen_Strings.OUT_OF_AMMO);
    }

    void ShowHint(StickAct act)
    {
        if (OfflineMode && !PWTutorialGameManager.IsArena || ZombieModeManager.Instance is not null) return;
        if (act == StickAct.DraggedPast && mAimStick.Continuous) return;
        mReload.SetPlayerStatus(act switch
        {
            StickAct.ShootStarted => "SHOOTING",
            StickAct.DraggedPast => "RELEASE",
            StickAct.DraggedBack => "DRAG TO AIM",
            StickAct.HeldPast => "HOLD TO SHOOT",
            _ => "",
        });
    }

    /// <summary>Who has begun to play knows where he is.</summary>
    void DisableAssists()
    {
        if (!OfflineMode) Mine?.HideSpawnHolders();
    }

    void UpdatePlayerWeapon()
    {
        if (!playerWeapon.IsAlive()) return;
        Mine?.Weapon.ShowAmmo();
        if (reloading == (playerWeapon.State is WeaponState.ReloadStart or WeaponState.Reload)) return;
        reloading = !reloading;
        if (reloading) HandleReloadStart();
        else HandleReloadStop();
        ColorLaser();
    }

    void HandleReloadStart()
    {
        mReload.StartReloadTimer(playerWeapon!.ReloadTime);
        PWTutorialGameManager.Instance?.StartReloadTimer();
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Reload_Begin");
    }

    void HandleReloadStop()
    {
        mReload.StopReloadTimer();
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Reload_Ready");
    }

    void ColorLaser()
    {
        var (start, end) = reloading ? (ConeOfVisionReloadStartColor, ConeOfVisionReloadEndColor) : (ConeOfVisionStartColor, ConeOfVisionEndColor);
        playerWeapon!.LaserColors = new Gradient { Colors = [(0, start with { A = 1 }), (1, end with { A = 1 })], Alphas = [new(0, start.A), new(1, end.A)] };
    }

    void CheckForAutoAimActiveTime()
    {
        if (playerAutoAim is { CanAim: true } && !IsAutoAimWindowOpen) playerAutoAim.CanAim = false;
    }

    void TurnArrow()
    {
        if (Mine is not { } mine) return;
        var way = mMoveStick.Value;
        mine.Arrow.Active = mIsActive && way.Length() > _joystickCursorDetenctionRange;
        if (mine.Arrow.Active) mine.Arrow.Angle = float.RadiansToDegrees(MathF.Atan2(way.Y, way.X));
    }

    void OnMMDebugMenuSliderEvent(MMDebugMenuSliderEvent told)
    {
        if (mHand is not { } hand || told.Mode != MMDebugMenuSliderEvent.EventModes.FromSlider) return;
        switch (told.SliderName)
        {
            case DebugSliders.MAX_AIM_SPEED: hand.AimRotationSpeed = told.Value * kFrames; break;
            case DebugSliders.MIN_AIM_SPEED: hand.AssistMinSensitivity = told.Value; break;
            case DebugSliders.AIM_ACCELERATION: hand.AimAcceleration = told.Value * kFrames * kFrames; break;
            case DebugSliders.MOV_SPEED_MUL_SHOOT: Mine?.Walking.ShootingSpeed = told.Value; break;
            case DebugSliders.AIM_ASSIST_ANGLE: hand.AssistAngle = told.Value; break;
        }
    }

    static Sprite? Picture(string? name) => name is null ? null : Content.Get<Sprite>(name);
}
