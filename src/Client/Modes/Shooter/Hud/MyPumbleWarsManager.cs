using Protocol.Rooms;
using ThrowableWeaponSystem;

namespace Client;

/// <summary>The controls of a match: turns joysticks, mouse and keys into movement, shots and reloads of the local player's character.</summary>
public sealed class MyPumbleWarsManager : Component, IMatchControls
{
    /// <summary>The settings give the speed of the aim in degrees per frame, at this frame rate.</summary>
    const float kSettingsFrameRate = 30;
    /// <summary>Seconds for which a click is remembered if the weapon can't shoot yet.</summary>
    const float kClickBuffer = 0.15f;
    const float _joystickCursorDetenctionRange = 0.02f, kZombieAutoAimTime = 1;
    /// <summary>Factor for the volumes of a match, and the seconds for which it is silent at first.</summary>
    const float kMaxVolume = 0.3f, kSilentTime = 2;
    /// <summary>Seconds between the game's return from the background and the updates of the power-up button.</summary>
    const float kActiveTimeDelay = 0.4f, kCoolDownDelay = 0.5f;
    const int kPrimarySlot = (int)WeaponSlotType.PRIMARY, kSuperSlot = (int)WeaponSlotType.SECONDARY;
    const string kReload = "R", kSuper = "Q", kSuperAlternative = "Space";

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
    /// <summary>The controls that only players who fight can use.</summary>
    [Field] Node? mArms;
    /// <summary>The HUD's own cone. It has no targets and is hidden during the match: it only remembers the direction in which the player aimed last.</summary>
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
    Tween? mAmmoBarTween;
    double autoAimStartTime = double.MinValue;
    /// <summary>Time of the last click that hasn't led to a shot yet; the smallest number if there is none.</summary>
    double mClickedAt = double.MinValue;
    /// <summary>True from when the aim joystick is dragged past its threshold until it is released, even if it is dragged back before.</summary>
    bool isShootingOnRelease;
    /// <summary>
    /// True if the mouse was the last to press the aim joystick. Unlike <see cref="Stick.IsHeldByMouse"/>, still true when the release is reported.
    /// </summary>
    bool mWasPressedByMouse;
    bool reloading, mIsActive;

    public static MyPumbleWarsManager? Instance { get; private set; }
    /// <summary>True in a scene without a room.</summary>
    [Field] public bool OfflineMode { get; set; }
    public PWInputController? MainPlayerInputController { get; private set; }
    public bool IsAimJoystickShown => AImJoysitck.IsActive;
    /// <summary>The local player's weapons, in matches, tutorials and Zombie Mode.</summary>
    public static IGunLoadout? Loadout => PWGameManager.Instance?.Loadout ?? PWTutorialGameManager.Instance?.Loadout ?? ZombieModeManager.Instance?.GunLoadout;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;
    static ProfileManager Prefs => Game.ProfileManager;
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;
    static IGameControlsConfig? Layout => GameControlsConfigManager.Instance?.GetCurrentControlConfig();
    public Character? Figure => MainPlayerInputController?.Character;
    PWInputController? Mine => MainPlayerInputController.IsAlive() ? MainPlayerInputController : null;
    bool MayShoot => mIsActive && IsAimJoystickShown && (OfflineMode || Room.MatchStatus() is Statuses.PW_MINIGAME_INIT or Statuses.PW_IN_MINIGAME);
    bool CanUseAimStick => MayShoot && mAimStick.Node.IsActive;
    bool IsAutoAimWindowOpen => Clock.Now - autoAimStartTime <= (ZombieModeManager.Instance is null ? Settings.AutoAimActiveTime : kZombieAutoAimTime);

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

