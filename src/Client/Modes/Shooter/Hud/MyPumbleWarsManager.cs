using Protocol.Rooms;

namespace Client;

/// <summary>The controls of the match: sticks, mouse and keys become steps, shots and reloads of my character.</summary>
public sealed class MyPumbleWarsManager : Component
{
    const float kLazyStick = 0.55f;
    const string kReload = "R", kSuper = "Q", kSuperToo = "Space";

    [Field] Stick mMoveStick = null!;
    [Field] Stick mAimStick = null!;
    [Field] Node MovementJoysitck = null!;
    [Field] Node AImJoysitck = null!;
    [Field] Button? ReloadBtn;
    [Field] Image? ReloadFiller;
    [Field] Node? mThrowableSticks;
    [Field] Node? mArms;
    [Field] Button? mSettings;

    PWInputController? mPlayer;
    WeaponHandler? mHand;
    ShooterWeapon? playerWeapon;
    AutoAim? playerAutoAim;
    float autoAimStartTime, mReloadTime = 1;
    bool isShootingOnRelease, mIsActive, mReloads;

    public static MyPumbleWarsManager? Instance { get; private set; }

    /// <summary>A local scene without a room.</summary>
    [Field] public bool OfflineMode { get; set; }
    public PWInputController? MainPlayerInputController => mPlayer;
    public bool IsShootingOnRelease => isShootingOnRelease;
    /// <summary>My weapons, wherever I play.</summary>
    public static IGunLoadout? Loadout => PWGameManager.Instance?.Loadout ?? PWTutorialGameManager.Instance?.Loadout ?? ZombieModeManager.Instance?.GunLoadout;

    static GameManager Game => GameManager.GetInstance();
    static State? Room => Game.GameData.State;

    public void SetPlayer(PWInputController controls, WeaponHandler? hand) => (mPlayer, mHand) = (controls, hand);
    public void SetWeapon(ShooterWeapon weapon, AutoAim? autoAim) => (playerWeapon, playerAutoAim) = (weapon, autoAim);

    public void EnableJoysitcks(bool isActive)
    {
        isShootingOnRelease = false;
        Actor? me = Room.MyPlayer();
        bool watches = !OfflineMode && me.IsSpectator();
        bool isOut = !OfflineMode && !watches && Game.IsLive && me.GetNumberOfLives() < 1;
        if (isOut) isActive = false;
        if (mArms is not null) mArms.Active = isActive && !watches;
        EnableThrowableJoysticks(isActive && !OfflineMode && !watches);
        mIsActive = isActive;
        Show(MovementJoysitck, mMoveStick, watches ? PumbleWarSpectatorUI.Instance is not { isFollow: true } : isActive);
        Show(AImJoysitck, mAimStick, isActive && !watches);
    }

    public void EnableThrowableJoysticks(bool isActive)
    {
        if (mThrowableSticks is not null) mThrowableSticks.Active = isActive;
    }

    public void ToggleAutoAim(bool on) => mPlayer?.ToggleAutoAim(on);

    /// <summary>The sticks behave as the player chose in the settings.</summary>
    public void ApplyStoredControls()
    {
        mMoveStick.Floating = !Game.ProfileManager.isMoveJoystickFixed;
        mAimStick.Continuous = Game.ProfileManager.isSpamShooting;
        // the faster somebody aims, the less he has to push
        mAimStick.Threshold = kLazyStick - Game.ProfileManager.aimSensitivtyLevel / 2;
    }

    public void PlayerLaser(bool on)
    {
        if (mHand is not null) mHand.Laser = on;
    }

    /// <summary>Bound to the aiming stick.</summary>
    public void TouchJoystickCallBack(StickAct act)
    {
        if (!mIsActive || (!OfflineMode && Room.MatchStatus() is not (Statuses.PW_MINIGAME_INIT or Statuses.PW_IN_MINIGAME))) return;
        if (IsMouse)
        {
            // a button of the mouse means now, not when it is let go
            if (act is StickAct.ShootStarted or StickAct.HeldPast) StartShooting();
            return;
        }
        switch (act)
        {
            case StickAct.ShootStarted:
                OpenAutoAim(true);
                break;
            case StickAct.DraggedBack:
                OpenAutoAim(false);
                break;
            case StickAct.DraggedPast:
                isShootingOnRelease = true;
                break;
            case StickAct.ShootStopped when !isShootingOnRelease:
                StartShooting();
                break;
            case StickAct.ReleasedPast when isShootingOnRelease:
                isShootingOnRelease = false;
                StartShooting();
                break;
            case StickAct.ReleasedBelow:
                isShootingOnRelease = false;
                break;
            case StickAct.HeldPast:
                StartShooting();
                break;
        }
    }

