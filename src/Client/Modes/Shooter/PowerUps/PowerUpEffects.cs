using Protocol.Rooms;

namespace Client;

/// <summary>Applies the effects of a power-up to a character, for as long as the room says.</summary>
public sealed class PowerUpEffects(PWInputController controls)
{
    const float kGiantScale = 1.75f, kGrowTime = 1, kMessageDelay = 0.5f;
    /// <summary>Speed at which the bar runs down, relative to the game's clock.</summary>
    const float CountdownSpeed = 1;

    /// <summary>Type of the active power-up; empty for none.</summary>
    string mActiveType = "";
    int _ammoCount = 1;

    public bool isPowerUpTimerRunning { get; private set; }
    /// <summary>Seconds that the active power-up has left.</summary>
    public float CurrentTime { get; private set; }
    public float MaxTime { get; private set; }
    public bool IsShielded => mActiveType == Powerup.SHIELD;
    /// <summary>Factor by which an ammo power-up enlarges the magazine of the primary weapon; 1 without such a power-up.</summary>
    public int Magazines { get => _ammoCount; set => _ammoCount = value; }

    static GameManager Game => GameManager.GetInstance();
    Actor? Player => Game.GameData.State.GetActorPlayer(controls.playerID);
    MyPumbleWarsManager? MyHud => controls.mainPlayer ? MyPumbleWarsManager.Instance : null;

    public static string IconOf(string type) => PWPowerUpSkinnerConfig.Of(type)?.PowerUpIcon ?? "";

    /// <summary>Called when the character's power-up changes. Starts or ends its effects, or lets the button glow if the player can use it.</summary>
    public void UpdatePowerUpState()
    {
        if (Player is not { } player || player.IsSpectator() || player.GetPowerUp() is not { } held) return;
        if (held.isActivated) HandlePowerUpActiveState(held);
        else if (!player.IsPowerUpEquipped()) HandlePowerupUsedState();
        else if (player.IsMe()) HandlePowerupEquippedState(held);
    }

    public void ActivatePowerUpButton()
    {
        if (Player.IsPowerUpEquipped()) MyHud?.ShowPowerButton(true);
    }

    public void PlayHeal() => controls.HealPowerUpFeedback.Play();

    /// <summary>Ends all effects. Called when the power-up is over, and when the character is knocked out.</summary>
    public void End()
    {
        HandlePowerupReset();
        // Gives the primary weapon its usual magazine again. If the super weapon is in hand, whose ammo is limited, this happens when the player switches back.
        if (_ammoCount > 1 && controls.Weapon.Gun is { InfiniteAmmo: true }) controls.InitAmmoPowerUp(1);
        if (mActiveType == Powerup.SPEED) controls.InitSpeedPowerUp(speed: 0); // restores the hero's own speed
        FeedbackOf(mActiveType)?.Stop();
        if (mActiveType == Powerup.MUSHROOM) Resize(size: 1, healthTimes: 1, Ease.OutQuad);
        mActiveType = "";
        _ammoCount = 1;
        controls.UpdateShield();
    }

    public void HandlePowerupReset()
    {
        controls.ShowPower("");
        StopPowerUpTimer();
    }

    /// <summary>Shows a bar above the character that counts down the remaining time of the power-up.</summary>
    public void StartPowerUpTimer() => controls.PowerUpBar.Active = isPowerUpTimerRunning = true;

    public void UpdatePowerUpTimer(float current, float max)
    {
        CurrentTime = current;
        MaxTime = max;
    }

    public void StopPowerUpTimer() => controls.PowerUpBar.Active = isPowerUpTimerRunning = false;

    internal void CountDown()
    {
        if (!isPowerUpTimerRunning) return;
        CurrentTime -= CountdownSpeed * Clock.Delta;
        controls.PowerUpProgressBar.Value = Math.Clamp(CurrentTime / MaxTime, 0, 1);
    }

    /// <summary>Sets the remaining time to that of the room's timer. Returns false if the room has started none.</summary>
    internal bool ReadTimer()
    {
        if (Player.GetTimer(Ids.PLAYER_POWER_UP_TIMER) is not { TimeFull: > 0 } timer) return false;
        UpdatePowerUpTimer(timer.TimeLeft / 1000f, timer.TimeFull / 1000f);
        return true;
    }

    void HandlePowerupEquippedState(EquippedPowerUpV2 held)
    {
        MyHud?.SetPowerGlow(isShow: true, held.powerUpType);
        var hint = held.powerUpType switch
        {
            Powerup.MUSHROOM => INGAME_PROMT_MSG.EQUIP_GIANT,
            Powerup.EXTRA_LIFE => INGAME_PROMT_MSG.EQUIP_EXTRA_LIFE,
            _ => INGAME_PROMT_MSG.NONE,
        };
        IngameOnboardingManager.GetInstance().ShowMsg(hint, kMessageDelay);
    }