    /// <summary>
    /// Switches all controls on or off. They stay off for players who have no lives left. Spectators get only the joystick to walk, unless they follow
    /// a player.
    /// </summary>
    public void EnableJoysitcks(bool isActive)
    {
        Actor? me = Room.MyPlayer();
        bool isWatching = !OfflineMode && me.IsSpectator();
        bool isOut = !OfflineMode && !isWatching && Game.IsLive && me.GetNumberOfLives() < 1;
        mIsActive = isActive && !isWatching && !isOut;
        ResetPlayerShootStatus();
        if (mArms is not null) mArms.Active = mIsActive;
        EnableThrowableJoysticks(mIsActive);
        EnableShootButtonPanel(mIsActive && !OfflineMode);
        // Despite the similar name, this is another method, which only shows or hides the two joysticks.
        EnableJoysticks(mIsActive);
        if (isWatching) MovementJoysitck.Active = PumbleWarSpectatorUI.Instance is not { isFollow: true };
    }

    public void EnableThrowableJoysticks(bool isActive)
    {
        foreach (var stick in mThrowableSticks) stick.EnableJoystick(isActive);
    }

    /// <summary>Shows or hides the joysticks to walk and to aim. <see cref="EnableJoysitcks"/> also switches the other controls.</summary>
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

    /// <summary>Applies the player's settings for joysticks and aim assistance.</summary>
    public void InitializeInputControls()
    {
        ToggleMoveJoystickFixed(Prefs.isMoveJoystickFixed);
        SetJoystickSkin(Prefs.isSpamShooting);
        SetWeaponAimSensitivity(Prefs.aimSensitivtyLevel);
        ToggleAimVision(Prefs.isAimVisionEnabled);
        ToggleAutoAimVision(Prefs.isAutoAimVisionEnabled);
        ToggleWeaponTextAssist(Prefs.isWeaponTextAssistEnabled);
    }

    public void ToggleAimJoystickFixed(bool isFixed) => mAimStick.Floating = !isFixed;

    public void ToggleMoveJoystickFixed(bool isFixed) => mMoveStick.Floating = !isFixed;

    /// <summary>Switches continuous shooting on or off, and gives the aim joystick the matching look.</summary>
    public void SetJoystickSkin(bool isContinousShoot)
    {
        mAimStick.Continuous = isContinousShoot;
        mAimStick.Node.Get<MMTouchJoystickConfigurator>()?.SetJoystickConfig(isContinousShoot);
    }

    /// <summary>Switches the auto aim on or off. It can be switched on only just after the aim joystick was touched.</summary>
    public void ToggleAutoAim(bool on) => Mine?.ToggleAutoAim(on && IsAutoAimWindowOpen);

    /// <summary>
    /// Shows or hides the range of the auto aim. It stays hidden if the auto aim is switched off, or if the player can't aim because they are down
    /// or knocked out.
    /// </summary>
    public void ToggleAutoAimVision(bool shown)
    {
        if (Mine is not { } mine) return;
        mine.AutoAimRangeView.ToggleVisibility(shown && Prefs.isAutoAim && mine.Character.Condition == CharacterCondition.Normal);
    }

    public void ToggleWeaponTextAssist(bool shown) => Mine?.WeaponStatusBar.Active = shown;

    public void ToggleAimVision(bool shown) => PlayerLaser(shown);

    public void PlayerLaser(bool on) => mHand?.Laser = on;

    /// <summary>With some control layouts, shows the laser while the player walks, even if it is switched off in the settings.</summary>
    public void ShowWeaponLaserForMovement(bool walks)
    {
        if (!OfflineMode && Layout is { AimVisionWhileMoving: true } && Mine?.Thrower is not { HoldsBackGun: true })
            PlayerLaser(walks || Prefs.isAimVisionEnabled);
    }

    public void SetWepaonAimSpeed() => mHand?.AimRotationSpeed = Settings.MaxAimRotationSpeed * kSettingsFrameRate;

    /// <param name="level">0 to 1; 0.5 is the game's own sensitivity.</param>
    public void SetWeaponAimSensitivity(float level) => mHand?.AimSensitivity = float.Lerp(0.1f, 1.9f, level);