    public void StartShooting()
    {
        if (playerWeapon is null || mHand is null || mPlayer is { Bot.IsOn: true }) return;
        if (playerWeapon.AmmoLoaded < playerWeapon.AmmoPerShot && playerWeapon is { InfiniteAmmo: false, AmmoAvailable: 0 })
            PWConsoleMessageScript.Instance?.InitConsoleMessage(ScriptLocalization.Get("OUT OF AMMO"), 0, 1, messagingLevel: MessagingLevel.LIVE_PLAYER);
        mHand.ShootStart();
        GameActionManager.OnBoardingAction.OnStartManualShooting?.Invoke();
    }

    public void Reload() => mHand?.Reload();

    /// <summary>The super weapon when it is charged, and back to the first one.</summary>
    public void SwitchWeapon()
    {
        if (Loadout is not { } loadout) return;
        int other = loadout.GetEquippedItemSlot() == 0 ? 1 : 0;
        if (loadout.CanEquip(other)) loadout.SwitchWeapon(other);
    }

    public void SetVolume(float volume) => SoundSource.SetGroup("music", volume);
    public void SetSfxVolume(float volume) => SoundSource.SetGroup("effects", volume);

    protected override void OnCreated()
    {
        Instance = this;
        EnableJoysitcks(OfflineMode);
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFirstFrame()
    {
        ApplyStoredControls();
        mAimStick.Acted += TouchJoystickCallBack;
        if (ReloadBtn is not null) ReloadBtn.Tapped += Reload;
        if (mSettings is not null) mSettings.Tapped += () => QZPopUpManager.Instance?.ShowSettingUIPopUp();
    }

    protected override void OnFrame()
    {
        if ((PWGameManager.Instance?.InputManager ?? PWTutorialGameManager.Instance?.InputManager) is { } input)
        {
            input.PrimaryMovement = mIsActive || Room.MyPlayer().IsSpectator() ? mMoveStick.Value : Vector2.Zero;
            input.SecondaryMovement = mIsActive && !IsMouse ? mAimStick.Value : Vector2.Zero;
        }
        if (mIsActive)
        {
            if (Keys.WentDown(kReload)) Reload();
            if (Keys.WentDown(kSuper) || Keys.WentDown(kSuperToo)) SwitchWeapon();
        }
        if (playerAutoAim is { CanAim: true } auto && Clock.Now - autoAimStartTime > GameSettingsManager.ConfigDetails.AutoAimActiveTime) auto.CanAim = false;
        ShowReload();
    }

    /// <summary>The button of the mouse was pressed outside the stick itself.</summary>
    bool IsMouse => mAimStick.Value != Vector2.Zero && !mAimStick.Rect.Box.Contains(Pointer.Main.Start);

    void OpenAutoAim(bool open)
    {
        if (playerAutoAim is null || !(Game.ProfileManager?.isAutoAim ?? true)) return;
        playerAutoAim.CanAim = open;
        autoAimStartTime = Clock.Now;
    }

    void ShowReload()
    {
        if (playerWeapon is not { } gun || !gun.IsAlive()) return;
        bool reloads = gun.State is WeaponState.ReloadStart or WeaponState.Reload;
        if (reloads != mReloads)
        {
            mReloads = reloads;
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip(reloads ? "Reload_Begin" : "Reload_Ready");
        }
        if (ReloadFiller is { } filler)
        {
            filler.Node.Active = reloads;
            if (gun.State == WeaponState.ReloadStart) mReloadTime = Clock.Now;
            if (reloads) filler.Fill = gun.ReloadTime > 0 ? Math.Clamp((Clock.Now - mReloadTime) / gun.ReloadTime, 0, 1) : 1;
        }
        mPlayer?.Weapon.ShowAmmo();
    }

    static void Show(Node node, Stick stick, bool shown)
    {
        if (!shown) stick.Release();
        node.Active = shown;
    }
}
