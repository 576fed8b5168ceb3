using Protocol.Rooms;

namespace Client;

/// <summary>What a power-up does to its owner, seen and felt, for as long as the room says.</summary>
public sealed class PowerUpEffects(PWInputController controls)
{
    const float kGiant = 1.75f, kGrows = 1, kTellsAfter = 0.5f;
    /// <summary>Seconds of the bar in a second of the match.</summary>
    const float CountdownSpeed = 1;

    /// <summary>The kind whose time runs; empty: none.</summary>
    string mRunning = "";
    int _ammoCount = 1;

    public bool isPowerUpTimerRunning { get; private set; }
    /// <summary>Seconds.</summary>
    public float CurrentTime { get; private set; }
    public float MaxTime { get; private set; }
    public bool IsShielded => mRunning == Powerup.SHIELD;
    /// <summary>So many fit into his first gun as long as a gift works.</summary>
    public int Magazines { get => _ammoCount; set => _ammoCount = value; }

    static GameManager Game => GameManager.GetInstance();
    Actor? Player => Game.GameData.State.GetActorPlayer(controls.playerID);
    MyPumbleWarsManager? MyHud => controls.mainPlayer ? MyPumbleWarsManager.Instance : null;

    public static string IconOf(string type) => PWPowerUpSkinnerConfig.Of(type)?.PowerUpIcon ?? "";

    /// <summary>What he holds has changed.</summary>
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

    /// <summary>Also when he is knocked out.</summary>
    public void End()
    {
        HandlePowerupReset();
        if (_ammoCount > 1 && controls.Weapon.Gun is { InfiniteAmmo: true }) controls.InitAmmoPowerUp(1);
        if (mRunning == Powerup.SPEED) controls.InitSpeedPowerUp(0);
        FeedbackOf(mRunning)?.Stop();
        if (mRunning == Powerup.MUSHROOM) Resize(1, 1, Ease.OutQuad);
        (mRunning, _ammoCount) = ("", 1);
        controls.ShowShield();
    }

    public void HandlePowerupReset()
    {
        controls.ShowPower("");
        StopPowerUpTimer();
    }

    /// <summary>The bar over his head runs down; the room's own timer corrects it after a pause.</summary>
    public void StartPowerUpTimer() => controls.PowerUpBar.Active = isPowerUpTimerRunning = true;

    public void UpdatePowerUpTimer(float current, float max) => (CurrentTime, MaxTime) = (current, max);

    public void StopPowerUpTimer() => controls.PowerUpBar.Active = isPowerUpTimerRunning = false;

    internal void RunDown()
    {
        if (!isPowerUpTimerRunning) return;
        CurrentTime -= CountdownSpeed * Clock.Delta;
        controls.PowerUpProgressBar.Value = Math.Clamp(CurrentTime / MaxTime, 0, 1);
    }

    internal bool ReadTimer()
    {
        if (Player.GetTimer(Ids.PLAYER_POWER_UP_TIMER) is not { TimeFull: > 0 } timer) return false;
        UpdatePowerUpTimer(timer.TimeLeft / 1000f, timer.TimeFull / 1000f);
        return true;
    }

    void HandlePowerupEquippedState(EquippedPowerUpV2 held)
    {
        MyHud?.SetPowerGlow(true, held.powerUpType);
        IngameOnboardingManager.GetInstance().ShowMsg(held.powerUpType switch
        {
            Powerup.MUSHROOM => INGAME_PROMT_MSG.EQUIP_GIANT,
            Powerup.EXTRA_LIFE => INGAME_PROMT_MSG.EQUIP_EXTRA_LIFE,
            _ => INGAME_PROMT_MSG.NONE,
        }, kTellsAfter);
    }

    void HandlePowerUpActiveState(EquippedPowerUpV2 held)
    {
        // after something went into a pocket the room says again what still works
        if (held.powerUpType == mRunning) return;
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
        if (Game.IsBRGameMode()) controls.healthPowerUpSlot?.AddToSlot();
        else if (!CheckAndStartPowerupTimer(Powerup.HEALTH)) PlayHeal();
    }

    void ActivateShieldPowerup()
    {
        if (CheckAndStartPowerupTimer(Powerup.SHIELD)) controls.ShowShield();
    }

    void ActivateSpeedPowerup()
    {
        if (Game.IsBRGameMode()) controls.speedPowerUpSlot?.AddToSlot();
        else if (CheckAndStartPowerupTimer(Powerup.SPEED)) controls.InitSpeedPowerUp(Player.GetPlayerPowerUpData()?.speedLevel ?? 0);
    }

    void ActivateAmmoPowerup()
    {
        if (Player.GetPlayerPowerUpData() is not { } told) return;
        // in a royale magazines are kept until they are shot; elsewhere the gun holds more for a while
        if (Game.IsBRGameMode()) controls.AmmoPowerUpFeedback.Play();
        else if (CheckAndStartPowerupTimer(Powerup.AMMO)) _ammoCount = told.ammoCount;
        else return;
        if (controls.mainPlayer) controls.InitAmmoPowerUp(told.ammoCount);
    }

    void ActivateMushroomPowerup()
    {
        if (CheckAndStartPowerupTimer(Powerup.MUSHROOM)) Resize(kGiant, MatchRules.Of<ShooterRules>().PowerUps[Powerup.MUSHROOM].HealthTimes, Ease.OutElastic);
    }

    void ActivateExtraLifePowerup()
    {
        controls.LifePowerUpFeedback.Play();
        if (!controls.mainPlayer) return;
        IngameOnboardingManager.GetInstance().ShowMsg(INGAME_PROMT_MSG.EQUIP_EXTRA_LIFE, kTellsAfter);
        if (Game.IsLive) LivesMoving.Open(isGained: true);
    }

    void ActivateGrenadePowerup() => controls.grenadePowerupSlot?.AddToSlot();

    bool CheckAndStartPowerupTimer(string type)
    {
        if (!ReadTimer()) return false;
        mRunning = type;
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
        int most = (int)((controls.PlayerConfigurator.PlayerConfig?.MaxHealth ?? health.Maximum) * healthTimes);
        // set again, what he has moves the bar
        (health.Maximum, health.Current) = (most, health.Current);
        Tween.StopAll(controls.Node);
        controls.Node.ScaleTo(size, size, kGrows).With(ease).OnStep(() => controls.AutoAimRangeView.UpdateRangeViewScale(controls.Node.Scale));
    }
}