    public void SetWeaponAimAcceleration() => mHand?.AimAcceleration = Settings.AimAcceleration * kSettingsFrameRate * kSettingsFrameRate;

    public void SetWeaponAimAssistConfig()
    {
        mHand?.AssistAngle = Settings.AimAssistAngle;
        mHand?.AssistMinSensitivity = Settings.AimAssistMinSensitivity;
    }

    public void ResetPlayerShootStatus()
    {
        isShootingOnRelease = false;
        mClickedAt = double.MinValue;
        mReload.SetPlayerStatus("");
    }

    /// <summary>Hides the hints below the character in the Team Rumble tutorial, which explains the controls itself.</summary>
    public void SkilPlayerStatus() => mReload.bSkip = Game.IsRumbleOnboarding;

    public void ResetAutoAimTimer() => autoAimStartTime = Clock.Now;

    /// <summary>Called in every frame while the shoot button is held. It shoots like a joystick that is held past its threshold.</summary>
    public void OnShootButton()
    {
        if (!CanUseAimStick) return;
        DisableAssists();
        // ReadMouseAndKeys fires for a mouse that holds the joystick.
        if (mAimStick.IsHeldByMouse) return;
        ShowHint(StickAct.HeldPast);
        AimOrShoot(StickAct.HeldPast);
    }

    /// <summary>Called when the aim joystick is used, by finger or mouse.</summary>
    public void TouchJoystickCallBack(StickAct act)
    {
        if (act == StickAct.ShootStarted) mWasPressedByMouse = mAimStick.IsHeldByMouse;
        // A joystick also reports a release when it is hidden, but the player has not released it.
        if (!CanUseAimStick) return;
        DisableAssists();
        if (mWasPressedByMouse)
        {
            // ReadMouseAndKeys fires for a click.
            if (act == StickAct.ShootStarted) mClickedAt = Clock.Now;
            return;
        }
        ShowHint(act);
        AimOrShoot(act);
    }

    /// <summary>
    /// Lets the joystick aim and fire. A tap fires when the finger is lifted, and so does a drag that ends past the threshold. A drag past the threshold
    /// and back doesn't fire. With continuous shooting, a joystick that is held past the threshold keeps firing.
    /// </summary>
    void AimOrShoot(StickAct act)
    {
        switch (act)
        {
            case StickAct.ShootStarted when Prefs.isAutoAim && Layout is not { AutoAim: false }:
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
            case StickAct.ShootStopped:
                // Comes first when the joystick is released. After a drag, ReleasedPast or ReleasedBelow follows, and decides about the shot.
                bool wasDraggedPast = isShootingOnRelease;
                if (!wasDraggedPast) StartShooting();
                break;
            case StickAct.HeldPast:
                StartShooting();
                break;
        }
    }

    public void MoveJoystickCallBack(StickAct act)
    {
        DisableAssists();
        ShowWeaponLaserForMovement(walks: act == StickAct.Pressed);
        // Despite its name, this event hides the tutorial's animated hand, which shows how to press the joystick.
        if (OfflineMode && act == StickAct.Pressed) GameActionManager.OnBoardingAction.OnStopMoveJoystickPressing?.Invoke();
    }

    public void StartShooting()
    {
        bool isControlledByPlayer = Mine is { Bot.IsOn: false };
        if (!isControlledByPlayer || !playerWeapon.IsAlive()) return;
        Shoot();
        GameActionManager.OnBoardingAction.OnStartManualShooting?.Invoke();
    }

    public void Reload() => mHand?.Reload();