    /// <summary>Applies a power-up that the room reports as active. In a battle royale, health, speed and grenades are only put into their slots.</summary>
    void HandlePowerUpActiveState(EquippedPowerUpV2 held)
    {
        // The room repeats the active power-up when another one was put into a slot.
        if (held.powerUpType == mActiveType) return;
        // The mushroom shows an effect of its own instead, when the character starts to grow.
        if (held.powerUpType != Powerup.MUSHROOM) controls.PickedFeedback.Play();
        switch (held.powerUpType)
        {
            case Powerup.HEALTH: ActivateHealthPowerup(); break;
            case Powerup.SHIELD: ActivateShieldPowerup(); break;
            case Powerup.SPEED: ActivateSpeedPowerup(); break;
            case Powerup.AMMO: ActivateAmmoPowerup(); break;
            case Powerup.MUSHROOM: ActivateMushroomPowerup(); break;
            case Powerup.EXTRA_LIFE: ActivateExtraLifePowerup(); break;
            case Powerup.GRENADE: ActivateGrenadePowerup(); break;
        }
    }

    void HandlePowerupUsedState()
    {
        End();
        if (Player.GetCTFPlayer() is { isKilled: false }) MyHud?.SetPowerCoolDownTime();
    }

    void ActivateHealthPowerup()
    {
        if (Game.IsBRGameMode())
        {
            controls.healthPowerUpSlot?.AddToSlot();
            return;
        }
        bool hasShownEffect = CheckAndStartPowerupTimer(Powerup.HEALTH);
        if (!hasShownEffect) PlayHeal();
    }

    void ActivateShieldPowerup()
    {
        if (CheckAndStartPowerupTimer(Powerup.SHIELD)) controls.UpdateShield();
    }

    void ActivateSpeedPowerup()
    {
        if (Game.IsBRGameMode()) controls.speedPowerUpSlot?.AddToSlot();
        else if (CheckAndStartPowerupTimer(Powerup.SPEED)) controls.InitSpeedPowerUp(Player.GetPlayerPowerUpData()?.speedLevel ?? 0);
    }

    void ActivateAmmoPowerup()
    {
        if (Player.GetPlayerPowerUpData() is not { } data) return;
        // In battle royale, the power-up adds ammo. In other modes, it enlarges the magazine for some time.
        if (Game.IsBRGameMode())
        {
            controls.AmmoPowerUpFeedback.Play();
        }
        else
        {
            bool hasStarted = CheckAndStartPowerupTimer(Powerup.AMMO);
            if (!hasStarted) return;
            _ammoCount = data.ammoCount;
        }
        if (controls.mainPlayer) controls.InitAmmoPowerUp(data.ammoCount);
    }

    void ActivateMushroomPowerup()
    {
        if (CheckAndStartPowerupTimer(Powerup.MUSHROOM))
            Resize(kGiantScale, MatchRules.Of<ShooterRules>().PowerUps[Powerup.MUSHROOM].HealthTimes, Ease.OutElastic);
    }

    void ActivateExtraLifePowerup()
    {
        controls.LifePowerUpFeedback.Play();
        if (!controls.mainPlayer) return;
        IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.EQUIP_EXTRA_LIFE, kMessageDelay);
        if (Game.IsLive) LivesMoving.Open(isGained: true);
    }

    void ActivateGrenadePowerup() => controls.grenadePowerupSlot?.AddToSlot();

    /// <summary>Shows a power-up as active, with its effect and its time. Returns false if the room has started no timer for it.</summary>
    bool CheckAndStartPowerupTimer(string type)
    {
        if (!ReadTimer()) return false;
        mActiveType = type;
        StartPowerUpTimer();
        FeedbackOf(type)?.Play();
        controls.PowerUpProgressBar.Color = PWPowerUpSkinnerConfig.Of(type)?.GlowColor ?? Color.White;
        controls.ShowPower(IconOf(type));
        MyHud?.SetPowerActiveTime();
        return true;
    }

    Feedbacks? FeedbackOf(string type) => type switch
    {
        Powerup.HEALTH => controls.HealPowerUpFeedback,
        Powerup.SHIELD => controls.ShieldPowerUpFeedback,
        Powerup.SPEED => controls.SpeedPowerUpFeedback,
        Powerup.AMMO => controls.AmmoPowerUpFeedback,
        Powerup.MUSHROOM => controls.MushroomPowerUpFeedback,
        _ => null,
    };

    void Resize(float size, float healthTimes, Ease ease)
    {
        var health = controls.PlayerHealth;
        int usualMaximum = controls.PlayerConfigurator.PlayerConfig?.MaxHealth ?? health.Maximum;
        int newMaximum = (int)(usualMaximum * healthTimes);
        int current = health.Current;
        health.Maximum = newMaximum;
        // Setting the current health again updates the bar.
        health.Current = current;
        Tween.StopAll(controls.Node);
        controls.Node.ScaleTo(size, size, kGrowTime).With(ease).OnStep(() => controls.AutoAimRangeView.UpdateRangeViewScale(controls.Node.Scale));
    }
}
