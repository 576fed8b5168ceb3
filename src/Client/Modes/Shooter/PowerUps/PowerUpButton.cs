using PowerUpSlotSystem;
using Protocol.Rooms;

namespace Client;

/// <summary>
/// The button for the power-up that the player holds. It glows until the power-up is used, then shows the remaining time and the cooldown. In a match, both
/// come from the room's timers; offline the button counts them down itself.
/// </summary>
public sealed class PowerUpButton : Component
{
    enum Phase { Idle, Ready, Active, CoolingDown }

    const string kKey = "E";
    const string sDefaultText = "";
    const float kOfflineCooldown = 10, kFadeTime = 1, kDimmedAlpha = 0.5f;

    [Field] Button ActivatePowerUpBtn = null!;
    [Field] TDMPowerUpButtonController TdmPowerUpButtonController = null!;
    [Field] Image PowerUpBg = null!;
    [Field] Image PowerUpImg = null!;
    [Field] Image imgPowerFiller = null!;
    [Field] Label txtPowerCoolTime = null!;
    [Field] Image mPowerGlowEffect = null!;
    /// <summary>The background without a power-up, and with one.</summary>
    [Field] Sprite sprPowerUpImg = null!, mFilledBg = null!;
    [Field] Color DefaultPowerUpBtnColor = Color.White;
    [Field] PowerUpCollectScript? _powerUpCollect;
    readonly HealPulse mPulse = new();
    Phase mPhase;
    string mType = "";
    float mTimeLeft, mFullTime;
    int mShownSeconds;
    bool isPowerButtonVisiable;

    /// <summary>Called when the power-up is used in a scene without a room.</summary>
    public Action? Used { get; set; }
    /// <summary>Called when the time of the power-up is over in a scene without a room.</summary>
    public Action? Ended { get; set; }
    /// <summary>Called when the cooldown is over or was reset.</summary>
    public Action? CooldownEnded { get; set; }

    /// <summary>True while the button shows a power-up.</summary>
    bool IsFilled => mPhase is Phase.Ready or Phase.Active;

    static bool IsOffline => MyPumbleWarsManager.Instance is { OfflineMode: true };
    static Actor? Me => GameManager.GetInstance().GameData.State.MyPlayer();

    public void InitializePowerUpButton()
    {
        if (isPowerButtonVisiable) return;
        EmptyAndDim();
        HidePowerButton();
    }

    public void HidePowerButton() => Node.Active = isPowerButtonVisiable = false;

    /// <summary>Shows or hides the button. Does nothing in a battle royale, which has slots instead.</summary>
    public void ShowPowerButton(bool shown)
    {
        if (IsOffline || !GameManager.GetInstance().IsBRGameMode()) Node.Active = isPowerButtonVisiable = shown;
    }

    /// <summary>Lets the button glow for a power-up that was picked up, or ends the glow. The button can be pressed only while it glows.</summary>
    public void SetPowerGlow(bool isShow, string type)
    {
        if (!isShow)
        {
            if (mPhase == Phase.Ready) Enter(Phase.Idle);
            return;
        }
        mType = type;
        Enter(Phase.Ready);
        Node.Punch(new(0.25f, 0.25f), time: 0.4f);
        // In a match the power-up on the map plays the sound.
        if (IsOffline) QZ_MiniTasks.QZ_SoundManager.Instance.PlayBeside("Power_Taken");
        _powerUpCollect?.Show(type);
        _powerUpCollect?.PlayTokenCollectionAnimation(Rect.Box.Center, _powerUpCollect.ResetUI);
    }

    public void ActiveBombJoystic()
    {
        ActivatePowerUpBtn.Interactable = false;
        TdmPowerUpButtonController.ActivateAnalogueInput();
    }

    public void ActivatePowerUp()
    {
        if (mPhase != Phase.Ready || MyPumbleWarsManager.Instance?.MainPlayerInputController is not { } mine) return;
        if (IsOffline) ActivateOffline();
        else if (mine.CanActivatePowerUp()) mine.SendPowerUpActivatedData();
    }

    void ActivateOffline()
    {
        // Grenades are thrown with the joystick, and the tutorial notices that by itself.
        if (mType == Powerup.GRENADE || PWTutorialGameManager.Instance is not { } tutorial) return;
        ActivatePowerUpBtn.Interactable = false;
        tutorial.isPowerupButtonTap = true;
        // The only tutorial that listens has no other power-ups than health and grenades.
        GameActionManager.OnBoardingAction.OnHealthPower?.Invoke();
        Used?.Invoke();
    }

    /// <summary>Removes the power-up from the button.</summary>
    /// <param name="isMyPlayerDeath">True to hide the button, too: after a knock-out, or when a tutorial no longer needs it.</param>
    public void ReSetPowerUpButtonInfo(bool isMyPlayerDeath)
    {
        EmptyAndDim();
        Node.Active = isPowerButtonVisiable && !isMyPlayerDeath;
    }

    public void SetPowerActiveTime()
    {
        mType = Me.GetPowerUp()?.powerUpType ?? mType;
        Enter(Phase.Active);
    }

    /// <summary>Shows a power-up that may have been activated while the game was in the background.</summary>
    public void SetPowerActiveTimeComingFromBg()
    {
        if (!IsOffline && Me.GetTimer(Ids.PLAYER_POWER_UP_TIMER) is not null) SetPowerActiveTime();
    }

    public void SetPowerCoolDownTime()
    {
        if (!IsOffline && !Me.IsPowerUpEquipped()) Enter(Phase.CoolingDown);
    }