    /// <summary>Changes to the super weapon if it is charged, or back to the primary weapon. Points out if the super weapon is still locked.</summary>
    public void SwitchWeapon()
    {
        if (Loadout is not { } loadout) return;
        int other = loadout.GetEquippedItemSlot() == kPrimarySlot ? kSuperSlot : kPrimarySlot;
        if (loadout.CanEquip(other)) loadout.SwitchWeapon(other);
        else if (other == kSuperSlot && loadout.GetHeroWeapon(kSuperSlot) is null) SuperWeaponProgressHandler.TellWhyLocked();
    }

    public void SetVolume(float volume) => SoundSource.SetGroup("music", volume * kMaxVolume);
    public void SetSfxVolume(float volume) => SoundSource.SetGroup("effects", volume * kMaxVolume);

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
    public static Sprite? GetPoweriCon(string? type) => LoadSprite(PowerUpSkins.All.OnTheMap(type)?.PowerUpIcon);
    /// <summary>The base on which a power-up lies. It is the same for all types.</summary>
    public static Sprite? GetPowerUpBase(string type) => LoadSprite(PowerUpSkins.All.DefaultPowerUpBase);
    public static Sprite? GetPowerUpGlow(string type) => LoadSprite(PowerUpSkins.All.OnTheMap(type)?.GlowSprite);
    public static Sprite? GetPowerUpBaseGlow(string type) => LoadSprite(PowerUpSkins.All.OnTheMap(type)?.BaseGlowSprite);

    protected override void OnCreated()
    {
        Instance = this;
        mReload = new ReloadDisplay(ReloadFiller, ReloadTxt);
        // A match switches the controls on later.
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
        Schedule(SetPowerActiveTimeComingFromBg, kActiveTimeDelay);
        Schedule(SetPowerCoolDownTime, kCoolDownDelay);
    }

    /// <summary>Mutes the match for its first seconds, and then sets the volumes that the player has chosen.</summary>
    void ScheduleVolumeSetting()
    {
        SetVolume(0);
        SetSfxVolume(0);
        Schedule(SetChosenVolumes, kSilentTime);
    }

    void SetChosenVolumes()
    {
        // For a player who joins after the end, only the music of the podium plays.
        bool isOver = !OfflineMode && Room.IsMatchOver();
        SetVolume(isOver ? 0 : QZ_MiniTasks.QZ_SoundManager.BgMusicVolumeLevel);
        SetSfxVolume(QZ_MiniTasks.QZ_SoundManager.SFXVolumeLevel);
    }

    void EnableConeOfVision() => mCone?.Enabled = true;

    /// <summary>Turns the character's cone of vision, which decides what the fog of war hides, to where the player aims.</summary>
    void UpdateConeOfVision()
    {
        if (mCone is null) return;
        // The size has no effect at present, since only the direction of this cone is used.
        mCone.Radius = fConeVisionRadius;
        mCone.Angle = fConeVisionAngle;
        if (Mine is not { mainPlayer: true } mine || mHand is null) return;
        mCone.Enabled = mCone.Shown = false;
        // If the weapon has no direction, mCone keeps the last one.
        mHand.Align(mCone);
        mine.coneOfVision2D.Direction = mCone.Direction;
    }

    void InitialiseJoysticks()
    {
        mAimStick.Acted += TouchJoystickCallBack;
        mMoveStick.Acted += MoveJoystickCallBack;
        // Characters may read their input before OnFrame has passed it on.
        mMoveStick.Moved += _ => ReadSticks();
    }

    void ReadSticks()
    {
        if ((PWGameManager.Instance?.InputManager ?? PWTutorialGameManager.Instance?.InputManager) is not { } input) return;
        input.PrimaryMovement = GameKeys.AreCovered ? default : mMoveStick.Value;
        // The mouse aims by its position, even while its button holds the joystick.
        input.SecondaryMovement = mAimStick.IsHeldByMouse ? Vector2.Zero : mAimStick.Value;
    }

    /// <summary>
    /// True while a held mouse button keeps firing. With the super weapon, which has few shots, it does so only if continuous shooting is switched on.
    /// </summary>
    bool IsFiringOn => mAimStick.IsHeldByMouse && (mAimStick.Continuous || Loadout?.IsEquipped(kSuperSlot) != true);