    public void SetFTUEPowerActiveTime(float fTimeLeft, float fTimeFull)
    {
        mTimeLeft = fTimeLeft;
        mFullTime = fTimeFull;
        Enter(Phase.Active);
    }

    public void SetTryPowerCoolDownTime()
    {
        mTimeLeft = kOfflineCooldown;
        Enter(Phase.CoolingDown);
    }

    /// <summary>Ends the cooldown. The button is then empty, but not dimmed.</summary>
    public void TryHeroPowerTimerReset()
    {
        Enter(Phase.Idle);
        CooldownEnded?.Invoke();
    }

    /// <summary>Shows the power-up that the local player still holds after a rejoin.</summary>
    public void InitPowerupButtonOnReconnect()
    {
        if (Me is not { } me || me.IsSpectator() || !me.IsPowerUpEquipped()) return;
        if (me.GetPowerUp() is not { powerUpType.Length: > 0 } held) return;
        ShowPowerButton(true);
        if (held.isActivated) SetPowerActiveTime();
        else SetPowerGlow(isShow: true, held.powerUpType);
    }

    protected override void OnCreated() => ActivatePowerUpBtn.Tapped += ActivatePowerUp;

    protected override void OnEnabled() => UpdateJoystick();

    protected override void OnFrame()
    {
        switch (mPhase)
        {
            case Phase.Ready:
                // Pulses between half and full opacity, about once a second.
                mPowerGlowEffect.Alpha = 0.75f + 0.25f * (float)Math.Sin(Clock.Now * 6);
                if (mType == Powerup.HEALTH) mPulse.PulseWhenDue(PowerUpBg.Node, PowerUpImg.Node, mPowerGlowEffect.Node);
                if (ActivatePowerUpBtn.Interactable && GameKeys.WentDown(kKey)) ActivatePowerUp();
                break;
            case Phase.Active:
                UpdateTimeLeft(Ids.PLAYER_POWER_UP_TIMER);
                imgPowerFiller.Fill = mFullTime > 0 ? mTimeLeft / mFullTime : 0;
                // In a match, the room reports when the power-up has ended.
                if (IsOffline && mTimeLeft <= 0)
                {
                    Ended?.Invoke();
                    SetTryPowerCoolDownTime();
                }
                break;
            case Phase.CoolingDown:
                UpdateTimeLeft(Ids.PLAYER_POWER_UP_COOL_DOWN_TIMER);
                ShowSeconds((int)MathF.Ceiling(mTimeLeft));
                if (mTimeLeft <= 0) TryHeroPowerTimerReset();
                break;
        }
    }

    void UpdateTimeLeft(string timerId)
    {
        if (IsOffline)
        {
            mTimeLeft = MathF.Max(0, mTimeLeft - Clock.Delta);
            return;
        }
        var timer = Me.GetTimer(timerId);
        mTimeLeft = (timer?.TimeLeft / 1000f) ?? 0;
        mFullTime = (timer?.TimeFull / 1000f) ?? 0;
    }

    void Dress(string type)
    {
        if (PWPowerUpSkinnerConfig.Of(type) is not { } skin) return;
        PowerUpBg.Sprite = mFilledBg;
        PowerUpBg.Color = skin.PowerUpBtnColor;
        PowerUpImg.Sprite = Content.Get<Sprite>(skin.PowerUpIcon);
        mPowerGlowEffect.Color = PowerUpSkins.All.GlowOf(type) ?? skin.GlowColor;
    }

    /// <summary>Removes the power-up at once, and dims the button until it enters another phase.</summary>
    void EmptyAndDim()
    {
        SetPhase(Phase.Idle);
        Fade(PowerUpBg, kDimmedAlpha, kFadeTime);
        Fade(PowerUpImg, alpha: 0, seconds: 0);
    }

    /// <summary>Changes the phase, and fades the icon in or out. The background becomes opaque, even if the button is empty.</summary>
    void Enter(Phase phase)
    {
        SetPhase(phase);
        Fade(PowerUpBg, alpha: 1, kFadeTime);
        Fade(PowerUpImg, IsFilled ? 1 : 0, kFadeTime);
    }

    /// <summary>Changes the phase and everything that depends on it, except for the opacity of background and icon.</summary>
    void SetPhase(Phase phase)
    {
        mPhase = phase;
        if (IsFilled)
        {
            Dress(mType);
        }
        else
        {
            PowerUpBg.Sprite = sprPowerUpImg;
            PowerUpBg.Color = DefaultPowerUpBtnColor;
        }
        bool isReady = phase == Phase.Ready;
        ActivatePowerUpBtn.Interactable = isReady;
        mPowerGlowEffect.Node.Active = isReady;
        imgPowerFiller.Node.Active = phase == Phase.Active;
        ShowSeconds(0);
        // Called after the button has been enabled, since a grenade needs it disabled again.
        UpdateJoystick();
    }

    static void Fade(Image image, float alpha, float seconds)
    {
        Tween.StopAll(image.Node);
        image.Node.Get<FadeGroup>()?.FadeTo(alpha, seconds);
    }

    /// <summary>While a grenade is ready, shows the joystick and disables the button, since grenades are aimed. Otherwise hides the joystick.</summary>
    void UpdateJoystick()
    {
        if (mPhase == Phase.Ready && mType == Powerup.GRENADE) ActiveBombJoystic();
        else TdmPowerUpButtonController.DeActivateAnalogueInput();
    }

    void ShowSeconds(int seconds)
    {
        if (seconds != mShownSeconds) txtPowerCoolTime.Text = seconds > 0 ? $"{seconds}" : sDefaultText;
        mShownSeconds = seconds;
    }
}