    /// <summary>Fires, reloads and switches weapons by mouse and keys. The mouse fires when its button is pressed, not when it is released.</summary>
    void ReadMouseAndKeys()
    {
        bool hasClicked = Clock.Now - mClickedAt < kClickBuffer;
        if (hasClicked || IsFiringOn) StartShooting();
        if (GameKeys.WentDown(kReload)) Reload();
        if (GameKeys.WentDown(kSuper) || GameKeys.WentDown(kSuperAlternative)) SwitchWeapon();
    }

    void Shoot()
    {
        var gun = playerWeapon!;
        bool isBusy = gun.State is not (WeaponState.Idle or WeaponState.OutOfAmmo);
        if (!isBusy && gun.AmmoLoaded < gun.AmmoPerShot) ShowEmpty(gun);
        // The shot must follow the aim of this frame, not that of the last one.
        ReadSticks();
        Mine?.Weapon.PointWhereThePlayerLooks();
        mHand?.ShootStart();
        bool isClickUsed = gun.State == WeaponState.Start;
        if (isClickUsed) mClickedAt = double.MinValue;
    }

    void ShowEmpty(ShooterWeapon gun)
    {
        if (mAmmoBarTween is not { IsPlaying: true })
        {
            mAmmoBarTween = Mine?.AmmoBar?.Node.Punch(new(0.2f, 0.3f), time: 0.3f);
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Out_Of_Ammo");
        }
        if (gun is { InfiniteAmmo: false, AmmoAvailable: 0 }) PWConsoleMessageScript.Refuse(QZ_UI_Screen_Strings.OUT_OF_AMMO);
    }

    void ShowHint(StickAct act)
    {
        bool isTutorial = OfflineMode && !PWTutorialGameManager.IsArena;
        if (isTutorial || ZombieModeManager.Instance is not null) return;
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

    /// <summary>Hides the arrows that point out the character at its spawn point. A player who has begun to play doesn't need them any more.</summary>
    void DisableAssists()
    {
        if (!OfflineMode) Mine?.HideSpawnHolders();
    }

    void UpdatePlayerWeapon()
    {
        if (!playerWeapon.IsAlive()) return;
        Mine?.Weapon.ShowAmmo();
        bool isReloading = playerWeapon.State is WeaponState.ReloadStart or WeaponState.Reload;
        if (isReloading == reloading) return;
        reloading = isReloading;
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
        var direction = mMoveStick.Value;
        mine.Arrow.Active = mIsActive && direction.Length() > _joystickCursorDetenctionRange;
        if (mine.Arrow.Active) mine.Arrow.Angle = float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X));
    }

    void OnMMDebugMenuSliderEvent(MMDebugMenuSliderEvent slider)
    {
        if (mHand is not { } hand || slider.Mode != MMDebugMenuSliderEvent.EventModes.FromSlider) return;
        switch (slider.SliderName)
        {
            case DebugSliders.MAX_AIM_SPEED: hand.AimRotationSpeed = slider.Value * kSettingsFrameRate; break;
            // Despite its name, this slider sets how far the joystick must be pushed before the aim assistance works.
            case DebugSliders.MIN_AIM_SPEED: hand.AssistMinSensitivity = slider.Value; break;
            case DebugSliders.AIM_ACCELERATION: hand.AimAcceleration = slider.Value * kSettingsFrameRate * kSettingsFrameRate; break;
            case DebugSliders.MOV_SPEED_MUL_SHOOT: Mine?.Walking.ShootingSpeed = slider.Value; break;
            case DebugSliders.AIM_ASSIST_ANGLE: hand.AssistAngle = slider.Value; break;
        }
    }

    static Sprite? LoadSprite(string? name) => name is null ? null : Content.Get<Sprite>(name);
}
